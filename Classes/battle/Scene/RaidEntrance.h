// A raid boss's way onto the field and, when it has fallen, off it again.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"
#include "engine/scene/Node.h"

class RaidEntrance final : public BattlePart {
public:
	using BattlePart::BattlePart;

	/// It walks in, speaks, and gets its HP bar; then `onEnd`.
	void enter(Callback<> onEnd);
	void leave(Callback<> onEnd);

private:
	void updateFrameMoveForRaid();
	void viewRaidSerifFinishStart();
	void viewRaidHPBar();
	void viewRaidSerifEnd();
	void updateRaidReturnForWin();

	Weak<Node> shade_;
	Callback<> onEnd_;
};
