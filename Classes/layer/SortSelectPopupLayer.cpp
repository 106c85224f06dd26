/*
 * Loads one of two popup layouts and gives each choice button a tag that serves as its code. A
 * press goes through select or cancel to the matching callback, and then the layer removes itself,
 * so one popup yields one answer.
 */
#include "Classes/layer/SortSelectPopupLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"

Ref<SortSelectPopupLayer> SortSelectPopupLayer::create(int type, Callback<Widget*> onSelect, Callback<Widget*> onCancel)
{
	return make<SortSelectPopupLayer>(type, onSelect, onCancel);
}

bool SortSelectPopupLayer::init(int type, Callback<Widget*> onSelect, Callback<Widget*> onCancel)
{
	onSelect_ = onSelect;
	onCancel_ = onCancel;

	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	// Any type other than `attributes` gets the second layout. Only the layout depends on the
	// type; the loops below go through both sets of buttons either way.
	popup->setDialogWithViewName(
	    getLayoutFile(type == attributes ? "11_5_2_sort_dialog_1/11_5_2_sort_dialog_1_1" : "11_5_3_sort_dialog_2"));
	addChild(popup);
	const LayoutGroup* const group = popup->getLayoutGroup();
	UIWidgetUtil::setButtonSelector(group, "btn_x_closed", {this, &SortSelectPopupLayer::cancel});
	// Names count from 1 and codes from 100, so btn_sort_a1 has 100 and btn_sort_a5 has 104.
	for (int i = 0; i < attributeCount; ++i)
		UIWidgetUtil::setButtonSelector(group, format("btn_sort_a%d", i + 1), {this, &SortSelectPopupLayer::select},
		                                firstAttribute + i);
	for (int i = 0; i < parameterCount; ++i)
		UIWidgetUtil::setButtonSelector(group, format("btn_sort_b%d", i + 1), {this, &SortSelectPopupLayer::select},
		                                firstParameter + i);
	return true;
}

SortSelectPopupLayer::~SortSelectPopupLayer()
{
	LOG_DEBUG("~SortSelectPopupLayer()");
}

void SortSelectPopupLayer::show()
{
	ui::addToScene(this);
}

void SortSelectPopupLayer::onEnter()
{
	listenToTouches(touchOrder::behindPopup);
	Layer::onEnter();
}

void SortSelectPopupLayer::select(Widget* button)
{
	// The callback comes before the removal, while the button it receives still stands in the
	// popup.
	onSelect_(button);
	removeFromParent();
}

void SortSelectPopupLayer::cancel(Widget* button)
{
	onCancel_(button);
	removeFromParent();
}
