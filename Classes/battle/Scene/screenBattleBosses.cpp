// A boss's introduction, and a raid boss's way in and out.
#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/scene/Label.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"

namespace {

// The two shows differ in length, so each needs its own last frame when a touch makes them jump.
constexpr int introFrames = 122, tapFrames = 118;
/// From here on the boss stands, with his name.
constexpr int introTail = 63;

Ref<Label> createLine(const std::string& text, float size, Point anchor)
{
	const Ref<Label> line = Label::create(text, {.size = size});
	line->setAnchorPoint(anchor);
	return line;
}

} // namespace

// --- the introduction ------------------------------------------------------------------------------------------------

void screenBattle::actionBossStart(int picture, int attribute, const std::string& name, const std::string& catchPhrase)
{
	hud_->moveMenu(true);
	hud_->moveSpeedFast(true);
	hud_->moveSpeedSlow(true);
	hud_->setTouchOugiButton(false);
	isBossIntroPlaying_ = true;
	if (isAllOut_)
		SoundManager::sharedInstance()->playJINGLEforSE(jingle::toArms);
	else
		SoundManager::sharedInstance()->playBGM(bgm::faceToFace);

	bossShow_ = BattleShow::create("7_boss_appear", "anim1", introFrames);
	// Without a picture the show plays with its own bones untouched, and name, catchphrase and
	// attribute are not used.
	if (picture > 0) {
		// Each of the two bones gets a sprite of its own with the same picture.
		for (const char* bone : {"boss1", "boss1_add"})
			bossShow_->setBone(bone, Sprite::create(FileResource::getCardLWithoutBG(picture)));
		const Ref<Sprite> icon = createPlacedSprite(
		    downloadWritablePath() + format("/publicimg/icon/img_heika_icon_40_%d.png", attribute), {});
		icon->setScale(2);
		bossShow_->setBone("type_icon", icon);
		bossShow_->setBone("boss_name1", createLine(name, 48, {0, 0.25f}));
		bossShow_->setBone("boss_name2", createLine(catchPhrase, 26, {0, 0}));
	}
	addChild(bossShow_, depth::boss);
	bossTapShow_ = BattleShow::create("7_boss_appear_tap", "anim1", tapFrames);
	addChild(bossTapShow_, depth::boss);
}

// The first touch skips and the next one ends. At frame 20 it moves both shows on to 63, where the
// boss stands; a touch from 63 on goes straight to actionBossEnd.
void screenBattle::touchBossIntro()
{
	if (bossShow_->getAnimeFrameIndexReal() >= introTail)
		return actionBossEnd();
	bossShow_->playFrames("anim1", introTail, introFrames);
	bossTapShow_->playFrames("anim1", introTail, tapFrames);
}

void screenBattle::actionBossEnd()
{
	isBossIntroPlaying_ = false;
	removeShow(bossShow_);
	removeShow(bossTapShow_);
	const SoundID usual = type_ == BattleType::quest ? bgm::strongEnemy : bgm::lastEnemy;
	// An all-out battle's music wins over the boss's own, and that over the usual one for the
	// battle type.
	SoundManager::sharedInstance()->playBGM(isAllOut_ ? int(bgm::lastCharge) : bossMusic_ != 0 ? bossMusic_ : usual);

	if (!isTutorial_)
		hud_->moveMenu(false);
	// Both speed buttons went away at the start, but just one returns: the one that changes away
	// from the present speed.
	if (isFast_)
		hud_->moveSpeedSlow(false);
	else
		hud_->moveSpeedFast(false);
	hud_->setTouchOugiButton(true);
	hud_->updateInfoOugiButton();
}

// --- the raid boss comes ---------------------------------------------------------------------------------------------

void screenBattle::startRaidEntrance()
{
	raidShade_ = addFieldShade(depth::raidShade);
	viewRaidSerifStart();
	schedule({this, &screenBattle::updateFrameMoveForRaid}, frameSeconds);
}

void screenBattle::viewRaidSerifStart()
{
	field_->getCastleUnit()->viewSerif(true, true);
}

void screenBattle::updateFrameMoveForRaid()
{
	field_->getCastleUnit()->updateRaidBoss();
	// True stands for the way in, false for the way out. The answer stays false until the boss has
	// arrived, so this runs once a frame till then.
	if (!field_->getCastleUnit()->moveRaidBoss(true))
		return;
	unschedule({this, &screenBattle::updateFrameMoveForRaid});
	scheduleOnce({this, &screenBattle::viewRaidSerifFinishStart}, 2);
	setBackKeyEnabled(true);
	raidShade_->removeFromParent();
}

void screenBattle::viewRaidSerifFinishStart()
{
	field_->getCastleUnit()->viewSerif(false, true);
	field_->createCastleHpBarRaid();
	schedule({this, &screenBattle::viewRaidHPBar});
}

void screenBattle::viewRaidHPBar()
{
	// Polled until the field reports that the bar has finished its opening.
	if (!field_->updateCastleHpBarRaidStart())
		return;
	unschedule({this, &screenBattle::viewRaidHPBar});
	playStartCry();
	schedule({this, &screenBattle::viewRaidStart}, frameSeconds);
}

void screenBattle::viewRaidStart()
{
	if (!stepStartShow())
		return;
	unschedule({this, &screenBattle::viewRaidStart});
	startFighting();
}

// --- and goes --------------------------------------------------------------------------------------------------------

void screenBattle::setRaidReturnForWin()
{
	// An arrow may still fell it when the battle is lost already.
	if (isLose() || std::exchange(isRaidLeaving_, true))
		return;
	scheduleOnce({this, &screenBattle::viewRaidSerifEnd}, 0.5f);
	schedule({this, &screenBattle::updateRaidReturnForWin}, frameSeconds);
}

void screenBattle::viewRaidSerifEnd()
{
	field_->getCastleUnit()->viewSerif(true, false);
}

// Fades the boss and moves it a step each frame. The victory begins only when it is gone, which is
// why checkWinOrLose doesn't call winFunction for a raid.
void screenBattle::updateRaidReturnForWin()
{
	castleUnit* const boss = field_->getCastleUnit();
	isMarchingOff_ = true;
	boss->changeRaidBossMotion(castleUnit::Motion::wait);
	boss->updateRaidBoss();
	boss->opacityRaidUnit();
	if (!boss->moveRaidBoss(false))
		return;
	unschedule({this, &screenBattle::updateRaidReturnForWin});
	viewRaidSerifFinishEnd();
	winFunction();
}

void screenBattle::viewRaidSerifFinishEnd()
{
	// The parting line waits half a second. If the boss is gone sooner, it would otherwise appear
	// after its owner had left.
	unschedule({this, &screenBattle::viewRaidSerifEnd});
	field_->getCastleUnit()->viewSerif(false, true);
}
