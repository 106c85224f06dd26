// The name over the head of a strong enemy. Where the counters and buttons of the HUD stand, it keeps between them.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class NamePlate final : public Node {
public:
	/// At this height over the enemy's feet.
	static Ref<NamePlate> create(const std::string& name, float y) { return make<NamePlate>(name, y); }
	bool init(const std::string& name, float y);

private:
	void keepClear(float);

	Size size_;
};
