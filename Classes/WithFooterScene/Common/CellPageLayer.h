// The base of pages that are one scrolling stack of cells (PageCell): the missions, and the box draws. The cells are
// made anew each time the page enters.
//
//     void initLayer() override { loadScrollLayout("4_8_3_boxgacha_top/4_8_3_scroll"); … the header … }
//     void setCellOrder() override { stackCell(makeTitle(), 5, 5); … }
//
// While it is shown, the back key is its own and not the hub's.
#pragma once

#include "Classes/WithFooterScene/Common/PageCell.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"

class CellPageLayer : public FooterSceneMainLayerBase, public ParentLayerBackkeyInterface {
public:
	bool init() override;

	/// Refreshes all cells and stacks them again.
	virtual void reload();
	void setParentBackkeyEnable(bool enable) override { setBackKeyEnabled(enable); }

	void onEnter() override;
	void onExit() override;
	void keyBackClicked() override;

protected:
	/// Once, from `init`.
	virtual void initLayer() = 0;
	virtual void initScrollLayer(ScrollView* view) { scrollView_ = view; }
	/// Stacks the page's cells; those of the time before have gone.
	virtual void setCellOrder() {}

	/// Adds the layout, named as getLayoutFile takes it, and hands its "scroll_layer" to `initScrollLayer`.
	void loadScrollLayout(std::string_view layout);
	/// Below those that are there. Null is ignored.
	void stackCell(Ref<PageCell> cell, float marginTop, float marginBottom);

	LayoutGroup* getLayoutGroup() const { return layout_; }
	/// Null when the layout is missing.
	ScrollView* getScrollLayer() const { return scrollView_; }

private:
	Weak<LayoutGroup> layout_;
	Weak<ScrollView> scrollView_;
	UIWidgetCell::Cells cells_;
};
