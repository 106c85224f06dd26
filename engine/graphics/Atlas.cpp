#include "engine/graphics/Atlas.h"

#include "engine/base/Log.h"

#include <SDL.h>

namespace engine {

namespace {

/// Larger pictures get a page of their own: sharing wouldn't save calls enough to pay for the gaps that they leave.
constexpr int mostSharedSide = 512, mostSharedArea = 320 * 320;
/// Of the first shared page, which is enough for a simple screen, and of all further ones. The software renderer gains
/// nothing by large pages, and clears each new one at once.
constexpr int firstSide = 1024, furtherSide = 2048;
/// Repeated around shared pictures, so that scaled and turned ones don't take in their neighbours' colours.
constexpr int border = 1;
constexpr int whiteSide = 4;
/// Pixels for which room is kept between uploads: a full screen's.
constexpr std::size_t mostStaged = 1 << 20;

/// The middle of the white spot.
float getWhiteAt(int side)
{
	return float(whiteSide / 2) / float(side);
}

Atlas* current = nullptr;
unsigned lastEra = 0;

/// As the machine keeps it: alpha in the highest byte, blue in the lowest.
std::uint32_t pack(Image::Pixel pixel)
{
	return std::uint32_t(pixel.a) << 24 | std::uint32_t(pixel.r) << 16 | std::uint32_t(pixel.g) << 8 | pixel.b;
}

constexpr std::uint32_t visible = 0xFF000000;

/// The mean colour of the visible pixels around a place, itself clear.
std::uint32_t mixNeighbors(const std::uint32_t* const (&rows)[3], int x, int width)
{
	std::uint32_t r = 0, g = 0, b = 0, count = 0;
	for (const std::uint32_t* row : rows)
		for (int column = std::max(x - 1, 0); column <= std::min(x + 1, width - 1); ++column)
			if (const std::uint32_t pixel = row[column]; pixel & visible) {
				r += pixel >> 16 & 0xFF, g += pixel >> 8 & 0xFF, b += pixel & 0xFF;
				++count;
			}
	return r / count << 16 | g / count << 8 | b / count;
}

/// Gives clear pixels beside visible ones a colour like theirs. Scaling mixes neighbours, and a clear pixel that is
/// black inside would draw a dark rim around the picture.
void colorRim(std::uint32_t* pixels, int width, int height, int stride)
{
	std::vector<std::uint32_t> columns(std::size_t(width) + 2); // what three pixels above each other have, from -1 on
	for (int y = 0; y < height; ++y) {
		std::uint32_t* row = pixels + std::ptrdiff_t(y) * stride;
		if (std::all_of(row, row + width, [](std::uint32_t pixel) { return pixel & visible; }))
			continue;
		const std::uint32_t* const rows[] = {y > 0 ? row - stride : row, row, y + 1 < height ? row + stride : row};
		for (int x = 0; x < width; ++x)
			columns[std::size_t(x) + 1] = rows[0][x] | rows[1][x] | rows[2][x];
		const std::uint32_t* near = columns.data();
		for (int x = 0; x < width; ++x, ++near)
			if (!(row[x] & visible) && ((near[0] | near[1] | near[2]) & visible))
				row[x] = mixNeighbors(rows, x, width);
	}
}

} // namespace

Atlas::Atlas(SDL_Renderer* renderer) : renderer_(renderer), era_(++lastEra), scaledParts_(renderer)
{
	SDL_RendererInfo info{};
	SDL_GetRendererInfo(renderer, &info);
	isSoftware_ = info.flags & SDL_RENDERER_SOFTWARE;
	current = this;
}

Atlas::~Atlas()
{
	reset();
	current = nullptr;
}

Atlas* Atlas::get()
{
	return current;
}

SDL_Texture* Atlas::createTexture(int width, int height, bool isOpaque)
{
	// Opaque ones have the window's own format, so that they reach it in one step.
	// For its software renderer SDL 3 packs static ones, and anew whenever their colour or a pixel changes.
	SDL_Texture* texture =
	    SDL_CreateTexture(renderer_, isOpaque ? SDL_PIXELFORMAT_RGB888 : SDL_PIXELFORMAT_ARGB8888,
	                      isSoftware_ ? SDL_TEXTUREACCESS_STREAMING : SDL_TEXTUREACCESS_STATIC, width, height);
	if (!texture) {
		log::writeOnce(LogLevel::error, "no room for a picture of %d x %d: %s", width, height, SDL_GetError());
		return nullptr;
	}
	SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
	return texture;
}

bool Atlas::addSharedPage()
{
	const int side = pages_.empty() || isSoftware_ ? firstSide : furtherSide;
	SDL_Texture* texture = createTexture(side, side);
	if (!texture)
		return false;
	Page& page = pages_.emplace_back(Page{texture, side, Shelves(side, side)});
	Image white(whiteSide, whiteSide);
	std::fill_n(white.getRow(0), whiteSide * whiteSide, Image::Pixel{255, 255, 255, 255});
	page.shelves.take(whiteSide, whiteSide); // the first one lies in the corner
	upload(texture, 0, 0, white, 0);
	return true;
}

Place Atlas::getWhite() const
{
	if (pages_.empty())
		return {.era = era_};
	return {.page = pages_.front().texture, .white = getWhiteAt(pages_.front().side), .era = era_};
}

Place Atlas::addShared(const Image& image)
{
	const int width = image.getWidth() + 2 * border, height = image.getHeight() + 2 * border;
	do {
		for (Page& page : pages_)
			if (const auto spot = page.shelves.take(width, height)) {
				upload(page.texture, spot->x, spot->y, image, border);
				const float unit = 1 / float(page.side);
				return {.page = page.texture,
				        .x = float(spot->x + border),
				        .y = float(spot->y + border),
				        .width = width,
				        .unitU = unit,
				        .unitV = unit,
				        .white = getWhiteAt(page.side),
				        .era = era_};
			}
	} while (addSharedPage());
	return {.era = era_};
}

Place Atlas::addOwn(const Image& image)
{
	// For the software renderer, parts of the page are cut to whole pixels. A hair's breadth further in, none gets lost
	// by rounding; the page needs a pixel more for that.
	const float hair = isSoftware_ ? 1.f / 64 : 0;
	const int width = image.getWidth() + isSoftware_, height = image.getHeight() + isSoftware_;
	const Image::Pixel* const pixels = image.getRow(0);
	const bool isOpaque = isSoftware_ && std::all_of(pixels, pixels + image.getWidth() * image.getHeight(),
	                                                 [](Image::Pixel pixel) { return pixel.a == 255; });
	SDL_Texture* texture = createTexture(width, height, isOpaque);
	if (!texture)
		return {.era = era_};
	own_.push_back(texture);
	upload(texture, 0, 0, image, 0);
	return {.page = texture,
	        .x = hair,
	        .y = hair,
	        .width = width,
	        .unitU = 1 / float(width),
	        .unitV = 1 / float(height),
	        .isOpaque = isOpaque,
	        .era = era_};
}

Place Atlas::add(const Image& image)
{
	if (image.isEmpty())
		return {.era = era_};
	const bool isSmall = std::max(image.getWidth(), image.getHeight()) <= mostSharedSide &&
	                     image.getWidth() * image.getHeight() <= mostSharedArea;
	return isSmall ? addShared(image) : addOwn(image);
}

void Atlas::upload(SDL_Texture* page, int x, int y, const Image& image, int around)
{
	const int width = image.getWidth(), height = image.getHeight(), stride = width + 2 * around;
	const auto getRow = [&](int row) { return staging_.data() + std::ptrdiff_t(row + around) * stride; };
	staging_.resize(std::size_t(stride) * std::size_t(height + 2 * around));
	for (int row = 0; row < height; ++row)
		std::transform(image.getRow(row), image.getRow(row) + width, getRow(row) + around, pack);
	colorRim(getRow(0) + around, width, height, stride);
	for (int row = 0; around > 0 && row < height; ++row) {
		std::fill_n(getRow(row), around, getRow(row)[around]);
		std::fill_n(getRow(row) + around + width, around, getRow(row)[around + width - 1]);
	}
	for (int i = 1; i <= around; ++i) {
		std::copy_n(getRow(0), stride, getRow(-i));
		std::copy_n(getRow(height - 1), stride, getRow(height - 1 + i));
	}

	++uploads_;
	scaledParts_.drop(page);
	const SDL_Rect rect{x, y, stride, height + 2 * around};
	if (SDL_UpdateTexture(page, &rect, staging_.data(), stride * int(sizeof(std::uint32_t))) != 0)
		log::writeOnce(LogLevel::error, "a picture can't be handed to the machine: %s", SDL_GetError());
	if (staging_.size() > mostStaged)
		staging_ = {};
}

void Atlas::remove(const Place& place)
{
	if (place.page && place.era == era_)
		removed_.push_back(place);
}

void Atlas::tidy()
{
	for (const Place& place : removed_)
		if (place.white > 0) {
			for (Page& page : pages_)
				if (page.texture == place.page)
					page.shelves.giveBack({int(place.x) - border, int(place.y) - border}, place.width);
		} else {
			std::erase(own_, place.page);
			scaledParts_.drop(place.page);
			SDL_DestroyTexture(place.page);
		}
	removed_.clear();
	scaledParts_.tidy();
}

void Atlas::reset()
{
	scaledParts_.clear();
	for (SDL_Texture* texture : own_)
		SDL_DestroyTexture(texture);
	for (const Page& page : pages_)
		SDL_DestroyTexture(page.texture);
	own_.clear();
	pages_.clear();
	removed_.clear();
	era_ = ++lastEra;
}

} // namespace engine
