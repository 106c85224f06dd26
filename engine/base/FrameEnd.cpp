#include "engine/base/FrameEnd.h"

#include <vector>

namespace engine::frameEnd {

namespace {
std::vector<Ref<Object>>& getKept()
{
	static auto* kept = new std::vector<Ref<Object>>; // never destroyed: objects may go after main has returned
	return *kept;
}
} // namespace

void keep(Ref<Object> object)
{
	if (object)
		getKept().push_back(std::move(object));
}

void letGo()
{
	std::vector<Ref<Object>>& kept = getKept();
	while (!kept.empty()) {
		std::vector<Ref<Object>> going;
		going.swap(kept);
		for (Ref<Object>& object : going)
			object = nullptr;
		if (kept.empty()) {
			going.clear();
			kept.swap(going); // the next frame needs no new memory
		}
	}
}

} // namespace engine::frameEnd
