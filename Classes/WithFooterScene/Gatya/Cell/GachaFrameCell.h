// A cell that is a frame around a stack of cells of its own.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/org/UIWidgetCell.h"
#include "engine/ui/Widget.h"

class GachaFrameCell : public GachaCellBase {
public:
	/// Refreshes its cells and stacks them again.
	void reload();

protected:
	/// Takes "img_card_list" of the layout as the frame, and fills it.
	void initFrame(std::string_view layout);
	virtual void setCellOrder() = 0;
	Ref<GachaCellBase> addCell(GachaCellUtil::GachaCellType type, int tag = 0, Dictionary* param = nullptr);

private:
	Ref<Widget> frame_;
	UIWidgetCell::Cells cells_;
};
