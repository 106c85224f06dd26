// The base of the guild's and the comrades' pages: one layout, a panel of the header, often one list.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

class FooterSceneHeader;
namespace engine {
class TableOwner;
class TableView;
} // namespace engine

class SocialPage : public FooterSceneMainLayerBase {
public:
	/// Null before the page has entered.
	LayoutGroup* getLayoutGroup() const { return group_; }
	void onExit() override;

protected:
	/// Named as for getLayoutFile.
	void addLayout(std::string_view layout);
	/// A table, filled from the top, takes the place of that widget.
	Ref<TableView> addTable(TableOwner* owner, std::string_view mark);

	FooterSceneHeader& getHeader() const;
	/// What the header's back button does unless a page has taken it over.
	void goBack();

	/// For requests that fetch what another page shows: their tag is that page.
	Callback<> thenOpenPage() { return {this, &SocialPage::openRequestedPage}; }
	/// For buttons whose tag is a page.
	void onPageButton(Widget* button) { setFooterPage(button->getTag()); }

	Ref<LayoutGroup> group_;

private:
	void openRequestedPage();
};
