/*
 * Draws one message in whichever of five looks suits it. A cell can serve one message after
 * another: updateCell sets text, name, time, balloon and face anew, and getCellWidget picks the
 * look, keeping earlier ones hidden in group_. Without a writer, as with system messages, taps and
 * the cheer button are off. measure() comes before all this and gives the talk the font size and
 * width for its lines.
 */
#include "Classes/WithFooterScene/Common/Chat/ChatMessageCellLayer.h"

#include "Classes/WithFooterScene/Common/Chat/ChatTalkData.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "model/GuildUserData.h"
#include "net/KamoronExt.h"

ChatMessageCellLayer::ChatMessageCellLayer() = default;
ChatMessageCellLayer::~ChatMessageCellLayer() = default;

Ref<ChatMessageCellLayer> ChatMessageCellLayer::create(Widget* parts, int touchPriority, Tap onUser, Tap onCheer)
{
	return make<ChatMessageCellLayer>(parts, touchPriority, onUser, onCheer);
}

bool ChatMessageCellLayer::init(Widget* parts, int touchPriority, Tap onUser, Tap onCheer)
{
	parts_ = parts;
	onUser_ = onUser;
	onCheer_ = onCheer;
	group_ = LayoutGroup::create();
	group_->setTouchPriority(touchPriority);
	addChild(group_);
	return true;
}

void ChatMessageCellLayer::measure(ChatTalkData& talk, const Widget* parts)
{
	// One label sets font size and width for all looks. Without it the talk is left unmeasured.
	if (const auto* const label = WidgetTree(parts).find<TextWidget>("txt_chat"))
		talk.setLines(label->getFontSize(), label->getSize().width);
}

/// Shows the look that suits the message and no other. Each is copied when it is first needed.
Widget* ChatMessageCellLayer::getCellWidget(const ChatTalkData& talk)
{
	const char* name = talk.isOwn ? "img_chat_player_0" : "img_chat_member_0";
	// The system test goes first, so a system message never gets a cheer look.
	if (talk.isSystemMessage())
		name = "img_chat_system_0";
	else if (talk.isSendCheer())
		name = talk.isOwn ? "img_chat_player_cheer_0" : "img_chat_member_cheer_0";

	for (const Ref<Widget>& look : group_->getRoot()->getWidgets())
		look->setVisible(look->getName() == name);
	if (Widget* const look = group_->getByName(name))
		return look;

	const Widget* const pattern = WidgetTree(parts_).find(name);
	const Ref<Widget> look = pattern ? pattern->clone() : Widget::create();
	// Later calls find the look by this name, both to reuse it and to hide it.
	look->setName(name);
	ui::setVisible(look, {"img_username_apeal", "img_username_guildleader"}, false);
	ui::setTap(look, "img_face_frame", {this, &ChatMessageCellLayer::onTapUser});
	ui::setTap(look->getByName("img_username_def"), "txt_username", {this, &ChatMessageCellLayer::onTapUser});
	ui::setTap(look, "btn_cheer", {this, &ChatMessageCellLayer::onYell});
	group_->addWidget(look);
	return look;
}

void ChatMessageCellLayer::updateCell(const ChatTalkData& talk, float top, GuildUserData* writer)
{
	static constexpr float left = 24, textTop = -65;

	writer_ = talk.isSystemMessage() ? nullptr : writer;
	group_->setPosition(left, top);
	group_->setTouchEnabled(writer_ != nullptr);
	Widget* const look = getCellWidget(talk);
	UIWidgetUtil::setVisible(look, "btn_cheer", writer_ && talk.checkCheerEnable());

	UIWidgetUtil::setLabel(look, "txt_chat", talk.getLines());
	if (Widget* const text = look->getByName("txt_chat"))
		text->setPositionY(textTop);

	Widget* const plate = look->getByName("img_username_def");
	ui::setLine(plate, "txt_username", talk.isSystemMessage() ? "システム" : talk.nickName);
	UIWidgetUtil::setLabelLinkUnderBar(plate, "txt_username");
	UIWidgetUtil::setVisible(plate, "link_under_bar", writer_ != nullptr);

	UIWidgetUtil::setLabel(look, "txt_time", talk.getTimeText());
	Widget *const balloon = look->getByName("img_balloon"), *const time = look->getByName("txt_time");
	if (balloon && time) {
		balloon->setSize(balloon->getSize().width, talk.getBalloonSize().height);
		// Uses the height just set: with the balloon at y = -40 and 100 high, a time 20 high goes
		// to -40 - 100 + 10 = -130, half its own height above the balloon's lower end.
		time->setPositionY(balloon->getPositionY() - balloon->getSize().height + time->getSize().height / 2);
	}

	social::showFace(look, "img_dummy_face", writer_ ? writer_->cardID() : 0);
	// Reached not only by system messages but also when the caller found no writer. The icon must
	// follow showFace, which works on the same widget.
	if (!writer_)
		UIWidgetUtil::setImage(look, "img_dummy_face",
		                       downloadWritablePath() + "/systemscenes/2_2_chat/icon_system.png");
}

void ChatMessageCellLayer::onTapUser()
{
	if (writer_)
		onUser_(writer_);
}

void ChatMessageCellLayer::onYell()
{
	// The writer is tested first, so the double tap check runs only for taps that could cheer.
	if (writer_ && !UIWidgetUtil::checkDoubleTap())
		onCheer_(writer_);
}
