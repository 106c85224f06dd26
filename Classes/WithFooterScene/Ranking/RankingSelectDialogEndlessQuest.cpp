/*
 * Lists the names of the quests as buttons in a scrolling popup and hands the place of the tapped
 * one to a callback. `create` loads the layout before it fills the list, as the buttons are placed
 * by widgets of that layout. A choice, the close button and the back key all end in the popup's
 * removal, but only a choice calls back.
 */
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogEndlessQuest.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/ui/ScrollView.h"

using Self = RankingSelectDialogEndlessQuest;

Ref<Self> Self::create(const std::vector<std::string>& names, Callback<int> onChoice)
{
	const Ref<Self> popup = make<Self>();
	popup->onChoice_ = std::move(onChoice);
	popup->setDialogWithViewName(getLayoutFile("11_13_2_x_dialog/11_13_2_16"));
	popup->setQuestButtonList(names);
	UIWidgetUtil::setButtonSelector(popup->getLayoutGroup(), "btn_close", {popup.get(), &Self::onClose});
	popup->addChild(BackKeyBlock::create());
	popup->setBackKeyEnabled(true);
	return popup;
}

void Self::setQuestButtonList(const std::vector<std::string>& names)
{
	Widget* const list = getDialogPartsWidget("img_btn_all");
	const Ref<Widget> model = ui::load("11_13_2_x_dialog/11_13_2_16_btn");
	model->setTouchable(false);
	// Two dummies of the layout give the first button's place and the distance to the next, which
	// is negative as the list runs downwards.
	float y = ui::takePlace(list, "img_btn_dummy1").y;
	const float step = ui::takePlace(list, "img_btn_dummy2").y - y;
	for (int index = 0; const std::string& name : names) {
		const Ref<Widget> button = model->clone();
		UIWidgetUtil::setVisible(button, "btn_ranking", true);
		UIWidgetUtil::setLabel(button, "txt_ranking", name);
		UIWidgetUtil::setButtonSelector(button, "btn_ranking", {this, &Self::onSelect}, index++);
		ui::add(list, button, {model->getPositionX(), y});
		y += step;
	}
	// By now `y` is one step past the last button. With a first place of -60 and a step of -120,
	// three buttons end at -300 and `y` is -420, so a view with an inner height of 400 grows to
	// 420. A shorter list leaves the height alone.
	if (auto* const view = as<ScrollView>(getDialogPartsWidget("scroll_contents"));
	    view && -y > view->getInnerSize().height)
		ui::setScrollHeight(view, list, -y);
}

void Self::onSelect(Widget* button)
{
	onChoice_(button->getTag());
	removeFromParent();
}

void Self::keyBackClicked()
{
	// The key belongs to the dialog on top, so this popup stays while one is shown.
	if (DialogLayer::isShowedPopup())
		LOG_INFO("a dialog lies over the choice of quests");
	else
		onClose();
}
