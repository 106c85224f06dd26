// The screen as SDL gives it: a window, or an unseen one, and a renderer.
#pragma once

#include "engine/graphics/Atlas.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SoftwarePainter.h"

union SDL_Event;

namespace engine {

class Window final : public Screen {
public:
	~Window() override;
	bool open(const Options& options);

	Canvas& begin() override;
	void end() override;
	Image capture() override;
	Image drawAside(const std::function<void(Canvas&)>& draw) override;

	Size getDesignSize() const override { return designSize_; }
	Size getFrameSize() const override;
	float getScale() const override;
	Point getOffset() const override;

	void restore() override;

	SDL_Window* getWindow() override { return window_; }
	SDL_Renderer* getRenderer() override { return renderer_; }

private:
	bool openShown(const Options& options);
	bool openHidden(const Options& options);
	/// Whatever happens to the window may cost it its picture.
	static int hearEvent(void* window, SDL_Event* event);
	/// What was drawn, in a picture of the design area's size; `further` leads from the canvas's pixels to its own.
	Image play(const Canvas& canvas, const Transform& further, bool isOpaque);

	Size designSize_;
	bool isHidden_ = false, hasVideo_ = false;
	SDL_Window* window_ = nullptr;
	SDL_Renderer* renderer_ = nullptr;
	std::unique_ptr<Atlas> atlas_;
	std::unique_ptr<Canvas> canvas_;
	std::unique_ptr<SoftwarePainter> softwarePainter_; // null when something better draws
};

} // namespace engine
