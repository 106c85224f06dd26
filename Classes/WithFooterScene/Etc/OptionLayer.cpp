/*
 * Shows an on and an off button for each notification and sends the changed switches to the server
 * only when the player leaves. Entering reads the server's switches from the player's record into
 * saved_ and copies them to current_. Taps then alter current_ alone, except for row 0, which goes
 * straight to LocalNotificationManager. The footer and the header's back button both pass through
 * saveBeforeLeaving, which holds the page while current_ and saved_ differ. settingHttpSuccess
 * then goes on to the remembered target.
 */
#include "Classes/WithFooterScene/Etc/OptionLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/LocalNotificationManager.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

/// The first is this device's own; the others are keys of the player's record.
struct OptionLayer::NotificationSwitch {
	const char* key;
	const char* text;
};

// The order counts: a row's index is the number in its widgets' names and the tag of its buttons,
// and the index less one is its place in current_ and saved_. callSaveOption takes the five values
// in this order too, so a new row needs a longer array and a place in that call.
const OptionLayer::NotificationSwitch OptionLayer::switches[] = {
    {nullptr, "行動P回復時に通知\nします"},
    {"can_dorvel_notification", "颯鼓戦開始10分前に\n通知します"},
    {"can_catle_notification", "ギルド員が攻城戦を開始\nした時に通知します"},
    {"can_scout_notification", "スカウトされた時に\n通知します"},
    {"can_guild_notification", "ギルド員招集があった\n時に通知します"},
    {"can_member_notification", "ギルド員の応援要請が\nあった時に通知します"},
};

void OptionLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	const Ref<LayoutGroup> group = ui::addLayout(*this, "11_12_1_option");
	group_ = group;
	UIWidgetUtil::setVisible(group, "img_pnl_sound", false);

	const Dictionary* const player = dataPool().getDictionary("pc");
	// Row 3, for example, has its text in "txt_push_32": the row's number, then a fixed 2.
	const auto getLabel = [&group](int number) {
		return group->getByName<TextWidget>("txt_push_" + std::to_string(number) + "2");
	};
	for (int i = 0; i < int(std::size(switches)); ++i) {
		if (i > 0)
			saved_[i - 1] = comController::getDictParamInt(player, switches[i].key);
		UIWidgetUtil::setText(getLabel(i), switches[i].text);
		// Rows 2 and up take the font size of row 1; row 0 keeps its own.
		if (i > 1 && getLabel(i) && getLabel(1))
			getLabel(i)->setFontSize(getLabel(1)->getFontSize());
		for (const char* const name : {"btn_on_", "btn_off_"})
			UIWidgetUtil::setButtonSelector(group, name + std::to_string(i), {this, &OptionLayer::onPushSwitch}, i);
	}
	// Equal copies mean nothing to save, so leaving without a tap sends no request.
	current_ = saved_;
	updateButtonState();

	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->backPageID = FooterPageID::menu;
	header->backButtonCallback = {this, &OptionLayer::onPushButtonBack};
	header->setHeaderLayer(HeaderPanel::options);
	header->updateLayer();
}

void OptionLayer::onExit()
{
	// The header's callback points at this page, so it is withdrawn as the page goes.
	resetBackButtonCallback();
	FooterSceneMainLayerBase::onExit();
}

// --- the switches ----------------------------------------------------------------------------------------------------

void OptionLayer::onPushSwitch(Widget* button)
{
	const int number = button->getTag();
	// Row 0 is kept on the device and takes effect at once; the other rows only flip between 0 and
	// 1 in current_ and wait for the request.
	if (number == 0)
		LocalNotificationManager::setRecoveryEnable(!LocalNotificationManager::getRecoveryEnable());
	else
		current_[number - 1] = current_[number - 1] == 0;
	updateButtonState();
}

void OptionLayer::updateButtonState()
{
	const bool isRecoveryOn = LocalNotificationManager::getRecoveryEnable();
	LOG_INFO("通知は %d", isRecoveryOn);
	for (int i = 0; i < int(std::size(switches)); ++i) {
		Button* const on = UIWidgetUtil::getButtonWidget(group_, "btn_on_" + std::to_string(i));
		Button* const off = UIWidgetUtil::getButtonWidget(group_, "btn_off_" + std::to_string(i));
		const bool isOn = i == 0 ? isRecoveryOn : current_[i - 1] != 0;
		// The button of the present state is marked and the opposite one enabled, so both can
		// share a handler that simply flips the switch.
		UIWidgetUtil::selected(isOn ? on : off);
		UIWidgetUtil::enable(isOn ? off : on);
	}
}

// --- leaving ---------------------------------------------------------------------------------------------------------

bool OptionLayer::touchesFooterButton(int pageID, Dictionary*)
{
	LOG_INFO("OptionLayer::touchesFooterButton page_id:%d", pageID);
	// A true from saveBeforeLeaving means that the page has to stay for now, hence the negation.
	return !saveBeforeLeaving(pageID);
}

void OptionLayer::onPushButtonBack()
{
	if (!saveBeforeLeaving(headerBackButton))
		getWithFooterScene()->getHeader()->runBackButton();
}

bool OptionLayer::saveBeforeLeaving(int target)
{
	// Stored before the checks, so a second way out chosen while a request is running replaces the
	// first as the place to go.
	leaveTarget_ = target;
	if (current_ == saved_)
		return false;
	// std::exchange answers the old flag while setting it, so a request is sent only when none is
	// under way.
	if (!std::exchange(isSaving_, true))
		QVAPIHelper::callSaveOption(current_[0], 0, 0, current_[1], current_[2], current_[3], current_[4],
		                            {this, &OptionLayer::settingHttpSuccess}, {this, &OptionLayer::settingHttpError},
		                            -1);
	return true;
}

void OptionLayer::settingHttpSuccess()
{
	isSaving_ = false;
	saved_ = current_;
	if (leaveTarget_ == headerBackButton)
		getWithFooterScene()->getHeader()->runBackButton();
	else
		setFooterPage(leaveTarget_);
}

void OptionLayer::settingHttpError()
{
	LOG_WARNING("OptionLayer::settingHttpError");
	// current_ still differs from saved_, so the next attempt to leave sends the switches again.
	isSaving_ = false;
}
