/*
 * Collects records from an array, a table or a path of the data pool into a vector of references.
 * The array overload does the filtering, and the others pass their data on to it.
 */
#include "model/Records.h"

#include "net/QVDataPool.h"

std::vector<Ref<Dictionary>> Records::of(const Array* list)
{
	std::vector<Ref<Dictionary>> records;
	// A null list ends the loop at once. Skipped entries close the gap: in {record, number,
	// record} the second record lands at index 1.
	for (int i = 0; list && i < list->size(); ++i)
		if (auto* const record = list->get<Dictionary>(i))
			records.emplace_back(record);
	return records;
}

std::vector<Ref<Dictionary>> Records::of(const Dictionary* table)
{
	// The temporary array lives until this call returns, and by then the vector holds its own
	// references.
	return of(table ? table->getValues().get() : nullptr);
}

std::vector<Ref<Dictionary>> Records::at(std::string_view path)
{
	const Object* const list = dataPool().get(path);
	return is<Dictionary>(list) ? of(as<const Dictionary>(list)) : of(as<const Array>(list));
}

std::string Records::getText(const Object* record, std::string_view key)
{
	const auto* const values = as<const Dictionary>(record);
	return values ? textOf(values->get(key)) : "";
}
