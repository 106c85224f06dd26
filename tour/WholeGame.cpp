/*
 * Plays one player's whole career by taps. Growing up brings a new player past two experience
 * marks, each with its lesson, and a round then strings together steps that start from the home
 * page and lead back to it. The checks compare a value of the player's record from before a step
 * with the same value after it, so it is read before the first tap.
 */
#include "tour/WholeGame.h"

#include "Classes/WithFooterScene/Busyou/Gousei/MixLayerBase.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/battle/Result/BattleResult.h"
#include "Classes/battle/Result/CastleOccerEffect.h"
#include "Classes/battle/Result/PlayerLevelUpEffect.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Clock.h"
#include "net/QVDataPool.h"
#include "tour/Battles.h"
#include "tour/DrawSteps.h"
#include "tour/QuestSteps.h"
#include "tour/SocialSteps.h"
#include "tour/TutorialSteps.h"
#include "tour/WarlordSteps.h"

namespace {

constexpr Point bareGround{20, 20}, middle{320, 480}, homeTab{55, 50};

/// What differs from round to round. A new player has room for two more decks.
struct Round {
	const char *quest, *guildNumber, *guildName, *greeting, *deckName = nullptr;
};
// The rows follow the round numbers, and that number is also the deck that is filled: round 1
// names deck 1, round 2 deck 2. Rows without a deck name leave it null, which skips that step.
constexpr Round rounds[] = {{"盗賊の砦", "7002", "鷹の巣", "はじめまして！", "二番隊"},
                            {"城下の偵察", "7003", "茶屋の二階", "お世話になります。", "三番隊"},
                            {"大手門の攻防", "7005", "雪見会", "よろしくお願いします。"},
                            {"小城の主", "7006", "朝駆け衆", "おはようございます！"}};

int getNumber(Walk& walk, const std::string& path)
{
	return parseInt(walk.getPlayer(path));
}

void goHome(Walk& walk)
{
	walk.tap("btn_mypage");
	walk.seePage(FooterPageID::home);
	walk.closeDialogs();
}

/// From the list of helpers to the result.
void fight(Walk& walk, void (&decide)(Walk&) = battles::fightToTheEnd)
{
	walk.seePage(FooterPageID::questHelpers);
	walk.tap("btn_select");
	warlords::placeHelper(walk);
	walk.tap("btn_battlestart");
	decide(walk);
	battles::goToResult(walk);
}

/// One of the things that a result screen may ask for.
void answerResult(Walk& walk)
{
	// One answer for each call, and the first that fits. The guild's button is tried before the
	// popups, since the next branch would close a dialog without choosing.
	if (walk.shows("btn_guild")) // who may see the castle
		walk.tap("btn_guild");
	else if (DialogLayer::isShowedPopup() || walk.shows("btn_no"))
		walk.closeDialogs();
	else if (walk.find<BusyouInfoLayer>())
		walk.tap("btn_back");
	else if (walk.find<CastleOccerEffect>() && walk.shows("btn_close_2"))
		walk.tap("btn_close_2");
	else if (walk.shows("btn_mypage") && walk.see<BattleResult>().isBaseButtonUsable())
		walk.tap("btn_mypage");
	else
		walk.tap(bareGround);
}

void leaveResult(Walk& walk)
{
	// The limit keeps a result that won't go away from holding the walk forever; the check for the
	// home page then tells of it.
	static constexpr int mostAnswers = 100;
	for (int i = 0; i < mostAnswers && walk.find<BattleResult>(); ++i)
		answerResult(walk);
	walk.seePage(FooterPageID::home);
	walk.closeDialogs();
}

void setOut(Walk& walk, std::string_view quest)
{
	openQuests(walk);
	chooseRow(walk, quest);
	fight(walk, battles::win); // the next one has to open
}

/// The next quest brings the level with which a feature opens; its tab then leads through a lesson to its page.
void learn(Walk& walk, std::string_view quest, int experience, std::string_view tab, int page)
{
	// One point short of the mark: 1848 sets 1847, so the quest's own experience carries the
	// player over it and the level rises in the battle's result.
	walk.changePlayer("pc.exp", std::to_string(experience - 1)); // in place of some days of quests
	walk.restart();
	setOut(walk, quest);
	// Stops while the effect is still on the screen, because leaving the result would tap it away
	// before the picture.
	tutorial::followUntil(walk, [&] { return walk.find<PlayerLevelUpEffect>() != nullptr; });
	walk.seconds(2);
	walk.picture("a new level");
	leaveResult(walk);
	walk.tap(tab);
	for (const char* const button : {"btn_goto_2", "btn_goto_3", "btn_go_sokko"})
		walk.tap(button);
	walk.seePage(page);
	walk.until(
	    [&] {
		    // The tap is part of the test and is repeated with it, so one that the show swallows
		    // does no harm.
		    walk.tap(homeTab); // through the show that opens the season
		    return walk.getPageID() == FooterPageID::home;
	    },
	    "the home page", 4);
	walk.closeDialogs();
}

void takePresents(Walk& walk)
{
	walk.tap("btn_present_box");
	walk.seePage(FooterPageID::presentBox);
	walk.picture("presents");
	walk.tap("btn_receive_all");
	walk.seeText("受け取り完了");
	walk.closeDialogs();
	// The list behind the dialog has to be empty now, which shows that everything was taken at
	// once.
	walk.seeText("受け取れる報酬はありません");
	goHome(walk);
}

/// Answers the index of the new card.
int draw(Walk& walk)
{
	const int cards = getNumber(walk, "pc.card_num");
	draws::openMenu(walk);
	walk.tap("btn_gacha1");
	walk.tap("btn_yes");
	draws::watchShow(walk);
	walk.seePage(FooterPageID::gachaResult);
	if (walk.shows("btn_no_write"))
		walk.tap("btn_no_write");
	walk.picture("drawn");
	EXPECT_EQ(getNumber(walk, "pc.card_num"), cards + 1);
	goHome(walk);

	// The newest card is the one with the highest index. The keys are text, in which "9" comes
	// after "10", so they are compared as numbers.
	int newest = 0;
	for (const Dictionary::Entry& card : *as<Dictionary>(dataPool().get("pc.cards")))
		newest = std::max(newest, parseInt(card.key));
	return newest;
}

void strengthen(Walk& walk, int base, int material)
{
	const std::string level = format("pc.cards.%d.lvl", base);
	const int before = getNumber(walk, level);
	warlords::open(walk, "btn_reinforcement", FooterPageID::strengthen);
	warlords::tapTile(walk, base);
	walk.tap("btn_sozai1");
	warlords::tapTile(walk, material);
	walk.tap("btn_ok");
	walk.tap("btn_kyouka_start");
	while (walk.shows("btn_yes")) // a rare material is asked about twice
		walk.tap("btn_yes");
	walk.tap("btn_kyouka ");
	walk.see("img_pnl_info");
	// Each test taps once more and then looks whether the fusion's layer is gone, however many
	// touches it takes.
	walk.until(
	    [&] {
		    walk.tap(middle);
		    return !walk.find<MixLayerBase>();
	    },
	    "the end of the fusion", 1);
	walk.picture("strengthened");
	EXPECT_GT(getNumber(walk, level), before);
	// The material is used up, so its path leads to nothing and reads as "null".
	EXPECT_EQ(walk.getPlayer(format("pc.cards.%d", material)), "null");
	goHome(walk);
}

/// Names one of the decks that hold only a leader, and fills it with the tutorial's warlords.
void buildDeck(Walk& walk, int deck, std::string_view name)
{
	warlords::open(walk, "btn_formation", FooterPageID::formation);
	walk.tap("btn_deckchange");
	walk.tap("btn_deck_namechange", deck);
	walk.type(name);
	walk.tap("btn_change");
	// Choosing the deck by its new name also proves that the name was taken.
	walk.tapText(name);
	// Pairs of cell and card. The leader, card 1, stays where it is, and the record lists the
	// others in the order of their cells: 6, 5, 4, 2.
	for (const auto& [cell, card] : {std::pair{1, 6}, {3, 5}, {5, 4}, {7, 2}}) {
		walk.tap(warlords::getCell(walk, cell));
		warlords::tapTile(walk, card);
	}
	walk.picture("a new deck");
	goHome(walk);
	EXPECT_EQ(getNumber(walk, "pc.current_deck"), deck);
	EXPECT_EQ(walk.getPlayer(format("pc.deck.%d", deck)), "[1,6,5,4,2]");
}

void changeGuild(Walk& walk, const Round& round)
{
	openFromMenu(walk, "btn_guildsearch", FooterPageID::guildSearch);
	typeInto(walk, "img_input_pnl2", round.guildNumber);
	walk.tap("btn_search_id");
	walk.tap("btn_select");
	walk.tap("btn_request");
	// The search goes by the number and the message holds the name, so both in a round must belong
	// to the same guild.
	confirm(walk, format("%sに加入しました。", round.guildName));
	walk.seePage(FooterPageID::guildTop);
	walk.picture("a new guild");
	goHome(walk);
}

void chat(Walk& walk, std::string_view text)
{
	walk.tap("btn_chat");
	say(walk, text);
	clock::setUnixSeconds({});
	walk.seeText(text);
	walk.picture("chat");
	walk.closeDialogs(); // a beginner's first word brings a gift
}

void attackInWar(Walk& walk)
{
	const int battles = getNumber(walk, "pc.match_battle_count");
	walk.tap("btn_kassen");
	walk.seePage(FooterPageID::guildWarTop);
	walk.closeDialogs();
	walk.tap("btn_sortie");
	walk.seePage(FooterPageID::guildWarOpponent);
	walk.tap("btn_attack_normal");
	// Fought without forcing a win: the count of battles has to grow by one after a defeat too.
	fight(walk);
	leaveResult(walk);
	EXPECT_EQ(getNumber(walk, "pc.match_battle_count"), battles + 1);
}

void attackCastle(Walk& walk)
{
	// Compared as one text, since it only matters that the attack left a trace.
	const std::string castles = walk.getPlayer("notes.castles");
	walk.tap("btn_etc");
	walk.seePage(FooterPageID::castleTop);
	walk.closeDialogs();
	walk.tap("btn_join");
	walk.seePage(FooterPageID::castleEnemy);
	walk.tap("btn_sortie");
	fight(walk);
	leaveResult(walk);
	EXPECT_NE(walk.getPlayer("notes.castles"), castles);
}

void exchangeMedals(Walk& walk)
{
	const int medals = getNumber(walk, "pc.item.2");
	openFromMenu(walk, "btn_exchange", FooterPageID::medalExchange);
	// Needs enough of item 2 for the second offer; growing up sets it to 100 once, not for each
	// round.
	walk.tap("btn_select", 1);
	confirm(walk, "と交換しました");
	walk.picture("exchanged");
	EXPECT_LT(getNumber(walk, "pc.item.2"), medals);
	goHome(walk);
}

} // namespace

void wholeGame::growUp(Walk& walk)
{
	walk.keepServerOnDisk();
	playTutorial(walk);
	// The lessons go by rising experience, 1847 first and 3471 after it.
	learn(walk, "橋を守れ", 1848, "btn_etc", FooterPageID::castleTop);
	learn(walk, "燃える水車小屋", 3472, "btn_kassen", FooterPageID::guildWarTop);

	// What those days would have brought.
	walk.changePlayer("pc.real_money_point", "100");
	walk.changePlayer("pc.item.2", "100");
	walk.restart();
}

void wholeGame::playRound(Walk& walk, int number)
{
	static constexpr int leader = 1;
	// The number becomes an index from 0 to 3 unchecked, so it has to be 1 to 4.
	const Round& round = rounds[number - 1];
	setOut(walk, round.quest);
	leaveResult(walk);
	// The draw runs first, as its answer is an argument here. The card just drawn is fused into
	// the leader and is gone afterwards.
	strengthen(walk, leader, draw(walk));
	if (round.deckName)
		buildDeck(walk, number, round.deckName);
	changeGuild(walk, round);
	// Comes after the change of guild, so that the greeting is said in the new one.
	chat(walk, round.greeting);
	attackInWar(walk);
	attackCastle(walk);
	takePresents(walk);
	exchangeMedals(walk);
}
