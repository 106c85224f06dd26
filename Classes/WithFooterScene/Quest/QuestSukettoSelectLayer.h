// Before a quest, a guild war or a siege the player borrows another player's warlord. Whoever opens this page has
// fetched the helpers and told scene control the kind of battle; the choice leads on to the formation.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/Quest/ForeignPlayerList.h"

class QuestSukettoSelectLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	bool touchesFooterButton(int pageID, Dictionary* param) override;

protected:
	virtual Ref<ForeignPlayerList> createInstanceForeignPlayerList(Size size, Point position, Widget* controls);
	virtual Ref<ForeignPlayerListPartsData>
	createInstanceForeignPlayerListPartsData(Dictionary* helper, ForeignPlayerListPartsData::Select select);
	virtual void setSukettoList();
	virtual void onSelectSuketto(ForeignPlayerListPartsData* helper);

	Ref<LayoutGroup> layout_;
	/// Null when the layout is missing.
	Ref<ForeignPlayerList> list_;

private:
	void leaveAfterReset();

	const Ref<StreakReset> streakReset_ = new StreakReset;
	int pageAfterReset_ = 0;
};
