// Feeds every file of a corpus folder to a fuzz target, and each file cut at several places too.
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

int main(int count, char** arguments)
{
	int files = 0;
	for (int i = 1; i < count; ++i)
		for (const auto& entry : std::filesystem::recursive_directory_iterator(arguments[i])) {
			if (!entry.is_regular_file())
				continue;
			std::ifstream stream(entry.path(), std::ios::binary);
			const std::string bytes(std::istreambuf_iterator<char>(stream), {});
			for (std::size_t part = 0; part <= 16; ++part) {
				const std::string cut = bytes.substr(0, bytes.size() * part / 16);
				LLVMFuzzerTestOneInput(reinterpret_cast<const std::uint8_t*>(cut.data()), cut.size());
			}
			++files;
		}
	std::printf("replayed %d files\n", files);
	return files > 0 ? 0 : 1; // an empty corpus tests nothing
}
