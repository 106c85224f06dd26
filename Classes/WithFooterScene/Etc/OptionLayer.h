// The options: which events the player is told about. What the server has to know is saved when he leaves the page.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

#include <array>

class OptionLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	/// False while changed switches have to be saved first. Then the page goes there by itself.
	bool touchesFooterButton(int pageID, Dictionary* param) override;

private:
	static constexpr int headerBackButton = -1; // in place of a page

	struct NotificationSwitch;
	static const NotificationSwitch switches[];

	void onPushSwitch(Widget* button);
	void updateButtonState();
	void onPushButtonBack();
	bool saveBeforeLeaving(int target);
	void settingHttpSuccess();
	void settingHttpError();

	Weak<LayoutGroup> group_;
	std::array<int, 5> current_{}, saved_{}; // the switches that the server keeps, 0 or 1
	int leaveTarget_ = headerBackButton;
	bool isSaving_ = false;
};
