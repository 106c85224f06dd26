// For tests of single pages: the hub, with the real pages that a test names, and stand-ins for those they lead to.
#pragma once

#include "HubTest.h"
#include "engine/scene/Label.h"
#include "util/AppUtil.h"

/// Puts a page in the place of another one, or of none, as long as it lives.
class PageStandIn {
public:
	template <class Page>
	static PageStandIn of(int pageID)
	{
		return PageStandIn(pageID,
		                   [](WithFooterScene&, Dictionary*) -> Ref<FooterSceneMainLayerBase> { return new Page; });
	}
	PageStandIn(int pageID, PageFactory::Make make) : pageID_(pageID), before_(PageFactory::replace(pageID, make)) {}
	PageStandIn(const PageStandIn&) = delete;
	~PageStandIn() { PageFactory::replace(pageID_, before_); }

private:
	int pageID_;
	PageFactory::Make before_;
};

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
