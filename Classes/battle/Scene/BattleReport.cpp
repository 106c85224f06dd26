/*
 * Puts both texts together piece by piece, since separators and blanks belong to the format.
 */
#include "Classes/battle/Scene/BattleReport.h"

namespace battleReport {

std::string writeSkillLog(const Array& log)
{
	std::string text;
	for (const Ref<Object> entry : log) {
		text += text.empty() ? "[{" : ",{";
		// std::exchange yields an empty text for the first pair and a comma for the later ones.
		for (const char* comma = ""; const auto pair : *as<Dictionary>(entry)) {
			LOG_DEBUG("sendskilllog[%s:%f]", pair.key.c_str(), doubleOf(pair.value));
			text += format(R"(%s"%s": "%d")", std::exchange(comma, ","), pair.key.c_str(), intOf(pair.value));
		}
		text += "}";
	}
	return text.empty() ? text : text + "]";
}

std::string writeInherit(std::span<const CardState> cards, int skillPoints)
{
	std::string text = "{";
	// Each card may end with a comma because the base value always follows, even without cards.
	for (const CardState& card : cards)
		text += format(R"("%d": {"hp_remain": %d,"hp": %d},)", card.id, card.hp, card.mostHp);
	return text + format(R"("active_id_base_value": %d})", skillPoints);
}

} // namespace battleReport
