/*
 * Keeps parts of pages as textures already scaled to the size in which they are drawn. `get` looks
 * a copy up by page, part and size; on a miss it drops the copies unused for longest until there
 * is room, and has `create` draw a new one. `pixels_` follows each copy that comes or goes. `tidy`
 * has to run between frames, because its counter is what tells recent copies from old ones.
 */
#include "engine/graphics/ScaledParts.h"

#include "engine/graphics/Screen.h"

#include <SDL.h>

#include <vector>

namespace engine {

/// Of all copies together: the game's picture some times over, and in a small window as much as in a plain one.
static std::int64_t getMostPixels()
{
	// A design of 800 x 600 at scale 2 allows 7 * 1600 * 1200 = 13,440,000 pixels.
	constexpr float pictures = 7;
	const Size size = Screen::get()->getDesignSize();
	const float scale = std::max(Screen::get()->getScale(), 1.f);
	return std::int64_t(pictures * size.width * scale * size.height * scale);
}

/// Of the texture that is being drawn on. SDL 3 could do it, but loses colour where a picture is half transparent.
static void mirror(SDL_Renderer* renderer, SDL_Texture* target, bool isAcross, bool isUpsideDown)
{
	Uint32 format = 0;
	int width = 0, height = 0;
	SDL_QueryTexture(target, &format, nullptr, &width, &height);
	// Relies on a format with four bytes a pixel.
	std::vector<std::uint32_t> pixels(std::size_t(width) * std::size_t(height));
	const int pitch = width * int(sizeof(std::uint32_t));
	SDL_RenderReadPixels(renderer, nullptr, format, pixels.data(), pitch);
	if (isUpsideDown)
		std::ranges::reverse(pixels); // which mirrors it across, too
	// Reversing everything mirrors both ways, so upside down alone needs its rows turned back, and
	// across alone needs only this.
	if (isAcross != isUpsideDown)
		for (auto row = pixels.begin(); row != pixels.end(); row += width)
			std::reverse(row, row + width);
	SDL_UpdateTexture(target, nullptr, pixels.data(), pitch);
}

SDL_Texture* ScaledParts::get(SDL_Texture* page, const Rect& part, int width, int height)
{
	const Key key{page, part.x, part.y, part.width, part.height, width, height};
	auto found = copies_.find(key);
	if (found == copies_.end()) {
		const std::int64_t pixels = std::int64_t(width) * height;
		const std::int64_t most = getMostPixels();
		// Also lets the loop below end: without it, the loop could run out of copies to remove.
		if (pixels > most)
			return nullptr;
		while (pixels_ + pixels > most) // what was drawn longest ago goes
			remove(std::ranges::min_element(copies_, {}, [](const auto& each) { return each.second.lastFrame; }));
		SDL_Texture* const texture = create(key);
		if (!texture)
			return nullptr;
		found = copies_.emplace(key, Copy{texture}).first;
		pixels_ += pixels;
	}
	found->second.lastFrame = frame_;
	return found->second.texture;
}

SDL_Texture* ScaledParts::create(const Key& key) const
{
	Uint32 format = 0;
	SDL_QueryTexture(key.page, &format, nullptr, nullptr, nullptr);
	SDL_Texture* const copy = SDL_CreateTexture(renderer_, format, SDL_TEXTUREACCESS_TARGET, key.width, key.height);
	if (!copy)
		return nullptr;
	// `get` may come in the middle of drawing, so target and clip are put back at the end.
	SDL_Texture* const target = SDL_GetRenderTarget(renderer_);
	SDL_Rect clip{}; // SDL forgets that of a texture when it draws on another one
	SDL_RenderGetClipRect(renderer_, &clip);
	const bool isClipped = SDL_RenderIsClipEnabled(renderer_);
	SDL_SetRenderTarget(renderer_, copy);
	// Copies colour and alpha unblended and untinted. The page keeps these settings, so whoever
	// draws it next must set its own.
	SDL_SetTextureBlendMode(key.page, SDL_BLENDMODE_NONE);
	SDL_SetTextureColorMod(key.page, 255, 255, 255);
	SDL_SetTextureAlphaMod(key.page, 255);
	// A part at x = 50 with width -20 covers 30 to 50.
	const SDL_Rect part{int(std::min(key.x, key.x + key.partWidth)), int(std::min(key.y, key.y + key.partHeight)),
	                    int(std::abs(key.partWidth)), int(std::abs(key.partHeight))};
	SDL_RenderCopy(renderer_, key.page, &part, nullptr);
	if (key.partWidth < 0 || key.partHeight < 0)
		mirror(renderer_, copy, key.partWidth < 0, key.partHeight < 0);
	SDL_SetRenderTarget(renderer_, target);
	SDL_RenderSetClipRect(renderer_, isClipped ? &clip : nullptr);
	return copy;
}

ScaledParts::Copies::iterator ScaledParts::remove(Copies::iterator copy)
{
	SDL_DestroyTexture(copy->second.texture);
	pixels_ -= std::int64_t(copy->first.width) * copy->first.height;
	return copies_.erase(copy);
}

void ScaledParts::drop(SDL_Texture* page)
{
	constexpr float least = -1;
	// Keys sort by page first, so a page's copies are neighbours. `remove` returns the next one.
	for (auto copy = copies_.lower_bound({page, least, 0, 0, 0, 0, 0});
	     copy != copies_.end() && copy->first.page == page;)
		copy = remove(copy);
}

void ScaledParts::tidy()
{
	++frame_;
}

void ScaledParts::clear()
{
	while (!copies_.empty())
		remove(copies_.begin());
}

} // namespace engine
