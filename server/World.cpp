/*
 * Loads the master tables and the JSON files of the content and answers reads from them. The free
 * functions walk and change Json trees by dotted paths. World keeps two such trees and hands out
 * references into them, so what getTable(), getRecord() and getRaw() return lasts only until
 * open() or change() touches that place. get() copies a file instead and runs settle() on the
 * copy, so the time words become numbers for the given moment while the stored words stay for the
 * next call.
 */
#include "server/World.h"

#include "server/Calendar.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"

#include <optional>
#include <ranges>

namespace server {

namespace {

const Json nothing = Json::object();

/// Null for none. Those of an array are called by their numbers.
const Json* findEntry(const Json& tree, const std::string& name)
{
	if (tree.is_object()) {
		const auto found = tree.find(name);
		return found == tree.end() ? nullptr : &*found;
	}
	const int index = engine::parseInt(name);
	// The number must read back as the same text, so "1" finds the second entry while "01" and
	// "1x" find none.
	const bool isThere =
	    tree.is_array() && index >= 0 && std::size_t(index) < tree.size() && std::to_string(index) == name;
	return isThere ? &tree[std::size_t(index)] : nullptr;
}

Json load(const std::string& path)
{
	const auto text = engine::files::read(path);
	// With exceptions off, broken text becomes a discarded value, which is no object. So a missing
	// file, a broken one and one with an array at the top all end in the log line and an empty
	// object.
	Json file = text ? Json::parse(*text, nullptr, false) : Json();
	if (file.is_object())
		return file;
	LOG_ERROR("server: '%s' is missing or no JSON object", path.c_str());
	return Json::object();
}

} // namespace

const Json* find(const Json& tree, std::string_view path)
{
	const Json* at = &tree;
	for (const auto part : path | std::views::split('.')) {
		at = findEntry(*at, {part.begin(), part.end()});
		if (!at)
			return nullptr;
	}
	return at;
}

Json& reach(Json& tree, std::string_view path)
{
	Json* at = &tree;
	for (const auto part : path | std::views::split('.')) {
		const std::string name(part.begin(), part.end());
		// An existing entry of an array is entered by its number. Anything else that is no object,
		// be it a number, a text or an array without that entry, is replaced below by an empty
		// object and its content is lost.
		if (at->is_array() && findEntry(*at, name)) {
			at = &(*at)[std::size_t(engine::parseInt(name))];
			continue;
		}
		if (!at->is_object())
			*at = Json::object();
		at = &(*at)[name];
	}
	// The end of a new path comes back as {} and not as null, so callers that count in it test
	// is_number() first.
	if (at->is_null())
		*at = Json::object();
	return *at;
}

int getInt(const Json& tree, std::string_view path)
{
	const Json* const value = find(tree, path);
	// Fractions are cut, so 3.9 gives 3.
	return value && value->is_number() ? int(value->get<double>()) : 0;
}

std::int64_t getTime(const Json& tree, std::string_view path)
{
	const Json* const value = find(tree, path);
	return value && value->is_number() ? value->get<std::int64_t>() : 0;
}

std::string getText(const Json& tree, std::string_view path)
{
	const Json* const value = find(tree, path);
	return value && value->is_string() ? value->get<std::string>() : "";
}

void merge(Json& to, const Json& from)
{
	if (!to.is_object() || !from.is_object()) {
		to = from;
		return;
	}
	// Merging {"a":{"y":2}} into {"a":{"x":1}} keeps both x and y, while an array under "a" would
	// be replaced whole.
	for (const auto& [key, value] : from.items())
		if (const auto old = to.find(key); old != to.end() && old->is_object())
			merge(*old, value);
		else
			to[key] = value;
}

Json pick(const Json& record, std::initializer_list<const char*> keys)
{
	Json picked = Json::object();
	for (const char* key : keys)
		if (const auto value = record.find(key); value != record.end())
			picked[key] = *value;
	return picked;
}

/// What the words stand for, with amounts such as "+2d-1s" behind them or without.
static std::optional<std::int64_t> findTime(std::string_view word, std::int64_t now)
{
	struct Word {
		std::string_view text;
		std::int64_t (*getTime)(std::int64_t now);
	};
	static constexpr Word words[] = {{"now", [](std::int64_t now) { return now; }},
	                                 {"today", [](std::int64_t now) { return calendar::getDay(now).begin; }},
	                                 {"week", [](std::int64_t now) { return calendar::getWeek(now).begin; }},
	                                 {"week_end", [](std::int64_t now) { return calendar::getWeek(now).end; }},
	                                 {"month", [](std::int64_t now) { return calendar::getMonth(now).begin; }},
	                                 {"month_end", [](std::int64_t now) { return calendar::getMonth(now).end; }}};
	for (const Word& each : words)
		if (each.text == word)
			return each.getTime(now);
	return std::nullopt;
}

/// This month's, as the client's pages about rules read them.
static Json listWeeks(std::int64_t now)
{
	Json weeks = Json::array();
	for (const calendar::Period& week : calendar::getWeeksOfMonth(now))
		weeks.push_back({{"begin", week.begin}, {"end", week.end}, {"is_closed", int(week.end < now)}});
	return weeks;
}

void settle(Json& tree, std::int64_t now)
{
	if (tree.is_structured()) {
		for (Json& value : tree)
			settle(value, now);
		return;
	}
	if (!tree.is_string())
		return;
	// This refers to the text inside the tree and ends with an assignment to it. So the branches
	// return right after theirs, and the last assignment waits until the loop is done.
	const auto& text = tree.get_ref<const std::string&>();
	if (text == "week_name") {
		tree = calendar::getNameOfWeek(now);
		return;
	}
	if (text == "weeks_of_month") {
		tree = listWeeks(now);
		return;
	}
	const std::string_view word = std::string_view(text).substr(0, text.find_first_of("+-"));
	auto time = findTime(word, now);
	if (!time)
		return;
	for (std::string_view rest = std::string_view(text).substr(word.size()); !rest.empty();) {
		// The search starts behind the step's own sign: "+2d-1s" gives "+2d", then "-1s". Endings
		// other than d, h and m count as seconds, and "-90m" takes off 5400.
		const std::string_view step = rest.substr(0, rest.find_first_of("+-", 1));
		const int amount = engine::parseInt(step);
		const char unit = step.back();
		if (unit == 'd')
			time = calendar::addDays(*time, amount);
		else
			*time += std::int64_t(amount) * (unit == 'h' ? 3600 : unit == 'm' ? 60 : 1);
		rest.remove_prefix(step.size());
	}
	tree = *time;
}

void World::open(const std::string& content)
{
	tables_ = load(content + "/served/jsondata/init_datapool.json");
	files_ = Json::object();
	for (const std::string& path : engine::files::list(content + "/server"))
		if (path.ends_with(".json")) {
			// Without a slash rfind() gives npos, and adding 1 makes that 0. The 5 is the length
			// of ".json".
			const std::size_t start = path.rfind('/') + 1;
			files_[path.substr(start, path.size() - start - 5)] = load(path);
		}
}

const Json& World::getTable(const char* table) const
{
	const auto found = tables_.find(table);
	return found == tables_.end() ? nothing : *found;
}

const Json* World::getRecord(const char* table, int id) const
{
	const Json& records = getTable(table);
	const auto found = records.find(std::to_string(id));
	return found == records.end() ? nullptr : &*found;
}

const Json& World::getRaw(const char* file) const
{
	const auto found = files_.find(file);
	return found == files_.end() ? nothing : *found;
}

void World::change(std::string_view path, Json value)
{
	static constexpr std::string_view tables = "tables.";
	(path.starts_with(tables) ? reach(tables_, path.substr(tables.size())) : reach(files_, path)) = std::move(value);
}

Json World::makeRow(const char* kind, const Json& parts) const
{
	Json row = getRaw("rows").value(kind, Json::object());
	// Not deep: a part that is an object replaces the row's object of that name whole, unlike
	// merge().
	row.update(parts);
	return row;
}

Json World::get(const char* file, std::int64_t now) const
{
	Json copy = getRaw(file);
	settle(copy, now);
	return copy;
}

} // namespace server
