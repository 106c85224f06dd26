/*
 * Plays a canvas with as little work on pixels as it can. Preparing copies and transforms the
 * vertices, snaps upright quads to whole pixels and finds what each quad can change; playing and
 * updating both rest on these lists, which hold for one canvas at a time. An update hashes the
 * quads into cells, then blackens and redraws the areas that come back as changed. Drawing runs
 * from back to front and tries a plain fill or copy for each quad before it falls back to
 * triangles.
 */
#include "engine/graphics/SoftwarePainter.h"

#include "engine/graphics/Atlas.h"

#include <SDL.h>

namespace engine {

namespace {

// The corners run around the quad: 0 and 1 share a y, 1 and 2 an x. The comparison is exact, which
// suits corners that were snapped to whole pixels.
bool isUpright(const auto* quad)
{
	return quad[0].y == quad[1].y && quad[1].x == quad[2].x && quad[2].y == quad[3].y && quad[3].x == quad[0].x;
}

/// The software renderer cuts off the fractions of an upright rectangle's place and of its size, each by itself, which
/// leaves cracks between neighbours. With their edges on whole pixels they meet, also with the triangles of a shape.
void snapUpright(auto* quad)
{
	constexpr float nearlyHalf = 0.49f; // edges often lie on halves, where a rounding error would part two that are one
	// A triangle is stored as a quad whose last two corners coincide. It is snapped whatever its
	// slant, while a turned quad keeps its fractions.
	const bool isTriangle = quad[2].x == quad[3].x && quad[2].y == quad[3].y;
	if (!isTriangle && (quad[0].y != quad[1].y || quad[1].x != quad[2].x))
		return;
	// Adding 0.49 sends 10.499, 10.5 and 10.505 all to 10, and 10.52 to 11.
	for (auto& corner : std::span(quad, 4)) {
		corner.x = std::floor(corner.x + nearlyHalf);
		corner.y = std::floor(corner.y + nearlyHalf);
	}
}

/// What it can change, whatever it looks like.
ChangedCells::Area getArea(const auto* quad)
{
	const auto [left, right] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
	const auto [top, bottom] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
	const int around = isUpright(quad) ? 0 : 1; // a triangle's edge is rounded
	return {int(std::floor(left)) - around, int(std::floor(top)) - around, int(std::ceil(right)) + around,
	        int(std::ceil(bottom)) + around};
}

bool isInside(const ChangedCells::Area& area, const ChangedCells::Area& other)
{
	return area.left >= other.left && area.top >= other.top && area.right <= other.right && area.bottom <= other.bottom;
}

/// Twice the triangle's pixels.
float getExtent(const auto& a, const auto& b, const auto& c)
{
	return std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));
}

auto getMiddle(const auto& a, const auto& b)
{
	// The sum of two colour bytes is made in int and converted back after halving, so 255 and 254
	// give 254 without an overflow.
	const auto mix = [](auto one, auto other) { return decltype(one)((one + other) / 2); };
	const auto &from = a.color, &to = b.color;
	return std::decay_t<decltype(a)>{mix(a.x, b.x),
	                                 mix(a.y, b.y),
	                                 {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)},
	                                 mix(a.u, b.u),
	                                 mix(a.v, b.v)};
}

SDL_Rect toSdl(const ChangedCells::Area& area)
{
	return {area.left, area.top, area.right - area.left, area.bottom - area.top};
}

SDL_BlendMode getBlendMode(const auto& run)
{
	// Adding comes first, because even an opaque run has to keep what lies below it then. Other
	// opaque runs replace the pixels without blending.
	return run.blend == Blend::add ? SDL_BLENDMODE_ADD : run.isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND;
}

template <class T>
std::string_view getBytes(const T* values, std::size_t count)
{
	// The view points into the values, so it holds only as long as they do. It shows raw bytes:
	// 0.0f and -0.0f count as different.
	return {reinterpret_cast<const char*>(values), count * sizeof(T)};
}

} // namespace

// --- preparing -------------------------------------------------------------------------------------------------------

void SoftwarePainter::prepare(const Canvas& canvas, const Transform& further)
{
	// The canvas is const and stays as it was; its vertices are moved and snapped in this copy,
	// four to a quad.
	vertices_.assign(canvas.vertices_.get(), canvas.vertices_.get() + std::ptrdiff_t(canvas.quads_) * 4);
	for (Vertex& vertex : vertices_) {
		const Point at = further.apply(Point{vertex.x, vertex.y});
		vertex.x = at.x, vertex.y = at.y;
	}
	for (std::size_t i = 0; i < vertices_.size(); i += 4)
		snapUpright(&vertices_[i]);
	// This has to follow the snapping, since the areas are taken from the final corners. The
	// vertices needed only the further transform, while the clips go through the canvas's view as
	// well.
	findSeen(canvas, further * canvas.view_);
}

void SoftwarePainter::findSeen(const Canvas& canvas, const Transform& toPixels)
{
	constexpr int leastPixels = 100 * 100; // of a picture that is worth looking behind
	fronts_.clear();
	clips_.resize(canvas.runs_.size());
	seen_.assign(std::size_t(canvas.quads_), {});
	// From the last quad drawn to the first, so that whatever may cover a quad is already among
	// the fronts. A quad counts as hidden only when a single front holds all that shows of it; two
	// that cover it together don't count. Hidden quads keep their empty area, by which drawing
	// skips them.
	for (std::size_t i = canvas.runs_.size(); i-- > 0;) {
		const Canvas::Run& run = canvas.runs_[i];
		const Area bounds = clips_[i] = Canvas::toBounds(run.clip, toPixels);
		for (int k = run.first + run.count - 1; k >= run.first; --k) {
			const Area seen = bounds.getIntersection(getArea(&vertices_[std::size_t(k) * 4]));
			if (seen.isEmpty() ||
			    std::ranges::any_of(fronts_, [&](const Area& front) { return isInside(seen, front); }))
				continue;
			// The size is what shows within the clip: 200 by 50 pixels are enough, 200 by 49
			// aren't.
			if (run.isOpaque && (seen.right - seen.left) * (seen.bottom - seen.top) >= leastPixels)
				fronts_.push_back(seen);
			seen_[std::size_t(k)] = seen;
		}
	}
}

// --- playing ---------------------------------------------------------------------------------------------------------

void SoftwarePainter::play(const Canvas& canvas, const Transform& further)
{
	prepare(canvas, further);
	int width = 0, height = 0;
	SDL_GetRendererOutputSize(renderer_, &width, &height);
	// Nothing is cleared before, and the cells learn nothing of what is drawn here.
	draw(canvas, {0, 0, width, height});
}

bool SoftwarePainter::update(const Canvas& canvas)
{
	prepare(canvas, {});
	// Stores the new count and compares the old one in a single step.
	if (const unsigned uploads = atlas_.getUploads(); std::exchange(uploads_, uploads) != uploads)
		cells_.forget(); // a place on a page may show something else now
	int width = 0, height = 0;
	SDL_GetRendererOutputSize(renderer_, &width, &height);
	cells_.begin(width, height);
	constexpr std::hash<std::string_view> hash;
	for (std::size_t i = 0; i < canvas.runs_.size(); ++i) {
		const Canvas::Run& run = canvas.runs_[i];
		// The page, the clip and the blend mode go into each quad's hash, so that the same corners
		// drawn in another way count as a change. As the corners are hashed after snapping, an
		// upright quad that moves from 10.1 to 10.2 changes nothing.
		const std::size_t how = hash(getBytes(&run.page, 1)) ^ hash(getBytes(&clips_[i], 1)) ^ std::size_t(run.blend);
		for (int k = run.first; k < run.first + run.count; ++k)
			cells_.add(seen_[std::size_t(k)], how ^ hash(getBytes(&vertices_[std::size_t(k) * 4], 4)));
	}
	const std::vector<Area> areas = cells_.end();
	for (const Area& area : areas) {
		const SDL_Rect rect = toSdl(area);
		// Translucent quads would otherwise mix with the old picture, so the area starts again
		// from opaque black.
		SDL_SetRenderDrawBlendMode(renderer_, SDL_BLENDMODE_NONE);
		SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
		SDL_RenderFillRect(renderer_, &rect);
		draw(canvas, area);
	}
	return !areas.empty();
}

void SoftwarePainter::draw(const Canvas& canvas, const Area& area)
{
	for (std::size_t i = 0; i < canvas.runs_.size(); ++i) {
		const Canvas::Run& run = canvas.runs_[i];
		const Area clip = area.getIntersection(clips_[i]);
		bool isClipSet = false;
		for (int k = run.first; k < run.first + run.count; ++k) {
			if (clip.getIntersection(seen_[std::size_t(k)]).isEmpty())
				continue;
			// The clip is set once for a run, and only when one of its quads shows in this area.
			if (!std::exchange(isClipSet, true)) {
				const SDL_Rect rect = toSdl(clip);
				SDL_RenderSetClipRect(renderer_, &rect);
			}
			if (const Vertex* const quad = &vertices_[std::size_t(k) * 4]; !drawWhole(run, quad, clip))
				drawTriangles(run, quad, clip);
		}
	}
	// Without this, the black fill of the next area would be cut to the last run's clip.
	SDL_RenderSetClipRect(renderer_, nullptr);
}

bool SoftwarePainter::drawWhole(const Canvas::Run& run, const Vertex* quad, const Area& clip)
{
	// An upright quad lies on whole pixels by now, so these conversions lose nothing; others are
	// turned away below. So are mirrored or empty ones, and those whose corners differ in colour,
	// as a fill or copy takes a single colour.
	const SDL_Rect to{int(quad[0].x), int(quad[0].y), int(quad[2].x - quad[0].x), int(quad[2].y - quad[0].y)};
	const auto [r, g, b, a] = quad[0].color;
	if (!isUpright(quad) || to.w <= 0 || to.h <= 0 || std::any_of(quad + 1, quad + 4, [&](const Vertex& corner) {
		    return getBytes(&corner.color, 1) != getBytes(&quad->color, 1);
	    }))
		return false;
	if (!run.page) {
		const bool isOpaque = run.blend == Blend::normal && a == 255;
		SDL_SetRenderDrawBlendMode(renderer_, isOpaque ? SDL_BLENDMODE_NONE : getBlendMode(run));
		SDL_SetRenderDrawColor(renderer_, r, g, b, a);
		SDL_RenderFillRect(renderer_, &to);
		return true;
	}

	int pageWidth = 0, pageHeight = 0;
	SDL_QueryTexture(run.page, nullptr, nullptr, &pageWidth, &pageHeight);
	// From shares of the page to its pixels: 0.25 to 0.5 on a page 1024 wide is 256 to 512.
	const int left = int(quad[0].u * float(pageWidth)), right = int(quad[2].u * float(pageWidth));
	const int top = int(quad[0].v * float(pageHeight)), bottom = int(quad[2].v * float(pageHeight));
	// What lies within one pixel has its colour.
	const SDL_Rect part{left, top, right == left ? 1 : right - left, bottom == top ? 1 : bottom - top};
	// A part that already has the target's size is copied straight from the page. Otherwise a
	// scaled copy is asked for, and drawn whole.
	const bool isReady = part.w == to.w && part.h == to.h;
	const auto scale = [&](int width, int height) {
		const Rect from{float(part.x), float(part.y), float(part.w), float(part.h)};
		return atlas_.getScaledParts().get(run.page, from, width, height);
	};
	SDL_Texture* const texture = isReady ? run.page : scale(to.w, to.h);
	if (!texture) {
		// A few pixels, enlarged far beyond the window: triangles would miss their colours. A smaller copy is fine
		// enough, and can be cut to what shows.
		constexpr int enough = 1000;
		Canvas::Run smaller = run;
		// Each side is bounded by itself: a target of 5000 by 300 asks for 1000 by 300.
		smaller.page = scale(std::min(to.w, enough), std::min(to.h, enough));
		if (!smaller.page)
			return false;
		// The smaller copy holds nothing but this part, so its places run from 0 to 1 rather than
		// over the page.
		const Vertex corners[] = {{quad[0].x, quad[0].y, quad[0].color, 0, 0},
		                          {quad[1].x, quad[1].y, quad[1].color, 1, 0},
		                          {quad[2].x, quad[2].y, quad[2].color, 1, 1},
		                          {quad[3].x, quad[3].y, quad[3].color, 0, 1}};
		drawTriangles(smaller, corners, clip);
		return true;
	}
	// SDL keeps these settings with the texture, and quads of other colours may share it, so they
	// are set before each copy.
	SDL_SetTextureBlendMode(texture, getBlendMode(run));
	SDL_SetTextureColorMod(texture, r, g, b);
	SDL_SetTextureAlphaMod(texture, a);
	SDL_RenderCopy(renderer_, texture, isReady ? &part : nullptr, &to);
	return true;
}

void SoftwarePainter::drawTriangles(const Canvas::Run& run, const Vertex* quad, const Area& clip)
{
	// SDL multiplies a triangle's area and its places on the page in 32 bits. Where that overflows, twice as far as
	// here, SDL 3 leaves the triangle out and SDL 2 reads beside the picture. So a large one goes in quarters.
	constexpr float most = 1 << 28;
	int pageWidth = 0, pageHeight = 0;
	if (run.page)
		SDL_QueryTexture(run.page, nullptr, nullptr, &pageWidth, &pageHeight);
	// On a page of 2048 pixels the bound is an extent of 131072: a rectangle of 400 by 400
	// (160000) is split, one of 300 by 300 (90000) isn't.
	if (std::max(getExtent(quad[0], quad[1], quad[2]), getExtent(quad[0], quad[2], quad[3])) *
	        float(std::max({pageWidth, pageHeight, 1})) >
	    most) {
		const Vertex top = getMiddle(quad[0], quad[1]), right = getMiddle(quad[1], quad[2]),
		             bottom = getMiddle(quad[2], quad[3]), left = getMiddle(quad[3], quad[0]),
		             middle = getMiddle(top, bottom);
		// Each quarter keeps the order of the corners, and neighbours share the same middles, so
		// that no crack opens between them.
		const Vertex quarters[][4] = {{quad[0], top, middle, left},
		                              {top, quad[1], right, middle},
		                              {middle, right, quad[2], bottom},
		                              {left, middle, bottom, quad[3]}};
		// Each step leaves a quarter of the extent, which ends the recursion. Skipping quarters
		// outside the clip keeps a hugely enlarged quad from growing into a flood of pieces.
		for (const auto& quarter : quarters)
			if (!clip.getIntersection(getArea(quarter)).isEmpty())
				drawTriangles(run, quarter, clip);
		return;
	}
	// Two triangles along the diagonal from corner 0 to corner 2. For a shape's triangle the
	// second one is empty, as corners 2 and 3 coincide.
	constexpr std::uint8_t indices[] = {0, 1, 2, 0, 2, 3};
	// SDL takes the blend mode from the texture, or from the renderer when there is none.
	if (run.page)
		SDL_SetTextureBlendMode(run.page, getBlendMode(run));
	else
		SDL_SetRenderDrawBlendMode(renderer_, getBlendMode(run));
	// Places, colours and page places lie in the same array, so each is read with the stride of a
	// whole vertex; the last argument is the size of an index, one byte.
	SDL_RenderGeometryRaw(renderer_, run.page, &quad->x, sizeof(Vertex),
	                      reinterpret_cast<const SDL_Color*>(&quad->color), sizeof(Vertex), &quad->u, sizeof(Vertex), 4,
	                      indices, 6, 1);
}

} // namespace engine
