// One entry of a list of layouts, and how such entries are stacked.
//
//     UIWidgetCell::Cells cells{UIWidgetCell::create(title, 0, 10), UIWidgetCell::create(row)};
//     UIWidgetCell::placeOrder(cells, {0, 0}, 20, scrollView);
//
// The first entry ends up at the top. A cell follows its node weakly: add the node to its parent first.
#pragma once

#include "engine/ui/ScrollView.h"
#include "util/Game.h"

class UIWidgetCell : public Object {
public:
	using Cells = std::vector<Ref<UIWidgetCell>>;

	static Ref<UIWidgetCell> create(Node* node = nullptr, float marginTop = 0, float marginBottom = 0);
	bool init(Node* node, float marginTop, float marginBottom);

	Node* getNode() const { return node_; }
	void setNode(Node* node) { node_ = node; }
	float getMarginTop() const { return marginTop_; }
	void setMarginTop(float margin) { marginTop_ = margin; }
	float getMarginBottom() const { return marginBottom_; }
	void setMarginBottom(float margin) { marginBottom_ = margin; }

	/// Of a widget or layout group: its first child's if it has children, else its own.
	float getHeight() const;
	void setPosition(Point position);
	void setPosition(float x, float y) { setPosition(Point{x, y}); }

	/// All heights and margins.
	static float getHeight(const Cells& cells);

	/// Stacks the cells in a scroll view, from its top on, or in an image view, downward from its place; the container
	/// then is as high as the cells and `extraHeight`.
	static void placeOrder(const Cells& cells, Point start, float extraHeight, Widget* container);
	/// The same, and the widget around takes the container's size.
	static void placeOrder(const Cells& cells, Point start, float extraHeight, Widget* container, Widget* outer);

	// --- its steps ---------------------------------------------------------------------------------------------------

	static float getHeightAdjust(const Widget* container, float totalHeight);
	/// From the last cell at `start` plus `offset` upwards.
	static void setPositionWithUIWidgetCells(const Cells& cells, Point start, float offset);
	static void setInnerRect(ScrollView* view, float height);
	static void setInnerRect(ImageView* view, float height);

private:
	Weak<Node> node_;
	float marginTop_ = 0, marginBottom_ = 0;
};
