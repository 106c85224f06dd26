// Reads the scores of content/sounds: music, effects, jingles and voices as text that a person can edit. How they are
// written stands in content/sounds/README.md.
#pragma once

#include "content/maker/sounds/Instrument.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace content {

struct Piece {
	struct Event {
		const Instrument* instrument;
		double start; ///< seconds
		double level, pan;
		Note note;
	};

	int number = 0;
	std::string name;
	std::string text; ///< all that decides how it sounds
	bool loops = false;
	double volume = 1; ///< beside others of its kind
	double length = 0; ///< seconds until it is over or begins again
	std::vector<Event> events;
};

/// Phrases that all scores may use, by name.
using Phrases = std::map<std::string, std::string, std::less<>>;
Phrases readPhrases(std::string_view text, const std::string& path);

/// All pieces of a file, by number. Throws a Failure that names file and line.
std::vector<Piece> readScores(std::string_view text, const std::string& path, const Phrases& phrases);

} // namespace content
