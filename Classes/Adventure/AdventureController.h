// Plays a talk of the story: up to three portraits, a name, and three lines that are uncovered one by one. A tap ends
// what moves, or shows the next step.
//
//     const Ref<AdventureController> talk = AdventureController::create();
//     talk->initWithID(id);
//     addChild(talk);
//     notices::observe(AdventureController::finishEvent, {this, &Host::onTalkEnd});
//     talk->start();
//
// It never removes itself, and has no background: steps ask the host for one by `backgroundOn` and `backgroundOff`.
//
// A step is a record with "ID" (1 to n, without gaps); "chara_id", "lighting" and "emotion", one for each portrait;
// "name", "message", "font_size" (0 to 2) and "background".
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

#include <array>

namespace engine {
class LayoutGroup;
}
class AdventureParts;
class CharaView;
class MessageView;

using AdventureStep = Dictionary;

class AdventureController : public Layer {
public:
	/// Notices, with the player as their object. The first comes once, when the talk is over or skipped.
	static constexpr const char* finishEvent = "adventureFinishEvent";
	static constexpr const char* backgroundOn = "EVENT_ADVENTURE_BG_ON";
	static constexpr const char* backgroundOff = "EVENT_ADVENTURE_BG_OFF";

	static Ref<AdventureController> create();
	AdventureController();
	~AdventureController() override;

	/// One of these two builds the window. The talks of guided battles come from the tutorial's table, all others from
	/// the story's. A talk without steps ends in its first tick.
	bool initWithID(int id);
	bool initWithStepData(Array* steps);

	/// Shows step 1.
	void start();
	void nextStep();
	/// The number of the step that is shown; 0 before the first.
	int getCurrentStepNum() const { return step_; }
	/// Nothing moves any more.
	bool checkSceneEnd() const;
	void skip_button_push();

	void setVisibleSkipBtn(bool visible);
	void setVisibleChara(bool visible);
	/// The tutorial lets more of the screen behind shine through.
	void setTutorialFlag(bool isTutorial);
	/// Portraits and message stay when the talk has ended.
	void setRemainViewFlag(bool remains) { remains_ = remains; }

	/// How many of a step's slots name a portrait, or none (0).
	static int calcCharaMax(const AdventureStep* step);

	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;

protected:
	static constexpr int slotCount = 3;

	/// Loads the layout and makes the portraits on their base, and the message view.
	virtual void initEx();
	virtual bool isTutorialTalk(int id) const;
	virtual const char* getFinishEvent() const { return finishEvent; }

	int talkID_ = 0;
	Ref<Node> charaBase_;
	std::array<Ref<CharaView>, slotCount> charaViews_;
	Ref<MessageView> messageView_;
	float baseFontSize_ = 0;

private:
	std::vector<Ref<AdventureParts>> getParts() const;
	const AdventureStep* findStep(int number) const;
	void showStep(const AdventureStep& step);
	void tick();
	void finish();
	bool isOtherViewTouch(Point world) const;
	void releaseCharaViews();

	Ref<Array> steps_;
	Weak<LayoutGroup> layout_; // of the story's window only
	int step_ = 0;
	float sinceTick_ = 0;
	bool remains_ = false, isEnded_ = false;
};
