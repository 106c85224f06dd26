#include "Classes/WithFooterScene/Etc/EtcLayer.h"

#include "Classes/Debug/DictionaryLogLayer.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Menu.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

bool EtcLayer::init()
{
	FooterSceneMainLayerBase::init();
	SoundManager::sharedInstance()->playBGM(bgm::title);

	const Ref<LayoutGroup> group = LayoutGroup::create();
	if (const Ref<Widget> layout = UIWidgetUtil::widgetFromJsonFile(getLayoutFile("11_1_1_etc_menu")))
		group->addWidget(layout);
	group->setTouchPriority(1);
	addChild(group);
	UIWidgetUtil::setButtonSelector(group, "btn_player_info", {this, &EtcLayer::player_info_button_push});

	const Ref<ColorLayer> shade = ColorLayer::create({0, 0, 0}, 190, {640, 80});
	shade->setPosition(0, 440);
	addChild(shade);
	addChild(Menu::create({MenuEntry::create("データプールチェック", {this, &EtcLayer::onDatapoolCheck})}));
	return true;
}

void EtcLayer::player_info_button_push()
{
	SoundManager::sharedInstance()->playSE(se::button);
	setFooterPage(FooterPageID::testPlayerInfo);
}

void EtcLayer::onDatapoolCheck()
{
	Stage::get().getRunningScene()->addChild(DictionaryLogLayer::create(QVDataPool::getInstance().getPoolDictionary()));
}

void EtcLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->backPageID = FooterPageID::home;
	header->setHeaderLayer("img_11_1_1");
	header->updateLayer();
}

void EtcLayer::onExit()
{
	LOG_INFO("EtcLayer::onExit()");
	FooterSceneMainLayerBase::onExit();
}
