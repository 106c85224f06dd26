/*
 * Gathers the buttons and check boxes that take touches now and switches them together; those
 * already locked stay out of the list, so unlocking it later doesn't wake them.
 */
#include "Classes/Tutorial/TutorialUtil.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"

TutorialUtil::Buttons TutorialUtil::getActiveButton(Node* node)
{
	Buttons buttons;
	if (!node)
		return buttons;
	for (const Ref<Node>& below : node->getAllBelow())
		if (auto* const widget = as<Widget>(below); widget && widget->isTouchable())
			if (is<Button>(widget) || is<CheckBox>(widget))
				buttons.emplace_back(widget);
	return buttons;
}

void TutorialUtil::setButtonEnable(const Buttons& buttons, bool enable)
{
	for (const Ref<Widget>& button : buttons) {
		button->setBright(enable);
		button->setTouchable(enable);
	}
}
