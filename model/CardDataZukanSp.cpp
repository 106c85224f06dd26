/*
 * Swaps each skill for the mastered one that its master record names, if there is one.
 */
#include "model/CardDataZukanSp.h"

int CardDataZukanSp::getActiveID() const
{
	const int skill = CardDataZukan::getActiveID();
	const int mastered = getInt(findRecord("st.active_skill_data", skill), "super_active_id");
	return mastered > 0 ? mastered : skill;
}

int CardDataZukanSp::getPassiveID(int slot) const
{
	const int mastered = getKiwamiID(slot);
	return mastered > 0 ? mastered : CardDataZukan::getPassiveID(slot);
}

int CardDataZukanSp::getKiwamiID(int slot) const
{
	// Naming the base class matters: this class's getPassiveID calls back here and would never
	// end.
	return std::max(0,
	                getInt(findRecord("st.passive_skill_data", CardDataZukan::getPassiveID(slot)), "super_passive_id"));
}
