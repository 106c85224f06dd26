#include "device/Movie.h"

#include "device/Bridge.h"
#include "device/FilmReader.h"
#include "device/FilmSound.h"
#include "engine/scene/Stage.h"

namespace device {

std::unique_ptr<Movie>& Movie::running()
{
	static auto& movie = *new std::unique_ptr<Movie>;
	return movie;
}

void Movie::play(const std::string& path)
{
	running().reset(); // first, so that its sound has ended
	if (engine::Stage::isOpen())
		running().reset(new Movie(path));
	else
		client::ndkFinishMovie(0);
}

void Movie::skip()
{
	if (running())
		running()->skipped_ = true;
}

bool Movie::isPlaying()
{
	return running() != nullptr;
}

void Movie::stop()
{
	running().reset();
}

Movie::Movie(const std::string& path)
    : Overlay(movie), film_(FilmReader::open(path)), lastSeconds_(engine::Stage::get().getSeconds())
{
	if (film_ && film_->getSoundChannels())
		sound_ = std::make_unique<FilmSound>(film_->getSoundRate(), film_->getSoundChannels());
}

Movie::~Movie() = default;

/// A frame's step; false behind the last picture.
bool Movie::goOn()
{
	const double now = engine::Stage::get().getSeconds();
	position_ += now - lastSeconds_;
	lastSeconds_ = now;

	if (sound_ && sound_->isHeard()) {
		// Frames hand on a little more than the time that passes. The pictures wait for the sound, unless frames made
		// by hand have left it far behind.
		constexpr double heeded = 0.05, outrun = 0.5;
		const double ahead = position_ - sound_->getPosition();
		if (ahead > heeded && ahead < outrun)
			position_ -= 0.005;
	}
	const bool goesOn = film_->goTo(position_);
	if (sound_)
		sound_->add(film_->takeSound());
	return goesOn;
}

void Movie::draw(engine::Canvas& canvas)
{
	if (finished_) {
		running().reset(); // and with it this film: the game has heard of its end
		return;
	}
	// Told from here, the end reaches the game in a later frame than the call that caused it.
	finished_ = !film_ || skipped_ || !goOn();
	if (finished_)
		client::ndkFinishMovie(film_ ? 1 : 0);

	canvas.fillRect(canvas.getClip(), {0, 0, 0, 1});
	if (!film_)
		return;

	// Whole, in the middle, with no more pixels than the screen has there.
	const engine::Stage& stage = engine::Stage::get();
	const engine::Size room = stage.getDesignSize(), film = film_->getSize();
	const float fit = std::min(room.width / film.width, room.height / film.height);
	const engine::Size shown = film * fit;
	if (film_->hasNewPicture()) {
		const float pixels = std::min(fit * stage.getScreen().getScale(), 1.f);
		engine::Image image =
		    film_->getPicture(std::max(int(film.width * pixels), 1), std::max(int(film.height * pixels), 1));
		if (!picture_)
			picture_ = engine::Texture::create(std::move(image));
		else
			picture_->setImage(std::move(image));
	}
	if (picture_)
		canvas.drawFrame(engine::Frame::of(picture_),
		                 {(room.width - shown.width) / 2, (room.height - shown.height) / 2, shown.width, shown.height},
		                 {});
}

} // namespace device
