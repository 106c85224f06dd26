// The master table of cards.
#pragma once

#include "model/DataModelBase.h"

class StCardDataList : public DataModelBase {
public:
	static Ref<StCardDataList> create(Dictionary* table) { return createModel<StCardDataList>(table); }

	/// Null when there is no such kind.
	Dictionary* getDictionaryCardData(std::string_view card) const { return getDictionary(card); }
	Dictionary* getDictionaryCardData(int card) const { return getDictionary(std::to_string(card)); }
};
