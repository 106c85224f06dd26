// Plays a canvas on SDL's software renderer, which pays for each pixel: only where the window doesn't show it yet,
// without what lies wholly behind an opaque picture, and scaling each picture once.
#pragma once

#include "engine/graphics/Canvas.h"
#include "engine/graphics/ChangedCells.h"

#include <span>
#include <vector>

namespace engine {

class SoftwarePainter {
public:
	SoftwarePainter(SDL_Renderer* renderer, Atlas& atlas) : renderer_(renderer), atlas_(atlas) {}

	/// All of it, through a further transform from pixels to pixels.
	void play(const Canvas& canvas, const Transform& further);
	/// Brings the window's picture up to date. False when it was.
	bool update(const Canvas& canvas);
	/// The window may have lost its picture.
	void forget() { cells_.forget(); }

private:
	using Area = ChangedCells::Area;
	using Vertex = Canvas::Vertex;

	void prepare(const Canvas& canvas, const Transform& further);
	void findSeen(const Canvas& canvas, const Transform& toPixels);
	void draw(const Canvas& canvas, const Area& area);
	/// Filled rectangles, and pictures that stand upright. False for all else, which goes as triangles.
	bool drawWhole(const Canvas::Run& run, const Vertex* quad, const Area& clip);
	void drawTriangles(const Canvas::Run& run, const Vertex* quad, const Area& clip);

	SDL_Renderer* renderer_;
	Atlas& atlas_;
	ChangedCells cells_;
	unsigned uploads_ = 0; // as the window shows them
	// Of the canvas that is being played; they keep their room.
	std::vector<Vertex> vertices_;
	std::vector<Area> clips_; // of each run
	std::vector<Area> seen_;  // what each quad can change
	std::vector<Area> fronts_;
};

} // namespace engine
