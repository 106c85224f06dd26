// Small tools that all warlord screens share. The rules themselves, such as the card power, are CardRules'.
#pragma once

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardRules.h"
#include "util/FileResource.h"

class BusyouUtil : public CardRules {
public:
	/// Of scene control's BattleModeCode: 1 a quest, 2 the guild war, 3 a castle siege, 0 none of them.
	static int getBattleMode();

	// --- pictures of a card
	static std::string getFileNameRarity(int rarity) { return FileResource::getRarity(rarity); }
	static std::optional<std::string> getFileNamePlus(int plus) { return FileResource::getPlus(plus); }
	static std::string getFileNameCardM(int picture) { return FileResource::getCardM(picture); }

	// --- downloaded tables, read anew each time; all leaves are texts. Empty for what isn't there.
	static Ref<Dictionary> getJsonData(std::string_view file);
	static Ref<Dictionary> getJsonDataByID(std::string_view file, int id);

	// --- children of a layout, by name; a missing one is left alone
	/// No text changes nothing.
	static void setTextString(WidgetTree tree, std::string_view child, std::optional<std::string_view> text);
	static void setTextString(WidgetTree tree, std::string_view child, const Dictionary* record, std::string_view key);
	static void setTextString_DictionaryArray(WidgetTree tree, std::string_view child, const Dictionary* record,
	                                          std::string_view key, int index);
	/// "1,234" when grouped.
	static void setTextInt(WidgetTree tree, std::string_view child, int value, bool isGrouped);
	static void setTextInt(WidgetTree tree, std::string_view child, const Dictionary* record, std::string_view key,
	                       bool isGrouped);
	static void setTextInt_DictionaryArray(WidgetTree tree, std::string_view child, const Dictionary* record,
	                                       std::string_view key, int index, bool isGrouped);
	/// Both grouped; the second one is red when it is higher, else black.
	static void setTextIntBeforeAfter(WidgetTree tree, int before, int after, std::string_view beforeChild,
	                                  std::string_view afterChild);
	static void setTextColor(WidgetTree tree, std::string_view child, Color color);
	static void setImage(WidgetTree tree, std::string_view child, std::string_view picture,
	                     PictureFrom from = PictureFrom::file, std::optional<float> scale = {});
	/// 0 to 1: a loading bar, in whole percent; and a picture that is stretched sideways.
	static void setLoadingBarValue(WidgetTree tree, std::string_view child, float fraction);
	static void setGaugeValue(WidgetTree tree, std::string_view child, float fraction);
	static void setVisible(WidgetTree tree, std::string_view child, bool isShown);
	/// A hidden button takes no touches either.
	static void setVisibleButton(WidgetTree tree, std::string_view child, bool isShown);

	/// Master texts write a line break as a backslash and "n".
	static std::string replaceKaiGyouString(std::string_view text);

	/// From the battlefield of 320 × 480, y down, to the window.
	static float TransCoordBattleToMenuX(float x);
	static float TransCoordBattleToMenuY(float y);

	// --- which three values the lists show of a warlord, 0 to 3: kept from one start to the next
	static void saveSettingDictionaryWithBusyouStatus(int mode);
	/// Changes nothing when none was saved.
	static void loadSettingDictionaryWithBusyouStatus(int& mode);

	// --- readers
	/// Any number, truncated; 0 for anything else.
	static int getInt(const Dictionary* record, std::string_view key);
	static int getArrayInt(const Dictionary* record, std::string_view key, int index);
	/// The helper with this player id and his place, from 1 on; an empty record and −1 when there is none.
	static std::pair<Ref<Dictionary>, int> searchHelper(std::string_view player);
};
