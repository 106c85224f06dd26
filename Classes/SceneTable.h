// Which scene stands behind a TargetScenes id. A new scene needs a row in SceneTable.cpp and nothing else.
#pragma once

#include "Classes/TargetScenes.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

namespace sceneTable {

bool has(TargetScenes target);

/// A new scene; null for an id without one, or when it can't be built.
Ref<Scene> build(TargetScenes target);

} // namespace sceneTable
