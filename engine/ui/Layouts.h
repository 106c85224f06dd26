// Widget trees from layout files (docs/layouts.md). A file is parsed once and copied for each call.
#pragma once

#include "engine/ui/Widget.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::layouts {

/// A new root widget from the full path of a ".ExportJson" or ".json" file; its sheets' frames are known afterwards.
/// Null, with one log line, when the file is missing or broken; files::exists tells the two apart.
Ref<Widget> load(std::string_view path);

/// Forgets parsed files. What is on screen goes on undisturbed.
void purge();

// --- animations of layouts -------------------------------------------------------------------------------------------

/// Plays a set of key frames on the copy of the file that was loaded last, also on widgets that have left its tree.
/// `file` is its name with ending, without folder. The first pose shows at once. The end callback comes exactly once,
/// also when there is no such animation, and never inside this call; a looping one ends when its widgets have gone.
/// Playing one that runs begins it anew, with the new callback in place of the old.
void play(std::string_view file, std::string_view animation, Callback<> end = {});
/// Stays as it is; a pending end callback never comes. Playing and stopping at once shows the first frame.
void stop(std::string_view file, std::string_view animation);
void purgeAnimations();

// --- writing layouts -------------------------------------------------------------------------------------------------

/// Turns the short source form into a layout file's JSON. Errors name the line: "12: unknown kind 'buton'". Lines with
/// `use` are for the content build to fill in before.
std::optional<std::string> fromSource(std::string_view source, std::vector<std::string>& errors);

/// What a layout asks for, so that a build step can tell whether it is there.
struct Needs {
	std::vector<std::string> pictures, sheets, fonts;
};
std::optional<Needs> getNeeds(std::string_view json, std::vector<std::string>& errors);

} // namespace engine::layouts
