// What a guild's home page shows.
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarFieldLayer.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Guild/GuildTopLayer.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/org/ScrollBar.h"
#include "net/KamoronExt.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

// The index is the tab number, from 0 for SS to 3 for B. Levels of the guild data run the other
// way, from 4 for SS to 1 for B, and countAwards takes their number from this table's size.
static constexpr const char* awardTabs[] = {"btn_rank_SS", "btn_rank_S", "btn_rank_A", "btn_rank_B"};

// Builds the page in an order that matters. reloadGuild comes first, since it sets guild_ and
// isOwnGuild_, which the steps after it read. The layout has to be loaded before anything looks up
// widgets in group_.
void GuildTopLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::title);
	reloadGuild();
	if (getWithFooterSceneNowPageID() == FooterPageID::otherGuildTop)
		showHeader(HeaderPanel::otherGuild, FooterPageID::guildTop);
	else
		showHeader(HeaderPanel::guild, FooterPageID::menu);

	// Without a record there is nothing to fill in, so a small layout offers only the search, and
	// the camp, texts and buttons are left out.
	if (!guild_->getRecord()) {
		addLayout("5_1_1_lobby_common/no_guild");
		ui::setTap(group_, "btn_search", {this, &Self::onPageButton}, FooterPageID::guildSearch);
		return;
	}
	addLayout("5_1_1_lobby_common");
	arrange();
	reloadView();
	showButtons();
	addLobby();
}

// Chooses the guild to show and whether it is the player's own. It runs on entering and again
// after leaving a guild, when the pool holds a different one.
void GuildTopLayer::reloadGuild()
{
	const QVDataPool& pool = dataPool();
	isOwnGuild_ = mode_ == GuildTopMode::own || mode_ == GuildTopMode::tutorialOwn;
	guild_ = GuildData::create(pool.getDictionary(isOwnGuild_ ? "guild" : "other_guild"), isOwnGuild_);
	// Another guild's record may turn out to be the player's own by its ID. The own data then
	// replaces it, and mode other becomes own, so that later requests and pages treat it as such.
	// The tutorial modes keep their value.
	if (const Ref<GuildData> own = GuildData::getCurrent(); own && own->guildID() == guild_->guildID()) {
		isOwnGuild_ = true;
		guild_ = own;
		if (mode_ == GuildTopMode::other) // by way of a member's profile
			mode_ = GuildTopMode::own;
	}
}

/// The own guild has chat and news between its camp and the rest.
void GuildTopLayer::arrange()
{
	static constexpr Point barPlace{610, 108};
	static constexpr float barHeight = 782, newsBelowTop = 422;
	// How far the page grows, and its parts move up.
	static constexpr float ownGrowth = 1240, chatRise = 200, ownDetailRise = 130, moreButtonRise = -26;
	static constexpr float otherGrowth = 730, otherDetailRise = 640, otherGroundRise = -44;

	// The lengths below are added to the layout's own places, so this is to run once for each
	// loaded layout; a second run would stretch the page again.
	auto* const view = group_->getByName<ScrollView>("scroll_5_1_1");
	if (!view)
		return;
	const float more = isOwnGuild_ ? ownGrowth : otherGrowth;
	view->setInnerSize({view->getInnerSize().width, view->getInnerSize().height + more});
	view->setBounce(false);
	// Heights count from the bottom, so a page that grows by 1240 needs its top part raised by the
	// same 1240 to stay at the upper edge.
	ui::moveBy(group_, "img_guild_top", {0, more});
	const Ref<ScrollBar> bar = ScrollBar::create(view, barHeight);
	bar->setPosition(barPlace);
	addChild(bar);

	if (!isOwnGuild_) {
		ui::moveBy(group_, "img_detail", {0, otherDetailRise});
		ui::moveBy(group_, "img_bg", {0, otherGroundRise});
		// Another guild's page has no chat, so its part is taken out and the method ends before
		// chat and news are made.
		ui::take(group_, "img_chat");
		return;
	}
	if (Widget* const place = group_->getByName("img_chat"))
		place->addNode(ChatLayer::createGuildParts(place->getSize().height, true, false));
	ui::moveBy(group_, "img_chat", {0, chatRise});
	ui::moveBy(group_, "img_detail", {0, ownDetailRise});
	ui::moveBy(group_, "btn_see", {0, moreButtonRise});
	const Ref<GuildTickerLayer> news = GuildTickerLayer::createWithLogList(guild_->getLogList());
	// Uses the inner height after it has grown; the older value would put the news 1240 too low.
	news->setPosition(0, view->getInnerSize().height - newsBelowTop);
	view->addNode(news, 1);
}

// Puts a new field of walking members behind the lobby's other parts. It is called on entering and
// after leaving a guild, and replaces the camp it made before.
void GuildTopLayer::addLobby()
{
	static constexpr Size size{640, 500};
	static constexpr Rect walkway{160, 90, 320, 120};
	static constexpr Point place{0, -120};
	static constexpr int ground = 1;

	Widget* const lobby = group_->getByName("img_lobby");
	if (!lobby)
		return;
	// camp_ is a weak reference: the lobby owns the field, and the check covers both the first
	// call and a camp that is already gone.
	if (camp_)
		camp_->removeFromParent();
	// The mode alone isn't enough, because reloadGuild may have turned other into own while the
	// page is still the one for other guilds.
	const bool withChat = (mode_ == GuildTopMode::own || mode_ == GuildTopMode::tutorialOwn) &&
	                      getWithFooterSceneNowPageID() != FooterPageID::otherGuildTop;
	const Ref<UnitAvatarFieldLayer> field = UnitAvatarFieldLayer::createWithSize(size, walkway, withChat, ground);
	field->setPosition(place);
	lobby->addNode(field, -1);
	field->addAvatar(guild_);
	camp_ = field.get();
}

// Binds the handlers to the buttons, then shows those that fit the player's relation to this
// guild. Buttons are hidden, not removed, so onHttpSuccess can bring some back after an invitation
// is declined.
void GuildTopLayer::showButtons()
{
	static constexpr std::pair<const char*, void (Self::*)()> taps[] = {{"btn_make", &Self::onApplication},
	                                                                    {"btn_make2", &Self::onApplication},
	                                                                    {"btn_join", &Self::onApplication},
	                                                                    {"btn_join2", &Self::onApplication},
	                                                                    {"btn_request", &Self::onApplication},
	                                                                    {"btn_request2", &Self::onApplication},
	                                                                    {"btn_pass", &Self::onDecline},
	                                                                    {"btn_pass2", &Self::onDecline},
	                                                                    {"btn_quit", &Self::onLeave},
	                                                                    {"btn_member_list", &Self::onMemberList},
	                                                                    {"btn_member_join", &Self::onApplicant},
	                                                                    {"btn_member_invite", &Self::onInvitation},
	                                                                    {"btn_setup", &Self::onSetting},
	                                                                    {"btn_record", &Self::onSokkosenRecord},
	                                                                    {"btn_see", &Self::onChatMore},
	                                                                    {"btn_guildlog", &Self::onGuildLog},
	                                                                    {"btn_map", &Self::onOtherMap}};
	// A name can occur more than once in the layout, so the tap is set on each widget that bears
	// it.
	for (const auto& [name, tap] : taps)
		for (Widget* const button : group_->getRoot()->getAllByName(name))
			button->setTap({this, tap});
	if (group_->getByName("img_text_box")) // a layout with a ticker of its own
		ui::setTap(group_, "txt_ticker", {this, &Self::onTickerTap});
	// Both award panels contain the same button names. Searching inside each panel keeps their
	// tabs apart.
	ui::bindChoices(group_->getByName("img_rank"), awardTabs, {this, &Self::onGuildRank});
	ui::bindChoices(group_->getByName("img_rank_tenka"), awardTabs, {this, &Self::onTenkaRank});

	// Both are false for the own guild. The button to request is for another guild that has
	// neither invited the player nor is offered for founding.
	const bool canFound = !isOwnGuild_ && isFounding(), isScouted = !isOwnGuild_ && guild_->scoutFlag() == 1;
	ui::setVisible(group_, {"btn_make", "btn_make2"}, canFound);
	ui::setVisible(group_, {"btn_join", "btn_join2", "btn_pass", "btn_pass2", "btn_become"}, isScouted);
	ui::setVisible(group_, {"btn_request", "btn_request2"}, !isOwnGuild_ && !isScouted && !canFound);
	ui::setVisible(group_, {"btn_member_join", "btn_member_invite", "btn_quit", "btn_guildlog"}, isOwnGuild_);
	if (isOwnGuild_)
		return UIWidgetUtil::setGuildLogBlink(group_);

	// Without the button to leave, the two others of its row move to the middle.
	const Point list = ui::getPlace(group_, "btn_member_list"), quit = ui::getPlace(group_, "btn_quit");
	// A quarter of the way from the first button to the last is half the step between neighbours
	// in a row of three. With places 100, 300 and 500 it is 100, so the remaining two move to 200
	// and 400, evenly around 300.
	const Point halfAPlace{(quit.x - list.x) / 4, 0};
	ui::moveBy(group_, "btn_member_list", halfAPlace);
	// Only a map button at the height of the member list belongs to that row; one elsewhere keeps
	// its place. The height compared is the one read before the move.
	for (Widget* const map : group_->getRoot()->getAllByName("btn_map"))
		if (map->getPositionY() == list.y)
			ui::moveBy(map, halfAPlace);
}

// --- the information -------------------------------------------------------------------------------------------------

static const char* getMoodName(int mood)
{
	static constexpr const char* names[] = {"のんびり", "本気で", "がっつり", "そこそこ"};
	// A mood of 0, a negative one or one past the end gets the first name. The comparison uses the
	// signed size, so negative values aren't turned into large ones.
	return names[mood > 0 && mood < std::ssize(names) ? mood : 0];
}

static const char* getRecruitName(int type)
{
	static constexpr const char* names[] = {"募集しない", "自動承認", "承認制にする"};
	// Type 0 is a valid choice here, so unlike the mood an unknown type falls back to index 1.
	return names[type >= 0 && type < std::ssize(names) ? type : 1];
}

/// In all classes of the guild war.
static int countAwards(const GuildData& guild, int place)
{
	// Adds one place over levels 1 to 4. The place is an index from 0 to 3, so first places of 1,
	// 0, 2 and 5 in the four levels give 8 for index 0.
	int count = 0;
	for (int level = 1; level <= int(std::size(awardTabs)); ++level)
		count += guild.sokkoAwardsWithLevel(level)[std::size_t(place)];
	return count;
}

// Writes guild_ into the texts and panels. It can be called again on the same layout, as after
// leaving a guild, because the parts it adds are cleared first.
void GuildTopLayer::reloadView()
{
	const int rank = guild_->leagueRank();
	const std::pair<const char*, std::string> lines[] = {
	    {"txt_guild_name", guild_->name()},
	    {"txt_guild_id", guild_->searchGuildID()},
	    {"txt_member", guild_->memberCountText()},
	    {"txt_leader", guild_->leaderName()},
	    {"txt_mood", getMoodName(guild_->mood())},
	    {"txt_inviting", getRecruitName(guild_->recruitType())},
	    {"txt_time_0", GuildData::battleJoinString(guild_->battleJoin1())},
	    {"txt_time_1", GuildData::battleJoinString(guild_->battleJoin2())},
	    {"txt_grade", format("階級 %s", guild_->levelDisplayName().c_str())},
	    {"txt_area_num", std::to_string(guild_->groupNumber())},
	    {"txt_guild_rank", rank >= 1 ? std::to_string(rank) : "-"}};
	for (const auto& [label, text] : lines)
		ui::setLine(group_, label, text);
	ui::setParagraph(group_, "txt_message", guild_->message());
	// The settings are open only to the leader and the deputy, and only in their own guild.
	UIWidgetUtil::setVisible(group_, "btn_setup", isOwnGuild_ && (guild_->isLeader() || guild_->isSubLeader()));

	// The pool has the sums of the guild that was asked for last; the own ones are added up.
	const Array* const totals = dataPool().getArray("stats.guild.sokko_awards");
	// For another guild the totals must exist, as the loop reads them without a further check.
	// When they are missing, the labels keep what they had.
	if (isOwnGuild_ || totals)
		for (int place = 0; const char* const label : {"txt_first", "txt_second", "txt_third", "txt_ather"}) {
			UIWidgetUtil::setLabel(group_, label,
			                       isOwnGuild_ ? countAwards(*guild_, place) : intOf(totals->get(place)));
			// Raised after the label is set, since both ways of getting the number need the
			// current place.
			++place;
		}
	setRecordHistory();
	reloadRankView();
	setGuildMemberRanking();
}

/// One past season in its slot of a league's panel.
static void showSeason(Widget* panel, int index, const Dictionary* season)
{
	// Indexed by the season's class, from 0 for C up to 4 for SS.
	static constexpr const char* grades[] = {"511_img_rank_C.png", "511_img_rank_B.png", "511_img_rank_A.png",
	                                         "511_img_rank_S.png", "511_img_rank_SS.png"};

	auto* const slot = WidgetTree(panel).find<ImageView>(format("img_prize_%d", index));
	if (!slot)
		return;
	// A season that wasn't played hides its slot. Clearing the children comes before the early
	// return, so no copy from an earlier call remains or piles up under a new one.
	slot->setVisible(season != nullptr);
	slot->removeAllChildren();
	const Widget* const pattern = panel->getByName("img_prize_info");
	if (!season || !pattern)
		return;
	const int ranking = comController::getDictParamInt(season, "ranking");
	// Ranks 1 to 3 give trophy 3, ranks 4 to 10 give 2. Rank 11 and below, or a missing rank of 0,
	// give 1.
	const int trophy = ranking < 1 || ranking > 10 ? 1 : ranking > 3 ? 2 : 3;
	slot->setPicture(downloadWritablePath() + format("/systemscenes/5_1_1_lobby_common/icon_trophy_%d.png", trophy));

	// The panel's pattern is copied for each slot and stays unchanged itself. The copy is made
	// visible on its own, so the pattern may be hidden in the layout.
	const Ref<Widget> info = pattern->clone();
	// The copy loses its name, so that a later search for img_prize_info finds the pattern and not
	// a filled copy.
	info->setName("");
	info->setVisible(true);
	slot->addChild(info);
	// A class outside 0 to 4 leaves the picture that came with the pattern.
	if (const int grade = comController::getDictParamInt(season, "class"); grade >= 0 && grade < int(std::size(grades)))
		UIWidgetUtil::setImage(info, "img_prize_grade", grades[grade], PictureFrom::frame);
	UIWidgetUtil::setAtlasLabel(info, "dgtxt_prize", std::to_string(comController::getDictParamInt(season, "group")));
	UIWidgetUtil::setLabel(info, "txt_rank", ranking);
}

// Slot i takes entry i of each league's history. An entry that is null makes showSeason hide the
// slot.
void GuildTopLayer::setRecordHistory()
{
	static constexpr int seasons = 5;
	for (int i = 0; i < seasons; ++i) {
		showSeason(group_->getByName("img_record"), i, guild_->rankingHistory(i));
		showSeason(group_->getByName("img_record_tenka"), i, guild_->tenkaRankingHistory(i));
	}
}

void GuildTopLayer::reloadRankView()
{
	static constexpr int highestLevel = 4;
	// Draws one panel: marks the chosen tab and writes its four counts. These are ordered, not
	// indexed by place, so counts[3] goes to txt_rank_10.
	const auto show = [this](const char* name, int tab, const std::array<int, 4>& counts) {
		Widget* const panel = group_->getByName(name);
		ui::showChoice(panel, awardTabs, tab);
		for (std::size_t i = 0; const int place : {1, 2, 3, 10})
			UIWidgetUtil::setLabel(panel, format("txt_rank_%d", place), format("%d 回", counts[i++]));
	};
	// Tab 0 asks for level 4 and tab 3 for level 1. Tabs outside 0 to 3 would leave the range of
	// levels.
	show("img_rank", sokkoTab_, guild_->sokkoAwardsWithLevel(highestLevel - sokkoTab_));
	show("img_rank_tenka", tenkaTab_, guild_->tenkaAwardsWithLevel(highestLevel - tenkaTab_));
}

void GuildTopLayer::onGuildRank(Widget* button)
{
	ui::playTap();
	// The tag is the tab's index in awardTabs. The two panels keep separate tabs, so changing one
	// leaves the other's choice alone.
	sokkoTab_ = button->getTag();
	reloadRankView();
}

void GuildTopLayer::onTenkaRank(Widget* button)
{
	ui::playTap();
	tenkaTab_ = button->getTag();
	reloadRankView();
}

// Lists the three strongest members, each in a row loaded from a layout for its place and laid
// where a mark of the panel stands.
void GuildTopLayer::setGuildMemberRanking()
{
	static constexpr int rowTag = 4000, places = 3;

	Widget* const panel = group_->getByName("img_member_ranking");
	if (!panel)
		return;
	// Rows of an earlier call are found by their shared tag and removed one at a time until none
	// is left; otherwise the new rows would lie over them.
	while (Node* const old = panel->getChildByTag(rowTag))
		old->removeFromParent();
	const Ref<Array> members = guild_->guildMemberPowerSortedList();
	for (int place = 1; place <= places; ++place) {
		const Widget* const mark = panel->getByName(format("img_rank_dummy%d", place));
		// Places count from 1 and the list from 0. A guild of two has no entry for place 3, so
		// that row is skipped.
		const auto* const member = members->get<GuildUserData>(place - 1);
		if (!mark || !member)
			continue;
		const Ref<Widget> row = ui::load(format("5_1_1_lobby_common/pnl_member_ranking%d", place));
		ui::setLine(row, "txt_name", member->playerName());
		UIWidgetUtil::setLabelWithComma(row, "txt_point", member->mainTotalPower(), true);
		row->setPosition(mark->getPosition());
		// The tag lets the next call find this row again.
		panel->addChild(row, 0, rowTag);
	}
}
