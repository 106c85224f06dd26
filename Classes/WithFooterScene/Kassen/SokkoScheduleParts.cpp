/*
 * Turns a schedule entry into a row: create() loads the layout, setParam() fills it and copies the
 * two ids, and a tap later posts a notice that carries one of them. The copies are needed because
 * the entry is only lent for the call.
 */
#include "Classes/WithFooterScene/Kassen/SokkoScheduleParts.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"

Ref<SokkoScheduleParts> SokkoScheduleParts::create(const ScheduleEntry& entry, bool isToCome)
{
	const Ref<SokkoScheduleParts> row = make<SokkoScheduleParts>();
	row->setParam(ui::loadPanel("8_1_1_sokko_before/match_pnl1", "img_match_pnl1"), entry, isToCome);
	return row;
}

void SokkoScheduleParts::setParam(Widget* panel, const ScheduleEntry& entry, bool isToCome)
{
	addChild(panel);
	entry.show(panel);
	UIWidgetUtil::setLabel(panel, "txt_time",
	                       UIWidgetUtil::convEpochToYmd(entry.begin, epochTime) + "〜" +
	                           UIWidgetUtil::convEpochToYmd(entry.end, epochTime));
	guildID_ = entry.rivalID;
	battleID_ = entry.battleID;
	// Without a rival id there is no guild to open, so the button is hidden and neither it nor the
	// name gets a tap.
	UIWidgetUtil::setVisible(panel, "btn_guild", !guildID_.empty());
	if (!guildID_.empty()) {
		UIWidgetUtil::setButtonSelector(panel, "btn_guild", {this, &SokkoScheduleParts::detail_button_push});
		UIWidgetUtil::setLabelLinkButton(panel, "txt_name", {this, &SokkoScheduleParts::detail_button_push}, 0);
	}

	// Negative own points mean no result to show: a past battle at 0 shows its points, one at -1
	// shows neither points nor the versus icon.
	const bool hasPoints = !isToCome && entry.ownPoints >= 0;
	UIWidgetUtil::setVisible(panel, "img_icon_vs", isToCome);
	for (const char* label : {"txt_pts1", "txt_pts2", "txt_vs"})
		UIWidgetUtil::setVisible(panel, label, hasPoints);
	if (hasPoints)
		entry.showPoints(panel, entry.ownPoints > entry.rivalPoints); // here a tie is a loss
}

void SokkoScheduleParts::post(const char* notice, const char* key, const std::string& id)
{
	const Ref<Dictionary> which = Dictionary::create();
	which->set(key, id);
	notices::post(notice, which);
}
