/*
 * Turns the short text form of shows into armatures in JSON, with the sheets of the pictures they
 * use. readFile gathers indented blocks into pictures and patterns and hands the other lines to
 * readLine, which acts on each at once, so their order matters. The words of a piece become keys,
 * which are placed, cut to the movement and stored under a bone. The armature being read lives in
 * members that the next "armature" line writes out and resets; makeShow writes the last one.
 * Pictures, patterns and the names set apart outlast it.
 */
#include "content/maker/shows/Shows.h"

#include "content/maker/Sheet.h"
#include "content/maker/drawing/Shape.h"
#include "content/maker/shows/Amounts.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <sstream>

namespace content {

namespace {

using Json = nlohmann::ordered_json;
using Words = std::vector<std::string>;

// Any run of blanks or tabs parts two words, so indentation is lost and a blank line gives none.
Words getWords(const std::string& text)
{
	std::istringstream stream(text);
	return {std::istream_iterator<std::string>(stream), {}};
}

/// What is said of a piece as a whole; all its other words are those of keys.
struct Placing {
	// Keys are offsets from this point. The turn, in degrees, also adds to each key's rotation;
	// flat scales only the height, after the turn; delay counts frames.
	Vec at;
	double turn = 0, flat = 1;
	int delay = 0;
};

/// The words of keys that move evenly, and where they stand if nobody names them.
const std::map<std::string, double> resting = {{"x", 0},        {"y", 0},     {"scaleX", 1}, {"scaleY", 1},
                                               {"rotation", 0}, {"skewX", 0}, {"skewY", 0},  {"opacity", 255}};

Json place(Json key, const Placing& placing)
{
	// y changes its sign before the turn and again after it, so without a turn it keeps its
	// direction: y 4, flat 0.5 and at.y 3 give 3 + 4 * 0.5 = 5.
	const Vec way = turn({key.value("x", 0.0), -key.value("y", 0.0)}, placing.turn);
	key["x"] = placing.at.x + way.x;
	key["y"] = placing.at.y - way.y * placing.flat;
	key["rotation"] = key.value("rotation", 0.0) + placing.turn;
	for (Json& value : key)
		if (value.is_number_float())
			value = std::round(value.get<double>() * 100) / 100;
	return key;
}

// The two keys must lie on different frames, as their distance divides. With x 10 at frame 2 and x
// 20 at frame 6, frame 3 gets 12.5. A word that `from` lacks starts at its rest; one that `to`
// lacks, or that does not move evenly, such as color, stays as `from` has it.
Json getKeyBetween(Json from, const Json& to, int frame)
{
	const int start = from["frame"], end = to["frame"];
	for (const auto& [word, rest] : resting)
		if (to.contains(word))
			from[word] =
			    std::lerp(from.value(word, rest), to[word].get<double>(), double(frame - start) / (end - start));
	from["frame"] = frame;
	return from;
}

/// The part of the keys that falls into a movement, when they begin at `start`.
Json cutKeys(Json keys, int start, int length)
{
	for (Json& key : keys)
		key["frame"] = key["frame"].get<int>() + start;
	Json cut = Json::array();
	for (std::size_t i = 0; i < keys.size(); ++i) {
		const int frame = keys[i]["frame"];
		if (frame >= 0 && frame <= length)
			cut.push_back(keys[i]);
		// An edge strictly between two keys gets a key of its own, so the motion runs on through
		// the cut; a key right on the edge is already in. Keys 0 and 10 begun at -4 lie at -4 and
		// 6, and length 5 cuts them to 0 and 5. Trying 0 first keeps the frames rising.
		for (const int edge : {0, length})
			if (i + 1 < keys.size() && frame < edge && edge < keys[i + 1]["frame"])
				cut.push_back(getKeyBetween(keys[i], keys[i + 1], edge));
	}
	return cut;
}

class ShowMaker {
public:
	ShowMaker(Output& output, const Look& look, const fs::path& sources, const std::string& folder)
	    : output_(output), look_(look), sources_(sources), folder_(folder)
	{}

	void readFile(const std::string& text, const std::string& path)
	{
		std::string* open = nullptr; // the picture or pattern that indented lines belong to
		int number = 0;
		for (const std::string& line : engine::split(look_.fillColors(text, path), "\n")) {
			place_ = path + ":" + std::to_string(++number);
			const Words words = getWords(line);
			// Comes before the test for indentation, so blank lines and remarks do not end a
			// block. The "#" must be a word by itself.
			if (words.empty() || words[0] == "#")
				continue;
			if (open && line[0] == '\t') {
				*open += line + "\n";
			} else if (words[0] == "picture") {
				// The pointer stays good while more entries come in, as a std::map does not move
				// its values.
				open = beginPicture(words, line);
			} else if (words[0] == "pattern") {
				open = &(patterns_[need(words, 1)] = "");
			} else {
				open = nullptr;
				readLine(line);
			}
		}
	}

	void finishArmature()
	{
		if (path_.empty())
			return;
		const std::string file = folder_ + "/" + path_ + "/" + name_;
		Json json = {{"sheets", Json::array()}, {"armatures", {armature_}}};
		std::map<std::string, Sheet> sheets; // by what their names add to the armature's
		// used_ is a set, so a picture goes in once, however many bones show it. The empty ending
		// is the common sheet; a picture "wing" set apart gets "_wing_sheet". beginPicture left
		// the SVG open, so its end tag is added here.
		for (const std::string& picture : used_)
			sheets[apart_.contains(picture) ? "_" + fs::path(picture).stem().string() + "_sheet" : ""].add(
			    getFrameName(picture), look_.draw(pictures_[picture] + "</svg>", place_ + ": " + picture));
		for (auto& [ending, sheet] : sheets) {
			sheet.write(output_, file + ending);
			json["sheets"].push_back(name_ + ending + ".json");
		}
		output_.write(file + ".ExportJson", json.dump());
	}

private:
	[[noreturn]] void fail(const std::string& what) const { throw Failure(place_ + ": " + what); }

	const std::string& need(const Words& words, std::size_t index) const
	{
		if (index >= words.size())
			fail("the line ends too early");
		return words[index];
	}

	Words getPair(const std::string& text, const char* between) const
	{
		const Words pair = engine::split(text, between);
		if (pair.size() != 2)
			fail("'" + text + "' is no pair of numbers");
		return pair;
	}

	// The origin lies in the middle: 40x20 gives the viewBox -20 -10 40 20. The text stays open
	// for the indented lines that readFile adds.
	std::string* beginPicture(const Words& words, const std::string& line)
	{
		const Words size = getPair(need(words, 2), "x");
		const int width = engine::parseInt(size[0]), height = engine::parseInt(size[1]);
		std::string& svg = pictures_[words[1]];
		svg = engine::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d" viewBox="%g %g %d %d">)",
		                     width, height, -width / 2.0, -height / 2.0, width, height);
		svg += line.substr(std::min(line.find('<'), line.size()));
		return &svg;
	}

	// The order of the tests sets what may stand where: the first four words anywhere, bones and
	// frames only in an armature, events and pieces only in a movement. A first word not known
	// here is taken for a piece.
	void readLine(const std::string& line)
	{
		const Words words = getWords(line);
		if (words.empty())
			return;
		const std::string& first = words[0];
		if (first == "include")
			readFile(read(sources_ / need(words, 1)), words[1]);
		else if (first == "use")
			usePattern(words);
		else if (first == "apart")
			apart_.insert(words.begin() + 1, words.end());
		else if (first == "armature")
			beginArmature(words);
		else if (path_.empty())
			fail("'" + first + "' stands before any armature");
		else if (first == "bone")
			addBone(words);
		else if (first == "frames")
			usePictures(need(words, 1));
		else if (first == "movement")
			beginMovement(words);
		else if (armature_["movements"].empty())
			fail("'" + first + "' stands before any movement");
		else if (first == "event")
			addEvent(engine::parseInt(need(words, 1)), need(words, 2));
		else
			addPieces(engine::split(line, "|"));
	}

	// "use name a b" puts a for {1} and b for {2}, in a copy, so the pattern can serve again. The
	// lines go to readLine, not readFile: a pattern may use another, but cannot hold blocks of
	// pictures or patterns.
	void usePattern(const Words& words)
	{
		if (!patterns_.contains(need(words, 1)))
			fail("no pattern '" + words[1] + "'");
		std::string text = patterns_[words[1]];
		for (std::size_t i = 2; i < words.size(); ++i)
			text = engine::replaceAll(text, "{" + std::to_string(i - 1) + "}", words[i]);
		for (const std::string& line : engine::split(text, "\n"))
			readLine(line);
	}

	// The old armature is written before path_ and name_ change, as its files are named by them.
	// "armature birds/crow 30 loop" also opens a movement, crow, of 30 frames, since its words
	// stand where beginMovement looks for them.
	void beginArmature(const Words& words)
	{
		finishArmature();
		path_ = need(words, 1);
		name_ = fs::path(path_).filename();
		armature_ = {{"name", name_}, {"bones", Json::array()}, {"movements", Json::array()}};
		used_.clear();
		standing_.clear();
		amounts_ = {};
		if (words.size() > 2)
			beginMovement(words);
	}

	void beginMovement(const Words& words)
	{
		length_ = engine::parseInt(need(words, 2));
		loops_ = words.back() == "loop";
		// Strips are eight runs laid end to end in one movement, so length 30 becomes 240. Only
		// the last word counts, so a movement cannot both loop and have strips.
		strips_ = words.back() == "strips" ? 8 : 1;
		armature_["movements"].push_back({{"name", fs::path(words[1]).filename()},
		                                  {"length", length_ * strips_},
		                                  {"loop", loops_},
		                                  {"keys", Json::object()}});
	}

	std::string getFrameName(const std::string& picture) const
	{
		return picture.ends_with(".png") ? picture : name_ + "_" + picture + ".png";
	}

	Json makeBone(const std::string& name, const std::string& picture)
	{
		if (picture == "-")
			return {{"name", name}};
		return {{"name", name}, {"pictures", usePictures(picture)}};
	}

	/// Puts "a,b,c" into the armature's sheet, and answers their frames.
	Words usePictures(const std::string& list)
	{
		Words frames;
		for (const std::string& picture : engine::split(list, ",")) {
			if (!pictures_.contains(picture))
				fail("no picture '" + picture + "'");
			// Only what is noted here reaches a sheet. A "frames" line wants just that and drops
			// the answer.
			used_.insert(picture);
			frames.push_back(getFrameName(picture));
		}
		return frames;
	}

	/// Sorts the words from `from` on into what they belong to.
	void readWords(const Words& words, std::size_t from, Json& key, Json& bone, Placing& placing)
	{
		// Words for bone and placing hold for the whole piece, even when they stand beside a
		// single key.
		for (std::size_t i = from; i < words.size(); ++i) {
			const Words sides = engine::split(words[i], "=");
			const std::string &word = sides[0], &value = sides.back();
			const auto getPoint = [&] {
				const Words pair = getPair(value, ",");
				return Vec{amounts_.get(pair[0]), amounts_.get(pair[1])};
			};
			if (resting.contains(word)) {
				key[word] = amounts_.get(value);
			} else if (word == "scale") {
				key["scaleY"] = key["scaleX"] = amounts_.get(value);
			} else if (word == "color" || word == "ease") {
				key[word] = value;
			} else if (word == "display") {
				key[word] = engine::parseInt(value);
			} else if (word == "add") {
				key["blend"] = "add";
			} else if (word == "z") {
				bone["z"] = engine::parseInt(value);
			} else if (word == "parent") {
				bone["parent"] = value;
			} else if (word == "anchor") {
				const Vec anchor = getPoint();
				bone["anchor"] = {anchor.x, anchor.y};
			} else if (word == "at") {
				placing.at = getPoint();
			} else if (word == "turn" || word == "flat") {
				(word == "turn" ? placing.turn : placing.flat) = amounts_.get(value);
			} else if (word == "delay") {
				placing.delay = int(amounts_.get(value));
			} else {
				fail("unknown word '" + word + "'");
			}
		}
	}

	void addBone(const Words& words)
	{
		Json bone = makeBone(need(words, 1), need(words, 2)), pose = Json::object();
		Placing placing;
		readWords(words, 3, pose, bone, placing);
		// Kept as it was before placing, because addPieces places the keys that start from it; a
		// placed pose would be moved and turned twice.
		standing_[words[1]] = {pose, placing};
		bone.update(place(pose, placing));
		armature_["bones"].push_back(bone);
	}

	Json& getKeys() { return armature_["movements"].back()["keys"]; }
	// Bones are only ever added to an armature, so their number tells the new names apart: after
	// three bones comes spark_3.
	std::string getNewName(const std::string& kind) { return kind + "_" + std::to_string(armature_["bones"].size()); }

	// The event gets a bone without pictures and comes again in each strip: frame 5 of length 30
	// gives 5, 35 and so on to 215.
	void addEvent(int frame, const std::string& text)
	{
		const std::string name = getNewName("event");
		armature_["bones"].push_back({{"name", name}});
		for (int strip = 0; strip < strips_; ++strip)
			getKeys()[name].push_back({{"frame", frame + strip * length_}, {"event", text}});
	}

	/// Each key holds all that was named so far.
	Json readKeys(const Words& parts, Json pose, Json& bone, Placing& placing)
	{
		Json keys = Json::array();
		for (std::size_t i = 1; i < parts.size(); ++i) {
			const Words words = getWords(parts[i]);
			const int frame = engine::parseInt(need(words, 0));
			// Frames must rise, since getKeyBetween divides by their distance.
			if (!keys.empty() && frame <= pose["frame"])
				fail("frame " + words[0] + " comes too late");
			// An ease holds for its own key alone, while the other words pass on to the next.
			pose.erase("ease");
			pose["frame"] = frame;
			readWords(words, 1, pose, bone, placing);
			keys.push_back(pose);
		}
		if (keys.empty())
			fail("'" + parts[0] + "' has no keys");
		return keys;
	}

	void addPieces(const Words& parts)
	{
		const Words head = getWords(parts[0]);
		const bool isMany = std::isdigit(static_cast<unsigned char>(need(head, 0)[0]));
		const int count = isMany ? engine::parseInt(head[0]) : 1;
		const std::string& what = need(head, isMany);
		for (int i = 0; i < count; ++i) {
			// Must come before the words are read, and they are read anew for each piece, since
			// amounts_ turns them into numbers.
			amounts_.choose(i, count);
			const bool stands = standing_.contains(what);
			auto [pose, placing] = stands ? standing_[what] : Standing{Json::object(), {}};
			Json bone = stands ? Json::object() : makeBone(what, what);
			readWords(head, isMany + 1u, pose, bone, placing);
			const Json keys = readKeys(parts, pose, bone, placing);
			if (stands) {
				getKeys()[what] = cutKeys(placeAll(keys, placing), placing.delay, length_);
				continue;
			}
			for (int strip = 0; strip < strips_; ++strip) {
				// The turn grows before the strip is added, so the first lies at 45 degrees and
				// the last at 360, on top of the piece's own turn.
				placing.turn += strips_ > 1 ? 45 : 0;
				addPiece(bone, placeAll(keys, placing), placing.delay + strip * length_);
			}
			// With length 30, keys from 20 to 40 were cut to 20 to 30 above; here they lie at -10
			// to 10 and are cut to 0 to 10.
			if (loops_) // what runs over the end comes in at the start
				addPiece(bone, placeAll(keys, placing), placing.delay - length_);
		}
	}

	static Json placeAll(Json keys, const Placing& placing)
	{
		for (Json& key : keys)
			key = place(key, placing);
		return keys;
	}

	/// A bone that is seen from its first key to its last.
	void addPiece(Json bone, const Json& whole, int start)
	{
		const int length = length_ * strips_;
		Json keys = cutKeys(whole, start, length);
		// Fewer than two keys span no time: the piece lies outside the movement or just touches
		// its edge.
		if (keys.size() < 2)
			return;
		// The bone is hidden by default, so display 0 brings it in and -1 takes it away a frame
		// after its last key, unless it lasts to the end. In a movement of 30, keys at 5 and 20
		// become 0, 5, 20 and 21.
		keys[0]["display"] = 0;
		if (const int last = keys.back()["frame"]; last < length)
			keys.push_back({{"frame", last + 1}, {"display", -1}});
		if (keys[0]["frame"] > 0)
			keys.insert(keys.begin(), Json{{"frame", 0}, {"ease", "step"}});
		// bone is a copy, as strips and loops add the same one repeatedly: they become spark_3 and
		// spark_4, not spark_3 and spark_3_4.
		const std::string name = getNewName(bone["name"]);
		bone.update({{"name", name}, {"display", -1}});
		armature_["bones"].push_back(bone);
		getKeys()[name] = keys;
	}

	using Standing = std::pair<Json, Placing>;

	Output& output_;
	const Look& look_;
	fs::path sources_;
	std::string folder_, place_;
	std::map<std::string, std::string> pictures_, patterns_;
	std::set<std::string> apart_; // pictures with a sheet of their own

	// Of the armature and the movement that are being read.
	std::string path_, name_;
	Json armature_;
	std::set<std::string> used_;
	std::map<std::string, Standing> standing_;
	Amounts amounts_;
	// The length is that of one strip; the whole movement has length_ * strips_ frames.
	int length_ = 0, strips_ = 1;
	bool loops_ = false;
};

} // namespace

std::vector<std::string> getShowInputs(const std::string& source)
{
	return {source, "shows", "look", "maker/shows", "maker/Look.cpp", "maker/Picture.cpp", "maker/Sheet.cpp"};
}

void makeShow(Output& output, const Look& look, const fs::path& sources, const std::string& folder,
              const std::string& text, const std::string& path)
{
	ShowMaker maker(output, look, sources, folder);
	maker.readFile(text, path);
	maker.finishArmature();
}

void addShow(Plan& plan, const Look& look, const std::string& source)
{
	// The source is read when the job runs, not here. plan and look are held by reference and must
	// still live then; the name is copied, so the caller's string need not.
	plan.add({source, getShowInputs(source), "", [&, source](Output& output) {
		          makeShow(output, look, plan.getSources(), fs::path(source).parent_path(),
		                   read(plan.getSources() / source), source);
	          }});
}

} // namespace content
