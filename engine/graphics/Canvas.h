// What nodes draw on. Pictures that follow each other from the same page with the same blending reach the machine in
// one call; what lies outside the screen or the clip is left out.
//
// Coordinates are points of the current transform, y up. The way to pixels, with the letterbox, is the screen's affair.
//
// A canvas only records. The screen plays the whole frame when it is done, and can play it again for a capture.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/graphics/ChangedCells.h"
#include "engine/graphics/Frame.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Atlas;

enum class Blend : std::uint8_t { normal, add };

class Canvas {
public:
	Canvas(const Canvas&) = delete;
	Canvas& operator=(const Canvas&) = delete;
	~Canvas();

	/// From the space that is drawn in to the world.
	void setTransform(const Transform& transform)
	{
		transform_ = transform;
		toPixels_ = view_ * transform;
	}
	const Transform& getTransform() const { return transform_; }

	/// Pixels of the window a point of the world.
	float getPixelsAPoint() const { return view_.a; }
	/// Moves the transform by less than a pixel, so that its (0, 0) lies on a whole one; only if it neither scales nor
	/// turns.
	void snapToPixels();
	/// Whether something inside the rectangle could be seen.
	bool isSeen(const Rect& rect) const { return isSeen(toShape(rect)); }

	struct Paint {
		Color color = {};
		std::uint8_t opacity = 255;
		Blend blend = Blend::normal;
		bool flipX = false, flipY = false;
	};

	/// The frame stretched into the rectangle.
	void drawFrame(const Frame& frame, const Rect& to, const Paint& paint)
	{
		if (frame.texture)
			drawPart(*frame.texture, frame.rect, to, paint);
	}
	/// The same for a rectangle of a texture, in pixels from its top left.
	void drawPart(const Texture& texture, const Rect& part, const Rect& to, const Paint& paint);
	/// Nine-slice: `inner` is the part of the frame that stretches, counted from its top left. The corners keep their
	/// size unless the rectangle is too small for them.
	void drawNineSlice(const Frame& frame, const Rect& inner, const Rect& to, const Paint& paint);

	/// A corner of a triangle; `u` and `v` count from 0 to 1 over the texture, v down.
	struct Corner {
		Point at;
		float u = 0, v = 0;
		ColorF color;
	};
	/// Each three corners are a triangle. A null texture fills with the colours.
	void drawTriangles(const Texture* texture, std::span<const Corner> corners, Blend blend = Blend::normal);

	void fillRect(const Rect& rect, const ColorF& color);
	/// Convex.
	void fillPolygon(std::span<const Point> points, const ColorF& color);

	/// Draws only inside the rectangle, an upright one in the world, and inside the clips around it.
	void pushClip(const Rect& world);
	void popClip();
	/// What can be seen now, in the world.
	const Rect& getClip() const { return clips_.back(); }

	/// How many calls the frame takes so far, for measuring.
	int getDrawCalls() const { return int(runs_.size()); }

private:
	friend class Window;
	friend class SoftwarePainter;

	struct Bytes {
		std::uint8_t r, g, b, a;
	};
	struct Vertex {
		float x, y;
		Bytes color;
		float u, v;
	};
	/// Of a clip, in pixels with y down.
	using Bounds = ChangedCells::Area;
	/// Quads that reach the machine in one call.
	struct Run {
		SDL_Texture* page;
		float white; // see Place
		Blend blend;
		bool isOpaque; // each quad hides what lies behind it
		Rect clip;     // in the world
		int first, count;
	};
	/// A parallelogram in pixels: its lower left corner and two sides.
	struct Shape {
		Point corner, right, up;
	};

	explicit Canvas(Atlas& atlas);
	/// `view` leads from the world to pixels, y down.
	void begin(const Transform& view, Size designSize);
	/// Plays everything that was drawn since `begin`, through a further transform from pixels to pixels.
	void play(SDL_Renderer* renderer, const Transform& further = {}) const;

	static Bounds toBounds(const Rect& world, const Transform& toPixels);
	Shape toShape(const Rect& rect) const;
	bool isSeen(const Shape& shape) const;
	/// Room for one more quad, corner by corner around it. An upright one begins at its upper left: the software
	/// painter copies such quads whole, and draws all others as triangles, pixel by pixel.
	Vertex* addQuad(const Place& place, Blend blend, bool isOpaque = false);
	void addPart(const Place& place, const Rect& part, const Shape& shape, Bytes color, const Paint& paint);
	/// The same for a plain fill; its texture corners are set.
	Vertex* addFill(Blend blend);

	Atlas& atlas_;
	Transform transform_, view_, toPixels_;
	std::vector<Rect> clips_;
	Bounds bounds_; // of the innermost clip
	std::unique_ptr<Vertex[]> vertices_;
	int quads_ = 0, room_ = 0;
	std::vector<Run> runs_;
};

} // namespace engine
