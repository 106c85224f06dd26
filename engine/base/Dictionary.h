// A shared table from keys to objects that remembers the order in which they were set.
//
// The order decides which reward, draw or present is shown first: setting a key again replaces the value and moves the
// key to the end. The keys of one dictionary are all texts or all ints, by the first one that was set.
#pragma once

#include "engine/base/Array.h"
#include "engine/base/Key.h"
#include "engine/base/Object.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Dictionary final : public Object {
public:
	static Ref<Dictionary> create();
	~Dictionary() override;

	int size() const { return count_; }
	bool isEmpty() const { return count_ == 0; }
	/// True once an int key was set; an empty dictionary is neither.
	bool hasIntKeys() const { return count_ > 0 && intKeys_; }

	/// The value, or null for a missing key.
	Object* get(std::string_view key) const { return get(Key::find(key)); }
	Object* get(int key) const { return get(Key(key)); }
	Object* get(const Key& key) const;
	/// The value if it is a T.
	template <class T, class K>
	T* get(const K& key) const
	{
		return as<T>(get(key));
	}
	bool has(std::string_view key) const { return get(key) != nullptr; }
	bool has(int key) const { return get(key) != nullptr; }

	/// A null value removes the key. A key of the other kind is refused with a log line.
	void set(std::string_view key, Ref<Object> value) { set(Key(key), std::move(value)); }
	void set(int key, Ref<Object> value) { set(Key(key), std::move(value)); }
	void set(Key key, Ref<Object> value)
	{
		const std::uint64_t bit = getFilterBit(key);
		// Most keys are new, in a small dictionary.
		if ((filter_ & bit) == 0 && slots_.size() < mostWithoutIndex && key.isInt() == intKeys_ && key && value) {
			filter_ |= bit;
			slots_.push_back({std::move(key), std::move(value)});
			++count_;
		} else {
			setAnywhere(std::move(key), std::move(value));
		}
	}
	void set(std::string_view key, std::string_view text);
	void set(std::string_view key, const char* text) { set(key, std::string_view(text ? text : "")); }
	void set(std::string_view key, int number);
	void set(std::string_view key, double number);
	template <std::same_as<bool> Truth> // so that no pointer is taken for a truth value
	void set(std::string_view key, Truth truth)
	{
		setTruth(key, truth);
	}

	void remove(std::string_view key) { remove(Key::find(key)); }
	void remove(int key) { remove(Key(key)); }
	void remove(const Key& key);
	void clear();
	void reserve(int count);

	/// All keys in order: Texts, or Integers.
	Ref<Array> getKeys() const;
	/// All values in order.
	Ref<Array> getValues() const;
	/// A new dictionary with the same values.
	Ref<Dictionary> copy() const;

	/// Walks in insertion order; keys may be removed and set meanwhile. Each key that was there at the start comes
	/// once, with its value of that moment, unless it has been removed; new ones wait for the next walk.
	///
	///     for (const auto entry : *dictionary)
	///         use(entry.key, entry.value); // int keys: entry.number
	struct Entry {
		const std::string& key; // lives as long as the entry
		int number;
		Ref<Object> value;
		Key id; // the same key, which costs less to look up and set
	};
	class Walk {
	public:
		Walk(const Walk&) = delete;
		Walk& operator=(const Walk&) = delete;
		~Walk() { --dictionary_->walks_; }

		Entry operator*() const
		{
			const Slot& slot = dictionary_->slots_[at_];
			Object* const value = slot.value ? slot.value.get() : dictionary_->get(slot.key);
			return {slot.key.getText(), slot.key.getNumber(), value, slot.key};
		}
		Walk& operator++()
		{
			++at_;
			skipHoles();
			return *this;
		}
		bool operator!=(std::nullptr_t) const { return at_ < end_; }

	private:
		friend class Dictionary;
		explicit Walk(const Dictionary* dictionary) : dictionary_(dictionary)
		{
			dictionary->tidy();
			++dictionary->walks_;
			end_ = dictionary->slots_.size();
			skipHoles();
		}
		void skipHoles()
		{
			while (at_ < end_ && !dictionary_->slots_[at_].value && !dictionary_->hasMoved(at_, end_))
				++at_;
		}

		Ref<const Dictionary> dictionary_;
		std::size_t at_ = 0, end_;
	};
	Walk begin() const { return Walk(this); }
	std::nullptr_t end() const { return nullptr; }

private:
	/// An entry; or a hole, which has no value. A hole whose key was set again has kept the key, for walks under way.
	struct Slot {
		Key key;
		Ref<Object> value;
	};
	static constexpr std::size_t mostWithoutIndex = 32;
	static constexpr std::size_t nowhere = std::size_t(-1);

	void setTruth(std::string_view key, bool truth);
	void setAnywhere(Key key, Ref<Object> value);
	std::size_t find(const Key& key) const;
	bool hasMoved(std::size_t hole, std::size_t end) const;
	void tidy() const
	{
		if (slots_.size() != std::size_t(count_) && walks_ == 0)
			closeHoles();
	}
	void closeHoles() const;
	void addToIndex(std::size_t place) const;
	void buildIndex() const;
	static std::uint64_t getFilterBit(const Key& key) { return std::uint64_t(1) << (key.getHash() >> 58); }

	// Mutable is what changes without a difference to be seen: the holes, and the ways to find a key.
	using Index = std::vector<std::uint32_t, Memory::Allocator<std::uint32_t>>;
	mutable std::vector<Slot, Memory::Allocator<Slot>> slots_;
	mutable Index index_;                // place + 1 by the key's hash, open addressing; only in large dictionaries
	mutable std::uint64_t filter_ = 0;   // a key whose bit is not in it is not here
	mutable std::uint32_t expected_ = 0; // keys are mostly asked for in order: the place after the last one found
	mutable int walks_ = 0;              // while one is under way no slot moves
	int count_ = 0;
	bool intKeys_ = false;
};

} // namespace engine
