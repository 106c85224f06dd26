// The base of the pages of a box: a draw from a stock of cards that dwindles until the player fills it anew.
#pragma once

#include "Classes/WithFooterScene/Common/CellPageLayer.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"

class BoxGachaBase : public CellPageLayer {
protected:
	/// The back button leads to the draw menu, or one page back.
	enum HEADER_TYPE { toGachaTop, toPageBefore };

	void initLayer() override;
	void setHeader(HEADER_TYPE type, int backPageID);
	Ref<GachaCellBase> addCell(GachaCellUtil::GachaCellType type, int tag = 0, Dictionary* param = nullptr);
};
