// The siege's top page, from the reply of QVAPIHelper::callCreateRaidIndex. It has three tabs: the castles that can be
// attacked, with the guild's lobby below them, the player's history, the chat. Between sieges, and for a player below
// their level, the first one only says so.
#pragma once

#include "Classes/WithFooterScene/Common/Camp/Lobby.h"
#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleHistoryParts;

class CastleLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;
	void update(float seconds) override;

private:
	using Self = CastleLayer;
	enum Tab { siegeTab, historyTab, chatTab };

	// --- what it shows ---
	static bool isSiegeOpen();
	void initializeViewAll();
	void initLayer();
	void initLayerNoRaid();
	void initLayerHeader();
	void setLists();
	void setCastleLayer();
	/// Below the castles; answers its lower edge.
	float setHistoryFrame(float top);
	void setHistoryLayer();
	void addHistory(Widget* parent, Dictionary* record, Point place);
	void setNextReward();
	void changeMode(int tab);

	// --- what the points have brought since the last visit, one dialog after the other ---
	void rewardDialogFirst();
	void rewardDialog();

	// --- buttons and notices ---
	void pushTab(Widget* button);
	/// The tag is the page.
	void pushPage(Widget* button);
	void pushReload();
	void pushReward();
	void pushGuild();
	void pushGuildLog();
	void pushRanking();
	void choose_button_push(Object* notice);
	void askList();
	void onList();
	void onHistoryUpdate();

	bool isNoRaid_ = false;
	Lobby lobby_;
	std::vector<Ref<Dictionary>> history_;
	std::vector<Ref<Widget>> listed_; // all that a refresh makes anew

	/// Measures of the layout as it was loaded.
	struct {
		float frameHeight = 0, frameToMore = 0, largeMoreY = 0;
	} loaded_;
	float siegeHeight_ = 0, historyHeight_ = 0; // of the first two tabs

	int rewardIndex_ = 0, frames_ = 0;
};
