// What the request road and the downloads show the player. They stand below the screens and know none of them, so the
// program gives them one object that does it:
//
//     class GameScreens : public Screens { … };
//     Screens::set(&screens);        // at launch
//
// Until then nothing is shown and no dialog is ever answered. Main thread only.
#pragma once

#include "util/Game.h"

#include <functional>

class Screens {
public:
	static Screens& get();
	/// The object lives on until another takes its place; null takes it away.
	static void set(Screens* screens);

	virtual ~Screens() = default;

	/// Puts a busy overlay over the running scene; `text` is for the styles that show one. Each call adds one.
	virtual void showBusy(const std::string& text) = 0;
	/// Removes the one that was added first; harmless when there is none.
	virtual void hideBusy() = 0;
	/// Is a loading door on the screen? It takes the place of busy overlays.
	virtual bool isLoadingDoorShown() const = 0;

	/// What a button does. Called once at most, when it is pressed; dropped with the question. A Callback<> is one too.
	using Answer = std::function<void()>;

	/// Message dialogs in their middle size. Whatever scene comes, they stay until they are answered, or to a restart.
	virtual void showOk(const std::string& title, const std::string& message, Answer onOk) = 0;
	virtual void showYesNo(const std::string& title, const std::string& message, Answer onYes, Answer onNo) = 0;

	/// A message dialog for what couldn't be written.
	void showNoRoom(Answer onOk);

	/// The popup for "the server rests", which reads the data pool.
	virtual void showMaintenance() = 0;
	/// The popup for "this version is too old".
	virtual void showVersionCheck() = 0;

	/// Replaces the running scene by the first step of the boot scene, at once.
	virtual void restart() = 0;
	/// The same, and all downloads are fetched again.
	virtual void repair() = 0;
};
