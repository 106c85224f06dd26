/*
 * Walks from a node up through its parents and answers false at the first one that is hidden,
 * disabled or cuts the point off.
 */
#include "engine/ui/OpenAt.h"

#include "engine/ui/Scroller.h"
#include "engine/ui/Widget.h"

namespace engine {

bool isOpenAt(const Node* node, Point world)
{
	for (; node; node = node->getParent()) {
		const auto* widget = as<const Widget>(node);
		const auto* scroller = dynamic_cast<const Scroller*>(node);
		if (!node->isVisible() || (widget && !widget->isEnabled()))
			return false;
		if (widget && widget->isClipping() && !widget->isHit(world))
			return false;
		if (scroller && !scroller->getWindow().contains(node->toNode(world)))
			return false;
	}
	// Also the answer for a null node.
	return true;
}

} // namespace engine
