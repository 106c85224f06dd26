/*
 * Reduces the colours of a picture to at most 256 and gives each pixel the place of one of them.
 * The constructor counts equal colours, puts them in a weighted space of four axes and keeps
 * splitting the box with the largest error; the mean of each box becomes a colour. apply()
 * measures in the same space and hands each pixel's error on to its neighbours, so it needs the
 * pixels row by row. Places are returned as bytes, which is why 256 is the limit.
 */
#include "content/maker/Palette.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <limits>
#include <unordered_map>

namespace content {

namespace {

using Point = std::array<float, 4>;

// Serves only as a key for equal colours, so the byte order of the machine doesn't matter.
std::uint32_t asNumber(const Rgba& color)
{
	return std::bit_cast<std::uint32_t>(color);
}

/// Where colours lie so that equal steps look about equal: green counts most, and colour counts less where it is thin.
Point getPlace(const Rgba& color)
{
	// Multiplying by alpha brings faint colours close together and puts all fully clear ones at
	// the same point, whatever their red, green and blue. Opaque (255, 0, 0) lies at (204, 0, 0,
	// 255).
	const float a = float(color.a) / 255;
	return {float(color.r) * a * 0.8f, float(color.g) * a, float(color.b) * a * 0.6f, float(color.a)};
}

Rgba getColor(const Point& place)
{
	auto byte = [](float value) { return std::uint8_t(std::clamp(value + 0.5f, 0.f, 255.f)); };
	const float a = place[3] / 255;
	// Undoing getPlace() divides by alpha, so a place with an alpha below about half a step (0.51
	// of 255) becomes the clear colour instead.
	if (a < 0.002f)
		return {};
	return {byte(place[0] / 0.8f / a), byte(place[1] / a), byte(place[2] / 0.6f / a), byte(place[3])};
}

struct Entry {
	Point place;
	float count;
};

/// A group of colours that may be split in two across its longest side.
struct Box {
	// A half-open range of the shared entries. Ranges of different boxes never overlap, so sorting
	// within one leaves the others intact.
	std::size_t begin, end;
	int axis = 0;
	float error = 0;

	Box(std::vector<Entry>& entries, std::size_t from, std::size_t to) : begin(from), end(to)
	{
		Point sum{}, squares{};
		float count = 0;
		for (std::size_t i = begin; i < end; ++i) {
			count += entries[i].count;
			for (std::size_t k = 0; k < 4; ++k) {
				sum[k] += entries[i].place[k] * entries[i].count;
				squares[k] += entries[i].place[k] * entries[i].place[k] * entries[i].count;
			}
		}
		// The weighted sum of squared distances from the mean. Two entries at 0 and 10 that count
		// 1 each give 100 - 10 * 10 / 2 = 50. The axis with the largest sum is the one to split.
		for (std::size_t k = 0; k < 4; ++k)
			if (const float spread = squares[k] - sum[k] * sum[k] / count; spread > error) {
				error = spread;
				axis = int(k);
			}
		// One entry can't be split, yet rounding may leave it a tiny error that would get it
		// chosen.
		if (end - begin < 2)
			error = 0;
	}
};

float getDistance(const Point& a, const Point& b)
{
	float distance = 0;
	for (std::size_t k = 0; k < 4; ++k)
		distance += (a[k] - b[k]) * (a[k] - b[k]);
	return distance;
}

std::size_t findNearest(const std::vector<Point>& places, const Point& place)
{
	std::size_t nearest = 0;
	float least = std::numeric_limits<float>::max();
	for (std::size_t i = 0; i < places.size(); ++i)
		if (const float distance = getDistance(places[i], place); distance < least) {
			least = distance;
			nearest = i;
		}
	return nearest;
}

} // namespace

Palette::Palette(const std::vector<Rgba>& pixels, const std::vector<float>& weights)
{
	const bool isEven = weights.empty();
	std::unordered_map<std::uint32_t, float> counts;
	for (std::size_t i = 0; i < pixels.size(); ++i)
		counts[asNumber(pixels[i])] += isEven ? 1 : weights[i];
	std::vector<Entry> entries;
	entries.reserve(counts.size());
	// The root lifts rare colours: 10000 pixels count 100 and a single one counts 1. Given weights
	// are taken as they are.
	for (const auto& [number, count] : counts)
		entries.push_back({getPlace(std::bit_cast<Rgba>(number)), isEven ? std::sqrt(count) : count});
	// The order of a hash map is unspecified; sorting by place keeps it from steering the sums and
	// splits.
	std::sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) { return a.place < b.place; });

	std::vector<Box> boxes{Box(entries, 0, entries.size())};
	while (boxes.size() < 256) {
		auto worst =
		    std::max_element(boxes.begin(), boxes.end(), [](const Box& a, const Box& b) { return a.error < b.error; });
		if (worst->error <= 0)
			break;
		// A copy, because the box in the list is overwritten below while its old end is still
		// needed for the second half.
		const Box box = *worst;
		auto first = entries.begin() + std::ptrdiff_t(box.begin), last = entries.begin() + std::ptrdiff_t(box.end);
		const auto axis = std::size_t(box.axis);
		std::sort(first, last, [axis](const Entry& a, const Entry& b) { return a.place[axis] < b.place[axis]; });
		float sum = 0, count = 0;
		for (auto i = first; i != last; ++i) {
			sum += i->place[axis] * i->count;
			count += i->count;
		}
		const float mean = sum / count;
		// Neither half may be empty. When rounding puts the mean at or beyond an end, the range is
		// halved by number of entries; an error above 0 guarantees at least two.
		auto middle = std::find_if(first, last, [&](const Entry& entry) { return entry.place[axis] > mean; });
		if (middle == first || middle == last)
			middle = first + (last - first) / 2;
		const auto cut = std::size_t(middle - entries.begin());
		*worst = Box(entries, box.begin, cut);
		boxes.push_back(Box(entries, cut, box.end));
	}

	std::vector<Point> places;
	for (const Box& box : boxes) {
		Point mean{};
		float count = 0;
		for (std::size_t i = box.begin; i < box.end; ++i) {
			count += entries[i].count;
			for (std::size_t k = 0; k < 4; ++k)
				mean[k] += entries[i].place[k] * entries[i].count;
		}
		for (float& value : mean)
			value /= count;
		places.push_back(mean);
	}
	for (const Point& place : places)
		colors_.push_back(getColor(place));
}

std::vector<std::uint8_t> Palette::apply(const std::vector<Rgba>& pixels, int width) const
{
	std::vector<Point> places;
	// Taken from the rounded bytes rather than the exact means, so that the error passed on
	// includes the rounding.
	for (const Rgba& color : colors_)
		places.push_back(getPlace(color));
	std::unordered_map<std::uint32_t, std::uint8_t> known;
	// What this row and the next one have still to make up for, with a pixel to spare at both ends.
	std::vector<Point> here(std::size_t(width) + 2), below(here.size());
	std::vector<std::uint8_t> indices;
	indices.reserve(pixels.size());
	for (std::size_t i = 0; i < pixels.size(); ++i) {
		// Runs from 1 to width. Cells 0 and width + 1 take what falls off the edges and are never
		// read.
		const std::size_t x = i % std::size_t(width) + 1;
		if (x == 1) {
			std::swap(here, below);
			std::fill(below.begin(), below.end(), Point{});
		}
		Point wanted = getPlace(pixels[i]);
		std::uint32_t key = 0;
		for (std::size_t k = 0; k < 4; ++k) {
			wanted[k] = std::clamp(wanted[k] + here[x][k], 0.f, 255.f);
			// Halving leaves 0 to 127 for each axis. Colours that share these steps share one
			// search, and the first of them decides for all.
			key = key << 8 | std::uint32_t(wanted[k] * 0.5f);
		}
		auto [place, isNew] = known.try_emplace(key);
		if (isNew)
			place->second = std::uint8_t(findNearest(places, wanted));
		indices.push_back(place->second);
		for (std::size_t k = 0; k < 4; ++k) {
			// A tenth is dropped so that errors fade out. The rest is shared out in full: 16
			// becomes 7 to the right and 3, 5 and 1 below.
			const float rest = (wanted[k] - places[place->second][k]) * 0.9f;
			here[x + 1][k] += rest * 7 / 16;
			below[x - 1][k] += rest * 3 / 16;
			below[x][k] += rest * 5 / 16;
			below[x + 1][k] += rest / 16;
		}
	}
	return indices;
}

} // namespace content
