// The busy overlay, the loading door and the layers that only take touches.
#include "Classes/layer/AnyTouchLayer.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/InputBlockLayer.h"
#include "Classes/layer/ProgressLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/scene/Label.h"
#include "net/QVDataPool.h"

#include "PopupTest.h"

namespace {

using testing::ElementsAre;

class ProgressTest : public PopupTest {};

TEST_F(ProgressTest, StepsItsDots)
{
	const Ref<ProgressLayer> busy = ProgressLayer::create("待機中", ProgressLayer::dots);
	busy->show();
	const Ref<Node> label = busy->getChildren().at(1);
	std::vector<std::string> texts;
	// Only changes are kept. Five texts fit 100 frames if each stands for 20 to 24 frames: the
	// fifth has begun by then and a sixth hasn't.
	for (int frame = 0; frame < 100; ++frame) {
		const std::string text = as<Label>(label)->getText();
		if (texts.empty() || texts.back() != text)
			texts.push_back(text);
		// The place stays the same while dots are added, so the text doesn't wander as it grows.
		EXPECT_EQ(label->getPosition(), Point(160, 480));
		stage->runFrame();
	}
	EXPECT_THAT(texts, ElementsAre("待機中", "待機中・", "待機中・・", "待機中・・・", "待機中"));
}

TEST_F(ProgressTest, ShowsWhenTheWaitIsLong)
{
	// Returns the overlay, because its visibility right after show() is what most checks here look
	// at.
	const auto show = [] {
		Ref<ProgressLayer> busy = ProgressLayer::create("", ProgressLayer::animation);
		busy->show();
		return busy;
	};
	const Ref<ProgressLayer> first = show();
	robot.seconds(0.2);
	EXPECT_FALSE(first->isVisible());
	robot.seconds(0.2);
	EXPECT_TRUE(first->isVisible());

	ProgressLayer::removeCurrentProgress();
	// An overlay that follows a visible one within the same frame skips the wait. One frame in
	// between, as below, is enough to make the next start hidden again.
	EXPECT_TRUE(show()->isVisible()) << "the next request follows at once";
	ProgressLayer::removeCurrentProgress();
	stage->runFrame();
	EXPECT_FALSE(show()->isVisible());
	ProgressLayer::removeCurrentProgress();
	EXPECT_FALSE(show()->isVisible()) << "the one before was never seen";
}

TEST_F(ProgressTest, TakesTouchesUntilItIsRemoved)
{
	DialogLayer::createOK("t", "m", {owner, &Owner::first})->show();
	open();
	const Ref<ProgressLayer> one = ProgressLayer::create("", 1), two = ProgressLayer::create("", 2);
	one->show();
	two->show();
	// Runs while the overlays are up, which is why "2" is noted before the button's "1".
	one->setDelayCall({owner, &Owner::second}, 0.1f);
	robot.seconds(0.3);
	robot.tap("btn_ok");
	EXPECT_EQ(owner->calls, "2");
	// The overlay shown first goes first, and the other goes on taking touches. The third call
	// below finds none left and must do no harm.
	ProgressLayer::removeCurrentProgress();
	EXPECT_FALSE(one->getParent());
	EXPECT_TRUE(two->getParent());
	ProgressLayer::removeCurrentProgress();
	ProgressLayer::removeCurrentProgress();
	robot.tap("btn_ok");
	EXPECT_EQ(owner->calls, "21");
}

TEST_F(ProgressTest, BlocksByPriority)
{
	// The border lies between -127, where the button still hears the tap, and -128, where the
	// block takes it. The block is added after the dialog each time, so the priority alone makes
	// the difference.
	struct {
		int priority;
		const char* calls;
	} const cases[]{{-127, "1"}, {-128, ""}, {-10000, ""}};
	for (const auto& [priority, calls] : cases) {
		owner->calls.clear();
		const Ref<DialogLayer> dialog = DialogLayer::createOK("t", "m", {owner, &Owner::first});
		dialog->show();
		open();
		const Ref<InputBlockLayer> block = InputBlockLayer::create(priority);
		scene->addChild(block);
		robot.tap("btn_ok");
		EXPECT_EQ(owner->calls, calls) << priority;
		block->removeFromParent();
		dialog->removeFromParent();
	}
}

TEST_F(ProgressTest, ReportsTapsAfterItsDeadTime)
{
	const Ref<AnyTouchLayer> touch = AnyTouchLayer::create(-200, 1);
	touch->setTouchCallback({owner, &Owner::first});
	scene->addChild(touch);
	robot.seconds(0.5);
	// Begins at 0.5 s, inside the dead time of 1 s, and ends at 1.2 s, after it. The beginning
	// decides, so this tap isn't reported.
	stage->press(0, {5, 5});
	robot.seconds(0.7);
	stage->release(0, {5, 5});
	stage->runFrame();
	EXPECT_FALSE(touch->isTouch()) << "it began too early";
	robot.tap({5, 5});
	EXPECT_TRUE(touch->isTouch());
	EXPECT_EQ(owner->calls, "1");
}

// --- the door --------------------------------------------------------------------------------------------------------

class DoorTest : public PopupTest {
protected:
	DoorTest()
	{
		// The pool outlives a test, so it is emptied before and after; otherwise a tip named in
		// one test would show up in the next.
		dataPool().clear();
		// The door is known by its movements alone, so it needs no bones: close1 shuts it, close2
		// loops while it waits, and open lasts the six frames that are counted below.
		write("anime/loading_door/loading_door.ExportJson", R"({"armatures": [{"name": "loading_door", "bones": [],
			"movements": [{"name": "close1", "length": 6}, {"name": "close2", "length": 4, "loop": true},
			{"name": "open", "length": 6}]}]})");
		writeArmature("anime/", "loading_anime");
		writeLayout("tips_dialog/tips_dialog", "panel root 0,0 640x960\n\timage tips_graphic 320,480\n");
		for (int tip = 1; tip <= 14; ++tip)
			writePicture(format("systemscenes/tips_dialog/Tips_%02d.png", tip), tip, 1);
	}
	~DoorTest() override { dataPool().clear(); }

	// Keeps events as numbers, 0 for closed and 1 for opened. With finishesAtOnce it calls
	// finishLoading() from inside the closed event, so the door has to bear being finished while
	// it is still reporting.
	struct DoorOwner : Object {
		std::vector<int> events;
		bool finishesAtOnce = false;
		void hear(Node* door, ProgressLoadingEvent event)
		{
			events.push_back(int(event));
			if (finishesAtOnce && event == ProgressLoadingEvent::closed)
				as<ProgressLoadingLayer>(door)->finishLoading();
		}
	};
	const Ref<DoorOwner> hub{new DoorOwner};

	void add(const Ref<ProgressLoadingLayer>& door)
	{
		// The owner is set before the door enters the scene, so no event can come before somebody
		// listens.
		door->setOwner({hub, &DoorOwner::hear});
		scene->addChild(door);
	}
	/// The frame in which the next event comes.
	int framesToNextEvent()
	{
		const std::size_t before = hub->events.size();
		int count = 0;
		// Gives up after 100 frames, so a door that stays silent makes a check fail instead of
		// hanging the run.
		while (hub->events.size() == before && count < 100)
			stage->runFrame(), ++count;
		return count;
	}
	/// The width of a picture tip is its number.
	int getShownTip() const
	{
		const auto* const picture = as<ImageView>(robot.find("tips_graphic"));
		// Tips are numbered from 1, which leaves 0 free for "no picture tip is shown".
		return picture ? int(picture->getFrame().rect.width) : 0;
	}
};

TEST_F(DoorTest, ClosesLetsItsOwnerWorkAndOpens)
{
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::create();
	// Creating a door isn't enough to count as shown; it has to be in the scene.
	EXPECT_FALSE(ProgressLoadingLayer::isShowedProgress());
	add(door);
	EXPECT_TRUE(ProgressLoadingLayer::isShowedProgress());
	EXPECT_EQ(ProgressLoadingLayer::getCurrentProgressLoading(), door.get());
	const auto* const figure = door->getChildByTag<Armature>(ProgressLoadingLayer::doorTag);

	stage->runFrame();
	EXPECT_EQ(figure->getMovement(), "close1");
	// Ignored before the closed event: the door must not open while it is still closing.
	door->finishLoading(); // nobody has begun
	EXPECT_EQ(figure->getMovement(), "close1");
	ASSERT_TRUE(robot.until([&] { return figure->getMovement() == "close2"; }, 1));
	EXPECT_GE(getShownTip(), 1);
	EXPECT_TRUE(door->getChildByTag(ProgressLoadingLayer::loadingTag));
	EXPECT_THAT(hub->events, testing::IsEmpty());
	EXPECT_NEAR(framesToNextEvent(), 3, 1) << "0.1 s";
	EXPECT_THAT(hub->events, ElementsAre(0));

	robot.seconds(1);
	EXPECT_TRUE(door->getParent()) << "the closed door waits";
	door->finishLoading();
	EXPECT_EQ(figure->getMovement(), "open");
	EXPECT_EQ(getShownTip(), 0);
	EXPECT_FALSE(door->getChildByTag(ProgressLoadingLayer::loadingTag));
	// The six frames of the open movement. Then the door reports 1 and takes itself out of the
	// scene.
	EXPECT_NEAR(framesToNextEvent(), 6, 1);
	EXPECT_THAT(hub->events, ElementsAre(0, 1));
	EXPECT_FALSE(door->getParent());
	EXPECT_FALSE(ProgressLoadingLayer::isShowedProgress());
}

TEST_F(DoorTest, MayStartClosedAndBeFinishedAtOnce)
{
	hub->finishesAtOnce = true;
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::createWithClose();
	// Starts in the waiting movement without close1, even before it is in the scene, so the closed
	// event comes with the first frame.
	EXPECT_EQ(door->getChildByTag<Armature>(ProgressLoadingLayer::doorTag)->getMovement(), "close2");
	add(door);
	EXPECT_GE(getShownTip(), 1);
	EXPECT_EQ(framesToNextEvent(), 1);
	framesToNextEvent();
	EXPECT_THAT(hub->events, ElementsAre(0, 1));
}

TEST_F(DoorTest, KeepsItsTipInTheNextScene)
{
	// A tip drawn anew could match the old one by luck; five rounds make that unlikely.
	for (int battle = 0; battle < 5; ++battle) {
		const Ref<ProgressLoadingLayer> before = ProgressLoadingLayer::create();
		add(before);
		framesToNextEvent();
		const int tip = getShownTip();
		// This door is never finished. The tip has to outlive it for the next door to show the
		// same one.
		before->removeFromParent(); // closed, with its scene
		const Ref<ProgressLoadingLayer> after = ProgressLoadingLayer::createWithClose();
		add(after);
		EXPECT_EQ(getShownTip(), tip);
		framesToNextEvent();
		after->finishLoading();
		// Lets the door open completely, so the next round doesn't start with one still in the
		// scene.
		framesToNextEvent();
	}
}

TEST_F(DoorTest, GoesThroughItsEventsWithoutItsFiles)
{
	armatures::dropAll();
	files::remove(root + "anime/loading_door/loading_door.ExportJson");
	files::remove(root + "systemscenes/tips_dialog/tips_dialog.ExportJson");
	// Whoever waits for the door would be stuck without its events, so both kinds must report 0
	// and, once finished, 1, even with nothing to play.
	for (const auto create : {ProgressLoadingLayer::create, ProgressLoadingLayer::createWithClose}) {
		hub->events.clear();
		const Ref<ProgressLoadingLayer> door = create();
		add(door);
		robot.seconds(1);
		EXPECT_THAT(hub->events, ElementsAre(0));
		door->finishLoading();
		robot.seconds(0.2);
		EXPECT_THAT(hub->events, ElementsAre(0, 1));
	}
	EXPECT_TRUE(robot.log().has("読めない"));
}

TEST_F(DoorTest, ShowsTheTipThatTheServerNames)
{
	QVDataPool& pool = dataPool();
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::create();
	scene->addChild(door);
	const auto show = [&](int tip) {
		const Ref<Dictionary> reply = Dictionary::create();
		reply->set("tips_id", tip);
		pool.assign(reply);
		door->showTips();
	};
	show(9);
	EXPECT_EQ(getShownTip(), 9);
	// 20 is a ranking, but the pool holds no rows for it, so an ordinary tip takes its place and
	// the log says so.
	show(20); // a ranking without rows
	EXPECT_GE(getShownTip(), 1);
	EXPECT_TRUE(robot.log().has("代替TIPS"));
	// Switched off, the door shows nothing even for tip 9, which worked above.
	door->setTipsEnabled(false);
	show(9);
	EXPECT_EQ(getShownTip(), 0);
}

TEST_F(DoorTest, ShowsRankings)
{
	writeLayout("tips_ranking/tips_ranking", "panel root 0,0 640x960\n\ttext txt_title 0,0\n\ttext txt_date 0,0\n"
	                                         "\timage img_rank_dummy1 0,0\n\timage img_rank_dummy2 0,0\n"
	                                         "\timage img_rank_dummy3 0,0\n\timage img_rank_dummy4 0,0\n");
	for (const char* panel : {"pnl_top_1", "pnl_top_2", "pnl_top_3", "pnl_under_4"})
		writeLayout(std::string("tips_ranking/") + panel,
		            "panel " + std::string(panel) +
		                " 0,0 100x20\n\ttext txt_name 0,0\n\ttext txt_points 0,0\n\timage img_pnl_rank 0,0\n");
	// The only rank picture registered here, known by its width of 10. Rank 15 has to end up with
	// it.
	frames::set("tips_rank_10th.png", {textures::load(writePicture("tenth.png", 10, 10)), {0, 0, 10, 10}});

	QVDataPool& pool = dataPool();
	// A row is read by position: the name stands first, the points expected below third and the
	// rank sixth. The fifth column holds a text, which must not upset the reading.
	const auto makeRow = [](const char* name, double rank) {
		return Array::create({Text::create(name), Double::create(0), Double::create(1234567), Double::create(0),
		                      Text::create("no dictionary"), Double::create(rank), Double::create(8)});
	};
	const Ref<Dictionary> tip = Dictionary::create(), tips = Dictionary::create(), reply = Dictionary::create();
	// The third element isn't a row. Its place stays without data and shows 0 points, and the row
	// after it still goes to the fourth panel instead of moving up.
	tip->set("datas",
	         Array::create({makeRow("焔政", 1), makeRow("千緋", 2), Text::create("no row"), makeRow("翔景", 15)}));
	tip->set("title", "今週の順位");
	// Seconds since 1970: 8 January 2011, 23:05:05 UTC. The expected date is nine hours ahead, in
	// Japanese time, and has no leading zeros.
	tip->set("last_updated", 1294527905.0);
	tips->set("20", tip);
	reply->set("tips", tips);
	reply->set("tips_id", 20);
	pool.assign(reply);
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::create();
	scene->addChild(door);
	door->showTips();

	const auto getText = [&](const char* panel, const char* name) {
		const Widget* const found = robot.find(panel);
		return found ? found->getByName<TextWidget>(name)->getText() : "";
	};
	EXPECT_EQ(as<TextWidget>(robot.find("txt_title"))->getText(), "今週の順位");
	EXPECT_EQ(as<TextWidget>(robot.find("txt_date"))->getText(), "集計：2011/1/9 8：5：5");
	EXPECT_EQ(getText("pnl_top_1", "txt_name"), "焔政");
	EXPECT_EQ(getText("pnl_top_1", "txt_points"), "1,234,567") << "in this ranking they stand elsewhere";
	EXPECT_EQ(getText("pnl_top_2", "txt_name"), "千緋");
	// Looked up through the dummy, because a panel is placed below the dummy of its rank.
	EXPECT_EQ(robot.find("img_rank_dummy3")->getByName<TextWidget>("txt_points")->getText(), "0");
	EXPECT_EQ(getText("pnl_under_4", "txt_name"), "翔景");
	EXPECT_EQ(robot.find("pnl_under_4")->getByName<ImageView>("img_pnl_rank")->getFrame().rect.width, 10);
}

} // namespace
