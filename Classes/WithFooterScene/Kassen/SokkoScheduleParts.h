// One battle of the schedule as a row of the war's top page. A tap on the opponent is told as a notice.
#pragma once

#include "Classes/WithFooterScene/Kassen/ScheduleEntry.h"

class SokkoScheduleParts : public Widget {
public:
	static constexpr char guildNotice[] = "EVENT_SOKKO_GUILD_DETAIL_BUTTON"; ///< "guild_id"
	static constexpr char settingNotice[] = "EVENT_SOKKO_SETTING_BUTTON";    ///< "battle_id"

	static Ref<SokkoScheduleParts> create(const ScheduleEntry& entry, bool isToCome);
	void setParam(Widget* panel, const ScheduleEntry& entry, bool isToCome);
	/// No button of the row's layout leads here.
	void setting_button_push() { post(settingNotice, "battle_id", battleID_); }

private:
	void detail_button_push() { post(guildNotice, "guild_id", guildID_); }
	static void post(const char* notice, const char* key, const std::string& id);

	std::string guildID_, battleID_;
};
