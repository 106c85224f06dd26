// Asks whether the box shall be filled anew, does it, and leads back to the choice of boxes.
#pragma once

#include "util/Game.h"

class BoxGachaResetDialog : public Object {
public:
	/// At the player's wish.
	void resetDialog() { ask("箱のリセットをおこないます", {}); }
	/// When he wants to draw from an empty box.
	void emptyDialog() { ask("箱ガチャの中に武将がいません", {"箱ガチャをリセットしてください。", ""}); }

private:
	void ask(std::string_view title, std::initializer_list<const char*> opening);
	void callReset();
	void resetDialogSuccess();
	void resetDialogSuccessOK();
};
