/*
 * Reads a sheet's property list and picture, registers the frames under prefixed names and records
 * where each is to be drawn. JW_addSpriteFramesWithFile() keeps a sheet from being read twice by a
 * key of prefix and path, chooses the picture and leaves the rest to
 * JW_addSpriteFramesWithDictionary(). Keys and offsets are static and shared by all callers.
 * Releasing a key drops neither frames nor offsets; it only lets the sheet be read again.
 */
#include "Classes/battle/Sprite/charaImage.h"

#include "engine/graphics/Frame.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "model/Records.h"
#include "util/comController.h"

#include <map>

namespace {

std::map<std::string, Point> offsets;

/// The numbers of a text such as "{{2,4},{60,80}}"; 0 for those that it lacks.
std::array<float, 4> readNumbers(const Dictionary* frame, std::string_view key)
{
	// Without braces and spaces the text is a plain list such as "2,4,60,80", so points and
	// rectangles can be read alike; a point fills the first two numbers.
	std::string text = Records::getText(frame, key);
	std::erase_if(text, [](char sign) { return sign == '{' || sign == '}' || sign == ' '; });
	const std::vector<std::string> parts = split(text, ",");
	std::array<float, 4> numbers{};
	for (std::size_t i = 0; i < std::min(numbers.size(), parts.size()); ++i)
		numbers[i] = float(parseDouble(parts[i]));
	return numbers;
}

Point readPoint(const Dictionary* frame, std::string_view key)
{
	const auto numbers = readNumbers(frame, key);
	return {numbers[0], numbers[1]};
}

std::string findTexture(const Dictionary* list, const std::string& path)
{
	// For "a/b.plist" a texture name "c.png" in the metadata gives "a/c.png"; without one the
	// picture is "a/b.png".
	if (const auto name = comController::getDictParamString(list, "metadata", "textureFileName"))
		return files::join(path.substr(0, path.rfind('/')), *name).value_or("");
	return path.substr(0, path.rfind('.')) + ".png";
}

} // namespace

void charaImage::JW_addSpriteFramesWithFile(const std::string& path, int prefix, int sheet)
{
	const std::string key = prefix < 0 ? path : format("%d_%s", prefix, path.c_str());
	if (checkLoadedFile(key))
		return;
	const std::string fullPath = files::getFullPath(path);
	const Ref<Dictionary> list = propertyList::read(fullPath);
	// The picture's number is the prefix plus 1000: prefix 234 with sheet 2 gives
	// "UNIT_1234_02.png".
	const std::string texture = sheet > 0
	                                ? format("%sUNIT_%04d_%02d.png", "ViewerData/battleUnit/192/", prefix + 1000, sheet)
	                                : findTexture(list, fullPath);
	JW_addSpriteFramesWithDictionary(list, texture, prefix);
	addLoadedFile(key);
}

void charaImage::JW_addSpriteFramesWithDictionary(const Dictionary* list, const std::string& texture, int prefix)
{
	const Dictionary* const listed = comController::getDictParamDict(list, "frames");
	// Without a list of frames or without its picture nothing is registered, so no frame name is
	// set that has no texture behind it.
	const Ref<Texture> picture = listed ? textures::load(texture) : nullptr;
	if (!picture)
		return;
	const Point reference = getFirstFrameOfs(listed);
	for (const auto entry : *listed) {
		const auto* const frame = as<Dictionary>(entry.value);
		const std::string name = prefix == -1 ? entry.key : format("%d_%s", prefix, entry.key.c_str());
		const auto [x, y, width, height] = readNumbers(frame, "frame");
		frames::set(name, {picture, {x, y, width, height}});
		// With an offset of (5,7), a reference of (2,3) and a source height of 100, the difference
		// is (3,4) and the stored offset (-3,-96).
		const Point offset = readPoint(frame, "offset") - reference;
		offsets[name] = {-offset.x, offset.y - readPoint(frame, "sourceSize").y};
	}
}

Point charaImage::getFirstFrameOfs(const Dictionary* listed)
{
	constexpr std::size_t digits = 4;
	if (!listed || listed->isEmpty())
		return {};
	// Whichever entry comes first leads to the reference, as its last four characters are
	// replaced: "walk0007" becomes "walk0000". This takes for granted that the names end in four
	// digits, with no file extension behind them.
	std::string name = (*listed->begin()).key;
	name.replace(name.size() - std::min(name.size(), digits), digits, "0000");
	return readPoint(listed->get<Dictionary>(name), "offset");
}

Point charaImage::getFrameOffset(const std::string& frame)
{
	const auto found = offsets.find(frame);
	return found == offsets.end() ? Point() : found->second;
}

bool charaImage::checkLoadedFile(const std::string& key)
{
	return getloadedFilenames().contains(key);
}

void charaImage::addLoadedFile(const std::string& key)
{
	getloadedFilenames().insert(key);
}

void charaImage::releaseLoadedFile(const std::string& key)
{
	getloadedFilenames().erase(key);
}

std::set<std::string>& charaImage::getloadedFilenames()
{
	static std::set<std::string> keys;
	return keys;
}
