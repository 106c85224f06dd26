/*
 * Walks through the missions: one refuses a reward once, receives it on the second try and then
 * goes back page by page to home; the other answers with an empty list.
 */
#include "tour/Walk.h"

WALK(Missions, PayTheirRewards)
{
	beginAtHome();
	tap("btn_mission");
	seePage(FooterPageID::missionTop);
	picture("the groups");
	tap("img_banner");
	seePage(FooterPageID::missionDetail);

	refuseNext("receiveReward");
	tap("btn_recieve");
	closeDialogs();
	EXPECT_FALSE(shows("img_sumi"));
	tap("btn_recieve");
	seeText("報酬を報酬一覧にお届けします。");
	tap("btn_ok");
	see("img_sumi");
	EXPECT_FALSE(see("btn_recieve").isTouchable());
	picture("one received");

	back();
	seePage(FooterPageID::missionTop);
	drag({320, 300}, {320, 700});
	seconds(1);
	// Measured once the drag has come to rest, and again after the detail page: the list must
	// return where it was left.
	const Point scrolled = placeOf("img_banner", 1);
	tap("img_banner", int(findAll("img_banner").size()) - 1); // not open yet
	seePage(FooterPageID::missionTop);
	tap("img_banner");
	seePage(FooterPageID::missionDetail);
	picture("a long goal");
	back();
	seePage(FooterPageID::missionTop);
	EXPECT_EQ(placeOf("img_banner", 1), scrolled);
	back();
	seePage(FooterPageID::menu);
	back();
	seePage(FooterPageID::home);
}

WALK(Missions, MayBeNone)
{
	beginAtHome();
	answerNext("Achievement/index", R"({"error_code": 0, "achievement": []})");
	tap("btn_mission");
	seeText("任務はありません");
	picture("nothing");
}
