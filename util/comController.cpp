#include "util/comController.h"

#include "engine/graphics/Screen.h"

#include <array>
#include <cmath>

namespace {

constexpr Size usableSize = {640, 960};

Size getWindowSize()
{
	return Screen::get() ? Screen::get()->getDesignSize() : usableSize;
}

std::string group(std::int64_t number, char separator)
{
	const std::uint64_t magnitude = number < 0 ? 0 - std::uint64_t(number) : std::uint64_t(number);
	std::string text = std::to_string(magnitude);
	for (std::size_t at = text.size(); at > 3;)
		text.insert(at -= 3, 1, separator);
	return number < 0 ? "-" + text : text;
}

} // namespace

Object* comController::find(const Dictionary* dictionary, std::initializer_list<std::string_view> path)
{
	const Dictionary* current = dictionary;
	Object* found = nullptr;
	for (const std::string_view key : path) {
		found = current ? current->get(key) : nullptr;
		if (!found) {
			if (dictionary)
				LOG_DEBUG("not found key (%s)", std::string(key).c_str());
			return nullptr;
		}
		current = as<Dictionary>(found);
	}
	return found;
}

int comController::toWhole(const Object* object, const char* reader)
{
	if (object && !isExactly<Text>(object))
		LOG_DEBUG("%s: the value is not a text object", reader);
	return intOf(object);
}

std::int64_t comController::toLongWhole(const Object* object)
{
	if (object && !isExactly<Text>(object))
		LOG_DEBUG("getDictParamInt: the value is not a text object");
	return int64Of(object);
}

double comController::toReal(const Object* object)
{
	return doubleOf(object);
}

std::optional<std::string> comController::toText(const Object* object, const char* reader)
{
	if (!object)
		return std::nullopt;
	if (isExactly<Text>(object))
		return static_cast<const Text*>(object)->get();

	LOG_DEBUG("%s: the value is not a text object", reader);
	if (is<Array>(object))
		return "an array";
	if (is<Dictionary>(object))
		return "a dictionary";
	if (is<Double>(object) || is<Float>(object))
		return format("%f", doubleOf(object));
	return textOf(object);
}

int comController::getDictObjectInt(const Object* object)
{
	return toWhole(object, "getDictObjectInt");
}

std::string comController::getDictObjectString(const Object* object)
{
	return toText(object, "getDictObjectString").value_or("");
}

int comController::getArrayParamInt(const Array* array, int index)
{
	return array ? toWhole(array->get(index), "getDictParamInt") : 0;
}

std::int64_t comController::getArrayParamLongLongInt(const Array* array, int index)
{
	return array ? toLongWhole(array->get(index)) : 0;
}

std::optional<std::string> comController::getArrayParamString(const Array* array, int index)
{
	return array ? toText(array->get(index), "getArrayParamString") : std::nullopt;
}

Array* comController::getArrayParamArray(const Array* array, int index)
{
	return array ? array->get<Array>(index) : nullptr;
}

Dictionary* comController::getArrayParamDict(const Array* array, int index)
{
	return array ? array->get<Dictionary>(index) : nullptr;
}

std::string comController::replaceKaiGyouString(std::string text)
{
	return replaceAll(std::move(text), "\\n", "\n");
}

Ref<Array> comController::getSeparateTextOneLine(std::string_view text)
{
	Ref<Array> lines = Array::create();
	for (std::string& line : split(text, "\n"))
		lines->append(Text::create(std::move(line)));
	return lines;
}

std::string comController::addComma(std::int64_t number)
{
	return group(number, ',');
}

std::string comController::addCommaAndPlus(std::int64_t number)
{
	return number > 0 ? "+" + addComma(number) : addComma(number);
}

std::string comController::addCommaForDgFont(std::int64_t number)
{
	return group(number, '/');
}

Size comController::getUsableScreenSize()
{
	return usableSize;
}

Point comController::getUsableScreenOffset()
{
	const Size window = getWindowSize();
	return {float((double(window.width) - usableSize.width) / 2),
	        float((double(window.height) - usableSize.height) / 2)};
}

Point comController::getUsableScreenCenter()
{
	return getUsableScreenOffset() + Point{usableSize.width / 2, usableSize.height / 2};
}

Point comController::convartScreenPoint(Point point, Size size)
{
	return {point.x, size.height - point.y};
}

Point comController::getScreenCoordinatesPointByCartesian(Point topLeft, Size size)
{
	const Point offset = getUsableScreenOffset();
	return {offset.x + topLeft.x + size.width / 2, offset.y + (getWindowSize().height - topLeft.y) - size.height / 2};
}

Point comController::getScreenCoordinatesPointByCartesianCenter(Point topLeft, Size size)
{
	return {topLeft.x + size.width / 2 - usableSize.width / 2,
	        getWindowSize().height - topLeft.y - size.height / 2 - usableSize.height / 2};
}

bool comController::CheckCircleInCircle(Point centerA, Point centerB, float diameterA, float diameterB)
{
	const float reach = diameterA / 2 + diameterB / 2;
	return centerA.getDistanceSquared(centerB) <= reach * reach;
}

bool comController::CheckCircleInCircleWithYRatio(Point centerA, Point centerB, float diameterA, float diameterB,
                                                  float yRatio)
{
	if (yRatio == 0)
		return false;
	const Point between = centerB - centerA;
	return CheckCircleInCircle({}, {between.x, between.y / yRatio}, diameterA, diameterB);
}

void comController::drawFillCircle(Canvas& canvas, const Rect& rect, const ColorF& color)
{
	constexpr float degree = 0.017453f;
	std::array<Point, 360> outline;
	for (std::size_t i = 0; i < outline.size(); ++i) {
		const float angle = float(i) * degree;
		outline[i] = rect.getCenter() + Point{rect.width / 2 * std::cos(angle), rect.height / 2 * std::sin(angle)};
	}
	canvas.fillPolygon(outline, color);
}
