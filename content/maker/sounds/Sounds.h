// Music, effects, jingles and voices: a sound bank for each piece of the scores in content/sounds, and the four lists
// that say which number it has.
#pragma once

#include "content/maker/Plan.h"
#include "content/maker/sounds/Wave.h"

namespace content {

void addSounds(Plan& plan);

/// A piece of one of the scores ("music", "effects", "jingles", "voices", or "film", the movie's music) as it is heard.
Wave renderPiece(const fs::path& sources, const std::string& score, int number);

} // namespace content
