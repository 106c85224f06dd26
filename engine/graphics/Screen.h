// The machine's side of the picture: a window, or none, and what draws in it. There is one screen at a time.
#pragma once

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"

#include <functional>
#include <memory>
#include <string>

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class Screen {
public:
	struct Options {
		std::string title = "Velmora";
		Size designSize = {640, 960};
		/// In pixels; the design area is shown whole in it, with black bars.
		int width = 640, height = 960;
		/// Draws in a window that nobody sees, with what the machine has.
		bool hidden = false;
		/// SDL's software renderer, also where there is a graphics card.
		bool software = false;
	};

	/// Null, with a log line, when the machine has no display; `hidden` screens always open.
	static std::unique_ptr<Screen> open(const Options& options);
	virtual ~Screen();

	/// The open screen, or null.
	static Screen* get();

	/// Clears the picture and gives what to draw on. The transform is the world's.
	virtual Canvas& begin() = 0;
	/// Shows the picture.
	virtual void end() = 0;

	/// What the last frame showed of the design area, in points (640 × 960).
	virtual Image capture() = 0;
	/// Draws into a picture of the design area's size in place of the window: begins it, calls, and gives the result.
	virtual Image drawAside(const std::function<void(Canvas&)>& draw) = 0;

	virtual Size getDesignSize() const = 0;
	/// The window's inside, in pixels.
	virtual Size getFrameSize() const = 0;
	/// Pixels a point, and where the design area's lower left corner lies, in pixels.
	virtual float getScale() const = 0;
	virtual Point getOffset() const = 0;
	/// A place in the window (pixels, y down) in the world, and back.
	Point toWorld(Point pixel) const;
	Point toPixel(Point world) const;

	/// After a lost context: brings textures and texts back.
	virtual void restore() = 0;

	virtual SDL_Window* getWindow() = 0;
	virtual SDL_Renderer* getRenderer() = 0;
};

} // namespace engine
