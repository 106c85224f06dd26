// What the device shows above the game: the web page, a film, the busy sign, a short message.
//
// An overlay is there from its making to its end, also across scenes. Those of a higher level are drawn later and hear
// the window's events first.
#pragma once

#include "engine/graphics/Canvas.h"

#include <SDL_events.h>

#include <optional>

namespace device {

class Overlay {
public:
	Overlay(const Overlay&) = delete;
	Overlay& operator=(const Overlay&) = delete;

protected:
	enum Level { page, movie, busySign, shortMessage };
	explicit Overlay(Level level);
	virtual ~Overlay();

	/// Once a frame, while the loop runs. The canvas stands in the world.
	virtual void draw(engine::Canvas& canvas) = 0;

	/// True takes the event from the game.
	virtual bool take(const SDL_Event&) { return false; }

	/// The left mouse button, which a finger on the screen moves too, and where it is in the world.
	struct Pointer {
		enum Phase { down, moved, up } phase;
		engine::Point at;
	};
	/// None for any other event.
	static std::optional<Pointer> toPointer(const SDL_Event& event);

private:
	friend struct Overlays;
	const Level level_;
};

} // namespace device
