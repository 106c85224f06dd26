/*
 * Answers the taps on the war page and runs the dialogs that greet the player there. A tap that
 * needs server data sends its request first, and the page opens from the success callback, so it
 * finds the data pool filled. The opening dialogs form a chain: checkDialog leads to
 * collectRewardDialogs, which fills rewardDialogs_, and showNextRewardDialog takes one from the
 * queue at each OK until it is empty and input is given back. inputBlock_ holds the lock on
 * touches, and setInputEnabled is the way to change it.
 */
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Kassen/KassenLayer.h"

#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatInputBox.h"
#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Common/MedalShops.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/InputBlockLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "Classes/layer/TouchOrder.h"
#include "model/DeckData.h"
#include "model/GuildData.h"
#include "model/Records.h"
#include "model/UnionData.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

// --- buttons ---------------------------------------------------------------------------------------------------------

void KassenLayer::bindButtons()
{
	// Several names may share one handler, as layouts name the same button differently.
	// "btn_commander" goes straight to askSchedule and so skips the tap sound that
	// button_push_schedule plays first.
	static const std::pair<const char*, void (Self::*)()> buttons[] = {
	    {"btn_guildlog", &Self::button_push_guildlog}, {"btn_column_rank", &Self::button_push_members},
	    {"btn_explain", &Self::button_push_rules},     {"btn_ranking", &Self::button_push_ranking},
	    {"btn_reward", &Self::button_push_rewards},    {"btn_reward2", &Self::button_push_rewards},
	    {"btn_commander", &Self::askSchedule},         {"btn_more811", &Self::button_push_schedule},
	    {"btn_more812", &Self::button_push_schedule},  {"btn_more813", &Self::button_push_log},
	    {"btn_exchange", &Self::button_push_exchange}, {"btn_sortie", &Self::button_push_sortie},
	    {"btn_appeal", &Self::button_push_appeal},     {"btn_help", &Self::button_push_help},
	    {"btn_map", &Self::button_push_map},           {"btn_timezone", &Self::open<FooterPageID::guildSettings>},
	};
	for (const auto& [name, push] : buttons)
		UIWidgetUtil::setButtonSelector(group_, name, {this, push});

	// Names that stand twice in a layout.
	UIWidgetUtil::setButtonSelector(find("img_pnl_schedule"), "btn_schedule", {this, &Self::button_push_schedule});
	// Searched inside its panel, because the log tab has a "btn_more" of its own, which
	// setBattleLog binds.
	UIWidgetUtil::setButtonSelector(find("img_pnl_log"), "btn_more", {this, &Self::button_push_log});

	// The last argument comes back as the button's tag, which pushTab hands to changeTab, so it
	// must be one of the tab constants.
	UIWidgetUtil::setButtonSelector(group_, getInfoTabButton(), {this, &Self::pushTab}, infoTab);
	UIWidgetUtil::setButtonSelector(group_, "btn_log", {this, &Self::pushTab}, logTab);
	UIWidgetUtil::setButtonSelector(group_, "btn_guild_chat", {this, &Self::pushTab}, chatTab);
}

void KassenLayer::pushTab(Widget* button)
{
	ui::playTap();
	changeTab(button->getTag());
}

void KassenLayer::button_push_guildlog()
{
	ui::playTap();
	QVAPIHelper::callGetLogDetail({this, &Self::open<FooterPageID::guildLog>}, {}, 0);
}

void KassenLayer::button_push_members()
{
	ui::playTap();
	QVAPIHelper::callGuildTop({this, &Self::openMembers}, {}, 0);
}

void KassenLayer::openMembers()
{
	// The member page is opened with a parameter, so this callback stands on its own beside the
	// plain open<> ones.
	const Ref<Dictionary> param = Dictionary::create();
	param->set("list_type", 0);
	setFooterPage(FooterPageID::guildMembers, param);
}

void KassenLayer::button_push_guild()
{
	ui::playTap();
	QVAPIHelper::callGuildTop({this, &Self::open<FooterPageID::guildTop>}, {}, -1);
}

void KassenLayer::button_push_rival()
{
	// The id is read at the tap and not when the name is bound, so it belongs to the battle that
	// the pool holds at that moment.
	showGuild(textOf(dataPool().get("union_battle.rival.id")));
}

void KassenLayer::button_push_guild_detail(Object* notice)
{
	const std::string guild = Records::getText(notice, "guild_id");
	LOG_INFO("button_push_guild_detail guild_id=%s", guild.c_str());
	showGuild(guild);
}

void KassenLayer::button_push_rules()
{
	ui::playTap();
	QVAPIHelper::callUnionRule({this, &Self::open<FooterPageID::guildWarRules>}, {}, -1);
}

void KassenLayer::button_push_ranking()
{
	ui::playTap();
	// The kind of request and the page opened must be switched together, since each page shows the
	// ranking that its own request fetched.
	if (isTenka_)
		RankingRequest(RankingRequest::tenka).callRanking({this, &Self::open<FooterPageID::tenkaRanking>}, {}, 0);
	else
		RankingRequest(RankingRequest::sokko).callRanking({this, &Self::open<FooterPageID::guildWarRanking>}, {}, 0);
}

void KassenLayer::button_push_rewards()
{
	ui::playTap();
	QVAPIHelper::callUnionRewards({this, &Self::open<FooterPageID::guildWarRewards>}, {}, -1);
}

void KassenLayer::button_push_schedule()
{
	ui::playTap();
	askSchedule();
}

void KassenLayer::askSchedule()
{
	QVAPIHelper::callUnionSchedule(0, 0, {this, &Self::open<FooterPageID::guildWarSchedule>}, {}, -1);
}

void KassenLayer::button_push_log()
{
	ui::playTap();
	QVAPIHelper::callUnionLog({this, &Self::open<FooterPageID::guildWarLog>}, {}, -1);
}

void KassenLayer::button_push_exchange()
{
	ui::playTap();
	// Two requests run in a row: the shop list first, then from onShopList the prizes of the first
	// shop, and then the exchange page opens.
	QVAPIHelper::callExchangeMedalShopList({this, &Self::onShopList}, {}, -1);
}

void KassenLayer::onShopList()
{
	callFirstShopPrizeList({this, &Self::open<FooterPageID::medalExchange>});
}

void KassenLayer::button_push_sortie()
{
	ui::playTap();
	askOpponent();
}

void KassenLayer::askOpponent()
{
	// The deck index is read at each call. onOpponentError passes this method on as a callback, so
	// a repeated request uses the deck chosen by then, and no tap sound is played again.
	QVAPIHelper::callUnionBattleConfirm(false, DeckData::getUseDeckIndex(), false,
	                                    {this, &Self::open<FooterPageID::guildWarOpponent>},
	                                    {this, &Self::onOpponentError}, -1);
}

void KassenLayer::onOpponentError()
{
	RefusedRequest::explain({this, &Self::askOpponent});
}

void KassenLayer::button_push_appeal()
{
	ui::playTap();
	QVAPIHelper::callAppeal({this, &Self::onAppealSuccess}, {}, -1);
}

void KassenLayer::onAppealSuccess()
{
	static constexpr int leadersMessage = 21, membersMessage = 28;
	const Ref<GuildData> guild = GuildData::getCurrent();
	// Message 21 goes to the leader and 28 to everyone else, also when no current guild is known.
	// If no dialog can be made, the steps below still run.
	if (const Ref<DialogLayer> dialog =
	        DialogLayer::createByDataID(guild && guild->isLeader() ? leadersMessage : membersMessage))
		dialog->show();
	// Switched off only after success, so an appeal that failed can be tried again.
	UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(group_, "btn_appeal"));
	ChatAPIManager::getInstance().onAppealSuccess();
}

void KassenLayer::button_push_help()
{
	static constexpr int helpMessage = 12;
	ui::playTap();
	if (const Ref<DialogLayer> dialog = DialogLayer::createByDataID_Large(helpMessage))
		dialog->show();
}

void KassenLayer::button_push_map()
{
	ui::playTap();
	LOG_INFO("KassenLayer::button_push_map()");
	setFooterPage(FooterPageID::conquestMap);
}

// --- the dialogs with which the page opens ---------------------------------------------------------------------------

void KassenLayer::setInputEnabled(bool on)
{
	// The block itself is the state: input is on exactly while inputBlock_ is null. Asking for the
	// state that already holds does nothing, so a second block is never stacked on the first.
	if (on == !inputBlock_)
		return;
	if (on) {
		// The member is emptied before the node leaves its parent, so it no longer refers to the
		// block while that is taken down.
		std::exchange(inputBlock_, nullptr)->removeFromParent();
	} else {
		// The block lies behind the popups, because the reward dialogs must still take the OK that
		// finally lifts it.
		const Ref<Node> block = InputBlockLayer::create(touchOrder::behindPopup);
		addChild(block);
		inputBlock_ = block;
	}
	// The back key, the footer and the header lie outside the block's reach, so they are switched
	// along with it.
	allowBackKey(on);
	if (WithFooterScene* const hub = getWithFooterScene())
		hub->setFooterAndHeaderTouchEnable(on);
}

void KassenLayer::checkDialog()
{
	// When the beginner's cheer is shown, the rewards wait for its callback; otherwise they are
	// collected at once.
	if (!ChatInputBox::showBeginnerCheer({this, &Self::collectRewardDialogs}))
		collectRewardDialogs();
}

static Ref<DialogLayer> createRewardDialog(const char* title, const std::string& achieved, const Goods& reward,
                                           DialogLayer::Answer onOK)
{
	// The line breaks keep a gap in the message, where the item is drawn between the two texts.
	static constexpr std::size_t linesForTheItem = 17;
	LOG_INFO("itemid:%d,itemnum:%d,itemtype:%d", reward.id, reward.number, reward.type);
	const Ref<Dictionary> item = Dictionary::create();
	item->set("icontype", reward.type);
	item->set("text", reward.getName(Goods::presentName));
	item->set("text2", reward.getAmount());
	item->set("filename", reward.getPicture());
	// Only cards have this entry; for other goods the key is left out instead of being set to
	// zero.
	if (reward.isCard())
		item->set("kiracard", std::to_string(reward.getKira()));
	return DialogLayer::createOKItems(title,
	                                  achieved + "達成！\n達成報酬を獲得しました。" +
	                                      std::string(linesForTheItem, '\n') + "報酬一覧から報酬を受け取ってください。",
	                                  Array::create({item}), onOK);
}

/// Each flag counts once.
static bool takeFlag(int step, const std::string& key)
{
	Dictionary* const player = dataPool().getDictionary("pc");
	const int flag = comController::getDictParamInt(player, key);
	LOG_INFO("type:%d,flag:%d", step, flag);
	// Written back to the data pool, so the same reward isn't announced again when the page is
	// next opened with the same data.
	if (flag != 0)
		player->set(key, 0.0);
	return flag != 0;
}

void KassenLayer::collectRewardDialogs()
{
	// Each row ties a flag of "pc" to the bonus in "guild" that it announces and to the win count
	// named in the title.
	static constexpr struct {
		const char *flag, *bonus;
		int (*countWins)();
	} spans[] = {
	    {"daily_mission_flag", "just_daily_wins_bonus", UnionData::dailyWins},
	    {"league_mission_flag", "just_league_wins_bonus", UnionData::leagueWins},
	    {"period_mission_flag", "just_period_wins_bonus", UnionData::periodWins},
	};
	const DialogLayer::Answer next{this, &Self::showNextRewardDialog};
	const Dictionary* const guild = dataPool().getDictionary("guild");
	int step = 0;
	for (const auto& span : spans) {
		// The step is counted before the flag is tested, so the logged numbers stay fixed: 1
		// daily, 2 league, 3 period and 4 for the joins, even if earlier ones are skipped.
		if (!takeFlag(++step, span.flag))
			continue;
		LOG_INFO("rewardDialog rewardType=%d,daily=%d,league=%d,period=%d", step, UnionData::dailyWins(),
		         UnionData::leagueWins(), UnionData::periodWins());
		// A flag without a reward is used up all the same, but gives no dialog.
		if (const Goods reward = Goods::read(guild, span.bonus); reward.id != 0)
			rewardDialogs_.push_back(
			    createRewardDialog("累計勝利回数　報酬", format("%d勝", span.countWins()), reward, next));
	}

	const Array* const joins = comController::getDictParamArray(guild, "just_joins_bonus");
	// takeFlag stands first in the condition so that the flag is cleared even when the list is
	// missing.
	if (takeFlag(++step, "joins_mission_flag") && joins)
		for (const auto each : *joins) {
			const auto* const bonus = as<Dictionary>(each);
			const Goods reward = Goods::read(bonus, "item");
			// The first entry without an item ends the list; entries after it are not looked at.
			if (reward.id == 0)
				break;
			rewardDialogs_.push_back(createRewardDialog(
			    "累計参加回数　報酬", format("%d回", comController::getDictParamInt(bonus, "battle_count")), reward,
			    next));
		}
	// Starts the chain. With nothing collected it goes straight to giving input back.
	showNextRewardDialog();
}

void KassenLayer::showNextRewardDialog()
{
	if (rewardDialogs_.empty()) {
		setInputEnabled(true);
		return;
	}
	// Every queued dialog has this method as its OK answer, so each one brings up the next. It is
	// shown before it is popped, because the queue's reference goes with the pop.
	rewardDialogs_.front()->show();
	rewardDialogs_.pop_front();
}
