/*
 * Plays the cut-in as two animations, a title and a banner, that update steps side by side. The
 * end of an entrance raises a notice, on which finishSkill or finishFlag turns that picture to its
 * exit. The title alone decides the length: the notice of its exit calls finishFadeOut, which ends
 * the skill's part through stopCutin, lifts the hold on the field and lets the next cut-in start.
 */
#include "Classes/battle/Skill/effectCutin.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Label.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

Ref<effectCutin> instance;

/// Each comes in with its first movement and leaves with its second.
struct Animation {
	const char *armature, *entrance, *exit;
	int lastEntranceFrame;
};
// The last entrance frame and lastExitFrame add up to the run's length: 31 + 8 = 39 ticks here,
// and 15 + 8 = 23 for the passive title.
constexpr Animation specialTitle{"7_1_4_2_ougi_anim", "ougi_anim1", "ougi_anim2", 31};
constexpr Animation passiveTitle{"7_1_4_3_skill_anim", "skill_anim1", "skill_anim2", 15};
constexpr Animation banner{"7_1_4_2_flag_anim", "flag_anim1", "flag_anim2", 10};
constexpr int lastExitFrame = 8, bannerStays = 10;
constexpr int titleTag = 100, bannerTag = 101;

constexpr const char *titleIn = "CUTIN_EFFECT_END", *titleOut = "CUTIN_EFFECT_END2",
                     *bannerIn = "CUTIN_FLAG_EFFECT_END";

const Animation& getTitle(effectCutin::Mode mode)
{
	return mode == effectCutin::Mode::passive ? passiveTitle : specialTitle;
}

Ref<EffectImage> enter(const Animation& animation, const char* notice)
{
	const Ref<BattleEffect> image = BattleEffect::create(BattleArmature::systemScene(animation.armature), 0,
	                                                     animation.lastEntranceFrame, animation.entrance);
	image->setFinishEventName(notice);
	return image;
}

void leave(EffectImage& image, const Animation& animation, const char* notice)
{
	image.changeActionName(animation.exit);
	image.setAnimStartAndEnd(0, lastExitFrame);
	image.setFinishEventName(notice);
	image.setNotErase(false);
	image.viewUpdate();
	image.frameUpdate();
}

// Writes the name from top to bottom by putting a line break between its UTF-8 characters, so "AB"
// becomes "A", break, "B". The label's anchor is its top centre, so the name hangs down from the
// holder's origin.
Ref<Node> createName(std::string_view name)
{
	std::string upright;
	for (std::size_t at = 0, length; at < name.size(); at += length) {
		length = utf8::getCharacterLength(name, at);
		upright.append(at > 0 ? "\n" : "").append(name.substr(at, length));
	}
	const Ref<Label> label = Label::create(upright, {.font = battleFont, .size = 56, .align = Align::center});
	label->setFillColor({230, 192, 0});
	label->setAnchorPoint(0.5f, 1);
	const Ref<Sprite> holder = Sprite::create();
	holder->addChild(label);
	return holder;
}

} // namespace

effectCutin* effectCutin::sharedInstance()
{
	if (!instance)
		instance = make<effectCutin>();
	return instance;
}

void effectCutin::releaseInstance()
{
	// The local reference keeps the object alive until it is out of the scene, while
	// sharedInstance would already make a new one.
	if (const Ref<effectCutin> cutin = std::exchange(instance, nullptr)) {
		notices::ignoreAll(cutin);
		cutin->removeFromParent();
	}
}

effectCutin::effectCutin() = default;
effectCutin::~effectCutin() = default;

void effectCutin::preload(const Dictionary* unit)
{
	for (const Animation& animation : {specialTitle, passiveTitle, banner})
		BattleArmature::systemScene(animation.armature)->preload();
	getPortrait(comController::getDictParamInt(unit, "event_gra_id"));
}

// --- running ---------------------------------------------------------------------------------------------------------

bool effectCutin::playCutinEx(const Dictionary* unit, Mode mode)
{
	if (isPlayingEx_)
		return true;
	mode_ = mode;
	// Cleared at the start, so setCloseWindow counts only when called after the cut-in was
	// accepted.
	closesWindow_ = false;
	playCutinEffect(unit);
	isPlaying_ = isPlayingEx_ = stopsBattle_ = isRunning_ = true;
	return false;
}

void effectCutin::playCutinEffect(const Dictionary* unit)
{
	// finishFadeOut merely hides the layer, so the pictures of the last run are still its children
	// here.
	removeChildByTag(titleTag);
	removeChildByTag(bannerTag);
	title_ = enter(getTitle(mode_), titleIn);
	addChild(title_, 0, titleTag);
	banner_ = enter(banner, bannerIn);
	banner_->setNotErase(true);
	addChild(banner_, 0, bannerTag);
	setVisible(true);
	notices::observe(titleIn, {this, &effectCutin::finishSkill});
	notices::observe(bannerIn, {this, &effectCutin::finishFlag});

	if (mode_ == Mode::passive)
		return; // nobody sees it
	banner_->chageTextureForBoneData("name", 0, createName(Records::getText(unit, "name_battle")));
	banner_->chageTextureForBoneData("cutin_chara", 0,
	                                 getPortrait(comController::getDictParamInt(unit, "event_gra_id")));
}

void effectCutin::update(float)
{
	for (const Ref<EffectImage>& image : {title_, banner_}) {
		// Asked again before the second picture, because the title's step can end the run through
		// finishFadeOut. It also guards the time before the first run, when both pictures are
		// null.
		if (!isRunning_)
			return;
		image->frameUpdate();
		image->viewUpdate();
	}
}

void effectCutin::finishSkill()
{
	notices::ignore(this, titleIn);
	notices::observe(titleOut, {this, &effectCutin::finishFadeOut});
	leave(*title_, getTitle(mode_), titleOut);
}

void effectCutin::finishFlag()
{
	// The empty notice name means that nothing waits for the banner's exit.
	leave(*banner_, banner, "");
	banner_->viewUpdate();
	banner_->setWaitView(true);
	if (mode_ == Mode::special)
		banner_->setWait(bannerStays);
}

// --- ending ----------------------------------------------------------------------------------------------------------

void effectCutin::stopCutin()
{
	if (!isPlaying_ && !isPlayingEx_)
		return;
	screenBattle* const battle = screenBattle::sharedInstance();
	// From here finishSkill is no longer called, so a cut-in stopped during its entrance does not
	// reach its exit by itself and needs a call of finishFadeOut to end.
	notices::ignore(this, titleIn);
	setVisible(false);
	isPlaying_ = false;
	if (mode_ == Mode::special || closesWindow_)
		battle->getUIImage()->releasaeOugiWindow();
	if (mode_ == Mode::special) {
		battle->skillEffectMotionStop();
		// stopCutin can run twice for one cut-in, early from outside and again from finishFadeOut,
		// as isPlayingEx_ stays set in between. The exchange lets the skill end once.
		if (std::exchange(endsSkill_, false))
			battle->actionEndSkill();
	}
}

void effectCutin::finishFadeOut()
{
	notices::ignore(this, titleIn);
	// Must come before the resets: with both playing flags down stopCutin returns at once, and the
	// skill would miss its end.
	stopCutin();
	resetIsPlayCutinEx();
	resetIsStopped();
	setVisible(false);
	isRunning_ = false;
	screenBattle::sharedInstance()->skillEffectMotionStop();
}

// --- the portrait ----------------------------------------------------------------------------------------------------

Ref<Sprite> effectCutin::getPortrait(int graphicID)
{
	// The entry stays even if no portrait came of it, so each graphic is cut once in the life of
	// this object.
	const auto [portrait, isNew] = portraits_.try_emplace(graphicID);
	if (isNew) {
		const Ref<Sprite> figure =
		    Sprite::create(downloadWritablePath() + format("/publicimg/c/win/cu_%d.png", graphicID));
		portrait->second =
		    maskedSpriteWithSprite(figure, createBattleSprite("714_busho_mask.png", {}), graphicID)->getFrame();
	}
	return portrait->second ? Sprite::create(portrait->second) : Sprite::create();
}

Ref<Sprite> effectCutin::maskedSpriteWithSprite(const Sprite* portrait, const Sprite* mask, int graphicID)
{
	if (!portrait || !mask)
		return Sprite::create();
	const Dictionary* const graphic = dataPool().getDictionary(format("st.event_graphic_data.%d", graphicID));
	return Sprite::createMasked(portrait->getTexture(), mask->getTexture(),
	                            {float(comController::getDictParamInt(graphic, "cutin_mask_pos_x")),
	                             float(comController::getDictParamInt(graphic, "cutin_mask_pos_y"))});
}
