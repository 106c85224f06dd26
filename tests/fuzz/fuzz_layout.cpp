// A layout file from anywhere: what is accepted can be copied, drawn, touched and played.
#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Layouts.h"

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	static const std::string name = "velmora-fuzz-" + std::to_string(::getpid()) + ".ExportJson";
	static const std::string path = std::filesystem::temp_directory_path() / name;
	// One stage serves all inputs. It is held through a pointer that isn't deleted, so no
	// destructor runs at exit.
	static const auto* stage = new std::unique_ptr<Stage>(Stage::open(Stage::hidden()));

	const LogCatcher log;
	const std::string_view json(reinterpret_cast<const char*>(data), size);
	files::write(path, json);
	// The path is the same for every input, so a layout kept from the one before must not answer
	// for this one.
	layouts::purge();
	const Ref<Widget> root = layouts::load(path);
	files::remove(path);
	if (!root) {
		if (log.getLines().size() != 1)
			std::abort(); // one clear line, no more and no less
		return 0;
	}

	std::vector<std::string> errors;
	layouts::getNeeds(json, errors);
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(root);
	// The clone stands beside its origin, so both go through the frames and touches below.
	group->addWidget(root->clone());
	const Ref<Scene> scene = Scene::create();
	scene->addChild(group);
	(*stage)->replaceScene(scene);
	for (const char* animation : {"a", "b"})
		layouts::play(name, animation);
	(*stage)->runFrame();
	// Each press is released 20 and 30 further on, after a frame with an enormous time step: (10,
	// 10) ends at (30, 40).
	for (const Point at : {Point{320, 480}, {10, 10}}) {
		(*stage)->press(0, at);
		(*stage)->runFrame(1e6f);
		(*stage)->release(0, {at.x + 20, at.y + 30});
	}
	layouts::purgeAnimations();
	(*stage)->replaceScene(Scene::create());
	(*stage)->runFrame();
	return 0;
}
