/*
 * Puts values from records into named children of a layout, and reads the downloaded tables and
 * the small settings file. Most setters come in layers: the overloads that take a record fetch a
 * text or number by key, or by key and index, and hand it to the plain setter, which leaves the
 * work to UIWidgetUtil. Nothing is cached here, so each table or setting is read from its file
 * again on every call. Missing data mostly ends in an empty dictionary, a zero or an unchanged
 * widget.
 */
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"

#include "Classes/SceneController.h"
#include "device/Folders.h"
#include "engine/graphics/Screen.h"
#include "engine/storage/Files.h"
#include "model/DataModelBase.h"
#include "model/GQJson.h"
#include "net/QVDataPool.h"
#include "util/SettingsFile.h"
#include "util/comController.h"

namespace {

constexpr char statusMode[] = "status_mode";
constexpr int lastStatusMode = 3;

constexpr char settingsName[] = "busyoustatus_setting.conf";

// Falls back to the usable screen size while there is no Screen yet, so the coordinate conversions
// have a size to work with either way.
Size getWindowSize()
{
	return Screen::get() ? Screen::get()->getDesignSize() : comController::getUsableScreenSize();
}

const Array* getArray(const Dictionary* record, std::string_view key)
{
	return record ? record->get<Array>(key) : nullptr;
}

} // namespace

int BusyouUtil::getBattleMode()
{
	// Compared as a number in the default branch: a mode of 7 gives 2, like the two guild war
	// cases, and any other unlisted mode gives 0.
	static constexpr int alsoGuildWar = 7;
	const BattleModeCode mode = SceneController::sharedController().getBattleMode();
	switch (mode) {
	case BattleModeCode::quest:
		return 1;
	case BattleModeCode::guildWar:
	case BattleModeCode::guildWarFullAttack:
		return 2;
	case BattleModeCode::castle:
		return 3;
	default:
		return int(mode) == alsoGuildWar ? 2 : 0;
	}
}

// --- downloaded tables -----------------------------------------------------------------------------------------------

Ref<Dictionary> BusyouUtil::getJsonData(std::string_view file)
{
	// Three failures end in the same warning and empty dictionary: no path, no readable file, or
	// JSON whose root isn't a dictionary. Callers can therefore look up keys without a null check,
	// but can't tell a failure from an empty table.
	const auto path = files::join(device::folders::getDownload() + "/jsondata", file);
	const auto json = path ? files::read(*path) : std::nullopt;
	if (json)
		if (Ref<Dictionary> table = as<Dictionary>(GQJson::JSONObjectWithString(*json)))
			return table;
	LOG_WARNING("BusyouUtil::getJsonData() ERROR!!! data is NULL");
	return Dictionary::create();
}

Ref<Dictionary> BusyouUtil::getJsonDataByID(std::string_view file, int id)
{
	// Reads and parses the whole file for a single entry. For many ids, take the table once from
	// getJsonData and look them up there.
	const Ref<Dictionary> table = getJsonData(file);
	if (auto* entry = table->get<Dictionary>(std::to_string(id)))
		return entry;
	LOG_WARNING("BusyouUtil::getJsonDataByID() ERROR!!! ret is NULL id=%d", id);
	return Dictionary::create();
}

// --- children of a layout --------------------------------------------------------------------------------------------

void BusyouUtil::setTextString(WidgetTree tree, std::string_view child, std::optional<std::string_view> text)
{
	UIWidgetUtil::setLabel(tree, child, text);
}

void BusyouUtil::setTextString(WidgetTree tree, std::string_view child, const Dictionary* record, std::string_view key)
{
	setTextString(tree, child, DataModelBase::getDicString(record, key));
}

void BusyouUtil::setTextString_DictionaryArray(WidgetTree tree, std::string_view child, const Dictionary* record,
                                               std::string_view key, int index)
{
	setTextString(tree, child, DataModelBase::getArrayString(getArray(record, key), index));
}

void BusyouUtil::setTextInt(WidgetTree tree, std::string_view child, int value, bool isGrouped)
{
	UIWidgetUtil::setLabelWithComma(tree, child, value, isGrouped);
}

void BusyouUtil::setTextInt(WidgetTree tree, std::string_view child, const Dictionary* record, std::string_view key,
                            bool isGrouped)
{
	setTextInt(tree, child, getInt(record, key), isGrouped);
}

void BusyouUtil::setTextInt_DictionaryArray(WidgetTree tree, std::string_view child, const Dictionary* record,
                                            std::string_view key, int index, bool isGrouped)
{
	setTextInt(tree, child, getArrayInt(record, key, index), isGrouped);
}

void BusyouUtil::setTextIntBeforeAfter(WidgetTree tree, int before, int after, std::string_view beforeChild,
                                       std::string_view afterChild)
{
	setTextInt(tree, beforeChild, before, true);
	setTextInt(tree, afterChild, after, true);
	// An equal value counts as not higher: 120 to 150 turns red, 120 to 120 stays black. The
	// colour is set in both cases, so a reused label doesn't keep its old red.
	setTextColor(tree, afterChild, after > before ? Color{255, 0, 0} : Color{0, 0, 0});
}

void BusyouUtil::setTextColor(WidgetTree tree, std::string_view child, Color color)
{
	UIWidgetUtil::setColor(tree, child, color);
}

void BusyouUtil::setImage(WidgetTree tree, std::string_view child, std::string_view picture, PictureFrom from,
                          std::optional<float> scale)
{
	UIWidgetUtil::setImage(tree, child, picture, from);
	// Without a scale the child isn't even looked up, and keeps the scale it has.
	if (auto* image = scale ? tree.find(child) : nullptr)
		image->setScale(*scale);
}

void BusyouUtil::setLoadingBarValue(WidgetTree tree, std::string_view child, float fraction)
{
	UIWidgetUtil::setBar(tree, child, fraction);
}

void BusyouUtil::setGaugeValue(WidgetTree tree, std::string_view child, float fraction)
{
	// The fraction becomes the horizontal scale as it is, with no clamping: 0.25 draws a quarter
	// of the width. Callers keep it between 0 and 1.
	if (Widget* gauge = tree.find(child))
		gauge->setScaleX(fraction);
}

void BusyouUtil::setVisible(WidgetTree tree, std::string_view child, bool isShown)
{
	if (Widget* widget = tree.find(child))
		widget->setVisible(isShown);
}

void BusyouUtil::setVisibleButton(WidgetTree tree, std::string_view child, bool isShown)
{
	if (Widget* button = tree.find(child)) {
		button->setVisible(isShown);
		button->setTouchable(isShown);
	}
}

std::string BusyouUtil::replaceKaiGyouString(std::string_view text)
{
	return comController::replaceKaiGyouString(std::string(text));
}

float BusyouUtil::TransCoordBattleToMenuX(float x)
{
	// In a window 640 wide, 160 becomes 160 / 320 * 640 = 320.
	return x / 320 * getWindowSize().width;
}

float BusyouUtil::TransCoordBattleToMenuY(float y)
{
	const float height = getWindowSize().height;
	// Subtracting from the height turns the axis round, since y points up in the window. At a
	// height of 960, a y of 120 becomes 960 - 240 = 720, and 0 becomes the top edge, 960.
	return height - y / 480 * height;
}

// --- the settings file -----------------------------------------------------------------------------------------------

void BusyouUtil::saveSettingDictionaryWithBusyouStatus(int mode)
{
	const SettingsFile store(settingsName);
	// Reads the file before writing it, so that other keys in it survive when the mode is
	// replaced.
	const Ref<Dictionary> settings = store.read();
	settings->set(statusMode, std::to_string(mode));
	store.write(*settings);
}

void BusyouUtil::loadSettingDictionaryWithBusyouStatus(int& mode)
{
	// The caller's value serves as the default, so it must be set before the call. A saved number
	// outside the range is pulled to its nearest end: 9 becomes 3, -1 becomes 0.
	if (const Ref<Dictionary> settings = SettingsFile(settingsName).read(); settings->has(statusMode))
		mode = std::clamp(comController::getDictParamInt(settings, statusMode), 0, lastStatusMode);
}

// --- readers ---------------------------------------------------------------------------------------------------------

int BusyouUtil::getInt(const Dictionary* record, std::string_view key)
{
	return ModelDataBase::getInt(record, key);
}

int BusyouUtil::getArrayInt(const Dictionary* record, std::string_view key, int index)
{
	return ModelDataBase::getInt(getArray(record, key), index);
}

std::pair<Ref<Dictionary>, int> BusyouUtil::searchHelper(std::string_view player)
{
	const Array* helpers = dataPool().getArray("helper.helperProfile");
	// A missing helper list ends the loop at once. The first match wins, and its place is the
	// index plus one: the helper at index 2 comes back with 3.
	for (int i = 0; helpers && i < helpers->size(); ++i)
		if (auto* helper = helpers->get<Dictionary>(i);
		    helper && DataModelBase::getDicString(helper, "player_user_id") == player)
			return {helper, i + 1};
	return {Dictionary::create(), -1};
}
