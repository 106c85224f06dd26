// What the two pages of the beginners' missions share. Whoever opens the first has fetched the missions.
#pragma once

#include "Classes/WithFooterScene/Common/CellPageLayer.h"
#include "Classes/WithFooterScene/Mission/BMissionCellUtil.h"

class BMissionLayerBase : public CellPageLayer {
protected:
	/// Between cells, and at the end of the list.
	static constexpr float margin = 5, lastMargin = 20;

	void addCell(BMissionCellUtil::CellType type, int tag, float marginTop, float marginBottom, Dictionary* param);
	/// Parameters with a copy of that layout of the missions' folder.
	static Ref<Dictionary> makePanelParam(std::string_view layout);
	void setHeader(std::string_view panel, int backPageID);
};
