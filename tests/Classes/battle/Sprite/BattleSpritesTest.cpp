/*
 * Checks the pictures of a battle: sprite sheets read from a plist, the placing of map objects,
 * and effects whose frame events shake the field. The tests write the files they need and then
 * load them through the classes under test.
 */
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Sprite/MapObjectRoop.h"
#include "Classes/battle/Sprite/charaImage.h"
#include "tests/Classes/battle/RulesTest.h"

using BattleSpritesTest = RulesTest;

TEST_F(BattleSpritesTest, ASheetLinesItsFramesUpAndLoadsOnce)
{
	writePicture("sheets/a.png", 64, 64);
	const auto frame = [](const char* name, const char* offset) {
		return format("<key>%s</key><dict><key>frame</key><string>{{2,4},{10,20}}</string><key>offset</key>"
		              "<string>%s</string><key>sourceSize</key><string>{80,100}</string></dict>",
		              name, offset);
	};
	const std::string path = write("sheets/a.plist", "<plist><dict><key>frames</key><dict>" + frame("a0001", "{12,4}") +
	                                                     frame("a0000", "{10,4}") + "</dict></dict></plist>");
	// The 7 becomes the prefix of the frame names, as in 7_a0001.
	charaImage::JW_addSpriteFramesWithFile(path, 7, 0);
	EXPECT_EQ(frames::find("7_a0001").rect, (Rect{2, 4, 10, 20}));
	// The x is frame a0000's offset less this frame's, 10 - 12 = -2. With equal y offsets, the y
	// is the source height of 100, negated.
	EXPECT_EQ(charaImage::getFrameOffset("7_a0001"), (Point{-2, -100}));

	frames::drop("7_a0001");
	// A known file is not read again, so the dropped frame stays away. The list of loaded files is
	// static and is cleared below for the tests that follow.
	charaImage::JW_addSpriteFramesWithFile(path, 7, 0);
	EXPECT_FALSE(frames::has("7_a0001"));
	charaImage::getloadedFilenames().clear();
}

TEST_F(BattleSpritesTest, AMapObjectCountsFromTheTop)
{
	const Ref<MapObjectRoop> object = MapObjectRoop::create(1, 2, 3, {50, 200});
	// A y of 200 from the top becomes 1090 - 200 = 890.
	EXPECT_EQ(object->getPosition(), (Point{50, 890}));
	EXPECT_EQ(object->getTempZOrder(), 201);
}

TEST_F(BattleSpritesTest, FrameEventsStartAndStopAQuake)
{
	write("ViewerData/skillEffect/effe_7/effe_7.ExportJson",
	      R"({"armatures": [{"name": "effe_7", "bones": [{"name": "b"}], "movements": [{"name": "effe_7", "length": 10,
	          "keys": {"b": [{"frame": 2, "event": "SE_1.akb,SHAKE2_ON"}, {"frame": 5, "event": "SHAKE_OFF"}]}}]}]})");
	addCard(5);
	addEnemy(5);
	begin();
	const Ref<BattleEffect> effect = BattleEffect::create(BattleArmature::skillEffect(7), 0, 9);
	std::string shakes;
	for (int frame = 0; frame < 7; ++frame) {
		effect->frameUpdate();
		effect->playFrameEvents();
		effect->viewUpdate();
		tick();
		// One mark per frame: the x at frame 2, where the quake starts, then a dot for a field at
		// rest and a tilde for a displaced one.
		shakes += frame == 2                         ? std::to_string(int(battle->getPositionX()))
		          : battle->getPosition() == Point() ? "."
		                                             : "~";
	}
	EXPECT_EQ(shakes, "..20~~..");
}
