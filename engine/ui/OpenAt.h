// Whether a press at a place can be for a node.
#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// Do the node and all around it show at that point of the world: is nothing hidden, switched off or clipped away
/// there? The node's own rectangle doesn't matter unless it clips.
bool isOpenAt(const Node* node, Point world);

} // namespace engine
