/*
 * Answers typed questions about one record by looking up a key and checking the kind of the value
 * found there. The member getters read the model's own record and allow for its absence, while the
 * static ones take a container from the caller. intOfDouble is the shared last step for ints, and
 * ModelDataBase for texts.
 */
#include "model/DataModelBase.h"

#include "model/ModelDataBase.h"
#include "util/AppUtil.h"

namespace {

// Anything but a Double gives 0, null included: 2.7 reads as 2, a Text "12" as 0.
int intOfDouble(const Object* value)
{
	const auto* number = as<const Double>(value);
	return number ? toInt(number->get()) : 0;
}

} // namespace

Ref<DataModelBase> DataModelBase::create(Dictionary* record)
{
	return record ? createModel<DataModelBase>(record) : nullptr;
}

void DataModelBase::set(Dictionary* record)
{
	// A null keeps the former record, so a model can't be emptied this way.
	if (record)
		record_ = record;
}

int DataModelBase::getInt(std::string_view key) const
{
	const Object* value = record_ ? record_->get(key) : nullptr;
	const auto* whole = as<const Integer>(value);
	return whole ? whole->get() : intOfDouble(value);
}

std::int64_t DataModelBase::getTime(std::string_view key) const
{
	const Object* value = record_ ? record_->get(key) : nullptr;
	// Texts are stopped before int64Of to keep the rule that a text is never read as a number.
	return is<Text>(value) ? 0 : int64Of(value);
}

std::string DataModelBase::getString(std::string_view key) const
{
	return getDicString(record_, key);
}

Array* DataModelBase::getArray(std::string_view key) const
{
	return record_ ? record_->get<Array>(key) : nullptr;
}

Dictionary* DataModelBase::getDictionary(std::string_view key) const
{
	return record_ ? record_->get<Dictionary>(key) : nullptr;
}

bool DataModelBase::getBool(std::string_view key) const
{
	const Object* value = record_ ? record_->get(key) : nullptr;
	if (const auto* truth = as<const Boolean>(value))
		return truth->get();
	// Integers aren't looked for here, unlike in getInt, so a flag has to be a Boolean or a
	// Double.
	const auto* number = as<const Double>(value);
	return number && number->get() != 0;
}

void DataModelBase::log() const
{
	AppUtil::logoutObject(record_);
}

int DataModelBase::getDicInt(const Dictionary* dictionary, std::string_view key)
{
	// There is no branch for an Integer as in getInt; it reads as 0.
	return dictionary ? intOfDouble(dictionary->get(key)) : 0;
}

std::string DataModelBase::getDicString(const Dictionary* dictionary, std::string_view key)
{
	return ModelDataBase::getString(dictionary, key);
}

int DataModelBase::getArrayInt(const Array* array, int index)
{
	return array ? intOfDouble(array->get(index)) : 0;
}

std::string DataModelBase::getArrayString(const Array* array, int index)
{
	return ModelDataBase::getString(array, index);
}
