/*
 * Builds a plain page from the etctop layout and gives it the castle header.
 */
#include "Classes/WithFooterScene/Castle/CastleDeckDetailLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "net/KamoronExt.h"

void CastleDeckDetailLayer::onEnter()
{
	ContestPage::onEnter();
	group_ = LayoutGroup::create();
	group_->setTouchPriority(touchOrder::behindPage);
	// If the layout can't be loaded, the group is still added, only empty.
	if (const Ref<Widget> root = UIWidgetUtil::widgetFromJsonFile(downloadWritablePath() + "/systemscenes/etctop.json"))
		group_->addWidget(root);
	addChild(group_);
	setHeader(HeaderPanel::castle, FooterPageID::home);
}
