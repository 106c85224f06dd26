// A shared table from keys to objects that remembers the order in which they were set.
//
// The order decides which reward, draw or present is shown first: setting a key again replaces the value and moves the
// key to the end. The keys of one dictionary are all texts or all ints, by the first one that was set.
#pragma once

#include "engine/base/Array.h"
#include "engine/base/Object.h"

#include <cstdint>
#include <memory>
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
	Object* get(std::string_view key) const;
	Object* get(int key) const;
	/// The value if it is a T.
	template <class T, class Key>
	T* get(const Key& key) const
	{
		return as<T>(get(key));
	}
	bool has(std::string_view key) const { return get(key) != nullptr; }
	bool has(int key) const { return get(key) != nullptr; }

	/// A null value removes the key. A key of the other kind is refused with a log line.
	void set(std::string_view key, Ref<Object> value);
	void set(int key, Ref<Object> value);
	void set(std::string_view key, std::string_view text);
	void set(std::string_view key, const char* text) { set(key, std::string_view(text ? text : "")); }
	void set(std::string_view key, int number);
	void set(std::string_view key, double number);
	void set(std::string_view key, bool truth);

	void remove(std::string_view key);
	void remove(int key);
	void clear();

	/// All keys in order: Texts, or Integers.
	Ref<Array> getKeys() const;
	/// All values in order.
	Ref<Array> getValues() const;
	/// A new dictionary with the same values.
	Ref<Dictionary> copy() const;

	/// Walks in insertion order; keys may be removed and set meanwhile. Text keys are read with `key`, int keys with
	/// `number`:  for (auto entry : *dictionary) use(entry.key, entry.value);
	struct Entry {
		std::string key;
		int number;
		Ref<Object> value;
	};
	class Walk {
	public:
		Entry operator*() const;
		Walk& operator++();
		bool operator!=(std::nullptr_t) const;

	private:
		friend class Dictionary;
		explicit Walk(const Dictionary* dictionary);
		Ref<const Dictionary> dictionary_;
		std::uint32_t serial_ = 0; // of the current entry; entries stand in ascending order of it
	};
	Walk begin() const { return Walk(this); }
	std::nullptr_t end() const { return nullptr; }

private:
	struct Slot;
	struct Index;

	std::vector<Slot> slots_;
	std::unique_ptr<Index> index_; // only in large dictionaries
	int count_ = 0;
	bool intKeys_ = false;
};

} // namespace engine
