/*
 * Runs the castle page, either with the open siege's castles and history or with a layout for
 * those who must wait or lack the level. `initializeViewAll` chooses the layout by the pool's
 * flags, and `changeMode` switches between siege, history and chat. Panels put in by the lists are
 * kept in `listed_`, so that a reload can replace them without loading the layout again. Each
 * layout pass must set both content heights before `changeMode` sizes the scroll area. Requests
 * fill the pool, and their callbacks then rebuild the lists or open another page.
 */
#include "Classes/WithFooterScene/Castle/CastleLayer.h"

#include "Classes/WithFooterScene/Castle/CastleBossParts.h"
#include "Classes/WithFooterScene/Castle/CastleHistoryParts.h"
#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

static constexpr float leastHeight = 960;

void CastleLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	initializeViewAll();
	setHeader(HeaderPanel::castle, FooterPageID::home);
	notices::observe(CastleBossParts::chooseNotice, {this, &Self::choose_button_push});
	notices::observe(CastleHistoryParts::updateNotice, {this, &Self::onHistoryUpdate});
	scheduleUpdate();
}

void CastleLayer::update(float)
{
	static constexpr int gaugeEvery = 10;
	// The header's AP is refreshed on every tenth frame, not on each one.
	if (++frames_ % gaugeEvery == 0)
		getHeader()->updateLayer_forAP(-1, HeaderPanel::castle);
}

// --- the views -------------------------------------------------------------------------------------------------------

bool CastleLayer::isSiegeOpen()
{
	// Both flags are needed: the siege must be on and the player's level high enough. If either is
	// lacking, the page takes a waiting layout.
	return dataPool().getInt("location_state") == 1 && dataPool().getInt("is_level_reached") == 1;
}

void CastleLayer::initializeViewAll()
{
	static constexpr int ground = 3;
	// `onList` can come here while a layout is on screen, so the old one is taken out first.
	if (group_)
		group_->removeFromParent();
	// The waiting layouts don't fill the history, and `changeMode` turns the history tab off when
	// it is empty. Old records left here would keep that tab on.
	history_.clear();
	isNoRaid_ = !isSiegeOpen();
	if (isNoRaid_)
		initLayerNoRaid();
	else
		initLayer();
	Lobby::build(group_, ground);
}

void CastleLayer::initLayer()
{
	loadLayout("10_1_1_castle_siege");
	for (int mark = 1; mark <= 5; ++mark)
		UIWidgetUtil::setVisible(group_, format("img_pnl_dummy%d", mark), false);
	const Widget* const frame = find("img_frame_info2");
	// Measured straight after loading, because `setLists` moves and resizes these widgets. Later
	// passes count from these values, so repeated reloads don't add up. The second value is the
	// gap from the frame's bottom to the button: a frame at -500 with height 600 and a button at
	// -1130 give 30.
	loaded_ = {ui::getHeight(frame),
	           ui::getPlace(frame).y - ui::getHeight(frame) - ui::getPlace(find("btn_more1011s")).y,
	           ui::getPlace(find("btn_more1011l")).y};
	initLayerHeader();
	setLists();
	setNextReward();
	rewardDialogFirst();
	UIWidgetUtil::setLabel(
	    group_, "txt_next1",
	    getPeriod("raid_info.current_raid_begin", "raid_info.current_raid_end", epochMonthDayWeekTime, "〜"));
}

void CastleLayer::initLayerNoRaid()
{
	const bool isLevelReached = dataPool().getInt("is_level_reached") != 0;
	loadLayout(isLevelReached ? "10_1_1_castle_siege/10_1_2_next_siege" : "10_1_1_castle_siege/10_1_1_lv10");
	// There are no lists here to measure, so both tabs get the least height.
	siegeHeight_ = historyHeight_ = leastHeight;
	initLayerHeader();
	if (isLevelReached) {
		UIWidgetUtil::setLabel(
		    group_, "txt_next1",
		    getPeriod("next_siege_begin", "next_siege_end", epochMonthDayWeekTime).value_or(castle::noDateText));
		UIWidgetUtil::setLabel(group_, "txt_next2",
		                       "現在、攻城戦は行われておりません。\n次回開戦日までお待ちください。");
	} else {
		// Without the level, the reward button is still offered while a siege is on.
		UIWidgetUtil::setVisible(group_, "btn_reward", dataPool().getInt("location_state") == 1);
	}
	changeMode(siegeTab);
}

void CastleLayer::initLayerHeader()
{
	static constexpr struct {
		const char* name;
		void (Self::*push)();
	} buttons[] = {{"btn_ranking", &Self::pushRanking},
	               {"btn_reload", &Self::pushReload},
	               {"btn_reward", &Self::pushReward},
	               {"btn_guildlog", &Self::pushGuildLog}};
	static constexpr std::pair<const char*, int> roads[] = {{"btn_explain", FooterPageID::castleRules},
	                                                        {"btn_quest", FooterPageID::questTop},
	                                                        {"btn_more1011s", FooterPageID::castleHistory},
	                                                        {"btn_more1011l", FooterPageID::castleHistory}};
	for (const auto& [name, push] : buttons)
		UIWidgetUtil::setButtonSelector(group_, name, {this, push});
	// The target page travels as the button's tag, which `pushPage` reads back.
	for (const auto& [name, page] : roads)
		UIWidgetUtil::setButtonSelector(group_, name, {this, &Self::pushPage}, page);
	// Tags count up from `siegeTab`, so the names must stay in the order of the arrays in
	// `changeMode`, which the tag indexes.
	for (int tab = siegeTab; const char* name : {"btn_siege", "btn_log", "btn_guild_chat"})
		UIWidgetUtil::setButtonSelector(group_, name, {this, &Self::pushTab}, tab++);

	ui::setLine(group_, "txt_guild_name", dataPool().getString("guild.name").value_or(""));
	UIWidgetUtil::setLabelLinkButton(group_, "txt_guild_name", {this, &Self::pushGuild}, 0);
	for (int mark = 21; mark <= 26; ++mark)
		UIWidgetUtil::setVisible(group_, format("img_pnl_dummy%d", mark), false);
}

// --- castles and history ---------------------------------------------------------------------------------------------

void CastleLayer::setLists()
{
	// The exchange empties `listed_` at once and keeps the old panels alive until the loop has
	// removed them from their parents.
	for (const Ref<Widget>& old : std::exchange(listed_, {}))
		old->removeFromParent();
	// The history must be read first, since `setCastleLayer` also lays out the history frame under
	// the castles. `changeMode` comes last because it needs both heights; it also brings the page
	// back to the siege tab.
	history_ = Records::at("raid.raid_history_list");
	setCastleLayer();
	setHistoryLayer();
	changeMode(siegeTab);
}

void CastleLayer::setCastleLayer()
{
	static constexpr float margin = 118;
	// The player's own castles come before those of the guild.
	std::vector<Ref<Dictionary>> raids = Records::at("raid.pc_raid_list");
	for (const Ref<Dictionary>& raid : Records::at("raid.guild_raid_list"))
		raids.push_back(raid);
	SoundManager::sharedInstance()->playBGM(raids.empty() ? bgm::title : bgm::camp);
	LOG_INFO("timediff:%d", dataPool().getServerTimeDiff());

	Widget* const list = find("img_siege");
	Point place = ui::getPlace(find("img_pnl_dummy1"));
	// The distance between two marks keeps its sign, so adding it moves down. With marks at -100
	// and -350, three castles stand at -100, -350 and -600, and what follows starts at -850.
	const float step = ui::getPlace(find("img_pnl_dummy2")).y - place.y;
	for (Dictionary* const raid : raids) {
		listed_.push_back(CastleBossParts::create(
		    raid, CastleParts::isRare(comController::getDictParamDict(raid, "raid_boss_data"))));
		ui::add(list, listed_.back(), place);
		place.y += step;
	}
	// If the layout has a camp frame, it goes under the last castle and pushes the history down by
	// its height.
	if (Widget* const camp = find("img_camp_frame")) {
		camp->setPositionY(place.y);
		place.y -= ui::getHeight(camp);
	}
	// Places are relative to the list and negative downwards, so both are subtracted. A list at
	// -200 whose content ends at -1000 needs 118 + 200 + 1000 = 1318; anything under 960 is raised
	// to that.
	siegeHeight_ = std::max(leastHeight, margin - ui::getPlace(list).y - setHistoryFrame(place.y));
}

// Puts the history frame with up to three records at `top` and returns the y at which the content
// ends, from which `setCastleLayer` gets the page's height.
float CastleLayer::setHistoryFrame(float top)
{
	static constexpr std::size_t slots = 3;
	Widget* const frame = find("img_frame_info2");
	const Point place{ui::getPlace(frame).x, top};
	UIWidgetUtil::setVisible(group_, "img_frame_info2", !history_.empty());
	UIWidgetUtil::setVisible(group_, "btn_more1011s", history_.size() > slots);
	// Without records a panel from another layout fills the place. It goes into `listed_` too, so
	// the next reload removes it.
	if (history_.empty() || !frame) {
		const Ref<Widget> none = CastleParts::loadPanel("10_1_1_lv10", "img_frame_info3");
		none->setVisible(true);
		ui::add(find("img_siege"), none, place);
		listed_.push_back(none);
		return top - ui::getHeight(none);
	}

	// Marks 1 and 2 belong to the castles; the three slots of the frame use marks 3 to 5.
	const auto getSlot = [&](std::size_t slot) { return ui::getPlace(find(format("img_pnl_dummy%d", 3 + int(slot)))); };
	const std::size_t shown = std::min(slots, history_.size());
	for (std::size_t slot = 0; slot < shown; ++slot)
		addHistory(frame, history_[slot], getSlot(slot));
	frame->setPosition(place);
	// The loaded height fits three slots, and each unused one takes a step off. With height 600
	// and a step of 180, a single record leaves 600 - 2 * 180 = 240.
	ui::setHeight(frame, loaded_.frameHeight - (getSlot(0).y - getSlot(1).y) * float(slots - shown));

	const float bottom = top - ui::getHeight(frame);
	Widget* const more = find("btn_more1011s");
	if (!more || !more->isVisible())
		return bottom;
	// The button keeps its loaded gap to the frame, and the same gap is left after it. With the
	// bottom at -1100 and a gap of 30, the button goes to -1130 and the content ends at -1160.
	more->setPositionY(bottom - loaded_.frameToMore);
	return bottom - 2 * loaded_.frameToMore;
}

void CastleLayer::setHistoryLayer()
{
	static constexpr std::size_t mostRows = 10, marks = 6;
	Widget* const list = find("img_log");
	Point place = ui::getPlace(find("img_pnl_dummy21"));
	const Point step = ui::getPlace(find("img_pnl_dummy22")) - place;
	for (std::size_t row = 0; row < std::min(mostRows, history_.size()); ++row) {
		addHistory(list, history_[row], place);
		place = place + step;
	}

	const bool hasMore = history_.size() > mostRows;
	UIWidgetUtil::setVisible(group_, "btn_more1011l", hasMore);
	if (Widget* const more = find("btn_more1011l"); more && hasMore) {
		// The layout places this button for six rows, one for each mark, so ten rows move it by
		// four steps: with a step of -180, 720 lower. Counting from the loaded place keeps reloads
		// from moving it further.
		more->setPositionY(loaded_.largeMoreY + step.y * float(mostRows - marks));
		place.y = more->getPositionY() - more->getSize().height;
	}
	historyHeight_ = std::max(leastHeight, footerRoom - ui::getPlace(list).y - place.y);
}

void CastleLayer::addHistory(Widget* parent, Dictionary* record, Point place)
{
	listed_.push_back(CastleHistoryParts::create(record));
	ui::add(parent, listed_.back(), place);
}

void CastleLayer::onHistoryUpdate()
{
	// Up to three records have a panel in both tabs, so thanks given in one must reach the other.
	// The cast skips castles and the panel for an empty history.
	for (const Ref<Widget>& each : listed_)
		if (auto* const panel = as<CastleHistoryParts>(each))
			panel->updateView();
}

void CastleLayer::changeMode(int tab)
{
	static constexpr float belowTheTabs = 110;
	Button* const buttons[] = {UIWidgetUtil::getButtonWidget(group_, "btn_siege"),
	                           UIWidgetUtil::getButtonWidget(group_, "btn_log"),
	                           UIWidgetUtil::getButtonWidget(group_, "btn_guild_chat")};
	// All buttons are reset before the chosen one is marked, which frees the tab selected before.
	// The history button stays off when there are no records.
	for (Button* const button : buttons)
		UIWidgetUtil::enable(button, button != buttons[historyTab] || !history_.empty());
	UIWidgetUtil::selected(buttons[tab]);

	ui::setVisible(group_, {isNoRaid_ ? "img_next_siege" : "img_siege", "img_reward", "img_open_siege"},
	               tab == siegeTab);
	UIWidgetUtil::setVisible(group_, "img_log", tab == historyTab);
	UIWidgetUtil::setVisible(find("img_log"), "btn_more", false);
	UIWidgetUtil::setVisible(group_, "btn_more1012l", false);

	Widget* const block = find(isNoRaid_ ? "img_next_siege_all" : "img_castle_siege");
	if (tab == chatTab)
		lobby_.openChat(block, this, belowTheTabs);
	else
		lobby_.closeChat();
	// Indexed by tab like the buttons, so the order must match. The chat's height is worked out
	// here, while the other two come from the layout pass.
	const float heights[] = {siegeHeight_, historyHeight_, Lobby::getChatHeight(belowTheTabs)};
	ui::setScrollHeight(find(isNoRaid_ ? "scroll_10_1_2" : "scroll_10_1_1"), block, heights[tab]);
}

// --- rewards ---------------------------------------------------------------------------------------------------------

void CastleLayer::setNextReward()
{
	const std::int64_t next = dataPool().getLongLong("raid.next_reward_point");
	UIWidgetUtil::setLabel(group_, "txt_reward1", comController::addComma(dataPool().getLongLong("raid.achieve")));
	ui::setVisible(group_,
	               {"txt_reward_base21", "txt_reward_base2", "txt_reward_base3", "txt_reward2", "txt_reward_base2_0",
	                "txt_reward3", "txt_reward4", "img_item_base"},
	               next != 0);
	// A next reward at 0 points means that none is left: its labels are hidden and this one takes
	// their place.
	UIWidgetUtil::setVisible(group_, "txt_reward5", next == 0);
	UIWidgetUtil::setLabel(group_, "txt_reward2", comController::addComma(next));
	// Just the first item is shown. The check for an empty list guards `rewards[0]`.
	if (const auto rewards = Goods::listOf(dataPool().getDictionary("raid.next_reward"));
	    next != 0 && !rewards.empty()) {
		ui::setLine(group_, "txt_reward3", rewards[0].getName(Goods::presentName));
		UIWidgetUtil::setImage(group_, "img_item_dummy", rewards[0].getItemIcon());
		UIWidgetUtil::setLabel(group_, "txt_reward4", rewards[0].getAmount());
	}
}

void CastleLayer::rewardDialogFirst()
{
	// Starts from the first entry on each pass, and opens the dialogs only if the pool's flag
	// reports rewards reached.
	rewardIndex_ = 0;
	if (dataPool().getInt("pc.raid_mission_flag") != 0)
		rewardDialog();
}

void CastleLayer::rewardDialog()
{
	static constexpr std::size_t linesForTheItems = 17;
	Dictionary* const player = dataPool().getDictionary("pc");
	// Each call takes one entry and moves the index on. The dialog's callback calls this method
	// again, so two entries give two dialogs in turn, and the third call finds nothing and ends
	// the chain.
	const Dictionary* const entry =
	    comController::getArrayParamDict(dataPool().getArray("mission_rewards"), rewardIndex_++);
	if (!player || !entry)
		return;

	const Ref<Array> items = Array::create();
	for (const Goods& reward : Goods::listOf(entry)) {
		const Ref<Dictionary> item = Dictionary::create();
		item->set("icontype", reward.type);
		item->set("text", reward.getName(Goods::presentName));
		item->set("text2", reward.getAmount());
		item->set("filename", reward.getItemIcon());
		items->append(item);
	}
	// The empty lines keep room for the item rows between the two parts of the text. A rank of
	// 5000 starts it with "5,000pt".
	const std::string message = comController::addComma(comController::getDictParamLongLongInt(entry, "rank")) +
	                            "pt達成！\n達成報酬を獲得しました。" + std::string(linesForTheItems, '\n') +
	                            "報酬一覧から報酬を受け取ってください。";
	// Under the usual tag in the scene, where the back key and other popups look for a dialog.
	DialogLayer::createOKItems("累計ポイント報酬", message, items, {this, &Self::rewardDialog})->show();
	// Cleared once a dialog is up, so that building the page again doesn't repeat the rewards. The
	// chain itself goes on, since it doesn't read the flag.
	player->set("raid_mission_flag", 0.0);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void CastleLayer::pushTab(Widget* button)
{
	ui::playTap();
	changeMode(button->getTag());
}

void CastleLayer::pushPage(Widget* button)
{
	ui::playTap();
	setFooterPage(button->getTag());
}

void CastleLayer::pushReward()
{
	ui::playTap();
	QVAPIHelper::callRaidReward({this, &Self::open<FooterPageID::castleRewards>}, {}, -1);
}

void CastleLayer::pushGuild()
{
	ui::playTap();
	QVAPIHelper::callGuildTop({this, &Self::open<FooterPageID::guildTop>}, {}, -1);
}

void CastleLayer::pushGuildLog()
{
	ui::playTap();
	QVAPIHelper::callGetLogDetail({this, &Self::open<FooterPageID::guildLog>}, {}, 0);
}

void CastleLayer::pushRanking()
{
	ui::playTap();
	RankingRequest(RankingRequest::castle).callRanking({this, &Self::open<FooterPageID::castleRanking>}, {}, -1);
}

void CastleLayer::choose_button_push(Object* notice)
{
	ui::playTap();
	// The notice carries the raid's ID. If the details can't be had, the list is asked for again
	// and the player stays on this page.
	QVAPIHelper::callCreateRaidDetail(Records::getText(notice, "ID"), {this, &Self::open<FooterPageID::castleEnemy>},
	                                  {this, &Self::askList}, -1);
}

void CastleLayer::pushReload()
{
	ui::playTap();
	askList();
}

void CastleLayer::askList()
{
	QVAPIHelper::callCreateRaidIndex({this, &Self::onList}, {}, -1);
}

void CastleLayer::onList()
{
	// `isNoRaid_` tells which layout is on screen, while `isSiegeOpen` reads the fresh answer.
	// Only if both speak of an open siege are the lists alone replaced; when a siege has begun or
	// ended, or none is on, the whole layout is built anew.
	if (isSiegeOpen() && !isNoRaid_)
		setLists();
	else
		initializeViewAll();
}
