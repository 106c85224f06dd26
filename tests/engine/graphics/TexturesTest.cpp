/*
 * Checks that pictures loaded from files are shared by path, keep to a common memory budget,
 * arrive in the background and can be divided into named frames by a sheet. The fixture gives each
 * test its own folder and empties the shared tables of frames and textures afterwards. Background
 * answers come out of `mainThread::run`, so those tests keep calling it until the listener has
 * heard enough. Whether a test holds a `Ref` matters too: a texture that is still held can't make
 * room for others.
 */
#include "Pictures.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/graphics/Frame.h"
#include "engine/graphics/Screen.h"
#include "engine/storage/Files.h"
#include "tests/engine/base/Patience.h"
#include "tests/engine/storage/TemporaryFolder.h"

#include <thread>

using namespace engine;

namespace {

class Pictures : public testing::Test {
protected:
	// The tables outlive a test, so what is left in them would reach the next one. This body runs
	// before `folder` is removed.
	~Pictures() override
	{
		frames::dropAll();
		textures::dropAll();
	}
	TemporaryFolder folder;
};

struct Listener : Object {
	void take(Texture* texture) { heard.push_back(texture); }
	// Holds references, so that what was heard stays alive for the checks. A failed request is
	// kept as null.
	std::vector<Ref<Texture>> heard;
};

} // namespace

TEST_F(Pictures, AreSharedByPathUntilDropped)
{
	EXPECT_EQ(textures::load(folder / "a.png"), nullptr);
	makeQuarters(8).savePng(folder / "a.png");
	// `find` looks among the loaded textures and never reads the file. The failed `load` above
	// must not be remembered either, or the next one would fail too.
	EXPECT_EQ(textures::find(folder / "a.png"), nullptr);
	const Ref<Texture> texture = textures::load(folder / "a.png");
	ASSERT_TRUE(texture);
	EXPECT_EQ(texture->getWidth(), 8);
	EXPECT_EQ(textures::load(folder / "a.png"), texture);
	EXPECT_EQ(textures::find(folder / "a.png"), texture);

	// From here on a bare name leads to the same file, and has to lead to the same texture as its
	// full path.
	files::setPackedFolder(folder.get());
	EXPECT_EQ(textures::load("a.png"), texture);

	fill(4, 4, red).savePng(folder / "a.png");
	// Dropping forgets the path, not the texture: whoever holds it keeps the old 8 by 8 pixels,
	// while the next `load` reads the new file.
	textures::drop(folder / "a.png");
	EXPECT_EQ(textures::load(folder / "a.png")->getWidth(), 4);
	EXPECT_EQ(texture->getImage().at(7, 0), green);
}

TEST_F(Pictures, LargeOnesAreWhatTheFileHeldWhenTheyWereLoaded)
{
	const std::string path = folder / "large.png";
	makeQuarters(600).savePng(path);
	const Ref<Texture> kept = textures::load(path);
	textures::drop(path);
	const Ref<Texture> replaced = textures::load(path);
	ASSERT_TRUE(kept && replaced);
	EXPECT_EQ(kept->getWidth(), 600);
	// The decoded picture must not replace this one when it is ready, so the width has to be 4 at
	// the end.
	replaced->setImage(fill(4, 4, red)); // while it is being decoded

	const std::string whole = *files::read(path);
	// Half a file can't be loaded anew, but `kept` must still come out whole. Its pixels therefore
	// can't depend on reading the path again.
	files::write(path, whole.substr(0, whole.size() / 2));
	textures::drop(path);
	EXPECT_EQ(textures::load(path), nullptr);
	EXPECT_EQ(kept->getImage().at(599, 0), green);
	EXPECT_EQ(replaced->getImage().getWidth(), 4);
}

TEST_F(Pictures, ABrokenOneIsSeenAsSoonAsItsFileIsWhole)
{
	const std::string path = folder / "large.png";
	makeQuarters(600).savePng(path);
	const std::string whole = *files::read(path);
	std::string broken = whole;
	// The head of the file stays intact, so loading still yields a texture with a size, and the
	// fault shows up later.
	broken[whole.size() / 2] ^= 1; // deep inside, where only decoding finds it
	files::write(path, broken);

	const auto screen = Screen::open({.hidden = true});
	const Frame frame = Frame::of(textures::load(path));
	ASSERT_TRUE(frame);
	const auto getShown = [&] {
		screen->begin().drawFrame(frame, {0, 0, 600, 600}, {});
		screen->end();
		// The frame stands on the lower edge of a screen 960 high, so it begins at row 360 of the
		// capture. Row 400 and column 10 lie in its red quarter.
		return screen->capture().at(10, 400);
	};
	EXPECT_EQ(getShown(), black);
	EXPECT_EQ(getShown(), black);
	files::write(path, whole);
	// The whole file is as long as the broken one and may be written within the same tick of the
	// file system's clock. A time one hour ahead makes the change certain to be seen.
	std::filesystem::last_write_time(path, std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
	EXPECT_EQ(getShown(), red);
	// The same texture has recovered, so frames made from it earlier needn't be made again.
	EXPECT_EQ(textures::load(path), frame.texture);
}

TEST_F(Pictures, HaveABudgetTogether)
{
	fill(2000, 2000, red).savePng(folder / "0.png");
	fill(100, 100, red).savePng(folder / "small.png");
	const auto load = [&](int i) {
		const std::string path = folder / (std::to_string(i) + ".png");
		// Another name for the same file counts as another picture, without the cost of encoding
		// 2000 by 2000 pixels each time.
		if (i > 0)
			std::filesystem::create_hard_link(folder / "0.png", path);
		return textures::load(path);
	};
	constexpr int count = 30;
	int next = 0;
	// Nothing holds the results, so 30 pictures of 16 MB each can pass through a budget that is
	// smaller than their sum.
	for (; next < count; ++next) // one after the other is seen: each goes for the next one
		ASSERT_TRUE(load(next));

	const LogCatcher log;
	std::vector<Ref<Texture>> held;
	// Now they are held and can't make room, so loading fails at some point. `next` has moved past
	// the refused number by then, which keeps the later `load(next)` from linking a name that
	// exists.
	while (const Ref<Texture> texture = load(next++))
		held.push_back(texture);
	EXPECT_LT(held.size(), std::size_t(count));
	EXPECT_FALSE(textures::load(folder / "0.png"));
	EXPECT_FALSE(Texture::create(Image(2000, 2000)));
	// Three refusals, in the loop and in the two checks above, give one line in the log.
	EXPECT_EQ(log.getLines().size(), 1u);
	EXPECT_TRUE(textures::load(folder / "small.png"));
	held.clear();
	EXPECT_TRUE(load(next));
}

TEST_F(Pictures, EachBackgroundRequestIsAnsweredOnceAndLater)
{
	makeQuarters(8).savePng(folder / "a.png");
	const Ref<Listener> listener(new Listener);
	const Callback<Texture*> completion{listener.get(), &Listener::take};
	const auto wait = [&](std::size_t count) {
		for (const Patience patience; patience && listener->heard.size() < count;) {
			mainThread::run();
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
		// One more run after the last expected answer lets a surplus one come in, so that the
		// exact counts below would notice it.
		mainThread::run();
	};

	textures::loadInBackground(folder / "a.png", completion);
	textures::loadInBackground(folder / "a.png", completion);
	textures::loadInBackground(folder / "missing.png", completion);
	// Even the missing file may not be answered inside the call.
	EXPECT_TRUE(listener->heard.empty());
	wait(3);
	ASSERT_EQ(listener->heard.size(), 3u);
	const Ref<Texture> texture = textures::find(folder / "a.png");
	ASSERT_TRUE(texture);
	EXPECT_EQ(std::count(listener->heard.begin(), listener->heard.end(), texture), 2);
	EXPECT_EQ(std::count(listener->heard.begin(), listener->heard.end(), nullptr), 1);

	// Also for a picture that is there, and for one that arrives by another way meanwhile.
	makeQuarters(8).savePng(folder / "b.png");
	textures::loadInBackground(folder / "a.png", completion);
	textures::loadInBackground(folder / "b.png", completion);
	// Overtakes the background request for the same path. That request must then deliver this
	// texture, not a second copy.
	const Ref<Texture> other = textures::load(folder / "b.png");
	EXPECT_EQ(listener->heard.size(), 3u);
	wait(5);
	ASSERT_EQ(listener->heard.size(), 5u);
	EXPECT_EQ(listener->heard[3], texture);
	EXPECT_EQ(listener->heard[4], other);

	// And for one that was there, and goes meanwhile to make room.
	textures::loadInBackground(folder / "a.png", completion);
	textures::drop(folder / "a.png");
	wait(6);
	ASSERT_EQ(listener->heard.size(), 6u);
	EXPECT_TRUE(listener->heard[5]);
}

TEST_F(Pictures, WhatIsTooMuchToReadAheadComesToo)
{
	// At four bytes a pixel this is just under 32 MiB, and the four together are just under 128
	// MiB.
	fill(2896, 2896, red).savePng(folder / "0.png");
	const Ref<Listener> listener(new Listener);
	for (int i = 0; i < 4; ++i) {
		const std::string path = folder / (std::to_string(i) + ".png");
		if (i > 0)
			std::filesystem::create_hard_link(folder / "0.png", path);
		textures::loadInBackground(path, {listener.get(), &Listener::take});
	}
	std::this_thread::sleep_for(std::chrono::milliseconds(500)); // the main thread is busy, and the pictures wait
	for (const Patience patience; patience && listener->heard.size() < 4;) {
		mainThread::run();
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
	ASSERT_EQ(listener->heard.size(), 4u);
	for (const Ref<Texture>& texture : listener->heard) {
		ASSERT_TRUE(texture);
		EXPECT_EQ(texture->getImage().getWidth(), 2896);
	}
}

TEST_F(Pictures, SheetsNameTheirFrames)
{
	makeQuarters(40).savePng(folder / "icons.png");
	files::write(folder / "icons.json",
	             R"({"picture": "icons.png", "frames": {"a.png": [0, 0, 20, 20], "b.png": [20, 0, 20, 40]}})");
	ASSERT_TRUE(frames::addSheet(folder / "icons.json"));
	const Frame frame = frames::find("b.png");
	EXPECT_EQ(frame.rect, (Rect{20, 0, 20, 40}));
	// A sheet loads its picture under the picture's own path, so both ways share one texture.
	EXPECT_EQ(frame.texture, textures::find(folder / "icons.png"));
	EXPECT_TRUE(frames::has("a.png"));
	EXPECT_FALSE(frames::has("c.png"));
	EXPECT_FALSE(frames::find("c.png"));

	// What the game puts behind a name stays there when the sheet is asked for again, until the name is dropped.
	const Frame other = Frame::of(Texture::create(fill(5, 5, red)));
	// Replaces a name that the sheet had set. Adding the sheet again fills in names that are
	// absent and leaves this one alone.
	frames::set("a.png", other);
	EXPECT_TRUE(frames::addSheet(folder / "icons.json"));
	EXPECT_EQ(frames::find("a.png"), other);
	frames::drop("a.png");
	EXPECT_FALSE(frames::has("a.png"));
	EXPECT_TRUE(frames::addSheet(folder / "icons.json"));
	EXPECT_EQ(frames::find("a.png").rect, (Rect{0, 0, 20, 20}));
}

TEST_F(Pictures, BrokenSheetsAddNothingAndSaySoOnce)
{
	makeQuarters(40).savePng(folder / "icons.png");
	// Where there are frames, "a" is valid and comes first, so finding it afterwards would mean
	// that a sheet is added before it is checked to the end. One "b" reaches from 30 to 50 in a
	// picture 40 wide; others have three or five numbers, a string, or a number beyond the range
	// of a float. The last two name a picture outside the sheet's folder and one that doesn't
	// exist.
	const char* const cases[] = {
	    "",
	    "[]",
	    R"({"picture": "icons.png"})",
	    R"({"picture": "icons.png", "frames": {"a": [0, 0, 20, 20], "b": [30, 0, 20, 20]}})",
	    R"({"picture": "icons.png", "frames": {"a": [0, 0, 20, 20], "b": [0, 0, 20]}})",
	    R"({"picture": "icons.png", "frames": {"a": [0, 0, 20, 20], "b": [0, 0, 20, 20, 1]}})",
	    R"({"picture": "icons.png", "frames": {"a": [0, 0, 20, 20], "b": [0, 0, "20", 20]}})",
	    R"({"picture": "icons.png", "frames": {"a": [0, 0, 20, 20], "b": [0, 0, 1e40, -1]}})",
	    R"({"picture": "../icons.png", "frames": {"a": [0, 0, 20, 20]}})",
	    R"({"picture": "other.png", "frames": {"a": [0, 0, 20, 20]}})",
	};
	for (const char* text : cases) {
		files::write(folder / "icons.json", text);
		const LogCatcher log;
		EXPECT_FALSE(frames::addSheet(folder / "icons.json")) << text;
		EXPECT_FALSE(frames::has("a")) << text;
		EXPECT_EQ(log.getLines().size(), 1u) << text;
	}
}
