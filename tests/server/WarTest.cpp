// The guild war, battles and the people of the shipped world.
#include "tests/server/SeasonedPlayerTest.h"

#include "engine/base/Strings.h"

using namespace server;
using engine::format;

namespace {

// Checks the guild war, battles and the dealings of guilds and people at one set time. Each test
// starts from the seasoned player, whom the base's constructor has logged in, writes to him or to
// the world, sends requests as the client does and compares the replies with what is stored.
// attack() and end() carry a battle of the war from the choice of the opponent to the result, tied
// together by the battle's id. The setPlayer used here is the base's, which takes Json, so a
// string is passed without quotes of its own.
class WarTest : public SeasonedPlayerTest {
protected:
	/// Wednesday, 2027-03-10, at noon: by then all guilds have fought.
	WarTest() : SeasonedPlayerTest(1804647600) {}

	void setWorld(const std::string& path, const Json& value) { server_.changeWorld(path, value.dump()); }

	/// Goes to battle, and answers it.
	Json attack()
	{
		setPlayer("pc.bp", 50);
		ask("union/battleConfirm");
		return ask("union/battleExec", "attack_type=0")["#battle"];
	}
	// What is passed as more is appended to the form unchanged, so it has to begin with an
	// ampersand.
	void end(const Json& battle, int outcome, const std::string& more = "")
	{
		ask("union/battleResult", format("battle_result_id=%d&win_fg=%d&contribution_point=500&"
		                                 "guild_contribution_point=700",
		                                 getInt(battle, "battle_result_id"), outcome) +
		                              more);
	}
};

} // namespace

TEST_F(WarTest, BooksEachOutcome)
{
	struct Case {
		int outcome, wins, medals, streak, points;
	};
	setPlayer("notes.war", {{"points", 1400}, {"vanguard", {{"6", 1}}}}); // as the server once wrote it
	const Json before = getPlayer("pc"), notes = getPlayer("notes");
	// [3] of the row is the guild's points, which must grow by as much as the score on the war's
	// page.
	const auto getTotal = [&] { return ask("union/rankingGuild", "group=all&class=all")["my_ranking"][3].get<int>(); };
	// Each round puts pc and notes back, so the cases don't add up. From a streak of 2 a victory
	// makes 3 and the other outcomes 0; outcome 2 counts as a battle but brings no medals or
	// points.
	for (const Case& each : {Case{0, 0, 3, 0, 700}, Case{1, 1, 10, 3, 700}, Case{2, 0, 0, 0, 0}}) {
		setPlayer("pc", before);
		setPlayer("notes", notes);
		setPlayer("pc.union_win_streak", 2);
		const int points = getInt(ask("union/battle"), "union_battle.ally.point"), total = getTotal();
		end(attack(), each.outcome);
		const Json pc = getPlayer("pc"), war = ask("union/battle")["union_battle"];
		SCOPED_TRACE(each.outcome);
		EXPECT_EQ(getInt(pc, "match_wins"), getInt(before, "match_wins") + each.wins);
		EXPECT_EQ(getInt(pc, "match_battle_count"), getInt(before, "match_battle_count") + 1);
		EXPECT_EQ(getInt(pc, "item.2"), getInt(before, "item.2") + each.medals);
		EXPECT_EQ(getInt(pc, "union_win_streak"), each.streak);
		EXPECT_EQ(getInt(war, "ally.point"), points + each.points);
		EXPECT_EQ(getTotal(), total + each.points);
		EXPECT_EQ(getText(war, "union_log.0.2"), std::to_string(each.outcome));
	}
}

TEST_F(WarTest, PaysWhatItCallsReceived)
{
	const int wins = getInt(getPlayer("pc"), "match_wins") + 1,
	          joins = getInt(getPlayer("pc"), "match_battle_count") + 1;
	// Each list gets a single reward, at just the number that the next victory reaches: 1 for the
	// day, and one more than the totals so far for the others. So one battle must turn all six
	// from open to obtained, with a present for each.
	const std::pair<const char*, int> lists[] = {{"daily_wins_rewards", 1},       {"pc_wins_rewards", wins},
	                                             {"period_wins_rewards", wins},   {"daily_joins_rewards", 1},
	                                             {"league_joins_rewards", joins}, {"period_joins_rewards", joins}};
	for (const auto& [list, rank] : lists)
		setWorld(std::string("war.rewards.") + list,
		         Json::array({{{"rank", rank}, {"item", {4}}, {"item_num", {1}}, {"item_type", {2}}}}));
	const auto getObtained = [&] {
		int obtained = 0;
		const Json rewards = ask("union/rewards");
		for (const auto& [list, rank] : lists)
			obtained += getInt(rewards, std::string(list) + ".2.0.is_obtained");
		return obtained;
	};
	const std::size_t before = getPlayer("present.present_list").size();
	EXPECT_EQ(getObtained(), 0);
	end(attack(), 1);
	EXPECT_EQ(getObtained(), 6);
	EXPECT_EQ(getPlayer("present.present_list").size(), before + 6);
	const Json top = ask("union/battle");
	for (const char* flag : {"daily", "league", "period", "joins"})
		EXPECT_EQ(getInt(top, format("pc.%s_mission_flag", flag)), 1) << flag;
	EXPECT_EQ(top["guild"]["just_joins_bonus"].size(), 3u);
}

TEST_F(WarTest, LetsEveryGuildMeetAnotherOne)
{
	// Both sides must say the same: the rival's schedule has exactly one entry with this battle's
	// id, in which [6] is the own guild, [3] the rival's points and [4] the own ones.
	const auto check = [&] {
		const Json war = ask("union/battle")["union_battle"];
		const std::string own = getText(war, "ally.id"), rival = getText(war, "rival.id");
		EXPECT_EQ(Json(own), getPlayer("notes.guild"));
		EXPECT_NE(rival, own);
		EXPECT_NE(rival, "");
		int meetings = 0;
		const Json schedule = ask("union/schedule", "guild_id=" + rival)["other_guild"]["schedule"];
		for (const Json& entry : schedule)
			if (entry[5] == war["battle_schedule_id"]) {
				++meetings;
				EXPECT_EQ(entry[6], own);
				EXPECT_EQ(entry[3], war["rival"]["point"]);
				EXPECT_EQ(entry[4], war["ally"]["point"]);
			}
		EXPECT_EQ(meetings, 1) << own << " " << rival;
	};
	for (const char* guild : {"1001", "1002", "1003", "1004", "1005", "1006", "1007", "1102"}) {
		setPlayer("notes.guild", guild);
		check();
	}
	ask("guild/leave");
	check();
}

TEST_F(WarTest, LeavesToAGuildWhatIsItsOwn)
{
	struct Estate {
		int points, log, governed, wins;
	};
	// Tells what belongs to the guild that he is in at the moment. The figure governed adds up the
	// points used on all castles of the map.
	const auto getEstate = [&] {
		const Json war = ask("union/battle"), map = ask("map/index")["map"]["castle_used_point"];
		int governed = 0;
		for (const Json& area : map)
			for (const Json& castle : area)
				governed += castle.get<int>();
		return Estate{getInt(war, "union_battle.ally.point"), int(war["union_battle"]["union_log"].size()), governed,
		              getInt(war, "guild.win")};
	};
	end(attack(), 1);
	ask("map/occupy", "area_id=5&castle_id=1&use_map_point=50");
	const Estate own = getEstate();
	ask("guild/leave");
	const Estate founded = getEstate();
	EXPECT_EQ(founded.points + founded.log + founded.governed + founded.wins, 0);
	EXPECT_EQ(getInt(ask("union/battle"), "guild.point"), 0);
	ask("guild/requestJoin", "guild_id=1002");
	const Estate joined = getEstate();
	EXPECT_GT(joined.points, 0);
	EXPECT_GT(joined.log, 0);
	EXPECT_GT(joined.governed, 0);
	EXPECT_NE(joined.governed, own.governed);
	// He returns by an offer and must find the points, the log and the castles as he left them;
	// wins isn't compared.
	setPlayer("notes.offers", {"1001"});
	ask("guild/submitRequestScout", "guild_id=1001");
	const Estate again = getEstate();
	EXPECT_EQ(again.points, own.points);
	EXPECT_EQ(again.log, own.log);
	EXPECT_EQ(again.governed, own.governed);
}

TEST_F(WarTest, GivesTheMarksThatItPromises)
{
	const auto getMarks = [&] {
		const Json battle = attack();
		end(battle, 0);
		return std::vector{getInt(battle, "is_first_battle"), getInt(battle, "is_overmatch"),
		                   getInt(battle, "is_vanguard")};
	};
	EXPECT_EQ(getMarks(), (std::vector{1, 0, 0}));
	const std::string stage = ask("union/battle")["union_battle"]["union_battle_stage"].dump();
	// Makes him the vanguard of the stage that is running now, which the war's page has just told.
	ask("union/schedule", "vanguard_flag=1&battle_stage=" + stage);
	setPlayer("pc.deck.0", {24, 0, 0, 0, 0}); // far weaker than his rivals
	// The battle before has used up the mark of the first one, so that is 0 now.
	EXPECT_EQ(getMarks(), (std::vector{0, 1, 1}));
}

TEST_F(WarTest, TroopsAreAsStrongAsTheirPowerSays)
{
	const Json own = ask("friend/getFriendProfile", "friend_user_id=" + getPlayer("pc.id").get<std::string>())["other"];
	std::map<int, int> leaders; // their HP by the power of the deck
	ask("union/battleConfirm");
	const int first = getPlayer("notes.war.opponent.power");
	for (int i = 0; i < 10; ++i) {
		// The opponent's power is read between the attack and the result, while he is still the
		// one being fought.
		const Json battle = attack();
		EXPECT_EQ(battle["total_power"], own["deck_total_power"]);
		for (const Json& entry : battle["wave"])
			if (getInt(entry, "enemy_rank") == 2)
				leaders[getPlayer("notes.war.opponent.power")] = getInt(entry, "unit.hp");
		end(battle, 1);
	}
	// The map is ordered by power, so HP sorted along it means that a stronger deck has a leader
	// at least as strong. The strongest must also have over 5/4 of the weakest's HP.
	EXPECT_TRUE(std::ranges::is_sorted(leaders, {}, [](const auto& leader) { return leader.second; }));
	EXPECT_GT(leaders.rbegin()->second, leaders.begin()->second * 5 / 4) << "another opponent is worth his price";
	EXPECT_LT(first, leaders.rbegin()->first * 4 / 5) << "a newcomer doesn't begin with the strongest";
}

TEST_F(WarTest, LeavesTheFallenOfAnEndlessWarAtHome)
{
	setWorld("war.top.league_type", 2);
	// The "1" of inherit is my.0 in the next battle and has fallen; the "2" is my.1 and keeps 5
	// HP. The fallen one must show 0 for both powers too, not only for his HP.
	end(attack(), 1, R"(&inherit={"1": {"hp_remain": 0,"hp": 900},"2": {"hp_remain": 5,"hp": 900}})");
	const Json next = attack();
	const std::pair<const char*, bool> cases[] = {{"my.0", false}, {"my.1", true}};
	for (const auto& [fighter, lives] : cases)
		for (const char* key : {"hp_remain", "card_power", "card_power_mugen"})
			EXPECT_EQ(getInt(next, std::string(fighter) + "." + key) > 0, lives) << fighter << key;
}

TEST_F(WarTest, FortuneBringsMoreOfWhatEnemiesCarry)
{
	// Foretells the items from the reply to startQuest and compares the whole list after endQuest,
	// so whatever is paid too often or not at all shows. At an effect of 300, an enemy who carries
	// 2 gives 2 * 300 / 100 = 6 more, 8 in all. What the victory itself brings gets no extra.
	const auto fight = [&](const std::string& helper) {
		const Json battle = ask("quest/startQuest", "quest_id=101&deck_index=0&helper_id=" + helper)["#battle"];
		const Json before = getPlayer("pc.item");
		Json carried = before;
		for (const Json& entry : battle["wave"])
			if (getInt(entry, "unit.get_item_type") == 2) {
				const int extra = getInt(entry, "unit.get_item_extra_vol"), usual = getInt(entry, "unit.get_item_vol");
				EXPECT_EQ(extra, usual * getInt(battle, "total_extra_effect_value") / 100);
				Json& held = carried[entry["unit"]["get_item_id"].get<std::size_t>()];
				held = held.get<int>() + usual + extra;
			}
		for (const Json& reward : battle["reward"]["items"])
			if (reward["type"] == 2) {
				Json& held = carried[reward["id"].get<std::size_t>()];
				held = held.get<int>() + reward["vol"].get<int>();
			}
		// If nothing were carried, the comparison below would prove nothing.
		EXPECT_NE(carried, before);
		ask("quest/endQuest", "win_fg=1&star_num=3&battle_result_id=" + battle["battle_result_id"].dump());
		EXPECT_EQ(getPlayer("pc.item"), carried);
		return getInt(battle, "total_extra_effect_value");
	};
	const auto bless = [&](int card, int value) {
		setWorld(format("tables.card_data.%d.extra_effect_type", card), 4);
		setWorld(format("tables.card_data.%d.extra_effect_value", card), value);
	};
	bless(getInt(getPlayer("pc"), "cards.1.card_id"), 100);
	bless(202, 200); // the leader of a comrade
	bless(443, 200); // of a stranger
	// His own card's 100 and the comrade's 200 make 300. Of the stranger's 200 only half counts,
	// so 100 + 100 = 200.
	EXPECT_EQ(fight("20000001"), 300);
	EXPECT_EQ(fight("20000019"), 200) << "half, as the formation shows it";
	const Json endless = ask("quest/startQuest", "quest_id=901&helper_id=20000001")["#battle"];
	EXPECT_EQ(endless["total_extra_effect_value"], 0) << "nobody there carries anything";
}

// Reads the built content without a server. A spoil without an id is taken as null, which equals
// no item's id.
TEST(World, GivesNothingForAVictoryThatEnemiesCarryToo)
{
	World world;
	world.open((std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content").string());
	const Json carried = world.getRaw("battle").at("drops").at("items");
	for (const Json& spoil : world.getRaw("spoils").at("loot"))
		EXPECT_EQ(std::ranges::count(carried, spoil.value("id", Json())), 0) << "the result would list it twice";
}

TEST_F(WarTest, ShowsTheBoonsThatCount)
{
	// The order matters, for these are compared with the numbers that the server sends: none is 0
	// and fortune is 4.
	enum { none, might, earth, heaven, fortune };
	const auto countListed = [&] { return ask("card/getExtraEffectiveCards")["gvg_effect_cards"].size(); };
	const std::size_t usual = countListed();
	for (const auto& [form, boon] : {std::pair{"quest_id=101", fortune},
	                                 {"quest_id=901", none},
	                                 {"raidbattle_id=1&raid_type=1", earth},
	                                 {"", might}})
		EXPECT_EQ(ask("helper/getHelperList", form)["extra_effect_type"], boon) << form;
	// The form without an id asks for the guild war, whose boon depends on league_type: with 1 it
	// is heaven.
	setWorld("war.top.league_type", 1);
	EXPECT_EQ(ask("helper/getHelperList")["extra_effect_type"], heaven);
	EXPECT_GT(countListed(), usual);
}

TEST_F(WarTest, EndsABattleAsWhatItWas)
{
	const std::string own = getPlayer("pc.id");
	for (const char* form : {"quest_id=404", "quest_id=999"})
		EXPECT_NE(call("quest/startQuest", form)["error_code"], 0) << form << ": not open yet, or unknown";
	// With himself as the helper only his own five fight, and thanks bring nothing. With somebody
	// else there are six, and two requests for thanks bring 10 points in all.
	for (const std::string& helper : {own, std::string("20000001")}) {
		const int points = getPlayer("pc.friendship_point");
		const Json battle = ask("quest/startQuest", "quest_id=101&helper_id=" + helper)["#battle"];
		EXPECT_EQ(battle["my"].size(), helper == own ? 5u : 6u);
		const std::string result = "win_fg=1&battle_result_id=" + battle["battle_result_id"].dump();
		// The pages of other battles must refuse a quest's result and leave the quest open, for
		// quest/endQuest is still to succeed with it.
		for (const char* other : {"union/battleResult", "raid/endRaidBoss", "raid/retire"})
			EXPECT_NE(call(other, result)["error_code"], 0) << other;
		ask("quest/endQuest", result);
		for (int i = 0; i < 2; ++i)
			ask("quest/thanks");
		EXPECT_EQ(getPlayer("pc.friendship_point"), points + (helper == own ? 0 : 10)) << "once";
	}
}

TEST_F(WarTest, LetsThePlayersOwnSkillsHelp)
{
	// Starts the same quest with the given skills, by id and level, and adds the experience that
	// the server has noted, so that the reply can be compared with it.
	const auto fight = [&](const Json& skills) {
		setPlayer("notes.skills", skills);
		Json battle = ask("quest/startQuest", "quest_id=101&helper_id=20000001")["#battle"];
		battle["booked"] = getPlayer("notes.battle.experience");
		return battle;
	};
	const Json before = fight({{"1", 5}, {"9", 10}}), // one that opens others, and one for the war
	    after = fight({{"2", 10}, {"5", 2}, {"6", 5}});
	// The first set doesn't touch the attack here, so the card's own value shows. The second makes
	// it 110 percent, cut to a whole number: 155 would become 170.
	EXPECT_EQ(before["my"][0]["atk"], getPlayer("pc.cards.1.atk"));
	EXPECT_EQ(getInt(after, "my.0.atk"), getInt(before, "my.0.atk") * 110 / 100);
	EXPECT_EQ(after["my"][5], before["my"][5]) << "the helper's are his own";
	EXPECT_EQ(getInt(after, "active_id_base_value"), getInt(before, "active_id_base_value") + 10);
	EXPECT_GT(getInt(after, "scenario.clear_EXP"), getInt(before, "scenario.clear_EXP"));
	EXPECT_EQ(getInt(after, "scenario.clear_EXP") - getInt(before, "scenario.clear_EXP"),
	          getInt(after, "booked") - getInt(before, "booked"))
	    << "what the result shows is booked";

	// He has points in plenty, so the refusal is due to the skill and not to its price.
	setPlayer("pc.direct_point", 1000);
	EXPECT_NE(call("direct/levelup", "direct_id=17")["error_code"], 0) << "closed";
	ask("direct/levelup", "direct_id=1");
}

TEST_F(WarTest, ACastlesComboStrengthensEverybody)
{
	ask("raid/createRaidIndex");
	const auto getTeam = [&](int percent) {
		setPlayer("notes.castles.1.combo_attack_rate", percent);
		return ask("raid/startRaidBoss", "raidbattle_id=1&helper_id=20000001")["#battle"]["my"];
	};
	const Json alone = getTeam(0), together = getTeam(10);
	ASSERT_FALSE(alone.empty());
	for (std::size_t i = 0; i < alone.size(); ++i)
		EXPECT_EQ(getInt(together[i], "atk"), getInt(alone[i], "atk") * 110 / 100);
}

TEST_F(WarTest, CountsBoughtStonesAmongAll)
{
	// Of the 310 stones 10 weren't bought, and those go first: at a price of 100, only 90 of the
	// 300 are taken and 210 stay.
	setPlayer("pc.real_money_point", 310);
	setPlayer("pc.real_money_point_cost", 300);
	EXPECT_EQ(ask("card/buyCardLimit")["pc"]["real_money_point_cost"], 210);
}

TEST_F(WarTest, EndsASkillAtItsLastLevel)
{
	const auto getChance = [&] {
		return getInt(ask("card/mixCardNormalPlan", "base_index=1&material_list[]=27"),
		              "pc.#mix_result.plan.rate_active_skill_up");
	};
	EXPECT_GT(getChance(), 0);
	const std::string skill = getPlayer("pc.cards.1.active_id.0").dump();
	// With the limit at 4, the level that the card has is the last. The chance must be 0 at once,
	// and after datapool/all the card must stand at 4.
	setWorld("tables.active_skill_data." + skill + ".mortal_max_lvl", 4);
	EXPECT_EQ(getChance(), 0);
	ask("datapool/all");
	EXPECT_EQ(getPlayer("pc.cards.1.active_id_lvl.0"), 4);
}

TEST_F(WarTest, CallsAnEvolutionNewOnce)
{
	// Putting the cards back removes the evolved one, yet it isn't new the second time. So that he
	// has had it must be known from elsewhere than pc.cards.
	const Json cards = getPlayer("pc.cards");
	for (const int isNew : {1, 0}) {
		setPlayer("pc.cards", cards); // the evolved one has gone
		const Json result = ask("card/mixCardEvolution", "base_index=3&material_list[]=39");
		EXPECT_EQ(getInt(result, "pc.#mix_result.is_new"), isNew);
	}
}

TEST_F(WarTest, CheersEachPlayerOnceADay)
{
	setPlayer("pc.bp", 10);
	ask("chat/cheer", "pc_id=20000001");
	// Refused are the one just cheered, an id that nobody has, and himself. None may add to bp,
	// which must be 10 + 2 after two good cheers.
	for (const std::string& id :
	     {std::string("20000001"), std::string("nobody"), getPlayer("pc.id").get<std::string>()})
		EXPECT_NE(call("chat/cheer", "pc_id=" + id)["error_code"], 0) << id;
	ask("chat/cheer", "pc_id=20000002");
	EXPECT_EQ(getPlayer("pc.bp"), 12);

	// Cheering counts with full troops too: bp goes one above bp_max.
	const int most = getPlayer("pc.bp_max");
	setPlayer("pc.bp", most);
	EXPECT_EQ(ask("chat/cheer", "pc_id=20000003")["pc"]["self_bp"], 1);
	EXPECT_EQ(getPlayer("pc.bp"), most + 1);
}

TEST_F(WarTest, NeverLeavesAFriendOutOfTheHelpers)
{
	setPlayer("notes.friends", Json::array());
	for (const char* id : {"20000005", "20000008", "21000001"}) // of his guild, of another one, met in a ranking only
		ask("friend/addFriend", std::string("friend_user_id=") + id);
	const Json helpers = ask("helper/getHelperList")["helper"]["helperProfile"];
	// Along the list the tie may only go down, from 2 for comrades over 1 for friends to 0 for
	// strangers. A friend in the own guild counts as 2, so his name isn't gathered below.
	int closest = 2;
	std::string friends;
	for (const Json& helper : helpers) {
		const int tie = getInt(helper, "social_status");
		EXPECT_LE(tie, closest);
		closest = tie;
		friends += tie == 1 ? getText(helper, "player_name") + " " : "";
	}
	EXPECT_EQ(friends, "鬼瓦 雷蔵 ");
	EXPECT_EQ(closest, 0);
	EXPECT_EQ(helpers[0]["player_user_id"], "20000005");
}

TEST_F(WarTest, TellsOnlyOfDeeds)
{
	const auto getStats = [&](const std::string& id) {
		return ask("friend/getFriendProfile", "friend_user_id=" + id)["stats"]["#player"];
	};
	const std::string own = getPlayer("pc.id");
	const Json before = getStats(own);
	EXPECT_EQ(getPlayer("pc.best_ranking"), before["best_ranking"]) << "the war's pages show the player's";
	end(attack(), 1);
	EXPECT_EQ(getInt(getStats(own), "total_wins"), getInt(before, "total_wins") + 1);
	std::set<std::string> records;
	for (int i = 1; i <= 32; ++i) {
		const Json stats = getStats(format("200000%02d", i));
		const int last = getInt(stats, "sokko.prev_ranking_in_all");
		// A negative number stands for no place. Otherwise the best place can't be a bigger number
		// than the last one.
		EXPECT_TRUE(last < 0 || getInt(stats, "best_ranking") <= last) << i;
		EXPECT_LE(getInt(stats, "sokko.prev_wins"), getInt(stats, "sokko.prev_battle_count"));
		EXPECT_EQ(last > 0, getInt(stats, "sokko.prev_battle_count") > 0) << i << ": who fought has a place";
		records.insert(stats["sokko"].dump());
	}
	EXPECT_GT(records.size(), 20u);
}

TEST_F(WarTest, LogsWhoComesAndGoes)
{
	const std::pair<const char*, std::string> deeds[] = {{"guild/submitRequest", "pc_id=20000017"},
	                                                     {"guild/changeRole", "pc_id=20000017&role=1"},
	                                                     {"guild/changeRole", "pc_id=20000017&role=0"},
	                                                     {"guild/removeMember", "id=20000017"}};
	for (const auto& [path, form] : deeds) {
		// Counted anew before each deed, which must add exactly one entry, at the top. The deeds
		// depend on their order: he has to be in the guild before his role can change or he can be
		// removed.
		const std::size_t before = ask("guild/getLogDetail")["guild"]["log_details"].size();
		ask(path, form);
		const Json log = ask("guild/getLogDetail")["guild"]["log_details"];
		EXPECT_EQ(log.size(), before + 1) << path;
		EXPECT_EQ(log[0]["pc_name"], "風来坊");
	}
}

TEST_F(WarTest, LeavesAGuildAsItsLeaderMadeIt)
{
	ask("guild/submitRequest", "pc_id=20000017");
	ask("guild/removeMember", "id=20000003");
	ask("guild/changeSetting", "name=夜桜&message=夜だけ&wish_mood=1&recruit_type=1&battle_join_timezone=0,4");
	// Role 2 makes this member the leader, so the guild has one when the player leaves. The reply
	// is kept, for he must find the same when he returns.
	const Json before = ask("guild/changeRole", "pc_id=20000004&role=2")["guild"];
	ask("guild/leave");
	EXPECT_EQ(getText(ask("guild/showGuild", "id=1001"), "#other_guild.leader_id"), "20000004");
	ask("guild/requestJoin", "guild_id=1001");
	const Json after = ask("guild/index")["guild"];
	for (const char* key : {"name", "message", "wish_mood", "battle_join_timezone", "member_num", "leader_id"})
		EXPECT_EQ(after[key], before[key]) << key;
}

TEST_F(WarTest, KnowsAPlayerWhoseNameIsATimeInTheDataFiles)
{
	const Json cookie = Json::parse(server_.ask("login/createUser", "key1=new&name=week"))["cookie"];
	// From here on ask and call speak for the new player.
	session_ = "_user_id=" + getText(cookie, "user_id") + "&_token=" + getText(cookie, "token");
	ask("guild/requestJoin", "guild_id=1002");
	EXPECT_EQ(ask("guild/getLogDetail")["guild"]["log_details"][0]["pc_name"], "week");
}

TEST_F(WarTest, SignsOnlyWhatIsNew)
{
	const char* const signs[] = {"is_new_info", "is_new_message", "has_new_guild_log", "pc.achievement_balloon",
	                             "direct_skill.can_levelup"};
	const auto check = [&](std::vector<int> expected, const std::string& after) {
		const Json login = ask("top/login");
		for (std::size_t i = 0; i < expected.size(); ++i)
			EXPECT_EQ(getInt(login, signs[i]), expected[i]) << signs[i] << " after " << after;
	};
	// The numbers follow the order of signs. The fourth one counts rewards, so it can be more than
	// 1.
	check({1, 1, 1, 6, 1}, "nothing");
	ask("top/checkInfo");
	ask("message/getMessageList");
	ask("guild/getLogDetail");
	setPlayer("pc.direct_point", 0);
	const Json groups = ask("achievement/index")["achievement"];
	// Claims what is reached in the open groups. The reply in groups is from before that, so its
	// new_status is still 1; having been shown once, it must be 0 in the next reply.
	for (const Json& group : groups)
		for (const Json& goal : group["list_data"])
			if (group["open_status"] == 1 && goal["status"] == 1)
				ask("achievement/receiveReward", "achievement_id=" + goal["achievement_data"]["ID"].dump());
	EXPECT_EQ(groups[0]["new_status"], 1);
	EXPECT_EQ(ask("achievement/index")["achievement"][0]["new_status"], 0);
	check({0, 0, 0, 0, 0}, "everything");

	// The balloon must show 1 after this: the goal in the closed group isn't counted, and its
	// reward is refused below.
	setPlayer("pc.level", 60); // also the goal of a group that isn't open yet
	setPlayer("pc.direct_point", 2);
	ask("guild/submitRequest", "pc_id=20000017");
	check({0, 0, 1, 1, 1}, "news of each kind");
	EXPECT_NE(call("achievement/receiveReward", "achievement_id=31")["error_code"], 0);
}

TEST_F(WarTest, CallsOnlyThoseWhoMayFight)
{
	setPlayer("pc.castle_tutorial_status", 0);
	// The siege opens at level 10 and the war at 13; both are tried just below the limit and on
	// it.
	for (const auto& [level, war, siege] : {std::array{9, 0, 0}, {10, 0, 1}, {12, 0, 1}, {13, 1, 1}}) {
		setPlayer("pc.level", level);
		setPlayer("pc.exp", 0);
		const Json login = ask("top/login");
		EXPECT_EQ(getInt(login, "gvg_info.is_combat_ongoing"), war) << level;
		EXPECT_EQ(getText(login, "gvg_info.balloon_text") == "レベル13から参戦！", !war) << level;
		EXPECT_EQ(getInt(login, "raid_info.is_raid_active"), siege) << level;
	}
}

TEST_F(WarTest, BlessesTheDrawsOfOthersOnce)
{
	setPlayer("notes.report", Json::array({{{"id", 2001}, {"pc_id", getPlayer("pc.id")}, {"card_id", 101}}}));
	const Json report = ask("gacha/getGachaInfo")["pc"]["gacha_report"];
	EXPECT_EQ(report[0]["blessing_count"], 1) << "his own";
	const std::string other = report[1]["id"].dump();
	// The order matters: the first blessing of a draw succeeds and the second is refused. The last
	// four, his own 2001 among them, are refused at once.
	const std::pair<std::string, int> cases[] = {{other, 0}, {other, 1},  {"31", 0}, {"31", 1}, // in the guild's log
	                                             {"32", 1},  {"2001", 1}, {"5", 1},  {"0", 1}};
	for (const auto& [id, code] : cases)
		EXPECT_EQ(call("gacha/blessing", "gacha_report_id=" + id)["error_code"], code) << id;
}

TEST_F(WarTest, FindsAFoundedGuildByItsNumber)
{
	ask("guild/leave");
	const Json id = getPlayer("notes.guild");
	const Json found = ask("search/guildSearchId", "search_id=" + id.get<std::string>())["guild_list"];
	ASSERT_EQ(found.size(), 1u);
	EXPECT_EQ(found[0]["id"], id);
}

TEST_F(WarTest, ShowsNoPlaceInARankingOfOthers)
{
	EXPECT_FALSE(ask("union/rankingPlayer", "class=2&group=all")["my_ranking"].empty());
	EXPECT_TRUE(ask("union/rankingPlayer", "class=4&group=all")["my_ranking"].empty());
}
