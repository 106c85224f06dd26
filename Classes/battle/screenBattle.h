// The controller of one battle. It owns the battlefield, the HUD and one object for each of its jobs, and steps the
// battle's rules in fixed frames of 1/30 s:
//
//     BattleOpening   from the first look at the field to the fight
//     SkillStage      skill points, the selected unit, a skill that plays
//     BossIntro       the introduction that holds the battle; RaidEntrance: a raid boss's way in and out
//     BattleGuide     the story's talks, and the lessons of the tutorial
//     BattleOutcome   who has won, and how that is shown
//     BattleExit      the report to the server, the result screen, the retreat
//
// Units, skills and the HUD ask the controller for all that they share.
//
// It is built behind the loading door and shown by GameScene.
#pragma once

#include "Classes/battle/BattleType.h"
#include "Classes/battle/Scene/BattleExit.h"
#include "Classes/battle/Scene/BattleGuide.h"
#include "Classes/battle/Scene/BattleOpening.h"
#include "Classes/battle/Scene/BattleOutcome.h"
#include "Classes/battle/Scene/BattleSpoils.h"
#include "Classes/battle/Scene/BossIntro.h"
#include "Classes/battle/Scene/Quake.h"
#include "Classes/battle/Scene/RaidEntrance.h"
#include "Classes/battle/Scene/SkillStage.h"
#include "engine/scene/Layer.h"

class PointPanels;

class screenBattle final : public Layer {
public:
	/// The length of a logic frame.
	static constexpr float frameSeconds = 1.f / 30;
	static constexpr int skillPointUnit = SkillStage::skillPointUnit;
	static constexpr int firstBattle = BattleGuide::firstBattle;
	using BattlePhase = BattleOpening::Phase;

	/// Of its children, those that others look for.
	enum Tag {
		resultTag = 121,
		pauseMenuTag = 123,
		optionDialogTag = 124,
		unitPanelsTag = 125,
		skillWindowTag = 134,
		unitDetailTag = 100000
	};

	// --- life --------------------------------------------------------------------------------------------------------

	/// Builds the battle from the battle data, unless it is there.
	static screenBattle* prepare();
	/// The battle that is built, or null.
	static screenBattle* sharedInstance();
	static void releaseInstance();

	screenBattle();
	~screenBattle() override;
	bool init() override;
	void onExit() override;

	SkillStage& getSkills() const { return *skills_; }
	RaidEntrance& getRaidEntrance() const { return *raidEntrance_; }
	BattleGuide& getGuide() const { return *guide_; }
	BattleOutcome& getOutcome() const { return *outcome_; }

	// --- what battle it is, and how it stands ------------------------------------------------------------------------

	BattleType getBattleType() const { return type_; }
	/// Which boon of the cards counts here: 1 guild war, 2 castle, 3 the second guild war, 4 quest, else 0.
	int getBattleTypeForExtra() const;
	/// Does a card's "extra_effect_type" count here?
	bool isBoonActive(int extraEffectType) const;
	/// The waves repeat until the player falls.
	bool isEndless() const { return isEndless_; }
	bool isEndlessGuildWar() const { return type_ == BattleType::endlessGuildWar; }
	/// A guild war with the last battle points.
	bool isAllOut() const { return isAllOut_; }
	/// The castle is a boss that walks in.
	bool isRaid() const;
	/// Card units defend the better the less HP they have.
	bool isDamageDefRate() const { return isDamageDefRate_; }

	fieldImage* getFieldImage() const { return field_.get(); }
	battleUI_Image* getUIImage() const { return hud_.get(); }

	BattlePhase getPhase() const { return opening_->getPhase(); }
	/// Logic frames in which the field has moved.
	int getFrameCount() const { return frameCount_; }
	bool isTimeUp() const { return !isEndless_ && frameCount_ > timeUpFrame_; }

	// --- the loop ----------------------------------------------------------------------------------------------------

	/// The opening is over.
	void startFighting();
	/// One tick: a logic frame once more than 1/30 s has gathered, a second one at fast speed, then the view.
	void gameLoop(float seconds);
	/// False when no logic frame was due.
	bool gameFrameManager();
	void updateFrame(float seconds);
	void updateView();

	void changeSpeed();
	bool isFast() const { return isFast_; }

	// --- pause and options -------------------------------------------------------------------------------------------

	/// False while the battle can't be paused.
	bool openScoreDialog();
	void openOptionDialog();
	/// The application goes to the background: the battle waits behind its pause menu.
	void resume();
	void keyBackClicked() override;
	void stopUpdateFrame() { isStopped_ = true; }
	void startUpdateFrame() { isStopped_ = false; }
	void retreat() { exit_->retreat(); }

	void setViewAttributeIcon(bool shown);
	bool isViewAttributeIcon() const { return showsAttributeIcons_; }
	void saveSettingDictionary() const;
	void loadSettingDictionary();

	// --- music, named by the map -------------------------------------------------------------------------------------

	void setBossBgm(int music) { bossMusic_ = music; }
	int getBossBgm() const { return bossMusic_; }
	void setNextMapBgm(int music) { nextMapMusic_ = music; }
	int getNextMapBgm() const { return nextMapMusic_; }

	// --- targets and lines -------------------------------------------------------------------------------------------

	/// The enemy that a card unit goes for, or null.
	ZKEnemy* checkUnitRange(ZKUnit* unit) const;
	/// The card unit that an enemy goes for, or null.
	ZKUnit* checkEnemyRange(ZKEnemy* enemy) const;
	/// The leader of the player's squads; null when he has none.
	const ZKUnit* getLeader() const;
	/// Where the winners march to.
	float getUnitInvasionY() const;
	/// An enemy below it has won.
	float getBreakThroughLine() const;

	// --- deaths, drops and counters ----------------------------------------------------------------------------------

	void dieUnit(ZKUnit* unit);
	int getDeadUnitNum() const;
	/// What a won quest earns: 3, and one less for every two units that have fallen.
	int getStars() const { return std::max(0, 3 - getDeadUnitNum() / 2); }

	/// Its death has been shown: it leaves the field, and its drop falls.
	void removeEnemy(ZKEnemy* enemy);
	void enemyNumDecrement() { --enemyCount_; }
	void enemyNumIncrement() { ++enemyCount_; }
	void updateEnemyNum();
	/// No enemy remains; never in endless battles.
	bool checkWin() const;

	/// The enemies that remain; in endless battles those that were defeated.
	int getDefeatEnemy() const { return enemyCount_; }
	int getDeadEnemyNum() const { return isEndless_ ? enemyCount_ : enemyTotal_ - enemyCount_; }
	int getReachWaveNum() const;
	int getWaveMax() const;

	/// An enemy has been hit so hard; the largest hit goes to the server.
	void noteDamage(int damage) { maxDamage_ = std::max(maxDamage_, damage); }
	int getMaxDamage() const { return maxDamage_; }

	/// A skill orb or a chest has reached the HUD.
	void SPItemFinish(const Dictionary* drop);
	void dropItemFinish(const Dictionary* drop);

	/// Keeps what the enemy carries for the result.
	void setDropItem(ZKEnemy* enemy) { spoils_.add(enemy->getDrop()); }
	int getDropVolumeByTypeID(int type) const { return spoils_.getVolume(type); }
	int getDropExp() const { return spoils_.getExperience(); }
	int getDropMoney() const { return spoils_.getMoney(); }
	Ref<Array> getResultCardList() const { return spoils_.getCards(); }
	Ref<Array> getResultItemList() const { return spoils_.getItems(); }

	/// Shows what a unit has gained or lost, in battles for points; 0 stands for the change since the last panel.
	void createAddPointPanel(ZKUnitBase* unit, int points);

	// --- skills ------------------------------------------------------------------------------------------------------

	int getSkillNum() const { return skills_->getSkillNum(); }
	int getSkillNumMax() const { return skills_->getSkillNumMax(); }
	void addSkillNum(int amount, bool = false) { skills_->addSkillNum(amount); }
	void addSkillNumMax(int amount) { skills_->addSkillNumMax(amount); }
	void updateSkillNum() { skills_->updateSkillNum(); }

	SpecialSkillOne* getActiveSkillOne(const ZKUnitBase* unit) const { return skills_->getActiveSkillOne(unit); }
	std::vector<PassiveUnitOne*> getPassiveSkillOne(const ZKUnitBase* unit) const
	{
		return skills_->getPassiveSkillOne(unit);
	}
	bool canUseSkill(const ZKUnitBase* unit) const { return skills_->canUseSkill(unit); }
	ZKUnitBase* getSkillUseUnit() const { return skills_->getSkillUseUnit(); }
	bool getPlaySkill() const { return skills_->isPlaying(); }
	void setPlaySkill(bool playing) { skills_->setPlaying(playing); }
	void setSkillLog(SkillLogEntry* entry) { skills_->setSkillLog(entry); }

	void charaTapEx(int unitNumber) { skills_->charaTapEx(unitNumber); }
	/// The HUD opens its skill window for the selected unit, or closes it.
	void selectSkill();
	void unselectSkill();
	void setSkillRange(ZKUnitBase* unit) { skills_->setSkillRange(unit); }
	void unviewAttackRange() { skills_->unviewAttackRange(); }
	void unviewSkillRange() { skills_->unviewSkillRange(); }

	void actionStartSkillInstruct() { skills_->actionStartSkillInstruct(); }
	void skillEffectMotionStop() { skills_->skillEffectMotionStop(); }
	void actionEndSkill() { skills_->actionEndSkill(); }
	void actionEndSkillBOSS(SpecialSkillOne* skill) { skills_->actionEndSkillBOSS(skill); }
	void actionEndPassiveSkill() { skills_->actionEndPassiveSkill(); }
	void actionEndPassiveSkillNotCloseWindow() { skills_->actionEndPassiveSkillNotCloseWindow(); }
	void setPassiveSkipFlag(bool skips);
	void skipNowPassiveSkip();
	void createSkillAppear(Point point) { skills_->createSkillAppear(point); }
	void removeSkillAppear() { skills_->removeSkillAppear(); }

	// --- quake -------------------------------------------------------------------------------------------------------

	void quakeStart(int strength, int frames) { quake_.start(strength, frames); }
	void quakeStop();
	void quakeReset() { setQuakeOffsetPos({}); }
	void setQuakeOffsetPos(Point offset) { setPosition(offset); }

	// --- touches -----------------------------------------------------------------------------------------------------

	void touchesBegan(Touch& touch) override;

	// --- bosses ------------------------------------------------------------------------------------------------------

	void actionBossStart(int picture, int attribute, const std::string& name, const std::string& catchPhrase)
	{
		bossIntro_->start(picture, attribute, name, catchPhrase);
	}
	void actionBossEnd() { bossIntro_->end(); }
	bool isBossIntroPlaying() const { return bossIntro_->isPlaying(); }
	void setRaidReturnForWin() { outcome_->setRaidReturnForWin(); }

	// --- the end -----------------------------------------------------------------------------------------------------

	void requestEnd() { outcome_->requestEnd(); }
	bool isEndRequested() const { return outcome_->isEndRequested(); }
	void setIsUnitAllDie(bool allDead) { outcome_->setIsUnitAllDie(allDead); }
	bool isWin() const { return outcome_->isWin(); }
	bool isLose() const { return outcome_->isLose(); }
	bool isOutcomeShown() const { return outcome_->isOutcomeShown(); }
	void changeResult() { exit_->changeResult(); }

	// --- talks and tutorial ------------------------------------------------------------------------------------------

	bool isTutorial() const { return guide_->isTutorial(); }
	int getTutorialId() const { return guide_->getTutorialId(); }
	void createTutorialAdventure(int event) { guide_->createTutorialAdventure(event); }
	void createTutorialAdventureForStart(int event, int background)
	{
		guide_->createTutorialAdventureForStart(event, background);
	}
	void setTutorialAdventurePlay(bool playing) { guide_->setHolding(playing); }
	bool isTutorialAdventurePlay() const { return guide_->isHolding(); }
	void createFinger(Point point) { guide_->createFinger(point); }
	void releaseFinger() { guide_->releaseFinger(); }
	void createMarkerArrow(Point point) { guide_->createMarkerArrow(point); }
	void releaseMarkerArrow() { guide_->releaseMarkerArrow(); }

	// --- what its parts put around the field -------------------------------------------------------------------------

	/// Darkens the field; hidden or removed by whoever has asked for it.
	Node* addFieldShade(int z);
	void showHud();
	/// Only the field stays, behind the result screen.
	void hideHud();

private:
	// life
	void readBattle(const Dictionary* battle);
	void initMain();
	void preloadShows() const;
	void dealloc();

	// the loop
	void stepShows(float seconds);
	bool isHeldBySkill() const;
	void stepField();
	void endTick();
	void createTimeUpAnim();
	void quakefunc();
	void touchDrops(Point point);
	void releaseKassenTelop();

	// pause
	void onScoreDialogClosed();
	void onScoreDialogClosedForOptions();
	void onOptionDialogClosed();

	const Ref<BattleOpening> opening_;
	const Ref<SkillStage> skills_;
	const Ref<BossIntro> bossIntro_;
	const Ref<RaidEntrance> raidEntrance_;
	const Ref<BattleGuide> guide_;
	const Ref<BattleOutcome> outcome_;
	const Ref<BattleExit> exit_;
	BattleSpoils spoils_;
	Quake quake_;

	Ref<fieldImage> field_;
	Ref<battleUI_Image> hud_;
	Weak<PointPanels> pointPanels_;
	Weak<Node> ticker_;
	Ref<BattleShow> countdown_;

	BattleType type_{};
	bool isEndless_ = false, isAllOut_ = false, isDamageDefRate_ = false;
	int bossMusic_ = 0, nextMapMusic_ = 0;

	float gatheredSeconds_ = 0;
	int frameCount_ = 0, timeUpFrame_ = 99'999'999;
	bool isFast_ = false, isStopped_ = false, showsAttributeIcons_ = true;

	int enemyCount_ = 0, enemyTotal_ = 0, chestCount_ = 0, maxDamage_ = 0;
	std::vector<Ref<ZKEnemy>> deadEnemies_; // they leave the field's list after its step
};
