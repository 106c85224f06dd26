// The steps that any script may use.
#pragma once

#include "Classes/WithFooterScene/RegionMap/Script/ActionBase.h"
#include "engine/armature/Armature.h"

#include <tuple>

/// Steps one after the other. Those that are done at once take no frame of their own.
class ActionSeq : public ActionBase {
public:
	static Ref<ActionSeq> create(ActionList actions) { return new ActionSeq(std::move(actions)); }
	explicit ActionSeq(ActionList actions) : actions_(std::move(actions)) {}
	void update(float seconds) override;
	void initialize() override;

private:
	void start() override { index_ = 0; }

	const ActionList actions_;
	std::size_t index_ = 0;
};

/// The frame in which it starts counts.
class ActionDelay : public ActionBase {
public:
	explicit ActionDelay(float seconds) : left_(seconds) {}
	void update(float seconds) override;

private:
	float left_;
};

/// Waits for a tap anywhere, but not in its first 0.3 s. With `asks` it shows a sign that invites it, for where no show
/// has one.
class ActionTouch : public ActionBase {
public:
	explicit ActionTouch(int priority, bool asks = false) : priority_(priority), asks_(asks) {}
	~ActionTouch() override { removeCatcher(); }

private:
	void start() override;
	void onTap();
	void removeCatcher();

	const int priority_;
	const bool asks_;
	Weak<Node> catcher_;
};

/// Calls a member with these arguments.
template <class... Args>
class ActionCallback : public ActionBase {
public:
	/// In every frame, until somebody calls its `done`.
	static Ref<ActionBase> create(Callback<Args...> callback, Args... args)
	{
		return new ActionCallback(false, std::move(callback), args...);
	}
	static Ref<ActionBase> createOnce(Callback<Args...> callback, Args... args)
	{
		return new ActionCallback(true, std::move(callback), args...);
	}

	void update(float) override
	{
		std::apply(callback_, args_);
		if (isOnce_)
			done();
	}

private:
	ActionCallback(bool isOnce, Callback<Args...> callback, Args... args)
	    : isOnce_(isOnce), callback_(std::move(callback)), args_(args...)
	{}

	const bool isOnce_;
	const Callback<Args...> callback_;
	const std::tuple<Args...> args_;
};

/// Calls a member with the step, and waits until somebody calls its `done`.
class ActionCallback2 : public ActionBase {
public:
	explicit ActionCallback2(Callback<ActionBase*> onStart) : onStart_(std::move(onStart)) {}

private:
	void start() override { onStart_(this); }

	const Callback<ActionBase*> onStart_;
};

/// Plays a movement and waits for its end. Without the armature or the movement it is done at once.
class ActionAnimeEnd : public ActionBase {
public:
	ActionAnimeEnd(Armature* armature, std::string movement) : armature_(armature), movement_(std::move(movement)) {}
	void update(float seconds) override;

protected:
	void start() override;

	Weak<Armature> armature_;
	std::string movement_;
};

/// The same without waiting.
class ActionAnimePlay : public ActionAnimeEnd {
public:
	using ActionAnimeEnd::ActionAnimeEnd;

private:
	void start() override;
};

/// Shows or hides the node that a variable holds when the step starts.
template <class T>
class ActionVisible : public ActionBase {
public:
	ActionVisible(const Ref<T>* node, bool isVisible) : node_(node), isVisible_(isVisible) {}

private:
	void start() override
	{
		if (*node_)
			(*node_)->setVisible(isVisible_);
		done();
	}

	const Ref<T>* const node_;
	const bool isVisible_;
};
