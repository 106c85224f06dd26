// Armatures of the download folder, and the names, numbers and faces that shows put on their bones. A bone that is
// missing is passed over.
#pragma once

#include "engine/armature/Armature.h"
#include "util/Game.h"

namespace shows {

/// The two folders in which armatures lie, each in a folder of its own name.
enum Folder { anime, systemScenes };

/// Never null. Its frame events play their sounds, and its file stays loaded for as long as it lives.
Ref<Armature> create(Folder folder, std::string_view name);
/// Of the folder `anime`; never null. Its frame events are the caller's, and its file stays loaded for the next one.
Ref<Armature> createPlain(const std::string& name);

inline constexpr Point centred{0.5f, 0.5f}, fromLeft{0, 0.5f}, fromRight{1, 0.5f};

/// What is put on a bone fades with it.
void setNode(const Armature* armature, std::string_view bone, Ref<Node> node);
/// In white.
void setText(const Armature* armature, std::string_view bone, std::string_view text, float size,
             Point anchor = centred);
/// Null when the picture is missing.
Sprite* setPicture(const Armature* armature, std::string_view bone, const std::string& file);

} // namespace shows
