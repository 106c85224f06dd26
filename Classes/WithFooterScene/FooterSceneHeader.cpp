/*
 * Loads all header panels from one layout, wires their buttons once and then shows one panel at a
 * time below a common root. headerLayers_ keeps the panels by name while they are out of the tree,
 * and setHeaderLayer swaps them. The way back is tried in order: a callback set by the page, a
 * special page, then a plain page id. Changes of page through leaveFor need the hub, so
 * setWithFooterScene must come first.
 */
#include "Classes/WithFooterScene/FooterSceneHeader.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "net/QVAPIHelper.h"

/// What a button does: in every panel that has one, or in one panel, whose row stands further down.
struct FooterSceneHeader::Tap {
	const char* button;
	void (FooterSceneHeader::*push)();
	// Null stands for every panel that has the button.
	const char* panel = nullptr;
};

// The order matters: init and pressBack both go through the rows from the top and let a later
// match replace an earlier one. In the vote list btn_back first gets back_button_push and then
// onVoteTop. A general row placed below a panel's own would undo it.
const FooterSceneHeader::Tap FooterSceneHeader::taps[] = {
    {"btn_back", &Self::back_button_push},
    {"btn_back_menu", &Self::back_menu_button_push},
    {"btn_recover", &Self::recover_button_push},
    {"btn_recover_bp", &Self::recover_bp2_button_push},
    {"btn_busho_add", &Self::card_max_up_button_push},
    // home, menu, guild, friends
    {"btn_saihai", &Self::onDirection, HeaderPanel::home},
    {"txt_name", &Self::onUserNameTap, HeaderPanel::home},
    {"btn_zorv", &Self::zorv_button_push, HeaderPanel::menu},
    {"btn_googleplay", &Self::googleplay_button_push, HeaderPanel::menu},
    {"btn_ranking", &Self::onHeaderRankingButton, HeaderPanel::guild},
    {"btn_ranking", &Self::onHeaderRankingButton, HeaderPanel::otherGuild},
    {"btn_sokko", &Self::onSokkoButton, HeaderPanel::guildMembers},
    {"btn_sokko", &Self::onSokkoButton, HeaderPanel::guildMembersTenka},
    {"btn_back", &Self::onGuildTop, HeaderPanel::guildLog},
    {"btn_rewardlist", &Self::btn_rewardlist_button_push, HeaderPanel::conquestArea},
    {"btn_rewardlist", &Self::btn_rewardlist_button_push, HeaderPanel::conquestMap},
    {"11511_btn_review", &Self::review_button_push, HeaderPanel::invitation},
    {"btn_deckchange", &Self::deck_change_button_push, HeaderPanel::questHelpers},
    // exchanges, votes
    {"btn_sokko", &Self::onRankingBattleButton, HeaderPanel::exchange},
    {"btn_sokko", &Self::onRankingBattleButton, HeaderPanel::exchangeTenka},
    {"btn_gacha", &Self::onMileGacha, HeaderPanel::miles},
    {"btn_mile", &Self::onMileExchange, HeaderPanel::miles},
    {"btn_result1", &Self::onVoteMiddleResult, HeaderPanel::voteList},
    {"btn_back", &Self::onVoteTop, HeaderPanel::voteList},
    {"btn_back", &Self::onVoteTop, HeaderPanel::voteResult},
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
	// A missing layout isn't a failure: the header just stays empty. headerRoot_ is then unset,
	// which is why the methods below test it.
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
	// Has to happen before the root is emptied, and only once: the panels keep their taps while
	// they are swapped in and out.
	for (const Tap& tap : taps)
		for (const auto& [name, panel] : headerLayers_)
			if (!tap.panel || name == tap.panel)
				for (Widget* const button : panel->getAllByName(tap.button))
					button->setTap({this, tap.push});
	UIWidgetUtil::setVisible(getHeaderPanel(HeaderPanel::conquestArea), "btn_lastmap", false);

	// Takes the panels out of the tree again; they live on in headerLayers_. The root gets no size
	// of its own, so getHeaderSize measures the shown panel instead.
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
	// The old panel goes before the new name is looked up. An unknown name therefore leaves the
	// header empty, while headerLayerName_ still holds the old name.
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
	// The name alone doesn't prove that the panel is shown, since setHeaderLayer keeps it after a
	// failed lookup. Only a panel with a parent is in the tree.
	return panel && panel->getParent() ? panel : nullptr;
}

void FooterSceneHeader::setVisibleHeader(bool visible)
{
	if (headerRoot_)
		headerRoot_->setVisible(visible);
	UIWidgetUtil::setEnableButton(getRoot(), visible);
}

// Gives a zero size when no panel is shown, so callers need no test of their own.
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

void FooterSceneHeader::pressBack()
{
	// Does what the shown panel's own back button would do, by the same rule as init: the general
	// handler, unless a row for this panel replaces it. In the guild log that is onGuildTop.
	void (Self::*push)() = &Self::back_button_push;
	for (const Tap& tap : taps)
		if (tap.panel && headerLayerName_ == tap.panel && std::string_view(tap.button) == "btn_back")
			push = tap.push;
	(this->*push)();
}

void FooterSceneHeader::runBackButton()
{
	// A special page wins over backPageID and must be fetched before it can open. backPageID is
	// compared with -1 and not with 0, because 0 is home and a valid target.
	if (backSpPageID > 0)
		QVAPIHelper::callGetSpPage(backSpPageID, {this, &FooterSceneHeader::onSpHttpSuccess}, {}, -1);
	else if (backPageID != -1)
		leaveFor(backPageID, true);
}

void FooterSceneHeader::onSpHttpSuccess()
{
	// Cleared only once the page has arrived. After a failed request the id is still there, and
	// the next push tries again.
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
	// Returns before anything is cleared, so a push during a fade loses neither the callback nor
	// the parameter.
	if (!withFooterScene_ || withFooterScene_->isFading())
		return;
	// Both go first: the new page may set its own at once.
	backButtonCallback = {};
	// The local reference keeps the parameter alive until setPage returns. It is taken out of the
	// member even when it isn't passed on, so the menu button discards it.
	const Ref<Dictionary> param = std::exchange(backParam, nullptr);
	withFooterScene_->setPage(pageID, withParam ? param.get() : nullptr);
}

void FooterSceneHeader::resetBackSpPageID(const Node* page)
{
	// A page may clear the id only if it is the one noted in backSpPageLayer, or if that one is
	// gone. Null clears it in any case. Otherwise a page that leaves late could wipe the way back
	// of its successor.
	if (!page || !backSpPageLayer || backSpPageLayer.get() == page)
		backSpPageID = -1;
}
