/*
 * Shows the discovery of a raid boss over the screen that runs. init picks layout and armatures by
 * rarity; start then fills in the boss, hides the layout and sets a picture of the current scene
 * whirling in front of it. A flash, timed or set off by the omen's end, covers the view while
 * flashoutfinish swaps the whirl for the layout. The owner gets the buttons through the callbacks
 * given to start and has to remove the effect itself.
 */
#include "Classes/battle/Result/CastleOccerEffect.h"

#include "Classes/battle/Result/ResultArmature.h"
#include "Classes/battle/Shows/MirroredCopies.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Stage.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

namespace {

// omen may be null. Then a timer brings on the flash, where otherwise the end of the omen's
// movement does.
struct Kind {
	const char *layout, *show, *omen;
};
constexpr Kind kinds[] = {
    {"7_2_7_castle_discovery/7_2_7_castle_discovery_1", "7_2_7_castle_anim", nullptr},
    {"7_2_7_castle_discovery/7_2_7_castle_discovery_2", "7_2_7_castle_anim_r2", "7_2_7_castle_anim_r1"},
    {"7_2_7_castle_discovery/7_2_7_castle_discovery_3", "7_2_7_castle_anim_raid2", "7_2_7_castle_anim_raid1"},
};

// The curtain lies behind the layout, the whirl covers the layout, the flash covers the whirl, and
// the omen plays above them all.
enum Z { curtainZ = -1, whirlZ = 2000, flashZ = 2100, omenZ = 12200 };
constexpr Point middle{320, 480};
constexpr Color black{0, 0, 0};

} // namespace

bool CastleOccerEffect::init(int rarity)
{
	// 0 and 1 have a kind of their own and any other number, 5 or -1 alike, takes the last, so the
	// index stays inside the table.
	const Kind& kind = kinds[rarity == 0 || rarity == 1 ? rarity : 2];
	layout_ = ui::addLayout(*this, kind.layout);
	show_ = createResultArmature(kind.show);
	if (Widget* const place = layout_->getByName("img_anim_dummy"))
		place->addNode(show_);
	if (kind.omen) {
		const Widget* const ground = layout_->getByName("img_bg");
		omen_ = createResultArmature(kind.omen);
		omen_->setPosition(ground ? ground->getPosition() : middle);
		addChild(omen_, omenZ);
	}
	return true;
}

std::string CastleOccerEffect::getTimeText(int seconds)
{
	seconds = std::max(seconds, 0);
	// 3725 seconds give "01:02:05". A time below zero shows as zero, and hours past 99 simply take
	// a third digit.
	return format("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

void CastleOccerEffect::start(Callback<Widget*> join, Callback<Widget*> close)
{
	showBoss(dataPool().getDictionary("raidbattle.raidboss_data"));
	// Kept for flashoutfinish, which calls it itself when the layout has no closing button.
	close_ = close;
	UIWidgetUtil::setButtonSelector(layout_, "btn_close_2", close);
	if (Widget* const button = layout_->getByName("btn_join")) {
		button->setTap(join);
		button->addNode(createResultArmature("6_2_1_button_anim", "anim7_2_7"));
	}
	startTime_ = ZKNetConnection::getCurrentTime();
	schedule({this, &CastleOccerEffect::remainTimeCountDownFunc}, 1);

	SoundManager::sharedInstance()->playBGM(bgm::none);
	SoundManager::sharedInstance()->playSE(se::siegeBegins);
	// Hidden before the scene is captured, so the layout doesn't appear in the whirl, and
	// untouchable so its buttons can't be hit unseen.
	layout_->setVisible(false);
	layout_->setTouchEnabled(false);
	startWhirl();
}

void CastleOccerEffect::showBoss(const Dictionary* boss)
{
	const auto get = [&](const char* key) { return comController::getDictParamInt(boss, key); };
	remainingAtStart_ = get("remaintime");
	UIWidgetUtil::setLabel(layout_, "txt_castle_1", Records::getText(boss, "name"));
	UIWidgetUtil::setLabel(layout_, "txt_castle_2", format("Lv.%d", get("level")));
	UIWidgetUtil::setLabelWithComma(layout_, "txt_castle_3", get("hp"), true);
	UIWidgetUtil::setLabelWithComma(layout_, "txt_castle_4", get("hp"), true);
	UIWidgetUtil::setLabel(layout_, "txt_title_2", "残り時間");
	UIWidgetUtil::setLabel(layout_, "txt_castle_5", getTimeText(remainingAtStart_));
	UIWidgetUtil::setLabel(layout_, "txt_castle_6", "0");
	UIWidgetUtil::setImage(layout_, "img_heika", FileResource::getAttributeIconS(get("attribute")));
	// Puts the boss's own picture in place of the armature's dummy ground, if it has that bone.
	if (Bone* const ground = show_->getBone("bg_dummy"))
		ground->setDisplay(0, Sprite::create(FileResource::getRaidDiscovery(get("gra_id"))));
}

Ref<Sprite> CastleOccerEffect::CaptureView()
{
	Ref<Sprite> view = Sprite::create();
	view->setTexture(Texture::create(Stage::get().capture(Stage::get().getRunningScene())));
	return view;
}

void CastleOccerEffect::startWhirl()
{
	static constexpr float seconds = 10;
	const Ref<Sprite> view = CaptureView();
	// Eight copies surround the picture, so the turning view has no bare corners.
	addMirroredCopies(*view, {{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}});
	whirl_ = view;
	whirl_->setPosition(middle);
	addChild(whirl_, whirlZ);
	// 78000 degrees are about 217 turns in 10 seconds. It repeats without end because
	// flashoutfinish is what stops it, by removing the whirl.
	whirl_->runAction(repeatForever(together(easeIn(rotateBy(seconds, 78000), 2), easeIn(scaleBy(seconds, 60), 2))));
	curtain_ = ColorLayer::create(black);
	addChild(curtain_, curtainZ);
	flash_ = ColorLayer::create(black, 0);
	addChild(flash_, flashZ);

	if (omen_) {
		omen_->setFrameEvent({this, &CastleOccerEffect::FrameEvent});
		omen_->setMovementEvent({this, &CastleOccerEffect::AddAnimeEditerAnimeFinish});
		omen_->play("anim1");
		return;
	}
	flash_->setScale(0);
	// The swap comes after 1 + 0.2 + 0.1 = 1.3 seconds, while the black is at its fullest, and the
	// fading then uncovers the layout.
	flash_->runAction(sequence(wait(1), together(scaleTo(0.2f, 12), fadeIn(0.2f)), wait(0.1f),
	                           call({this, &CastleOccerEffect::flashoutfinish}), fadeOut(0.3f)));
}

void CastleOccerEffect::AddAnimeEditerAnimeFinish(Armature*, MovementEvent event)
{
	if (event == MovementEvent::start)
		return;
	// Later events mustn't start a second flash: flashoutfinish would run again with whirl_
	// already null.
	omen_->setMovementEvent({});
	flash_->runAction(sequence(fadeIn(0.1f), call({this, &CastleOccerEffect::flashoutfinish}), fadeOut(0.5f)));
}

void CastleOccerEffect::flashoutfinish()
{
	layout_->setVisible(true);
	layout_->setTouchEnabled(true);
	std::exchange(whirl_, nullptr)->removeFromParent();
	curtain_->removeFromParent();
	if (omen_)
		omen_->setVisible(false);
	SoundManager::sharedInstance()->playBGM(bgm::castleInSight);
	show_->setFrameEvent({this, &CastleOccerEffect::FrameEvent});
	show_->play("anim1");
	// Without its layout nobody could close it.
	if (!layout_->getByName("btn_close_2"))
		close_(nullptr);
}

void CastleOccerEffect::remainTimeCountDownFunc()
{
	// Measured from the clock rather than by counting calls, so a late or missed call doesn't make
	// the display drift. With 3600 at the start and 75 passed, 3525 are left: "00:58:45".
	const std::int64_t passed = ZKNetConnection::getCurrentTime() - startTime_;
	UIWidgetUtil::setLabel(layout_, "txt_castle_5",
	                       getTimeText(passed > 0 ? toInt(double(remainingAtStart_ - passed)) : 0));
}

void CastleOccerEffect::FrameEvent(Bone*, const std::string& event)
{
	UIWidgetUtil::playSoundAnimeEditerFrameEventForBattleResult(event);
}
