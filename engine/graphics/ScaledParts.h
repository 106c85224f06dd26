// Parts of pages in the size in which they are shown, for SDL's software renderer. By itself it scales a picture anew
// in each frame, which takes longer than drawing it, and where it cuts one it shifts the rest by a fraction of a pixel.
#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <map>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class ScaledParts {
public:
	explicit ScaledParts(SDL_Renderer* renderer) : renderer_(renderer) {}
	~ScaledParts() { clear(); }
	ScaledParts(const ScaledParts&) = delete;
	ScaledParts& operator=(const ScaledParts&) = delete;

	/// A texture that holds only this part, in whole pixels of the page, and mirrored when its size is negative. To be
	/// drawn at once: others may need its room. Null when it is larger than all of that.
	SDL_Texture* get(SDL_Texture* page, const Rect& part, int width, int height);
	/// The page has changed, or goes.
	void drop(SDL_Texture* page);
	/// Called between two frames.
	void tidy();
	void clear();

private:
	struct Key {
		SDL_Texture* page;
		float x, y, partWidth, partHeight;
		int width, height;
		auto operator<=>(const Key&) const = default;
	};
	struct Copy {
		SDL_Texture* texture = nullptr;
		unsigned lastFrame = 0;
	};
	using Copies = std::map<Key, Copy>;
	Copies::iterator remove(Copies::iterator copy);
	SDL_Texture* create(const Key& key) const;

	SDL_Renderer* renderer_;
	Copies copies_;
	unsigned frame_ = 0;
	std::int64_t pixels_ = 0;
};

} // namespace engine
