/*
 * Fills the page around the player's own code and handles both directions of an invitation.
 * Entering someone else's code goes through a local check to the server and ends in a dialog.
 * Passing on one's own code takes a message template, fills in its markers and hands the result to
 * DeviceAccess; the copy button skips the template and hands over the bare code.
 */
#include "Classes/WithFooterScene/Friend/InviteCodeLayer.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "device/Options.h"
#include "model/DataController.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"
#include "net/QVAPIHelper.h"

using Self = InviteCodeLayer;
using KamoronExt::DeviceAccess;

/// Among the dialog messages.
enum InviteMessageID {
	// These numbers are record ids: showDialog passes them to DialogLayer and getMessageData looks
	// them up through DataController, so they have to match the data.
	lineText = 13,
	plainShareText = 14,
	tweetText = 15,
	mailText = 16,
	alreadyInvited = 17,
	codeAccepted = 27,
	facebookText = 40
};

static std::string getMyCode()
{
	// Without a code in the pool the label stays blank, and the code's marker in a message is
	// replaced by nothing.
	return dataPool().getString("pc.my_invite_code").value_or("");
}

static void showDialog(InviteMessageID id)
{
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID(id))
		dialog->show();
}

void InviteCodeLayer::onEnterTransitionDidFinish()
{
	InvitePage::onEnterTransitionDidFinish();
	build(Tab::code);
	ui::setLine(group_, "txt_mycode", getMyCode());
	UIWidgetUtil::setLabel(group_, "txt_invite5",
	                       format("招待された人がコードを入力し\nLv%dに到達する必要があります", getBonusLevel()));
	UIWidgetUtil::setLabel(group_, "txt_attention1",
	                       "・他のプレイヤーから招待された際の招待コードを\n入力して下さい。\n"
	                       "・自分の招待コードを入力することはできません。\n"
	                       "・招待された場合のプレゼントは一人一回まで\n受け取る事ができます。");
	codeBox_ = ui::replaceField(group_, "TextField_code", "こちらから招待コードを入力", "img_input_pnl");
	// A missing field does not stop the set-up, since the sharing buttons work without it;
	// onCodeExecute therefore tests codeBox_ again.
	if (codeBox_)
		codeBox_->setInput(EditBox::Input::url);

	ui::setTap(group_, "btn_input", {this, &Self::onCodeExecute});
	ui::setTap(group_, "btn_twitter", {this, &Self::onTweetButton});
	ui::setTap(group_, "btn_line", {this, &Self::onLineButton});
	ui::setTap(group_, "btn_mail", {this, &Self::onMailButton});
	ui::setTap(group_, "btn_facebook", {this, &Self::onFaceBookButton});
	ui::setTap(group_, "btn_copy", {this, &Self::onCodeCopyButton});
}

// --- being invited ---------------------------------------------------------------------------------------------------

void InviteCodeLayer::onCodeExecute()
{
	// Both an empty id and "0" mean that nobody has invited the player yet. Any other value ends
	// here with a dialog, and no request is sent.
	if (const std::string inviter = MyUserData::getMyData()->inviter_pcid(); !inviter.empty() && inviter != "0")
		showDialog(alreadyInvited);
	else if (codeBox_)
		QVAPIHelper::callSetInviter(codeBox_->getText(), {this, &Self::onCodeExecuteSuccess}, {}, -1);
}

void InviteCodeLayer::onCodeExecuteSuccess()
{
	showDialog(codeAccepted);
}

// --- inviting --------------------------------------------------------------------------------------------------------

/// The name of the first thing that an invited player gets.
static std::string checkReceiverReward()
{
	// Only the first record counts, however many rewards there are. Its amount is not read: the 1
	// merely completes the Goods, of which just the name is used. With no records the name is
	// empty.
	const auto rewards = Records::at("st.invite_code_bonus_data");
	if (rewards.empty())
		return {};
	return Goods(intOf(rewards.front()->get("item_type")), intOf(rewards.front()->get("item_id")), 1).getName();
}

InviteCodeLayer::Message InviteCodeLayer::getMessageData(int id)
{
	const Ref<Dictionary> record = DataController::getDialogMessageFromID(id);
	// The Facebook record may lack a message; then the plain share text, 14, takes its place,
	// title included. The call goes only one level deep, because 14 is not facebookText.
	if (id == facebookText && !record->has("message"))
		return getMessageData(plainShareText);
	std::string text = Records::getText(record, "message");
	text = replaceAll(text, "<PRESENTNAME>", checkReceiverReward());
	text = replaceAll(text, "<INVITECODE>", getMyCode());
	text = replaceAll(text, "<GAMEURL>", device::options::gamePage.get());
	// The line conversion runs after the markers are filled in, so it also covers whatever the
	// present's name, the code or the address brought along. The title is passed on as it stands,
	// without any replacement.
	return {Records::getText(record, "title"), comController::replaceKaiGyouString(text)};
}

void InviteCodeLayer::onTweetButton()
{
	DeviceAccess::onTweetButton(getMessageData(tweetText).text);
}

void InviteCodeLayer::onLineButton()
{
	DeviceAccess::onLineButton(getMessageData(lineText).text);
}

void InviteCodeLayer::onMailButton()
{
	const Message mail = getMessageData(mailText);
	DeviceAccess::onMailButton(mail.title, mail.text);
}

void InviteCodeLayer::onFaceBookButton()
{
	DeviceAccess::onFacebookButton(getMessageData(facebookText).text);
}

void InviteCodeLayer::onCodeCopyButton()
{
	DeviceAccess::onCodeCopyButton(getMyCode());
}
