// The player asks his guide whatever he likes, while the game's files are still coming. When all are there, a fifth
// answer leads on.
#pragma once

#include "Classes/TargetScenes.h"
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "Classes/Tutorial/Steps/TutorialBusyouIntro.h"
#include "engine/scene/Sprite.h"

class Tutorial209 : public Layer {
public:
	static Ref<Scene> scene(int background, int kind, TargetScenes next);

	/// Before `init`.
	void setBG(int background) { background_ = background; }
	void setKind(int kind) { kind_ = kind; }
	void setNextScene(TargetScenes next) { next_ = next; }

	/// The player's home, 1 to 12.
	static int getRegion();
	static bool checkLoaded();

	bool init() override;
	void onEnter() override;
	void update(float seconds) override;

private:
	void addWindows();
	void play(int talk, void (Tutorial209::*onEnd)());

	/// The greeting; the menu; the answer to a question; the home region; the rest of the realm.
	void setMessage0();
	void setMessage1();
	void setMessage2(int question);
	void setMessage3();
	void setMessage4();
	void onChoiceButton(TutorialChoice* choice) { setMessage2(choice->getChoiceNum()); }
	void popupBusyouIntro();
	void onOKBusyouIntro();
	void onFinishMessage();

	Ref<Layer> front_;
	Ref<TutorialMessage> window_;
	Ref<TutorialChoice> choice_;
	Ref<Sprite> ground_;
	Ref<TutorialBusyouIntro> intro_;
	int background_ = 0, kind_ = 0;
	TargetScenes next_ = TargetScenes::none;
	bool isMenuShown_ = false, isLoaded_ = false;
};
