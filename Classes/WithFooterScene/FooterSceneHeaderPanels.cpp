// What the header's panels show.
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Clock.h"
#include "model/CardDataZukan.h"
#include "model/DeckData.h"
#include "model/ItemData.h"
#include "model/MyUserData.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

// Writes the player's points, counts, names and times into the widgets of the header's panels,
// which it finds by name. `updateLayer` looks up the shown panel in a table and runs the method
// listed for it; panels whose numbers a page knows are filled through methods that the page calls
// itself. The figures come from `MyUserData`, `CardData` and the data pool, so these must be up to
// date before a call. Gauges share one description of their widgets, for the plain display as well
// as for points being spent. The guild war panels also keep `unionBattleTime_` and a timer that
// rewrites the countdown.
struct FooterSceneHeader::Panel {
	const char* name;
	void (FooterSceneHeader::*update)();
};

// A panel may appear once only, as the first match wins, while one method may serve many panels.
// `quests`, `formation` and `fusion` are absent on purpose of use: `updateLayer` leaves them
// alone, and their pages call `updateLayerQuest`, `updateLayerBusyouFormation` and
// `updateLayerBusyouGousei`. A new panel that should fill itself needs a line here.
const FooterSceneHeader::Panel FooterSceneHeader::panels[] = {
    {HeaderPanel::home, &Self::updateLayerMypage},
    {HeaderPanel::questHelpers, &Self::updateLayerQuestHelper},
    {HeaderPanel::gacha, &Self::updateLayerGacha},
    {HeaderPanel::cardPack, &Self::updateLayerCardPack},
    {HeaderPanel::gachaCardList, &Self::updateLayerGacha},
    {HeaderPanel::gachaResult, &Self::updateLayerGachaResult},
    {HeaderPanel::luckyBag, &Self::updateLayerHukubukuro},
    {HeaderPanel::boxGacha, &Self::updateLayerGacha},
    {HeaderPanel::boxGachaResult, &Self::updateLayerHukubukuro},
    {HeaderPanel::miracleGacha, &Self::updateLayerKisekiGacha},
    {HeaderPanel::guild, &Self::updateLayerGuild},
    {HeaderPanel::otherGuild, &Self::updateLayerGuild},
    {HeaderPanel::warlords, &Self::updateLayerBusyouInfo},
    {HeaderPanel::warlordSale, &Self::updateLayerBusyouSell},
    {HeaderPanel::warlordList, &Self::updateLayerBusyouSelect},
    {HeaderPanel::guildWar, &Self::updateLayerUnionBattle},
    {HeaderPanel::guildWarOpponent, &Self::updateLayerUnionBattle},
    {HeaderPanel::tenka, &Self::updateLayerUnionBattle},
    {HeaderPanel::tenkaOpponent, &Self::updateLayerUnionBattle},
    {HeaderPanel::castle, &Self::updateLayerCastle},
    {HeaderPanel::castleEnemy, &Self::updateLayerCastle},
    {HeaderPanel::pictureBook, &Self::updateLayerBusyouZukan},
    {HeaderPanel::friends, &Self::updateLayerFriend},
    {HeaderPanel::friendsFound, &Self::updateLayerFriend},
    {HeaderPanel::invitation, &Self::updateLayerFriendInvite},
    {HeaderPanel::loginBonus, &Self::updateLayerLoginBonus},
    {HeaderPanel::exchange, &Self::updateLayerExchangePrize},
    {HeaderPanel::exchangeTenka, &Self::updateLayerExchangePrize},
    {HeaderPanel::rankings, &Self::updateLayerRankingTop},
    {HeaderPanel::guildWarRanking, &Self::updateLayerRanking},
    {HeaderPanel::tenkaRanking, &Self::updateLayerRanking},
    {HeaderPanel::castleRanking, &Self::updateLayerRanking},
    {HeaderPanel::powerRanking, &Self::updateLayerRanking},
    {HeaderPanel::experienceRanking, &Self::updateLayerRanking},
    {HeaderPanel::pictureBookRanking, &Self::updateLayerRanking},
    {HeaderPanel::endlessRanking, &Self::updateLayerRanking},
    {HeaderPanel::eventRanking, &Self::updateLayerRanking},
    {HeaderPanel::mileExchange, &Self::updateLayerMileExchange},
    {HeaderPanel::warlordPresent, &Self::updateLayerPresentSelect},
    {HeaderPanel::vote, &Self::updateLayerVoteTop},
    {HeaderPanel::voteList, &Self::updateLayerVoteList},
};

void FooterSceneHeader::updateLayer()
{
	LOG_DEBUG("FooterSceneHeader::updateLayerA %s", headerLayerName_.c_str());
	// The methods in the table work on the shown panel, so none of them runs without one. A panel
	// that is shown but not listed is left as it is.
	if (getShownPanel())
		for (const Panel& panel : panels)
			if (headerLayerName_ == panel.name)
				return (this->*panel.update)();
}

// --- gauges ----------------------------------------------------------------------------------------------------------

/// Points as digits and as a bar. Red lies over both while points are being spent.
struct FooterSceneHeader::Gauge {
	// These are names and not widgets, so one gauge serves every panel whose layout uses the same
	// names.
	const char *digits, *redDigits;
	const char *bar, *redBar;
	const char* secondBar; // some panels have another one in the same place

	// Moves the bars only. The digits are left to the caller, since they read differently while
	// points are being spent.
	void set(Widget* panel, int value, int max) const
	{
		setBar(panel, bar, value, max);
		if (secondBar)
			setBar(panel, secondBar, value, max);
	}
	/// With nothing being spent.
	void show(Widget* panel, int value, int max) const
	{
		// Red left from an earlier spending goes first. Battle points have no End method, so this
		// is what takes their red away.
		hideRed(panel);
		UIWidgetUtil::setVisible(panel, "txt_countdown", true);
		UIWidgetUtil::setAtlasLabel(panel, digits, format("%d/%d", value, max));
		set(panel, value, max);
	}
	void hideRed(Widget* panel) const
	{
		UIWidgetUtil::setVisible(panel, redDigits, false);
		UIWidgetUtil::setVisible(panel, redBar, false);
	}

	/// In whole percent.
	static void setBar(Widget* panel, const char* name, int value, int max)
	{
		// A panel without this bar is passed over. The product is taken in 64 bits, so large
		// values cannot overflow, and the division drops the fraction: 7 of 30 gives 700 / 30 =
		// 23. A maximum of 0 or less gives an empty bar and no division by zero.
		if (auto* const bar = WidgetTree(panel).find<LoadingBar>(name))
			bar->setPercent(max > 0 ? float(std::int64_t(value) * 100 / max) : 0);
	}

	static const Gauge actionPoints, battlePoints;
};

// Mind the names: action points sit in the widgets with "bp", battle points in those with "rp".
const FooterSceneHeader::Gauge FooterSceneHeader::Gauge::actionPoints{"dgtxt_bp", "dgtxt_bp_red", "img_header_bp_gauge",
                                                                      "img_header_bp_gauge_red", "bar_header_bp_gauge"};
const FooterSceneHeader::Gauge FooterSceneHeader::Gauge::battlePoints{"dgtxt_rp", "dgtxt_rp_red", "img_header_rp_gauge",
                                                                      "img_header_rp_gauge_red", nullptr};

// Splits the gauge in two. The normal bar jumps to what will be left, while the red one starts at
// the old length and is shortened by `updateGaugeDown`. Spending 8 of 20 points with a maximum of
// 40 sets the normal bar to 30 percent and leaves the red one at 50, to shrink to 30 as the page
// counts down.
void FooterSceneHeader::startGaugeDown(Widget* panel, const Gauge& gauge, int value, int max, int to)
{
	const auto* const bar = WidgetTree(panel).find<LoadingBar>(gauge.bar);
	if (!panel)
		return;
	// Read before anything moves, as the last step below overwrites this bar.
	const float percent = bar ? bar->getPercent() : 0;
	LOG_DEBUG("gauge = %f, apTo = %d, apMax = %d", double(percent), to, max);
	// Only the maximum stays in the normal digits, such as "/40"; the red digits supply the
	// falling number in front of it.
	UIWidgetUtil::setAtlasLabel(panel, gauge.digits, format("/%d", max));
	UIWidgetUtil::setVisible(panel, gauge.redDigits, true);
	UIWidgetUtil::setVisible(panel, gauge.redBar, true);
	// Writes the red digits and a red bar computed from `value`. The next step then replaces that
	// bar length with the one seen until now, so the red starts without a jump.
	updateGaugeDown(panel, gauge, value, max);
	if (auto* const red = WidgetTree(panel).find<LoadingBar>(gauge.redBar))
		red->setPercent(percent);
	gauge.set(panel, to, max);
}

void FooterSceneHeader::updateGaugeDown(Widget* panel, const Gauge& gauge, int value, int max)
{
	// The blanks keep the number where it stood, left of the maximum.
	const std::size_t blanks = format("/%d", max).size();
	// With 18 of 40 the text is "18" and three blanks, as many as "/40" has characters.
	UIWidgetUtil::setAtlasLabel(panel, gauge.redDigits, std::to_string(value) + std::string(blanks, ' '));
	Gauge::setBar(panel, gauge.redBar, value, max);
}

static int getApMax(int max)
{
	// Only a negative maximum stands for the player's own. A 0 is taken as given and leaves the
	// bar empty.
	return max < 0 ? MyUserData::getMyData()->apMax() : max;
}
static int getBpMax(int max)
{
	return max < 0 ? MyUserData::getMyData()->bpMax() : max;
}

void FooterSceneHeader::updateLayerQuest_ForGaugeDown_Start(int value, int max, int to, std::string_view panel)
{
	startGaugeDown(getHeaderPanel(panel), Gauge::actionPoints, value, getApMax(max), to);
}

void FooterSceneHeader::updateLayerQuest_ForGaugeDown_Update(int value, int max, std::string_view panel)
{
	updateGaugeDown(getHeaderPanel(panel), Gauge::actionPoints, value, getApMax(max));
}

void FooterSceneHeader::updateLayerQuest_ForGaugeDown_End(std::string_view panel)
{
	// Hides the red and no more. The normal digits still read "/40" from the start, so the page
	// has to fill the panel again, for example with `updateLayerQuest`.
	Gauge::actionPoints.hideRed(getHeaderPanel(panel));
}

void FooterSceneHeader::updateLayerCastle_ForGaugeDown_Start(int value, int max, int to, std::string_view panel)
{
	// The castle siege spends action points too, so it shares the quest gauge and differs only in
	// the panel. `updateLayerQuest_ForGaugeDown_End` therefore fits it as well.
	updateLayerQuest_ForGaugeDown_Start(value, max, to, panel);
}

void FooterSceneHeader::updateLayerCastle_ForGaugeDown_Update(int value, int max, std::string_view panel)
{
	updateLayerQuest_ForGaugeDown_Update(value, max, panel);
}

void FooterSceneHeader::updateLayerKassen_ForGaugeDown_Start(int value, int max, int to, std::string_view panel)
{
	// The same course with the battle point widgets, and with the battle point maximum when `max`
	// is negative.
	startGaugeDown(getHeaderPanel(panel), Gauge::battlePoints, value, getBpMax(max), to);
}

void FooterSceneHeader::updateLayerKassen_ForGaugeDown_Update(int value, int max, std::string_view panel)
{
	updateGaugeDown(getHeaderPanel(panel), Gauge::battlePoints, value, getBpMax(max));
}

// --- action points ---------------------------------------------------------------------------------------------------

void FooterSceneHeader::updateLayerQuest(std::string_view title, std::string_view subtitle, bool withTitles, int value,
                                         int max, int seconds)
{
	static constexpr int mostMinutes = 99;
	const Ref<MyUserData> player = MyUserData::getMyData();
	if (value < 0)
		value = player->calcApNow();
	// Settled before the seconds, because the time to the next point is worked out only while
	// points are below the maximum.
	max = getApMax(max);
	// The time since `apTime`, cut to the current interval, is taken from a whole interval. If a
	// point took 180 seconds and 400 had passed, 400 % 180 = 40 and 140 would remain. With full
	// points and no time from the page, `seconds` stays negative, which means no countdown.
	if (seconds < 0 && value < max)
		seconds = MyUserData::secondsForPoint -
		          int((ZKNetConnection::getCurrentTime() - player->apTime()) % MyUserData::secondsForPoint);

	// Taken by name, so the quest panel is filled even while another one is shown.
	Widget* const panel = getHeaderPanel(HeaderPanel::quests);
	Gauge::actionPoints.show(panel, value, max);
	// Negative seconds clear the text. Otherwise 125 gives "02:05". Minutes stop at 99 to keep two
	// digits, but the seconds run on: 7000 gives "99:40".
	UIWidgetUtil::setLabel(panel, "txt_countdown",
	                       seconds < 0 ? std::string()
	                                   : format("%02d:%02d", std::min(seconds / 60, mostMinutes), seconds % 60));

	// Without titles the pictures stay as they were, so a page can refresh its points and keep its
	// heading.
	if (!withTitles)
		return;
	const auto setTitle = [panel](const char* name, std::string_view picture) {
		// An empty name hides the picture and loads nothing; a later call with a name brings it
		// back.
		UIWidgetUtil::setVisible(panel, name, !picture.empty());
		if (!picture.empty())
			UIWidgetUtil::setImage(panel, name, picture);
	};
	setTitle("img_header_title", title);
	setTitle("img_header_subtitle", subtitle);
}

void FooterSceneHeader::updateLayer_forAP(int value, std::string_view name)
{
	Widget* const panel = getHeaderPanel(name);
	const Ref<MyUserData> player = MyUserData::getMyData();
	// A 0 is a real amount here; only a negative value asks for the player's current points.
	const int now = value < 0 ? player->calcApNow() : value;
	UIWidgetUtil::setAtlasLabel(panel, Gauge::actionPoints.digits, format("%d/%d", now, player->apMax()));
	// Moves the bars without `show`, so the countdown and any red on this panel are left
	// untouched.
	Gauge::actionPoints.set(panel, now, player->apMax());
}

void FooterSceneHeader::updateLayerCastle()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	// Uses the full display, so red from a finished spending disappears whenever the castle panel
	// is updated.
	Gauge::actionPoints.show(getShownPanel(), player->calcApNow(), player->apMax());
}

// --- the guild war ---------------------------------------------------------------------------------------------------

/// What the server says of the player's league ("league_entry_status").
enum LeagueStatus {
	// These numbers are compared with what the server sends, so they must not be renumbered.
	atWar = 0,
	notEntered = 1,
	warIsNear = 2,
	betweenWars = 3,
	warIsNext = 4,
	firstWithoutTime = 11, // to 13
	lastWithoutTime = 13
};

/// When the war ends or the next one begins; −1 when nobody knows.
static std::int64_t getUnionBattleTime(int status)
{
	const QVDataPool& pool = dataPool();
	switch (status) {
	case atWar:
		return pool.getLongLong("union_battle.end_time");
	case warIsNear:
	case warIsNext:
		return pool.getLongLong("union_battle.begin_time");
	// Between wars the first value of the first schedule entry counts. With no schedule, or an
	// empty one, `next_league_begin` takes its place.
	case betweenWars: {
		const Array* const schedule = pool.getArray("union_battle.schedule_notice");
		if (!schedule || schedule->isEmpty())
			return pool.getLongLong("next_league_begin");
		return comController::getArrayParamLongLongInt(comController::getArrayParamArray(schedule, 0), 0);
	}
	default:
		// Covers players who have not entered, the states 11 to 13 and every number not listed
		// above. The caller then starts no countdown.
		return -1;
	}
}

void FooterSceneHeader::updateBattlePoints()
{
	// Works on whichever panel is shown and leaves the league's time alone, so a recovery can
	// refresh the points without a new countdown.
	const Ref<MyUserData> player = MyUserData::getMyData();
	Gauge::battlePoints.show(getShownPanel(), player->bpNow(), player->bpMax());
	Gauge::battlePoints.set(getShownPanel(), player->bpNow(), std::max(player->bpMax(), 1));
}

void FooterSceneHeader::updateLayerUnionBattle()
{
	Widget* const panel = getShownPanel();
	const int status = dataPool().getInt("league_entry_status");
	updateBattlePoints();

	// These states have no time to show, so the whole time picture is hidden: 1, and 11 to 13.
	const bool hasNoTime = status == notEntered || (status >= firstWithoutTime && status <= lastWithoutTime);
	UIWidgetUtil::setVisible(panel, "img_header_time", !hasNoTime);
	// Battle points can be recovered only while a war is going on; in every other state the button
	// is disabled.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(panel, "btn_recover_bp"), status == atWar);

	unionBattleTime_ = getUnionBattleTime(status);
	// Both −1 and a 0 from the pool mean that no time is known, so no countdown is started from
	// here.
	if (unionBattleTime_ <= 0)
		return;
	// The device's clock is read for the log alone. The countdown goes by the server's time, so a
	// wrong clock on the device shows up here as a difference.
	const std::int64_t serverTime = ZKNetConnection::getCurrentTime(), deviceTime = clock::getUnixSeconds();
	LOG_INFO("league_entry_status:%d,start:%d,current:%d,now:%d,diff:%d", status, int(unionBattleTime_),
	         int(serverTime), int(deviceTime), int(serverTime - deviceTime));
	// Called once directly, so the text is right at once and not only after the first interval of
	// the timer.
	updateUnionBattleTime();
	schedule({this, &FooterSceneHeader::updateUnionBattleTime}, 1);
}

void FooterSceneHeader::updateUnionBattleTime()
{
	static constexpr int soon = 300; // seconds
	// Worked out anew from the fixed moment on each call and not counted down, so a late or missed
	// call causes no drift.
	const std::int64_t left = unionBattleTime_ - ZKNetConnection::getCurrentTime();
	const char* what = "開戦まで";
	// The status is read again each time, so the wording follows the pool while the timer runs.
	// During a war the text changes at five minutes: 301 seconds left still give the plain
	// wording, 300 the warning.
	if (dataPool().getInt("league_entry_status") == atWar)
		what = left <= soon ? "まもなく終了!" : "終戦まで";
	UIWidgetUtil::setLabel(getShownPanel(), "txt_time2", what);
	UIWidgetUtil::setLabel(getShownPanel(), "txt_time1", convBatteTimeString(left));
}

std::string FooterSceneHeader::convBatteTimeString(std::int64_t seconds)
{
	// A moment that has passed stays at "00:00:00" and does not turn negative.
	const int left = int(std::max<std::int64_t>(seconds, 0));
	// Hours are not broken up into days: 93784 seconds give "26:03:04".
	return format("%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60);
}

// --- the player ------------------------------------------------------------------------------------------------------

/// A number of the pool, with commas.
static void setNumber(Widget* panel, std::string_view name, std::string_view path)
{
	UIWidgetUtil::setLabelWithComma(panel, name, dataPool().getInt(path), true);
}

void FooterSceneHeader::updateLayerMypage()
{
	// From level 999 on there is no next level, and −1 is what `rookie` gives for a player who is
	// no beginner.
	static constexpr int highestLevel = 999, noBeginner = -1;
	Widget* const panel = getShownPanel();
	const QVDataPool& pool = dataPool();
	const Ref<MyUserData> player = MyUserData::getMyData();

	// The text is set first, because the place of the marker below depends on the width of the
	// name.
	UIWidgetUtil::setLabel(panel, "txt_name", player->playerName());
	if (auto* const name = WidgetTree(panel).find<TextWidget>("txt_name")) {
		name->setTouchable(true);
		UIWidgetUtil::setTextLinkUnderBar(name);
		if (Widget* const marker = panel->getByName("img_marker_saihai")) {
			// Puts the marker where the name ends and keeps its height. With the name at x 40 and
			// the right edge of its own rectangle at 120, the marker goes to 160. It is placed but
			// stays hidden.
			marker->setPosition({name->getPosition().x + name->getOwnRect().getMaxX(), marker->getPosition().y});
			marker->setVisible(false);
		}
	}
	UIWidgetUtil::setLabel(panel, "txt_level", format("Lv.%d", player->playerLevel()));
	setNumber(panel, "txt_money", "pc.real_money_point");
	// The pool already holds a percentage, so the maximum is 100 and the bar takes the number as
	// it is.
	Gauge::setBar(panel, "img_bar_exp", pool.getInt("pc.exp_percentage_to_next_level"), 100);
	UIWidgetUtil::setLabel(panel, "txt_next_nam",
	                       player->playerLevel() >= highestLevel
	                           ? "-"
	                           : comController::addComma(pool.getInt("pc.exp_left_to_next_level")));

	const int beginnerDays = player->rookie();
	// A beginner on the last day, with 0 days left, still has the icon.
	UIWidgetUtil::setVisible(panel, "img_icon_beginner", beginnerDays != noBeginner);
	UIWidgetUtil::setLabel(panel, "txt_beginner", format("残り%d日", beginnerDays));
}

void FooterSceneHeader::updateLayerFriend()
{
	setNumber(getShownPanel(), "txt_friend2", "pc.friend_num");
	setNumber(getShownPanel(), "txt_friend3", "pc.friend_num_max");
	UIWidgetUtil::setVisible(getShownPanel(), "11511_btn_review", true);
}

void FooterSceneHeader::updateLayerLoginBonus()
{
	// There is nothing to fill on this panel; updating it hides it.
	getShownPanel()->setVisible(false);
}

void FooterSceneHeader::updateLayerGuild()
{
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(getShownPanel(), "btn_ranking"));
}

// --- warlords --------------------------------------------------------------------------------------------------------

/// Blue while there is room for all warlords, then red.
static void setCountColor(Widget* panel)
{
	static constexpr Color tooMany{230, 18, 18}, enough{51, 153, 204};
	// A full box is still blue: 50 of 50 is blue, 51 of 50 is red. The limit can change with a
	// purchase, so the colour is set on every update.
	const Color color = CardData::getCardDataCount() > CardData::getCardDataCountMax() ? tooMany : enough;
	UIWidgetUtil::setLabelColor(panel, "txt_number_2", color);
	UIWidgetUtil::setLabelColor(panel, "txt_number_3", color);
}

// Shared by the list, the sale and the fusion panel, which name their three numbers alike. The
// colour goes on both the count and the limit.
static void setCoinsAndCount(Widget* panel)
{
	UIWidgetUtil::setLabelWithComma(panel, "txt_number_1", MyUserData::getMyData()->coin(), true);
	UIWidgetUtil::setLabelWithComma(panel, "txt_number_2", CardData::getCardDataCount(), true);
	UIWidgetUtil::setLabelWithComma(panel, "txt_number_3", CardData::getCardDataCountMax(), true);
	setCountColor(panel);
}

void FooterSceneHeader::updateLayerBusyouInfo()
{
	UIWidgetUtil::setLabel(getShownPanel(), "txt_number_2", CardData::getCardDataCount());
	// Here the slash is part of the label, unlike in `setCoinsAndCount`, which writes the bare
	// limit.
	UIWidgetUtil::setLabel(getShownPanel(), "txt_number_3", format("/%d", CardData::getCardDataCountMax()));
	setCountColor(getShownPanel());
}

void FooterSceneHeader::updateLayerBusyouSelect()
{
	setCoinsAndCount(getShownPanel());
}

void FooterSceneHeader::updateLayerBusyouGousei(std::string_view title)
{
	// Taken by name, since the page calls this itself and the table does not list the panel.
	Widget* const panel = getHeaderPanel(HeaderPanel::fusion);
	setCoinsAndCount(panel);
	if (!title.empty())
		UIWidgetUtil::setImage(panel, "img_header_title_0", title);
}

void FooterSceneHeader::updateLayerBusyouFormation(int boon, int chiun, int saiun)
{
	static constexpr int withoutLuck = 100; // percent
	Widget* const panel = getHeaderPanel(HeaderPanel::formation);
	const auto set = [panel](const char* image, const char* label, int value) {
		// Each bonus is shown as the whole rate: 20 becomes 120. At 0 or below its picture is
		// hidden and the label keeps its old text.
		UIWidgetUtil::setVisible(panel, image, value > 0);
		if (value > 0)
			UIWidgetUtil::setLabelWithComma(panel, label, value + withoutLuck, true);
	};
	set("img_boon", "txt_boon", boon);
	set("img_chiun", "txt_chiun", chiun);
	set("img_saiun", "txt_saiun", saiun);
}

void FooterSceneHeader::updateLayerBusyouZukan()
{
	int all = 0;
	std::string owned, total;
	// This call returns the number owned and also fills `all`, so it has to come before the total
	// is turned into text. 1234 of 2000 reads "1,234/2,000".
	UIWidgetUtil::intToStringComma(CardDataZukan::getZukanNum(all), owned);
	UIWidgetUtil::intToStringComma(all, total);
	UIWidgetUtil::setLabel(getShownPanel(), "txt_number_3", owned + "/" + total);
}

void FooterSceneHeader::updateLayerQuestHelper()
{
	// Closing the deck list runs `updateLayer`, which comes back here, so a newly chosen deck
	// shows its name.
	UIWidgetUtil::setLabel(getShownPanel(), "txt_deckname", DeckData(-1).getName());
}

// --- what the player has to spend, rankings --------------------------------------------------------------------------

void FooterSceneHeader::updateLayerGacha()
{
	setNumber(getShownPanel(), "txt_money", "pc.real_money_point");
}

void FooterSceneHeader::updateLayerGachaResult()
{
	updateLayerGacha();
	// The result panel shows the same money as the other gacha panels, but its ranking button is
	// disabled at every update.
	UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(getShownPanel(), "btn_ranking"));
}

void FooterSceneHeader::updateLayerExchangePrize()
{
	UIWidgetUtil::setLabelWithComma(getShownPanel(), "txt_quantity2", MyUserData::getMyData()->sokko_ooban(), true);
}

void FooterSceneHeader::updateLayerMileExchange()
{
	setNumber(getShownPanel(), "txt_data2", "total_mile");
}

void FooterSceneHeader::updateLayerPresentSelect()
{
	UIWidgetUtil::setLabelWithComma(getShownPanel(), "txt_number", ItemData::getPresentTicketCount(), true);
	UIWidgetUtil::setLabel(getShownPanel(), "txt_member", ItemData::getPresentTicketName());
}

void FooterSceneHeader::updateLayerVoteList()
{
	// The button for the interim result is there only while the pool marks the middle period with
	// a value other than 0.
	UIWidgetUtil::setVisible(getShownPanel(), "btn_result1", dataPool().getInt("event_period.is_middle_period") != 0);
}

void FooterSceneHeader::updateLayerRankingTop()
{
	ui::playTap();
	UIWidgetUtil::setVisible(getShownPanel(), "btn_sokko", false);
}

void FooterSceneHeader::updateLayerRanking()
{
	// All ranking panels read the same entry, so it must belong to the ranking now on show.
	const std::int64_t updated = dataPool().getLongLong("last_updated");
	// Without a time, 0 or less, the date is hidden, so neither an old one nor the start of the
	// epoch appears.
	UIWidgetUtil::setVisible(getShownPanel(), "txt_date2", updated > 0);
	if (updated > 0)
		UIWidgetUtil::setLabelEpochToYmd(getShownPanel(), "txt_date2", updated, epochDateTime);
}
