#include "Classes/WithFooterScene/Gatya/GachaTopLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/WithFooterScene/Gatya/GachaDrawFlow.h"
#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/GachaPrice.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaReportList.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaNewCardAnimeLayer.h"
#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetLayer.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/kamostudioRotationBannerWithAction.h"
#include "engine/base/Notices.h"
#include "engine/ui/ScrollView.h"
#include "model/GachaData.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <algorithm>
#include <cmath>
#include <utility>

using Self = GachaTopLayer;

static constexpr const char* tabButtons[] = {"btn_tab_rare", "btn_tab_free", "btn_tab_ticket"};

static int getGachaID(const Object* payload)
{
	return intOf(GachaNotices::read(payload, "gacha_id"));
}

GachaTopLayer::GachaTopLayer() = default;
GachaTopLayer::~GachaTopLayer() = default;

Ref<DialogLayer> GachaTopLayer::createConfirmDialogLayer(Dictionary* gacha, DialogLayer::Answer onYes,
                                                         DialogLayer::Answer onNo, bool blank)
{
	const Ref<GachaData> offer = GachaPrice::noteHoldings(gacha);
	const GachaPrice price = GachaPrice::taken(*offer);
	GachaShow::readAhead();
	std::string message = price.getQuestion();
	if (offer->cost_type() == GachaUtil::paidStones)
		message = format("所持有償輝石数　%s 輝石\n消費有償輝石数　%s 輝石\n",
		                 comController::addComma(MyUserData::getMyData()->realMoneyPointCost()).c_str(),
		                 comController::addComma(offer->point()).c_str());
	if (blank)
		message += " ";
	return DialogLayer::createYesNoMiddle(price.getTitle(offer->name()), message, std::move(onYes), std::move(onNo));
}

// --- building --------------------------------------------------------------------------------------------------------

void GachaTopLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	draw_ = GachaDrawFlow::create(this);
	group_ = ui::addLayout(*this, "4_1_1_gacha_top");
	UIWidgetUtil::setImage(group_, "img_background", FileResource::getBackGround());
	listTop_ = ui::takePlace(group_, "img_gacha_dummy");
	initBanners();
	if (Widget* const reports = group_->getByName("img_others"))
		GachaReportList::addTo(*reports, "4_1_1_gacha_top/others_pnl1")->onBlessed = {this, &Self::showPanels};
	initButtons();

	const int before = getWithFooterSceneBeforePageID();
	const bool comesBack = before == FooterPageID::gachaResult || before == FooterPageID::gachaCardList ||
	                       before == FooterPageID::boxGachaResult;
	changeTab(comesBack ? SceneController::sharedController().getGachaTabIndex() : rareTab);
	initTicker();
	initTicketMarker();

	showHeader(HeaderPanel::gacha, FooterPageID::home);
	SoundManager::sharedInstance()->playBGM(bgm::title);
	QVAPIHelper::callGachaTop({this, &Self::onGachaTopSuccess}, {}, -1);
}

void GachaTopLayer::onExit()
{
	notices::ignoreAll(this);
	FooterSceneMainLayerBase::onExit();
}

void GachaTopLayer::initBanners()
{
	const Ref<Array> records = Array::create();
	for (const Ref<Dictionary>& entry : Records::at("campaigns.gacha_rotation")) {
		const Ref<Dictionary> record = entry->copy();
		record->set("banner_file", FileResource::getRotateBanner(Records::getText(entry, "banner_file")));
		records->append(record);
	}
	UIWidgetUtil::setVisible(group_, "img_banner", true);
	banners_ = kamostudioRotationBannerWithAction::create();
	banners_->initWithBannerList(group_->getByName("img_banner"), records);
	banners_->loadStartBannerList();
	banners_->rotationStart();
	banners_->setPageBtns(getLayoutFile("7_2_1_quest_result/btn_page"));
	addChild(banners_);
}

void GachaTopLayer::initButtons()
{
	for (int tab = rareTab; tab <= ticketTab; ++tab)
		UIWidgetUtil::setButtonSelector(group_, tabButtons[tab], {this, &Self::onTab}, tab);
	UIWidgetUtil::setButtonSelector(group_, "btn_banner", {this, &Self::onBanner});
	UIWidgetUtil::setButtonSelector(group_, "btn_mile", {this, &Self::onMile});

	notices::observe(GachaNotices::execute, {this, &Self::onExecute});
	notices::observe(GachaNotices::cardList, {this, &Self::onCardList});
	notices::observe(GachaNotices::bonusSheet, {this, &Self::onBonusSheet});
	notices::observe(GachaNotices::bonusItems, {this, &Self::onBonusItems});
	notices::observe(GachaNotices::luckyBag, {this, &Self::onSpecialPage});
	notices::observe(GachaNotices::paidOffer, {this, &Self::onSpecialPage});
	notices::observe(GachaNotices::boxPage, {this, &Self::onBoxPage});
}

void GachaTopLayer::initTicker()
{
	static constexpr Point place{-320, -47};
	Widget* const mark = group_->getByName("txt_ticker");
	auto* const holder = mark ? as<Widget>(mark->getParent()) : nullptr;
	if (!holder)
		return;
	UIWidgetUtil::setFont(group_, "txt_ticker", 1);
	mark->setVisible(false);
	const Ref<GuildTickerLayer> ticker = GuildTickerLayer::createWithStringList(dataPool().getArray("pc.gacha_ticker"));
	ticker->setPosition(place);
	holder->addNode(ticker);
}

void GachaTopLayer::initTicketMarker()
{
	int draws = 0;
	for (const Ref<Dictionary>& entry : Records::at("pc.gacha_list")) {
		const Ref<GachaData> offer = GachaPrice::noteHoldings(entry);
		if (offer->tab_num() == ticketTab + 1 && offer->point() == 0 && offer->ticket_item_id() > 0)
			draws += offer->have_item_num() / std::max(offer->ticket_use_num(), 1);
	}
	UIWidgetUtil::setVisible(group_, "img_tab_ticket_marker", draws >= 1);
	UIWidgetUtil::setLabel(group_, "txt_tab_ticket_marker", draws);
}

void GachaTopLayer::onGachaTopSuccess()
{
	// The reply comes without an overlay: the player may be drawing already, or leaving.
	if (draw_->isBusy() || getWithFooterScene()->getPage() != this)
		return;
	if (GachaNewCardAnimeLayer::isNewAnime())
		ui::addToScene(GachaNewCardAnimeLayer::create());
	else
		getWithFooterScene()->startCardLimitCheck();
}

// --- the list --------------------------------------------------------------------------------------------------------

void GachaTopLayer::changeTab(int tab)
{
	if (tab < rareTab || tab > ticketTab) {
		LOG_INFO("GachaTopLayer::changeTab:%d", tab);
		return;
	}
	for (int each = rareTab; each <= ticketTab; ++each)
		ui::setChosen(group_->getByName(tabButtons[each]), each == tab);
	tab_ = tab;
	SceneController::sharedController().setGachaTabIndex(tab);
	showPanels();
}

void GachaTopLayer::showPanels()
{
	static constexpr float headHeight = 350, footerHeight = 98;

	auto* const scroll = group_->getByName<ScrollView>("scroll_4_1_1");
	Widget* const content = group_->getByName("img_all");
	if (!scroll || !content)
		return;
	for (const Ref<GachaInfoPartsBase>& panel : std::exchange(panels_, {}))
		panel->removeFromParent();
	for (const Ref<Dictionary>& entry : Records::at("pc.gacha_list"))
		if (GachaData::create(entry)->tab_num() == tab_ + 1)
			panels_.push_back(GachaInfoPartsBase::createFor(entry));
	std::ranges::stable_sort(panels_, GachaUtil::compareDispPos);

	float listHeight = 0;
	for (const Ref<GachaInfoPartsBase>& panel : panels_) {
		panel->getBaseWidget()->setPosition(listTop_.x, listTop_.y - listHeight);
		content->addChild(panel);
		listHeight += panel->getContextHeight();
	}
	if (Widget* const reports = group_->getByName("img_others")) {
		reports->setPositionY(listTop_.y - listHeight);
		listHeight += reports->getSize().height;
	}
	scroll->setInnerSize({scroll->getSize().width, headHeight + listHeight + footerHeight});
	content->setPositionY(scroll->getInnerSize().height);
}

void GachaTopLayer::onBanner()
{
	static constexpr float afterNewTab = 0.1f;

	if (SceneController::sharedController().isTutorial() || banners_->getBannerAction() != "GACHA_TOP_SCROLL")
		return;
	bannerID_ = banners_->getBannerParam();
	if (const Ref<GachaData> offer = GachaData::create(GachaUtil::getOffer(bannerID_));
	    offer->cost_type() == GachaUtil::paidStones)
		return openSpecialPage(offer->sp_page_id());
	const int tab = GachaInfoPartsBase::searchBannerTab(bannerID_);
	if (tab == tab_) {
		scrollToBanner();
	} else if (tab >= 0) {
		changeTab(tab);
		scheduleOnce({this, &Self::scrollToBanner}, afterNewTab);
	}
}

void GachaTopLayer::scrollToBanner()
{
	static constexpr float roomAbove = 60, seconds = 1;

	auto* const scroll = group_->getByName<ScrollView>("scroll_4_1_1");
	const float range = scroll ? scroll->getInnerSize().height - scroll->getSize().height : 0;
	const auto panel = std::ranges::find_if(panels_, [&](const auto& each) { return each->compareBanner(bannerID_); });
	if (range > 0 && panel != panels_.end())
		scroll->scrollToPercent(std::abs(((*panel)->getHeight() + roomAbove) / range) * 100, seconds);
}

// --- what the panels ask for -----------------------------------------------------------------------------------------

void GachaTopLayer::onExecute(Object* payload)
{
	draw_->checkGachaPlayable(getGachaID(payload));
}

void GachaTopLayer::onCardList(Object* payload)
{
	listedID_ = getGachaID(payload);
	QVAPIHelper::callGachaCatalogList(listedID_, {this, &Self::onCardListSuccess}, {}, -1);
}

void GachaTopLayer::onCardListSuccess()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("gacha_id", listedID_);
	setFooterPage(FooterPageID::gachaCardList, param);
}

void GachaTopLayer::onBonusSheet(Object* payload)
{
	getWithFooterScene()->getPopupContainer()->addChild(BonusSheetLayer::create(getGachaID(payload)));
}

void GachaTopLayer::onBonusItems(Object* payload)
{
	if (const Array* const items = GachaData::create(GachaUtil::getOffer(getGachaID(payload)))->getArray("item_info"))
		GachaUtil::omakeItemDialog(items);
	else
		LOG_INFO("omake nothing");
}

void GachaTopLayer::onSpecialPage(Object* payload)
{
	openSpecialPage(intOf(GachaNotices::read(payload, "sp_page_id")));
}

void GachaTopLayer::openSpecialPage(int specialPageID)
{
	QVAPIHelper::callGetSpPage(specialPageID, {this, &Self::onSpecialPageSuccess}, {}, -1);
}

void GachaTopLayer::onBoxPage(Object* payload)
{
	LOG_INFO("box gacha id =%d", getGachaID(payload));
	QVAPIHelper::callBoxGachaInfo(getGachaID(payload), {this, &Self::onBoxPageSuccess}, {}, -1);
}

void GachaTopLayer::onMile()
{
	ui::playTap();
	QVAPIHelper::callExchangeMileIndex({this, &Self::onMileSuccess}, {}, -1);
}
