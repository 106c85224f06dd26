// The steps that the tutorial's scripts are made of. Each starts with its first update and says when it is done; the
// sequence that runs it is its stage. TutorialScripts.cpp shows them at work.
#pragma once

#include "Classes/BattleModeCode.h"
#include "Classes/TargetScenes.h"
#include "Classes/Tutorial/Scripts/TutorialSequence.h"
#include "sound/SoundID.h"

class TutorialChoice;

class TutoActBase : public Object {
public:
	explicit TutoActBase(TutorialSequence* owner) : owner_(owner) {}

	virtual void update(float seconds);
	/// Makes it ready to run, also once more.
	virtual void initialize() { isStarted_ = isDone_ = false; }
	virtual void start() { isStarted_ = true; }
	virtual bool isDone() const { return isDone_; }
	void done() { isDone_ = true; }

protected:
	Weak<TutorialSequence> owner_;

private:
	bool isStarted_ = false, isDone_ = false;
};

/// Gives a kind its `create`, which takes what its constructor takes.
template <class Kind>
class TutoAct : public TutoActBase {
public:
	using TutoActBase::TutoActBase;

	template <class... Arguments>
	static Ref<Kind> create(TutorialSequence* owner, Arguments&&... arguments)
	{
		return new Kind(owner, std::forward<Arguments>(arguments)...);
	}
};

/// One step after the other. Those that are done at once follow each other within a tick.
class TutoActSeq : public TutoAct<TutoActSeq> {
public:
	using Steps = std::vector<Ref<TutoActBase>>;

	TutoActSeq(TutorialSequence* owner, Steps steps) : TutoAct(owner), steps_(std::move(steps)) {}
	void update(float seconds) override;
	void initialize() override;

private:
	Steps steps_;
	std::size_t index_ = 0;
};

/// Hands over to what follows the script.
class TutoActNextScene : public TutoAct<TutoActNextScene> {
public:
	enum class MODE { scene = 1, battle, end, sceneAfter, siegeBattle, warBattle, siegeEnd, warEnd };

	/// `extra` is the tutorial id of a guided siege or war.
	TutoActNextScene(TutorialSequence* owner, TargetScenes target, int progress, MODE mode, int extra)
	    : TutoAct(owner), target_(target), progress_(progress), mode_(mode), extra_(extra)
	{}
	void start() override;

private:
	void prepareBattle(BattleModeCode mode, const char* callType) const;

	TargetScenes target_;
	int progress_;
	MODE mode_;
	int extra_;
};

class TutoActBG : public TutoAct<TutoActBG> {
public:
	TutoActBG(TutorialSequence* owner, std::string file, float fadeSeconds)
	    : TutoAct(owner), file_(std::move(file)), fadeSeconds_(fadeSeconds)
	{}
	void start() override;

private:
	std::string file_;
	float fadeSeconds_;
};

class TutoActBGM : public TutoAct<TutoActBGM> {
public:
	TutoActBGM(TutorialSequence* owner, SoundID music) : TutoAct(owner), music_(music) {}
	void start() override;

private:
	SoundID music_;
};

class TutoActMessage : public TutoAct<TutoActMessage> {
public:
	TutoActMessage(TutorialSequence* owner, int talk, int backView, int kind, bool remains = false)
	    : TutoAct(owner), talk_(talk), backView_(backView), kind_(kind), remains_(remains)
	{}
	void start() override;

private:
	int talk_, backView_, kind_;
	bool remains_;
};

class TutoActDelay : public TutoAct<TutoActDelay> {
public:
	TutoActDelay(TutorialSequence* owner, float seconds) : TutoAct(owner), seconds_(seconds) {}
	void start() override;
	void update(float seconds) override;

private:
	float seconds_, left_ = 0;
};

/// Waits for a tap, which reaches nothing else.
class TutoActTouch : public TutoAct<TutoActTouch> {
public:
	using TutoAct::TutoAct;
	void start() override;
	void update(float seconds) override;
};

/// Jumps to another slot.
class TutoActAction : public TutoAct<TutoActAction> {
public:
	TutoActAction(TutorialSequence* owner, int slot) : TutoAct(owner), slot_(slot) {}
	void start() override;

private:
	int slot_;
};

class TutoActChoice : public TutoAct<TutoActChoice> {
public:
	struct Answer {
		std::string text;
		int slot = -1; // below 0 the script just goes on
		int color = 0xffffff;
	};

	TutoActChoice(TutorialSequence* owner, std::vector<Answer> answers);
	~TutoActChoice() override;
	void start() override;

private:
	void onAnswer();

	std::vector<Answer> answers_;
	Ref<TutorialChoice> window_;
};

/// Calls back in every tick, until the callback says `done`.
class TutoActCallback : public TutoAct<TutoActCallback> {
public:
	TutoActCallback(TutorialSequence* owner, Callback<TutoActCallback*> tick) : TutoAct(owner), tick_(tick) {}
	void update(float seconds) override;
	void playAction(int slot) { owner_->nextAction(slot); }

private:
	Callback<TutoActCallback*> tick_;
};

class TutoActArrow : public TutoAct<TutoActArrow> {
public:
	TutoActArrow(TutorialSequence* owner, TutorialSequence::ARROW_TYPE type, std::string node, Point tip)
	    : TutoAct(owner), type_(type), node_(std::move(node)), tip_(tip)
	{}
	void start() override;

private:
	TutorialSequence::ARROW_TYPE type_;
	std::string node_;
	Point tip_;
};
