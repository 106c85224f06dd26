/*
 * Guides two lessons in the deck editor along one path: onEnter locks the page and starts the
 * lesson, pointAt opens one cell, a press there brings up the list, and the chosen card leads to
 * onPlaced. lessonCell_ is the gate for touches; while it is none, no cell answers. The first
 * lesson ends with a talk after the card is placed, while the second has a talk and the card's
 * details before it and a skill to look at after it.
 */
#include "Classes/Tutorial/Pages/TutorialFormationLayers.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Pages/TutorialBusyouInfoLayer.h"
#include "Classes/Tutorial/Pages/TutorialCardLists.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/scene/Stage.h"
#include "model/DeckData.h"

static constexpr int middleCell = 4, frontCell = 1, aboveCells = 10;

void TutorialFormationLayer::onEnter()
{
	FormationLayerBase::onEnter();
	TutorialUtil::lockScreen(this);
	// The lesson starts after the lock, so what it adds to the page isn't caught by it.
	onLessonBegins();
}

void TutorialFormationLayer::updateLayer()
{
	FormationLayerBase::updateLayer();
	if (header_)
		header_->updateLayerBusyouFormation(0, 0, 0);
}

void TutorialFormationLayer::pointAt(int cell)
{
	// The cell is opened for touches even if its ground picture isn't found; just the finger is
	// missing then.
	lessonCell_ = cell;
	if (const Widget* const ground = getWidget(format("img_unitbase_bg_%d", cell)))
		UIWidgetUtil::addNodeAgency(finger_, group_->getRoot(), ground, ground->getOwnRect().getCenter(), aboveCells,
		                            -1);
}

bool TutorialFormationLayer::touchBegan(Touch& touch)
{
	// A press already under way keeps a second touch from starting another. The test for none must
	// come before cells_.at, since none is no cell to look up.
	if (dragState_ != DragState::idle || lessonCell_ == FormationAreaIndex::none ||
	    !cells_.at(std::size_t(lessonCell_))->getHitRectWorld().contains(touch.getLocation()))
		return false;
	beginPress(lessonCell_, touch.getLocation(), false);
	return true;
}

void TutorialFormationLayer::shortPressedLP(Object* object)
{
	// The base class handles the press first. Then the finger goes and the gate closes, so one
	// pointAt allows one short press.
	FormationLayerBase::shortPressedLP(object);
	finger_->removeFromParent();
	lessonCell_ = FormationAreaIndex::none;
}

Ref<BusyouSelectLayer> TutorialFormationLayer::createInstance_busyou_select()
{
	return new TutorialBusyouSelectLayer;
}

void TutorialFormationLayer::onBusyouSelectDecide(BusyouSelectLayer* picker)
{
	// The card has to be in its cell before onPlaced, which in the second lesson goes on to show
	// its skill.
	FormationLayerBase::onBusyouSelectDecide(picker);
	onPlaced();
}

// --- the first lesson ------------------------------------------------------------------------------------------------

void Tutorial404FormationLayer::onLessonBegins()
{
	pointAt(middleCell);
}

void Tutorial404FormationLayer::onPlaced()
{
	TutorialUtil::talk(*Stage::get().getRunningScene(), 410, {this, &Tutorial404FormationLayer::onFinishMessage});
}

void Tutorial404FormationLayer::onFinishMessage()
{
	SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialSecondQuest, 407);
}

// --- the second ------------------------------------------------------------------------------------------------------

using Second = Tutorial502FormationLayer;

// The list is sorted by date, newest first, so the first card outside the decks is the newest such
// card. With 9, 7, 3 in that order and 9 in a deck, the result is 7; if all are in use, it is 0.
int Tutorial502FormationLayer::getAddBusyouCardID()
{
	const std::set<int> used = DeckData::getUseCards(true);
	const Ref<Array> cards = CardList().createCardList(CardList::allAttributes, CardList::allPurposes,
	                                                   CardList::allRarities, CardList::dateDown, CardList::ownCards);
	for (const auto card : *cards)
		if (!used.contains(intOf(card)))
			return intOf(card);
	return 0;
}

void Tutorial502FormationLayer::onLessonBegins()
{
	// lessonCell_ is still none here, so the cells stay shut through the talk and the details
	// until onBusyouDetailEnd points at one.
	TutorialUtil::talk(*getPopupLayer(), 550, {this, &Second::onFinishMessage1});
}

void Tutorial502FormationLayer::onFinishMessage1()
{
	// The tag is how onBusyouDetailEnd finds the popup again to remove it.
	getPopupLayer()->addChild(
	    TutorialBusyouInfoLayer::create_back(getAddBusyouCardID(), {this, &Second::onBusyouDetailEnd}), 0, detailTag);
}

void Tutorial502FormationLayer::onBusyouDetailEnd()
{
	getPopupLayer()->removeChildByTag(detailTag);
	pointAt(frontCell);
}

void Tutorial502FormationLayer::onPlaced()
{
	scheduleOnce({this, &Second::onTutoSkillButton}, 1);
}

void Tutorial502FormationLayer::onTutoSkillButton()
{
	static constexpr Size margin{8, 12};
	// Locking after onSkill covers the buttons as onSkill leaves them.
	onSkill();
	TutorialUtil::lockScreen(this);
	if (const Widget* const skill = cells_.at(frontCell)->getByName("img_skill_0")) {
		const Rect area = skill->getOwnRect();
		// The marker shares the icon's middle and is 8 wider and 12 taller: around 40 by 40 it
		// measures 48 by 52, which leaves 4 at each side and 6 above and below.
		UIWidgetUtil::addNodeAgency(
		    UIWidgetUtil::createMarkerArea(area.width + margin.width, area.height + margin.height),
		    getWidget("img_unit"), skill, area.getCenter(), aboveCells, -1);
	}
	TutorialUtil::talk(*getPopupLayer(), 570, {this, &Second::onFinishMessage2});
}

void Tutorial502FormationLayer::onFinishMessage2()
{
	SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialFusion, 503);
}
