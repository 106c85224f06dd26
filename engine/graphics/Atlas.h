// Where pictures lie on the machine's side. Small ones and glyphs share large pages, so that whatever stands side by
// side on the screen mostly reaches the machine in one call; a large one has a page of its own.
#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/ScaledParts.h"
#include "engine/graphics/Shelves.h"

#include <cstdint>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

/// What a picture takes of a page.
struct Place {
	SDL_Texture* page = nullptr;
	/// The top left corner and the width that it takes, in pixels.
	float x = 0, y = 0;
	int width = 0;
	/// How much of the page's width and height one pixel is.
	float unitU = 0, unitV = 0;
	/// Shared pages are white at this part of both their sides, for plain fills; 0 elsewhere.
	float white = 0;
	/// Nothing behind it shows through. Only told to the software renderer, for pictures with a page of their own.
	bool isOpaque = false;
	/// Places of an earlier renderer, or from before its context was lost, hold nothing any more.
	unsigned era = 0;
};

class Atlas {
public:
	explicit Atlas(SDL_Renderer* renderer);
	~Atlas();
	Atlas(const Atlas&) = delete;
	Atlas& operator=(const Atlas&) = delete;

	/// The one of the open screen, or null.
	static Atlas* get();

	/// SDL's software renderer draws plain fills faster than textured ones.
	bool isSoftware() const { return isSoftware_; }

	/// Never 0.
	unsigned getEra() const { return era_; }

	/// Uploads a picture. Without a page when the machine has no room for it.
	Place add(const Image& image);
	/// The room is used again only after `tidy`, so that a frame which is still to be shown keeps its pictures.
	void remove(const Place& place);
	/// Called between two frames.
	void tidy();

	/// Forgets everything and begins a new era.
	void reset();

	/// Counts up whenever a part of a page changes.
	unsigned getUploads() const { return uploads_; }
	/// For the software renderer.
	ScaledParts& getScaledParts() { return scaledParts_; }

	/// The white spot of a shared page. Without a page when there is none yet.
	Place getWhite() const;

private:
	struct Page {
		SDL_Texture* texture;
		int side;
		Shelves shelves;
	};
	SDL_Texture* createTexture(int width, int height, bool isOpaque = false);
	bool addSharedPage();
	Place addShared(const Image& image);
	Place addOwn(const Image& image);
	/// With so many pixels of the edge repeated around it.
	void upload(SDL_Texture* page, int x, int y, const Image& image, int border);

	SDL_Renderer* renderer_;
	bool isSoftware_ = false;
	unsigned era_, uploads_ = 0;
	ScaledParts scaledParts_;
	std::vector<Page> pages_;
	std::vector<SDL_Texture*> own_; // pages of single pictures
	std::vector<Place> removed_;
	std::vector<std::uint32_t> staging_;
};

} // namespace engine
