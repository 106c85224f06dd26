/*
 * Keeps a list of cells alongside the scroll view that holds them and rebuilds both at each entry.
 * A page loads its layout in initLayer, and onEnter later removes the old cells, has setCellOrder
 * stack new ones and calls reload to refresh and place them. The scroll view must be known before
 * stackCell, which otherwise drops the cell.
 */
#include "Classes/WithFooterScene/Common/CellPageLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"

bool CellPageLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	addChild(BackKeyBlock::create());
	initLayer();
	return true;
}

void CellPageLayer::loadScrollLayout(std::string_view layout)
{
	const Ref<LayoutGroup> group = ui::addLayout(*this, layout);
	layout_ = group;
	initScrollLayer(group->getByName<ScrollView>("scroll_layer"));
}

void CellPageLayer::stackCell(Ref<PageCell> cell, float marginTop, float marginBottom)
{
	if (!cell || !scrollView_)
		return;
	scrollView_->addChild(cell);
	cells_.push_back(UIWidgetCell::create(cell, marginTop, marginBottom));
}

void CellPageLayer::reload()
{
	PageCell::updateLayerWithCellBase(cells_);
	if (scrollView_)
		UIWidgetCell::placeOrder(cells_, {0, 0}, 0, scrollView_);
}

void CellPageLayer::onEnter()
{
	// The exchange leaves cells_ empty for setCellOrder. Without the removal, the nodes of the
	// last visit would stay in the view among the new ones.
	for (const Ref<UIWidgetCell>& cell : std::exchange(cells_, {}))
		if (Node* const node = cell->getNode())
			node->removeFromParent();
	setCellOrder();
	reload();
	FooterSceneMainLayerBase::onEnter();
	setParentBackkeyEnable(true);
}

void CellPageLayer::onExit()
{
	FooterSceneMainLayerBase::onExit();
	setParentBackkeyEnable(false);
}

void CellPageLayer::keyBackClicked()
{
	LOG_INFO("%s::keyBackClicked()", getClassName().c_str());
	if (DialogLayer::isShowedPopup() || UIWidgetUtil::isShowedKamoStudioBasePopup())
		LOG_INFO("%s::keyBackClicked() dialoglayer open", getClassName().c_str());
	else if (!WithFooterScene::isWaiting() && getWithFooterScene())
		getWithFooterScene()->getHeader()->runBackButton();
}
