// What skills can change of a unit. Passive skills write the skill layer, for the rest of the battle; special skills
// the special layer, for a time.
#pragma once

#include "Classes/battle/Models/Arithmetic.h"

#include <array>

/// A value in three layers.
template <class T>
struct Layered {
	T base{}, skill{};
	/// All that special skills have added, and as much of it as counts.
	T specialTotal{}, special{};

	T get() const { return sum(base, skill, special); }
	bool operator==(const Layered&) const = default;
};

/// Percent points of damage: place 0 holds against everybody, 1 to 4 against one attribute.
struct DamageRates {
	std::array<int, 5> base{}, skill{};

	int get(int attribute) const
	{
		const int all = sum(base[0], skill[0]);
		const auto at = std::size_t(attribute);
		return attribute >= 1 && attribute <= 4 ? sum(all, base[at], skill[at]) : all;
	}
};

struct UnitParameters {
	Layered<int> maxHP, attack, defense;
	/// In frames.
	Layered<float> attackInterval;
	/// In points a frame.
	Layered<float> moveSpeed;
	/// These have no base.
	Layered<int> regeneration, seekRange, attackRange;
	DamageRates give, take;
};
