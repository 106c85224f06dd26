/*
 * Plays small armatures, written as JSON by the tests, on a stage and compares frames, bone poses,
 * event texts and captured pixels with worked numbers. The fixture loads its file before each test
 * and drops it afterwards. Its listener gathers movement and frame events in one string, which
 * takeEvents() hands out and empties, so a check sees what came since the last one. Time passes by
 * running stage frames, which at the usual speed are one movement frame each. Loads and drops of a
 * path are counted against each other, so a test that loads more must also drop more.
 */
#include "engine/armature/Armature.h"

#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "tests/engine/base/Patience.h"
#include "tests/engine/scene/OnStage.h"
#include "tests/engine/storage/TemporaryFolder.h"

#include <fstream>

namespace engine {
namespace {

/// A soldier with two pictures, a flag in his hand and room for a name; and a fire that holds a spark.
constexpr const char* file = R"({
	"armatures": [{
		"name": "soldier",
		"bones": [
			{ "name": "flag", "parent": "body", "pictures": ["blue.png"], "x": 10, "anchor": [0, 0], "z": 1 },
			{ "name": "body", "pictures": ["red.png", "blue.png"] },
			{ "name": "name", "y": 50 },
			{ "name": "digit", "pictures": ["red.png", "blue.png", "red.png"], "x": -100 }
		],
		"movements": [{
			"name": "walk", "length": 20,
			"keys": {
				"body": [{ "frame": 0, "x": 0, "event": "S001.akb" }, { "frame": 10, "x": 100, "display": 1 },
				         { "frame": 15, "x": 200, "ease": "step", "event": "S002.akb" },
				         { "frame": 20, "x": 300, "rotation": 90, "opacity": 0 }],
				"name": [{ "opacity": 0 }, { "frame": 10, "opacity": 100 }]
			}
		}, {
			"name": "wait", "length": 5, "loop": true,
			"keys": { "body": [{ "event": "a" }, { "frame": 4, "event": "b" }] }
		}, { "name": "pose", "length": 1 }]
	}, {
		"name": "fire",
		"bones": [{ "name": "flame", "pictures": ["red.png", { "armature": "spark" }], "display": 1 }],
		"movements": [{ "name": "burn", "length": 10 }]
	}, {
		"name": "spark",
		"bones": [{ "name": "light", "pictures": ["blue.png"] }],
		"movements": [{ "name": "glow", "length": 10, "keys": { "light": [{ "x": 0 }, { "frame": 10, "x": 10 }] } }]
	}]
})";

class Armatures : public OnStage {
protected:
	Armatures()
	{
		write("figures.ExportJson", file);
		paint("red.png", {255, 0, 0, 255});
		paint("blue.png", {0, 0, 255, 255});
		EXPECT_TRUE(armatures::load(folder / "figures.ExportJson"));
	}
	// One drop must undo the constructor's load. A test that loads or requests this path again has
	// to drop it again, or the name survives and this check fails.
	~Armatures() override
	{
		armatures::drop(folder / "figures.ExportJson");
		EXPECT_FALSE(armatures::has("soldier"));
	}

	void write(const std::string& name, std::string_view text) { std::ofstream(folder / name) << text; }
	// Each picture is 20 by 10 and hangs on its bone by the middle unless an anchor is given, so a
	// body at (320, 480) covers x from 310 to 330 and y from 475 to 485. The tests pick their
	// pixels by these edges.
	void paint(const std::string& name, Image::Pixel color)
	{
		Image image(20, 10);
		for (int y = 0; y < 10; ++y)
			std::fill_n(image.getRow(y), 20, color);
		image.savePng(folder / name);
	}

	/// On stage at (320, 480), its events told to `events`.
	Ref<Armature> show(std::string_view name)
	{
		Ref<Armature> armature = Armature::create(name);
		armature->setPosition(320, 480);
		armature->setMovementEvent({listener, &Listener::onMovement});
		armature->setFrameEvent({listener, &Listener::onFrame});
		scene->addChild(armature);
		stage->runFrame();
		return armature;
	}
	std::string takeEvents() { return std::exchange(listener->events, {}); }
	// Takes y from the bottom, as the stage does, while the captured image counts rows from the
	// top: y 480 is row 479 of 960.
	Image::Pixel look(float x, float y) { return stage->capture().at(int(x), 959 - int(y)); }

	struct Listener : Object {
		void onMovement(Armature* armature, MovementEvent event, const std::string& movement)
		{
			// Indexed by the value of the event, so the order must be that of MovementEvent:
			// start, complete, loop.
			static constexpr const char* names[] = {"start ", "complete ", "loop "};
			events += names[int(event)] + movement + "; ";
			// The callback is taken out before it is called and so runs once, even when it starts
			// a movement that comes back in here. A start event puts it back, so a test can set it
			// before play() and have it wait for complete or loop.
			if (const auto next = std::exchange(then, nullptr); next && event != MovementEvent::start)
				next(armature);
			else
				then = next;
		}
		// Writes the key's own frame before the slash and the armature's frame at the telling
		// behind it: 0/1 is the key of frame 0, told when frame 1 was reached.
		void onFrame(Bone* bone, const std::string& text, int frame, int now)
		{
			events += bone->getName() + " " + text + " " + std::to_string(frame) + "/" + std::to_string(now) + "; ";
			if (onText)
				onText(bone->getArmature());
		}
		std::string events;
		std::function<void(Armature*)> then, onText;
	};

	TemporaryFolder folder;
	const Ref<Listener> listener{new Listener};
};

constexpr Image::Pixel red{255, 0, 0, 255}, blue{0, 0, 255, 255}, black{0, 0, 0, 255};

TEST_F(Armatures, StartsInsidePlayAndCompletesInALaterFrame)
{
	const Ref<Armature> soldier = show("soldier");
	EXPECT_TRUE(soldier->isComplete()); // none was started
	EXPECT_EQ(soldier->getMovement(), "");

	soldier->play("walk");
	EXPECT_EQ(takeEvents(), "start walk; ");
	EXPECT_FALSE(soldier->isComplete());
	stage->runFrames(19);
	EXPECT_EQ(soldier->getFrame(), 19);
	EXPECT_EQ(takeEvents(), "body S001.akb 0/1; body S002.akb 15/15; ");
	stage->runFrame();
	EXPECT_EQ(takeEvents(), "complete walk; ");
	stage->runFrames(30);
	EXPECT_EQ(takeEvents(), "");
	EXPECT_TRUE(soldier->isComplete());
	EXPECT_EQ(soldier->getMovement(), "walk");
	EXPECT_NEAR(soldier->getBone("body")->getTransform().tx, 300, 1e-3); // the last pose stays

	soldier->play(2); // of a single frame
	stage->runFrame();
	EXPECT_EQ(takeEvents(), "start pose; complete pose; ");

	// The file doesn't make walk a loop; the argument does. In the 20th frame the movement is back
	// at 0, so loop is told instead of complete, and the key of frame 0 at once, as 0/0 and no
	// longer 0/1.
	soldier->play("walk", Armature::Loop::yes);
	stage->runFrames(20);
	EXPECT_FALSE(soldier->isComplete());
	EXPECT_EQ(takeEvents(), "start walk; body S001.akb 0/1; body S002.akb 15/15; loop walk; body S001.akb 0/0; ");
}

TEST_F(Armatures, LoopsTellTheirEventsOnceAPass)
{
	const Ref<Armature> soldier = show("soldier");
	soldier->play("wait");
	stage->runFrames(10);
	EXPECT_EQ(takeEvents(),
	          "start wait; body a 0/1; body b 4/4; loop wait; body a 0/0; body b 4/4; loop wait; body a 0/0; ");
	stage->runFrame(10); // a long frame tells no pass twice
	// The frame is held at the length, 5, while b is told; then come one loop and a new pass from
	// 0, however many passes the long frame would have held.
	EXPECT_EQ(takeEvents(), "body b 4/5; loop wait; body a 0/0; ");
}

TEST_F(Armatures, AMovementStartedInAFrameShowsItsFirstPictureInIt)
{
	struct Starter : Node {
		void start() { armature->play("walk"); }
		Armature* armature = nullptr;
	};
	const Ref<Starter> starter(new Starter);
	scene->addChild(starter);
	starter->armature = show("soldier");
	// Called from inside the frame: the new movement isn't moved on in it, so its first picture is
	// seen and the key is told as 0/0. Played between frames, as in the first test, it would be
	// 0/1.
	starter->scheduleOnce({starter, &Starter::start}, 0);
	stage->runFrame();
	EXPECT_EQ(starter->armature->getFrame(), 0);
	EXPECT_EQ(takeEvents(), "start walk; body S001.akb 0/0; ");
	stage->runFrame();
	EXPECT_EQ(starter->armature->getFrame(), 1);
	EXPECT_EQ(takeEvents(), "");
}

TEST_F(Armatures, HoldingAtAFrameShowsItAtOnceAndTellsNothing)
{
	const Ref<Armature> soldier = show("soldier");
	soldier->setMovementEvent({});
	const Bone* body = soldier->getBone("body");
	// From key 0 to key 10, x runs from 0 to 100, so frame 3 gives 30. The key at 15 has the ease
	// "step": 19 still stands at 200, and 20 jumps to 300. Frames outside 0 to 20 are brought to
	// the nearer end. The key at 20 names no display, so the 1 from frame 10 holds.
	const struct {
		int frame;
		float x;
		int display;
	} cases[] = {{0, 0, 0},    {5, 50, 0},   {10, 100, 1},  {3, 30, 0}, {15, 200, 1},
	             {19, 200, 1}, {20, 300, 1}, {999, 300, 1}, {-5, 0, 0}};
	for (const auto& [frame, x, display] : cases) {
		soldier->play("walk");
		soldier->pause();
		soldier->goToFrameAndHold(frame);
		soldier->pause();
		EXPECT_NEAR(body->getTransform().tx, x, 1e-3) << frame;
		EXPECT_EQ(body->getDisplayIndex(), display) << frame;
		stage->runFrames(2);
		EXPECT_EQ(soldier->getFrame(), std::clamp(frame, 0, 20));
	}
	EXPECT_EQ(takeEvents(), "");

	soldier->goToFrameAndHold(10);
	stage->runFrame();
	EXPECT_EQ(look(320 + 100, 480), blue);
	EXPECT_TRUE(soldier->isPaused());
	soldier->setMovementEvent({listener, &Listener::onMovement});
	soldier->goToFrameAndPlay(15);
	stage->runFrames(5);
	EXPECT_EQ(takeEvents(), "body S002.akb 15/16; complete walk; "); // no start, nothing of what was jumped over
}

// A caller that waits for complete must not be left hanging by a wrong name: the unknown movement
// starts and, in the next frame, completes, with the pose untouched. The complaint is logged once
// for three tries.
TEST_F(Armatures, WhatCannotBePlayedEndsInTheNextFrame)
{
	const LogCatcher log;
	const Ref<Armature> soldier = show("soldier");
	soldier->play("walk");
	soldier->goToFrameAndHold(10);
	takeEvents();
	for (int i = 0; i < 3; ++i) {
		soldier->play("fly");
		EXPECT_EQ(takeEvents(), "start fly; ");
		EXPECT_FALSE(soldier->isComplete());
		stage->runFrame();
		EXPECT_EQ(takeEvents(), "complete fly; ");
		EXPECT_TRUE(soldier->isComplete());
	}
	EXPECT_EQ(soldier->getBone("body")->getTransform().tx, 100); // the pose stays
	EXPECT_EQ(log.count("armature soldier has no movement fly"), 1);

	const Ref<Armature> nobody = show("nobody");
	ASSERT_TRUE(nobody);
	EXPECT_EQ(nobody->getBone("body"), nullptr);
	EXPECT_EQ(nobody->getMovementCount(), 0);
	nobody->play("walk");
	stage->runFrame();
	EXPECT_EQ(takeEvents(), "start walk; complete walk; ");
}

TEST_F(Armatures, ListenersMayDoAnything)
{
	const Ref<Armature> soldier = show("soldier");
	listener->then = [](Armature* armature) { armature->play("wait"); };
	soldier->play("pose");
	stage->runFrame();
	EXPECT_EQ(takeEvents(), "start pose; complete pose; start wait; ");
	EXPECT_EQ(soldier->getFrame(), 0);
	stage->runFrames(4);
	EXPECT_EQ(soldier->getFrame(), 4); // no frame is lost between the two

	listener->then = [](Armature* armature) { armature->setMovementEvent({}); };
	soldier->play("pose");
	stage->runFrame();
	soldier->play("pose");
	stage->runFrame();
	takeEvents();

	soldier->setMovementEvent({listener, &Listener::onMovement});
	listener->onText = [](Armature* armature) { armature->removeFromParent(); };
	soldier->play("wait");
	stage->runFrames(10);
	EXPECT_EQ(takeEvents(), "start wait; body a 0/1; ");
	EXPECT_EQ(soldier->getParent(), nullptr);

	// The reference from show() ends with this statement, which leaves the armature to the scene.
	// Removal inside its own complete event then frees it by the end of the frame, and the weak
	// reference turns empty.
	const Weak<Armature> passing = show("soldier").get();
	listener->then = [](Armature* armature) { armature->removeFromParent(); };
	passing->play("pose");
	stage->runFrame();
	EXPECT_FALSE(passing);
}

TEST_F(Armatures, StandsStillOffStageAndGoesOnThere)
{
	const Ref<Armature> soldier = show("soldier");
	soldier->play("walk");
	stage->runFrames(5);
	soldier->removeFromParent();
	stage->runFrames(5);
	EXPECT_EQ(soldier->getFrame(), 5);
	soldier->advance(3.1f / 30); // by hand it moves all the same
	EXPECT_EQ(soldier->getFrame(), 8);
	scene->addChild(soldier);
	stage->runFrames(3);
	EXPECT_GE(soldier->getFrame(), 10);

	// One that is taken off and put back in every frame still runs.
	soldier->play("walk");
	for (int i = 0; i < 10; ++i) {
		soldier->removeFromParent();
		scene->addChild(soldier);
		stage->runFrame();
	}
	EXPECT_EQ(soldier->getFrame(), 10);
}

TEST_F(Armatures, PicturesTakeColourAndOpacityWithoutASwitch)
{
	const Ref<Armature> soldier = show("soldier");
	EXPECT_EQ(look(320, 480), red);
	EXPECT_EQ(look(335, 485), blue); // the flag lies at (10, 0), from its lower left corner
	soldier->setColor({128, 255, 255});
	soldier->setOpacity(128);
	stage->runFrame();
	// The colour takes red to 128, and the opacity, over black, halves that again: 128 * 128 / 255
	// = 64.
	EXPECT_NEAR(look(320, 480).r, 64, 2);

	// A picture that was asked for as a node looks the same.
	Sprite* sprite = as<Sprite>(soldier->getBone("body")->getDisplay(0));
	ASSERT_TRUE(sprite);
	stage->runFrame();
	EXPECT_NEAR(look(320, 480).r, 64, 2);
	soldier->setCascadeOpacity(true);
	soldier->setCascadeColor(true);
	stage->runFrame();
	// Turning the cascade on must not apply colour and opacity a second time, which would leave
	// about 16.
	EXPECT_NEAR(look(320, 480).r, 64, 2);
	sprite->setScaleX(0.1f);
	stage->runFrame();
	EXPECT_EQ(look(315, 480), black);
}

TEST_F(Armatures, DisplaysCanBeShownHiddenScaledAndReplaced)
{
	const Ref<Armature> soldier = show("soldier");
	const Ref<Bone> body = soldier->getBone("body");
	EXPECT_EQ(body->getDisplayCount(), 2);
	body->showDisplay(1);
	stage->runFrame();
	EXPECT_EQ(look(312, 480), blue);
	body->setDisplayScale(1, 0.5f, 1);
	stage->runFrame();
	EXPECT_EQ(look(312, 480), black);
	EXPECT_EQ(look(316, 480), blue);
	EXPECT_FALSE(body->setDisplayFile(1, folder / "missing.png"));
	EXPECT_FALSE(body->setDisplayFrame(1, "missing"));
	EXPECT_FALSE(body->setDisplayFile(7, folder / "red.png"));
	EXPECT_TRUE(body->setDisplayFile(1, folder / "red.png"));
	stage->runFrame();
	EXPECT_EQ(look(316, 480), red);
	body->setDisplayVisible(1, false);
	stage->runFrame();
	EXPECT_EQ(look(316, 480), black);
	body->showDisplay(-1);
	EXPECT_EQ(body->getDisplayIndex(), -1);
	EXPECT_EQ(body->getShownDisplay(), nullptr);

	// A movement takes a display back only by naming one.
	const Ref<Bone> digit = soldier->getBone("digit");
	digit->showDisplay(2);
	soldier->play("walk");
	EXPECT_EQ(digit->getDisplayIndex(), 2);
	// The first key of walk names no display, so the hidden body stays hidden until the key at 10
	// names 1. Passing that key sets it once: the 0 chosen afterwards is still there two frames
	// later.
	EXPECT_EQ(body->getDisplayIndex(), -1);
	stage->runFrames(10);
	EXPECT_EQ(digit->getDisplayIndex(), 2);
	EXPECT_EQ(body->getDisplayIndex(), 1);
	body->showDisplay(0);
	stage->runFrames(2);
	EXPECT_EQ(body->getDisplayIndex(), 0);
}

TEST_F(Armatures, NodesFollowTheirBone)
{
	const Ref<Armature> soldier = show("soldier");
	soldier->play("walk");
	const Ref<Bone> name = soldier->getBone("name"), body = soldier->getBone("body");
	const Ref<Sprite> picture = Sprite::create(folder / "blue.png");
	picture->setOpacity(0);
	name->setDisplay(0, picture);
	EXPECT_EQ(name->getShownDisplay(), picture);
	EXPECT_EQ(picture->getOpacity(), 0);
	soldier->goToFrameAndHold(5);
	EXPECT_EQ(picture->getOpacity(), 0); // its own
	// With the switch on, the bone's opacity replaces the node's own 0 rather than multiplying it:
	// halfway between 0 and 100, frame 5 gives 50.
	name->setCascadeOpacity(true);
	EXPECT_EQ(picture->getOpacity(), 50);
	soldier->goToFrameAndHold(10);
	EXPECT_EQ(picture->getOpacity(), 100);
	EXPECT_EQ(picture->toWorld({10, 5}), Point(320, 530));

	// Stays over changes of movement, is not on stage, and leaves when it goes elsewhere.
	soldier->play("wait");
	EXPECT_EQ(name->getDisplay(0), picture);
	EXPECT_FALSE(picture->isOnStage());
	body->setDisplay(0, picture);
	EXPECT_EQ(name->getDisplay(0), nullptr);
	EXPECT_EQ(picture->toWorld({10, 5}), Point(320, 480));
	stage->runFrame();
	EXPECT_EQ(look(312, 480), blue);
	scene->addChild(picture);
	EXPECT_TRUE(picture->isOnStage());
	EXPECT_EQ(body->getDisplay(0), nullptr);
	EXPECT_EQ(picture->toWorld({10, 5}), Point());

	// Taking the scene as a display would close a circle, so the request is refused and the slot
	// stays empty.
	body->setDisplay(0, scene); // the armature hangs on it
	EXPECT_EQ(body->getDisplay(0), nullptr);

	// A bone outlives its armature harmlessly.
	body->setDisplay(0, picture);
	soldier->removeFromParent();
	stage->runFrame();
}

// An armature set as a display is moved on even while the one around it is paused; a plain node as
// a display is drawn, but neither it nor the armature below it gets time. Five frames are one pass
// of wait, hence the single loop.
TEST_F(Armatures, OnlyArmaturesAmongTheDisplaysGetTime)
{
	const Ref<Armature> soldier = show("soldier"), plate = Armature::create("soldier"),
	                    deeper = Armature::create("spark");
	plate->setMovementEvent({listener, &Listener::onMovement});
	const Ref<Recorder<>> holder = record("holder");
	holder->addChild(deeper);
	soldier->getBone("name")->setDisplay(0, plate);
	soldier->getBone("digit")->setDisplay(0, holder);
	deeper->play("glow");
	plate->play("wait");
	soldier->play("walk");
	soldier->pause();
	takeEvents();
	takeHeard();
	stage->runFrames(5);
	EXPECT_EQ(takeEvents(), "loop wait; ");
	EXPECT_EQ(deeper->getFrame(), 0);
	EXPECT_EQ(takeHeard(), "");
	EXPECT_EQ(look(320 - 100, 480), blue); // drawn all the same
	deeper->advance(5.1f / 30);
	EXPECT_EQ(deeper->getFrame(), 5);
	soldier->removeFromParent();
	stage->runFrames(5);
	EXPECT_EQ(takeEvents(), "");
}

TEST_F(Armatures, AFileMayNameAnArmatureAsADisplay)
{
	const Ref<Armature> fire = show("fire");
	const Armature* spark = as<Armature>(fire->getBone("flame")->getDisplay(1));
	ASSERT_TRUE(spark);
	// The test never called play() on the spark: one that the file names begins its movement by
	// itself, and again from 0 when its display is shown anew.
	EXPECT_EQ(spark->getMovement(), "glow");
	EXPECT_EQ(look(320, 480), blue);
	stage->runFrames(3);
	EXPECT_GE(spark->getFrame(), 3);
	fire->getBone("flame")->showDisplay(0);
	fire->getBone("flame")->showDisplay(1);
	EXPECT_EQ(spark->getFrame(), 0); // begins whenever it is shown

	const LogCatcher log;
	// Names itself twice, so each level would double the number of armatures: 2, 4, 8 and so on.
	// Creation stops at a limit, logs it once and still answers with an armature.
	write("endless.ExportJson", R"({ "armatures": [{ "name": "endless",
		"bones": [{ "name": "a", "pictures": [{ "armature": "endless" }, { "armature": "endless" }] }] }] })");
	ASSERT_TRUE(armatures::load(folder / "endless.ExportJson"));
	EXPECT_TRUE(Armature::create("endless"));
	EXPECT_EQ(log.count("holds too many others"), 1);
	armatures::drop(folder / "endless.ExportJson");
}

TEST_F(Armatures, BonesAreAddedUnderOthers)
{
	const Ref<Armature> soldier = show("soldier");
	EXPECT_EQ(soldier->addBone("kira", "nowhere"), nullptr);
	const Ref<Bone> kira = soldier->addBone("kira", "body", 100);
	ASSERT_TRUE(kira);
	EXPECT_EQ(soldier->addBone("kira", "body", 100), kira);
	const Ref<Armature> spark = Armature::create("spark");
	kira->setDisplay(0, spark);
	spark->play("glow");
	soldier->play("walk");
	soldier->goToFrameAndHold(5);
	// The body is at x 50 in frame 5, so 320 + 50 = 370. The soldier is held there, but the spark
	// keeps its own time: after three frames its light has moved by 3 and covers 363 to 383.
	EXPECT_EQ(spark->toWorld({0, 0}), Point(370, 480));
	stage->runFrames(3);
	EXPECT_EQ(spark->getFrame(), 3);
	EXPECT_EQ(look(372, 480), blue); // above the body
	kira->setZOrder(-1);
	stage->runFrame();
	EXPECT_EQ(look(372, 480), red);

	// Removal takes the children along. The bone kira, kept by the test's reference, is cut from
	// the armature and lets its display go. Calls on it, and a movement with keys for the missing
	// body, must still do no harm.
	soldier->removeBone("body"); // with what hangs on it
	EXPECT_EQ(soldier->getBone("kira"), nullptr);
	EXPECT_EQ(soldier->getBone("flag"), nullptr);
	EXPECT_EQ(kira->getArmature(), nullptr);
	EXPECT_EQ(spark->getParent(), nullptr);
	kira->setDisplay(0, spark);
	kira->showDisplay(3);
	soldier->play("walk");
	stage->runFrames(3);
}

TEST_F(Armatures, TurnsLeansEasesAndMixes)
{
	write("looks.ExportJson", R"({ "armatures": [{ "name": "looks", "framesASecond": 60,
		"bones": [{ "name": "under", "pictures": ["red.png"] }, { "name": "a", "pictures": ["blue.png"] }],
		"movements": [{ "name": "turn", "length": 10, "keys": { "a": [
			{ "rotation": 0, "ease": "in" }, { "frame": 4, "rotation": 90, "scale": 2 }, { "frame": 8, "skewX": 90, "blend": "add" }] } }]
	}] })");
	ASSERT_TRUE(armatures::load(folder / "looks.ExportJson"));
	const Ref<Armature> looks = show("looks");
	const Bone* bone = looks->getBone("a");
	looks->play("turn");
	looks->goToFrameAndHold(2);
	// Frame 2 is halfway from 0 to 4, and the ease "in" squares that: 0.5 * 0.5 = 0.25. This makes
	// 22.5 degrees and a scale of 1 + 0.25 = 1.25.
	EXPECT_NEAR(bone->getTransform().b, -std::sin(22.5f / 180 * 3.14159265f) * 1.25f, 1e-4); // a quarter of the way
	looks->goToFrameAndHold(4);
	const Point right = bone->getTransform().apply(Point{1, 0});
	EXPECT_NEAR(right.x, 0, 1e-4);
	EXPECT_NEAR(right.y, -2, 1e-4); // clockwise
	stage->runFrame();
	EXPECT_EQ(look(320, 480), blue);
	looks->goToFrameAndHold(8);
	const Point up = bone->getTransform().apply(Point{0, 1});
	// The key at 8 names neither rotation nor scale, so 90 degrees and 2 stay from the key before.
	// The skew turns the upward axis by another 90, and 180 in all points it down.
	EXPECT_NEAR(up.y, -2, 1e-4); // turned by both
	looks->goToFrameAndPlay(0);
	stage->runFrame();
	// The file asks for 60 frames a second, so a stage frame of 1/30 moves it by two.
	EXPECT_EQ(looks->getFrame(), 2);
	armatures::drop(folder / "looks.ExportJson");
}

TEST_F(Armatures, AnAdditivePictureAddsItsLight)
{
	write("light.ExportJson", R"({ "armatures": [{ "name": "light", "bones": [
		{ "name": "under", "pictures": ["red.png"] }, { "name": "a", "pictures": ["blue.png"], "blend": "add" }] }] })");
	ASSERT_TRUE(armatures::load(folder / "light.ExportJson"));
	show("light");
	EXPECT_EQ(look(320, 480), (Image::Pixel{255, 0, 255, 255}));
	armatures::drop(folder / "light.ExportJson");
}

TEST_F(Armatures, LivingOnesKeepTheirDataWhenTheFileIsDropped)
{
	const std::string path = folder / "figures.ExportJson";
	ASSERT_TRUE(armatures::load(path)); // a second screen
	armatures::drop(path);
	EXPECT_TRUE(armatures::has("soldier"));

	const Ref<Armature> soldier = show("soldier");
	// The plus turns each lambda into a plain function pointer, which gives the list one type. One
	// frame of walk moves the body by 10, so it covers 320 to 340 and 322 lies inside.
	for (const auto forget :
	     {+[] { armatures::dropAll(); }, +[] { frames::dropAll(); }, +[] { textures::dropAll(); }}) {
		forget();
		soldier->play("walk");
		stage->runFrame();
		EXPECT_EQ(look(322, 480), red);
	}
	EXPECT_FALSE(armatures::has("soldier"));
	EXPECT_TRUE(armatures::load(path)); // brings it back
	EXPECT_TRUE(armatures::has("soldier"));
	armatures::drop(path);
}

TEST_F(Armatures, AnswersWithoutPlaying)
{
	EXPECT_TRUE(armatures::hasMovement("soldier", "walk"));
	EXPECT_FALSE(armatures::hasMovement("soldier", "fly"));
	EXPECT_FALSE(armatures::hasMovement("nobody", "walk"));
	EXPECT_EQ(armatures::getMovementLength("soldier", "walk"), 20);
	EXPECT_EQ(armatures::getMovementLength("soldier", "fly"), 0);
	const auto events = armatures::getFrameEvents("soldier", "walk");
	ASSERT_EQ(events.size(), 2u);
	EXPECT_EQ(events[1].bone + events[1].text + std::to_string(events[1].frame), "bodyS002.akb15");
	// The key's place is added to the bone's own: the first key of name gives none, which leaves y
	// 50. The flag has no keys in walk and so answers (0, 0) in spite of its x of 10.
	EXPECT_EQ(armatures::getFirstKeyPosition("soldier", "walk", "name"), Point(0, 50));
	EXPECT_EQ(armatures::getFirstKeyPosition("soldier", "walk", "flag"), Point());
	EXPECT_EQ(armatures::getFirstKeyPosition("soldier", "walk", "nothing"), Point());
}

TEST_F(Armatures, EachBackgroundRequestIsAnswered)
{
	struct Counter : Object {
		void count() { ++calls; }
		int calls = 0;
	};
	const Ref<Counter> counter(new Counter);
	const auto request = [&](const std::string& path) {
		armatures::loadInBackground(path, {counter, &Counter::count});
	};
	const auto wait = [&](int calls) {
		EXPECT_EQ(counter->calls, 0); // never inside the request
		for (const Patience patience; patience && counter->calls < calls;) {
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
			stage->runFrame();
		}
		EXPECT_EQ(std::exchange(counter->calls, 0), calls);
	};
	const LogCatcher log;
	write("other.ExportJson", R"({ "sheets": ["parts.json"], "armatures": [{ "name": "other" }] })");
	write("parts.json", R"({ "picture": "red.png", "frames": { "lists_test_part": [0, 0, 5, 5] } })");
	// Five requests, five answers: a known file, a new one, the same while it loads, a missing one
	// and an empty path.
	request(folder / "figures.ExportJson"); // known
	request(folder / "other.ExportJson");
	request(folder / "other.ExportJson"); // loading
	request(folder / "missing.ExportJson");
	request("");
	wait(5);
	EXPECT_TRUE(armatures::has("other"));
	EXPECT_TRUE(frames::has("lists_test_part"));
	// Each request that succeeds counts as a load: figures has two, one of them the fixture's, and
	// other has two, hence two drops before it goes.
	armatures::drop(folder / "figures.ExportJson");
	armatures::drop(folder / "other.ExportJson");
	EXPECT_TRUE(armatures::has("other"));
	armatures::drop(folder / "other.ExportJson");
	EXPECT_FALSE(armatures::has("other"));

	request(folder / "other.ExportJson");
	// Dropped before it arrived: the request is answered all the same, but the file doesn't stay.
	armatures::drop(folder / "other.ExportJson"); // the screen has gone before it came
	wait(1);
	EXPECT_FALSE(armatures::has("other"));
	EXPECT_EQ(log.count("armature file"), 1);
}

TEST_F(Armatures, BrokenFilesAnswerFalseWithOneLine)
{
	// Each text goes with a part of the single line that it must log. The position is where
	// reading failed: the second text is 29 characters long and ends too early, so byte 29.
	const struct {
		const char *text, *complaint;
	} cases[] = {
	    {"", "byte 0"},
	    {R"({ "armatures": [{ "name": "x")", "byte 29"},
	    {"[]", "is no object"},
	    {R"({ "sheets": ["../../etc/passwd"] })", "doesn't lie beside"},
	    {R"({ "armatures": [{}] })", "has no name"},
	    {R"({ "armatures": [{ "name": "x", "framesASecond": 0 }] })", "framesASecond"},
	    {R"({ "armatures": [{ "name": "x", "bones": [{ "name": "a", "parent": "b" }, { "name": "b", "parent": "a" }] }] })",
	     "hangs on"},
	    {R"({ "armatures": [{ "name": "x", "bones": [{ "name": "a" }, { "name": "a" }] }] })", "stands twice"},
	    {R"({ "armatures": [{ "name": "x", "movements": [{ "name": "m", "length": 1e99 }] }] })", "length"},
	    {R"({ "armatures": [{ "name": "x", "movements": [{ "name": "m", "keys": { "a": [] } }] }] })", "is missing"},
	    {R"({ "armatures": [{ "name": "x", "bones": [{ "name": "a" }],
	        "movements": [{ "name": "m", "keys": { "a": [{ "frame": 3 }, { "frame": 2 }] } }] }] })",
	     "movement 'm', bone 'a', the key of frame 2 comes after that of frame 3"},
	    {R"({ "armatures": [{ "name": "x", "bones": [{ "name": "a", "color": "red" }] }] })", "#rrggbb"},
	};
	for (const auto& [text, complaint] : cases) {
		const LogCatcher log;
		write("broken.ExportJson", text);
		EXPECT_FALSE(armatures::load(folder / "broken.ExportJson")) << text;
		ASSERT_EQ(log.getLines().size(), 1u) << text;
		EXPECT_TRUE(log.has(complaint)) << log.getLines()[0];
		EXPECT_FALSE(armatures::has("x"));
	}
	const LogCatcher log;
	EXPECT_FALSE(armatures::load(""));
	EXPECT_TRUE(log.getLines().empty());
	EXPECT_FALSE(armatures::load(folder / "missing.ExportJson"));
	EXPECT_EQ(log.getLines().size(), 1u);
	armatures::drop(folder / "missing.ExportJson");
}

TEST_F(Armatures, ANestedOneFollowsTheOneAroundIt)
{
	const Ref<Armature> fire = show("fire");
	const auto* const spark = as<Armature>(fire->getBone("flame")->getDisplay(1));
	fire->setColor({0, 0, 100});
	stage->runFrame();
	EXPECT_EQ(look(322, 480), (Image::Pixel{0, 0, 100, 255}));

	for (const int frame : {3, 7, 2}) { // as the battle moves its pictures
		fire->play("burn");
		fire->pause();
		// Jumping the fire also sets the spark to the same frame, backwards too, from 7 to 2. The
		// two stage frames that follow show that it is held there.
		fire->goToFrameAndHold(frame);
		stage->runFrames(2);
		EXPECT_EQ(spark->getFrame(), frame);
	}
}

TEST_F(Armatures, OneThatIsADisplayActs)
{
	const Ref<Armature> soldier = show("soldier"), spark = Armature::create("spark");
	soldier->getBone("name")->setDisplay(0, spark);
	spark->runAction(moveTo(0.1f, {40, 0}));
	// At 1/30 a frame, the move of 0.1 is over after about three; the spare ones show that it
	// stops at 40.
	stage->runFrames(6);
	EXPECT_EQ(spark->getPositionX(), 40);
}

TEST_F(Armatures, APictureThatIsMissingCanBeReplaced)
{
	const LogCatcher log;
	write("gap.ExportJson", R"({"armatures": [{"name": "gap", "bones": [{"name": "face", "pictures": ["no.png"]}]}]})");
	ASSERT_TRUE(armatures::load(folder / "gap.ExportJson"));
	// The missing picture keeps its slot, so index 0 can be filled; an index without a slot is
	// refused, as 7 is for the soldier's body.
	EXPECT_TRUE(show("gap")->getBone("face")->setDisplayFile(0, folder / "red.png"));
	stage->runFrame();
	EXPECT_EQ(look(320, 480), (Image::Pixel{255, 0, 0, 255}));
	armatures::drop(folder / "gap.ExportJson");
}

} // namespace
} // namespace engine
