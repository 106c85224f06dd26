/*
 * Joins the mission pages to the cell factory and to the scene's header. A page packs parameters
 * with makePanelParam(), and addCell() turns them into a cell and stacks it.
 */
#include "Classes/WithFooterScene/Mission/BMissionLayerBase.h"

#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"

void BMissionLayerBase::addCell(BMissionCellUtil::CellType type, int tag, float marginTop, float marginBottom,
                                Dictionary* param)
{
	// The page passes itself along, which is how BMissionTopPanel reaches the page when its banner
	// is tapped.
	stackCell(BMissionCellUtil::createCellFactory(type, tag, param, this), marginTop, marginBottom);
}

Ref<Dictionary> BMissionLayerBase::makePanelParam(std::string_view layout)
{
	Ref<Dictionary> param = Dictionary::create();
	param->set("widget", ui::tryLoad("11_18_beginners_mission/" + std::string(layout)));
	return param;
}

void BMissionLayerBase::setHeader(std::string_view panel, int backPageID)
{
	FooterSceneHeader& header = *getWithFooterScene()->getHeader();
	header.backPageID = backPageID;
	header.setHeaderLayer(panel);
	header.updateLayer();
}
