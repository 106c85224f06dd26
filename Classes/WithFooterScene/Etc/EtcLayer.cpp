/*
 * Builds a small menu page with two ways on: a layout button that switches the hub to the player
 * info page, and a text entry that lays a view of the data pool over the scene. The controls are
 * made in init, while the header is shown only when the page's entering transition has finished.
 */
#include "Classes/WithFooterScene/Etc/EtcLayer.h"

#include "Classes/Debug/DictionaryLogLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/Menu.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

bool EtcLayer::init()
{
	FooterSceneMainLayerBase::init();
	SoundManager::sharedInstance()->playBGM(bgm::title);

	const Ref<LayoutGroup> group = ui::loadGroup("11_1_1_etc_menu");
	group->setTouchPriority(touchOrder::behindPage);
	addChild(group);
	UIWidgetUtil::setButtonSelector(group, "btn_player_info", {this, &EtcLayer::player_info_button_push});

	// A black band 80 points high, about three quarters opaque (190 of 255), added before the menu
	// so that it lies behind the entry.
	const Ref<ColorLayer> shade = ColorLayer::create({0, 0, 0}, 190, {640, 80});
	shade->setPosition(0, 440);
	addChild(shade);
	addChild(Menu::create({MenuEntry::create("データプールチェック", {this, &EtcLayer::onDatapoolCheck})}));
	return true;
}

void EtcLayer::player_info_button_push()
{
	ui::playTap();
	setFooterPage(FooterPageID::testPlayerInfo);
}

void EtcLayer::onDatapoolCheck()
{
	ui::addToScene(DictionaryLogLayer::create(dataPool().getPoolDictionary()));
}

void EtcLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	showHeader(HeaderPanel::menu, FooterPageID::home);
}

void EtcLayer::onExit()
{
	LOG_INFO("EtcLayer::onExit()");
	FooterSceneMainLayerBase::onExit();
}
