// The root of what is on stage. There is one running scene; any layer may be added to it.
#pragma once

#include "engine/scene/Node.h"

namespace engine {

class Scene : public Node {
public:
	static Ref<Scene> create();
	Scene();
};

} // namespace engine
