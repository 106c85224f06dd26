// A picture that can be drawn, and the store that shares them by path.
//
// All textures together have a budget, so that no number of files, however small, takes the machine's memory. A new one
// may take a quarter of what is left of it: huge pictures are refused long before small ones. The game's own fullest
// screens stay far below. Before a picture is refused, those go from the store that nobody shows.
#pragma once

#include "engine/base/Callback.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/Image.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Texture : public Object {
public:
	/// Null for an empty picture, and for one that finds no room.
	static Ref<Texture> create(Image image);
	~Texture() override;

	/// In pixels, which are points: the content scale factor is 1.
	int getWidth() const { return width_; }
	int getHeight() const { return height_; }
	Size getSize() const { return {float(width_), float(height_)}; }
	/// The full path of the file that it came from; empty when it was made in memory.
	const std::string& getPath() const { return path_; }

	/// The pixels, read again from the file if need be; empty when that is gone. From then on they stay at hand.
	Image getImage() const;
	/// Replaces all pixels; whoever shows the texture shows the new ones. An empty picture is not taken.
	void setImage(Image image);

	/// Where it lies on the machine's side, brought there if need be. Without a page when that can't be done.
	const Place& getPlace(Atlas& atlas) const
	{
		if (place_.era != atlas.getEra())
			bringTo(atlas);
		return place_;
	}

private:
	friend struct TextureStore;
	struct Decoding;
	Texture();
	void bringTo(Atlas& atlas) const;
	void readImage() const;
	void setSize(int width, int height);
	static bool findRoom(int width, int height);

	/// Of all textures, and their budget: four times what the game holds at its fullest.
	static std::int64_t pixelsInUse_;
	static constexpr std::int64_t mostPixelsInUse = 64 << 20;

	mutable Place place_;
	mutable Image image_;
	mutable std::unique_ptr<Decoding> decoding_; // of `image_`, on another thread
	/// The time of the file whose pixels couldn't be read: it is tried again once it has changed.
	mutable std::optional<std::int64_t> brokenSince_;
	int width_ = 0, height_ = 0;
	std::string path_;
	bool isAsInFile_ = false;          // then its pixels aren't kept once it was drawn …
	mutable bool isImageUsed_ = false; // … unless somebody has asked for them
};

namespace textures {

/// The texture of a file (full path, or relative name of a packed file), loaded now unless it is there already.
/// Null when it can't be read or finds no room. A large one is decoded on another thread until its pixels are first
/// needed, so that the pictures of a screen are decoded side by side, and while its widgets are built.
Ref<Texture> load(std::string_view path);

/// Reads the file on another thread. One completion for each request, in a later frame, also when the texture is there
/// already, and with null when it can't be read.
void loadInBackground(std::string_view path, Callback<Texture*> completion);

/// Without loading.
Ref<Texture> find(std::string_view path);

/// Dropping a texture doesn't disturb what shows it; the next load reads the file again.
void drop(std::string_view path);
void dropAll();

/// A texture reaches the machine when it is first drawn, and a large one holds that frame up. This brings all of the
/// store there now, for a moment in which nobody minds the wait. Nothing without a screen.
void uploadAll();

/// The preferred formats for pictures with and without alpha (0 = 32 bit, 2 = 16 bit without alpha, 6 = 16 bit with
/// alpha). Kept and given back; all pictures are drawn in 32 bit.
void setPreferredFormat(int withAlpha, int withoutAlpha);
int getPreferredFormatWithAlpha();
int getPreferredFormatWithoutAlpha();

} // namespace textures
} // namespace engine
