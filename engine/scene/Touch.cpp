/*
 * Turns a touch's place into a node's space; null keeps the world's.
 */
#include "engine/scene/Touch.h"

#include "engine/scene/Node.h"

namespace engine {

Point Touch::getLocationIn(const Node* node) const
{
	return node ? node->toNode(now_) : now_;
}

} // namespace engine
