/*
 * Lists the groups, or a single panel saying there are none, and keeps the list's place while a
 * group is looked at. setDecidePanel() stores the scroll position before it changes the page, and
 * onEnter() puts it back. The position is static, so it outlives the page object.
 */
#include "Classes/WithFooterScene/Mission/BMissionTopLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"

void BMissionTopLayer::initLayer()
{
	loadScrollLayout("4_8_3_boxgacha_top/4_8_3_scroll");
	setHeader(HeaderPanel::missions, FooterPageID::menu);
}

void BMissionTopLayer::setCellOrder()
{
	static constexpr float firstMargin = 15;
	const Array* const groups = BMissionCellUtil::getDataPoolAchievement();
	const int count = groups ? groups->size() : 0;
	if (count == 0)
		addCell(BMissionCellUtil::topPanelNothing, 0, margin, margin, nullptr);
	// The index becomes the cell's tag, by which the panel finds its group, so it must follow the
	// pool's order. A lone group gets 15 above and 20 below.
	for (int i = 0; i < count; ++i)
		addCell(BMissionCellUtil::topPanel, i, i == 0 ? firstMargin : margin, i == count - 1 ? lastMargin : margin,
		        makePanelParam("mission_pnl_11"));
}

void BMissionTopLayer::onEnter()
{
	BMissionLayerBase::onEnter();
	// Set after the base class has entered, so that it overrides the position left there. Coming
	// from elsewhere, the list isn't moved.
	if (getWithFooterSceneBeforePageID() == FooterPageID::missionDetail && getScrollLayer())
		getScrollLayer()->getInner()->setPositionY(m_scrollHeight);
}

void BMissionTopLayer::setDecidePanel(int index)
{
	m_scrollHeight = getScrollLayer()->getInner()->getPositionY();
	const Ref<Dictionary> param = Dictionary::create();
	param->set("achievement_index", index);
	setFooterPage(FooterPageID::missionDetail, param);
}
