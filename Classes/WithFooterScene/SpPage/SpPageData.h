// What the server says about the special page that is open: "sp_page" in the data pool. What is missing reads as an
// empty text, the action "NONE" or 0.
//
// Texts may hold a mark, which takes the place of the whole text:
//
//     <SERIALCODE7>          the campaign code 7 of this player; until he has it, a hint how to get it
//     <SERIAL2CODE7>words    the same with a hint of the server's
//     <PROGRESS3>            how far he is with mission 3: "2/5"
//
// Both hints appear only once the mission that gives the code is cleared.
#pragma once

#include "util/Game.h"

class SpPageData {
public:
	static constexpr int textCount = 45, buttonCount = 20, pictureCount = 20;

	/// False when no page has been described.
	static bool exists() { return getPage() != nullptr; }

	static int getInt(const char* key);
	static std::string getText(const char* key);
	/// An element of one of the lists.
	static std::string getText(const char* list, int index);
	static int getListSize(const char* list);

	static std::string getAction(int button);
	static int getParam(int button);

	// --- campaign codes and missions ---------------------------------------------------------------------------------

	/// "" until it is issued.
	static std::string getSerial(int serialID);
	/// Has the player done what gives the code? On a page without missions he always has.
	static bool isSerialCleared(int serialID);
	/// The number of the code in a text of the page, or −1.
	static int getSerialInText(int textIndex);

	/// A text of the page as it is shown.
	static std::string getConvertedText(int textIndex) { return convert(getText("page_param", textIndex)); }
	static std::string convert(const std::string& text);

private:
	struct Mark;

	static const Dictionary* getPage();
	static const Dictionary* getMissions();
	static std::optional<Mark> findMark(const std::string& text, std::string_view tag);
	static std::string getProgress(int mission);
};
