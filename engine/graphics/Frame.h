// A named part of a sheet, and the one store of them for the whole program.
//
// A sheet is a picture with a JSON file beside it that names its frames (docs/sheets.md).
#pragma once

#include "engine/graphics/Texture.h"

namespace engine {

/// What a picture shows: a rectangle of a texture, counted in pixels from the top left.
struct Frame {
	Ref<Texture> texture;
	Rect rect;

	/// The whole texture.
	static Frame of(Ref<Texture> texture);

	Size getSize() const { return rect.getSize(); }
	explicit operator bool() const { return bool(texture); }
	bool operator==(const Frame& other) const { return texture.get() == other.texture.get() && rect == other.rect; }
};

namespace frames {

/// An empty frame when the name is unknown.
Frame find(std::string_view name);
bool has(std::string_view name);

/// Puts a frame under a name. Whatever is built later shows it; what is on screen stays as it is.
void set(std::string_view name, Frame frame);

/// Adds all frames of a sheet file. A name that is taken stays as it is, since the game may have put another picture
/// behind it. False, with one log line, when the file is missing or broken; then nothing is added. Twice is harmless.
bool addSheet(std::string_view path);

void drop(std::string_view name);
/// Forgets all of them; what is on screen goes on, and the next load of a layout or armature brings its sheets back.
void dropAll();

} // namespace frames
} // namespace engine
