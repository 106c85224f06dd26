// A list whose rows are made on demand. It scrolls vertically and clips drawing and touches, also those of layout
// groups in its rows.
//
// Rows count from the bottom unless `setTopDown`: row 0 is the lowest. Either way a new table opens at its top, and
// rows that don't fill the view stand at its top.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/ScrollAxis.h"
#include "engine/ui/Scroller.h"

#include <memory>

namespace engine {

class TableView;

/// One row. It may hold anything; the table gives it its place.
class TableCell : public Node {
public:
	static Ref<TableCell> create();

	/// Its row, or -1 while it is spare.
	int getIndex() const { return index_; }

private:
	friend class TableView;
	int index_ = -1;
};

/// What a table asks of its owner. The owner is an Object too, and is followed weakly.
class TableOwner {
public:
	virtual ~TableOwner() = default;

	virtual int numberOfCellsInTableView(TableView* table) = 0;
	/// One size for all rows, unless the next operation is overridden.
	virtual Size cellSizeForTable(TableView*) { return {}; }
	virtual Size tableCellSizeForIndex(TableView* table, int) { return cellSizeForTable(table); }
	/// Fills a row. `TableView::takeSpareCell` gives one that has left the view, with its children, tags and callbacks.
	virtual Ref<TableCell> tableCellAtIndex(TableView* table, int index) = 0;

	/// A release without a drag. The row's index is the cell's.
	struct RowTouch {
		Point inRow; // x from the row's left, y down from its top
		Point world;
	};
	virtual void tableCellTouched(TableView*, TableCell*, const RowTouch&) {}

	virtual void scrollViewDidScroll(TableView*) {}
	virtual void scrollViewDidZoom(TableView*) {} // tables don't zoom; kept for the screens that name it
};

class TableView : public Layer, public Scroller {
public:
	static Ref<TableView> create(TableOwner* owner, Size viewSize);
	TableView();
	~TableView() override;
	bool init() override { return true; }
	bool init(TableOwner* owner, Size viewSize);

	void setTopDown(bool on);

	/// Builds all rows anew and shows the top. May be called inside a row's own touch. The first time comes by itself
	/// when the table enters the stage.
	void reload();
	/// Asks the owner for one row again.
	void reloadCell(int index);

	/// The cell of a row, or null when it is off screen.
	TableCell* getCell(int index) const;
	/// For `tableCellAtIndex`; null when none is spare.
	Ref<TableCell> takeSpareCell();

	Size getViewSize() const { return getContentSize(); }
	/// The distance from the top stays.
	void setViewSize(Size size);
	float getContentHeight() const { return contentHeight_; }
	/// The content's y in the view: 0 shows its bottom, view height − content height its top.
	float getOffset() const;
	/// Clamped.
	void setOffset(float y);
	float getTopOffset() const { return getViewSize().height - contentHeight_; }

	/// Nodes put here lie among the rows and scroll with them.
	Node* getContent() const { return content_.get(); }

	void setBounce(bool on) { bounce_ = on; }
	bool isBounce() const { return bounce_; }
	/// 0 at the start.
	void setTouchPriority(int priority);
	int getTouchPriority() const { return touchPriority_; }
	/// On at the start. Off: the list stands still, and no row is touched.
	void setTouchEnabled(bool on) override;
	bool isTouchEnabled() const { return touchable_; }
	/// Is a finger dragging, or the list still gliding?
	bool isMoving() const;

	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;
	/// A press on a widget in a row is watched too, and taken over when it becomes a drag.
	void watchTouch(Touch& touch, TouchPhase phase) override;
	/// The mouse wheel, up positive. False when there is nothing to scroll.
	bool scrollByWheel(float steps);
	Rect getWindow() const override { return {0, 0, getViewSize().width, getViewSize().height}; }

	void onEnter() override;
	void update(float seconds) override;
	void visit(Canvas& canvas) override;

private:
	struct Rows;

	TableOwner* getOwner() const { return ownerObject_ ? owner_ : nullptr; }
	void measure();
	/// Makes the rows that have come into view, and takes out those that have left it.
	void fill();
	void place(Ref<TableCell> cell, int index);
	void takeOut(std::size_t shown);
	ScrollAxis::Range getRange() const;
	void moveContent(float y);
	TableCell* findCell(Point world) const;
	void press(const Touch& touch);
	/// False while the touch is no drag.
	bool followDrag(Touch& touch);
	void letGo();

	std::unique_ptr<Rows> rows_;
	Weak<Object> ownerObject_;
	TableOwner* owner_ = nullptr;
	Ref<Node> content_;
	float contentHeight_ = 0;
	int touchPriority_ = 0;
	bool topDown_ = false, bounce_ = true, touchable_ = true;
};

} // namespace engine
