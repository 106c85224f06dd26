// How the tutorial locks a screen while it explains it.
//
//     TutorialUtil::lockScreen(this);
//     TutorialUtil::talk(*getWithFooterScene(), 680, {this, &Page::onTalkEnd});
#pragma once

#include "Classes/Tutorial/Guide/TutorialMessage.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Widgets.h"

class TutorialUtil {
public:
	/// Those that have gone meanwhile are skipped.
	using Buttons = std::vector<Weak<Widget>>;

	/// All buttons and check boxes below the node that take touches.
	static Buttons getActiveButton(Node* node);
	static void setButtonEnable(const Buttons& buttons, bool enable);
	/// Both at once, for the whole scene in which the node lies. An open popup stays usable: it waits for an answer,
	/// and lets no touch through to what lies behind it.
	static Buttons lockScreen(Node* node);

	/// The steps of one of the tutorial's talks.
	static Ref<Array> getMessage(int talk);
	/// Plays it in a new small window.
	static void talk(Node& parent, int id, Callback<TutorialMessage*> onEnd = {}, int z = TutorialMessage::aboveAll);

	static Ref<Scene> createScene(Ref<Node> layer);
};
