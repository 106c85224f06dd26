/*
 * Holds shared references in a vector and keeps null out of it, so a null from get() means a place
 * outside. What is removed is destroyed only after the vector is in order again, since a
 * destructor may look at it.
 */
#include "engine/base/Array.h"

namespace engine {

Ref<Array> Array::create(std::initializer_list<Ref<Object>> elements)
{
	Ref<Array> array(new Array);
	array->reserve(int(elements.size()));
	for (const Ref<Object>& element : elements)
		array->append(element);
	return array;
}

int Array::indexOf(const Object* element) const
{
	for (int i = 0; i < size(); ++i)
		if (elements_[std::size_t(i)].get() == element)
			return i;
	return -1;
}

void Array::append(Ref<Object> element)
{
	if (element)
		elements_.push_back(std::move(element));
}

void Array::append(const Array& all)
{
	const int count = all.size(); // it may be this very array
	elements_.reserve(elements_.size() + std::size_t(count));
	for (int i = 0; i < count; ++i)
		elements_.push_back(all.elements_[std::size_t(i)]);
}

void Array::insert(int index, Ref<Object> element)
{
	// With 3 elements, 7 becomes 3 and appends; -2 becomes 0 and inserts in front.
	if (element)
		elements_.insert(elements_.begin() + std::clamp(index, 0, size()), std::move(element));
}

void Array::swap(int first, int second)
{
	if (get(first) && get(second))
		std::swap(elements_[std::size_t(first)], elements_[std::size_t(second)]);
}

void Array::remove(const Object* element)
{
	// Only the first occurrence goes; a missing element gives -1, which removeAt() ignores.
	removeAt(indexOf(element));
}

void Array::removeAt(int index)
{
	if (index < 0 || index >= size())
		return;
	// Its destructor may look at this array, so it goes last.
	const Ref<Object> removed = std::move(elements_[std::size_t(index)]);
	elements_.erase(elements_.begin() + index);
}

void Array::clear()
{
	// The array is already empty when the elements' destructors run at the end of this function.
	Elements removed;
	removed.swap(elements_);
}

Ref<Array> Array::copy() const
{
	Ref<Array> result(new Array);
	result->elements_ = elements_;
	return result;
}

Ref<Array> Array::reversed() const
{
	Ref<Array> result(new Array);
	result->elements_.assign(elements_.rbegin(), elements_.rend());
	return result;
}

} // namespace engine
