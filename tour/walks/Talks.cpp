/*
 * Drives a talk, a message window and a list of answers inside the running game with taps and
 * waits, and counts how often they report their end. A listener is given to their callbacks or to
 * the finish notice, so a test compares a plain number. The first two tests put a talk over a
 * background through one helper, while the third adds the tutorial's window and choice straight to
 * the scene. The listener must be in place before start is called, and it lives until its test is
 * over.
 */
#include "Classes/Adventure/AdventureController.h"
#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "Classes/Tutorial/Guide/TutorialMessage.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/base/Notices.h"
#include "engine/scene/Sprite.h"
#include "net/QVJsonParser.h"
#include "tour/Walk.h"
#include "util/FileResource.h"

namespace {

constexpr Point anywhere{320, 120};

struct Listener : Object {
	void hear() { ++calls; }
	int calls = 0;
};

/// A talk over a background, as its hosts show it. The listener counts its ends.
Ref<AdventureController> host(Walk& walk, Listener& ends, int background)
{
	walk.getHub().setFooterAndHeaderTouchEnable(false);
	Scene& scene = *walk.getStage().getRunningScene();
	const Ref<Sprite> ground = Sprite::create(FileResource::getTutorialBG(background));
	ground->setPosition(320, 480);
	scene.addChild(ground, 1);
	Ref<AdventureController> talk = AdventureController::create();
	scene.addChild(talk, 1);
	// Observed before the caller starts the talk, so that even an end right after the start is
	// counted.
	notices::observe(AdventureController::finishEvent, {&ends, &Listener::hear});
	return talk;
}

} // namespace

WALK(Talks, TellTheStory)
{
	beginAtHome();
	const Ref<Listener> ends(new Listener);
	const Ref<AdventureController> talk = host(*this, *ends, 12);
	talk->initWithID(2031);
	talk->start();

	// At a second a line, two lines need 2.0 seconds: 1.5 falls into the second, and 1.5 + 0.6 =
	// 2.1 is just past it.
	seconds(1.5);
	EXPECT_FALSE(talk->checkSceneEnd()) << "a second a line";
	picture("half uncovered");
	seconds(0.6);
	EXPECT_TRUE(talk->checkSceneEnd());
	for (int step = 2; step <= 5; ++step) {
		getRobot().tap(anywhere);
		getRobot().tap(anywhere); // only ends what moves
		frames(15);
		EXPECT_EQ(talk->getCurrentStepNum(), step);
		picture("a step");
	}
	seeText("信太郎様、");
	tap(anywhere);
	until([&] { return ends->calls > 0; });
	// Skipping a talk that has already ended must not raise the count to 2.
	tap("btn_skip");
	EXPECT_EQ(ends->calls, 1);
}

WALK(Talks, SurviveOddSteps)
{
	beginAtHome();
	const Ref<Listener> ends(new Listener);
	const Ref<AdventureController> talk = host(*this, *ends, 14);
	// Three characters share one lighting value, the message has four lines in quotation marks, ID
	// 2 is left out, and a bare number takes the place of a step.
	const Ref<Dictionary> script = QVJsonParser::parse(R"({"steps": [
	    {"ID": 1, "chara_id": [401, 99999, 402], "lighting": [1], "emotion": [77, 0, 5], "message": "\"一\\n二\\n三\\n四\""},
	    {"ID": 3, "message": "\""}, 7]})");
	talk->initWithStepData(script->get<Array>("steps"));
	talk->start();
	seconds(3.1);
	EXPECT_TRUE(showsText("三") && !showsText("四") && !showsText("\""));
	picture("odd");

	getRobot().tap(anywhere); // step 2 is missing, and waits
	seconds(2);
	EXPECT_EQ(talk->getCurrentStepNum(), 2);
	getRobot().tap(anywhere);
	EXPECT_EQ(ends->calls, 0);
	tap("btn_skip");
	EXPECT_EQ(ends->calls, 1);
}

WALK(Talks, ExplainAndAsk)
{
	beginAtHome();
	Scene& scene = *getStage().getRunningScene();
	const Ref<Listener> ends(new Listener), answers(new Listener);
	const Ref<TutorialMessage> window = TutorialMessage::createWithID(640);
	window->setEndCallback({ends, &Listener::hear});
	window->setRemainViewFlag(true);
	scene.addChild(window, 1);
	window->start();
	// Started twice in a row, the window must still report one end.
	window->start();
	for (int i = 0; i < 2; ++i) {
		seconds(2.2);
		getRobot().tap(anywhere);
	}
	until([&] { return ends->calls > 0; });
	seeText("ここから向かう");

	const Ref<TutorialChoice> choice = TutorialChoice::create(
	    {answers, &Listener::hear}, {"一つめ", "二つめ", "三つめ", "四つめ", "もう聞くことはない"});
	choice->setChoiceColor({0xffffff, 0xffffff, 0xffffff, 0xffffff, 0xfffa40});
	scene.addChild(choice, 1);
	choice->start();
	scene.addChild(TutorialArrowLayer::create({450, 520}), 2);
	picture("the answers");
	tapText("二つめ");
	// Answers count from 0, so the second one is 1.
	EXPECT_EQ(choice->getChoiceNum(), 1);
	EXPECT_EQ(answers->calls, 1);

	// The window runs again when it leaves the scene, and the local Ref keeps it alive. If it
	// still listened to the notice, the count would become 2.
	window->start();
	window->removeFromParent();
	notices::post(AdventureController::finishEvent);
	EXPECT_EQ(ends->calls, 1) << "a window that has left hears nothing";
}
