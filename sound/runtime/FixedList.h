// Numbered slots that grow by doubling. A value keeps the index of its slot for as long as it is listed, and the list
// is walked in the order in which the values came.
#pragma once

#include "sound/runtime/Memory.h"

#include <memory>
#include <utility>

namespace ZORV {

template <class T>
class FixedList {
public:
	static constexpr int none = -1;

	/// Drops all values. False when there is no memory; the list is then empty and grows from 1.
	bool initialize(int capacity)
	{
		*this = FixedList();
		return grow(capacity);
	}

	/// The index of its slot, or `none` when there is no free slot and no memory for more.
	int append(T value)
	{
		if (free_ == none && !grow(capacity_ > 0 ? 2 * capacity_ : 1))
			return none;
		const int index = free_;
		Slot& slot = slots_[index];
		free_ = slot.next;
		slot = {std::move(value), true, last_, none};
		(last_ == none ? first_ : slots_[last_].next) = index;
		last_ = index;
		++count_;
		return index;
	}

	/// The slot is the next one to be used again.
	void remove(int index)
	{
		Slot& slot = slots_[index];
		(slot.previous == none ? first_ : slots_[slot.previous].next) = slot.next;
		(slot.next == none ? last_ : slots_[slot.next].previous) = slot.previous;
		slot = {T(), false, none, free_};
		free_ = index;
		--count_;
	}

	/// Null for a slot that isn't in use.
	T* find(int index) const
	{
		return index >= 0 && index < capacity_ && slots_[index].used ? &slots_[index].value : nullptr;
	}

	int getFirst() const { return first_; }
	int getNext(int index) const { return slots_[index].next; }
	int getCount() const { return count_; }

	/// Calls `visit(value)` for each; it may remove that one, and append others.
	template <class Visit>
	void forEach(Visit visit)
	{
		for (int index = first_, next; index != none; index = next) {
			next = slots_[index].next;
			visit(slots_[index].value);
		}
	}

private:
	struct Slot : Allocated {
		Slot() = default;
		Slot(T v, bool u, int p, int n) : value(std::move(v)), used(u), previous(p), next(n) {}
		T value{};
		bool used = false;
		int previous = none, next = none; // `next` also links the free slots
	};

	bool grow(int capacity)
	{
		std::unique_ptr<Slot[]> slots(new Slot[std::size_t(capacity)]);
		if (!slots)
			return false;
		for (int i = 0; i < capacity_; ++i)
			slots[i] = std::move(slots_[i]);
		for (int i = capacity_; i < capacity; ++i)
			slots[i].next = i + 1 < capacity ? i + 1 : free_;
		free_ = capacity_;
		capacity_ = capacity;
		slots_ = std::move(slots);
		return true;
	}

	std::unique_ptr<Slot[]> slots_;
	int capacity_ = 0, count_ = 0;
	int first_ = none, last_ = none, free_ = none;
};

} // namespace ZORV
