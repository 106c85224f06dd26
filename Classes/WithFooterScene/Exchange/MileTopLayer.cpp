/*
 * Fills the page of the miles from the data pool: ranks, balance, gauge, latest log lines and
 * pictures. The small getters read the pool anew on each call, and the show methods write into
 * group_, which has to be laid out first. The two buttons lead on to the whole log and to the
 * exchange. The log panels are made and filled by static methods that the log page shares.
 */
#include "Classes/WithFooterScene/Exchange/MileTopLayer.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/storage/Files.h"
#include "engine/ui/Widgets.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <algorithm>

/// Null for rank 0.
static const Object* getOfRank(int rank, const char* key)
{
	// Rank 3 and the key "name" read "mile_rank_info.rank_info.3.name". The callers pass the
	// result straight on to textOf or intOf, null included.
	return rank == 0 ? nullptr : dataPool().get(format("mile_rank_info.rank_info.%d.%s", rank, key));
}

int MileTopLayer::getCurrentRank()
{
	return dataPool().getInt("pc.mile_rank");
}

std::string MileTopLayer::getCurrentRankText()
{
	return textOf(getOfRank(getCurrentRank(), "name"));
}

std::string MileTopLayer::getForecastRankText()
{
	return textOf(getOfRank(dataPool().getInt("mile_rank_info.forecast_rank"), "name"));
}

std::string MileTopLayer::getNextRankText()
{
	return textOf(getOfRank(dataPool().getInt("mile_rank_info.next_forecast_rank"), "name"));
}

int MileTopLayer::getCurrentPeriodPoint()
{
	// This is the threshold of the forecast rank, not the miles collected; getNowMile has those.
	// showGauge uses it as the gauge's zero point.
	return intOf(getOfRank(dataPool().getInt("mile_rank_info.forecast_rank"), "point"));
}

int MileTopLayer::getNowMile()
{
	return dataPool().getInt("pc.now_mile");
}

int MileTopLayer::getTotalMile()
{
	return dataPool().getInt("total_mile");
}

void MileTopLayer::onEnterTransitionDidFinish()
{
	static constexpr int groupTag = 1234;

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const bool isAtLimit = dataPool().getInt("mile_rank_info.is_rank_limit") == 1;
	// At the highest rank the second layout is used, and showGauge then fills the bar and writes
	// no text about a next rank.
	group_ = ui::addLayout(*this, format("11_16_1_mile_top/11_16_1_mile_top_%d", isAtLimit ? 2 : 1), 0, groupTag);
	UIWidgetUtil::setLabel(group_, "txt_rank1", getCurrentRankText());
	UIWidgetUtil::setLabel(group_, "txt_rank2", getForecastRankText());
	UIWidgetUtil::setLabelWithComma(group_, "txt_mile1", getTotalMile(), true);
	showBonusText();
	showGauge(isAtLimit);
	showLog();
	showPictures();
	UIWidgetUtil::setButtonSelector(group_, "btn_more", {this, &MileTopLayer::onMoreLog});
	UIWidgetUtil::setButtonSelector(group_, "btn_mile_exchange", {this, &MileTopLayer::onItemList});
	showHeader(HeaderPanel::miles, FooterPageID::menu);
}

void MileTopLayer::showBonusText()
{
	static constexpr float drawnHeight = 59;

	UIWidgetUtil::setLabel(group_, "txt_info1",
	                       comController::replaceKaiGyouString(dataPool().getString("mile_bonus_text").value_or("")));
	// The height has to be read after the text is set. What stands below moves by the difference
	// from the drawn 59: a label 89 high gives -30 and pushes it down, a shorter one pulls it up.
	if (const auto* const label = group_->getByName<TextWidget>("txt_info1"))
		for (const char* const below : {"img_mile_pnl", "img_medama", "img_help", "img_log"})
			ui::moveBy(group_, below, {0, drawnHeight - label->getSize().height});
}

void MileTopLayer::showGauge(bool isAtLimit)
{
	const int now = getNowMile(), next = dataPool().getInt("mile_rank_info.next_forecast_rank_point");
	const int base = getCurrentPeriodPoint();
	Widget* const cursor = group_->getByName("img_cursor");
	const Widget* const end = group_->getByName("img_cursor_100");
	// next > base keeps the division below from a zero or negative span. At the limit nothing is
	// divided, so the thresholds don't matter there.
	if (cursor && end && (isAtLimit || next > base)) {
		const double width = end->getPositionX() - cursor->getPositionX();
		// With a base of 1000, a next threshold of 2000 and 1250 collected, the ratio is 0.25.
		// Clamping holds the cursor between its two marks when the miles lie outside the span.
		const double ratio = isAtLimit ? 1 : std::clamp((double(now) - base) / (double(next) - base), 0., 1.);
		LOG_DEBUG("nowm %d,rankupm %d,r %f,maxw %f,xadd %f", now, next, ratio, width, width * ratio);
		// Moves on from where the layout put the cursor, a quarter of 400 being 100. A second call
		// on the same layout would start from the moved cursor, so this runs once per layout.
		cursor->setPositionX(cursor->getPositionX() + float(width * ratio));
		UIWidgetUtil::setBar(group_, "bar_mile", float(ratio));
	}
	// The difference is taken in 64 bits so that it can't overflow, and never falls below 0: 2000
	// less 1250 leaves 750.
	if (!isAtLimit)
		UIWidgetUtil::setLabel(group_, "txt_balloon1",
		                       "あと残り" +
		                           comController::addComma(std::max<std::int64_t>(std::int64_t(next) - now, 0)) +
		                           "Pで" + getNextRankText() + "に昇格");
}

void MileTopLayer::showLog()
{
	static constexpr int mostLines = 5;
	static constexpr float lineHeight = 90;

	// The first dummy gives the place of the first line; the others are only taken out.
	Point place = ui::takePlace(group_, "img_log_dummy1");
	for (int i = 2; i <= mostLines; ++i)
		ui::take(group_, format("img_log_dummy%d", i));
	Widget* const log = group_->getByName("img_log");
	const Array* const lines = dataPool().getArray("mile_log_list");
	// At most five indices are tried. A line that setLogPanel refuses is dropped without moving
	// place, so it leaves no gap, but it isn't made up for by a sixth.
	for (int i = 0; log && i < mostLines; ++i)
		if (const Ref<Widget> panel = createLogPanel();
		    setLogPanel(panel, comController::getArrayParamDict(lines, i))) {
			panel->setPosition(place);
			log->addChild(panel);
			place.y -= lineHeight;
		}
}

void MileTopLayer::showPictures()
{
	// An empty name leaves the layout's own picture. The two files are found differently: the
	// banner through FileResource, the other below the download folder.
	if (const std::string file = dataPool().getString("mile_info.top_banner_file").value_or(""); !file.empty()) {
		LOG_DEBUG("バナー %s", file.c_str());
		UIWidgetUtil::setImage(group_, "img_banner_dummy", FileResource::getRotateBanner(file));
	}
	if (const std::string file = dataPool().getString("mile_info.sp_image_file").value_or(""); !file.empty()) {
		LOG_DEBUG("目玉 %s", file.c_str());
		UIWidgetUtil::setImage(group_, "img_medama", files::join(downloadWritablePath(), file).value_or(""));
	}
}

Ref<Widget> MileTopLayer::createLogPanel()
{
	const Ref<Widget> panel = ui::load("11_16_1_mile_top/mile_log_pnl");
	panel->setTouchable(false);
	return panel;
}

bool MileTopLayer::setLogPanel(const Widget* panel, const Dictionary* line)
{
	const auto text = comController::getDictParamString(line, "text"),
	           time = comController::getDictParamString(line, "insert_time");
	if (!text || !time)
		return false;
	UIWidgetUtil::setLabel(panel, "txt_mile_log1", *text);
	UIWidgetUtil::setLabel(panel, "txt_mile_log2", *time);
	return true;
}

void MileTopLayer::onItemList()
{
	// The exchange page reads lists that have to be there already, so the page changes only in the
	// success callback. The empty error callback leaves the player here.
	QVAPIHelper::callExchageMileList(dataPool().getInt("mile_info.ID"), {this, &MileTopLayer::onItemListHttpSuccess},
	                                 {}, 0);
}
