/*
 * Lists the records of `raid.raid_history_list` as panels, one below the other, then fits the
 * frame and the scroll area to them.
 */
#include "Classes/WithFooterScene/Castle/CastleHistroyLayer.h"

#include "Classes/WithFooterScene/Castle/CastleHistoryParts.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"

void CastleHistroyLayer::onEnterTransitionDidFinish()
{
	static constexpr float step = 180;
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("10_1_1_castle_siege/10_5_1_siege_log");
	Widget *const list = find("img_log"), *const frame = find("img_frame_log");
	const Point first = ui::hideMark(find("img_pnl_dummy31"));
	float height = 0;
	for (Dictionary* const record : Records::at("raid.raid_history_list")) {
		ui::add(list, CastleHistoryParts::create(record), first - Point{0, height});
		height += step;
	}
	// The frame as loaded has room for one panel, so three records add 540 - 180 = 360. With no
	// records the limit of 0 keeps it from shrinking by 180.
	ui::grow(frame, std::max(height - step, 0.f));
	ui::setScrollHeight(find("scroll_10_5_1"), list, ui::getHeight(frame) - ui::getPlace(frame).y + footerRoom);
	setHeader(HeaderPanel::castleRewards, FooterPageID::castleTop);
}
