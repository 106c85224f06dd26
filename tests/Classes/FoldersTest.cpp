// No folder includes a higher one.
#include "engine/base/Strings.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

struct Folder {
	std::string_view path;
	int level;
};

/// A file belongs to the longest path that fits. It may include its own folder and those of a lower level.
constexpr Folder folders[] = {
    {"engine/base/", 0},
    {"engine/audio/", 1},
    {"engine/net/", 1},
    {"engine/storage/", 1},
    {"engine/graphics/", 2},
    {"engine/scene/", 3},
    {"engine/armature/", 4},
    {"engine/ui/", 4},
    {"device/", 5},
    {"util/", 6},
    {"server/", 6},
    {"net/", 7},
    {"sound/", 7},
    {"model/", 8},
    {"Classes/Debug/Data/", 9},
    {"Classes/Adventure/", 10},
    {"Classes/Tutorial/Guide/", 11},
    {"Classes/", 12},
    {"tour/", 13},
};

/// These three lean on each other, and know no feature.
constexpr std::string_view toolkit[] = {"Classes/kamostudioUtil/", "Classes/layer/", "Classes/org/"};
constexpr Folder toolkitFolder{"toolkit", 9};

const Folder* findFolder(std::string_view file)
{
	for (const std::string_view path : toolkit)
		if (file.starts_with(path))
			return &toolkitFolder;
	const Folder* found = nullptr;
	for (const Folder& folder : folders)
		if (file.starts_with(folder.path) && (!found || folder.path.size() > found->path.size()))
			found = &folder;
	return found;
}

struct Include {
	std::string file, header;
};

std::vector<Include> readIncludes(std::initializer_list<const char*> tops)
{
	std::vector<Include> includes;
	for (const char* const top : tops)
		for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
			std::ifstream source(entry.path());
			for (std::string line; entry.is_regular_file() && std::getline(source, line);)
				if (line.starts_with("#include \""))
					includes.push_back({entry.path(), engine::split(line, "\"")[1]});
		}
	return includes;
}

TEST(Folders, IncludeOnlyWhatStandsBelowThem)
{
	const auto includes =
	    readIncludes({"engine", "device", "util", "sound", "net", "model", "server", "Classes", "tour"});
	ASSERT_FALSE(includes.empty());
	for (const auto& [file, header] : includes) {
		const Folder *const own = findFolder(file), *const other = findFolder(header);
		ASSERT_TRUE(own && other) << file << " or " << header << " lies in a folder that the table lacks";
		// Only the program itself may start a server; all else reaches it by the network.
		const bool isServer =
		    header.starts_with("server/") && !file.starts_with("tour/") && file != "Classes/mainGame.cpp";
		EXPECT_TRUE(own == other || (other->level < own->level && !isServer)) << file << " includes " << header;
	}
}

/// The hub's frame, and what its features share.
TEST(Folders, TheHubKnowsNoFeature)
{
	const std::string hub = "Classes/WithFooterScene/";
	const auto isFeature = [&](const std::string& file) {
		const std::string folder = file.substr(0, file.rfind('/') + 1);
		return findFolder(file)->path == "Classes/" && folder != "Classes/" && folder != hub &&
		       !file.starts_with(hub + "Common/");
	};
	for (const auto& [file, header] : readIncludes({"Classes/WithFooterScene"}))
		if (!isFeature(file) && file != hub + "PageFactory.cpp") { // the table of all pages
			EXPECT_FALSE(isFeature(header)) << file << " includes " << header;
		}
}

} // namespace
