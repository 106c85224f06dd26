#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>
#include <random>

namespace server::families {

namespace {

/// Everything that the client should know after a start, in place of whatever it knew of another player.
void sendAll(Visit& visit)
{
	goods::refresh(visit);
	people::sendOwnGuild(visit);
	visit.reply = {{"guild", nullptr}, {"other", nullptr}, {"other_guild", nullptr}, {"battle", nullptr}};
	for (const auto& [branch, value] : visit.pool.items())
		visit.send("#" + branch);
}

constexpr int bonusEvery = 10; // days, for the bonus on the sum of all days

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

/// One more day: its goods go into the present box. Later logins of that day bring nothing more, but for one: a new
/// player's client starts again between his first login and his first home page, so his second session shows it anew.
Json makeLoginBonus(Visit& visit, bool isSessionsFirst)
{
	const int today = int((visit.now + 9 * 3600) / 86400); // days begin at midnight in Japan
	Json& login = visit.notes["login"];
	const bool isNewDay = getInt(login, "day") != today;
	if (!isNewDay && !(isSessionsFirst && getInt(login, "is_unseen")))
		return Json::array();
	const int days = getInt(login, "days") + isNewDay;
	login = {{"day", today}, {"days", days}, {"is_unseen", int(isNewDay && days == 1)}};

	Json bonuses = Json::array();
	for (Json& sheet : makeSheets(visit, days)) {
		if (getInt(sheet, "is_total") && days % bonusEvery != 0)
			continue;
		const Json& reward = sheet["reward_item"];
		if (isNewDay)
			goods::sendPresent(visit, reward["type"], reward["id"], reward["num"], "ログインボーナス");
		bonuses.push_back(std::move(sheet));
	}
	return bonuses;
}

void showLoginBonus(Visit& visit)
{
	visit.reply["login_bonus"] = makeSheets(visit, getInt(visit.notes, "login.days"));
}

/// Also asked at every return to the home page, so notices go out once and are taken back then.
void logIn(Visit& visit)
{
	const Json data = visit.world.get("login", visit.now);
	const bool isFirst = getInt(visit.notes, "greeted") == 0;
	visit.notes["greeted"] = 1;
	people::sendOwnGuild(visit);
	for (const auto& [branch, value] : visit.pool.items())
		visit.send(branch);
	merge(visit.reply, data.value("always", Json::object()));
	merge(visit.reply, data.value("no_notice", Json::object()));
	if (isFirst)
		merge(visit.reply, data.value("notices", Json::object()));
	visit.reply["login_bonus"] = makeLoginBonus(visit, isFirst);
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

/// The first talks and faces, before any file has come.
void startTutorial(Visit& visit)
{
	for (const char* table : {"adventure_data", "event_graphic_data", "tutorial"})
		if (const Json& records = visit.world.getTable(table); !records.empty())
			visit.reply["st"][table] = records;
}

/// Steps of the tutorial that need an answer of their own are fusions; all others are only remembered.
void goOn(Visit& visit)
{
	constexpr int strengthens = 504, evolves = 506, last = 604;
	Json& pc = visit.pool["pc"];
	if (visit.form.has("tutorial_id"))
		pc["tutorial_id"] = visit.form.getInt("tutorial_id");
	if (visit.form.has("area_id"))
		pc["area_id"] = visit.form.getInt("area_id");
	const int step = getInt(pc, "tutorial_id");
	if (step >= last)
		pc["is_tutorial"] = 0;
	if (step == strengthens || step == evolves)
		if (Json* const card = cards::find(visit.pool, getInt(pc, "deck.0.0"))) {
			const Json before = *card;
			if (step == strengthens)
				cards::grow(visit.world, *card, 2000);
			visit.reply["pc"]["#mix_result"] = {{"coin", 100},      {"add_shop_point", 0}, {"is_new", 0},  {"atari", 0},
			                                    {"before", before}, {"after", *card},      {"plan", *card}};
			visit.send("pc.cards");
		}
	goods::sendPlayer(visit);
}

void finishCastleTutorial(Visit& visit)
{
	visit.pool["pc"]["castle_tutorial_status"] = 2;
	goods::sendPlayer(visit);
}

void finishWarTutorial(Visit& visit)
{
	visit.pool["pc"]["dorvel_tutorial_status"] = 2;
	goods::sendPlayer(visit);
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

/// The tree of content/server/skills.json at the player's levels.
void sendSkills(Visit& visit)
{
	Json list = visit.world.getRaw("skills").value("list", Json::object());
	const bool isOther = visit.form.has("pc_id") && visit.form.getText("pc_id") != getText(visit.pool, "pc.id");
	const int points = isOther ? 0 : getInt(visit.pool, "pc.direct_point");
	bool canAny = false;
	for (Json& skill : list) {
		const int level = isOther ? 1 : getInt(visit.notes, "skills." + std::to_string(getInt(skill, "ID")));
		const int most = getInt(skill, "max_level");
		skill["level"] = level;
		skill["is_open"] = level > 0 ? 1 : 0;
		skill["is_max"] = level >= most ? 1 : 0;
		skill["need_point"] = getInt(skill, "need_point") * (level + 1);
		const bool can = level < most && !isOther && points >= getInt(skill, "need_point");
		skill["can_levelup"] = can ? 1 : 0;
		canAny = canAny || can;
	}
	visit.reply["direct_skill"] = {{"#list", std::move(list)}, {"can_levelup", canAny ? 1 : 0}};
	if (isOther)
		visit.reply["other"]["direct_point"] = 0;
	goods::sendPlayer(visit);
}

void learnSkill(Visit& visit)
{
	const std::string id = std::to_string(visit.form.getInt("direct_id"));
	const Json& list = visit.world.getRaw("skills").value("list", Json::object());
	if (!list.contains(id))
		visit.refuse("この技能は覚えられません。");
	const int level = getInt(visit.notes, "skills." + id), price = getInt(list[id], "need_point") * (level + 1);
	const int points = getInt(visit.pool, "pc.direct_point");
	if (level >= getInt(list[id], "max_level") || points < price)
		visit.refuse("技能Pが足りません。");
	visit.pool["pc"]["direct_point"] = points - price;
	visit.notes["skills"][id] = level + 1;
	sendSkills(visit);
}

} // namespace

const Handlers entry = {
    {"datapool/all", sendAll},
    {"top/login", logIn},
    {"loginbonus/index", showLoginBonus},
    {"login/createpcdata", createPlayer},
    {"login/starttutorial", startTutorial},
    {"tutorial/progress", goOn},
    {"tutorial/quest", goOn},
    {"tutorial/finishcastletutorial", finishCastleTutorial},
    {"tutorial/finishdorveltutorial", finishWarTutorial},
    {"tutorial/finishdirecttutorial", finishSkillTutorial},
    {"option/setoptions", setOptions},
    {"transfer/index", sendTransfer},
    {"transfer/setpassword", setPassword},
    {"direct/index", sendSkills},
    {"direct/levelup", learnSkill},
};

} // namespace server::families
