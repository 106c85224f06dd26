// The finger on the editor's grid: taps, holds and drags.
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"
#include "Classes/WithFooterScene/Busyou/UnitIcon.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"

// Turns a finger on the grid into a tap, a hold or a drag, and flies icons to their cells. A touch
// starts in beginPress, which records the cell and its unit; touchMoved lifts the icon once the
// finger has gone far enough and tracks the cell below it; letting go leads to a move or a return.
// Both pass through settle, which keeps new touches out until touchedBusyouMoveEnd has redrawn the
// editor. dragState_ goes from idle to pressed, dragging, settling and back, while a press that
// was never dragged drops straight to idle.
static constexpr float flightSeconds = 0.06f;

void FormationLayerBase::setTouchDragMode(bool on)
{
	if (on)
		listenToTouches(touchPriority_, false);
	else
		stopListeningToTouches();
}

void FormationLayerBase::setAreaTouchEnabled(bool enable)
{
	for (const Ref<FormationAreaLayer>& cell : cells_)
		cell->setAreaTouchEnabled(enable);
}

bool FormationLayerBase::isLocked(int cell) const
{
	return isMugen() && cells_.at(std::size_t(cell))->isDead();
}

// --- the touch -------------------------------------------------------------------------------------------------------

bool FormationLayerBase::touchBegan(Touch& touch)
{
	if (dragState_ != DragState::idle || isPopupOpen_ || deckList_ || DialogLayer::isShowedPopup())
		return false;
	for (int cell = 0; cell < touchableCells_; ++cell)
		if (cells_[std::size_t(cell)]->getHitRectWorld().contains(touch.getLocation())) {
			// In leader mode or on a locked cell the press still counts as a tap or a hold; only
			// the drag is ruled out.
			beginPress(cell, touch.getLocation(), !isLeaderMode_ && !isLocked(cell));
			return true;
		}
	return false;
}

void FormationLayerBase::beginPress(int cell, Point point, bool mayDrag)
{
	const FormationAreaLayer& pressed = *cells_.at(std::size_t(cell));
	setPressDataLP(point, pressed.getHitRectWorld());
	touchedCell_ = targetCell_ = cell;
	touchedUnit_ = formation_.getUnitIndex(cell);
	// On an empty cell the state stays idle, so nothing can be lifted, but touchedCell_ is set for
	// a tap that adds a unit there.
	if (!mayDrag || touchedUnit_ < 0)
		return;
	dragState_ = DragState::pressed;
	// Keeps the icon from jumping under the finger: with the cell's touch centre at (100, 80) and
	// the touch at (90, 85), the offset (10, -5) is added to each later finger position.
	dragOffset_ = pressed.getTouchCenterWorld() - point;
}

void FormationLayerBase::touchMoved(Touch& touch)
{
	touchMovedLP(touch.getLocation());
	if (dragState_ == DragState::pressed && touch.getLocation().getDistance(touch.getStart()) >= ScrollView::dragStart)
		liftIcon();
	if (dragState_ != DragState::dragging)
		return;

	UnitIcon& icon = *icons_[std::size_t(touchedUnit_)];
	icon.setPosition(icon.getParent()->toNode(touch.getLocation() + dragOffset_));
	const int target = isHitWithArea(icon.getRectWorld(), icon.getCenterWorld(), touchedCell_);
	// The preview is worked out again only when the target cell changes, not at each move of the
	// finger.
	if (std::exchange(targetCell_, target) != target)
		updateLayerTouchMove();
	touchMovedBusyou();
}

void FormationLayerBase::touchEnded(Touch& touch)
{
	touchEndedLP(touch.getLocation());
	if (dragState_ != DragState::dragging || targetCell_ == FormationAreaIndex::none || targetCell_ == touchedCell_)
		return cancelDrag(true);

	touchedBusyouMoveDecide();
	touchEndedBusyou();
}

void FormationLayerBase::touchCancelled(Touch&)
{
	touchCancelledLP();
	cancelDrag(true);
}

// Among the unlocked grid cells that the icon overlaps, the one whose centre is nearest wins; on a
// tie it is the lower index. The unit's own cell can win too, which touchEnded takes as a return.
int FormationLayerBase::isHitWithArea(const Rect& icon, Point center, int fromCell) const
{
	int nearest = FormationAreaIndex::none;
	float least = 0;
	for (int cell = 0; scene_ != SCENE::deckChoice && cell < FormationAreaIndex::gridCells; ++cell) {
		const Rect area = cells_[std::size_t(cell)]->getHitRectWorld();
		// The helper pushes nobody out: his own cell is no place for a warlord.
		if (isLocked(cell) || (fromCell == FormationAreaIndex::helperCell && formation_.getUnitIn(cell)) ||
		    !area.intersects(icon))
			continue;
		if (const float distance = area.getCenter().getDistanceSquared(center);
		    nearest == FormationAreaIndex::none || distance < least)
			nearest = cell, least = distance;
	}
	return nearest;
}

// --- the icon in the air ---------------------------------------------------------------------------------------------

void FormationLayerBase::liftIcon()
{
	static constexpr int aboveAll = 1;
	dragState_ = DragState::dragging;
	touchBeganBusyou();
	setAreaTouchEnabled(false);
	UnitIcon& icon = *icons_[std::size_t(touchedUnit_)];
	icon.setIsMove(true);
	// The icon gets another parent here, so world points must be converted through its current
	// parent, as touchMoved does.
	icon.moveTo(group_->getRoot(), aboveAll);
	dispType_ = DISPTYPE::dragPreview;
	updateLayerUnitIcon();
	updateLayerTouchMove();
}

void FormationLayerBase::updateLayerTouchMove()
{
	CardData* const card = formation_.getUnit(touchedUnit_).getCardData();
	passives_.checkActiveArea(*card, targetCell_);
	for (const Ref<FormationAreaLayer>& cell : cells_)
		cell->setUnitDataDrag(card);
	updateLayerCells();
	updateLayerHitArea();
}

// A press that never became a drag ends at once, as its icon hasn't left the cell; a lifted icon
// flies back through settle. When idle or settling this does nothing, so it may be called twice
// for one touch.
void FormationLayerBase::cancelDrag(bool withSound)
{
	if (dragState_ == DragState::pressed)
		dragState_ = DragState::idle;
	if (dragState_ != DragState::dragging)
		return;
	targetCell_ = FormationAreaIndex::none;
	settle(withSound);
	touchCancelledBusyou();
}

void FormationLayerBase::abandonPress()
{
	resetTouchLP();
	cancelDrag(false);
}

void FormationLayerBase::touchedBusyouMoveDecide()
{
	// Must be read before changeArea, since afterwards the target cell belongs to the dragged
	// unit. Both flights then look up their goal by slot in the changed formation.
	const int pushedOut = formation_.getUnitIndex(targetCell_);
	formation_.changeArea(touchedUnit_, targetCell_);
	if (pushedOut >= 0)
		touchedBusyouMove(pushedOut);
	settle(true);
}

void FormationLayerBase::touchedBusyouMove(int slot)
{
	UnitIcon& icon = *icons_[std::size_t(slot)];
	const Point corner = cells_[std::size_t(formation_.getArea(slot))]->getTouchCenterWorld();
	icon.setIsMove(false);
	icon.runAction(engine::moveTo(flightSeconds, icon.getParent()->toNode(corner)));
}

void FormationLayerBase::settle(bool withSound)
{
	dragState_ = DragState::settling;
	landsWithSound_ = withSound;
	touchedBusyouMove(touchedUnit_);
	updateLayerHitArea();
	// The wait is as long as the flight, so the icons are set up afresh only once they have
	// landed.
	runAction(sequence(engine::wait(flightSeconds), call({this, &FormationLayerBase::touchedBusyouMoveEnd})));
}

void FormationLayerBase::touchedBusyouMoveEnd()
{
	dragState_ = DragState::idle;
	if (dispType_ == DISPTYPE::dragPreview)
		dispType_ = DISPTYPE::parameters;
	setAreaTouchEnabled(true);
	setupAreaBusyou();
	updateLayer();
	if (landsWithSound_)
		ui::playTap();
	touchMoveEndBusyou();
}

// --- taps and holds --------------------------------------------------------------------------------------------------

void FormationLayerBase::shortPressedLP(Object*)
{
	ui::playTap();
	cancelDrag(false);
	if (isLeaderMode_) {
		// A tap on an empty cell ends leader mode and leaves the leader as he was.
		if (touchedUnit_ >= 0)
			setLeaderCard(touchedUnit_);
		updateLayer();
		leaveLeaderChange();
	} else if (touchedUnit_ < 0 && formation_.isFull()) {
		// A full deck refuses only a tap on an empty cell; on an occupied one the picker still
		// opens, to exchange its unit.
		showFullDialog();
	} else {
		popup_busyou_select(touchedCell_);
	}
}

void FormationLayerBase::longPressedLP(Object*)
{
	if (touchedUnit_ < 0)
		return;
	ui::playTap();
	// Ends the press, so that a finger still resting there can't lift the icon behind the details.
	cancelDrag(false);
	popup_busyou_info(touchedUnit_);
}

void FormationLayerBase::showFullDialog()
{
	if (beginPopup())
		DialogLayer::createOK("武将配置数上限",
		                      "武将の配置は最大5武将までです。\n\n武将を変更するには、\n配置済みの武将を選択し、\n"
		                      "新しい武将を選択してください。\n",
		                      {this, &FormationLayerBase::endPopup})
		    ->show();
}
