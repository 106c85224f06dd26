/*
 * Draws pictures from frames, whole or with a stretching inner part. The sprite factories turn
 * files, names, bytes and textures into a `Frame`; but for the masked and the empty sprite they
 * meet in `create(Frame)`, which answers null for an empty frame. A new frame sets the content
 * size, and `draw` hands the canvas the node's own rectangle, so a later `setContentSize` changes
 * the size of the picture.
 */
#include "engine/scene/Sprite.h"

namespace engine {

namespace {

constexpr Point middle{0.5f, 0.5f};

// Takes the shown values, which include what cascading parents hand down.
Canvas::Paint getPaint(const Node& node)
{
	return {node.getShownColor(), std::uint8_t(node.getShownOpacity())};
}

} // namespace

// --- Sprite ----------------------------------------------------------------------------------------------------------

Sprite::Sprite()
{
	setAnchorPoint(middle);
}

bool Sprite::init(Frame frame)
{
	setFrame(std::move(frame));
	return true;
}

Ref<Sprite> Sprite::create()
{
	return make<Sprite>();
}

Ref<Sprite> Sprite::create(std::string_view file)
{
	return create(Frame::of(textures::load(file)));
}

Ref<Sprite> Sprite::createWithFrameName(std::string_view name)
{
	return create(frames::find(name));
}

Ref<Sprite> Sprite::create(Frame frame)
{
	return frame ? make<Sprite>(std::move(frame)) : nullptr;
}

Ref<Sprite> Sprite::create(Ref<Texture> texture, Rect rect)
{
	return create(Frame{std::move(texture), rect});
}

Ref<Sprite> Sprite::createFromBytes(std::string_view bytes)
{
	std::optional<Image> image = Image::decode(bytes);
	return image ? create(Frame::of(Texture::create(std::move(*image)))) : nullptr;
}

Ref<Sprite> Sprite::createMasked(Texture* picture, Texture* mask, Point offset)
{
	return picture && mask
	           ? make<Sprite>(Frame::of(Texture::create(picture->getImage().masked(mask->getImage(), offset))))
	           : create();
}

void Sprite::setFrame(Frame frame)
{
	// An equal frame leaves the content size alone, even one set by hand since; a different frame
	// replaces it.
	if (frame == frame_)
		return;
	frame_ = std::move(frame);
	setContentSize(frame_.getSize());
}

void Sprite::setTexture(Ref<Texture> texture)
{
	setFrame(Frame::of(std::move(texture)));
}

void Sprite::setTextureRect(Rect rect)
{
	// Goes through `setFrame`, so the content size follows the new part.
	setFrame({frame_.texture, rect});
}

void Sprite::draw(Canvas& canvas)
{
	if (!frame_)
		return;
	Canvas::Paint paint = getPaint(*this);
	paint.blend = blend_;
	paint.flipX = flipX_;
	paint.flipY = flipY_;
	canvas.drawFrame(frame_, getOwnRect(), paint);
}

// --- NineSlice -------------------------------------------------------------------------------------------------------

Ref<NineSlice> NineSlice::create(std::string_view file, Rect rect, Rect inner)
{
	Frame frame = Frame::of(textures::load(file));
	if (frame && rect != Rect())
		frame.rect = rect;
	return create(std::move(frame), inner);
}

Ref<NineSlice> NineSlice::create(Frame frame, Rect inner)
{
	return make<NineSlice>(std::move(frame), inner);
}

bool NineSlice::init(Frame frame, Rect inner)
{
	if (!frame)
		return false;
	const Size size = frame.getSize();
	frame_ = std::move(frame);
	// A frame of 30 × 30 without an inner part gets (10, 10, 10, 10). The thirds are taken from
	// the frame's size, so they count within the part that is used, not the whole texture.
	inner_ = inner != Rect() ? inner : Rect{size.width / 3, size.height / 3, size.width / 3, size.height / 3};
	setAnchorPoint(middle);
	setContentSize(size);
	return true;
}

void NineSlice::draw(Canvas& canvas)
{
	// `inner_` stays as it was set while the target is the node's own rectangle, so resizing the
	// node changes only the target.
	canvas.drawNineSlice(frame_, inner_, getOwnRect(), getPaint(*this));
}

// --- SpriteBatch -----------------------------------------------------------------------------------------------------

Ref<SpriteBatch> SpriteBatch::create(std::string_view file, int)
{
	return make<SpriteBatch>(textures::load(file));
}

Ref<SpriteBatch> SpriteBatch::create(Ref<Texture> texture, int)
{
	return make<SpriteBatch>(std::move(texture));
}

// Fails without a texture. The capacity given to `create` goes unused, since the list of children
// grows by itself.
bool SpriteBatch::init(Ref<Texture> texture)
{
	texture_ = std::move(texture);
	return bool(texture_);
}

} // namespace engine
