// In the endless guild war, whoever turns aside from his next battle ends his run of wins. This asks him first, and
// tells the server.
#pragma once

#include "Classes/layer/DialogLayer.h"
#include "util/Game.h"

class StreakReset : public Object {
public:
	/// Is there a run to lose?
	static bool isResetMugenSokko();

	enum class Dialogs { usual, large };
	/// Calls back when the run has been ended. After a refusal the player is told why.
	void ask(Callback<> then, Dialogs size = Dialogs::usual);

private:
	Ref<DialogLayer> createDialog(int message, DialogLayer::Answer onYes) const;
	void onYes();
	void onError();
	void onReset();
	void onDone() { then_(); }

	Callback<> then_;
	Dialogs size_ = Dialogs::usual;
};
