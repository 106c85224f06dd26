/*
 * Lists a guild's battles from the data pool, one row for each, and sends the player's choice
 * about the vanguard to the server. setSchedule fills the page on entry and is also the callback
 * of that request, so it has to clear what it built before and start anew. entries_ and rows_ grow
 * in the same order; each row's index goes to its buttons and its link, whose handlers look the
 * battle up in entries_ by it. A list without battles gets a single label instead.
 */
#include "Classes/WithFooterScene/Kassen/KassenScheduleLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Clock.h"
#include "engine/scene/Label.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

using Self = KassenScheduleLayer;

void Self::onEnterTransitionDidFinish()
{
	KassenPage::onEnterTransitionDidFinish();
	loadLayout("8_6_5_sokko_schedule");
	setSchedule();

	const int before = getWithFooterSceneBeforePageID();
	const char* const otherPanel = dataPool().isTenka() ? HeaderPanel::tenkaSchedule : HeaderPanel::guildWarSchedule;
	// The panel depends on where the player came from: after another guild's top page isTenka()
	// alone decides, otherwise getWarPanel() does.
	setHeader(before == FooterPageID::otherGuildTop ? otherPanel : getWarPanel(),
	          before == FooterPageID::guildTop || before == FooterPageID::otherGuildTop ? before
	                                                                                    : FooterPageID::guildWarTop,
	          {this, &Self::onPushButtonBack});
}

void Self::setSchedule()
{
	static constexpr float rowStep = 144, roomForEach = 4;
	// rows_ is emptied by the exchange before the first new row is made. Its size serves below as
	// index and as position, so both start at 0 again.
	for (const Ref<Node>& row : std::exchange(rows_, {}))
		row->removeFromParent();
	entries_.clear();
	// If the pool has no such array, entries_ stays empty and the label is shown.
	if (const Array* const schedule = dataPool().getArray(isOtherGuild() ? "other_guild.schedule" : "guild.schedule"))
		for (const auto entry : *schedule)
			entries_.emplace_back(as<Array>(entry));

	Widget* const list = find("img_pnl");
	const Point first = ui::hideMark(find("img_pnl_dummy1"));
	for (const ScheduleEntry& entry : entries_) {
		const Ref<Widget> row = createRow(entry, int(rows_.size()));
		// Row n hangs 144 * n below the mark: the first on it, the third 288 lower.
		ui::add(list, row, first - Point{0, rowStep * float(rows_.size())});
		rows_.emplace_back(row);
	}
	// Each entry counts 148 towards the height, so three give 444; a mark that lies below the
	// list's origin has a negative y, and subtracting it adds that distance.
	if (entries_.empty())
		showNoSchedule();
	else
		ui::setScrollHeight(find("scroll_8_6_5"), list, (rowStep + roomForEach) * float(entries_.size()) - first.y);
}

Ref<Widget> Self::createRow(const ScheduleEntry& entry, int index)
{
	const Ref<Widget> row =
	    ui::loadPanel(entry.isFinished ? "8_6_5_sokko_schedule/schedule_pnl2" : "8_6_5_sokko_schedule/schedule_pnl1",
	                  "pnl_schedule1");
	const clock::Date day = clock::toDate(entry.begin);
	entry.show(row);
	UIWidgetUtil::setLabel(row, "txt_date", format("%d月%d日", day.month, day.day));
	UIWidgetUtil::setLabel(row, "txt_time",
	                       UIWidgetUtil::convEpochToYmd(entry.begin, epochTime) + " 〜 " +
	                           UIWidgetUtil::convEpochToYmd(entry.end, epochTime));
	// Without an ID the name stays plain text, as pushLinkGuildName would have no guild to open.
	if (!entry.rivalID.empty())
		UIWidgetUtil::setLabelLinkButton(row, "txt_name", {this, &Self::pushLinkGuildName}, index);

	if (entry.isFinished) {
		// The entry is const, so a copy takes the corrected score. Unknown own points (-1) become
		// 0, which shows "0P" and, by isWarWon, a defeat.
		ScheduleEntry known = entry;
		known.ownPoints = std::max<std::int64_t>(entry.ownPoints, 0);
		known.showPoints(row, isWarWon(known.ownPoints, known.rivalPoints));
	} else if (isOtherGuild()) {
		// Nobody can answer for another guild, so its coming battles lose the buttons and the
		// vanguard's text.
		for (const char* part : {"btn_yes", "btn_no", "txt_vanguard"})
			UIWidgetUtil::setVisible(row, part, false);
	} else {
		UIWidgetUtil::setButtonSelector(row, "btn_yes", {this, &Self::button_push_JoinVanguard}, index);
		UIWidgetUtil::setButtonSelector(row, "btn_no", {this, &Self::button_push_NoJoinVanguard}, index);
		// This asks whether there is an answer, not what it is: an answer of false marks "btn_no",
		// while a missing one marks neither button.
		if (entry.isVanguard)
			UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(row, *entry.isVanguard ? "btn_yes" : "btn_no"));
	}
	return row;
}

void Self::showNoSchedule()
{
	const Ref<Label> label =
	    Label::create("現在、颯鼓戦に参戦していません\n\nギルドにレベル13以上のプレイヤーがいる状態で\n"
	                  "次回颯鼓戦開戦日までお待ち下さい。\n\n次回の颯鼓戦開戦日はマイページの\n"
	                  "「颯鼓戦」ボタン下をご確認ください。",
	                  "微软雅黑", 24);
	label->setPosition(320, 680);
	addChild(label, 2);
	// The label hangs on the page and not in the list; as one of rows_ it is still removed by the
	// next setSchedule.
	rows_.emplace_back(label);
}

void Self::chooseVanguard(int index, bool joins)
{
	static constexpr int rear = 1, front = 2;
	// The server is told the battle's stage, not its place in the list. The index must belong to
	// the present entries_.
	const int stage = entries_[std::size_t(index)].stage;
	ui::playTap();
	LOG_INFO(joins ? "button_push_JoinVanguard : battle_idx=%d" : "button_push_NoJoinVanguard : battle_id=%d", stage);
	// Nothing in the row changes here. The new choice appears when setSchedule runs as the
	// callback and reads the pool again.
	QVAPIHelper::callUnionSchedule(stage, joins ? front : rear, {this, &Self::setSchedule}, {}, -1);
}

void Self::onPushButtonBack()
{
	// Only these three pages are returned to directly; from anywhere else backToTop() decides.
	const int before = getWithFooterSceneBeforePageID();
	if (before == FooterPageID::guildTop || before == FooterPageID::otherGuildTop ||
	    before == FooterPageID::guildWarRules)
		setFooterPage(before);
	else
		backToTop();
}
