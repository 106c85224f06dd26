// Reads values out of nested server data, whatever their kind, and knows the usable screen of 640 × 960 points.
//
//     const int level = comController::getDictParamInt(reply, "pc", "guild", "level");
//
// No reader fails: what is missing, or lies behind something that is no dictionary, reads as 0, 0.0, no text or null.
// Whoever must tell a missing value from a stored 0 asks for the object.
#pragma once

#include "util/Game.h"

#include <concepts>
#include <initializer_list>

namespace engine {
class Canvas;
}

/// What a path of keys is made of.
template <class T>
concept PathKey = std::convertible_to<const T&, std::string_view>;

class comController {
public:
	// --- a value at the end of a path: every key but the last names a dictionary -------------------------------------

	template <PathKey... Keys>
	static Object* getDictParamObject(const Dictionary* dictionary, const Keys&... path)
	{
		return find(dictionary, {std::string_view(path)...});
	}
	/// Numbers are truncated, truth is 1 or 0, of a text the leading number counts.
	template <PathKey... Keys>
	static int getDictParamInt(const Dictionary* dictionary, const Keys&... path)
	{
		return toWhole(find(dictionary, {std::string_view(path)...}), "getDictParamInt");
	}
	template <PathKey... Keys>
	static std::int64_t getDictParamLongLongInt(const Dictionary* dictionary, const Keys&... path)
	{
		return toLongWhole(find(dictionary, {std::string_view(path)...}));
	}
	template <PathKey... Keys>
	static double getDictParamDouble(const Dictionary* dictionary, const Keys&... path)
	{
		return toReal(find(dictionary, {std::string_view(path)...}));
	}
	/// None when the key is missing. Integers come as "5", other numbers as "1.500000".
	template <PathKey... Keys>
	static std::optional<std::string> getDictParamString(const Dictionary* dictionary, const Keys&... path)
	{
		return toText(find(dictionary, {std::string_view(path)...}), "getDictParamString");
	}
	/// Null for a value of another kind.
	template <PathKey... Keys>
	static Array* getDictParamArray(const Dictionary* dictionary, const Keys&... path)
	{
		return as<Array>(find(dictionary, {std::string_view(path)...}));
	}
	template <PathKey... Keys>
	static Dictionary* getDictParamDict(const Dictionary* dictionary, const Keys&... path)
	{
		return as<Dictionary>(find(dictionary, {std::string_view(path)...}));
	}

	// --- one object, read by the same rules --------------------------------------------------------------------------

	static int getDictObjectInt(const Object* object);
	/// "" for no object.
	static std::string getDictObjectString(const Object* object);

	// --- an element of an array; 0, none or null for a place outside it ----------------------------------------------

	static int getArrayParamInt(const Array* array, int index);
	static std::int64_t getArrayParamLongLongInt(const Array* array, int index);
	static std::optional<std::string> getArrayParamString(const Array* array, int index);
	static Array* getArrayParamArray(const Array* array, int index);
	static Dictionary* getArrayParamDict(const Array* array, int index);

	// --- texts -------------------------------------------------------------------------------------------------------

	/// Every backslash followed by "n" becomes a line break.
	static std::string replaceKaiGyouString(std::string text);
	/// The lines as Texts. A text that ends in a line break has an empty last one.
	static Ref<Array> getSeparateTextOneLine(std::string_view text);

	/// 1234567 becomes "1,234,567".
	static std::string addComma(std::int64_t number);
	/// The same with "+" in front of a number above 0.
	static std::string addCommaAndPlus(std::int64_t number);
	/// The same with "/" in place of ",", for the digit pictures, which have no comma.
	static std::string addCommaForDgFont(std::int64_t number);

	// --- the screen, in points ---------------------------------------------------------------------------------------

	static Size getUsableScreenSize();
	/// Where the usable area begins in the engine's window.
	static Point getUsableScreenOffset();
	static Point getUsableScreenCenter();

	/// Turns a place upside down within a height.
	static Point convartScreenPoint(Point point, Size size);
	/// The centre of a rectangle that is given by its upper left corner, counted from the top of the usable screen: its
	/// place in the window, and counted from the centre of the usable screen.
	static Point getScreenCoordinatesPointByCartesian(Point topLeft, Size size);
	static Point getScreenCoordinatesPointByCartesianCenter(Point topLeft, Size size);

	/// Do two circles touch? With a ratio, circles whose height is that part of their width; ratio 0 never touches.
	static bool CheckCircleInCircle(Point centerA, Point centerB, float diameterA, float diameterB);
	static bool CheckCircleInCircleWithYRatio(Point centerA, Point centerB, float diameterA, float diameterB,
	                                          float yRatio);

	/// Fills the ellipse inside the rectangle; called while a node draws.
	static void drawFillCircle(Canvas& canvas, const Rect& rect, const ColorF& color);

private:
	static Object* find(const Dictionary* dictionary, std::initializer_list<std::string_view> path);
	static int toWhole(const Object* object, const char* reader);
	static std::int64_t toLongWhole(const Object* object);
	static double toReal(const Object* object);
	static std::optional<std::string> toText(const Object* object, const char* reader);
};
