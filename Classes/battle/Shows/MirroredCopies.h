// Continues a picture beyond its edges with mirrored copies of itself, so that no seam shows. For what shakes or turns
// on the screen.
#pragma once

#include "engine/scene/Sprite.h"

#include <initializer_list>

/// How many pictures a copy hangs to the right of it, and above it.
struct CopyPlace {
	int right, up;
};

/// The copies are children of the picture, and take its colour and opacity. An empty sprite gets none.
void addMirroredCopies(engine::Sprite& picture, std::initializer_list<CopyPlace> places);
