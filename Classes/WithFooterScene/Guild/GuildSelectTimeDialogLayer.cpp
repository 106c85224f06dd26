/*
 * Builds a popup of five time buttons and hands the tapped one to a listener as a slot number. A
 * button's place in the table of names is its slot, so labels, disabling and the answer all depend
 * on that order. Slots are barred on a dialog that has been created, as its buttons are looked up
 * in the loaded popup.
 */
#include "Classes/WithFooterScene/Guild/GuildSelectTimeDialogLayer.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/GuildData.h"

using Self = GuildSelectTimeDialogLayer;

static constexpr const char* buttons[] = {"btn_time_0", "btn_time_1", "btn_time_2", "btn_time_3", "btn_time_4"};

Ref<GuildSelectTimeDialogLayer> GuildSelectTimeDialogLayer::create(Callback<int> listener)
{
	return make<GuildSelectTimeDialogLayer>(listener);
}

bool GuildSelectTimeDialogLayer::init(Callback<int> listener)
{
	listener_ = listener;
	group_ = ui::addPopup(*this, "5_3_1_setting/5_3_1_setting_dialog", social::layoutTag);
	UIWidgetUtil::setLabel(group_, "txt_title", "颯鼓戦時間の選択");
	ui::bindChoices(group_, buttons, {this, &Self::onTime});
	for (int slot = 0; const char* const name : buttons)
		UIWidgetUtil::setLabel(group_->getByName(name), "txt_btn_time", GuildData::battleJoinString(slot++));
	ui::setTap(group_, "btn_back", {this, &Self::onClose});
	ui::setTap(group_, "btn_close", {this, &Self::onClose});
	return true;
}

void GuildSelectTimeDialogLayer::setSelectedTime(int slot)
{
	const auto isMorning = [](int time) { return time == 0 || time == 1; };
	// Slot 1 disables buttons 0 and 1, slot 3 only button 3. Nothing is enabled again, so repeated
	// calls add up.
	for (int time = 0; time < int(std::size(buttons)); ++time)
		if (time == slot || (isMorning(time) && isMorning(slot)))
			UIWidgetUtil::disable(group_->getByName<Button>(buttons[time]));
}

void GuildSelectTimeDialogLayer::show()
{
	ui::addToScene(this);
}

void GuildSelectTimeDialogLayer::onTime(Widget* button)
{
	// Called before the removal, which may drop the last reference to this layer and its listener.
	listener_(button->getTag());
	removeFromParent();
}

void GuildSelectTimeDialogLayer::onClose()
{
	ui::playTap();
	removeFromParent();
}
