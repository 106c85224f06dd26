// What doesn't change while the server runs: the master tables and the files of content/server.
#pragma once

#include "server/Json.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace server {

/// By a path such as "pc.cards.12"; null for what isn't there, and so for an empty name behind the last dot.
const Json* find(const Json& tree, std::string_view path);
/// Makes what isn't there, as an object.
Json& reach(Json& tree, std::string_view path);
/// 0 for what isn't there or is no number.
int getInt(const Json& tree, std::string_view path);
/// The same for seconds since 1970, which outgrow an int in 2038.
std::int64_t getTime(const Json& tree, std::string_view path);
std::string getText(const Json& tree, std::string_view path);

/// Puts the entries of objects into each other; everything else replaces what was there.
void merge(Json& to, const Json& from);

/// Some values of a record.
Json pick(const Json& record, std::initializer_list<const char*> keys);

class World {
public:
	/// What is missing or broken counts as empty, with a log line.
	void open(const std::string& content);

	/// A record of a master table; null when there is none.
	const Json* getRecord(const char* table, int id) const;
	const Json& getTable(const char* table) const;

	/// A file of content/server, "draws" for "draws.json", with its times settled: texts such as "now", "now+2d",
	/// "now-90m" (s, m, h, d) are numbers in the result; "today+5d" counts from the last midnight, and content/server's
	/// README.md has the words for weeks and months.
	Json get(const char* file, std::int64_t now) const;
	/// The same without a change.
	const Json& getRaw(const char* file) const;
	/// A row of this kind: what content/server/rows.json has for all of them, with the parts that are its own.
	Json makeRow(const char* kind, const Json& parts) const;

	/// Puts another value in place of what a file says: "war.state" is "state" in war.json, "tables.card_data.101" a
	/// record of a master table.
	void change(std::string_view path, Json value);

private:
	Json tables_, files_;
};

/// Settles the times of a tree in place.
void settle(Json& tree, std::int64_t now);

} // namespace server
