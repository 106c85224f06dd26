// The film that is played above the game: whole, with black bars, and with its sound. The game goes on beneath it and
// hears all touches, so it decides who may skip.
#pragma once

#include "device/Overlay.h"

#include <memory>
#include <string>

namespace engine {
class Texture;
}

namespace device {

class FilmReader;
class FilmSound;

class Movie final : public Overlay {
public:
	/// `client::ndkFinishMovie` hears exactly once, in a later frame, that the film has ended: 1, also when it was
	/// skipped, or 0 when it could not be played. A film that is still running makes way unheard.
	static void play(const std::string& path);
	static void skip();
	static bool isPlaying();

	/// Ends it unheard, for the program's end.
	static void stop();

	~Movie() override;

private:
	explicit Movie(const std::string& path);
	void draw(engine::Canvas& canvas) override;
	bool goOn();

	static std::unique_ptr<Movie>& running();

	std::unique_ptr<FilmReader> film_; // null when the file can't be played
	std::unique_ptr<FilmSound> sound_;
	engine::Ref<engine::Texture> picture_;
	double lastSeconds_, position_ = 0; // the stage's time, and the film's
	bool skipped_ = false, finished_ = false;
};

} // namespace device
