/*
 * Fills a scrolling page with two lists of rewards, one below the other. `fillList` builds the
 * rows of one list and answers its growth; from both answers the page shifts the second frame down
 * and sets the scroll height. A tap on a row's card button opens that card.
 */
#include "Classes/WithFooterScene/RegionMap/SokkoConquerRewardLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/RegionMap/SokkoConquerRewardParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"

void SokkoConquerRewardLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("5_6_1_3_conquer_reward");
	Widget* const last = find("img_frame_reward2");
	// Measured before the lists are filled, since `fillList` changes the frame's height.
	const float bottom = ui::getPlace(last).y - ui::getHeight(last);
	const float counts = fillList(1, "map.conquer_count_rewards"), areas = fillList(2, "map.conquer_area_rewards");
	// With the bottom at -600 and growths of 200 and 300, this is 1100 plus `footerRoom`.
	const float height = counts + areas - bottom + footerRoom;
	LOG_INFO("innerheight=%f m_default_bottom=%f count=%f area=%f", height, bottom, counts, areas);
	ui::moveBy(last, {0, -counts});
	ui::setScrollHeight(find("scroll_5_6_1_3"), find("img_all"), height);
	setHeader(HeaderPanel::conquestRewards, FooterPageID::conquestMap);
}

void SokkoConquerRewardLayer::onCard(Widget* button)
{
	LOG_INFO("detail_button_push %d", button->getTag());
	showCard(button->getTag());
}

float SokkoConquerRewardLayer::fillList(int list, const char* path)
{
	Widget* const frame = find(format("img_frame_reward%d", list));
	const Point first = ui::hideMark(find(format("img_reward%d_1", list)));
	const float step = first.y - ui::hideMark(find(format("img_reward%d_2", list))).y;
	float height = 0;
	for (const Ref<Dictionary>& entry : Records::at(path)) {
		const Ref<SokkoConquerRewardParts> row = make<SokkoConquerRewardParts>();
		row->setParam(entry, {this, &SokkoConquerRewardLayer::onCard});
		ui::add(frame, row, first - Point{0, height});
		height += step;
	}
	ui::grow(frame, height - step);
	// The frame has room for one row from the start: with a step of 100, three rows sit 0, 100 and
	// 200 down and add 200. No rows give -100.
	return height - step;
}
