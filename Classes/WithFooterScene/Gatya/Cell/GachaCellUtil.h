// Makes the cells of the box pages, and reads what the server has told of the box.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "util/Game.h"

class GachaCellBase;
class ParentLayerBackkeyInterface;

class GachaCellUtil {
public:
	enum GachaCellType {
		reportList,
		titleDesc,
		drawPanel,
		contents,
		drawButton,
		reset,
		appeal,
		contentsTitle,
		leCard,
		ssrCards,
		resultCard,
		resultBonus,
		twoChoices,
		boxChoice,
		customTitle,
		customOK,
		customFrame,
		customCard,
		customCategory
	};

	/// The box whose cards the player chooses himself.
	static constexpr int customBox = 3;

	/// Null for an unknown type. What the tag means, each cell says.
	static Ref<GachaCellBase> createGachaCellFactory(GachaCellType type, int tag, Dictionary* param,
	                                                 ParentLayerBackkeyInterface* page);
	/// The parameters of a cell for the ticket draw with that index.
	static Ref<Dictionary> forItemDraw(int index);

	// --- the pool; null for what is missing --------------------------------------------------------------------------

	static Dictionary* getBoxGachaInfo();
	static Dictionary* getBoxGachaSelectInfo();
	static Dictionary* getBoxGachaSelectInfoList(int index);
	static Dictionary* getBoxGachaSelectResult();
	static Dictionary* getBoxGachaSelectList();
	static Dictionary* getBoxGachaResult();
	static Array* getBoxGachaPresents();

	/// A value of the box by its path, such as "item_id[0]"; 0, "" or false for what is missing.
	static int getInt(const std::string& path);
	static std::string getText(const std::string& path);
	static int getLength(const std::string& path);
	static bool has(const std::string& path);

	// --- texts and pictures ------------------------------------------------------------------------------------------

	/// The path of a picture that the server names; "" for none, or one outside the pictures' folder.
	static std::string getBannerResource(std::string_view name);
	/// Gives a button other frames.
	static void setButtonTexture(WidgetTree tree, std::string_view name, const char* normal, const char* pressed);
	/// "1,200個"
	static std::string getTextUseItem(int count, const std::string& unit);
	static std::string getTextUseItem(int count, int itemID);
	/// With real line breaks.
	static std::string getDialogText(const Dictionary* record, std::string_view key);
};
