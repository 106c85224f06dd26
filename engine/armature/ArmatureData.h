// The store of armature files. Living armatures keep their data, so a file may be dropped at any time.
#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct FigureData;
}

namespace engine::armatures {

/// Registers a file (full path) with its sheets. False, with one log line, when it is missing or broken. Twice is
/// harmless, an empty path too. Registrations are counted, since several screens share a file and overlap for a moment.
bool load(std::string_view path);

/// Reads it on another thread. One completion for each request, in a later frame, also for a file that is known,
/// loading or missing.
void loadInBackground(std::string_view path, Callback<> completion);

/// Takes back one registration.
void drop(std::string_view path);
/// Forgets what all files said. Their registrations stand: the next load of a file brings it back.
void dropAll();

// --- questions by armature name, without playing -------------------------------------------------------------------

bool has(std::string_view armature);
bool hasMovement(std::string_view armature, std::string_view movement);
/// In frames; 0 when missing.
int getMovementLength(std::string_view armature, std::string_view movement);

struct FrameEvent {
	std::string bone, text;
	int frame;
};
/// Bone by bone, each in order of frames.
std::vector<FrameEvent> getFrameEvents(std::string_view armature, std::string_view movement);

/// Where a bone stands in the first key of a movement; (0, 0) when missing.
Point getFirstKeyPosition(std::string_view armature, std::string_view movement, std::string_view bone);

/// All that the file says (ArmatureFile.h), for those who play it; null when missing.
std::shared_ptr<const FigureData> find(std::string_view armature);

} // namespace engine::armatures
