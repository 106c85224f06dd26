/*
 * Measures layouts and stacks them from the bottom up, beginning with the last cell. placeOrder
 * adds up the heights, sizes the container and passes a starting offset to
 * setPositionWithUIWidgetCells. A node's position marks the upper end of its cell's height. Types
 * the stacking isn't made for are logged, and the work goes on.
 */
#include "Classes/org/UIWidgetCell.h"

#include "engine/ui/LayoutGroup.h"

/// Something that lists of layouts aren't made for; the list goes on.
static void complain(const char* place)
{
	LOG_ERROR("未確認 %s", place);
}

Ref<UIWidgetCell> UIWidgetCell::create(Node* node, float marginTop, float marginBottom)
{
	return make<UIWidgetCell>(node, marginTop, marginBottom);
}

bool UIWidgetCell::init(Node* node, float marginTop, float marginBottom)
{
	node_ = node;
	marginTop_ = marginTop;
	marginBottom_ = marginBottom;
	return true;
}

static float getWidgetHeight(const Widget& widget)
{
	const auto children = widget.getHolder()->getChildren();
	if (children.empty())
		return widget.getSize().height;
	if (const auto* const first = as<Widget>(children.front()))
		return first->getSize().height;
	// A first child that is no widget counts as 0 high, so its cell takes up only the margins.
	complain("UIWidgetCell::getHeight");
	return 0;
}

float UIWidgetCell::getHeight() const
{
	// The node may be gone, as it is held weakly. Its cell then has no height, but its margins
	// still count in the stack.
	if (!node_)
		return 0;
	if (const auto* const widget = as<Widget>(node_.get()))
		return getWidgetHeight(*widget);
	if (const auto* const group = as<LayoutGroup>(node_.get()))
		return getWidgetHeight(*group->getRoot());
	complain("UIWidgetCell::getHeight");
	return node_->getContentSize().height;
}

void UIWidgetCell::setPosition(Point position)
{
	if (node_)
		node_->setPosition(position);
}

float UIWidgetCell::getHeight(const Cells& cells)
{
	float height = 0;
	for (const Ref<UIWidgetCell>& cell : cells)
		height += cell->marginBottom_ + cell->getHeight() + cell->marginTop_;
	return height;
}

float UIWidgetCell::getHeightAdjust(const Widget* container, float totalHeight)
{
	// A short list is lifted to the top of the view: with a view of 500 and cells of 300 the
	// offset is 200. A list longer than the view gets 0.
	if (is<ScrollView>(container))
		return std::max(0.f, container->getSize().height - totalHeight);
	if (!is<ImageView>(container))
		complain("UIWidgetCell::getHeightAdjust");
	return totalHeight;
}

void UIWidgetCell::setPositionWithUIWidgetCells(const Cells& cells, Point start, float offset)
{
	float y = start.y + offset;
	// i is tested before it is lowered, so the body sees size - 1 down to 0, and an empty list is
	// skipped without the unsigned index wrapping.
	for (std::size_t i = cells.size(); i-- > 0;) {
		UIWidgetCell& cell = *cells[i];
		const float height = cell.getHeight();
		// Heights 50 and 30, with a bottom margin of 10 on the first cell and a start of 0, put
		// the second at 30 and the first at 30 + 10 + 50 = 90.
		y += cell.marginBottom_ + height;
		cell.setPosition(start.x, y);
		LOG_DEBUG("setPosition %d:%f height:%f", int(i), double(y), double(height));
		y += cell.marginTop_;
	}
}

void UIWidgetCell::setInnerRect(ScrollView* view, float height)
{
	if (view)
		view->setInnerSize({view->getInnerSize().width, height});
}

void UIWidgetCell::setInnerRect(ImageView* view, float height)
{
	if (view)
		view->setSize(view->getSize().width, height);
}

void UIWidgetCell::placeOrder(const Cells& cells, Point start, float extraHeight, Widget* container)
{
	const float total = getHeight(cells);
	if (auto* const scrollView = as<ScrollView>(container)) {
		// extraHeight goes into the inner size only; the cells' places don't depend on it.
		setInnerRect(scrollView, total + extraHeight);
		setPositionWithUIWidgetCells(cells, start, getHeightAdjust(container, total));
	} else if (auto* const imageView = as<ImageView>(container)) {
		// Starting a whole stack lower makes it end at start.y: a total of 90 from 0 runs from -90
		// up to 0.
		setPositionWithUIWidgetCells(cells, start, -total);
		setInnerRect(imageView, total + extraHeight);
	} else {
		complain("UIWidgetCell::placeOrder");
	}
}

void UIWidgetCell::placeOrder(const Cells& cells, Point start, float extraHeight, Widget* container, Widget* outer)
{
	// Has to come first, since the outer widget takes over the size the container has afterwards.
	placeOrder(cells, start, extraHeight, container);
	if (!container)
		return;
	if (auto* const scrollView = as<ScrollView>(outer))
		scrollView->setInnerSize(container->getSize());
	else if (is<ImageView>(outer))
		outer->setSize(container->getSize());
	else
		complain("UIWidgetCell::placeOrder");
}
