/*
 * Shows a special page whose layout, texts, buttons and pictures the server describes, and runs
 * the actions of its buttons. On entering, the layout is loaded from the download folder, the
 * buttons are wired by tag and reloadView fills in the contents from SpPageData. A tap goes
 * through onButton to behavior_ first and then to the table of actions. Many actions send a
 * request and go on in its callback; what the callback needs, such as gachaID_, shopID_ or
 * serialID_, waits in a field meanwhile.
 */
#include "Classes/WithFooterScene/SpPage/SpPageLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/MedalShops.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Gatya/GachaDrawFlow.h"
#include "Classes/WithFooterScene/Gatya/GachaTopLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/storage/Files.h"
#include "engine/ui/ScrollView.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"
#include "util/comController.h"

using KamoronExt::DeviceAccess;

// Button i carries the tag 1000 + i, from which onButton gets the index back.
static constexpr int groupTag = 1234, firstButtonTag = 1000;

static std::string getButtonName(int button)
{
	// Names count from 1 with two digits: button 0 is "btn_OK_01".
	return format("btn_OK_%02d", button + 1);
}

/// A file that the server names; none when the name leads out of the download folder.
static std::optional<std::string> getDownloaded(const std::string& name)
{
	return files::join(downloadWritablePath(), name);
}

// --- entering and leaving --------------------------------------------------------------------------------------------

void SpPageLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	if (!SpPageData::exists())
		return goHome("SpPageLayer data error");
	// A name that leads out of the download folder gives no file, and is then treated like a
	// layout that can't be loaded.
	const auto file = getDownloaded(SpPageData::getText("fname"));
	const Ref<Widget> layout = file ? UIWidgetUtil::widgetFromJsonFile(*file) : nullptr;
	if (!layout)
		return goHome("SpPageLayer pBaseWidget error");

	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(layout);
	addChild(group, 0, groupTag);
	group_ = group.get();

	if (auto* const scroll = group->getByName<ScrollView>("scroll_SP_page")) {
		scroll->setPosition(0, 0);
		scroll->setSize(640, 960);
	} else {
		// The page goes on without the scroll view; only its place and size are left unset.
		LOG_WARNING("SpPageLayer scroll_SP_page error");
	}
	// A layout needn't have all the buttons; those it lacks are passed over.
	for (int i = 0; i < SpPageData::buttonCount; ++i)
		if (auto* const button = group->getByName<Button>(getButtonName(i))) {
			button->setTag(firstButtonTag + i);
			button->setTap({this, &SpPageLayer::onButton});
			button->setPressedZoom(true);
		}
	reloadView();

	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	// The way back is written into the header before updateLayer is called.
	header->backPageID = SpPageData::getInt("backpage_id");
	header->backSpPageID = SpPageData::getInt("backpage_sp_id");
	header->backSpPageLayer = this;
	header->setHeaderLayer(getHeaderName());
	header->updateLayer();
}

void SpPageLayer::onExit()
{
	// The header was given a pointer to this layer on entering, so it is told when the layer
	// leaves. The hub or its header may be gone by then.
	const WithFooterScene* const hub = getWithFooterScene();
	if (FooterSceneHeader* const header = hub ? hub->getHeader() : nullptr)
		header->resetBackSpPageID(this);
	FooterSceneMainLayerBase::onExit();
}

std::string SpPageLayer::getHeaderName()
{
	const std::string name = SpPageData::getText("headername");
	return name.empty() ? "img_SP_page" : name;
}

void SpPageLayer::goHome(const char* reason)
{
	LOG_WARNING("%s", reason);
	// The change of page is scheduled, not made at once, because this is called while the page is
	// still being entered.
	scheduleOnce({this, &SpPageLayer::loadingError}, 1);
}

void SpPageLayer::loadingError()
{
	LOG_INFO("SpPageLayer::loadingError()");
	setFooterPage(FooterPageID::home);
}

// --- what the server describes ---------------------------------------------------------------------------------------

void SpPageLayer::reloadView()
{
	// Also called after a code is issued, since texts and buttons depend on it. The pictures come
	// last, so "img_action" has the final word on a widget that is also a button.
	fillTexts();
	fillButtons();
	fillPictures();
}

void SpPageLayer::fillTexts()
{
	for (int i = 0; i < SpPageData::textCount; ++i) {
		const std::string name = format("txt_%02d", i + 1), text = SpPageData::getConvertedText(i);
		// An empty text hides its label. As visibility is set in both cases, a label hidden
		// earlier comes back when a reload brings it a text.
		if (!text.empty())
			UIWidgetUtil::setLabel(group_, name, text);
		UIWidgetUtil::setVisible(group_, name, !text.empty());
	}
}

void SpPageLayer::fillButtons()
{
	for (int i = 0; i < SpPageData::buttonCount; ++i) {
		const std::string name = getButtonName(i), action = SpPageData::getAction(i);
		Button* const button = UIWidgetUtil::getButtonWidget(group_, name);
		const int param = SpPageData::getParam(i);
		if (!button)
			continue;
		if (action == "NONE") {
			UIWidgetUtil::setVisible(group_, name, false);
		} else if (action == "DISABLE") {
			UIWidgetUtil::disable(button);
		} else if (action == "SERIAL_OUTPUT") {
			// Can be pressed while the code isn't issued yet and its mission is cleared; once the
			// player has the code it stays visible but off.
			UIWidgetUtil::enable(button, SpPageData::getSerial(param).empty() && SpPageData::isSerialCleared(param));
		} else if (action == "SERIAL_OUTPUT2") {
			// Differs from "SERIAL_OUTPUT" in that the button vanishes once the code is issued.
			if (SpPageData::getSerial(param).empty())
				UIWidgetUtil::enable(button, SpPageData::isSerialCleared(param));
			else
				UIWidgetUtil::setVisible(group_, name, false);
		} else if (action == "CLIPBOARD_COPY") {
			// The parameter is the index of a text here, not the number of a code. If text 4 holds
			// "<SERIALCODE7>", parameter 4 shows the button once code 7 is issued; a text without
			// a code hides it.
			const int serial = SpPageData::getSerialInText(param);
			UIWidgetUtil::setVisible(group_, name, serial >= 0 && !SpPageData::getSerial(serial).empty());
		} else {
			UIWidgetUtil::setVisible(group_, name, true);
		}
	}
}

void SpPageLayer::fillPictures()
{
	for (int i = 0; i < SpPageData::pictureCount; ++i) {
		const std::string name = SpPageData::getText("img_name", i), action = SpPageData::getText("img_action", i);
		Widget* const widget = name.empty() || !group_ ? nullptr : group_->getByName(name);
		if (!widget)
			continue;
		if (action == "VISIBLEON") {
			// Read before the widget is shown: one that couldn't be touched is disabled again
			// afterwards, so that showing it doesn't bring it to life.
			const bool wasLive = widget->isTouchable();
			UIWidgetUtil::setVisible(group_, name, true);
			if (!wasLive)
				UIWidgetUtil::disable(as<Button>(widget));
		} else if (action == "VISIBLEOFF") {
			UIWidgetUtil::setVisible(group_, name, false);
		}
	}
	// The server's list sets the length here, not pictureCount. Entry 0 goes to "img_set_01"; an
	// empty entry leaves its picture as it is.
	for (int i = 0; i < SpPageData::getListSize("img_set"); ++i) {
		const std::string picture = SpPageData::getText("img_set", i);
		const auto file = picture.empty() ? std::nullopt : getDownloaded(picture);
		if (file)
			UIWidgetUtil::setImage(group_, format("img_set_%02d", i + 1), *file);
	}
}

// --- buttons ---------------------------------------------------------------------------------------------------------

struct SpPageLayer::Action {
	const char* name;
	// Gets the button's own "button_param"; what the number means depends on the action.
	void (SpPageLayer::*run)(int param);
};

/// Those that only this page knows; SpPageBehavior has the others.
const SpPageLayer::Action SpPageLayer::actions[] = {
    {"URL", &SpPageLayer::openAddress},
    {"GACHA", &SpPageLayer::askGachaInfo},
    {"PLAY_GACHA", &SpPageLayer::askGachaData},
    {"CATALOG_LIST", &SpPageLayer::askCatalog},
    {"SP_PAGE", &SpPageLayer::askSpPage},
    {"CARD", &SpPageLayer::openCard},
    {"BUSHO", &SpPageLayer::openWarlords},
    {"QUEST", &SpPageLayer::openQuests},
    {"OTHER_MENU", &SpPageLayer::openMenu},
    {"EXCHANGE", &SpPageLayer::askShops},
    {"SERIAL_OUTPUT", &SpPageLayer::askSerial},
    {"SERIAL_OUTPUT2", &SpPageLayer::askSerial},
    {"START_APP", &SpPageLayer::askSerialForApp},
    {"CLIPBOARD_COPY", &SpPageLayer::copyText},
    {"REWARD_COLLECT", &SpPageLayer::askRankingRewards},
    {"RANKING_COLLECT", &SpPageLayer::askEventRanking},
    {"RANKING", &SpPageLayer::openRankings},
};

void SpPageLayer::onButton(Widget* button)
{
	const int index = button->getTag() - firstButtonTag, param = SpPageData::getParam(index);
	const std::string name = SpPageData::getAction(index);
	// The behavior goes first, and when it answers true the table below isn't searched, even for a
	// name that stands in it.
	if (behavior_->onAction(name, param, SpPageData::getText("android_url")))
		return;
	// A name that isn't in the table does nothing.
	for (const Action& action : actions)
		if (name == action.name)
			return (this->*action.run)(param);
}

void SpPageLayer::openAddress(int)
{
	DeviceAccess::launchUrl(SpPageData::getText("android_url"));
}

void SpPageLayer::openCard(int cardID)
{
	BusyouInfoLayer::createZukanSpPage(cardID)->show(getWithFooterScene()->getPopupContainer());
}

void SpPageLayer::askSpPage(int pageID)
{
	QVAPIHelper::callGetSpPage(pageID, {this, &SpPageLayer::onSpPage}, {}, spPage);
}

void SpPageLayer::askCatalog(int gachaID)
{
	// Kept for onCatalog, which gets no argument.
	gachaID_ = gachaID;
	QVAPIHelper::callGachaCatalogList(gachaID, {this, &SpPageLayer::onCatalog}, {}, catalog);
}

void SpPageLayer::onCatalog()
{
	const Ref<Dictionary> param = getOwnPageParam();
	param->set("gacha_id", gachaID_);
	setFooterPage(FooterPageID::gachaCardList, param);
}

Ref<Dictionary> SpPageLayer::getOwnPageParam()
{
	const Ref<Dictionary> param = Dictionary::create();
	// Lets the page that opens next know which special page it was reached from.
	param->set("sppage_id", SpPageData::getInt("ID"));
	return param;
}

void SpPageLayer::askShops(int shopID)
{
	shopID_ = shopID;
	QVAPIHelper::callExchangeMedalShopList({this, &SpPageLayer::onShops}, {}, shopID);
}

void SpPageLayer::onShops()
{
	// The wanted shop may be missing from the list that has just arrived. With shop 5 asked for
	// and 5 listed, its prizes are loaded; otherwise shopID_ becomes 0 and the prizes of the first
	// shop are asked for.
	const auto isWanted = [this](const Dictionary* shop) {
		return comController::getDictParamInt(shop, "ID") == shopID_;
	};
	if (std::ranges::any_of(Records::at("medal_shop_list"), isWanted))
		return QVAPIHelper::callExchangePrizeList(shopID_, {this, &SpPageLayer::onPrizeList}, {}, prizeList);
	shopID_ = 0;
	callFirstShopPrizeList({this, &SpPageLayer::onPrizeList}, {}, prizeList);
}

void SpPageLayer::onPrizeList()
{
	const Ref<Dictionary> param = Dictionary::create();
	// 0 here when the wanted shop wasn't listed.
	param->set("shop_id", shopID_);
	setFooterPage(FooterPageID::medalExchange, param);
}

void SpPageLayer::askRankingRewards(int eventID)
{
	QVAPIHelper::callEventQuestRankingRewards({this, &SpPageLayer::onRankingRewards}, {}, eventID, rankingRewards);
}

void SpPageLayer::askEventRanking(int eventID)
{
	RankingRequest ranking(RankingRequest::eventQuest);
	ranking.setEventID(eventID);
	ranking.callRanking({this, &SpPageLayer::onEventRanking}, {}, eventRanking);
}

// --- campaign codes --------------------------------------------------------------------------------------------------

void SpPageLayer::askSerial(int serialID)
{
	// Kept so that onSerial can look up the code that this request brings.
	serialID_ = serialID;
	QVAPIHelper::callOutputSerial(SpPageData::getInt("ID"), serialID, {this, &SpPageLayer::onSerial}, {}, serial);
}

void SpPageLayer::onSerial()
{
	static constexpr int issuedMessage = 41;
	// Comes before the dialog, so that the page behind it already shows the code and the new state
	// of its buttons.
	reloadView();
	const Ref<Dictionary> replacements = Dictionary::create();
	// The mark in the message has no number, unlike those in the page's texts; it stands for the
	// code just asked for.
	replacements->set("<SERIALCODE>", SpPageData::getSerial(serialID_));
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID_Large(issuedMessage, {}, replacements))
		dialog->show();
}

void SpPageLayer::askSerialForApp(int serialID)
{
	serialID_ = serialID;
	QVAPIHelper::callOutputURL(SpPageData::getInt("ID"), serialID, {this, &SpPageLayer::onSerialForApp}, {},
	                           serialForApp);
}

void SpPageLayer::onSerialForApp()
{
	reloadView();
	const std::string scheme = SpPageData::getText("app_scheme");
	// Without a scheme no app is started, but the page has been refreshed all the same.
	if (!scheme.empty())
		DeviceAccess::onAppStartButton(scheme, SpPageData::getText("dl_url"), SpPageData::getText("package_name"));
}

void SpPageLayer::copyText(int textIndex)
{
	// Copies the text as it is shown, with a mark already replaced: for "<SERIALCODE7>" the code
	// itself goes out.
	const std::string text = SpPageData::getConvertedText(textIndex);
	if (!text.empty())
		DeviceAccess::onCodeCopyButton(text);
}

// --- draws -----------------------------------------------------------------------------------------------------------

static Dictionary* getGacha(int gachaID)
{
	return dataPool().getDictionary(format("pc.gacha_list.%d", gachaID));
}

void SpPageLayer::askGachaInfo(int gachaID)
{
	// When the check answers true the draw ends here, before gachaID_ is changed or a request
	// sent.
	if (getWithFooterScene()->startCardLimitCheck())
		return;
	gachaID_ = gachaID;
	QVAPIHelper::callGachaInfo({this, &SpPageLayer::onGachaInfo}, {}, gachaInfo);
}

void SpPageLayer::onGachaInfo()
{
	const Dictionary* const gacha = getGacha(gachaID_);
	std::string text;
	AppUtil::getObjectText(gacha, text);
	LOG_INFO("%s", text.c_str());
	// The answer may not contain the draw that was asked for; then no dialog appears.
	if (!gacha)
		return;
	const Ref<Dictionary> param = Dictionary::create();
	// The draw's own page number is passed on under another key: "sp_page_id" 12 becomes
	// "sppage_id" 12. Values of 0 or less are left out.
	for (const auto& [from, to] : {std::pair("sp_page_id", "sppage_id"), std::pair("cost_type", "cost_type")})
		if (const int value = comController::getDictParamInt(gacha, from); value > 0)
			param->set(to, value);
	confirmDraw(playAfterInfo, param);
}

void SpPageLayer::askGachaData(int gachaID)
{
	if (getWithFooterScene()->startCardLimitCheck())
		return;
	gachaID_ = gachaID;
	QVAPIHelper::callGachaData(gachaID, {this, &SpPageLayer::onGachaData}, {}, gachaData);
}

void SpPageLayer::onGachaData()
{
	// Unlike onGachaInfo, this passes on the number of the open page and not one from the draw's
	// record.
	if (getGacha(gachaID_))
		confirmDraw(playAfterData, getOwnPageParam());
}

void SpPageLayer::confirmDraw(RequestTag tag, Ref<Dictionary> resultParam)
{
	// Tag and parameter are stored because the draw starts later, from the dialog. The callers
	// have checked that the draw's record exists, as the dialog is built from it.
	drawTag_ = tag;
	drawParam_ = std::move(resultParam);
	GachaTopLayer::createConfirmDialogLayer(getGacha(gachaID_), {this, &SpPageLayer::playGacha}, {})->show();
}

void SpPageLayer::playGacha()
{
	static constexpr int once = 1;
	// Takes its input from the fields and not from arguments, so that it can serve both the dialog
	// and a retry after an error.
	QVAPIHelper::callplayGacha(gachaID_, once, {this, &SpPageLayer::onDraw}, {this, &SpPageLayer::playGachahttpError},
	                           drawTag_);
}

void SpPageLayer::playGachahttpError()
{
	// The retry runs playGacha again with the same gachaID_ and drawTag_, so these must still hold
	// the failed draw.
	GachaDrawFlow::showError(gachaID_, {this, &SpPageLayer::playGacha});
}
