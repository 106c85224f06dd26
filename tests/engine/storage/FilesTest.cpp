/*
 * Checks the file helpers on a real disk, in temporary folders: which outside names may become
 * paths, that a write replaces a file whole or leaves the former one, and which folders may be
 * emptied. Failures come back as return values, and some also leave a log line, which LogCatcher
 * collects. Several tests change something that holds for the whole process, such as TMPDIR, the
 * limit on file sizes or the packed folder, and put it back before they end.
 */
#include "TemporaryFolder.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>

#include <sys/resource.h>

using namespace engine;
using testing::ElementsAre;

TEST(Files, JoinIsTheOnlyGateForOutsideNames)
{
	// Slashes and dots are resolved before the result is judged: "a/../.pictures" becomes
	// ".pictures" and is refused for its leading dot, while "a/..." passes, as its dots stand
	// deeper. A name that climbs out or ends at the folder itself is refused too.
	const struct {
		const char* name;
		const char* path; // null = refused
	} cases[] = {
	    {"a/b.png", "/d/a/b.png"},
	    {"/a//b.png", "/d/a/b.png"},
	    {"./a/../日本 .png", "/d/日本 .png"},
	    {"a/b/", "/d/a/b"},
	    {"a/...", "/d/a/..."},
	    {"/.arriving/mark", nullptr}, // the client's own
	    {"a/../.pictures", nullptr},
	    {"", nullptr},
	    {"/", nullptr},
	    {".", nullptr},
	    {"a/..", nullptr},
	    {"..", nullptr},
	    {"../d/a", nullptr},
	    {"a/../../b", nullptr},
	    {"C:/a", nullptr},
	    {"c:a", nullptr},
	    {"a\\..\\b", nullptr},
	    {"a\nb", nullptr},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(each.name);
		const std::optional<std::string> path = files::join("/d/", each.name);
		EXPECT_EQ(path.has_value(), each.path != nullptr);
		if (path && each.path) {
			EXPECT_EQ(*path, each.path);
		}
	}
	// The length is given because a plain C string would end at the zero byte and pass as "a".
	EXPECT_FALSE(files::join("/d", std::string_view("a\0b", 3)));
	std::string deep = "a";
	// Makes 1 + 63 = 64 parts, the most that is accepted.
	for (int i = 1; i < 64; ++i)
		deep += "/a";
	EXPECT_TRUE(files::join("/d", deep));
	EXPECT_FALSE(files::join("/d", deep + "/a"));
}

TEST(Files, WriteReplacesWholeFiles)
{
	const TemporaryFolder folder;
	const std::string path = folder / "new/parts/a.txt";
	EXPECT_FALSE(files::exists(path));
	EXPECT_EQ(files::getSize(path), -1);
	EXPECT_FALSE(files::read(path));
	const std::string bytes("a\0b", 3);
	// The longer text goes first, so that a write which left the old tail standing would show in
	// the size.
	ASSERT_TRUE(files::write(path, "a longer former text"));
	ASSERT_TRUE(files::write(path, bytes));
	EXPECT_TRUE(files::exists(path));
	EXPECT_EQ(files::read(path), bytes);
	EXPECT_EQ(files::getSize(path), 3);
	EXPECT_THAT(files::listBelow(folder.get()), ElementsAre(path)); // nothing is left beside it

	const LogCatcher log;
	// The file has 3 bytes and the limit is 2: nothing is returned rather than a part. This and
	// the two writes below make the three log lines.
	EXPECT_FALSE(files::read(path, 2));
	EXPECT_FALSE(files::write(folder / "new/parts", "a folder stands here"));
	EXPECT_FALSE(files::write(path + "/below a file", ""));
	EXPECT_EQ(log.getLines().size(), 3u);
	EXPECT_FALSE(files::exists(folder / "new"));
	EXPECT_TRUE(files::isFolder(folder / "new"));
	EXPECT_FALSE(files::read(folder / "new"));
	// A name too long for the system has to count as missing, where std::filesystem::exists would
	// throw.
	EXPECT_FALSE(files::exists(folder.get() + std::string(10'000, 'x')));
	EXPECT_THAT(files::listBelow(folder.get()), ElementsAre(path));

	EXPECT_TRUE(files::rename(path, folder / "b"));
	EXPECT_TRUE(files::remove(folder / "b"));
	EXPECT_FALSE(files::remove(folder / "b"));
	EXPECT_FALSE(files::remove(folder / "new"));
}

/// A full disk must not pass as success, nor hurt the file that stood there.
TEST(Files, WriteFailsWhenThereIsNoSpace)
{
	const TemporaryFolder folder;
	ASSERT_TRUE(files::write(folder / "a", "former"));
	rlimit before{};
	getrlimit(RLIMIT_FSIZE, &before);
	// Lowers only the soft limit, as a lowered hard one can't be raised again without privileges.
	const rlimit tight{1000, before.rlim_max};
	// Passing the limit raises SIGXFSZ, which by default ends the process. When it is ignored, the
	// write fails with an error instead.
	const auto signal = std::signal(SIGXFSZ, SIG_IGN);
	setrlimit(RLIMIT_FSIZE, &tight);
	const LogCatcher log;
	const bool isWritten = files::write(folder / "a", std::string(5000, 'x'));
	// Both are put back before the checks, the limit first, so that nothing else meets the small
	// limit.
	setrlimit(RLIMIT_FSIZE, &before);
	std::signal(SIGXFSZ, signal);

	EXPECT_FALSE(isWritten);
	EXPECT_TRUE(log.has("can't be written"));
	EXPECT_EQ(files::read(folder / "a"), "former");
	EXPECT_THAT(files::listBelow(folder.get()), ElementsAre(folder / "a"));
}

TEST(Files, RemovalStaysInFoldersOfOurs)
{
	const TemporaryFolder folder;
	const TemporaryFolder other;
	const std::string a = folder / "a/deep/file", b = folder / "a/file", c = folder / "c", kept = other / "kept";
	for (const std::string& path : {a, b, c, kept})
		ASSERT_TRUE(files::write(path, "x"));
	// Both links lead out of the folder. The listings leave them out, and the removal must take
	// the links themselves but not what they point to, so kept survives.
	std::filesystem::create_symlink(other.get(), folder / "a/link");
	std::filesystem::create_symlink(kept, folder / "a/linked file");
	EXPECT_THAT(files::list(folder / "a"), ElementsAre(b));
	EXPECT_THAT(files::listBelow(folder.get()), ElementsAre(a, b, c));

	EXPECT_TRUE(files::removeAllBelow(folder / "a"));
	EXPECT_THAT(files::listBelow(folder.get()), ElementsAre(c));
	EXPECT_TRUE(std::filesystem::is_empty(folder / "a"));
	EXPECT_TRUE(files::exists(kept));
	EXPECT_TRUE(files::removeAllBelow(folder / "missing"));
}

TEST(Files, RemovalElsewhereIsRefused)
{
	const TemporaryFolder folder;
	const std::string before = std::getenv("TMPDIR") ? std::getenv("TMPDIR") : "";
	// What lies below the temporary folder may be emptied, so TMPDIR is moved to turn outside into
	// a foreign place.
	setenv("TMPDIR", (folder / "tmp").c_str(), 1);
	for (const char* name : {"outside/a", "tmp/a", "tmp/ours/a", "download/a"})
		ASSERT_TRUE(files::write(folder / name, "x"));
	std::filesystem::create_symlink(folder / "outside", folder / "tmp/link");

	const LogCatcher log;
	files::allowRemovalBelow(folder / "download");
	// The three refusals are a foreign folder, a link judged by where it leads, and the temporary
	// folder itself. download may be emptied itself, since it was allowed by name.
	EXPECT_FALSE(files::removeAllBelow(folder / "outside"));
	EXPECT_FALSE(files::removeAllBelow(folder / "tmp/link"));
	EXPECT_FALSE(files::removeAllBelow(folder / "tmp")); // everybody's
	EXPECT_TRUE(files::removeAllBelow(folder / "tmp/ours"));
	EXPECT_TRUE(files::removeAllBelow(folder / "download"));
	EXPECT_EQ(log.count("refused to delete"), 3);
	EXPECT_THAT(files::listBelow(folder.get()), ElementsAre(folder / "outside/a", folder / "tmp/a"));
	before.empty() ? unsetenv("TMPDIR") : setenv("TMPDIR", before.c_str(), 1);
}

TEST(Files, WhatStandsInTheWayOfADownloadGoes)
{
	const TemporaryFolder folder;
	const TemporaryFolder outside;
	const std::string download = folder / "download", kept = outside / "folder/kept";
	files::allowRemovalBelow(download);
	const LogCatcher log;
	// Inside download, a file, folder or dead link in the way gives place to the new file. A link
	// to a folder is followed when it is the parent, so where something behind it would have to
	// go, the write fails. The same holds for what stands beside download.
	const struct {
		const char* before; // a file, or with a final "/" a folder with a file in it; "a -> b" a link out of the folder
		const char* path;
		bool isWritten;
	} cases[] = {
	    {"a", "a/b/c", true},
	    {"a/b", "a/b/c", true},
	    {"a/", "a", true},
	    {"a/b/", "a/b", true},
	    {"a -> folder", "a", true},
	    {"a -> folder/kept", "a/b", true},
	    {"a -> missing", "a/b", true},
	    {"a -> folder", "a/b", true},
	    {"a -> ", "a/folder", false}, // what lies behind a link is not ours
	    {"a -> ", "a/folder/kept/b", false},
	    {"../beside", "../beside/b", false},
	    {"../beside/", "../beside", false},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(std::string(each.before) + ", then " + each.path);
		// beside is a neighbour of download, so the whole folder is cleared for each case.
		// remove_all deletes links without following them.
		std::filesystem::remove_all(folder.get());
		std::filesystem::remove_all(outside / "folder");
		ASSERT_TRUE(files::write(kept, "kept"));
		ASSERT_TRUE(files::makeFolder(download));
		const std::string before = each.before;
		// In "a -> folder/kept" the arrow is found at 1: the link is named "a", and its target
		// starts 4 characters later.
		if (const std::size_t arrow = before.find(" -> "); arrow != std::string::npos)
			std::filesystem::create_symlink(outside / before.substr(arrow + 4),
			                                download + "/" + before.substr(0, arrow));
		else
			ASSERT_TRUE(files::write(download + "/" + before + (before.ends_with('/') ? "file" : ""), "before"));

		EXPECT_EQ(files::write(download + "/" + each.path, "new"), each.isWritten);
		EXPECT_EQ(files::read(download + "/" + each.path) == "new", each.isWritten);
		EXPECT_EQ(files::read(kept), "kept");
	}
}

TEST(Files, ReadersTakePieces)
{
	const TemporaryFolder folder;
	ASSERT_TRUE(files::write(folder / "a", "0123456789"));
	EXPECT_FALSE(files::Reader::open(folder / "b"));
	EXPECT_FALSE(files::Reader::open(folder.get()));
	const auto reader = files::Reader::open(folder / "a");
	ASSERT_TRUE(reader);
	EXPECT_EQ(reader->getLength(), 10);
	// One byte longer than a read, so the zero at the end makes it a C string. The second read
	// fills only 3 bytes and leaves old ones behind them, hence the view of 3.
	char bytes[8] = {};
	EXPECT_EQ(reader->read(bytes, 7), 7u);
	EXPECT_STREQ(bytes, "0123456");
	EXPECT_EQ(reader->getPosition(), 7);
	EXPECT_EQ(reader->read(bytes, 7), 3u);
	EXPECT_EQ(std::string_view(bytes, 3), "789");
	EXPECT_EQ(reader->read(bytes, 7), 0u);
}

TEST(Files, PackedFilesGoByRelativeName)
{
	// Has to be a copy, since the folder is changed below and put back from it.
	const std::string before = files::getPackedFolder();
	const std::string& held = files::getPackedFolder();
	files::setPackedFolder("/packed/");
	EXPECT_EQ(files::getFullPath("copy/a.png"), "/packed/copy/a.png");
	EXPECT_EQ(files::getFullPath("/full/a.png"), "/full/a.png");
	files::setPackedFolder("here"); // stays the same folder for whoever asks twice
	// If the folder stayed relative, the second call would take "here/a" for a packed name and
	// give "here/here/a".
	EXPECT_EQ(files::getFullPath(files::getFullPath("a")), (std::filesystem::current_path() / "here/a").string());
	files::setPackedFolder(before);
	EXPECT_EQ(held, before);
}
