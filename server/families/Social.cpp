#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include "engine/base/Strings.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int leader = 2;

Json getRows(const Visit& visit, const std::vector<std::string>& ids)
{
	Json rows = Json::array();
	for (const std::string& id : ids)
		if (Json row = people::getRow(visit, id); !row.is_null())
			rows.push_back(std::move(row));
	return rows;
}

std::vector<std::string> getKept(const Visit& visit, const char* list)
{
	return visit.notes.value(list, std::vector<std::string>());
}

/// Takes an id out of a list of the notes; false when it wasn't there.
bool drop(Visit& visit, const char* list, const std::string& id)
{
	std::vector<std::string> kept = getKept(visit, list);
	const bool wasThere = std::erase(kept, id) > 0;
	visit.notes[list] = std::move(kept);
	return wasThere;
}

void keep(Visit& visit, const char* list, const std::string& id)
{
	drop(visit, list, id);
	visit.notes[list].push_back(id);
}

bool contains(const std::string& text, const std::string& part)
{
	return text.find(part) != std::string::npos;
}

// --- friends -------------------------------------------------------------------------------------------------------

void sendFriends(Visit& visit)
{
	const Json friends = getRows(visit, getKept(visit, "friends"));
	visit.pool["pc"]["friend_num"] = friends.size();
	visit.pool["friend"]["friend_list"] = friends;
	visit.send("friend.friend_list");
	goods::sendPlayer(visit);
}

void recommendFriends(Visit& visit)
{
	const std::vector<std::string> friends = getKept(visit, "friends");
	Json rows = Json::array();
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
	Json rows = Json::array();
	for (const std::string& id : people::getAll(visit))
		if (Json row = people::getRow(visit, id); !name.empty() && contains(getText(row, "player_name"), name))
			rows.push_back(std::move(row));
	return rows;
}

void searchPlayer(Visit& visit)
{
	visit.reply["pc_list"] = search(visit, visit.form.getText("name"));
	if (visit.reply["pc_list"].empty())
		throw Refusal{2, "確認", "プレイヤーが見つかりません。"};
}

void searchByCode(Visit& visit)
{
	people::sendProfile(visit, visit.form.getText("invite_code")); // a sample player's code is his id
}

void addFriend(Visit& visit)
{
	const std::string id = visit.form.getText("friend_user_id");
	if (people::getRow(visit, id).is_null() || id == getText(visit.pool, "pc.id"))
		visit.refuse("フレンドに登録できません。");
	if (getInt(visit.pool, "pc.friend_num") >= getInt(visit.pool, "pc.friend_num_max"))
		visit.refuse("フレンド人数が上限に達しています。");
	keep(visit, "friends", id);
	sendFriends(visit);
}

void removeFriend(Visit& visit)
{
	drop(visit, "friends", visit.form.getText("friend_user_id"));
	sendFriends(visit);
}

void setInviter(Visit& visit)
{
	const std::string code = visit.form.getText("invite_code");
	if (!getText(visit.pool, "pc.inviter_pcid").empty() || people::getRow(visit, code).is_null() ||
	    code == getText(visit.pool, "pc.id"))
		visit.refuse("招待コードが違います。");
	visit.pool["pc"]["inviter_pcid"] = code;
	for (const Json& reward : visit.world.getTable("invite_code_bonus_data"))
		goods::sendPresent(visit, reward["item_type"], reward["item_id"], reward["item_vol"], "招待コードの特典");
	goods::sendPlayer(visit);
}

void cheer(Visit& visit)
{
	Json& pc = visit.pool["pc"];
	pc["bp"] = std::min(getInt(pc, "bp_max"), getInt(pc, "bp") + 1);
	pc["self_bp"] = 1;
	pc["target_bp"] = 1;
	goods::sendPlayer(visit);
}

// --- guilds --------------------------------------------------------------------------------------------------------

/// Past seasons of a league by the guild's place in it. A class is 0 to 4, for C to SS.
Json makeSeasons(std::initializer_list<int> rankings)
{
	Json seasons = Json::array();
	for (const int ranking : rankings)
		seasons.push_back(
		    {{"ranking", ranking}, {"class", std::max(0, 4 - ranking / 10)}, {"group", 1 + ranking % 12}});
	return seasons;
}

void sendGuild(Visit& visit)
{
	people::sendOwnGuild(visit);
	// By class: how often below the third place, then how often first, second and third.
	const Json awards = {{"1", {8, 3, 2, 1}}, {"2", {5, 2, 1, 1}}, {"3", {2, 0, 1, 0}}, {"4", {0, 0, 0, 0}}};
	visit.reply["my_guild_stats"] = {{"sokko_awards", awards},
	                                 {"tenka_awards", awards},
	                                 {"sokko_ranking_history", makeSeasons({12, 9, 15, 3})},
	                                 {"tenka_ranking_history", makeSeasons({30, 21})}};
	visit.reply["stats"]["guild"]["sokko_awards"] = {5, 4, 2, 15};
}

void showGuild(Visit& visit)
{
	const std::string id = visit.form.getText("id");
	const Json guild = people::getGuild(visit, id);
	if (guild.is_null())
		visit.refuse("そのギルドはありません。");
	visit.reply["#other_guild"] = guild;
	visit.reply["other_guild_stats"] = {{"sokko_awards", {{"1", {6, 1, 1, 2}}, {"2", {3, 0, 1, 0}}}},
	                                    {"tenka_awards", {{"1", {2, 0, 1, 0}}}},
	                                    {"sokko_ranking_history", makeSeasons({20, 18})},
	                                    {"tenka_ranking_history", makeSeasons({44})}};
	visit.reply["stats"]["guild"]["sokko_awards"] = {1, 2, 2, 9};
}

/// Guilds take everybody at once, or after their leader's word, which a sample leader never gives.
void join(Visit& visit, const std::string& id)
{
	const Json guild = people::getGuild(visit, id);
	if (guild.is_null())
		visit.refuse("そのギルドはありません。");
	const bool isOpen = getInt(guild, "recruit_type") == 1;
	visit.reply["is_join_done"] = isOpen ? 1 : 0;
	visit.reply["tutorial"]["is_joined"] = isOpen ? 1 : 0;
	if (!isOpen)
		return;
	visit.notes["guild"] = id;
	visit.notes["role"] = 0;
	visit.notes.erase("roles");
	visit.notes.erase("guild_settings");
	sendGuild(visit);
}

void requestJoin(Visit& visit)
{
	join(visit, visit.form.getText("guild_id"));
}

void leave(Visit& visit)
{
	for (const char* note : {"guild", "role", "roles", "guild_settings"})
		visit.notes.erase(note);
	people::sendOwnGuild(visit);
}

void changeSetting(Visit& visit)
{
	if (getInt(visit.notes, "role") == 0)
		visit.refuse("ギルド長だけが変更できます。");
	Json& settings = reach(visit.notes, "guild_settings");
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
	const int role = std::clamp(visit.form.getInt("role"), 0, leader);
	if (getInt(visit.notes, "role") != leader || people::getRow(visit, id).is_null())
		visit.refuse("役職を変更できません。");
	visit.notes["roles"][id] = role;
	if (role == leader)
		visit.notes["role"] = 0;
	sendGuild(visit);
}

void removeMember(Visit& visit)
{
	if (getInt(visit.notes, "role") == 0)
		visit.refuse("除名できません。");
	visit.notes["roles"][visit.form.getText("id")] = -1;
	sendGuild(visit);
}

// Players who ask to join, and players whom the guild has asked.

void sendApplicants(Visit& visit)
{
	const Json rows = getRows(visit, getKept(visit, "applicants"));
	visit.reply["guild_request_list"] = rows;
	visit.reply["guild_request_count"] = rows.size();
}

void acceptApplicant(Visit& visit)
{
	const std::string id = visit.form.getText("pc_id");
	if (!drop(visit, "applicants", id))
		visit.refuse("申請が見つかりません。");
	visit.notes["roles"][id] = 0;
	sendGuild(visit);
	sendApplicants(visit);
}

void rejectApplicant(Visit& visit)
{
	drop(visit, "applicants", visit.form.getText("pc_id"));
	sendApplicants(visit);
}

void rejectApplicants(Visit& visit)
{
	visit.notes["applicants"] = Json::array();
	sendApplicants(visit);
}

void sendScouted(Visit& visit)
{
	Json rows = getRows(visit, getKept(visit, "scouted"));
	for (Json& row : rows)
		row["is_scouting"] = 1;
	visit.reply["guild_request_scout_list"] = std::move(rows);
}

void scout(Visit& visit)
{
	if (people::getOwnGuild(visit).empty() || people::getRow(visit, visit.form.getText("pc_id")).is_null())
		visit.refuse("勧誘できません。");
	keep(visit, "scouted", visit.form.getText("pc_id"));
	sendScouted(visit);
}

void removeScout(Visit& visit)
{
	// The guild takes its offer back, or the player refuses one.
	drop(visit, "scouted", visit.form.getText("pc_id"));
	drop(visit, "offers", visit.form.getText("guild_id"));
	sendScouted(visit);
}

void sendOffers(Visit& visit)
{
	Json guilds = Json::array();
	for (const std::string& id : getKept(visit, "offers"))
		if (Json guild = people::getGuild(visit, id); !guild.is_null())
			guilds.push_back(std::move(guild));
	visit.reply["guild_scouted_count"] = guilds.size();
	visit.reply["scouting_guilds"] = std::move(guilds);
}

void acceptOffer(Visit& visit)
{
	const std::string id = visit.form.getText("guild_id");
	if (!drop(visit, "offers", id))
		visit.refuse("勧誘が見つかりません。");
	visit.notes["guild"] = id;
	visit.notes["role"] = 0;
	visit.reply["is_join_done"] = 1;
	sendGuild(visit);
	sendOffers(visit);
}

void recommendPlayers(Visit& visit)
{
	Json rows = Json::array();
	const std::string name = visit.form.getText("name");
	for (const std::string& id : people::getAll(visit)) {
		Json row = people::getRow(visit, id);
		if (getText(row, "guild_id").empty() && contains(getText(row, "player_name"), name))
			rows.push_back(std::move(row));
	}
	visit.reply["player"]["recommend_list"] = std::move(rows);
}

void searchGuilds(Visit& visit)
{
	const std::string name = visit.form.getText("name"), search = visit.form.getText("search_id");
	const int mood = visit.form.getInt("wish_mood", -1);
	Json found = Json::array();
	for (const std::string& id : people::getGuilds(visit)) {
		Json guild = people::getGuild(visit, id);
		if (contains(getText(guild, "name"), name) && (search.empty() || search == getText(guild, "search_id")) &&
		    (mood <= 0 || mood == getInt(guild, "wish_mood")))
			found.push_back(std::move(guild));
	}
	visit.reply["guild_list"] = std::move(found);
}

void setWishes(Visit& visit)
{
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

const Handlers social = {
    {"friend/getfriendlist", sendFriends},
    {"friend/getrecommend", recommendFriends},
    {"friend/getfriendprofile", showFriend},
    {"friend/getfriendprofilebyinvitecode", searchByCode},
    {"friend/addfriend", addFriend},
    {"friend/delfriend", removeFriend},
    {"search/pc", searchPlayer},
    {"invite/setinvitecode", setInviter},
    {"chat/cheer", cheer},
    {"guild/index", sendGuild},
    {"guild/showguild", showGuild},
    {"guild/showmemberprofile", showMember},
    {"guild/getlogdetail", sendGuild},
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
    {"guild/submitrequestscout", acceptOffer},
    {"guild/recommendedsearchplayer", recommendPlayers},
    {"guild/recommendedsearchplayername", recommendPlayers},
    {"guild/recommendedsearchguild", searchGuilds},
    {"guild/search", searchGuilds},
    {"search/guild", searchGuilds},
    {"search/guildsearchid", searchGuilds},
    {"player/setguildcond", setWishes},
    {"player/finishwatchingguildcond", watchWishes},
    {"player/setfreemessage", setFreeMessage},
};

} // namespace server::families
