// The script of the movie, content/film/film.txt: shots of so many beats, and in each the pictures that move over it.
//
//     shot 4
//         mountain   y 60>-60  zoom 1.0>1.1
//         warlord:101  x 500>-40  zoom 1.2  at 1  dash
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace content {

/// A value on its way from the layer's beginning to its end.
struct Way {
	double from = 0, to = 0;
	double at(double part) const { return from + (to - from) * part; }
};

struct Layer {
	std::string picture;
	Way x, y; ///< of its middle, from the middle of the screen
	Way zoom{1, 1}, turn, alpha{1, 1};
	double start = 0, length = 0; ///< beats; a length of 0 lasts as long as the shot
	bool dashes = false;          ///< most of the way at once, the rest slowly
};

struct Shot {
	double start = 0, length = 0; ///< beats
	std::vector<Layer> layers;    ///< the first lies behind the others
};

struct Script {
	double tempo = 100; ///< beats a minute, as in the music
	std::vector<Shot> shots;
};

/// Throws a Failure that names file and line.
Script readScript(std::string_view text, const std::string& path);

} // namespace content
