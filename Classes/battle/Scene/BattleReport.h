// The two texts with which the result of a guild war tells the server how the battle went. The server expects them
// exactly so, blanks and all.
#pragma once

#include "util/Game.h"

#include <span>

namespace battleReport {

/// [{"card_index": "7","active_id": "105"},…]; empty for an empty log.
std::string writeSkillLog(const Array& log);

struct CardState {
	int id = 0, hp = 0, mostHp = 0;
};

/// What the next battle of a streak begins with: {"1203": {"hp_remain": 850,"hp": 1200},"active_id_base_value": 4500}.
std::string writeInherit(std::span<const CardState> cards, int skillPoints);

} // namespace battleReport
