// In the endless guild war, whoever turns aside from his next battle ends his run of wins. This asks him first, and
// tells the server.
#pragma once

#include "engine/base/Callback.h"
#include "util/Game.h"

class StreakReset : public Object {
public:
	/// Is there a run to lose?
	static bool isResetMugenSokko();

	/// Calls back when the run has been ended; not after a no or an error.
	void ask(Callback<> then);

private:
	void onYes();
	void onReset();
	void onDone() { then_(); }

	Callback<> then_;
};
