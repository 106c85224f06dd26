// One raid of a list.
#pragma once

#include "model/RaidData.h"

class RaidInfoData : public RaidData {
public:
	static Ref<RaidInfoData> create(Dictionary* record) { return createModel<RaidInfoData>(record); }

	std::string guild_name() const { return getString("guild_name"); }
	Dictionary* rank_info() const { return getDictionary("rank_info"); }
	/// The players in it, parsed anew each time; null when the server sent none.
	Ref<Dictionary> pc_list() const;
};
