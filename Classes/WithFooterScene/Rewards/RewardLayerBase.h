// What the present box and its log have in common: one layout with two tabs, and a table of presents.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"

class PresentContentData;

class RewardLayerBase : public FooterSceneMainLayerBase, public TableOwner {
public:
	Size cellSizeForTable(TableView*) override { return {620, 158}; }

protected:
	/// The layout, with the page's own tab selected and the other one leading to `otherPageID`.
	void initLayout(std::string_view ownTab, std::string_view otherTab, int otherPageID);
	/// In the place of "scroll_reward_list".
	void initTable();
	/// Writes the number of its picture into a present's record, and answers the record.
	static Dictionary* convListPartsElementData(Dictionary* record);
	/// A row with the present's picture, its name and a time. What else it shows is the page's.
	ui::Cell createRow(TableView& table, const PresentContentData& present, std::int64_t time) const;

	Ref<LayoutGroup> group_;
	Weak<TableView> table_;

private:
	void onOtherTab(Widget* tab) { setFooterPage(tab->getTag()); }

	Ref<Widget> rowSample_;
};
