// The options: which events the player is told about. What the server has to know is saved when he leaves the page.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

#include <array>

class OptionLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	/// Changed switches are saved first; then the page goes there by itself.
	bool touchesFooterButton(int pageID, Dictionary* param) override;

private:
	struct NotificationSwitch;
	static const NotificationSwitch switches[];
	static constexpr int serverSwitchCount = 5;
	using ServerSwitches = std::array<int, serverSwitchCount>; // 0 or 1 each

	void onPushSwitch(Widget* button);
	void updateButtonState();
	void onPushButtonBack();
	/// False while something has to be saved first.
	bool canLeave(int target);
	void settingHttpSuccess();
	void settingHttpError();

	Weak<LayoutGroup> group_;
	ServerSwitches current_{}, saved_{};
	int leaveTarget_ = -1; // a page, or −1 for the header's back button
	bool isSaving_ = false;
};
