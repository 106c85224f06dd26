#include "engine/graphics/Texture.h"

#include "engine/base/MainThread.h"
#include "engine/graphics/Workers.h"
#include "engine/storage/Files.h"

#include <future>
#include <map>

namespace engine {

namespace {

/// Up to here, decoding a picture costs little more than handing it to another thread.
constexpr float mostPixelsAtOnce = 100 * 100;

Workers& getDecoders()
{
	static Workers decoders(4);
	return decoders;
}

} // namespace

struct Texture::Decoding {
	std::future<std::optional<Image>> result;
};

Ref<Texture> Texture::create(Image image)
{
	if (image.isEmpty())
		return nullptr;
	Ref<Texture> texture(new Texture);
	texture->setImage(std::move(image));
	return texture;
}

Texture::Texture() = default;

Texture::~Texture()
{
	if (Atlas* atlas = Atlas::get())
		atlas->remove(place_);
}

void Texture::bringTo(Atlas& atlas) const
{
	readImage();
	place_ = atlas.add(image_);
	// Not before the frame ends: what is drawn further on may ask for the pixels, to make a grey button of them.
	if (isAsInFile_ && !isImageUsed_)
		mainThread::post([texture = Weak<Texture>(const_cast<Texture*>(this))] {
			if (texture && texture->isAsInFile_ && !texture->isImageUsed_)
				texture->image_ = {};
		});
}

void Texture::readImage() const
{
	if (!image_.isEmpty())
		return;
	const std::unique_ptr<Decoding> decoding = std::move(decoding_);
	std::optional<Image> image = decoding ? decoding->result.get() : Image::load(path_);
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
	decoding_ = nullptr;
	isAsInFile_ = false;
	width_ = image.getWidth();
	height_ = image.getHeight();
	image_ = std::move(image);
}

// --- the store -------------------------------------------------------------------------------------------------------

struct TextureStore {
	std::map<std::string, Ref<Texture>, std::less<>> textures;
	std::map<std::string, std::vector<Callback<Texture*>>> waiting; // for a path that is being read, or posted
	int formatWithAlpha = 0, formatWithoutAlpha = 0;

	static TextureStore& get()
	{
		static auto* store = new TextureStore; // never destroyed: textures may be dropped until the very end
		return *store;
	}

	Texture* find(const std::string& fullPath) const
	{
		const auto found = textures.find(fullPath);
		return found == textures.end() ? nullptr : found->second.get();
	}

	Ref<Texture> add(const std::string& fullPath, std::optional<Image> image)
	{
		return keep(fullPath, image ? Texture::create(std::move(*image)) : nullptr);
	}

	Ref<Texture> keep(const std::string& fullPath, Ref<Texture> texture)
	{
		if (texture) {
			texture->path_ = fullPath;
			texture->isAsInFile_ = true;
			textures[fullPath] = texture;
		}
		return texture;
	}

	Ref<Texture> load(const std::string& fullPath)
	{
		std::optional<std::string> bytes = files::read(fullPath);
		const std::optional<Size> size = bytes ? Image::measure(*bytes) : std::nullopt;
		if (!size)
			return nullptr;
		if (size->width * size->height <= mostPixelsAtOnce)
			return add(fullPath, Image::decode(*bytes));

		const auto task = std::make_shared<std::packaged_task<std::optional<Image>()>>(
		    [bytes = std::move(*bytes)] { return Image::decode(bytes); });
		const Ref<Texture> texture(new Texture);
		texture->width_ = int(size->width);
		texture->height_ = int(size->height);
		texture->decoding_ = std::make_unique<Texture::Decoding>(task->get_future());
		getDecoders().doFirst([task] { (*task)(); });
		return keep(fullPath, texture);
	}

	void uploadAll(Atlas& atlas) const
	{
		for (const auto& [path, texture] : textures) {
			texture->getPlace(atlas);
			if (texture->isAsInFile_ && !texture->isImageUsed_)
				texture->image_ = {}; // at once: the next page can have its memory
		}
	}

	static void finish(const std::string& fullPath, std::optional<Image> image)
	{
		TextureStore& store = get();
		Ref<Texture> texture = store.find(fullPath);
		if (!texture)
			texture = store.add(fullPath, std::move(image));
		auto waiting = store.waiting.extract(fullPath);
		if (waiting)
			for (const Callback<Texture*>& completion : waiting.mapped())
				completion(texture);
	}
};

namespace textures {

Ref<Texture> load(std::string_view path)
{
	TextureStore& store = TextureStore::get();
	const std::string fullPath = files::getFullPath(path);
	if (Texture* texture = store.find(fullPath))
		return texture;
	return store.load(fullPath);
}

void loadInBackground(std::string_view path, Callback<Texture*> completion)
{
	TextureStore& store = TextureStore::get();
	std::string fullPath = files::getFullPath(path);
	std::vector<Callback<Texture*>>& waiting = store.waiting[fullPath];
	waiting.push_back(std::move(completion));
	if (waiting.size() > 1)
		return;
	if (store.find(fullPath)) {
		mainThread::post([fullPath] { TextureStore::finish(fullPath, std::nullopt); });
		return;
	}
	getDecoders().doLast([fullPath] {
		const auto image = std::make_shared<std::optional<Image>>(Image::load(fullPath));
		mainThread::post([fullPath, image] { TextureStore::finish(fullPath, std::move(*image)); });
	});
}

Ref<Texture> find(std::string_view path)
{
	return TextureStore::get().find(files::getFullPath(path));
}

void drop(std::string_view path)
{
	TextureStore::get().textures.erase(files::getFullPath(path));
}

void dropAll()
{
	TextureStore::get().textures.clear();
}

void uploadAll()
{
	if (Atlas* const atlas = Atlas::get())
		TextureStore::get().uploadAll(*atlas);
}

void setPreferredFormat(int withAlpha, int withoutAlpha)
{
	TextureStore::get().formatWithAlpha = withAlpha;
	TextureStore::get().formatWithoutAlpha = withoutAlpha;
}

int getPreferredFormatWithAlpha()
{
	return TextureStore::get().formatWithAlpha;
}

int getPreferredFormatWithoutAlpha()
{
	return TextureStore::get().formatWithoutAlpha;
}

} // namespace textures
} // namespace engine
