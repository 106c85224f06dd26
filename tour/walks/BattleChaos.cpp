// Battles that nobody has planned: random decks under random taps, broken data, missing files. All have to come to an
// end. For more of them, and for other chances:
//
//     VELMORA_BATTLES=300 VELMORA_SEED=7 build/debug/walks BattleChaos
#include "Classes/JXPurgeScene.h"
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Random.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "tour/Battles.h"
#include "tour/Walk.h"
#include "util/AppUtil.h"

#include <filesystem>
#include <set>
#include <unistd.h>

namespace {

class Chaos {
public:
	explicit Chaos(Walk& walk) : walk_(walk), random_(unsigned(getSetting("VELMORA_SEED", 1)))
	{
		Random::get().seed(random_.nextUnsigned());
		walk.beginAtHome();
		walk.drawsEvery = 200;
		masters_ = AppUtil::deepCopy(getPool().get<Dictionary>("st"));
	}

	static int countBattles(int usual)
	{
		const int count = getSetting("VELMORA_BATTLES", usual);
		if (count > usual)
			alarm(0); // a walk's limit of time
		return count;
	}

	/// Each kind in turn. The reply is in the pool, and the door hasn't read it yet.
	void start(int number)
	{
		getPool().set("st", AppUtil::deepCopy(masters_.get()));
		walk_.changePlayer("pc.ap_time", "0");
		walk_.changePlayer("pc.bp", "50");
		if (walk_.getPlayer("notes.castles.1") != "null")
			walk_.changePlayer("notes.castles.1.hp", std::to_string(1 + random_.nextBelow(60000)));

		constexpr int endlessQuest = 901, firstRaidBoss = 9001;
		static constexpr int warTypes[] = {2, 7, 8};
		switch (number % 5) {
		case 0:
			battles::startQuest(walk_, 100 * (1 + random_.nextBelow(4)) + 1 + random_.nextBelow(9),
			                    battles::getSomeHelper(walk_));
			break;
		case 1:
			battles::startSiege(walk_, firstRaidBoss + random_.nextBelow(3));
			break;
		case 2:
			battles::startGuildWar(walk_, random_.nextBelow(2) == 0);
			getBattle().set("battle_type", warTypes[random_.nextBelow(3)]);
			break;
		case 3:
			battles::startSiege(walk_);
			break;
		default:
			battles::startQuest(walk_, endlessQuest);
		}
		walk_.until([] { return !screenBattle::sharedInstance(); }, "the last battle to go");
	}

	/// Any warlords with any skills, in any places.
	void shuffleDeck()
	{
		std::vector<int> cells = {0, 1, 2, 3, 4, 5, 6, 7, 8};
		const Ref<Array> formation = Array::create();
		for (const Ref<Object> object : *getBattle().get<Array>("my")) {
			Dictionary& entry = *as<Dictionary>(object);
			entry.set("card", Ref<Object>(pickRecord("card_data")));
			entry.set("active_id", Array::create({pickRecord("active_skill_data")->get("ID")}));
			const auto pickPassive = [&] { return pickRecord("passive_skill_data")->get("ID"); };
			entry.set("passive_id", Array::create({pickPassive(), pickPassive(), pickPassive()}));
			for (const char* key : {"atk", "def", "hp"})
				entry.set(key, 200 + random_.nextBelow(3000));
			entry.set("hp_remain", 0);

			const auto cell = cells.begin() + random_.nextBelow(int(cells.size()));
			formation->append(Integer::create(*cell));
			cells.erase(cell);
		}
		getPool().set("formation", formation);
		getBattle().set("active_id_base_value", 100);
	}

	/// Wherever one of a few keys stands, in the battle or in the tables of skills, it goes or gets a senseless value.
	void breakData()
	{
		const Dictionary& masters = *getPool().get<Dictionary>("st");
		for (Object* const tree :
		     {getPool().get("battle"), masters.get("active_skill_data"), masters.get("passive_skill_data")}) {
			std::set<std::string> keys;
			visit(tree, [&](Dictionary&, const std::string& key) {
				if (parseInt(key) == 0)
					keys.insert(key);
			});
			for (std::size_t left = 1 + keys.size() / 12; left > 0; --left) {
				const std::string broken = *std::next(keys.begin(), random_.nextBelow(int(keys.size())));
				const Ref<Object> value = pickNonsense();
				visit(tree, [&](Dictionary& holder, const std::string& key) {
					if (key != broken)
						return;
					const bool isList = value && is<Array>(holder.get(key)) && random_.nextBelow(4) > 0;
					holder.set(key, isList ? Ref<Object>(Array::create({value, value, value})) : value);
				});
			}
		}
	}

	/// Taps at random until the battle is decided, refused or left; false when it is still running after so many frames
	/// of its own. It may never stand still for long.
	bool play(int mostFrames)
	{
		constexpr int longestStandstill = 3000;
		bool hasBegun = false;
		for (int frame = -1, stood = 0; ++stood < longestStandstill; walk_.frames()) {
			screenBattle* const battle = screenBattle::sharedInstance();
			const bool isOnStage = battle && battle->isOnStage();
			if (isOnStage ? battle->isOutcomeShown() : hasBegun || DialogLayer::isShowedPopup())
				return true;
			if (SceneController::sharedController().getTargetScene() != TargetScenes::battle)
				return true;
			hasBegun = isOnStage;
			if (isOnStage && std::exchange(frame, battle->getFrameCount()) != battle->getFrameCount())
				stood = 0;
			if (frame > mostFrames)
				return false;
			if (random_.nextBelow(6) == 0)
				act(isOnStage ? battle : nullptr);
		}
		walk_.picture("STUCK");
		throw Walk::Stuck("The battle stands still.");
	}

	/// The result screen has to come up, too.
	void leave()
	{
		if (const screenBattle* const battle = screenBattle::sharedInstance(); battle && battle->isOutcomeShown()) {
			battles::dismissOutcome(walk_);
			walk_.seconds(3);
		}
		walk_.settle();
		walk_.getServer().takeRequests();
		JXPurgeScene::purge(); // as on a player's way through the hub
	}

private:
	static int getSetting(const char* variable, int otherwise)
	{
		const char* const value = std::getenv(variable);
		return value ? parseInt(value) : otherwise;
	}

	static Dictionary& getPool() { return *dataPool().getPoolDictionary(); }
	static Dictionary& getBattle() { return *getPool().get<Dictionary>("battle"); }

	static void visit(Object* tree, const std::function<void(Dictionary&, const std::string&)>& atKey)
	{
		if (const Array* const list = as<Array>(tree))
			for (const Ref<Object> element : *list)
				visit(element, atKey);
		if (Dictionary* const dictionary = as<Dictionary>(tree))
			for (const auto entry : *dictionary) {
				visit(entry.value, atKey);
				atKey(*dictionary, entry.key);
			}
	}

	Dictionary* pickRecord(const char* table)
	{
		const Ref<Array> records = masters_->get<Dictionary>(table)->getValues();
		return records->get<Dictionary>(random_.nextBelow(records->size()));
	}

	/// Null takes the key away.
	Ref<Object> pickNonsense()
	{
		static constexpr double numbers[] = {0, 0, -1, 1, -1000, 100000, 2147483647, -2147483648.0, 1e300};
		const int choice = random_.nextBelow(int(std::size(numbers)) + 3);
		if (choice < int(std::size(numbers)))
			return Double::create(numbers[choice]);
		return choice == int(std::size(numbers)) ? Text::create("%s壊") : nullptr;
	}

	void act(screenBattle* battle)
	{
		const auto between = [&](int low, int high) { return float(low + random_.nextBelow(high - low)); };
		const int choice = random_.nextBelow(100);
		if (battle && choice < 10)
			battle->removeChildByTag(screenBattle::unitDetailTag); // chance would hardly find the way out of them
		if (choice == 0 || (choice < 40 && battle && battle->getUIImage()->isOpenScoreDialog()))
			return walk_.getStage().pressBackKey();
		Point place = choice < 35   ? Point{between(0, 640), 60} // a panel
		              : choice < 65 ? Point{576, 56}             // the skill window's button
		                            : Point{between(0, 640), between(0, 960)};
		if (choice < 35 && DialogLayer::isShowedPopup()) // chance would hardly find a message's only button
			for (const Widget* const button : walk_.findAll("btn_ok"))
				place = button->toWorld(button->getOwnRect().getCenter());
		walk_.getStage().press(0, place);
		walk_.getStage().release(0, place);
	}

	Walk& walk_;
	Random random_;
	Ref<Dictionary> masters_;
};

constexpr int twentyMinutes = 20 * 60 * 30;

} // namespace

WALK(BattleChaos, RandomDecksAndTaps)
{
	Chaos chaos(*this);
	for (int number = 0, count = Chaos::countBattles(4); number < count; ++number) {
		SCOPED_TRACE(number);
		chaos.start(number);
		chaos.shuffleDeck();
		EXPECT_TRUE(chaos.play(twentyMinutes));
		chaos.leave();
	}
}

// Such a battle may have no time limit worth the name. Then it has to go on, so that the player can retreat.
WALK(BattleChaos, BrokenData)
{
	Chaos chaos(*this);
	allowWarning("");
	for (int number = 0, count = Chaos::countBattles(5); number < count; ++number) {
		SCOPED_TRACE(number);
		chaos.start(number);
		chaos.shuffleDeck();
		chaos.breakData();
		chaos.play(1500);
		chaos.leave();
	}
}

WALK(BattleChaos, MissingFiles)
{
	Chaos chaos(*this);
	allowWarning("");
	const std::filesystem::path folder = downloadWritablePath();
	for (const char* gone : {"ViewerData", "battle", "publicimg/c"})
		std::filesystem::remove_all(folder / gone);
	for (const auto& entry : std::filesystem::directory_iterator(folder / "systemscenes"))
		for (const char* shows : {"7_1_4", "7_1_8", "7_b", "7_r", "battle", "buff", "ougi", "takarabako"})
			if (entry.path().filename().string().starts_with(shows))
				std::filesystem::remove_all(entry.path());

	for (int number = 0; number < 4; ++number) {
		SCOPED_TRACE(number);
		if (number == 2)
			for (const char* table :
			     {"MapData", "RouteData_1", "RouteData_5", "GraphicData_battleUnit", "UnitEffectData"})
				std::filesystem::remove(folder / "jsondata" / (std::string(table) + ".json"));
		chaos.start(number);
		EXPECT_TRUE(chaos.play(twentyMinutes));
		chaos.leave();
	}
}

WALK(BattleChaos, NobodyToFight)
{
	beginAtHome();
	allowWarning("can't be played");
	tap("btn_other");
	tap("btn_message");
	seePage(FooterPageID::inbox);
	battles::startQuest(*this, 101);
	dataPool().getPoolDictionary()->remove("formation");
	seeText("戦闘データを読み込めませんでした。");
	seconds(0.5);
	picture("refused");
	tap("btn_ok");
	seePage(FooterPageID::home);
	seconds(1);
	EXPECT_FALSE(DialogLayer::isShowedPopup()) << "a notice of the inbox is none of the day";
}
