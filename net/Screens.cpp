/*
 * Hands out the object that shows overlays and dialogs to the player. Until a program sets its
 * own, calls land in a default object that shows nothing and logs a warning for each dialog or
 * scene change asked for.
 */
#include "net/Screens.h"

namespace {

/// Before the program has set its own.
class NoScreens : public Screens {
	void showBusy(const std::string&) override {}
	void hideBusy() override {}
	bool isLoadingDoorShown() const override { return false; }
	void showOk(const std::string& title, const std::string&, Answer) override { logMissing(title); }
	void showYesNo(const std::string& title, const std::string&, Answer, Answer) override { logMissing(title); }
	void showMaintenance() override { logMissing("maintenance"); }
	void showVersionCheck() override { logMissing("version check"); }
	void restart() override { logMissing("restart"); }
	void repair() override { logMissing("repair"); }

	static void logMissing(const std::string& what) { LOG_WARNING("No screen to show: %s", what.c_str()); }
};

NoScreens none;
Screens* current = &none;

} // namespace

Screens& Screens::get()
{
	return *current;
}

void Screens::showNoRoom(Answer onOk)
{
	showOk("容量が不足しています",
	       "ストレージ容量が不足している為、\nデータを更新できません。\n"
	       "ストレージ容量を十分に確保の上、\n再度アプリを起動してください。",
	       std::move(onOk));
}

void Screens::set(Screens* screens)
{
	// Null goes back to the default object, so `current` is never null and get() may dereference
	// it unchecked.
	current = screens ? screens : &none;
}
