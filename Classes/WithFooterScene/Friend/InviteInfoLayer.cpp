/*
 * Builds two lists of rewards from server records and stretches the page to fit them. Each list
 * fills its own panel through addRows, which reports the extra height. The page then shifts what
 * lies below by those amounts and enlarges the scroll area by their sum, so the rows have to be in
 * place before anything is moved.
 */
#include "Classes/WithFooterScene/Friend/InviteInfoLayer.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/ui/ScrollView.h"
#include "model/Records.h"

void InviteInfoLayer::onEnterTransitionDidFinish()
{
	InvitePage::onEnterTransitionDidFinish();
	build(Tab::reward);
	UIWidgetUtil::setLabel(
	    group_, "txt_attention2",
	    format("・報酬を受ける為の勧誘人数は、\n招待されたプレイヤーがLV%dに達した時にカウントされます。",
	           getBonusLevel()));

	// With three rows in the first panel and two in the second, first is 264 and more is 264 + 132
	// = 396. The second panel then moves down by 264, the note beneath it by 396, and
	// img_reward_all moves up by the same 396 that the inner height gains.
	const float first = setInviteReward(), more = first + setReceiverReward();
	ui::moveBy(group_, "img_pnl_reward2", {0, -first});
	ui::moveBy(group_, "img_pnl_attention2", {0, -more});
	ui::moveBy(group_, "img_reward_all", {0, more});
	if (auto* const view = group_->getByName<ScrollView>("scroll_reward"))
		view->setInnerSize({view->getInnerSize().width, view->getInnerSize().height + more});
}

float InviteInfoLayer::setInviteReward()
{
	std::vector<Ref<Widget>> rows;
	for (const Dictionary* const record : Records::at("st.invite_bonus_data")) {
		const Goods goods(intOf(record->get("itemType")), intOf(record->get("itemId")), intOf(record->get("num")));
		const Ref<Widget> row = ui::loadPart("11_5_11_invitation_code/reward_pnl1", "img_reward_pnl1");
		UIWidgetUtil::setLabel(row, "txt_reward13", format("%d人目", intOf(record->get("condition"))));
		ui::setLine(row, "txt_reward11", Records::getText(record, "name"));
		UIWidgetUtil::setLabel(row, "txt_reward12", std::to_string(goods.number) + goods.getUnit());
		goods.showPicture(row, "img_item");
		rows.push_back(row);
	}
	return addRows(1, rows);
}

float InviteInfoLayer::setReceiverReward()
{
	std::vector<Ref<Widget>> rows;
	for (const Dictionary* const record : Records::at("st.invite_code_bonus_data")) {
		// The same three facts as in st.invite_bonus_data, but this table spells its keys with
		// underscores and calls the amount item_vol.
		const Goods goods(intOf(record->get("item_type")), intOf(record->get("item_id")),
		                  intOf(record->get("item_vol")));
		const Ref<Widget> row = ui::loadPart("11_5_11_invitation_code/reward_pnl2", "img_reward_pnl2");
		ui::setLine(row, "txt_reward21", goods.getNameAndRarity());
		UIWidgetUtil::setLabel(row, "txt_reward22", std::to_string(goods.number) + goods.getUnit());
		goods.showPicture(row, "img_item");
		rows.push_back(row);
	}
	return addRows(2, rows);
}

float InviteInfoLayer::addRows(int panel, const std::vector<Ref<Widget>>& rows)
{
	static constexpr float rowHeight = 132;

	Point place = ui::takePlace(group_, format("img_reward%d_dummy", panel));
	Widget* const holder = group_->getByName(format("img_pnl_reward%d", panel));
	// An empty list has to leave here: rows.size() is unsigned, so subtracting 1 from 0 below
	// would give a huge height.
	if (!holder || rows.empty())
		return 0;
	for (const Ref<Widget>& row : rows) {
		row->setPosition(place);
		holder->addChild(row);
		// The vertical axis points upwards, so each further row sits 132 lower than the one
		// before.
		place.y -= rowHeight;
	}
	// The panel's own height already includes one row, so one row adds nothing and three add 2 *
	// 132 = 264.
	const float more = float(rows.size() - 1) * rowHeight;
	holder->setSize(holder->getSize().width, holder->getSize().height + more);
	return more;
}
