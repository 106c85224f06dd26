/*
 * Brings a walk through the game into a battle, plays it to a chosen end and goes on to the
 * result. The start functions prepare the player, ask the server and then set the battle as the
 * next scene. After them win, lose or fightToTheEnd wait for the fight by themselves, and
 * goToResult follows once the outcome is shown. Everything waits through the walk, and talks that
 * come in between are touched away.
 */
#include "tour/Battles.h"

#include "Classes/Adventure/AdventureController.h"
#include "Classes/SceneController.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "tour/Walk.h"
#include "util/comController.h"

namespace battles {

namespace {

/// Where there is neither a unit nor a button.
constexpr Point emptyGround{320, 640};
constexpr double longestBattle = 1200; // seconds

// Turns the server's callback into a flag that a walk can wait for.
class Reply final : public Object {
public:
	void arrive() { hasArrived = true; }

	bool hasArrived = false;
};

void request(Walk& walk, const std::function<void(Callback<>)>& send)
{
	const Ref<Reply> reply(new Reply);
	send({reply, &Reply::arrive});
	walk.until([&] { return reply->hasArrived; }, "the server's consent");
}

// The battle scene is set after the server has agreed to the start. The call type tells it which
// battle this is: "0" for a quest, "1" for the guild war, "2" for a siege.
void start(Walk& walk, const char* callType, const std::function<void(int deck, Callback<>)>& send)
{
	const int deck = comController::getDictParamInt(dataPool().getPoolDictionary(), "pc", "current_deck");
	request(walk, [&](Callback<> done) { send(deck, done); });
	const Ref<Dictionary> parameters = Dictionary::create();
	parameters->set("calltype", callType);
	SceneController::sharedController().setBattleStartParamDic(parameters);
	SceneController::sharedController().setNextScene(TargetScenes::battle, true);
}

void touch(Walk& walk)
{
	walk.getStage().press(0, emptyGround);
	walk.getStage().release(0, emptyGround);
}

/// Touches whatever talk comes in between.
void waitThroughTalks(Walk& walk, const std::function<bool()>& test, const char* what, double mostSeconds)
{
	// Counts the tries that failed. The test comes first, so a talk is not touched once the goal
	// is reached, and then on every fourth try.
	int frame = 0;
	walk.until(
	    [&] {
		    if (test())
			    return true;
		    if (++frame % 4 == 0 && walk.find<AdventureController>())
			    touch(walk);
		    return false;
	    },
	    what, mostSeconds);
}

void playUntilOutcome(Walk& walk, const std::function<void(const fieldImage&)>& meddle)
{
	const screenBattle& battle = enter(walk);
	waitThroughTalks(
	    walk,
	    [&] {
		    // Repeated on each try, since a single blow might not end the battle, but no longer
		    // once its end has been requested.
		    if (!battle.isEndRequested())
			    meddle(*battle.getFieldImage());
		    return battle.isOutcomeShown();
	    },
	    "the end of the battle", longestBattle);
}

template <class Side>
void fell(Side side)
{
	// The damage equals what the unit has left. Units already dead are skipped.
	for (const auto& unit : side)
		if (!unit->isDie())
			unit->damage(unit->getHP(), nullptr, DamageKind::fixed, ZKUnitBase::noDamageType, false);
}

} // namespace

void startQuest(Walk& walk, int quest, const std::string& helper)
{
	// The keys are texts and are compared as numbers, or "10" would come before "9". Each earlier
	// quest is given one win.
	for (const Dictionary::Entry& earlier : *dataPool().getDictionary("st.scenario_data"))
		if (parseInt(earlier.key) < quest) // or it wouldn't be open yet
			walk.changePlayer("notes.quests." + earlier.key + ".wins", "1");
	SceneController::sharedController().setSelectQuestID(std::to_string(quest));
	start(walk, "0", [&](int deck, Callback<> done) {
		QVAPIHelper::callStartQuest(quest, helper, nullptr, deck, nullptr, done, {}, -1);
	});
}

void startGuildWar(Walk& walk, bool isFullAttack)
{
	// The guild war is fetched first and the attack requested after that has been answered.
	request(walk, [](Callback<> done) { QVAPIHelper::callUnionBattle(done, {}); });
	start(walk, "1", [&](int deck, Callback<> done) {
		QVAPIHelper::callUnionBattleExec(std::nullopt, nullptr, deck, nullptr, isFullAttack, done, {}, -1);
	});
}

void startSiege(Walk& walk, int raidBoss)
{
	// The order matters: the castles are created, then castle 1 is changed, and its detail is
	// fetched afterwards so that it shows the change.
	request(walk, [](Callback<> done) { QVAPIHelper::callCreateRaidIndex(done, {}, -1); });
	walk.changePlayer("notes.castles.1.raid_boss_data.raid_gra_id", std::to_string(raidBoss));
	// The value is JSON, so the name carries its own quotes. Boss 0 gets no name.
	if (raidBoss != 0)
		walk.changePlayer("notes.castles.1.raid_boss_data.name", R"("妖魔")");
	request(walk, [](Callback<> done) { QVAPIHelper::callGetRaidDetail("1", done, {}, -1); });
	start(walk, "2", [&](int deck, Callback<> done) {
		QVAPIHelper::callStartRaidBoss("1", std::nullopt, 0, nullptr, deck, nullptr, done, {}, -1);
	});
}

// Asks the server for the list and takes its first entry; without an id there the result is an
// empty text.
std::string getSomeHelper(Walk& walk)
{
	request(walk, [](Callback<> done) { QVAPIHelper::callHelperList(1, 0, 0, std::nullopt, 0, done, {}, -1); });
	const Array* const helpers =
	    comController::getDictParamArray(dataPool().getPoolDictionary(), "helper", "helperProfile");
	return comController::getDictParamString(comController::getArrayParamDict(helpers, 0), "player_user_id")
	    .value_or("");
}

screenBattle& arrive(Walk& walk)
{
	// The instance doesn't exist until the scene has been made, so it is checked before it is
	// asked.
	waitThroughTalks(
	    walk, [] { return screenBattle::sharedInstance() && screenBattle::sharedInstance()->isOnStage(); },
	    "the battle", 90);
	return *screenBattle::sharedInstance();
}

screenBattle& enter(Walk& walk)
{
	screenBattle& battle = arrive(walk);
	// Being on stage is not enough: units may be struck once the fighting phase has begun.
	walk.until([&] { return battle.getPhase() == screenBattle::BattlePhase::fighting; }, "the fight", 30);
	return battle;
}

void win(Walk& walk)
{
	playUntilOutcome(walk, [](const fieldImage& field) {
		// Where there is a castle, its fall decides the battle and the enemies are left alone.
		// Otherwise they are all felled.
		if (castleUnit* const castle = field.getCastleUnit())
			castle->damage(castle->getHP());
		else
			fell(field.getEnemyUnits());
	});
}

void lose(Walk& walk)
{
	playUntilOutcome(walk, [](const fieldImage& field) { fell(field.getUnits()); });
}

// Leaves both sides to themselves, so it may take up to longestBattle.
void fightToTheEnd(Walk& walk)
{
	playUntilOutcome(walk, [](const fieldImage&) {});
}

// Needs a battle whose outcome is shown. One touch may not be enough, so it repeats them with two
// frames between for the game to react.
void dismissOutcome(Walk& walk)
{
	while (screenBattle::sharedInstance()->isOutcomeShown()) {
		touch(walk);
		walk.frames(2);
	}
}

// The outcome has to be dismissed first; the result then appears as a child of the battle under
// its own tag.
void goToResult(Walk& walk)
{
	dismissOutcome(walk);
	waitThroughTalks(
	    walk,
	    [] {
		    return screenBattle::sharedInstance() &&
		           screenBattle::sharedInstance()->getChildByTag(screenBattle::resultTag);
	    },
	    "the result screen", 90);
}

} // namespace battles
