// The two ways in which screens get a layout that takes touches: whole, and as a row of a table.
#pragma once

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"

/// A group with the layout, named as getLayoutFile takes it; an empty group when the file is missing.
inline Ref<LayoutGroup> loadLayoutGroup(std::string_view layout)
{
	Ref<LayoutGroup> group = LayoutGroup::create();
	if (const Ref<Widget> root = UIWidgetUtil::widgetFromJsonFile(getLayoutFile(layout)))
		group->addWidget(root);
	return group;
}

struct LayoutCell {
	static constexpr int groupTag = 100;

	Ref<TableCell> cell;
	LayoutGroup* row;
};

/// A spare cell of the table, or a new one with a copy of the row at that place.
inline LayoutCell takeLayoutCell(TableView& table, const Widget& row, Point place, int touchPriority)
{
	Ref<TableCell> cell = table.takeSpareCell();
	if (!cell) {
		const Ref<LayoutGroup> group = LayoutGroup::create();
		group->addWidget(row.clone());
		group->setPosition(place);
		group->setTouchPriority(touchPriority);
		cell = TableCell::create();
		cell->addChild(group, 0, LayoutCell::groupTag);
	}
	return {cell, cell->getChildByTag<LayoutGroup>(LayoutCell::groupTag)};
}
