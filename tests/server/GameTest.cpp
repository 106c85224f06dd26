// The shipped world, played over HTTP as the client plays it. Needs the built content beside this program.
#include "server/LocalServer.h"

#include "tests/server/Client.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <regex>

using namespace server;

namespace {

// All tests share one server, and what they change stays there. Two of them sell card 25 of the
// sample player, so each transfer has to yield a player of his own.
class GameTest : public testing::Test {
protected:
	static std::string findContent()
	{
		// Found from the running program, so the working directory doesn't matter here.
		return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
	}

	static void SetUpTestSuite()
	{
		server = std::make_unique<LocalServer>();
		ASSERT_TRUE(engine::files::exists(findContent() + "/served/jsondata/init_datapool.json"))
		    << "build the target 'content' first";
		ASSERT_TRUE(server->start({.content = findContent()}));
	}
	static void TearDownTestSuite() { server.reset(); }

	/// A new player, or the sample player who has been here for long.
	Client enter(bool isSeasoned)
	{
		// Static, so that the keys differ across all tests and no test creates a player whom
		// another already has.
		static int number = 0;
		Client client(server->getAddress());
		std::string key = "key" + std::to_string(++number);
		// The transfer answers with the key of the player it hands over, and that replaces the one
		// made up here.
		if (isSeasoned)
			key = getText(client.ask("login/transfer", "code=12345678&password=velmora"), "key1");
		else
			client.ask("login/createUser", "key1=" + key + "&name=Test&invite_code=");
		// Comes last because it needs the final key. The client keeps the cookie of the reply and
		// sends it with what follows.
		client.ask("login/createSession", "uuid=" + key);
		return client;
	}

	static inline std::unique_ptr<LocalServer> server;
	engine::LogCatcher log;
};

TEST_F(GameTest, HasAnAnswerForEveryRequestOfTheClient)
{
	const std::regex pattern(R"re("([A-Za-z]+/[A-Za-z]+/?)")re");
	std::set<std::string> paths;
	// These paths are relative to the working directory. A file that can't be read counts as
	// empty, which the number of paths found would then betray.
	for (const char* file : {"net/QVAPIHelper.h", "net/QVAPIHelper.cpp"}) {
		const std::string source = engine::files::read(file).value_or("");
		for (std::sregex_iterator match(source.begin(), source.end(), pattern); match != std::sregex_iterator();
		     ++match)
			paths.insert((*match)[1]);
	}
	EXPECT_GT(paths.size(), 150u);
	for (const bool isSeasoned : {false, true}) {
		Client client = enter(isSeasoned);
		for (const std::string& path : paths) {
			// A login may bring another cookie, and the client would go on in that session.
			if (path.starts_with("login/"))
				continue;
			const Json reply = client.call(path);
			ASSERT_TRUE(reply.is_object()) << path;
			// The requests carry no parameters, so a refusal is a fair answer. Higher codes such
			// as 3011 or 9000 are not, since they make the client offer a repair or a restart.
			EXPECT_LE(getInt(reply, "error_code"), 604) << path;
			EXPECT_NE(getText(reply, "error_text"), "まだありません。") << path;
		}
	}
	EXPECT_FALSE(log.has("fails")) << testing::PrintToString(log.getLines());
}

TEST_F(GameTest, LeadsAPlayerFromTheTitleToAWonQuest)
{
	Client client = enter(false);
	EXPECT_EQ(getInt(client.ask("dataPool/all"), "#pc.is_tutorial"), 1);
	client.ask("tutorial/progress", "tutorial_id=604");
	const Json all = client.ask("dataPool/all");
	EXPECT_EQ(getInt(all, "#pc.is_tutorial"), 0);
	const Json login = client.ask("top/login", "device_name=Desk");
	EXPECT_EQ(login["loading"]["base_url"], server->getAddress() + "/pictures");
	EXPECT_FALSE(login["login_bonus"].empty());
	EXPECT_TRUE(login["cost_gacha_dialog"].size() == 1);
	const Json again = client.ask("top/login");
	EXPECT_TRUE(again["login_bonus"].empty()) << "once a day";
	EXPECT_TRUE(again["cost_gacha_dialog"].empty()) << "what was shown is taken back";

	const Json list = client.ask("Quest/getQuestList");
	EXPECT_EQ(list["pc"]["disp_quest_id"], 104) << "the guide has won three with him";
	EXPECT_EQ(getInt(list, "pc.#quest_list.103.score"), 3);
	// Quest 105 has to wait until 104 is won; the last check of this test finds it in the list.
	EXPECT_FALSE(list["pc"]["#quest_list"].contains("105"));
	EXPECT_EQ(getInt(login, "pc.achievement_balloon"), 1) << "three won quests are a mission";
	EXPECT_EQ(getInt(client.ask("Guild/requestJoin", "guild_id=1002"), "is_join_done"), 1);
	const Json guild = client.ask("Guild/index/");
	EXPECT_EQ(getInt(guild, "my_guild_stats.sokko_ranking_history.0.ranking"), 20);
	EXPECT_EQ(guild["my_guild_stats"]["sokko_awards"]["2"], Json({3, 0, 1, 0}));

	const Json helpers = client.ask("Helper/getHelperList/", "deck_id=0&quest_id=104");
	const std::string helper = getText(helpers, "helper.helperProfile.0.player_user_id");
	// Taken before the start, to show afterwards that the quest has cost points.
	const int points = getInt(client.ask("card/checkCardMax"), "pc.ap");

	// Six places, with -1 for an empty one. The four others make four fighters, the last of whom
	// is the helper.
	const std::string places = "&deck_pos[]=4&deck_pos[]=3&deck_pos[]=5&deck_pos[]=-1&deck_pos[]=-1&deck_pos[]=0";
	const Json start =
	    client.ask("Quest/startQuest/", "helper_id=" + helper + "&quest_id=104" + places + "&deck_index=0");
	EXPECT_EQ(start["formation"], Json({4, 3, 5, -1, -1, 0}));
	const Json& battle = start["#battle"];
	EXPECT_EQ(battle["my"].size(), 4u);
	EXPECT_EQ(getText(battle, "my.3.helper_id"), helper);
	int frame = 0;
	for (const Json& entry : battle["wave"]) {
		// The client gets the waves in order of time; two may come at the same moment.
		EXPECT_GE(getInt(entry, "wave_delay"), frame);
		frame = getInt(entry, "wave_delay");
	}
	EXPECT_EQ(getInt(battle["wave"].back(), "end_time"), 1);
	EXPECT_LT(getInt(start, "pc.ap"), points);
	// Each point takes 180 seconds and counting starts at ap_time: a maximum of 20 would be
	// reached 3600 seconds after it.
	EXPECT_EQ(start["ap_full_recover_time"], getInt(start, "pc.ap_time") + 180 * getInt(start, "pc.ap_max"));

	const std::string id = "battle_result_id=" + std::to_string(getInt(battle, "battle_result_id"));
	const Json end = client.ask("Quest/endQuest/", id + "&win_fg=1&star_num=3&location_type=2&battle_frame=0");
	EXPECT_GT(getInt(end, "level_up.after_exp"), getInt(end, "level_up.before_exp"));
	// Uses call() because ask() would report the expected refusal as a failure.
	EXPECT_EQ(client.call("Quest/endQuest/", id + "&win_fg=1")["error_code"], 1) << "a battle ends once";
	EXPECT_EQ(getInt(client.ask("Raid/occerCheckRaidBoss", id), "raidbattle.raidboss_id"), 0);
	EXPECT_TRUE(client.ask("Quest/getQuestList")["pc"]["#quest_list"].contains("105"));
}

TEST_F(GameTest, TakesANameAndAnInvitationOrSaysWhyNot)
{
	// Two characters are enough and one is too few; the long name that is refused has one more
	// than the one that passes. Two wide spaces are no name at all and get a code of their own.
	const std::tuple<const char*, const char*, int> cases[] = {
	    {"あ", "", 3001},    {"あああああああ", "", 0}, {"ああああああああ", "", 3001}, {"　　", "", 3000},
	    {"ああ", "1", 3002}, {"ああ", "20000002", 0},   {"ああ", "20000002", 0}}; // the last one asks again
	for (const auto& [name, code, error] : cases) {
		// The key depends on the code alone, so the last two cases ask for the same player. He
		// must still have two presents afterwards, not four.
		const std::string form = std::string("key1=invited") + code + "&name=" + name + "&invite_code=" + code;
		Client client(server->getAddress());
		EXPECT_EQ(client.call("login/createUser", form)["error_code"], error) << form;
		if (error == 0) {
			EXPECT_EQ(getInt(client.ask("present/getPresentList"), "present.available_num"), *code ? 2 : 0) << form;
		}
	}
}

TEST_F(GameTest, KeepsCardsAndGoodsStraight)
{
	Client client = enter(true);
	// The state before any change, against which the sums below are checked.
	const Json pc = client.ask("dataPool/all")["#pc"];
	auto count = [](const Json& reply) { return getInt(reply, "pc.card_num"); };

	const Json sold = client.ask("Card/delCard/", "card_list[]=25&card_list[]=26");
	EXPECT_EQ(count(sold), getInt(pc, "card_num") - 2);
	EXPECT_EQ(getInt(sold, "pc.coin"), getInt(pc, "coin") + getInt(sold, "pc.sell_card_add_coin"));
	EXPECT_FALSE(sold["pc"]["#cards"].contains("25"));
	// A refusal must leave everything as it was: the last form names card 27 beside one that can't
	// be sold, and the fusion below still needs 27.
	for (const char* form :
	     {"card_list[]=1", "card_list[]=25", "card_list[]=27&card_list[]=27", "card_list[]=27&card_list[]=1"})
		EXPECT_EQ(client.call("Card/delCard/", form)["error_code"], 1) << form << ": in a deck, gone, twice";

	const std::string fusion = "base_index=1&material_list[]=27&material_list[]=28";
	// The plan is a preview and may change nothing: afterwards exactly two cards are gone and its
	// price has been paid once.
	const Json plan = client.ask("Card/mixCardNormalPlan/", fusion);
	const Json mixed = client.ask("Card/mixCardNormal/", fusion);
	EXPECT_EQ(count(mixed), count(sold) - 2) << "27 was still there after the refusal";
	EXPECT_EQ(getInt(mixed, "pc.coin"), getInt(sold, "pc.coin") - getInt(plan, "pc.#mix_result.coin"));
	// The real fusion may turn out better than the plan, but not worse.
	EXPECT_GE(getInt(mixed, "pc.#cards.1.total_exp"), getInt(plan, "pc.#mix_result.plan.total_exp"));
	EXPECT_GT(getInt(mixed, "pc.#cards.1.total_exp"), getInt(pc, "cards.1.total_exp"));

	const Json drawn = client.ask("Gacha/playGacha", "gacha_id=2&gacha_num=1");
	EXPECT_EQ(drawn["pc"]["#gacha_result"]["nosort_cards"].size(), 11u);
	EXPECT_EQ(count(drawn), count(mixed) + 11);
	EXPECT_EQ(getInt(drawn, "pc.real_money_point"), getInt(pc, "real_money_point") - 300);
	// Three draws of ten go through and the fourth is refused with 604, a code different from the
	// 600 for a gacha that doesn't exist.
	for (int i = 0; i < 3; ++i)
		client.ask("Gacha/playGacha", "gacha_id=1&gacha_num=10");
	EXPECT_EQ(client.call("Gacha/playGacha", "gacha_id=1&gacha_num=10")["error_code"], 604);
	EXPECT_EQ(client.call("Gacha/playGacha", "gacha_id=999")["error_code"], 600);

	const Json presents = client.ask("Present/getPresentList/");
	const std::string first = presents["present"]["#present_list"].begin().key();
	const Json taken = client.ask("Present/getPresent/", "present_id=" + first);
	EXPECT_EQ(getInt(taken, "present.available_num"), getInt(presents, "present.available_num") - 1);
	EXPECT_EQ(client.call("Present/getPresent/", "present_id=" + first)["error_code"], 1);
}

TEST_F(GameTest, CountsSoldWarlordsAsCollected)
{
	Client client = enter(true);
	std::string sold;
	// Sells the 35 cards from 20 to 54. Fewer than 30 remain, so a progress of 30/30 can't come
	// from counting the cards still held.
	for (int card = 20; card < 55; ++card)
		sold += "&card_list[]=" + std::to_string(card);
	EXPECT_LT(getInt(client.ask("Card/delCard/", sold), "pc.card_num"), 30);
	const Json missions = client.ask("achievement/index");
	EXPECT_EQ(getText(missions, "achievement.1.list_data.2.progress_text"), "30/30");
}

TEST_F(GameTest, FightsBesideTheGuild)
{
	Client client = enter(true);
	client.ask("top/login");
	const Json war = client.ask("Union/battle/");
	EXPECT_EQ(getInt(war, "league_initiation_flg"), 1);
	EXPECT_EQ(getText(war, "union_battle.ally.name"), "千本桜");
	EXPECT_EQ(getInt(client.ask("Union/battle/"), "league_initiation_flg"), 0) << "once";
	client.ask("Union/battleConfirm/", "deck_index=1");
	const Json attack = client.ask("Union/battleExec/", "deck_index=1&attack_type=0");
	const std::string id = "battle_result_id=" + std::to_string(getInt(attack, "#battle.battle_result_id"));
	// The two numbers differ on purpose: the guild's points must rise by 700, not by the 500 of
	// the player.
	client.ask("Union/battleResult/", "contribution_point=500&guild_contribution_point=700&" + id + "&win_fg=1");
	EXPECT_EQ(getInt(client.ask("Union/battle/"), "union_battle.ally.point"),
	          getInt(war, "union_battle.ally.point") + 700);
	EXPECT_EQ(getText(client.ask("Union/log/"), "union_battle.union_log.0.4"), "信太郎");

	const Json helpers = client.ask("Helper/getHelperList/", "deck_id=0")["helper"]["helperProfile"];
	ASSERT_FALSE(helpers.empty());
	for (const Json& helper : helpers) {
		// Members of guild 1001 count as 2 before anything else, then the one comrade as 1, and
		// all others as 0.
		const bool isMember = getText(helper, "guild_id") == "1001", isComrade = helper["player_user_id"] == "20000011";
		EXPECT_EQ(getInt(helper, "social_status"), isMember ? 2 : isComrade ? 1 : 0) << helper["player_name"];
	}

	const Json siege = client.ask("Raid/createRaidIndex");
	const std::string castle = getText(siege, "raid.pc_raid_list.0.id");
	// The same number has to appear in the list and in the battle, and the damage has to come off
	// it exactly, so all three requests must look at one castle.
	const int before = getInt(siege, "raid.pc_raid_list.0.hp");
	const Json raid = client.ask("Raid/startRaidBoss", "raidbattle_id=" + castle + "&deck_index=0");
	EXPECT_EQ(getInt(raid, "#battle.raidboss_unit.nowhp"), before);
	const std::string fight = "battle_result_id=" + std::to_string(getInt(raid, "#battle.battle_result_id"));
	EXPECT_EQ(getInt(client.ask("Raid/endRaidBoss", fight + "&damage=1000"), "raid.#raid_detail.hp"), before - 1000);
}

TEST_F(GameTest, RefusesWhatASiegeOrAVoteDoesNotAllow)
{
	Client client = enter(true);
	const Json siege = client.ask("Raid/createRaidIndex")["raid"];
	const std::string own = getText(siege, "pc_raid_list.0.id"), other = getText(siege, "guild_raid_list.0.id"),
	                  thanks = "raid_log_id=" + getText(siege, "raid_history_list.0.id");
	// This and the thanks must succeed once, so that range 0 and the second thanks in the list
	// below are refused for what has already happened.
	client.ask("raid/setDisclosureRange", "raid_battle_id=" + own + "&range=1");
	client.ask("raid/thankBattleMember", thanks);
	const Json battle = client.ask("Raid/startRaidBoss", "raidbattle_id=" + other + "&deck_index=0");
	const std::string fight = "battle_result_id=" + std::to_string(getInt(battle, "#battle.battle_result_id"));
	// Negative damage is accepted but may not heal the castle. It also ends the battle, which is
	// why the same id is refused below.
	const Json castle = client.ask("Raid/endRaidBoss", fight + "&damage=-5")["raid"]["#raid_detail"];
	EXPECT_EQ(castle["hp"], siege["guild_raid_list"][0]["hp"]);
	EXPECT_EQ(castle["first_attack_flag"], 0) << "or he would be asked to disclose another's castle";

	// Each entry breaks one rule: a battle already ended, an unknown siege, a range taken back or
	// too high, another's castle, thanks given twice, and votes with a bad number or for card 106.
	const std::pair<const char*, std::string> refused[] = {
	    {"Raid/endRaidBoss", fight + "&damage=1000"},
	    {"raid/joinRaid", "raidbattle_id=999"},
	    {"raid/setDisclosureRange", "raid_battle_id=" + own + "&range=0"},
	    {"raid/setDisclosureRange", "raid_battle_id=" + own + "&range=3"},
	    {"raid/setDisclosureRange", "raid_battle_id=" + other + "&range=2"},
	    {"raid/thankBattleMember", thanks},
	    {"Election/vote", "card_id=101&num=11"},
	    {"Election/vote", "card_id=101&num=-1"},
	    {"Election/vote", "card_id=106&num=1"}};
	for (const auto& [path, form] : refused)
		EXPECT_EQ(client.call(path, form)["error_code"], 1) << path << '?' << form;
}

TEST_F(GameTest, TellsTheSameRanksEverywhere)
{
	Client client = enter(true);
	const Json guilds = client.ask("Union/rankingGuild/", "group=self&class=all"), war = client.ask("Union/battle/");
	EXPECT_EQ(war["union_battle"]["ally"]["rank"], guilds["my_ranking"][2]);
	EXPECT_EQ(war["guild"]["ranking"], guilds["my_ranking"][2]);

	const Json besiegers = client.ask("Ranking/getPlayerRaidRanking", "position=top")["player_raid_rankings"];
	ASSERT_EQ(besiegers.size(), 100u);
	// The seventh entry of a list sorted by rank, so the profile must say 7.
	const Json profile = client.ask("friend/getFriendProfile/", "friend_user_id=" + besiegers[6][1].get<std::string>());
	EXPECT_EQ(getInt(profile, "stats.#player.raid_ranking"), 7);
}

TEST_F(GameTest, LetsTheGuildTalk)
{
	Client client = enter(true);
	// The token is JSON inside a text, so it has to be parsed a second time.
	const Json token = Json::parse(getText(client.ask("dataPool/all"), "#pc.chatapi_token_json"));
	const std::vector<std::string> headers{"X-HTTP-USER-TOKEN: " + getText(token, "userToken")};
	const std::string base = getText(token, "userEndPointUrl");
	const Json room = Json::parse(fetch(base + "/user?getChatEntry=1", headers)->body)["chatEntry"][0];
	const std::string messages = base + "/chat/message/" + getText(room, "chatId");
	auto read = [&](const std::string& query) {
		// Messages come deflated, unlike the list of rooms. An answer that can't be inflated
		// becomes empty text, which Json::parse refuses with an exception.
		return Json::parse(engine::inflate(fetch(messages + query, headers)->body).value_or(""))["entry"];
	};
	// Although the order asked for is descending, the newest message stands last.
	const Json before = read("?sortBy=messageNumber&sortOrder=desc&count=30");
	// With more than two messages, the later count of two shows that reading began at the newest
	// one, itself included, and not at the oldest.
	ASSERT_GT(before.size(), 2u);
	fetch(messages + "/0", headers, R"({"messageData": "a < b & c", "userIpAddress": ""})");
	const Json after = read("?sortOrder=asc&startMessageNumber=" + getText(before.back(), "messageNumber"));
	EXPECT_EQ(after.size(), 2u);
	EXPECT_EQ(getText(after.back(), "messageData"), "a &lt; b &amp; c");
	EXPECT_EQ(getText(after.back(), "tagName"), getText(token, "tagName"));
	EXPECT_EQ(fetch(messages)->status, 401);

	const auto repeat = [](int count) { return engine::replaceAll(std::string(std::size_t(count), '.'), ".", "あ"); };
	// The single byte in front shifts the letters of three bytes each: 1 + 199 * 3 = 598 bytes
	// stay, and a plain cut at 600 bytes would split the next letter.
	fetch(messages + "/0", headers, Json{{"messageData", "a" + repeat(300)}}.dump());
	EXPECT_EQ(getText(read("?count=30").back(), "messageData"), "a" + repeat(199)) << "cut between two characters";
}

} // namespace
