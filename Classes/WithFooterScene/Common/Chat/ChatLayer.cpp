/*
 * Shows the chat client's messages in two forms, told apart by table_: a full screen with a
 * scrolling table, or a strip of cells laid out by hand. Both begin with start(); from then on
 * update() drives the client, compares its counters with those last seen and rebuilds the messages
 * when they differ. Records become ChatTalkData, measured before a cell is filled, because table
 * and strip both place cells by height. Taps on a cell come back here and become profile and cheer
 * calls.
 */
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatInputBox.h"
#include "Classes/WithFooterScene/Common/Chat/ChatMessageCellLayer.h"
#include "Classes/WithFooterScene/Common/Chat/ChatTalkData.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "Classes/org/ScrollBar.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "model/GuildData.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"

#include <map>

static constexpr float width = 640, tableHeight = 810;
/// Above the newest and below the oldest message of the table.
static constexpr float endMargin = 10;

ChatLayer::ChatLayer() = default;
// Defined here, where the classes that the header merely declares are complete, as the Ref members
// need them to let go.
ChatLayer::~ChatLayer() = default;

// Has to come first in both init methods, which build on guild_ and parts_. seenCount_ stays 0, so
// messages that the client already holds count as a change and appear with the first update.
void ChatLayer::start()
{
	ChatAPIManager& chat = ChatAPIManager::getInstance();
	guild_ = GuildData::getCurrent();
	parts_ = ui::tryLoad("2_2_chat/2_2_chat_parts");
	seenLocalNumber_ = chat.getNextLocalNumber();
	seenRestart_ = chat.getRestartCount();
	chat.startChat();
	scheduleUpdate();
}

void ChatLayer::onEnter()
{
	// Only the full screen listens: touchBegan claims every touch it gets, which in a strip would
	// take them from the page around it.
	if (table_)
		listenToTouches(touchOrder::chat + 1);
	Layer::onEnter();
	// The client takes nothing as unread while somebody reads, so each true here needs the false
	// in onExit.
	if (isViewer_)
		ChatAPIManager::getInstance().setPaulingState(true);
}

void ChatLayer::onExit()
{
	if (isViewer_)
		ChatAPIManager::getInstance().setPaulingState(false);
	Layer::onExit();
}

void ChatLayer::update(float seconds)
{
	ChatAPIManager& chat = ChatAPIManager::getInstance();
	chat.drive(seconds);

	// A restart can end with as many messages as before, so the count alone would not show that
	// they are different ones.
	const bool isRestarted = std::exchange(seenRestart_, chat.getRestartCount()) != chat.getRestartCount();
	if (isRestarted) {
		// Message numbers from before the restart could match new ones, and updateMessageList
		// would then reuse the old talks.
		talks_.clear();
		guild_ = GuildData::getCurrent();
	}
	if (const int seen = std::exchange(seenCount_, chat.getMessageCount()); seen != seenCount_ || isRestarted) {
		LOG_DEBUG("更新 %d -> %d", seen, seenCount_);
		if (table_)
			updateMessageList();
		else
			updateMessageParts();
	}

	// Each notice of an outage lowers the local number by one, from -2 to -3 for instance, and
	// that opens the dialog. Strips stay silent.
	if (table_ && std::exchange(seenLocalNumber_, chat.getNextLocalNumber()) != chat.getNextLocalNumber()) {
		LOG_INFO("エラー出す");
		DialogLayer::createOK("メンテナンス中です", "チャットシステムは\n現在メンテナンス中です。\n"
		                                            "しばらくお待ちいただいてから再度お試しになるか\n"
		                                            "お知らせをご確認ください")
		    ->show();
	}
}

// --- messages --------------------------------------------------------------------------------------------------------

Ref<ChatTalkData> ChatLayer::createTalk(const Dictionary* record) const
{
	Ref<ChatTalkData> talk = ChatTalkData::createWithDictionary(record);
	ChatMessageCellLayer::measure(*talk, parts_);
	return talk;
}

Ref<ChatMessageCellLayer> ChatLayer::createCell(int touchPriority)
{
	return ChatMessageCellLayer::create(parts_, touchPriority, {this, &ChatLayer::onTapUser},
	                                    {this, &ChatLayer::onCheerButton});
}

// Null without a guild or a tag; the cell then offers neither profile nor cheer.
Ref<GuildUserData> ChatLayer::getWriter(const ChatTalkData& talk) const
{
	return guild_ && !talk.tagName.empty() ? guild_->searchChatTag(talk.tagName) : nullptr;
}

/// A height of 0 leaves no frame.
void ChatLayer::updateFrameLayer(Node* parent, float y, float height, int z)
{
	if (frame_)
		frame_->removeFromParent();
	if (height <= 0)
		return;
	const Ref<Node> frame = social::createFrameLayer(height);
	frame->setPositionY(y);
	parent->addChild(frame, z);
	frame_ = frame;
}

// --- the full screen -------------------------------------------------------------------------------------------------

void ChatLayer::openFullScreenChat(Node* parent, int z)
{
	if (!ChatAPIManager::checkRequiredParameter())
		return DialogLayer::createOKMiddle("エラー", "チャットトークンがありません")->show();
	if (!parent)
		parent = Stage::get().getRunningScene();
	if (parent->getChildByTag<ChatLayer>(fullScreenTag))
		return;
	const Ref<ChatLayer> chat = create();
	parent->addChild(chat, z, fullScreenTag);
	chat->startShowAnimation();
}

Ref<ChatLayer> ChatLayer::create()
{
	Ref<ChatLayer> chat = make<ChatLayer>();
	chat->initWithFullScreen();
	return chat;
}

void ChatLayer::initWithFullScreen()
{
	static constexpr Point tablePlace{0, 90}, barPlace{610, 100};
	static constexpr float barHeight = 790;

	start();
	isViewer_ = true;
	const Ref<LayoutGroup> group = ui::addLayout(*this, "2_2_chat", 0, social::layoutTag);
	group->setTouchPriority(touchOrder::chat);
	ui::take(group, "Scroll_chat");
	ui::take(group, "img_input");
	ui::setTap(group, "btn_close", {this, &ChatLayer::onClose});
	if (guild_) {
		ui::setLine(group, "txt_title", guild_->name());
		UIWidgetUtil::setLabelLinkButton(group, "txt_title", {this, &ChatLayer::onTitle}, 0);
	}
	UIWidgetUtil::setVisible(group, "txt_no_guild", !guild_);

	table_ = TableView::create(this, {width, tableHeight});
	table_->setPosition(tablePlace);
	table_->setTouchPriority(touchOrder::chat);
	addChild(table_);
	const Ref<ScrollBar> bar = ScrollBar::createWithSize(barHeight);
	bar->setPosition(barPlace);
	addChild(bar);
	scrollBar_ = bar;
	addChild(make<ChatInputBox>(touchOrder::chat - 1, true));
	addChild(BackKeyBlock::create());
}

void ChatLayer::startShowAnimation()
{
	static constexpr float below = -960, seconds = 0.2f;
	// The first call sets hasSlidIn_, so a later one does not throw an open chat back below the
	// screen.
	if (std::exchange(hasSlidIn_, true))
		return;
	setPosition(0, below);
	runAction(engine::moveTo(seconds, {0, 0}));
}

void ChatLayer::updateMessageList()
{
	// Talks already measured are kept by message number, so just the new records are measured. The
	// client lists the newest first; the reversal below puts the oldest at index 0, on which the
	// end margins rely.
	std::map<int, Ref<ChatTalkData>> measured;
	for (const Ref<ChatTalkData>& talk : std::exchange(talks_, {}))
		measured.emplace(talk->messageNumber, talk);
	for (const Ref<Dictionary>& record : ChatAPIManager::getInstance().getMessageList()) {
		const auto known = measured.find(intOf(record->get("messageNumber")));
		talks_.push_back(known != measured.end() ? known->second : createTalk(record));
	}
	std::ranges::reverse(talks_);

	LOG_DEBUG("reloadTable");
	table_->reload();
	// The frame is at least as high as the table's view, and its top stays level with the
	// content's: 300 used gives a height of 810 from y = -510, 1200 used gives 1200 from 0.
	// Without talks the height is 0, which removes the frame.
	const float used = table_->getContentHeight(), height = talks_.empty() ? 0 : std::max(used, tableHeight);
	LOG_DEBUG("frameheight %f", double(used));
	updateFrameLayer(table_->getContent(), used - height, height, -1);
}

int ChatLayer::numberOfCellsInTableView(TableView*)
{
	return int(talks_.size());
}

Size ChatLayer::tableCellSizeForIndex(TableView*, int index)
{
	const bool isAtAnEnd = index == 0 || index == int(talks_.size()) - 1;
	return {width, float(talks_[std::size_t(index)]->getCellHeight()) + (isAtAnEnd ? endMargin : 0)};
}

Ref<TableCell> ChatLayer::tableCellAtIndex(TableView* table, int index)
{
	Ref<ChatMessageCellLayer> cell = as<ChatMessageCellLayer>(table->takeSpareCell().get());
	if (!cell)
		cell = createCell(touchOrder::chat - 1);
	const ChatTalkData& talk = *talks_[std::size_t(index)];
	// The message hangs from top. With several talks, each 100 high, index 0 gets a cell of 110
	// and top 110, leaving 10 below it; the last gets 110 and top 100, leaving 10 above.
	const float top = tableCellSizeForIndex(table, index).height - (index == int(talks_.size()) - 1 ? endMargin : 0);
	cell->updateCell(talk, top, getWriter(talk));
	return cell;
}

void ChatLayer::scrollViewDidScroll(TableView* table)
{
	if (scrollBar_)
		scrollBar_->scrollViewDidScroll(table);
}

void ChatLayer::onTitle()
{
	QVAPIHelper::callGuildTop({this, &ChatLayer::onHttpSuccessGuild}, {}, -1);
}

void ChatLayer::onHttpSuccessGuild()
{
	social::openPage(FooterPageID::guildTop);
	// Comes last, since leaving the parent may destroy this layer.
	removeFromParent();
}

// --- the strip -------------------------------------------------------------------------------------------------------

static constexpr float stripFoot = 50;

Ref<ChatLayer> ChatLayer::createGuildParts(float height, bool withEntry, bool withBackground)
{
	Ref<ChatLayer> chat = make<ChatLayer>();
	chat->initWithParts(height, withEntry, withBackground);
	return chat;
}

void ChatLayer::initWithParts(float height, bool withEntry, bool withBackground)
{
	static constexpr float entryHeight = 100;

	start();
	height_ = height;
	// An entry costs 100: a strip of 410 has 310 left for messages. Among strips, only one with a
	// background and no entry counts as reading.
	visibleHeight_ = withEntry ? height - entryHeight : height;
	hasBackground_ = withBackground;
	isViewer_ = withBackground && !withEntry;
	const std::string picture = downloadWritablePath() + "/systemscenes/2_2_chat/22_img_chat_bg.png";
	if (const Ref<Sprite> ground = withBackground ? Sprite::create(picture) : nullptr) {
		ground->setAnchorPoint(0, 0);
		ground->setPosition(0, stripFoot);
		addChild(ground, -2);
	}
	if (withEntry)
		addChild(make<ChatInputBox>(touchOrder::onPage, true), 1);
}

void ChatLayer::updateMessageParts()
{
	static constexpr float frameFoot = 52, frameHeight = 960;

	for (const Ref<ChatMessageCellLayer>& cell : std::exchange(cells_, {}))
		cell->removeFromParent();
	float used = 0;
	for (const Ref<Dictionary>& record : ChatAPIManager::getInstance().getMessageList()) {
		const Ref<ChatTalkData> talk = createTalk(record);
		const auto height = float(talk->getCellHeight());
		used += height;
		// The newest message is shown whatever its height; the others must fit. In a strip of 410
		// with an entry, messages of 120 and 150 stand at y = 340 and 190; a third of 60 would
		// bring used to 330, past the 310, and ends the loop.
		if (used >= visibleHeight_ && !cells_.empty())
			break;
		const Ref<ChatMessageCellLayer> cell = createCell(touchOrder::onPage);
		cell->updateCell(*talk, height, getWriter(*talk));
		cell->setPosition(0, height_ - used + stripFoot);
		addChild(cell);
		cells_.push_back(cell);
	}
	if (hasBackground_)
		updateFrameLayer(this, frameFoot, cells_.empty() ? 0 : frameHeight, 0);
}

// --- cheers and profiles ---------------------------------------------------------------------------------------------

Ref<DialogLayer> ChatLayer::createCheerSuccessDialog(const std::string& name, Callback<DialogLayer*> onOK)
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->getHeader()->updateBattlePoints(); // of which the dialog tells
	const QVDataPool& pool = dataPool();
	return DialogLayer::createOK(
	    "応援！",
	    format("応援を受けた%sさんの戦Pが%dpt回復しました！\n\nあなたの戦Pも%dpt回復しました！", name.c_str(),
	           pool.getInt("pc.target_bp"), pool.getInt("pc.self_bp")),
	    onOK);
}

void ChatLayer::onCheerButton(GuildUserData* writer)
{
	// The success callback gets no arguments, so the name waits here for the dialog and the post.
	cheeredName_ = writer->playerName();
	QVAPIHelper::callSupport(writer->playerID(), {this, &ChatLayer::onHttpSuccessCheer}, {}, 0);
}

void ChatLayer::onHttpSuccessCheer()
{
	// The beginner's check hangs on this dialog's OK, so the two dialogs come one after the other.
	createCheerSuccessDialog(cheeredName_, {this, &ChatLayer::checkDialogBeginnerCheer})->show();
	ChatAPIManager::getInstance().onCheerSuccess(cheeredName_);
}

void ChatLayer::checkDialogBeginnerCheer()
{
	ChatInputBox::showBeginnerCheer();
}

void ChatLayer::onTapUser(GuildUserData* writer)
{
	QVAPIHelper::callfriendProfile(writer->playerID(), {this, &ChatLayer::onHttpSuccessProfile}, {}, 0);
}

void ChatLayer::onHttpSuccessProfile()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::other, {this, &ChatLayer::onProfileEvent});
}

void ChatLayer::onProfileEvent(Node*, UserDetailLayerEvent event)
{
	// A strip belongs to its page and stays; only the full screen makes way.
	if (table_ && event == UserDetailLayerEvent::ledElsewhere)
		removeFromParent();
}
