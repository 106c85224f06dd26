/*
 * Lists the cards of one category and keeps the player's choice within "select_max". Each card
 * cell reports its press to onCheck, which accepts or refuses it and then refreshes the count. The
 * marks live in the cells alone; getLeft and getCustomBusyouList derive their answers from them
 * each time.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaCustomFrame.h"

#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/Widget.h"
#include "model/Records.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

#include <optional>
#include <utility>

void BoxGachaCustomFrame::setCellOrder()
{
	const Ref<Widget> panel = ui::loadPart(getLayout("busho_pnl_custom"), "img_size");
	std::optional<int> lastType;
	for (const Ref<Dictionary>& entry : Records::of(comController::getDictParamDict(getParam(), "list"))) {
		// A heading is added whenever the type differs from the entry before; lastType starts
		// empty, so the first entry counts as a change. Types 1, 1, 2 give two headings, but 1, 2,
		// 1 give three, so the list should come grouped.
		if (const int type = intOf(entry->get("box_type")); std::exchange(lastType, type) != type)
			addCellCategory(type);
		// Set before the cell is made, which clones this one panel instead of loading the layout
		// per card.
		entry->set("resouce", panel);
		addCellBusyou(entry);
	}
}

void BoxGachaCustomFrame::addCellBusyou(Dictionary* entry)
{
	const Ref<BoxGachaCustomBusyou> card = as<BoxGachaCustomBusyou>(addCell(GachaCellUtil::customCard, 0, entry));
	card->onCheck = {this, &BoxGachaCustomFrame::onCheck};
	cards_.push_back(card);
}

void BoxGachaCustomFrame::addCellCategory(int boxType)
{
	const auto text = comController::getDictParamString(getParam(), "text_middle", std::to_string(boxType));
	// A type without a text gets no heading; its cards follow all the same.
	if (!text)
		return;
	const Ref<Dictionary> param = Dictionary::create();
	param->set("text", *text);
	addCell(GachaCellUtil::customCategory, 0, param);
}

void BoxGachaCustomFrame::updateLayer()
{
	UIWidgetUtil::setLabel(this, "txt_title", GachaCellUtil::getDialogText(getParam(), "text"));
	UIWidgetUtil::setLabel(this, "txt_remain", format("あと %d枚", getLeft()));
}

int BoxGachaCustomFrame::getLeft() const
{
	// With "select_max" 3 and one card chosen, 2 are left.
	return toInt(comController::getDictParamInt(getParam(), "select_max") - double(getCustomBusyouList().size()));
}

std::vector<Ref<BoxGachaCustomBusyou>> BoxGachaCustomFrame::getCustomBusyouList() const
{
	// Filters a copy, so cards_ stays whole and the chosen ones keep its order.
	std::vector<Ref<BoxGachaCustomBusyou>> chosen = cards_;
	std::erase_if(chosen, [](const auto& card) { return !card->isCheck(); });
	return chosen;
}

void BoxGachaCustomFrame::onCheck(BoxGachaCustomBusyou* card)
{
	// Only a new choice can be refused; taking one back works even when none are left.
	if (!card->isCheck() && getLeft() < 1)
		return SoundManager::sharedInstance()->playSE(se::cancel);
	ui::playTap();
	card->setCheck(!card->isCheck());
	// Comes after setCheck, so that the label counts the new state.
	updateLayer();
}
