// How the tutorial locks a screen while it explains it.
//
//     locked_ = TutorialUtil::getActiveButton(UIWidgetUtil::getTopNode(this));
//     TutorialUtil::setButtonEnable(locked_, false);
#pragma once

#include "engine/ui/Widgets.h"
#include "util/Game.h"

class TutorialUtil {
public:
	using Buttons = std::vector<Ref<Widget>>;

	/// All buttons and check boxes below the node that take touches.
	static Buttons getActiveButton(Node* node);
	static void setButtonEnable(const Buttons& buttons, bool enable);
};
