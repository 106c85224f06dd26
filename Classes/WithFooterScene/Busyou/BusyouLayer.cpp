#include "Classes/WithFooterScene/Busyou/BusyouLayer.h"

#include "Classes/WithFooterScene/Busyou/BusyouParts.h"
#include "Classes/WithFooterScene/Busyou/Formation/Formation.h"
#include "Classes/WithFooterScene/Common/PageSetup.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/kamostudioRotationBanner.h"
#include "engine/scene/Sprite.h"
#include "model/CardDataZukan.h"
#include "model/DeckData.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

using UI = UIWidgetUtil;

bool BusyouLayer::init()
{
	static constexpr std::pair<const char*, int> ways[] = {
	    {"btn_formation", FooterPageID::formation},      {"btn_sell", FooterPageID::warlordSale},
	    {"btn_reinforcement", FooterPageID::strengthen}, {"btn_evo", FooterPageID::evolve},
	    {"btn_inheritance", FooterPageID::inherit},      {"btn_possess", FooterPageID::warlordList},
	    {"btn_reference", FooterPageID::pictureBook},    {"btn_banner", FooterPageID::gachaTop}};
	if (!FooterSceneMainLayerBase::init())
		return false;
	if (const Ref<Sprite> ground = Sprite::create(downloadWritablePath() + "/publicimg/ui/questbg/BG_quest_02.jpg")) {
		ground->setPosition(comController::getUsableScreenCenter());
		addChild(ground);
	}
	group_ = PageSetup::addLayout(*this, "6_1_1_bushomenu", 1);
	for (const auto& [button, page] : ways)
		UI::setButtonSelector(group_, button, {this, &BusyouLayer::button_push}, page);
	for (Widget* const balloon : group_->getRoot()->getAllByName("img_txt"))
		balloon->setVisible(false);
	return true;
}

void BusyouLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	PageSetup::showHeader(*this, "img_6_1_1", FooterPageID::home);
	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->cardMaxUpCallback = {this, &BusyouLayer::updateLayer};
	UI::setImage(header->getHeaderPanel("img_6_1_1"), "img_header_title", "611_header_title.png", PictureFrom::frame);
	updateLayer();
	showFreePlaces();
	addBanner();
	readAhead();
}

void BusyouLayer::readAhead()
{
	const std::string screens = downloadWritablePath() + "/systemscenes/";
	for (const char* picture : {"common/page.jpg", "6_common/6_common.png", "6_2_4_busho_select/6_2_4_busho_select.png",
	                            "6_2_1_busho_formation/621_img_bg.jpg", "6_2_1_busho_formation/f_mask.png"})
		textures::loadInBackground(screens + picture, {});
	textures::loadInBackground(screens + "6_2_1_busho_formation/6_2_1_busho_formation.png",
	                           {this, &BusyouLayer::parseFormation});
}

void BusyouLayer::parseFormation()
{
	for (const char* layout : {"6_2_1_busho_formation", "6_2_1_busho_formation/6_2_1_busho_formation_parts"})
		busyou::loadLayout(layout);
}

void BusyouLayer::onExit()
{
	resetCardMaxUpCallback();
	FooterSceneMainLayerBase::onExit();
}

void BusyouLayer::updateLayer()
{
	const auto showShare = [&](const char* label, int part, int whole) {
		UI::setLabel(group_, label, "(" + comController::addComma(part) + "/" + comController::addComma(whole) + ")");
	};
	int kinds = 0;
	const int collected = CardDataZukan::getZukanNum(kinds);
	showShare("txt_number1", CardData::getCardDataCount(), CardData::getCardDataCountMax());
	showShare("txt_number2", collected, kinds);
	getWithFooterScene()->getHeader()->updateLayer();
}

void BusyouLayer::showFreePlaces()
{
	const int places = Formation::mostOwnUnits - Formation::load(DeckData::getUseDeckIndex()).getCount();
	UI::setVisible(group_, "img_formation_info", places > 0);
	UI::setLabel(group_, "txt_formation_info", places);
}

void BusyouLayer::addBanner()
{
	const Ref<Array> pictures = Array::create();
	if (const Array* const campaigns = QVDataPool::getInstance().getArray("campaigns.gacha_rotation"))
		for (const Ref<Object> campaign : *campaigns)
			pictures->append(Text::create(FileResource::getRotateBanner(
			    comController::getDictParamString(as<Dictionary>(campaign), "banner_file").value_or(""))));

	const Ref<kamostudioRotationBanner> banner = kamostudioRotationBanner::create();
	banner->initWithBannerList(group_->getByName("img_banner"), pictures);
	banner->loadStartBannerList();
	banner->rotationStart();
	banner->setPageBtns(getLayoutFile("7_2_1_quest_result/btn_page"));
	addChild(banner, 1);
}

void BusyouLayer::button_push(Widget* button)
{
	busyou::playSE(se::button);
	getWithFooterScene()->setPage(button->getTag());
}
