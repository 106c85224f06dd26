/*
 * Turns the one sample line of a block into as many lines as there are items. The block is made
 * higher first, then the sample's widgets are moved into a holder, which is cloned and filled for
 * each line. The top edge stays in place.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaOmakeItemParts.h"

#include "Classes/kamostudioUtil/Ui.h"

void GachaOmakeItemParts::setParam(Widget* block, const std::vector<Line>& lines)
{
	addChild(block);
	setView(*block, {"451_list_omake", "txt_451_item_1", "txt_451_num_item_1", "451_icon_item_1"}, lines);
}

float GachaOmakeItemParts::setView(Widget& block, const Samples& samples, const std::vector<Line>& lines)
{
	static constexpr float gap = 2;

	const Widget* const row = block.getByName(samples.row);
	// Without a sample row or without items the block stays as it is.
	if (!row || lines.empty())
		return 0;
	// The block already has room for one line. With a row 48 high and 3 lines, step is 50 and
	// added is 100.
	const float step = row->getSize().height + gap, added = step * float(lines.size() - 1);
	block.setSize(block.getSize().width, block.getSize().height + added);
	// Keeps the top edge still: with the anchor at 0.5 the block moves down by half of what it
	// gained, with the anchor at 1 not at all.
	block.setPositionY(block.getPositionY() - added * (1 - block.getAnchorPoint().y));
	// The block's top has moved away from its middle, and the title goes with it.
	ui::moveBy(&block, "img_omake_title", {0, added / 2});

	const Ref<Widget> sample = Widget::create();
	for (const char* const name : {samples.row, samples.name, samples.amount, samples.icon})
		if (const Ref<Widget> part = ui::take(&block, name))
			sample->addChild(part);
	// The parts keep their old places inside the holder, so only its y differs between lines. With
	// 100 added and a step of 50 the lines get 50, 0 and −50.
	float y = added / 2;
	for (const Line& line : lines) {
		const Ref<Widget> shown = sample->clone();
		UIWidgetUtil::setLabel(shown, samples.name, line.name);
		UIWidgetUtil::setLabel(shown, samples.amount, line.amount);
		UIWidgetUtil::setImage(shown, samples.icon, line.icon);
		shown->setPositionY(y);
		block.addChild(shown);
		y -= step;
	}
	return added;
}
