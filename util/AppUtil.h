// The small conversions that screens and services share: frames and seconds, dates, texts, sorting, copies and JSON.
#pragma once

#include "util/Game.h"

class DialogLayer;
namespace engine {
class Node;
}
namespace picojson {
class value;
}

class AppUtil {
public:
	// --- frames, angles, steps ---------------------------------------------------------------------------------------

	static constexpr int framesASecond = 30;
	static int secondToFrame(float seconds);
	static float frameToSecond(int frames);
	static float radianToDegree(float radians);
	static float degreeToRadian(float degrees);

	/// The value after `step` of `steps` on the way; type 0 goes evenly, 1 starts slowly, 2 ends slowly.
	static float calcPosNum(float from, float to, int step, int steps, int type);

	// --- dates, in local time ----------------------------------------------------------------------------------------

	/// "01/09(日)"
	static std::string dateToString(std::int64_t unixSeconds);
	/// "2011/01/09 (日) 08:05"
	static std::string dateToString2(std::int64_t unixSeconds);
	/// "1月9日(日)08:05"
	static std::string dateToString3(std::int64_t unixSeconds);
	/// "日" to "土", from 0 for Sunday on; "" outside.
	static const char* getWeekdayName(int weekday);

	// --- texts; counts are characters, unless a width is meant -------------------------------------------------------

	static int getStringLength(std::string_view text);
	static std::string substring(std::string_view text, int first, int count);
	/// A text of more than `most` characters is cut to one less, and "..." follows.
	static std::string substringWithPeriod(std::string_view text, int most);
	/// An empty piece after a last separator isn't one.
	static std::vector<std::string> stringSplit(std::string_view text, std::string_view separator);

	/// The width on a screen of fixed letters: 1 for a character below U+0100, 2 for any other.
	static int getLengthWithSJISByteLength(std::string_view text);
	/// As much of the beginning as fits the width.
	static std::string substringWithSJISByteLength(std::string_view text, int mostWidth);

	/// Both texts, one after the other; answers the buffer.
	static std::string& combineStr(std::string& buffer, std::string_view first, std::string_view second);

	// These look at the first character of each text, for those who wrap texts or check names.

	/// Is it the mark that puts a digit on a key cap?
	static bool isCombining(std::string_view character);
	/// Are they two letters that are a flag together?
	static bool isRegionalIndicator(std::string_view character, std::string_view next);
	static bool isEmoji(std::string_view character, std::string_view next = {});
	/// Is the character, a 16-bit value, no emoji?
	static bool isNormalString2(int character);
	/// Is it one that names may have?
	static bool isNormalString(int character);

	// --- this device's account, and the store ------------------------------------------------------------------------

	static bool hasUserID();
	/// A fresh id, which is not stored.
	static std::string createUserID();
	static std::optional<std::string> getUserID();
	/// The application's page in the store; "" while the server hasn't named the application.
	static std::string createStoreUrl();

	// --- files -------------------------------------------------------------------------------------------------------

	/// Deletes all that lies below a folder of ours.
	static void removeDir(const std::string& folder);
	/// Appends the full paths of all files below the folder as Texts.
	static void getFileList(const std::string& folder, Array* paths);

	// --- sorting records by their numbers ----------------------------------------------------------------------------

	using Records = std::vector<Ref<Dictionary>>;

	/// Order 1 is ascending, any other descending.
	static void sortList(Records& records, int order, std::string_view key);
	/// Records equal in the first key go by the second, in the same order.
	static void sortList2(Records& records, int order, std::string_view key, std::string_view secondKey);
	/// The second key has an order of its own: beside order 1 a second order of 1 is ascending; beside any other, 0 is
	/// descending and all else ascending.
	static void sortList2Ex(Records& records, int order, std::string_view key, int secondOrder,
	                        std::string_view secondKey);
	/// By several keys (Texts), each with its order (Integers). Here order 1 is DESCENDING and any other ascending.
	/// Lists of different length sort nothing.
	static void sortListN(Records& records, const Array* keys, const Array* orders);

	// --- trees of values ---------------------------------------------------------------------------------------------

	/// A copy down to the leaves.
	static Ref<Object> deepCopy(const Object* object);
	static Ref<Dictionary> deepCopy(const Dictionary* dictionary);
	static Ref<Array> deepCopy(const Array* array);
	/// The same with integers as texts.
	static Ref<Object> deepCopyEx(const Object* object);

	/// A tree whose leaves are all texts. Broken JSON gives what was read before the error.
	static Ref<Object> decodeJson(std::string_view json);
	/// A JSON object of the members that are texts, keys in order of their bytes, without spaces.
	static std::string createJsonString(const Dictionary* dictionary);
	/// Appends the value on one line: "[1,2]", "{key=value}".
	static void getObjectText(const Object* object, std::string& text);

	// --- for developers ----------------------------------------------------------------------------------------------

	/// Logs the processor time since the last call.
	static void testTimeDiff(const char* label = nullptr);
	/// Where a record would be dumped; writes nothing.
	static void logoutObject(const Object* object);
	static void logoutNodePosition(const Node* node);
	/// The first message dialog among the node's children, or null.
	static DialogLayer* searchPopup(Node* node);
};

/// One JSON value as `AppUtil::decodeJson` gives it.
Ref<Object> parseValue(const picojson::value& value);

/// Every `what` becomes `with`, from left to right; what was put in is not searched again.
std::string replaceString(std::string text, std::string_view what, std::string_view with);
