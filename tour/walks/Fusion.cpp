// Strengthening, evolution and inheritance, with their shows.
#include "Classes/WithFooterScene/Busyou/Gousei/MixLayerBase.h"
#include "engine/storage/Files.h"
#include "model/CardRules.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"
#include "util/FileResource.h"

using namespace warlords;

// It returns when the show is on the screen, so a fusion that is to be refused must be tapped by
// hand instead.
static void confirm(Walk& walk, const char* start)
{
	walk.tap(start);
	walk.seeText("このまま合成を実行してよろしいですか？");
	walk.tap("btn_yes");
	walk.see<MixLayerBase>();
}

// The results have one page or two. The loop ends early if the first tap has closed the show, and
// after two taps it must be gone in any case. The wait before each tap gives the page time to
// finish.
static void tapResultsAway(Walk& walk)
{
	walk.see("img_pnl_info");
	for (int page = 0; page < 2 && walk.find<MixLayerBase>(); ++page) {
		walk.seconds(2.2);
		walk.picture("results");
		walk.tap(Point{320, 600});
	}
	EXPECT_FALSE(walk.find<MixLayerBase>());
}

// The picker stays open, so the caller decides how to leave it. Earlier choices remain, and an
// empty list therefore just opens it again.
static void chooseMaterials(Walk& walk, std::initializer_list<int> cards)
{
	walk.tap("btn_sozai1");
	for (const int card : cards)
		tapTile(walk, card);
}

WALK(Fusion, StrengthensWithTheWholeShow)
{
	beginAtHome();
	open(*this, "btn_reinforcement", FooterPageID::strengthen);
	tapTile(*this, 12);
	picture("a base");
	tap("btn_kyouka_start");
	seeText("素材武将を選択してください。");
	closeDialogs();

	// Thirteen are tapped but twelve are the most it takes, so the last tap adds nobody.
	chooseMaterials(*this, {22, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 34});
	EXPECT_EQ(textOf("txt_select_busho_in"), "12");
	picture("materials");
	const std::string experience = textOf("txt_exp");
	tap("btn_ok");
	// The plan must promise just what the picker showed before it was closed.
	EXPECT_EQ(textOf("txt_exp2"), "+" + experience);
	picture("the plan");
	const int level = parseInt(textOf("txt_status6"));
	tap("btn_sort1");
	picture("chances");

	confirm(*this, "btn_kyouka_start");
	seconds(1);
	picture("waiting");
	tap("btn_kyouka ");
	seconds(0.5);
	picture("the round");
	seconds(1.6);
	picture("reborn");
	tapResultsAway(*this);
	EXPECT_GE(parseInt(textOf("txt_thumb_lv_03")), level);
	// The spent materials are gone, and with no plan left the cost is back at 0.
	EXPECT_EQ(textOf("txt_money1"), "0");
	EXPECT_FALSE(CardRules::getPcCard(22));
}

WALK(Fusion, ARefusedPlanShowsNoOtherFigures)
{
	beginAtHome();
	open(*this, "btn_reinforcement", FooterPageID::strengthen);
	tapTile(*this, 12);
	chooseMaterials(*this, {22});
	// Leaving the picker by this button plans with the chosen card too, so there is a cost.
	tap("btn_back");
	EXPECT_NE(textOf("txt_money1"), "0");
	chooseMaterials(*this, {23});
	refuseNext("Plan");
	tap("btn_ok");
	closeDialogs();
	// The figures of the plan with card 22 alone must not stand beside a choice that now has 23 as
	// well.
	EXPECT_EQ(textOf("txt_money1"), "0");
	EXPECT_EQ(textOf("txt_exp2"), "+0");

	// The choice is the same as before. Closing the picker asks for the plan again, and this time
	// it is answered.
	chooseMaterials(*this, {});
	tap("btn_ok");
	const std::string cost = textOf("txt_money1");
	EXPECT_NE(cost, "0");
	refuseNext("mixCardNormal");
	tap("btn_kyouka_start");
	// A refused fusion has no show, which confirm() would go on to expect.
	tap("btn_yes");
	closeDialogs();
	tap("btn_sort1");
	EXPECT_EQ(textOf("txt_money1"), cost) << "the plan outlives a refused fusion";
	EXPECT_TRUE(CardRules::getPcCard(22));
}

WALK(Fusion, AGreatSuccessSkippedAtItsHeightHasTwoPages)
{
	beginAtHome();
	open(*this, "btn_reinforcement", FooterPageID::strengthen);
	tapTile(*this, 12);
	chooseMaterials(*this, {22});
	tap("btn_ok");
	// The reply is written out here because a great success, "atari": 1, would otherwise be left
	// to chance.
	answerNext("mixCardNormal",
	           R"({"error_code": 0, "pc": {"#mix_result": {"atari": 1, "add_shop_point": 1200, "after": {
		"id": 12, "card_id": 402, "lvl": 25, "exp": 10, "next_level_exp": 100, "atk": 2000, "def": 1900, "hp": 2100,
		"active_id": [104], "active_id_lvl": [4], "passive_id": [203, 205, 1], "passive_id_lvl": [4, 2, 1]}}}})");
	confirm(*this, "btn_kyouka_start");
	tap("btn_kyouka ");
	seconds(3.1);
	picture("great success");
	tap("btn_skip");
	tapResultsAway(*this);
}

WALK(Fusion, Evolves)
{
	beginAtHome();
	open(*this, "btn_evo", FooterPageID::evolve);
	tapTile(*this, 1);
	tap("btn_sozai1");
	// Card 1 has no partner to evolve with, so the picker gives way to a message and another base
	// is taken.
	seeText("選択可能な武将がいません");
	closeDialogs();
	tap("btn_change");
	tapTile(*this, 3);
	chooseMaterials(*this, {39});
	see("img_sinka_new");
	picture("the plan");
	const std::string attack = textOf("txt_status9");

	confirm(*this, "btn_sinka_start");
	seconds(1);
	picture("waiting");
	tap(Point{320, 700});
	seconds(3.4);
	picture("evolved");
	tapResultsAway(*this);
	// The attack promised by the plan must be the one the evolved card has.
	EXPECT_EQ(textOf("txt_status4"), attack);
	EXPECT_EQ(getPlayer("pc.cards.3.rank"), "2");
}

WALK(Fusion, InheritsAndForgets)
{
	beginAtHome();
	open(*this, "btn_inheritance", FooterPageID::inherit);
	tapTile(*this, 1);
	picture("a base");
	// Nothing has been inherited yet, so there is nothing to forget. After the fusion the same
	// button has a skill to remove.
	tap("btn_release");
	seeText("解除できるスキルはありません");
	closeDialogs();
	tap("img_sozai_base");
	tapTile(*this, 42);
	seeText("素材武将はスキルを継承すると消滅します");
	picture("the plan");
	confirm(*this, "btn_keishou_start");
	seconds(0.7);
	picture("the scroll");
	tapResultsAway(*this);
	// The slot is now taken, and the page asks for it to be freed before another skill can come
	// in.
	seeText("を解除する必要があります");

	tap("btn_release");
	picture("forget");
	tap("btn_yes");
	seeText("継承していたスキルを解除しました");
	tap("btn_ok");
	seeText("空きスロットにスキルが一つ継承されます");
}

WALK(Fusion, EndsWithoutItsArmatures)
{
	beginAtHome();
	for (const char* name : {"6_5_9_kyouka", "6_5_9_result", "6_5_9_lvup_status"}) {
		// The files go before the show first needs them. Without its armatures it can't rely on
		// their movements to end, yet the results must still come and close.
		files::remove(FileResource::getAnimetionFileDirectory() + name + "/" + name + ".ExportJson");
		allowWarning(name);
	}
	open(*this, "btn_reinforcement", FooterPageID::strengthen);
	tapTile(*this, 12);
	chooseMaterials(*this, {22});
	tap("btn_ok");
	confirm(*this, "btn_kyouka_start");
	tap("btn_kyouka ");
	tapResultsAway(*this);
}

WALK(Fusion, MaterialsServeTheirOwnKindOfFusion)
{
	beginAtHome();
	open(*this, "btn_evo", FooterPageID::evolve);
	tapTile(*this, 4);
	// Card 58 serves for evolution, while 56 and 57 below give experience: 12,000 for the two
	// together.
	chooseMaterials(*this, {58});
	confirm(*this, "btn_sinka_start");
	tap("btn_skip");
	tapResultsAway(*this);
	EXPECT_EQ(getPlayer("pc.cards.4.rank"), "2");
	tap("btn_tab_kyouka");
	tap("btn_change");
	tapTile(*this, 55);
	chooseMaterials(*this, {56, 57});
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_exp2"), "+12,000");
	confirm(*this, "btn_kyouka_start");
	seconds(1);
	picture("sparkles");
}

WALK(Fusion, RepliesWithoutAResultShowNoChange)
{
	beginAtHome();
	open(*this, "btn_reinforcement", FooterPageID::strengthen);
	tapTile(*this, 12);
	chooseMaterials(*this, {22});
	tap("btn_ok");
	chooseMaterials(*this, {23});
	// A reply that succeeds but carries no plan must clear the figures left by the plan with card
	// 22.
	answerNext("Plan", R"({"error_code": 0})");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_exp2"), "+0");
	answerNext("mixCardNormal", R"({"error_code": 0})");
	confirm(*this, "btn_kyouka_start");
	tap("btn_skip");
	tapResultsAway(*this);
	// Without a result in the reply the show still runs to its end, and the base keeps its level
	// of 22.
	EXPECT_EQ(textOf("txt_thumb_lv_03"), "22");
}
