// For tests of single pages: the hub, with the real pages that a test names; those they lead to only note.
#pragma once

#include "HubTest.h"
#include "engine/scene/Label.h"
#include "util/AppUtil.h"

class PageTest : public HubTest {
protected:
	/// What the open dialog says, "title|message", its lines run together; "" without one.
	static std::string getDialog()
	{
		const DialogLayer* const dialog = AppUtil::searchPopup(stage->getRunningScene());
		if (!dialog)
			return {};
		std::string text = as<TextWidget>(dialog->getPopup()->getDialogPartsWidget("txt_title"))->getText() + "|";
		for (const Ref<Node>& node : dialog->getAllBelow())
			if (const auto* const piece = as<Label>(node.get()))
				text += piece->getText();
		return text;
	}
};
