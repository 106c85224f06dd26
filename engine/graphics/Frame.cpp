/*
 * Keeps frames, which are rectangles of textures, under names, and fills this store from JSON
 * sheets. A sheet is first read as a whole into a list, and only then moved into the store, under
 * the names that are still free. The store also remembers which sheets are complete, so that
 * adding one again reads nothing; whatever takes frames out has to clear that memory too.
 */
#include "engine/graphics/Frame.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/JsonReader.h"

#include <set>

namespace engine {

Frame Frame::of(Ref<Texture> texture)
{
	if (!texture)
		return {};
	// Has to be read before the texture is moved away below.
	const Size size = texture->getSize();
	return {std::move(texture), {0, 0, size.width, size.height}};
}

namespace frames {

namespace {

// Lets the map be searched with a string_view, without building a string for it.
struct Hash {
	using is_transparent = void;
	std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

struct Store {
	std::unordered_map<std::string, Frame, Hash, std::equal_to<>> frames;
	std::set<std::string, std::less<>> sheets; // all of whose frames are there

	static Store& get()
	{
		static auto* store = new Store; // never destroyed, like the textures that it holds
		return *store;
	}
};

/// [x, y, width, height], inside a texture of that size.
std::optional<Rect> readRect(const rapidjson::Value& list, Size inside)
{
	if (!list.IsArray() || list.Size() != 4)
		return std::nullopt;
	for (const rapidjson::Value& entry : list.GetArray())
		if (!entry.IsNumber())
			return std::nullopt;
	const double x = list[0].GetDouble(), y = list[1].GetDouble();
	const double width = list[2].GetDouble(), height = list[3].GetDouble();
	// A rectangle may touch the far edges: x = 24 with a width of 8 fits into 32, x = 25 doesn't.
	if (!(x >= 0 && y >= 0 && width > 0 && height > 0 && x + width <= inside.width && y + height <= inside.height))
		return std::nullopt;
	return Rect{float(x), float(y), float(width), float(height)};
}

/// What is wrong with the sheet, or null when all its frames are in `found`.
const char* readSheet(const std::string& path, std::vector<std::pair<std::string, Frame>>& found)
{
	const std::optional<std::string> bytes = files::read(path);
	if (!bytes)
		return "is missing";
	rapidjson::Document sheet;
	if (json::parse(*bytes, sheet).IsError())
		return "is no JSON";
	if (!sheet.IsObject() || !sheet.HasMember("picture") || !sheet["picture"].IsString() ||
	    !sheet.HasMember("frames") || !sheet["frames"].IsObject())
		return "lacks \"picture\" or \"frames\"";
	const std::string_view picture(sheet["picture"].GetString(), sheet["picture"].GetStringLength());
	// Keeps the slash: "ui/menu.json" gives "ui/". Without any slash, npos + 1 wraps round to 0
	// and the folder is empty.
	const std::optional<std::string> file = files::join(path.substr(0, path.rfind('/') + 1), picture);
	if (!file)
		return "names a picture outside its folder";
	const Ref<Texture> texture = textures::load(*file);
	if (!texture)
		return "has no picture";
	for (const auto& entry : sheet["frames"].GetObject()) {
		const std::optional<Rect> rect = readRect(entry.value, texture->getSize());
		if (!rect)
			return "has a frame that doesn't lie in the picture";
		// The name is copied, since the document ends with this function. All frames of a sheet
		// refer to the same texture.
		found.push_back({{entry.name.GetString(), entry.name.GetStringLength()}, {texture, *rect}});
	}
	return nullptr;
}

} // namespace

// An unknown name gives an empty frame. What comes back is a copy, so a later drop doesn't empty
// it.
Frame find(std::string_view name)
{
	const auto& frames = Store::get().frames;
	const auto found = frames.find(name);
	return found == frames.end() ? Frame() : found->second;
}

bool has(std::string_view name)
{
	return Store::get().frames.contains(name);
}

void set(std::string_view name, Frame frame)
{
	if (frame)
		Store::get().frames.insert_or_assign(std::string(name), std::move(frame));
	else
		drop(name);
}

bool addSheet(std::string_view path)
{
	Store& store = Store::get();
	const std::string fullPath = files::getFullPath(path);
	if (store.sheets.contains(fullPath))
		return true;
	std::vector<std::pair<std::string, Frame>> found;
	// What was found before a fault is thrown away, and the sheet isn't remembered, so the next
	// call reads it again.
	if (const char* fault = readSheet(fullPath, found)) {
		LOG_WARNING("sheet %s %s", fullPath.c_str(), fault);
		return false;
	}
	// A name that is there stays: the game may have put another picture behind it.
	for (auto& [name, frame] : found)
		store.frames.try_emplace(std::move(name), std::move(frame));
	store.sheets.insert(fullPath);
	return true;
}

void drop(std::string_view name)
{
	Store& store = Store::get();
	if (const auto found = store.frames.find(name); found != store.frames.end()) {
		store.frames.erase(found);
		store.sheets.clear(); // whichever sheet had it brings it back
	}
}

void dropAll()
{
	// Both have to go: addSheet would otherwise return true for sheets whose frames are no longer
	// there.
	Store::get().frames.clear();
	Store::get().sheets.clear();
}

} // namespace frames
} // namespace engine
