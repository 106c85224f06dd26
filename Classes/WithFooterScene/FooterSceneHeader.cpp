#include "Classes/WithFooterScene/FooterSceneHeader.h"

#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "net/QVAPIHelper.h"

/// What a button does: in every panel that has one, or in one panel, whose row stands further down.
struct FooterSceneHeader::Tap {
	const char* button;
	void (FooterSceneHeader::*push)();
	const char* panel = nullptr;
};

const FooterSceneHeader::Tap FooterSceneHeader::taps[] = {
    {"btn_back", &Self::back_button_push},
    {"btn_back_menu", &Self::back_menu_button_push},
    {"btn_recover", &Self::recover_button_push},
    {"btn_recover_bp", &Self::recover_bp2_button_push},
    {"btn_busho_add", &Self::card_max_up_button_push},
    // home, menu, guild, friends
    {"btn_saihai", &Self::onDirection, "img_2_1"},
    {"txt_name", &Self::onUserNameTap, "img_2_1"},
    {"btn_zorv", &Self::zorv_button_push, "img_11_1_1"},
    {"btn_googleplay", &Self::googleplay_button_push, "img_11_1_1"},
    {"btn_ranking", &Self::onHeaderRankingButton, "img_5_1_1"},
    {"btn_ranking", &Self::onHeaderRankingButton, "img_5_2_1"},
    {"btn_sokko", &Self::onSokkoButton, "img_5_2_2"},
    {"btn_sokko", &Self::onSokkoButton, "img_5_2_2_tenka"},
    {"btn_back", &Self::onGuildTop, "img_2_4"},
    {"btn_rewardlist", &Self::btn_rewardlist_button_push, "img_5_6_1"},
    {"btn_rewardlist", &Self::btn_rewardlist_button_push, "img_5_6_1_all"},
    {"11511_btn_review", &Self::review_button_push, "img_11_5_11"},
    {"btn_deckchange", &Self::deck_change_button_push, "img_3_3_1"},
    // exchanges, votes
    {"btn_sokko", &Self::onRankingBattleButton, "img_11_8_1"},
    {"btn_sokko", &Self::onRankingBattleButton, "img_11_8_1_tenka"},
    {"btn_gacha", &Self::onMileGacha, "img_11_16_1"},
    {"btn_mile", &Self::onMileExchange, "img_11_16_1"},
    {"btn_result1", &Self::onVoteMiddleResult, "img_13_13_1"},
    {"btn_back", &Self::onVoteTop, "img_13_13_1"},
    {"btn_back", &Self::onVoteTop, "img_13_14_1"},
    // rankings
    {"btn_sokko_2", &Self::onRankingBattleButton},
    {"btn_castle", &Self::onRankingCastleButton},
    {"btn_quest", &Self::onRankingQuestButton},
    {"btn_meikan", &Self::onRankingMeikanButton},
    {"btn_gaiden", &Self::onRankingQuestGaidenButton},
    {"btn_sort", &Self::onRankingDispChange},
};

FooterSceneHeader::FooterSceneHeader() : backPageID(FooterPageID::home), spPageBehavior_(SpPageBehavior::create()) {}

FooterSceneHeader::~FooterSceneHeader() = default;

bool FooterSceneHeader::init()
{
	if (!LayoutGroup::init())
		return false;
	if (const Ref<Widget> layout = ui::tryLoad("header"))
		addWidget(layout);
	Widget* const header = getByName("header");
	if (!header)
		return true;
	headerRoot_ = header;

	for (const Ref<Widget>& panel : header->getWidgets()) {
		LOG_DEBUG("FooterSceneHeader::init() %s", panel->getName().c_str());
		panel->setVisible(true);
		panel->setTouchable(true);
		headerLayers_[panel->getName()] = panel;
		for (Widget* const button : panel->getAllByName("btn_right"))
			UIWidgetUtil::disable(as<Button>(button));
	}
	for (const Tap& tap : taps)
		for (const auto& [name, panel] : headerLayers_)
			if (!tap.panel || name == tap.panel)
				for (Widget* const button : panel->getAllByName(tap.button))
					button->setTap({this, tap.push});
	UIWidgetUtil::setVisible(getHeaderPanel("img_5_6_1"), "btn_lastmap", false);

	header->removeAllChildren();
	header->setContentSize(0, 0);
	header->setTouchable(false);
	return true;
}

void FooterSceneHeader::setWithFooterScene(WithFooterScene* hub)
{
	withFooterScene_ = hub;
}

// --- the panel -------------------------------------------------------------------------------------------------------

void FooterSceneHeader::setHeaderLayer(std::string_view name)
{
	if (headerRoot_)
		headerRoot_->removeAllChildren();
	if (Widget* const panel = getHeaderPanel(name)) {
		headerRoot_->addChild(panel);
		headerLayerName_ = name;
	} else {
		LOG_INFO("FooterSceneHeader::setHeaderLayer　 [no layer] %s", std::string(name).c_str());
	}
}

Widget* FooterSceneHeader::getHeaderPanel(std::string_view name) const
{
	const auto found = headerLayers_.find(name);
	return found == headerLayers_.end() ? nullptr : found->second.get();
}

Widget* FooterSceneHeader::getShownPanel() const
{
	Widget* const panel = getHeaderPanel(headerLayerName_);
	return panel && panel->getParent() ? panel : nullptr;
}

void FooterSceneHeader::setVisibleHeader(bool visible)
{
	if (headerRoot_)
		headerRoot_->setVisible(visible);
	UIWidgetUtil::setEnableButton(getRoot(), visible);
}

Size FooterSceneHeader::getHeaderSize() const
{
	const Widget* const panel = getShownPanel();
	const Size size = panel ? panel->getSize() : Size();
	LOG_DEBUG("header getwidget size x:%f y:%f", double(size.width), double(size.height));
	return size;
}

// --- the way back ----------------------------------------------------------------------------------------------------

void FooterSceneHeader::back_button_push()
{
	ui::playTap();
	LOG_INFO("FooterSceneHeader::back_button_push　戻るボタン");
	if (backButtonCallback)
		backButtonCallback(this);
	else
		runBackButton();
}

void FooterSceneHeader::runBackButton()
{
	if (backSpPageID > 0)
		QVAPIHelper::callGetSpPage(backSpPageID, {this, &FooterSceneHeader::onSpHttpSuccess}, {}, -1);
	else if (backPageID != -1)
		leaveFor(backPageID, true);
}

void FooterSceneHeader::onSpHttpSuccess()
{
	backSpPageID = -1;
	open(FooterPageID::specialPage);
}

void FooterSceneHeader::back_menu_button_push()
{
	ui::playTap();
	LOG_INFO("FooterSceneHeader::back_menu_button_push");
	leaveFor(FooterPageID::menu, false);
}

void FooterSceneHeader::leaveFor(int pageID, bool withParam)
{
	if (!withFooterScene_ || withFooterScene_->isFading())
		return;
	// Both go first: the new page may set its own at once.
	backButtonCallback = {};
	const Ref<Dictionary> param = std::exchange(backParam, nullptr);
	withFooterScene_->setPage(pageID, withParam ? param.get() : nullptr);
}

void FooterSceneHeader::resetBackSpPageID(const Node* page)
{
	if (!page || !backSpPageLayer || backSpPageLayer.get() == page)
		backSpPageID = -1;
}
