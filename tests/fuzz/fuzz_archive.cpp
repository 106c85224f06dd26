// Zip archives, each member read to its end, and packed buffers.
#include "engine/base/Log.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

using namespace engine;

// Aborts when a promise is broken. Input that is merely refused counts as a normal run.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	log::level = LogLevel::off;
	const std::string_view bytes(reinterpret_cast<const char*>(data), size);
	constexpr std::size_t most = 1 << 20;
	if (const auto text = inflate(bytes, most); text && text->size() > most)
		std::abort();

	// Built once for the process. The process id keeps runs side by side from writing to the same
	// file.
	static const std::string path =
	    std::filesystem::temp_directory_path() / ("fuzz-" + std::to_string(::getpid()) + ".zip");
	files::write(path, bytes);
	if (const auto archive = Archive::open(path))
		for (std::size_t i = 0; i < archive->getMembers().size() && i < 100; ++i) {
			if (!archive->start(i))
				continue;
			char block[4096];
			std::uint64_t length = 0;
			// Ends at 0 after a whole member and below 0 after a failure. It is still positive
			// when the limit stopped the loop, and then the length isn't compared.
			std::int64_t count = 0;
			while (length < most && (count = archive->read(block, sizeof block)) > 0)
				length += std::uint64_t(count);
			// A member that ends well has the length that it says.
			if (count == 0 && length != archive->getMembers()[i].size)
				std::abort();
		}
	files::remove(path);
	return 0;
}
