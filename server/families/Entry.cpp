#include "engine/base/Strings.h"
#include "server/Calendar.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Rankings.h"
#include "server/Results.h"

#include <algorithm>
#include <random>

namespace server::families {

namespace {

/// Everything that the client should know after a start, in place of whatever it knew of another player.
void sendAll(Visit& visit)
{
	for (Json& card : reach(visit.pool, "pc.cards")) {
		cards::limitSkills(visit.world, card); // skills may have grown less far since
		// Earlier versions gave the guide's cards one of the calendar.
		card["date"] = std::min(getInt(card, "date"), getInt(card, "id"));
	}
	replaceItems(visit);
	goods::refresh(visit);
	people::sendOwnGuild(visit);
	visit.reply = {{"guild", nullptr}, {"other", nullptr}, {"other_guild", nullptr}, {"battle", nullptr}};
	for (const auto& [branch, value] : visit.pool.items())
		visit.send("#" + branch);
}

constexpr int presentsADay = 3; // cards that a player may give away
constexpr int bonusEvery = 10;  // days, for the bonus on the sum of all days

/// The sheets of content/server/rewards.json as they stand after so many days.
Json makeSheets(Visit& visit, int days)
{
	Json sheets = visit.world.get("rewards", visit.now).value("login_bonus", Json::array());
	for (Json& sheet : sheets) {
		const int size = std::max(1, getInt(sheet, "num")), every = getInt(sheet, "is_total") ? bonusEvery : 1;
		auto getReward = [&](int number) {
			const std::string at = std::to_string((number + size - 1) % size);
			return Json{{"id", getInt(sheet, "item_id." + at)},
			            {"type", getInt(sheet, "item_type." + at)},
			            {"num", getInt(sheet, "item_num." + at)},
			            {"day", number * every}};
		};
		sheet["count"] = every > 1 ? days : 1 + (days + size - 1) % size;
		sheet["reward_item"] = getReward(days / every);
		sheet["next_reward_item"] = getReward(days / every + 1);
	}
	return sheets;
}

/// One more day: its goods go into the present box. Later logins of that day bring nothing more.
Json makeLoginBonus(Visit& visit)
{
	const int today = calendar::getDay(visit.now).number;
	Json& login = visit.notes["login"];
	if (getInt(login, "day") == today)
		return Json::array();
	const int days = getInt(login, "days") + 1;
	login = {{"day", today}, {"days", days}};
	static constexpr int battlePointsADay = 200; // that may be recovered
	visit.pool["pc"]["remaining_bp_recovery"] = battlePointsADay;
	visit.pool["pc"]["trade_left_num"] = presentsADay;

	Json bonuses = Json::array();
	for (Json& sheet : makeSheets(visit, days)) {
		if (getInt(sheet, "is_total") && days % bonusEvery != 0)
			continue;
		const Json& reward = sheet["reward_item"];
		goods::sendPresent(visit, reward["type"], reward["id"], reward["num"], "ログインボーナス");
		bonuses.push_back(std::move(sheet));
	}
	return bonuses;
}

/// The page names the day of the last reward for the sum of logins by its place among all days, up to the next reward.
void listByDay(Json& sheet)
{
	const int lastDay = getInt(sheet, "next_reward_item.day");
	for (const char* key : {"item_id", "item_type", "item_num"}) {
		const Json round = std::exchange(sheet[key], Json::array());
		for (int day = 1; day <= lastDay; ++day)
			sheet[key].push_back(day % bonusEvery == 0 ? round.at(std::size_t(day / bonusEvery - 1) % round.size())
			                                           : Json(0));
	}
	sheet["reward_item"]["id"] = 0;
}

void showLoginBonus(Visit& visit)
{
	Json sheets = makeSheets(visit, getInt(visit.notes, "login.days"));
	for (Json& sheet : sheets)
		if (getInt(sheet, "is_total"))
			listByDay(sheet);
	visit.reply["login_bonus"] = std::move(sheets);
}

/// Also asked at every return to the home page, so notices go out once and are taken back then.
void logIn(Visit& visit)
{
	const Json data = visit.world.get("login", visit.now);
	const bool isFirst = getInt(visit.notes, "greeted") == 0;
	visit.notes["greeted"] = 1;
	rankings::leaveResults(visit);
	const int lastDay = getInt(visit.notes, "login.day");
	const bool isFirstToday = lastDay != calendar::getDay(visit.now).number;
	visit.pool["pc"]["best_ranking"] = results::getBestRank(visit, getText(visit.pool, "pc.id"));
	people::sendOwnGuild(visit);
	people::sendFriends(visit);
	for (const auto& [branch, value] : visit.pool.items())
		visit.send(branch);
	merge(visit.reply, data.value("always", Json::object()));
	merge(visit.reply, data.value("no_notice", Json::object()));
	if (getInt(visit.pool, "pc.free_gacha_fg") == 0)
		visit.reply["top_balloon_text"]["gacha"] = "";
	answerApplication(visit);
	if (isFirstToday) {
		merge(visit.reply, data.value("notices", Json::object()));
		visit.reply["rookie_disp_flag"] = int(getInt(visit.pool, "pc.rookie") >= 0);
	}
	visit.reply["is_infomation_dialog_view"] = isFirstToday ? 0 : 1; // the news
	if (isFirst) {
		people::recommend(visit);
		visit.reply["mugen_return"] = int(hasOpenSeries(visit));
	}
	visit.reply["login_bonus"] = makeLoginBonus(visit);
	if (const bool isBack = lastDay != 0 && isFirstToday; isBack) {
		cheerBeginner(visit);
		announceCards(visit);
		thankForHelp(visit);
	}
	const Json applicants = visit.notes.value("applicants", Json::array()),
	           offers = visit.notes.value("offers", Json::array());
	visit.reply["guild_request_count"] = applicants.size();
	visit.reply["guild_scouted_count"] = offers.size();
	goods::sendPlayer(visit);
}

/// The account exists; now it gets its player.
void createPlayer(Visit& visit)
{
	sendAll(visit);
}

void finishSkillTutorial(Visit& visit)
{
	visit.pool["pc"]["direct_tutorial_status"] = 2;
	goods::sendPlayer(visit);
}

void setOptions(Visit& visit)
{
	for (const char* option : {"can_dorvel_notification", "can_catle_notification", "can_scout_notification",
	                           "can_guild_notification", "can_member_notification"})
		if (visit.form.has(option))
			visit.pool["pc"][option] = visit.form.getInt(option) != 0 ? 1 : 0;
	goods::sendPlayer(visit);
}

void readNews(Visit& visit)
{
	visit.notes["read"]["news"] = visit.now;
}

// --- take-over -----------------------------------------------------------------------------------------------------

void sendTransfer(Visit& visit)
{
	Json& transfer = reach(visit.notes, "transfer");
	if (getText(transfer, "code").empty()) {
		std::random_device random;
		std::string code;
		for (int i = 0; i < 12; ++i)
			code += char('0' + random() % 10);
		transfer = {{"code", code}, {"password", ""}};
	}
	visit.reply["transfer"] = transfer;
}

void setPassword(Visit& visit)
{
	const std::string password = visit.form.getText("password");
	const bool isPlain = std::all_of(password.begin(), password.end(), [](char c) {
		return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
	});
	if (password.size() < 5 || password.size() > 15 || !isPlain)
		visit.refuse("パスワードは5文字以上15文字以内の\n英数字で設定してください。", "エラー");
	sendTransfer(visit);
	visit.notes["transfer"]["password"] = password;
	sendTransfer(visit);
}

// --- the player's own skills ---------------------------------------------------------------------------------------

/// The tree of content/server/skills.json at the levels of the player, or of another one.
Json makeSkills(const Visit& visit, bool isOther)
{
	Json list = visit.world.getRaw("skills").value("list", Json::object());
	const int points = isOther ? 0 : getInt(visit.pool, "pc.direct_point");
	const auto getLevel = [&](int id) {
		return isOther ? std::max(0, 3 - id % 4) : getInt(visit.notes, "skills." + std::to_string(id));
	};
	int root = 0; // a skill names its parent by its place after the root, from 1
	for (Json& skill : list) {
		const int id = getInt(skill, "ID"), parent = getInt(skill, "parent_id");
		root = parent == 0 ? id : root;
		const int level = getLevel(id), most = getInt(skill, "max_level");
		const bool isOpen = parent == 0 || level > 0 || getLevel(root + parent - 1) > 0;
		skill["level"] = level;
		skill["is_open"] = isOpen ? 1 : 0;
		skill["is_max"] = level >= most ? 1 : 0;
		skill["need_point"] = getInt(skill, "need_point") * (level + 1);
		const bool can = isOpen && level < most && !isOther && points >= getInt(skill, "need_point");
		skill["can_levelup"] = can ? 1 : 0;
	}
	return list;
}

void sendSkills(Visit& visit)
{
	const bool isOther = visit.form.has("pc_id") && visit.form.getText("pc_id") != getText(visit.pool, "pc.id");
	visit.reply["direct_skill"]["#list"] = makeSkills(visit, isOther);
	if (isOther)
		visit.reply["other"]["direct_point"] = 0;
	goods::sendPlayer(visit);
}

void learnSkill(Visit& visit)
{
	const std::string id = std::to_string(visit.form.getInt("direct_id"));
	const Json list = makeSkills(visit, false);
	if (!list.contains(id) || getInt(list[id], "is_open") == 0)
		visit.refuse("この技能は覚えられません。");
	if (getInt(list[id], "can_levelup") == 0)
		visit.refuse("技能Pが足りません。");
	visit.pool["pc"]["direct_point"] = getInt(visit.pool, "pc.direct_point") - getInt(list[id], "need_point");
	visit.notes["skills"][id] = getInt(list[id], "level") + 1;
	sendSkills(visit);
}

} // namespace

void sendSigns(Visit& visit)
{
	const bool canLearn = getInt(visit.pool, "pc.direct_tutorial_status") != 0 &&
	                      std::ranges::any_of(makeSkills(visit, false),
	                                          [](const Json& skill) { return getInt(skill, "can_levelup") != 0; });
	const std::int64_t newest = std::max(calendar::getWeek(visit.now).begin, calendar::getMonth(visit.now).begin);
	visit.reply["direct_skill"]["can_levelup"] = int(canLearn);
	visit.reply["is_new_info"] = int(getTime(visit.notes, "read.news") < newest);
	visit.reply["is_new_message"] = int(hasUnreadMessages(visit));
	visit.reply["has_new_guild_log"] = getInt(visit.notes, "has_log_news");
	visit.pool["pc"]["achievement_balloon"] = countWaitingRewards(visit);
	visit.send("pc.achievement_balloon");

	// Footer and home page call to the war and the siege only whom they let in.
	if (getInt(visit.pool, "pc.level") < people::beginnersBelow)
		visit.reply["gvg_info"].update(
		    {{"is_combat_ongoing", 0}, {"balloon_text", engine::format("レベル%dから参戦！", people::beginnersBelow)}});
	if (!isSiegeOpen(visit))
		visit.reply["raid_info"]["is_raid_active"] = 0;
}

const Handlers entry = {
    {"datapool/all", sendAll},
    {"top/login", logIn},
    {"top/checkinfo", readNews},
    {"loginbonus/index", showLoginBonus},
    {"login/createpcdata", createPlayer},
    {"tutorial/finishdirecttutorial", finishSkillTutorial},
    {"option/setoptions", setOptions},
    {"transfer/index", sendTransfer},
    {"transfer/setpassword", setPassword},
    {"direct/index", sendSkills},
    {"direct/levelup", learnSkill},
};

} // namespace server::families
