// A guild with its members.
#pragma once

#include "model/GuildUserData.h"

#include <array>

class GuildData : public DataModelBase {
public:
	/// Results and awards are those of the player's own guild, or of the other one that was fetched last.
	static Ref<GuildData> create(Dictionary* record, bool isOwn);
	/// The player's guild; null without one.
	static Ref<GuildData> getCurrent();

	virtual std::string guildID() const { return getString("id"); }
	virtual std::string searchGuildID() const { return getString("search_id"); }
	virtual std::string name() const { return getString("name"); }
	virtual std::string message() const { return getString("message"); }
	virtual int mood() const { return getInt("wish_mood"); }
	virtual int activeTime() const { return getInt("active_time_main"); }
	virtual int recruitType() const { return getInt("recruit_type"); }
	virtual int scoutFlag() const { return getInt("is_scouted"); }
	/// Is it the first guild of all?
	bool isMyGuildCreate() const { return guildID() == "1"; }
	/// May be null.
	Array* getLogList() const { return getArray("log_list"); }

	// --- members, as GuildUserData; null for who isn't one
	virtual int memberCount() const { return getInt("member_num"); }
	virtual int memberMax() const { return getInt("member_max"); }
	/// "12/30"
	virtual std::string memberCountText() const;
	virtual Ref<Array> guildMemberList() const;
	/// The strongest first; equally strong ones by their points of the season.
	virtual Ref<Array> guildMemberPowerSortedList() const;
	virtual Ref<GuildUserData> getUser(std::string_view player) const;
	virtual Ref<GuildUserData> searchUserName(std::string_view name) const;
	virtual Ref<GuildUserData> searchChatTag(std::string_view tag) const;
	/// A GuildUserData::Role; 0 for who isn't a member.
	int userRole(std::string_view player) const;

	// --- the leader
	virtual Ref<GuildUserData> guildMaster() const { return getUser(getString("leader_id")); }
	virtual std::string leaderName() const { return getString("leader_name"); }
	virtual int getLeaderCardID() const { return getDicInt(getDictionary("leader_profile"), "card_id"); }
	virtual int graID() const;

	// --- the player's own role in it
	virtual bool isLeader() const { return getInt("my_role") == GuildUserData::leader; }
	virtual bool isSubLeader() const { return getInt("my_role") == GuildUserData::subLeader; }
	virtual bool isNormal() const { return getInt("my_role") == GuildUserData::member; }

	// --- the two times of day at which the guild fights
	virtual int battleJoin1() const { return getBattleTimes(getString("battle_join_timezone"))[0]; }
	virtual int battleJoin2() const { return getBattleTimes(getString("battle_join_timezone"))[1]; }
	/// "7:30〜8:00" for 0, up to 4; "" for any other.
	static std::string battleJoinString(int time);
	/// "2,4" as two numbers; 0 and 0 for any text that isn't of this form.
	static std::array<int, 2> getBattleTimes(std::string_view text);

	// --- the guild war
	virtual int rank() const { return getInt("union_rank"); }
	virtual int level() const { return getInt("level"); }
	virtual std::string levelDisplayName() const { return getString("level_display_name"); }
	virtual int groupNumber() const { return getInt("group_number"); }
	virtual int leagueRank() const { return getInt("ranking"); }
	virtual int mapPoint() const { return getInt("map_point"); }
	/// How often the guild came first, second, third and lower in a league of that level: the normal ones, and the top
	/// one.
	std::array<int, 4> sokkoAwardsWithLevel(int level) const;
	std::array<int, 4> tenkaAwardsWithLevel(int level) const;
	/// "ranking", "class" and "group" of a past season; null where there is none.
	Dictionary* rankingHistory(int index) const;
	Dictionary* tenkaRankingHistory(int index) const;

private:
	friend class DataModelBase;

	/// In the pool, of this guild's results.
	Object* getResult(std::string_view key) const;
	std::array<int, 4> getAwards(std::string_view key, int level) const;
	/// The first member of whom the getter says so.
	Ref<GuildUserData> findMember(std::string (GuildUserData::*getter)() const, std::string_view text) const;

	bool isOwn_ = false;
};
