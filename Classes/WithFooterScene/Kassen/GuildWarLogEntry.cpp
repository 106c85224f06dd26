/*
 * Turns one entry of a guild war's log into plain fields and puts them on a panel. The constructor
 * reads the array by place, with readLines bringing the details into one form. show and showLine
 * then work from the fields alone. A null entry keeps the defaults.
 */
#include "Classes/WithFooterScene/Kassen/GuildWarLogEntry.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Clock.h"
#include "model/CardDataZukan.h"
#include "model/Records.h"
#include "net/ZKNetConnection.h"
#include "util/FileResource.h"

/// An array, or the same as URL-encoded JSON.
static Ref<Array> readLines(Object* lines)
{
	// Only text needs decoding. Empty text counts as no lines and never reaches the parser.
	if (!isExactly<Text>(lines))
		return as<Array>(lines);
	const std::string json = ZKNetConnection::urlDecode(textOf(lines));
	LOG_INFO("urlencode:%s", json.c_str());
	return json.empty() ? nullptr : ZKNetConnection::parseJsonArray(json);
}

GuildWarLogEntry::GuildWarLogEntry(const Array* entry)
{
	if (!entry)
		return;
	playerID = textOf(entry->get(0));
	points = intOf(entry->get(1));
	result = intOf(entry->get(2));
	time = int64Of(entry->get(3));
	playerName = textOf(entry->get(4));
	rivalName = textOf(entry->get(5));
	cardID = intOf(entry->get(6));
	rivalID = textOf(entry->get(8));
	isFullAttack = intOf(entry->get(11)) != 0;
	usedBp = intOf(entry->get(12));
	isCommander = intOf(entry->get(14)) != 0;

	// Details that aren't dictionaries are skipped, so lines can be shorter than the array that
	// was sent.
	if (const Ref<Array> details = readLines(entry->get(10)))
		for (const auto detail : *details)
			if (const auto* const line = as<Dictionary>(detail))
				lines.push_back({Records::getText(line, "text"), Records::getText(line, "type") == "active_id"});
	// Asks the entry and not lines, because lines no longer tells in which form the details came.
	needsTallRow = entry->get<Array>(10) && entry->get<Array>(10)->size() > 1;
}

void GuildWarLogEntry::show(WidgetTree panel, int sparkle) const
{
	const clock::Date date = clock::toDate(time);
	LOG_INFO("rivalname:%s", rivalName.c_str());
	LOG_INFO("log_time:%d", int(time));
	LOG_INFO("card_id:%d", cardID);
	LOG_INFO("fullattack:%d", isFullAttack);
	UIWidgetUtil::setLabel(panel, "txt_log11", playerName);
	UIWidgetUtil::setLabel(panel, "txt_log15", rivalName);
	UIWidgetUtil::setLabel(panel, "txt_log12", format("%02d/%02d", date.month, date.day));
	UIWidgetUtil::setLabelEpochToYmd(panel, "txt_log16", time, epochTime);
	// Without a card or a face number the layout's own picture stays, and no sparkle is added.
	if (const CardDataZukan card(cardID); cardID > 0 && card.getFaceGraID() != 0) {
		UIWidgetUtil::setImage(panel, "img_card_thumb", FileResource::getFace(card.getFaceGraID()));
		KiraIcon::addKiraIcon(card.getKiraCard(), sparkle, panel.getStart(), "img_card_thumb");
	}
	UIWidgetUtil::setVisible(panel, "img_icon_win", result == won);
	UIWidgetUtil::setVisible(panel, "img_icon_retreat", result == retreated);
	// Every code but won and retreated counts as lost, so exactly one of the three icons shows: 0
	// and 3 both lead here.
	UIWidgetUtil::setVisible(panel, "img_icon_lose", result != won && result != retreated);
	UIWidgetUtil::setVisible(panel, "img_icon_full", isFullAttack);
}

void GuildWarLogEntry::showLine(WidgetTree panel, const std::string& icon, const std::string& label,
                                const LogDetailLine& line)
{
	UIWidgetUtil::setLabel(panel, label, line.text);
	// Other lines keep the icon that the layout gives them.
	if (line.isSkill)
		UIWidgetUtil::setImage(panel, icon, "812_icon_ougi.png", PictureFrom::frame);
}
