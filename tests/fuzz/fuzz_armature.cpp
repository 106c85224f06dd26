// An armature file from anywhere: what is accepted can be played.
#include "engine/armature/Armature.h"
#include "engine/armature/ArmatureFile.h"
#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <filesystem>

#include <unistd.h>

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	static const std::string path =
	    std::filesystem::temp_directory_path() / ("velmora-fuzz-" + std::to_string(::getpid()) + ".ExportJson");
	const LogCatcher log;
	const std::string json(reinterpret_cast<const char*>(data), size);
	std::string problem;
	// A refused file must come with a reason: an empty problem aborts the run.
	const auto file = ArmatureFile::parse(json, "/nowhere", problem);
	if (!file)
		return problem.empty() ? std::abort(), 0 : 0;

	// Written out because load() takes a path. The figures can then be created by name.
	files::write(path, json);
	armatures::load(path);
	for (const auto& figure : file->figures) {
		const Ref<Armature> armature = Armature::create(figure->name);
		// At most 20 movements of each figure, so that one input can't take too long.
		for (int i = 0; i < std::min(armature->getMovementCount(), 20); ++i) {
			armature->play(i);
			for (int frame : {0, 1, 7, 1000000})
				armature->goToFrameAndHold(frame), armature->getBounds();
			armature->goToFrameAndPlay(0);
			for (float seconds : {0.0334f, 1.f, 1e9f})
				armature->advance(seconds);
		}
	}
	// The process goes on to the next input, so this one's figures are dropped first.
	armatures::drop(path);
	files::remove(path);
	// No frame loop runs here, so this is called by hand after each input.
	frameEnd::letGo();
	return 0;
}
