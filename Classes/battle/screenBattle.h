// The controller of one battle. It owns the battlefield and the HUD, steps the battle's rules in fixed frames of 1/30
// s, tells victory from defeat, reports to the server and opens the result screen. Units, skills and the HUD reach all
// that they share through `sharedInstance`.
//
// It is built behind the loading door and shown by GameScene. Its body lies in Scene/, one file for each of its tasks.
#pragma once

#include "Classes/battle/BattleType.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

#include <vector>

class BattleShow;
class PassiveUnitOne;
class PointPanels;
class SpecialSkillOne;
class TutorialChoice;
class ZKEnemy;
class ZKUnit;
class ZKUnitBase;
class battleEffect_TutorialTalk;
class battleUI_Image;
class fieldImage;

/// {"card_index", "active_id"} or {"card_index", "passive_id"}, in this order.
using SkillLogEntry = Dictionary;

class screenBattle final : public Layer {
public:
	/// The length of a logic frame.
	static constexpr float frameSeconds = 1.f / 30;
	/// Skill points are kept in hundredths of what the gauge shows.
	static constexpr int skillPointUnit = 100;
	/// The tutorial id of the very first battle, which is guided step by step.
	static constexpr int firstBattle = 304;

	/// Of its children, those that others look for.
	enum Tag {
		resultTag = 121,
		pauseMenuTag = 123,
		optionDialogTag = 124,
		unitPanelsTag = 125,
		skillWindowTag = 134,
		unitDetailTag = 100000
	};

	enum class BattlePhase { built = 1, marchIn = 2, startPoints = 3, fighting = 4 };

	// --- life --------------------------------------------------------------------------------------------------------

	/// The first call builds the whole battle from the battle data.
	static screenBattle* sharedInstance();
	/// The battle that is built, or null; builds none.
	static screenBattle* current();
	/// The next `sharedInstance` builds a new battle.
	static void releaseInstance();

	screenBattle();
	~screenBattle() override;
	bool init() override;
	void onExit() override;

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
	bool isTutorial() const { return isTutorial_; }
	/// 0 outside tutorials.
	int getTutorialId() const { return tutorialId_; }
	/// Card units defend the better the less HP they have.
	bool isDamageDefRate() const { return isDamageDefRate_; }

	fieldImage* getFieldImage() const { return field_.get(); }
	battleUI_Image* getUIImage() const { return hud_.get(); }

	BattlePhase getPhase() const { return phase_; }
	/// Logic frames in which the field has moved.
	int getFrameCount() const { return frameCount_; }
	bool isEndRequested() const { return isEndRequested_; }
	bool isWin() const { return outcome_ == Outcome::won; }
	bool isLose() const { return outcome_ == Outcome::lost; }

	// --- the loop ----------------------------------------------------------------------------------------------------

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
	/// Gives the battle up, tells the server and leaves for the hub.
	void retreat();

	void setViewAttributeIcon(bool shown);
	bool isViewAttributeIcon() const { return showsAttributeIcons_; }
	void saveSettingDictionary() const;
	void loadSettingDictionary();

	// --- music, named by the map -------------------------------------------------------------------------------------

	void setMapBgm(int music) { mapMusic_ = music; }
	void setBossBgm(int music) { bossMusic_ = music; }
	void setNextMapBgm(int music) { nextMapMusic_ = music; }
	int getNextMapBgm() const { return nextMapMusic_; }

	// --- targets and lines -------------------------------------------------------------------------------------------

	/// The enemy that a card unit goes for, or null.
	ZKEnemy* checkUnitRange(ZKUnit* unit) const;
	/// The card unit that an enemy goes for, or null.
	ZKUnit* checkEnemyRange(ZKEnemy* enemy) const;
	/// Where the winners march to.
	float getUnitInvasionY() const;
	/// An enemy below it has won.
	float getBreakThroughLine() const;

	// --- deaths, drops and counters ----------------------------------------------------------------------------------

	void dieUnit(ZKUnit* unit);
	void setIsUnitAllDie(bool allDead) { areAllUnitsDead_ = allDead; }
	int getDeadUnitNum() const;
	/// What a won quest earns: 3, and one less for every two units that have fallen.
	int getStars() const { return std::max(0, 3 - getDeadUnitNum() / 2); }

	/// Keeps what the enemy carries for the result.
	void setDropItem(ZKEnemy* enemy);
	/// Its death has been shown: it leaves the field, and its drop falls.
	void removeEnemy(ZKEnemy* enemy);
	void breakBossEnemy(Point) {}
	void enemyNumDecrement() { --enemyCount_; }
	void enemyNumIncrement() { ++enemyCount_; }
	void bossNumDecrement() { --bossCount_; }
	void updateEnemyNum();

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

	/// Drops are dictionaries of decimal texts: "get_item_id", "get_item_type", "get_item_vol", "get_item_new_fg",
	/// "get_item_extra_vol".
	int getDropVolumeByTypeID(int type) const;
	int getDropExp() const;
	int getDropMoney() const;
	Ref<Array> getResultCardList() const;
	/// All but cards, money and experience.
	Ref<Array> getResultItemList() const;

	/// Shows what a unit has gained or lost, in battles for points; 0 stands for the change since the last panel.
	void createAddPointPanel(ZKUnitBase* unit, int points);

	// --- skills ------------------------------------------------------------------------------------------------------

	/// In hundredths.
	int getSkillNum() const { return skillPoints_; }
	int getSkillNumMax() const { return mostSkillPoints_; }
	void addSkillNum(int amount, bool isBySpecialSkill = false);
	void addSkillNumMax(int amount);
	void updateSkillNum();

	/// Null for a unit without one.
	SpecialSkillOne* getActiveSkillOne(const ZKUnitBase* unit) const;
	/// In the order of their slots, without gaps.
	std::vector<PassiveUnitOne*> getPassiveSkillOne(const ZKUnitBase* unit) const;
	/// The battle goes on, the unit lives, and its skill has uses left, is allowed in this battle and can be paid for.
	bool canUseSkill(const ZKUnitBase* unit) const;

	/// The unit that the player has selected, or null.
	ZKUnitBase* getSkillUseUnit() const;
	bool getPlaySkill() const { return isSkillPlaying_; }
	void setPlaySkill(bool playing) { isSkillPlaying_ = playing; }
	void setSkillLog(SkillLogEntry* entry) { skillLog_->append(entry); }

	void charaTapEx(int unitNumber);
	void selectSkill();
	void unselectSkill();
	void setSkillRange(ZKUnitBase* unit);
	void unviewAttackRange();
	void unviewSkillRange();

	/// Fires the selected unit's special skill, if it can.
	void actionStartSkillInstruct();
	void skillEffectMotionStop();
	void actionEndSkill();
	void actionEndSkillBOSS(SpecialSkillOne* skill);
	void actionEndPassiveSkill();
	void actionEndPassiveSkillNotCloseWindow();
	void setPassiveSkipFlag(bool skips);
	void skipNowPassiveSkip();

	/// The flash under a unit whose skill fires, at a point of the field.
	void createSkillAppear(Point point);
	void removeSkillAppear();

	// --- quake -------------------------------------------------------------------------------------------------------

	/// Ignored while one runs. With 0 frames or less it lasts until it is stopped.
	void quakeStart(int strength, int frames);
	void quakeStop();
	void quakeReset() { setQuakeOffsetPos({}); }
	void setQuakeOffsetPos(Point offset) { setPosition(offset); }

	// --- touches -----------------------------------------------------------------------------------------------------

	void touchesBegan(Touch& touch) override;

	// --- bosses ------------------------------------------------------------------------------------------------------

	/// Holds the battle for a boss's introduction.
	void actionBossStart(int picture, int attribute, const std::string& name, const std::string& catchPhrase);
	void actionBossEnd();
	bool isBossIntroPlaying() const { return isBossIntroPlaying_; }
	/// The raid boss has fallen: it leaves, then the win is shown.
	void setRaidReturnForWin();

	// --- the end -----------------------------------------------------------------------------------------------------

	/// The battle may be over; the next logic frame decides who has won.
	void requestEnd() { isEndRequested_ = true; }
	/// No enemy remains; never in endless battles.
	bool checkWin();
	/// The win or the defeat is on the screen and waits for touches.
	bool isOutcomeShown() const { return static_cast<bool>(outcomeShow_); }
	/// Sends the result, once, and goes on to the end talk or the result screen.
	void changeResult();

	// --- tutorial ----------------------------------------------------------------------------------------------------

	/// A talk that holds the battle; 0 is the field's current event.
	void createTutorialAdventure(int event);
	void createTutorialAdventureForStart(int event, int background);
	void setTutorialAdventurePlay(bool playing) { isTalkPlaying_ = playing; }
	bool isTutorialAdventurePlay() const { return isTalkPlaying_; }
	/// One at a time; it shows from the next logic frame on.
	void createFinger(Point point);
	void releaseFinger();
	void createMarkerArrow(Point point);
	void releaseMarkerArrow();

private:
	enum class Outcome { open, won, lost };
	/// The result screen opens once all three are there.
	enum ResultReadyMask { talkOver = 1, requestSucceeded = 2, requestStarted = 4, resultReady = 7 };

	/// The events of the first battle in which the player is to select a unit, and to fire its skill.
	static constexpr int selectUnitEvent = 330, fireSkillEvent = 331;

	struct Quake {
		bool isActive = false;
		int strength = 0, framesLeft = 0, step = 0;
	};

	const ZKUnit* getLeader() const;
	/// 1 to 6.
	static int getPanelNumber(const ZKUnit& unit);
	bool isTimeUp() const { return !isEndless_ && frameCount_ > timeUpFrame_; }

	// life
	void readBattle(const Dictionary* battle);
	void readTutorial();
	void initMain();
	Node* addFieldShade(int z);
	void preloadShows() const;
	void dealloc();

	// the start
	void updateFrameScroll();
	void endScroll();
	void updateFrameMoveForCastle();
	void updateFrameMove();
	void showHud();
	void hideHud();
	void releaseKassenTelop();
	void playStartCry() const;
	/// True once the start show is over.
	bool stepStartShow();
	void startAddPointGameStart();
	void endAddPointGameStartOne(Object* unit);
	void endAddPointGameStart();
	void startFighting();

	// the loop
	void stepShows(float seconds);
	/// True while the introduction holds the battle.
	bool stepBossIntro();
	bool isHeldBySkill() const;
	void stepField();
	void endTick();
	void createTimeUpAnim();
	void quakefunc();

	// pause
	void onScoreDialogClosed();
	void onScoreDialogClosedForOptions();
	void onOptionDialogClosed();

	// skills and touches
	void actionStartSkillTouch();
	void actionStartSkillCutIn();
	void actionStartSkillAction();
	void skillEffectMotion();
	void endSkillPresentation();
	void dropSelection();
	void hideRanges();
	void shareCastleParameters();
	void touchBossIntro();
	void touchDrops(Point point);
	bool touchUnits(Point point);
	void touchPanels(Point point);
	void showSelection();

	// the raid boss
	void startRaidEntrance();
	void updateFrameMoveForRaid();
	void viewRaidSerifStart();
	void viewRaidSerifFinishStart();
	void viewRaidHPBar();
	void viewRaidStart();
	void viewRaidSerifEnd();
	void updateRaidReturnForWin();
	void viewRaidSerifFinishEnd();

	// the end
	void checkWinOrLose();
	void winFunction();
	void setWinMotion();
	void updateWinMotion();
	void actionWaveClear();
	void battlewin();
	void timeupeffect();
	void breakthrough();
	void showOutcome();
	void showPointsInOutcome();
	void clearFieldForEnd();
	void winloseEffectChange();
	void winloseEffectSkip();
	void touchOutcome();
	void removeOutcomeShows();
	void setUpdateMoveForWin();
	void updateMoveForWin();

	// the report
	void sendResult();
	void sendGuildWarResult(int points, int guildPoints, int outcome, Callback<> success, Callback<> error);
	void onQuestEnded();
	void onRaidCheckSuccess() { onResultAccepted(); }
	void onRaidCheckError() { onHttpQuest(); }
	void onResultAccepted();
	void onGuildWarRefused();
	void onHttpHome();
	void onHttpQuest();
	void onHttpRaid();
	void onHttpUnion();
	void onHttpUnionReset();
	void onKassenHttpSuccess();
	void onKassenHttpFailed();
	void createEndTalk();
	Node* playTalk(int talk, int background, int z, Callback<Object*> onEnd);
	void endTalkFinish();
	void createPlayerResult();
	void createPlayerResultEx();

	// tutorial
	void guideDuringTalk();
	bool maySelect() const;
	void guideToButton();
	void guideBackToPanel();
	void endTutorialAdventure();
	void endTutorialAdventureForStart();
	void setMessage1();
	void setMessage2(int choice);
	void onChoiceButton(TutorialChoice* choice);

	Ref<fieldImage> field_;
	Ref<battleUI_Image> hud_;
	Weak<PointPanels> pointPanels_;
	Weak<Node> ticker_;

	BattleType type_{};
	bool isEndless_ = false, isAllOut_ = false, isDamageDefRate_ = false, isTutorial_ = false;
	int tutorialId_ = 0;
	int mapMusic_ = 0, bossMusic_ = 0, nextMapMusic_ = 0;

	BattlePhase phase_ = BattlePhase::built;
	float gatheredSeconds_ = 0;
	int marchSteps_ = 0, frameCount_ = 0, timeUpFrame_ = 99'999'999;
	bool isFast_ = false, isStopped_ = false, showsAttributeIcons_ = true;
	Quake quake_;

	int enemyCount_ = 0, enemyTotal_ = 0, bossCount_ = -1, chestCount_ = 0, maxDamage_ = 0;
	std::vector<Ref<ZKEnemy>> deadEnemies_; // they leave the field's list after its step
	const Ref<Array> drops_ = Array::create(), skillLog_ = Array::create();

	int skillPoints_ = 0, mostSkillPoints_ = 100 * skillPointUnit;
	Weak<ZKUnit> selected_, posing_;
	bool isSelectionOpen_ = false, isSkillPlaying_ = false;

	// Shows that the loop steps; null while they aren't on the screen.
	Ref<BattleShow> startShow_, countdown_, skillAppear_, bossShow_, bossTapShow_;
	Ref<BattleShow> timeUpShow_, outcomeShow_, starShow_;
	Weak<Node> skillShade_, raidShade_;
	bool isBossIntroPlaying_ = false;
	std::vector<Ref<BattleShow>> startOrbs_;
	int startPower_ = 0;

	Outcome outcome_ = Outcome::open;
	bool isEndRequested_ = false, areAllEnemiesDefeated_ = false, areAllUnitsDead_ = false;
	bool hasWinStarted_ = false, hasPresentationStarted_ = false, isSecondStage_ = false, isResultTouched_ = false;
	bool isMarchingOff_ = false, isRaidLeaving_ = false;
	bool isRetreating_ = false;
	int resultMask_ = 0;

	bool isTalkPlaying_ = false;
	Ref<battleEffect_TutorialTalk> tutorialTalk_;
	Weak<Node> storyTalk_, choice_, choiceMessage_, finger_, arrow_;
};
