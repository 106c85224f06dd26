/*
 * Holds everything that moves on the battlefield: the maps, card units, enemies, projectiles, hit
 * effects, numbers and the castle. initEx builds it in a fixed order, as the grid needs the map
 * shift and the castle needs the waves. After that the battle screen's steps come in pairs, with
 * the frame methods changing the state and the view methods showing it. frameUpdate lets the wave
 * schedule create enemies by its own frame counter, then steps both sides and the castle, and asks
 * for the battle's end when all card units are dead or an enemy breaks through. A castle below
 * half its HP makes the field switch once to its second map.
 */
#include "Classes/battle/fieldImage.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/CurrentBattle.h"
#include "Classes/battle/Field/BattleMap.h"
#include "Classes/battle/Field/CastleHpBar.h"
#include "Classes/battle/Field/Team.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Shows/DigitRow.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Skill/UnitEffectRecord.h"
#include "Classes/battle/Sprite/BattleArmature.h"
#include "Classes/battle/Unit/ZKDamageEffect.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/attackObject.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "Classes/kamostudioUtil/EffectImage.h"
#include "engine/scene/Action.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace {

/// Above a unit's own z.
constexpr int hitEffectLift = 1000, hpBarLift = 1500;
// Enemies are numbered upwards from enemyZ in each step, and projectileZ is added to a
// projectile's y. The flash covers ordinary numbers but not the front ones.
constexpr int gridZ = 1, enemyZ = 1000, projectileZ = 2000, numberZ = 2990, flashZ = 4500, frontNumberZ = 5490;
constexpr int weatherZ = 9'999'999;
constexpr int castleBarZ = 4001; // on the controller

/// Of its route, the point to which a unit returns.
constexpr int cardBasePoint = 1, defenderBasePoint = 0;

int readInt(const Dictionary* record, const char* key)
{
	return comController::getDictParamInt(record, key);
}

Dictionary* getMasters()
{
	return dataPool().getPoolDictionary()->get<Dictionary>("st");
}

/// The master record of the attack that a wave entry starts, or null.
const Dictionary* findCastleAttack(const Dictionary* entry)
{
	// Most useful with both callers in mind: 0 stands for an entry without an attack, for which no
	// master record is looked up.
	const int skill = readInt(entry, "active_skill");
	return skill == 0 ? nullptr
	                  : comController::getDictParamDict(getMasters(), "active_skill_data", std::to_string(skill));
}

void addGraphicData(Dictionary& unit)
{
	// Written into the unit's own record, which is later handed to ZKUnit::create or
	// ZKEnemy::create.
	unit.set("graphic_data", ZKUnitBase::getGraphicData_BattleUnitOne(readInt(&unit, "unit_id")));
}

/// Reads all that it shows, so that its coming doesn't hold a frame up.
void preloadEnemy(const Dictionary& unit, EnemyRank rank)
{
	BattleArmature::preloadUnit(readInt(&unit, "unit_id"), readInt(&unit, "attribute"));
	if (const int face = readInt(&unit, "face_gra_id"); face > 0)
		textures::load(FileResource::getFaceCircle(face));
	// The large portrait is loaded for the rank boss only, and not for castle parts.
	if (const int portrait = readInt(&unit, "event_gra_id"); portrait > 0 && rank == EnemyRank::boss)
		textures::load(FileResource::getCardLWithoutBG(portrait));
	if (const Array* const passives = unit.get<Array>("passive_dat"))
		for (const Ref<Object> passive : *passives)
			if (const Array* const effects = comController::getDictParamArray(as<Dictionary>(passive), "useEffectID"))
				for (const Ref<Object> effect : *effects)
					UnitEffectRecord(intOf(effect)).preload();
}

template <class Unit>
void placeHpBar(const Unit& unit)
{
	// Silent castle units and members without power never get a bar, so it may be null.
	if (Node* const bar = unit.getHpBar())
		bar->setPosition(unit.getNowHPBar());
}

template <class Unit>
void addHpBar(Node& field, Unit& unit)
{
	Node* const bar = unit.createHpBar();
	// Stays hidden until the first step of its unit shows it.
	bar->setVisible(false);
	placeHpBar(unit);
	// The bar is a child of the field and not of the unit, so it doesn't follow by itself:
	// placeHpBar has to move it in each step.
	field.addChild(bar, sum(fieldImage::getDepth(unit.getPositionY()), hpBarLift));
}

void showHpBar(const ZKUnitBase& unit, bool shown)
{
	if (Node* const bar = unit.getHpBar())
		bar->setVisible(shown);
}

Ref<Node> createGridPictures(const std::string& name, float rightX)
{
	const Ref<Node> grid = Node::create();
	const Ref<Sprite> right = createBattleSprite(name + "_Left.png", {rightX, 480});
	// There is no picture for the right side; the left one is mirrored.
	right->setFlipX(true);
	grid->addChild(createBattleSprite(name + "_Left.png", {160, 480}));
	grid->addChild(createBattleSprite(name + "_Center.png", {320, 480}));
	grid->addChild(right);
	return grid;
}

} // namespace

Ref<fieldImage> fieldImage::create()
{
	return make<fieldImage>();
}

fieldImage::fieldImage() : specials_(SpecialManager::create()), passives_(PassiveManager::create()) {}

fieldImage::~fieldImage() = default;

// --- building --------------------------------------------------------------------------------------------------------

void fieldImage::initEx()
{
	// Read first, because createGrid places both grids by it.
	shift_ = getBattleModel().getMapShift();
	createMap();
	createWaveData();
	createDefenseUnit();
	// Needs waves_ from createWaveData, where the castle and its attacks are listed.
	if (getBattle().getBattleType() == BattleType::castle)
		createEnemyEffect();
	if (!castle_)
		return;
	// A raid boss doesn't get its bar here; createCastleHpBarRaid can add it later.
	if (!castle_->isRaid())
		createCastleHpBar();
	// A castle that enters the battle already weak starts on the second map, without the tint and
	// the flash. The flag is also true when there is no second map, so showSecondMap isn't reached
	// then.
	if (castle_->getHPRate() < 0.5f && !isSecondMapActive_)
		showSecondMap();
}

void fieldImage::createMap()
{
	const Dictionary* const record = getBattleModel().getMapData();
	// The fallback is for a missing key only: a stored 0 is returned as 0.
	const auto readOr = [record](const char* key, int usual) {
		return record && record->has(key) ? readInt(record, key) : usual;
	};

	const int music = getBattle().isAllOut() ? int(bgm::lastCharge) : readInt(record, "bgm");
	// Without music of its own the boss gets that of the map.
	getBattle().setBossBgm(readOr("boss_bgm", readInt(record, "bgm")));
	SoundManager::sharedInstance()->playBGM(music);

	LOG_INFO("userouteid = %d", readOr("use_route_id", 1));
	// Comes before any unit or castle is built, as the castle takes its ways in and out from the
	// route data.
	getBattleModel().getRouteDataForNum(readOr("use_route_id", 1));

	createGrid();
	if (const int weather = readInt(record, "weather_id"); weather != 0)
		createWeather(weather);
	map_ = BattleMap::create(record, this, BattleMap::Use::field);

	const int second = readInt(record, "next_gra_id");
	// Without a second map the switch counts as done, which keeps initEx and
	// castleWeakEffectColorChange from ever using the null secondMap_.
	isSecondMapActive_ = second == 0;
	if (second != 0) {
		const Dictionary* const secondRecord = getBattleModel().getMapDataForNum(second);
		getBattle().setNextMapBgm(readInt(secondRecord, "bgm"));
		secondMap_ = BattleMap::create(secondRecord, this, BattleMap::Use::secondField);
	}
}

void fieldImage::createGrid()
{
	grid_ = createGridPictures("battle_grid", 483);
	alertGrid_ = createGridPictures("battle_grid_alert", 485);
	alertGrid_->setVisible(false);
	for (Node* const grid : {grid_.get(), alertGrid_.get()}) {
		grid->setPositionY(shift_);
		addChild(grid, gridZ);
	}
}

void fieldImage::createWeather(int id)
{
	static constexpr int lastFrames[] = {241, 45, 120, 61, 240};
	const std::string name = format("map_weather_%d", id);
	weather_ = EffectImage::create();
	weather_->setAnimeEditerData(downloadWritablePath() + "/ViewerData/battleMap/" + name + "/" + name + ".ExportJson",
	                             name, "anim1");
	// IDs 1 to 5 take their last frame from the table, so 3 gives 120. For others the animation
	// itself is asked.
	weather_->setAnimEnd(id >= 1 && id <= 5 ? lastFrames[id - 1] : AnimeUtil::getLastFrame(name, "anim1"));
	weather_->setLoopFlag(true);
	addChild(weather_, weatherZ);
}

void fieldImage::createWaveData()
{
	// Missing wave data becomes an empty array, so the loops over waves_ need no test.
	waves_ = getBattleModel().getWaveData() ? Ref(getBattleModel().getWaveData()) : Array::create();
	schedule_ = WaveSchedule(waves_);
	for (const Ref<Object> entry : *waves_) {
		Dictionary* const unit = comController::getDictParamDict(as<Dictionary>(entry), "unit");
		// Added before the skip below, so that entries which spawn nobody still count with any HP
		// they carry.
		enemyHp_ = sum(enemyHp_, readInt(unit, "hp"));
		// Entries with enemy_id 0 bring an event or an attack and have nothing to preload.
		if (!unit || readInt(as<Dictionary>(entry), "enemy_id") == 0)
			continue;
		addGraphicData(*unit);
		preloadEnemy(*unit, EnemyRank(readInt(as<Dictionary>(entry), "enemy_rank")));
	}
}

void fieldImage::createDefenseUnit()
{
	const Array* const formation = dataPool().getPoolDictionary()->get<Array>("formation");
	for (const team::Member& member : team::read(formation, getBattleModel().getBattleData(), getMasters())) {
		addGraphicData(*member.unit);
		const Ref<ZKUnit> unit = ZKUnit::create(member.unit, member.deckIndex);
		unit->loading();
		unit->setGridPosition(member.routeLine);
		unit->setMarchDelay(member.marchDelay);
		// Members without power stay in the list and are counted in its sums and among its units,
		// but they are not put on the field and get no bar.
		units_.push_back(unit);
		if (member.power == 0 && member.endlessPower == 0)
			continue;

		unit->setCardPower(member.power);
		unit->setCardPowerMugen(member.endlessPower);
		// A card that comes with 0 HP begins at its maximum, otherwise it would start out dead.
		if (unit->getHP() == 0)
			unit->setHP(unit->getMaxHP());
		LOG_INFO("id=%d, hp/hpmax = %d/%d", unit->getHaveCardID(), unit->getHP(), unit->getMaxHP());
		unit->setBasePosition(cardBasePoint);
		addChild(unit, getDepth(unit->getPositionY()));
		addHpBar(*this, *unit);
		// Only after addHpBar, as the bar has to exist to show the HP.
		unit->updateHPBarDamage();
	}
}

void fieldImage::createEnemyEffect()
{
	for (const Ref<Object> object : *waves_) {
		const Dictionary* const entry = as<Dictionary>(object);
		// The first castle part sets the castle up, and castle_ being set makes the loop pass over
		// the others.
		if (castle_ || EnemyRank(readInt(entry, "enemy_rank")) != EnemyRank::castlePart)
			continue;
		castle_ = castleUnit::sharedInstance();
		castle_->setParam(entry->get<Dictionary>("unit"), int(EnemyRank::castlePart));
		castle_->init();
		addChild(castle_);
	}
	// A second pass, because an attack may be listed before the castle itself, and because init
	// would empty what had been prepared earlier.
	for (const Ref<Object> entry : *waves_)
		if (const Dictionary* const master = findCastleAttack(as<Dictionary>(entry)); master && castle_) {
			// Copied, since the level belongs to this battle and must not be written into the
			// shared master data.
			const Ref<Dictionary> attack = master->copy();
			attack->set("active_skill_level", readInt(as<Dictionary>(entry), "active_skill_level"));
			castle_->createAtkEffect(attack);
		}
}

void fieldImage::createSkillsInUnits(ZKUnitBase* unit)
{
	specials_->setSpecialData(unit, unit->getActiveDic());
	passives_->setPassiveData(unit, unit->getPassiveDics());
}

void fieldImage::createSkillsInArrayUnits(const Units& units)
{
	for (ZKUnit* const unit : units)
		createSkillsInUnits(unit);
}

// --- numbers ---------------------------------------------------------------------------------------------------------

int fieldImage::getEnemyMax() const
{
	// An endless battle repeats its waves and has no total, for which 0 stands.
	return getBattle().isEndless() ? 0 : schedule_.getEnemyTotal();
}

int fieldImage::getUnitsMaxHP() const
{
	int total = 0;
	for (const ZKUnit* const unit : units_)
		total = sum(total, unit->getMaxHP());
	return total;
}

int fieldImage::getUnitsNowHP() const
{
	int total = 0;
	// HP below 0 must not eat into the others' sum: 120 and -30 give 120.
	for (const ZKUnit* const unit : units_)
		total = sum(total, std::max(0, unit->getHP()));
	LOG_DEBUG("count=%d, ret=%d", int(units_.size()), total);
	return total;
}

int fieldImage::getEnemysNowHP() const
{
	return saturate(enemyHp_ - enemyHpLost_);
}

// --- the waves -------------------------------------------------------------------------------------------------------

void fieldImage::createEnemy()
{
	// New enemies are appended, so all from this place on are new: with 5 before and two spawned,
	// these are places 5 and 6.
	const std::size_t firstNew = enemies_.size();
	createEnemyUnit();
	for (ZKEnemy* const enemy : std::span(enemies_).subspan(firstNew)) {
		addChild(enemy, getDepth(enemy->getPositionY()));
		// Silent castle units fight for the castle, whose own bar stands for them.
		if (!enemy->isSilentCastleUnit())
			addHpBar(*this, *enemy);
		if (getBattle().getBattleType() == BattleType::castle)
			enemy->setBasePosition(defenderBasePoint);
	}
}

void fieldImage::createEnemyUnit()
{
	// Counts from the start of the current cycle, which only an endless battle ever moves.
	const int now = frameCount_ - cycleStart_;
	for (const int index : schedule_.getDue(now)) {
		// When time is up, an endless battle begins its waves again. If that is at frame 3000,
		// cycleStart_ becomes 3000 and the next frame counts as 1.
		const bool startsAnew = getBattle().isEndless() && now == getTimeUpFrame();
		if (startsAnew) {
			cycleStart_ = frameCount_;
			announcedWaves_ = 0;
		}
		startWaveEntry(index);
		// The entry that opens the new cycle is the last one started in this frame.
		if (startsAnew)
			break;
	}
}

void fieldImage::startWaveEntry(int index)
{
	const Dictionary* const entry = waves_->get<Dictionary>(index);
	// Several entries share one wave number. With one wave announced, the first entry with
	// wave_count 2 raises the count, and the others of that wave find it already at 2.
	if (announcedWaves_ < readInt(entry, "wave_count")) {
		++announcedWaves_;
		getBattle().getUIImage()->addWaveCount();
	}
	// An entry with an event does nothing else, while one without may both start an attack and
	// bring an enemy.
	if (const int event = readInt(entry, "event_id"); event != 0)
		return startTutorialEvent(event);
	if (const int skill = readInt(entry, "active_skill"); skill != 0 && castle_)
		castle_->startAttack(skill);
	if (readInt(entry, "enemy_id") != 0)
		spawn(index, entry);
}

void fieldImage::startTutorialEvent(int event)
{
	tutorialEvent_ = event;
	if (getBattle().getTutorialId() == screenBattle::firstBattle)
		getBattle().createTutorialAdventure(event);
	else
		getBattle().createTutorialAdventureForStart(event, 0);
}

void fieldImage::spawn(int index, const Dictionary* entry)
{
	const auto rank = EnemyRank(readInt(entry, "enemy_rank"));
	const Ref<Dictionary> unit = entry->get<Dictionary>("unit");
	// An entry without unit data still gives an enemy, made from an empty record.
	const Ref<ZKEnemy> enemy = ZKEnemy::create(unit ? unit : Dictionary::create(), rank);
	enemy->setUnitNumber(index);
	// The line of the route is set before setTargetPoint is called below.
	enemy->setGridPosition(readInt(entry, "use_route_condition"));
	enemy->changeAction(UnitAction::walk);
	enemies_.push_back(enemy);
	createSkillsInUnits(enemy);
	// Drops the card units' present targets, so that the newcomer can be considered as well.
	if (getBattle().getBattleType() == BattleType::castle)
		resetUnitTarget();
	enemy->setTargetPoint();

	if (rank != EnemyRank::boss && rank != EnemyRank::castlePart)
		return;
	enemy->setBoss(true);
	// It is introduced once it has walked into sight; one that stands still never does.
	constexpr float introWalk = 50;
	if (const float speed = enemy->getParameters().moveSpeed.base; speed > 0 && !getBattle().isBossIntroPlaying()) {
		pendingBoss_ = enemy;
		// Frames needed to walk 50 units, and one more: at speed 2 that is 50 / 2 + 1 = 26.
		bossCountdown_ = toInt(introWalk / speed + 1);
	}
	if (rank == EnemyRank::castlePart) {
		// Never seen itself: the castle's picture or the boss's parts are shown in its place, and
		// the castle exchanges skill changes with it.
		enemy->setVisible(false);
		if (castle_)
			castle_->addSilentUnits(enemy);
	}
}

// --- steps -----------------------------------------------------------------------------------------------------------

void fieldImage::frameUpdate()
{
	// Taken back at the start of each frame, so whatever wants the alert has to ask for it again
	// every time.
	isGridAlertViewAll(false);
	stepScenery();
	// Before the steps, so that new enemies already move in the frame in which they come.
	createEnemy();
	stepUnits();
	stepEnemies();
	if (castle_)
		castle_->updateFrame();
	specials_->updateFrameSkillReset();
	// Raised only after the waves were looked at, so entries due at frame 0 are started too.
	++frameCount_;

	// The count is fresh from stepUnits. With no units at all, 0 equals 0 and the end is requested
	// in the first frame.
	if (deadUnitCount_ == units_.size()) {
		getBattle().requestEnd();
		getBattle().setIsUnitAllDie(true);
	}
	updateCastleHpBar();
	if (!getBattle().isEndless())
		stepPendingBoss();
}

BattleMap* fieldImage::getShownMap() const
{
	// isSecondMapActive_ is also true when there is no second map, hence the test of the pointer.
	return isSecondMapActive_ && secondMap_ ? secondMap_ : map_;
}

void fieldImage::stepScenery()
{
	getShownMap()->frameUpdate();
	if (weather_)
		weather_->frameUpdate();
}

void fieldImage::viewScenery()
{
	getShownMap()->viewUpdate();
	if (weather_)
		weather_->viewUpdate();
}

void fieldImage::stepUnits()
{
	std::size_t dead = 0;
	for (ZKUnit* const unit : units_) {
		placeHpBar(*unit);
		unit->updateFrame();
		if (unit->isDie())
			++dead;
		else
			showHpBar(*unit, true);
		getBattle().createAddPointPanel(unit, 0);
	}
	// Counted anew in each frame, but the display is refreshed only when the number has changed.
	if (std::exchange(deadUnitCount_, dead) != dead)
		getBattle().getUIImage()->viewUpdate();
}

void fieldImage::stepEnemies()
{
	// Sorted by insertion: it keeps equals in order, and the list is as good as sorted from the frame before.
	const auto isHigher = [](const ZKEnemy* a, const ZKEnemy* b) { return a->getPositionY() > b->getPositionY(); };
	// Moves each enemy forward to just behind the last one that stands as high or higher: heights
	// 500, 300, 400 become 500, 400, 300.
	for (auto next = enemies_.begin(); next != enemies_.end(); ++next)
		std::rotate(std::upper_bound(enemies_.begin(), next, *next, isHigher), next, next + 1);

	// The highest on the screen is the furthest away and gets the lowest z; each one below it is
	// drawn in front.
	for (int z = enemyZ; ZKEnemy* const enemy : enemies_) {
		placeHpBar(*enemy);
		enemy->updateFrame();
		showHpBar(*enemy, !enemy->isDie());
		// Set only when it differs, as the order rarely changes from one frame to the next.
		if (enemy->getZOrder() != z)
			enemy->setZOrder(z);
		++z;
		if (enemy->getPositionY() < getBattle().getBreakThroughLine())
			getBattle().requestEnd();
	}
}

void fieldImage::stepPendingBoss()
{
	if (const ZKEnemy* const boss = pendingBoss_; boss && bossCountdown_ == 0) {
		// A boss that died on its way, or a battle about to end, gets no introduction, but is
		// struck off all the same.
		if (!boss->isDie() && !getBattle().isEndRequested())
			getBattle().actionBossStart(boss->getEventGraID(), boss->getAtrr(), boss->getName(),
			                            boss->getCatchPhrase().value_or("はぐれ武者"));
		pendingBoss_ = nullptr;
	}
	// Runs on below 0 when no boss is waiting. That does no harm, as only an exact 0 counts and
	// spawn sets it anew.
	--bossCountdown_;
}

void fieldImage::viewUpdate()
{
	for (attackObject* const projectile : projectiles_)
		projectile->updateView();
	viewScenery();
	for (ZKUnit* const unit : units_)
		unit->updateView();
	for (ZKEnemy* const enemy : enemies_)
		enemy->updateView();
}

void fieldImage::frameUpdateForAtkObjAndDamage()
{
	// By place, since a hit may add to either list.
	for (std::size_t place = 0; place < projectiles_.size(); ++place)
		projectiles_[place]->updateFrame();
	for (std::size_t place = 0; place < hitEffects_.size(); ++place)
		hitEffects_[place]->update(screenBattle::frameSeconds);

	const auto leavesIfFinished = [](const auto& node) {
		if (node->isFinished())
			node->removeFromParent();
		// Also drops nodes that something else has taken off the field. This is done after both
		// loops, so that no place shifts while they run.
		return !node->getParent();
	};
	std::erase_if(projectiles_, leavesIfFinished);
	std::erase_if(hitEffects_, leavesIfFinished);
}

void fieldImage::frameUpdateSkill(float seconds)
{
	passives_->updateFrame(seconds);
	specials_->updateFrame(seconds);
}

void fieldImage::viewUpdateSkill()
{
	passives_->updateView();
	specials_->updateView();
}

void fieldImage::frameUpdateForPassiveSkill()
{
	const int frame = getBattle().getFrameCount();
	passives_->playStacks();
	// True only before the first frameUpdate, so this method has to be called ahead of it for the
	// opening skills to start.
	if (frameCount_ == 0)
		passives_->getStartPassive(PassiveTiming::battleStart, frame);
	passives_->getStartPassive(PassiveTiming::everyFrame, frame);
	if (getBattle().isEndlessGuildWar())
		passives_->getStartPassiveMugen(PassiveTiming::cardUnitHit, frame);
}

void fieldImage::updatePushUps()
{
	for (ZKUnit* const unit : units_)
		unit->updatePushUpAction();
	for (ZKEnemy* const enemy : enemies_)
		enemy->updatePushUpAction();
}

void fieldImage::dieUnitsUpdate()
{
	// Only the dead are stepped, so they can finish falling while the living stand still.
	const auto stepTheDead = [](const auto& side) {
		for (const auto& unit : side)
			if (unit->isDie()) {
				unit->updateFrame();
				unit->updateView();
			}
	};
	stepTheDead(units_);
	stepTheDead(enemies_);
	// Lets the raid boss's down motion run to its end, from which startDeadEffect follows.
	if (castle_ && castle_->isRaid())
		castle_->updateFrame();
}

bool fieldImage::frameUpdateMove()
{
	stepScenery();
	viewScenery();
	for (ZKUnit* const unit : units_)
		unit->updateFrameMove();
	// True once the last unit has arrived, and at once when there are no units.
	return std::ranges::all_of(units_, &ZKUnit::hasMarchedIn);
}

bool fieldImage::frameUpdateMoveForWin()
{
	constexpr float outOfSight = 794;
	stepScenery();
	viewScenery();
	for (ZKUnit* const unit : units_) {
		unit->updateFrameMoveForWin();
		// Hidden in each frame of the march off, whatever an earlier step has shown.
		showHpBar(*unit, false);
	}
	return std::ranges::all_of(units_, [](const ZKUnit* unit) { return unit->getPositionY() > outOfSight; });
}

void fieldImage::forgetEnemy(const ZKEnemy* enemy)
{
	// Only strikes it off the list; its node is not removed here.
	std::erase(enemies_, enemy);
}

void fieldImage::resetUnitTarget()
{
	for (ZKUnit* const unit : units_)
		unit->setTargetUnit(nullptr);
}

void fieldImage::resetDepths()
{
	// Goes by height for both sides and replaces the running numbers that stepEnemies has given
	// the enemies.
	for (ZKUnit* const unit : units_)
		unit->setZOrder(getDepth(unit->getPositionY()));
	for (ZKEnemy* const enemy : enemies_)
		enemy->setZOrder(getDepth(enemy->getPositionY()));
}

// --- for the units ---------------------------------------------------------------------------------------------------

Ref<attackObject> fieldImage::launch(Point from, ZKUnitBase* target, ZKUnitBase* shooter, UnitDirection direction,
                                     bool hits)
{
	const Ref<attackObject> projectile = attackObject::create(shooter, hits);
	// No projectile may come of it, so callers that go on using the result have to test it.
	if (!projectile)
		return nullptr;
	projectile->setVector(direction);
	projectile->setPosition(from);
	projectile->setTargetPoint(target);
	addChild(projectile, toInt(from.y + projectileZ));
	projectiles_.push_back(projectile);
	return projectile;
}

void fieldImage::addArrowEffect(Point from, ZKUnitBase* target, ZKUnitBase* shooter, int wait, bool hits)
{
	if (!target || target->isDie())
		return;
	if (const Ref<attackObject> arrow = launch(from, target, shooter, shooter->getDirection(), hits))
		arrow->setWait(wait);
}

void fieldImage::addBulletEffect(Point from, ZKUnitBase* target, ZKUnitBase* shooter, bool hits)
{
	const int facing = int(shooter->getDirection()) + 1;
	// Turns the shooter's direction into one of the eight of a bullet. Direction 0 gives (1 + 4) %
	// 8 = 5 for an enemy and (8 - 1) % 8 = 7 for a card unit; direction 7 gives 4 and 0.
	launch(from, target, shooter, UnitDirection((shooter->isEnemy() ? facing + 4 : 8 - facing) % 8), hits);
}

void fieldImage::addDamageEffect(ZKDamageEffect* effect, Point point)
{
	effect->setPosition(point);
	addChild(effect, sum(getDepth(point.y), hitEffectLift));
	hitEffects_.push_back(effect);
}

void fieldImage::createDamageFont(int value, Point point, float scale, bool critical, bool inFront)
{
	constexpr Size cell{40, 54};
	constexpr float overlap = 5, rowHeight = 48;
	static const DigitRow::Strip healing{"num_damage_blue.png", cell, 2}, heavy{"num_damage_red.png", cell, 2},
	    plain{"num_damage_yellow.png", cell, 2};
	if (scale == 0)
		return;

	// Widened first, because the lowest int has no positive counterpart in an int.
	const std::int64_t amount = std::abs(std::int64_t(value));
	const std::size_t digits = std::to_string(amount).size();
	std::array<float, DigitRow::mostPlaces> places{};
	// Place 0 is the rightmost, with 35 between neighbours. Three digits lie at 35, 0 and -35, and
	// the extra place at -70 is for the sign.
	for (std::size_t place = 0; place <= digits; ++place)
		places[place] = (float(digits - 1) / 2 - float(place)) * (cell.width - overlap);

	// Negative values are healing, which goes before critical.
	const DigitRow::Strip& strip = value < 0 ? healing : critical ? heavy : plain;
	const Ref<DigitRow> row = DigitRow::create(strip, std::span(places).first(digits));
	row->setNumber(amount);
	row->setSign(strip.getCell(value < 0 ? 1 : 0), places[digits]);
	// A whole team may strike at one place: its numbers stand below each other.
	Point place = point + Point{0, cell.height};
	const auto isTaken = [&](const Ref<Node>& node) { return is<DigitRow>(node) && node->getPosition() == place; };
	// Moves down until no other row has exactly this position. Three hits at y 200 stand at 254,
	// 206 and 158. A row starts to rise after 0.84 seconds, which frees its place.
	while (std::ranges::any_of(getChildren(), isTaken))
		place.y -= rowHeight;
	row->setPosition(place);
	row->setScale(0.01f * scale);
	// Springs up from almost nothing, settles, holds, then rises while fading and removes itself,
	// so no list has to keep it.
	row->runAction(sequence(scaleTo(0.15f, 1.2f * scale), scaleTo(0.03f, 0.8f * scale), wait(0.66f),
	                        together(moveBy(0.33f, {0, 30}), fadeTo(0.33f, 127)), removeNode()));
	addChild(row, inFront ? frontNumberZ : numberZ);
}

// --- the grid --------------------------------------------------------------------------------------------------------

void fieldImage::isGridView(bool shown)
{
	showsGrid_ = shown;
	grid_->setVisible(shown);
}

void fieldImage::isGridAlertViewAll(bool shown)
{
	alertGrid_->setVisible(shown);
}

// --- the castle ------------------------------------------------------------------------------------------------------

void fieldImage::createCastleHpBar()
{
	createCastleHpBarRaid();
	updateCastleHpBar();
}

void fieldImage::createCastleHpBarRaid()
{
	const Ref<CastleHpBar> bar = CastleHpBar::create(castle_->getName(), castle_->getBossLevel(), castle_->getAtrr());
	// Hangs on the battle screen and not on the field, so it has to be removed separately by
	// removeCastleHpBar.
	getBattle().addChild(bar, castleBarZ);
	castleBar_ = bar;
}

void fieldImage::updateCastleHpBar()
{
	// Called in every frame, also in battles without a castle or before the bar exists.
	if (castleBar_)
		castleBar_->setRate(castle_->getHPRate());
}

void fieldImage::removeCastleHpBar()
{
	if (castleBar_)
		std::exchange(castleBar_, nullptr)->removeFromParent();
}

bool fieldImage::updateCastleHpBarRaidStart()
{
	// One step of the filling at the start. Needs the bar from createCastleHpBarRaid.
	return castleBar_->fillTowards(castle_->getHPRate());
}

void fieldImage::castleWeakEffectColorChange()
{
	// The castle asks in every frame while it is weak. The first flag stops this after the switch,
	// the second while the effect is still running.
	if (isSecondMapActive_ || isEffectPause_)
		return;
	getBattle().getSkills().dropSelection();
	// Stays set over the tint and the flash until endCastleFlash.
	isEffectPause_ = true;
	map_->getGround()->runAction(sequence(tintTo(0.4f, {255, 32, 0}), call({this, &fieldImage::flashCastle})));
}

void fieldImage::flashCastle()
{
	const Ref<ColorLayer> flash = ColorLayer::create({255, 255, 255}, 0);
	flash->setPositionY(shift_);
	// The maps change places at full white, after half a second, so the switch itself can't be
	// seen.
	flash->runAction(sequence(fadeIn(0.5f), call({this, &fieldImage::showSecondMap}), fadeOut(0.5f),
	                          call({this, &fieldImage::endCastleFlash}), removeNode()));
	addChild(flash, flashZ);
}

void fieldImage::showSecondMap()
{
	isSecondMapActive_ = true;
	map_->setVisible(false);
	secondMap_->setVisible(true);
	// Stepped once here, so that the new map has its first picture before its regular turn comes.
	secondMap_->frameUpdate();
	secondMap_->viewUpdate();
}

void fieldImage::endCastleFlash()
{
	isEffectPause_ = false;
	// 0 means that the second map has no music of its own, and the present music plays on.
	if (const int music = getBattle().getNextMapBgm(); music != 0)
		SoundManager::sharedInstance()->playBGM(music);
}
