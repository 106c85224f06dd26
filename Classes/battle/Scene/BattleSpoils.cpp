/*
 * Keeps each drop as a dictionary of decimal texts and sorts them only when asked. The sums and
 * the selections read the type back through getDropType, so the keys written in add() must match
 * those read here.
 */
#include "Classes/battle/Scene/BattleSpoils.h"

#include "util/comController.h"

namespace {

/// The "get_item_type" of drops that aren't items.
constexpr int moneyDrop = 1, experienceDrop = 5, cardDrop = 21;

int getDropType(const Object* drop)
{
	return comController::getDictParamInt(as<const Dictionary>(drop), "get_item_type");
}

// Fills a new array in the order of the drops and leaves the stored list as it is.
template <class Test>
Ref<Array> selectDrops(const Array& drops, Test test)
{
	const Ref<Array> selected = Array::create();
	for (const Ref<Object> drop : drops)
		if (test(getDropType(drop)))
			selected->append(drop);
	return selected;
}

} // namespace

void BattleSpoils::add(const ZKEnemy::Drop& drop)
{
	if (drop.id == 0)
		return;
	const Ref<Dictionary> record = Dictionary::create();
	record->set("get_item_id", std::to_string(drop.id));
	record->set("get_item_type", std::to_string(drop.type));
	record->set("get_item_vol", std::to_string(drop.volume));
	record->set("get_item_new_fg", std::to_string(drop.newFlag));
	record->set("get_item_extra_vol", std::to_string(drop.extraVolume));
	drops_->append(record);
}

int BattleSpoils::getMoney() const
{
	return getVolume(moneyDrop);
}

int BattleSpoils::getExperience() const
{
	return getVolume(experienceDrop);
}

// Adds up the volumes, not the number of drops: two of type 5 with volumes 30 and 20 give 50.
int BattleSpoils::getVolume(int type) const
{
	int volume = 0;
	for (const Ref<Object> drop : *drops_)
		if (getDropType(drop) == type)
			volume = sum(volume, comController::getDictParamInt(as<Dictionary>(drop), "get_item_vol"));
	return volume;
}

Ref<Array> BattleSpoils::getCards() const
{
	return selectDrops(*drops_, [](int type) { return type == cardDrop; });
}

Ref<Array> BattleSpoils::getItems() const
{
	// Defined by exclusion, so a drop of a type unknown here, such as 7, counts as an item.
	return selectDrops(*drops_,
	                   [](int type) { return type != cardDrop && type != moneyDrop && type != experienceDrop; });
}
