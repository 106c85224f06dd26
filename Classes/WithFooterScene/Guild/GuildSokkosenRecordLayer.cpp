/*
 * Shows a guild's war results from the log that the data pool already holds: totals by place, the
 * last war, and a table of past battles. Everything is read once when the page has been entered,
 * and battles_ then feeds the table through the TableOwner methods. The list and the row pattern
 * have to be ready before the table is added, because the cells are made from them.
 */
#include "Classes/WithFooterScene/Guild/GuildSokkosenRecordLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Clock.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

// A time of 0 or less, as for a date that is missing, gives an empty text. Only the minutes are
// padded: five past nine reads 9:05.
static std::string getDateText(const Dictionary* record, const char* key)
{
	const std::int64_t time = comController::getDictParamLongLongInt(record, key);
	const clock::Date date = clock::toDate(time);
	return time > 0 ? format("%d/%d/%d %d:%02d", date.year, date.month, date.day, date.hour, date.minute) : "";
}

void GuildSokkosenRecordLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	const Dictionary* const log = dataPool().getDictionary("guild_union_battle_log");
	battles_ = Records::of(comController::getDictParamArray(log, "battle_log"));

	addLayout("5_5_1_sokkosen_record");
	const Array* const totals = comController::getDictParamArray(log, "union_total_result");
	// The array is ordered by place, not indexed by it: elements 0 to 3 go to the labels for 1, 2,
	// 3 and 10, so the fourth lands in txt_total_rank10.
	for (int i = 0; const int place : {1, 2, 3, 10})
		UIWidgetUtil::setLabel(group_, format("txt_total_rank%d", place), comController::getArrayParamInt(totals, i++));
	UIWidgetUtil::setLabel(group_, "txt_time1_0", getDateText(log, "last_battle_date"));
	UIWidgetUtil::setLabel(group_, "txt_last_time_rank", comController::getDictParamInt(log, "last_battle_rank"));
	UIWidgetUtil::setLabelWithComma(group_, "txt_last_time_point",
	                                comController::getDictParamInt(log, "last_battle_union_point"), true);
	// The list is newest first, so its front is the latest battle. The check for an empty list
	// also keeps front() from being called on nothing.
	UIWidgetUtil::setLabel(group_, "txt_time1", battles_.empty() ? "" : getDateText(battles_.front(), "battle_date"));
	UIWidgetUtil::setVisible(group_, "txt_no_battles", battles_.empty());

	// tableCellAtIndex dereferences the pattern, so it is loaded before the table exists.
	rowPattern_ = ui::load("5_5_1_sokkosen_record/5_5_1_sokkosen_record_parts");
	addTable(this, "scroll_battle_record");
	ui::setTap(group_, "btn_ok", {this, &GuildSokkosenRecordLayer::goBack});
	showHeader(HeaderPanel::guild, FooterPageID::guildTop);
}

// Fills a row made from rowPattern_, placed at the middle of the cell. Each label and the icon are
// set on every call, whatever the row showed before.
Ref<TableCell> GuildSokkosenRecordLayer::tableCellAtIndex(TableView* table, int index)
{
	static constexpr std::int64_t usualSeconds = 1800; // of a war whose end isn't told

	const Size size = cellSizeForTable(table);
	const auto [cell, row] = ui::takeCell(*table, *rowPattern_, {size.width / 2, size.height / 2});
	const Dictionary* const battle = battles_[std::size_t(index)];
	const std::int64_t begin = int64Of(battle->get("battle_date")), end = int64Of(battle->get("battle_end"));
	// Without an end, a war that began at 20:00 is shown as lasting until 20:30. Only the day of
	// the beginning is printed, even if the end falls after midnight.
	const clock::Date from = clock::toDate(begin), to = clock::toDate(end > 0 ? end : begin + usualSeconds);
	UIWidgetUtil::setLabel(
	    row, "txt_date",
	    format("%d/%d %02d:%02d〜%02d:%02d", from.month, from.day, from.hour, from.minute, to.hour, to.minute));
	ui::setLine(row, "txt_guild_name", Records::getText(battle, "battle_guild_name"));
	UIWidgetUtil::setLabelWithComma(row, "txt_guild_point", intOf(battle->get("battle_union_point")), true);
	// Only a result of 1 counts as won; any other value gets the icon of a defeat.
	UIWidgetUtil::setImage(row, "img_result",
	                       intOf(battle->get("battle_result")) == 1 ? "5_img_win_icon.png" : "5_img_lose_icon.png",
	                       PictureFrom::frame);
	return cell;
}
