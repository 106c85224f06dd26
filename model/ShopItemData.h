// One item of the shop, such as the tea that gives back action points.
#pragma once

#include "model/DataModelBase.h"

class ShopItemData : public DataModelBase {
public:
	static Ref<ShopItemData> create(Dictionary* record) { return createModel<ShopItemData>(record); }
	/// The shop's table, or null.
	static Dictionary* getDataPool();

	int getID() const { return getInt("ID"); }
	std::string getDescription() const { return getString("description"); }
	int getEffect() const { return getInt("effect"); }
	int getPrice() const { return getInt("price"); }
	int getType() const { return getInt("type"); }
};
