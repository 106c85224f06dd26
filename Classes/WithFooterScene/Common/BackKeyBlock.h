// Keeps the hub's back key off for as long as it is on stage. Popups, and pages without a use for the key, add one to
// themselves:
//
//     addChild(BackKeyBlock::create());
//
// They may lie over each other and leave in any order: the key comes back with the last.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class BackKeyBlock : public Node {
public:
	static Ref<BackKeyBlock> create() { return make<BackKeyBlock>(); }

	void onEnter() override;
	void onExit() override;

private:
	static int onStage_;
};
