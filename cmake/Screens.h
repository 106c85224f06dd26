// Compiled once for the screens and their walks: what nearly every one of them stands on.
#pragma once

#include "cmake/Common.h"

#include "engine/base/Notices.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Stage.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widgets.h"
#include "util/Game.h"

#include <array>
#include <map>
#include <span>
