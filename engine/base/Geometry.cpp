/*
 * Inverts transforms and finds the upright box around a transformed rectangle.
 */
#include "engine/base/Geometry.h"

namespace engine {

Transform Transform::getInverse() const
{
	const float determinant = a * d - b * c;
	// A flat or nearly flat transform has no usable inverse; zeros stand in for infinities.
	if (determinant == 0 || !std::isfinite(1 / determinant))
		return {0, 0, 0, 0, 0, 0};
	const float f = 1 / determinant;
	return {f * d, -f * b, -f * c, f * a, f * (c * ty - d * tx), f * (b * tx - a * ty)};
}

Rect Transform::apply(const Rect& rect) const
{
	// All four corners are needed, since after a turn any of them may lie outermost.
	const Point corners[] = {apply(rect.getOrigin()), apply(Point{rect.getMaxX(), rect.y}),
	                         apply(Point{rect.x, rect.getMaxY()}), apply(Point{rect.getMaxX(), rect.getMaxY()})};
	Point low = corners[0], high = corners[0];
	for (const Point corner : corners) {
		low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
		high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
	}
	return {low.x, low.y, high.x - low.x, high.y - low.y};
}

} // namespace engine
