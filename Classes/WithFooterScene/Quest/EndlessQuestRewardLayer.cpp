/*
 * Builds the reward page once the transition has ended: the layout first, then a block for each
 * ranking record, then a panel for each point record. Both lists share one scroll area, so the
 * height of the first, beyond the one block that the layout has room for, is passed on to shift
 * the second and lengthen the scroll.
 */
#include "Classes/WithFooterScene/Quest/EndlessQuestRewardLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Quest/EndlessQuestRewardParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

void EndlessQuestRewardLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("8_6_2_sokko_reward/3_endless_reward");
	addPointPanels(addRankingBlocks());
	notices::observe(EndlessQuestRewardParts::cardNotice, {this, &EndlessQuestRewardLayer::detail_button_push});
	setHeader(HeaderPanel::presentBox, FooterPageID::questTop);
}

void EndlessQuestRewardLayer::setPointLabelAtlas(Widget* widget, int value)
{
	const Ref<Dictionary> widths = Dictionary::create();
	widths->set("default", "12");
	widths->set("/", "10");
	UIWidgetUtil::packingLabelAtlas(WidgetTree(widget).find<DigitWidget>("dgtxt_rank1"),
	                                comController::addCommaForDgFont(value), widths);
}

float EndlessQuestRewardLayer::addRankingBlocks()
{
	static constexpr float belowTitle = 60, step = 164;
	float height = 0;
	for (const Ref<Dictionary>& record : Records::at("endless_ranking_rewards")) {
		// Blocks hang by their upper edge: three records put them at y -60, -224 and -388.
		ui::add(find("img_reward_list"), EndlessQuestRewardParts::createWithRankingDic(record),
		        {0, -belowTitle - height});
		height += step;
	}
	// Three records give 492 - 164 = 328. None would give -164, which is cut to 0 so that the
	// second list doesn't move up.
	return std::max(height - step, 0.f); // the layout has room for one
}

void EndlessQuestRewardLayer::addPointPanels(float rankingHeight)
{
	static constexpr float step = 150;
	Widget* const list = find("img_endless_reward");
	Widget* const mark = find("img_reward_dummy");
	const Point first = ui::hideMark(mark);
	ui::remove(find("img_reward_dummy2"));

	const int reached = dataPool().getInt("endless.achieve");
	float height = 0;
	for (const Ref<Dictionary>& record : Records::at("endless_rewards")) {
		LOG_DEBUG("history posy:%f", double(first.y - height));
		ui::add(list, EndlessQuestRewardParts::createWithPointDic(record, reached), {first.x, first.y - height});
		height += step;
	}

	// This has to come before the scroll height is set: that sum subtracts the list's y, so a list
	// lowered by 328 makes the scroll 328 longer.
	ui::moveBy(list, {0, -rankingHeight});
	ui::setHeight(list, height + ui::getHeight(mark) / 2);
	ui::setScrollHeight(find("scroll_3_endless"), find("img_all"),
	                    height + footerRoom - ui::getPlace(list).y - first.y);
}
