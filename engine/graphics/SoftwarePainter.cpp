#include "engine/graphics/SoftwarePainter.h"

#include "engine/graphics/Atlas.h"

#include <SDL.h>

namespace engine {

namespace {

bool isUpright(const auto* quad)
{
	return quad[0].y == quad[1].y && quad[1].x == quad[2].x && quad[2].y == quad[3].y && quad[3].x == quad[0].x;
}

/// The software renderer cuts off the fractions of an upright rectangle's place and of its size, each by itself, which
/// leaves cracks between neighbours. With their edges on whole pixels they meet, also with the triangles of a shape.
void snapUpright(auto* quad)
{
	constexpr float nearlyHalf = 0.49f; // edges often lie on halves, where a rounding error would part two that are one
	const bool isTriangle = quad[2].x == quad[3].x && quad[2].y == quad[3].y;
	if (!isTriangle && (quad[0].y != quad[1].y || quad[1].x != quad[2].x))
		return;
	for (auto& corner : std::span(quad, 4)) {
		corner.x = std::floor(corner.x + nearlyHalf);
		corner.y = std::floor(corner.y + nearlyHalf);
	}
}

SDL_Rect toSdl(const ChangedCells::Area& area)
{
	return {area.left, area.top, area.right - area.left, area.bottom - area.top};
}

template <class T>
std::string_view getBytes(const T* values, std::size_t count)
{
	return {reinterpret_cast<const char*>(values), count * sizeof(T)};
}

} // namespace

// --- preparing -------------------------------------------------------------------------------------------------------

void SoftwarePainter::prepare(const Canvas& canvas, const Transform& further)
{
	vertices_.assign(canvas.vertices_.get(), canvas.vertices_.get() + std::ptrdiff_t(canvas.quads_) * 4);
	for (Vertex& vertex : vertices_) {
		const Point at = further.apply(Point{vertex.x, vertex.y});
		vertex.x = at.x, vertex.y = at.y;
	}
	for (std::size_t i = 0; i < vertices_.size(); i += 4)
		snapUpright(&vertices_[i]);
	findSeen(canvas, further * canvas.view_);
}

void SoftwarePainter::findSeen(const Canvas& canvas, const Transform& toPixels)
{
	constexpr float leastArea = 100 * 100; // of a picture that is worth looking behind
	fronts_.clear();
	clips_.resize(canvas.runs_.size());
	seen_.assign(std::size_t(canvas.quads_), {});
	for (std::size_t i = canvas.runs_.size(); i-- > 0;) {
		const Canvas::Run& run = canvas.runs_[i];
		const Area bounds = clips_[i] = Canvas::toBounds(run.clip, toPixels);
		const Rect clip{float(bounds.left), float(bounds.top), float(bounds.right - bounds.left),
		                float(bounds.bottom - bounds.top)};
		for (int k = run.first + run.count - 1; k >= run.first; --k) {
			const Vertex* const quad = &vertices_[std::size_t(k) * 4];
			const auto [left, right] = std::minmax({quad[0].x, quad[1].x, quad[2].x, quad[3].x});
			const auto [top, bottom] = std::minmax({quad[0].y, quad[1].y, quad[2].y, quad[3].y});
			const Rect seen = clip.getIntersection({left, top, right - left, bottom - top});
			if (std::ranges::any_of(fronts_, [&](const Rect& front) { return front.getIntersection(seen) == seen; }))
				continue;
			if (run.isOpaque && seen.width * seen.height >= leastArea)
				fronts_.push_back(seen);
			const int around = isUpright(quad) ? 0 : 1; // a triangle's edge is rounded
			seen_[std::size_t(k)] =
			    bounds.getIntersection({int(std::floor(left)) - around, int(std::floor(top)) - around,
			                            int(std::ceil(right)) + around, int(std::ceil(bottom)) + around});
		}
	}
}

// --- playing ---------------------------------------------------------------------------------------------------------

void SoftwarePainter::play(const Canvas& canvas, const Transform& further)
{
	prepare(canvas, further);
	int width = 0, height = 0;
	SDL_GetRendererOutputSize(renderer_, &width, &height);
	draw(canvas, {0, 0, width, height});
}

bool SoftwarePainter::update(const Canvas& canvas)
{
	prepare(canvas, {});
	if (const unsigned uploads = atlas_.getUploads(); std::exchange(uploads_, uploads) != uploads)
		cells_.forget(); // a place on a page may show something else now
	int width = 0, height = 0;
	SDL_GetRendererOutputSize(renderer_, &width, &height);
	cells_.begin(width, height);
	constexpr std::hash<std::string_view> hash;
	for (std::size_t i = 0; i < canvas.runs_.size(); ++i) {
		const Canvas::Run& run = canvas.runs_[i];
		const std::size_t how = hash(getBytes(&run.page, 1)) ^ hash(getBytes(&clips_[i], 1)) ^ std::size_t(run.blend);
		for (int k = run.first; k < run.first + run.count; ++k)
			cells_.add(seen_[std::size_t(k)], how ^ hash(getBytes(&vertices_[std::size_t(k) * 4], 4)));
	}
	const std::vector<Area> areas = cells_.end();
	for (const Area& area : areas) {
		const SDL_Rect rect = toSdl(area);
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
			if (!std::exchange(isClipSet, true)) {
				const SDL_Rect rect = toSdl(clip);
				SDL_RenderSetClipRect(renderer_, &rect);
			}
			draw(run, &vertices_[std::size_t(k) * 4]);
		}
	}
	SDL_RenderSetClipRect(renderer_, nullptr);
}

void SoftwarePainter::draw(const Canvas::Run& run, const Vertex* corners)
{
	constexpr std::uint8_t indices[] = {0, 1, 2, 0, 2, 3};
	Vertex quad[4];
	std::copy_n(corners, 4, quad);
	SDL_Texture* const page = run.page ? findScaled(run.page, quad) : nullptr;
	const SDL_BlendMode blend = run.blend == Blend::add ? SDL_BLENDMODE_ADD
	                            : run.isOpaque          ? SDL_BLENDMODE_NONE
	                                                    : SDL_BLENDMODE_BLEND;
	if (page)
		SDL_SetTextureBlendMode(page, blend);
	else
		SDL_SetRenderDrawBlendMode(renderer_, blend);
	SDL_RenderGeometryRaw(renderer_, page, &quad->x, sizeof(Vertex), reinterpret_cast<const SDL_Color*>(&quad->color),
	                      sizeof(Vertex), &quad->u, sizeof(Vertex), 4, indices, 6, 1);
}

SDL_Texture* SoftwarePainter::findScaled(SDL_Texture* page, Vertex (&quad)[4])
{
	constexpr float nothing = 0.05f; // of a pixel
	const Rect part{quad[0].u, quad[0].v, quad[2].u - quad[0].u, quad[2].v - quad[0].v};
	const float width = quad[2].x - quad[0].x, height = quad[2].y - quad[0].y;
	if (!isUpright(quad) || !(width > 0 && height > 0) || part.width == 0 || part.height == 0)
		return page;
	int pageWidth = 0, pageHeight = 0;
	SDL_QueryTexture(page, nullptr, nullptr, &pageWidth, &pageHeight);
	if (std::abs(part.width * float(pageWidth) - width) < nothing &&
	    std::abs(part.height * float(pageHeight) - height) < nothing)
		return page;
	SDL_Texture* const scaled = atlas_.getScaledParts().get(page, part, int(width), int(height));
	if (!scaled)
		return page;
	quad[0].u = quad[3].u = quad[0].v = quad[1].v = 0;
	quad[1].u = quad[2].u = quad[2].v = quad[3].v = 1;
	return scaled;
}

} // namespace engine
