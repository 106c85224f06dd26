/*
 * Checks the nodes that show pictures and text, mostly by what ends up on the screen. A test makes
 * small pictures in flat colours, in memory or in a temporary folder, puts a node on the stage and
 * reads single pixels with see(). Each see() runs a frame first, so changes made just before are
 * visible, but time also moves on.
 */
#include "OnStage.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Trail.h"
#include "engine/storage/Files.h"
#include "tests/engine/graphics/Pictures.h"
#include "tests/engine/storage/TemporaryFolder.h"

using namespace engine;

namespace {

class PictureNodes : public OnStage {
protected:
	~PictureNodes() override
	{
		// Frames and textures are kept by name beyond a test; dropping them here keeps one test
		// from finding the pictures of another.
		frames::dropAll();
		textures::dropAll();
	}

	/// What the stage shows at a place after one more frame.
	Image::Pixel see(float x, float y)
	{
		stage->runFrame();
		// The capture counts its rows from the top and the stage its heights from the bottom, with
		// 960 rows: y = 5 is row 954.
		return stage->capture().at(int(x), 959 - int(y));
	}

	TemporaryFolder folder;
};

} // namespace

TEST_F(PictureNodes, SpritesComeFromAnywhere)
{
	makeQuarters(20).savePng(folder / "a.png");
	frames::set("named", {Texture::create(makeQuarters(20)), {0, 0, 10, 20}});
	const std::string bytes = *files::read(folder / "a.png");
	const struct {
		Ref<Sprite> sprite;
		Size size;
	} cases[] = {
	    {Sprite::create(), {}},
	    {Sprite::create(folder / "a.png"), {20, 20}},
	    {Sprite::createWithFrameName("named"), {10, 20}},
	    {Sprite::create(textures::load(folder / "a.png"), {10, 10, 10, 5}), {10, 5}},
	    {Sprite::createFromBytes(bytes), {20, 20}},
	    {Sprite::createMasked(textures::load(folder / "a.png"), Texture::create(fill(7, 8, white))), {7, 8}},
	    {Sprite::createMasked(nullptr, Texture::create(fill(7, 8, white))), {}},
	};
	for (const auto& each : cases) {
		// An empty sprite is still a sprite; null is for pictures that can't be had, as below.
		ASSERT_TRUE(each.sprite);
		EXPECT_EQ(each.sprite->getContentSize(), each.size);
		EXPECT_EQ(each.sprite->getAnchorPoint(), (Point{0.5f, 0.5f}));
		scene->addChild(each.sprite);
	}
	// Draws them all once, those without a picture too.
	stage->runFrame();

	files::write(folder / "half.png", std::string_view(bytes).substr(0, bytes.size() / 2));
	EXPECT_FALSE(Sprite::create(folder / "half.png"));
	EXPECT_FALSE(Sprite::create(folder / "missing.png"));
	EXPECT_FALSE(Sprite::createWithFrameName("missing"));
	EXPECT_FALSE(Sprite::createFromBytes("no picture"));
}

TEST_F(PictureNodes, SpritesChangeInPlace)
{
	const Ref<Texture> quarters = Texture::create(makeQuarters(40));
	const Ref<Sprite> sprite = Sprite::create(quarters, {0, 0, 20, 20});
	sprite->setPosition(100, 100);
	scene->addChild(sprite);
	EXPECT_EQ(see(100, 100), red);
	sprite->setTextureRect({20, 0, 20, 20});
	EXPECT_EQ(see(100, 100), green);
	sprite->setColor({255, 0, 0});
	// The colour multiplies the picture: pure red times green leaves nothing.
	EXPECT_EQ(see(100, 100), black);
	sprite->setColor({});
	// A new texture also resets the cut-out to the whole picture, hence 40 × 40 after 20 × 20.
	sprite->setTexture(quarters);
	EXPECT_EQ(sprite->getContentSize(), (Size{40, 40}));
	EXPECT_EQ(see(90, 110), red);
	sprite->setScaleX(-1);
	EXPECT_EQ(see(90, 110), green);
	sprite->setFlipY(true);
	EXPECT_EQ(see(90, 110), white);
	// The sprite isn't told: it shares the texture, so new contents show at once.
	quarters->setImage(fill(40, 40, blue));
	EXPECT_EQ(see(90, 110), blue);
	sprite->setFrame({});
	EXPECT_EQ(see(90, 110), black);
	EXPECT_EQ(sprite->getContentSize(), Size());
}

TEST_F(PictureNodes, NineSlicesGrow)
{
	Image frame = fill(30, 30, red);
	for (int y = 4; y < 26; ++y)
		std::fill_n(frame.getRow(y) + 4, 22, green);
	frame.savePng(folder / "frame.png");
	EXPECT_FALSE(NineSlice::create(folder / "missing.png"));
	const Ref<NineSlice> box = NineSlice::create(folder / "frame.png", {0, 0, 30, 30}, {4, 4, 22, 22});
	EXPECT_EQ(box->getContentSize(), (Size{30, 30}));
	box->setContentSize(300, 200);
	box->setPosition(320, 480);
	scene->addChild(box);
	// The box spans 170 to 470 across and 380 to 580 up, and its border keeps its 4 pixels: 172 is
	// red, 175 already green. Stretched along with the box, the border would be 40 wide and 175
	// still red.
	EXPECT_EQ(see(172, 480), red);
	EXPECT_EQ(see(175, 480), green);
	EXPECT_EQ(see(468, 578), red);
}

TEST_F(PictureNodes, LabelsAreMeasuredAtOnce)
{
	const Ref<Label> label = Label::create("戦国", "Courier New", 20);
	EXPECT_EQ(label->getContentSize(), (Size{40, getLineHeight("", 20)}));
	label->setText("戦国武将");
	EXPECT_EQ(label->getContentSize().width, 80);
	TextStyle style = label->getStyle();
	// A height of 0 lets the box grow with its lines: four characters of 20 in a width of 40 make
	// two. The height of 500 further down is kept as given.
	style.box = {40, 0};
	label->setStyle(style);
	EXPECT_EQ(label->getContentSize(), (Size{40, 2 * getLineHeight("", 20)}));
	EXPECT_EQ(label->getLineCount(), 2);
	style.box = {40, 500};
	style.size = 40;
	label->setStyle(style);
	EXPECT_EQ(label->getContentSize(), (Size{40, 500}));
	EXPECT_EQ(label->getAnchorPoint(), (Point{0.5f, 0.5f}));
}

TEST_F(PictureNodes, TheFillColorShowsAndTheNodesOwnTintsIt)
{
	const Ref<Label> label = Label::create("■", "", 100); // a full square
	label->setPosition(300, 300);
	scene->addChild(label);
	EXPECT_EQ(see(300, 300), white);
	label->setFillColor({255, 0, 0});
	EXPECT_EQ(see(300, 300), red);
	label->setColor({0, 255, 255});
	// Fill and tint multiply, and red times cyan is black.
	EXPECT_EQ(see(300, 300), black);
}

TEST_F(PictureNodes, DigitsFollowTheCharacterCodes)
{
	Image sheet(30, 20); // "0" red, "1" green, "2" blue; "3" white in the next row
	const Image::Pixel colors[] = {red, green, blue, white};
	for (int y = 0; y < 20; ++y)
		for (int x = 0; x < 30; ++x)
			sheet.getRow(y)[x] = y < 10 ? colors[x / 10] : x < 10 ? colors[3] : clear;
	sheet.savePng(folder / "digits.png");

	// The sheet has three cells to a row, so "3" is the first of the second row. Characters
	// without a cell take up 10 and stay empty, and "戦" counts as one character and not as its
	// three bytes: six cells, 60 wide.
	const Ref<DigitLabel> label = DigitLabel::create("20 戦31", folder / "digits.png", 10, 10, '0');
	EXPECT_EQ(label->getContentSize(), (Size{60, 10}));
	label->setAnchorPoint(0, 0);
	scene->addChild(label);
	const Image::Pixel shown[] = {blue, red, black, black, white, green};
	for (int i = 0; i < 6; ++i)
		EXPECT_EQ(see(float(i) * 10 + 5, 5), shown[i]) << i;
	label->setText("1");
	EXPECT_EQ(label->getContentSize().width, 10);
	EXPECT_EQ(see(5, 5), green);
	EXPECT_TRUE(DigitLabel::create("1", folder / "missing.png", 0, 0, '0')); // shows nothing, and can be read back
}

TEST_F(PictureNodes, ATrailFollowsAndFades)
{
	const Ref<Trail> trail = Trail::create(0.2f, 1, 20, {255, 0, 0});
	scene->addChild(trail);
	const auto draw = [&] {
		// No frame runs between these places, so the trail has to note its path as it is moved and
		// not once a frame.
		for (int i = 0; i <= 10; ++i)
			trail->setPosition(100 + float(i) * 20, 300);
	};
	draw();
	EXPECT_GT(see(200, 305).r, 100);
	// The trail is 20 wide, 10 to either side of y = 300, so 315 lies outside.
	EXPECT_EQ(see(200, 315), black);
	trail->setColor({0, 255, 0});
	// The new colour also applies to the path already left behind.
	EXPECT_EQ(see(200, 305).r, 0);
	EXPECT_GT(see(200, 305).g, 0);
	stage->runFrames(7);
	EXPECT_EQ(see(200, 305), black);
	draw();
	trail->reset();
	// A path this fresh would still show, as it did after the first draw(), so the black comes
	// from reset().
	EXPECT_EQ(see(200, 305), black);
}

TEST(ColorLayer, LeavesItsChildrenTheirColour)
{
	const Ref<ColorLayer> shade = ColorLayer::create({0, 0, 0}, 100);
	const Ref<Node> child = Node::create();
	shade->addChild(child);
	EXPECT_EQ(child->getShownColor(), (Color{255, 255, 255}));
	EXPECT_EQ(child->getShownOpacity(), 255);
}
