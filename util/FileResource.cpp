#include "util/FileResource.h"

#include "device/Folders.h"
#include "engine/storage/Files.h"

#include <array>

namespace {

/// Icons of a card's bonus, by kind.
struct Boon {
	const char* face;
	const char* detail;
	const char* small;
};
constexpr std::array<Boon, 5> boons = {{
    {},
    {"icon_buun_face", "ico_boon_detail_", "1221_icon_tokkoh.png"},
    {"icon_chiun_face", "ico_chiun_detail_", "1221_icon_chiun.png"},
    {"icon_tenun_face", "ico_tenun_detail_", "1221_icon_tenun.png"},
    {"icon_saiun_face", "ico_saiun_detail_", "1221_icon_saiun.png"},
}};
constexpr int superSuperRare = 4, legend = 5;

constexpr std::array<const char*, 6> rarityIcons = {
    "", "img_rarity_n.png", "img_rarity_r.png", "img_rarity_sr.png", "img_rarity_ssr.png", "img_rarity_le.png"};

std::string getDownloadRoot()
{
	return device::folders::getDownload() + "/";
}

std::string getImageRoot()
{
	return getDownloadRoot() + "publicimg/";
}

bool hasBoon(int kind, int rarity)
{
	return kind >= 1 && kind < int(boons.size()) && (rarity == superSuperRare || rarity == legend);
}

} // namespace

std::string FileResource::getCardL(int picture)
{
	return getImageRoot() + format("c/l/l_%d.png", picture);
}

std::string FileResource::getCardLWithoutBG(int picture)
{
	return getImageRoot() + format("c/win/cu_%d.png", picture);
}

std::string FileResource::getCardM(int picture)
{
	return getImageRoot() + format("c/m/m_%d.png", picture);
}

std::string FileResource::getCardS(int picture)
{
	return getImageRoot() + format("c/s/s_%d.png", picture);
}

std::string FileResource::getCardRectangle(int picture)
{
	return getImageRoot() + format("c/vartical/t_%d.png", picture);
}

std::string FileResource::getFace(int picture)
{
	return getImageRoot() + format("c/faceiconrect/f_%d.png", picture);
}

std::string FileResource::getFaceCircle(int picture)
{
	return getImageRoot() + format("c/faceicon/fi_%d.png", picture);
}

std::string FileResource::getUnitIcon(int unitType)
{
	return getImageRoot() + format("c/unit/%d.png", unitType);
}

std::string FileResource::getAttributeIcon(int attribute)
{
	return getImageRoot() + format("icon/img_heika_icon_40_%d.png", attribute);
}

std::string FileResource::getAttributeIconS(int attribute)
{
	return getImageRoot() + format("icon/img_heika_icon_%d.png", attribute);
}

std::string FileResource::getRarity(int rarity)
{
	return getImageRoot() + "icon/" + (rarity > 0 && rarity <= legend ? rarityIcons[std::size_t(rarity)] : "");
}

std::optional<std::string> FileResource::getPlus(int plus)
{
	if (plus != 2 && plus != 3)
		return std::nullopt;
	return getImageRoot() + format("icon/img_icon_plus_%d.png", plus - 1);
}

std::string FileResource::getPassiveIcon(int icon)
{
	return icon == 0 ? "" : getImageRoot() + format("icon/img_icon_hiden_%d.png", icon - 1);
}

std::string FileResource::getItemIcon(int item)
{
	return getImageRoot() + format("item/%d.png", item);
}

std::string FileResource::getExpIcon()
{
	constexpr int experience = 8;
	return getItemIcon(experience);
}

std::string FileResource::getRarityItemIcon(int rarity)
{
	constexpr int first = 29;
	return getItemIcon(rarity >= 1 && rarity <= legend ? first + rarity - 1 : first);
}

std::string FileResource::getExtraEffectIcon(int kind, bool isNew, bool isGuild, int rarity, int level, int value)
{
	if (!hasBoon(kind, rarity) || level < 1 || level > 3)
		return {};
	int number = level;
	if (kind == 1 && value > 0)
		number = (isGuild ? value : value / 2) + 100;
	const std::string path =
	    getImageRoot() + format("icon/%s_%s_%s_%s%d.png", boons[std::size_t(kind)].face, isNew ? "new" : "old",
	                            isGuild ? "guild" : "other", rarity == legend ? "le" : "ssr", number);
	if (number != level)
		LOG_DEBUG("getExtraEffectIcon value=%d,rarity=%d,file=%s", value, rarity, path.c_str());
	return path;
}

std::string FileResource::getExtraEffectIconWithBusyouInfoLargeIcon(int kind, bool isNew, int rarity)
{
	if (!hasBoon(kind, rarity))
		return {};
	return getImageRoot() + "icon/" + boons[std::size_t(kind)].detail + (isNew ? "new" : "old") +
	       (rarity == legend ? "LE" : "SSR") + ".png";
}

std::string FileResource::getExtraEffectIconWithBusyouInfoSmallIcon(int kind, bool, int rarity)
{
	return hasBoon(kind, rarity) ? getImageRoot() + "icon/" + boons[std::size_t(kind)].small : "";
}

std::string FileResource::getRotateBanner(std::string_view name)
{
	const std::optional<std::string> path = files::join(getImageRoot(), name);
	if (!path && !name.empty())
		log::writeOnce(LogLevel::warning, "refused a banner outside the pictures: %s", std::string(name).c_str());
	return path.value_or("");
}

std::string FileResource::getBanner(int banner)
{
	return banner > 0 ? getRotateBanner(format("update/banner/bnr_%d.png", banner)) : "";
}

std::string FileResource::getTutorialBG(int number)
{
	return getImageRoot() + format("tutorial/bg/bg_%d.jpg", number);
}

std::string FileResource::getRaidDiscovery(int number)
{
	return getImageRoot() + format("update/raid/discovery/raidbg_%d.jpg", number);
}

std::string FileResource::getSokkoImg(int number)
{
	return getImageRoot() + format("update/union/%d_characters.png", number);
}

std::string FileResource::getLoginBonusBG(int number)
{
	return getImageRoot() + format("update/loginbonus/img_bonus_bg_%d.jpg", number);
}

std::string FileResource::getLoginBonusTitle(int number)
{
	return getImageRoot() + format("update/loginbonus/img_bonus_title_%d.png", number);
}

std::string FileResource::getLoginBonusMsg(int number)
{
	return getImageRoot() + format("update/loginbonus/img_bonus_copy_%d.png", number);
}

std::string FileResource::getCastleIcon(int number)
{
	return getImageRoot() + format("update/raid/thumbnail/raid_thumb_%d.png", number);
}

std::string FileResource::getCastleImage(int number)
{
	return getImageRoot() + format("update/raid/banner/raid_banner_%d.png", number);
}

std::string FileResource::getGachaPopUp(int number)
{
	return getImageRoot() + format("update/gacha/fever_pop_%04d.jpg", number);
}

std::string FileResource::getSheetGachaBG(int number)
{
	return getImageRoot() + format("update/sheet_gacha/461_bg_%d.jpg", number);
}

std::string FileResource::getBackGround()
{
	return getImageRoot() + "ui/common/img_background_01.jpg";
}

std::string FileResource::getBattleBG(int map)
{
	return getDownloadRoot() + format("ViewerData/battleMap/map_obj_%d/bg_%d.jpg", map, map);
}

std::string FileResource::getRights()
{
	return getImageRoot() + "ui/etc/VELMORA_Rights.txt";
}

std::string FileResource::getUserAgreement()
{
	return getImageRoot() + "ui/etc/UserAgreement.txt";
}

std::string FileResource::getHelpTopHtml()
{
	return "file://" + getDownloadRoot() + "webview-inapp/html/webview_inapp_help.html";
}

std::string FileResource::getAnimetionFileDirectory()
{
	return getDownloadRoot() + "anime/";
}
