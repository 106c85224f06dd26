/*
 * Checks which path FileResource builds for a picture or page from its number, and what it gives
 * for numbers that have none. The fixture supplies the device's download folder, under which the
 * expected paths lie, so each case spells out just the end of a path. What counts as "none"
 * differs from method to method: an empty text, no value, a bare folder or a substitute picture.
 */
#include "util/FileResource.h"

#include "engine/storage/Files.h"
#include "tests/device/DeviceTest.h"
#include "util/FilePath.h"

namespace {

class FileResourceTest : public device::DeviceTest {
protected:
	// Set after the DeviceTest base has been built, so the folder is known by then. The second is
	// made from the first, so their order matters.
	const std::string root = device::folders::getDownload() + "/", images = root + "publicimg/";
};

TEST_F(FileResourceTest, LeadsToPictures)
{
	// Rarities 0 and 99 leave the bare folder. For item icons 0 and 6 fall back to item 29, while
	// 5 leads to 33. The numbers in the names may be shifted: plus 2 is picture 1, passive 1 is
	// picture 0.
	const std::pair<std::string, const char*> cases[] = {
	    {FileResource::getCardL(7), "c/l/l_7.png"},
	    {FileResource::getUnitIcon(3), "c/unit/3.png"},
	    {FileResource::getRarity(4), "icon/img_rarity_ssr.png"},
	    {FileResource::getRarity(0), "icon/"},
	    {FileResource::getRarity(99), "icon/"},
	    {FileResource::getRarityItemIcon(0), "item/29.png"},
	    {FileResource::getRarityItemIcon(6), "item/29.png"},
	    {FileResource::getRarityItemIcon(5), "item/33.png"},
	    {FileResource::getPlus(2).value(), "icon/img_icon_plus_1.png"},
	    {FileResource::getPassiveIcon(1), "icon/img_icon_hiden_0.png"},
	    {FileResource::getGachaPopUp(7), "update/gacha/fever_pop_0007.jpg"},
	    {FileResource::getBanner(12), "update/banner/bnr_12.png"},
	    {FileResource::getBackGround(), "ui/common/img_background_01.jpg"},
	};
	for (const auto& [path, end] : cases)
		EXPECT_EQ(path, images + end);
	EXPECT_EQ(FileResource::getPlus(1), std::nullopt);
	EXPECT_EQ(FileResource::getPlus(4), std::nullopt);
	EXPECT_EQ(FileResource::getPassiveIcon(0), "");
	EXPECT_EQ(FileResource::getBanner(0), "");
	EXPECT_EQ(FileResource::getBattleBG(3), root + "ViewerData/battleMap/map_obj_3/bg_3.jpg");
	EXPECT_EQ(FileResource::getAnimetionFileDirectory(), root + "anime/");
	EXPECT_EQ(FileResource::getHelpTopHtml(), "file://" + root + "webview-inapp/html/webview_inapp_help.html");
}

TEST_F(FileResourceTest, LeadsToBoons)
{
	const auto icon = [&](const char* name) { return images + "icon/" + name; };
	// The second argument chooses "new" or "old", the third "guild" or "other". Rarity 4 is
	// written as "ssr" with the level behind it.
	EXPECT_EQ(FileResource::getExtraEffectIcon(1, true, false, 5, 1, 11), icon("icon_buun_face_new_other_le105.png"));
	EXPECT_EQ(FileResource::getExtraEffectIcon(1, true, true, 5, 1, 11), icon("icon_buun_face_new_guild_le111.png"));
	EXPECT_EQ(FileResource::getExtraEffectIcon(2, false, true, 4, 3, 0), icon("icon_chiun_face_old_guild_ssr3.png"));
	EXPECT_EQ(FileResource::getExtraEffectIconWithBusyouInfoLargeIcon(3, true, 5), icon("ico_tenun_detail_newLE.png"));
	EXPECT_EQ(FileResource::getExtraEffectIconWithBusyouInfoSmallIcon(1, true, 4), icon("1221_icon_tokkoh.png"));
	// Each case breaks one condition: the rarity 3, the kinds 0 and 5, the levels 0 and 4.
	for (const auto& [kind, rarity, level] : {std::array{1, 3, 1}, {0, 4, 1}, {5, 4, 1}, {1, 4, 0}, {1, 4, 4}})
		EXPECT_EQ(FileResource::getExtraEffectIcon(kind, true, true, rarity, level, 0), "");
}

TEST_F(FileResourceTest, RefusesBannersOutsideThePictures)
{
	// The leading slash is not doubled, since images already ends with one.
	EXPECT_EQ(FileResource::getRotateBanner("/update/a.png"), images + "update/a.png");
	const LogCatcher log;
	// A name may neither climb out with ".." nor be a path with a drive and backslashes.
	for (const char* name : {"../jsondata/a.png", "a/../../b.png", "C:\\a.png"})
		EXPECT_EQ(FileResource::getRotateBanner(name), "") << name;
	EXPECT_EQ(log.count("refused"), 3);
	EXPECT_EQ(FileResource::getRotateBanner(""), "");
}

TEST_F(FileResourceTest, AsksForPlacesOnTheDisk)
{
	files::write(root + "a", "x");
	EXPECT_TRUE(FilePath::existsFile(root + "a"));
	EXPECT_FALSE(FilePath::existsFile(root + "b"));
	EXPECT_EQ(FilePath::cacheDirectory(), "");
	EXPECT_EQ(FilePath::getExternalStorageDirectory(), device::folders::getExternal());
	// Without the device's answer the path is empty.
	device::filePath::getExternalStorageDirectory.remove();
	EXPECT_EQ(FilePath::getExternalStorageDirectory(), "");
}

} // namespace
