// JSON trees: every node can be reached, and a container alone has children.
#include "engine/base/Log.h"
#include "engine/storage/JsonTree.h"

#include <cstdlib>

using namespace engine;

static void walk(const JsonTree& container)
{
	using Kind = JsonTree::Kind;
	if (container.firstChild && container.kind != Kind::array && container.kind != Kind::object)
		std::abort();
	for (const JsonTree* child = container.firstChild.get(); child; child = child->nextSibling.get())
		walk(*child);
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	log::level = LogLevel::off;
	if (const auto tree = JsonTree::parse({reinterpret_cast<const char*>(data), size}))
		walk(*tree);
	return 0;
}
