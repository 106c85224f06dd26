// The rules at work in the sample world: the same end at any frame rate, every skill, and the balance of the quests.
//
// With VELMORA_SEEDS=20 the balance is played for all battles with that many seeds each, and printed.
#include "Classes/JXPurgeScene.h"
#include "Classes/battle/GameScene.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Random.h"
#include "net/QVDataPool.h"
#include "tour/Battles.h"
#include "tour/Walk.h"
#include "util/PicoJson.h"

#include <set>
#include <unistd.h>

namespace {

// The tests rely on the order of these numbers: the road after the guide is whatever lies above
// lastGuidedQuest and up to lastQuest, so the side stories 1 to 3 and the endless quest fall out
// of it.
constexpr int firstQuest = 101, lastGuidedQuest = 103, lastQuest = 409, endlessQuest = 901;
/// A great warlord, and the level to which a newcomer's spare cards bring her.
constexpr int guidesGift = 102, firstLevelOfGift = 16;
constexpr int afterTheGuide[] = {104, 105, 106, 107, 108, 109, 201, 202, 203, 204, 205, 206, 207, 208, 209};
// From these IDs on a skill needs no card that has it, see SomebodyHasEveryKindOfSkill.
constexpr int firstBossAttack = 901, firstEnemyPassive = 301;

/// Takes the battle that has begun off the screen, so that it can be played again.
void leave(Walk& walk)
{
	// Whoever holds a reference to the battle has to be done with it before this call. The
	// battle's data stays in the pool, and beginAgain() builds the next scene from it.
	walk.getStage().replaceScene(Scene::create());
	walk.frames(2);
}

// Starts a battle through the given call and leaves its scene at once. What remains is the data in
// the pool, which play() can then use for as many battles as it likes. A later call puts another
// battle there, so the figures of one battle have to be taken before the next is prepared.
void prepare(Walk& walk, const std::function<void()>& start)
{
	JXPurgeScene::purge(); // as on a player's way through the hub
	walk.changePlayer("pc.ap_time", "0");
	start();
	battles::arrive(walk);
	leave(walk);
}

void prepareQuest(Walk& walk, int quest, const std::string& helper = "")
{
	prepare(walk, [&] { battles::startQuest(walk, quest, helper); });
}

// Needs a battle in the pool from prepare(). The seed is set before the scene is built, so that
// whatever is drawn while building it already follows from the seed.
screenBattle& beginAgain(Walk& walk, unsigned seed)
{
	battleDataController::sharedInstance()->getRandom().seed(seed);
	walk.getStage().replaceScene(GameScene::scene());
	return *screenBattle::prepare();
}

// Checks neither the price nor the targets. SteadyPlayer looks at both beforehand, and
// EverySkillPlaysToItsEnd fills the gauge first.
void fire(screenBattle& battle, const ZKUnit& unit)
{
	battle.charaTapEx(unit.getUnitNumber());
	battle.actionStartSkillInstruct();
}

/// A player who looks every second, and fires his units' skills in turn: when the next can be paid and has somebody to
/// reach, and enemies are near.
class SteadyPlayer {
public:
	void look(screenBattle& battle)
	{
		const int frame = battle.getFrameCount();
		const fieldImage& field = *battle.getFieldImage();
		// He looks at frames 29, 59, 89 and so on. The battle's count can stay the same over
		// several frames of the stage, and lookedAt_ keeps him from acting twice on one count,
		// which would make the result depend on the frame rate.
		if (frame % 30 != 29 || frame == lookedAt_ || battle.getPlaySkill() || battle.isEndRequested())
			return;
		lookedAt_ = frame;
		const auto isNear = [](const ZKEnemy* enemy) { return enemy->getPositionY() < 800 && !enemy->isDie(); };
		ZKUnit* const unit = field.getUnits()[turn_ % field.getUnits().size()];
		const SpecialSkillOne* const skill = battle.getActiveSkillOne(unit);
		// While no enemy is near or the gauge is too low, the turn stays with this unit, so that a
		// dear skill is saved for and not passed over for a cheaper one.
		if (!std::ranges::any_of(field.getEnemyUnits(), isNear) ||
		    battle.getSkillNum() < skill->getUseGauge() * screenBattle::skillPointUnit)
			return;
		// The turn goes on before the last check. A unit that can't use its skill, or would reach
		// nobody alive, loses its turn and doesn't hold up the others. With five units, turn 7
		// belongs to the one at index 2.
		++turn_;
		if (battle.canUseSkill(unit) && !getLiving(skill->checkSkillImpactUnit(unit)).empty())
			fire(battle, *unit);
	}

private:
	int lookedAt_ = 0;
	std::size_t turn_ = 0;
};

// What play() reports. The frames are the battle's own, while the seconds add up the steps given
// to the stage, so only the seconds may differ between frame rates.
struct Outcome {
	bool isWon = false;
	int frames = 0, fallen = 0, defeated = 0, castleDamage = 0;
	double seconds = 0;
	/// Of everybody's place and HP in every frame.
	std::size_t course = 0;
};

// The defaults are the plain case: seed 1, skills in use, nothing drawn, and the stage's least
// step each time.
struct Playing {
	unsigned seed = 1;
	bool usesSkills = true, isDrawn = false;
	std::function<float()> getFrameTime = [] { return Stage::leastStep; };
};

// Plays the battle in the pool from its beginning to its end, and leaves its data there for the
// next run. A battle that isn't decided after 3600 played seconds is broken off and fails the
// expectation below the loop.
Outcome play(Walk& walk, const Playing& how)
{
	screenBattle& battle = beginAgain(walk, how.seed);
	const fieldImage& field = *battle.getFieldImage();
	SteadyPlayer player;
	Outcome outcome;
	for (int frame = 0; !battle.isEndRequested() && outcome.seconds < 3600; ++frame) {
		if (how.usesSkills)
			player.look(battle);
		const float seconds = how.getFrameTime();
		walk.getStage().setDrawing(how.isDrawn && frame % 20 == 0);
		walk.getStage().runFrame(seconds);
		outcome.seconds += seconds;
		// The stage may run a frame in which the battle's count doesn't move. Hashing the same
		// state again would give a different course at 60 frames a second than at 30.
		if (std::exchange(outcome.frames, battle.getFrameCount()) == battle.getFrameCount())
			continue;
		// Own units come first and enemies second, in a fixed order, because the hash depends on
		// the order of its values. It may overflow, which merely wraps around for an unsigned
		// number.
		for (const bool enemies : {false, true})
			for (const Units side = getSide(enemies); const ZKUnitBase* unit : side)
				for (const float value : {unit->getPositionX(), unit->getPositionY(), float(unit->getHP())})
					outcome.course = outcome.course * 31 + std::hash<float>()(value);
	}
	EXPECT_TRUE(battle.isEndRequested());
	const castleUnit* const castle = field.getCastleUnit();
	// Where there is a castle, its fall decides. The figures have to be read before leave() takes
	// the scene away.
	outcome.isWon = castle ? castle->isDie() : battle.checkWin();
	outcome.castleDamage = castle ? castle->getCastleDamageNowBattle() : 0;
	outcome.fallen = battle.getDeadUnitNum();
	outcome.defeated = battle.getDeadEnemyNum();
	leave(walk);
	return outcome;
}

/// Averages over seeds.
struct Figures {
	double wins = 0, seconds = 0, fallen = 0, defeated = 0, castleDamage = 0;
};

// Plays the prepared battle with the seeds 1, 2, 3 and so on, thus the same ones for each caller.
// Every run adds its share: with four seeds a win counts 0.25, and two wins make 0.5. No seeds
// give zeros.
Figures playSeeds(Walk& walk, int seeds, bool usesSkills = true)
{
	Figures figures;
	for (int seed = 1; seed <= seeds; ++seed) {
		const Outcome outcome = play(walk, {.seed = unsigned(seed), .usesSkills = usesSkills});
		figures.wins += double(outcome.isWon) / seeds;
		figures.seconds += outcome.seconds / seeds;
		figures.fallen += double(outcome.fallen) / seeds;
		figures.defeated += double(outcome.defeated) / seeds;
		figures.castleDamage += double(outcome.castleDamage) / seeds;
	}
	return figures;
}

const Dictionary& getTable(const char* name)
{
	return *dataPool().getDictionary(format("st.%s", name));
}

// Does nothing unless VELMORA_SEEDS is set. It prepares one battle after another and so replaces
// the one in the pool, which is why the tests call it last.
void printBalance(Walk& walk, bool hasGuild)
{
	const char* const seeds = std::getenv("VELMORA_SEEDS");
	if (!seeds)
		return;
	alarm(0); // a walk's limit of time
	const auto print = [&](const std::string& battle) {
		// Both rounds use the same seeds, so the difference between them comes from the skills.
		const Figures with = playSeeds(walk, parseInt(seeds)), without = playSeeds(walk, parseInt(seeds), false);
		std::printf(
		    "%-6s won %3.0f %% in %3.0f s, %.1f fallen, %3.0f defeated, castle -%.0f; without skills won %3.0f %%\n",
		    battle.c_str(), with.wins * 100, with.seconds, with.fallen, with.defeated, with.castleDamage,
		    without.wins * 100);
	};
	for (const auto quest : getTable("scenario_data")) {
		prepareQuest(walk, parseInt(quest.key));
		print(quest.key);
	}
	if (!hasGuild)
		return;
	prepare(walk, [&] { battles::startGuildWar(walk); });
	print("war");
	// Boss 0 stands for the siege of a castle, as the label below tells.
	for (const int boss : {0, 9001}) {
		prepare(walk, [&] { battles::startSiege(walk, boss); });
		print(boss == 0 ? "castle" : "raid");
	}
}

/// A new player as the guide lets him go, in a guild.
class Graduate {
public:
	enum Helper { weakest, middle, strongest };

	explicit Graduate(Walk& walk) : walk_(walk)
	{
		// Sends a form to the sample server directly and parses its answer, without any screen.
		// The second request needs the user's ID and token from the first.
		const auto ask = [&](const char* path, const std::string& form) {
			return PicoJson::parseObject(walk.getServer().ask(path, form));
		};
		const Ref<Dictionary> session = ask("login/createSessionForDebug", "name=newcomer");
		ask("tutorial/progress", format("tutorial_id=604&_user_id=%s&_token=%s",
		                                textOf(session->get<Dictionary>("cookie")->get("user_id")).c_str(),
		                                textOf(session->get<Dictionary>("cookie")->get("token")).c_str()));
		walk.makePlayer("newcomer");
		// The inner quotes belong to the value: the guild's ID is a text. It has to be set before
		// the game begins at home.
		walk.changePlayer("notes.guild", R"("1001")");
		walk.beginAtHome();
		walk.drawsEvery = 0;
		findHelpers();
	}

	/// To which he brings all five warlords when he fuses what so many quests have left him.
	static int getLevelAfter(int quests)
	{
		// Level n is passed once 30 * n * (n + 1) is covered. No quest leaves level 1. One gives
		// 500, which covers 360 for level 3 but not 600 for level 4, so he stands at 4. After 14
		// quests it is 15, and after 27 it is 21.
		constexpr int experience = 500; // of a quest's spare cards, for each of the five
		int level = 1;
		while (30 * level * (level + 1) <= experience * quests)
			++level;
		return level;
	}

	/// With his own warlords at that level; the one whom the guide has given him may be further.
	Figures fight(int quest, Helper helper, int level, int seeds = 1, int giftsLevel = 1)
	{
		// The quest has to be prepared first, since that puts the team into the pool whose numbers
		// are overwritten here. The scenes that playSeeds() builds then start from the new ones.
		prepareQuest(walk_, quest, helpers_.at(helper));
		for (const Ref<Object> object : *dataPool().getArray("battle.my")) {
			Dictionary& fighter = *as<Dictionary>(object);
			const Dictionary& kind = *fighter.get<Dictionary>("card");
			// The borrowed helper keeps the strength that came with him.
			if (textOf(fighter.get("helper_id")) != "0")
				continue;
			// The gift never falls behind the others: with level 1 and giftsLevel 16 she fights at
			// 16, with level 20 and giftsLevel 1 at 20.
			const int reached = intOf(fighter.get("card_id")) == guidesGift ? std::max(level, giftsLevel) : level;
			// A value is its base plus the gain per level times the level, so a base of 100 and a
			// gain of 10 make 140 at level 4. The remaining HP are set along with the HP, so that
			// nobody enters wounded.
			for (const auto& [key, from] : {std::pair<const char*, std::string>{"atk", "attack_power"},
			                                {"def", "defense_power"},
			                                {"hp", "hp"},
			                                {"hp_remain", "hp"}})
				fighter.set(key,
				            intOf(kind.get(from + "_base_value")) + intOf(kind.get(from + "_level_value")) * reached);
		}
		return playSeeds(walk_, seeds);
	}

private:
	void findHelpers()
	{
		// Called for the list of helpers in the pool, which is read next. The helper it returns
		// isn't needed.
		battles::getSomeHelper(walk_);
		std::vector<std::pair<int, std::string>> list;
		for (const Ref<Object> row : *dataPool().getArray("helper.helperProfile")) {
			const Dictionary& card = *as<Dictionary>(row)->get<Dictionary>("card");
			list.emplace_back(intOf(card.get("atk")) + intOf(card.get("def")) + intOf(card.get("hp")),
			                  textOf(as<Dictionary>(row)->get("player_user_id")));
		}
		// Sorts by the sum of attack, defense and HP, and by the user's ID where sums are equal,
		// so that the choice is the same in each run.
		std::ranges::sort(list);
		// The order has to match the enum Helper, whose values are the indices. The list needs at
		// least one row; with four rows the middle one is the third.
		helpers_ = {list.front().second, list.at(list.size() / 2).second, list.back().second};
	}

	Walk& walk_;
	std::vector<std::string> helpers_;
};

void printRoad(Graduate& player)
{
	const char* const seeds = std::getenv("VELMORA_SEEDS");
	if (!seeds)
		return;
	alarm(0); // a walk's limit of time
	std::printf("Wins and fallen with the weakest, a middle and the strongest helper:\n");
	for (int won = 0; const auto quest : getTable("scenario_data")) {
		const int id = parseInt(quest.key);
		if (id <= lastGuidedQuest || id > lastQuest)
			continue;
		// Quests that were skipped above don't count as won. The first one printed is fought at
		// level 1, the second at 4.
		const int reached = Graduate::getLevelAfter(won++);
		std::printf("%d", id);
		// Three ways to play on: nothing strengthened, the gift alone at level 16, and all five at
		// the level that the quests so far allow.
		for (const auto& [level, gift] : {std::pair{1, 1}, {1, firstLevelOfGift}, {reached, reached}}) {
			std::printf("  level %d and %-2d", level, gift);
			for (const auto helper : {Graduate::weakest, Graduate::middle, Graduate::strongest}) {
				const Figures end = player.fight(id, helper, level, parseInt(seeds), gift);
				std::printf(" %3.0f %% %.1f", end.wins * 100, end.fallen);
			}
		}
		std::printf("\n");
	}
}

/// The numbers that the records of a table have under these keys, in lists or alone.
std::set<int> collect(const char* table, std::initializer_list<const char*> keys)
{
	std::set<int> numbers;
	for (const auto record : getTable(table)) {
		for (const char* key : keys) {
			Object* const value = as<Dictionary>(record.value)->get(key);
			// A single value is wrapped into a list, so that both forms go through the same loop.
			const Ref<Array> list = is<Array>(value) ? Ref(as<Array>(value)) : Array::create({value});
			for (const Ref<Object> number : *list)
				numbers.insert(intOf(number));
		}
	}
	return numbers;
}

// Both ends of a span belong to it. Numbers beyond the spans are no failure; this finds gaps only.
void expectAll(const std::set<int>& found, const char* what, std::initializer_list<std::pair<int, int>> spans)
{
	for (const auto& [first, last] : spans)
		for (int number = first; number <= last; ++number)
			EXPECT_TRUE(found.contains(number)) << what << " " << number;
}

/// Gives everybody of the team in the pool that one skill.
void teach(const char* key, int skill)
{
	// Changes the data in the pool and not a running battle, so it has to come before
	// beginAgain().
	for (const Ref<Object> fighter : *dataPool().getArray("battle.my"))
		as<Dictionary>(fighter)->set(key, Array::create({Integer::create(skill)}));
}

} // namespace

WALK(BattleRules, EndsTheSameAtAnyFrameRate)
{
	beginAtHome();
	// A fixed seed makes the uneven steps the same in each run of the test.
	Random jitter(5);
	const auto compare = [&](const char* battle) {
		// The seconds are left out on purpose, since they depend on the width of the steps. The
		// course covers everybody's way, so two battles that merely end alike don't pass as equal.
		const auto describe = [&](const Playing& how) {
			const Outcome end = play(*this, how);
			return std::tuple(end.isWon, end.frames, end.fallen, end.defeated, end.castleDamage, end.course);
		};
		const auto expected = describe({});
		EXPECT_EQ(describe({.isDrawn = true}), expected) << battle;
		EXPECT_EQ(describe({.getFrameTime = [] { return 1.f / 60; }}), expected) << battle;
		EXPECT_EQ(describe({.getFrameTime = [] { return 0.125f; }}), expected) << battle;
		// Steps between 0.005 and about 0.072 seconds, changing from frame to frame.
		EXPECT_EQ(describe({.getFrameTime = [&] { return 0.005f + float(jitter.nextFraction()) / 15; }}), expected)
		    << battle;
		// Another seed has to change something. Otherwise the equalities above would prove
		// nothing.
		EXPECT_NE(describe({.seed = 2}), expected) << battle;
	};
	prepareQuest(*this, 305, battles::getSomeHelper(*this));
	compare("quest");
	prepare(*this, [&] { battles::startSiege(*this, 9002); });
	compare("raid");
}

WALK(BattleRules, SomebodyHasEveryKindOfSkill)
{
	beginAtHome();
	const std::set<int> specials = collect("card_data", {"active_id"}), passives = collect("card_data", {"passive_id"});
	for (const int id : collect("active_skill_data", {"ID"}))
		EXPECT_TRUE(specials.contains(id) || id >= firstBossAttack) << "nobody has the special skill " << id;
	for (const int id : collect("passive_skill_data", {"ID"}))
		EXPECT_TRUE(passives.contains(id) || id >= firstEnemyPassive) << "nobody has the passive skill " << id;

	const auto ofSpecials = [](const char* key) { return collect("active_skill_data", {key}); };
	// Special and passive skills share these numbers, so a kind counts as present if either table
	// has it.
	std::set<int> kinds = ofSpecials("change_param");
	kinds.merge(collect("passive_skill_data", {"changeParam"}));
	expectAll(kinds, "kind", {{1, 10}, {21, 25}, {31, 35}, {41, 42}, {101, 101}});
	expectAll(ofSpecials("skill_type"), "type", {{5, 7}});
	expectAll(ofSpecials("enemy_limit_type"), "enemy limit", {{1, 4}});
	expectAll(ofSpecials("impact_range"), "range",
	          {{0, 5}, {10, 13}, {21, 27}, {40, 50}, {1001, 1006}, {1031, 1039}, {1099, 1110}});
	expectAll(collect("passive_skill_data", {"checkActive"}), "timing", {{0, 3}});
	expectAll(collect("passive_skill_data", {"checkProvision"}), "condition",
	          {{1, 4}, {11, 12}, {21, 21}, {31, 33}, {41, 42}, {99, 99}});
	expectAll(collect("passive_skill_data", {"checkRange1", "checkRange2"}), "targets",
	          {{1, 7}, {11, 16}, {21, 21}, {31, 46}, {99, 110}});

	// A condition that looks at any other area sees nobody, and its skill never fires. Those of single places (31 to
	// 39) would, but the formation doesn't know them and shows the skill as idle.
	std::set<int> areas = {0, 99, 100};
	for (const auto& [first, last] : {std::pair(1, 7), {40, 40}, {104, 110}})
		for (int area = first; area <= last; ++area)
			areas.insert(area);
	// Unlike expectAll() this compares whole sets: an area too many fails as well as a missing
	// one.
	EXPECT_EQ(collect("passive_skill_data", {"checkPos1", "checkPos2"}), areas);
}

WALK(BattleRules, EverySkillPlaysToItsEnd)
{
	beginAtHome();
	drawsEvery = 0;
	prepareQuest(*this, lastQuest);
	const std::set<int> pictured = {104, 134, 141, 153, 155, 156, 186, 203, 241};
	const auto beginFight = [&]() -> screenBattle& {
		// Each skill gets a fresh battle with the same seed, so that none of them sees what an
		// earlier one did.
		screenBattle& battle = beginAgain(*this, 1);
		until([&] { return battle.getFrameCount() > 200; }, "the first enemies", 60);
		return battle;
	};
	const auto watch = [&](const screenBattle& battle, int id, int framesToPicture) {
		if (pictured.contains(id)) {
			frames(framesToPicture);
			picture(format("skill %d", id));
		}
		// The count is taken after the picture. The battle then has to go on by more than 30
		// frames of its own, which it can't if the skill never lets go of it.
		until([&, frame = battle.getFrameCount()] { return battle.getFrameCount() > frame + 30; }, "the skill's end");
		leave(*this);
	};

	// Replaces the passive skills of the team, which could otherwise get in the way of the special
	// skill under test.
	teach("passive_id", 0);
	for (const int id : collect("active_skill_data", {"ID"})) {
		teach("active_id", id);
		screenBattle& battle = beginFight();
		battle.addSkillNum(battle.getSkillNumMax());
		const ZKUnit& user = *battle.getFieldImage()->getUnits().at(2);
		// Some skills aren't meant for this type of battle. Firing one of them must not start it,
		// so the expectation follows this answer and isn't simply true.
		const bool isAllowed = battle.getActiveSkillOne(&user)->isPlaySkillToBattleType();
		fire(battle, user);
		EXPECT_EQ(battle.getPlaySkill(), isAllowed) << id;
		watch(battle, id, id == 104 ? 18 : id == 155 || id == 156 ? 38 : 48);
	}

	for (const int id : collect("passive_skill_data", {"ID"})) {
		teach("passive_id", id);
		screenBattle& battle = beginFight();
		PassiveUnitOne* const skill = battle.getPassiveSkillOne(battle.getFieldImage()->getUnits().at(2)).at(0);
		// While another skill plays, playCutin() isn't even asked. After that the skill is
		// presented directly, without waiting for its own condition, which might not come true in
		// this quest.
		until([&] { return !battle.getPlaySkill() && skill->getPassives().at(0)->playCutin(); }, "a free moment");
		battle.getFieldImage()->getPassiveManager()->present(skill, skill->getPassives().at(0));
		watch(battle, id, 22);
	}
}

WALK(BattleRules, ANewPlayerWinsTheFirstQuestAndLosesTheLast)
{
	makePlayer("fresh");
	beginAtHome();
	drawsEvery = 0;
	prepareQuest(*this, firstQuest);
	// He wins even without using a skill. The time may lie between 60 and 180 seconds.
	const Figures first = playSeeds(*this, 3, false);
	EXPECT_NEAR(first.wins, 1, 0.01);
	EXPECT_NEAR(first.seconds, 120, 60);
	prepareQuest(*this, lastQuest);
	EXPECT_EQ(playSeeds(*this, 3).wins, 0);
	printBalance(*this, false);
}

WALK(BattleRules, TheSamplePlayerWinsTheLastQuestAndFallsInTheEndlessOne)
{
	beginAtHome();
	drawsEvery = 0;
	prepareQuest(*this, lastQuest);
	const Figures last = playSeeds(*this, 4);
	// At least two of the four battles.
	EXPECT_GE(last.wins, 0.5);
	EXPECT_NEAR(last.seconds, 120, 60);
	prepareQuest(*this, endlessQuest);
	EXPECT_LT(playSeeds(*this, 1).seconds, 600);
	printBalance(*this, true);
}

// Strengthened warlords let nobody down.
WALK(BattleRules, TheRoadAfterTheGuide)
{
	Graduate player(*this);
	// The count rises with each quest, so the first is fought at level 1, the second at 4 and the
	// fifteenth at 15.
	for (int won = 0; const int quest : afterTheGuide) {
		const Figures end = player.fight(quest, Graduate::weakest, Graduate::getLevelAfter(won++));
		EXPECT_EQ(end.wins, 1) << quest;
		EXPECT_LE(end.fallen, 3) << quest << " brings two stars at least";
	}
	// With a power of 31 chance would send soldier after soldier down one side.
	EXPECT_EQ(player.fight(404, Graduate::strongest, Graduate::getLevelAfter(27), 4).wins, 1);
	printRoad(player);
}

WALK(BattleRules, TheRoadAsksForStrongerWarlords)
{
	Graduate player(*this);
	int lost = 0;
	for (const int quest : afterTheGuide) {
		const bool isLost = player.fight(quest, Graduate::weakest, 1).wins == 0;
		// The first three, 104 to 106, have to be won without any strengthening. Of the twelve
		// after them at least seven have to be lost.
		EXPECT_FALSE(isLost && quest < 107) << quest;
		lost += isLost;
	}
	EXPECT_GE(lost, 7);
	for (const int sideStory : {1, 2, 3}) // open from the beginning
		EXPECT_EQ(player.fight(sideStory, Graduate::weakest, 1).wins, 1) << sideStory;
}

WALK(BattleRules, OneStrengthenedWarlordIsEnoughAtFirst)
{
	Graduate player(*this);
	// The others stay at level 1, and a single seed is played.
	for (const int quest : afterTheGuide)
		EXPECT_EQ(player.fight(quest, Graduate::middle, 1, 1, firstLevelOfGift).wins, 1) << quest;
}
