// A picture on the stage. Its anchor starts in the middle; its children count from its lower left corner.
#pragma once

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Frame.h"
#include "engine/scene/Node.h"

namespace engine {

class Sprite : public Node {
public:
	/// A holder of size 0 without a picture.
	static Ref<Sprite> create();
	/// A file by full path, or a packed one by relative name. Null when it is missing or only half written.
	static Ref<Sprite> create(std::string_view file);
	static Ref<Sprite> createWithFrameName(std::string_view name);
	static Ref<Sprite> create(Frame frame);
	/// The rectangle counts from the texture's top left.
	static Ref<Sprite> create(Ref<Texture> texture, Rect rect);
	/// PNG or JPEG bytes.
	static Ref<Sprite> createFromBytes(std::string_view bytes);
	/// `picture` with the mask's shape (see Image::masked); an empty sprite when either is missing.
	static Ref<Sprite> createMasked(Texture* picture, Texture* mask, Point offset = {});

	Sprite();
	bool init() override { return true; }
	bool init(Frame frame);

	/// Takes the frame's size; its place, anchor and the rest stay. An empty frame shows nothing.
	void setFrame(Frame frame);
	const Frame& getFrame() const { return frame_; }
	/// The whole texture, at its size.
	void setTexture(Ref<Texture> texture);
	Texture* getTexture() const { return frame_.texture.get(); }
	/// Another part of the same texture.
	void setTextureRect(Rect rect);

	void setFlipX(bool flip) { flipX_ = flip; }
	void setFlipY(bool flip) { flipY_ = flip; }
	void setBlend(Blend blend) { blend_ = blend; }

	void draw(Canvas& canvas) override;

private:
	Frame frame_;
	Blend blend_ = Blend::normal;
	bool flipX_ = false, flipY_ = false;
};

/// A picture whose inner part stretches.
class NineSlice : public Node {
public:
	/// `rect` is the part of the picture that is used, `inner` the part of that which stretches, counted from its top
	/// left: (0, 0, 30, 30) and (4, 4, 22, 22). Empty rectangles mean the whole picture, and its middle third.
	static Ref<NineSlice> create(std::string_view file, Rect rect = {}, Rect inner = {});
	static Ref<NineSlice> create(Frame frame, Rect inner = {});
	bool init(Frame frame, Rect inner);

	void draw(Canvas& canvas) override;

private:
	Frame frame_;
	Rect inner_;
};

/// Holds many sprites of one texture. They draw in one call with or without it; it keeps them together and takes new
/// ones past its stated capacity.
class SpriteBatch : public Node {
public:
	static Ref<SpriteBatch> create(std::string_view file, int capacity = 29);
	static Ref<SpriteBatch> create(Ref<Texture> texture, int capacity = 29);
	bool init(Ref<Texture> texture);
	Texture* getTexture() const { return texture_.get(); }

private:
	Ref<Texture> texture_;
};

} // namespace engine
