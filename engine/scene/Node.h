// The base of everything on the stage: a place in the tree, what it shows, and what it does as time goes by.
//
// Units are points, y up; angles are degrees, clockwise; opacity and colours go from 0 to 255.
//
// A node's *content size* moves its children: their (0, 0) lies at position − anchor × content size. Plain nodes,
// sprites and labels count their children from the lower left corner; layers lie with that corner at their position
// whatever the anchor; most widgets have no content size, so that their children count from the anchor (see
// ui/Widget.h).
#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Touch.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class Action;
class Canvas;
class RunningActions;

class Node : public Object {
public:
	static Ref<Node> create();
	Node();
	~Node() override;

	virtual bool init() { return true; }

	// --- place -------------------------------------------------------------------------------------------------------

	virtual void setPosition(Point position);
	void setPosition(float x, float y) { setPosition(Point{x, y}); }
	void setPositionX(float x) { setPosition(Point{x, position_.y}); }
	void setPositionY(float y) { setPosition(Point{position_.x, y}); }
	const Point& getPosition() const { return position_; }
	float getPositionX() const { return position_.x; }
	float getPositionY() const { return position_.y; }

	/// As a fraction of the size; the pivot of scaling and turning.
	virtual void setAnchorPoint(Point anchor);
	void setAnchorPoint(float x, float y) { setAnchorPoint(Point{x, y}); }
	const Point& getAnchorPoint() const { return anchor_; }

	virtual void setContentSize(Size size);
	void setContentSize(float width, float height) { setContentSize(Size{width, height}); }
	const Size& getContentSize() const { return contentSize_; }

	virtual void setScale(float scale) { setScale(scale, scale); }
	void setScale(float x, float y);
	void setScaleX(float x) { setScale(x, scaleY_); }
	void setScaleY(float y) { setScale(scaleX_, y); }
	virtual float getScale() const { return scaleX_; }
	float getScaleX() const { return scaleX_; }
	float getScaleY() const { return scaleY_; }

	void setRotation(float degrees);
	float getRotation() const { return rotation_; }

	/// From the children's space to the parent's.
	const Transform& getTransform() const
	{
		if (transformStale_)
			computeTransform();
		return transform_;
	}
	/// From the children's space to the world. Right at any time, also off stage and inside `onEnter`.
	Transform getWorldTransform() const;

	/// Points between the children's space and the world.
	Point toWorld(Point here) const { return getWorldTransform().apply(here); }
	Point toNode(Point world) const { return getWorldTransform().getInverse().apply(world); }

	/// What the node itself covers, in its children's space. Its middle is where something belongs that shall sit in
	/// the centre of whatever carries it.
	virtual Rect getOwnRect() const { return {0, 0, contentSize_.width, contentSize_.height}; }

	// --- tree --------------------------------------------------------------------------------------------------------

	/// Siblings draw by z, equal z in order of adding; z below 0 draws behind the parent's own picture. A tag given
	/// here replaces the node's own. A node that has a parent leaves it first.
	///
	/// When the parent is on stage, the child and all below it get `onEnter` and `onEnterTransitionDidFinish` before
	/// this returns.
	virtual void addChild(Ref<Node> child, int z, int tag);
	void addChild(Ref<Node> child, int z);
	void addChild(Ref<Node> child);

	/// Removes a child; an absent one is harmless. It lives on until the frame ends. With clean-up, its schedules and
	/// actions end, and those of all below it; without, they go on when it enters again.
	virtual void removeChild(Node* child, bool cleanUp = true);
	void removeChildByTag(int tag, bool cleanUp = true);
	virtual void removeAllChildren(bool cleanUp = true);
	void removeFromParent(bool cleanUp = true);

	/// Changes the parent and keeps the place in the world, with turn and scale.
	void moveTo(Node* newParent, int z = 0);

	Node* getParent() const { return parent_; }
	/// In drawing order; a copy, which may be walked while the tree changes. Nodes that are attached to a widget
	/// (Widget::addNode) are not among them.
	std::vector<Ref<Node>> getChildren() const;
	int getChildrenCount() const;
	/// The first child in drawing order with the tag, or null.
	Node* getChildByTag(int tag) const;
	template <class T>
	T* getChildByTag(int tag) const
	{
		return as<T>(getChildByTag(tag));
	}
	/// Everything that hangs on the node, attached nodes too, in drawing order: for walks through the whole tree.
	std::vector<Ref<Node>> getAllBelow() const;

	/// Sorts again at once and keeps the order of equals.
	void setZOrder(int z);
	int getZOrder() const { return z_; }

	/// -1 at the start.
	virtual void setTag(int tag) { tag_ = tag; }
	int getTag() const { return tag_; }

	/// One slot for any object and one for an int, for whoever builds the screen.
	void setUserObject(Ref<Object> object) { userObject_ = std::move(object); }
	Object* getUserObject() const { return userObject_.get(); }
	void setUserInt(int number) { userInt_ = number; }
	int getUserInt() const { return userInt_; }

	// --- look --------------------------------------------------------------------------------------------------------

	/// Hides the node and all below it from drawing, and its widgets from touches; everything else goes on.
	virtual void setVisible(bool visible) { visible_ = visible; }
	/// The node's own flag, whatever its parents'.
	bool isVisible() const { return visible_; }

	/// Opacity and colour reach the children only while cascading is on; it is off at the start.
	virtual void setOpacity(int opacity);
	int getOpacity() const { return opacity_; }
	virtual void setColor(Color color);
	Color getColor() const { return color_; }
	void setCascadeOpacity(bool on);
	void setCascadeColor(bool on);
	bool isCascadeOpacity() const { return cascadeOpacity_; }
	bool isCascadeColor() const { return cascadeColor_; }
	/// With what the parents hand down.
	int getShownOpacity() const { return shownOpacity_; }
	Color getShownColor() const { return shownColor_; }

	// --- time on stage -----------------------------------------------------------------------------------------------

	/// The node is part of the running scene. Off stage nothing runs: schedules and actions stand still, and go on from
	/// there when it enters, or enters again.
	bool isOnStage() const { return onStage_; }

	/// Calls each frame (interval 0) or at an interval, with the seconds since the last call. Scheduling the same
	/// member again keeps its beat and takes the new interval. Several members may run side by side.
	void schedule(Callback<float> tick, float interval = 0);
	/// Once after a delay, at the earliest in the next frame. Scheduling it again starts the delay anew.
	void scheduleOnce(Callback<float> call, float delay);
	/// Each frame after the actions and before drawing, for what has a time of its own, such as armatures.
	void scheduleLate(Callback<float> tick);
	/// Stops it, also from inside the call; harmless when it doesn't run.
	void unschedule(const Callback<float>& tick);
	/// Calls `update` each frame; lower priorities first.
	void scheduleUpdate(int priority = 0);
	void unscheduleUpdate();
	/// All of the above.
	void unscheduleAll();

	/// Several run side by side. Answers the action.
	Action* runAction(Ref<Action> action);
	/// The node stays as it is, and pending calls never come.
	void stopAction(Action* action);
	void stopActionByTag(int tag);
	void stopAllActions();
	Action* getActionByTag(int tag) const;
	int getActionCount() const;

	// --- touches -----------------------------------------------------------------------------------------------------

	/// Takes part in the round of touch handlers (see Touch.h). Lower priorities are asked first; at equal priority the
	/// one registered last. Registering again replaces and counts as new. Off stage it is remembered, and takes its
	/// place when the node enters; leaving ends it.
	void listenToTouches(int priority, bool swallow = true);
	void stopListeningToTouches();
	/// Of a running registration; keeps its age.
	void setTouchHandlerPriority(int priority);
	void setTouchHandlerSwallow(bool swallow);
	int getTouchHandlerPriority() const { return touchPriority_; }
	bool isListeningToTouches() const { return listensToTouches_; }

	/// True claims the touch: only then come the other three.
	virtual bool touchBegan(Touch&) { return false; }
	virtual void touchMoved(Touch&) {}
	virtual void touchEnded(Touch&) {}
	virtual void touchCancelled(Touch&) {}

	// --- what derived classes replace --------------------------------------------------------------------------------

	/// The base forms do the work, this node first and then its children; overrides call them first, last or between.
	/// Each comes once for each entry. While a scene fades in, `onEnterTransitionDidFinish` waits for the end of the
	/// fade.
	virtual void onEnter();
	virtual void onEnterTransitionDidFinish();
	virtual void onExit();

	virtual void update(float) {}

	/// The node's own picture. The canvas stands in the children's space.
	virtual void draw(Canvas&) {}
	/// The whole step: children behind, own picture, children before. Not called while the node is invisible, unless
	/// `isVisitedWhenHidden`. The canvas stands in the parent's space.
	virtual void visit(Canvas& canvas);
	virtual bool isVisitedWhenHidden() const { return false; }

protected:
	/// Layers are placed by their lower left corner.
	void setAnchorIgnoredWhenPlaced(bool ignored);

	/// Adds a node to the set of attached ones (see Widget).
	void attach(Ref<Node> node, int z, int tag);

	/// Makes this the parent of a node that is no child: it never enters the stage, and whoever hangs it draws it, as
	/// an armature does with its displays. `place` lies between the two transforms and has to live as long as it hangs;
	/// null lets the node go. `removeFromParent` of such a node comes to `removeChild`.
	void hang(Node* node, const Transform* place);
	/// Do its actions run while it hangs on a node whose actions do?
	virtual bool actsWhileHung() const { return false; }

private:
	friend class RunningActions;
	friend class Scheduler;
	friend class Stage;
	friend class TouchRounds;
	friend class Widget;

	/// The order in which siblings draw.
	static bool isBehind(const Node* a, const Node* b) { return a->z_ != b->z_ ? a->z_ < b->z_ : a->age_ < b->age_; }
	bool isActing() const { return onStage_ || (hungAt_ && actsWhileHung() && parent_->isActing()); }
	void computeTransform() const;
	bool canTake(const Node* child) const;
	void take(Ref<Node> child, int z, bool attached);
	void letGo(Ref<Node> child, bool cleanUp);
	/// The child's place among the children, or -1.
	std::ptrdiff_t find(const Node* child) const;
	void finishEntering();
	void leaveStage();
	void cleanUp();
	void updateShown();
	void updateShownOpacity();
	void updateShownColor();
	void updateShownBelow();
	void show(Canvas& canvas)
	{
		if (visible_ || isVisitedWhenHidden())
			visit(canvas);
	}

	// What drawing reads comes first.
	mutable Transform transform_;
	mutable bool transformStale_ = true;
	bool visible_ = true;
	std::uint8_t opacity_ = 255, shownOpacity_ = 255;
	Color color_, shownColor_;
	bool cascadeOpacity_ = false, cascadeColor_ = false;
	std::vector<Ref<Node>> children_; // in drawing order, attached ones too
	int z_ = 0;
	std::uint32_t age_ = 0; // order among siblings of the same z
	Point position_, anchor_;
	Size contentSize_;
	float scaleX_ = 1, scaleY_ = 1, rotation_ = 0;

	Node* parent_ = nullptr;
	const Transform* hungAt_ = nullptr;
	std::unique_ptr<std::vector<Node*>> hung_; // nodes that hang here without being children
	int tag_ = -1, userInt_ = 0;
	Ref<Object> userObject_;
	std::unique_ptr<RunningActions> actions_; // only on nodes that have had some
	int touchPriority_ = 0;
	bool touchSwallow_ = true, listensToTouches_ = false, hasTimers_ = false;
	bool onStage_ = false, hasFinishedEntering_ = false;
	bool attached_ = false, anchorIgnored_ = false;
};

} // namespace engine
