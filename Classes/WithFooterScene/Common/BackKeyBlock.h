// Keeps the hub's back key off for as long as it is on stage. A popup that takes the whole screen adds one to itself.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class BackKeyBlock : public Node {
public:
	static Ref<BackKeyBlock> create() { return make<BackKeyBlock>(); }

	void onEnter() override;
	/// The key comes back only if it was on.
	void onExit() override;

private:
	bool wasEnabled_ = false;
};
