/*
 * Builds a popup from a layout and turns a tap on one of its buttons into a notice. A derived
 * class calls `build` first, since `bindChoice` looks for its buttons in the group loaded there.
 * The tag given to a button is the whole answer; whoever listens for the notice gives it its
 * meaning.
 */
#include "Classes/WithFooterScene/Ranking/RankingPicker.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"

bool RankingPicker::build(const std::string& layout, const char* notice)
{
	if (!Layer::init())
		return false;
	notice_ = notice;
	group_ = ui::addLayout(*this, "11_13_2_x_dialog/" + layout);
	group_->setTouchPriority(touchOrder::beforeHub);
	UIWidgetUtil::setButtonSelector(group_, "btn_close", {this, &RankingPicker::button_close});
	addChild(BackKeyBlock::create());
	return true;
}

void RankingPicker::show()
{
	ui::addToScene(this);
}

void RankingPicker::bindChoice(std::string_view button, int tag)
{
	UIWidgetUtil::setButtonSelector(group_, button, {this, &RankingPicker::button_select}, tag);
}

void RankingPicker::button_select(Widget* button)
{
	const Ref<Dictionary> choice = Dictionary::create();
	choice->set("select", button->getTag());
	notices::post(notice_, choice);
	// Comes last, because the parent may hold the last reference to this popup.
	removeFromParent();
}
