/*
 * Shows one record of the war's log with all its lines. init loads the layout and setParam fills
 * it, so init has to come first. The layout holds one model line, which is cloned for each line of
 * the record; setParam adds lines without removing earlier ones, so a popup serves one record.
 */
#include "Classes/WithFooterScene/Kassen/SokkoBattleLogDetail.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Kassen/GuildWarLogEntry.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"

bool SokkoBattleLogDetail::init()
{
	group_ = ui::addLayout(*this, "8_6_1_2_log_detail", 1);
	group_->setTouchPriority(touchOrder::beforeHub);
	for (const char* button : {"btn_close", "btn_ok"})
		UIWidgetUtil::setButtonSelector(group_, button, {this, &SokkoBattleLogDetail::button_close});
	// As a child of the popup, the block goes when the popup does.
	addChild(BackKeyBlock::create());
	return true;
}

void SokkoBattleLogDetail::setParam(const Array* record)
{
	static constexpr float lineStep = 40;
	const GuildWarLogEntry entry(record);
	entry.show(group_, KiraIcon::forFaces);
	UIWidgetUtil::setLabelWithComma(group_, "txt_gp", entry.points, true);

	Widget* const list = group_->getByName("img_log");
	Widget* const model = group_->getByName("img_icon_skill1");
	if (!model)
		return;
	// One step too high on purpose, since the loop goes down before it places a copy. The first
	// lands on the model's place, the third 80 below it.
	Point place = model->getPosition() + Point{0, lineStep};
	for (const GuildWarLogEntry::LogDetailLine& line : entry.lines) {
		const Ref<Widget> copy = model->clone();
		GuildWarLogEntry::showLine(copy, "img_icon_skill1", "txt_log13", line);
		place.y -= lineStep;
		ui::add(list, copy, place);
	}
	// Hidden only after the cloning, so that the copies are made from a visible model.
	model->setVisible(false);
	// place.y is the last line's anchor, and the first term adds what lies below it. With an
	// anchor of 0.5 and a last line at -100 the height is 20 + 100 = 120.
	ui::setScrollHeight(group_->getByName("scroll_8_6_1_2"), list, lineStep * model->getAnchorPoint().y - place.y);
}
