// What nodes draw on. Pictures that follow each other from the same texture with the same blending reach the machine in
// one call; what lies outside the screen or the clip is left out.
//
// Coordinates are points of the current transform, y up. The way to pixels, with the letterbox, is the screen's affair.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/graphics/Frame.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

enum class Blend { normal, add };

class Canvas {
public:
	virtual ~Canvas() = default;

	/// From the space that is drawn in to the world.
	void setTransform(const Transform& transform) { transform_ = transform; }
	const Transform& getTransform() const { return transform_; }

	struct Paint {
		Color color;
		std::uint8_t opacity = 255;
		Blend blend = Blend::normal;
		bool flipX = false, flipY = false;
	};

	/// The frame stretched into the rectangle.
	void drawFrame(const Frame& frame, const Rect& to, const Paint& paint);
	/// Nine-slice: `inner` is the part of the frame that stretches, counted from its top left.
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

	/// How many calls reached the machine since the frame began, for measuring.
	int getDrawCalls() const { return drawCalls_; }

protected:
	Canvas() = default;

	Transform transform_;
	std::vector<Rect> clips_;
	int drawCalls_ = 0;
};

} // namespace engine
