/*
 * Answers the requests about friends, messages and guilds. Memberships and invitations are lists
 * of ids in the player's notes, changed by keep() and drop() and turned into rows when they are
 * sent. Whenever the player himself changes guild, by request, offer, leaving or a delayed answer,
 * move() does it, and changeBelongings() swaps what belongs to the guild. Other members' changes
 * are just noted under "roles" and "stays". The functions after the unnamed namespace are the ones
 * that can be called from outside.
 */
#include "server/Families.h"
#include "server/Goods.h"
#include "server/League.h"
#include "server/People.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <utility>

namespace server::families {

namespace {

// A plain member has 0, and removeMember() relies on the order. In the note "roles", -1 marks
// somebody who was removed.
constexpr int subLeader = 1, leader = 2;
// A guild with another value asks its leader first, which requestJoin() turns into an application.
constexpr int closed = 0, open = 1; // a guild's "recruit_type"

Json getRows(const Visit& visit, const std::vector<std::string>& ids)
{
	Json rows = Json::array();
	// Ids that no longer lead to a row are passed over, so the answer can be shorter than the
	// list. The order stays.
	for (const std::string& id : ids)
		if (Json row = people::getRow(visit, id); !row.is_null())
			rows.push_back(std::move(row));
	return rows;
}

std::vector<std::string> getKept(const Visit& visit, const char* list)
{
	// A list that was never written reads as empty. The answer is a copy, so changes have to be
	// written back, as drop() does.
	return visit.notes.value(list, std::vector<std::string>());
}

/// Takes an id out of a list of the notes; false when it wasn't there.
bool drop(Visit& visit, const char* list, const std::string& id)
{
	std::vector<std::string> kept = getKept(visit, list);
	const bool wasThere = std::erase(kept, id) > 0;
	// Written back even when nothing was removed, so afterwards the list exists as an array;
	// keep() relies on that.
	visit.notes[list] = std::move(kept);
	return wasThere;
}

void keep(Visit& visit, const char* list, const std::string& id)
{
	// Dropping first keeps the id from standing there twice, and moves one that was already there
	// to the end.
	drop(visit, list, id);
	visit.notes[list].push_back(id);
}

bool contains(const std::string& text, const std::string& part)
{
	// An empty part is found in every text. So without a name recommendPlayers() and
	// searchGuilds() leave nobody out, while search() has to test for it.
	return text.find(part) != std::string::npos;
}

// --- friends -------------------------------------------------------------------------------------------------------

void sendFriends(Visit& visit)
{
	people::sendFriends(visit);
	goods::sendPlayer(visit);
}

void recommendFriends(Visit& visit)
{
	const std::vector<std::string> friends = getKept(visit, "friends");
	Json rows = Json::array();
	// Takes the first ten who aren't friends yet, in the order of getAll().
	for (const std::string& id : people::getAll(visit))
		if (std::find(friends.begin(), friends.end(), id) == friends.end() && rows.size() < 10)
			rows.push_back(people::getRow(visit, id));
	visit.reply["friend"]["recommend_list"] = std::move(rows);
}

void showFriend(Visit& visit)
{
	people::sendProfile(visit, visit.form.getText("friend_user_id"));
}

void showMember(Visit& visit)
{
	people::sendProfile(visit, visit.form.getText("id"));
}

Json search(Visit& visit, const std::string& name)
{
	constexpr std::size_t most = 20;
	Json rows = Json::array();
	// An empty name finds nobody here. After 20 rows further matches are left out.
	for (const std::string& id : people::getAll(visit))
		if (Json row = people::getRow(visit, id);
		    !name.empty() && contains(getText(row, "player_name"), name) && rows.size() < most)
			rows.push_back(std::move(row));
	return rows;
}

void searchPlayer(Visit& visit)
{
	visit.reply["pc_list"] = search(visit, visit.form.getText("name"));
}

void searchByCode(Visit& visit)
{
	people::sendProfile(visit, visit.form.getText("invite_code")); // a sample player's code is his id
}

void addFriend(Visit& visit)
{
	const std::string id = visit.form.getText("friend_user_id");
	// Refuses an id that is nobody's, and the player's own.
	if (people::getRow(visit, id).is_null() || id == getText(visit.pool, "pc.id"))
		visit.refuse("フレンドに登録できません。");
	if (getInt(visit.pool, "pc.friend_num") >= getInt(visit.pool, "pc.friend_num_max"))
		visit.refuse("フレンド人数が上限に達しています。");
	// Somebody who is a friend already isn't entered twice.
	keep(visit, "friends", id);
	sendFriends(visit);
}

void removeFriend(Visit& visit)
{
	// An id that isn't in the list is no error; the friends are sent either way.
	drop(visit, "friends", visit.form.getText("friend_user_id"));
	sendFriends(visit);
}

/// False for a code that is nobody's or his own, and when he has given one before.
bool takeInvitation(Visit& visit)
{
	const std::string code = visit.form.getText("invite_code");
	// "inviter_pcid" is also the mark that an invitation was taken: once it is filled, another
	// code is turned down.
	if (!getText(visit.pool, "pc.inviter_pcid").empty() || people::getRow(visit, code).is_null() ||
	    code == getText(visit.pool, "pc.id"))
		return false;
	// Fills the mark before the presents go out, so the next call stops at the test above.
	visit.pool["pc"]["inviter_pcid"] = code;
	for (const Json& reward : visit.world.getTable("invite_code_bonus_data"))
		goods::sendPresent(visit, reward["item_type"], reward["item_id"], reward["item_vol"], "招待コードの特典");
	return true;
}

void setInviter(Visit& visit)
{
	if (!takeInvitation(visit))
		visit.refuse("招待コードが違います。");
	goods::sendPlayer(visit);
}

/// A new player may name who has invited him. He says so again when the answer got lost.
void welcome(Visit& visit)
{
	constexpr int wrongCode = 3002;
	const std::string code = visit.form.getText("invite_code");
	// No code at all is fine, and so is the one already accepted, which brings no second bonus.
	// takeInvitation() is reached last, for a code that is new.
	if (!code.empty() && code != getText(visit.pool, "pc.inviter_pcid") && !takeInvitation(visit))
		throw Refusal{wrongCode, "確認", "入力された招待コードは無効です。"};
}

/// Refreshes both, once a day for each player. The client tells of a gain in any case, so there is one even above the
/// maximum.
void cheer(Visit& visit)
{
	const std::string id = visit.form.getText("pc_id");
	if (people::getRow(visit, id).is_null() || id == getText(visit.pool, "pc.id"))
		visit.refuse("応援できません。");
	Json& cheered = reach(visit.notes, "cheered");
	// The note holds one day and the players cheered on it. Replacing it as a whole on a new day
	// forgets all of the day before.
	if (getInt(cheered, "day") != league::getToday(visit))
		cheered = {{"day", league::getToday(visit)}};
	// Marks the player and tests the old value in one step: it is empty the first time and 1 from
	// then on.
	if (std::exchange(cheered["players"][id], 1) == 1)
		visit.refuse("今日はもう応援しました。\nまた明日、応援しましょう。");
	Json& pc = visit.pool["pc"];
	pc["bp"] = getInt(pc, "bp") + 1;
	// The gains shown to the client, one for each side; they aren't totals.
	pc["self_bp"] = pc["target_bp"] = 1;
	goods::sendPlayer(visit);
}

/// A beginner's first word in the chat refreshes the guild.
void talk(Visit& visit)
{
	// The answer for everybody who isn't cheered; cheerBeginner() replaces it when there is
	// something to tell.
	visit.reply["rookie_cheer"] = nullptr;
	// Without a guild the word isn't counted, so the first one after joining still is. Once
	// counted, it is used up, even if cheerBeginner() then finds that he is no beginner any more.
	if (people::getOwnGuild(visit).empty() || visit.notes.contains("has_talked"))
		return;
	visit.notes["has_talked"] = 1;
	cheerBeginner(visit);
}

// --- messages ------------------------------------------------------------------------------------------------------

/// Notices for all lie in replies.json, the player's own messages in his notes. The latest come first, which depends on
/// the day for a week's and a month's.
void sendMessages(Visit& visit)
{
	// Sorts in place, so the notices must already be in the reply as an array. Notices of the same
	// time keep their order.
	std::ranges::stable_sort(visit.reply["system_message_list"].get_ref<Json::array_t&>(), std::greater(),
	                         [](const Json& notice) { return getTime(notice, "time"); });
	visit.reply["message_list"] = visit.notes.value("messages", Json::array());
	// hasUnreadMessages() compares with this time, so sending the list makes everything up to now
	// count as read.
	visit.notes["read"]["messages"] = visit.now;
}

// --- guilds --------------------------------------------------------------------------------------------------------

void sendGuild(Visit& visit)
{
	people::sendOwnGuild(visit);
}

void showGuild(Visit& visit)
{
	const std::string id = visit.form.getText("id");
	const Json guild = people::getGuild(visit, id);
	if (guild.is_null())
		visit.refuse("そのギルドはありません。");
	visit.reply["#other_guild"] = guild;
	visit.reply["other_guild_stats"] = people::getResults(visit, id);
	visit.reply["stats"]["guild"]["sokko_awards"] = people::getAwards(visit, id);
}

/// For the chat of the player's guild: "E" for one who has come, "L" for one who has gone.
void announce(Visit& visit, const std::string& text)
{
	// The room is the guild he is in at this moment. move() therefore says goodbye before the
	// change and hello after it. Without a guild nothing is written.
	if (const std::string room = people::getOwnGuild(visit); !room.empty())
		visit.notes["chat_notices"].push_back({{"room", room}, {"text", text}});
}

void announce(Visit& visit, const char* kind, const std::string& player)
{
	// Gives texts like "<L:name>", with the name from the player's row.
	announce(visit, std::string("<") + kind + ":" + getText(people::getRow(visit, player), "player_name") + ">");
}

/// Into the activity log of the player's guild.
void log(Visit& visit, const std::string& player, const char* message)
{
	constexpr std::size_t longest = 20;
	const Json row = people::getRow(visit, player);
	Json entries = visit.notes.value("guild_log", Json::array());
	// The newest entry stands in front. One is added at a time, so taking one off the end is
	// enough to keep to 20.
	entries.insert(entries.begin(), Json{{"type", 1},
	                                     {"message", message},
	                                     {"pc_name", row["player_name"]},
	                                     {"pc_id", player},
	                                     {"card_id", row["card_id"]},
	                                     {"time", visit.now}});
	if (entries.size() > longest)
		entries.erase(entries.end() - 1);
	visit.notes["guild_log"] = std::move(entries);
	// Stays set until readLog() clears it.
	visit.notes["has_log_news"] = 1;
}

void requireOfficer(const Visit& visit)
{
	if (getInt(visit.notes, "role") == 0)
		visit.refuse("ギルド長と副長だけが行えます。");
}

/// The role of a member of the player's guild; refuses anybody else.
int getRole(const Visit& visit, const std::string& id)
{
	const Json row = people::getRow(visit, id);
	// The test for an empty guild comes first, because two players without a guild would otherwise
	// have equal ids and pass as comrades.
	if (people::getOwnGuild(visit).empty() || getText(row, "guild_id") != people::getOwnGuild(visit))
		visit.refuse("そのプレイヤーはギルドにいません。");
	return getInt(row, "role");
}

/// War, log, map, settings and posts belong to a guild: they stay with the one that he leaves, and are there when he
/// comes back. A guild that he has founded ends when he leaves it.
void changeBelongings(Visit& visit, const std::string& from, const std::string& to)
{
	static constexpr const char* ofTheWar[] = {"points", "combo", "combo_end", "log", "vanguard"};
	static constexpr const char* notes[] = {"territory", "guild_log", "guild_settings", "roles", "stays"};
	// Just war is a reference into the notes; left is a new object that gathers what stays behind,
	// beginning with a copy of the map.
	Json &war = reach(visit.notes, "war"), left = {{"map", visit.pool["map"]}};
	// Moves out the parts of the war that belong to the guild. The rest of the war's note stays
	// with the player, apart from the opponent removed below.
	for (const char* key : ofTheWar)
		if (const auto value = war.find(key); value != war.end()) {
			left["war"][key] = std::move(*value);
			war.erase(value);
		}
	// A note that doesn't exist is put down as null here, and is passed over when it is taken
	// back.
	for (const char* key : notes)
		left[key] = visit.notes[key];
	if (Json& settings = left["guild_settings"]; settings.is_object() && getInt(settings, "recruit_type") == closed)
		settings.erase("recruit_type"); // whoever leads it now opens it again
	// Just a sample guild's things are put away, under its id. Those of a guild that he founded
	// are thrown away with left.
	if (people::isSample(visit, from))
		visit.notes["left"][from] = std::move(left);

	// Copied before the entry is erased. For a guild where he has never been it is an empty
	// object, and he starts there without log, settings or roles.
	const Json found = reach(visit.notes, "left").value(to, Json::object());
	visit.notes["left"].erase(to);
	merge(war, found.value("war", Json::object()));
	war.erase("opponent"); // may be a comrade now
	visit.pool["map"] = found.value("map", Json());
	for (const char* key : notes) {
		// Erased in any case, so that nothing of the old guild is left when the new one has
		// nothing to put in its place.
		visit.notes.erase(key);
		if (const Json* const value = server::find(found, key); value && !value->is_null())
			visit.notes[key] = *value;
	}
	// The player's row repeats these three from the map, so they have to follow the map that has
	// just been put in.
	for (const char* key : {"last_occupy_map_number", "last_occupy_area_id", "last_occupy_castle_id"})
		visit.pool["pc"][key] = getInt(visit.pool["map"], key);
}

/// Into another guild, or into a new one of his own.
void move(Visit& visit, const std::string& id)
{
	const std::string player = getText(visit.pool, "pc.id");
	const bool isFounded = id == people::guildToFound;
	// This and the log entry come while he still belongs to the old guild. changeBelongings() then
	// puts that log away with it, and the entry about joining lands in the new one.
	announce(visit, "L", player);
	if (!people::getOwnGuild(visit).empty())
		log(visit, player, "ギルドを脱退しました。");
	// Applicants and scouted players belong to the guild he leaves, and an application of his own
	// is settled by the move.
	for (const char* note : {"applicants", "scouted", "application"})
		visit.notes.erase(note);
	if (isFounded) {
		// Raised before the id is made from it. Player "p7" gets "p71" for his first guild and
		// "p72" for the second, so a new guild doesn't take up the id of his last one.
		visit.notes["founded"] = getInt(visit.notes, "founded") + 1;
		visit.notes["founded_on"] = league::getToday(visit);
	}
	visit.notes["joined_on"] = league::getToday(visit);
	// Must be read before the next line changes it, as changeBelongings() needs both ids.
	const std::string before = people::getOwnGuild(visit);
	visit.notes["guild"] = isFounded ? player + std::to_string(getInt(visit.notes, "founded")) : id;
	changeBelongings(visit, before, people::getOwnGuild(visit));
	// The role isn't kept with a guild: who comes back is a plain member, who founds one leads it.
	visit.notes["role"] = isFounded ? leader : 0;
	if (isFounded)
		announce(visit, "<C>");
	else
		announce(visit, "E", player);
	log(visit, player, isFounded ? "ギルドを作りました。" : "ギルドに加入しました。");
	// An offer from the guild he is now in has served its purpose; the others stay and are
	// counted.
	drop(visit, "offers", id);
	visit.reply["guild_request_count"] = 0;
	visit.reply["guild_scouted_count"] = getKept(visit, "offers").size();
	sendGuild(visit);
}

/// Guilds take everybody at once, or after their leader's word.
void requestJoin(Visit& visit)
{
	const std::string id = visit.form.getText("guild_id");
	const Json guild = people::getGuild(visit, id);
	if (guild.is_null())
		visit.refuse("そのギルドはありません。");
	// One that he has left may still be closed by his own word, in the memory of earlier versions.
	const bool isClosed = getInt(guild, "recruit_type") == closed && !server::find(visit.notes, "left." + id);
	// A closed guild that he has left before isn't refused, but as it isn't open either, he has to
	// apply there.
	if (id == people::getOwnGuild(visit) || isClosed)
		visit.refuse("このギルドには加入できません。");
	const bool isOpen = getInt(guild, "recruit_type") == open;
	visit.reply["is_join_done"] = visit.reply["tutorial"]["is_joined"] = isOpen ? 1 : 0;
	if (isOpen)
		return move(visit, id);
	// Founds a guild for him first. The application is written after that, since move() erases it.
	if (getInt(visit.pool, "pc.is_tutorial") != 0) // nobody leaves the tutorial without a guild
		move(visit, people::guildToFound);
	// answerApplication() takes this up once the time to think is over.
	visit.notes["application"] = {{"guild", id}, {"at", visit.now}};
}

void leave(Visit& visit)
{
	// Leaving means founding: he ends up as the leader of a new guild, not without one.
	move(visit, people::guildToFound);
}

void readLog(Visit& visit)
{
	// The reply is made before the mark for news is cleared, so it is put together while the mark
	// still stands.
	sendGuild(visit);
	if (people::getOwnGuild(visit).empty())
		visit.refuse("ギルドに加入していません。");
	visit.notes["has_log_news"] = 0;
}

void changeSetting(Visit& visit)
{
	requireOfficer(visit);
	// Trimmed just for the test, so a name of blanks is refused; a valid one is stored as it was
	// typed.
	if (engine::trim(visit.form.getText("name")).empty())
		visit.refuse("ギルド名を入力してください。");
	Json& settings = reach(visit.notes, "guild_settings");
	// A text that the form leaves out keeps its value. The two numbers further down are written
	// each time.
	for (const char* key : {"name", "message", "battle_join_timezone"})
		if (visit.form.has(key))
			settings[key] = visit.form.getText(key);
	for (const char* key : {"wish_mood", "recruit_type"})
		settings[key] = visit.form.getInt(key);
	sendGuild(visit);
}

void changeRole(Visit& visit)
{
	const std::string id = visit.form.getText("pc_id");
	// Keeps the role within 0 to 2, which are also the places in the list of news below.
	const int role = std::clamp(visit.form.getInt("role"), 0, leader);
	// Just the leader may, and not on somebody who leads. getRole() also refuses those outside the
	// guild.
	if (getInt(visit.notes, "role") != leader || getRole(visit, id) == leader)
		visit.refuse("役職を変更できません。");
	static constexpr const char* news[] = {"副長の任を解かれました。", "ギルド副長になりました。",
	                                       "ギルド長になりました。"};
	visit.notes["roles"][id] = role;
	// Handing over the lead makes the player a sub-leader, so there aren't two leaders.
	if (role == leader)
		visit.notes["role"] = subLeader;
	log(visit, id, news[role]);
	sendGuild(visit);
}

void removeMember(Visit& visit)
{
	const std::string id = visit.form.getText("id");
	// The other's role must be lower than his own: a leader removes sub-leaders and members, a
	// sub-leader members, and a member nobody, as 0 >= 0 is refused.
	if (getRole(visit, id) >= getInt(visit.notes, "role"))
		visit.refuse("除名できません。");
	// A mark instead of an erased entry, so that the removal is remembered. acceptApplicant() sets
	// it back to 0.
	visit.notes["roles"][id] = -1;
	visit.notes["stays"][id]["end"] = visit.now;
	announce(visit, "L", id);
	log(visit, id, "ギルドから除名されました。");
	sendGuild(visit);
}

// Players who ask to join, and players whom the guild has asked.

void sendApplicants(Visit& visit)
{
	const Json rows = getRows(visit, getKept(visit, "applicants"));
	visit.reply["guild_request_list"] = rows;
	// Counts the rows, so that it agrees with the list even when an id has no row.
	visit.reply["guild_request_count"] = rows.size();
}

void acceptApplicant(Visit& visit)
{
	const std::string id = visit.form.getText("pc_id");
	requireOfficer(visit);
	// Taking him off the list is also the test, so the same request sent twice is refused the
	// second time.
	if (!drop(visit, "applicants", id))
		visit.refuse("申請が見つかりません。");
	// He may have been asked by the guild as well, which is settled now.
	drop(visit, "scouted", id);
	announce(visit, "E", id);
	log(visit, id, "ギルドに加入しました。");
	// Overwrites a -1 from an earlier removal. The stay is replaced as a whole, so an old "end"
	// goes too.
	visit.notes["roles"][id] = 0;
	visit.notes["stays"][id] = {{"begin", visit.now}};
	sendGuild(visit);
	sendApplicants(visit);
}

void rejectApplicant(Visit& visit)
{
	requireOfficer(visit);
	// An id that isn't among the applicants changes nothing, and the list is sent all the same.
	drop(visit, "applicants", visit.form.getText("pc_id"));
	sendApplicants(visit);
}

void rejectApplicants(Visit& visit)
{
	requireOfficer(visit);
	visit.notes["applicants"] = Json::array();
	sendApplicants(visit);
}

void sendScouted(Visit& visit)
{
	visit.reply["guild_request_scout_list"] = getRows(visit, getKept(visit, "scouted"));
}

void scout(Visit& visit)
{
	requireOfficer(visit);
	const Json row = people::getRow(visit, visit.form.getText("pc_id"));
	// Refuses unknown players and those who are in the guild already.
	if (row.is_null() || getText(row, "guild_id") == people::getOwnGuild(visit))
		visit.refuse("勧誘できません。");
	keep(visit, "scouted", visit.form.getText("pc_id"));
	sendScouted(visit);
}

void removeScout(Visit& visit)
{
	// The guild takes its offer back, or the player refuses one.
	drop(visit, "scouted", visit.form.getText("pc_id"));
	// The guild's entry and the count of offers are sent just when one of the player's own offers
	// was dropped.
	if (drop(visit, "offers", visit.form.getText("guild_id"))) {
		visit.reply["other_guild"]["is_scouted"] = 0;
		visit.reply["guild_scouted_count"] = getKept(visit, "offers").size();
	}
	sendScouted(visit);
}

void sendOffers(Visit& visit)
{
	Json guilds = Json::array();
	for (const std::string& id : getKept(visit, "offers"))
		if (Json guild = people::getGuild(visit, id); !guild.is_null())
			guilds.push_back(std::move(guild));
	// The size is taken before the list is moved into the reply, which leaves it empty. Offers of
	// guilds that no longer exist aren't counted.
	visit.reply["guild_scouted_count"] = guilds.size();
	visit.reply["scouting_guilds"] = std::move(guilds);
}

void acceptOffer(Visit& visit)
{
	const std::string id = visit.form.getText("guild_id");
	// Without an offer he can't get in this way, so this test replaces the one for open guilds in
	// requestJoin().
	if (!drop(visit, "offers", id))
		visit.refuse("勧誘が見つかりません。");
	visit.reply["is_join_done"] = 1;
	move(visit, id);
	sendOffers(visit);
}

void allowOffers(Visit& visit)
{
	visit.pool["pc"]["scout_flag"] = visit.form.getInt("scout");
	visit.send("pc.scout_flag");
}

void recommendPlayers(Visit& visit)
{
	Json rows = Json::array();
	const std::string name = visit.form.getText("name");
	for (const std::string& id : people::getAll(visit)) {
		Json row = people::getRow(visit, id);
		// Just players without a guild. The request with a name and the one without share this
		// function.
		if (getText(row, "guild_id").empty() && contains(getText(row, "player_name"), name))
			rows.push_back(std::move(row));
	}
	visit.reply["player"]["recommend_list"] = std::move(rows);
}

bool fightsAtWishedTimes(const Visit& visit, const Json& guild)
{
	// Each slot that the form names must be in the guild's text. With "search_tz1" and
	// "search_tz3", a guild with "013" fits and one with "01" doesn't. If none is named, every
	// guild fits.
	for (const std::string slot : {"0", "1", "2", "3", "4"})
		if (visit.form.has("search_tz" + slot) && !contains(getText(guild, "battle_join_timezone"), slot))
			return false;
	return true;
}

void searchGuilds(Visit& visit)
{
	const std::string name = visit.form.getText("name"), search = visit.form.getText("search_id");
	// 0 and the -1 for a missing field both stand for no particular mood.
	const int mood = visit.form.getInt("wish_mood", -1);
	Json found = Json::array();
	// A search id looks through all guilds and must match exactly, while a name needs to be just a
	// part. Without a search id the choice is that of getGuilds().
	for (const std::string& id : search.empty() ? people::getGuilds(visit) : people::getAllGuilds(visit)) {
		Json guild = people::getGuild(visit, id);
		if (contains(getText(guild, "name"), name) && (search.empty() || search == getText(guild, "search_id")) &&
		    (mood <= 0 || mood == getInt(guild, "wish_mood")) && fightsAtWishedTimes(visit, guild))
			found.push_back(std::move(guild));
	}
	visit.reply["guild_list"] = std::move(found);
}

/// Those of the mood that the player wishes for come first. Who has no guild may found one in the tutorial.
void recommendGuilds(Visit& visit)
{
	searchGuilds(visit);
	// Changes the list that searchGuilds() has put into the reply in place, so the filters of the
	// form apply here too.
	auto& guilds = visit.reply["guild_list"].get_ref<Json::array_t&>();
	std::erase_if(guilds, [&](const Json& guild) { return getText(guild, "id") == people::getOwnGuild(visit); });
	// The wished mood comes from his stored wishes, not from the form. Within both halves the
	// order stays.
	std::ranges::stable_partition(guilds, [&](const Json& guild) {
		return getInt(guild, "wish_mood") == getInt(visit.pool, "guild_cond.wish_mood");
	});
	// Added after the sorting, so that the guild to be founded stands at the end.
	if (getInt(visit.pool, "pc.is_tutorial") != 0)
		guilds.push_back(people::getGuild(visit, people::guildToFound));
}

void setWishes(Visit& visit)
{
	// Replaces all wishes at once and counts them as watched; watchWishes() sets that mark alone.
	visit.pool["guild_cond"] = {{"wish_mood", visit.form.getInt("wish_mood")},
	                            {"battle_join_timezone", visit.form.getText("battle_join_timezone")},
	                            {"is_and", visit.form.getInt("is_and")},
	                            {"is_watched", 1}};
	visit.send("guild_cond");
}

void watchWishes(Visit& visit)
{
	visit.pool["guild_cond"]["is_watched"] = 1;
	visit.send("guild_cond");
}

void setFreeMessage(Visit& visit)
{
	visit.pool["pc"]["free_message"] = visit.form.getText("free_message");
	people::sendProfile(visit, getText(visit.pool, "pc.id"));
	goods::sendPlayer(visit);
}

} // namespace

bool hasUnreadMessages(const Visit& visit)
{
	constexpr char notices[] = "message/getmessagelist.reply.system_message_list";
	const Json* const found = server::find(visit.world.getRaw("replies"), notices);
	// A copy, because settle() changes it and the content must stay as it is. The times of some
	// notices depend on the day, so they are settled before they are compared.
	Json forAll = found ? *found : Json::array();
	settle(forAll, visit.now);
	const auto isUnread = [&](const Json& message) {
		// A message from the very second of the last reading counts as read.
		return getTime(message, "time") > getTime(visit.notes, "read.messages");
	};
	return std::ranges::any_of(visit.notes.value("messages", Json::array()), isUnread) ||
	       std::ranges::any_of(forAll, isUnread);
}

void cheerBeginner(Visit& visit)
{
	constexpr int warPoints = 10;
	// A negative number means that he is no beginner any more, as endBeginnerDay() sets it.
	if (getInt(visit.pool, "pc.rookie") < 0 || people::getOwnGuild(visit).empty())
		return;
	Json& pc = visit.pool["pc"];
	pc["bp"] = getInt(pc, "bp") + warPoints;
	visit.reply["rookie_cheer"] = {{"cheer_flg", 1}, {"bp", warPoints}, {"item_list", Json::array()}};
	goods::sendPlayer(visit);
}

void endBeginnerDay(Visit& visit, int daysAgo)
{
	constexpr int none = -1;
	// With 3 days left and 1 gone, 2 remain; with 3 gone the result is 0, which becomes -1. So 0
	// isn't stored, and who has -1 keeps it.
	const int daysLeft = getInt(visit.pool, "pc.rookie") - daysAgo;
	visit.pool["pc"]["rookie"] = daysLeft > 0 ? daysLeft : none;
}

void thankForHelp(Visit& visit)
{
	constexpr int pointsEach = 10;
	const int friends = int(getKept(visit, "friends").size());
	if (friends == 0)
		return;
	// 7 friends bring 70 points. Without friends neither points nor the text are sent.
	goods::give(visit, goods::friendship, 0, friends * pointsEach);
	visit.reply["friendship_info"] = {
	    {"text", engine::format("フレンド%d人があなたの武将を\n助っ人に選びました。\n友情ポイント ×%d", friends,
	                            friends * pointsEach)}};
}

void answerApplication(Visit& visit)
{
	constexpr int secondsToThink = 60;
	const std::string guild = getText(visit.notes, "application.guild");
	// Waits until 60 seconds after the request, and as long as the tutorial lasts. An empty guild
	// means that there is no application.
	if (guild.empty() || visit.now < getTime(visit.notes, "application.at") + secondsToThink ||
	    getInt(visit.pool, "pc.is_tutorial") != 0)
		return;
	// Also erases the application, so it is answered once.
	move(visit, guild);
	visit.reply["is_guild_changed"] = 1;
}

const Handlers social = {
    {"friend/getfriendlist", sendFriends},
    {"friend/getrecommend", recommendFriends},
    {"friend/getfriendprofile", showFriend},
    {"friend/getfriendprofilebyinvitecode", searchByCode},
    {"friend/addfriend", addFriend},
    {"friend/delfriend", removeFriend},
    {"search/pc", searchPlayer},
    {"message/getmessagelist", sendMessages},
    {"invite/setinvitecode", setInviter},
    {"login/createuser", welcome},
    {"chat/cheer", cheer},
    {"chat/talkchat", talk},
    {"guild/index", sendGuild},
    {"guild/showguild", showGuild},
    {"guild/showmemberprofile", showMember},
    {"guild/getlogdetail", readLog},
    {"guild/createguildchat", sendGuild},
    {"guild/requestjoin", requestJoin},
    {"guild/joinrecommendedguild", requestJoin},
    {"guild/leave", leave},
    {"guild/changesetting", changeSetting},
    {"guild/changerole", changeRole},
    {"guild/removemember", removeMember},
    {"guild/listrequest", sendApplicants},
    {"guild/submitrequest", acceptApplicant},
    {"guild/removerequest", rejectApplicant},
    {"guild/removeallrequest", rejectApplicants},
    {"guild/scoutlist", sendScouted},
    {"guild/scout", scout},
    {"guild/removerequestscout", removeScout},
    {"guild/scoutingguilds", sendOffers},
    {"guild/changeusersetting", allowOffers},
    {"guild/submitrequestscout", acceptOffer},
    {"guild/recommendedsearchplayer", recommendPlayers},
    {"guild/recommendedsearchplayername", recommendPlayers},
    {"guild/recommendedsearchguild", recommendGuilds},
    {"guild/search", searchGuilds},
    {"search/guild", searchGuilds},
    {"search/guildsearchid", searchGuilds},
    {"player/setguildcond", setWishes},
    {"player/finishwatchingguildcond", watchWishes},
    {"player/setfreemessage", setFreeMessage},
};

} // namespace server::families
