#include "engine/base/Key.h"

#include "engine/base/MainThread.h"

#include <algorithm>
#include <cassert>
#include <cstring>
#include <vector>

namespace engine {

const std::string Key::noText;

namespace {

std::uint64_t hashText(std::string_view text)
{
	constexpr std::uint64_t factor = 0x9E3779B97F4A7C15;
	std::uint64_t hash = text.size() * factor, word = 0;
	for (; text.size() > sizeof word; text.remove_prefix(sizeof word)) {
		std::memcpy(&word, text.data(), sizeof word);
		hash = (hash ^ word) * factor;
		hash ^= hash >> 32;
	}
	word = 0;
	for (const char c : text)
		word = word << 8 | static_cast<unsigned char>(c);
	hash = (hash ^ word) * factor;
	return hash ^ hash >> 32;
}

bool isWordText(std::string_view text)
{
	return std::all_of(text.begin(), text.end(), [](unsigned char c) {
		return c >= 0x80 || c == '_' || (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
	});
}

} // namespace

struct Key::Table {
	std::vector<Shared*> places = std::vector<Shared*>(1024); // open addressing, a power of two
	std::size_t count = 0;
	Shared* last = nullptr;

	static Table& get()
	{
		static auto* table = new Table; // never destroyed: dictionaries may go after main has returned
		return *table;
	}

	/// The shared text, or null when there is none and none is to be made.
	Shared* find(std::string_view text, bool make)
	{
		assert(mainThread::isHere());
		if (last && last->next && last->next->text == text)
			return last = last->next;
		const std::uint64_t hash = hashText(text);
		std::size_t at = getPlace(text, hash);
		if (!places[at]) {
			if (!make)
				return nullptr;
			if (count * 2 >= places.size()) {
				tidy();
				at = getPlace(text, hash);
			}
			places[at] = new Shared{std::string(text), hash, 0, isWordText(text), nullptr};
			++count;
		}
		if (last)
			last->next = places[at];
		return last = places[at];
	}

	/// Where the text stands, or would stand.
	std::size_t getPlace(std::string_view text, std::uint64_t hash) const
	{
		std::size_t at = hash & (places.size() - 1);
		while (places[at] && !(places[at]->hash == hash && places[at]->text == text))
			at = (at + 1) & (places.size() - 1);
		return at;
	}

	/// Drops the texts that no dictionary has any more, and makes room where many are left.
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
		last = nullptr;
		for (Shared* shared : kept) {
			shared->next = nullptr;
			places[getPlace(shared->text, shared->hash)] = shared;
		}
	}
};

Key::Key(std::string_view text)
{
	Shared* const shared = Table::get().find(text, true);
	++shared->owners;
	bits_ = reinterpret_cast<std::uintptr_t>(shared);
}

Key Key::find(std::string_view text)
{
	Key key;
	if (Shared* const shared = Table::get().find(text, false)) {
		++shared->owners;
		key.bits_ = reinterpret_cast<std::uintptr_t>(shared);
	}
	return key;
}

} // namespace engine
