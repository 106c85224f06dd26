/*
 * Teaches the player to drag the helper from its cell to cell 0. The editor here replaces the
 * usual one in the formation scene: it locks the buttons, accepts only that one drag, and shows it
 * with a moving finger. Once the helper is placed, the finger moves to the battle button, which
 * leads on to the tutorial's battle.
 */
#include "Classes/Tutorial/Pages/Tutorial407BusyouFormationLayer.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"

using Self = Tutorial407FormationLayerHelper;

static constexpr int sourceCell = FormationAreaIndex::helperCell, targetCell = 0, aboveAll = 10;

Ref<Scene> Tutorial407BusyouFormationLayer::scene()
{
	LOG_INFO("Tutorial407BusyouFormationLayer::scene");
	return TutorialUtil::createScene(make<Tutorial407BusyouFormationLayer>());
}

Ref<FormationLayerHelper> Tutorial407BusyouFormationLayer::createInstanceFormationLayerHelper()
{
	return FormationLayerBase::createEditor<Self>(FormationLayerBase::SCENE::beforeBattle);
}

bool Self::init()
{
	static constexpr Point hintPlace{60, -20};
	if (!FormationLayerHelper::init())
		return false;
	setBackKeyEnabled(false);
	UIWidgetUtil::setLabel(group_, "txt_advice", "助っ人をドラッグして\n左上の場所に配置しよう");
	const Ref<Widget> words = ui::loadPart("6_2_1_busho_formation/tutorial", "img_tutorial");
	words->setAnchorPoint(0, 0.5f);
	words->setPosition(hintPlace);
	// The words hang on the finger and so travel with it until helperOK hides them.
	finger_->addChild(hint_ = LayoutGroup::create());
	hint_->addWidget(words);
	return true;
}

void Self::onEnter()
{
	FormationLayerHelper::onEnter();
	TutorialUtil::lockScreen(this);
}

bool Self::touchBegan(Touch& touch)
{
	// A press counts only while no other drag runs, the helper's cell is filled and the touch lies
	// on it. Every other touch is refused, so no other unit can be moved.
	if (dragState_ != DragState::idle || !formation_.getUnitIn(sourceCell) ||
	    !cells_.at(sourceCell)->getHitRectWorld().contains(touch.getLocation()))
		return false;
	beginPress(sourceCell, touch.getLocation(), !isLeaderMode_);
	return true;
}

// Whatever the point and the cell of the call, cell 0 is the only possible target, and it is
// enough that the icon overlaps it.
int Self::isHitWithArea(const Rect& icon, Point, int) const
{
	return cells_.at(targetCell)->getHitRectWorld().intersects(icon) ? targetCell : FormationAreaIndex::none;
}

Point Self::getAreaPos(int cell, const Widget& widget) const
{
	const Widget* const ground = getWidget(cell == sourceCell ? "img_sket_base" : format("img_unitbase_bg_%d", cell));
	// The centre goes through world coordinates into those of the widget that will carry the
	// finger. Without the ground the origin is returned.
	return ground ? widget.toNode(ground->toWorld(ground->getOwnRect().getCenter())) : Point{};
}

void Self::setDragAnim(int fromCell, int toCell, Widget& widget)
{
	static constexpr float bow = 0.1f, before = 0.7f, dragging = 1, easing = 1.5f, after = 2;
	const Point from = getAreaPos(fromCell, widget), to = getAreaPos(toCell, widget), way = to - from;
	// The middle of the curve is pushed aside at a right angle by a tenth of the way. From (300,
	// 100) to (100, 300) the way is (−200, 200), so the point moves from (200, 200) to (180, 180).
	const Point middle = from + way * 0.5f + Point{-way.y, way.x} * bow;
	// A node has one parent at a time, so the finger leaves the old one before it is added to the
	// widget.
	finger_->removeFromParent();
	finger_->setPosition(from);
	finger_->setAnim("stop");
	widget.addNode(finger_, aboveAll);
	// One round takes 3.7 seconds: a jump to the start, 0.7 of rest, 1 of dragging and 2 of rest
	// at the target.
	finger_->runAction(
	    repeatForever(sequence(engine::moveTo(0, from), engine::wait(before),
	                           easeOut(curveThrough(dragging, {from, middle, to}), easing), engine::wait(after))));
}

void Self::helperInit()
{
	FormationLayerHelper::helperInit();
	setDragAnim(sourceCell, targetCell, *group_->getRoot());
}

void Self::helperOK()
{
	FormationLayerHelper::helperOK();
	hint_->setVisible(false);
	// The endless drag must stop first, or it would pull the finger away from its new place again.
	finger_->stopAllActions();
	finger_->setPosition(0, 0);
	finger_->setAnim("loop");
	if (Widget* const button = getWidget("btn_battlestart"))
		button->addNode(finger_);
}

void Self::onBattleStart()
{
	// Locked before the scene changes, so that a second tap can't start the battle again.
	TutorialUtil::lockScreen(this);
	pushstartsoundplay();
	SceneController::sharedController().setNextTutorialSceneBattle(0);
}
