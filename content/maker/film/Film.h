// The opening movie, made of the drawings, the script and the music in content/film.
#pragma once

#include "content/maker/Look.h"
#include "content/maker/Plan.h"
#include "content/maker/film/Script.h"

namespace content {

/// Adds the job that makes "server/opening.mp4".
void addFilm(Plan& plan, const Look& look);

/// Draws single pictures of it.
class Film {
public:
	/// Draws everything that the script names.
	Film(const fs::path& sources, const Look& look);

	double getLength() const;    ///< in seconds
	double getFadeStart() const; ///< when the last layer begins to cover the last shot
	void draw(Picture& picture, double seconds) const;

private:
	Script script_;
	std::map<std::string, Picture> pictures_;
};

} // namespace content
