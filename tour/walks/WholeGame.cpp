// One long play, from the first start through every feature; the game and its server then start anew.
#include "tour/WholeGame.h"

#include "net/QVDataPool.h"
#include "tour/QuestSteps.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"

WALK(WholeGame, IsStillSoAfterARestart)
{
	wholeGame::growUp(*this);
	wholeGame::playRound(*this, 1);

	std::map<std::string, std::string> deeds;
	for (const char* const path : {"pc.level", "pc.exp", "pc.coin", "pc.real_money_point", "pc.item", "pc.cards",
	                               "pc.deck", "pc.deck_name", "pc.guild_id", "pc.match_battle_count", "notes.castles"})
		deeds[path] = getPlayer(path);
	restart();
	picture("home again");
	for (const auto& [path, before] : deeds) {
		EXPECT_NE(before, "null") << path;
		EXPECT_EQ(getPlayer(path), before) << path;
	}
	for (const char* const path : {"pc.level", "pc.coin", "pc.real_money_point", "pc.card_num", "pc.cards.1.lvl"})
		EXPECT_EQ(dataPool().getInt(path), parseInt(getPlayer(path))) << path;

	seeText("鷹の巣");
	tap("btn_chat");
	seeText("はじめまして！");
	closeDialogs();
	warlords::open(*this, "btn_formation", FooterPageID::formation);
	seeText("二番隊");
	openQuests(*this);
	seeText("城下の偵察");
}
