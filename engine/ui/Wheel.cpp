#include "engine/ui/Wheel.h"

#include "engine/scene/Stage.h"
#include "engine/scene/TouchRounds.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Menu.h"
#include "engine/ui/OpenAt.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TableView.h"

namespace engine {
namespace {

bool isBelow(const Node* node, const Node* above)
{
	while (node && node != above)
		node = node->getParent();
	return node != nullptr;
}

bool turn(Node* node, float steps)
{
	if (auto* view = as<ScrollView>(node))
		return view->scrollByWheel(steps);
	if (auto* table = as<TableView>(node))
		return table->scrollByWheel(steps);
	return false;
}

/// A plain layer that swallows touches is there to keep them from whoever is asked after it.
bool isBlocker(const TouchRounds::Listener& listener, Point world)
{
	const Node* const node = listener.node;
	return listener.swallows && is<Layer>(node) && !is<LayoutGroup>(node) && !is<Menu>(node) &&
	       !dynamic_cast<const Scroller*>(node) && isOpenAt(node, world);
}

void turnWheel(Point world, float steps)
{
	const Ref<Scene> scene = Stage::get().getRunningScene();
	if (!scene)
		return;
	// The topmost list there. Whatever is drawn above it and takes touches, such as a popup, covers it.
	Ref<Node> list;
	for (const Ref<Node>& node : scene->getAllBelow()) {
		const auto* widget = as<Widget>(node);
		const auto* scroller = dynamic_cast<const Scroller*>(node.get());
		if (!scroller && !(widget && widget->isTouchable()))
			continue;
		if (list && isBelow(node, list) && !scroller)
			continue;
		const bool isHit = scroller ? scroller->getWindow().contains(node->toNode(world)) : widget->isHit(world);
		if (isHit && isOpenAt(node, world))
			list = scroller ? node : nullptr;
	}
	for (const TouchRounds::Listener& listener : TouchRounds::get().getListeners()) {
		auto* const own = dynamic_cast<WheelListener*>(listener.node.get());
		if (own && isOpenAt(listener.node, world) && own->turnWheel(world, steps))
			return;
		if (!list || !isBelow(list, listener.node)) {
			if (isBlocker(listener, world))
				return;
		} else if (listener.node == list || is<LayoutGroup>(listener.node)) {
			break; // a finger would have reached the list here
		}
	}
	// One that can't move leaves the turn to those around it.
	for (Ref<Node> node = list; node && !turn(node, steps);)
		node = node->getParent();
}

} // namespace

void listenToWheel()
{
	if (Stage::isOpen() && !Stage::get().onWheel)
		Stage::get().onWheel = turnWheel;
}

} // namespace engine
