// The tutorial's talk window: plays one of its talks over any screen, and calls back when it is over.
//
//     const Ref<TutorialMessage> talk = TutorialMessage::createWithID(480);
//     talk->setEndCallback({this, &Page::onEndMessage});
//     hub->addChild(talk, TutorialMessage::aboveAll);
//     talk->start();
//
// The same window may play the next talk. Only one plays at a time: the end of any talk ends them all.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class AdventureController;

class TutorialMessage : public Layer {
public:
	/// The z order for a window over a whole scene.
	static constexpr int aboveAll = 100000;
	/// Window kinds: small with one face (any number but 1), or the story's with its portraits.
	enum : int { smallWindow = 0, storyWindow = 1 };

	static Ref<TutorialMessage> create() { return make<TutorialMessage>(); }
	static Ref<TutorialMessage> createWithID(int id);

	// --- for the next `start` ----------------------------------------------------------------------------------------

	void setID(int id) { id_ = id; }
	void setViewKind(int kind) { kind_ = kind; }
	/// The number of a background picture; 0 for none.
	void setBackView(int picture) { backView_ = picture; }
	/// The last step and the background stay when the talk has ended.
	void setRemainViewFlag(bool remains) { remains_ = remains; }
	/// Moves the text of the small window.
	void setViewStartPos(Point offset) { viewStartPos_ = offset; }
	/// Once for each start, also for a talk without steps.
	void setEndCallback(Callback<TutorialMessage*> callback) { onEnd_ = callback; }

	void start();
	void endMessage();

	// --- what shows --------------------------------------------------------------------------------------------------

	void setVisibleAdventure(bool visible);
	void setVisibleChara(bool visible);
	void setVisibleBG(bool visible);
	void bgon() { setVisibleBG(true); }
	void bgoff() { setVisibleBG(false); }

	static Ref<Array> getTutorialAdventureData(int id);

	void onExit() override;

private:
	void beginMessage();
	void settingAdventure(Array* steps);
	void settingTutorialTalk(Array* steps);
	void play(AdventureController* player, Array* steps);

	Callback<TutorialMessage*> onEnd_;
	int id_ = 0, kind_ = smallWindow, backView_ = 0;
	bool remains_ = false, hasCalledBack_ = false;
	Point viewStartPos_;
};
