/*
 * Keeps one process-wide list of the living overlays and links it to the stage through two
 * function objects, one for drawing and one for events. An overlay enters the list when it is made
 * and leaves it when it ends, so the list holds pointers but owns nothing. Drawing walks the list
 * from its front and events walk it from its back, so what is drawn last is asked first.
 */
#include "device/Overlay.h"

#include "engine/scene/Stage.h"

namespace device {

/// All of them, in order of drawing, and their way to the stage.
struct Overlays {
	std::vector<Overlay*> all;

	static Overlays& get()
	{
		static Overlays overlays;
		return overlays;
	}

	/// Calls `use` with each that is still there when its turn comes; stops when it answers true.
	template <class Walk, class Use>
	bool forEach(Walk begin, Walk end, Use use)
	{
		// Walks a copy, since `use` may make or end overlays and so change `all`. Each pointer is
		// looked up in `all` before it is followed.
		const std::vector<Overlay*> walked(begin, end);
		return std::any_of(walked.begin(), walked.end(), [&](Overlay* overlay) {
			return std::find(all.begin(), all.end(), overlay) != all.end() && use(*overlay);
		});
	}

	struct Draw {
		void operator()(engine::Canvas& canvas) const
		{
			Overlays& overlays = get();
			overlays.forEach(overlays.all.begin(), overlays.all.end(), [&](Overlay& overlay) {
				canvas.setTransform({});
				overlay.draw(canvas);
				return false;
			});
		}
	};

	struct Take {
		bool operator()(const void* event) const
		{
			Overlays& overlays = get();
			return overlays.forEach(overlays.all.rbegin(), overlays.all.rend(), [&](Overlay& overlay) {
				return overlay.take(*static_cast<const SDL_Event*>(event));
			});
		}
	};

	/// Each new stage is told anew.
	static void joinStage()
	{
		if (!engine::Stage::isOpen())
			return;
		engine::Stage& stage = engine::Stage::get();
		// The type of the hook tells whether this stage has been joined already; a further overlay
		// then leaves it as it is.
		if (!stage.onOverlay.target<Draw>()) {
			stage.onOverlay = Draw();
			stage.onEvent = Take();
		}
	}
};

Overlay::Overlay(Level level) : level_(level)
{
	std::vector<Overlay*>& all = Overlays::get().all;
	// upper_bound puts a newcomer behind those of its own level: with page, page, busySign in the
	// list, a new page becomes the third.
	all.insert(std::upper_bound(all.begin(), all.end(), this,
	                            [](const Overlay* a, const Overlay* b) { return a->level_ < b->level_; }),
	           this);
	Overlays::joinStage();
}

Overlay::~Overlay()
{
	std::erase(Overlays::get().all, this);
}

std::optional<Overlay::Pointer> Overlay::toPointer(const SDL_Event& event)
{
	if (!engine::Stage::isOpen())
		return std::nullopt;
	const auto ofMouse = [](Pointer::Phase phase, int x, int y) {
		return Pointer{phase, engine::Stage::get().getScreen().toWorld({float(x), float(y)})};
	};
	switch (event.type) {
	case SDL_MOUSEBUTTONDOWN:
	case SDL_MOUSEBUTTONUP:
		if (event.button.button != SDL_BUTTON_LEFT)
			return std::nullopt;
		return ofMouse(event.type == SDL_MOUSEBUTTONDOWN ? Pointer::down : Pointer::up, event.button.x, event.button.y);
	case SDL_MOUSEMOTION:
		return ofMouse(Pointer::moved, event.motion.x, event.motion.y);
	default:
		return std::nullopt;
	}
}

} // namespace device
