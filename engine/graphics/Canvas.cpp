/*
 * Records pictures and plain fills as quads in pixels, and later hands them to SDL. The view and
 * the outermost clip come first, since the transforms and clips set afterwards build on them.
 * Whatever is drawn is turned into pixels and ends in addQuad, which appends to one vertex array
 * and groups neighbours with the same page, blending, opacity and clip into runs. Playing walks
 * through the runs in the order of drawing, so later quads lie over earlier ones.
 */
#include "engine/graphics/Canvas.h"

#include "engine/graphics/Atlas.h"

#include <SDL.h>

#include <array>

namespace engine {

namespace {

/// Far beyond any screen. Corners that aren't numbers, or too far off for the machine's arithmetic, aren't drawn.
constexpr float farthest = 1 << 20;

/// What one call can take: its corners are counted in 16 bits.
constexpr int mostQuadsACall = 65536 / 4;

/// Two triangles for each four corners.
const std::uint16_t* getQuadIndices()
{
	// Built once, at the first call. The last quad has the corners 65532 to 65535, which just fit
	// into 16 bits.
	static const auto indices = [] {
		auto all = std::make_unique<std::array<std::uint16_t, std::size_t(mostQuadsACall) * 6>>();
		for (std::size_t quad = 0; quad < std::size_t(mostQuadsACall); ++quad)
			for (std::size_t i = 0; i < 6; ++i)
				(*all)[quad * 6 + i] = std::uint16_t(quad * 4 + std::array{0, 1, 2, 0, 2, 3}[i]);
		return all;
	}();
	return indices->data();
}

std::uint8_t toByte(float channel)
{
	return channel >= 1 ? 255 : channel > 0 ? std::uint8_t(channel * 255 + 0.5f) : std::uint8_t(0);
}

/// Along one axis of a picture of so many `pixels`, which runs from `start` on for `length` on the screen: how many of
/// its first and of its last pixels lie outside `low` to `high`. In steps, so that what stays keeps its grid.
std::pair<float, float> countUnseen(float pixels, float start, float length, int low, int high)
{
	constexpr float step = 8;
	// Sorted, because the length is negative for a height that runs up the screen. It must not be
	// 0.
	const auto [from, to] = std::minmax({(float(low) - start) / length, (float(high) - start) / length});
	// At least one unseen pixel stays at an edge that is cut. Take 64 pixels from -100 on for 640,
	// seen from 0 to 320: the 10 unseen ones in front give floor(9 / 8) * 8 = 8, the 22 behind
	// give floor(21 / 8) * 8 = 16.
	const auto inSteps = [&](float share) { return std::max(std::floor((share * pixels - 1) / step) * step, 0.f); };
	return {inSteps(from), inSteps(1 - to)};
}

} // namespace

Canvas::Canvas(Atlas& atlas) : atlas_(atlas)
{
	begin({}, {});
}

Canvas::~Canvas() = default;

void Canvas::begin(const Transform& view, Size designSize)
{
	// Must come before setTransform and toBounds, which are given or read this view.
	view_ = view;
	setTransform({});
	clips_.assign(1, {0, 0, designSize.width, designSize.height});
	bounds_ = toBounds(clips_.back(), view_);
	runs_.clear();
	// Only the count goes back to 0; the vertex array keeps its room for the next frame.
	quads_ = 0;
}

void Canvas::snapToPixels()
{
	const Transform& t = transform_;
	if (t.a != 1 || t.b != 0 || t.c != 0 || t.d != 1)
		return;
	// Only the way to pixels is rounded: getTransform still returns the exact transform, and the
	// next setTransform undoes the rounding.
	toPixels_.tx = std::round(toPixels_.tx);
	toPixels_.ty = std::round(toPixels_.ty);
}

// --- clips -----------------------------------------------------------------------------------------------------------

Canvas::Bounds Canvas::toBounds(const Rect& world, const Transform& toPixels)
{
	const Rect pixels = toPixels.apply(world);
	// Edges are rounded, not sizes, so that clips which share an edge in the world share it in
	// pixels too. 10.4 to 20.6 becomes 10 to 21.
	return {int(std::lround(pixels.x)), int(std::lround(pixels.y)), int(std::lround(pixels.getMaxX())),
	        int(std::lround(pixels.getMaxY()))};
}

void Canvas::pushClip(const Rect& world)
{
	clips_.push_back(clips_.back().getIntersection(world));
	bounds_ = toBounds(clips_.back(), view_);
}

void Canvas::popClip()
{
	if (clips_.size() > 1)
		clips_.pop_back();
	bounds_ = toBounds(clips_.back(), view_);
}

// --- recording -------------------------------------------------------------------------------------------------------

Canvas::Shape Canvas::toShape(const Rect& rect) const
{
	const Transform& t = toPixels_;
	return {t.apply(rect.getOrigin()), {t.a * rect.width, t.b * rect.width}, {t.c * rect.height, t.d * rect.height}};
}

bool Canvas::isSeen(const Shape& shape) const
{
	const Point a = shape.corner, b = a + shape.right, c = b + shape.up, d = a + shape.up;
	// Tests the box around the shape, so a turned one may pass although it lies outside. The
	// corner c is the sum of all three vectors, so anything in them that isn't a number reaches it
	// and fails the last two tests.
	return std::max({a.x, b.x, c.x, d.x}) > float(bounds_.left) &&
	       std::min({a.x, b.x, c.x, d.x}) < float(bounds_.right) &&
	       std::max({a.y, b.y, c.y, d.y}) > float(bounds_.top) &&
	       std::min({a.y, b.y, c.y, d.y}) < float(bounds_.bottom) && std::abs(c.x) < farthest &&
	       std::abs(c.y) < farthest;
}

// Begins a new run when anything changes that the quads of one call must share. The vertices come
// back unset, and the caller has to fill them before the next quad is added, which may move the
// array.
Canvas::Vertex* Canvas::addQuad(const Place& place, Blend blend, bool isOpaque)
{
	const Rect& clip = clips_.back();
	if (runs_.empty() || runs_.back().page != place.page || runs_.back().blend != blend ||
	    runs_.back().isOpaque != isOpaque || runs_.back().clip != clip)
		runs_.push_back({place.page, place.white, blend, isOpaque, clip, quads_, 0});
	if (quads_ == room_) {
		const int room = std::max(1024, room_ * 2);
		auto larger = std::make_unique_for_overwrite<Vertex[]>(std::size_t(room) * 4);
		std::copy_n(vertices_.get(), quads_ * 4, larger.get());
		vertices_ = std::move(larger);
		room_ = room;
	}
	++runs_.back().count;
	return vertices_.get() + std::ptrdiff_t(quads_++) * 4;
}

// Without a page the quad is drawn untextured. With one, all four corners lie on the same white
// spot, so that the colour of the vertices comes out unchanged.
Canvas::Vertex* Canvas::addFill(Blend blend)
{
	Place white;
	if (!atlas_.isSoftware()) {
		// The page that is drawn from anyway, if it has a white spot, saves a call.
		white = atlas_.getWhite();
		if (!runs_.empty() && runs_.back().white > 0)
			white.page = runs_.back().page, white.white = runs_.back().white;
	}
	Vertex* corner = addQuad(white, blend);
	for (int i = 0; i < 4; ++i)
		corner[i].u = corner[i].v = white.white;
	return corner;
}

void Canvas::addPart(const Place& place, const Rect& part, const Shape& shape, Bytes color, const Paint& paint)
{
	const bool isTurned = shape.right.y != 0 || shape.up.x != 0;

	// What is only mirrored stands upright, and shows its picture the other way round.
	Paint mirrored = paint;
	// The corner moves to the other end and the side turns round, so the same area is covered.
	// After both checks an upright shape runs to the right and up the screen, which the steps
	// below rely on.
	if (!isTurned && shape.right.x < 0) {
		mirrored.flipX = !paint.flipX;
		return addPart(place, part, {shape.corner + shape.right, -shape.right, shape.up}, color, mirrored);
	}
	if (!isTurned && shape.up.y > 0) {
		mirrored.flipY = !paint.flipY;
		return addPart(place, part, {shape.corner + shape.up, shape.right, -shape.up}, color, mirrored);
	}

	// The software renderer enlarges all of a picture that sticks out of the screen before it clips it. So it gets what
	// is seen.
	if (!isTurned && atlas_.isSoftware() && part.width >= 1 && part.height >= 1 &&
	    std::abs(shape.right.x) > part.width && std::abs(shape.up.y) > part.height) {
		const auto [left, right] = countUnseen(part.width, shape.corner.x, shape.right.x, bounds_.left, bounds_.right);
		const auto [low, high] = countUnseen(part.height, shape.corner.y, shape.up.y, bounds_.top, bounds_.bottom);
		// The picture counts from its top left, the shape from its lower left, so normally the
		// part begins after what is unseen at the left and at the high end. Flipped, the opposite
		// edge of the picture lies there.
		const Rect seen{part.x + (paint.flipX ? right : left), part.y + (paint.flipY ? low : high),
		                part.width - left - right, part.height - low - high};
		if (!(seen.width > 0 && seen.height > 0))
			return;
		// Ends the recursion: a cut leaves fewer than 9 unseen pixels at a side, and from those
		// countUnseen takes nothing more.
		if (seen.width < part.width - 1 || seen.height < part.height - 1) {
			const Point across = shape.right * (1 / part.width), up = shape.up * (1 / part.height);
			return addPart(place, seen,
			               {shape.corner + across * left + up * low, across * seen.width, up * seen.height}, color,
			               paint);
		}
	}

	float left = (place.x + part.x) * place.unitU, right = (place.x + part.getMaxX()) * place.unitU;
	float top = (place.y + part.y) * place.unitV, bottom = (place.y + part.getMaxY()) * place.unitV;
	if (paint.flipX)
		std::swap(left, right);
	if (paint.flipY)
		std::swap(top, bottom);

	// Lower opacity, a turned edge or additive blending would let something behind the quad show
	// through. A coloured tint rules it out as well, so an opaque run shows the picture's own
	// colours.
	const bool isWhite = color.r == 255 && color.g == 255 && color.b == 255 && color.a == 255;
	Vertex* corner =
	    addQuad(place, paint.blend, place.isOpaque && isWhite && !isTurned && paint.blend == Blend::normal);
	const Point a = shape.corner, b = a + shape.right, c = b + shape.up, d = a + shape.up;
	corner[0] = {d.x, d.y, color, left, top};
	corner[1] = {c.x, c.y, color, right, top};
	corner[2] = {b.x, b.y, color, right, bottom};
	corner[3] = {a.x, a.y, color, left, bottom};
}

// --- pictures --------------------------------------------------------------------------------------------------------

void Canvas::drawPart(const Texture& texture, const Rect& part, const Rect& to, const Paint& paint)
{
	if (paint.opacity == 0)
		return;
	const Shape shape = toShape(to);
	if (!isSeen(shape))
		return;

	// Of a rectangle that sticks out of its texture only what lies inside can be drawn.
	const Rect all{0, 0, float(texture.getWidth()), float(texture.getHeight())};
	if (!(part.x >= 0 && part.y >= 0 && part.getMaxX() <= all.width && part.getMaxY() <= all.height)) {
		const Rect inside = all.getIntersection(part);
		if (!(inside.width > 0 && inside.height > 0))
			return;
		const float scaleX = to.width / part.width, scaleY = to.height / part.height;
		// A part from -10 to 30 that is drawn 80 wide has a scale of 2. The 30 pixels inside begin
		// 10 further on, so they are drawn 20 points further right and 60 wide. Flipped, the gap
		// is at the right and this is 0.
		const float left = paint.flipX ? part.getMaxX() - inside.getMaxX() : inside.x - part.x;
		const float low = paint.flipY ? inside.y - part.y : part.getMaxY() - inside.getMaxY();
		drawPart(texture, inside,
		         {to.x + left * scaleX, to.y + low * scaleY, inside.width * scaleX, inside.height * scaleY}, paint);
		return;
	}

	if (const Place& place = texture.getPlace(atlas_); place.page)
		addPart(place, part, shape, {paint.color.r, paint.color.g, paint.color.b, paint.opacity}, paint);
}

void Canvas::drawNineSlice(const Frame& frame, const Rect& inner, const Rect& to, const Paint& paint)
{
	if (!frame.texture || paint.opacity == 0 || !isSeen(toShape(to)))
		return;

	// Along each axis: where the three parts begin in the frame and in the target, and where the last one ends.
	struct Cuts {
		float from[4], to[4];
		// 30 pixels with a middle from 10 to 20, on a length of 100, are cut at 0, 10, 20, 30 in
		// the frame and at 0, 10, 90, 100 in the target. On a length of 15 both ends shrink to
		// 7.5, and the middle, left without length, is skipped.
		Cuts(float length, float innerStart, float innerLength, float toLength, bool flip)
		{
			const float start = std::clamp(innerStart, 0.f, length);
			const float end = std::clamp(innerStart + innerLength, start, length);
			float first = start, last = length - end;
			if (const float corners = first + last; corners > toLength) {
				first *= toLength / corners;
				last = toLength - first;
			}
			const float cuts[] = {0, start, end, length};
			std::copy_n(cuts, 4, from);
			// The last part of the frame now comes first, so its cuts run backwards; drawPart then
			// mirrors each part in itself.
			if (flip) {
				std::reverse(std::begin(from), std::end(from));
				std::swap(first, last);
			}
			const float targets[] = {0, first, toLength - last, toLength};
			std::copy_n(targets, 4, this->to);
		}
	};
	const Cuts x(frame.rect.width, inner.x, inner.width, to.width, paint.flipX);
	const Cuts y(frame.rect.height, inner.y, inner.height, to.height, paint.flipY);

	// The stretched part begins and ends in the middle of its outer pixels: a large stretch would otherwise smear the
	// corners' colours far into it.
	const auto cut = [](const Cuts& cuts, int i, float& start, float& length) {
		start = std::min(cuts.from[i], cuts.from[i + 1]);
		length = std::abs(cuts.from[i + 1] - cuts.from[i]);
		if (i == 1 && cuts.to[2] - cuts.to[1] > length) {
			// 10 to 20 becomes 10.5 to 19.5. A middle of one pixel shrinks to a line through its
			// centre, which then fills the whole stretch.
			const float inset = std::min(0.5f, length / 2);
			start += inset;
			length -= 2 * inset;
		}
	};
	for (int row = 0; row < 3; ++row)
		for (int column = 0; column < 3; ++column) {
			// Rows count down from the top, like the frame, while the target has y up: the end of
			// a row is its lower edge.
			const Rect target{to.x + x.to[column], to.getMaxY() - y.to[row + 1], x.to[column + 1] - x.to[column],
			                  y.to[row + 1] - y.to[row]};
			if (!(target.width > 0 && target.height > 0))
				continue;
			Rect part;
			cut(x, column, part.x, part.width);
			cut(y, row, part.y, part.height);
			part.x += frame.rect.x;
			part.y += frame.rect.y;
			drawPart(*frame.texture, part, target, paint);
		}
}

void Canvas::drawTriangles(const Texture* texture, std::span<const Corner> corners, Blend blend)
{
	const Place* place = texture ? &texture->getPlace(atlas_) : nullptr;
	// A texture without room on the machine draws nothing; only a null one means a plain fill.
	if (place && !place->page)
		return;
	for (; corners.size() >= 3; corners = corners.subspan(3)) {
		const Point a = toPixels_.apply(corners[0].at);
		const Point b = toPixels_.apply(corners[1].at), c = toPixels_.apply(corners[2].at);
		if (!isSeen({a, b - a, c - a}))
			continue;
		Vertex* quad = place ? addQuad(*place, blend) : addFill(blend);
		const Point at[] = {a, b, c, c}; // the second triangle is flat
		for (std::size_t i = 0; i < 4; ++i) {
			const Corner& corner = corners[std::min<std::size_t>(i, 2)];
			quad[i].x = at[i].x;
			quad[i].y = at[i].y;
			const ColorF& color = corner.color;
			quad[i].color = {toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)};
			if (place) {
				// Clamped, so that no corner reaches into a neighbour on a shared page. With u =
				// 0.5, a texture 32 wide at x = 64 on a page 512 wide gives (64 + 16) / 512 =
				// 0.15625.
				quad[i].u = (place->x + std::clamp(corner.u, 0.f, 1.f) * float(texture->getWidth())) * place->unitU;
				quad[i].v = (place->y + std::clamp(corner.v, 0.f, 1.f) * float(texture->getHeight())) * place->unitV;
			}
		}
	}
}

// --- fills -----------------------------------------------------------------------------------------------------------

void Canvas::fillRect(const Rect& rect, const ColorF& color)
{
	const Shape shape = toShape(rect);
	const Bytes bytes{toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)};
	if (bytes.a == 0 || !isSeen(shape))
		return;
	Vertex* quad = addFill(Blend::normal);
	const Point high = shape.corner + shape.up;
	const Point at[] = {high, high + shape.right, shape.corner + shape.right, shape.corner};
	for (int i = 0; i < 4; ++i)
		quad[i].x = at[i].x, quad[i].y = at[i].y, quad[i].color = bytes;
}

void Canvas::fillPolygon(std::span<const Point> points, const ColorF& color)
{
	const Bytes bytes{toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)};
	if (bytes.a == 0)
		return;
	// A fan around the first point, two triangles at a time.
	for (std::size_t i = 1; i + 1 < points.size(); i += 2) {
		// Five points give the quads 0, 1, 2, 3 and 0, 3, 4, 4: where no point is left for a
		// second triangle, the last one is repeated and makes it flat. Fewer than three points
		// give nothing.
		const Point at[] = {toPixels_.apply(points[0]), toPixels_.apply(points[i]), toPixels_.apply(points[i + 1]),
		                    toPixels_.apply(points[std::min(i + 2, points.size() - 1)])};
		if (!std::all_of(std::begin(at), std::end(at),
		                 [](Point p) { return std::abs(p.x) < farthest && std::abs(p.y) < farthest; }))
			continue;
		Vertex* quad = addFill(Blend::normal);
		for (int k = 0; k < 4; ++k)
			quad[k].x = at[k].x, quad[k].y = at[k].y, quad[k].color = bytes;
	}
}

// --- playing ---------------------------------------------------------------------------------------------------------

void Canvas::play(SDL_Renderer* renderer, const Transform& further) const
{
	static_assert(sizeof(Bytes) == sizeof(SDL_Color));
	const Vertex* vertices = vertices_.get();
	if (further != Transform{}) {
		static auto& moved = *new std::vector<Vertex>; // kept, so that a frame allocates nothing
		// Moves a copy, so that the recording can be played again with another transform. All
		// canvases share this buffer, and each such call fills it anew.
		moved.assign(vertices, vertices + quads_ * 4);
		for (Vertex& vertex : moved) {
			const Point at = further.apply(Point{vertex.x, vertex.y});
			vertex.x = at.x, vertex.y = at.y;
		}
		vertices = moved.data();
	}

	const Rect* clip = nullptr;
	for (const Run& run : runs_) {
		if (!clip || run.clip != *clip) {
			clip = &run.clip;
			// The further transform acts after the view, as it did on the vertices; otherwise
			// clips and quads would drift apart.
			const Bounds bounds = toBounds(*clip, further * view_);
			const SDL_Rect rect{bounds.left, bounds.top, bounds.right - bounds.left, bounds.bottom - bounds.top};
			SDL_RenderSetClipRect(renderer, &rect);
		}
		const SDL_BlendMode blend = run.blend == Blend::add ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
		if (run.page)
			SDL_SetTextureBlendMode(run.page, blend);
		else
			SDL_SetRenderDrawBlendMode(renderer, blend);
		for (int done = 0; done < run.count; done += mostQuadsACall) {
			const int count = std::min(run.count - done, mostQuadsACall);
			// The start moves on with each call, so the same indices from 0 on fit again: 20000
			// quads go out as 16384 and 3616.
			const Vertex* first = vertices + std::ptrdiff_t(run.first + done) * 4;
			SDL_RenderGeometryRaw(renderer, run.page, &first->x, sizeof(Vertex),
			                      reinterpret_cast<const SDL_Color*>(&first->color), sizeof(Vertex), &first->u,
			                      sizeof(Vertex), count * 4, getQuadIndices(), count * 6, sizeof(std::uint16_t));
		}
	}
	// The last clip would otherwise cut off whatever is drawn next with this renderer.
	SDL_RenderSetClipRect(renderer, nullptr);
}

} // namespace engine
