#include "engine/graphics/ScaledParts.h"

#include "engine/graphics/Screen.h"

#include <SDL.h>

namespace engine {

/// Of all copies together: the game's picture some times over, and in a small window as much as in a plain one.
static std::int64_t getMostPixels()
{
	constexpr float pictures = 7;
	const Size size = Screen::get()->getDesignSize();
	const float scale = std::max(Screen::get()->getScale(), 1.f);
	return std::int64_t(pictures * size.width * scale * size.height * scale);
}

SDL_Texture* ScaledParts::get(SDL_Texture* page, const Rect& part, int width, int height)
{
	const Key key{page, part.x, part.y, part.width, part.height, width, height};
	auto found = copies_.find(key);
	if (found == copies_.end()) {
		const std::int64_t pixels = std::int64_t(width) * height;
		const std::int64_t most = getMostPixels();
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
	SDL_Texture* const target = SDL_GetRenderTarget(renderer_);
	SDL_Rect clip{}; // SDL forgets that of a texture when it draws on another one
	SDL_RenderGetClipRect(renderer_, &clip);
	const bool isClipped = SDL_RenderIsClipEnabled(renderer_);
	SDL_BlendMode blend = SDL_BLENDMODE_NONE;
	SDL_GetTextureBlendMode(key.page, &blend);
	SDL_SetRenderTarget(renderer_, copy);
	SDL_SetTextureBlendMode(key.page, SDL_BLENDMODE_NONE);
	const float right = float(key.width), bottom = float(key.height);
	const float endU = key.x + key.partWidth, endV = key.y + key.partHeight;
	constexpr SDL_Color white{255, 255, 255, 255};
	const SDL_Vertex corners[] = {{{0, 0}, white, {key.x, key.y}},
	                              {{right, 0}, white, {endU, key.y}},
	                              {{right, bottom}, white, {endU, endV}},
	                              {{0, bottom}, white, {key.x, endV}}};
	constexpr int indices[] = {0, 1, 2, 0, 2, 3};
	SDL_RenderGeometry(renderer_, key.page, corners, 4, indices, 6);
	SDL_SetRenderTarget(renderer_, target);
	SDL_RenderSetClipRect(renderer_, isClipped ? &clip : nullptr);
	SDL_SetTextureBlendMode(key.page, blend);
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
