#include "engine/graphics/Texture.h"

namespace engine {

Ref<Texture> Texture::create(Image image)
{
	if (image.isEmpty())
		return nullptr;
	Ref<Texture> texture(new Texture);
	texture->setImage(std::move(image));
	return texture;
}

Texture::~Texture()
{
	if (Atlas* atlas = Atlas::get())
		atlas->remove(place_);
}

void Texture::bringTo(Atlas& atlas) const
{
	readImage();
	place_ = atlas.add(image_);
	if (isAsInFile_ && !isImageUsed_)
		image_ = {};
}

void Texture::readImage() const
{
	if (!image_.isEmpty())
		return;
	std::optional<Image> image = Image::load(path_);
	// The frames that show a part of it were counted in the old size.
	if (image && image->getWidth() == width_ && image->getHeight() == height_)
		image_ = std::move(*image);
}

Image Texture::getImage() const
{
	readImage();
	isImageUsed_ = true;
	return image_;
}

void Texture::setImage(Image image)
{
	if (image.isEmpty())
		return;
	if (Atlas* atlas = Atlas::get())
		atlas->remove(place_);
	place_ = {};
	isAsInFile_ = false;
	width_ = image.getWidth();
	height_ = image.getHeight();
	image_ = std::move(image);
}

} // namespace engine
