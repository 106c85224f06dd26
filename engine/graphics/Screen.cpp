/*
 * Opens the single screen, keeps an unowned pointer to it until its destructor clears that, and
 * converts between window pixels, y down, and world points, y up.
 */
#include "engine/graphics/Screen.h"

#include "engine/base/Log.h"
#include "engine/graphics/Window.h"

namespace engine {

namespace {
Screen* current = nullptr;
}

std::unique_ptr<Screen> Screen::open(const Options& options)
{
	if (current) {
		LOG_ERROR("there is an open screen already");
		return nullptr;
	}
	auto window = std::make_unique<Window>();
	if (!window->open(options))
		return nullptr;
	current = window.get();
	return window;
}

Screen::~Screen()
{
	// A window that failed to open is destroyed here too, without having become current.
	if (current == this)
		current = nullptr;
}

Screen* Screen::get()
{
	return current;
}

Point Screen::toWorld(Point pixel) const
{
	const Point offset = getOffset();
	const float scale = getScale();
	// With height 960, no offset and scale 1, pixel y 0 becomes world y 960.
	return {(pixel.x - offset.x) / scale, (getFrameSize().height - pixel.y - offset.y) / scale};
}

Point Screen::toPixel(Point world) const
{
	const Point offset = getOffset();
	const float scale = getScale();
	return {offset.x + world.x * scale, getFrameSize().height - offset.y - world.y * scale};
}

} // namespace engine
