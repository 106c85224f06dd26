/*
 * Carries three tutorial steps through one chain of virtual methods: onEnter calls setMessage1,
 * whose talk ends in onMessage1, which offers the answer that leads to onMessage2, and so on until
 * a scene change. A derived step replaces only the links that differ; Tutorial506 hands over in
 * onMessage2 and so has no second talk.
 */
#include "Classes/Tutorial/Steps/Tutorial401.h"

#include "Classes/SceneController.h"

Ref<Scene> Tutorial401::scene(int background, int kind, TargetScenes next)
{
	return open(make<Tutorial401>(), background, kind, next);
}

Ref<Scene> Tutorial303::scene(int background, int kind, TargetScenes next)
{
	return open(make<Tutorial303>(), background, kind, next);
}

Ref<Scene> Tutorial506::scene(int background, int kind, TargetScenes next)
{
	return open(make<Tutorial506>(), background, kind, next);
}

Ref<Scene> Tutorial401::open(Ref<Tutorial401> step, int background, int kind, TargetScenes next)
{
	// Setting these after the object is made is early enough, since init reads none of them; play
	// and handOver do.
	step->setBG(background);
	step->setKind(kind);
	step->setNextScene(next);
	return TutorialUtil::createScene(step);
}

bool Tutorial401::init()
{
	addChild(window_ = TutorialMessage::create());
	// The pointer names the base method, but the call is virtual, so an override of onMessage2
	// runs.
	addChild(choice_ = TutorialChoice::create({this, &Tutorial401::onMessage2}));
	return true;
}

void Tutorial401::onEnter()
{
	Layer::onEnter();
	setMessage1();
}

void Tutorial401::play(int talk, bool remains, Callback<TutorialMessage*> onEnd)
{
	choice_->setEnabled(false);
	window_->setID(talk);
	window_->setBackView(background_);
	window_->setViewKind(kind_);
	window_->setRemainViewFlag(remains);
	window_->setEndCallback(onEnd);
	window_->start();
}

void Tutorial401::offer(const char* answer)
{
	choice_->setChoiceText({answer});
	choice_->start();
}

void Tutorial401::handOver(int progress)
{
	SceneController::sharedController().setNextTutorialScene(next_, progress);
}

void Tutorial303::onMessage3()
{
	SceneController::sharedController().setNextTutorialSceneBattle(304);
}
