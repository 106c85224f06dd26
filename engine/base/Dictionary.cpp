#include "engine/base/Dictionary.h"

#include "engine/base/Log.h"
#include "engine/base/Values.h"

namespace engine {

namespace {
constexpr std::size_t mostWithoutIndex = 16;
} // namespace

Ref<Dictionary> Dictionary::create()
{
	return new Dictionary;
}

Dictionary::~Dictionary() = default;

std::size_t Dictionary::find(const Key& key) const
{
	if (!key)
		return nowhere;
	if (index_.empty()) {
		for (std::size_t i = 0; i < slots_.size(); ++i)
			if (slots_[i].key == key && slots_[i].value)
				return i;
		return nowhere;
	}
	const std::size_t mask = index_.size() - 1;
	for (std::size_t at = key.getHash() & mask; index_[at]; at = (at + 1) & mask) {
		const std::size_t place = index_[at] - 1;
		if (slots_[place].key == key && slots_[place].value)
			return place;
	}
	return nowhere;
}

void Dictionary::addToIndex(std::size_t place) const
{
	const std::size_t mask = index_.size() - 1;
	std::size_t at = slots_[place].key.getHash() & mask;
	while (index_[at])
		at = (at + 1) & mask;
	index_[at] = std::uint32_t(place + 1);
}

void Dictionary::buildIndex() const
{
	std::size_t size = 4 * mostWithoutIndex;
	while (size < slots_.size() * 3)
		size *= 2;
	index_.assign(size, 0);
	for (std::size_t i = 0; i < slots_.size(); ++i)
		if (slots_[i].value)
			addToIndex(i);
}

/// Closes the holes, unless a walk is under way.
void Dictionary::tidy() const
{
	if (walks_ > 0 || slots_.size() == std::size_t(count_))
		return;
	std::erase_if(slots_, [](const Slot& slot) { return !slot.value; });
	if (!index_.empty())
		buildIndex();
}

Object* Dictionary::get(const Key& key) const
{
	const std::size_t place = find(key);
	return place == nowhere ? nullptr : slots_[place].value.get();
}

void Dictionary::set(Key key, Ref<Object> value)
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
		if (place + 1 == slots_.size()) {
			slots_[place].value = std::move(value);
			return;
		}
		--count_; // its hole keeps the key, for walks under way
	}
	if (slots_.size() > 2 * std::size_t(count_) + 8)
		tidy();

	slots_.push_back({std::move(key), std::move(value)});
	++count_;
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
	slots_[place].key = Key();
	--count_;
}

void Dictionary::clear()
{
	std::vector<Slot> old;
	if (walks_ == 0) {
		old.swap(slots_);
	} else {
		old.resize(slots_.size()); // walks still count the places
		old.swap(slots_);
	}
	index_.clear();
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
	result->count_ = count_;
	result->intKeys_ = intKeys_;
	if (result->slots_.size() > mostWithoutIndex)
		result->buildIndex();
	return result;
}

Dictionary::Walk::Walk(const Dictionary* dictionary) : dictionary_(dictionary)
{
	dictionary->tidy();
	++dictionary->walks_;
	end_ = dictionary->slots_.size();
	skipHoles();
}

Dictionary::Walk::~Walk()
{
	--dictionary_->walks_;
}

/// Stands still at a hole whose key has been moved beyond this walk's end: its turn is here.
void Dictionary::Walk::skipHoles()
{
	for (; at_ < end_; ++at_) {
		const Slot& slot = dictionary_->slots_[at_];
		if (slot.value)
			return;
		if (const std::size_t now = dictionary_->find(slot.key); now != nowhere && now >= end_)
			return;
	}
}

Dictionary::Entry Dictionary::Walk::operator*() const
{
	const Slot& slot = dictionary_->slots_[at_];
	return {slot.key.getText(), slot.key.getNumber(),
	        slot.value ? slot.value : Ref<Object>(dictionary_->get(slot.key))};
}

Dictionary::Walk& Dictionary::Walk::operator++()
{
	++at_;
	skipHoles();
	return *this;
}

} // namespace engine
