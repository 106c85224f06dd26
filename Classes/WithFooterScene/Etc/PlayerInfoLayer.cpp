#include "Classes/WithFooterScene/Etc/PlayerInfoLayer.h"

#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "sound/SoundManager.h"

bool PlayerInfoLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	const Ref<LayoutGroup> group = LayoutGroup::create();
	if (const Ref<Widget> layout = UIWidgetUtil::widgetFromJsonFile(getLayoutFile("11_13_1_personal_data")))
		group->addWidget(layout);
	group->setTouchPriority(1);
	UIWidgetUtil::setButtonSelector(group, "btn_saihai", {this, &PlayerInfoLayer::onPushSaihai});
	addChild(group);
	return true;
}

void PlayerInfoLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->backPageID = FooterPageID::testMenu;
	header->setHeaderLayer("img_11_1_1");
	header->updateLayer();
}

void PlayerInfoLayer::onPushSaihai()
{
	SoundManager::sharedInstance()->playSE(se::button);
	setFooterPage(FooterPageID::testSkillTree);
}
