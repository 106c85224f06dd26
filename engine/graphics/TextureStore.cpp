/*
 * Keeps the loaded textures by full path, so that later requests for a path get the same object.
 * `load` reads the picture on the spot, while `loadInBackground` hands the path to reading
 * threads, whose result is posted to the main thread, where `finish` fills the map and calls all
 * who wait for that path. Only the reader's queue has a lock; the map and the waiting lists have
 * none and must stay with the main thread.
 */
#include "engine/base/MainThread.h"
#include "engine/graphics/Texture.h"
#include "engine/storage/Files.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

namespace {

/// Reads picture files on threads of its own and posts what they hold to the main thread.
class Reader {
public:
	using Done = void (*)(const std::string& path, std::optional<Image> image);

	explicit Reader(Done done) : done_(done) {}
	~Reader()
	{
		{
			// Set under the lock: a thread that has just found nothing to do but isn't asleep yet
			// would otherwise miss the call below, and `join` would wait for ever.
			const std::lock_guard lock(mutex_);
			isEnding_ = true;
		}
		changed_.notify_all();
		for (std::thread& thread : threads_)
			thread.join();
	}

	void read(std::string path)
	{
		// No lock guards `threads_`, so `read` must be called from one thread only.
		if (threads_.empty())
			for (int i = 0; i < threadCount; ++i)
				threads_.emplace_back([this] { work(); });
		{
			const std::lock_guard lock(mutex_);
			paths_.push_back(std::move(path));
		}
		changed_.notify_one();
	}

private:
	static constexpr int threadCount = 2;

	void work()
	{
		for (;;) {
			std::unique_lock lock(mutex_);
			changed_.wait(lock, [this] { return isEnding_ || !paths_.empty(); });
			if (isEnding_)
				return;
			std::string path = std::move(paths_.front());
			paths_.pop_front();
			lock.unlock();

			// The lambda's own captures are const; through the pointer the image can still be
			// moved out.
			auto image = std::make_shared<std::optional<Image>>(Image::load(path));
			mainThread::post([done = done_, path = std::move(path), image] { done(path, std::move(*image)); });
		}
	}

	const Done done_;
	std::mutex mutex_;
	std::condition_variable changed_;
	std::deque<std::string> paths_;
	bool isEnding_ = false;
	std::vector<std::thread> threads_;
};

} // namespace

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

	// A picture that can't be read gives null and leaves no entry, so the next request tries
	// again.
	Ref<Texture> add(const std::string& fullPath, std::optional<Image> image)
	{
		Ref<Texture> texture = image ? Texture::create(std::move(*image)) : nullptr;
		if (texture) {
			texture->path_ = fullPath;
			texture->isAsInFile_ = true;
			textures[fullPath] = texture;
		}
		return texture;
	}

	static void finish(const std::string& fullPath, std::optional<Image> image)
	{
		TextureStore& store = get();
		// `load` may have stored the same path meanwhile; its texture stays and the image read
		// here is dropped.
		Ref<Texture> texture = store.find(fullPath);
		if (!texture)
			texture = store.add(fullPath, std::move(image));
		// Taken out before the calls, since a completion may ask for the same path again and so
		// begin a new list.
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
	return store.add(fullPath, Image::load(fullPath));
}

void loadInBackground(std::string_view path, Callback<Texture*> completion)
{
	TextureStore& store = TextureStore::get();
	std::string fullPath = files::getFullPath(path);
	std::vector<Callback<Texture*>>& waiting = store.waiting[fullPath];
	waiting.push_back(std::move(completion));
	// Three calls for a path before its `finish` make one read and three completions: only the
	// first finds itself alone in the list.
	if (waiting.size() > 1)
		return;
	if (store.find(fullPath)) {
		mainThread::post([fullPath] { TextureStore::finish(fullPath, std::nullopt); });
		return;
	}
	static Reader reader(&TextureStore::finish);
	reader.read(std::move(fullPath));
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
		for (const auto& [path, texture] : TextureStore::get().textures)
			texture->getPlace(*atlas);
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
