// A shared, ordered list of objects.
#pragma once

#include "engine/base/Object.h"

#include <algorithm>
#include <initializer_list>
#include <vector>

namespace engine {

class Array final : public Object {
public:
	static Ref<Array> create(std::initializer_list<Ref<Object>> elements = {});

	int size() const { return int(elements_.size()); }
	bool isEmpty() const { return elements_.empty(); }

	/// The element, or null for any index outside, negative ones too.
	Object* get(int index) const
	{
		return index >= 0 && index < size() ? elements_[std::size_t(index)].get() : nullptr;
	}
	/// The element if it is a T.
	template <class T>
	T* get(int index) const
	{
		return as<T>(get(index));
	}
	Object* getFirst() const { return get(0); }
	Object* getLast() const { return get(size() - 1); }

	/// The place of the first such element (the same object), or -1.
	int indexOf(const Object* element) const;
	bool contains(const Object* element) const { return indexOf(element) >= 0; }

	/// A null element is not taken.
	void append(Ref<Object> element);
	void append(const Array& all);
	/// Places beyond the end append, negative ones insert in front.
	void insert(int index, Ref<Object> element);
	void swap(int first, int second);

	/// Removing what isn't there is harmless.
	void remove(const Object* element);
	void removeAt(int index);
	void removeLast() { removeAt(size() - 1); }
	void clear();
	void reserve(int count) { elements_.reserve(std::size_t(std::max(count, 0))); }

	/// A new array with the same elements.
	Ref<Array> copy() const;
	Ref<Array> reversed() const;

	/// Stable; `before(a, b)` takes two `Object*`.
	template <class Before>
	void sort(Before before)
	{
		std::stable_sort(elements_.begin(), elements_.end(),
		                 [&](const Ref<Object>& a, const Ref<Object>& b) { return before(a.get(), b.get()); });
	}

	/// Walks by place, so the array may change meanwhile. Yields `Ref<Object>`, which keeps the element alive.
	class Walk {
	public:
		Ref<Object> operator*() const { return array_->get(index_); }
		Walk& operator++()
		{
			++index_;
			return *this;
		}
		bool operator!=(std::nullptr_t) const { return index_ < array_->size(); }

	private:
		friend class Array;
		explicit Walk(const Array* array) : array_(array) {}
		Ref<const Array> array_;
		int index_ = 0;
	};
	Walk begin() const { return Walk(this); }
	std::nullptr_t end() const { return nullptr; }

private:
	using Elements = std::vector<Ref<Object>, Memory::Allocator<Ref<Object>>>;
	Elements elements_;
};

} // namespace engine
