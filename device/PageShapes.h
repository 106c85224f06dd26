// Fills, frames and round corners of a page as triangles with soft edges. Places count in the page's own way: from its
// top left, y down; the corners that come out have y up, with the page's top at 0.
#pragma once

#include "engine/graphics/Canvas.h"

#include <array>
#include <vector>

namespace device {

class PageShapes {
public:
	using Corners = std::vector<engine::Canvas::Corner>;

	/// Radii of the corners: top left, top right, bottom right, bottom left.
	using Radii = std::array<float, 4>;

	static void addFill(Corners& to, const engine::Rect& rect, const engine::ColorF& color);
	static void addRoundFill(Corners& to, const engine::Rect& rect, const Radii& radii, const engine::ColorF& color);
	/// A line of that width along the inside of the rectangle.
	static void addRoundFrame(Corners& to, const engine::Rect& rect, const Radii& radii, float width,
	                          const engine::ColorF& color);
};

} // namespace device
