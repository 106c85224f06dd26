/*
 * Matches button names with tags through one list of dictionaries, each made by createItem.
 * setButtonNames keeps the usable items and their names at equal indices, and onSelect turns a
 * button's place back into its item's tag. The static lookups scan a list they are given, and the
 * dialog's own versions scan the kept one.
 */
#include "Classes/WithFooterScene/Common/SortDialog2.h"

enum ItemKey { nameKey = 100, tagKey = 101 };

/// Null when no item has the tag.
static const Dictionary* findItem(const Array* items, int tag)
{
	for (int i = 0; items && i < items->size(); ++i)
		if (const auto* const item = items->get<Dictionary>(i);
		    item && item->has(tagKey) && intOf(item->get(tagKey)) == tag)
			return item;
	return nullptr;
}

Ref<SortDialog2> SortDialog2::create(const Array* items, Pressed pressed)
{
	return make<SortDialog2>(items, pressed, -1);
}

Ref<Dictionary> SortDialog2::createItem(std::string_view name, int tag)
{
	Ref<Dictionary> item = Dictionary::create();
	item->set(nameKey, Text::create(std::string(name)));
	item->set(tagKey, Integer::create(tag));
	return item;
}

std::string SortDialog2::getButtonNameByTag(const Array* items, int tag)
{
	const Dictionary* const item = findItem(items, tag);
	return item ? textOf(item->get(nameKey)) : "";
}

bool SortDialog2::isExistTag(const Array* items, int tag)
{
	return findItem(items, tag) != nullptr;
}

// An entry that is no dictionary is left out of both lists: of A, broken, B, the button at place 1
// is B in names_ and in items_ alike.
void SortDialog2::setButtonNames(const Array* items)
{
	names_.clear();
	items_->clear();
	for (int i = 0; items && i < items->size(); ++i) {
		auto* const item = items->get<Dictionary>(i);
		if (!item) {
			LOG_ERROR("Classes/WithFooterScene/Busyou/Select/SortDialog: item %d is no dictionary", i);
			continue;
		}
		items_->append(item);
		names_.push_back(textOf(item->get(nameKey)));
	}
}

void SortDialog2::onSelect(Widget* button)
{
	if (const auto* const item = items_->get<Dictionary>(button->getTag()))
		report(button->getTag(), intOf(item->get(tagKey)));
}
