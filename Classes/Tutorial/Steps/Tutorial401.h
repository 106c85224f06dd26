// Three steps of the same shape: a talk, the player's one answer, perhaps a second talk, and on.
#pragma once

#include "Classes/TargetScenes.h"
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"

/// After the title: what has become of the realm.
class Tutorial401 : public Layer {
public:
	/// Background and kind as TutorialMessage takes them.
	static Ref<Scene> scene(int background, int kind, TargetScenes next);

	void setBG(int background) { background_ = background; }
	void setKind(int kind) { kind_ = kind; }
	void setNextScene(TargetScenes next) { next_ = next; }

	bool init() override;
	void onEnter() override;

protected:
	static Ref<Scene> open(Ref<Tutorial401> step, int background, int kind, TargetScenes next);

	virtual void setMessage1() { playFirst(350); }
	virtual void onMessage1() { setMessage2(); }
	virtual void setMessage2() { offer("織田家って？"); }
	virtual void onMessage2() { setMessage3(); }
	virtual void setMessage3() { playSecond(360); }
	virtual void onMessage3() { handOver(402); }

	void playFirst(int talk) { play(talk, true, {this, &Tutorial401::onMessage1}); }
	void offer(const char* answer);
	void playSecond(int talk) { play(talk, false, {this, &Tutorial401::onMessage3}); }
	void handOver(int progress);

private:
	void play(int talk, bool remains, Callback<TutorialMessage*> onEnd);

	Ref<TutorialMessage> window_;
	Ref<TutorialChoice> choice_;
	int background_ = 0, kind_ = 0;
	TargetScenes next_ = TargetScenes::none;
};

/// Before the first battle, which follows whatever the next scene is.
class Tutorial303 : public Tutorial401 {
public:
	static Ref<Scene> scene(int background, int kind, TargetScenes next);

protected:
	void setMessage1() override { playFirst(290); }
	void setMessage2() override { offer("いざ、出陣！"); }
	void setMessage3() override { playSecond(300); }
	void onMessage3() override;
};

/// Before the last quest.
class Tutorial506 : public Tutorial401 {
public:
	static Ref<Scene> scene(int background, int kind, TargetScenes next);

protected:
	void setMessage1() override { playFirst(600); }
	void setMessage2() override { offer("いざ、敵城へ向けて出陣！"); }
	void onMessage2() override { handOver(507); }
};
