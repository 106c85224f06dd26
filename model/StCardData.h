// A kind of card, by its master record alone.
#pragma once

#include "model/DataModelBase.h"

// Reads one kind of card from its master record and works out its strength at level 1 and at the
// highest level. Those figures come from a base value and a gain for each level, joined in `grow`,
// while the current ones are read straight from short keys. Nothing is cached, so each call
// computes its result again.
class StCardData : public DataModelBase {
public:
	static Ref<StCardData> create(Dictionary* record) { return createModel<StCardData>(record); }
	/// Null when there is no such kind.
	static Ref<StCardData> createWithID(int card);

	int cardID() const { return getInt("ID"); }
	std::string name() const { return getString("name"); }
	int card_type() const { return getInt("card_type"); }
	int zukan_no() const { return getInt("zukan_no"); }
	int attribute() const { return getInt("attribute"); }
	int rarity() const { return getInt("rarity"); }
	int rank() const { return getInt("rank"); }
	int cost() const { return getInt("cost"); }
	int kira_card() const { return getInt("kira_card"); }

	int gra_id() const { return getInt("gra_id"); }
	int face_gra_id() const { return getInt("face_gra_id"); }
	int event_gra_id() const { return getInt("event_gra_id"); }
	int unit_id() const { return getInt("unit_id"); }

	int level() const { return getInt("lvl"); }
	// A finished figure of the record; it is not derived from the level, the base value or the
	// gain.
	int attack() const { return getInt("atk"); }
	int defense() const { return getInt("def"); }
	// Reads the key `hp`, and `hplv1` and `hp_max` are the matching computed values.
	int buryoku() const { return getInt("hp"); }
	// Added as doubles, so that two large values can't overflow an int before `toInt` narrows the
	// sum.
	int battlePoint() const { return toInt(double(attack()) + defense()); }
	// The same text for each card; the record isn't asked. So it is with the range.
	std::string attackSpeed() const { return "普通"; }
	std::string attackRange() const { return "近"; }

	// --- strength grows evenly with the level: at level 1, and at the highest
	int level_max() const { return getInt("level_max"); }
	int attack_power_base_value() const { return getInt("attack_power_base_value"); }
	int defense_power_base_value() const { return getInt("defense_power_base_value"); }
	int hp_base_value() const { return getInt("hp_base_value"); }
	// Level 1 already includes one gain: base 100 with a gain of 10 gives 110.
	int atklv1() const { return grow(attack_power_base_value(), "attack_power_level_value", 1); }
	int deflv1() const { return grow(defense_power_base_value(), "defense_power_level_value", 1); }
	int hplv1() const { return grow(hp_base_value(), "hp_level_value", 1); }
	// With base 100, a gain of 10 and a highest level of 50 this gives 100 + 10 × 50 = 600.
	int attack_max() const { return grow(attack_power_base_value(), "attack_power_level_value", level_max()); }
	int defense_max() const { return grow(defense_power_base_value(), "defense_power_level_value", level_max()); }
	int hp_max() const { return grow(hp_base_value(), "hp_level_value", level_max()); }

private:
	// The base stands for level 0, so `levels` is the level itself and not the level less one.
	int grow(int base, const char* eachLevel, int levels) const
	{
		// The conversion to double comes before the multiplication, which would otherwise be done
		// in int and could overflow.
		return toInt(base + double(getInt(eachLevel)) * levels);
	}
};
