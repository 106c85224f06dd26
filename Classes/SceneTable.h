// Which scene stands behind a TargetScenes id. A new scene needs a name in TargetScenes.h and a row in
// SceneTable.cpp.
#pragma once

#include "Classes/TargetScenes.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

namespace sceneTable {

bool has(TargetScenes target);

/// A new scene; null for an id without one, or when it can't be built.
Ref<Scene> build(TargetScenes target);

} // namespace sceneTable
