// The master table of items.
#pragma once

#include "model/ItemData.h"

class StItemDataList : public DataModelBase {
public:
	static Ref<StItemDataList> create(Dictionary* table) { return createModel<StItemDataList>(table); }
	static Ref<StItemDataList> getItemDataList();

	/// Answers "" and 0 for an item that doesn't exist.
	Ref<ItemData> getItemData(std::string_view item) const { return ItemData::create(getDictionary(item)); }
	Ref<ItemData> getItemData(int item) const { return getItemData(std::to_string(item)); }
};
