// What the fallen enemies of a battle have left, for its result.
#pragma once

#include "Classes/battle/Unit/ZKEnemy.h"

class BattleSpoils {
public:
	/// One without an id is nothing.
	void add(const ZKEnemy::Drop& drop);

	int getMoney() const;
	int getExperience() const;
	/// Of all drops of a "get_item_type".
	int getVolume(int type) const;

	/// Dictionaries of decimal texts: "get_item_id", "get_item_type", "get_item_vol", "get_item_new_fg",
	/// "get_item_extra_vol".
	Ref<Array> getCards() const;
	/// All but cards, money and experience.
	Ref<Array> getItems() const;

private:
	const Ref<Array> drops_ = Array::create();
};
