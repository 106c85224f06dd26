// The inbox: what players and guilds have written, and on a second tab the notices of the game. Whoever opens it has
// fetched the messages (QVAPIHelper::callGetMessageList).
#pragma once

#include "Classes/WithFooterScene/Etc/MessageTableView.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

class MessageListLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

	void onTabNormal() { showTab(messages); }
	void onTabPersonal() { showTab(notices); }

private:
	enum Tab { messages, notices };
	void showTab(Tab tab);

	Weak<LayoutGroup> group_;
	Weak<MessageTableView> table_;
};
