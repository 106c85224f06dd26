// The deck editor, on the hub and before a battle.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerDeckChange.h"
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerHelper.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/loadingCount.h"
#include "model/DeckData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "tour/Battles.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"

using namespace warlords;

// The sample player's first deck has the cards 1 to 5 in the cells 4, 3, 5, 1 and 7.

static void openEditor(Walk& walk)
{
	walk.beginAtHome();
	open(walk, "btn_formation", FooterPageID::formation);
}

// A drop on a free cell moves the card there, and a drop on a taken one swaps the two cards,
// unless one of them has fallen.
static void move(Walk& walk, int from, int to)
{
	walk.drag(getCell(walk, from), getCell(walk, to));
	walk.seconds(0.3);
}

/// As the pages before it leave things.
static void openBeforeBattle(Walk& walk, const char* mode)
{
	walk.beginAtHome();
	// The comparison goes through string_view because == on two plain char pointers would compare
	// addresses, not letters. Mode "1" asks with 101, the same number as the quest selected below,
	// and the other modes ask with 0.
	QVAPIHelper::callHelperList(0, std::string_view(mode) == "1" ? 101 : 0, 0, std::nullopt, 0, {}, {}, -1);
	// The reply has to be in the pool before helperProfile[0] is read from it below.
	walk.settle();
	SceneController& controller = SceneController::sharedController();
	controller.setSelectBattleMode(mode);
	controller.setSelectQuestID("101");
	controller.setSelectSukettoID(textOf(dataPool().get("helper.helperProfile[0].player_user_id")));
	controller.setNextScene(TargetScenes::formation);
	walk.see("img_sket_base_hi");
	walk.settle();
}

WALK(Formation, DragsSwapsAndSavesOnLeaving)
{
	openEditor(*this);
	seconds(1);
	picture("editor");
	move(*this, 4, 0);
	move(*this, 3, 5);
	// This drop lands on no cell, so card 4 must stay in cell 1, as the saved cells show at the
	// end.
	drag(getCell(*this, 1), {320, 955});
	tap("cbx_leaderchange");
	tap(getCell(*this, 7));
	tap("cbx_heika_change");
	until([&] { return loadingCount::sharedInstance()->getCount() == 0; }, "the soldiers");
	picture("soldiers");

	// A cancelled touch is not a drop: card 1 hangs over cell 4 when the touches end, and it must
	// still be saved in cell 0.
	getStage().press(0, getCell(*this, 0));
	getStage().move(0, getCell(*this, 4) + Point{20, 20});
	frames(3);
	picture("in a drag");
	getStage().cancelTouches();
	seconds(0.3);

	// The first way out meets a refused save and has to leave the player in the editor with his
	// changes. The second one, by another button, saves them and goes on.
	refuseNext("setDeck");
	tap("btn_back");
	closeDialogs();
	seePage(FooterPageID::formation);
	tap("btn_mypage");
	seePage(FooterPageID::home);
	// Making card 5 the leader swaps it with card 1 in the list, and each keeps its cell. The
	// cells went from [4,3,5,1,7] to [0,5,3,1,7] by the drags and to [7,5,3,1,0] by the change of
	// leader. The 25 characters take in the second deck too, which must be untouched.
	EXPECT_EQ(getPlayer("pc.deck").substr(0, 25), "[[5,2,3,4,1],[6,7,8,9,10]");
	EXPECT_EQ(getPlayer("pc.deck_pos").substr(0, 12), "[[7,5,3,1,0]");
}

WALK(Formation, SavesWhenTheWindowIsClosed)
{
	openEditor(*this);
	EXPECT_TRUE(getStage().onClose()) << "nothing to save";
	move(*this, 4, 0);
	// With a change pending, onClose() answers false to hold the window open and starts the save,
	// which the next line waits for.
	EXPECT_FALSE(getStage().onClose());
	until([&] { return getPlayer("pc.deck_pos").starts_with("[[0,3,5,1,7]"); }, "the saved deck");

	restart();
	open(*this, "btn_formation", FooterPageID::formation);
	tap("btn_deckchange");
	// Decks count from 0, so this is the third one. Its three cards stand in the cells 4, 1 and 7.
	tap("btn_deck_plate_1", 2);
	tap("btn_range");
	seconds(0.3);
	drag({320, 360}, {160, 460}); // from 4 to 0
	EXPECT_FALSE(getStage().onClose());
	until([&] { return getPlayer("pc.current_deck") == "2"; }, "the chosen deck");
	// The leading "],[" keeps the search from matching the first deck. Only the 4 of [4,1,7] has
	// become 0.
	EXPECT_TRUE(getPlayer("pc.deck_pos").find("],[0,1,7,") != std::string::npos) << getPlayer("pc.deck_pos");

	restart();
	open(*this, "btn_formation", FooterPageID::formation);
	move(*this, 7, 6);
	refuseNext("setDeck");
	EXPECT_FALSE(getStage().onClose());
	closeDialogs();
	// A refused save may hold the window only once, or a player whose saves keep failing could
	// never close the game.
	EXPECT_TRUE(getStage().onClose()) << "it has been refused once";
	// The refused move is still on the screen, so the card is picked up from cell 6, not 7.
	move(*this, 6, 8);
	const Point back = placeOf("btn_back");
	// The touch goes straight to the stage, so that the window is closed while the save begun by
	// the button is still running.
	getStage().press(0, back);
	getStage().release(0, back);
	EXPECT_FALSE(getStage().onClose()) << "it is on its way";
	until([&] { return getPlayer("pc.deck_pos").find("],[0,1,8,") != std::string::npos; }, "the last deck");
}

WALK(Formation, PicksRemovesAndRefusesASixth)
{
	openEditor(*this);
	// Cell 0 is free but the deck already has five, so the tap brings the message instead of the
	// picker.
	tap(getCell(*this, 0));
	seeText("武将の配置は最大5武将までです。");
	closeDialogs();

	tap(getCell(*this, 4));
	seeText("部隊長武将選択");
	waitForList(*this);
	picture("picker");
	tapTile(*this, 2);
	seeText("部隊長武将選択"); // he is in the deck already
	tapTile(*this, 6);
	tap(getCell(*this, 3));
	// Tile 0 takes the card out of the deck. The number then shown is that of the free places: 5 -
	// 4 = 1.
	tapTile(*this, 0);
	EXPECT_EQ(textOf("txt_number_2"), "1");
	tap(getCell(*this, 8));
	// A free cell has nobody to take out, so the picker doesn't offer it.
	EXPECT_FALSE(shows("btn_release"));
	tapTile(*this, 12);

	// Leaving from a card's details in the picker saves too, and takes the details along.
	tap(getCell(*this, 8));
	hold(findTile(*this, 7), 1.2);
	tap("btn_back");
	tap("btn_back");
	hold(getCell(*this, 4), 1.2);
	tap("btn_powerup");
	seePage(FooterPageID::strengthenWithBase);
	EXPECT_FALSE(find<BusyouInfoLayer>());
	// Card 6 took the place of 1 at the head, 2 was removed and the rest moved up, and 12 came
	// last.
	EXPECT_EQ(getPlayer("pc.deck").substr(0, 13), "[[6,3,4,5,12]");
	tap("btn_back");
	seeText("ベース武将選択");
}

WALK(Formation, SkillsRangesAndRearGuard)
{
	openEditor(*this);
	tap("btn_skill");
	seeText("＜継承可能＞");
	picture("skills");
	tap("btn_skill_close");

	tap("btn_range");
	until([&] { return loadingCount::sharedInstance()->getCount() == 0; }, "the soldiers");
	seconds(0.3);
	picture("ranges");
	drag({320, 360}, {160, 460});
	seconds(1.5); // until the frame of his face is bright again
	picture("one range");
	tap("btn_back");
	// The button closed only the view of the ranges. The drag made in that view has moved the
	// first card of the editor's own formation from 4 to 0.
	EXPECT_EQ(see<FormationLayerBase>().getFormation().getArea(0), 0);

	tap("btn_atozonae");
	waitForList(*this);
	picture("rear guard");
	tap("img_base_bushou_0");
	tap("btn_powerup");
	seePage(FooterPageID::strengthenWithBase);
	EXPECT_FALSE(find<BusyouInfoLayer>());
	see("btn_busho_add");
}

WALK(Formation, NamesAndChoosesDecks)
{
	openEditor(*this);
	tap("btn_deckchange");
	picture("decks");
	tap("btn_deck_namechange", 2);
	// An empty name is refused with a message, and the dialog can be used again afterwards.
	type("");
	tap("btn_change");
	seeText("部隊名が未入力です。");
	tap("btn_ok");
	type("城攻め十文字の精鋭隊");
	picture("name");
	tap("btn_change");
	tap("btn_deck_namechange");
	back();
	tapText("城攻め十文字の精鋭隊");
	// This is the number of free places, 5 - 3 = 2. The "2" in pc.current_deck below is the index
	// of the third deck; that they are equal is chance.
	EXPECT_EQ(textOf("txt_number_2"), "2");
	picture("three of five");
	tap("btn_back");
	seePage(FooterPageID::warlordTop);
	EXPECT_EQ(textOf("txt_formation_info"), "2");
	picture("free places");
	EXPECT_EQ(getPlayer("pc.current_deck"), "2");
}

WALK(Formation, APressEndsWithItsDeck)
{
	openEditor(*this);
	tap("btn_deckchange");
	// Within one frame: the deck of three is chosen, and the finger comes down on the fifth of the old one.
	const Point plate = placeOf("btn_deck_plate_1", 2), fifth = getCell(*this, 7), free = getCell(*this, 8);
	getStage().press(0, plate);
	frames();
	getStage().release(0, plate);
	getStage().press(0, fifth);
	frames(3);
	getStage().move(0, free);
	frames();
	getStage().release(0, free);
	settle();
	// Both decks have a card in cell 7. If the press outlived its deck, the drag would carry the
	// new deck's third card to 8 and this would read 4, 1, 8.
	EXPECT_EQ(see<FormationLayerBase>().getFormation().getAreas(), (std::vector{4, 1, 7}));
}

WALK(Formation, DeckChoiceOnlyTellsThePool)
{
	beginAtHome();
	const auto popup = FormationLayerDeckChange::create(getHub(), {}, {});
	getHub().getPopupContainer()->addChild(popup);
	tap("txt_deck_name");
	tapText("騎馬隊");
	picture("choice");
	tap("10_btn_ok_deck_off");
	EXPECT_TRUE(popup->isChangedDeck());
	// The pool has the new index at once, while the player's record keeps the old one.
	EXPECT_EQ(DeckData::getUseDeckIndex(), 1);
	EXPECT_EQ(getPlayer("pc.current_deck"), "0");
}

WALK(Formation, PlacesTheHelperAndStartsAQuest)
{
	openBeforeBattle(*this, "1");
	picture("the helper waits");
	EXPECT_FALSE(shows("btn_battlestart"));
	tap(getCell(*this, 9));
	tap("btn_back");
	tap(getCell(*this, 4));
	waitForList(*this);
	picture("picker");
	tap("btn_back");
	placeHelper(*this);
	EXPECT_FALSE(shows("img_boon")) << "the leader's might counts in the war only";
	picture("ready");

	// A start that fails has saved the deck all the same: the way back to the old one is a change again.
	move(*this, 4, 8);
	refuseNext("startQuest");
	tap("btn_battlestart");
	seeText("できません。");
	closeDialogs();
	settle();
	EXPECT_EQ(getPlayer("pc.deck_pos").substr(0, 3), "[[8");
	move(*this, 8, 4);
	tap("btn_battlestart");
	battles::arrive(*this);
	// The editor must compare with the deck last saved, here the one with 8. Compared with the
	// deck it was opened with, 4 would look unchanged and 8 would stay.
	EXPECT_EQ(getPlayer("pc.deck_pos").substr(0, 3), "[[4");
	// The player's five stand in 4, 3, 5, 1 and 7, so the 0 at the end belongs to the helper. The
	// leading :: is needed because the walk's own textOf hides the free function.
	EXPECT_EQ(::textOf(SceneController::sharedController().getBattleStartParamDic()->get<Array>("deck_pos")->getLast()),
	          "0");
}

WALK(Formation, TooCostlyStaysAtHome)
{
	openBeforeBattle(*this, "1");
	// The limit is lowered in the pool after the editor has opened, so it has to be read when the
	// start is tapped.
	dataPool().getDictionary("pc")->set("deck_cost_max", 10.0);
	placeHelper(*this);
	tap("btn_battlestart");
	seeText("編成コストオーバー");
	closeDialogs();
	frames(2);
	back();
	seePage(FooterPageID::questHelpers);
}

WALK(Formation, AFailedSiegeLeadsToItsPage)
{
	openBeforeBattle(*this, "4");
	placeHelper(*this);
	tap("btn_battlestart"); // no raid was chosen
	// A quest that fails to start leaves the editor open, but a siege goes back to its own page.
	seePage(FooterPageID::castleTop);
}

WALK(Formation, TheFallenOfTheEndlessLeagueStay)
{
	openBeforeBattle(*this, "2");
	ZKNetConnection::commitDataPool(R"({"league_type": 2, "deck_hp_remain": {"2": {"hp_remain": 0}}})");
	// The page is asked for again so that it is built from the figures just committed.
	SceneController::sharedController().setNextScene(TargetScenes::formation);
	see("img_mask1");
	settle();
	// Card 2 in cell 3 has no strength left. It can neither be dragged away nor be swapped out by
	// the leader dropped on it, so index 1, the second card, is still in 3.
	move(*this, 3, 0);
	move(*this, 4, 3);
	const Formation& formation = see<FormationLayerBase>().getFormation();
	EXPECT_EQ(formation.getArea(1), 3);
	placeHelper(*this);
	picture("one has fallen");
	tap(getCell(*this, 5));
	seeText("この戦いでは武将を入れ替えられません。");
	closeDialogs();
	EXPECT_FALSE(shows("btn_deckchange"));

	refuseNext("battleExec");
	tap("btn_battlestart");
	seeText("できません。");
	closeDialogs();
	seePage(FooterPageID::guildWarTop);
}

WALK(Formation, NoPopupStaysOverTheNextPage)
{
	openEditor(*this);
	const Point deckList = placeOf("btn_deckchange");
	getStage().press(0, deckList);
	getHub().setPage(FooterPageID::questTop); // as the editor does a frame after a tap on the footer
	// The finger lifts when the change of page is already under way, and that late tap must not
	// open the list of decks over the next page.
	getStage().release(0, deckList);
	seePage(FooterPageID::questTop);
	EXPECT_FALSE(showsText("部隊一覧"));

	open(*this, "btn_formation", FooterPageID::formation);
	tap("btn_range");
	see("pnl_faces");
	openPage(FooterPageID::questTop);
	EXPECT_FALSE(shows("pnl_faces"));
}
