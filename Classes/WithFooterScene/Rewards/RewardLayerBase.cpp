/*
 * Builds the frame shared by two pages of presents: a layout with the own tab selected and the
 * other tab leading away, a table, and rows filled from a present. initLayout has to run first,
 * because initTable takes its place from group_ and createRow builds on rowSample_. The deriving
 * page supplies the cells and calls createRow for them.
 */
#include "Classes/WithFooterScene/Rewards/RewardLayerBase.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/Widgets.h"
#include "model/PresentData.h"

#include <optional>
#include <utility>

static std::optional<Goods> getGoods(const PresentContentData& present)
{
	// A card is known by its card number, other kinds by "present_id". 0 in the one that applies
	// means there is no picture to show.
	const int id = present.type() == Goods::cardType ? present.cardID() : present.getInt("present_id");
	if (id == 0)
		return {};
	return Goods(present.type(), id, present.presentNum());
}

Dictionary* RewardLayerBase::convListPartsElementData(Dictionary* record)
{
	// The caller's own record is changed, not a copy; without goods it stays as it was.
	if (const std::optional<Goods> goods = getGoods(*PresentData::create(record).get()))
		record->set("gra_id", goods->getPictureID());
	return record;
}

void RewardLayerBase::initLayout(std::string_view ownTab, std::string_view otherTab, int otherPageID)
{
	group_ = ui::addLayout(*this, "11_2_1_reward_receive");
	group_->setTouchPriority(touchOrder::onPage);
	rowSample_ = ui::load("11_2_1_reward_receive/reward_pnl2");
	UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(group_, ownTab));
	UIWidgetUtil::setButtonSelector(group_, otherTab, {this, &RewardLayerBase::onOtherTab}, otherPageID);
}

void RewardLayerBase::initTable()
{
	static constexpr int tableTag = 123;
	static constexpr float footerHeight = 98;

	const Ref<Widget> place = ui::take(group_, "scroll_reward_list");
	if (!place)
		return;
	// The bottom 98 are left to the footer: a place 800 high gives a table 702 high that starts at
	// 98.
	const Ref<TableView> table =
	    TableView::create(this, {place->getSize().width, place->getSize().height - footerHeight});
	table->setPosition(place->getPositionX(), footerHeight);
	table->setTopDown(true);
	table->setTouchPriority(touchOrder::onPage);
	group_->addChild(table, 0, tableTag);
	table_ = table;
}

ui::Cell RewardLayerBase::createRow(TableView& table, const PresentContentData& present, std::int64_t time) const
{
	static constexpr Point place{320, 158};

	const ui::Cell made = ui::takeCell(table, *rowSample_, place);
	const std::optional<Goods> goods = getGoods(present);
	if (goods)
		goods->showPicture(made.row, "img_item");
	// A row may come back from another present, so the picture is hidden again when this one has
	// none.
	UIWidgetUtil::setVisible(made.row, "img_item", goods.has_value());
	UIWidgetUtil::setLabel(made.row, "txt_reward1", present.presentText());
	UIWidgetUtil::setLabelEpochToYmd(made.row, "txt_reward2", time, epochDateTime);

	// The reason, in red when it is why the present can't be taken. Both labels keep their boxes and wrap in them.
	const bool isHeldBack = present.messageCode() != 0;
	// One label is shown and the other emptied, so a reused row keeps no old reason. Code 0 puts
	// the text in "txt_reward3", another code in "txt_reward4".
	for (const auto& [name, isShown] : {std::pair("txt_reward3", !isHeldBack), std::pair("txt_reward4", isHeldBack)})
		if (auto* const label = made.row->getByName<TextWidget>(name)) {
			label->setVisible(isShown);
			label->setText(isShown ? present.causeText() : "");
		}
	return made;
}
