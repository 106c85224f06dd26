/*
 * Reads the film's script line by line. A tempo line sets the speed, a shot line begins a shot
 * where the one before ended, and another line adds a layer to the latest shot: its first word
 * names the picture, and readWord() stores the rest. Empty lines and lines that begin with a dash
 * are skipped, but still counted for the messages.
 */
#include "content/maker/film/Script.h"

#include "content/maker/Plan.h"

#include "engine/base/Strings.h"

#include <sstream>

namespace content {

namespace {

Way readWay(const std::string& text)
{
	// atof() stops at the arrow: "60>-60" runs from 60 to -60, and "1.2" stays at 1.2.
	const std::size_t arrow = text.find('>');
	const double from = std::atof(text.c_str());
	return {from, arrow == std::string::npos ? from : std::atof(text.c_str() + arrow + 1)};
}

/// None for a word that isn't known.
bool readWord(Layer& layer, const std::string& word, std::istream& rest)
{
	if (word == "dash") {
		layer.dashes = true;
		return true;
	}
	std::string value;
	// A word without its value is reported like an unknown one.
	if (!(rest >> value))
		return false;
	const std::pair<const char*, Way*> ways[] = {
	    {"x", &layer.x}, {"y", &layer.y}, {"zoom", &layer.zoom}, {"turn", &layer.turn}, {"alpha", &layer.alpha}};
	for (const auto& [name, way] : ways)
		if (word == name) {
			*way = readWay(value);
			return true;
		}
	if (word == "at")
		layer.start = std::atof(value.c_str());
	else if (word == "for")
		layer.length = std::atof(value.c_str());
	return word == "at" || word == "for";
}

} // namespace

Script readScript(std::string_view text, const std::string& path)
{
	Script script;
	double end = 0;
	int number = 0;
	for (const std::string& line : engine::split(text, "\n")) {
		++number;
		std::istringstream words(line);
		std::string word;
		if (!(words >> word) || word[0] == '-')
			continue;
		auto fail = [&](const std::string& message) {
			throw Failure(path + ":" + std::to_string(number) + ": " + message);
		};
		if (word == "tempo" || word == "shot") {
			double value = 0;
			if (!(words >> value) || value <= 0)
				fail("'" + word + "' wants a number");
			if (word == "tempo") {
				script.tempo = value;
			} else {
				// end is the sum of the beats so far, so shots of 4 and 6 start at 0 and 4.
				// Film::draw() relies on this rising order.
				script.shots.push_back({end, value, {}});
				end += value;
			}
			continue;
		}
		if (script.shots.empty())
			fail("a picture before the first shot");
		Layer layer{.picture = word, .x = {}, .y = {}, .turn = {}};
		while (words >> word)
			if (!readWord(layer, word, words))
				fail("what is '" + word + "'?");
		script.shots.back().layers.push_back(std::move(layer));
	}
	// Film takes the last shot without asking whether there is one.
	if (script.shots.empty())
		throw Failure(path + ":1: no shots");
	return script;
}

} // namespace content
