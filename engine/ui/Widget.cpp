/*
 * Gives widgets their rectangle, their two sets of children and their handling of a press. Proper
 * children and attached nodes lie in one list of the holder and are told apart by `attached_`, so
 * each walk over that list has to check it. For touches, `collectTouchable` gathers candidates
 * from front to back, and the touch methods then keep the pressed state and report to the
 * callbacks.
 */
#include "engine/ui/Widget.h"

#include "engine/graphics/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/OpenAt.h"
#include "engine/ui/Scroller.h"

namespace engine {

namespace {

/// Does something cut the node and what is on it off at that point? `world` leads from the node's space to the world.
bool isCutOff(const Node& node, const Widget* widget, const Transform& world, Point at)
{
	// A widget is judged by its own clipping alone; the scroller's window counts only for nodes
	// that are no widgets.
	if (widget)
		return widget->isClipping() && !world.apply(widget->getOwnRect()).contains(at);
	const auto* scroller = dynamic_cast<const Scroller*>(&node);
	return scroller && !world.apply(scroller->getWindow()).contains(at);
}

} // namespace

Ref<Widget> Widget::create()
{
	return make<Widget>();
}

Widget::Widget()
{
	setAnchorPoint(0.5f, 0.5f);
}

void Widget::setSize(Size size)
{
	size_ = size;
}

Rect Widget::getOwnRect() const
{
	const Point anchor = getAnchorPoint();
	const Size& content = getContentSize();
	// Puts the rectangle's anchor on the content's anchor. With anchor 0.5, no content and a size
	// of 100 × 40, the corner is at (-50, -20); when content and size are equal, it is at (0, 0).
	return {anchor.x * (content.width - size_.width), anchor.y * (content.height - size_.height), size_.width,
	        size_.height};
}

// --- the tree --------------------------------------------------------------------------------------------------------

Widget* Widget::getByName(std::string_view name) const
{
	struct Search {
		std::string_view name;
		Widget* below(const Node& node) const
		{
			for (const Ref<Node>& child : node.children_) {
				// Skips the attached node with all below it, so widgets inside it are not found by
				// name.
				if (child->attached_)
					continue;
				if (Widget* widget = as<Widget>(child); widget && widget->name_ == name)
					return widget;
				// Plain nodes are searched too, since widgets may hang below them.
				if (Widget* found = below(*child))
					return found;
			}
			return nullptr;
		}
	};
	// Widgets without a name hold an empty one, so an empty search would match them.
	if (name.empty())
		return nullptr;
	return name_ == name ? const_cast<Widget*>(this) : Search{name}.below(*this);
}

std::vector<Widget*> Widget::getAllByName(std::string_view name) const
{
	struct Search {
		std::string_view name;
		std::vector<Widget*> found;
		void below(const Node& node)
		{
			for (const Ref<Node>& child : node.children_) {
				if (child->attached_)
					continue;
				if (Widget* widget = as<Widget>(child); widget && widget->name_ == name)
					found.push_back(widget);
				below(*child);
			}
		}
	};
	Search search{name, {}};
	if (name.empty())
		return {};
	if (name_ == name)
		search.found.push_back(const_cast<Widget*>(this));
	search.below(*this);
	return std::move(search.found);
}

std::vector<Ref<Widget>> Widget::getWidgets() const
{
	std::vector<Ref<Widget>> widgets;
	for (const Ref<Node>& child : getHolder()->children_)
		if (Widget* widget = child->attached_ ? nullptr : as<Widget>(child))
			widgets.push_back(widget);
	return widgets;
}

void Widget::addNode(Ref<Node> node, int z, int tag)
{
	if (node)
		getHolder()->attach(node, z, tag == -1 ? node->getTag() : tag);
}

void Widget::removeNode(Node* node, bool cleanUp)
{
	if (node && node->attached_ && node->getParent() == getHolder())
		node->removeFromParent(cleanUp);
}

void Widget::removeNodeByTag(int tag, bool cleanUp)
{
	removeNode(getNodeByTag(tag), cleanUp);
}

void Widget::removeAllNodes(bool cleanUp)
{
	// `getNodes` returns a copy, so removing nodes doesn't disturb this loop.
	for (const Ref<Node>& node : getNodes())
		removeNode(node, cleanUp);
}

Node* Widget::getNodeByTag(int tag) const
{
	for (const Ref<Node>& child : getHolder()->children_)
		if (child->attached_ && child->getTag() == tag)
			return child.get();
	return nullptr;
}

std::vector<Ref<Node>> Widget::getNodes() const
{
	std::vector<Ref<Node>> nodes;
	for (const Ref<Node>& child : getHolder()->children_)
		if (child->attached_)
			nodes.push_back(child);
	return nodes;
}

Ref<Widget> Widget::clone() const
{
	const Ref<Widget> copy = createSame();
	copy->copyFrom(*this);
	// Children are read from one holder and added to the other, so a container that the copy made
	// for itself is filled, not doubled.
	Widget* to = copy->getHolder();
	const std::vector<Ref<Node>>& children = getHolder()->children_;
	to->children_.reserve(children.size());
	for (const Ref<Node>& child : children)
		if (const Widget* widget = child->attached_ ? nullptr : as<Widget>(child))
			to->addChild(widget->clone(), widget->getZOrder(), widget->getTag());
	return copy;
}

Ref<Widget> Widget::createSame() const
{
	return Widget::create();
}

void Widget::copyFrom(const Widget& other)
{
	name_ = other.name_;
	size_ = other.size_;
	enabled_ = other.enabled_;
	touchable_ = other.touchable_;
	bright_ = other.bright_;
	focused_ = other.focused_;

	position_ = other.position_;
	anchor_ = other.anchor_;
	contentSize_ = other.contentSize_;
	scaleX_ = other.scaleX_;
	scaleY_ = other.scaleY_;
	rotation_ = other.rotation_;
	z_ = other.z_;
	tag_ = other.tag_;
	color_ = other.color_;
	opacity_ = other.opacity_;
	visible_ = other.visible_;
	cascadeOpacity_ = other.cascadeOpacity_;
	cascadeColor_ = other.cascadeColor_;
	// The fields were written directly, not through setters, so what is derived from them has to
	// be renewed here.
	transformStale_ = true;
	updateShown();
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool Widget::isHit(Point world) const
{
	const Transform way = getWorldTransform();
	// A zero determinant, as with a horizontal scale of 0, means that the transform has no inverse
	// to bring the point back with.
	const bool flat = way.a * way.d == way.b * way.c; // scaled to nothing
	return !flat && getOwnRect().contains(way.getInverse().apply(world));
}

bool Widget::isShownAt(Point world) const
{
	return isHit(world) && isOpenAt(this, world);
}

void Widget::collectTouchable(const Node& node, const Transform& world, Point at, std::vector<Ref<Widget>>& found)
{
	auto* widget = as<Widget>(const_cast<Node*>(&node));
	// Returning here drops the whole subtree, not just this node.
	if (!node.visible_ || (widget && !widget->enabled_) || isCutOff(node, widget, world, at))
		return;

	// Against the order of drawing: the children in front, the widget itself, the children behind.
	const auto itself = [&] {
		if (widget && widget->touchable_ && widget->isHit(at))
			found.push_back(widget);
	};
	bool asked = false;
	for (std::size_t i = node.children_.size(); i-- > 0;) {
		const Node& child = *node.children_[i];
		// The first child with negative z from the front marks the widget's own place. Children
		// with z -1, 0 and 2 give the order 2, 0, itself, -1; `asked` keeps it from being added
		// twice.
		if (child.z_ < 0 && !std::exchange(asked, true))
			itself();
		if (!is<LayoutGroup>(&child))
			collectTouchable(child, world * child.getTransform(), at, found);
	}
	if (!asked)
		itself();
}

bool Widget::touchBegan(Touch&)
{
	setPressed(true);
	touchCallback_(this, TouchPhase::began);
	return true;
}

void Widget::touchMoved(Touch& touch)
{
	setPressed(isHit(touch.getLocation()));
	touchCallback_(this, TouchPhase::moved);
}

void Widget::touchEnded(Touch& touch)
{
	// The callbacks may drop the last other reference to the widget; this one keeps it alive until
	// `tap_` has run.
	const Ref<Widget> self(this);
	// Measured before the callback, which might move the widget and so change the answer.
	const bool inside = isHit(touch.getLocation());
	setPressed(false);
	touchCallback_(this, inside ? TouchPhase::ended : TouchPhase::cancelled);
	if (inside)
		tap_(this);
}

void Widget::touchCancelled(Touch&)
{
	setPressed(false);
	touchCallback_(this, TouchPhase::cancelled);
}

void Widget::setPressed(bool pressed)
{
	// `onPressed` hears of changes only, so repeated moves inside the widget don't start the look
	// again.
	if (std::exchange(pressed_, pressed) != pressed)
		onPressed(pressed);
}

void Widget::onExit()
{
	// Leaving the stage during a press ends the pressed look, but sends no phase to the touch
	// callback.
	setPressed(false);
	Node::onExit();
}

void Widget::visit(Canvas& canvas)
{
	if (enabled_)
		Node::visit(canvas);
}

} // namespace engine
