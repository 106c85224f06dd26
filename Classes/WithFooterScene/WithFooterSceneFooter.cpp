// The hub's footer: six buttons with their badges.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Profile/StreakReset.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "model/QuestEventStatusData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"

#include <algorithm>

// Builds the footer from its layout, reads its badges from the data pool and turns its buttons
// into page changes. A press goes through pushFooterButton, which may first ask about a streak,
// and on to openFromFooter, which sends a request for the guild war and the castle siege. It ends
// in footerpushFunc, where the shown page may refuse before setPage is called. The flag
// isFooterConnecting_ is shared with the page loading, so presses are dropped during either kind
// of request. The footer is looked up in its container at each use and may be absent.
static constexpr Color black{0, 0, 0};

void WithFooterScene::createFooter()
{
	Node* const container = getChildByTag(footerContainer);
	container->removeAllChildren();
	const Ref<LayoutGroup> footer = LayoutGroup::create();
	footer->setTouchPriority(touchOrder::footer);
	// The group goes in before the layout is loaded. After a failed load getFooter still finds a
	// group, but one without widgets or button callbacks.
	container->addChild(footer);

	const Ref<Widget> layout = ui::tryLoad("footer");
	if (!layout)
		return askForRepair();
	footer->addWidget(layout);
	if (Widget* const bar = footer->getByName("footer"))
		bar->setTouchable(false);

	static constexpr struct {
		const char* name;
		void (WithFooterScene::*push)();
	} buttons[] = {
	    {"btn_mypage", &WithFooterScene::mypage_button_push}, {"btn_quest", &WithFooterScene::quest_button_push},
	    {"btn_gacha", &WithFooterScene::gacha_button_push},   {"btn_busho", &WithFooterScene::busho_button_push},
	    {"btn_kassen", &WithFooterScene::kassen_button_push}, {"btn_etc", &WithFooterScene::etc_button_push}};
	for (const auto& button : buttons)
		UIWidgetUtil::setButtonSelector(footer, button.name, {this, button.push});
	// Hidden until something asks for them. This has to come before updateFooter, which shows the
	// first three again when the data calls for it.
	for (const char* name : {"img_badge_big", "txt_number", "img_tip_sokko", "txt_tutorial", "img_gradation_menu"})
		UIWidgetUtil::setVisible(footer, name, false);
	UIWidgetUtil::setBlinkAction(footer, "img_badge_chat");
	setChatBlink(false);
	updateFooter();
}

/// Without its footer the player can't go anywhere: the downloaded files are damaged.
void WithFooterScene::askForRepair()
{
	DialogLayer::createYesNoMiddle("リソース修復", "データをダウンロードし直しますか？",
	                               {this, &WithFooterScene::onRepair}, {})
	    ->show();
}

void WithFooterScene::onRepair()
{
	Screens::get().repair();
}

LayoutGroup* WithFooterScene::getFooter() const
{
	// The container owns the footer. Don't keep the pointer beyond the next createFooter, which
	// empties the container.
	const Node* const container = getChildByTag(footerContainer);
	const auto children = container ? container->getChildren() : std::vector<Ref<Node>>();
	return children.empty() ? nullptr : as<LayoutGroup>(children.front());
}

void WithFooterScene::footerSetVisible(bool visible)
{
	LayoutGroup* const footer = getFooter();
	if (Widget* const bar = footer ? footer->getByName("footer") : nullptr) {
		// Showing the bar also enables it, which undoes a disabling made elsewhere.
		bar->setVisible(visible);
		bar->setEnabled(visible);
	}
}

// --- badges ----------------------------------------------------------------------------------------------------------

void WithFooterScene::updateFooter()
{
	static constexpr int pointsForADraw = 100, mostDraws = 99;

	LayoutGroup* const footer = getFooter();
	if (!footer)
		return;
	const QVDataPool& pool = dataPool();
	const auto showText = [footer](const char* label, const std::string& text) {
		static constexpr FONTTYPE usualFont = 1;
		UIWidgetUtil::setFont(footer, label, usualFont);
		UIWidgetUtil::setLabel(footer, label, text);
		UIWidgetUtil::setLabelColor(footer, label, black);
		UIWidgetUtil::setOpacity(footer, label, 255);
		UIWidgetUtil::setVisible(footer, label, true);
	};

	// Only full hundreds of points count: 3 free draws and 250 points give 3 + 2 = 5.
	const std::int64_t free = pool.getInt("pc.free_gacha_fg"),
	                   paid = pool.getInt("pc.friendship_point") / pointsForADraw;
	// Clamped while still 64 bits wide, so a huge sum becomes 99 instead of overflowing the int,
	// and a negative one becomes 0.
	const int draws = int(std::clamp<std::int64_t>(free + paid, 0, mostDraws));
	UIWidgetUtil::setVisible(footer, "img_badge_big", draws != 0);
	UIWidgetUtil::setVisible(footer, "txt_number", draws != 0);
	if (draws != 0)
		showText("txt_number", std::to_string(draws));

	UIWidgetUtil::setVisible(footer, "img_tip_sokko", pool.getInt("gvg_info.is_combat_ongoing") != 0);
	// Switched by opacity and not by visibility, so the widget's visible flag stays as it was.
	UIWidgetUtil::setOpacity(footer, "img_tip_castle", isRaidTip() ? 255 : 0);

	const std::optional<std::string> event = QuestEventStatusData::getBalloonText();
	UIWidgetUtil::setVisible(footer, "img_badge_quest", event.has_value());
	if (event)
		showText("txt_badge_quest", *event);
}

bool WithFooterScene::isRaidTip()
{
	const int isActive = dataPool().getInt("raid_info.is_raid_active");
	const bool isLesson = SceneController::sharedController().isTutorialStatusCastleWithFooterScene();
	LOG_INFO("isRaidTip raid_info.is_raid_active=%d,tutorial=%d", isActive, isLesson);
	// Only the exact value 1 counts as active. The castle lesson shows the tip whatever the server
	// says.
	return isLesson || isActive == 1;
}

void WithFooterScene::setChatBlink(bool blink)
{
	if (FooterSceneMainLayerBase* const page = getPage())
		page->setChatBlink(blink);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void WithFooterScene::footerpushFunc(int pageID)
{
	static constexpr int tops[] = {FooterPageID::home,        FooterPageID::questTop, FooterPageID::gachaTop,
	                               FooterPageID::warlordTop,  FooterPageID::testMenu, FooterPageID::castleTop,
	                               FooterPageID::guildWarTop, FooterPageID::menu};

	ui::playTap();
	// The page is asked before the number is checked against the list, and its refusal ends the
	// press with nothing changed but the tap sound.
	if (FooterSceneMainLayerBase* const page = getPage(); page && !page->touchesFooterButton(pageID, nullptr)) {
		LOG_INFO("遷移しない");
		return;
	}
	if (std::ranges::find(tops, pageID) == std::end(tops))
		return;
	// When createPageLayer runs inside this call, it tells the new page that home came before it.
	// The flag must fall right afterwards, or changes that don't come from the footer would report
	// home too.
	isFooterChange_ = true;
	setPage(pageID);
	isFooterChange_ = false;
}

void WithFooterScene::mypage_button_push()
{
	pushFooterButton(FooterPageID::home);
}

void WithFooterScene::quest_button_push()
{
	pushFooterButton(FooterPageID::questTop);
}

void WithFooterScene::gacha_button_push()
{
	pushFooterButton(FooterPageID::gachaTop);
}

void WithFooterScene::busho_button_push()
{
	pushFooterButton(FooterPageID::warlordTop);
}

void WithFooterScene::kassen_button_push()
{
	pushFooterButton(FooterPageID::guildWarTop);
}

void WithFooterScene::etc_button_push()
{
	pushFooterButton(FooterPageID::castleTop);
}

void WithFooterScene::pushFooterButton(int pageID)
{
	if (isFooterConnecting_) {
		LOG_INFO("フッターボタン通信中キャンセル");
		return;
	}
	if (StreakReset::isResetMugenSokko()) {
		ui::playTap();
		mugenResetPageID_ = pageID;
		// The member keeps the object alive while its question is open. The answer comes later, so
		// the wanted page has to wait in mugenResetPageID_.
		streakReset_ = new StreakReset;
		streakReset_->ask({this, &WithFooterScene::button_push_mugensokko_reset_finish}, StreakReset::Dialogs::large);
	} else {
		openFromFooter(pageID);
	}
}

void WithFooterScene::openFromFooter(int pageID)
{
	const Callback<> error(this, &WithFooterScene::onHttpError);
	// Set before the request starts, so that the callbacks, whenever they come, clear it last. For
	// the other pages it is false, and footerpushFunc runs at once.
	isFooterConnecting_ = pageID == FooterPageID::guildWarTop || pageID == FooterPageID::castleTop;
	if (pageID == FooterPageID::guildWarTop)
		QVAPIHelper::callUnionBattle({this, &WithFooterScene::callUnionBattleSuccess}, error);
	else if (pageID == FooterPageID::castleTop)
		QVAPIHelper::callCreateRaidIndex({this, &WithFooterScene::onRaidHttpSuccess}, error, -1);
	else
		footerpushFunc(pageID);
}

void WithFooterScene::callUnionBattleSuccess()
{
	// Cleared first, so the buttons work again even if the shown page refuses to be left. After an
	// error the flag is cleared too, but no page opens.
	isFooterConnecting_ = false;
	footerpushFunc(FooterPageID::guildWarTop);
}

void WithFooterScene::onRaidHttpSuccess()
{
	isFooterConnecting_ = false;
	footerpushFunc(FooterPageID::castleTop);
}

void WithFooterScene::button_push_mugensokko_reset_finish()
{
	ui::playTap();
	// Calls openFromFooter and not pushFooterButton, which would check the streak again. The
	// remembered page is used once and then falls back to home.
	openFromFooter(std::exchange(mugenResetPageID_, int(FooterPageID::home)));
}
