// What follows a result screen's show, one after another: the helper, the review, the advice, the raid boss.
#include "Classes/WithFooterScene/Common/Profile/ForeignPlayerListPartsData.h"
#include "Classes/WithFooterScene/Common/ReviewPrompt.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Result/BattleResult.h"
#include "Classes/battle/Result/CastleOccerEffect.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

static constexpr int popupZ = 1;

// Opens at most one popup a call and takes its flag first, so calling it again on closing moves on
// instead of repeating. With both flags set the review comes first, then the advice, whose
// callback ends the chain.
void BattleResult::checkAndOpenEtcPopup()
{
	if (std::exchange(needOpenReviewPopUp_, false))
		openStoreInductionPopUp();
	else if (std::exchange(needOpenAdvicePopUp_, false))
		openBeginnerPopUp();
}

void BattleResult::openPopup(std::string_view layout, Dictionary* spec, Names buttons, Callback<int> onButton)
{
	// Clears the buttons and observers of the popup before, so that the numbers below start from
	// an empty list.
	closePopup();
	playSE(se::window);
	int number = 0;
	for (const std::string_view button : buttons) {
		// The buttons are written into spec as "button1", "button2" and so on, and have to be
		// there before the dialog is built from it.
		kamostudioBasePopup::setButton(format("button%d", ++number), button, {}, spec);
		notices::observe(getButtonNotice(number), {this, &BattleResult::onPopupButton});
	}
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile(layout), spec);
	// A button that the layout lacks still takes its place as null. Otherwise the ones after it
	// would move up and report the wrong number.
	for (const std::string_view button : buttons)
		popupButtons_.emplace_back(popup->getDialogPartsWidget(button));
	// Without its layout nobody could close it.
	if (std::ranges::none_of(popupButtons_, [](const Widget* button) { return button != nullptr; }))
		return closePopup();
	addChild(popup, popupZ, popupTag);
	// The layer owns the popup as its child; popup_ only watches it.
	popup_ = popup.get();
	onPopupButton_ = onButton;
}

void BattleResult::onPopupButton(Object* button)
{
	// The notices are told apart by number, not by popup, so the sender is looked up among this
	// popup's own widgets and a stranger is ignored.
	const auto found = std::ranges::find(popupButtons_, button, &Weak<Widget>::get);
	if (found == popupButtons_.end())
		return;
	// Worked out before closePopup empties the list. The widget at index 3 is button 4.
	const int number = int(found - popupButtons_.begin()) + 1;
	ui::playTap();
	// Closing comes before the callback, which is then free to open the next popup without having
	// it closed again.
	closePopup();
	onPopupButton_(number);
}

void BattleResult::closePopup()
{
	// Goes through every possible number, however many this popup used, so none is left observed.
	for (int button = 1; button <= kamostudioBasePopup::buttonCount; ++button)
		notices::ignore(this, getButtonNotice(button));
	popupButtons_.clear();
	// popup_ is emptied before the popup closes, so a further call finds nothing left to close.
	if (auto* const popup = as<kamostudioBasePopup>(std::exchange(popup_, nullptr).get()))
		popup->closePopup(-1);
}

// --- the helper ------------------------------------------------------------------------------------------------------

static std::string getHelperName(const Dictionary* battle)
{
	return Records::getText(comController::getDictParamDict(battle, "helper_info"), "name");
}

static std::string getHelperID()
{
	return comController::getDictObjectString(dataPool().get("pc.helper_info.id"));
}

void BattleResult::openHelperDialog()
{
	enum SocialStatus { comrade = 1, guildMember = 2 };
	// Without a helper there is nobody to thank, and the chain goes straight on to the review and
	// the advice.
	if (!comController::getDictParamDict(getBattleData(), "helper_info"))
		return checkAndOpenEtcPopup();
	const QVDataPool& pool = dataPool();
	// A full list, such as 50 of 50, rules out the offer of friendship, so the helper is only
	// thanked, as are comrades and guild members.
	const bool isListFull = pool.getInt("pc.friend_num") >= pool.getInt("pc.friend_num_max");
	const int status = getBattleInt("helper_info", "social_status");
	if (isListFull || status == comrade || status == guildMember)
		openHelperSupportDialog(isListFull);
	else
		openHelperFriendInviteConfirmDialog();
}

void BattleResult::openHelperSupportDialog(bool isListFull)
{
	static constexpr int message = 5;
	playSE(se::window);
	const Ref<DialogLayer> dialog = DialogLayer::createByDataID(message, {this, &BattleResult::thankHelper},
	                                                            {this, &BattleResult::checkAndOpenEtcPopup}, nullptr,
	                                                            {0, isListFull ? -240.f : -180.f});
	// A dialog that can't be made mustn't break the chain, or the review and the advice would
	// never open. Both of its callbacks lead there as well, thankHelper after sending the thanks.
	if (!dialog)
		return checkAndOpenEtcPopup();
	if (isListFull)
		dialog->setAttentionText("＜フレンドの登録数がいっぱいです＞");
	addHelperRow(*dialog, getHelperName(getBattleData()), format("レベル%3d", getBattleInt("helper_info", "level")));
	dialog->show();
}

void BattleResult::openHelperFriendInviteConfirmDialog()
{
	static constexpr int message = 6;
	playSE(se::window);
	// The first callback asks for friendship and, when that succeeds, also sends the thanks. The
	// second one, like a failed request, goes on without them.
	const Ref<DialogLayer> dialog =
	    DialogLayer::createByDataID(message, {this, &BattleResult::askForFriendship},
	                                {this, &BattleResult::checkAndOpenEtcPopup}, nullptr, {0, -180});
	if (!dialog)
		return checkAndOpenEtcPopup();
	addHelperRow(*dialog, getHelperName(getBattleData()), format("レベル  %3d", getBattleInt("helper_info", "level")));
	dialog->show();
}

// Hands out a copy, so changes to it don't reach the stored record. An unknown helper gives an
// empty dictionary rather than null, which addHelperRow tests for.
Ref<Dictionary> BattleResult::getHelperDataForBattleResult()
{
	const std::string id = getHelperID();
	for (const Ref<Dictionary>& helper : Records::at("helper.helperProfile"))
		if (comController::getDictParamString(helper, "player_user_id") == id)
			return helper->copy();
	return Dictionary::create();
}

void BattleResult::addHelperRow(DialogLayer& dialog, const std::string& name, const std::string& level)
{
	Widget* const place = dialog.getPopup()->getDialogPartsWidget("img_dialog");
	if (!place)
		return;
	const Ref<Widget> row = ui::loadPart("3_3_1_foreignplayer/7_2_4_2_foreignplayer_parts", "img_foreignplayer_0");
	const Size size = place->getSize();
	const Point anchor = place->getAnchorPoint();
	// Puts the row at the middle of the place, 80 lower, whatever its anchor. For a size of 600 by
	// 400, an anchor of (0.5, 0.5) gives (0, -80) and one of (0, 0) gives (300, 120).
	row->setPosition(size.width * (0.5f - anchor.x), size.height * (0.5f - anchor.y) - 80);
	place->addChild(row);

	if (const Ref<Dictionary> helper = getHelperDataForBattleResult(); !helper->isEmpty()) {
		const Ref<ForeignPlayerListPartsData> parts = ForeignPlayerListPartsData::create(helper, {});
		parts->updateLayer(row, 0, ZKNetConnection::getCurrentTime());
		// Keeps the object alive after this method ends; the row stays on the screen and its taps
		// still need it.
		helperRow_ = parts;
	}
	for (const char* unused : {"img_balloon_pr", "btn_select", "img_relation_0", "img_relation_1"})
		UIWidgetUtil::setVisible(row, unused, false);
	// Name and level come from the battle, not from the profile, so the row has them even when no
	// profile was found. They are set after updateLayer so that they have the last word.
	UIWidgetUtil::setLabel(row, "txt_name", name);
	UIWidgetUtil::setLabelLinkUnderBar(row, "txt_name");
	UIWidgetUtil::setLabel(row, "txt_level", level);
}

void BattleResult::thankHelper()
{
	// Sent without callbacks: the next popup doesn't wait for the reply, and a failure goes
	// unnoticed by the player.
	QVAPIHelper::callBattleSupportThanks({}, {}, helperThanks);
	checkAndOpenEtcPopup();
}

void BattleResult::askForFriendship()
{
	QVAPIHelper::callFriendAdd(getHelperID(), {this, &BattleResult::onFriendshipAsked},
	                           {this, &BattleResult::checkAndOpenEtcPopup}, friendRequest);
}

void BattleResult::onFriendshipAsked()
{
	static constexpr int message = 1;
	const Ref<Dictionary> replacements = Dictionary::create();
	replacements->set("{{ dp.other.pc.name }}", getHelperName(getBattleData()));
	// Closing the message leads to thankHelper, and so does having no message to show; either way
	// the thanks go out and the chain goes on.
	if (const auto dialog = DialogLayer::createByDataID(message, {this, &BattleResult::thankHelper}, replacements))
		dialog->show();
	else
		thankHelper();
}

// --- review and advice -----------------------------------------------------------------------------------------------

bool BattleResult::isOpenReviewDialog()
{
	return isWon() && dataPool().getInt("battle.review_disp_flag") != 0;
}

void BattleResult::openStoreInductionPopUp()
{
	closePopup();
	const Ref<ReviewPrompt> prompt = ReviewPrompt::create();
	// An answer moves the tutorial's finger, and the end of the prompt opens the next popup. As
	// popup_ also points to the prompt, isPopupOpen counts it like the others.
	prompt->onAnswered = {this, &BattleResult::guideToNextButton};
	prompt->onFinished = {this, &BattleResult::checkAndOpenEtcPopup};
	popup_ = prompt.get();
	addChild(prompt, popupZ, popupTag);
}

void BattleResult::guideToNextButton()
{
	// Only lesson 403 points to the button; there the old finger is released before the new one is
	// made.
	if (getTutorialId() != 403)
		return;
	screenBattle::sharedInstance()->releaseFinger();
	screenBattle::sharedInstance()->createFinger({320, 340});
}

bool BattleResult::isBeginnerDialog()
{
	static constexpr int firstQuest = 101, lastQuest = 512;
	const int quest = getBattleInt("scenario", "ID");
	// Only for a defeat outside the tutorial, in quests 101 to 512 with both ends included: 512
	// gets the advice, 513 doesn't.
	return !isTutorial() && !isWon() && quest >= firstQuest && quest <= lastQuest;
}

void BattleResult::openBeginnerPopUp()
{
	// The order of this list is what onAdvice goes by: the third button arrives as 3, formation,
	// and the two closing buttons as 5 and 6.
	openPopup("7_5_relief_dialogue", Dictionary::create(),
	          {"btn_75_01", "btn_75_02", "btn_75_03", "btn_75_04", "btn_close", "btn_75_close"},
	          {this, &BattleResult::onAdvice});
}

void BattleResult::onAdvice(int button)
{
	enum Advice { presents = 1, draw, formation, fusion };
	// 5 and 6 only close the popup, which has already happened by now.
	if (button > fusion)
		return;
	// This way doesn't pass through beginLeaving, so the buttons are blocked here; a failed
	// request frees them again.
	leaving_ = true;
	if (button == presents)
		QVAPIHelper::callPresentList({this, &BattleResult::onPresentList}, {this, &BattleResult::onHttpError}, noTag);
	else if (button == draw)
		goToGacha();
	else
		openPage(button == formation ? FooterPageID::formation : FooterPageID::strengthen);
}

// --- the raid boss ---------------------------------------------------------------------------------------------------

int BattleResult::isCastleBattleGo()
{
	return dataPool().getInt("pc.raid_open_count");
}

bool BattleResult::isCastleBattleOccer()
{
	return dataPool().getInt("raidbattle.raidboss_id") != 0;
}

bool BattleResult::openCastleBattleOccerPopUp()
{
	static constexpr int z = 10;
	// Taking the flag shows the discovery once. The false tells the caller that nothing opened and
	// its press may go on.
	if (!std::exchange(needOpenCastleBattlePopUp, false))
		return false;
	closePopup();
	const Ref<CastleOccerEffect> effect =
	    CastleOccerEffect::create(dataPool().getInt("raidbattle.raidboss_data.rarerity"));
	// Lies above the popups, and isPopupOpen finds it by this tag, so the buttons below stay
	// blocked until removeDiscovery.
	addChild(effect, z, discoveryTag);
	effect->start({this, &BattleResult::onDiscoveryJoin}, {this, &BattleResult::onDiscoveryClose});
	return true;
}

void BattleResult::onDiscoveryJoin()
{
	ui::playTap();
	// Has to go before the castle is asked for: if that request fails, the player is back at the
	// result's buttons.
	removeDiscovery();
	goToCastle();
}

void BattleResult::onDiscoveryClose()
{
	removeDiscovery();
	guideToNextButton();
}

void BattleResult::removeDiscovery()
{
	removeChildByTag(discoveryTag);
	// A first castle shows on its button only now, once the discovery that announces it has gone.
	if (isFirstCastleFound()) {
		setButtonPictures("btn_castle", "721_btn_castle");
		setShown({"img_castle_balloon"});
	}
}
