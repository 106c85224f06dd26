/*
 * Fills the panels of the war page from the data pool and the player's and guild's models. Widgets
 * are found by name under group_, or under one panel where a name occurs in several. Methods that
 * add rows or remove panels also correct infoHeight_ or logHeight_, so these sums hold only once
 * all of them have run. Some steps move widgets from where they stand, and so suit a freshly
 * loaded layout, once. setAttackInfo must come before showTimes, which counts down the combo it
 * stores.
 */
#include "Classes/WithFooterScene/Kassen/KassenLayer.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Kassen/SokkoResultRewardParts.h"
#include "Classes/WithFooterScene/Kassen/SokkoScheduleParts.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "engine/base/Clock.h"
#include "model/GuildData.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "model/UnionData.h"
#include "util/AppUtil.h"
#include "util/comController.h"

static Ref<UnionData> getGuildRecord()
{
	return UnionData::create(dataPool().getDictionary("guild"));
}

/// The first entries of one of the battle's lists.
static std::vector<ScheduleEntry> getBattles(const char* list, int most)
{
	// A missing list gives an empty result, and a short one gives what it has: with most = 3 and
	// two entries, two battles come back.
	const Array* const entries = comController::getDictParamArray(dataPool().getDictionary("union_battle"), list);
	std::vector<ScheduleEntry> battles;
	for (int i = 0; entries && i < std::min(most, entries->size()); ++i)
		battles.emplace_back(entries->get<Array>(i));
	return battles;
}

// --- the two guilds --------------------------------------------------------------------------------------------------

void KassenLayer::setVersus()
{
	// Fills one side of the versus panel. The labels differ only in their prefix and share the
	// digits: "txt_own1" and "txt_enemy1" are the names, 2 to 5 class, region, rank and points. A
	// side that is missing leaves its labels untouched.
	const auto showSide = [&](const Dictionary* side, const std::string& label, void (Self::*onName)()) {
		if (!side)
			return;
		ui::setLine(group_, label + "1", Records::getText(side, "name"));
		// The name doubles as a link: one's own leads to the guild's top page, the rival's to its
		// details.
		UIWidgetUtil::setLabelLinkButton(group_, label + "1", {this, onName}, 0);
		// Both are of one class, unless the server says otherwise: the few best guilds meet those below them.
		const std::string className = Records::getText(side, "level_display_name");
		UIWidgetUtil::setLabel(group_, label + "2",
		                       "階級" + (className.empty() ? getGuildRecord()->level_display_name() : className));
		UIWidgetUtil::setLabel(group_, label + "3",
		                       format("第%d地域", comController::getDictParamInt(side, "group_number")));
		UIWidgetUtil::setLabel(group_, label + "4",
		                       KassenUtil::getSokksenRankStr(comController::getDictParamInt(side, "rank")));
		UIWidgetUtil::setLabel(group_, label + "5",
		                       comController::addComma(comController::getDictParamLongLongInt(side, "point")) + " P");
	};
	const Dictionary* const ally = dataPool().getDictionary("union_battle.ally");
	const Dictionary* const rival = dataPool().getDictionary("union_battle.rival");
	showSide(ally, "txt_own", &Self::button_push_guild);
	showSide(rival, "txt_enemy", &Self::button_push_rival);

	const int ranksGained = comController::getDictParamInt(ally, "rank_diff");
	// Icon and balloon appear only for a gain. The number is written in every case, so a zero or a
	// loss must not be relied on to clear it.
	UIWidgetUtil::setVisible(group_, "img_up_icon", ranksGained > 0);
	UIWidgetUtil::setVisible(group_, "img_up_ballon", ranksGained > 0);
	UIWidgetUtil::setLabel(group_, "txt_own8", ranksGained);
	// The bar is filled with the own share of both guilds' points, and is skipped in layouts that
	// have none.
	if (auto* const bar = as<LoadingBar>(find("bar_point")))
		bar->setPercent(float(KassenUtil::getOwnShare(comController::getDictParamLongLongInt(ally, "point"),
		                                              comController::getDictParamLongLongInt(rival, "point"))));
}

void KassenLayer::setGuildUnionInfo()
{
	const Ref<UnionData> guild = getGuildRecord();
	UIWidgetUtil::setLabel(group_, "txt_guild4",
	                       KassenUtil::getSokksenRankStr(dataPool().getInt("union_battle.ally.rank")));
	UIWidgetUtil::setLabel(group_, "txt_guild5", guild->win());
	UIWidgetUtil::setLabel(group_, "txt_guild6", guild->lose());
	UIWidgetUtil::setLabel(group_, "txt_guild8", guild->level_display_name());
	// The two marks are the ends of a scale from 0 to 100 percent. With "img_cursor_0" at x = 100
	// and "img_cursor_100" at x = 300, a probability of 25 puts the cursor at 150. The cursor is
	// itself the mark for 0, so a second call would start from the moved place.
	if (Widget* const cursor = find("img_cursor_0"))
		cursor->setPositionX(std::lerp(cursor->getPositionX(), ui::getPlace(find("img_cursor_100")).x,
		                               float(std::clamp(guild->rankup_probability(), 0, 100)) / 100));

	const bool risesInClass = dataPool().getInt("guild_rankup") == 1;
	UIWidgetUtil::setVisible(group_, "img_logo_rankup", risesInClass);
	// "txt_guild9" and "txt_guild10" mean different things in the two layouts: before the league
	// they hold the start of the battle and the time of the rewards, afterwards the points of this
	// battle and the guild's total.
	if (status_ == leagueBefore) {
		// Split into its parts here because this label joins date, weekday and time in a form of
		// its own, such as 05/03 and 09:05 with the weekday between them.
		const clock::Date payday = clock::toDate(dataPool().getLongLong("reward_time"));
		UIWidgetUtil::setLabelEpochToYmd(group_, "txt_guild9", dataPool().getLongLong("union_battle.begin_time"),
		                                 epochTime);
		UIWidgetUtil::setLabel(group_, "txt_guild10",
		                       format("%02d/%02d(%s)%02d:%02d頃", payday.month, payday.day,
		                              AppUtil::getWeekdayName(payday.weekday), payday.hour, payday.minute));
	} else {
		UIWidgetUtil::setVisible(group_, "img_balloon", risesInClass);
		UIWidgetUtil::setLabel(
		    group_, "txt_rankinfo",
		    format(
		        "%sより、階級%sに参戦！",
		        UIWidgetUtil::convEpochToYmd(dataPool().getLongLong("next_league_begin"), epochMonthDayWeekday).c_str(),
		        guild->level_display_name().c_str()));
		UIWidgetUtil::setLabel(group_, "txt_guild9",
		                       comController::addComma(dataPool().getLongLong("union_battle.ally.point")) + " P");
		UIWidgetUtil::setLabel(group_, "txt_guild10", comController::addComma(guild->point()) + " P");
	}
}

// --- the running war -------------------------------------------------------------------------------------------------

void KassenLayer::setAttackInfo()
{
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, "btn_sortie"),
	                     MyUserData::getMyData()->playerLevel() >= firstLevel);
	// Kept in members, since showTimes needs them at each update and sets combo_ to 0 when the
	// time is up.
	combo_ = dataPool().getInt("union_battle.ally.combo");
	comboEnd_ = dataPool().getLongLong("union_battle.ally.combo_time");
	UIWidgetUtil::setFont(group_, "txt_sortie_info1", 1);
	// A relative move: each further call would shift the label by another 10.
	ui::moveBy(find("txt_sortie_info1"), {0, -10});
	// Only the first label is used; showTimes writes its two lines there with a line break.
	for (const char* label : {"txt_sortie_info2", "txt_sortie_info3", "txt_sortie_info4"})
		UIWidgetUtil::setVisible(group_, label, false);
}

void KassenLayer::showTimes()
{
	UIWidgetUtil::setVisible(getHeader()->getHeaderPanel(getHeaderPanel()), "img_header_time", false); // one is enough
	// Held at zero, so the clock stops at 00:00:00 after the end instead of counting into negative
	// numbers.
	const int left = int(std::max<std::int64_t>(dataPool().getLongLong("union_battle.end_time") - shownSecond_, 0));
	// 3725 seconds give 01:02:05: 3725 / 3600 is 1, 3725 / 60 is 62 and leaves 2 after % 60, and
	// 3725 % 60 is 5.
	UIWidgetUtil::setLabel(group_, "txt_timeleft", format("%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60));

	// A combo ends in the very second that comboEnd_ names. It then stays at 0 until setAttackInfo
	// reads the pool again.
	if (comboEnd_ <= shownSecond_)
		combo_ = 0;
	const bool isTooYoung = MyUserData::getMyData()->playerLevel() < firstLevel;
	// One balloon serves two messages. The level hint wins over the combo, as a guild's combo is
	// of no use to a player who can't take part yet.
	UIWidgetUtil::setVisible(group_, "img_sortie_ballon", isTooYoung || combo_ > 0);
	if (isTooYoung) // why there is no way out
		UIWidgetUtil::setLabel(group_, "txt_sortie_info1", format("レベル%dから\n参戦できます", firstLevel));
	else if (combo_ > 0)
		UIWidgetUtil::setLabel(group_, "txt_sortie_info1",
		                       format(" %dコンボ発生中!\nコンボ時間残り%s", combo_,
		                              KassenUtil::calcTimeLimit(comboEnd_ - shownSecond_, 0).c_str()));
}

// --- rewards ---------------------------------------------------------------------------------------------------------

void KassenLayer::setNextRewards()
{
	const Ref<UnionData> guild = getGuildRecord();
	UIWidgetUtil::setVisible(group_, "btn_reward", false);
	// The counterpart of setNextReward, which hides its parts below firstLevel: this hint then
	// stands in their place.
	UIWidgetUtil::setVisible(group_, "txt_lv13", MyUserData::getMyData()->playerLevel() < firstLevel);
	const Dictionary* const record = dataPool().getDictionary("guild");
	setNextReward(false, std::to_string(UnionData::displayWins()), guild->next_win_bonus_num(),
	              Goods::read(record, "next_win_bonus_item"));
	const int joins = guild->current_join_count();
	// -1 means that there is no count to show, and becomes a dash rather than a number.
	setNextReward(true, joins == -1 ? "-" : std::to_string(joins), guild->next_join_bonus_num(),
	              Goods::read(record, "next_joins_bonus_item"));
}

void KassenLayer::setNextReward(bool ofJoins, const std::string& count, int missing, const Goods& reward)
{
	static constexpr int words = 6, wordsOfCount = 2;
	// Wins and joins use the same arrangement with numbers 20 apart: label(1) is "txt_guild1" for
	// wins and "txt_guild21" for joins. The amounts don't follow that step and are named one by
	// one.
	const int offset = ofJoins ? 20 : 0;
	const std::string end = ofJoins ? "2" : "", amount = ofJoins ? "txt_guild32" : "txt_guild31";
	const auto label = [&](int number) { return format("txt_guild%d", offset + number); };
	// Three states follow from these two. Below firstLevel every part is hidden; with something
	// missing, count and next reward are shown; with nothing missing, the count and the "complete"
	// text.
	const bool fights = MyUserData::getMyData()->playerLevel() >= firstLevel, isLeft = fights && missing > 0;

	// The first two words belong to the count and stay for everyone who fights. Words 3 to 6 speak
	// of the next reward and go when none is left.
	for (int word = 1; word <= words; ++word)
		UIWidgetUtil::setVisible(group_, format("txt_base_guild%d", offset + word),
		                         word <= wordsOfCount ? fights : isLeft);
	for (const std::string& part : {label(1), std::string(ofJoins ? "img_base2" : "img_base1")})
		UIWidgetUtil::setVisible(group_, part, fights);
	for (const std::string& part : {label(2), label(3), amount, "img_item_base" + end})
		UIWidgetUtil::setVisible(group_, part, isLeft);
	UIWidgetUtil::setVisible(group_, "txt_complete" + end, fights && !isLeft);
	UIWidgetUtil::setLabel(group_, label(1), count);
	// From here on the reward is read, which has a meaning only while one is still to be won.
	if (!isLeft)
		return;
	UIWidgetUtil::setLabelWithComma(group_, label(2), missing, true);
	UIWidgetUtil::setLabel(group_, label(3), reward.getName(Goods::presentName));
	UIWidgetUtil::setLabel(group_, amount, reward.getAmount());
	UIWidgetUtil::setImage(group_, "img_item_dummy" + end, reward.getPicture());
	KiraIcon::addKiraIconLayer(reward.getKira(), KiraIcon::forFaces, group_, "img_item_dummy" + end);
}

void KassenLayer::setResultRewards()
{
	static constexpr float rowStep = 120;
	Widget* const panel = find("img_pnl_reward");
	UIWidgetUtil::setLabel(panel, "txt_title1",
	                       format("第%d合戦で獲得した報酬", dataPool().getInt("union_battle.union_battle_stage")));

	const Dictionary* const bonus = dataPool().getDictionary("union_battle.battle_bonus");
	// The dummy only marks the place of the first row; it is hidden and its position kept.
	const Point first = ui::hideMark(find("img_reward_dummy1"));
	int rows = 0;
	// Only goods with an id take a row, so empty ones leave no gap. The rows go down by 120 each:
	// the third lies 240 below the first.
	for (const Goods& reward : Goods::listOf(bonus))
		if (reward.id > 0)
			ui::add(panel, SokkoResultRewardParts::create(reward, Records::getText(bonus, "title")),
			        first - Point{0, rowStep * float(rows++)});

	// The masks are drawn for one row and for two, so at most one of them is visible, and with
	// three or more rows neither is.
	const bool wasIdle = MyUserData::getMyData()->current_union_point() == 0;
	UIWidgetUtil::setVisible(panel, "img_mask1", wasIdle && rows == 1);
	UIWidgetUtil::setVisible(panel, "img_mask2", wasIdle && rows == 2);
	UIWidgetUtil::setVisible(panel, "txt_no_reward", rows == 0);
	// The layout already has room for one row. Three rows need 240 more, while none or one needs
	// nothing; max keeps an empty list from shrinking the panel.
	const float more = rowStep * float(std::max(rows - 1, 0));
	ui::grow(panel, more);
	ui::grow(find("img_reward_frame"), more);
	// The page must grow by as much as the panel, or its lower end couldn't be scrolled to.
	infoHeight_ += more;
}

void KassenLayer::setContribution()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	Widget* const panel = find("img_pnl_record");
	// Looked up from the panel down, because the reward panel has a "txt_title1" as well.
	UIWidgetUtil::setLabel(panel, "txt_title1", player->playerName() + "の貢献度");
	UIWidgetUtil::setLabel(panel, "txt_title2_1", player->match_battle_count());
	UIWidgetUtil::setLabel(panel, "txt_title3_2", player->match_wins());
	UIWidgetUtil::setLabel(panel, "txt_title4_3", comController::addComma(player->current_union_point()) + "P");
	UIWidgetUtil::setLabel(panel, "txt_record6",
	                       KassenUtil::getSokksenRankStr(player->match_ranking_in_guild()) + "位");
	for (const char* label : {"txt_title5", "txt_record4", "txt_title6", "txt_record5"})
		UIWidgetUtil::setVisible(panel, label, false);
}

// --- the log ---------------------------------------------------------------------------------------------------------

void KassenLayer::setBattleLog()
{
	static constexpr int rowsInPanel = 3, rowsInTab = 6;
	// With entries the panel grows by its rows; without any it is taken out, and the height that
	// remove answers is subtracted. Either way infoHeight_ follows the change.
	if (Widget* const panel = find("img_pnl_log"))
		infoHeight_ += countLogEntries() > 0 ? addLogRows(panel, rowsInPanel) : -ui::remove(panel);

	Widget* const tab = find("img_log");
	const float rows = addLogRows(tab, rowsInTab);
	// Measured after the rows are in, since getLogHeight reads the grown panel.
	logHeight_ = getLogHeight(tab);
	// The button leads to the full log, so it is offered only if the tab leaves something out: six
	// entries fit, the seventh brings it up.
	const bool hasMore = countLogEntries() > rowsInTab;
	UIWidgetUtil::setVisible(tab, "btn_more", hasMore);
	if (Button* const more = UIWidgetUtil::getButtonWidget(tab, "btn_more"); more && hasMore) {
		more->setTap({this, &Self::button_push_log});
		// Makes room for the button below the panel: at y = -40 the height gains 40. This must be
		// read before the move, because the rows are already part of logHeight_ and would be
		// counted twice.
		logHeight_ -= more->getPositionY();
		ui::moveBy(more, {0, -rows});
	}
}

// --- the schedule ----------------------------------------------------------------------------------------------------

void KassenLayer::setNextSchedule()
{
	const std::vector<ScheduleEntry> next = getBattles("schedule_notice", 1);
	// Without a coming battle the time gives way to a waiting text, and the date below falls back
	// to the start of the next league.
	UIWidgetUtil::setLabel(group_, "txt_next_time",
	                       next.empty() ? "マッチング待ち"
	                                    : UIWidgetUtil::convEpochToYmd(next[0].begin, epochTime) + "〜" +
	                                          UIWidgetUtil::convEpochToYmd(next[0].end, epochTime));
	UIWidgetUtil::setLabelEpochToYmd(group_, "txt_date",
	                                 next.empty() ? dataPool().getLongLong("next_league_begin") : next[0].begin,
	                                 epochMonthDayWeekday);
}

void KassenLayer::setNextBattleGuild()
{
	std::vector<ScheduleEntry> next = getBattles("schedule_notice", 1);
	const Dictionary* const battle = dataPool().getDictionary("union_battle");
	// Before the league the pool's own battle is still to come, so once its rival is known it
	// takes the place of whatever the schedule lists.
	if (const Dictionary* const rival = comController::getDictParamDict(battle, "rival");
	    rival && status_ == leagueBefore) {
		// Filled by hand, since the battle is a dictionary, while the schedule's entries are
		// arrays that ScheduleEntry reads itself.
		ScheduleEntry first;
		first.begin = comController::getDictParamLongLongInt(battle, "begin_time");
		first.end = comController::getDictParamLongLongInt(battle, "end_time");
		first.stage = comController::getDictParamInt(battle, "union_battle_stage");
		first.rivalName = Records::getText(rival, "name");
		first.rivalID = Records::getText(rival, "id");
		first.rivalRank = comController::getDictParamInt(rival, "rank");
		next = {first};
	}
	// The panel around the missing battle has another name before the league. Its height leaves
	// infoHeight_ together with it.
	if (next.empty())
		infoHeight_ -= ui::remove(find(status_ == leagueBefore ? "img_pnl_info1" : "img_pnl_next"));
	else
		ui::add(find("img_pnl_dummy0"), SokkoScheduleParts::create(next[0], true), {});
}

void KassenLayer::setNearScheduleList()
{
	static constexpr int slots = 3, mostPast = 2;
	int filled = 0;
	// Continues at the slot where the last call stopped, since filled is shared by both calls.
	const auto fill = [&](const std::vector<ScheduleEntry>& battles, bool areToCome) {
		for (const ScheduleEntry& battle : battles)
			ui::add(find(format("img_pnl_dummy%d", ++filled)), SokkoScheduleParts::create(battle, areToCome), {});
	};
	fill(getBattles("prev_battle", mostPast), false);
	// The coming battles get the slots that the past ones left: one after two past battles, all
	// three when there were none. The order of the two calls matters for this.
	fill(getBattles("schedule_notice", slots - filled), true);
	for (int slot = 1; slot <= slots; ++slot)
		UIWidgetUtil::setVisible(group_, format("img_pnl_dummy%d", slot), slot <= filled);
}

void KassenLayer::setTimeZones()
{
	const Ref<GuildData> guild = GuildData::getCurrent();
	if (!guild || isTenka_)
		return;
	// Other members still see the two time zones, but lose the button that leads to the settings.
	if (!guild->isLeader() && !guild->isSubLeader())
		ui::remove(find("btn_timezone"));
	UIWidgetUtil::setLabel(group_, "txt_timezone1", GuildData::battleJoinString(guild->battleJoin1()));
	UIWidgetUtil::setLabel(group_, "txt_timezone2", GuildData::battleJoinString(guild->battleJoin2()));
}
