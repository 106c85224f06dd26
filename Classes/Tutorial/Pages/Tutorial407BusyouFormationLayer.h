// The formation before a guided battle: a finger shows how the helper is dragged to the front left, the only place that
// takes him. The server has prepared the battle, so it starts without a request.
#pragma once

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouFormationHelper.h"

class Tutorial407FormationLayerHelper : public FormationLayerHelper {
public:
	bool init() override;
	void onEnter() override;
	bool touchBegan(Touch& touch) override;
	void popup_busyou_info_withAreaIndex(int) override {}

protected:
	void initLayerDeckName() override {}
	void shortPressedLP(Object*) override {}
	void longPressedLP(Object*) override {}
	int isHitWithArea(const Rect& icon, Point center, int fromCell) const override;
	void touchEndedBusyou() override { finger_->removeFromParent(); }

	void helperInit() override;
	void helperOK() override;
	void helperOKButton() override {}
	void onBattleStart() override;

private:
	/// The middle of a cell, in the widget's space.
	Point getAreaPos(int cell, const Widget& widget) const;
	void setDragAnim(int fromCell, int toCell, Widget& widget);

	const Ref<TutorialArrowLayer> finger_ = TutorialArrowLayer::create();
	Ref<LayoutGroup> hint_; // hangs on the finger
};

class Tutorial407BusyouFormationLayer : public BusyouFormationHelper {
public:
	static Ref<Scene> scene();

protected:
	Ref<FormationLayerHelper> createInstanceFormationLayerHelper() override;
};
