/*
 * Reduces a finished picture to the colours of one palette, in place in its cairo surface. The
 * points are copied out, each is weighted by how much it differs from its neighbours, and the
 * palette is built from colours and weights together. Then the nearest palette colour replaces
 * each point and the copy goes back.
 */
#include "content/maker/warlords/Blocks.h"

#include "content/maker/Palette.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <unordered_map>

namespace content {

static std::uint32_t findNearest(const std::vector<Rgba>& colors, const Rgba& wanted)
{
	int least = std::numeric_limits<int>::max();
	Rgba nearest;
	for (const Rgba& color : colors) {
		const int r = color.r - wanted.r, g = color.g - wanted.g, b = color.b - wanted.b;
		// Green counts most and blue least. The largest possible sum, 9 * 255 * 255 = 585225, fits
		// an int, and on a tie the earlier colour stays.
		if (const int distance = 3 * r * r + 4 * g * g + 2 * b * b; distance < least) {
			least = distance;
			nearest = color;
		}
	}
	return 0xff000000u | std::uint32_t(nearest.r << 16 | nearest.g << 8 | nearest.b);
}

/// The eye sees steps where colours change softly; where they change at once, any colour near the right one will do.
static std::vector<float> weigh(const std::vector<Rgba>& colors, std::size_t width)
{
	constexpr int mostSoft = 8;
	constexpr float atEdge = 0.01f;
	std::vector<float> weights(colors.size(), 1);
	auto compare = [&](std::size_t a, std::size_t b) {
		const Rgba &one = colors[a], &other = colors[b];
		if (std::max({std::abs(one.r - other.r), std::abs(one.g - other.g), std::abs(one.b - other.b)}) > mostSoft)
			weights[a] = weights[b] = atEdge;
	};
	for (std::size_t i = 0; i < colors.size(); ++i) {
		// Looking right and down meets each neighbouring pair once; the test keeps a row's end
		// apart from the next row's start. A step of 8 leaves the weights alone, a step of 9 sets
		// both to 0.01.
		if ((i + 1) % width != 0)
			compare(i, i + 1);
		if (i + width < colors.size())
			compare(i, i + width);
	}
	return weights;
}

void printFlat(Picture& picture)
{
	cairo_surface_t* const surface = picture.getSurface();
	cairo_surface_flush(surface);
	unsigned char* const bytes = cairo_image_surface_get_data(surface);
	std::vector<std::uint32_t> points(std::size_t(picture.getWidth()) * std::size_t(picture.getHeight()));
	std::memcpy(points.data(), bytes, points.size() * sizeof points[0]); // rows of four bytes a point have no gaps

	auto getColor = [](std::uint32_t point) {
		return Rgba{std::uint8_t(point >> 16), std::uint8_t(point >> 8), std::uint8_t(point), 255};
	};
	std::vector<Rgba> colors;
	colors.reserve(points.size());
	for (const std::uint32_t point : points)
		colors.push_back(getColor(point));
	const Palette palette(colors, weigh(colors, std::size_t(picture.getWidth())));
	std::unordered_map<std::uint32_t, std::uint32_t> known;
	for (std::uint32_t& point : points) {
		// Equal points share one search through the palette.
		auto [place, isNew] = known.try_emplace(point);
		if (isNew)
			place->second = findNearest(palette.getColors(), getColor(point));
		point = place->second;
	}
	std::memcpy(bytes, points.data(), points.size() * sizeof points[0]);
	cairo_surface_mark_dirty(surface);
}

} // namespace content
