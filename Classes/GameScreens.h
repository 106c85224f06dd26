// What the request road and the downloads show the player: busy overlays and message dialogs. At launch:
//
//     GameScreens::install();
//     GameScreens::onRestart = [] { … };
#pragma once

#include "net/Screens.h"

class GameScreens final : public Screens {
public:
	static void install();

	/// Scenes and popups that belong to the boot; a missing one shows nothing, with a log line.
	static inline std::function<void()> onMaintenance, onVersionCheck, onRestart;

	void showBusy(const std::string& text) override;
	void hideBusy() override;
	bool isLoadingDoorShown() const override;
	void showOk(const std::string& title, const std::string& message, Answer onOk) override;
	void showYesNo(const std::string& title, const std::string& message, Answer onYes, Answer onNo) override;
	void showMaintenance() override;
	void showVersionCheck() override;
	void restart() override;
};
