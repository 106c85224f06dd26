/*
 * Keeps parsed armature files and a name index of their figures, counted per path. A file comes in
 * at once through load, or through loadInBackground, where a reader thread parses it and posts the
 * result to the main thread; there the entry waits for the sheets' pictures before Store::finish
 * registers it and answers every request. The store has no lock, so the reader thread touches it
 * only through posted work. Each successful load needs a matching drop, and the last one takes the
 * figures out of the index. Queries look figures up by name and give empty results for unknown
 * ones.
 */
#include "engine/armature/ArmatureData.h"

#include "engine/armature/ArmatureFile.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/graphics/Frame.h"
#include "engine/storage/Files.h"
#include "engine/storage/JsonTree.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>

namespace engine::armatures {
namespace {

// Together with equal_to<>, is_transparent lets find and contains take a string_view without
// building a std::string for each lookup.
struct TextHash {
	using is_transparent = void;
	std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

class Arrival;

struct Registered {
	std::shared_ptr<const ArmatureFile> file; // null while it is read, and after dropAll
	// Requests not yet dropped, including those still waiting. dropAll leaves it alone, so later
	// drops still match their loads.
	int count = 0;
	std::vector<Callback<>> waiting; // some are, exactly while the file is read
	Ref<Arrival> arrival;
};

struct Store {
	ByName<Registered> files; // by path
	ByName<std::shared_ptr<const FigureData>> figures;

	static Store& get()
	{
		static auto* store = new Store; // never destroyed: screens drop their files until the very end
		return *store;
	}

	void know(Registered& entry, std::shared_ptr<const ArmatureFile> file);
	void forget(ByName<Registered>::iterator entry);
	/// All requests for a file have their answer: `file`, or what is known already, or null for a broken one.
	void finish(const std::string& path, std::shared_ptr<const ArmatureFile> file);
};

/// A file that has been read in the background, while the pictures of its sheets are.
class Arrival : public Object {
public:
	Arrival(std::string path, std::shared_ptr<const ArmatureFile> file, int pictures)
	    : path_(std::move(path)), file_(std::move(file)), awaited_(pictures)
	{}

	// With three pictures the count goes 3, 2, 1, 0 and only the last call finishes the file.
	// file_ is moved out there, so no further call may follow.
	void pictureCame()
	{
		if (--awaited_ == 0)
			Store::get().finish(path_, std::move(file_));
	}

private:
	std::string path_;
	std::shared_ptr<const ArmatureFile> file_;
	int awaited_;
};

/// Reads files one after the other, beside the game.
class BackgroundReader {
public:
	// The flag is set under the lock so that the worker can't miss it between its test and its
	// sleep. A file being read is completed before the join returns; paths still queued are left
	// unread.
	~BackgroundReader()
	{
		{
			const std::lock_guard lock(mutex_);
			isEnding_ = true;
		}
		wake_.notify_one();
		if (thread_.joinable())
			thread_.join();
	}

	void read(std::string path)
	{
		{
			const std::lock_guard lock(mutex_);
			paths_.push_back(std::move(path));
		}
		wake_.notify_one();
		// The thread starts with the first path. This check is outside the lock, so calls to read
		// must not overlap.
		if (!thread_.joinable())
			thread_ = std::thread([this] { work(); });
	}

private:
	void work()
	{
		std::unique_lock lock(mutex_);
		while (true) {
			wake_.wait(lock, [this] { return isEnding_ || !paths_.empty(); });
			if (isEnding_)
				return;
			// Taken out of the queue before unlocking, because read may add paths while this one
			// is parsed without the lock.
			const std::string path = std::move(paths_.front());
			paths_.pop_front();
			lock.unlock();
			readOne(path);
			lock.lock();
		}
	}
	static void readOne(const std::string& path);

	std::mutex mutex_;
	std::condition_variable wake_;
	std::deque<std::string> paths_;
	bool isEnding_ = false;
	std::thread thread_;
};

void complain(const std::string& path, const std::string& problem)
{
	// Once: images that wait for their file ask for it in every frame.
	log::writeOnce(LogLevel::warning, "armature file %s: %s", path.c_str(), problem.c_str());
}

void showSheets(const ArmatureFile& file)
{
	for (const std::string& sheet : file.sheets)
		frames::addSheet(sheet);
}

/// The pictures behind the sheets, as far as they can be told.
std::vector<std::string> findSheetPictures(const ArmatureFile& file)
{
	std::vector<std::string> pictures;
	for (const std::string& path : file.sheets) {
		// A sheet that can't be read or parsed, or has no "picture" at its top level, adds nothing
		// here and so is not waited for. The picture's path is relative to its sheet: for
		// "a/b/hero.json" the folder is "a/b".
		const auto json = files::read(path);
		const auto sheet = json ? JsonTree::parse(*json) : nullptr;
		const JsonTree* member = sheet ? sheet->firstChild.get() : nullptr;
		while (member && member->name != "picture")
			member = member->nextSibling.get();
		if (member)
			if (auto picture = files::join(path.substr(0, path.rfind('/')), member->text))
				pictures.push_back(std::move(*picture));
	}
	return pictures;
}

void BackgroundReader::readOne(const std::string& path)
{
	std::string problem;
	const auto file = ArmatureFile::read(path, problem);
	if (!file)
		complain(path, problem);
	const auto pictures = file ? findSheetPictures(*file) : std::vector<std::string>();
	// Everything is captured by value, since this function has returned by the time the main
	// thread runs it.
	mainThread::post([path, file, pictures] {
		Store& store = Store::get();
		const auto entry = store.files.find(path);
		if (pictures.empty() || entry == store.files.end())
			return store.finish(path, file);
		// The full number is set before the first picture is requested, so an early answer can't
		// bring the count to zero too soon. The local reference keeps the arrival alive through
		// the loop even if finish clears the entry's.
		const Ref<Arrival> arrival(new Arrival(path, file, int(pictures.size())));
		entry->second.arrival = arrival;
		for (const std::string& picture : pictures)
			textures::loadInBackground(picture, {arrival, &Arrival::pictureCame});
	});
}

// The file must not be null. When two files hold a figure of the same name, the one registered
// last wins.
void Store::know(Registered& entry, std::shared_ptr<const ArmatureFile> file)
{
	entry.file = std::move(file);
	for (const auto& figure : entry.file->figures)
		figures.insert_or_assign(figure->name, figure);
}

void Store::forget(ByName<Registered>::iterator entry)
{
	// Keeps the figures alive after the entry is erased, as the loop below still compares and
	// names them. Erasing first also keeps the search for a substitute from finding this same
	// file.
	const std::shared_ptr<const ArmatureFile> file = std::move(entry->second.file);
	files.erase(entry);
	if (!file)
		return;
	for (const auto& figure : file->figures) {
		const auto found = figures.find(figure->name);
		// The name already belongs to another file's figure, which must stay.
		if (found == figures.end() || found->second != figure)
			continue;
		figures.erase(found);
		// Another file may hold an armature of that name.
		for (const auto& [path, other] : files)
			if (other.file)
				for (const auto& candidate : other.file->figures)
					if (candidate->name == figure->name)
						figures.insert_or_assign(candidate->name, candidate);
	}
}

void Store::finish(const std::string& path, std::shared_ptr<const ArmatureFile> file)
{
	const auto found = files.find(path);
	if (found == files.end())
		return;
	Registered& entry = found->second;
	// Emptied before anything is called, so a completion that asks for the same path again starts
	// a new request instead of joining this one.
	const std::vector<Callback<>> waiting = std::exchange(entry.waiting, {});
	entry.arrival = nullptr;
	// A load may have registered the file in the meantime; that one stays, so figures already
	// handed out remain the current ones. With a count of 0 all requests were dropped while
	// waiting, and nothing is registered.
	if (!entry.file && file && entry.count > 0)
		know(entry, std::move(file));
	if (entry.file)
		showSheets(*entry.file);
	else
		entry.count = std::max(0, entry.count - int(waiting.size()));
	if (entry.count == 0)
		forget(found);
	// Comes last, because a completion may load or drop files and so change the map; `entry` and
	// `found` are not used from here on. Broken and dropped requests are answered too.
	for (const Callback<>& completion : waiting)
		completion();
}

// The result points into the figure, so the caller has to hold the figure for as long as it uses
// the movement.
const MovementData* findMovement(const std::shared_ptr<const FigureData>& figure, std::string_view movement)
{
	return figure ? figure->findMovement(movement) : nullptr;
}

} // namespace

bool load(std::string_view path)
{
	if (path.empty())
		return false;
	Store& store = Store::get();
	auto entry = store.files.find(path);
	// Also true while a background read is under way: the file is then read here at once, and the
	// later finish keeps this one. A failed read changes neither the entries nor the count.
	if (entry == store.files.end() || !entry->second.file) {
		std::string problem;
		auto file = ArmatureFile::read(std::string(path), problem);
		if (!file) {
			complain(std::string(path), problem);
			return false;
		}
		if (entry == store.files.end())
			entry = store.files.try_emplace(std::string(path)).first;
		store.know(entry->second, std::move(file));
	}
	++entry->second.count;
	showSheets(*entry->second.file);
	return true;
}

void loadInBackground(std::string_view path, Callback<> completion)
{
	Registered& entry = Store::get().files.try_emplace(std::string(path)).first->second;
	++entry.count;
	entry.waiting.push_back(std::move(completion));
	// The first request has already started the work, and its finish answers this one as well.
	if (entry.waiting.size() > 1)
		return;
	if (entry.file || path.empty()) {
		// Even with nothing to read, the completion comes from posted work and not inside this
		// call. The null leaves a known file as it is; for an empty path it takes the count back
		// and removes the entry.
		mainThread::post([path = std::string(path)] { Store::get().finish(path, nullptr); });
		return;
	}
	static BackgroundReader reader;
	reader.read(std::string(path));
}

void drop(std::string_view path)
{
	Store& store = Store::get();
	const auto entry = store.files.find(path);
	if (entry == store.files.end() || entry->second.count == 0)
		return;
	// While requests wait, the entry stays at count 0 so that finish can still answer them; it is
	// forgotten there.
	if (--entry->second.count == 0 && entry->second.waiting.empty())
		store.forget(entry);
}

void dropAll()
{
	Store& store = Store::get();
	// Entries keep their counts without a file, so the next load reads from storage again. Figures
	// that somebody still holds live on until released.
	for (auto& [path, entry] : store.files)
		entry.file = nullptr;
	store.figures.clear();
}

bool has(std::string_view armature)
{
	return Store::get().figures.contains(armature);
}

bool hasMovement(std::string_view armature, std::string_view movement)
{
	return findMovement(find(armature), movement) != nullptr;
}

// An unknown armature or movement gives 0.
int getMovementLength(std::string_view armature, std::string_view movement)
{
	const auto figure = find(armature);
	const MovementData* data = findMovement(figure, movement);
	return data ? data->length : 0;
}

std::vector<FrameEvent> getFrameEvents(std::string_view armature, std::string_view movement)
{
	std::vector<FrameEvent> events;
	const auto figure = find(armature);
	// Grouped by bone in the figure's order, and within a bone in the order of the movement's
	// events.
	if (const MovementData* data = findMovement(figure, movement))
		for (int bone = 0; bone < int(figure->bones.size()); ++bone)
			for (const MovementData::Event& event : data->events)
				if (event.bone == bone)
					events.push_back({figure->bones[std::size_t(bone)].name, event.text, event.frame});
	return events;
}

// Gives the default Point when the armature, movement or bone is unknown, or the bone has no keys
// in this movement. Tracks are indexed like the figure's bones.
Point getFirstKeyPosition(std::string_view armature, std::string_view movement, std::string_view bone)
{
	const auto figure = find(armature);
	const MovementData* data = findMovement(figure, movement);
	const int index = data ? figure->findBone(bone) : -1;
	if (index < 0 || data->tracks[std::size_t(index)].empty())
		return {};
	return data->tracks[std::size_t(index)].front().pose.at;
}

// The shared pointer keeps the figure usable after its file is dropped.
std::shared_ptr<const FigureData> find(std::string_view armature)
{
	const auto& figures = Store::get().figures;
	const auto found = figures.find(armature);
	return found == figures.end() ? nullptr : found->second;
}

} // namespace engine::armatures
