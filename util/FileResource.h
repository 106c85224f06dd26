// Full paths of downloaded pictures, texts and pages by their ids, so that no screen puts a path together itself.
#pragma once

#include "util/Game.h"

class FileResource {
public:
	// --- cards, by picture id ----------------------------------------------------------------------------------------

	static std::string getCardL(int picture);
	static std::string getCardLWithoutBG(int picture);
	static std::string getCardM(int picture);
	static std::string getCardS(int picture);
	static std::string getCardRectangle(int picture);
	static std::string getFace(int picture);
	static std::string getFaceCircle(int picture);

	// --- icons -------------------------------------------------------------------------------------------------------

	static std::string getUnitIcon(int unitType);
	static std::string getAttributeIcon(int attribute);
	static std::string getAttributeIconS(int attribute);
	/// 1 to 5 for N, R, SR, SSR and LE. Anything else gives the folder of the icons.
	static std::string getRarity(int rarity);
	/// There is one for 2 and for 3.
	static std::optional<std::string> getPlus(int plus);
	/// "" for 0; number n shows picture n − 1.
	static std::string getPassiveIcon(int icon);
	static std::string getItemIcon(int item);
	static std::string getExpIcon();
	/// A rarity outside 1 to 5 counts as 1.
	static std::string getRarityItemIcon(int rarity);

	/// A card's bonus in some battles: kind 1 to 4, in the new or the old style, for the guild's own battles or others,
	/// on a card of rarity 4 or 5, of level 1 to 3. "" for anything else. The value counts for kind 1 only.
	static std::string getExtraEffectIcon(int kind, bool isNew, bool isGuild, int rarity, int level, int value);
	static std::string getExtraEffectIconWithBusyouInfoLargeIcon(int kind, bool isNew, int rarity);
	static std::string getExtraEffectIconWithBusyouInfoSmallIcon(int kind, bool isNew, int rarity);

	// --- banners and backgrounds -------------------------------------------------------------------------------------

	/// A name from the server below the pictures' folder; "" for one that leads out of it.
	static std::string getRotateBanner(std::string_view name);
	/// "" for no banner (0 or less).
	static std::string getBanner(int banner);
	static std::string getTutorialBG(int number);
	static std::string getRaidDiscovery(int number);
	static std::string getSokkoImg(int number);
	static std::string getLoginBonusBG(int number);
	static std::string getLoginBonusTitle(int number);
	static std::string getLoginBonusMsg(int number);
	static std::string getCastleIcon(int number);
	static std::string getCastleImage(int number);
	static std::string getGachaPopUp(int number);
	static std::string getSheetGachaBG(int number);
	static std::string getBackGround();
	static std::string getBattleBG(int map);

	// --- texts, pages, folders ---------------------------------------------------------------------------------------

	static std::string getRights();
	static std::string getUserAgreement();
	/// An address for the web view.
	static std::string getHelpTopHtml();
	/// The folder of the armatures, with a final "/".
	static std::string getAnimetionFileDirectory();
};
