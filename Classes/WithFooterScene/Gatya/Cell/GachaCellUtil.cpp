/*
 * Makes cells from a table indexed by type, and reads the box's data from the pool for them. The
 * factory constructs a cell and passes tag, parameters and page to its setUp. getInt, getText,
 * getLength and has share findInBox, which looks below "box_gacha_info", while the getBoxGacha
 * functions fetch records and lists under fixed keys. The rest turns names, counts and records
 * into the paths and texts that the cells show.
 */
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"

#include "Classes/WithFooterScene/Common/ParentLayerBackkeyInterface.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxChoiceCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxCustomCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxDisplayCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaCustomFrame.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDetailCell.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCell.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawSmallCell.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaReset.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/TitleDescCell.h"
#include "engine/ui/Widgets.h"
#include "model/ItemData.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

template <class Cell>
static Ref<GachaCellBase> newCell()
{
	return new Cell;
}

Ref<GachaCellBase> GachaCellUtil::createGachaCellFactory(GachaCellType type, int tag, Dictionary* param,
                                                         ParentLayerBackkeyInterface* page)
{
	// Entry n makes the cell of type n, so the order must follow GachaCellType: type 5, reset,
	// gives BoxGachaReset. Two swapped entries would still compile and give the wrong cells.
	static constexpr Ref<GachaCellBase> (*cells[])() = {
	    newCell<RareGetPlayerListCell>, newCell<TitleDescCell>,           newCell<BoxGachaDrawCell>,
	    newCell<BoxGachaDetailCell>,    newCell<BoxGachaDrawSmallCell>,   newCell<BoxGachaReset>,
	    newCell<BusyouAppealCell>,      newCell<BusyouTitleCell>,         newCell<BusyouLECell>,
	    newCell<BusyouSSRCell>,         newCell<GachaResultCardCell>,     newCell<GachaResultOmakeCell>,
	    newCell<BoxGachaSPSelectCell>,  newCell<BoxGachaSPBoxSelectCell>, newCell<BoxGachaCustomTitle>,
	    newCell<BoxGachaCustomOK>,      newCell<BoxGachaCustomFrame>,     newCell<BoxGachaCustomBusyou>,
	    newCell<BoxGachaCustomCategory>};
	// Compares the count, not the order, and relies on customCategory staying the last type.
	static_assert(std::size(cells) == customCategory + 1);

	// The cast turns a negative type into a huge number, so one comparison covers both ends of the
	// range.
	if (std::size_t(type) >= std::size(cells))
		return nullptr;
	const Ref<GachaCellBase> cell = cells[type]();
	// A cell whose setUp fails is logged but still handed back; null is kept for unknown types.
	if (!cell->setUp(tag, param, page))
		LOG_WARNING("err?");
	return cell;
}

Ref<Dictionary> GachaCellUtil::forItemDraw(int index)
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("item_index", index);
	return param;
}

Dictionary* GachaCellUtil::getBoxGachaInfo()
{
	return dataPool().getDictionary("box_gacha_info");
}

Dictionary* GachaCellUtil::getBoxGachaSelectInfo()
{
	return dataPool().getDictionary("select_box_info");
}

Dictionary* GachaCellUtil::getBoxGachaSelectInfoList(int index)
{
	return comController::getArrayParamDict(dataPool().getArray("select_box_info.list"), index);
}

Dictionary* GachaCellUtil::getBoxGachaSelectResult()
{
	return dataPool().getDictionary("box_gacha_select_result");
}

Dictionary* GachaCellUtil::getBoxGachaSelectList()
{
	return dataPool().getDictionary("box_gacha_select_list");
}

Dictionary* GachaCellUtil::getBoxGachaResult()
{
	return dataPool().getDictionary("pc.gacha_result");
}

Array* GachaCellUtil::getBoxGachaPresents()
{
	return dataPool().getArray("pc.gacha_presents");
}

static const Object* findInBox(const std::string& path)
{
	// The path may go on into lists: "item_id[0]" is looked up as "box_gacha_info.item_id[0]".
	return dataPool().get("box_gacha_info." + path);
}

int GachaCellUtil::getInt(const std::string& path)
{
	return intOf(findInBox(path));
}

std::string GachaCellUtil::getText(const std::string& path)
{
	return textOf(findInBox(path));
}

int GachaCellUtil::getLength(const std::string& path)
{
	// Whatever does not come back as a list counts as empty, so callers can loop up to the length
	// without a check.
	const auto* const list = as<const Array>(findInBox(path));
	return list ? list->size() : 0;
}

bool GachaCellUtil::has(const std::string& path)
{
	return findInBox(path) != nullptr;
}

std::string GachaCellUtil::getBannerResource(std::string_view name)
{
	// An empty name stays empty instead of being made into a path.
	return name.empty() ? "" : FileResource::getRotateBanner(name);
}

void GachaCellUtil::setButtonTexture(WidgetTree tree, std::string_view name, const char* normal, const char* pressed)
{
	// If the name finds no button, nothing changes.
	if (auto* const button = as<Button>(tree.find(name))) {
		button->setNormalPicture(normal, PictureFrom::frame);
		button->setPressedPicture(pressed, PictureFrom::frame);
	}
}

std::string GachaCellUtil::getTextUseItem(int count, const std::string& unit)
{
	return comController::addComma(count) + unit;
}

std::string GachaCellUtil::getTextUseItem(int count, int itemID)
{
	// Takes the unit from the item and leaves the formatting to the overload above.
	return getTextUseItem(count, ItemData::createHaveItemData(itemID)->count_name());
}

std::string GachaCellUtil::getDialogText(const Dictionary* record, std::string_view key)
{
	return comController::replaceKaiGyouString(Records::getText(record, key));
}
