/*
 * Fights quests, guild wars and sieges from their start to the page after them, with retreats,
 * defeats and refused requests on the way. A walk starts a battle, may change the server's reply
 * in the data pool, and only then enters, because the battle is built from that reply. From there
 * it keeps time by the battle's own frame count, which stands still during skills, menus and
 * intros. The forms sent to the server show what the game made of the outcome. Battles follow one
 * another in a single shared instance, so a walk often waits for the old one to go.
 */
#include "Classes/GameApplication.h"
#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialAdventureController.h"
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Hud/NamePlate.h"
#include "Classes/battle/Hud/battleUI_DropSPHealItemMotion.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Shows/DigitRow.h"
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/battleLoadingScene.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "tour/Battles.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"

namespace {

constexpr Point menuButton{567, 916}, speedButton{567, 858}, firstPanel{60, 70}, emptyGround{320, 640};
constexpr int plainQuest = 202, endlessQuest = 901;

/// The last request to that path since the last call, with its form; "" for none.
std::string takeRequest(Walk& walk, std::string_view path)
{
	// A later match replaces an earlier one. The "&" at the end closes the last field like the
	// others, so "damage=5&" can't be found in a form that ends in "damage=50".
	std::string found;
	// Requests to other paths are taken along and dropped, so a later call can't find them.
	for (const std::string& request : walk.getServer().takeRequests())
		if (request.find(path) != std::string::npos)
			found = request + "&";
	return found;
}

// The part goes first because IsSubstring takes the needle before the haystack. On a failure both
// texts are printed.
#define EXPECT_HAS(text, part) EXPECT_PRED_FORMAT2(testing::IsSubstring, part, text)

void waitForFrame(Walk& walk, int frame)
{
	// A battle must be there already, as the instance is used unchecked. It is fetched anew at
	// each test.
	walk.until([frame] { return screenBattle::sharedInstance()->getFrameCount() >= frame; }, "a frame of the battle",
	           200);
}

/// Until no skill holds the field.
void waitForCalm(Walk& walk)
{
	// The count rests while a skill plays, so two further frames mean that the field moves again:
	// at 300 this waits for 302.
	waitForFrame(walk, screenBattle::sharedInstance()->getFrameCount() + 2);
}

void pause(Walk& walk)
{
	waitForCalm(walk);
	walk.tap(menuButton);
	walk.see("btn_close2");
}

void retreat(Walk& walk)
{
	// Ends at the question whether to retreat. The walk answers it, which lets it change something
	// in between.
	pause(walk);
	walk.tap("btn_evacuation");
}

Dictionary& getBattleInPool()
{
	// There is an entry only once a battle has been started. The reference leads into the pool
	// itself, so whatever is set through it is what the battle will read.
	return *dataPool().getPoolDictionary()->get<Dictionary>("battle");
}

/// Changes the reply to the start, before the door reads it.
void endAt(int frame)
{
	// A wave without enemies that only marks the time. With 400 the battle is lost when its count
	// reaches 401.
	const Ref<Dictionary> end = Dictionary::create();
	end->set("end_time", 1);
	end->set("wave_delay", frame);
	getBattleInPool().get<Array>("wave")->append(end);
}

} // namespace

WALK(Battle, QuestFromHomeToResult)
{
	beginAtHome();
	tap("btn_quest");
	seePage(FooterPageID::questTop);
	seconds(1);
	tapText("風の渡し場");
	seePage(FooterPageID::questHelpers);
	tap("btn_select");
	warlords::placeHelper(*this);
	getRobot().tap("btn_battlestart");
	see<battleLoadingScene>();
	seconds(1);
	picture("door");
	see<AdventureController>();
	seconds(2);
	picture("talk before");
	screenBattle& battle = battles::arrive(*this);
	seconds(3.7);
	picture("start");
	battles::enter(*this);
	EXPECT_EQ(battle.getFieldImage()->getUnits().size(), 6u);
	waitForFrame(*this, 260);
	picture("first wave");

	until([&] { return battle.isBossIntroPlaying(); }, "the boss", 180);
	// The intro takes two touches: after the first the count still stands at this frame, and after
	// the second the intro is over.
	const int frame = battle.getFrameCount();
	seconds(0.8);
	picture("boss comes");
	tap(emptyGround);
	picture("boss");
	EXPECT_EQ(battle.getFrameCount(), frame);
	tap(emptyGround);
	EXPECT_FALSE(battle.isBossIntroPlaying());
	seconds(6);
	picture("boss fight");

	battles::fightToTheEnd(*this);
	// Stops the walk on a defeat, since the rewards and the form below belong to a victory.
	ASSERT_TRUE(battle.isWin());
	seconds(5);
	picture("victory");
	EXPECT_GT(battle.getDropMoney(), 0);
	EXPECT_GT(battle.getDropExp(), 0);
	EXPECT_EQ(battle.getResultCardList()->size(), 1);
	EXPECT_EQ(battle.getResultItemList()->size(), 2);

	battles::goToResult(*this);
	// The battle lives on beneath the result, so its reference can still be read here.
	EXPECT_FALSE(battle.getChildByTag(screenBattle::unitPanelsTag)->isVisible());
	const std::string request = takeRequest(*this, "endQuest");
	// A plain quest sends 0 as its frames and no endless fields at all; the endless quest sends
	// its real count.
	for (const char* part : {"win_fg=1&", "star_num=3&", "location_type=2&", "battle_frame=0&"})
		EXPECT_HAS(request, part);
	EXPECT_EQ(request.find("endless"), std::string::npos);
}

WALK(Battle, SkillsAndOrbs)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest);
	// Set before entering, when it still counts. The 1 becomes 100 points in the battle, too few
	// for the skill.
	getBattleInPool().set("active_id_base_value", 1);
	screenBattle& battle = battles::enter(*this);
	EXPECT_EQ(battle.getSkillNum(), 100);
	waitForCalm(*this);

	tap(firstPanel);
	// A unit can be selected without the points for its skill; the button shows but takes no
	// touch.
	ASSERT_TRUE(battle.getSkillUseUnit());
	EXPECT_FALSE(see("btn_714_ohgi").isTouchable());
	picture("too few points");
	tap(emptyGround);
	EXPECT_FALSE(battle.getSkillUseUnit());
	EXPECT_FALSE(shows("btn_714_ohgi"));

	// An orb that nobody touches gives its points on its 106th step, a touched one 21 steps after the touch.
	battleUI_Image& hud = *battle.getUIImage();
	// Steps an orb by hand, outside the battle, and counts its updates. The -1 matches no step and
	// so means untouched. With 30 the flag is set ahead of the 31st update, and 21 updates from
	// there make 51.
	const auto countSteps = [&](int touchedAfter) {
		const Ref<battleUI_DropSPHealItemMotion> orb = make<battleUI_DropSPHealItemMotion>();
		orb->start(battleUI_Image::skillOrb, 6000, {}, {}, {}, 5);
		int steps = 0;
		for (; orb->isActive(); ++steps) {
			if (steps == touchedAfter)
				orb->setTouchFlag(true);
			orb->update(screenBattle::frameSeconds);
		}
		return steps;
	};
	EXPECT_EQ(countSteps(-1), 106);
	EXPECT_EQ(countSteps(30), 51);
	EXPECT_EQ(battle.getSkillNum(), battle.getSkillNumMax());
	// The maximum has to rise first, because the points are held at it. Both then stand at the
	// same value, which is why 130 must show twice.
	battle.addSkillNumMax(3000);
	battle.addSkillNum(3000);
	const auto shows130 = [](const Ref<Node>& node) {
		const auto* const digits = as<DigitRow>(node);
		return digits && digits->getNumber() == 130;
	};
	EXPECT_EQ(std::ranges::count_if(getNodes(), shows130), 2) << "the points, and how many there may be";
	for (int drop = 0; drop < 4; ++drop)
		hud.setSPHealDropItem(drop < 3 ? battleUI_Image::skillOrb : 2, 500, {320, 600}, 0);
	seconds(1);
	picture("drops");

	waitForFrame(*this, 230);
	// Touching a unit on the field works as a switch: the first tap selects it and the second lets
	// it go.
	ZKUnit& unit = *battle.getFieldImage()->getUnits().back();
	tap(unit.getPosition());
	EXPECT_EQ(battle.getSkillUseUnit(), &unit);
	picture("selected");
	tap(unit.getPosition());
	EXPECT_FALSE(battle.getSkillUseUnit());

	waitForFrame(*this, 300);
	tap(firstPanel);
	// Worked out before the tap, as the selection is gone once the skill is through. The check
	// after it counts on full points, so that exactly the cost is missing.
	const int cost = battle.getActiveSkillOne(battle.getSkillUseUnit())->getUseGauge() * screenBattle::skillPointUnit;
	getRobot().tap("btn_714_ohgi");
	EXPECT_EQ(battle.getSkillNum(), battle.getSkillNumMax() - cost);
	// Through the 1.4 seconds of cut-in and skill the battle may not move on by a single frame.
	const int frame = battle.getFrameCount();
	seconds(0.5);
	picture("cut-in");
	seconds(0.9);
	picture("skill");
	EXPECT_EQ(battle.getFrameCount(), frame);
	waitForCalm(*this);
	EXPECT_FALSE(battle.getSkillUseUnit());

	// Every test strikes down whoever stands on the field, each with exactly the health it has
	// left. Repeating it catches the waves that come later, until the battle asks for its end.
	until(
	    [&] {
		    for (ZKEnemy* const enemy : battle.getFieldImage()->getEnemyUnits())
			    if (!enemy->isDie())
				    enemy->damage(enemy->getHP(), nullptr, DamageKind::fixed, ZKUnitBase::noDamageType, false);
		    return battle.isEndRequested();
	    },
	    "the last enemy's fall", 200);
	// With the points filled up, only the end of the battle can be what forbids the skill.
	battle.addSkillNum(battle.getSkillNumMax());
	EXPECT_FALSE(battle.canUseSkill(battle.getFieldImage()->getUnits().front()));
	getRobot().tap(firstPanel);
	EXPECT_FALSE(battle.getSkillUseUnit()) << "nothing hides the victory";
}

WALK(Battle, PauseOptionsAndSpeed)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest, battles::getSomeHelper(*this));
	// A pointer, because a second battle takes its place further down.
	screenBattle* battle = &battles::enter(*this);
	until([&] { return shows("btn_714_skill"); }, "a passive skill");
	frames(14);
	picture("passive");
	waitForFrame(*this, 150);
	pause(*this);
	// The count has to hold this value through the details and the options, until the last step
	// back closes the menu.
	const int frame = battle->getFrameCount();
	picture("pause");

	tap("txt_card1");
	see<BusyouInfoLayer>();
	picture("details");
	back();
	EXPECT_TRUE(shows("btn_close2"));
	tap(Point{320, 44});
	until([&] { return !find<BusyouInfoLayer>(); }, "the details to close");

	tap("btn_option");
	// The first tap silences the sound effects. The other two turn on the grid and the attribute
	// icons, which the next battle has to show as well.
	tap("btn_off_8", 0);
	tap("btn_on_8", 2);
	tap("btn_on_8", 3);
	picture("options");
	EXPECT_EQ(SoundManager::sharedInstance()->getSeVolume(), 0);
	back();
	see("btn_close2");
	EXPECT_EQ(battle->getFrameCount(), frame);
	back();
	EXPECT_GT(battle->getFrameCount(), frame);
	picture("grid and icons");

	tap(speedButton);
	const int before = battle->getFrameCount();
	frames(5);
	// At double speed each frame of the game counts as two of the battle, so 5 make 10.
	EXPECT_EQ(battle->getFrameCount(), before + 10);

	// Leaving the game opens the pause menu by itself, which is why the retreat can be tapped
	// without pausing first.
	getApplication().applicationDidEnterBackground();
	getApplication().applicationWillEnterForeground();
	tap("btn_evacuation");
	seeText("全て入手できなくなります");
	picture("retreat");
	// A "no" leads back to the menu, from where the retreat can be asked for again.
	tap("btn_no");
	tap("btn_evacuation");
	tap("btn_yes");
	seePage(FooterPageID::questTop);
	EXPECT_HAS(takeRequest(*this, "endQuest"), "win_fg=0&");

	battles::startQuest(*this, plainQuest);
	battle = &battles::enter(*this);
	EXPECT_TRUE(battle->isFast() && battle->isViewAttributeIcon() && battle->getFieldImage()->getIsGridView());

	SoundManager::sharedInstance()->setSeVolume(1); // as at the start of the program
	// The volume in memory is 1 by now, so only the saved setting can bring back the 0.
	restartAtTitle();
	EXPECT_EQ(SoundManager::sharedInstance()->getSeVolume(), 0);
}

WALK(Battle, WaitsForAPlayerWhoLeftAtTheDoor)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest);
	see<battleLoadingScene>();
	// Makes sure that the game is left at the door, before there is a battle that could be paused.
	ASSERT_FALSE(screenBattle::sharedInstance());
	const auto lookAway = [&] {
		getApplication().applicationDidEnterBackground();
		getApplication().applicationWillEnterForeground();
	};
	lookAway();

	const screenBattle& battle = battles::arrive(*this);
	// The battle comes up with its menu open, though the player was away before it existed.
	see("btn_close2");
	seconds(0.5);
	back();
	until([&] { return !battle.getChildByTag(screenBattle::pauseMenuTag); }, "the menu to close", 1);
	// Closing the menu early must not start the fight. The second absence then falls into this
	// time before it.
	EXPECT_LT(battle.getPhase(), screenBattle::BattlePhase::fighting);
	lookAway();
	battles::enter(*this);
	seconds(2);
	// Two seconds after entering, not one frame has passed: the pause was kept for the start of
	// the fight.
	EXPECT_EQ(battle.getFrameCount(), 0);
	tap("btn_close2");
	// Pausing first waits for two new frames, so this also proves that the battle runs again.
	pause(*this);
}

WALK(Battle, TheBackKeyClosesTheMenuOfABattleThatHasEnded)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest);
	screenBattle& battle = battles::enter(*this);
	// Tried again until the dialog can be opened, which it answers with true.
	until([&] { return battle.openScoreDialog(); });
	// The end arrives while the menu is open. The outcome shows all the same, and the back key
	// still has to clear the menu away.
	battle.requestEnd(); // as an arrow that was in the air may
	seconds(1);
	EXPECT_TRUE(battle.isOutcomeShown());
	getRobot().back();
	seconds(1);
	EXPECT_FALSE(battle.getChildByTag(screenBattle::pauseMenuTag));
}

WALK(Battle, ARetreatGivesNoVictoryAway)
{
	beginAtHome();
	// The last blow falls between the question and its "yes". The battle is won by then, so the
	// answer may not turn it into a retreat.
	const auto retreatAfter = [&](const std::function<void(const fieldImage&)>& lastArrow) {
		const screenBattle& battle = battles::enter(*this);
		waitForFrame(*this, 30);
		retreat(*this);
		see("btn_yes");
		lastArrow(*battle.getFieldImage());
		tap("btn_yes");
		until([&] { return battle.isOutcomeShown(); }, "the victory");
		EXPECT_TRUE(battle.isWin());
		battles::goToResult(*this);
	};
	battles::startSiege(*this);
	retreatAfter([](const fieldImage& field) { field.getCastleUnit()->damage(field.getCastleUnit()->getHP()); });
	// A siege that was won sends no retreat.
	EXPECT_EQ(takeRequest(*this, "raid/retire"), "");

	battles::startQuest(*this, plainQuest);
	// Until the old battle is gone, the shared instance would still be that one, and entering
	// could take it for the new.
	until([&] { return !screenBattle::sharedInstance(); });
	const Array& waves = *getBattleInPool().get<Array>("wave");
	// Keeps the first wave alone, so that the fall of its enemy wins. The end is appended
	// afterwards, since it goes into the array that is in the pool at that moment.
	getBattleInPool().set("wave", Array::create({waves.get(0)}));
	endAt(3000);
	retreatAfter([](const fieldImage& field) {
		ZKEnemy& last = *field.getEnemyUnits().front();
		last.damage(last.getHP(), nullptr, DamageKind::fixed, ZKUnitBase::noDamageType, false);
	});
	EXPECT_HAS(takeRequest(*this, "endQuest"), "win_fg=1&");
}

WALK(Battle, ABattleWithoutEnemiesCanBeLeft)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest);
	// No enemy comes, and the end at 30000 is far off, so the retreat is the only way out in good
	// time.
	getBattleInPool().set("wave", Array::create());
	endAt(30000);
	battles::enter(*this);
	retreat(*this);
	tap("btn_yes");
	seePage(FooterPageID::questTop);
}

// The ways to lose in turn: the time runs out, all units fall, or an enemy gets through.
WALK(Battle, ThreeDefeats)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest);
	endAt(400);
	const screenBattle& battle = battles::enter(*this);
	waitForFrame(*this, 320);
	picture("countdown");
	until([&] { return battle.isLose(); }, "the time limit");
	EXPECT_EQ(battle.getFrameCount(), 401);
	seconds(0.8);
	picture("time is up");
	seconds(3);
	picture("defeat");
	battles::goToResult(*this);
	EXPECT_HAS(takeRequest(*this, "endQuest"), "win_fg=0&star_num=0&");

	battles::startQuest(*this, plainQuest);
	until([&] { return !screenBattle::sharedInstance(); });
	battles::lose(*this);
	seconds(2);
	picture("all have fallen");

	battles::startQuest(*this, plainQuest);
	until([&] { return !screenBattle::sharedInstance(); });
	const fieldImage& field = *battles::enter(*this).getFieldImage();
	waitForFrame(*this, 30);
	// Sets the enemy down near the edge it is heading for. It breaks through, and the battle is
	// over without one fallen unit.
	field.getEnemyUnits().front()->setPositionY(79);
	battles::fightToTheEnd(*this);
	EXPECT_EQ(screenBattle::sharedInstance()->getDeadUnitNum(), 0);
	seconds(2);
	picture("broken through");
}

WALK(Battle, EndlessQuest)
{
	beginAtHome();
	// With two waves to a round, the fourth wave is the second one of the second round.
	changeWorld("battle.endless.waves", "2");
	battles::startQuest(*this, endlessQuest);
	const screenBattle& battle = battles::enter(*this);
	until([&] { return battle.getReachWaveNum() == 4; }, "the waves' second round", 200);
	seconds(7);
	picture("fourth wave");
	battles::lose(*this);
	seconds(4);
	picture("over");
	battles::goToResult(*this);
	const std::string request = takeRequest(*this, "endQuest");
	EXPECT_GT(battle.getDefeatEnemy(), 8);
	// The three fields must stand side by side in this order and match the battle's own numbers.
	EXPECT_HAS(request, format("endless_jin=%d&endless_score=%d&battle_frame=%d&", battle.getReachWaveNum(),
	                           battle.getDefeatEnemy(), battle.getFrameCount()));
}

WALK(Battle, GuildWar)
{
	beginAtHome();
	battles::startGuildWar(*this, true);
	const screenBattle& battle = battles::arrive(*this);
	// Waited for before entering, because the start points are shown ahead of the fight and would
	// be missed.
	until([&] { return battle.getPhase() == screenBattle::BattlePhase::startPoints; }, "the start points");
	seconds(0.75);
	picture("start points");
	battles::enter(*this);
	waitForFrame(*this, 250);
	picture("vanguard");
	waitForFrame(*this, 860);
	picture("rivals");
	EXPECT_EQ(KassenResult::getPoint_DamageBaseUpdate(), KassenResult::getPoint_DamageNoTokkouUpdate())
	    << "the panels say by how much the display grows";
	for (const Ref<Node>& node : getNodes())
		if (is<NamePlate>(node) && node->toWorld({}).y > 700) {
			// Measures a point 75 to the left of the plate's origin. For plates higher than 700 it
			// has to lie beyond x 230, where the points end.
			EXPECT_GT(node->toWorld({-75, 0}).x, 230) << "its name is hidden by the points";
		}
	battles::win(*this);
	seconds(3);
	picture("victory");
	battles::goToResult(*this);
	const std::string request = takeRequest(*this, "battleResult");
	for (const char* part : {"win_fg=1&first=1&", "passive_id", "hp_remain", "active_id_base_value"})
		EXPECT_HAS(request, part);
	EXPECT_HAS(request, format("max_damage=%d&", battle.getMaxDamage()));
}

WALK(Battle, WoundsLastThroughAStreakUntilTheRetreat)
{
	beginAtHome();
	// Changed ahead of the start, so that the war is opened as one of the streaks in which wounds
	// last.
	changeWorld("war.top.league_type", "2");
	battles::startGuildWar(*this);
	// Asks for the shared instance at each call, as the same lambda serves two battles.
	const auto getUnit = [](std::size_t at) {
		return screenBattle::sharedInstance()->getFieldImage()->getUnits().at(at);
	};
	EXPECT_TRUE(battles::enter(*this).isEndlessGuildWar());
	battles::win(*this);
	// Set between the victory and its result, as the result reports the health that is left. The
	// next battle then has to begin with these wounds.
	getUnit(0)->setHP(123);
	getUnit(1)->setHP(0);
	battles::goToResult(*this);

	battles::startGuildWar(*this);
	until([&] { return !screenBattle::sharedInstance(); });
	battles::arrive(*this);
	EXPECT_EQ(getUnit(0)->getHP(), 123);
	EXPECT_EQ(getUnit(1)->getParent(), nullptr) << "the fallen stay away";
	battles::enter(*this);
	retreat(*this);
	picture("streak");
	tap("btn_yes");
	tap("btn_ok");
	seePage(FooterPageID::guildWarTop);
	// A retreat from a war goes out as a result of its own, 2 beside the 1 of a victory, and it
	// ends the streak.
	EXPECT_HAS(takeRequest(*this, "battleResult"), "win_fg=2&");
	EXPECT_EQ(getPlayer("pc.union_win_streak"), "0");
}

WALK(Battle, Siege)
{
	beginAtHome();
	battles::startSiege(*this);
	const screenBattle& battle = battles::enter(*this);
	castleUnit& castle = *battle.getFieldImage()->getCastleUnit();
	waitForFrame(*this, 350);
	picture("storm");
	EXPECT_GT(castle.getCastleDamageNowBattle(), 0);

	tap(firstPanel);
	// Held by a Ref, so that the unit can still be compared after the selection has been dropped.
	const Ref<ZKUnitBase> selected = battle.getSkillUseUnit();
	// Takes six tenths of the health that is left: of 1000 points 400 would remain.
	castle.damage(castle.getHP() * 6 / 10);
	// The beginning of the pause has to be seen first; otherwise the wait for its end could be
	// over before the fire starts.
	until([&] { return battle.getFieldImage()->isEffectPause(); }, "the castle to weaken");
	until([&] { return !battle.getFieldImage()->isEffectPause(); }, "the fire");
	// The field is shifted on the screen: a unit at y 500 under a shift of 100 is touched at 400.
	// Had the old selection lasted, this tap would have let the unit go instead of selecting it.
	tap(selected->getPosition() - Point{0, battle.getFieldImage()->getShift()});
	EXPECT_EQ(battle.getSkillUseUnit(), selected) << "the fire has closed the skill of before";
	waitForFrame(*this, 760);
	picture("burning");
	battles::fightToTheEnd(*this);
	seconds(3);
	picture("over");
	battles::goToResult(*this);
	EXPECT_HAS(takeRequest(*this, "endRaidBoss"), format("damage=%d&", castle.getCastleDamageNowBattle()));
}

WALK(Battle, RaidBoss)
{
	beginAtHome();
	battles::startSiege(*this, 9001);
	// The lines are put into the reply before the battle is built, so that the boss has something
	// to say at both ends.
	Dictionary& boss = *getBattleInPool().get<Dictionary>("raidboss_data");
	boss.set("enter_serif", "小僧ども、踏み潰してくれる！");
	boss.set("exit_serif", "ぐう…この借りは返すぞ！");
	const screenBattle& battle = battles::arrive(*this);
	seeText("踏み潰してくれる");
	seconds(2);
	picture("entrance");
	battles::enter(*this);
	waitForFrame(*this, 255);
	picture("its attack");
	castleUnit& castle = *battle.getFieldImage()->getCastleUnit();
	castle.damage(castle.getHP());
	seeText("この借りは返すぞ");
	picture("exit");
	// The parting words come before the outcome, even though the boss has no health left.
	EXPECT_FALSE(battle.isOutcomeShown());
	battles::fightToTheEnd(*this);
	EXPECT_TRUE(battle.isWin());
	battles::goToResult(*this);
}

WALK(Battle, RetreatFromASiegeIsSentOnce)
{
	beginAtHome();
	battles::startSiege(*this);
	screenBattle& battle = battles::enter(*this);
	retreat(*this);
	seeText("入手した得点は「0」になります。");
	getRobot().tap("btn_yes");
	// While the retreat is on its way, the menu can't be opened for another one.
	EXPECT_FALSE(battle.openScoreDialog());
	seePage(FooterPageID::castleTop);
	EXPECT_NE(takeRequest(*this, "raid/retire"), "");
}

WALK(Battle, AWarWhoseRetreatFailsCanStillBeLeft)
{
	beginAtHome();
	battles::startGuildWar(*this);
	const screenBattle& battle = battles::enter(*this);
	retreat(*this);
	// Arranged before the "yes", which sends the request at once.
	refuseNext("Union/battle/");
	tap("btn_yes");
	tap("btn_ok");
	// New frames after the failed retreat show that the battle goes on as before.
	waitForCalm(*this);
	EXPECT_FALSE(battle.isEndRequested());

	// The server has closed the battle already, and refuses its result.
	battles::lose(*this);
	battles::dismissOutcome(*this);
	seeText("すでに終わっています");
	tap("btn_ok");
	seePage(FooterPageID::guildWarTop);
}

WALK(Battle, AWarThatEndsDuringAFailingRetreatCanStillBeLeft)
{
	beginAtHome();
	battles::startGuildWar(*this);
	screenBattle& battle = battles::enter(*this);
	retreat(*this);
	refuseNext("Union/battle/");
	tap("btn_yes");
	see("btn_ok");
	// Takes the retreat's request out of the list, so that the check after the defeat sees only
	// what was sent since.
	EXPECT_HAS(takeRequest(*this, "battleResult"), "win_fg=2&");

	// The defeat is touched away before the failure is through; by hand, since its dialog covers the field already.
	battles::lose(*this);
	const Ref<Touch> touch(new Touch(0, emptyGround));
	while (battle.isOutcomeShown())
		battle.touchesBegan(*touch);
	// Gives a result that is sent too early the time to arrive before the check.
	seconds(1);
	EXPECT_EQ(takeRequest(*this, "battleResult"), "") << "not while the retreat is under way";

	// Closing the failure ends the retreat. Only now does the defeat send its result, which is
	// refused in its turn.
	tap("btn_ok");
	seeText("すでに終わっています");
	tap("btn_ok");
	seePage(FooterPageID::guildWarTop);
}

WALK(Battle, ResultThatFails)
{
	beginAtHome();
	battles::startQuest(*this, plainQuest);
	battles::lose(*this);
	// Fails a single time, so that the retry gets through and leads to the result.
	getServer().cause({.kind = server::Trouble::Kind::badStatus, .where = "endQuest", .times = 1});
	battles::dismissOutcome(*this);
	seeText("通信");
	seconds(1);
	picture("retry");
	tap("btn_yes");
	battles::goToResult(*this);

	// Unlike the failure above, a refusal offers no retry: each kind of battle has to lead back to
	// the page it was started from.
	const struct {
		std::function<void()> start;
		const char* request;
		int page;
	} refusals[] = {{[&] { battles::startQuest(*this, plainQuest); }, "endQuest", FooterPageID::questTop},
	                {[&] { battles::startGuildWar(*this); }, "battleResult", FooterPageID::guildWarTop},
	                {[&] { battles::startSiege(*this); }, "endRaidBoss", FooterPageID::castleTop}};
	for (const auto& refusal : refusals) {
		refusal.start();
		// The battle of the round before may still be there, and losing has to hit the new one.
		until([&] { return !screenBattle::sharedInstance(); });
		battles::lose(*this);
		refuseNext(refusal.request);
		battles::dismissOutcome(*this);
		tap("btn_ok");
		seePage(refusal.page);
	}
}

WALK(Battle, GuidedFirstBattle)
{
	makePlayer("fresh");
	beginAtHome();
	changePlayer("pc.is_tutorial", "1");
	SceneController::sharedController().setNextTutorialSceneBattle(screenBattle::firstBattle);
	const screenBattle& battle = battles::enter(*this);
	const fieldImage& field = *battle.getFieldImage();
	// Taps through the talk, and on the first panel when nobody speaks. The limit of 200 stops a
	// talk that never gets there, though the ASSERT leaves only this lambda and not the walk.
	const auto talkUntil = [&](const std::function<bool()>& test) {
		for (int taps = 0; !test(); ++taps) {
			ASSERT_LT(taps, 200);
			tap(find<AdventureController>() ? emptyGround : firstPanel);
		}
	};
	talkUntil([&] { return showsText("この図を"); });
	seconds(1);
	picture("the chart");
	talkUntil([&] { return field.getAdventureStartId() == 330; });
	// The taps on the panel up to this point must have selected nothing, as the guide has not yet
	// asked for it.
	EXPECT_FALSE(battle.getSkillUseUnit());
	talkUntil([&] { return !find<AdventureController>(); });
	const int frame = battle.getFrameCount();
	picture("select");
	tap(firstPanel);
	picture("fire");
	// Selecting the unit doesn't set the guided battle going; it waits for the skill's button.
	EXPECT_EQ(battle.getFrameCount(), frame);
	tap("btn_714_ohgi");

	battles::fightToTheEnd(*this);
	ASSERT_TRUE(battle.isWin());
	battles::dismissOutcome(*this);
	talkUntil([&] { return find<TutorialChoice>(); });
	picture("the question");
	// The figure is recognised by the size of her picture, so the same file is loaded here for
	// comparison.
	const Size figure = Sprite::create(downloadWritablePath() + "/systemscenes/7_1_1_quest_talk/711_talk_mask1_368.png")
	                        ->getContentSize();
	EXPECT_TRUE(std::ranges::any_of(getNodes(), [&](const Ref<Node>& node) {
		return as<Sprite>(node) && node->getContentSize() == figure;
	})) << "she stays while she asks";
	// This answer only puts the question off, so it has to come up a second time before the other
	// one is given.
	tapText("ちょっと待って");
	talkUntil([&] { return find<TutorialChoice>(); });
	tapText("かなえてみせる");
	for (int taps = 0; taps < 4; ++taps)
		tap(emptyGround);
	// The guided battle ends in the story and reports no result to the server.
	EXPECT_EQ(takeRequest(*this, "endQuest"), "");
}
