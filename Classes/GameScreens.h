// What the request road and the downloads show the player: busy overlays, message dialogs, the popups of a server
// that rests or wants a new version, and the way back to the boot scene.
#pragma once

#include "net/Screens.h"

class GameScreens final : public Screens {
public:
	/// At launch: from now on `Screens::get` answers these.
	static void install();

	void showBusy(const std::string& text) override;
	void hideBusy() override;
	bool isLoadingDoorShown() const override;
	void showOk(const std::string& title, const std::string& message, Answer onOk) override;
	void showYesNo(const std::string& title, const std::string& message, Answer onYes, Answer onNo) override;
	void showMaintenance() override;
	void showVersionCheck() override;
	void restart() override;
	void repair() override;
};
