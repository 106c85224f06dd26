/*
 * Builds the menu once in init and brings its contents up to date on every entry: header, counts,
 * free places and banners. Entering also starts loading files for the pages that the buttons lead
 * to. The buttons change the page through the hub. The header holds a callback into this page
 * between onEnter and onExit. The banner button also locks itself, and the frame update unlocks it
 * when the hub has stopped fading.
 */
#include "Classes/WithFooterScene/Busyou/BusyouLayer.h"

#include "Classes/WithFooterScene/Busyou/Formation/Formation.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/kamostudioRotationBanner.h"
#include "engine/scene/Sprite.h"
#include "model/CardDataZukan.h"
#include "model/DeckData.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

bool BusyouLayer::init()
{
	// Ties the layout's names to methods without parameters; the loop below binds them all, so a
	// further button needs only a row here and its method.
	static constexpr std::pair<const char*, void (BusyouLayer::*)()> buttons[] = {
	    {"btn_formation", &BusyouLayer::button_push_btn_formation},
	    {"btn_sell", &BusyouLayer::button_push_btn_sell},
	    {"btn_reinforcement", &BusyouLayer::button_push_btn_reinforcement},
	    {"btn_evo", &BusyouLayer::button_push_btn_evo},
	    {"btn_inheritance", &BusyouLayer::button_push_btn_succession},
	    {"btn_possess", &BusyouLayer::button_push_btn_posses},
	    {"btn_reference", &BusyouLayer::button_push_btn_reference},
	    {"btn_banner", &BusyouLayer::button_push_btn_banner}};
	if (!FooterSceneMainLayerBase::init())
		return false;
	// The picture is optional: without it the menu is built all the same.
	if (const Ref<Sprite> ground = Sprite::create(downloadWritablePath() + "/publicimg/ui/questbg/BG_quest_02.jpg")) {
		ground->setPosition(comController::getUsableScreenCenter());
		addChild(ground);
	}
	group_ = ui::addLayout(*this, "6_1_1_bushomenu", 1);
	for (const auto& [button, push] : buttons)
		UIWidgetUtil::setButtonSelector(group_, button, {this, push});
	// Several widgets share this name, so a search for a single one would leave the others
	// visible.
	for (Widget* const balloon : group_->getRoot()->getAllByName("img_txt"))
		balloon->setVisible(false);
	return true;
}

void BusyouLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	showHeader(HeaderPanel::warlords, FooterPageID::home);
	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	// Lets the header have the counts redrawn here. It points to this page, so onExit resets it
	// before the base class leaves.
	header->cardMaxUpCallback = {this, &BusyouLayer::updateLayer};
	UIWidgetUtil::setImage(header->getHeaderPanel(HeaderPanel::warlords), "img_header_title", "611_header_title.png",
	                       PictureFrom::frame);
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
	// Only this picture has a callback: the formation's layouts are parsed after it has been
	// loaded, not at once on entry.
	textures::loadInBackground(screens + "6_2_1_busho_formation/6_2_1_busho_formation.png",
	                           {this, &BusyouLayer::parseFormation});
}

void BusyouLayer::parseFormation()
{
	// The results are dropped, as only the reading ahead matters here.
	for (const char* layout : {"6_2_1_busho_formation", "6_2_1_busho_formation/6_2_1_busho_formation_parts"})
		ui::tryLoad(layout);
}

void BusyouLayer::onExit()
{
	resetCardMaxUpCallback();
	FooterSceneMainLayerBase::onExit();
}

void BusyouLayer::updateLayer()
{
	const auto showShare = [&](const char* label, int part, int whole) {
		UIWidgetUtil::setLabel(group_, label,
		                       "(" + comController::addComma(part) + "/" + comController::addComma(whole) + ")");
	};
	int kinds = 0;
	// Returns the number collected and writes the number of all kinds into its argument, so it
	// must run before that is shown.
	const int collected = CardDataZukan::getZukanNum(kinds);
	showShare("txt_number1", CardData::getCardDataCount(), CardData::getCardDataCountMax());
	showShare("txt_number2", collected, kinds);
	getWithFooterScene()->getHeader()->updateLayer();
}

void BusyouLayer::showFreePlaces()
{
	// Counts against the deck in use. If the limit were 5 and 3 units were set, the label would
	// say 2; with no place left the hint is hidden.
	const int places = Formation::mostOwnUnits - Formation::load(DeckData::getUseDeckIndex()).getCount();
	UIWidgetUtil::setVisible(group_, "img_formation_info", places > 0);
	UIWidgetUtil::setLabel(group_, "txt_formation_info", places);
}

void BusyouLayer::addBanner()
{
	const Ref<Array> pictures = Array::create();
	// Without campaigns the banner still gets a list, only an empty one.
	if (const Array* const campaigns = dataPool().getArray("campaigns.gacha_rotation"))
		for (const Ref<Object> campaign : *campaigns)
			pictures->append(Text::create(FileResource::getRotateBanner(Records::getText(campaign, "banner_file"))));

	const Ref<kamostudioRotationBanner> banner = kamostudioRotationBanner::create();
	banner->initWithBannerList(group_->getByName("img_banner"), pictures);
	banner->loadStartBannerList();
	banner->rotationStart();
	banner->setPageBtns(getLayoutFile("7_2_1_quest_result/btn_page"));
	addChild(banner, 1);
}

void BusyouLayer::goTo(int pageID)
{
	ui::playTap();
	getWithFooterScene()->setPage(pageID);
}

void BusyouLayer::button_push_btn_banner()
{
	// Locked before the page changes, so that a second tap can't ask for the same page again.
	UIWidgetUtil::disable(group_->getByName<Button>("btn_banner"));
	goTo(FooterPageID::gachaTop);
	// From here on update checks every frame whether the hub is still fading.
	scheduleUpdate();
}

void BusyouLayer::update(float)
{
	// A page that is still here when the hub has come to rest has lost its way to the draws.
	if (getWithFooterScene()->isFading())
		return;
	UIWidgetUtil::enable(group_->getByName<Button>("btn_banner"));
	// The watch ends with the unlocking; the next tap on the banner starts it anew.
	unscheduleUpdate();
}
