// How the list of helpers is filtered and sorted, and the player's choice of both, which is kept from one start to the
// next.
#pragma once

#include "util/Game.h"

class CardData;

struct HelperOrder {
	enum Sort : int { unsorted = -1, attack, defence, troops, power, level, rarity, buun, chiun, saiun };
	/// Each kind of boon event has a choice of its own.
	enum SaveType : int { noEvent, buunEvent, chiunEvent, saiunEvent, saveTypeCount };

	int filter = 0; // an attribute; 0 for all
	int sort = attack;

	struct Helper {
		const Dictionary* record;
		const CardData* card;
	};
	/// The places of those that show, in their order. An unknown sort goes by power alone.
	std::vector<int> arrange(const std::vector<Helper>& helpers) const;

	static SaveType getCurrentSaveType();
	/// What the player chose last. The file is read the first time.
	static HelperOrder& getKept(SaveType type);
	/// Writes all of them.
	static void saveSettingDictionary();
	/// The next `getKept` reads the file again.
	static void forget();
};
