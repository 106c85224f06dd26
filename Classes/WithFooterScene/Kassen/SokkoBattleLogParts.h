// One attack as a row of the war's log; it hangs by the middle of its upper edge and is as high as its size says. What
// is tapped is told as a notice.
#pragma once

#include "Classes/WithFooterScene/Kassen/GuildWarLogEntry.h"

class SokkoBattleLogParts : public Widget {
public:
	static constexpr char playerNotice[] = "EVENT_SOKKO_LINK_PLAYER_BUTTON";   ///< "player_id"
	static constexpr char cheerNotice[] = "EVENT_SOKKO_BATTLE_CHEER_BUTTON";   ///< "player_id", "player_name"
	static constexpr char detailNotice[] = "EVENT_SOKKO_BATTLE_DETAIL_BUTTON"; ///< "idx"

	/// `status` is a LeagueEntryStatus: cheers are for others, while the war runs.
	static Ref<SokkoBattleLogParts> create(const Array* entry, int index, int status);

private:
	SokkoBattleLogParts(const Array* entry, int index) : entry_(entry), index_(index) {}
	void setParam(Widget* panel, int status);
	void setView(Widget* panel);

	void onPlayer() { postPlayer(playerNotice, entry_.playerID, entry_.playerName); }
	void onRival() { postPlayer(playerNotice, entry_.rivalID, entry_.rivalName); }
	void onCheer() { postPlayer(cheerNotice, entry_.playerID, entry_.playerName); }
	void detail_button_push();
	static void postPlayer(const char* notice, const std::string& id, const std::string& name);

	const GuildWarLogEntry entry_;
	const int index_;
};
