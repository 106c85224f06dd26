#include "engine/base/Key.h"

#include <functional>
#include <vector>

namespace engine {

/// All texts that are keys, or were until lately: those without owners are dropped when the table would have to grow.
struct Key::Table {
	std::vector<Shared*> places = std::vector<Shared*>(1024); // open addressing, a power of two
	std::size_t count = 0;

	static Table& get()
	{
		static auto* table = new Table; // never destroyed: dictionaries may go after main has returned
		return *table;
	}

	/// Where the text stands, or where it would.
	std::size_t find(std::string_view text, std::size_t hash) const
	{
		std::size_t at = hash & (places.size() - 1);
		while (places[at] && !(places[at]->hash == hash && places[at]->text == text))
			at = (at + 1) & (places.size() - 1);
		return at;
	}

	void tidy()
	{
		std::vector<Shared*> kept;
		for (Shared* shared : places)
			if (shared && shared->owners > 0)
				kept.push_back(shared);
			else
				delete shared;
		std::size_t size = 1024;
		while (size < kept.size() * 4)
			size *= 2;
		places.assign(size, nullptr);
		count = kept.size();
		for (Shared* shared : kept)
			places[find(shared->text, shared->hash)] = shared;
	}
};

Key::Key(std::string_view text)
{
	Table& table = Table::get();
	const std::size_t hash = std::hash<std::string_view>()(text);
	std::size_t at = table.find(text, hash);
	if (!table.places[at]) {
		if (table.count * 2 >= table.places.size()) {
			table.tidy();
			at = table.find(text, hash);
		}
		table.places[at] = new Shared{std::string(text), hash, 0};
		++table.count;
	}
	bits_ = reinterpret_cast<std::uintptr_t>(table.places[at]);
	own();
}

Key Key::find(std::string_view text)
{
	const Table& table = Table::get();
	Key key;
	if (Shared* shared = table.places[table.find(text, std::hash<std::string_view>()(text))]) {
		key.bits_ = reinterpret_cast<std::uintptr_t>(shared);
		key.own();
	}
	return key;
}

const std::string& Key::getText() const
{
	static const std::string none;
	return isText() ? getShared()->text : none;
}

} // namespace engine
