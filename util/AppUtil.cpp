#include "util/AppUtil.h"

#include "device/Bridge.h"
#include "engine/base/Clock.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/storage/Files.h"
#include "util/PicoJson.h"
#include "util/comController.h"
#include "util/utf8_string.h"

#include <picojson.h>

#include <cmath>
#include <numbers>
#include <numeric>
#include <span>

namespace {

// --- characters ------------------------------------------------------------------------------------------------------

/// Both ends belong to it.
struct Range {
	std::uint32_t first, last;
};

bool contains(std::span<const Range> ranges, std::uint32_t character)
{
	const auto after = std::upper_bound(ranges.begin(), ranges.end(), character,
	                                    [](std::uint32_t c, const Range& range) { return c < range.first; });
	return after != ranges.begin() && character <= std::prev(after)->last;
}

/// The 16-bit values that stand for emoji, in order. Those from F004 on are U+1F004 and up.
constexpr Range emoji[] = {
    {0x00A9, 0x00A9}, {0x00AE, 0x00AE}, {0x203C, 0x203C}, {0x2049, 0x2049}, {0x2122, 0x2122}, {0x2139, 0x2139},
    {0x2194, 0x2199}, {0x21A9, 0x21AA}, {0x231A, 0x231B}, {0x2328, 0x2328}, {0x23CF, 0x23CF}, {0x23E9, 0x23F3},
    {0x23F8, 0x23FA}, {0x24C2, 0x24C2}, {0x25AA, 0x25AB}, {0x25B6, 0x25B6}, {0x25C0, 0x25C0}, {0x25FB, 0x25FE},
    {0x2600, 0x2604}, {0x260E, 0x260E}, {0x2611, 0x2611}, {0x2614, 0x2615}, {0x2618, 0x2618}, {0x261D, 0x261D},
    {0x2620, 0x2620}, {0x2622, 0x2623}, {0x2626, 0x2626}, {0x262A, 0x262A}, {0x262E, 0x262F}, {0x2638, 0x263A},
    {0x2648, 0x2653}, {0x2660, 0x2660}, {0x2663, 0x2663}, {0x2665, 0x2666}, {0x2668, 0x2668}, {0x267B, 0x267B},
    {0x267F, 0x267F}, {0x2692, 0x2694}, {0x2696, 0x2697}, {0x2699, 0x2699}, {0x269B, 0x269C}, {0x26A0, 0x26A1},
    {0x26AA, 0x26AB}, {0x26B0, 0x26B1}, {0x26BD, 0x26BE}, {0x26C4, 0x26C5}, {0x26C8, 0x26C8}, {0x26CE, 0x26CF},
    {0x26D1, 0x26D1}, {0x26D3, 0x26D4}, {0x26E9, 0x26EA}, {0x26F0, 0x26F5}, {0x26F7, 0x26FA}, {0x26FD, 0x26FD},
    {0x2702, 0x2702}, {0x2705, 0x2705}, {0x2708, 0x270D}, {0x270F, 0x270F}, {0x2712, 0x2712}, {0x2714, 0x2714},
    {0x2716, 0x2716}, {0x271D, 0x271D}, {0x2721, 0x2721}, {0x2728, 0x2728}, {0x2733, 0x2734}, {0x2744, 0x2744},
    {0x2747, 0x2747}, {0x274C, 0x274C}, {0x274E, 0x274E}, {0x2753, 0x2755}, {0x2757, 0x2757}, {0x2763, 0x2764},
    {0x2795, 0x2797}, {0x27A1, 0x27A1}, {0x27B0, 0x27B0}, {0x27BF, 0x27BF}, {0x2934, 0x2935}, {0x2B05, 0x2B07},
    {0x2B1B, 0x2B1C}, {0x2B50, 0x2B50}, {0x2B55, 0x2B55}, {0x3030, 0x3030}, {0x303D, 0x303D}, {0x3297, 0x3297},
    {0x3299, 0x3299}, {0xF004, 0xF004}, {0xF0CF, 0xF0CF}, {0xF170, 0xF171}, {0xF17E, 0xF17F}, {0xF18E, 0xF18E},
    {0xF191, 0xF19A}, {0xF201, 0xF202}, {0xF21A, 0xF21A}, {0xF22F, 0xF22F}, {0xF232, 0xF23A}, {0xF250, 0xF251},
    {0xF300, 0xF321}, {0xF324, 0xF393}, {0xF396, 0xF397}, {0xF399, 0xF39B}, {0xF39E, 0xF3F0}, {0xF3F3, 0xF3F5},
    {0xF3F7, 0xF4FD}, {0xF4FF, 0xF53D}, {0xF549, 0xF54E}, {0xF550, 0xF567}, {0xF56F, 0xF570}, {0xF573, 0xF579},
    {0xF587, 0xF587}, {0xF58A, 0xF58D}, {0xF590, 0xF590}, {0xF595, 0xF596}, {0xF5A5, 0xF5A5}, {0xF5A8, 0xF5A8},
    {0xF5B1, 0xF5B2}, {0xF5BC, 0xF5BC}, {0xF5C2, 0xF5C4}, {0xF5D1, 0xF5D3}, {0xF5DC, 0xF5DE}, {0xF5E1, 0xF5E1},
    {0xF5E3, 0xF5E3}, {0xF5EF, 0xF5EF}, {0xF5F3, 0xF5F3}, {0xF5FA, 0xF64F}, {0xF680, 0xF6C5}, {0xF6CB, 0xF6D0},
    {0xF6E0, 0xF6E5}, {0xF6E9, 0xF6E9}, {0xF6EB, 0xF6EC}, {0xF6F0, 0xF6F0}, {0xF6F3, 0xF6F3}, {0xF910, 0xF918},
    {0xF980, 0xF984}, {0xF9C0, 0xF9C0}};

/// What names may have: Latin, Greek, Cyrillic, signs, kana and kanji, in order.
constexpr Range allowed[] = {{0x0000, 0x007F}, {0x00A0, 0x00F7}, {0x0391, 0x044F},   {0x20A0, 0x20CF},
                             {0x2211, 0x2211}, {0x2500, 0x2542}, {0x2605, 0x2606},   {0x266A, 0x266F},
                             {0x3000, 0x303F}, {0x3040, 0x30FF}, {0x31F0, 0x31FF},   {0x3400, 0x9FFF},
                             {0xF900, 0xFAFF}, {0xFF00, 0xFFEF}, {0x1B000, 0x1B0FF}, {0x20000, 0x2FA1F}};

/// The width of a character on a screen of fixed letters.
int getWidth(std::uint16_t character)
{
	return character < 0x100 ? 1 : 2;
}

/// Calls `use` with each character's place and width until it answers false.
template <class Use>
void forEachWidth(std::string_view text, Use use)
{
	for (std::size_t at = 0; at < text.size() && use(at, getWidth(utf8::decode(text.substr(at))));)
		at += utf8::getCharacterLength(text, at);
}

// --- sorting ---------------------------------------------------------------------------------------------------------

struct SortKey {
	std::string_view name;
	bool isAscending;
};

/// Reads all numbers first: a comparison would read them again and again.
template <class Read>
void sortBy(AppUtil::Records& records, std::span<const SortKey> keys, Read read)
{
	std::vector<int> numbers;
	numbers.reserve(records.size() * keys.size());
	for (const auto& record : records)
		for (const SortKey& key : keys)
			numbers.push_back(record ? read(record, key.name) : 0);

	std::vector<std::size_t> places(records.size());
	std::iota(places.begin(), places.end(), 0);
	std::stable_sort(places.begin(), places.end(), [&](std::size_t a, std::size_t b) {
		for (std::size_t i = 0; i < keys.size(); ++i)
			if (const int left = numbers[a * keys.size() + i], right = numbers[b * keys.size() + i]; left != right)
				return (left < right) == keys[i].isAscending;
		return false;
	});

	AppUtil::Records sorted;
	sorted.reserve(records.size());
	for (const std::size_t place : places)
		sorted.push_back(std::move(records[place]));
	records = std::move(sorted);
}

/// The number of an Integer, a Double or a text; 0 for anything else.
int readNumber(const Dictionary* record, std::string_view key)
{
	const Object* value = record->get(key);
	return is<Integer>(value) || is<Double>(value) || is<Text>(value) ? intOf(value) : 0;
}

// --- copies ----------------------------------------------------------------------------------------------------------

Ref<Object> copyTree(const Object* object, bool integersAsTexts)
{
	// A container must not get a hole where something can't be copied.
	const auto copyInside = [&](const Object* inner) {
		const Ref<Object> copy = copyTree(inner, integersAsTexts);
		return copy ? copy : Ref<Object>(Null::create());
	};
	if (auto* dictionary = as<const Dictionary>(object)) {
		Ref<Dictionary> copy = Dictionary::create();
		copy->reserve(dictionary->size());
		for (const auto entry : *dictionary)
			copy->set(entry.id, copyInside(entry.value));
		return copy;
	}
	if (auto* array = as<const Array>(object)) {
		Ref<Array> copy = Array::create();
		copy->reserve(array->size());
		for (const auto element : *array)
			copy->append(copyInside(element));
		return copy;
	}
	if (isExactly<Text>(object))
		return Text::create(static_cast<const Text*>(object)->get());
	if (auto* whole = as<const Integer>(object))
		return integersAsTexts ? Ref<Object>(Text::create(std::to_string(whole->get())))
		                       : Ref<Object>(Integer::create(whole->get()));
	if (auto* single = as<const Float>(object))
		return Float::create(single->get());
	if (auto* real = as<const Double>(object))
		return Double::create(real->get());
	if (auto* truth = as<const Boolean>(object))
		return Boolean::create(truth->get());
	return nullptr;
}

} // namespace

int AppUtil::secondToFrame(float seconds)
{
	return toInt(seconds * framesASecond);
}

float AppUtil::frameToSecond(int frames)
{
	return float(frames) / framesASecond;
}

float AppUtil::radianToDegree(float radians)
{
	return float(radians * 180.0 / std::numbers::pi);
}

float AppUtil::degreeToRadian(float degrees)
{
	return float(degrees * std::numbers::pi / 180.0);
}

float AppUtil::calcPosNum(float from, float to, int step, int steps, int type)
{
	if (steps <= 0)
		return to;
	step = std::min(step, steps);
	const float angle = degreeToRadian(float(std::int64_t(step) * 90 / steps)); // whole degrees
	switch (type) {
	case 0:
		return from + (to - from) * float(step) / float(steps);
	case 1:
		return from + (to - from) * (1 - std::cos(angle));
	case 2:
		return from + (to - from) * std::sin(angle);
	default:
		return 0;
	}
}

const char* AppUtil::getWeekdayName(int weekday)
{
	constexpr const char* names[] = {"日", "月", "火", "水", "木", "金", "土"};
	return weekday >= 0 && weekday < int(std::size(names)) ? names[weekday] : "";
}

std::string AppUtil::dateToString(std::int64_t unixSeconds)
{
	const clock::Date date = clock::toDate(unixSeconds);
	const std::string text = format("%02d/%02d(%s)", date.month, date.day, getWeekdayName(date.weekday));
	LOG_DEBUG("DATE %ld -> %s", long(unixSeconds), text.c_str());
	return text;
}

std::string AppUtil::dateToString2(std::int64_t unixSeconds)
{
	const clock::Date date = clock::toDate(unixSeconds);
	const std::string text = format("%d/%02d/%02d (%s) %02d:%02d", date.year, date.month, date.day,
	                                getWeekdayName(date.weekday), date.hour, date.minute);
	LOG_DEBUG("DATE %ld -> %s", long(unixSeconds), text.c_str());
	return text;
}

std::string AppUtil::dateToString3(std::int64_t unixSeconds)
{
	const clock::Date date = clock::toDate(unixSeconds);
	return format("%d月%d日(%s)%02d:%02d", date.month, date.day, getWeekdayName(date.weekday), date.hour, date.minute);
}

int AppUtil::getStringLength(std::string_view text)
{
	return utf8_string(text).size();
}

std::string AppUtil::substring(std::string_view text, int first, int count)
{
	return utf8_string(text).substr(first, count);
}

std::string AppUtil::substringWithPeriod(std::string_view text, int most)
{
	if (most <= 0)
		return {};
	return utf8::count(text) > most ? substring(text, 0, most - 1) + "..." : std::string(text);
}

std::vector<std::string> AppUtil::stringSplit(std::string_view text, std::string_view separator)
{
	std::vector<std::string> pieces = split(text, separator);
	if (pieces.back().empty())
		pieces.pop_back();
	return pieces;
}

int AppUtil::getLengthWithSJISByteLength(std::string_view text)
{
	int total = 0;
	forEachWidth(text, [&](std::size_t, int width) {
		total += width;
		return true;
	});
	return total;
}

std::string AppUtil::substringWithSJISByteLength(std::string_view text, int mostWidth)
{
	std::size_t end = text.size();
	int total = 0;
	forEachWidth(text, [&](std::size_t at, int width) {
		total += width;
		if (total > mostWidth)
			end = at;
		return total <= mostWidth;
	});
	return std::string(text.substr(0, end));
}

std::string& AppUtil::combineStr(std::string& buffer, std::string_view first, std::string_view second)
{
	std::string both(first); // either may lie in the buffer
	both += second;
	return buffer = std::move(both);
}

bool AppUtil::isCombining(std::string_view character)
{
	constexpr std::uint16_t keyCap = 0x20E3;
	return utf8::decode(character) == keyCap;
}

bool AppUtil::isRegionalIndicator(std::string_view character, std::string_view next)
{
	const auto isLetter = [](std::uint16_t value) { return value >= 0xF1E6 && value <= 0xF1FF; };
	return isLetter(utf8::decode(character)) && isLetter(utf8::decode(next));
}

bool AppUtil::isEmoji(std::string_view character, std::string_view)
{
	return !isNormalString2(utf8::decode(character));
}

bool AppUtil::isNormalString2(int character)
{
	return !contains(emoji, std::uint32_t(character));
}

bool AppUtil::isNormalString(int character)
{
	return contains(allowed, std::uint32_t(character));
}

bool AppUtil::hasUserID()
{
	return !getUserID().value_or("").empty();
}

std::string AppUtil::createUserID()
{
	return device::manager::getUUID();
}

std::optional<std::string> AppUtil::getUserID()
{
	return device::manager::readUUID();
}

void AppUtil::removeDir(const std::string& folder)
{
	if (!files::isFolder(folder)) {
		LOG_INFO("%s NULL", folder.c_str());
		return;
	}
	const std::vector<std::string> paths = files::listBelow(folder);
	files::removeAllBelow(folder);
	for (const std::string& path : paths)
		LOG_DEBUG("remove res=%d,path=%s", files::exists(path) ? -1 : 0, path.c_str());
}

void AppUtil::getFileList(const std::string& folder, Array* paths)
{
	if (!files::isFolder(folder))
		LOG_INFO("%s NULL", folder.c_str());
	else if (paths)
		for (std::string& path : files::listBelow(folder))
			paths->append(Text::create(std::move(path)));
}

void AppUtil::sortList(Records& records, int order, std::string_view key)
{
	sortBy(records, std::vector<SortKey>{{key, order == 1}}, readNumber);
}

void AppUtil::sortList2(Records& records, int order, std::string_view key, std::string_view secondKey)
{
	sortList2Ex(records, order, key, order, secondKey);
}

void AppUtil::sortList2Ex(Records& records, int order, std::string_view key, int secondOrder,
                          std::string_view secondKey)
{
	const bool isSecondAscending = order == 1 ? secondOrder == 1 : secondOrder != 0;
	sortBy(records, std::vector<SortKey>{{key, order == 1}, {secondKey, isSecondAscending}}, readNumber);
}

void AppUtil::sortListN(Records& records, const Array* keys, const Array* orders)
{
	if (!keys || !orders || keys->size() != orders->size())
		return;
	std::vector<std::string> names;
	for (const auto key : *keys)
		names.push_back(textOf(key));
	std::vector<SortKey> sortKeys;
	for (int i = 0; i < keys->size(); ++i) {
		const auto* order = orders->get<Integer>(i);
		sortKeys.push_back({names[std::size_t(i)], order && order->get() != 1});
	}
	sortBy(records, sortKeys,
	       [](const Dictionary* record, std::string_view key) { return comController::getDictParamInt(record, key); });
}

Ref<Object> AppUtil::deepCopy(const Object* object)
{
	return copyTree(object, false);
}

Ref<Dictionary> AppUtil::deepCopy(const Dictionary* dictionary)
{
	return as<Dictionary>(copyTree(dictionary, false));
}

Ref<Array> AppUtil::deepCopy(const Array* array)
{
	return as<Array>(copyTree(array, false));
}

Ref<Object> AppUtil::deepCopyEx(const Object* object)
{
	return copyTree(object, true);
}

Ref<Object> AppUtil::decodeJson(std::string_view json)
{
	picojson::value root;
	PicoJson::parse(json, root);
	return parseValue(root);
}

Ref<Object> parseValue(const picojson::value& value)
{
	if (value.is<picojson::object>()) {
		Ref<Dictionary> dictionary = Dictionary::create();
		for (const auto& [name, member] : value.get<picojson::object>())
			dictionary->set(name, parseValue(member));
		return dictionary;
	}
	if (value.is<picojson::array>()) {
		Ref<Array> array = Array::create();
		for (const picojson::value& element : value.get<picojson::array>())
			array->append(parseValue(element));
		return array;
	}
	return Text::create(value.to_str());
}

std::string AppUtil::createJsonString(const Dictionary* dictionary)
{
	picojson::object members;
	if (dictionary)
		for (const auto entry : *dictionary)
			if (isExactly<Text>(entry.value))
				members[entry.key] = picojson::value(textOf(entry.value));
	return picojson::value(members).serialize();
}

void AppUtil::getObjectText(const Object* object, std::string& text)
{
	if (auto* array = as<const Array>(object)) {
		const char* between = "[";
		for (const auto element : *array) {
			text += std::exchange(between, ",");
			getObjectText(element, text);
		}
		text += array->isEmpty() ? "[]" : "]";
	} else if (auto* dictionary = as<const Dictionary>(object)) {
		const char* between = "{";
		for (const auto entry : *dictionary) {
			text += std::exchange(between, ",");
			text += dictionary->hasIntKeys() ? std::to_string(entry.number) : entry.key;
			text += '=';
			getObjectText(entry.value, text);
		}
		text += dictionary->isEmpty() ? "{}" : "}";
	} else if (is<Double>(object) || is<Float>(object)) {
		text += format("%f", doubleOf(object));
	} else {
		text += textOf(object);
	}
}

void AppUtil::testTimeDiff(const char* label)
{
	static std::optional<double> last;
	const double now = clock::getProcessorSeconds();
	if (last)
		LOG_INFO("TESTTIMEDIFF %s %lu,%fsec", label ? label : "", (unsigned long)((now - *last) * 1'000'000),
		         now - *last);
	last = now;
}

void AppUtil::logoutObject(const Object*) {}

void AppUtil::logoutNodePosition(const Node* node)
{
	if (node)
		LOG_INFO("position=(%f,%f),size=(%f,%f)", node->getPositionX(), node->getPositionY(),
		         node->getContentSize().width, node->getContentSize().height);
}

std::string replaceString(std::string text, std::string_view what, std::string_view with)
{
	return replaceAll(std::move(text), what, with);
}
