#include "engine/graphics/Window.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

#include <SDL.h>

#include <cstdlib>
#include <numeric>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {

namespace {

/// While one lives, the leak checker overlooks what is allocated: drivers and the desktop's libraries keep some for
/// ever.
#ifdef __SANITIZE_ADDRESS__
using ForeignMemory = __lsan::ScopedDisabler;
#else
struct ForeignMemory {
	ForeignMemory() {}
};
#endif

bool openVideo()
{
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
		return false;
	// Without a display SDL may settle for a driver that shows nothing. That is right only where it was asked for.
	const std::string_view driver = SDL_GetCurrentVideoDriver();
	const char* asked = std::getenv("SDL_VIDEODRIVER");
	if ((driver != "offscreen" && driver != "dummy" && driver != "evdev") || (asked && *asked))
		return true;
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
	SDL_SetError("none found");
	return false;
}

bool openHiddenVideo()
{
	if (SDL_WasInit(SDL_INIT_VIDEO))
		return true;
	for (const char* driver : {"offscreen", "dummy"}) {
		SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, driver, SDL_HINT_OVERRIDE);
		const bool isOpen = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
		SDL_ResetHint(SDL_HINT_VIDEODRIVER);
		if (isOpen)
			return true;
	}
	return false;
}

/// The program's icon comes with it.
void showIcon(SDL_Window* window)
{
	std::optional<Image> icon = Image::load(files::getFullPath("icon.png"));
	if (!icon)
		return;
	SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
	    icon->getRow(0), icon->getWidth(), icon->getHeight(), 32, icon->getWidth() * 4, SDL_PIXELFORMAT_RGBA32);
	SDL_SetWindowIcon(window, surface);
	SDL_FreeSurface(surface);
}

/// Is the graphics driver that has just been set up only imitated by the processor? SDL's own renderer takes a fraction
/// of its time.
bool isImitated()
{
	using GetString = const char* (*)(unsigned);
	constexpr unsigned rendererName = 0x1F01; // GL_RENDERER
	const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
	const char* const name = SDL_GL_GetCurrentContext() && getString ? getString(rendererName) : nullptr;
	if (!name)
		return false;
	const std::string_view driver(name);
	for (const char* imitated : {"llvmpipe", "softpipe", "swrast", "Software Rasterizer"})
		if (driver.find(imitated) != driver.npos)
			return true;
	return false;
}

SDL_Renderer* createRenderer(SDL_Window* window, bool software, Uint32 flags)
{
	SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
	if (!software)
		if (SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | flags)) {
			// Hidden windows keep it, so that tests see both ways of drawing.
			if (SDL_GetWindowFlags(window) & SDL_WINDOW_HIDDEN || !isImitated())
				return renderer;
			SDL_DestroyRenderer(renderer);
		}
	// The picture goes straight to the window. Under Wayland only a graphics driver can bring it there.
	if (SDL_GetCurrentVideoDriver() != std::string_view("wayland"))
		SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
	return SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
}

} // namespace

Window::~Window()
{
	SDL_DelEventWatch(hearEvent, this);
	softwarePainter_.reset();
	canvas_.reset();
	atlas_.reset();
	if (isHidden_)
		return;
	if (renderer_)
		SDL_DestroyRenderer(renderer_);
	if (window_)
		SDL_DestroyWindow(window_);
	if (hasVideo_)
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::openShown(const Options& options)
{
	hasVideo_ = openVideo();
	if (!hasVideo_)
		return false;
	int width = options.width, height = options.height;
	if (SDL_Rect usable; SDL_GetDisplayUsableBounds(0, &usable) == 0 && usable.w > 0 && usable.h > 0) {
		// A window that is taller than the display keeps its shape and becomes smaller.
		constexpr float share = 0.92f; // the rest is for the window's title
		const float fit = std::min({1.f, float(usable.w) / float(width), float(usable.h) * share / float(height)});
		if (fit < 1) {
			width = int(float(width) * fit);
			height = int(float(height) * fit);
			// In steps of the picture's shape: a pixel too many shows as a black line beside it.
			const int across = int(options.designSize.width), up = int(options.designSize.height);
			width -= width % (across / std::gcd(across, up));
			height -= height % (up / std::gcd(across, up));
		}
	}
	window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
	                           SDL_WINDOW_RESIZABLE);
	if (!window_)
		return false;
	showIcon(window_);
	renderer_ = createRenderer(window_, options.software, SDL_RENDERER_PRESENTVSYNC);
	return renderer_ != nullptr;
}

bool Window::openHidden(const Options& options)
{
	// Opening one may take half a second, and tests open hundreds: each kind stays for the next screen.
	struct Kept {
		bool software;
		int width, height;
		SDL_Window* window;
		SDL_Renderer* renderer;
	};
	static std::vector<Kept> all;
	isHidden_ = true;
	for (const Kept& kept : all)
		if (kept.software == options.software && kept.width == options.width && kept.height == options.height) {
			SDL_SetWindowSize(kept.window, kept.width, kept.height); // a test may have changed it
			window_ = kept.window;
			renderer_ = kept.renderer;
			return true;
		}
	if (!openHiddenVideo())
		return false;
	window_ = SDL_CreateWindow(options.title.c_str(), 0, 0, options.width, options.height, SDL_WINDOW_HIDDEN);
	if (window_)
		renderer_ = createRenderer(window_, options.software, 0);
	if (!renderer_)
		return false;
	all.push_back({options.software, options.width, options.height, window_, renderer_});
	return true;
}

bool Window::open(const Options& options)
{
	const ForeignMemory overlooked;
	designSize_ = options.designSize;
	if (options.hidden ? !openHidden(options) : !openShown(options)) {
		LOG_ERROR("no display: %s", SDL_GetError());
		return false;
	}
	atlas_ = std::make_unique<Atlas>(renderer_);
	canvas_.reset(new Canvas(*atlas_));
	if (atlas_->isSoftware())
		softwarePainter_ = std::make_unique<SoftwarePainter>(renderer_, *atlas_);
	SDL_AddEventWatch(hearEvent, this);
	return true;
}

int Window::hearEvent(void* window, SDL_Event* event)
{
	SoftwarePainter* const painter = static_cast<Window*>(window)->softwarePainter_.get();
	if (painter && event->type == SDL_WINDOWEVENT)
		painter->forget();
	return 0;
}

// --- where the design area lies --------------------------------------------------------------------------------------

Size Window::getFrameSize() const
{
	int width = 0, height = 0;
	SDL_GetRendererOutputSize(renderer_, &width, &height);
	return {float(std::max(width, 1)), float(std::max(height, 1))}; // a minimised window may have none
}

float Window::getScale() const
{
	const Size frame = getFrameSize();
	return std::min(frame.width / designSize_.width, frame.height / designSize_.height);
}

Point Window::getOffset() const
{
	const Size frame = getFrameSize();
	const float scale = getScale();
	return {std::floor((frame.width - designSize_.width * scale) / 2),
	        std::floor((frame.height - designSize_.height * scale) / 2)};
}

// --- frames ----------------------------------------------------------------------------------------------------------

Canvas& Window::begin()
{
	atlas_->tidy();
	const float scale = getScale();
	const Point origin = toPixel({0, 0});
	canvas_->begin({scale, 0, 0, -scale, origin.x, origin.y}, designSize_);
	return *canvas_;
}

void Window::end()
{
	const ForeignMemory overlooked;
	if (softwarePainter_) {
		if (softwarePainter_->update(*canvas_))
			SDL_RenderPresent(renderer_);
		return;
	}
	SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
	SDL_RenderClear(renderer_);
	canvas_->play(renderer_);
	SDL_RenderPresent(renderer_);
}

Image Window::capture()
{
	// From the window's pixels to points, both with y down.
	const float scale = 1 / getScale();
	const Point corner = toPixel({0, designSize_.height});
	return play(*canvas_, {scale, 0, 0, scale, -corner.x * scale, -corner.y * scale}, true);
}

Image Window::drawAside(const std::function<void(Canvas&)>& draw)
{
	Canvas canvas(*atlas_);
	canvas.begin({1, 0, 0, -1, 0, designSize_.height}, designSize_);
	draw(canvas);
	return play(canvas, {}, false);
}

Image Window::play(const Canvas& canvas, const Transform& further, bool isOpaque)
{
	const ForeignMemory overlooked;
	Image image(int(designSize_.width), int(designSize_.height));
	SDL_Texture* target = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
	                                        image.getWidth(), image.getHeight());
	if (!target || SDL_SetRenderTarget(renderer_, target) != 0) {
		LOG_ERROR("no picture can be taken: %s", SDL_GetError());
		if (target)
			SDL_DestroyTexture(target);
		return {};
	}
	SDL_SetRenderDrawColor(renderer_, 0, 0, 0, isOpaque ? 255 : 0);
	SDL_RenderClear(renderer_);
	if (softwarePainter_)
		softwarePainter_->play(canvas, further);
	else
		canvas.play(renderer_, further);
	const int read = SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_RGBA32, image.getRow(0),
	                                      image.getWidth() * int(sizeof(Image::Pixel)));
	SDL_SetRenderTarget(renderer_, nullptr);
	SDL_DestroyTexture(target);
	if (read != 0) {
		LOG_ERROR("no picture can be taken: %s", SDL_GetError());
		return {};
	}
	if (isOpaque)
		return image;

	// What is drawn over nothing comes out multiplied by its alpha; light that was added has no alpha of its own.
	Image::Pixel* pixel = image.getRow(0);
	for (Image::Pixel* end = pixel + image.getWidth() * image.getHeight(); pixel != end; ++pixel) {
		const int alpha = std::max({pixel->a, pixel->r, pixel->g, pixel->b});
		if (alpha == 0 || alpha == 255) {
			pixel->a = std::uint8_t(alpha);
			continue;
		}
		const auto divide = [alpha](std::uint8_t channel) { return std::uint8_t((channel * 255 + alpha / 2) / alpha); };
		*pixel = {divide(pixel->r), divide(pixel->g), divide(pixel->b), std::uint8_t(alpha)};
	}
	return image;
}

void Window::restore()
{
	atlas_->reset();
	canvas_->begin({}, designSize_);
}

} // namespace engine
