#include "engine/scene/Touch.h"

#include "engine/scene/Node.h"

namespace engine {

Point Touch::getLocationIn(const Node* node) const
{
	return node ? node->toNode(now_) : now_;
}

Point Touch::getPreviousIn(const Node* node) const
{
	return node ? node->toNode(last_) : last_;
}

Point Touch::getStartIn(const Node* node) const
{
	return node ? node->toNode(start_) : start_;
}

} // namespace engine
