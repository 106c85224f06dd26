// The player joins his first guild, or founds one.
#pragma once

#include "Classes/WithFooterScene/Guild/GuildListLayer.h"
#include "Classes/WithFooterScene/Guild/GuildTopLayer.h"

/// Only the guilds' cards can be pressed.
class TutorialGuildListLayer : public GuildListLayer {
public:
	TutorialGuildListLayer() : GuildListLayer(tutorialChoice) {}
	void onEnterTransitionDidFinish() override;
};

/// A guild from that list, with the button to join or to found it; or the one that the player has founded.
class TutorialGuildTopLayer : public GuildTopLayer {
public:
	TutorialGuildTopLayer() : GuildTopLayer(GuildTopMode::tutorialOther) {}
	void onEnterTransitionDidFinish() override;

protected:
	void onOK(Node* dialog) override;

private:
	bool isOwnPage() const;
	void setWayBack(bool isOpen);
	void playTutorialMessage();
	void onEndCallback();
	void onChatCreated();

	bool hasJoined_ = false;
};
