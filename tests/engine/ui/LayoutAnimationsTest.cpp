/*
 * Plays key-frame animations on a small layout, advances it frame by frame and checks the poses
 * and the frame at which the end is told. The fixture's play() names its ear as the listener, and
 * frames() counts along in it, so ends holds frame numbers. Other tests stop, purge or release
 * things while an animation runs and check what still moves.
 */
#include "tests/engine/ui/LayoutFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;

constexpr std::string_view source = R"(
panel root 0,0 640x960
	panel pnl_a 10,0
		image img_star 5,5
		image img_star 6,6
	text txt 100,100
animation anim1
	pnl_a 0 x=100 opacity=0
	pnl_a 10 x=200 opacity=100 ease=step
	pnl_a 20 x=400 visible=false
	img_star#2 0 scale=0
	img_star#2 5 scaleX=1 color=#0a0000
animation forever loop
	txt 0 rotation=0
	txt 10 rotation=90
animation empty
)";
constexpr const char* file = "test.ExportJson";

struct Ear : Object {
	// The end is written down before then() runs, which may ask how many there have been.
	void end() { ends.push_back(frame), run(); }
	std::vector<int> ends;
	int frame = 0;
	std::function<void()> then;
	void run()
	{
		if (then)
			then();
	}
};

class LayoutAnimations : public testing::Test {
protected:
	~LayoutAnimations() override { layouts::purgeAnimations(); }

	void frames(int count)
	{
		for (int i = 0; i < count; ++i) {
			++ear->frame;
			robot.frames();
		}
	}
	void play(const char* name) { layouts::play(file, name, {ear, &Ear::end}); }

	Robot robot;
	LayoutFolder folder;
	Ref<Ear> ear{new Ear};
	Ref<Widget> root = folder.load(source);
};

TEST_F(LayoutAnimations, keysGiveAbsoluteValues)
{
	Widget* panel = root->getByName("pnl_a");
	const auto stars = root->getAllByName("img_star");
	play("anim1");
	EXPECT_EQ(panel->getPosition(), (Point{100, 0})) << "the first pose is right at once, and y is left alone";
	EXPECT_EQ(std::tuple(panel->getOpacity(), stars[0]->getScaleX(), stars[1]->getScaleX()), std::tuple(0, 1.f, 0.f));

	// Half way from key 0 to key 10: x is 150 between 100 and 200, opacity 50 between 0 and 100.
	frames(5);
	EXPECT_NEAR(panel->getPositionX(), 150, 0.2);
	EXPECT_EQ(panel->getOpacity(), 50);
	EXPECT_EQ(std::tuple(stars[1]->getScaleX(), stars[1]->getScaleY()), std::tuple(1.f, 0.f));
	EXPECT_EQ(stars[1]->getColor(), (Color{10, 0, 0}));

	// Up to frame 18: the key at 10 has ease=step, so its 200 holds until the key at 20.
	frames(13);
	EXPECT_EQ(std::tuple(panel->getPositionX(), panel->isVisible()), std::tuple(200.f, true)) << "a step waits";
	EXPECT_THAT(ear->ends, ElementsAre());
	frames(10);
	EXPECT_EQ(std::tuple(panel->getPositionX(), panel->isVisible()), std::tuple(400.f, false));
	EXPECT_THAT(ear->ends, ElementsAre(20));
}

TEST_F(LayoutAnimations, theEndComesOnceAndNeverInsideTheCall)
{
	LogCatcher log;
	for (const char* name : {"empty", "no such"}) {
		ear->ends.clear();
		ear->frame = 0;
		play(name);
		EXPECT_THAT(ear->ends, ElementsAre()) << name;
		frames(3);
		EXPECT_THAT(ear->ends, ElementsAre(1)) << name;
	}
	layouts::play("no such.ExportJson", "anim1", {ear, &Ear::end});
	frames(3);
	EXPECT_EQ(ear->ends.size(), 2u);
	EXPECT_EQ(log.count("no animation no such"), 1);

	// The next one may start in the end of the last, and stopping one that has ended is harmless.
	ear->ends.clear();
	// The second end starts nothing, so 60 frames hold two runs of 20 and then silence.
	ear->then = [this] {
		layouts::stop(file, "anim1");
		if (ear->ends.size() == 1)
			play("anim1");
	};
	play("anim1");
	frames(60);
	EXPECT_EQ(ear->ends.size(), 2u);
}

TEST_F(LayoutAnimations, playingAndStoppingShowsTheFirstFrame)
{
	play("anim1");
	// The first pose is set within play(), so it stays although no frame has run, and a stopped
	// animation tells no end.
	layouts::stop(file, "anim1");
	frames(30);
	EXPECT_EQ(root->getByName("pnl_a")->getPositionX(), 100);
	EXPECT_THAT(ear->ends, ElementsAre());
}

TEST_F(LayoutAnimations, theLastCopyMovesAlsoInParts)
{
	// Screens take a panel out of its tree and let the rest go.
	const Ref<Widget> panel = layouts::load(folder / file)->getByName("pnl_a");
	panel->removeFromParent();
	robot.frames();
	// The copy loaded last is the one that moves, even with its tree gone, while the one in root
	// stays at 10.
	play("anim1");
	frames(30);
	EXPECT_EQ(panel->getPositionX(), 400);
	EXPECT_EQ(root->getByName("pnl_a")->getPositionX(), 10);
	EXPECT_THAT(ear->ends, ElementsAre(20));
}

TEST_F(LayoutAnimations, aLoopEndsWithItsWidgets)
{
	play("forever");
	frames(25);
	// 25 frames in a loop of 10 end at frame 5, half way to 90 degrees.
	EXPECT_NEAR(root->getByName("txt")->getRotation(), 45, 2);
	EXPECT_THAT(ear->ends, ElementsAre());
	// A loop has no end of its own; it is told when the widgets are gone.
	root = nullptr;
	frames(10);
	EXPECT_EQ(ear->ends.size(), 1u);
}

TEST_F(LayoutAnimations, purgingLeavesWhatRunsAlone)
{
	play("anim1");
	layouts::purge();
	layouts::purgeAnimations();
	frames(30);
	EXPECT_EQ(root->getByName("pnl_a")->getPositionX(), 400);
	EXPECT_THAT(ear->ends, ElementsAre(20));

	play("anim1");
	EXPECT_EQ(root->getByName("pnl_a")->getPositionX(), 100) << "a layout that is still there goes on playing";
}

} // namespace
} // namespace engine
