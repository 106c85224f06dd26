/*
 * Answers the requests for rankings, missions, votes and special pages, and settles the event when
 * its month ends. The handlers read the player's pool and notes and the world's content, then fill
 * visit.reply; the table at the end maps request paths to them. What a player has done is kept in
 * visit.notes: received and seen missions, votes and serials. Lists are built anew from those
 * notes for each answer, so receiving, voting and exporting write their notes first and then call
 * the function that sends the list.
 */
#include "server/Calendar.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Rankings.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int voteTicket = 18, voteKeepsake = 19;

// --- rankings ------------------------------------------------------------------------------------------------------

using rankings::Score;

/// What the contest is called whose ranking is asked for.
std::string getAskedWeek(const Visit& visit, Score score)
{
	const std::int64_t begin = calendar::getWeek(visit.now).begin;
	// Season 0 is the running week. For any other, the second before this week's begin lies in the
	// week before and so gives its name.
	return calendar::getNameOfWeek(rankings::getAskedSeason(visit, score) == 0 ? begin : begin - 1);
}

// The handler for players and the one for guilds differ only in the function they send with; both
// answer under the same key.
template <auto send>
void rankWar(Visit& visit)
{
	visit.reply["league_name"] = getAskedWeek(visit, Score::war);
	send(visit, "gvg_rankings", Score::war);
}

void rankBesiegers(Visit& visit)
{
	visit.reply["campaign_name"] = getAskedWeek(visit, Score::siege);
	rankings::sendPlayers(visit, "player_raid_rankings", Score::siege);
}

void rankBesiegingGuilds(Visit& visit)
{
	visit.reply["campaign_name"] = getAskedWeek(visit, Score::siege);
	rankings::sendGuilds(visit, "guild_raid_rankings", Score::siege);
}

void rankLevels(Visit& visit)
{
	rankings::sendPlayers(visit, "level_rankings", Score::level);
}

void rankCollections(Visit& visit)
{
	rankings::sendPlayers(visit, "card_collection_rankings", Score::collection);
}

void rankDecks(Visit& visit)
{
	rankings::sendPlayers(visit, "deck_power_rankings", Score::power);
}

void rankEndless(Visit& visit)
{
	rankings::sendPlayers(visit, "endless_quest_rankings", Score::endless);
}

/// Its name, its period and its rewards.
const Json& getEvent(const Visit& visit)
{
	// at() throws when the content lacks this reply. The data is raw, so time words in it are not
	// settled.
	return visit.world.getRaw("replies").at("eventreward/rewards").at("reply");
}

void rankEventPlayers(Visit& visit)
{
	rankings::sendPlayers(visit, "player_event_rankings", Score::event);
	visit.reply["event_name"] = getText(getEvent(visit), "event_name");
}

void rankEventGuilds(Visit& visit)
{
	rankings::sendGuilds(visit, "guild_raid_rankings", Score::event);
	visit.reply["event_name"] = getText(getEvent(visit), "event_name");
}

// --- missions ------------------------------------------------------------------------------------------------------

/// What a mission counts, by the name in content/server/rewards.json.
int getProgress(const Visit& visit, const std::string& what)
{
	if (what == "cards") // also those that have been fused or sold since
		return getInt(visit.pool, "pc.zukan_flag_count");
	if (what == "quests") {
		// A quest counts once, however often it was won.
		int won = 0;
		for (const Json& quest : visit.notes.value("quests", Json::object()))
			won += getInt(quest, "wins") > 0;
		return won;
	}
	if (what == "guild")
		return people::getOwnGuild(visit).empty() ? 0 : 1;
	if (what == "friends")
		return int(visit.notes.value("friends", Json::array()).size());
	// Any other name is a number of the player's own record, and one that isn't there counts 0.
	return getInt(visit.pool, "pc." + what);
}

bool isReceived(const Visit& visit, const Json& goal)
{
	// dump() writes a number ID 12 as "12", the same key that receiveMission() notes with
	// std::to_string().
	return getInt(visit.notes, "missions." + goal.at("achievement_data").at("ID").dump()) != 0;
}

/// A group is new until its banner has been seen.
std::string getSeenPath(const Json& group)
{
	// The first goal's ID stands for the group, so putting another goal first makes the banner new
	// again. A group without goals throws here.
	return "seen_missions." + group.at("list_data").at(0).at("achievement_data").at("ID").dump();
}

void sendMissions(Visit& visit)
{
	Json groups = visit.world.get("rewards", visit.now).value("achievement", Json::array());
	for (Json& group : groups) {
		int done = 0;
		for (Json& goal : group["list_data"]) {
			const int needed = getInt(goal, "needed");
			// Capped, so 13 of 10 shows as "10/10". A goal that needs 0 is done from the start.
			const int progress = std::min(needed, getProgress(visit, getText(goal, "counts")));
			goal["progress_text"] = std::to_string(progress) + "/" + std::to_string(needed);
			goal["status"] = progress >= needed ? 1 : 0;
			goal["received"] = isReceived(visit, goal) ? 1 : 0;
			goal["reward_text"] = goods::describe(visit.world, getInt(goal, "reward.0"), getInt(goal, "reward.1"),
			                                      getInt(goal, "reward.2"));
			done += progress >= needed;
		}
		group["clear_progress_text"] = std::to_string(done) + "/" + std::to_string(group["list_data"].size());
		// Until the banner is noted as seen, the content's own new_status goes out.
		if (getInt(visit.notes, getSeenPath(group)) != 0)
			group["new_status"] = 0;
	}
	visit.reply["achievement"] = std::move(groups);
	goods::sendPlayer(visit);
}

void listMissions(Visit& visit)
{
	// The list goes out before the groups are noted as seen, so the first look still shows them as
	// new.
	sendMissions(visit);
	for (const Json& group : visit.reply["achievement"])
		reach(visit.notes, getSeenPath(group)) = 1;
}

// Builds the list first and judges by its status and received fields, so a goal is paid by the
// same reckoning that the client sees. After paying, the list is sent again with the goal marked
// as received.
void receiveMission(Visit& visit)
{
	sendMissions(visit);
	const int id = visit.form.getInt("achievement_id");
	// A copy, since the reply's own list is replaced by the second sendMissions().
	for (const Json& group : Json(visit.reply["achievement"]))
		for (const Json& goal : group["list_data"])
			if (getInt(goal, "achievement_data.ID") == id && getInt(group, "open_status") && getInt(goal, "status") &&
			    !getInt(goal, "received")) {
				visit.notes["missions"][std::to_string(id)] = 1;
				goods::sendPresent(visit, getInt(goal, "reward.0"), getInt(goal, "reward.1"), getInt(goal, "reward.2"),
				                   "任務の報酬");
				return sendMissions(visit);
			}
	visit.refuse("報酬を受け取れません。");
}

// --- votes ---------------------------------------------------------------------------------------------------------

bool isCandidate(const Json* kind)
{
	constexpr int leastRarity = 4;
	return kind && getInt(*kind, "rarity") >= leastRarity && getInt(*kind, "rank") == 1;
}

Json getElection(const Visit& visit)
{
	// Only this one reply is copied and settled, not the whole file.
	Json vote = visit.world.getRaw("replies").at("election/index").at("reply");
	settle(vote, visit.now);
	return vote;
}

/// With the votes by now, or with those of the first weeks. Those of the others come in evenly.
Json makeCandidates(const Visit& visit, bool byMiddle = false)
{
	const Json dates = getElection(visit)["st"]["event_election_data"];
	// The middle list stops at middle_begin but is still measured against the whole time of
	// voting, so it agrees with the full list at that moment. last_begin must differ from
	// voting_begin, since their distance is the divisor below.
	const std::int64_t begin = dates["voting_begin"], end = dates["last_begin"],
	                   until = std::min<std::int64_t>(byMiddle ? dates["middle_begin"].get<std::int64_t>() : end,
	                                                  visit.now);
	Json list = Json::array();
	for (const Json& kind : visit.world.getTable("card_data"))
		if (isCandidate(&kind)) {
			const std::string id = std::to_string(getInt(kind, "ID"));
			const int own = getInt(visit.notes, (byMiddle ? "early_votes." : "votes.") + id);
			// A fixed total by ID, from 400 to 1899. ID 101 gives 101 * 7919 % 1500 = 319, so 719.
			// Halfway between begin and end that shows as 359 votes, plus the player's own.
			const std::int64_t others = 400 + getInt(kind, "ID") * 7919 % 1500;
			const int votes = int(others * (until - begin) / (end - begin)) + own;
			list.push_back({{"card_id", kind["ID"]}, {"vote_num", votes}, {"vote_point", votes}});
		}
	return list;
}

/// The votes of the first weeks are published while more are taken, and all of them when no more are.
Json getVotePeriod(const Visit& visit)
{
	const Json vote = getElection(visit);
	const Json& dates = vote["st"]["event_election_data"];
	// The flags exclude each other: once last_begin is reached, the middle period is over.
	const bool isOver = dates["last_begin"] <= visit.now, isHalfOver = dates["middle_begin"] <= visit.now && !isOver;
	Json period = {{"is_middle_period", int(isHalfOver)}, {"is_last_period", int(isOver)}};
	// Merged last, so an event_period in the content overrides the flags worked out from the
	// dates.
	merge(period, vote.value("event_period", Json::object()));
	return period;
}

void sendVote(Visit& visit)
{
	visit.reply["event_period"] = getVotePeriod(visit);
}

void sendCandidates(Visit& visit)
{
	visit.reply["event_election_list"] = makeCandidates(visit);
	goods::sendPlayer(visit);
}

Json rankCandidates(std::vector<Json> list)
{
	// Equal votes keep the order of the master table, yet get ranks of their own, one after the
	// other.
	std::stable_sort(list.begin(), list.end(),
	                 [](const Json& a, const Json& b) { return getInt(a, "vote_point") > getInt(b, "vote_point"); });
	for (std::size_t i = 0; i < list.size(); ++i)
		list[i]["rank"] = i + 1;
	return list;
}

void sendVotes(Visit& visit)
{
	visit.reply["event_election_ranking"] = rankCandidates(makeCandidates(visit));
	visit.reply["event_election_middle_ranking"] = rankCandidates(makeCandidates(visit, true));
}

void vote(Visit& visit)
{
	const int card = visit.form.getInt("card_id"), votes = visit.form.getInt("num");
	if (getInt(getVotePeriod(visit), "is_last_period") == 1)
		visit.refuse("投票は終了しました。");
	// A count below 1 has to stop here, for take() and give() get it as it is.
	if (votes < 1 || !isCandidate(visit.world.getRecord("card_data", card)))
		visit.refuse("投票できません。");
	// Tickets go first, so that a refusal there comes before keepsakes and votes are handed out.
	goods::take(visit, goods::item, voteTicket, votes);
	goods::give(visit, goods::item, voteKeepsake, votes);
	const auto count = [&](const char* span) {
		// reach() makes a missing span an object; a card's first entry in it is null and counts as
		// 0.
		Json& own = reach(visit.notes, span)[std::to_string(card)];
		own = (own.is_number() ? own.get<int>() : 0) + votes;
	};
	count("votes");
	// Votes before the middle date are noted twice, because the middle ranking reads only
	// early_votes and the full one only votes.
	if (visit.now < getElection(visit)["st"]["event_election_data"]["middle_begin"])
		count("early_votes");
	sendCandidates(visit);
}

// --- special pages -------------------------------------------------------------------------------------------------

void sendPage(Visit& visit)
{
	const Json pages = visit.world.get("pages", visit.now);
	const std::string id = std::to_string(visit.form.getInt("page_id"));
	if (!pages.contains(id))
		visit.refuse("このページの公開は終了しました。");
	Json page = pages[id];
	page["output_serials"] = visit.notes.value("serials", Json::object());
	visit.reply["#sp_page"] = std::move(page);
}

void exportSerial(Visit& visit)
{
	// The text depends only on the player and this number, so asking again gives the same one.
	// Without a positive number the page is just sent.
	const int serial = visit.form.getInt("serial_id");
	if (serial > 0)
		visit.notes["serials"][std::to_string(serial)] =
		    "HINOKI-" + getText(visit.pool, "pc.id") + "-" + std::to_string(serial);
	sendPage(visit);
}

} // namespace

// Counts from the raw content and leaves the reply alone. The conditions are those of
// receiveMission(): the group is open, the goal reached and not yet received.
int countWaitingRewards(const Visit& visit)
{
	int waiting = 0;
	for (const Json& group : visit.world.getRaw("rewards").value("achievement", Json::array()))
		if (getInt(group, "open_status") != 0)
			for (const Json& goal : group.at("list_data"))
				waiting +=
				    !isReceived(visit, goal) && getProgress(visit, getText(goal, "counts")) >= getInt(goal, "needed");
	return waiting;
}

// Ranks are taken and paid before the month's counters are cleared; the other way round, close()
// would run on emptied notes. Both reward entries must exist, because [] on a const Json does not
// create a missing key.
void endEventMonth(Visit& visit, int monthsAgo)
{
	const Json& event = getEvent(visit);
	const std::string name = getText(event, "event_name");
	const rankings::Result rank = rankings::close(visit, Score::event, monthsAgo);
	goods::payRank(visit, event["player_reward"], rank.own, name + "の順位の報酬");
	goods::payRank(visit, event["guild_reward"], rank.ofGuild, name + "のギルド順位の報酬");
	visit.notes["gathered"] = 0;
	visit.notes.erase("votes");
	visit.notes.erase("early_votes");
}

// Both election results share one handler, which sends the middle and the full ranking each time.
const Handlers contests = {
    {"union/rankingplayer", rankWar<rankings::sendPlayers>},
    {"union/rankingguild", rankWar<rankings::sendGuilds>},
    {"ranking/getplayerraidranking", rankBesiegers},
    {"ranking/getguildraidranking", rankBesiegingGuilds},
    {"ranking/getlevelranking", rankLevels},
    {"ranking/getcardcollectionranking", rankCollections},
    {"ranking/getdeckpowerranking", rankDecks},
    {"ranking/getendlessquestranking", rankEndless},
    {"ranking/getplayereventranking", rankEventPlayers},
    {"ranking/getguildeventranking", rankEventGuilds},
    {"achievement/index", listMissions},
    {"achievement/receivereward", receiveMission},
    {"election/index", sendVote},
    {"election/getcandidatelist", sendCandidates},
    {"election/geteventmiddleresult", sendVotes},
    {"election/geteventresult", sendVotes},
    {"election/vote", vote},
    {"sppage/index", sendPage},
    {"sppage/exportserial", exportSerial},
};

} // namespace server::families
