#include "engine/ui/Wheel.h"

#include "engine/scene/Stage.h"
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
