#include "Classes/WithFooterScene/Etc/PlayerInfoLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"

bool PlayerInfoLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	const Ref<LayoutGroup> group = ui::loadGroup("11_13_1_personal_data");
	group->setTouchPriority(1);
	UIWidgetUtil::setButtonSelector(group, "btn_saihai", {this, &PlayerInfoLayer::onPushSaihai});
	addChild(group);
	return true;
}

void PlayerInfoLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	showHeader("img_11_1_1", FooterPageID::testMenu);
}

void PlayerInfoLayer::onPushSaihai()
{
	ui::playTap();
	setFooterPage(FooterPageID::testSkillTree);
}
