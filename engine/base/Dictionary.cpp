/*
 * Keeps the entries in one vector in the order they were set, and leaves a hole without a value
 * where a key is removed, or set again before the last place. A lookup tries the place after the
 * last hit, then the filter, then a scan or, in large dictionaries, the hash index. Lookups also
 * write the place they remember, so threads that share a dictionary need a lock even for reading.
 * Holes are closed only while no walk is under way, since walks count places.
 */
#include "engine/base/Dictionary.h"

#include "engine/base/Log.h"
#include "engine/base/Values.h"

namespace engine {

Ref<Dictionary> Dictionary::create()
{
	return new Dictionary;
}

Dictionary::~Dictionary() = default;

std::size_t Dictionary::find(const Key& key) const
{
	const auto isAt = [&](std::size_t place) { return slots_[place].key == key && slots_[place].value; };
	const auto found = [&](std::size_t place) {
		expected_ = std::uint32_t(place + 1);
		return place;
	};
	if (expected_ < slots_.size() && isAt(expected_))
		return found(expected_);
	// Removing a key leaves its bit set, which can cost a needless search but never hides a key.
	if (!key || !(filter_ & getFilterBit(key)))
		return nowhere;

	if (index_.empty()) {
		for (std::size_t place = 0; place < slots_.size(); ++place)
			if (isAt(place))
				return found(place);
		return nowhere;
	}
	const std::size_t mask = index_.size() - 1;
	// Entries of holes stay in the index, so a search goes on past them; only a 0 ends it, and the
	// index is kept at least half empty.
	for (std::size_t at = (key.getHash() >> 32) & mask; index_[at]; at = (at + 1) & mask)
		if (isAt(index_[at] - 1))
			return found(index_[at] - 1);
	return nowhere;
}

/// Was the hole's key set again during a walk that ends at `end`, and now lies beyond that end? Then its turn is at the
/// hole.
bool Dictionary::hasMoved(std::size_t hole, std::size_t end) const
{
	// While a, b, c are walked (end 3), setting b again leaves a hole at 1 and puts b at 3, so b
	// takes its turn at the hole. A key found before the end is met at its own place.
	const std::size_t now = find(slots_[hole].key);
	return now != nowhere && now >= end;
}

void Dictionary::closeHoles() const
{
	std::erase_if(slots_, [](const Slot& slot) { return !slot.value; });
	filter_ = 0;
	for (const Slot& slot : slots_)
		filter_ |= getFilterBit(slot.key);
	if (slots_.size() > mostWithoutIndex)
		buildIndex();
	else
		index_.clear(); // `set` adds to a small dictionary without a look at it
}

void Dictionary::addToIndex(std::size_t place) const
{
	const std::size_t mask = index_.size() - 1;
	std::size_t at = (slots_[place].key.getHash() >> 32) & mask;
	while (index_[at])
		at = (at + 1) & mask;
	index_[at] = std::uint32_t(place + 1);
}

void Dictionary::buildIndex() const
{
	std::size_t size = 4 * mostWithoutIndex;
	// After building, at most a third is filled: 33 slots fit in 128, 43 need 256. The size stays
	// a power of two, as the mask requires.
	while (size < slots_.size() * 3)
		size *= 2;
	index_.assign(size, 0);
	for (std::size_t i = 0; i < slots_.size(); ++i)
		if (slots_[i].value)
			addToIndex(i);
}

Object* Dictionary::get(const Key& key) const
{
	const std::size_t place = find(key);
	return place == nowhere ? nullptr : slots_[place].value.get();
}

void Dictionary::setAnywhere(Key key, Ref<Object> value)
{
	if (!value)
		return remove(key);
	if (!key)
		return;
	if (count_ > 0 && key.isInt() != intKeys_) {
		LOG_WARNING("a dictionary with %s keys takes no key of the other kind", intKeys_ ? "int" : "text");
		return;
	}
	intKeys_ = key.isInt();

	Ref<Object> old; // goes last, since its destructor may look at this dictionary
	if (const std::size_t place = find(key); place != nowhere) {
		old = std::move(slots_[place].value);
		// The last key is at the end already, so only its value changes.
		if (place + 1 == slots_.size()) {
			slots_[place].value = std::move(value);
			return;
		}
		--count_; // its hole keeps the key, for walks under way
	}
	// With 10 values left this waits for 29 slots, so closing holes stays rare.
	if (slots_.size() > 2 * std::size_t(count_) + 8)
		tidy();

	filter_ |= getFilterBit(key);
	slots_.push_back({std::move(key), std::move(value)});
	++count_;
	// An index of 128 takes slots up to 64; the 65th has it rebuilt at 256.
	if (!index_.empty() && index_.size() >= slots_.size() * 2)
		addToIndex(slots_.size() - 1);
	else if (slots_.size() > mostWithoutIndex)
		buildIndex();
}

void Dictionary::set(std::string_view key, std::string_view text)
{
	set(Key(key), Text::create(std::string(text)));
}

void Dictionary::set(std::string_view key, int number)
{
	set(Key(key), Integer::create(number));
}

void Dictionary::set(std::string_view key, double number)
{
	set(Key(key), Double::create(number));
}

void Dictionary::setTruth(std::string_view key, bool truth)
{
	set(Key(key), Boolean::create(truth));
}

void Dictionary::remove(const Key& key)
{
	const std::size_t place = find(key);
	if (place == nowhere)
		return;
	const Ref<Object> old = std::move(slots_[place].value);
	// Without its key the hole can't pass for a moved one if the key is set again during a walk.
	slots_[place].key = Key();
	--count_;
}

void Dictionary::clear()
{
	decltype(slots_) old(walks_ > 0 ? slots_.size() : 0); // a walk still counts the places
	old.swap(slots_);
	index_.clear();
	filter_ = 0;
	count_ = 0;
}

void Dictionary::reserve(int count)
{
	slots_.reserve(std::size_t(std::max(count, 0)));
}

Ref<Array> Dictionary::getKeys() const
{
	Ref<Array> keys = Array::create();
	keys->reserve(count_);
	for (const Slot& slot : slots_)
		if (slot.value)
			keys->append(intKeys_ ? Ref<Object>(Integer::create(slot.key.getNumber()))
			                      : Ref<Object>(Text::create(slot.key.getText())));
	return keys;
}

Ref<Array> Dictionary::getValues() const
{
	Ref<Array> values = Array::create();
	values->reserve(count_);
	// Holes hold null, which append() doesn't take.
	for (const Slot& slot : slots_)
		values->append(slot.value);
	return values;
}

Ref<Dictionary> Dictionary::copy() const
{
	Ref<Dictionary> result = create();
	result->slots_.reserve(std::size_t(count_));
	for (const Slot& slot : slots_)
		if (slot.value)
			result->slots_.push_back(slot);
	result->filter_ = filter_;
	result->count_ = count_;
	result->intKeys_ = intKeys_;
	if (result->slots_.size() > mostWithoutIndex)
		result->buildIndex();
	return result;
}

} // namespace engine
