// The login bonuses that are running, one after another: sheets of days, and the reward for the sum of all logins.
// After the last one the button leads to the menu.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/LoginReward.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"
#include "model/LoginBonusData.h"

#include <vector>

class LoginBonusLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;

private:
	struct Campaign {
		Ref<LoginBonusData> data;
		Ref<Widget> view;
	};

	void initLayer();
	static void fillTotal(const Widget& view, const LoginBonusData& bonus);
	void fillSheet(Widget& view, const LoginBonusData& bonus, const std::vector<LoginReward>& rewards);
	/// Shows the next campaign.
	void changeBonusType();
	void showNextReward(const LoginBonusData& bonus);
	void onMenuButton();
	void pushItem(Widget* field);
	void initLayerDetail(const LoginReward& reward);
	void closeDetail();

	Ref<LayoutGroup> group_;
	std::vector<Campaign> campaigns_;
	std::size_t next_ = 0;
	std::vector<LoginReward> rewards_; // of all sheets; a field's tag says which is its own
	Ref<AnimeLoader> petals_;
};
