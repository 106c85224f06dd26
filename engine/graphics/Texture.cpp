#include "engine/graphics/Texture.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/graphics/Workers.h"
#include "engine/storage/Files.h"

#include <atomic>
#include <filesystem>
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

/// A picture that was read ahead and waits for the main thread, which may be busy: those that wait have a bound
/// together. One beyond it isn't decoded.
class ReadAhead {
public:
	explicit ReadAhead(const std::string& path)
	{
		constexpr std::int64_t mostPixels = 32 << 20;
		const std::optional<std::string> bytes = files::read(path);
		const std::optional<Size> size = bytes ? Image::measure(*bytes) : std::nullopt;
		if (!size)
			return;
		pixels_ = std::int64_t(size->width) * std::int64_t(size->height);
		isLeftOut = (waiting_ += pixels_) > mostPixels;
		if (isLeftOut)
			waiting_ -= std::exchange(pixels_, 0);
		else
			image = Image::decode(*bytes);
	}
	~ReadAhead() { waiting_ -= pixels_; }
	ReadAhead(const ReadAhead&) = delete;
	ReadAhead& operator=(const ReadAhead&) = delete;

	std::optional<Image> image;
	bool isLeftOut = false;

private:
	static inline std::atomic<std::int64_t> waiting_ = 0;
	std::int64_t pixels_ = 0;
};

} // namespace

struct Texture::Decoding {
	using Task = std::packaged_task<std::optional<Image>()>;
	std::shared_ptr<Task> task; // isn't begun any more once the texture has gone
	std::future<std::optional<Image>> result = task->get_future();
};

std::int64_t Texture::pixelsInUse_ = 0;

Ref<Texture> Texture::create(Image image)
{
	if (image.isEmpty() || !findRoom(image.getWidth(), image.getHeight()))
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
	setSize(0, 0);
}

void Texture::setSize(int width, int height)
{
	pixelsInUse_ += std::int64_t(width) * height - std::int64_t(width_) * height_;
	width_ = width;
	height_ = height;
}

void Texture::bringTo(Atlas& atlas) const
{
	readImage();
	place_ = image_.isEmpty() ? Place() : atlas.add(image_); // nowhere yet: the next frame asks again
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
	std::optional<Image> image = decoding ? decoding->result.get() : std::nullopt;
	if (!image) {
		std::error_code missing;
		const std::int64_t time = std::filesystem::last_write_time(path_, missing).time_since_epoch().count();
		if (brokenSince_ == time)
			return;
		brokenSince_ = time;
		image = Image::load(path_);
	}
	// The frames that show a part of it were counted in the old size.
	if (image && image->getWidth() == width_ && image->getHeight() == height_) {
		image_ = std::move(*image);
		brokenSince_ = std::nullopt;
	}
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
	setSize(image.getWidth(), image.getHeight());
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

	/// Null also for one that is broken: its file may be whole by now, and of another size.
	Texture* find(const std::string& fullPath) const
	{
		const auto found = textures.find(fullPath);
		return found == textures.end() || found->second->brokenSince_ ? nullptr : found->second.get();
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
		if (!size || !Texture::findRoom(int(size->width), int(size->height)))
			return nullptr;
		if (size->width * size->height <= mostPixelsAtOnce)
			return add(fullPath, Image::decode(*bytes));

		const auto task =
		    std::make_shared<Texture::Decoding::Task>([bytes = std::move(*bytes)] { return Image::decode(bytes); });
		const Ref<Texture> texture(new Texture);
		texture->setSize(int(size->width), int(size->height));
		texture->decoding_.reset(new Texture::Decoding{task});
		getDecoders().doFirst([wanted = std::weak_ptr(task)] {
			if (const auto task = wanted.lock())
				(*task)();
		});
		return keep(fullPath, texture);
	}

	void uploadAll(Atlas& atlas) const
	{
		for (const auto& [path, texture] : textures) {
			if (texture->isImageUsed_)
				continue; // perhaps for its pixels only; and they are at hand
			texture->getPlace(atlas);
			if (texture->isAsInFile_)
				texture->image_ = {}; // at once: the next page can have its memory
		}
	}

	void dropUnshown()
	{
		std::erase_if(textures, [](const auto& entry) { return entry.second->getOwnerCount() == 1; });
	}

	/// Without `ahead` the texture was there already; it may have gone since.
	static void finish(const std::string& fullPath, ReadAhead* ahead)
	{
		TextureStore& store = get();
		Ref<Texture> texture = store.find(fullPath);
		if (!texture)
			texture = ahead && !ahead->isLeftOut ? store.add(fullPath, std::move(ahead->image)) : store.load(fullPath);
		auto waiting = store.waiting.extract(fullPath);
		if (waiting)
			for (const Callback<Texture*>& completion : waiting.mapped())
				completion(texture);
	}
};

bool Texture::findRoom(int width, int height)
{
	constexpr int share = 4; // of what is left, for one picture
	const auto isRoom = [&] { return std::int64_t(width) * height * share <= mostPixelsInUse - pixelsInUse_; };
	if (!isRoom())
		TextureStore::get().dropUnshown();
	if (isRoom())
		return true;
	log::writeOnce(LogLevel::warning, "no room for a picture of %d x %d beside all others", width, height);
	return false;
}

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
		mainThread::post([fullPath] { TextureStore::finish(fullPath, nullptr); });
		return;
	}
	getDecoders().doLast([fullPath] {
		const auto ahead = std::make_shared<ReadAhead>(fullPath);
		mainThread::post([fullPath, ahead] { TextureStore::finish(fullPath, ahead.get()); });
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
