// Where the player writes into the guild's chat: a box and a send button, 640 × 100 from the layer's place on; nothing
// while he has no guild. Pages put it under a chat strip that has none of its own.
#pragma once

#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"
#include "util/Game.h"

class ChatInputBox : public Layer, public EditBoxOwner {
public:
	static Ref<ChatInputBox> create() { return make<ChatInputBox>(touchOrder::onPage, false); }
	bool init(int touchPriority, bool withSound);

	/// After a post or a cheer: when the reply says that a beginner's word has refreshed the guild, tells him and them.
	/// False when there is nothing to tell.
	static bool showBeginnerCheer(DialogLayer::Answer onOK = {});

	void editBoxEditingDidBegin(EditBox* box) override;
	void editBoxEditingDidEnd(EditBox* box) override;

private:
	void onSend();
	void checkDialogBeginnerCheer() { showBeginnerCheer(); }

	Ref<EditBox> editBox_;
	std::string text_; // whole; the box may show less
	bool hasSound_ = false;
};
