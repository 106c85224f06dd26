#include "Classes/WithFooterScene/Castle/CastleDeckDetailLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/KamoronExt.h"

void CastleDeckDetailLayer::onEnter()
{
	ContestPage::onEnter();
	group_ = LayoutGroup::create();
	group_->setTouchPriority(1);
	if (const Ref<Widget> root = UIWidgetUtil::widgetFromJsonFile(downloadWritablePath() + "/systemscenes/etctop.json"))
		group_->addWidget(root);
	addChild(group_);
	setHeader("img_10_1_1", FooterPageID::home);
}
