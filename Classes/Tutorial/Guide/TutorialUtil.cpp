/*
 * Collects the buttons of a screen, switches them on or off together, and starts talks over it.
 * lockScreen returns what it has locked, so that the caller can hand the same list to
 * setButtonEnable later.
 */
#include "Classes/Tutorial/Guide/TutorialUtil.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "model/DataController.h"

TutorialUtil::Buttons TutorialUtil::getActiveButton(Node* node)
{
	Buttons buttons;
	if (!node)
		return buttons;
	// Buttons that take no touches already are left out, so unlocking the list later doesn't wake
	// them.
	for (const Ref<Node>& below : node->getAllBelow())
		if (auto* const widget = as<Widget>(below); widget && widget->isTouchable())
			if (is<Button>(widget) || is<CheckBox>(widget))
				buttons.emplace_back(widget);
	return buttons;
}

void TutorialUtil::setButtonEnable(const Buttons& buttons, bool enable)
{
	for (Widget* const button : buttons) {
		if (!button)
			continue;
		button->setBright(enable);
		button->setTouchable(enable);
	}
}

Ref<Array> TutorialUtil::getMessage(int talk)
{
	return DataController::getTutorialAdventureDataArrayFromID(talk);
}

// Climbs from the node itself to the root; reaching the top without a popup means no.
static bool liesInPopup(const Node* node)
{
	while (node && !is<kamostudioBasePopup>(node))
		node = node->getParent();
	return node != nullptr;
}

TutorialUtil::Buttons TutorialUtil::lockScreen(Node* node)
{
	Buttons buttons = getActiveButton(UIWidgetUtil::getTopNode(node));
	// Has to happen before the disabling, or an open popup could no longer be answered.
	std::erase_if(buttons, [](const Weak<Widget>& button) { return liesInPopup(button); });
	setButtonEnable(buttons, false);
	return buttons;
}

void TutorialUtil::talk(Node& parent, int id, Callback<TutorialMessage*> onEnd, int z)
{
	const Ref<TutorialMessage> window = TutorialMessage::createWithID(id);
	window->setEndCallback(onEnd);
	parent.addChild(window, z);
	window->start();
}

Ref<Scene> TutorialUtil::createScene(Ref<Node> layer)
{
	Ref<Scene> scene = Scene::create();
	scene->addChild(std::move(layer));
	return scene;
}
