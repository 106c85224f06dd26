// The day's notices on the home page, one after another.
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/Common/PlayerRows.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaNewCardAnimeLayer.h"
#include "Classes/WithFooterScene/Guild/RecommendedGuildPopupLayer.h"
#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "engine/scene/Stage.h"
#include "model/DeckData.h"
#include "model/GuildData.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

// openPopup starts to listen for this notice and closePopup stops, so both have to go by the same
// name.
static const std::string closeButton = getButtonNotice(1);

static std::string getText(std::string_view path)
{
	return dataPool().getString(path).value_or("");
}

/// In order. Each answers whether it shows something that will call `checkDialog` when it is closed.
const MyPageLayer::Notice MyPageLayer::dayNotices[] = {&Self::showBeginnerCampaign,
                                                       &Self::showBeginnerCheer,
                                                       &Self::showNewCard,
                                                       &Self::showMile,
                                                       &Self::showFriendship,
                                                       &Self::showGachaAdvertise,
                                                       &Self::showSystemMessage,
                                                       &Self::showCollaboReward,
                                                       &Self::showNews,
                                                       &Self::showGuildChange,
                                                       &Self::showRecommended,
                                                       &Self::showMugenReturn};

// Goes on from startupStep_ until a notice answers true, then returns and leaves the rest to that
// notice's closing callback. For example, when steps 0 to 3 have nothing to show and step 4 does,
// startupStep_ stands at 5 on return, and the next call begins with step 5. A notice that answers
// true without ever calling back would leave the touches locked.
void MyPageLayer::checkDialog()
{
	while (startupStep_ < int(std::size(dayNotices))) {
		// The step counts as done before its notice runs. A callback that arrives while the notice
		// is still being shown therefore goes on to the next one and doesn't repeat it.
		const int step = startupStep_++;
		LOG_INFO("checkdialog %d", step);
		if ((this->*dayNotices[step])())
			return;
		LOG_INFO("checkdialog %d -> %d", step, startupStep_);
	}
	LOG_INFO("checkdialog end %d", startupStep_);
	// Reached once startupStep_ is 12, the length of the table. A later call skips the loop and
	// frees the touches again.
	setTouchSceneEnabled(true);
}

void MyPageLayer::endNotices()
{
	// With the counter at the end of the table, checkDialog runs no further notice and goes
	// straight to freeing the touches.
	startupStep_ = int(std::size(dayNotices));
	checkDialog();
}

/// False for one without buttons, which could not be closed.
static bool showDialog(const Ref<DialogLayer>& dialog)
{
	// A null dialog is allowed: creators such as KassenUtil::createBeginnerDialog are passed in
	// unchecked, and false lets checkDialog try the next notice.
	const LayoutGroup* const group = dialog ? dialog->getPopup()->getLayoutGroup() : nullptr;
	if (!group || group->getRoot()->getWidgets().empty())
		return false;
	dialog->show();
	return true;
}

// --- popups of their own ---------------------------------------------------------------------------------------------

bool MyPageLayer::showBeginnerCampaign()
{
	// The flag is tested first because openPopup has effects of its own: it replaces popup_, plays
	// a sound and adds to the scene.
	return dataPool().getInt("rookie_disp_flag") != 0 &&
	       openPopup("1_6_beginner", {this, &Self::onCloseBeginnerCheerCampaignDialog});
}

// Advertises the first entry of the list only. openPopup stands last in the condition, so that
// nothing opens for a missing or empty list, and popup_ is set for the lines after it.
bool MyPageLayer::showGachaAdvertise()
{
	static constexpr int popupTag = 16032301;
	const Array* const gachas = dataPool().getArray("cost_gacha_dialog");
	if (!gachas || gachas->isEmpty() || !openPopup("1_5_gacha_kiseki_pop", {this, &Self::onCloseGachaAdvertiseDialog}))
		return false;

	popup_->setTag(popupTag);
	const Dictionary* const gacha = comController::getArrayParamDict(gachas, 0);
	UIWidgetUtil::setImage(popup_->getLayoutGroup(), "img_banner_dummy1",
	                       FileResource::getBanner(comController::getDictParamInt(gacha, "gra_id")));
	// This picture is optional. Without the entry, img_pop_dummy stays as the layout has it.
	if (const auto text = comController::getDictParamString(gacha, "text_gra_file"))
		UIWidgetUtil::setImage(popup_->getLayoutGroup(), "img_pop_dummy", FileResource::getRotateBanner(*text));
	return true;
}

// Holds one popup at a time in popup_ and answers false, with nothing added to the scene, when the
// layout can't be used. The target of onClose has to be this page, because closePopup ends the
// listening in the name of this.
bool MyPageLayer::openPopup(std::string_view layout, Callback<Object*> onClose)
{
	static constexpr int aboveTheHub = 1;

	if (popup_)
		popup_->removeFromParent();
	const Ref<PopupViewSpec> spec = PopupViewSpec::create();
	kamostudioBasePopup::setButton("button1", "btn_close", {}, spec);
	popup_ = kamostudioBasePopup::create();
	popup_->setDialogWithViewName(getLayoutFile(layout), spec);
	// Without a close button the player could never get on to the next notice. The check comes
	// before the sound, the scene and the listening, so giving up only means dropping popup_.
	if (!popup_->getDialogPartsWidget("btn_close")) {
		popup_ = nullptr;
		return false;
	}
	SoundManager::sharedInstance()->playSE(se::window);
	Stage::get().getRunningScene()->addChild(popup_, aboveTheHub);
	notices::observe(closeButton, onClose);
	return true;
}

// The common end of the popups from openPopup: stops listening, closes the popup and resumes the
// chain of notices.
void MyPageLayer::closePopup(const Object* sender)
{
	// The notice is known by name alone, so a button of another popup may send it too. Only a
	// button of popup_ counts.
	if (!popup_ || !popup_->isOwnButton(sender))
		return;
	notices::ignore(this, closeButton);
	ui::playTap();
	popup_->closePopup(-1);
	// Has to be cleared before checkDialog, which may at once open the next popup and store it in
	// popup_.
	popup_ = nullptr;
	checkDialog();
}

// --- messages --------------------------------------------------------------------------------------------------------

bool MyPageLayer::showMile()
{
	const auto title = dataPool().getString("mile_dialog_title"), text = dataPool().getString("mile_dialog_text");
	// Both entries must exist, but one of them may be empty: a title alone or a text alone is
	// still shown.
	return title && text && !(title->empty() && text->empty()) &&
	       showDialog(DialogLayer::createOKMiddle(*title, *text, {this, &Self::checkDialog}));
}

bool MyPageLayer::showFriendship()
{
	const auto text = dataPool().getString("friendship_info.text");
	return text && showDialog(DialogLayer::createOKMiddle("友情ポイント獲得", *text, {this, &Self::checkDialog}));
}

bool MyPageLayer::showSystemMessage()
{
	const Array* const messages = dataPool().getArray("system_message_list");
	if (!messages || messages->isEmpty())
		return false;
	// Only the first message of the list is shown, however many there are.
	const Dictionary* const first = comController::getArrayParamDict(messages, 0);
	return showDialog(DialogLayer::createOKMiddle(Records::getText(first, "title"), Records::getText(first, "message"),
	                                              {this, &Self::checkDialog}));
}

bool MyPageLayer::showCollaboReward()
{
	if (dataPool().getInt("is_scheme_param_invalid") == 1)
		KamoronExt::DeviceAccess::resetURLSchemeOpenQuery();

	const std::string text = getText("collabo_reward_dialog_text"), title = getText("collabo_reward_dialog_title");
	if (text.empty())
		return false;
	// The link's query and the text are both reset before the dialog is tried, so the reward isn't
	// announced again even if the dialog can't be shown.
	KamoronExt::DeviceAccess::resetURLSchemeOpenQuery();
	dataPool().getPoolDictionary()->set("collabo_reward_dialog_text", ""); // once only
	return showDialog(
	    DialogLayer::createClose(title.empty() ? "報酬を受け取りました" : title, text, {this, &Self::checkDialog}));
}

bool MyPageLayer::showGuildChange()
{
	return dataPool().getInt("is_guild_changed") == 1 &&
	       showDialog(DialogLayer::createOKMiddle(
	           "ギルド移籍が完了しました！",
	           "ギルドの移籍が完了しました。\nまずは新しいメンバーに\nチャットであいさつしてみましょう。",
	           {this, &Self::checkDialog}));
}

// --- the news page ---------------------------------------------------------------------------------------------------

bool MyPageLayer::showNews()
{
	const Dictionary* const player = dataPool().getDictionary("pc");
	if (dataPool().isReview() > 0 || !player)
		return false;
	if (comController::getDictParamInt(player, "is_tutorial") != 0) {
		LOG_INFO("FooterSceneMainLayerBase::keyBackClicked() チュートリアル中");
		return false;
	}
	if (!dataPool().firstView())
		return false;
	// True is returned although nothing is on screen yet. The touches stay locked during the
	// request, and both of its callbacks have to lead back to checkDialog; a failure does so
	// through callCheckInfoError.
	QVAPIHelper::callCheckInfo({this, &Self::showNewsPage}, {this, &Self::callCheckInfoError}, -1);
	return true;
}

void MyPageLayer::callCheckInfoError()
{
	// News that can't be loaded mustn't hold up the notices after it.
	LOG_WARNING("MyPageLayer::checkInfoError");
	checkDialog();
}

void MyPageLayer::endInfomationCheckDialog()
{
	static constexpr float newsCloses = 0.01f;
	// checkDialog runs from the scheduler a moment later, not from within the call that reports
	// the closing.
	scheduleOnce({this, &Self::checkDialog}, newsCloses);
}

// --- an interrupted series of battles --------------------------------------------------------------------------------

bool MyPageLayer::showMugenReturn()
{
	const int isInterrupted = dataPool().getInt("mugen_return");
	LOG_INFO("無限復帰 %d", isInterrupted);
	if (isInterrupted != 1)
		return false;
	const Ref<Array> lines = Array::create();
	lines->append(DialogLayer::makeMessageListLineWhite("戦闘中の無限颯鼓戦があります。"));
	lines->append(DialogLayer::makeMessageListLineWhite("戦闘に復帰しますか？"));
	lines->append(DialogLayer::makeMessageListLineYellow("（復帰しない場合、連戦状態は"));
	lines->append(DialogLayer::makeMessageListLineYellow("　リセットされます）"));
	// Neither answer calls checkDialog directly. Each starts a request first, and the touches stay
	// locked until its callbacks have run.
	return showDialog(DialogLayer::createYesNoMessageList(
	    "無限颯鼓戦を再開します", lines, {this, &Self::onMugenReturnYes}, {this, &Self::onMugenReturnNo}));
}

void MyPageLayer::onMugenReturnYes()
{
	QVAPIHelper::callUnionBattleConfirm(false, DeckData::getUseDeckIndex(), false, {this, &Self::onMugenReturnSuccess},
	                                    {this, &Self::onMugenReturnError}, -1);
}

void MyPageLayer::onMugenReturnSuccess()
{
	// Comes before the change of page because the lock also covers the header and the footer, not
	// just this page.
	endNotices();
	setFooterPage(FooterPageID::guildWarOpponent);
}

void MyPageLayer::onMugenReturnError()
{
	static constexpr int seriesIsOver = 2501;
	const std::string title = getText("error_title"), text = getText("error_text");
	// With this error there is no series left to return to, so the local count of wins goes back
	// to 0 as well.
	if (dataPool().getErrorCode() == seriesIsOver)
		dataPool().getPoolDictionary()->set("union_win_streak", 0);
	// If the dialog can't be shown, nobody will close it, and checkDialog has to be called here to
	// free the touches.
	if (!showDialog(DialogLayer::createOKMiddle(title, text, {this, &Self::checkDialog})))
		checkDialog();
}

void MyPageLayer::onMugenReturnNo()
{
	// A failed reset goes on with checkDialog and without a message; a successful one is confirmed
	// by onMugenReset first.
	QVAPIHelper::callMugenReset({this, &Self::onMugenReset}, {this, &Self::checkDialog}, 0);
}

void MyPageLayer::onMugenReset()
{
	static constexpr int resetMessage = 64;
	if (!showDialog(DialogLayer::createByDataID(resetMessage, {this, &Self::checkDialog})))
		checkDialog();
}

// --- cheers, new cards, recommendations ------------------------------------------------------------------------------

bool MyPageLayer::showBeginnerCheer()
{
	if (!showDialog(KassenUtil::createBeginnerDialog({this, &Self::checkDialog})))
		return false;
	// Reported only once the dialog is really showing.
	ChatAPIManager::getInstance().onRookieRecovery(KassenUtil::getBeginnerBp());
	return true;
}

bool MyPageLayer::showNewCard()
{
	if (!GachaNewCardAnimeLayer::isNewAnime())
		return false;
	const Ref<GachaNewCardAnimeLayer> announcement = GachaNewCardAnimeLayer::createWithMyPage();
	// Set before the layer joins the scene, so the way back to checkDialog is in place when it
	// starts.
	announcement->setEndCallback({this, &Self::checkDialog});
	ui::addToScene(announcement);
	return true;
}

bool MyPageLayer::showRecommended()
{
	static constexpr float delay = 0.2f;
	const bool hasPlayer =
	    dataPool().getInt("is_recommend_player") == 1 && !PlayerRows::at("friend.recommend_list").empty();
	if (!dataPool().isRecommendedActive() || (dataPool().getInt("is_recommend_guild") != 1 && !hasPlayer))
		return false;
	// The popup comes after a short delay. Returning true keeps the chain waiting meanwhile, so
	// openRecommended must go on with it in every case.
	scheduleOnce({this, &Self::openRecommended}, delay);
	return true;
}

// Looks at the data again, as they may have changed during the delay. The guild goes before the
// player: when both are recommended, only the guild is shown. With neither left, the chain goes on
// at once.
void MyPageLayer::openRecommended()
{
	Ref<RecommendedPlayerPopupLayer> popup;
	if (dataPool().getInt("is_recommend_guild") == 1) {
		const Ref<RecommendedGuildPopupLayer> guildPopup = RecommendedGuildPopupLayer::create();
		guildPopup->setGuildData(GuildData::create(dataPool().getDictionary("other_guild"), false));
		popup = guildPopup;
	} else if (const PlayerRows::Users players = PlayerRows::at("friend.recommend_list"); !players.empty()) {
		popup = RecommendedPlayerPopupLayer::create();
		popup->setUserData(players.front());
	} else {
		return checkDialog();
	}
	popup->listener = {this, &Self::checkDialog};
	popup->show();
}
