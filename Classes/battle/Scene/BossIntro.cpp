/*
 * Plays a boss's introduction with two shows that are stepped together, the picture and the hint
 * to tap. start() changes the HUD and the music, and end() sets both for the fight that follows.
 * The end comes from a second touch or from step() once the show has run out. show_ doubles as the
 * state: while it is set, the introduction is playing.
 */
#include "Classes/battle/Scene/BossIntro.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/screenBattle.h"
#include "engine/scene/Label.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"

namespace {

// Both shows are cut at the same introTail but have their own last frames, so touch() needs both
// lengths.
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

void BossIntro::start(int picture, int attribute, const std::string& name, const std::string& catchPhrase)
{
	getHud().moveMenu(true);
	getHud().moveSpeedFast(true);
	getHud().moveSpeedSlow(true);
	getHud().setTouchOugiButton(false);
	// An all-out attack gets the jingle in place of the music; end() then goes on with its own
	// tune.
	if (battle_.isAllOut())
		SoundManager::sharedInstance()->playJINGLEforSE(jingle::toArms);
	else
		SoundManager::sharedInstance()->playBGM(bgm::faceToFace);

	show_ = BattleShow::create("7_boss_appear", "anim1", introFrames);
	// Without a picture the icon, the name and the phrase are left out too.
	if (picture > 0) {
		for (const char* bone : {"boss1", "boss1_add"})
			show_->setBone(bone, Sprite::create(FileResource::getCardLWithoutBG(picture)));
		const Ref<Sprite> icon = createPlacedSprite(
		    downloadWritablePath() + format("/publicimg/icon/img_heika_icon_40_%d.png", attribute), {});
		icon->setScale(2);
		show_->setBone("type_icon", icon);
		show_->setBone("boss_name1", createLine(name, 48, {0, 0.25f}));
		show_->setBone("boss_name2", createLine(catchPhrase, 26, {0, 0}));
	}
	battle_.addChild(show_, depth::boss);
	tapShow_ = BattleShow::create("7_boss_appear_tap", "anim1", tapFrames);
	battle_.addChild(tapShow_, depth::boss);
}

void BossIntro::touch()
{
	// A touch at frame 20 jumps to 63, and one at frame 80 ends the introduction. After the jump
	// the next touch always ends it, as the index is no longer below introTail.
	if (show_->getAnimeFrameIndexReal() >= introTail)
		return end();
	show_->playFrames("anim1", introTail, introFrames);
	tapShow_->playFrames("anim1", introTail, tapFrames);
}

void BossIntro::end()
{
	removeShow(show_);
	removeShow(tapShow_);
	const SoundID usual = battle_.getBattleType() == BattleType::quest ? bgm::strongEnemy : bgm::lastEnemy;
	// An all-out attack outranks the boss's own music, and that outranks the usual one for the
	// type of battle; 0 means that the boss has none.
	SoundManager::sharedInstance()->playBGM(battle_.isAllOut()          ? int(bgm::lastCharge)
	                                        : battle_.getBossBgm() != 0 ? battle_.getBossBgm()
	                                                                    : usual);

	// In a tutorial the menu stays as start() has left it.
	if (!battle_.isTutorial())
		getHud().moveMenu(false);
	// Only one of the two speed buttons comes back, according to the current speed, although
	// start() has moved both.
	if (battle_.isFast())
		getHud().moveSpeedSlow(false);
	else
		getHud().moveSpeedFast(false);
	getHud().setTouchOugiButton(true);
	getHud().updateInfoOugiButton();
}

void BossIntro::step()
{
	stepFrames({show_, tapShow_});
	// A touch may have ended the introduction already, so show_ can be empty here.
	if (show_ && show_->isChangedAnimation())
		end();
}

void BossIntro::updateView()
{
	stepViews({show_, tapShow_});
}
