/*
 * Presents one guild from its record, and its results from a separate place in the data pool. The
 * searches and the sorted list start from guildMemberList, which asks for the list on every call.
 * The awards and ranking histories go through getResult, where isOwn_ decides whose statistics are
 * read.
 */
#include "model/GuildData.h"

Ref<GuildData> GuildData::create(Dictionary* record, bool isOwn)
{
	Ref<GuildData> guild = createModel<GuildData>(record);
	guild->isOwn_ = isOwn;
	return guild;
}

Ref<GuildData> GuildData::getCurrent()
{
	Dictionary* record = dataPool().getDictionary("guild");
	// create would make an empty model even from null, so this test is what lets callers see that
	// there is no guild.
	return record ? create(record, true) : nullptr;
}

std::string GuildData::memberCountText() const
{
	return format("%d/%d", memberCount(), memberMax());
}

Ref<Array> GuildData::guildMemberList() const
{
	return GuildUserData::getUserList(getArray("member_list"));
}

Ref<Array> GuildData::guildMemberPowerSortedList() const
{
	Ref<Array> members = guildMemberList();
	const auto strengthOf = [](const Object* object) {
		// The unchecked cast relies on the list holding nothing but GuildUserData.
		const auto* member = static_cast<const GuildUserData*>(object);
		// Season points only break a tie in power: (600, 0) comes before (500, 20), and that
		// before (500, 10).
		return std::pair(member->mainTotalPower(), member->seasonUnionPoint());
	};
	members->sort([&](const Object* a, const Object* b) { return strengthOf(a) > strengthOf(b); });
	return members;
}

Ref<GuildUserData> GuildData::getUser(std::string_view player) const
{
	return findMember(&GuildUserData::playerID, player);
}

Ref<GuildUserData> GuildData::searchUserName(std::string_view name) const
{
	return findMember(&GuildUserData::playerName, name);
}

Ref<GuildUserData> GuildData::searchChatTag(std::string_view tag) const
{
	return findMember(&GuildUserData::tagName, tag);
}

int GuildData::userRole(std::string_view player) const
{
	const Ref<GuildUserData> member = getUser(player);
	// Someone who isn't in the member list gets 0.
	return member ? member->role() : 0;
}

int GuildData::graID() const
{
	const Dictionary* profile = getDictionary("leader_profile");
	// Either dictionary may be absent; getDicInt turns the null into 0.
	return getDicInt(profile ? profile->get<Dictionary>("card") : nullptr, "gra_id");
}

std::string GuildData::battleJoinString(int time)
{
	static constexpr std::array times = {"7:30〜8:00", "8:00〜8:30", "12:00〜12:30", "20:00〜20:30", "23:00〜23:30"};
	// An index outside 0 to 4 gives an empty text.
	return time >= 0 && time < int(times.size()) ? times[std::size_t(time)] : "";
}

std::array<int, 2> GuildData::getBattleTimes(std::string_view text)
{
	// Takes exactly one digit, a separator of one byte and another digit: "1,3" gives 1 and 3,
	// while "10,3" is too long and gives two zeros.
	if (text.size() != 3)
		return {0, 0};
	return {parseInt(text.substr(0, 1)), parseInt(text.substr(2))};
}

std::array<int, 4> GuildData::sokkoAwardsWithLevel(int level) const
{
	return getAwards("sokko_awards", level);
}

std::array<int, 4> GuildData::tenkaAwardsWithLevel(int level) const
{
	return getAwards("tenka_awards", level);
}

Dictionary* GuildData::rankingHistory(int index) const
{
	const auto* seasons = as<Array>(getResult("sokko_ranking_history"));
	return seasons ? seasons->get<Dictionary>(index) : nullptr;
}

Dictionary* GuildData::tenkaRankingHistory(int index) const
{
	const auto* seasons = as<Array>(getResult("tenka_ranking_history"));
	return seasons ? seasons->get<Dictionary>(index) : nullptr;
}

Object* GuildData::getResult(std::string_view key) const
{
	// The path for other guilds carries no guild ID, so the pool must hold the results of this
	// very guild when they are asked for.
	const Dictionary* results = dataPool().getDictionary(isOwn_ ? "my_guild_stats" : "other_guild_stats");
	return results ? results->get(key) : nullptr;
}

std::array<int, 4> GuildData::getAwards(std::string_view key, int level) const
{
	const auto* levels = as<Dictionary>(getResult(key));
	const auto* counts = levels ? levels->get<Array>(std::to_string(level)) : nullptr;
	// No counts, or fewer than four, give four zeros. Otherwise the first entry moves to the end:
	// 5, 1, 2, 3 is returned as 1, 2, 3, 5.
	if (!counts || counts->size() < 4)
		return {};
	// The server counts the lower places first.
	return {getArrayInt(counts, 1), getArrayInt(counts, 2), getArrayInt(counts, 3), getArrayInt(counts, 0)};
}

// The getter chooses which text is compared, so one loop serves IDs, names and tags. The first
// match in list order wins, and the returned Ref keeps that member alive after the list is gone.
Ref<GuildUserData> GuildData::findMember(std::string (GuildUserData::*getter)() const, std::string_view text) const
{
	const Ref<Array> members = guildMemberList();
	for (auto member : *members)
		if (auto* user = as<GuildUserData>(member); (user->*getter)() == text)
			return user;
	return nullptr;
}
