/*
 * Checks how pictures are saved, decoded, cut and masked. The tests build small pictures in
 * memory, mostly four coloured quarters, and compare sizes and pixels with values worked out by
 * hand. Files go through a temporary folder, while damaged data goes straight to the decoder,
 * which has to answer with nothing instead of part of a picture.
 */
#include "Pictures.h"

#include "engine/storage/Files.h"
#include "tests/engine/storage/TemporaryFolder.h"

#include <SDL_image.h>

using namespace engine;

TEST(Image, PngComesBackAsItWas)
{
	const TemporaryFolder folder;
	Image image = makeQuarters(6);
	// An almost transparent pixel would lose its colour if alpha were multiplied in on the way.
	image.getRow(2)[3] = {1, 2, 3, 4};
	ASSERT_TRUE(image.savePng(folder / "new/a.png"));
	const std::optional<Image> again = Image::load(folder / "new/a.png");
	ASSERT_TRUE(again);
	ASSERT_EQ(again->getWidth(), 6);
	for (int y = 0; y < 6; ++y)
		for (int x = 0; x < 6; ++x)
			EXPECT_EQ(again->at(x, y), image.at(x, y)) << x << ' ' << y;
}

TEST(Image, HalfWrittenAndHostileFilesAreNone)
{
	const TemporaryFolder folder;
	Image noise(64, 64);
	for (int i = 0; i < 64 * 64; ++i)
		noise.getRow(0)[i] = {std::uint8_t(i * 7), std::uint8_t(i * i), std::uint8_t(i / 3), 255};
	noise.savePng(folder / "a.png");
	SDL_Surface* surface =
	    SDL_CreateRGBSurfaceWithFormatFrom(noise.getRow(0), 64, 64, 32, 64 * 4, SDL_PIXELFORMAT_RGBA32);
	IMG_SaveJPG(surface, (folder / "a.jpg").c_str(), 90);
	SDL_FreeSurface(surface);

	for (const char* name : {"a.png", "a.jpg"}) {
		const std::string whole = *files::read(folder / name);
		ASSERT_TRUE(Image::decode(whole)) << name;
		for (std::size_t share = 0; share < 16; ++share)
			EXPECT_FALSE(Image::decode(whole.substr(0, whole.size() * share / 16))) << name << ' ' << share << "/16";
	}

	std::string huge = *files::read(folder / "a.png");
	// The width is a big-endian number from byte 16 on, so this byte adds 65,536 to the 64.
	huge[17] = 1; // 65,600 pixels wide
	EXPECT_FALSE(Image::decode(huge));
	// A marker without a length, taken for one with a length, would hide a frame of 20,000 pixels a side.
	const std::string hidden("\xff\x01\x00\x0f\xff\xc0\x00\x0b\x08\x4e\x20\x4e\x20\x01\x01\x11\x00", 17);
	// Goes in behind the two bytes that open a JPEG. Read as a length, 00 0f is 15, which skips
	// exactly the rest of these 17 bytes, frame header included.
	EXPECT_FALSE(Image::decode(files::read(folder / "a.jpg")->insert(2, hidden)));
	EXPECT_FALSE(Image::decode("GIF89a"));
	EXPECT_FALSE(Image::load(folder / "missing.png"));
}

TEST(Image, CutKeepsToThePicture)
{
	const Image image = makeQuarters(8);
	// Rows -4 to 1 leave rows 0 and 1, and columns 2 to 101 leave 2 to 7.
	const Image part = image.cut(2, -4, 100, 6);
	ASSERT_EQ(part.getWidth(), 6);
	ASSERT_EQ(part.getHeight(), 2);
	EXPECT_EQ(part.at(0, 0), red);
	EXPECT_EQ(part.at(5, 0), green);
	EXPECT_TRUE(image.cut(8, 0, 4, 4).isEmpty());
	EXPECT_TRUE(image.cut(2, 2, -1, 4).isEmpty());
	// Position plus size would overflow 32 bits here.
	EXPECT_TRUE(image.cut(INT32_MAX, INT32_MAX, INT32_MAX, INT32_MAX).isEmpty());
}

TEST(Image, MaskGivesSizeAndShape)
{
	Image mask = fill(4, 4, {9, 9, 9, 255});
	mask.getRow(0)[0].a = 0;
	mask.getRow(0)[1].a = 128;
	const Image picture = makeQuarters(8);

	// The mask lies on the middle of the picture, columns and rows 2 to 5, so its pixel (1, 0)
	// falls on the red (3, 2).
	const Image middle = picture.masked(mask);
	ASSERT_EQ(middle.getWidth(), 4);
	EXPECT_EQ(middle.at(0, 0).a, 0);
	EXPECT_EQ(middle.at(1, 0), (Image::Pixel{255, 0, 0, 128}));
	EXPECT_EQ(middle.at(3, 0), green);
	EXPECT_EQ(middle.at(0, 3), blue);

	// The picture moves against the offset, which counts upward: two to the left and two down shows its upper right.
	const Image moved = picture.masked(mask, {2, 2});
	EXPECT_EQ(moved.at(2, 0), green);
	EXPECT_EQ(moved.at(0, 3), green);

	EXPECT_EQ(picture.masked(mask, {100, 0}).at(2, 2), clear);
	EXPECT_TRUE(Image().masked(mask).isEmpty());
	EXPECT_TRUE(picture.masked(Image()).isEmpty());
}
