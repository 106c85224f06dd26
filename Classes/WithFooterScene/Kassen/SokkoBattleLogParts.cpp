/*
 * Makes one row of the war's log: create reads the record and picks the panel, setParam connects
 * the buttons, and setView fills in the texts. Taps on the details and what postPlayer sends leave
 * as notices with a small dictionary, so the row needs no pointer to the page that shows it.
 */
#include "Classes/WithFooterScene/Kassen/SokkoBattleLogParts.h"

#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/MyUserData.h"

using Self = SokkoBattleLogParts;

Ref<Self> Self::create(const Array* entry, int index, int status)
{
	// The record is read by the constructor, because the choice of panel depends on needsTallRow.
	const Ref<Self> row(new Self(entry, index));
	const bool isTall = row->entry_.needsTallRow;
	// The height belongs to the panel loaded next: 240 for "log_pnl1", 200 for "log_pnl2".
	row->setSize(0, isTall ? 240 : 200);
	row->setParam(ui::loadPanel(isTall ? "8_1_1_sokko_before/log_pnl1" : "8_1_1_sokko_before/log_pnl2", "img_log_pnl1"),
	              status);
	return row;
}

void Self::setParam(Widget* panel, int status)
{
	addChild(panel);
	UIWidgetUtil::setButtonSelector(panel, "btn_detail", {this, &Self::detail_button_push});
	UIWidgetUtil::setButtonSelector(panel, "btn_cheer", {this, &Self::onCheer});
	// Cheering is possible only while the league is in progress, and not for the player's own
	// attack.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(panel, "btn_cheer"),
	                     status == leagueInProgress && entry_.playerID != MyUserData::getMyData()->playerID());
	setView(panel);
}

void Self::setView(Widget* panel)
{
	// The row has room for two lines; further ones are left out here.
	static constexpr std::size_t mostLines = 2;
	entry_.show(panel, KiraIcon::forThumbnails);
	UIWidgetUtil::setLabelLinkButton(panel, "txt_log11", {this, &Self::onPlayer}, 0);
	UIWidgetUtil::setLabelLinkButton(panel, "txt_log15", {this, &Self::onRival}, 0);
	UIWidgetUtil::setLabelWithComma(panel, "txt_gp1", entry_.points, true);
	UIWidgetUtil::setLabel(panel, "txt_bp1", entry_.usedBp);
	UIWidgetUtil::setVisible(panel, "img_icon_taisho", entry_.isCommander);
	for (std::size_t i = 0; i < mostLines; ++i) {
		const std::string icon = format("img_icon_skill%d", int(i) + 1), label = format("txt_log%d", int(i) + 13);
		const bool isThere = i < entry_.lines.size();
		// Icon and label are switched on or off together, so an attack with one line shows nothing
		// of the second.
		UIWidgetUtil::setVisible(panel, icon, isThere);
		UIWidgetUtil::setVisible(panel, label, isThere);
		if (isThere)
			GuildWarLogEntry::showLine(panel, icon, label, entry_.lines[i]);
	}
}

void Self::postPlayer(const char* notice, const std::string& id, const std::string& name)
{
	// ID and name travel together under fixed keys, which a receiver of the notice has to use.
	const Ref<Dictionary> player = Dictionary::create();
	player->set("player_id", id);
	player->set("player_name", name);
	notices::post(notice, player);
}

void Self::detail_button_push()
{
	LOG_INFO("SokkoBattleLogParts::detail_button_push idx:%d", index_);
	const Ref<Dictionary> which = Dictionary::create();
	// The notice carries only the index that create was given, not the record, so it must match
	// the numbering the receiver uses.
	which->set("idx", index_);
	notices::post(detailNotice, which);
}
