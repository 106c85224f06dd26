/*
 * Takes the player's text and hands it to the chat client. The whole text lives in text_, which
 * the end of an edit fills and onSend empties, while the box shows a shortened copy. A beginner's
 * post also makes a call through QVAPIHelper, whose success leads to showBeginnerCheer.
 */
#include "Classes/WithFooterScene/Common/Chat/ChatInputBox.h"

#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Utf8.h"
#include "engine/ui/ScrollView.h"
#include "model/GuildData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "sound/SoundManager.h"

bool ChatInputBox::init(int touchPriority, bool withSound)
{
	static constexpr int longest = 80;

	// Still true: without a guild the layer stays empty, with neither box nor button.
	if (!GuildData::getCurrent())
		return true;
	hasSound_ = withSound;
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->setTouchPriority(touchPriority);
	group->addWidget(ui::loadPart("2_2_chat", "img_input"));
	addChild(group, 0, social::layoutTag);
	ui::setTap(group, "btn_send", {this, &ChatInputBox::onSend});

	editBox_ = ui::replaceField(group, "txt_input_chat", "こちらから入力", "img_input_txt_base_c");
	if (editBox_) {
		editBox_->setLongest(longest);
		editBox_->setOwner(this);
	}
	return true;
}

void ChatInputBox::editBoxEditingDidBegin(EditBox* box)
{
	for (Node* around = getParent(); around; around = around->getParent())
		if (auto* const view = as<ScrollView>(around))
			view->stopMotion();
	// The whole text must come back before editing: of 70 characters the box shows 50, and
	// editBoxEditingDidEnd would otherwise store just those 50.
	box->setText(text_);
}

void ChatInputBox::editBoxEditingDidEnd(EditBox* box)
{
	static constexpr int mostShown = 50;
	text_ = box->getText();
	box->setText(utf8::cut(text_, 0, mostShown));
}

void ChatInputBox::onSend()
{
	static constexpr int noBeginner = -1;

	ChatAPIManager& chat = ChatAPIManager::getInstance();
	// While a post is under way the text stays, to be sent by a later tap. Only an edit fills
	// text_, so past this test editBox_ exists.
	if (text_.empty() || chat.isSending())
		return;
	chat.requestSendMessage(std::exchange(text_, {}));
	editBox_->setText("");
	if (hasSound_)
		SoundManager::sharedInstance()->playSE(se::message);
	if (MyUserData::getMyData()->rookie() != noBeginner)
		QVAPIHelper::callChatTalkChat({this, &ChatInputBox::checkDialogBeginnerCheer}, {}, 0);
}

bool ChatInputBox::showBeginnerCheer(DialogLayer::Answer onOK)
{
	const Ref<DialogLayer> dialog = KassenUtil::createBeginnerDialog(onOK);
	// No dialog means nothing to tell, so neither the header nor the chat is touched.
	if (!dialog)
		return false;
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->getHeader()->updateBattlePoints();
	dialog->show();
	ChatAPIManager::getInstance().onRookieRecovery(KassenUtil::getBeginnerBp());
	return true;
}
