/*
 * Lets the player type a message and sends it through ChatAPIManager. The whole text lives in
 * text_, while the edit box shows a shortened copy between edits, so sending must use text_ and
 * not the box.
 */
#include "Classes/WithFooterScene/Chat/ChatInputBox.h"

#include "Classes/WithFooterScene/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/PageSetup.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/Kassen/KassenUtil.h"
#include "engine/base/Utf8.h"
#include "engine/ui/ScrollView.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "sound/SoundManager.h"

bool ChatInputBox::init(int touchPriority, bool withSound)
{
	static constexpr int longest = 80;

	hasSound_ = withSound;
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->setTouchPriority(touchPriority);
	group->addWidget(PageSetup::takePart("2_2_chat", "img_input"));
	addChild(group, 0, social::layoutTag);
	social::bind(group, "btn_send", {this, &ChatInputBox::onSend});

	editBox_ = social::replaceField(group, "txt_input_chat", "こちらから入力", "img_input_txt_base_c");
	if (editBox_) {
		editBox_->setLongest(longest);
		editBox_->setOwner(this);
	}
	return true;
}

void ChatInputBox::editBoxEditingDidBegin(EditBox* box)
{
	// Goes up through all ancestors, so that nested scroll views stop as well and the field
	// doesn't slide away while it is edited.
	for (Node* around = getParent(); around; around = around->getParent())
		if (auto* const view = as<ScrollView>(around))
			view->stopMotion();
	// Brings back the whole text, which the box may have been showing cut.
	box->setText(text_);
}

void ChatInputBox::editBoxEditingDidEnd(EditBox* box)
{
	static constexpr int mostShown = 50;
	text_ = box->getText();
	// Of a message of 80 characters the box shows the first 50, while text_ keeps all 80 for
	// sending.
	box->setText(utf8::cut(text_, 0, mostShown));
}

void ChatInputBox::onSend()
{
	static constexpr int noBeginner = -1;

	ChatAPIManager& chat = ChatAPIManager::getInstance();
	// While another message is on its way the text stays in place and can be sent later.
	if (text_.empty() || chat.isSending())
		return;
	// Taking the text out empties text_ in the same step, so a second tap finds nothing to send.
	chat.requestSendMessage(std::exchange(text_, {}));
	editBox_->setText("");
	if (hasSound_)
		SoundManager::sharedInstance()->playSE(se::message);
	if (MyUserData::getMyData()->rookie() != noBeginner)
		QVAPIHelper::callChatTalkChat({this, &ChatInputBox::checkDialogBeginnerCheer}, {}, 0);
}

void ChatInputBox::showBeginnerCheer()
{
	// There may be no dialog to show, and then no recovery is reported either.
	if (const Ref<DialogLayer> dialog = KassenUtil::createBeginnerDialog()) {
		dialog->show();
		ChatAPIManager::getInstance().onRookieRecovery(KassenUtil::getBeginnerBp());
	}
}
