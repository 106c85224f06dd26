/*
 * Puts a text button above a table of numbered white plates. The button changes to the page of
 * login bonuses. The table asks this layer for its cells, which carry nothing but their number, so
 * no data has to be loaded first.
 */
#include "Classes/WithFooterScene/Rewards/TotalLoginBonusLayer.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widgets.h"
#include "util/comController.h"

static constexpr float fontSize = 20;

void TotalLoginBonusLayer::onEnterTransitionDidFinish()
{
	static constexpr Point buttonOffset{0, 200};
	static constexpr Rect list{0, 190, 640, 350};

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const Ref<TextWidget> button = TextWidget::create("連続ログインボーナス", {}, fontSize);
	button->setPosition(comController::getUsableScreenCenter() + buttonOffset);
	button->setTouchable(true);
	button->setTap({this, &TotalLoginBonusLayer::onLoginBonusButton});
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(button);
	addChild(group);

	const Ref<TableView> table = TableView::create(this, list.getSize());
	table->setPosition(list.getOrigin());
	table->setTopDown(true);
	table->setBounce(false);
	addChild(table);
	showHeader(HeaderPanel::menu, FooterPageID::menu);
}

Ref<TableCell> TotalLoginBonusLayer::tableCellAtIndex(TableView* table, int index)
{
	// 4 lower than the cell of 110, which leaves a gap between neighbouring plates.
	static constexpr Size plate{640, 106};

	Ref<TableCell> cell = table->takeSpareCell();
	if (!cell)
		cell = TableCell::create();
	// A spare cell still holds the plate and label of its former row; they would pile up
	// otherwise.
	cell->removeAllChildren();
	cell->addChild(ColorLayer::create({255, 255, 255}, 255, plate));
	// Rows count from 0, the labels from 1: index 0 reads "loginbonus 1".
	const Ref<Label> label = Label::create(format("loginbonus %d", index + 1), {}, fontSize);
	label->setFillColor({0, 0, 0});
	label->setPosition(plate.width / 2, plate.height / 2);
	cell->addChild(label);
	return cell;
}
