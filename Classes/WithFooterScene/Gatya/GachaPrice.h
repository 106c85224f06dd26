// What a draw costs, and how much of that the player has.
#pragma once

#include "util/Game.h"

class GachaData;

struct GachaPrice {
	enum class Currency { stones, tickets, friendship, daily };

	/// Writes what the player holds into an entry of "pc.gacha_list", where the functions below find it.
	static Ref<GachaData> noteHoldings(Dictionary* entry);
	/// As an offer shows it. One that takes tickets or stones asks for tickets as soon as the player has one.
	static GachaPrice of(const GachaData& offer);
	/// As the draw takes it: tickets if there are enough of them, or if nothing else pays.
	static GachaPrice taken(const GachaData& offer);
	static GachaPrice in(Currency currency, const GachaData& offer);

	bool isAffordable() const { return owned >= cost; }
	/// "1,200輝石"
	std::string write(int amount) const;
	/// Title and message of the question before the draw.
	std::string getTitle(const std::string& offerName) const;
	std::string getQuestion() const;

	Currency currency;
	std::string name, unit;
	int owned, cost;
	int draws = 1; // that the cost pays for
};
