/*
 * Keeps a tree of nodes: their places, their order, the colours and opacities that show, and their
 * time on stage. Children are owned and sorted by z, and all of them come in through `take` and go
 * out through `letGo`, which also pass on entering and leaving. Hung nodes are only pointed to:
 * they follow a transform of their parent but are neither drawn nor entered by it. Transforms are
 * marked stale and computed later, while shown colours and opacities are pushed down at once.
 * Timers, actions and touches are handed to Scheduler, RunningActions and TouchRounds.
 */
#include "engine/scene/Node.h"

#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/scene/Action.h"
#include "engine/scene/RunningActions.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/TouchRounds.h"

#include <numbers>

namespace engine {

namespace {

// Gives each child taken a new `age_`, by which `letGo` notices that a node has been added again.
std::uint32_t nodesAdded = 0;

std::uint8_t multiply(int a, int b)
{
	return std::uint8_t((a * b + 127) / 255);
}

/// Nodes in walks stay alive, and the list may change meanwhile.
using Nodes = std::vector<Ref<Node>>;

} // namespace

Ref<Node> Node::create()
{
	return make<Node>();
}

Node::Node() = default;

Node::~Node()
{
	if (hasTimers_)
		Scheduler::get().forget(this);
	if (onStage_)
		TouchRounds::get().leave(this);
	// The parent holds a bare pointer to a hung node, which must not outlive it.
	if (parent_ && hungAt_)
		parent_->hang(this, nullptr);
	if (hung_)
		for (Node* node : *hung_)
			node->parent_ = nullptr, node->hungAt_ = nullptr, node->updateShown();
	// Children may live on through other references, so their pointer to this parent has to go.
	for (const Ref<Node>& child : children_)
		child->parent_ = nullptr, child->updateShown();
}

// --- place -----------------------------------------------------------------------------------------------------------

void Node::setPosition(Point position)
{
	position_ = position;
	transformStale_ = true;
}

void Node::setAnchorPoint(Point anchor)
{
	anchor_ = anchor;
	transformStale_ = true;
}

void Node::setContentSize(Size size)
{
	contentSize_ = size;
	transformStale_ = true;
}

void Node::setScale(float x, float y)
{
	scaleX_ = x;
	scaleY_ = y;
	transformStale_ = true;
}

void Node::setRotation(float degrees)
{
	rotation_ = degrees;
	transformStale_ = true;
}

void Node::setAnchorIgnoredWhenPlaced(bool ignored)
{
	anchorIgnored_ = ignored;
	transformStale_ = true;
}

void Node::computeTransform() const
{
	float sine = 0, cosine = 1;
	if (rotation_ != 0) {
		const float angle = rotation_ * (std::numbers::pi_v<float> / 180);
		sine = std::sin(angle);
		cosine = std::cos(angle);
	}
	const Point pivot{anchor_.x * contentSize_.width, anchor_.y * contentSize_.height};
	Transform& t = transform_;
	t.a = cosine * scaleX_;
	// The minus makes positive degrees turn clockwise with y pointing up: at 90 the point (1, 0)
	// goes to (0, -1).
	t.b = -sine * scaleX_;
	t.c = sine * scaleY_;
	t.d = cosine * scaleY_;
	// Chosen so that the pivot lands on the position. Size 100 x 50 with a middle anchor has its
	// pivot at (50, 25); placed at (200, 100) unturned, the corner is at (150, 75). With the
	// anchor ignored the pivot is added back and the corner itself is at (200, 100).
	t.tx = position_.x - (t.a * pivot.x + t.c * pivot.y);
	t.ty = position_.y - (t.b * pivot.x + t.d * pivot.y);
	if (anchorIgnored_) {
		t.tx += pivot.x;
		t.ty += pivot.y;
	}
	transformStale_ = false;
}

Transform Node::getWorldTransform() const
{
	Transform world = getTransform();
	for (const Node* node = this; node->parent_; node = node->parent_) {
		// A hung node's transform lies between its own and its parent's, so it is applied before
		// the parent's.
		if (node->hungAt_)
			world = *node->hungAt_ * world;
		world = node->parent_->getTransform() * world;
	}
	return world;
}

// --- tree ------------------------------------------------------------------------------------------------------------

bool Node::canTake(const Node* child) const
{
	if (!child)
		return false;
	// Starts with this node itself, so adding a node to itself is refused as well.
	for (const Node* node = this; node; node = node->parent_)
		if (node == child) {
			LOG_ERROR("A %s can't hang below itself", child->getClassName().c_str());
			return false;
		}
	return true;
}

void Node::addChild(Ref<Node> child, int z, int tag)
{
	if (!canTake(child))
		return;
	if (tag != child->tag_)
		child->setTag(tag);
	take(std::move(child), z, false);
}

void Node::addChild(Ref<Node> child, int z)
{
	if (child)
		addChild(child, z, child->tag_);
}

void Node::addChild(Ref<Node> child)
{
	// Passed as a copy: a move could empty `child` before its z and tag are read for the same
	// call.
	if (child)
		addChild(child, child->z_, child->tag_);
}

void Node::attach(Ref<Node> node, int z, int tag)
{
	if (!canTake(node))
		return;
	// Unlike in `addChild`, -1 means that the node keeps its tag.
	if (tag != -1 && tag != node->tag_)
		node->setTag(tag);
	take(std::move(node), z, true);
}

void Node::take(Ref<Node> child, int z, bool attached)
{
	// Without cleaning up, so that timers and actions survive the change of parent.
	child->removeFromParent(false);
	child->parent_ = this;
	child->attached_ = attached;
	child->z_ = z;
	child->age_ = ++nodesAdded;
	// Goes behind those of equal z: a 0 added to 0, 0, 1 becomes the third and is drawn after the
	// other zeros.
	children_.insert(std::upper_bound(children_.begin(), children_.end(), z,
	                                  [](int z, const Ref<Node>& other) { return z < other->z_; }),
	                 child);
	child->updateShown();
	if (onStage_) {
		child->onEnter();
		// During a fade only `onEnter` runs here.
		if (!TouchRounds::get().isFading())
			child->finishEntering();
	}
}

std::ptrdiff_t Node::find(const Node* child) const
{
	if (!child || child->parent_ != this)
		return -1;
	const auto at = std::lower_bound(children_.begin(), children_.end(), child, isBehind);
	// The parent alone proves nothing: a hung node, or one that is just leaving in `letGo`, names
	// this parent without being in the list.
	return at != children_.end() && *at == child ? at - children_.begin() : -1;
}

void Node::removeChild(Node* child, bool cleanUp)
{
	if (child && child->hungAt_ && child->parent_ == this)
		return hang(child, nullptr);
	const std::ptrdiff_t at = find(child);
	if (at < 0)
		return;
	// Out of the list before `onExit` runs, which may itself add or remove children and make `at`
	// wrong.
	Ref<Node> leaving = std::move(children_[std::size_t(at)]);
	children_.erase(children_.begin() + at);
	letGo(std::move(leaving), cleanUp);
}

void Node::letGo(Ref<Node> child, bool cleanUp)
{
	// It still knows its parent in `onExit`, so that places in the world stay right there.
	const std::uint32_t age = child->age_;
	if (child->onStage_)
		child->leaveStage();
	if (child->parent_ == this && child->age_ == age) { // else it has been added again meanwhile
		child->parent_ = nullptr;
		child->updateShown();
		if (cleanUp)
			child->cleanUp();
	}
	// The reference is handed on instead of dropped, as a node may be removed from within one of
	// its own methods.
	frameEnd::keep(std::move(child));
}

void Node::removeChildByTag(int tag, bool cleanUp)
{
	removeChild(getChildByTag(tag), cleanUp);
}

void Node::removeAllChildren(bool cleanUp)
{
	Nodes leaving, staying;
	for (Ref<Node>& child : children_)
		(child->attached_ ? staying : leaving).push_back(std::move(child));
	// The list is whole again before any `onExit` can look at it. Attached nodes stay, in their
	// old order.
	children_ = std::move(staying);
	for (Ref<Node>& child : leaving)
		letGo(std::move(child), cleanUp);
}

void Node::removeFromParent(bool cleanUp)
{
	if (parent_)
		parent_->removeChild(this, cleanUp);
}

void Node::moveTo(Node* newParent, int z)
{
	if (!newParent || !newParent->canTake(this))
		return;
	// Holds the node while it has no parent, whose reference may have been the only one.
	const Ref<Node> self(this);
	// Where the node is now, as seen from the new parent. Has to be taken before the removal,
	// which cuts off the old parents.
	const Transform place = newParent->getWorldTransform().getInverse() * getWorldTransform();
	removeFromParent(false);

	// Undoes `computeTransform`: a and b are cosine and -sine times the x scale, so their length
	// is that scale without its sign. At 0 there is no angle to read, and scale and rotation stay
	// as they are.
	const float width = std::hypot(place.a, place.b);
	if (width > 0) {
		const float x = scaleX_ < 0 ? -width : width; // a mirrored node stays one
		// The determinant is the product of both scales: 6 with an x scale of 2 gives 3 for y, and
		// a negative one mirrors y.
		const float y = (place.a * place.d - place.b * place.c) / x;
		setRotation(std::atan2(-place.b / x, place.a / x) * (180 / std::numbers::pi_v<float>));
		if (x != scaleX_ || y != scaleY_)
			setScale(x, y);
	}
	const Point pivot{anchor_.x * contentSize_.width, anchor_.y * contentSize_.height};
	// The reverse of the placing in `computeTransform`, with the pivot taken off again when the
	// anchor is ignored.
	setPosition(anchorIgnored_ ? place.apply(pivot) - pivot : place.apply(pivot));
	newParent->addChild(self, z);
}

std::vector<Ref<Node>> Node::getChildren() const
{
	Nodes result;
	result.reserve(children_.size());
	for (const Ref<Node>& child : children_)
		if (!child->attached_)
			result.push_back(child);
	return result;
}

int Node::getChildrenCount() const
{
	return int(std::count_if(children_.begin(), children_.end(), [](const Ref<Node>& c) { return !c->attached_; }));
}

Node* Node::getChildByTag(int tag) const
{
	for (const Ref<Node>& child : children_)
		if (child->tag_ == tag && !child->attached_)
			return child;
	return nullptr;
}

std::vector<Ref<Node>> Node::getAllBelow() const
{
	Nodes result;
	// Gets itself as an argument because a lambda can't name itself. Each node comes before those
	// below it; attached ones are included, hung ones are not.
	const auto collect = [&result](const auto& self, const Node& node) -> void {
		for (const Ref<Node>& child : node.children_) {
			result.push_back(child);
			self(self, *child);
		}
	};
	collect(collect, *this);
	return result;
}

void Node::setZOrder(int z)
{
	if (z == z_)
		return;
	// Looked up before `z_` changes, since the search relies on the list being sorted.
	const std::ptrdiff_t place = parent_ ? parent_->find(this) : -1;
	z_ = z;
	if (place < 0)
		return;

	Nodes& all = parent_->children_;
	const auto at = all.begin() + place;
	// Only this node can be out of order now, so each side of it can still be searched. If some
	// that follow belong before it, it moves up past them; otherwise it is put in its place among
	// those in front. With 0, 1, 2 and the first set to 3, the list becomes 1, 2, 3.
	const auto above = std::lower_bound(at + 1, all.end(), this, isBehind);
	if (above != at + 1)
		std::rotate(at, at + 1, above);
	else
		std::rotate(std::lower_bound(all.begin(), at, this, isBehind), at, at + 1);
}

// With a place the node is hung here, or gets the new place if it hangs here already; with null it
// is taken off. Only the address of `place` is kept, so the transform must live as long as the
// node hangs on it, and changes to it count without another call. The node is not owned and gets
// no `onEnter`.
void Node::hang(Node* node, const Transform* place)
{
	if (!node)
		return;
	const bool hangsHere = node->hungAt_ && node->parent_ == this;
	if (place) {
		if (!hangsHere) {
			if (!canTake(node))
				return;
			node->removeFromParent(false);
			if (!hung_)
				hung_ = std::make_unique<std::vector<Node*>>();
			hung_->push_back(node);
			node->parent_ = this;
		}
		node->hungAt_ = place;
	} else if (hangsHere) {
		std::erase(*hung_, node);
		node->parent_ = nullptr;
		node->hungAt_ = nullptr;
	}
	node->updateShown();
}

// --- look ------------------------------------------------------------------------------------------------------------

void Node::setOpacity(int opacity)
{
	// Clamped before it is narrowed; 300 would otherwise end up as 44.
	opacity_ = std::uint8_t(std::clamp(opacity, 0, 255));
	updateShownOpacity();
}

void Node::setColor(Color color)
{
	color_ = color;
	updateShownColor();
}

void Node::setCascadeOpacity(bool on)
{
	cascadeOpacity_ = on;
	updateShownBelow();
}

void Node::setCascadeColor(bool on)
{
	cascadeColor_ = on;
	updateShownBelow();
}

void Node::updateShownOpacity()
{
	// Takes the parent's shown opacity, which already contains those above it: 128 below a shown
	// 128 gives 64.
	const std::uint8_t shown =
	    parent_ && parent_->cascadeOpacity_ ? multiply(opacity_, parent_->shownOpacity_) : opacity_;
	// Goes further down only if something changed and the children depend on it.
	if (std::exchange(shownOpacity_, shown) != shown && cascadeOpacity_)
		updateShownBelow();
}

void Node::updateShownColor()
{
	Color shown = color_;
	if (parent_ && parent_->cascadeColor_) {
		const Color over = parent_->shownColor_;
		shown = {multiply(shown.r, over.r), multiply(shown.g, over.g), multiply(shown.b, over.b)};
	}
	if (std::exchange(shownColor_, shown) != shown && cascadeColor_)
		updateShownBelow();
}

void Node::updateShown()
{
	updateShownOpacity();
	updateShownColor();
}

void Node::updateShownBelow()
{
	for (const Ref<Node>& child : children_)
		child->updateShown();
	if (hung_)
		for (Node* node : *hung_)
			node->updateShown();
}

void Node::visit(Canvas& canvas)
{
	const Transform outside = canvas.getTransform();
	canvas.setTransform(outside * getTransform());
	std::size_t next = 0;
	// The list is sorted by z, so the negative ones come first and lie behind the node's own
	// drawing; the second loop goes on from there.
	for (; next < children_.size() && children_[next]->z_ < 0; ++next)
		children_[next]->show(canvas);
	draw(canvas);
	for (; next < children_.size(); ++next)
		children_[next]->show(canvas);
	canvas.setTransform(outside);
}

// --- time on stage ---------------------------------------------------------------------------------------------------

void Node::onEnter()
{
	// Set before the children are visited, so that a child added during an `onEnter` is entered by
	// `take`.
	onStage_ = true;
	if (listensToTouches_)
		TouchRounds::get().listen(this);
	if (children_.empty())
		return;
	// Walks a copy, as any `onEnter` may change the list. The checks skip children that have been
	// removed or entered meanwhile, and all the rest once this node has left the stage itself.
	for (const Ref<Node>& child : Nodes(children_))
		if (onStage_ && child->parent_ == this && !child->onStage_)
			child->onEnter();
}

void Node::onEnterTransitionDidFinish()
{
	if (children_.empty())
		return;
	for (const Ref<Node>& child : Nodes(children_))
		if (child->parent_ == this)
			child->finishEntering();
}

void Node::finishEntering()
{
	// The flag is set before the call, so this happens once per stay on stage; `onExit` resets it.
	if (onStage_ && !std::exchange(hasFinishedEntering_, true))
		onEnterTransitionDidFinish();
}

void Node::onExit()
{
	onStage_ = false;
	hasFinishedEntering_ = false;
	// The wish to hear touches ends with the stay: whoever wants them next time must ask again, as
	// Layer does in `onEnter`.
	listensToTouches_ = false;
	TouchRounds::get().leave(this);
	if (children_.empty())
		return;
	for (const Ref<Node>& child : Nodes(children_))
		if (child->onStage_)
			child->leaveStage();
}

void Node::leaveStage()
{
	onExit();
	if (onStage_) // an override has left out the base form; nothing may go on all the same
		Node::onExit();
}

void Node::cleanUp()
{
	// Ends timers and actions of the whole tree below. Removing with `cleanUp` false leaves them
	// in place.
	unscheduleAll();
	stopAllActions();
	for (std::size_t i = 0; i < children_.size(); ++i)
		children_[i]->cleanUp();
}

void Node::schedule(Callback<float> tick, float interval)
{
	Scheduler::get().add(std::move(tick), {.node = this, .interval = interval});
}

void Node::scheduleOnce(Callback<float> call, float delay)
{
	Scheduler::get().add(std::move(call), {.node = this, .interval = delay, .once = true});
}

void Node::scheduleLate(Callback<float> tick)
{
	Scheduler::get().add(std::move(tick), {.node = this, .late = true});
}

void Node::unschedule(const Callback<float>& tick)
{
	if (hasTimers_)
		Scheduler::get().stop(tick, this);
}

void Node::scheduleUpdate(int priority)
{
	Scheduler::get().add({this, &Node::update}, {.node = this, .priority = priority});
}

void Node::unscheduleUpdate()
{
	// Names the same object and member as `scheduleUpdate`, by which the timer is found.
	unschedule({this, &Node::update});
}

void Node::unscheduleAll()
{
	if (hasTimers_)
		Scheduler::get().forget(this);
}

Action* Node::runAction(Ref<Action> action)
{
	if (!action)
		return nullptr;
	if (!actions_)
		actions_ = std::make_unique<RunningActions>(this);
	// Taken before the move empties `action`. The caller gets a bare pointer that doesn't keep the
	// action alive.
	Action* running = action;
	actions_->run(std::move(action));
	return running;
}

void Node::stopAction(Action* action)
{
	if (actions_)
		actions_->stop(action);
}

void Node::stopActionByTag(int tag)
{
	stopAction(getActionByTag(tag));
}

void Node::stopAllActions()
{
	if (actions_)
		actions_->stopAll();
}

Action* Node::getActionByTag(int tag) const
{
	return actions_ ? actions_->find(tag) : nullptr;
}

int Node::getActionCount() const
{
	return actions_ ? actions_->count() : 0;
}

// --- touches ---------------------------------------------------------------------------------------------------------

void Node::listenToTouches(int priority, bool swallow)
{
	// Off stage this is only noted; `onEnter` registers the node.
	touchPriority_ = priority;
	touchSwallow_ = swallow;
	listensToTouches_ = true;
	if (onStage_)
		TouchRounds::get().listen(this);
}

void Node::stopListeningToTouches()
{
	if (std::exchange(listensToTouches_, false) && onStage_)
		TouchRounds::get().ignore(this);
}

void Node::setTouchHandlerPriority(int priority)
{
	touchPriority_ = priority;
	// The order among registered nodes depends on the priority, so it is sorted anew; otherwise
	// `listen` comes later with the new value.
	if (listensToTouches_ && onStage_)
		TouchRounds::get().sort();
}

void Node::setTouchHandlerSwallow(bool swallow)
{
	touchSwallow_ = swallow;
}

} // namespace engine
