// The battlefield: the map, the player's card units, the enemies that the waves bring, and all that flies between them.
// It steps them in a fixed order when the controller (screenBattle) tells it to.
//
// y grows upward: card units face up, enemies walk down. On a tall map everything lies 130 points higher.
#pragma once

#include "Classes/battle/Field/WaveSchedule.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

#include <vector>

enum class UnitDirection;
class BattleMap;
class CastleHpBar;
class EffectImage;
class PassiveManager;
class SpecialManager;
class ZKDamageEffect;
class ZKEnemy;
class ZKUnit;
class ZKUnitBase;
class attackObject;
class castleUnit;

class fieldImage final : public Layer {
public:
	using Units = std::vector<Ref<ZKUnit>>;
	using Enemies = std::vector<Ref<ZKEnemy>>;

	/// The z of a unit that stands at that height: the lower, the further in front.
	static int getDepth(float y) { return toInt(960 - y + 1000); }

	static Ref<fieldImage> create();
	fieldImage();
	~fieldImage() override;

	/// Builds map, waves, card units and castle from the battle data.
	void initEx();
	/// Hands a unit's special and passive skills to their managers.
	void createSkillsInUnits(ZKUnitBase* unit);
	void createSkillsInArrayUnits(const Units& units);

	// --- what is on it -----------------------------------------------------------------------------------------------

	/// In the order of their formation cells; the dead stay.
	const Units& getUnits() const { return units_; }
	/// From the top of the field down. The list changes only between the units' steps.
	const Enemies& getEnemyUnits() const { return enemies_; }
	const std::vector<Ref<attackObject>>& getAttackObjects() const { return projectiles_; }
	/// Null outside castle battles.
	castleUnit* getCastleUnit() const { return castle_.get(); }
	SpecialManager* getActiveManager() const { return specials_.get(); }
	PassiveManager* getPassiveManager() const { return passives_.get(); }

	/// The map scrolls, or a castle stands on it.
	bool isTallMap() const { return shift_ > 0; }
	/// How much higher everything lies on a tall map; else 0.
	float getShift() const { return shift_; }

	// --- numbers -----------------------------------------------------------------------------------------------------

	/// 0 in endless battles.
	int getEnemyMax() const;
	int getTimeUpFrame() const { return schedule_.getTimeUpFrame(); }
	int getWaveMax() const { return schedule_.getWaveTotal(); }

	int getUnitsMaxHP() const;
	int getUnitsNowHP() const;
	/// Of all enemies of the waves, whether they have come or not.
	int getEnemysMaxHP() const { return enemyHp_; }
	int getEnemysNowHP() const;
	/// An enemy has lost so much of the HP that it still had.
	void addEnemyDamage(int lost) { enemyHpLost_ += lost; }

	/// The tutorial's event that the waves have started last.
	int getAdventureStartId() const { return tutorialEvent_; }
	void addAdventureStartId() { ++tutorialEvent_; }

	// --- steps -------------------------------------------------------------------------------------------------------

	void frameUpdate();
	void viewUpdate();
	void frameUpdateForAtkObjAndDamage();
	void frameUpdateSkill(float seconds);
	void viewUpdateSkill();
	void frameUpdateForPassiveSkill();
	/// Those that a skill has thrown back fly on, whatever holds the field.
	void updatePushUps();
	/// While the battle ends: only the dying move.
	void dieUnitsUpdate();
	/// The march in; true when all have arrived.
	bool frameUpdateMove();
	/// The winners' march off; true when all have gone.
	bool frameUpdateMoveForWin();

	void forgetEnemy(const ZKEnemy* enemy);
	/// Every card unit seeks anew.
	void resetUnitTarget();
	/// Everybody goes back to the z of his height.
	void resetDepths();

	// --- for the units -----------------------------------------------------------------------------------------------

	/// Nothing for a target that is missing or dead. Only a projectile that `hits` does damage.
	void addArrowEffect(Point from, ZKUnitBase* target, ZKUnitBase* shooter, int wait, bool hits);
	void addBulletEffect(Point from, ZKUnitBase* target, ZKUnitBase* shooter, bool hits);
	void addDamageEffect(ZKDamageEffect* effect, Point point);
	/// A number that jumps up over the point; a negative one is a healing. `inFront` lifts it over a skill's shade.
	void createDamageFont(int value, Point point, float scale, bool critical, bool inFront);

	// --- the grid ----------------------------------------------------------------------------------------------------

	void isGridView(bool shown);
	void setGridVisible(bool shown) { isGridView(shown); }
	bool getIsGridView() const { return showsGrid_; }
	void isGridAlertViewAll(bool shown);
	/// No single column of the grid warns: answers `alert`.
	bool isGridAlertView(int, bool alert) const { return alert; }

	// --- the castle --------------------------------------------------------------------------------------------------

	void createCastleHpBar();
	void updateCastleHpBar();
	void removeCastleHpBar();
	/// An empty bar, which `updateCastleHpBarRaidStart` fills a step at a time; true when it is full.
	void createCastleHpBarRaid();
	bool updateCastleHpBarRaidStart();
	/// The castle has lost half its HP: behind a flash the second map takes the place of the first, once.
	void castleWeakEffectColorChange();
	/// That flash holds the whole battle.
	bool isEffectPause() const { return isEffectPause_; }

private:
	void createMap();
	void createGrid();
	void createWeather(int id);
	void createWaveData();
	void createDefenseUnit();
	void createEnemyEffect();

	void createEnemy();
	void createEnemyUnit();
	void startWaveEntry(int index);
	void startTutorialEvent(int event);
	void spawn(int index, const Dictionary* entry);
	void stepScenery();
	void viewScenery();
	void stepUnits();
	void stepEnemies();
	void stepPendingBoss();
	BattleMap* getShownMap() const;

	Ref<attackObject> launch(Point from, ZKUnitBase* target, ZKUnitBase* shooter, UnitDirection direction, bool hits);

	void flashCastle();
	void showSecondMap();
	void endCastleFlash();

	Units units_;
	Enemies enemies_;
	std::size_t deadUnitCount_ = 0;
	Ref<castleUnit> castle_;
	Weak<CastleHpBar> castleBar_;
	std::vector<Ref<attackObject>> projectiles_;
	std::vector<Ref<ZKDamageEffect>> hitEffects_;
	Ref<SpecialManager> specials_;
	Ref<PassiveManager> passives_;

	Ref<BattleMap> map_, secondMap_;
	Ref<EffectImage> weather_;
	Ref<Node> grid_, alertGrid_;
	float shift_ = 0;
	bool showsGrid_ = true;
	bool isSecondMapActive_ = false; // or there is none
	bool isEffectPause_ = false;

	Ref<Array> waves_;
	WaveSchedule schedule_;
	int frameCount_ = 0, cycleStart_ = 0, announcedWaves_ = 0;
	int enemyHp_ = 0;
	std::int64_t enemyHpLost_ = 0;
	int tutorialEvent_ = 0;

	Weak<ZKEnemy> pendingBoss_;
	int bossCountdown_ = -1;
};
