/*
 * Builds the guild war page for the player's league status and switches its tabs. On entering,
 * status and kind of league are read from the data pool; initLayer then picks a layout and an init
 * method from a table, and that method fills the panels. infoHeight_ follows the panels as they
 * gain or lose height; the shifts of lower panels and the first tab's scroll height are taken from
 * it, so changeTab has to come after the init. During a running war, update refreshes the times
 * whenever the server's second changes.
 */
#include "Classes/WithFooterScene/Kassen/KassenLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Kassen/ScheduleEntry.h"
#include "Classes/WithFooterScene/Kassen/SokkoScheduleParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Notices.h"
#include "engine/ui/ScrollView.h"
#include "model/DataController.h"
#include "model/GuildData.h"
#include "model/MyUserData.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

void KassenLayer::onEnterTransitionDidFinish()
{
	KassenPage::onEnterTransitionDidFinish();
	isTenka_ = dataPool().isTenka();
	status_ = dataPool().getInt("league_entry_status");
	LOG_INFO("kassen_state =%d", status_);
	if (!dataPool().getDictionary("union_battle"))
		LOG_INFO("datapool.union_battle = NULL");

	// Without a screen there are no tabs to switch, but the header is still set below. A tab_key
	// out of range is clamped, as changeTab uses it as an index: 7 opens the chat (2), -1 the
	// first tab.
	if (initLayer())
		changeTab(std::clamp<int>(comController::getDictParamInt(getParam(), "tab_key"), infoTab, chatTab));
	setHeader(getHeaderPanel(), FooterPageID::home);
	shownSecond_ = 0; // the header has just shown its time again
	observeLogRows();
	notices::observe(SokkoScheduleParts::guildNotice, {this, &Self::button_push_guild_detail});
	// Blocks input for the 0.2 seconds until checkDialog looks for opening dialogs.
	setInputEnabled(false);
	scheduleOnce({this, &Self::checkDialog}, 0.2f);
}

// The page can be left while input is still switched off, so it is switched on again here.
void KassenLayer::onExit()
{
	setInputEnabled(true);
	KassenPage::onExit();
}

void KassenLayer::update(float)
{
	// Called every frame, but the times change only with the second. The exchange stores the new
	// second and answers the old one in one step.
	const std::int64_t now = ZKNetConnection::getCurrentTime();
	if (now != std::exchange(shownSecond_, now))
		showTimes();
}

// --- the screens -----------------------------------------------------------------------------------------------------

bool KassenLayer::initLayer()
{
	// Indexed by the league status, so the rows must keep the order of its values from
	// leagueInProgress to leagueWaiting. The last two rows are the same: initResult itself tells
	// waiting from a finished war.
	static constexpr struct {
		const char *layout, *tenkaLayout, *scroll;
		void (Self::*init)();
	} screens[] = {
	    {"8_1_2_sokko_during", "9_1_2_tenka_during", "scroll_8_1_2", &Self::initDuring},
	    {"8_1_4_sokko_absence", "8_1_4_sokko_absence", "scroll_8_1_4", &Self::initAbsence},
	    {"8_1_1_sokko_before", "9_1_1_tenka_before", "scroll_8_1_1", &Self::initBefore},
	    {"8_1_3_sokko_result", "9_1_3_tenka_result", "scroll_8_1_3", &Self::initResult},
	    {"8_1_3_sokko_result", "9_1_3_tenka_result", "scroll_8_1_3", &Self::initResult},
	};
	static constexpr int usualGround = 2, tenkaGround = 4;

	// The statuses that count as not joined share one row. status_ itself keeps its value for the
	// later checks. The range check must come before the table is read.
	const int row = KassenUtil::isSokkoNotJoin(status_) ? leagueNotJoined : status_;
	if (row < leagueInProgress || row > leagueWaiting) {
		LOG_WARNING("league_state:%d", status_);
		return false;
	}
	const auto& screen = screens[row];
	loadLayout(std::string("8_1_1_sokko_before/") + (isTenka_ ? screen.tenkaLayout : screen.layout));
	scroll_ = find(screen.scroll);
	// The height as loaded is the starting value. It has to be read before the init method runs,
	// which adjusts it.
	if (const auto* const view = as<ScrollView>(scroll_.get()))
		infoHeight_ = view->getInnerSize().height;
	initCommonParts();
	(this->*screen.init)();
	Lobby::build(group_, isTenka_ ? tenkaGround : usualGround);
	return true;
}

void KassenLayer::initCommonParts()
{
	ui::setLine(group_, "txt_guild_name", dataPool().getString("guild.name").value_or(""));
	UIWidgetUtil::setLabelLinkButton(group_, "txt_guild_name", {this, &Self::button_push_guild}, 0);
	UIWidgetUtil::setLabel(group_, "txt_number_rank", dataPool().getInt("pc.power_ranking_in_guild"));
	UIWidgetUtil::setLabel(group_, "txt_sokko_name", dataPool().getString("current_league_name").value_or(""));
	bindButtons();
}

void KassenLayer::initAbsence()
{
	static constexpr int tooLowMessage = 48, absentMessage = 49;
	SoundManager::sharedInstance()->playBGM(bgm::title);
	const bool isTooLow = MyUserData::getMyData()->playerLevel() < firstLevel;
	const char* const war = isTenka_ ? "天下戦" : "颯鼓戦";
	const std::string ownWords =
	    isTooLow
	        ? format("%sは%dレベルから参戦可能!", war, firstLevel)
	        : format("現在%sには参加していません。\n\n※５日間以上ログインされない場合、\n　%sエントリーはされません。",
	                 war, war);
	// The message comes from the dialog records, and ownWords stands in if the record has none. A
	// player of level 12 gets the text naming level 13, one of level 13 or more the text about not
	// taking part.
	const Ref<Dictionary> record = DataController::getDialogMessageFromID(isTooLow ? tooLowMessage : absentMessage);
	UIWidgetUtil::setLabel(
	    group_, "txt_qualify",
	    comController::replaceKaiGyouString(comController::getDictParamString(record, "message").value_or(ownWords)));
	UIWidgetUtil::setLabel(group_, "txt_date", KassenUtil::getPeriodText("next_league"));
}

void KassenLayer::initBefore()
{
	SoundManager::sharedInstance()->playBGM(bgm::title);
	UIWidgetUtil::setLabel(group_, "txt_date", KassenUtil::getPeriodText("current_league"));
	setGuildUnionInfo();
	setNextRewards();
	setBattleLog();
	setNextBattleGuild();
	setTimeZones();
	setNearScheduleList();
}

void KassenLayer::initDuring()
{
	static constexpr int aboveAll = 480;
	SoundManager::sharedInstance()->playBGM(bgm::camp);
	// Set before showTimes runs, in the same order as in update.
	shownSecond_ = ZKNetConnection::getCurrentTime();
	UIWidgetUtil::setLabel(group_, "txt_day1", KassenUtil::getPeriodText("current_league"));
	setNextRewards();
	setAttackInfo();
	setVersus();

	const Ref<MyUserData> player = MyUserData::getMyData();
	UIWidgetUtil::setLabel(group_, "txt_own6", player->playerName());
	UIWidgetUtil::setLabel(group_, "txt_own7", comController::addComma(player->current_union_point()) + "P");
	UIWidgetUtil::setLabel(group_, "txt_tou3", comController::addComma(dataPool().getInt("pc.match_map_point")) + "P");
	// A guild leader's button gets its own pictures. It is disabled for a player whose appeal flag
	// is already set.
	if (Button* const appeal = UIWidgetUtil::getButtonWidget(group_, "btn_appeal")) {
		if (const Ref<GuildData> guild = GuildData::getCurrent(); guild && guild->isLeader())
			appeal->setPictures("812_btn_call_def.png", "", "812_btn_call_no.png", PictureFrom::frame);
		UIWidgetUtil::enable(appeal, !player->appeal_flag());
	}

	// The panels below follow what those above them have gained or lost.
	const float loadedHeight = infoHeight_;
	// If the log makes infoHeight_ grow from 1000 to 1120, the three panels below it move down by
	// 120; if it shrinks, they move up.
	setBattleLog();
	for (const char* panel : {"img_pnl_schedule", "img_timezone", "img_pnl_next"})
		ui::moveBy(find(panel), {0, -(infoHeight_ - loadedHeight)});
	setTimeZones();
	setNextBattleGuild();
	setNearScheduleList();
	// These two were not moved above, so they take the whole difference since loading in one step,
	// including what the calls in between have changed.
	for (const char* panel : {"img_pnl_schedule2", "btn_more812"})
		ui::moveBy(find(panel), {0, -(infoHeight_ - loadedHeight)});

	addLoop("img_thunder", shows::systemScenes, "8_2_1_thunder_anim", "anim2", aboveAll);
	// Below level 13 the sortie button gets no animation.
	if (player->playerLevel() >= firstLevel)
		addLoop("btn_sortie", shows::anime, "6_2_1_button_anim", "anim8_1_2", aboveAll);
	// Shows the times at once instead of waiting for the first update.
	showTimes();
	scheduleUpdate();
}

void KassenLayer::initResult()
{
	const bool isWaiting = status_ == leagueWaiting;
	// While the result is awaited hasWon stays false whatever the points, so the music is the same
	// as after a defeat. Just one of the three logos is visible.
	const bool hasWon = !isWaiting && isWarWon(dataPool().getLongLong("union_battle.ally.point"),
	                                           dataPool().getLongLong("union_battle.rival.point"));
	SoundManager::sharedInstance()->playBGM(hasWon ? bgm::warResult : bgm::title);
	UIWidgetUtil::setVisible(group_, "img_logo_wait", isWaiting);
	UIWidgetUtil::setVisible(group_, "img_logo_win", hasWon);
	UIWidgetUtil::setVisible(group_, "img_logo_lose", !isWaiting && !hasWon);
	if (hasWon)
		addLoop("img_logo_win", shows::systemScenes, "8_1_3_win_anim", "anim1");

	setNextSchedule();
	UIWidgetUtil::setLabelWithComma(group_, "txt_exchange2", MyUserData::getMyData()->sokko_ooban(), true);
	setVersus();
	setGuildUnionInfo();
	setTimeZones();

	// Taken only here, so that changes by the calls above do not shift the panels below.
	const float loadedHeight = infoHeight_;
	if (isWaiting) {
		// ui::remove answers the height that has become free. If the two panels give 200 and 150,
		// infoHeight_ falls by 350 and the log panel moves up by 350.
		infoHeight_ -= ui::remove(find("img_pnl_reward")) + ui::remove(find("img_pnl_record"));
	} else {
		setResultRewards();
		setContribution();
		// Moved once, after both calls, by the sum of their changes.
		ui::moveBy(find("img_pnl_record"), {0, -(infoHeight_ - loadedHeight)});
	}
	ui::moveBy(find("img_pnl_log"), {0, -(infoHeight_ - loadedHeight)});
	// Comes after the shift, so the log's own change of height does not move its panel.
	setBattleLog();
}

// --- the tabs --------------------------------------------------------------------------------------------------------

void KassenLayer::changeTab(int tab)
{
	static constexpr float belowTheTabs = 480;
	// The order is that of Tab, as is that of heights below; tab indexes both.
	Button* const buttons[] = {UIWidgetUtil::getButtonWidget(group_, getInfoTabButton()),
	                           UIWidgetUtil::getButtonWidget(group_, "btn_log"),
	                           UIWidgetUtil::getButtonWidget(group_, "btn_guild_chat")};
	// The log's button stays disabled for a player who has not joined. Marking the shown tab comes
	// last, because this loop resets the buttons.
	for (Button* const button : buttons)
		UIWidgetUtil::enable(button, button != buttons[logTab] || !KassenUtil::isSokkoNotJoin(status_));
	UIWidgetUtil::selected(buttons[tab]);

	// The result layouts name the first tab's panel differently, so the wrong name would leave it
	// visible under the other tabs.
	UIWidgetUtil::setVisible(group_, hasResultScreen() ? "img_match_result" : "img_match_info", tab == infoTab);
	UIWidgetUtil::setVisible(group_, "img_log", tab == logTab);
	UIWidgetUtil::setVisible(group_, "img_tab_line2", tab != chatTab);
	if (tab == chatTab)
		lobby_.openChat(find("img_all"), this, belowTheTabs);
	else
		lobby_.closeChat();

	// The tabs share one scroll view, so its height has to be set again at each change.
	const float heights[] = {infoHeight_, logHeight_, Lobby::getChatHeight(belowTheTabs)};
	ui::setScrollHeight(scroll_, find("img_all"), heights[tab]);
}
