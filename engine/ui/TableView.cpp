/*
 * Scrolls a list while holding cells just for the rows in view and a pressed one. `measure` turns
 * the owner's row heights into edges; `fill` finds the rows in view from them, moves cells that
 * have left to a spare list and asks the owner for the missing ones. Drags, glides and wheel turns
 * pass through the ScrollAxis to `moveContent`, which places the content, fills it and tells the
 * owner. The owner may scroll, reload or vanish inside its own calls, so it is looked up again and
 * the build count compared.
 */
#include "engine/ui/TableView.h"

#include "engine/graphics/Canvas.h"
#include "engine/scene/TouchRounds.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/OpenAt.h"
#include "engine/ui/Wheel.h"

namespace engine {

/// What a table knows of its rows. Places count from the outer edge of row 0: the content's bottom, or its top.
struct TableView::Rows {
	static constexpr std::size_t mostSpare = 64;

	// Row i lies between edges i and i + 1. The edges must not fall, as `find` searches them by
	// halves, and a list without rows still has the single 0.
	std::vector<float> edges{0}; // where each row begins, and the end of the last one
	std::vector<Ref<TableCell>> shown, spare;
	// 0 until the first `reload`; a change during a call to the owner shows that it reloaded from
	// inside.
	unsigned builds = 0;
	Ref<Node> build; // stands for the rows of the last one

	ScrollAxis axis;
	Weak<TableCell> pressed; // stays while the finger is down, wherever the list goes
	bool isDragging = false, wasStopped = false;
	Point finger; // in the world, when it was last heard of

	int getCount() const { return int(edges.size()) - 1; }
	float getHeight(int index) const { return edges[std::size_t(index) + 1] - edges[std::size_t(index)]; }

	/// The rows between two places, as first and last.
	std::pair<int, int> find(float from, float to) const
	{
		// With edges 0, 50, 100 and 150, the places 50 to 100 give row 1 alone: rows that merely
		// touch an end stay out. Where no row lies, last comes out below first and the loop in
		// `fill` doesn't run.
		const auto first = std::upper_bound(edges.begin(), edges.end(), from) - edges.begin() - 1;
		const auto last = std::lower_bound(edges.begin(), edges.end(), to) - edges.begin() - 1;
		return {std::max(int(first), 0), std::min(int(last), getCount() - 1)};
	}
};

Ref<TableCell> TableCell::create()
{
	return make<TableCell>();
}

Ref<TableView> TableView::create(TableOwner* owner, Size viewSize)
{
	return make<TableView>(owner, viewSize);
}

TableView::TableView() : rows_(std::make_unique<Rows>()), content_(Node::create())
{
	addChild(content_);
}

// Stands here because deleting Rows needs its full definition.
TableView::~TableView() = default;

bool TableView::init(TableOwner* owner, Size viewSize)
{
	owner_ = owner;
	// An owner that is null or no Object leaves this null; `getOwner` then answers null and the
	// table has no rows.
	ownerObject_ = dynamic_cast<Object*>(owner);
	setContentSize(viewSize);
	return true;
}

// --- rows ------------------------------------------------------------------------------------------------------------

void TableView::setTopDown(bool on)
{
	if (std::exchange(topDown_, on) != on && rows_->builds > 0)
		reload();
}

void TableView::measure()
{
	TableOwner* owner = getOwner();
	const int count = owner ? std::max(owner->numberOfCellsInTableView(this), 0) : 0;
	std::vector<float> edges{0};
	edges.reserve(std::size_t(count) + 1);
	// The owner is checked before each row, as it may go away while answering; the rows measured
	// so far remain. A negative height counts as 0 to keep the edges in order. Heights of 40 and
	// 60 give 0, 40, 100.
	for (int i = 0; i < count && getOwner(); ++i)
		edges.push_back(edges.back() + std::max(owner->tableCellSizeForIndex(this, i).height, 0.f));
	rows_->edges = std::move(edges);
	contentHeight_ = rows_->edges.back();
}

void TableView::reload()
{
	const Ref<TableView> self(this);
	const unsigned build = ++rows_->builds;
	rows_->build = Node::create();
	// This also ends the hold of a finger that is dragging, so its release won't glide.
	rows_->axis.stop();
	rows_->pressed = nullptr;
	// Emptied before `measure`, because `findCell` looks up the edges of each shown cell, and the
	// new list may be shorter.
	while (!rows_->shown.empty())
		takeOut(rows_->shown.size() - 1);
	measure();
	content_->setPositionY(getTopOffset());
	fill();
	// If the owner reloaded from inside, that inner call has already told it.
	if (TableOwner* owner = getOwner(); owner && build == rows_->builds)
		owner->scrollViewDidScroll(this);
}

void TableView::reloadCell(int index)
{
	for (std::size_t i = 0; i < rows_->shown.size(); ++i)
		if (rows_->shown[i]->index_ == index) {
			// The row keeps its measured height. The loop has to end here, since the vector has
			// changed.
			takeOut(i);
			return fill();
		}
}

void TableView::fill()
{
	const Ref<TableView> self(this);
	// The view's lower and upper end within the content. With a view of 300, a content of 1000 and
	// an offset of -700 they are 700 and 1000, which top down become the places 0 to 300.
	const float low = -getOffset(), high = low + getViewSize().height;
	const auto [first, last] =
	    topDown_ ? rows_->find(contentHeight_ - high, contentHeight_ - low) : rows_->find(low, high);
	// Backwards, because `takeOut` erases. It runs before new rows are made, so that their cells
	// can be reused at once.
	for (std::size_t i = rows_->shown.size(); i-- > 0;) {
		const TableCell* cell = rows_->shown[i];
		if ((cell->index_ < first || cell->index_ > last) && cell != rows_->pressed)
			takeOut(i);
	}

	const unsigned build = rows_->builds;
	for (int index = first; index <= last; ++index) {
		TableOwner* owner = getOwner();
		if (!owner)
			return;
		if (getCell(index))
			continue;
		Ref<TableCell> cell = owner->tableCellAtIndex(this, index);
		// The inner reload has filled the view already, and these indices belong to the old rows.
		if (build != rows_->builds) // it has reloaded the table
			return;
		// The owner may have scrolled from inside and so filled this row already. A null cell
		// leaves a gap, and the next `fill` asks again.
		if (cell && !getCell(index))
			place(std::move(cell), index);
	}
}

void TableView::place(Ref<TableCell> cell, int index)
{
	const auto row = std::size_t(index);
	cell->index_ = index;
	// A cell's y is its lower edge, which top down is the far edge of its row: row 0, 50 high in a
	// content of 1000, stands at 950.
	cell->setPosition(0, topDown_ ? contentHeight_ - rows_->edges[row + 1] : rows_->edges[row]);
	rows_->shown.push_back(cell);
	content_->addChild(std::move(cell));
}

void TableView::takeOut(std::size_t shown)
{
	// Keeps the cell alive while the list and the content give up theirs.
	const Ref<TableCell> cell = rows_->shown[shown];
	rows_->shown.erase(rows_->shown.begin() + std::ptrdiff_t(shown));
	cell->index_ = -1;
	content_->removeChild(cell);
	if (rows_->spare.size() < Rows::mostSpare)
		rows_->spare.push_back(cell);
}

TableCell* TableView::getCell(int index) const
{
	for (const Ref<TableCell>& cell : rows_->shown)
		if (cell->index_ == index)
			return cell;
	return nullptr;
}

Ref<TableCell> TableView::takeSpareCell()
{
	if (rows_->spare.empty())
		return nullptr;
	Ref<TableCell> cell = std::move(rows_->spare.back());
	rows_->spare.pop_back();
	return cell;
}

// --- the content's place ---------------------------------------------------------------------------------------------

ScrollAxis::Range TableView::getRange() const
{
	// A content of 1000 in a view of 300 gives -700 to 0. One of 200 gives 100 to 100, an empty
	// range that holds the list at the top.
	const float top = getTopOffset();
	return {top, std::max(top, 0.f), bounce_}; // rows that don't fill the view stand at its top
}

void TableView::setViewSize(Size size)
{
	// Taken before the size changes. With a content of 1000 at -500, a view growing from 300 to
	// 400 keeps the 200 from the top and lands at -400.
	const float fromTop = getOffset() - getTopOffset();
	setContentSize(size);
	content_->setPositionY(getRange().clamp(getTopOffset() + fromTop));
	if (rows_->builds > 0)
		fill();
}

float TableView::getOffset() const
{
	return content_->getPositionY();
}

void TableView::setOffset(float y)
{
	// Until the rows are measured the content's height is 0, and clamping would lose the wanted y.
	if (rows_->builds == 0)
		reload();
	rows_->axis.stop();
	moveContent(getRange().clamp(y));
}

void TableView::moveContent(float y)
{
	if (y == getOffset())
		return;
	const Ref<TableView> self(this);
	content_->setPositionY(y);
	fill();
	if (TableOwner* owner = getOwner())
		owner->scrollViewDidScroll(this);
}

bool TableView::isMoving() const
{
	return rows_->isDragging || rows_->axis.isMoving();
}

bool TableView::scrollByWheel(float steps)
{
	const ScrollAxis::Range range = getRange();
	if (!touchable_ || range.isEmpty())
		return false;
	rows_->axis.turn(getOffset(), -steps * ScrollAxis::wheelStep, range);
	return true;
}

void TableView::onEnter()
{
	if (touchable_)
		listenToTouches(touchPriority_); // before the rows, so that what is in them is asked first
	scheduleUpdate();
	listenToWheel();
	Layer::onEnter();
	if (rows_->builds == 0)
		reload();
}

void TableView::update(float seconds)
{
	moveContent(rows_->axis.advance(getOffset(), seconds, getRange()));
}

void TableView::visit(Canvas& canvas)
{
	// The clip is set before `Layer::visit`, so the table's own transform has to be multiplied in
	// here.
	canvas.pushClip((canvas.getTransform() * getTransform()).apply(getWindow()));
	Layer::visit(canvas);
	canvas.popClip();
}

// --- touches ---------------------------------------------------------------------------------------------------------

void TableView::setTouchPriority(int priority)
{
	touchPriority_ = priority;
	setTouchHandlerPriority(priority);
}

void TableView::setTouchEnabled(bool on)
{
	if (std::exchange(touchable_, on) == on)
		return;
	if (!on) {
		stopListeningToTouches();
		letGo();
	} else if (isOnStage())
		listenToTouches(touchPriority_);
}

TableCell* TableView::findCell(Point world) const
{
	const float y = content_->toNode(world).y;
	const float place = topDown_ ? contentHeight_ - y : y;
	for (const Ref<TableCell>& cell : rows_->shown) {
		const auto row = std::size_t(cell->index_);
		// The upper edge belongs to the next row, so a place on a border finds one row, not two.
		if (place >= rows_->edges[row] && place < rows_->edges[row + 1])
			return cell;
	}
	return nullptr;
}

void TableView::press(const Touch& touch)
{
	// The press that stops a gliding list chooses nothing.
	const bool isInRange = getOffset() == getRange().clamp(getOffset());
	// Has to be read before the stop. A list beyond its end isn't stopped, so that it still comes
	// back, and such a press does choose a row.
	rows_->wasStopped = isInRange && rows_->axis.isMoving();
	if (isInRange)
		rows_->axis.stop();
	rows_->pressed = rows_->wasStopped ? nullptr : findCell(touch.getLocation());
}

bool TableView::followDrag(Touch& touch)
{
	if (!rows_->isDragging) {
		const float way = toNode(touch.getLocation()).y - toNode(touch.getStart()).y;
		if (!touchable_ || getRange().isEmpty() || std::abs(way) < ScrollAxis::dragStart)
			return false;
		rows_->isDragging = true;
		rows_->axis.hold();
		// Starting from the previous place keeps the list from leaping by the distance that made
		// this a drag.
		rows_->finger = touch.getPrevious();
		LayoutGroup::takeOver(touch, this);
	}
	const float by = toNode(touch.getLocation()).y - toNode(rows_->finger).y;
	rows_->finger = touch.getLocation();
	moveContent(rows_->axis.drag(getOffset(), by, getRange()));
	return true;
}

void TableView::letGo()
{
	const Ref<TableView> self(this);
	rows_->isDragging = false;
	rows_->axis.letGo(getOffset(), getRange());
	// `pressed` has to be null before `fill`, which would otherwise keep that cell.
	if (std::exchange(rows_->pressed, nullptr))
		fill(); // its row may have left the view
}

void TableView::watchTouch(Touch& touch, TouchPhase phase)
{
	if (phase == TouchPhase::began) {
		press(touch);
		// Takes the press from the widget under the finger too, so that stopping the list doesn't
		// set it off.
		if (rows_->wasStopped)
			LayoutGroup::takeOver(touch, this);
	} else if (phase == TouchPhase::moved) {
		followDrag(touch);
	} else {
		// The press was the widget's, so the owner hears of no tap.
		letGo();
	}
}

bool TableView::touchBegan(Touch& touch)
{
	// Another row may have come under the finger between the halves of a double tap.
	const auto hasRow = [this](Point place) { return isOpenAt(this, place) && findCell(place); };
	// `isOpenAt` comes first, so TouchRounds isn't asked about a touch where the table isn't open.
	if (!isOpenAt(this, touch.getLocation()) || !TouchRounds::get().mayAsk(touch, rows_->build, hasRow))
		return false;
	press(touch);
	return true;
}

void TableView::touchMoved(Touch& touch)
{
	followDrag(touch);
}

void TableView::touchEnded(Touch& touch)
{
	const Ref<TableView> self(this);
	// Held before `letGo` clears `pressed` and perhaps moves the cell to the spare ones. Its index
	// is then -1, and the release is no tap.
	const Ref<TableCell> cell = rows_->pressed.get();
	// Moves the list by the last step too; a release far enough from the start is a drag even if
	// no move came before.
	const bool isTap = !followDrag(touch);
	letGo();
	TableOwner* owner = getOwner();
	if (!isTap || !owner || !cell || cell->index_ < 0 || findCell(touch.getLocation()) != cell)
		return;
	const Point at = content_->toNode(touch.getLocation());
	// Turns y around to count down from the row's top: for a cell at 950 that is 50 high, a touch
	// at 980 lies 20 down.
	const float top = cell->getPositionY() + rows_->getHeight(cell->index_);
	owner->tableCellTouched(this, cell, {{at.x, top - at.y}, touch.getLocation()});
}

void TableView::touchCancelled(Touch&)
{
	letGo();
}

} // namespace engine
