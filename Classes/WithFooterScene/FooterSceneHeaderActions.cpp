// What the header's buttons do.
#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Common/Cards/DeckListLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"
#include "Classes/WithFooterScene/Common/Recovery/APRecoveryLayer.h"
#include "Classes/WithFooterScene/Common/Recovery/BPRecoveryLayer.h"
#include "Classes/WithFooterScene/Common/ReviewPrompt.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/GooglePlayDialogLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "model/CardData.h"
#include "model/MyUserData.h"
#include "net/DeviceAccess.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"

using KamoronExt::DeviceAccess;

// Answers taps on the header's buttons and runs the popups that pages can open too. Some taps
// change the page at once through `open`, which does nothing while no hub is set. Others send a
// request first, and the page or popup opens in the method given for success, so it appears only
// after the reply. The warlord purchase, the deck list and the review prompt span several calls.
// `cardMaxBefore_`, `deckListLayer_` and `isReviewPopupEnabled_` carry their state from one call
// to the next.
void FooterSceneHeader::open(int pageID)
{
	if (withFooterScene_)
		withFooterScene_->setPage(pageID);
}

// --- other pages -----------------------------------------------------------------------------------------------------

void FooterSceneHeader::onRankingBattleButton()
{
	ui::playTap();
	// The page changes in the success method and not here. No error callback is given, so after a
	// failure the header leaves the player on the present page.
	QVAPIHelper::callUnionBattle({this, &FooterSceneHeader::onRankingBattleHttpSuccess}, {});
}

void FooterSceneHeader::onRankingBattleHttpSuccess()
{
	open(FooterPageID::guildWarTop);
}

void FooterSceneHeader::onRankingCastleButton()
{
	ui::playTap();
	QVAPIHelper::callCreateRaidIndex({this, &FooterSceneHeader::onRankingCastleHttpSuccess}, {}, -1);
}

void FooterSceneHeader::onRankingCastleHttpSuccess()
{
	open(FooterPageID::castleTop);
}

void FooterSceneHeader::onRankingQuestButton()
{
	open(FooterPageID::questTop);
}

void FooterSceneHeader::onRankingMeikanButton()
{
	open(FooterPageID::pictureBook);
}

void FooterSceneHeader::onRankingQuestGaidenButton()
{
	// The flag goes to the hub before the page changes, so it is already set when `setPage` runs.
	// Otherwise this is the same way as `onRankingQuestButton`.
	if (withFooterScene_)
		withFooterScene_->setStartGaiden(true);
	open(FooterPageID::questTop);
}

// The header opens no dialog itself. It posts a notice, and whoever listens for it reads the value
// under "dialog".
void FooterSceneHeader::onRankingDispChange()
{
	ui::playTap();
	const Ref<Dictionary> which = Dictionary::create();
	which->set("dialog", 0);
	notices::post("EVENT_RANKING_OPEN_SELECT_DIALOG", which);
}

void FooterSceneHeader::onHeaderRankingButton()
{
	ui::playTap();
	open(FooterPageID::rankingTop);
}

// The hub does the whole work here, the same as for its own button, so this method adds neither
// sound nor page change.
void FooterSceneHeader::onSokkoButton()
{
	if (withFooterScene_)
		withFooterScene_->kassen_button_push();
}

void FooterSceneHeader::onGuildTop()
{
	ui::playTap();
	QVAPIHelper::callGuildTop({this, &FooterSceneHeader::onGuildHttpSuccess}, {}, -1);
}

void FooterSceneHeader::onGuildHttpSuccess()
{
	open(FooterPageID::guildTop);
}

void FooterSceneHeader::onVoteMiddleResult()
{
	ui::playTap();
	spPageBehavior_->onAction("VOTE_MIDDLE_RESULT", 0, "");
}

void FooterSceneHeader::onVoteTop()
{
	ui::playTap();
	// The page before this one decides the way back: from the vote list it is "VOTE_LIST", from
	// anywhere else, or without a hub, "VOTE_TOP".
	const bool cameFromList = withFooterScene_ && withFooterScene_->getBeforePageID() == FooterPageID::voteList;
	spPageBehavior_->onAction(cameFromList ? "VOTE_LIST" : "VOTE_TOP", 0, "");
}

void FooterSceneHeader::onMileGacha()
{
	ui::playTap();
	spPageBehavior_->onAction("GACHA_TOP", 0, "");
}

void FooterSceneHeader::onMileExchange()
{
	ui::playTap();
	// The ID comes from the pool, so the data with `mile_info` must have arrived before this
	// button is tapped.
	QVAPIHelper::callExchageMileList(dataPool().getInt("mile_info.ID"),
	                                 {this, &FooterSceneHeader::onMileExchangeHttpSuccess}, {}, 0);
}

void FooterSceneHeader::onMileExchangeHttpSuccess()
{
	open(FooterPageID::mileExchange);
}

void FooterSceneHeader::btn_rewardlist_button_push()
{
	ui::playTap();
	LOG_INFO("FooterSceneHeader::btn_rewardlist_button_push");
	leaveFor(FooterPageID::conquestRewards, false);
}

// --- skills, profile, services outside the game ----------------------------------------------------------------------

void FooterSceneHeader::onDirection()
{
	ui::playTap();
	// The lock is checked before the request, so a locked player gets the explanation without any
	// call to the server.
	if (UserDirectionPopupLayer::isLocked())
		UserDirectionPopupLayer::showLockDialog();
	else
		QVAPIHelper::callDirectIndex({this, &FooterSceneHeader::onDirectionSuccess}, {}, 0);
}

void FooterSceneHeader::onDirectionSuccess()
{
	UserDirectionPopupLayer::showOwn();
}

void FooterSceneHeader::onUserNameTap()
{
	ui::playTap();
	// The player's own profile is requested like a friend's, by player ID; the success method then
	// shows it in the `own` form.
	QVAPIHelper::callfriendProfile(MyUserData::getMyData()->playerID(), {this, &FooterSceneHeader::onPlayerInfoSuccess},
	                               {}, 0);
}

void FooterSceneHeader::onPlayerInfoSuccess()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::own);
}

void FooterSceneHeader::zorv_button_push()
{
	ui::playTap();
	// With an empty address the tap gives its sound and nothing more.
	if (const std::string address = QVDownloadManager::getInstance().getZorvBridgeUrl(); !address.empty())
		DeviceAccess::launchUrl(address);
}

void FooterSceneHeader::googleplay_button_push()
{
	ui::playTap();
	// Only a signed-in player gets the dialog at once. Others are asked first, and a yes starts
	// the login without opening the dialog afterwards.
	if (DeviceAccess::isGooglePlaySignIn())
		ui::addToScene(GooglePlayDialogLayer::create());
	else
		DialogLayer::createYesNoMiddle("google+にログインしていません",
		                               "Google+にログインすることで\n実績（リーダーボード）を\nご利用いただけます。\n"
		                               "Google+にログインしますか？",
		                               {this, &FooterSceneHeader::onGooglePlaySignIn}, {})
		    ->show();
}

void FooterSceneHeader::onGooglePlaySignIn()
{
	DeviceAccess::onGooglePlayLogin();
}

// --- recovery --------------------------------------------------------------------------------------------------------

void FooterSceneHeader::recover_button_push()
{
	ui::playTap();
	LOG_INFO("FooterSceneHeader::recover_button_push　回復ボタン");
	recover_popup_dialog();
}

void FooterSceneHeader::recover_bp2_button_push()
{
	ui::playTap();
	LOG_INFO("FooterSceneHeader::recover_bp2_button_push　BP回復ボタン");
	recover_bp2_popup_dialog();
}

void FooterSceneHeader::recover_popup_dialog()
{
	// The popup reports back through `recover_button_push_ok`, which refills the quest panel, so
	// the new points show without the page's help. No tap sound here, since pages call this as
	// well; the button's own method plays it.
	const Ref<APRecoveryLayer> popup = APRecoveryLayer::create({this, &Self::recover_button_push_ok});
	withFooterScene_->getPopupContainer()->addChild(popup);
	popup->updateLayer();
}

void FooterSceneHeader::recover_bp2_popup_dialog()
{
	// Works as for action points, but the way back is `updateBattlePoints`, which redraws the
	// shown panel.
	const Ref<BPRecoveryLayer> popup = BPRecoveryLayer::create({this, &Self::recover_bp2_button_push_ok});
	withFooterScene_->getPopupContainer()->addChild(popup);
	popup->updateLayer();
}

void FooterSceneHeader::noMoneyDialogGacha()
{
	DialogLayer::createOK("必要輝石不足", "所持している輝石数が\n実行に必要な数に\n足りませんでした。")->show();
}

// --- more room for warlords ------------------------------------------------------------------------------------------

void FooterSceneHeader::card_max_up_button_push()
{
	ui::playTap();
	LOG_INFO("FooterSceneHeader::card_max_up_button_push 所持武将の最大枚数を拡大");
	cardMaxUpDialog();
}

void FooterSceneHeader::cardMaxUpDialog()
{
	static constexpr int dialogTag = 123, most = 500, step = 10, price = 100;
	// The tag marks this dialog among the open popups, so a second call while it is up adds no
	// other.
	if (DialogLayer::isShowedPopupByTag(dialogTag))
		return;

	const int max = CardData::getCardDataCountMax();
	// At 500 or more there is nothing left to sell, and the player gets a notice in place of the
	// offer. With 250 the offer reads from 250 to 260 for 100 gems.
	if (max >= most) {
		DialogLayer::createOK("武将枠最大",
		                      "武将枠が最大上限に達しています。\n武将枠をこれ以上拡大することは\nできません")
		    ->show();
		return;
	}
	// Kept for the message after the purchase, which shows the old and the new limit; by then the
	// old one can no longer be read from `CardData`.
	cardMaxBefore_ = max;
	std::string money;
	UIWidgetUtil::intToStringComma(MyUserData::getMyData()->money(), money);
	const Ref<DialogLayer> dialog = DialogLayer::createYesNo(
	    "武将の所持枠拡大",
	    format("武将の所持枠を拡大できます。\n\n武将所持数 %d/%d\n輝石所持個数 %s\n\n%d輝石を消費して武将枠上限を\n"
	           "「%d」から「%d」に\n拡大しますか？\n",
	           CardData::getCardDataCount(), max, money.c_str(), price, max, max + step),
	    {this, &FooterSceneHeader::onCardMaxUpYes}, {});
	// Set before the dialog is shown, as the check at the top looks for this tag.
	dialog->setTag(dialogTag);
	dialog->show();
}

void FooterSceneHeader::onCardMaxUpYes()
{
	const Ref<Dictionary> options = Dictionary::create();
	// Turns off the connection's own error dialog, because `onCardMaxUpYesError` shows the
	// server's text. Without it the player could get two messages for one refusal.
	options->set(ZKNetConnection::noErrorDialogKey, true);
	QVAPIHelper::callBuyCardLimit({this, &FooterSceneHeader::onCardMaxUpYesSuccess},
	                              {this, &FooterSceneHeader::onCardMaxUpYesError}, -1, options);
}

void FooterSceneHeader::onCardMaxUpYesSuccess()
{
	DialogLayer::createOK("購入完了", format("武将所持枠を拡大しました。\n  武将所持枠  %d → %d\n\n", cardMaxBefore_,
	                                         CardData::getCardDataCountMax()))
	    ->show();
	// The panel is refilled before the page's callback runs, so the callback finds the header with
	// the new limit.
	updateLayer();
	cardMaxUpCallback(this);
}

void FooterSceneHeader::onCardMaxUpYesError()
{
	RefusedRequest::showServerTextLarge();
}

// --- the deck in use -------------------------------------------------------------------------------------------------

void FooterSceneHeader::deck_change_button_push()
{
	ui::playTap();
	deckListDialog();
}

void FooterSceneHeader::deckListDialog()
{
	// One list at a time. The reference is weak and does not keep the list alive; the scene owns
	// it.
	if (deckListLayer_)
		return;
	const Ref<DeckListLayer> list = DeckListLayer::create(false);
	list->setTouchPriority(touchOrder::footer);
	list->setCallbackFunc({this, &FooterSceneHeader::onDeckListOk}, {this, &FooterSceneHeader::onDeckChange});
	// As a child of the list, the block lasts exactly as long as the list and needs no removal of
	// its own.
	list->addChild(BackKeyBlock::create());
	ui::addToScene(list);
	deckListLayer_ = list;
}

void FooterSceneHeader::onDeckChange(DeckListLayer* list)
{
	// The list stays open while the request runs. Success leads through `callDeckChangeOK` to
	// `onDeckListOk`, which closes it; without success it stays.
	QVAPIHelper::callSetCurrentDeck(list->getChangedDeckIndex(), {this, &FooterSceneHeader::callDeckChangeOK}, {}, -1);
}

void FooterSceneHeader::onDeckListOk()
{
	// Both closing the list and a finished deck change end here. If the player closes it before
	// the reply comes, the second call finds no list and stops.
	if (!deckListLayer_)
		return;
	deckListLayer_->removeFromParent();
	deckListLayer_ = nullptr;
	// The shown panel may carry the name of the deck, as `updateLayerQuestHelper` does, so it is
	// filled again.
	updateLayer();
}

// --- a review in the store -------------------------------------------------------------------------------------------

void FooterSceneHeader::review_button_push()
{
	LOG_INFO("review_button_push");
	ui::playTap();
	openStoreInductionPopUp();
}

void FooterSceneHeader::openStoreInductionPopUp()
{
	if (!isReviewPopupEnabled_)
		return;
	LOG_INFO("openStoreInductionPopUp Start");
	// Blocks further prompts until `finishReviewPopup` clears the way. Whatever ends the prompt
	// must therefore call `onFinished`, or the button stays without effect for this header.
	isReviewPopupEnabled_ = false;

	const Ref<ReviewPrompt> prompt = ReviewPrompt::create();
	prompt->onFinished = {this, &FooterSceneHeader::finishReviewPopup};
	prompt->addChild(BackKeyBlock::create());
	ui::addToScene(prompt);
	LOG_INFO("openStoreInductionPopUp End");
}

void FooterSceneHeader::finishReviewPopup()
{
	isReviewPopupEnabled_ = true;
}
