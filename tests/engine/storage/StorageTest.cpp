/*
 * Checks what the storage code writes, reads and refuses: property lists, settings, JSON trees,
 * zip archives and zlib streams. Most tests build their input in a folder of their own or as text
 * in memory and compare what comes back. Broken texts are counted against the log as well, since a
 * refusal has to say exactly one line. The settings test moves the writable folder of the whole
 * process and puts it back at its end.
 */
#include "TemporaryFolder.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Values.h"
#include "engine/storage/Archive.h"
#include "engine/storage/Files.h"
#include "engine/storage/JsonTree.h"
#include "engine/storage/PropertyList.h"
#include "engine/storage/Settings.h"

#include <cmath>

#include <gtest/gtest.h>

#include <zip.h>
#include <zlib.h>

using namespace engine;

TEST(PropertyList, RoundTrip)
{
	const TemporaryFolder folder;
	const Ref<Dictionary> dictionary = Dictionary::create(), inner = Dictionary::create();
	// Markup, an entity already written out, line ends, a control character and spaces at both
	// ends: each would be changed by a writer that doesn't escape it or a reader that trims.
	const char* const awkward = " <b>&amp; \r\n\t\x01 赤嶺 ";
	dictionary->set("z", awkward);
	dictionary->set("blank", "  ");
	dictionary->set("empty", "");
	dictionary->set("a <key>", 5);
	dictionary->set("whole", 5.0);
	dictionary->set("on", true);
	// The checks below go by these places: 1 and 2 are empty, and 3 is inner, which gets its entry
	// only after it was put in here.
	dictionary->set("list", Array::create({Text::create("x"), Array::create(), Dictionary::create(), inner}));
	inner->set(7, Text::create("seven"));
	ASSERT_TRUE(propertyList::write(*dictionary, folder / "a.plist"));

	const Ref<Dictionary> read = propertyList::read(folder / "a.plist");
	ASSERT_TRUE(read);
	std::string keys;
	for (const auto entry : *read)
		keys += entry.key + ' ';
	EXPECT_EQ(keys, "z blank empty a <key> whole on list ");
	EXPECT_EQ(textOf(read->get("z")), awkward);
	EXPECT_EQ(textOf(read->get("blank")), "  ");
	EXPECT_TRUE(isExactly<Text>(read->get("empty")));
	EXPECT_EQ(textOf(read->get("a <key>")), "5");
	EXPECT_EQ(textOf(read->get("whole")), "5");
	EXPECT_EQ(intOf(read->get("on")), 1);
	const auto* list = read->get<Array>("list");
	ASSERT_TRUE(list);
	ASSERT_EQ(list->size(), 4);
	EXPECT_TRUE(list->get<Array>(1)->isEmpty());
	EXPECT_TRUE(list->get<Dictionary>(2)->isEmpty());
	EXPECT_EQ(textOf(list->get<Dictionary>(3)->get("7")), "seven");
}

TEST(PropertyList, ReadsWhatOthersWrite)
{
	const Ref<Dictionary> read = propertyList::parse(R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Example//DTD PLIST 1.0//EN" "http://example.com/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<!-- a comment -->
	<key>frames</key>
	<dict>
		<key>a.png</key>
		<dict> <key>rotated</key> <true/> <key>width</key> <integer>64</integer> </dict>
	</dict>
	<key>nothing</key>
	<array> </array>
</dict>
</plist>)");
	ASSERT_TRUE(read);
	const auto* frame = read->get<Dictionary>("frames")->get<Dictionary>("a.png");
	EXPECT_EQ(textOf(frame->get("rotated")), "1");
	EXPECT_EQ(textOf(frame->get("width")), "64");
	EXPECT_TRUE(read->get<Array>("nothing")->isEmpty());
}

TEST(PropertyList, BrokenOnesAnswerNoneWithOneLine)
{
	// The elements all match, so the depth of 100,000 is the one thing left to refuse; a parser
	// that calls itself for each level would exhaust the stack.
	const std::string deep = [] {
		std::string text = "<plist><dict><key>a</key>";
		for (int i = 0; i < 100'000; ++i)
			text += "<array>";
		for (int i = 0; i < 100'000; ++i)
			text += "</array>";
		return text + "</dict></plist>";
	}();
	for (const std::string& text : {std::string(), std::string("{}"), std::string("<plist><dict><key>a</key><string>b"),
	                                std::string("<plist><dict><key>a</key></dict></plist>"),
	                                std::string("<plist><dict><string>a</string><string>b</string></dict></plist>"),
	                                std::string("<plist><array/></plist>"), deep}) {
		SCOPED_TRACE(text.substr(0, 80));
		const LogCatcher log;
		EXPECT_FALSE(propertyList::parse(text));
		EXPECT_EQ(log.getLines().size(), 1u);
	}
	const LogCatcher log;
	EXPECT_FALSE(propertyList::read("/missing")); // which is normal
	EXPECT_TRUE(log.getLines().empty());

	// Writing a dictionary that holds itself would never come to an end, so it has to be refused.
	const Ref<Dictionary> loop = Dictionary::create();
	loop->set("itself", loop);
	EXPECT_FALSE(propertyList::write(*loop, "/tmp/never written"));
	// Breaks the circle, or the dictionary would keep itself alive.
	loop->clear();
}

TEST(Settings, EachReadHasItsOwnDefault)
{
	const std::string before = files::getWritableFolder();
	const TemporaryFolder folder;
	files::setWritableFolder(folder.get());
	settings::reload();
	EXPECT_EQ(settings::getInt("uid", -1), -1);
	EXPECT_EQ(settings::getInt("uid"), 0);
	EXPECT_TRUE(settings::getBool("on", true));
	EXPECT_EQ(settings::getText("name", "none"), "none");
	EXPECT_TRUE(settings::flush()); // nothing to write
	EXPECT_FALSE(files::exists(folder / "settings.plist"));

	settings::setInt("uid", -42);
	settings::setBool("on", false);
	settings::setText("name", "焔政\n ");
	settings::setText("gone", "x");
	settings::remove("gone");
	EXPECT_TRUE(settings::flush());
	settings::setInt("uid", 7); // never flushed
	// Reads the file again and forgets what is only in memory, so that uid is back at -42 instead
	// of 7.
	settings::reload();
	EXPECT_EQ(settings::getInt("uid", -1), -42);
	EXPECT_FALSE(settings::getBool("on", true));
	EXPECT_EQ(settings::getText("name"), "焔政\n ");
	EXPECT_FALSE(settings::has("gone"));

	// A failed flush is tried again.
	std::filesystem::create_directories(folder / "file");
	// A file stands where the path needs a folder, so nothing can be made below it and the next
	// flush fails.
	ASSERT_TRUE(files::write(folder / "blocked", ""));
	files::setWritableFolder(folder / "blocked/below");
	const LogCatcher log;
	settings::setInt("uid", 8);
	EXPECT_FALSE(settings::flush());
	files::setWritableFolder(folder.get());
	// No setter runs in between, so this writes 8 only if the failed flush has kept the change as
	// unwritten.
	EXPECT_TRUE(settings::flush());
	settings::reload();
	EXPECT_EQ(settings::getInt("uid"), 8);
	files::setWritableFolder(before);
	settings::reload();
}

TEST(JsonTree, FirstChildAndNextSibling)
{
	const auto tree =
	    JsonTree::parse(R"( {"a": [true, false, null, 16777217, -2.9, 1e300], "b": {"c": "織\u0000田"}, "": {}} )");
	ASSERT_TRUE(tree);
	using Kind = JsonTree::Kind;
	EXPECT_EQ(tree->kind, Kind::object);
	const JsonTree* a = tree->firstChild.get();
	EXPECT_EQ(a->name, "a");
	// 16777217 is 2^24 + 1, which a float can't hold, and both fields give 16777216. A fraction is
	// cut towards zero, from -2.9 to -2, and 1e300 ends at the largest integer and at infinity.
	const struct {
		Kind kind;
		int integer;
		float number;
	} elements[] = {{Kind::truth, 1, 1},       {Kind::truth, 0, 0},
	                {Kind::null, 0, 0},        {Kind::number, 16777216, 0x1p24f},
	                {Kind::number, -2, -2.9f}, {Kind::number, INT32_MAX, HUGE_VALF}};
	const JsonTree* element = a->firstChild.get();
	for (const auto& each : elements) {
		ASSERT_TRUE(element);
		EXPECT_EQ(element->kind, each.kind);
		EXPECT_EQ(element->integer, each.integer);
		EXPECT_EQ(element->number, each.number);
		EXPECT_EQ(element->name, "");
		element = element->nextSibling.get();
	}
	EXPECT_FALSE(element);
	const JsonTree* b = a->nextSibling.get();
	EXPECT_EQ(b->firstChild->name, "c");
	// Two letters of three bytes and the null between them make 7; without the length the text
	// would end at the null.
	EXPECT_EQ(b->firstChild->text, std::string("織\0田", 7));
	EXPECT_EQ(b->nextSibling->kind, Kind::object);
	EXPECT_FALSE(b->nextSibling->firstChild);
	EXPECT_FALSE(b->nextSibling->nextSibling);
}

TEST(JsonTree, BrokenDeepAndLong)
{
	for (const std::string& text : {std::string(), std::string("{\"a\":"), std::string("[1] 2"), std::string("\"\\x\""),
	                                std::string(513, '[') + std::string(513, ']'), std::string(1'000'000, '[')}) {
		const LogCatcher log;
		EXPECT_FALSE(JsonTree::parse(text)) << text.substr(0, 20);
		EXPECT_EQ(log.getLines().size(), 1u);
	}
	// 512 levels are the deepest that is taken; the same text with 513 is refused above.
	EXPECT_TRUE(JsonTree::parse(std::string(512, '[') + std::string(512, ']')));
	// Gives 0. with 400 zeros and a 1, which is 1e-401 and too small even for a double; it has to
	// become 0 and not an error.
	const auto tiny = JsonTree::parse(format("0.%0400d1", 0));
	ASSERT_TRUE(tiny);
	EXPECT_EQ(tiny->number, 0);
	// 500,001 siblings hang one behind the other, which must not cost a nested call for each,
	// neither in reading nor in freeing them.
	std::string wide = "[0";
	for (int i = 0; i < 500'000; ++i)
		wide += ",0";
	EXPECT_TRUE(JsonTree::parse(wide + "]"));
}

namespace {

/// Members: a folder, a text that packs well, a stored one, an empty one.
void writeArchive(const std::string& path, const std::string& text)
{
	int error = 0;
	zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
	ASSERT_TRUE(archive);
	const auto add = [&](const char* name, const std::string& bytes, int method) {
		const zip_int64_t index =
		    zip_file_add(archive, name, zip_source_buffer(archive, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
		zip_set_file_compression(archive, zip_uint64_t(index), method, 0);
	};
	// With a last argument of 0, zip_source_buffer() neither copies nor frees the bytes, and they
	// are read only in zip_close(). So they have to outlive add(), which temporaries wouldn't.
	static const std::string stored = "stored as it is", none;
	zip_dir_add(archive, "z", 0);
	add("z/日本.txt", text, ZIP_CM_DEFLATE);
	add("../a", stored, ZIP_CM_STORE);
	add("empty", none, ZIP_CM_STORE);
	ASSERT_EQ(zip_close(archive), 0);
}

/// The whole member, read in blocks; none when it is broken.
std::optional<std::string> readMember(Archive& archive, std::size_t member)
{
	std::string bytes;
	char block[1000];
	if (!archive.start(member))
		return std::nullopt;
	for (;;) {
		const std::int64_t count = archive.read(block, sizeof block);
		if (count < 0)
			return std::nullopt;
		// 0 is the end and not a failure, so an empty member gives an empty text, and none is left
		// for errors.
		if (count == 0)
			return bytes;
		bytes.append(block, std::size_t(count));
	}
}

} // namespace

TEST(Archive, MembersInOrder)
{
	const TemporaryFolder folder;
	std::string text;
	for (int i = 0; i < 5000; ++i)
		text += "line " + std::to_string(i);
	writeArchive(folder / "a.zip", text);
	const auto archive = Archive::open(folder / "a.zip");
	ASSERT_TRUE(archive);
	const auto& members = archive->getMembers();
	ASSERT_EQ(members.size(), 4u);
	EXPECT_EQ(members[0].name, "z/");
	EXPECT_TRUE(members[0].isFolder);
	EXPECT_EQ(members[1].name, "z/日本.txt");
	EXPECT_EQ(members[1].size, text.size());
	EXPECT_LT(members[1].packedSize, text.size() / 2);
	EXPECT_EQ(members[2].name, "../a"); // as it stands: files::join refuses it
	EXPECT_FALSE(archive->start(4));
	EXPECT_EQ(readMember(*archive, 2), "stored as it is");
	EXPECT_EQ(readMember(*archive, 1), text);
	EXPECT_EQ(readMember(*archive, 3), "");
	char byte;
	EXPECT_EQ(archive->read(&byte, 1), 0);
}

TEST(Archive, LostAndWrongDataIsAnError)
{
	const TemporaryFolder folder;
	const std::string path = folder / "a.zip";
	writeArchive(path, "some text, packed or not");
	std::string bytes = *files::read(path);
	const LogCatcher log;
	EXPECT_FALSE(Archive::open(folder / "missing.zip"));
	// A zip file without a comment ends with a record of 22 bytes that leads to its directory.
	// Cutting 30 takes it away together with the end of the directory.
	ASSERT_TRUE(files::write(path, bytes.substr(0, bytes.size() - 30)));
	EXPECT_FALSE(Archive::open(path));
	EXPECT_EQ(log.getLines().size(), 2u);

	// Only the member that isn't packed has this word in plain bytes. Its o becomes an n, while
	// the directory stays whole, so the archive opens and just this member fails.
	bytes[bytes.find("stored") + 2] ^= 1; // now the checksum doesn't fit
	ASSERT_TRUE(files::write(path, bytes));
	const auto archive = Archive::open(path);
	ASSERT_TRUE(archive);
	EXPECT_FALSE(readMember(*archive, 2));
	EXPECT_TRUE(readMember(*archive, 1));
}

TEST(Archive, Inflate)
{
	const auto pack = [](const std::string& text) {
		uLongf size = compressBound(text.size());
		std::string packed(size, '\0');
		compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()),
		         text.size());
		packed.resize(size);
		return packed;
	};
	const std::string text(300'000, 'x');
	const std::string packed = pack(text);
	EXPECT_EQ(inflate(packed), text);
	EXPECT_EQ(inflate(packed, text.size()), text);
	// The limit is the most the result may have: 300,000 is enough, 299,999 is not.
	EXPECT_FALSE(inflate(packed, text.size() - 1));
	EXPECT_EQ(inflate(pack("")), "");
	EXPECT_EQ(inflate(pack(""), 0), "");
	// Cuts into the checksum at the end of the stream; all the text is there, but an unfinished
	// stream doesn't count.
	EXPECT_FALSE(inflate(packed.substr(0, packed.size() - 1)));
	EXPECT_FALSE(inflate("no packed text"));
	EXPECT_FALSE(inflate(""));
}
