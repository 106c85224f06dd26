/*
 * Turns the JSON text of an armature file into an ArmatureFile, and holds the arithmetic and the
 * searches by name that its plain values offer. Control runs from read through parse to a
 * FileReader, which walks the document once: the sheets, then each armature with its bones before
 * its movements, since tracks are counted by bone. The first thing found wrong ends the whole
 * reading: fail throws a Problem, and parse turns it into null and one line of text. A FileReader
 * serves one file, because its count of tracks runs on from armature to armature.
 */
#include "engine/armature/ArmatureFile.h"

#include "engine/base/Strings.h"
#include "engine/storage/Files.h"

#include "engine/storage/JsonReader.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

// 32 MiB. It is applied where read fetches the file; a text handed straight to parse isn't
// measured.
constexpr std::size_t mostBytes = std::size_t(32) << 20;
// mostFrames bounds z as well, in both directions.
constexpr int mostBones = 1000, mostDisplays = 10000, mostFrames = 1000000;
constexpr std::size_t mostTracks = std::size_t(1) << 20; // of all movements in a file, empty ones too
constexpr float farthest = 1e6f;                         // no place, angle or scale goes beyond

using Value = rapidjson::Value;

// Thrown by fail and caught in parse, so callers of parse see null and a text instead.
struct Problem {
	std::string text;
};

/// Turns the JSON into data, and knows where it stands when something is wrong.
class FileReader {
public:
	std::shared_ptr<ArmatureFile> readFile(const Value& root, std::string_view folder)
	{
		if (!root.IsObject())
			fail("is no object");
		auto file = std::make_shared<ArmatureFile>();
		forEach(root, "sheets",
		        [&](const Value& sheet) { file->sheets.push_back(getPathBeside(folder, asText(sheet, "a sheet"))); });
		forEach(root, "armatures",
		        [&](const Value& armature) { file->figures.push_back(readFigure(armature, folder)); });
		return file;
	}

private:
	/// Names the place for as long as it stands.
	class Within {
	public:
		// Scopes close in reverse order, so the place popped is the one pushed here, also when an
		// exception passes through.
		Within(FileReader& reader, std::string place) : reader_(reader) { reader.places_.push_back(std::move(place)); }
		~Within() { reader_.places_.pop_back(); }

	private:
		FileReader& reader_;
	};

	// Joins the open places from the outside in, before the throw unwinds them. A track for an
	// unknown bone reads: armature 'hero', movement 'run', bone 'arm', is missing.
	[[noreturn]] void fail(const std::string& what) const
	{
		std::string text;
		for (const std::string& place : places_)
			text += place + ", ";
		throw Problem{text + what};
	}

	// --- single values ---------------------------------------------------------------------------------------------

	static const Value* find(const Value& object, const char* name)
	{
		// A JSON null counts as missing, so the default or the value carried over stays.
		// RapidJSON's FindMember demands an object, so callers check that first, often through
		// getName.
		const auto member = object.FindMember(name);
		return member == object.MemberEnd() || member->value.IsNull() ? nullptr : &member->value;
	}
	std::string asText(const Value& value, const char* name) const
	{
		if (!value.IsString())
			fail(std::string(name) + " is no text");
		// The length is passed along because a JSON text may hold a zero byte, where a plain C
		// string would end.
		return {value.GetString(), value.GetStringLength()};
	}
	std::string getText(const Value& object, const char* name) const
	{
		const Value* value = find(object, name);
		return value ? asText(*value, name) : std::string();
	}
	// Since this also proves that the value is an object, callers may look up its other members
	// afterwards.
	std::string getName(const Value& object, const char* kind) const
	{
		if (!object.IsObject())
			fail(std::string(kind) + " is no object");
		std::string name = getText(object, "name");
		if (name.empty())
			fail(std::string(kind) + " has no name");
		return name;
	}
	// A missing member leaves the target alone, so the caller's value acts as the default. Numbers
	// too large are clamped, not refused: 5e7 becomes 1e6. The clamp works on the double, before
	// it is narrowed to a float.
	void take(const Value& object, const char* name, float& to) const
	{
		const Value* value = find(object, name);
		if (!value)
			return;
		if (!value->IsNumber())
			fail(std::string(name) + " is no number");
		to = float(std::clamp(value->GetDouble(), double(-farthest), double(farthest)));
	}
	void take(const Value& object, const char* name, int& to, int least, int most) const
	{
		const Value* value = find(object, name);
		if (!value)
			return;
		// 0.5 stands in for anything that is no number: it fails the test for whole numbers below,
		// so one message covers all cases. A 3.0 in the file passes as 3.
		const double number = value->IsNumber() ? value->GetDouble() : 0.5;
		if (number != std::floor(number) || number < least || number > most)
			fail(format("%s is no whole number from %d to %d", name, least, most));
		// The range was checked first, because converting a double that doesn't fit into an int is
		// undefined.
		to = int(number);
	}
	void take(const Value& object, const char* name, bool& to) const
	{
		if (const Value* value = find(object, name)) {
			if (!value->IsBool())
				fail(std::string(name) + " is neither true nor false");
			to = value->GetBool();
		}
	}
	template <class Visit>
	void forEach(const Value& object, const char* name, Visit visit) const
	{
		// A missing list is the same as an empty one: visit isn't called.
		const Value* list = find(object, name);
		if (!list)
			return;
		if (!list->IsArray())
			fail(std::string(name) + " is no list");
		for (const Value& element : list->GetArray())
			visit(element);
	}

	std::string getPathBeside(std::string_view folder, const std::string& name) const
	{
		const auto path = files::join(folder, name);
		if (!path)
			fail("'" + name + "' doesn't lie beside the file");
		return *path;
	}

	// --- the parts of an armature ----------------------------------------------------------------------------------

	void readPose(const Value& from, BonePose& pose) const
	{
		// Only what the object names is written. A bone starts from the defaults of BonePose, a
		// key from the pose of the key before it, so the same code serves both.
		take(from, "x", pose.at.x);
		take(from, "y", pose.at.y);
		if (find(from, "scale")) {
			take(from, "scale", pose.scaleX);
			// Read before scaleX and scaleY, so that each of them can override its own axis: scale
			// 2 with scaleY 3 gives 2 and 3.
			pose.scaleY = pose.scaleX;
		}
		take(from, "scaleX", pose.scaleX);
		take(from, "scaleY", pose.scaleY);
		take(from, "rotation", pose.rotation);
		take(from, "skewX", pose.skewX);
		take(from, "skewY", pose.skewY);
		take(from, "opacity", pose.opacity);
		// take allows up to a million, so opacity gets its narrower range here: 300 becomes 255.
		pose.opacity = std::clamp(pose.opacity, 0.f, 255.f);
		if (find(from, "color")) {
			const std::string text = getText(from, "color");
			// This must come before stoul, which throws exceptions of its own, while parse catches
			// Problem alone. What passes is six hex digits, at most 0xffffff.
			if (text.size() != 7 || text[0] != '#' ||
			    text.find_first_not_of("0123456789abcdefABCDEF", 1) != std::string::npos)
				fail("color '" + text + "' is no \"#rrggbb\"");
			const auto color = Color::fromHex(std::uint32_t(std::stoul(text.substr(1), nullptr, 16)));
			pose.red = color.r, pose.green = color.g, pose.blue = color.b;
		}
		take(from, "z", pose.z, -mostFrames, mostFrames);
		// The index isn't compared with the bone's own list. One past its end makes Bone::find
		// return null, and nothing is drawn.
		take(from, "display", pose.display, -1, mostDisplays);
		if (find(from, "blend")) {
			const std::string blend = getText(from, "blend");
			if (blend != "add" && blend != "normal")
				fail("unknown blend '" + blend + "'");
			// "normal" has to be a word of its own, since a key inherits "add" from the key before
			// it and needs a way to end it.
			pose.additive = blend == "add";
		}
	}

	// Unlike the pose, the ease isn't carried from key to key: a key without one finds the empty
	// word and is linear.
	Ease readEase(const Value& key) const
	{
		static constexpr std::pair<const char*, Ease> eases[] = {
		    {"", Ease::linear},     {"linear", Ease::linear},   {"in", Ease::in},     {"out", Ease::out},
		    {"inOut", Ease::inOut}, {"backOut", Ease::backOut}, {"step", Ease::step},
		};
		const std::string name = getText(key, "ease");
		for (const auto& [word, ease] : eases)
			if (name == word)
				return ease;
		fail("unknown ease '" + name + "'");
	}

	// A plain text names a picture, an object another armature. Its movement may stay empty, its
	// armature may not.
	DisplayData readDisplay(const Value& value) const
	{
		DisplayData display;
		if (value.IsObject()) {
			display.armature = getText(value, "armature");
			display.movement = getText(value, "movement");
			if (display.armature.empty())
				fail("a display names no armature");
		} else
			display.picture = asText(value, "a picture");
		return display;
	}

	/// The bones, parents before their children.
	void readBones(const Value& armature, FigureData& figure)
	{
		struct Read {
			BoneData bone;
			std::string parent;
		};
		// Bones are gathered with the names of their parents first, because a child may stand
		// before its parent in the file.
		std::vector<Read> waiting;
		forEach(armature, "bones", [&](const Value& value) {
			Read read;
			read.bone.name = getName(value, "a bone");
			const Within within(*this, "bone '" + read.bone.name + "'");
			if (waiting.size() >= mostBones)
				fail("too many bones");
			for (const Read& other : waiting)
				if (other.bone.name == read.bone.name)
					fail("stands twice");
			// The place in the file is noted now; the sorting below loses it.
			read.bone.order = int(waiting.size());
			read.parent = getText(value, "parent");
			readPose(value, read.bone.pose);
			forEach(value, "pictures", [&](const Value& picture) {
				if (read.bone.displays.size() >= mostDisplays)
					fail("too many pictures");
				read.bone.displays.push_back(readDisplay(picture));
			});
			if (const Value* anchor = find(value, "anchor")) {
				if (!anchor->IsArray() || anchor->Size() != 2 || !(*anchor)[0].IsNumber() || !(*anchor)[1].IsNumber())
					fail("anchor is no [x, y]");
				read.bone.anchor = {float(std::clamp((*anchor)[0].GetDouble(), -1e3, 1e3)),
				                    float(std::clamp((*anchor)[1].GetDouble(), -1e3, 1e3))};
			}
			waiting.push_back(std::move(read));
		});
		// Each pass moves over the bones whose parent has already been placed. For hand (on arm),
		// arm (on body), body, the first pass places body, the second arm, the third hand. So a
		// parent's index is always below its child's, and poses can be worked out in one run from
		// front to back.
		while (!waiting.empty()) {
			const std::size_t before = waiting.size();
			for (auto at = waiting.begin(); at != waiting.end();) {
				at->bone.parent = at->parent.empty() ? -1 : figure.findBone(at->parent);
				if (at->parent.empty() || at->bone.parent >= 0) {
					figure.bones.push_back(std::move(at->bone));
					at = waiting.erase(at);
				} else
					++at;
			}
			// A pass that places nothing would repeat forever: the remaining bones name an unknown
			// parent or hang on each other in a circle.
			if (waiting.size() == before)
				fail("bone '" + waiting[0].bone.name + "' hangs on '" + waiting[0].parent +
				     "', which is missing or hangs on it");
		}
	}

	std::vector<BoneKey> readTrack(const Value& list, const BonePose& rest, int bone, MovementData& movement) const
	{
		if (!list.IsArray())
			fail("its keys are no list");
		std::vector<BoneKey> track;
		track.reserve(list.Size());
		// Lives outside the loop on purpose: pose and displayKey carry over, and a key names only
		// what changes. After a key with x 10, one with only y 5 has both. The first key starts
		// from the bone's own pose.
		BoneKey key;
		key.pose = rest;
		for (const Value& value : list.GetArray()) {
			if (!value.IsObject())
				fail("a key is no object");
			const int before = track.empty() ? -1 : key.frame;
			// A key without a frame follows directly on the one before, the first at 0: 0, none,
			// 10 gives 0, 1, 10. Frames must rise strictly, so two keys never share one.
			key.frame = before + 1;
			take(value, "frame", key.frame, 0, mostFrames);
			if (key.frame <= before)
				fail(format("the key of frame %d comes after that of frame %d", key.frame, before));
			readPose(value, key.pose);
			key.ease = readEase(value);
			// The track's size is this key's index, since it is pushed further down. With a
			// display named in keys 0 and 3, four keys hold 0, 0, 0, 3. Bone::take compares these
			// to notice that the file has named a display again, even the same one.
			if (find(value, "display"))
				key.displayKey = int(track.size());
			if (std::string event = getText(value, "event"); !event.empty())
				movement.events.push_back({bone, key.frame, std::move(event)});
			track.push_back(key);
		}
		return track;
	}

	MovementData readMovement(const Value& value, const FigureData& figure)
	{
		MovementData movement;
		movement.name = getName(value, "a movement");
		const Within within(*this, "movement '" + movement.name + "'");
		take(value, "length", movement.length, 0, mostFrames);
		take(value, "loop", movement.loop);
		// Every movement costs one track per bone, even if it has no keys, so this is counted
		// before the memory is taken. With 1000 bones, 1048 movements fit below 1048576 and the
		// next one fails.
		if (tracks_ += figure.bones.size(); tracks_ > mostTracks)
			fail("too many movements");
		movement.tracks.resize(figure.bones.size());
		if (const Value* keys = find(value, "keys")) {
			if (!keys->IsObject())
				fail("keys is no object");
			for (const auto& member : keys->GetObject()) {
				const std::string name = asText(member.name, "a name");
				const Within bone(*this, "bone '" + name + "'");
				const int index = figure.findBone(name);
				if (index < 0)
					fail("is missing");
				movement.tracks[std::size_t(index)] =
				    readTrack(member.value, figure.bones[std::size_t(index)].pose, index, movement);
			}
		}
		// Events were collected bone by bone. The stable sort keeps that order among events of the
		// same frame.
		std::stable_sort(movement.events.begin(), movement.events.end(),
		                 [](const auto& a, const auto& b) { return a.frame < b.frame; });
		return movement;
	}

	std::shared_ptr<const FigureData> readFigure(const Value& value, std::string_view folder)
	{
		auto figure = std::make_shared<FigureData>();
		figure->name = getName(value, "an armature");
		figure->folder = std::string(folder) + "/";
		const Within within(*this, "armature '" + figure->name + "'");
		take(value, "framesASecond", figure->framesASecond);
		if (figure->framesASecond <= 0)
			fail("framesASecond is not above 0");
		// Has to precede the movements, which size their tracks by the bones and look up names
		// among them.
		readBones(value, *figure);
		forEach(value, "movements",
		        [&](const Value& movement) { figure->movements.push_back(readMovement(movement, *figure)); });
		return figure;
	}

	std::vector<std::string> places_;
	std::size_t tracks_ = 0;
};

} // namespace

// skewY turns the x axis and skewX the y axis, each on top of the rotation. Rotation 90 at scale 1
// gives 0, -1, 1, 0 as the first four values, but for rounding. Without any angle the sines are 0
// and the cosines 1, so the short way gives the same and saves computing them.
Transform BonePose::getTransform() const
{
	if (rotation == 0 && skewX == 0 && skewY == 0)
		return {scaleX, 0, 0, scaleY, at.x, at.y};
	constexpr float toRadians = std::numbers::pi_v<float> / 180;
	const float level = (rotation + skewY) * toRadians, upright = (rotation + skewX) * toRadians;
	return {std::cos(level) * scaleX,
	        -std::sin(level) * scaleX,
	        std::sin(upright) * scaleY,
	        std::cos(upright) * scaleY,
	        at.x,
	        at.y};
}

// A way of 0 gives this pose, 1 the next one's numbers, and beyond 1 it overshoots. Angles are
// plain numbers that don't seek the shorter turn: halfway from 350 to 10 is 180. z, display and
// additive don't blend.
BonePose BonePose::towards(const BonePose& next, float way) const
{
	BonePose pose = *this;
	const auto move = [way](float& from, float to) { from += (to - from) * way; };
	move(pose.at.x, next.at.x);
	move(pose.at.y, next.at.y);
	move(pose.scaleX, next.scaleX);
	move(pose.scaleY, next.scaleY);
	move(pose.rotation, next.rotation);
	move(pose.skewX, next.skewX);
	move(pose.skewY, next.skewY);
	move(pose.opacity, next.opacity);
	move(pose.red, next.red);
	move(pose.green, next.green);
	move(pose.blue, next.blue);
	return pose;
}

// Movements of the same name aren't refused when the file is read; the first one answers. The
// pointer lives as long as this FigureData.
const MovementData* FigureData::findMovement(std::string_view movement) const
{
	const auto found = std::find_if(movements.begin(), movements.end(),
	                                [&](const MovementData& data) { return data.name == movement; });
	return found == movements.end() ? nullptr : &*found;
}

// readBones calls this while bones is still growing, and relies on its finding only those already
// placed.
int FigureData::findBone(std::string_view bone) const
{
	const auto found =
	    std::find_if(bones.begin(), bones.end(), [&](const BoneData& data) { return data.name == bone; });
	return found == bones.end() ? -1 : int(found - bones.begin());
}

// The result keeps no pointer into document, since asText copies each text; so document may end
// with this call.
std::shared_ptr<const ArmatureFile> ArmatureFile::parse(std::string json, std::string_view folder, std::string& problem)
{
	rapidjson::Document document;
	if (const rapidjson::ParseResult result = json::parse(json, document); result.IsError()) {
		problem = format("byte %zu: %s", result.Offset(), rapidjson::GetParseError_En(result.Code()));
		return nullptr;
	}
	try {
		return FileReader().readFile(document, folder);
	} catch (const Problem& found) {
		problem = found.text;
		// Names in it come from outside; they stay on the one line.
		std::replace_if(
		    problem.begin(), problem.end(), [](char c) { return std::uint8_t(c) < ' '; }, '?');
		return nullptr;
	}
}

std::shared_ptr<const ArmatureFile> ArmatureFile::read(const std::string& path, std::string& problem)
{
	auto json = files::read(path, mostBytes);
	if (!json) {
		problem = "can't be read";
		return nullptr;
	}
	// What stands before the last slash is the folder, so path needs one: "a/b/hero.json" gives
	// "a/b". Names in the file are then looked up from there.
	return parse(std::move(*json), std::string_view(path).substr(0, path.find_last_of('/')), problem);
}

} // namespace engine
