/*
 * Reads the description of the open special page from the data pool and turns its texts into what
 * the player sees. Nothing is cached: getters go back to "sp_page", so a changed pool shows at the
 * next call. convert looks for a mark with findMark and replaces the text by a code, a hint or a
 * mission's progress. Codes and missions meet in isSerialCleared, which searches the missions for
 * the one that gives a code.
 */
#include "Classes/WithFooterScene/SpPage/SpPageData.h"

#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

// Cut off before the number, which findMark reads up to the next '>'.
static constexpr std::string_view serialTag = "<SERIALCODE", serialWithHintTag = "<SERIAL2CODE",
                                  progressTag = "<PROGRESS";

/// A mark found in a text: its number (−1 when it has none), and what follows it.
struct SpPageData::Mark {
	int number = -1;
	std::string rest;
};

const Dictionary* SpPageData::getPage()
{
	return dataPool().getDictionary("sp_page");
}

int SpPageData::getInt(const char* key)
{
	return comController::getDictParamInt(getPage(), key);
}

std::string SpPageData::getText(const char* key)
{
	return Records::getText(getPage(), key);
}

std::string SpPageData::getText(const char* list, int index)
{
	return comController::getArrayParamString(comController::getDictParamArray(getPage(), list), index).value_or("");
}

int SpPageData::getListSize(const char* list)
{
	const Array* const array = comController::getDictParamArray(getPage(), list);
	return array ? array->size() : 0;
}

std::string SpPageData::getAction(int button)
{
	const std::string action = getText("button_action", button);
	return action.empty() ? "NONE" : action;
}

int SpPageData::getParam(int button)
{
	return comController::getArrayParamInt(comController::getDictParamArray(getPage(), "button_param"), button);
}

// --- campaign codes and missions -------------------------------------------------------------------------------------

std::string SpPageData::getSerial(int serialID)
{
	return Records::getText(comController::getDictParamDict(getPage(), "output_serials"), std::to_string(serialID));
}

const Dictionary* SpPageData::getMissions()
{
	// Without a "collabo_id" the page counts as one without missions, even if "mission" is there.
	return getInt("collabo_id") != 0 ? comController::getDictParamDict(getPage(), "mission") : nullptr;
}

namespace {

struct Progress {
	int done, of;

	explicit Progress(const Dictionary* mission)
	    : done(comController::getDictParamInt(mission, "progress")),
	      of(comController::getDictParamInt(mission, "progress_max"))
	{
		// Such a mission shows just whether anything is done: 3 of 5 becomes 1/1, and 0 of 5
		// becomes 0/1. isSerialCleared then takes the first as cleared.
		if (comController::getDictParamInt(mission, "progress_view_is_clear_flag") != 0) {
			done = done != 0;
			of = 1;
		}
	}
};

} // namespace

bool SpPageData::isSerialCleared(int serialID)
{
	const Dictionary* const missions = getMissions();
	if (!missions)
		return true;
	for (const auto& entry : *missions) {
		const auto* const mission = as<Dictionary>(entry.value.get());
		if (mission && comController::getDictParamInt(mission, "export_serial_id") == serialID) {
			// The first mission that gives this code decides.
			const Progress progress(mission);
			return progress.done >= progress.of;
		}
	}
	// The page has missions but none gives this code, so it doesn't count as cleared.
	return false;
}

std::string SpPageData::getProgress(int mission)
{
	const Dictionary* const missions = getMissions();
	if (!missions)
		return {};
	const Progress progress(comController::getDictParamDict(missions, std::to_string(mission)));
	return format("%d/%d", progress.done, progress.of);
}

// --- marks in texts --------------------------------------------------------------------------------------------------

std::optional<SpPageData::Mark> SpPageData::findMark(const std::string& text, std::string_view tag)
{
	const std::size_t start = text.find(tag);
	if (start == std::string::npos)
		return std::nullopt;
	const std::size_t digits = start + tag.size(), end = text.find('>', digits);
	// A mark that is never closed still counts as found, with number −1, so convert answers an
	// empty text and not the raw mark.
	if (end == std::string::npos)
		return Mark{};
	const int number = parseInt(std::string_view(text).substr(digits, end - digits));
	// In "<SERIALCODE7>words" the digits start at 11 and '>' stands at 12: number 7, rest "words".
	// Numbers below −1 are raised to −1.
	return Mark{std::max(number, -1), text.substr(end + 1)};
}

int SpPageData::getSerialInText(int textIndex)
{
	const std::string text = getText("page_param", textIndex);
	std::optional<Mark> mark = findMark(text, serialTag);
	if (!mark)
		mark = findMark(text, serialWithHintTag);
	return mark ? mark->number : -1;
}

std::string SpPageData::convert(const std::string& text)
{
	const auto getCode = [](const Mark& mark, std::string hint) {
		std::string code = mark.number < 0 ? "" : getSerial(mark.number);
		// The hint stands in only while the code is missing and its mission is cleared; before
		// that the text is empty.
		if (code.empty() && mark.number >= 0 && isSerialCleared(mark.number))
			return hint;
		return code;
	};
	// The marks are tried in this order and the first kind found wins. Words before a mark are
	// dropped, and those after it count only as the hint of "<SERIAL2CODE".
	if (const auto mark = findMark(text, serialTag))
		return getCode(*mark, "シリアルコード発行ボタンを押してください");
	if (const auto mark = findMark(text, serialWithHintTag))
		return getCode(*mark, mark->rest);
	if (const auto mark = findMark(text, progressTag))
		return mark->number < 0 ? "" : getProgress(mark->number);
	return text;
}
