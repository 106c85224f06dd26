// What every header of the game starts from: the engine's objects, values and small helpers, named without "engine::".
// Screens add the parts of engine/scene, engine/ui and engine/armature that they use.
#pragma once

#include "engine/base/Array.h"
#include "engine/base/Callback.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Geometry.h"
#include "engine/base/Log.h"
#include "engine/base/Object.h"
#include "engine/base/Strings.h"
#include "engine/base/Values.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

using namespace engine;
