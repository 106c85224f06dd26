// Building a battle and taking it down; its settings and the pause.
#include "Classes/battle/screenBattle.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/SkillWindow.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Hud/battleUI_ScoreDialog.h"
#include "Classes/battle/Hud/battleUI_settingDialog.h"
#include "Classes/battle/Models/TuningParameter.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Scene/BattleStart.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Shows/PointPanels.h"
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/loadingCount.h"
#include "engine/base/Notices.h"
#include "util/FileResource.h"
#include "util/SettingsFile.h"
#include "util/comController.h"

namespace {

// Owns the one battle from prepare until releaseInstance.
Ref<screenBattle> instance;

/// The pixel formats of pictures with and without alpha.
constexpr int fullColor = 0, smallWithAlpha = 6, smallWithoutAlpha = 2;

constexpr char settingsName[] = "battle_setting.conf";

} // namespace

screenBattle* screenBattle::prepare()
{
	if (!instance) {
		// Field, units and HUD ask for it while they are built.
		instance = new screenBattle;
		instance->init();
	}
	return instance;
}

// Null before prepare and after releaseInstance.
screenBattle* screenBattle::sharedInstance()
{
	return instance;
}

void screenBattle::releaseInstance()
{
	// dealloc comes first, while the battle is still reachable through sharedInstance. If onExit
	// has already run it, it returns at once.
	if (instance)
		instance->dealloc();
	instance = nullptr;
}

// The parts get their reference to the battle before init has made the field and the HUD, so their
// constructors must not reach for either.
screenBattle::screenBattle()
    : opening_(new BattleOpening(*this)), skills_(new SkillStage(*this)), bossIntro_(new BossIntro(*this)),
      raidEntrance_(new RaidEntrance(*this)), guide_(new BattleGuide(*this)), outcome_(new BattleOutcome(*this)),
      exit_(new BattleExit(*this))
{}

screenBattle::~screenBattle() = default;

// The order matters. The battle's data is read first because type_ and the points steer later
// steps; the field comes before the enemy count and the shade that hangs in it, and the HUD before
// its gauge and initMain.
bool screenBattle::init()
{
	// Applies to pictures loaded from here on, so it precedes the field and the HUD. dealloc sets
	// the format for the time after the battle.
	UIWidgetUtil::setDefaultPixelFormat(smallWithAlpha, smallWithoutAlpha);
	readBattle(battleDataController::sharedInstance()->getBattleData());
	guide_->readTutorial();

	field_ = fieldImage::create();
	field_->initEx();
	field_->createSkillsInArrayUnits(field_->getUnits());
	field_->setPositionY(-battleDataController::tallMapShift);
	addChild(field_, depth::field);
	hud_ = battleUI_Image::create();
	addChild(hud_, depth::hud);

	enemyCount_ = enemyTotal_ = field_->getEnemyMax();
	LOG_INFO("enemynum = %d", enemyCount_);
	timeUpFrame_ = field_->getTimeUpFrame();

	hud_->createSkillGauge(getSkillNum() / skillPointUnit);
	opening_->start();
	initMain();
	// The tutorial runs without the player's saved settings.
	if (!isTutorial())
		loadSettingDictionary();
	preloadShows();
	return true;
}

void screenBattle::readBattle(const Dictionary* battle)
{
	LOG_INFO("scenario ID = %d", comController::getDictParamInt(battle, "scenario", "ID"));
	type_ = BattleType(comController::getDictParamInt(battle, "battle_type"));
	isEndless_ = comController::getDictParamInt(battle, "scenario", "is_endless") != 0;
	isAllOut_ = isGuildWar(type_) && battleStart::isAllOut();

	skills_->setFirstPoints(comController::getDictParamInt(battle, "active_id_base_value"));

	// The guild war's value also stands for every type that isn't named here, but it is looked up
	// only when hasPoints holds for the type.
	const int usual = type_ == BattleType::castle           ? TuningParameter::damageDefenseInCastle
	                  : type_ == BattleType::secondGuildWar ? TuningParameter::damageDefenseInLeague
	                                                        : TuningParameter::damageDefenseInGuildWar;
	// The scenario's flag is enough by itself. Without it, a battle with points needs a tuning
	// value other than 0.
	isDamageDefRate_ = comController::getDictParamInt(battle, "scenario", "damage_def_rate_flag") != 0 ||
	                   (hasPoints(type_) && battleDataController::sharedInstance()->getTuningParamaterData(usual) != 0);
}

void screenBattle::initMain()
{
	// Needs field_, into which the shade is put.
	skills_->createShade();
	if (hasPoints(type_)) {
		const Ref<PointPanels> panels = PointPanels::create();
		addChild(panels, depth::pointPanels);
		pointPanels_ = panels;
	}
	addChild(effectCutin::sharedInstance(), depth::cutin);
	setTouchEnabled(true);
	hud_->viewAll(false);
	// The pause menu may open before the fight and outlast it, so its cooldown doesn't wait for the loop.
	schedule({hud_, &battleUI_Image::decOpenScoreDialogDulation}, frameSeconds);
}

// The field owns the shade, and the caller gets a plain pointer to it. With 60 more on either side
// it is 760 wide and spans -60 to 700, so a sideways quake of up to 60 bares no edge of a 640 wide
// screen. Its y makes up for the field's shift.
Node* screenBattle::addFieldShade(int z)
{
	constexpr float beside = 60; // the screen, for quakes
	const Ref<ColorLayer> shade = ColorLayer::create({0, 0, 0}, 127, {640 + 2 * beside, 1060});
	shade->setPosition(-beside, field_->getShift());
	field_->addChild(shade, z);
	return shade;
}

// Loads ahead what the fight and its end will show, so that the first use doesn't have to wait for
// a file.
void screenBattle::preloadShows() const
{
	for (const char* show :
	     {"7_battle_start_anim", "7_result_win", "7_result_lose", "7_1_8_1_star_anim", "7_1_8_1_timeup_anim",
	      "battle_count", "battle_activate", "7_boss_appear", "7_boss_appear_tap", "battle_UI", "points_dama",
	      "ougidama", "ougi_effects", "takarabako_anim", "takarabako_effects"})
		BattleShow::preload(show);
	ui::tryLoad(SkillWindow::layout);
	for (const char* picture :
	     {"num_damage_yellow.png", "num_damage_red.png", "num_damage_blue.png", "battle_number_m.png",
	      "battle_number_3p.png", "battle_ticker.png", "6_img_range_short.png"})
		textures::load(getBattlePicture(picture));
	// Four parts in two sizes make eight pictures, from hp_bar_frame.png to hp_bar_blue_mini.png.
	for (const char* part : {"frame", "orange", "red", "blue"})
		for (const char* size : {"", "_mini"})
			textures::load(getBattlePicture(format("hp_bar_%s%s.png", part, size)));
	// The same picture is set into the outcome's show at the end; a battle may have no leader.
	if (const ZKUnit* const leader = getLeader())
		textures::load(FileResource::getCardLWithoutBG(leader->getEventGraID()));
	textures::uploadAll();
}

void screenBattle::onExit()
{
	Layer::onExit();
	// Saving reads the grid's state from the field, so it must come before dealloc drops it.
	saveSettingDictionary();
	dealloc();
}

// Reached from onExit and from releaseInstance, in either order. The empty field_ tells that the
// work is done, which makes a second call harmless.
void screenBattle::dealloc()
{
	if (!field_)
		return;
	// Observers and timers go before the children, so that no callback finds a battle half taken
	// down.
	for (const Object* const part : std::initializer_list<const Object*>{this, skills_, guide_, outcome_})
		notices::ignoreAll(part);
	unscheduleAll();
	stopAllActions();
	castleUnit::releaseInstance();
	effectCutin::releaseInstance();
	removeAllChildren();
	deadEnemies_.clear();
	// resume takes an empty hud_ as the sign that the battle is gone.
	hud_ = nullptr;
	field_ = nullptr;
	battleDataController::releaseInstance();
	loadingCount::releaseInstance();
	UIWidgetUtil::setDefaultPixelFormat(fullColor, smallWithoutAlpha);
}

// --- what battle it is -----------------------------------------------------------------------------------------------

int screenBattle::getBattleTypeForExtra() const
{
	switch (type_) {
	case BattleType::guildWar:
	case BattleType::endlessGuildWar:
		return 1;
	case BattleType::castle:
		return 2;
	case BattleType::secondGuildWar:
		return 3;
	case BattleType::quest:
		return 4;
	}
	return 0;
}

// The test for more than 0 keeps an effect of type 0 from matching a battle type that
// getBattleTypeForExtra answers with 0. In a secondGuildWar both 3 and 1 count, while in a
// guildWar 3 does not.
bool screenBattle::isBoonActive(int extraEffectType) const
{
	// The boon of guild wars counts in their second kind too.
	return extraEffectType > 0 && (extraEffectType == getBattleTypeForExtra() ||
	                               (extraEffectType == 1 && type_ == BattleType::secondGuildWar));
}

// Needs the field, so it can't be asked before init has made it or after dealloc.
bool screenBattle::isRaid() const
{
	return field_->getCastleUnit() && field_->getCastleUnit()->isRaid();
}

// --- settings --------------------------------------------------------------------------------------------------------

void screenBattle::changeSpeed()
{
	isFast_ = !isFast_;
	hud_->viewSpeed();
}

// The flag is kept besides being passed to the present enemies, because saveSettingDictionary
// writes it out.
void screenBattle::setViewAttributeIcon(bool shown)
{
	showsAttributeIcons_ = shown;
	for (ZKEnemy* const enemy : field_->getEnemyUnits())
		enemy->setViewAttributeIcon(shown);
}

void screenBattle::saveSettingDictionary() const
{
	// Reads the file before writing it, so that entries other than these three survive.
	const Ref<Dictionary> settings = SettingsFile(settingsName).read();
	settings->set("is_grid", std::to_string(int(field_->getIsGridView())));
	settings->set("is_attribute", std::to_string(int(showsAttributeIcons_)));
	settings->set("is_fast", std::to_string(int(isFast_)));
	SettingsFile(settingsName).write(*settings);
}

// The settings are stored as text, "0" or "1"; any number but 0 counts as on.
void screenBattle::loadSettingDictionary()
{
	const Ref<Dictionary> settings = SettingsFile(settingsName).read();
	field_->setGridVisible(intOf(settings->get("is_grid")) != 0);
	setViewAttributeIcon(intOf(settings->get("is_attribute")) != 0);
	isFast_ = intOf(settings->get("is_fast")) != 0;
}

// --- the pause -------------------------------------------------------------------------------------------------------

bool screenBattle::openScoreDialog()
{
	if (isEndRequested() || isBossIntroPlaying() || skills_->isPlaying() || exit_->isRetreating())
		return false;
	hud_->isTouchMenuAndSpeed(false);
	setBackKeyEnabled(true); // which closes it, also before the fight
	// The loop rests while the menu is open; onScoreDialogClosed starts it again.
	stopUpdateFrame();
	quakeReset();
	hud_->openScoreDialog();
	notices::observe(battleUI_ScoreDialog::closeEvent, {this, &screenBattle::onScoreDialogClosed});
	notices::observe(battleUI_ScoreDialog::closeForOptionsEvent, {this, &screenBattle::onScoreDialogClosedForOptions});
	return true;
}

void screenBattle::onScoreDialogClosed()
{
	// Both are dropped whichever was told, because the next opening observes both anew.
	notices::ignore(this, battleUI_ScoreDialog::closeEvent);
	notices::ignore(this, battleUI_ScoreDialog::closeForOptionsEvent);
	removeChildByTag(pauseMenuTag);
	startUpdateFrame();
}

void screenBattle::onScoreDialogClosedForOptions()
{
	// The ordinary closing starts the loop for a moment, and openOptionDialog stops it again at
	// once.
	onScoreDialogClosed();
	openOptionDialog();
}

void screenBattle::openOptionDialog()
{
	stopUpdateFrame();
	hud_->openSettingDialog();
	notices::observe(battleUI_settingDialog::closeEvent, {this, &screenBattle::onOptionDialogClosed});
}

void screenBattle::onOptionDialogClosed()
{
	notices::ignore(this, battleUI_settingDialog::closeEvent);
	removeChildByTag(optionDialogTag);
	// An arrow that was still in the air may have ended the battle meanwhile, or have fired a passive skill.
	if (!openScoreDialog()) {
		// Without this the loop, stopped when the options opened, would stay still and the buttons
		// dead.
		hud_->isTouchMenuAndSpeed(true);
		startUpdateFrame();
	}
}

// Brings up the pause menu, unless the guide holds the battle, the battle has been taken down, or
// the menu is already there.
void screenBattle::resume()
{
	if (guide_->isHolding() || !hud_ || getChildByTag(pauseMenuTag))
		return;
	hud_->closeSettingDialog();
	openScoreDialog();
}

// Closes the topmost thing first: the pause menu, or else the options. With neither open, the key
// opens the pause menu.
void screenBattle::keyBackClicked()
{
	if (isTutorial() || hud_->isDialogCoolingDown())
		return;
	if (hud_->isOpenScoreDialog()) {
		// What lies over the menu hears the key too, and closes first.
		if (!getChildByTag<battleUI_ScoreDialog>(pauseMenuTag)->isCovered())
			hud_->closeScoreDialog();
	} else if (hud_->isOpenSettingDialog()) {
		hud_->closeSettingDialog();
	} else {
		openScoreDialog();
	}
}
