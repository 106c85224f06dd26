/*
 * Creates mission cells by kind and walks the data pool from groups down to goals. The lookups
 * build on each other: the array of groups, one group by index, then its select_data; a goal is
 * found by ID through a search of the groups. They return raw pointers and take no reference, so a
 * caller that wants to keep a result must hold it itself.
 */
#include "Classes/WithFooterScene/Mission/BMissionCellUtil.h"

#include "Classes/WithFooterScene/Mission/BMissionCells.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

// Only chooses the class. The cell has no tag, parameters or page until createCellFactory() calls
// setUp().
static Ref<PageCell> makeCell(BMissionCellUtil::CellType type)
{
	switch (type) {
	case BMissionCellUtil::topPanel:
		return new BMissionTopPanel;
	case BMissionCellUtil::topPanelSupplement:
		return new BMissionTopPanelSupplement;
	case BMissionCellUtil::topPanelNothing:
		return new BMissionTopPanelNothing;
	case BMissionCellUtil::detailBanner:
		return new BMissionDetailBanner;
	case BMissionCellUtil::detailDesc:
		return new BMissionDetailDesc;
	case BMissionCellUtil::detailPanel:
		return new BMissionDetailPanel;
	}
	return nullptr;
}

Ref<PageCell> BMissionCellUtil::createCellFactory(CellType type, int tag, Dictionary* param,
                                                  ParentLayerBackkeyInterface* page)
{
	Ref<PageCell> cell = makeCell(type);
	if (!cell)
		return nullptr;
	// A failed setUp() is logged and the cell is still returned, so null tells the caller of an
	// unknown kind and nothing else.
	if (!cell->setUp(tag, param, page))
		LOG_WARNING("BMissionCellUtil::createCellFactory error?");
	return cell;
}

Array* BMissionCellUtil::getDataPoolAchievement()
{
	return dataPool().getArray("achievement");
}

Dictionary* BMissionCellUtil::getDataPoolMission(int index)
{
	return comController::getArrayParamDict(getDataPoolAchievement(), index);
}

Dictionary* BMissionCellUtil::getDataPoolMissionSelectData(int index)
{
	return comController::getDictParamDict(getDataPoolMission(index), "select_data");
}

Dictionary* BMissionCellUtil::getDataPoolAchievementData(int goalID)
{
	// A plain search in pool order; the first goal with the ID wins. Groups without "list_data"
	// are passed over.
	const Array* const groups = getDataPoolAchievement();
	for (int i = 0; groups && i < groups->size(); ++i)
		if (const Array* const goals = comController::getDictParamArray(groups->get<Dictionary>(i), "list_data"))
			for (const auto goal : *goals)
				if (comController::getDictParamInt(as<Dictionary>(goal), "achievement_data", "ID") == goalID)
					return as<Dictionary>(goal);
	return nullptr;
}

std::string BMissionCellUtil::getDialogText(const Dictionary* record, std::string_view key)
{
	return comController::replaceKaiGyouString(Records::getText(record, key));
}

std::string BMissionCellUtil::getBannerResource(const Dictionary* selectData)
{
	const std::string file = Records::getText(selectData, "banner_file");
	// An empty name is answered here, so that no path is made up from it.
	return file.empty() ? "" : FileResource::getRotateBanner(file);
}
