/*
 * Hangs a rotating banner on a small page and watches its strip of pictures move by itself, under
 * a finger and by buttons. start() builds a banner over numbered pictures, and getPage() reads the
 * page in view from the strip's position, so a test needn't ask the banner. After each action the
 * robot runs for a set time, long enough for a move to end. Tests that expect a swipe to work let
 * the strip move once first, since the first wait takes no touch.
 */
#include "Classes/layer/kamostudioRotationBannerWithAction.h"
#include "engine/scene/Sprite.h"

#include "PopupTest.h"

namespace {

class RotationBannerTest : public PopupTest {
protected:
	RotationBannerTest()
	{
		// start() hands this file to setPageBtns(), so it has to be written before.
		writeLayout("btn_page", "panel root 0,0 0x0\n\tbutton btn_page 0,0 20x20\n");
		group->addWidget(area);
		scene->addChild(group);
	}

	/// A banner's picture is as wide as its number.
	std::string getPicture(int number) const { return writePicture(format("b%d.png", number), number, 1); }

	// The list opens with a number, which isn't a path and must not become a page: start(4) has
	// pages 1 to 4, and start(0) hands over a list that isn't empty but holds no banner.
	Ref<kamostudioRotationBanner> start(int count)
	{
		const Ref<Array> paths = Array::create({Integer::create(3)}); // no path
		for (int i = 1; i <= count; ++i)
			paths->append(Text::create(getPicture(i)));
		Ref<kamostudioRotationBanner> banner = kamostudioRotationBanner::create();
		banner->initWithBannerList(area, paths);
		banner->loadStartBannerList();
		banner->rotationStart();
		banner->setPageBtns(root + "systemscenes/btn_page.ExportJson");
		scene->addChild(banner);
		return banner;
	}

	/// The page at the strip's place; fractions while it moves.
	float getPage() const { return -area->getByName("img_banner_dummy")->getPositionX() / 400; }
	/// Runs until the strip stands still on another page.
	float getNextPage()
	{
		const float before = getPage();
		// The first change only shows that a move has begun; 0.6 seconds more let it end. If
		// nothing moves, the old page comes back and the caller's check fails.
		robot.until([&] { return getPage() != before; }, 5);
		robot.seconds(0.6);
		return getPage();
	}
	void drag(float by) { robot.drag({320 - by / 2, 500}, {320 + by / 2, 500}, 8); }

	// The marks at 320 and 720 stand 400 apart, the page width that getPage() divides by: with the
	// strip at x = -800 it gives page 2.
	const Ref<Widget> area = loadLayout(R"(
panel root 0,0 640x960
	image img_banner_dummy 0,0
	image img_banner_center 320,500
	image img_banner_right 720,500
	scroll scroll_banner 0,400 640x200
	button btn_banner 320,500 600x200
	button btn_banner_left 30,500 40x40
	button btn_banner_right 610,500 40x40
	button btn_page_dummy 320,300 20x20
)");
	const Ref<LayoutGroup> group = LayoutGroup::create();
};

TEST_F(RotationBannerTest, GoesRoundAndRound)
{
	const Ref<kamostudioRotationBanner> banner = start(3);
	EXPECT_EQ(getPage(), 1);
	robot.seconds(1.9);
	EXPECT_EQ(getPage(), 1);
	EXPECT_EQ(getNextPage(), 2);
	EXPECT_EQ(getNextPage(), 3);
	EXPECT_EQ(getNextPage(), 1) << "from the copy behind the last one";

	// Three banners make five pictures, tagged from 100000: a copy of the last, then 1 to 3, then
	// a copy of the first at 100004. The widths 1 and 3 prove which picture each copy shows.
	ASSERT_TRUE(until([&] {
		const Node* const last = area->getByName("img_banner_dummy")->getNodeByTag(100004);
		return last && last->getContentSize().width == 1;
	})) << "the pictures are there, the first one's copy too";
	EXPECT_EQ(area->getByName("img_banner_dummy")->getNodeByTag(100000)->getContentSize().width, 3);

	const float page = getNextPage(); // it went round while the pictures came
	// The test still holds the banner, so leaving the scene is what must stop the strip, not being
	// destroyed.
	banner->removeFromParent();
	robot.seconds(3);
	EXPECT_EQ(getPage(), page);
}

TEST_F(RotationBannerTest, FollowsAFinger)
{
	start(4);
	drag(-400);
	EXPECT_EQ(getPage(), 1) << "the first wait can't be touched";
	ASSERT_EQ(getNextPage(), 2);
	// Each row starts from the page where the row above ended: from 2, -350 is too short and -400
	// leads to 3; the last 400 goes from 1 round to 4.
	struct {
		float by;
		float page;
	} const drags[]{{-350, 2}, {-400, 3}, {400, 2}, {-100, 2}, {400, 1}, {400, 4}};
	// The first move of a finger only says where the drag begins.
	for (const auto& [by, page] : drags) {
		drag(by);
		robot.seconds(0.6);
		EXPECT_EQ(getPage(), page) << by;
	}

	stage->press(0, {320, 500});
	robot.seconds(3);
	stage->release(0, {320, 500});
	robot.seconds(3);
	EXPECT_EQ(getPage(), 4) << "held past its wait, it stands until the next drag or button";
	robot.tap("btn_banner_left");
	robot.seconds(0.8);
	EXPECT_EQ(getPage(), 3);
	robot.tap("btn_banner_right");
	robot.seconds(0.8);
	EXPECT_EQ(getPage(), 4);
}

TEST_F(RotationBannerTest, TellsSwipesFromTaps)
{
	start(4);
	getNextPage();
	area->getByName("btn_banner")->setTap({owner, &Owner::first});
	for (const float by : {9.f, -9.f}) {
		owner->calls.clear();
		drag(by);
		EXPECT_EQ(owner->calls, "1") << "a hand that isn't still";
		EXPECT_EQ(getPage(), 2);
	}
	owner->calls.clear();
	robot.drag({320, 500}, {360, 580});
	EXPECT_EQ(owner->calls, "1") << "a steep one scrolls the page";
	owner->calls.clear();
	drag(-400);
	EXPECT_EQ(getNextPage(), 3);
	EXPECT_EQ(owner->calls, "");
}

TEST_F(RotationBannerTest, HasAButtonForEachPage)
{
	start(4);
	const auto getButton = [this](int page) { return area->getChildByTag<Button>(page); };
	for (int page = 1; page <= 4; ++page) {
		// The four buttons stand at x = 264, 296, 328 and 360: 48 is half of three gaps of 32, and
		// 8 shifts the row to the left of the dummy's 320.
		EXPECT_EQ(getButton(page)->getPosition(), Point(320 + float(page - 1) * 32 - 48 - 8, 300));
		EXPECT_EQ(getButton(page)->isTouchable(), page != 1);
	}
	for (const int page : {2, 4, 1}) { // 2 is where the next move would lead anyway
		robot.tap(getButton(page)->getPosition());
		robot.seconds(0.8);
		EXPECT_EQ(getPage(), page);
		EXPECT_FALSE(getButton(page)->isTouchable());
	}
}

TEST_F(RotationBannerTest, StandsStillWithOneBannerAndHidesWithNone)
{
	start(1);
	robot.seconds(3);
	EXPECT_EQ(getPage(), 1);
	for (const float by : {-500.f, 500.f}) {
		drag(by);
		robot.seconds(1);
		EXPECT_EQ(getPage(), 1);
	}
	robot.tap("btn_banner_right");
	robot.seconds(1);
	EXPECT_EQ(getPage(), 1);
	EXPECT_FALSE(area->getChildByTag(2));

	start(0);
	EXPECT_FALSE(area->isVisible());
}

TEST_F(RotationBannerTest, TellsWhereTheTouchedOneLeads)
{
	const Ref<Array> records = Array::create();
	for (int i = 1; i <= 3; ++i) {
		const Ref<Dictionary> record = Dictionary::create();
		record->set("banner_file", getPicture(i));
		if (i != 2)
			record->set("banner_action", "GACHA" + std::to_string(i));
		record->set("banner_param", double(i * 10));
		records->append(record);
	}
	const Ref<kamostudioRotationBannerWithAction> banner = kamostudioRotationBannerWithAction::create();
	banner->initWithBannerList(area, records);
	banner->rotationStart();
	scene->addChild(banner);
	// An empty action and -1 mean that no banner is touched. The nullopt below means that the
	// touched one has no action.
	EXPECT_EQ(banner->getBannerAction(), "") << "a move waits";
	EXPECT_EQ(banner->getBannerParam(), -1);
	for (const int page : {2, 3}) {
		ASSERT_EQ(getNextPage(), page);
		stage->press(0, {320, 500});
		stage->runFrame();
		EXPECT_EQ(banner->getViewPagePathIndex(), page);
		EXPECT_EQ(banner->getBannerAction(), page == 2 ? std::nullopt : std::optional<std::string>("GACHA3"));
		stage->move(0, {329, 500});
		stage->runFrame();
		stage->release(0, {329, 500});
		EXPECT_EQ(banner->getBannerParam(), page * 10) << "a hand that isn't still taps, too";
		stage->runFrame();
	}
}

} // namespace
