// The guild's chat, over the whole screen or as a strip of the newest messages within a page.
//
//     ChatLayer::openFullScreenChat();
//     place->addNode(ChatLayer::createGuildParts(410, true, false));
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class ChatMessageCellLayer;
class ChatTalkData;
class DialogLayer;
class GuildData;
class GuildUserData;
class ScrollBar;
enum class UserDetailLayerEvent;
namespace engine {
class Widget;
}

class ChatLayer : public Layer, public TableOwner {
public:
	static constexpr int fullScreenTag = 700;

	/// Slides the chat in over the running scene, or over `parent`, unless it is open there. Without credentials a
	/// dialog says so.
	static void openFullScreenChat() { openFullScreenChat(nullptr, 0); }
	static void openFullScreenChat(Node* parent, int z);
	static Ref<ChatLayer> create();
	/// Once.
	void startShowAnimation();

	/// The strip: 640 wide, its messages hang from 50 above `height`. An entry takes the lowest 100 of the height; a
	/// page may place a ChatInputBox instead.
	static Ref<ChatLayer> createGuildParts(float height, bool withEntry, bool withBackground);

	/// What a cheer for that player has brought both, by the last reply. Not shown yet.
	static Ref<DialogLayer> createCheerSuccessDialog(const std::string& name, Callback<DialogLayer*> onOK = {});

	ChatLayer();
	~ChatLayer() override;
	void onEnter() override;
	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch&) override { return true; }

	int numberOfCellsInTableView(TableView* table) override;
	Size tableCellSizeForIndex(TableView* table, int index) override;
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void scrollViewDidScroll(TableView* table) override;

private:
	void initWithFullScreen();
	void initWithParts(float height, bool withEntry, bool withBackground);
	void start();
	Ref<ChatTalkData> createTalk(const Dictionary* record) const;
	Ref<ChatMessageCellLayer> createCell(int touchPriority);
	Ref<GuildUserData> getWriter(const ChatTalkData& talk) const;
	void updateMessageList();
	void updateMessageParts();
	void updateFrameLayer(Node* parent, float y, float height, int z);

	void onClose() { removeFromParent(); }
	void onTitle();
	void onHttpSuccessGuild();
	void onCheerButton(GuildUserData* writer);
	void onHttpSuccessCheer();
	void checkDialogBeginnerCheer();
	void onTapUser(GuildUserData* writer);
	void onHttpSuccessProfile();
	void onProfileEvent(Node* profile, UserDetailLayerEvent event);

	Ref<GuildData> guild_;
	Ref<Widget> parts_; // the looks of messages
	Weak<Node> frame_;
	std::string cheeredName_;
	bool isViewer_ = false;
	int seenCount_ = 0, seenRestart_ = 0, seenLocalNumber_ = 0; // of the client

	// The full screen.
	Ref<TableView> table_;
	Weak<ScrollBar> scrollBar_;
	std::vector<Ref<ChatTalkData>> talks_; // oldest first
	bool hasSlidIn_ = false;

	// The strip.
	std::vector<Ref<ChatMessageCellLayer>> cells_;
	float height_ = 0, visibleHeight_ = 0;
	bool hasBackground_ = false;
};
