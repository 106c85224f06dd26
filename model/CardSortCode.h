// The orders that the sort buttons of card lists stand for. The numbers are kept in settings files.
#pragma once

struct CardSortCode {
	enum : int {
		newest,
		oldest,
		costDown,
		costUp,
		rarityDown,
		rarityUp,
		levelDown,
		levelUp,
		attackDown,
		attackUp,
		powerDown,
		powerUp,
		materialsFirst,
		defenseDown,
		defenseUp,
		hpDown,
		hpUp,
		seekRangeDown,
		seekRangeUp,
		attackSpeedDown,
		attackSpeedUp,
		buunDown,
		chiunDown,
		saiunDown
	};

	/// A CardList::SORT_TYPE; for an unknown code that of the newest first.
	static int getSortType(int code);
	/// What its button says; "" for a code without one.
	static const char* getName(int code);
};
