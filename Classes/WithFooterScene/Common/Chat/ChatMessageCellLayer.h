// One message of the chat: face, name, balloon and time, in one of five looks.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class ChatTalkData;
class GuildUserData;

class ChatMessageCellLayer : public TableCell {
public:
	using Tap = Callback<GuildUserData*>;

	/// `parts` is the layout with the five looks. The callbacks get the writer.
	static Ref<ChatMessageCellLayer> create(Widget* parts, int touchPriority, Tap onUser, Tap onCheer);
	ChatMessageCellLayer();
	~ChatMessageCellLayer() override;
	bool init(Widget* parts, int touchPriority, Tap onUser, Tap onCheer);

	/// Wraps the message's text as these cells show it.
	static void measure(ChatTalkData& talk, const Widget* parts);
	/// The message hangs from `top`. The writer is null when he is no member, or no longer one.
	void updateCell(const ChatTalkData& talk, float top, GuildUserData* writer);

private:
	Widget* getCellWidget(const ChatTalkData& talk);
	void onTapUser();
	void onYell();

	Ref<Widget> parts_;
	Ref<LayoutGroup> group_;
	Ref<GuildUserData> writer_;
	Tap onUser_, onCheer_;
};
