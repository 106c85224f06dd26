/*
 * Shows one large card picture in a popup, or an armature in its place when a positive hime id and
 * its files are there. Entering wires the buttons, then tries the animation and after it the still
 * picture, which update tries again each frame until the file exists and loads. Both ways share
 * isPictureShown_, so a started animation keeps the still picture from being set.
 */
#include "Classes/WithFooterScene/Common/Cards/CardWidgetZoom.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/storage/Files.h"
#include "model/DataController.h"
#include "net/KamoronExt.h"

Ref<CardWidgetZoom> CardWidgetZoom::create(const std::string& file, Answer ok, int himeCardID)
{
	Ref<CardWidgetZoom> zoom = make<CardWidgetZoom>();
	zoom->setFileName(file);
	zoom->setOkCallbackFunc(ok);
	zoom->setDialogWithViewName(getLayoutFile("12_2_1_busho_detail/12_2_1_busho_fullsize"));
	zoom->initHimeCardID(himeCardID);
	return zoom;
}

void CardWidgetZoom::initHimeCardID(int id)
{
	if (himeCardID_ > 0 || id <= 0)
		return;
	himeCardID_ = id;
	// Off the stage the id is merely kept, and onEnter starts the animation from it.
	if (isOnStage())
		SetHimeCardMode();
}

std::string CardWidgetZoom::getHimeAnimeName(int id)
{
	std::string name = std::to_string(id);
	LOG_DEBUG("getHimeAnimeName [%s]", name.c_str());
	return name;
}

// For id 12 the path ends in "/publicimg/c/puru/12/12"; SetHimeCardMode adds ".ExportJson" to it.
std::string CardWidgetZoom::getHimeAnimeFilePath(int id)
{
	std::string path = downloadWritablePath() + format("/publicimg/c/puru/%d/%d", id, id);
	LOG_DEBUG("getHimeAnimeFilePath [%s]", path.c_str());
	return path;
}

void CardWidgetZoom::onEnter()
{
	kamostudioBasePopup::onEnter();
	for (const char* button : {"btn_hime", "btn_loupe"})
		UIWidgetUtil::setButtonSelector(getLayoutGroup(), button, {this, &CardWidgetZoom::onOk});
	UIWidgetUtil::setVisible(getLayoutGroup(), "btn_hime", himeCardID_ > 0);
	if (himeCardID_ > 0)
		SetHimeCardMode();
	showPicture();
	scheduleUpdate();
}

void CardWidgetZoom::update(float)
{
	showPicture();
}

void CardWidgetZoom::showPicture()
{
	// The flag is tested first, so that once a picture is up, later frames cost no look at the
	// files.
	if (isPictureShown_ || !files::exists(file_) || !textures::load(file_))
		return;
	UIWidgetUtil::setImage(getLayoutGroup(), "img_card", file_);
	KiraIcon::addKiraIcon(kiraCard_, KiraIcon::forLargeCards, getDialogPartsWidget("img_card"));
	isPictureShown_ = true;
}

void CardWidgetZoom::SetHimeCardMode()
{
	const std::string file = getHimeAnimeFilePath(himeCardID_) + ".ExportJson";
	Widget* const card = getDialogPartsWidget("img_card");
	// This return and the next leave isPictureShown_ false, so that the still picture is shown
	// instead.
	if (!card || !files::exists(file))
		return;
	loader_ = AnimeLoader::create(file);
	if (!loader_->isLoaded())
		return;

	const Ref<Armature> armature = Armature::create(getHimeAnimeName(himeCardID_));
	armature->setPosition(DataController::getHimeCardPos(himeCardID_));
	armature->play("anim1");
	armature->setMovementEvent({this, &CardWidgetZoom::setAnimationEnd});
	card->addNode(armature);
	armature_ = armature;
	isPictureShown_ = isPlaying_ = true;
	listenToTouches(touchOrder::popup, false);
	// The loupe button gives way when the layout has a btn_hime; without one it stays visible.
	UIWidgetUtil::setVisible(getLayoutGroup(), "btn_loupe", !getDialogPartsWidget("btn_hime"));
}

void CardWidgetZoom::setAnimationEnd(Armature* armature, MovementEvent event)
{
	// Each event but the start halts the armature and clears isPlaying_, which lets the next touch
	// play it again.
	if (event == MovementEvent::start)
		return;
	armature->pause();
	isPlaying_ = false;
}

void CardWidgetZoom::setAnimationFinish()
{
	notices::post("EVENT_HIMECARD_ANIME_END");
}

bool CardWidgetZoom::touchBegan(Touch&)
{
	if (armature_ && !isPlaying_) {
		armature_->play("anim1");
		isPlaying_ = true;
	}
	return false;
}
