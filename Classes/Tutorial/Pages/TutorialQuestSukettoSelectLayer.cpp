/*
 * Builds the helper list from tutorial variants of the list and its rows, so that only row 0 has a
 * working select button, and keeps a finger on that button. Pointing begins on entering, or on the
 * first visit when the talk ends, and then runs with each update until a helper is selected. First
 * and second visit are told apart by the controller's target scene alone, so it must not change
 * before the choice is made.
 */
#include "Classes/Tutorial/Pages/TutorialQuestSukettoSelectLayer.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"

using Self = TutorialQuestSukettoSelectLayer;

static bool isFirstTime()
{
	return SceneController::sharedController().getTargetScene() == TargetScenes::tutorialFirstHelpers;
}

void TutorialForeignPlayerList::onEnter()
{
	static constexpr int unsorted = -1;
	setSort(unsorted, "");
	getChildByTag<TableView>(tableTag)->setTouchEnabled(false); // the only one to choose stays in view
	LayoutGroup::onEnter();
	updateLayer();
}

void TutorialForeignPlayerListPartsData::updateLayerControl(Widget* row, int index)
{
	// The base fills the row first; the button is then set for the given index, both on and off,
	// so a row shown again under another index gets the right state.
	ForeignPlayerListPartsData::updateLayerControl(row, index);
	UIWidgetUtil::enable(row->getByName<Button>("btn_select"), index == 0);
}

Ref<ForeignPlayerList> Self::createInstanceForeignPlayerList(Size size, Point position, Widget* controls)
{
	return make<TutorialForeignPlayerList>(size, position, controls, HelperOrder::getCurrentSaveType());
}

Ref<ForeignPlayerListPartsData>
Self::createInstanceForeignPlayerListPartsData(Dictionary* helper, ForeignPlayerListPartsData::Select select)
{
	return make<TutorialForeignPlayerListPartsData>(helper, select);
}

void Self::onEnter()
{
	QuestSukettoSelectLayer::onEnter();
	TutorialUtil::lockScreen(this);
	UIWidgetUtil::setVisible(layout_, "btn_sort", false);
	if (!dataPool().get("helper.helperProfile[0]")) // nobody to choose; the title asks the server again
		Screens::get().restart();
	else if (isFirstTime())
		TutorialUtil::talk(*getWithFooterScene()->getPopupContainer(), 480, {this, &Self::beginPointing});
	else
		beginPointing();
}

void Self::beginPointing()
{
	static constexpr int aboveList = 10;
	// update uses the list without a check, so updates are scheduled only when there is one.
	if (!list_)
		return;
	list_->updateLayer();
	addChild(finger_, aboveList);
	scheduleUpdate();
	// Places the finger now instead of leaving it at its initial position until the next tick.
	update(0);
}

void Self::update(float)
{
	const Widget* const button = WidgetTree(list_->getCellUILayer(0)).find("btn_select");
	// While row 0 has no button the finger is hidden rather than left at an old place.
	finger_->setVisible(button != nullptr);
	if (button)
		finger_->setPosition(toNode(button->toWorld({})));
}

void Self::onSelectSuketto(ForeignPlayerListPartsData* helper)
{
	SceneController& scenes = SceneController::sharedController();
	scenes.setSelectSukettoID(helper->getPlayerID());
	unscheduleUpdate();
	TutorialUtil::lockScreen(this); // a second tap would find the target scene changed
	scenes.setNextTutorialScene(isFirstTime() ? TargetScenes::tutorialFirstSortie : TargetScenes::tutorialSecondSortie,
	                            0);
}
