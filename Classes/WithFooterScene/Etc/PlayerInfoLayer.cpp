/*
 * Loads a layout and binds its button in init, but sets the header only once the transition has
 * finished. The button leads to the skill tree, with the test menu given to the header as the page
 * behind.
 */
#include "Classes/WithFooterScene/Etc/PlayerInfoLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"

bool PlayerInfoLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	const Ref<LayoutGroup> group = ui::loadGroup("11_13_1_personal_data");
	group->setTouchPriority(touchOrder::behindPage);
	UIWidgetUtil::setButtonSelector(group, "btn_saihai", {this, &PlayerInfoLayer::onPushSaihai});
	addChild(group);
	return true;
}

void PlayerInfoLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	showHeader(HeaderPanel::menu, FooterPageID::testMenu);
}

void PlayerInfoLayer::onPushSaihai()
{
	ui::playTap();
	setFooterPage(FooterPageID::testSkillTree);
}
