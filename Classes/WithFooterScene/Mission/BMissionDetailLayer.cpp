/*
 * Builds the page of one group, chosen by "achievement_index" in the page's parameters. The cells
 * are stacked from top to bottom: banner, description, then a panel for each goal. A goal's panel
 * is given just the ID and looks up the rest itself.
 */
#include "Classes/WithFooterScene/Mission/BMissionDetailLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "util/comController.h"

void BMissionDetailLayer::initLayer()
{
	loadScrollLayout("11_18_beginners_mission/11_18_1_scroll");
	setHeader(HeaderPanel::missionDetail, FooterPageID::missionTop);
}

void BMissionDetailLayer::setCellOrder()
{
	const int index = comController::getDictParamInt(getParam(), "achievement_index");
	Dictionary* const selectData = BMissionCellUtil::getDataPoolMissionSelectData(index);
	if (!selectData)
		return;

	if (selectData->has("banner_file")) {
		const Ref<Dictionary> param = Dictionary::create();
		param->set("filename", BMissionCellUtil::getBannerResource(selectData));
		addCell(BMissionCellUtil::detailBanner, 0, margin, margin, param);
	}
	// The pool's dictionary can serve as the parameters as it is, because the description cell
	// reads the same key, "text".
	if (selectData->has("text"))
		addCell(BMissionCellUtil::detailDesc, 0, margin, margin, selectData);

	const Array* const goals = BMissionCellUtil::getDataPoolMission(index)->get<Array>("list_data");
	for (int i = 0; goals && i < goals->size(); ++i) {
		// Each panel needs its own copy of the layout, since a widget can hang under one parent
		// only.
		const Ref<Dictionary> param = makePanelParam("mission_list_pnl_11");
		param->set("data_id", comController::getDictParamInt(goals->get<Dictionary>(i), "achievement_data", "ID"));
		// With three goals, the first two have 5 below them and the last has 20.
		addCell(BMissionCellUtil::detailPanel, i, margin, i == goals->size() - 1 ? lastMargin : margin, param);
	}
}
