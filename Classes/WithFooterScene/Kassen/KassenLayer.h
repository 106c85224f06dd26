// The guild war's top page: the battle, and below it three tabs: the guild's lobby, the war's log, the chat. What it
// shows depends on where the player stands in the league (LeagueEntryStatus), and each of those screens has a layout of
// its own. It is built once, from the reply of QVAPIHelper::callUnionBattle.
//
// The parameter "tab_key" names the tab that is shown first.
#pragma once

#include "Classes/WithFooterScene/Common/Camp/Lobby.h"
#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Kassen/KassenPage.h"

#include <deque>

struct Goods;

class KassenLayer : public KassenPage {
public:
	enum Tab { infoTab = 0, logTab = 1, chatTab = 2 };

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override;

private:
	using Self = KassenLayer;
	/// From this level on a player fights.
	static constexpr int firstLevel = 13;

	// --- the screens and their tabs (KassenLayer.cpp) ---

	/// False for a status that has no screen.
	bool initLayer();
	void initCommonParts();
	void initAbsence();
	void initBefore();
	void initDuring();
	void initResult();
	bool hasResultScreen() const { return status_ == leagueResult || status_ == leagueWaiting; }
	const char* getInfoTabButton() const { return status_ == leagueInProgress ? "btn_senkyou" : "btn_schedule"; }
	void changeTab(int tab);

	// --- their panels (KassenLayerPanels.cpp) ---

	void setVersus();
	void setGuildUnionInfo();
	void setNextRewards();
	/// The participations' widgets are numbered like those of the wins, with an offset.
	void setNextReward(bool ofJoins, const std::string& count, int missing, const Goods& reward);
	void setAttackInfo();
	const char* getHeaderPanel() const { return isTenka_ ? HeaderPanel::tenka : HeaderPanel::guildWar; }
	void showTimes();
	void setNextSchedule();
	void setResultRewards();
	void setContribution();
	void setBattleLog();
	void setNextBattleGuild();
	void setNearScheduleList();
	void setTimeZones();

	// --- buttons (KassenLayerActions.cpp) ---

	void bindButtons();
	void pushTab(Widget* button);
	void button_push_guildlog();
	void button_push_members();
	void openMembers();
	void button_push_guild();
	void button_push_rival();
	void button_push_guild_detail(Object* notice);
	void button_push_rules();
	void button_push_ranking();
	void button_push_rewards();
	void button_push_schedule();
	void askSchedule();
	void button_push_log();
	void button_push_exchange();
	void onShopList();
	void button_push_sortie();
	void askOpponent();
	void onOpponentError();
	void button_push_appeal();
	void onAppealSuccess();
	void button_push_help();
	void button_push_map();

	// --- the dialogs with which the page opens; nothing else takes input meanwhile ---

	void setInputEnabled(bool on);
	void checkDialog();
	void collectRewardDialogs();
	void showNextRewardDialog();

	int status_ = leagueInProgress;
	bool isTenka_ = false;
	Lobby lobby_;

	Weak<Widget> scroll_;
	float infoHeight_ = 0, logHeight_ = 0; // of the first two tabs

	std::int64_t shownSecond_ = 0, comboEnd_ = 0; // by the server's clock
	int combo_ = 0;

	Weak<Node> inputBlock_;
	std::deque<Ref<DialogLayer>> rewardDialogs_;
};
