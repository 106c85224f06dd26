/*
 * Puts up a popup with three buttons and turns the press into one of two answers. Button presses
 * arrive as notices, observed from onEnter until the first answer or onExit. Yes sends a request
 * and waits for the reply before it ends, while the other two buttons end the prompt at once. Each
 * way out runs through finishReviewPopup, which removes the prompt and then calls onFinished.
 */
#include "Classes/WithFooterScene/Common/ReviewPrompt.h"

#include "Classes/SceneController.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Stage.h"
#include "net/DeviceAccess.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"

bool ReviewPrompt::init(int requestTag)
{
	requestTag_ = requestTag;
	const Ref<PopupViewSpec> buttons = PopupViewSpec::create();
	kamostudioBasePopup::setButton("button1", "btn_write", 1, buttons);
	kamostudioBasePopup::setButton("button2", "btn_no_write", 10001, buttons);
	kamostudioBasePopup::setButton("button3", "btn_close", 1, buttons);
	popup_ = kamostudioBasePopup::create();
	popup_->setDialogWithViewName(getLayoutFile("7_4_review"), buttons);
	// Without its layout nobody could close it.
	if (popup_->getDialogPartsWidget("btn_close"))
		addChild(popup_);
	else
		scheduleOnce({this, &ReviewPrompt::finishReviewPopup}, 0);
	return true;
}

bool ReviewPrompt::isOpenReviewDialog()
{
	return !SceneController::sharedController().isTutorial() && dataPool().getInt("gacha_result.review_disp_flag") != 0;
}

void ReviewPrompt::openStoreInductionPopUp()
{
	static constexpr int requestTag = 16032201, promptTag = 16032202;
	Scene* const scene = Stage::get().getRunningScene();
	// An earlier prompt with this tag is dropped first, so that two of them never lie on each
	// other.
	scene->removeChildByTag(promptTag);
	const Ref<ReviewPrompt> prompt = create(requestTag);
	// The picture with the words about the draw is switched on only on this path, not for prompts
	// made through create alone.
	UIWidgetUtil::setVisible(prompt->popup_->getLayoutGroup(), "img_gacha_txt", true);
	scene->addChild(prompt, 1, promptTag);
}

void ReviewPrompt::onEnter()
{
	Layer::onEnter();
	SoundManager::sharedInstance()->playSE(se::window);
	notices::observe(getButtonNotice(1), {this, &ReviewPrompt::reviewPopUp_ok_button_push});
	// The second and the third button, "btn_no_write" and "btn_close", both count as No.
	notices::observe(getButtonNotice(2), {this, &ReviewPrompt::reviewPopUp_ng_button_push});
	notices::observe(getButtonNotice(3), {this, &ReviewPrompt::reviewPopUp_ng_button_push});
}

void ReviewPrompt::onExit()
{
	notices::ignoreAll(this);
	Layer::onExit();
}

void ReviewPrompt::reviewPopUp_ok_button_push(Object* sender)
{
	// The popup closes at once, but the prompt stays in the scene to receive the reply. A failed
	// request skips the store page and goes straight to the end.
	if (takeAnswer(sender, se::button))
		QVAPIHelper::callStoreReviewGo({this, &ReviewPrompt::onReviewStoreHttpSuccess},
		                               {this, &ReviewPrompt::finishReviewPopup}, requestTag_);
}

void ReviewPrompt::reviewPopUp_ng_button_push(Object* sender)
{
	if (takeAnswer(sender, se::cancel))
		finishReviewPopup();
}

bool ReviewPrompt::takeAnswer(const Object* sender, SoundID sound)
{
	// Another popup's button can send the same notice, so the sender has to be checked before
	// anything is closed.
	if (!popup_->isOwnButton(sender))
		return false;
	SoundManager::sharedInstance()->playSE(sound);
	// From here on a further press is not heard, so there is one answer per prompt.
	notices::ignoreAll(this);
	popup_->moveTo(getParent(), getZOrder()); // it shrinks away after the prompt has gone
	popup_->closePopup(-1);
	onAnswered();
	return true;
}

void ReviewPrompt::onReviewStoreHttpSuccess()
{
	// Without a store address no page opens, but the prompt still ends and its owner can go on.
	if (const std::string page = AppUtil::createStoreUrl(); !page.empty())
		KamoronExt::DeviceAccess::launchUrl(page);
	finishReviewPopup();
}

void ReviewPrompt::finishReviewPopup()
{
	removeFromParent();
	onFinished();
}
