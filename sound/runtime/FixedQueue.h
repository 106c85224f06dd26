// First in, first out, with a fixed number of places.
#pragma once

#include "sound/runtime/Memory.h"

#include <optional>

namespace ZORV {

template <class T>
class FixedQueue {
public:
	/// False when there is no memory; the queue then has no places.
	bool initialize(int capacity)
	{
		nodes_ = makeBuffer<T>(std::size_t(capacity));
		capacity_ = nodes_ ? capacity : 0;
		clear();
		return nodes_ != nullptr;
	}

	/// False when it is full.
	bool push(const T& value)
	{
		if (count_ == capacity_)
			return false;
		nodes_[(first_ + count_++) % capacity_] = value;
		return true;
	}

	std::optional<T> pop()
	{
		if (count_ == 0)
			return std::nullopt;
		const T value = nodes_[first_];
		first_ = (first_ + 1) % capacity_;
		--count_;
		return value;
	}

	/// The oldest; null when it is empty.
	const T* getFirst() const { return count_ > 0 ? &nodes_[first_] : nullptr; }
	bool isFull() const { return count_ == capacity_; }
	void clear() { first_ = count_ = 0; }

private:
	Buffer<T> nodes_;
	int capacity_ = 0, first_ = 0, count_ = 0;
};

} // namespace ZORV
