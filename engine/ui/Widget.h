// The base of everything that a layout file holds: buttons, texts, pictures, bars, panels, lists.
//
// A widget has a *size* of its own, the rectangle that is drawn, touched and measured; it lies around the anchor. Its
// content size is 0 × 0, so its children count from the anchor, and enlarging a picture never moves what hangs on it.
// Panels and scroll contents have their size as content size too: their children count from the lower left corner.
//
// Widgets hang in a LayoutGroup, which hands them their touches.
#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class LayoutGroup;
class ScrollView;

class Widget : public Node {
public:
	static Ref<Widget> create();
	Widget();

	/// Widget classes of the game override `init`, hooks, `update`, drawing and the touch operations as nodes do.
	bool init() override { return true; }

	void setName(std::string name) { name_ = std::move(name); }
	const std::string& getName() const { return name_; }

	virtual void setSize(Size size);
	void setSize(float width, float height) { setSize(Size{width, height}); }
	const Size& getSize() const { return size_; }
	/// In the children's space: around the anchor, whatever the content size.
	Rect getOwnRect() const override;

	// --- the tree ----------------------------------------------------------------------------------------------------

	/// The first widget of that name in the whole tree below, this one included, depth first; null when there is none,
	/// or when it is no T.
	Widget* getByName(std::string_view name) const;
	template <class T>
	T* getByName(std::string_view name) const
	{
		return as<T>(getByName(name));
	}
	/// All of them, in that order.
	std::vector<Widget*> getAllByName(std::string_view name) const;

	/// Proper children that are widgets, in drawing order; a copy.
	std::vector<Ref<Widget>> getWidgets() const;

	/// Attached nodes share place and z order with the children, but are a set of their own: each can be walked and
	/// emptied by itself.
	void addNode(Ref<Node> node, int z = 0, int tag = -1);
	void removeNode(Node* node, bool cleanUp = true);
	void removeNodeByTag(int tag, bool cleanUp = true);
	void removeAllNodes(bool cleanUp = true);
	Node* getNodeByTag(int tag) const;
	std::vector<Ref<Node>> getNodes() const;

	/// Where children and attached nodes go that are added: the widget itself, or the inner container of a scroll view,
	/// which overrides this together with `addChild`.
	virtual Widget* getHolder() const { return const_cast<Widget*>(this); }

	/// The whole subtree as it is now: geometry, texts, looks, tags, flags, hidden parts; without callbacks, actions
	/// and attached nodes. A child taken out of its tree (removeFromParent) outlives it and keeps its state.
	Ref<Widget> clone() const;

	/// The scroll view around it; null when there is none.
	ScrollView* getScrollView() const;

	// --- five flags, none derived from another -----------------------------------------------------------------------

	/// Off: neither the widget nor anything below it is drawn or touched. `visible` does the same by a switch of its
	/// own: both must be on to show. This is not the grey look.
	void setEnabled(bool on) { enabled_ = on; }
	bool isEnabled() const { return enabled_; }
	/// Off: takes no touches itself; its children still do.
	virtual void setTouchable(bool on) { touchable_ = on; }
	bool isTouchable() const { return touchable_; }
	/// Off: shows the disabled picture; touches are not affected.
	virtual void setBright(bool on) { bright_ = on; }
	bool isBright() const { return bright_; }
	/// On: shows the pressed picture, as a selected tab does.
	virtual void setFocused(bool on) { focused_ = on; }
	bool isFocused() const { return focused_; }

	// --- touches -----------------------------------------------------------------------------------------------------

	/// A release inside. Any touchable widget can have it; a later binding replaces it.
	void setTap(Callback<Widget*> tap) { tap_ = std::move(tap); }
	const Callback<Widget*>& getTap() const { return tap_; }
	/// Every phase; a release outside is "cancelled".
	void setTouchCallback(Callback<Widget*, TouchPhase> callback) { touchCallback_ = std::move(callback); }

	/// Does the widget's rectangle hold the point of the world? Flags and clips don't matter.
	virtual bool isHit(Point world) const;
	/// The same, and the widget and all around it show there: nothing hides or clips it away.
	bool isShownAt(Point world) const;

	/// An override may refuse with false; then the next widget below is asked.
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;
	/// A finger is on it, inside.
	bool isPressed() const { return pressed_; }
	/// Does it cut off what lies outside its rectangle, for drawing and for touches?
	virtual bool isClipping() const { return false; }

	/// The kind, for logs: "Button".
	virtual std::string getDescription() const { return getClassName(); }

	void onExit() override;
	void visit(Canvas& canvas) override;

protected:
	/// A new widget of the same class, without children; `copyFrom` then takes over the properties. Both are overridden
	/// together by classes with properties of their own.
	virtual Ref<Widget> createSame() const;
	virtual void copyFrom(const Widget& other);
	/// The pressed look begins or ends.
	virtual void onPressed(bool) {}
	void setPressed(bool pressed);

private:
	friend class LayoutGroup;

	/// The widgets below a node that a press there may be for, topmost first. Groups below have presses of their own.
	static void collectTouchable(const Node& node, const Transform& world, Point at, std::vector<Ref<Widget>>& found);

	std::string name_;
	Size size_;
	bool enabled_ = true, touchable_ = false, bright_ = true, focused_ = false, pressed_ = false;
	Callback<Widget*> tap_;
	Callback<Widget*, TouchPhase> touchCallback_;
};

} // namespace engine
