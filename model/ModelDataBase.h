// The base of the models that look into several records at once, such as CardData and DeckData: typed readers that take
// the record. Any number counts, truncated; a missing value, or one of another kind, reads as 0 or "".
#pragma once

#include "util/Game.h"

class ModelDataBase : public Object {
public:
	static int getInt(const Dictionary* dictionary, std::string_view key);
	static std::string getString(const Dictionary* dictionary, std::string_view key);
	static int getInt(const Array* array, int index);
	static std::string getString(const Array* array, int index);

	static int _getInt(const Dictionary* dictionary, std::string_view key) { return getInt(dictionary, key); }
	static std::string _getString(const Dictionary* dictionary, std::string_view key)
	{
		return getString(dictionary, key);
	}
};
