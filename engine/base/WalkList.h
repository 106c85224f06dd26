// A list that may be changed while it is walked: observers, handlers and timers remove themselves, each other, or add
// new ones inside the very call that walks them.
#pragma once

#include <cstddef>
#include <deque>
#include <utility>
#include <vector>

namespace engine {

template <class T>
class WalkList {
public:
	/// Appends an entry. A walk that is under way doesn't reach it.
	void add(T value) { entries_.push_back({std::move(value), true}); }

	/// Removes all entries for which `test` is true. A walk that is under way doesn't reach them any more.
	template <class Test>
	void removeIf(Test test)
	{
		for (Entry& entry : entries_)
			if (entry.here && test(std::as_const(entry.value)))
				entry.here = false, holes_ = true;
		tidy();
	}

	/// Calls `visit` with each entry, in order of adding.
	template <class Visit>
	void walk(Visit visit)
	{
		++walks_;
		for (std::size_t i = 0, end = entries_.size(); i < end; ++i)
			if (entries_[i].here)
				visit(entries_[i].value);
		--walks_;
		tidy();
	}

	/// The first entry for which `test` is true, or null.
	template <class Test>
	T* find(Test test)
	{
		for (Entry& entry : entries_)
			if (entry.here && test(std::as_const(entry.value)))
				return &entry.value;
		return nullptr;
	}

	bool isEmpty() const
	{
		for (const Entry& entry : entries_)
			if (entry.here)
				return false;
		return true;
	}

private:
	struct Entry {
		T value;
		bool here;
	};

	void tidy()
	{
		if (walks_ > 0 || !std::exchange(holes_, false))
			return;
		std::size_t kept = 0;
		for (std::size_t i = 0; i < entries_.size(); ++i)
			if (entries_[i].here) {
				if (i != kept)
					std::swap(entries_[i], entries_[kept]);
				++kept;
			}
		// The destructors of what was removed may come back here, so they run when the list is whole again.
		std::vector<T> removed;
		for (; entries_.size() > kept; entries_.pop_back())
			removed.push_back(std::move(entries_.back().value));
	}

	std::deque<Entry> entries_; // grows without moving the entry whose visit is under way
	int walks_ = 0;
	bool holes_ = false;
};

} // namespace engine
