/*
 * Checks a queue that loads textures in the background and reports the files in the order of
 * adding. The fixture queues three files, the second missing, and Screen writes down each report
 * as a tag, with a dash when there is no texture. Files are added first, then loadStart runs the
 * queue, and remove ends it.
 */
#include "Classes/kamostudioUtil/TextureLoadAsync.h"

#include "tests/Classes/ToolkitTest.h"

namespace {

class Screen : public Object {
public:
	void loaded(TextureLoadAsync::FileData* file)
	{
		order += std::to_string(file->getTag()) + (file->getTexture() ? " " : "- ");
		if (removesInside)
			loader->remove();
	}
	void removed() { order += "removed"; }

	Ref<TextureLoadAsync> loader = TextureLoadAsync::create();
	std::string order;
	bool removesInside = false;
};

class TextureLoadAsyncTest : public ToolkitTest {
protected:
	TextureLoadAsyncTest()
	{
		for (int i = 1; i <= 3; ++i)
			EXPECT_TRUE(add(i == 2 ? root + "missing.png" : writePicture(std::to_string(i) + ".png", 4, 4), i));
	}
	bool add(const std::string& file, int tag) const
	{
		return screen->loader->addTextureFile(file, tag, {screen, &Screen::loaded});
	}

	const Ref<Screen> screen{new Screen};
};

TEST_F(TextureLoadAsyncTest, LoadsInOrder)
{
	EXPECT_FALSE(add("", 4));
	EXPECT_TRUE(screen->loader->loadStart());
	EXPECT_FALSE(screen->loader->loadStart());
	EXPECT_FALSE(add(root + "1.png", 4)) << "not while it is loading";
	EXPECT_TRUE(until([&] { return screen->loader->isLoadingComplete(); }));
	// The missing file keeps its place and is reported too.
	EXPECT_EQ(screen->order, "1 2- 3 ");
	screen->loader->remove({screen, &Screen::removed});
	EXPECT_EQ(screen->order, "1 2- 3 removed");
}

TEST_F(TextureLoadAsyncTest, RemovesWhenTheLastFileHasArrived)
{
	screen->loader->loadStart();
	// Removing during a load silences the reports at once, but its own callback waits until the
	// loads are over.
	screen->loader->remove({screen, &Screen::removed});
	EXPECT_EQ(screen->order, "");
	screen->loader = nullptr; // it lives until then
	EXPECT_TRUE(until([&] { return !screen->order.empty(); }));
	EXPECT_EQ(screen->order, "removed");
}

TEST_F(TextureLoadAsyncTest, RemovesInsideItsOwnCall)
{
	// The first report calls remove, so files 2 and 3 are not reported. The loader can be filled
	// and started again afterwards.
	screen->removesInside = true;
	screen->loader->loadStart();
	EXPECT_TRUE(until([&] { return screen->loader->isLoadingComplete(); }));
	EXPECT_EQ(screen->order, "1 ");
	screen->removesInside = false;
	EXPECT_TRUE(add(root + "3.png", 3));
	EXPECT_TRUE(screen->loader->loadStart());
	EXPECT_TRUE(until([&] { return screen->loader->isLoadingComplete(); }));
	EXPECT_EQ(screen->order, "1 3 ");
}

} // namespace
