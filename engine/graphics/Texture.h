// A picture that can be drawn, and the store that shares them by path.
#pragma once

#include "engine/base/Callback.h"
#include "engine/graphics/Image.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Texture : public Object {
public:
	static Ref<Texture> create(Image image);
	~Texture() override;

	/// In pixels, which are points: the content scale factor is 1.
	int getWidth() const { return width_; }
	int getHeight() const { return height_; }
	Size getSize() const { return {float(width_), float(height_)}; }
	/// Where it came from; empty when it was made in memory.
	const std::string& getPath() const { return path_; }

	/// The pixels, read again from the file if need be; empty when that is gone.
	Image getImage() const;
	/// Replaces all pixels; whoever shows the texture shows the new ones.
	void setImage(Image image);

private:
	friend class Canvas;
	friend struct TextureAccess; // graphics/TextureAccess.h, for the files beside this one
	Texture();

	struct Pixels; // the renderer's side of it
	std::unique_ptr<Pixels> pixels_;
	int width_ = 0, height_ = 0;
	std::string path_;
};

namespace textures {

/// The texture of a file (full path, or relative name of a packed file), loaded now unless it is there already.
/// Null when it can't be read.
Ref<Texture> load(std::string_view path);

/// Reads the file on another thread. One completion for each request, in a later frame, also when the texture is there
/// already, and with null when it can't be read.
void loadInBackground(std::string_view path, Callback<Texture*> completion);

/// Without loading.
Ref<Texture> find(std::string_view path);

/// Dropping a texture doesn't disturb what shows it; the next load reads the file again.
void drop(std::string_view path);
void dropAll();

/// The preferred formats for pictures with and without alpha (0 = 32 bit, 2 = 16 bit without alpha, 6 = 16 bit with
/// alpha). Kept and given back; all pictures are drawn in 32 bit.
void setPreferredFormat(int withAlpha, int withoutAlpha);
int getPreferredFormatWithAlpha();
int getPreferredFormatWithoutAlpha();

} // namespace textures
} // namespace engine
