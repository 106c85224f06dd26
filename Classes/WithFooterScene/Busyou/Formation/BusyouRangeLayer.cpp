/*
 * Shows the deck's units on a small battlefield with their attack ranges, and lets the living ones
 * be dragged to other cells. Everything goes by slot: units_ holds a slot's pictures, formation_
 * its cell, route_ the point of each cell, and getPlace() joins the last two. A drag runs through
 * pickUp(), hitArea(), drop() and onMoveEnd(), while touchMode_ goes from idle to dragging to
 * landing and back. A tap on a face panel moves only the cursor. create() sets formation_ and
 * route_ before onEnter() builds the units from them.
 */
#include "Classes/WithFooterScene/Busyou/Formation/BusyouRangeLayer.h"

#include "Classes/WithFooterScene/Busyou/UnitImageView.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/LongPressHelper.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"
#include "net/KamoronExt.h"

using namespace busyou;

namespace {

// The helper's panel comes right after those of the own units, which count from 0.
constexpr int helperPanel = Formation::mostOwnUnits;
constexpr int usualRoute = 1;
constexpr float moveSeconds = 0.06f;

struct AttributeLook {
	Color range;
	const char* frame;
};

const AttributeLook& getLook(int attribute)
{
	static constexpr AttributeLook looks[] = {{{0, 0, 0}, "img_waku_gray.png"},
	                                          {{239, 26, 22}, "img_waku_red.png"},
	                                          {{255, 255, 44}, "img_waku_yellow.png"},
	                                          {{22, 239, 83}, "img_waku_green.png"},
	                                          {{142, 73, 228}, "img_waku_violet.png"}};
	// 0, negative numbers and those past the table get the gray look.
	return looks[attribute > 0 && attribute < int(std::size(looks)) ? attribute : 0];
}

std::string getBattlePicture(const char* name)
{
	return downloadWritablePath() + "/battle/ui/" + name;
}

// Reaches further up than down: feet at (200, 100) give x 150 to 250 and y 75 to 145.
Rect getFigureRect(Point feet)
{
	return {feet.x - 50, feet.y - 25, 100, 70};
}

Rect getDropRect(Point cell)
{
	return {cell.x - 60, cell.y - 30, 120, 90};
}

} // namespace

// --- building --------------------------------------------------------------------------------------------------------

BusyouRangeLayer::RouteData BusyouRangeLayer::readRouteData(const Dictionary* routes)
{
	static constexpr int playersLine = 1;
	static constexpr std::array lineOfCell{2, 5, 8, 1, 4, 9, 3, 6, 7};
	// Cells for which no line is found stay at (0, 0).
	RouteData cells{};
	for (const auto entry : *routes) {
		const auto* const line = as<Dictionary>(entry.value);
		if (!line || intOf(line->get("type")) != playersLine)
			continue;
		const auto cell = std::ranges::find(lineOfCell, intOf(line->get("line_num")));
		// Only the last point of a line is used, turned from battle into menu coordinates. Lines
		// without points are skipped.
		const auto *const xs = line->get<Array>("point_x"), *const ys = line->get<Array>("point_y");
		if (cell != lineOfCell.end() && xs && ys && !xs->isEmpty() && !ys->isEmpty())
			cells[std::size_t(cell - lineOfCell.begin())] = {
			    BusyouUtil::TransCoordBattleToMenuX(float(doubleOf(xs->getLast()))),
			    BusyouUtil::TransCoordBattleToMenuY(float(doubleOf(ys->getLast())))};
	}
	return cells;
}

BusyouRangeLayer::RouteData BusyouRangeLayer::loadRouteData(int route)
{
	return readRouteData(BusyouUtil::getJsonData(format("RouteData_%d.json", route)));
}

BusyouRangeLayer::BusyouRangeLayer() = default;
BusyouRangeLayer::~BusyouRangeLayer() = default;

Ref<BusyouRangeLayer> BusyouRangeLayer::create(const Formation& formation, Node* editor)
{
	Ref<BusyouRangeLayer> popup = make<BusyouRangeLayer>();
	popup->formation_ = formation;
	popup->editor_ = editor;
	popup->route_ = loadRouteData(usualRoute);
	const Ref<PopupViewSpec> buttons = PopupViewSpec::create();
	setButton("button1", "btn_back", {}, buttons);
	popup->setDialogWithViewName(getLayoutFile("6_2_9_attack_range"), buttons);
	return popup;
}

void BusyouRangeLayer::onEnter()
{
	kamostudioBasePopup::onEnter();
	scheduleUpdate();
	field_ = getDialogPartsWidget("pnl_field");
	// The page can be entered again, and units that are already there mean that the field is
	// built.
	if (!field_ || !units_.empty())
		return;
	LongPressHelper::setTouchEventListenerLP(field_, "pnl_field", {this, &BusyouRangeLayer::onTouchLayer}, 0, true);
	if (Widget* const ground = getDialogPartsWidget("img_battle_backimg"))
		ground->addChild(ImageView::create(getBattlePicture("battle_grid.png")));

	const Ref<Widget> panelTemplate = ui::tryLoad("6_2_9_attack_range/face_panel_parts");
	// initBusyou() has to come first, as the face panel reads and completes the entry that it adds
	// to units_.
	for (int slot = 0; slot < formation_.getCount(); ++slot) {
		initBusyou(slot);
		if (panelTemplate)
			updateLayerFacePanel(slot, *panelTemplate);
	}
}

Point BusyouRangeLayer::getPlace(int slot) const
{
	const int cell = formation_.getArea(slot);
	// A unit outside the grid is placed at (0, 0).
	return FormationAreaIndex::isInGrid(cell) ? route_[std::size_t(cell)] : Point{};
}

void BusyouRangeLayer::initBusyou(int slot)
{
	const UnitData& unit = formation_.getUnit(slot);
	const CardData& card = *unit.getCardData();
	// The new entry's index equals the slot only because onEnter() goes through the slots in
	// order. setPriority() below relies on that.
	BusyouInfo& info = units_.emplace_back();
	// A unit without HP stays as a shadow: it gets no range picture and can be neither chosen nor
	// dragged.
	info.isAlive = unit.getNowHP() > 0;
	info.figure = UnitImageView::create(card.getUnitID(), true);
	info.figure->setEffectMode(info.isAlive ? UnitImageView::EFFECT::normal : UnitImageView::EFFECT::shadow);
	info.range = Widget::create();
	info.rangePicture = ImageView::create();
	info.range->addChild(info.rangePicture);
	// Range and figure are both children of the field, so that every range can lie below every
	// figure. In return they have to be moved together.
	for (Widget* const part : {info.range.get(), static_cast<Widget*>(info.figure)}) {
		part->setPosition(getPlace(slot));
		field_->addChild(part, 0, slot);
	}
	// Until a unit is chosen, all the living ones count as being in front.
	setPriority(slot, info.isAlive);
	if (!info.isAlive)
		return;

	ImageView& picture = *info.rangePicture;
	picture.setPicture(getBattlePicture(card.getSpeedType() != 0 ? "6_img_range_long.png" : "6_img_range_short.png"));
	picture.setPosition(0, float(card.getSeekRangeB()));
	picture.setColor(getLook(card.getAttribute()).range);
	// The seek ranges are half widths and half heights: a range of 150 with a picture 200 wide
	// gives 2 * 150 / 200 = 1.5. A picture without a size would mean a division by zero.
	if (const Size size = picture.getSize(); size.width > 0 && size.height > 0)
		picture.setScale(2 * float(card.getSeekRangeS()) / size.width, 2 * float(card.getSeekRangeF()) / size.height);
}

void BusyouRangeLayer::updateLayerFacePanel(int slot, const Widget& panelTemplate)
{
	static constexpr Color fallen{112, 112, 112};
	const UnitData& unit = formation_.getUnit(slot);
	const CardData& card = *unit.getCardData();
	// The helper uses his own panel whatever his slot is; the others use the one with their slot's
	// number.
	const std::string name = format("img_face_panel_%d", unit.isHelper() ? helperPanel : slot);
	Widget* const panel = getDialogPartsWidget(name);
	if (!panel)
		return;
	panel->addChild(panelTemplate.clone());
	// The slot given here is what onTouchFacePanel() reads back as the panel's tag.
	ui::setTap(panel, name, {this, &BusyouRangeLayer::onTouchFacePanel}, slot);

	BusyouInfo& info = units_[std::size_t(slot)];
	CardWidgets::setFace(panel, "img_face", card);
	UIWidgetUtil::setColor(panel, "img_face", info.isAlive ? white : fallen);
	UIWidgetUtil::setLabel(panel, "txt_bushou_name", card.getNameBattle());
	UIWidgetUtil::setImage(panel, "img_type_icon", format("attr_icon_%d.png", card.getAttribute()), PictureFrom::frame);
	UIWidgetUtil::setImage(panel, "img_frame", getLook(card.getAttribute()).frame, PictureFrom::frame);
	// The cursor may be null if its picture can't be had, so all its users check it.
	info.cursor = Sprite::create(getBattlePicture("img_waku_bule.png"));
	if (Widget* const frame = panel->getByName("img_frame"); frame && info.cursor) {
		info.cursor->setVisible(false);
		frame->addNode(info.cursor);
	}
}

// --- coming and going ------------------------------------------------------------------------------------------------

void BusyouRangeLayer::fadeinend()
{
	kamostudioBasePopup::fadeinend();
	// The editor is hidden only when the popup has fully come in, so that it doesn't vanish during
	// the fade.
	if (editor_)
		editor_->setVisible(false);
}

void BusyouRangeLayer::setFadeOut()
{
	// It has to be back before the fade starts, since it shows through the fading popup.
	if (editor_)
		editor_->setVisible(true);
	kamostudioBasePopup::setFadeOut();
}

void BusyouRangeLayer::fadeoutend()
{
	kamostudioBasePopup::fadeoutend();
	removeFromParent();
}

// --- the chosen unit -------------------------------------------------------------------------------------------------

void BusyouRangeLayer::setPriority(int slot, bool isInFront)
{
	// The bands lie 100 apart and the slot is added: the range of slot 2 gets 2 or 102, its figure
	// 202 or 302. Figures thus stay above ranges, and the chosen unit above the others of its
	// kind.
	enum Z { range = 0, rangeInFront = 100, figure = 200, figureInFront = 300 };
	const BusyouInfo& info = units_[std::size_t(slot)];
	info.figure->setZOrder(slot + (isInFront ? figureInFront : figure));
	info.range->setZOrder(slot + (isInFront ? rangeInFront : range));
	info.rangePicture->setOpacity(isInFront ? 255 : 128);
	// The fallen are left out, or they would lose their shadow look.
	if (info.isAlive)
		info.figure->setEffectMode(isInFront ? UnitImageView::EFFECT::opaque : UnitImageView::EFFECT::faint);
}

bool BusyouRangeLayer::setCursor(int slot)
{
	// Stores the new slot and compares the old one in a single step. An unchanged choice returns
	// false, and the panel then makes no sound.
	if (std::exchange(cursor_, slot) == slot)
		return false;
	for (int other = 0; other < int(units_.size()); ++other) {
		setPriority(other, other == slot);
		if (const Ref<Sprite>& cursor = units_[std::size_t(other)].cursor)
			cursor->setVisible(other == slot);
	}
	return true;
}

void BusyouRangeLayer::onTouchFacePanel(Widget* panel)
{
	if (units_[std::size_t(panel->getTag())].isAlive && setCursor(panel->getTag()))
		ui::playTap();
}

void BusyouRangeLayer::update(float)
{
	static constexpr int faintest = 10, strongest = 200;
	Sprite* const cursor = cursor_ >= 0 ? units_[std::size_t(cursor_)].cursor.get() : nullptr;
	if (!cursor)
		return;
	// The cursor brightens faster than it fades: from 10 it climbs by 8 a frame to 202, is cut to
	// 200, then falls by 4 a frame until -4 sets it back to 10.
	int opacity = cursor->getOpacity() + blinkStep_;
	if (opacity < 0)
		opacity = faintest, blinkStep_ = 8;
	else if (opacity > strongest)
		opacity = strongest, blinkStep_ = -4;
	cursor->setOpacity(opacity);
}

// --- dragging --------------------------------------------------------------------------------------------------------

void BusyouRangeLayer::onTouchLayer(Widget*, TouchPhase phase, Touch* touch)
{
	// A touch is accepted only when idle, so no unit can be picked up while others are still
	// landing.
	if (phase == TouchPhase::began && touchMode_ == TOUCH_MODE::idle)
		return pickUp(touch->getLocation());
	if (touchMode_ != TOUCH_MODE::dragging)
		return;
	// Any phase but a move ends the drag. Only a regular end uses the target; otherwise the unit
	// goes back to its cell.
	if (phase != TouchPhase::moved)
		return drop(phase == TouchPhase::ended ? target_ : FormationAreaIndex::none);

	const Point position = touch->getLocation() + dragOffset_;
	units_[std::size_t(dragged_)].figure->setPosition(position);
	units_[std::size_t(dragged_)].range->setPosition(position);
	target_ = hitArea(position);
}

void BusyouRangeLayer::pickUp(Point point)
{
	// Figures can overlap, so of all the living ones under the finger the nearest is taken.
	// dragged_ holds the best so far and must be -1 at the start, which onMoveEnd() restores.
	for (int slot = 0; slot < int(units_.size()); ++slot)
		if (units_[std::size_t(slot)].isAlive && getFigureRect(getPlace(slot)).contains(point) &&
		    (dragged_ < 0 || getPlace(slot).getDistanceSquared(point) < getPlace(dragged_).getDistanceSquared(point)))
			dragged_ = slot;
	if (dragged_ < 0)
		return;
	touchMode_ = TOUCH_MODE::dragging;
	setCursor(dragged_);
	// Until the finger moves there is no target, so a mere tap chooses the unit without moving it.
	target_ = FormationAreaIndex::none;
	// Keeps the figure from jumping under the finger: standing at (200, 100) and touched at (210,
	// 110), it gets the offset (-10, -10), which is added to every later touch.
	dragOffset_ = getPlace(dragged_) - point;
}

int BusyouRangeLayer::hitArea(Point position) const
{
	int nearest = FormationAreaIndex::none;
	const auto distanceTo = [&](int cell) { return route_[std::size_t(cell)].getDistanceSquared(position); };
	for (int cell = 0; cell < FormationAreaIndex::gridCells; ++cell) {
		const int slot = formation_.getUnitIndex(cell);
		// The unit's own cell is no target, nor is that of a fallen unit, which keeps its place.
		// Empty cells have a negative slot and pass.
		if (slot == dragged_ || (slot >= 0 && !units_[std::size_t(slot)].isAlive))
			continue;
		// A cell counts if its rectangle overlaps the figure's; of several, the one nearest to the
		// feet wins.
		if (getDropRect(route_[std::size_t(cell)]).intersects(getFigureRect(position)) &&
		    (nearest == FormationAreaIndex::none || distanceTo(cell) < distanceTo(nearest)))
			nearest = cell;
	}
	return nearest;
}

void BusyouRangeLayer::drop(int cell)
{
	if (cell != FormationAreaIndex::none) {
		// Has to be read before changeArea(), after which the cell belongs to the dragged unit.
		const int pushedOut = formation_.getUnitIndex(cell);
		formation_.changeArea(dragged_, cell);
		if (pushedOut >= 0)
			moveArea(pushedOut);
	}
	// Runs without a target too, and then leads the unit back to its old place.
	moveArea(dragged_);
	touchMode_ = TOUCH_MODE::landing;
	// The wait is as long as the moves, so touches are accepted again just when the units have
	// arrived.
	runAction(sequence(engine::wait(moveSeconds), call({this, &BusyouRangeLayer::onMoveEnd})));
}

void BusyouRangeLayer::moveArea(int slot)
{
	// getPlace() is asked after changeArea(), so this leads to the new cell.
	units_[std::size_t(slot)].figure->runAction(engine::moveTo(moveSeconds, getPlace(slot)));
	units_[std::size_t(slot)].range->runAction(engine::moveTo(moveSeconds, getPlace(slot)));
}

void BusyouRangeLayer::onMoveEnd()
{
	ui::playTap();
	dragged_ = -1;
	touchMode_ = TOUCH_MODE::idle;
}
