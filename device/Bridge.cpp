/*
 * Keeps one table of functions, keyed by class, name and signature, through which calls reach
 * whatever side has set them. Calls and questions share the lock, while changes take it alone. The
 * desktop's functions go in during static initialisation; another side clears them and sets its
 * own.
 */
#include "device/Bridge.h"

#include "device/Desktop.h"

#include <mutex>
#include <shared_mutex>
#include <unordered_map>

namespace device::bridge {

namespace {

struct Table {
	std::shared_mutex mutex;
	std::unordered_map<std::string, std::shared_ptr<const Function>> functions; // by "class.name signature"
};

// Made on first use, so it exists whenever the initialiser below fills it.
Table& getTable()
{
	static auto* table = new Table; // never destroyed: other threads may ask until the very end
	return *table;
}

std::string keyOf(std::string_view owner, std::string_view name, std::string_view signature)
{
	std::string key(owner);
	return key.append(".").append(name).append(" ").append(signature);
}

[[maybe_unused]] const bool answered = (restoreDesktop(), true);

} // namespace

Value call(std::string_view owner, std::string_view name, std::string_view signature, std::span<const Value> arguments)
{
	// The function runs on its own reference after the lock is released: it may set, clear or call
	// bridge functions without a deadlock, and stays alive if replaced meanwhile.
	std::shared_ptr<const Function> function;
	{
		Table& table = getTable();
		const std::shared_lock lock(table.mutex);
		const auto found = table.functions.find(keyOf(owner, name, signature));
		if (found == table.functions.end())
			return {};
		function = found->second;
	}
	return (*function)(arguments);
}

bool has(std::string_view owner, std::string_view name, std::string_view signature)
{
	Table& table = getTable();
	const std::shared_lock lock(table.mutex);
	return table.functions.contains(keyOf(owner, name, signature));
}

void set(std::string_view owner, std::string_view name, std::string_view signature, Function function)
{
	Table& table = getTable();
	const std::lock_guard lock(table.mutex);
	if (function)
		table.functions[keyOf(owner, name, signature)] = std::make_shared<const Function>(std::move(function));
	else
		table.functions.erase(keyOf(owner, name, signature));
}

void clear()
{
	Table& table = getTable();
	const std::lock_guard lock(table.mutex);
	table.functions.clear();
}

void restoreDesktop()
{
	// Comes first because setting replaces equal keys only: other leftovers would go on answering.
	clear();
	Desktop::answerBridge();
}

} // namespace device::bridge
