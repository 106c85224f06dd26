/*
 * Builds the actions that change a node over time, and the groups and eases that steer other
 * actions. The functions at the end wrap a small kind, such as MoveTo or Blink, in Change. Whoever
 * runs an action calls begin, then advance with each frame's seconds; a negative answer means it
 * isn't finished, any other is the time left over, which a group hands on. An ease instead drives
 * its action through progress, by a share of time that may pass 1 or turn back. Callbacks may
 * begin or leave an action in the middle of its own advance, so the loops compare the run number
 * before they touch their state again.
 */
#include "engine/scene/Action.h"

#include "engine/scene/Node.h"

#include <limits>
#include <optional>

namespace engine {

namespace {
/// Sums of frame times may miss an end by a rounding error; they shall not miss a frame by it.
constexpr float tolerance = 1e-5f;
} // namespace

float Action::advance(float seconds)
{
	// Changes with each begin and leave. If start or progress causes one of these, the rest of
	// this call belongs to a run that is over and must do nothing more.
	const unsigned run = run_;
	// The start waits for the first advance, not begin, so a kind reads where its node is when its
	// time really comes.
	if (!std::exchange(started_, true))
		start();
	elapsed_ += seconds;
	// A duration of 0 ends at the first advance with share 1, so the division below never sees a
	// zero.
	const bool ends = elapsed_ + tolerance >= duration_;
	if (run_ == run)
		progress(ends ? 1 : elapsed_ / duration_);
	// With a duration of 1 and 0.95 elapsed, another 0.1 leaves 0.05 for whatever follows. The
	// tolerance can end an action slightly early, hence the floor of 0.
	return ends && run_ == run ? std::max(0.f, elapsed_ - duration_) : -1;
}

void Action::begin(Node* node)
{
	node_ = node;
	elapsed_ = 0;
	started_ = false;
	++run_;
}

// Clearing the node makes a later progress of a Change do nothing; the new run number stops an
// advance that is still on the stack.
void Action::leave()
{
	node_ = nullptr;
	++run_;
}

namespace {

// --- actions that hold others ----------------------------------------------------------------------------------------

Actions copyAll(const Actions& all)
{
	Actions copies;
	copies.reserve(all.size());
	for (const Ref<Action>& action : all)
		copies.push_back(action->copy());
	return copies;
}

/// Null when one of them has no opposite.
std::optional<Actions> reverseAll(const Actions& all)
{
	Actions opposites;
	for (const Ref<Action>& action : all) {
		// One missing opposite spoils the whole list: a group that undid only some of its actions
		// would not lead back.
		opposites.push_back(action->reversed());
		if (!opposites.back())
			return std::nullopt;
	}
	return opposites;
}

// Base of the actions that hold others. Advanced directly, a group passes real seconds on; under
// an ease, progress turns the share into seconds and calls the same advance. The held actions must
// not be null.
class Group : public Action {
public:
	explicit Group(Actions all) : all_(std::move(all)) {}

	void leave() override
	{
		Action::leave();
		for (const Ref<Action>& action : all_)
			action->leave();
	}
	/// An ease around the group drives it by its share of time. Time only goes on, and reaches the end with the share 1
	/// alone; where the ease overshoots or turns back, the actions under way follow it.
	void progress(float share) override
	{
		static constexpr float beforeTheEnd = 1e-3f;
		if (isDone_)
			return;
		const unsigned run = getRun();
		const float asked = share * duration_;
		// Held just short of the end until the share is exactly 1. With a duration of 2 and an
		// ease at 1.05, 2.1 is asked but only 1.999 reached; otherwise the last actions would
		// finish while the ease still has to swing back.
		const float reached = share == 1 ? duration_ : std::min(asked, duration_ - beforeTheEnd);
		if (const float due = reached - driven_; due >= 0) {
			// Set before advance, because a callback in there may begin the group anew, which puts
			// this back to 0.
			driven_ = reached;
			isDone_ = advance(due) >= 0;
		}
		// Needed where the ease is ahead of the time reached or has turned back behind it; the
		// actions under way are then shown at the asked time without any time passing.
		if (!isDone_ && run == getRun() && asked != driven_)
			lean(asked);
	}

protected:
	/// Shows the actions under way as at this time of the group.
	virtual void lean(float time) = 0;
	static void lean(Action& action, float time)
	{
		// Actions without length are skipped: they have no share to compute, and a call must not
		// be made again.
		if (action.getDuration() > 0)
			action.progress(time / action.getDuration());
	}

	void begin(Node* node) override
	{
		Action::begin(node);
		driven_ = 0;
		isDone_ = false;
	}

	Actions all_;

private:
	// Group time that progress has already handed to advance. Between two begins it never shrinks.
	float driven_ = 0;
	bool isDone_ = false;
};

// Runs its steps one after another. A step is begun only when the one before it has ended, so it
// starts from where that one left the node.
class Sequence final : public Group {
public:
	explicit Sequence(Actions steps) : Group(std::move(steps))
	{
		for (const Ref<Action>& step : all_)
			duration_ += step->getDuration();
	}

	void begin(Node* node) override
	{
		Group::begin(node);
		next_ = 0;
		if (!all_.empty())
			all_[0]->begin(node);
	}

	// Passes the time left by one step to the next within the same frame. With steps of 0.3 and
	// 0.5 seconds, advance(0.4) ends the first and gives 0.1 to the second. An empty sequence
	// hands all its time back.
	float advance(float seconds) override
	{
		const unsigned run = getRun();
		Node* const node = getNode();
		while (next_ < all_.size()) {
			const bool onStage = node && node->isOnStage();
			const float left = all_[next_]->advance(seconds);
			if (getRun() != run || left < 0)
				return -1;
			if (++next_ < all_.size())
				all_[next_]->begin(node);
			// A step may take the node off the stage or put it on. The time left is then dropped,
			// and the next step, already begun, gets its first time with the next advance.
			if (node && node->isOnStage() != onStage) // the rest waits until it is back
				return next_ < all_.size() ? -1 : left;
			seconds = left;
		}
		return seconds;
	}

	Ref<Action> copy() const override { return new Sequence(copyAll(all_)); }
	Ref<Action> reversed() const override
	{
		std::optional<Actions> steps = reverseAll(all_);
		if (!steps)
			return nullptr;
		// The last step has to be undone first.
		std::reverse(steps->begin(), steps->end());
		return new Sequence(std::move(*steps));
	}

private:
	// Takes off the lengths of the ended steps: with steps of 1 and 2 seconds, time 1.5 is 0.5
	// into the second, share 0.25. If the ease turns back past the step's beginning, the share is
	// negative.
	void lean(float time) override
	{
		for (std::size_t i = 0; i < next_; ++i)
			time -= all_[i]->getDuration();
		if (next_ < all_.size())
			Group::lean(*all_[next_], time);
	}

	std::size_t next_ = 0;
};

// Runs its actions side by side and lasts as long as the longest. Its opposite also begins all of
// them at once, so shorter ones are not moved to the end.
class Together final : public Group {
public:
	explicit Together(Actions all) : Group(std::move(all))
	{
		for (const Ref<Action>& action : all_)
			duration_ = std::max(duration_, action->getDuration());
	}

	void begin(Node* node) override
	{
		Group::begin(node);
		done_.assign(all_.size(), false);
		for (const Ref<Action>& action : all_)
			action->begin(node);
	}

	float advance(float seconds) override
	{
		const unsigned run = getRun();
		float left = seconds;
		bool runs = false;
		for (std::size_t i = 0; i < all_.size(); ++i) {
			if (done_[i])
				continue;
			const float rest = all_[i]->advance(seconds);
			// Checked before done_ is written, since a new begin has already reset it for the new
			// run.
			if (getRun() != run)
				return -1;
			if (rest < 0)
				runs = true;
			else
				done_[i] = true, left = std::min(left, rest);
		}
		return runs ? -1 : left;
	}

	Ref<Action> copy() const override { return new Together(copyAll(all_)); }
	Ref<Action> reversed() const override
	{
		std::optional<Actions> all = reverseAll(all_);
		return all ? new Together(std::move(*all)) : nullptr;
	}

private:
	void lean(float time) override
	{
		for (std::size_t i = 0; i < all_.size(); ++i)
			if (!done_[i])
				Group::lean(*all_[i], time);
	}

	std::vector<bool> done_;
};

// Runs one action again and again by beginning it anew for each round. With 0 times it ends at
// once and hands its time back.
class Repeat final : public Group {
public:
	static constexpr int forever = -1;

	Repeat(Ref<Action> action, int times) : Group({std::move(action)}), times_(times)
	{
		duration_ = times == forever ? std::numeric_limits<float>::infinity() : all_[0]->getDuration() * float(times);
	}

	void begin(Node* node) override
	{
		Group::begin(node);
		rounds_ = 0;
		all_[0]->begin(node);
	}

	float advance(float seconds) override
	{
		const unsigned run = getRun();
		Node* const node = getNode();
		while (rounds_ != times_) {
			const float left = all_[0]->advance(seconds);
			if (getRun() != run || left < 0)
				return -1;
			++rounds_;
			// Back to 0 so that an endless count can neither overflow nor meet times_.
			if (times_ == forever)
				rounds_ = 0;
			else if (rounds_ == times_)
				return left;
			all_[0]->begin(node);
			// Without this an endless repeat of a mere call would never return. A counted one is
			// held to it too: three rounds of a call take three frames.
			if (left >= seconds) // a round without length comes once a frame
				return -1;
			seconds = left;
		}
		return seconds;
	}

	Ref<Action> copy() const override { return new Repeat(all_[0]->copy(), times_); }
	Ref<Action> reversed() const override
	{
		Ref<Action> opposite = all_[0]->reversed();
		return opposite ? new Repeat(std::move(opposite), times_) : nullptr;
	}

private:
	void lean(float time) override { Group::lean(*all_[0], time - float(rounds_) * all_[0]->getDuration()); }

	int times_, rounds_ = 0;
};

// Bends the time of one action. It counts the seconds itself and never advances the inner action,
// only begins, starts and progresses it.
class Ease final : public Action {
public:
	using Curve = float (*)(float share, float rate);

	// The base is initialised before the members, so the duration is read before the action is
	// moved away.
	Ease(Ref<Action> action, Curve curve, float rate)
	    : Action(action->getDuration()), action_(std::move(action)), curve_(curve), rate_(rate)
	{}

	void begin(Node* node) override
	{
		Action::begin(node);
		action_->begin(node);
	}
	void leave() override
	{
		Action::leave();
		action_->leave();
	}
	void start() override { action_->start(); }
	// The end is always exactly 1, whatever the curve gives, because a group finishes on that
	// value alone.
	void progress(float share) override { action_->progress(share < 1 ? curve_(share, rate_) : 1); }

	Ref<Action> copy() const override { return new Ease(action_->copy(), curve_, rate_); }
	// Keeps the same curve, so the opposite of a slow start starts slowly as well.
	Ref<Action> reversed() const override
	{
		Ref<Action> opposite = action_->reversed();
		return opposite ? new Ease(std::move(opposite), curve_, rate_) : nullptr;
	}

private:
	Ref<Action> action_;
	Curve curve_;
	float rate_;
};

// --- actions that change their node ----------------------------------------------------------------------------------

template <class Kind>
Ref<Action> change(float seconds, Kind kind);

/// An action whose kind says what happens: `start(Node&)` if it wants to know where it begins, `progress(Node&,
/// float)`, and `getOpposite()` if there is one.
template <class Kind>
class Change final : public Action {
public:
	explicit Change(float seconds, Kind kind) : Action(seconds), kind_(std::move(kind)) {}

	void start() override
	{
		if constexpr (requires { kind_.start(*getNode()); })
			if (getNode())
				kind_.start(*getNode());
	}
	void progress(float share) override
	{
		if (getNode())
			kind_.progress(*getNode(), share);
	}
	Ref<Action> copy() const override { return new Change(duration_, kind_); }
	// Without getOpposite in the kind there is none, as for MoveTo, and a group that holds such an
	// action has none either.
	Ref<Action> reversed() const override
	{
		if constexpr (requires { kind_.getOpposite(); })
			return change(duration_, kind_.getOpposite());
		else
			return nullptr;
	}

private:
	Kind kind_;
};

template <class Kind>
Ref<Action> change(float seconds, Kind kind)
{
	return new Change<Kind>(seconds, std::move(kind));
}

// Gives `to` itself at share 1, free of rounding. Shares beyond 1 go past the goal: from 0 to 100
// at 1.1 is 110.
template <class Value>
Value mix(Value from, Value to, float share)
{
	return share < 1 || share > 1 ? Value(from + (to - from) * share) : to;
}

struct Wait {
	void progress(Node&, float) {}
	Wait getOpposite() const { return *this; }
};

struct Call {
	Callback<Node*> member;
	void progress(Node& node, float) { member(&node); }
	Call getOpposite() const { return *this; }
};

struct CallWith {
	Callback<Object*> member;
	Ref<Object> object;
	void progress(Node&, float) { member(object); }
	CallWith getOpposite() const { return *this; }
};

struct Remove {
	bool cleanUp;
	void progress(Node& node, float) { node.removeFromParent(cleanUp); }
};

struct Show {
	bool visible;
	void progress(Node& node, float) { node.setVisible(visible); }
	Show getOpposite() const { return {!visible}; }
};

struct MoveTo {
	Point to, from = {};
	void start(Node& node) { from = node.getPosition(); }
	void progress(Node& node, float share) { node.setPosition(mix(from, to, share)); }
};

/// Adds its way to whatever else moves the node meanwhile.
struct Travel {
	Point from = {}, last = {};
	void start(Node& node) { from = last = node.getPosition(); }
	void go(Node& node, Point way)
	{
		// Whatever moved the node since the last frame shifts the origin. If this left it at x =
		// 10 and it is now at 13, `from` grows by 3 and that shift is kept.
		from += node.getPosition() - last;
		last = from + way;
		node.setPosition(last);
	}
};

struct MoveBy : Travel {
	Point by;
	explicit MoveBy(Point by) : by(by) {}
	void progress(Node& node, float share) { go(node, by * share); }
	MoveBy getOpposite() const { return MoveBy(-by); }
};

struct JumpBy : Travel {
	Point by;
	float height;
	int count;
	JumpBy(Point by, float height, int count) : by(by), height(height), count(std::max(count, 1)) {}
	void progress(Node& node, float share)
	{
		const float jump = share < 1 ? std::fmod(share * float(count), 1.f) : 1; // of the one that is under way
		// A parabola for each jump, 0 at both ends and `height` in the middle. With two jumps,
		// share 0.25 is the top of the first.
		go(node, by * share + Point{0, 4 * height * jump * (1 - jump)});
	}
	// The way is turned round, but the jumps still go up.
	JumpBy getOpposite() const { return {-by, height, count}; }
};

struct ScaleTo {
	Point to, from = {};
	void start(Node& node) { from = {node.getScaleX(), node.getScaleY()}; }
	void progress(Node& node, float share) { scale(node, mix(from, to, share)); }
	/// Evenly through the operation that widgets of the game replace.
	static void scale(Node& node, Point scale)
	{
		if (scale.x == scale.y)
			node.setScale(scale.x);
		else
			node.setScale(scale.x, scale.y);
	}
};

struct ScaleBy {
	Point by, from = {};
	void start(Node& node) { from = {node.getScaleX(), node.getScaleY()}; }
	void progress(Node& node, float share)
	{
		ScaleTo::scale(node, mix(from, Point{from.x * by.x, from.y * by.y}, share));
	}
	// Factors undo each other by their inverse: scale 2 by 1.5 gives 3, and 1 / 1.5 leads back to
	// 2.
	ScaleBy getOpposite() const { return {{1 / by.x, 1 / by.y}}; }
};

// Unlike Travel it sets the angle from its start value, so other turns made meanwhile are
// overwritten.
struct RotateBy {
	float by, from = 0;
	void start(Node& node) { from = node.getRotation(); }
	void progress(Node& node, float share) { node.setRotation(from + by * share); }
	RotateBy getOpposite() const { return {-by}; }
};

int mixChannel(int from, int to, float share)
{
	// An ease that overshoots can leave the range of a channel; without the clamp, the narrowing
	// to 8 bits in TintTo would wrap a bright value round to a dark one.
	return std::clamp(int(std::lround(mix(float(from), float(to), share))), 0, 255);
}

struct TintTo {
	Color to, from = {};
	void start(Node& node) { from = node.getColor(); }
	void progress(Node& node, float share)
	{
		node.setColor({std::uint8_t(mixChannel(from.r, to.r, share)), std::uint8_t(mixChannel(from.g, to.g, share)),
		               std::uint8_t(mixChannel(from.b, to.b, share))});
	}
};

struct FadeTo {
	int to, from = 0;
	void start(Node& node) { from = node.getOpacity(); }
	void progress(Node& node, float share) { node.setOpacity(mixChannel(from, to, share)); }
};

// Fades from the opacity found at the start, not from 0; a node that is already opaque shows no
// change.
struct FadeIn : FadeTo {
	struct FadeOut getOpposite() const;
};
struct FadeOut : FadeTo {
	FadeIn getOpposite() const { return {{255}}; }
};
// Defined here because FadeOut has to be complete first.
FadeOut FadeIn::getOpposite() const
{
	return {{0}};
}

struct Blink {
	int count;
	void progress(Node& node, float share)
	{
		// Each blink is hidden in its first half and shown in its second. Share 1 needs its own
		// case: the remainder there is 0, which would leave the node hidden.
		node.setVisible(share == 1 || std::fmod(share * float(count), 1.f) >= 0.5f);
	}
	Blink getOpposite() const { return *this; }
};

// A smooth path through whole positions, not ways from the node's place: the node jumps to the
// first point. Each piece takes the same time, however long it is.
struct Curve {
	std::vector<Point> points;

	void progress(Node& node, float share)
	{
		if (points.empty())
			return;
		const int last = int(points.size()) - 1;
		const float way = std::clamp(share, 0.f, 1.f) * float(last);
		// With four points, share 0.5 gives way 1.5: piece 1, halfway from the second point to the
		// third. The limit keeps the very end in the last piece with t = 1.
		const int piece = std::min(int(way), std::max(last - 1, 0));
		const float t = way - float(piece);
		// Beyond either end the outermost point stands in for the missing neighbour.
		const auto at = [&](int place) { return points[std::size_t(std::clamp(place, 0, last))]; };
		const Point before = at(piece - 1), from = at(piece), to = at(piece + 1), after = at(piece + 2);
		// Through `from` and `to`, with half the way between their neighbours as speed at both.
		const float t2 = t * t, t3 = t2 * t;
		node.setPosition(share == 1
		                     ? points.back()
		                     : from * (2 * t3 - 3 * t2 + 1) + to * (3 * t2 - 2 * t3) +
		                           (to - before) * (0.5f * (t3 - 2 * t2 + t)) + (after - from) * (0.5f * (t3 - t2)));
	}
	Curve getOpposite() const { return {{points.rbegin(), points.rend()}}; }
};

// --- easing ----------------------------------------------------------------------------------------------------------

constexpr float overshoot = 1.70158f;

float curveIn(float t, float rate)
{
	return std::pow(t, rate);
}

// The inverse of curveIn: with rate 2, 0.5 becomes about 0.71 here and 0.25 there.
float curveOut(float t, float rate)
{
	return std::pow(t, 1 / rate);
}

// Runs from 0 past the goal to about 1.1 near t = 0.58, then back to 1. The rate is there only to
// fit Ease::Curve.
float curveBackOut(float t, float)
{
	t -= 1;
	return t * t * ((overshoot + 1) * t + overshoot) + 1;
}

Ref<Action> ease(Ref<Action> action, Ease::Curve curve, float rate = 1)
{
	return action ? Ref<Action>(new Ease(std::move(action), curve, rate)) : nullptr;
}

// Drops null entries, such as the answer of a reversed() without an opposite; the groups use every
// entry unchecked.
Actions withoutGaps(Actions all)
{
	std::erase(all, nullptr);
	return all;
}

} // namespace

Ref<Action> wait(float seconds)
{
	return change(seconds, Wait());
}

Ref<Action> call(Callback<Node*> member)
{
	return change(0, Call{std::move(member)});
}

Ref<Action> callWith(Callback<Object*> member, Ref<Object> object)
{
	return change(0, CallWith{std::move(member), std::move(object)});
}

Ref<Action> sequence(Actions steps)
{
	return new Sequence(withoutGaps(std::move(steps)));
}

Ref<Action> together(Actions all)
{
	return new Together(withoutGaps(std::move(all)));
}

Ref<Action> repeat(Ref<Action> action, int times)
{
	// Negative counts become 0, or -1 would be taken for forever.
	return action ? new Repeat(std::move(action), std::max(times, 0)) : nullptr;
}

Ref<Action> repeatForever(Ref<Action> action)
{
	return action ? new Repeat(std::move(action), Repeat::forever) : nullptr;
}

Ref<Action> removeNode(bool cleanUp)
{
	return change(0, Remove{cleanUp});
}

Ref<Action> hide()
{
	return change(0, Show{false});
}

Ref<Action> moveTo(float seconds, Point to)
{
	return change(seconds, MoveTo{to});
}

Ref<Action> moveBy(float seconds, Point by)
{
	return change(seconds, MoveBy(by));
}

Ref<Action> scaleTo(float seconds, float to)
{
	return scaleTo(seconds, to, to);
}

Ref<Action> scaleTo(float seconds, float x, float y)
{
	return change(seconds, ScaleTo{{x, y}});
}

Ref<Action> scaleBy(float seconds, float by)
{
	return scaleBy(seconds, by, by);
}

Ref<Action> scaleBy(float seconds, float x, float y)
{
	return change(seconds, ScaleBy{{x, y}});
}

Ref<Action> rotateBy(float seconds, float degrees)
{
	return change(seconds, RotateBy{degrees});
}

Ref<Action> tintTo(float seconds, Color to)
{
	return change(seconds, TintTo{to});
}

Ref<Action> fadeTo(float seconds, int opacity)
{
	return change(seconds, FadeTo{opacity});
}

Ref<Action> fadeIn(float seconds)
{
	return change(seconds, FadeIn{{255}});
}

Ref<Action> fadeOut(float seconds)
{
	return change(seconds, FadeOut{{0}});
}

Ref<Action> blink(float seconds, int count)
{
	return change(seconds, Blink{std::max(count, 1)});
}

Ref<Action> jumpBy(float seconds, Point by, float height, int count)
{
	return change(seconds, JumpBy(by, height, count));
}

Ref<Action> curveThrough(float seconds, std::vector<Point> points)
{
	return change(seconds, Curve{std::move(points)});
}

Ref<Action> easeIn(Ref<Action> action, float rate)
{
	return ease(std::move(action), curveIn, rate);
}

Ref<Action> easeOut(Ref<Action> action, float rate)
{
	return ease(std::move(action), curveOut, rate);
}

Ref<Action> easeBackOut(Ref<Action> action)
{
	return ease(std::move(action), curveBackOut);
}

} // namespace engine
