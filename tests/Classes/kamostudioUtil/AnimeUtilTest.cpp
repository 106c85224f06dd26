/*
 * Checks the helpers that look into loaded armature files and swap pictures in them. An
 * AnimeLoader holds its file in the shared store of armatures, where the helpers find movements by
 * armature and movement name. Picture changes go either into a shared sprite frame or into one
 * display of a bone. Missing names give empty or null answers and leave things as they were.
 */
#include "Classes/kamostudioUtil/AnimeUtil.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/scene/Sprite.h"
#include "tests/Classes/ToolkitTest.h"

namespace {

class AnimeUtilTest : public ToolkitTest {};

TEST_F(AnimeUtilTest, ReadsMovements)
{
	const std::string file = writeArmature(
	    "fx/", "kira", R"([{"frame": 3, "event": "S001.akb"}, {"frame": 7, "event": "quake"}, {"frame": 9}])");
	Ref<AnimeLoader> loader = AnimeLoader::create(file);
	const Ref<AnimeLoader> second = AnimeLoader::create(file);
	const Ref<Armature> armature = loader->createArmature();
	EXPECT_EQ(armature->getArmatureName(), "kira");

	// Events are keyed by the frame number as text. Frame 9 has no event, so the size is 2.
	EXPECT_EQ(textOf(AnimeUtil::getFrameEvent("kira", "anim1")->get("7")), "quake");
	EXPECT_EQ(AnimeUtil::getFrameEvent("kira", "anim1")->size(), 2);
	EXPECT_EQ(AnimeUtil::getFrameEventList("kira", "anim1", "S001.akb")->size(), 1);
	EXPECT_EQ(AnimeUtil::getFrameEvent("kira", "other")->size(), 0);
	EXPECT_EQ(AnimeUtil::getLastFrame("kira", "anim1"), 200);

	// A missing movement has no last frame, and plays nothing.
	EXPECT_EQ(AnimeUtil::getLastFrame("kira", "other"), 0);
	AnimeUtil::playLastFrame(armature, "kira", "anim1");
	AnimeUtil::playLastFrame(armature, "kira", "other");
	EXPECT_EQ(armature->getMovement(), "anim1");
	EXPECT_EQ(armature->getFrame(), 200);

	loader = nullptr;
	EXPECT_TRUE(armatures::has("kira")) << "another loader holds the file";
	// This gives up the last hold on the file without destroying the loader, which can load again.
	second->releaseFile();
	EXPECT_FALSE(armatures::has("kira"));
	armature->play("anim1");
	EXPECT_FALSE(armature->isComplete()) << "an armature keeps its own data";

	const LogCatcher log;
	// The only dot is in the folder's name; the file name itself has no extension.
	second->loadFile(root + "fx.old/kira");
	EXPECT_TRUE(log.has("no armature file"));
	EXPECT_FALSE(second->isLoaded());
}

TEST_F(AnimeUtilTest, ChangesPictures)
{
	writePicture("sheet.png", 20, 20);
	frames::addSheet(write("sheet.json", R"({"picture": "sheet.png", "frames": {"card.png": [4, 4, 10, 8]}})"));
	const std::string picture = writePicture("warlord.png", 64, 96);
	// The order matters, as the cases share one frame: a missing file and an unknown frame change
	// nothing, a partial change keeps 10 by 8, and only the whole picture, last, makes it 64 by
	// 96.
	const std::tuple<const char*, std::string, bool, bool, Size> cases[] = {
	    {"card.png", root + "missing.png", true, false, {10, 8}},
	    {"other.png", picture, true, false, {0, 0}},
	    {"card.png", picture, false, true, {10, 8}},
	    {"card.png", picture, true, true, {64, 96}},
	};
	for (const auto& [frame, file, whole, isDone, size] : cases) {
		EXPECT_EQ(AnimeUtil::changeTextureBySpriteFrameCache(frame, file, whole), isDone);
		EXPECT_EQ(frames::find(frame).getSize(), size);
	}

	const Ref<Armature> armature = AnimeLoader::create(writeArmature("", "a"))->createArmature();
	armature->getBone("body")->setDisplay(0, Sprite::create(frames::find("card.png")));
	AnimeUtil::setVisibleTexture(armature, "body", 0, false);
	EXPECT_FALSE(AnimeUtil::getArmatureToSkin(armature, "body", 0)->isVisible());
	EXPECT_EQ(AnimeUtil::getArmatureToSkin(armature, "body", 1), nullptr);
	EXPECT_EQ(AnimeUtil::getArmatureToSkin(armature, "arm", 0), nullptr);
	// Both calls must simply return: there is no bone arm, and then no armature at all.
	AnimeUtil::replaceTexture(armature, "arm", 0, "card.png");
	AnimeUtil::replaceTexture(nullptr, "body", 0, "card.png");
}

} // namespace
