// A player whose record keeps name and level in a record of their own, "pc".
#pragma once

#include "model/GuildUserData.h"

class GuildOtherUserData : public GuildUserData {
public:
	static Ref<GuildOtherUserData> create(Dictionary* record) { return createModel<GuildOtherUserData>(record); }

	std::string playerID() const override { return getDicString(getDictionary("pc"), "id"); }
	std::string playerName() const override { return getDicString(getDictionary("pc"), "name"); }
	int playerLevel() const override { return getDicInt(getDictionary("pc"), "level"); }
	int role() const override { return getDicInt(getDictionary("pc"), "role"); }
};
