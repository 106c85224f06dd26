/*
 * Puts up a dialog with two buttons, hands the value of the tapped one to the listener and removes
 * itself.
 */
#include "Classes/WithFooterScene/Guild/GuildSelectConditionsPopupLayer.h"

#include "Classes/kamostudioUtil/Ui.h"

Ref<GuildSelectConditionsPopupLayer> GuildSelectConditionsPopupLayer::create(Callback<int> listener)
{
	return make<GuildSelectConditionsPopupLayer>(listener);
}

bool GuildSelectConditionsPopupLayer::init(Callback<int> listener)
{
	listener_ = listener;
	const Ref<LayoutGroup> group = ui::addPopup(*this, "11_15_1_wish_setting/11_15_2_wish_setting_dialog");
	// The tag is the Condition itself, which onCondition passes on unchanged.
	ui::setTap(group, "btn_one", {this, &GuildSelectConditionsPopupLayer::onCondition}, one);
	ui::setTap(group, "btn_both", {this, &GuildSelectConditionsPopupLayer::onCondition}, both);
	return true;
}

void GuildSelectConditionsPopupLayer::show()
{
	ui::addToScene(this);
}

void GuildSelectConditionsPopupLayer::onCondition(Node* button)
{
	// Called before the removal, which can release this layer and listener_ with it.
	listener_(button->getTag());
	removeFromParent();
}
