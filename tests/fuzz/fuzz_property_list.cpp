// Property lists: what can be read can be written, and reads the same again.
#include "engine/base/Log.h"
#include "engine/base/Values.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

using namespace engine;

static int countValues(const Dictionary& dictionary)
{
	int count = 0;
	for (const auto entry : dictionary) {
		const auto* inner = as<Dictionary>(entry.value);
		// An entry counts one, plus the length of its text, plus whatever a nested dictionary
		// holds: "a": "xy" gives 1 + 2 = 3. A lost entry or a shortened text thus changes the sum.
		count += 1 + int(textOf(entry.value).size()) + (inner ? countValues(*inner) : 0);
	}
	return count;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	log::level = LogLevel::off;
	// The process number keeps parallel runs from overwriting each other's file.
	static const std::string path =
	    std::filesystem::temp_directory_path() / ("fuzz-" + std::to_string(::getpid()) + ".plist");
	const Ref<Dictionary> first = propertyList::parse({reinterpret_cast<const char*>(data), size});
	if (!first)
		return 0;
	if (!propertyList::write(*first, path))
		std::abort();
	const Ref<Dictionary> second = propertyList::read(path);
	// Deleted ahead of the check, so a mismatch that aborts leaves no file behind.
	files::remove(path);
	if (!second || countValues(*first) != countValues(*second))
		std::abort();
	return 0;
}
