/*
 * Reads numbers and texts from records and arrays without failing on a null container; the four
 * public readers share two helpers that decide by the value's type.
 */
#include "model/ModelDataBase.h"

namespace {

int readInt(const Object* value)
{
	// Text and Boolean are sorted out before intOf(), so "12" and true both read as 0.
	return is<Text>(value) || is<Boolean>(value) ? 0 : intOf(value);
}

std::string readString(const Object* value)
{
	const auto* text = as<const Text>(value);
	return text ? text->get() : "";
}

} // namespace

int ModelDataBase::getInt(const Dictionary* dictionary, std::string_view key)
{
	return dictionary ? readInt(dictionary->get(key)) : 0;
}

std::string ModelDataBase::getString(const Dictionary* dictionary, std::string_view key)
{
	return dictionary ? readString(dictionary->get(key)) : "";
}

int ModelDataBase::getInt(const Array* array, int index)
{
	return array ? readInt(array->get(index)) : 0;
}

std::string ModelDataBase::getString(const Array* array, int index)
{
	return array ? readString(array->get(index)) : "";
}
