/*
 * Turns the sources in battle/maps into the battle maps of the game. readMap() cuts a source at
 * its instructions: scatter becomes SVG on the spot, object adds to a show and a list of placed
 * objects, and map and also fill the records for MapData. addMaps() reads all sources at once, so
 * that it can refuse ids used twice and check the quests against the whole table. The pictures,
 * lists and shows are made later, in one job for each variant, and the table in a job of its own.
 */
#include "content/maker/shows/Maps.h"

#include "content/maker/Sources.h"
#include "content/maker/shows/Amounts.h"
#include "content/maker/shows/Shows.h"

#include <nlohmann/json.hpp>
#include <regex>

namespace content {

namespace {

using Json = nlohmann::ordered_json;
using Words = std::vector<std::string>;

const char *const props = "battle/props.svg", *const objects = "battle/objects.show";
const std::string mapFolder = "served/ViewerData/battleMap";
constexpr int width = 640, objectFrames = 48;
constexpr int firstPicture = 100; // the game keeps low numbers of pictures for itself

/// A map's source, taken apart.
struct Map {
	std::string svg, show;
	std::vector<Json> records; // in MapData: its own, and those of the other places that look like it
	Json objects = Json::object();
	// picture is in the names of all files of the map. kinds counts its object instructions and so
	// numbers their armatures from 1.
	int picture = 0, kinds = 0;
};

std::map<std::string, std::string> getSettings(const Words& words)
{
	std::map<std::string, std::string> settings;
	for (const std::string& word : words) {
		// A bare word such as "sides" has only one part, so it becomes a key with itself as the
		// value, and contains() finds it. If a key comes twice, the later value counts.
		const Words sides = engine::split(word, "=");
		settings[sides.front()] = sides.back();
	}
	return settings;
}

/// "scatter 20 pine,rock x=0~60 y=200~900 scale=.8~1.2 sides": the farther ones are drawn first.
std::string scatter(const Words& words, Amounts& amounts)
{
	auto settings = getSettings(words);
	// Only a default: emplace() leaves a scale from the words as it is.
	settings.emplace("scale", "1");
	const int count = engine::parseInt(words.at(1));
	const Words kinds = engine::split(words.at(2), ",");
	// Sorted by y, so what stands lower in the picture is drawn later and covers what is behind
	// it. Things with the same y are all kept, in the order they were made.
	std::multimap<double, std::string> things;
	for (int i = 0; i < count; ++i) {
		amounts.choose(i, count);
		// Each "~" takes the next number from the same row of chances, so another order of these
		// calls would move the things about on existing maps.
		const double x = amounts.get(settings["x"]), y = amounts.get(settings["y"]);
		const double scale = amounts.get(settings["scale"]);
		// With "sides" every second thing is mirrored: an x of 40 becomes 640 - 40 = 600. The kind
		// changes only after two things, so with "pine,rock" numbers 0 and 1 are pines and 2 and 3
		// rocks, and each kind stands on both sides.
		const bool isOpposite = settings.contains("sides") && i % 2;
		const std::string& kind = kinds[std::size_t(i / 2) % kinds.size()];
		things.emplace(y, engine::format(R"svg(<use href="#%s" transform="translate(%.1f %.1f) scale(%.2f)"/>)svg",
		                                 kind.c_str(), isOpposite ? width - x : x, y, scale));
	}
	std::string svg;
	for (const auto& [y, thing] : things)
		svg += thing;
	return svg;
}

/// "object banner:#c53a26 60,300 580,300": a pattern of objects.show with its words, and where it stands.
void addObjects(Map& map, const Words& words)
{
	const int kind = ++map.kinds;
	// The source is split at blanks, so a pattern's own words are joined by colons there:
	// "banner:#c53a26" becomes "banner #c53a26". The number at the end of the armature's name is
	// the gra_id of the objects below.
	map.show += engine::format("armature map_obj_%d/map_obj_%d_%02d\nmovement loop1 %d loop\nuse %s\n", map.picture,
	                           map.picture, kind, objectFrames, engine::replaceAll(words.at(1), ":", " ").c_str());
	for (std::size_t i = 2; i < words.size(); ++i) {
		const Words at = engine::split(words[i], ",");
		// Counts on over all object instructions of the map, so ids start at 1 and don't repeat.
		const std::size_t id = map.objects.size() + 1;
		map.objects[std::to_string(id)] = {{"ID", id},
		                                   {"gra_id", kind},
		                                   {"point_x", engine::parseInt(at.front())},
		                                   {"point_y", engine::parseInt(at.back())},
		                                   {"unique_id", 0},
		                                   {"action_list_id", 1},
		                                   {"priority", 0},
		                                   {"frame", objectFrames - 1}};
	}
}

/// "bgm=7 weather_id=2", from a word on.
void change(Json& record, const Words& words, std::ptrdiff_t first, const std::string& path)
{
	// first skips the instruction's name and, for "also", the id, which would otherwise be taken
	// for settings.
	for (const auto& [key, value] : getSettings({words.begin() + first, words.end()})) {
		// Only keys that readMap() put into the record can be set, so a misspelt one is reported
		// instead of added.
		if (!record.contains(key))
			throw Failure(path + ":1: unknown '" + key + "'");
		record[key] = engine::parseInt(value);
	}
}

Map readMap(const Variant& source)
{
	const int id = engine::parseInt(fs::path(source.path).filename().string());
	Map map;
	// Map 7 gets picture 107.
	map.picture = firstPicture + id;
	map.records.push_back({{"ID", id},
	                       {"gra_id", map.picture},
	                       {"next_gra_id", 0},
	                       {"use_objectlist_id", map.picture},
	                       {"use_route_id", 1},
	                       {"is_map_scroll", 0},
	                       {"bgm", 5},
	                       {"boss_bgm", 9},
	                       {"weather_id", 0}});
	// New for each map and starting with the same seed, so a change to one map doesn't move things
	// on another.
	Amounts amounts;
	// The first part is plain SVG. Each further one begins with an instruction and goes on with
	// the SVG behind it, so what scatter() returns lands where its instruction stood.
	const Words parts = engine::split(source.text, "<?");
	map.svg = parts.front();
	for (std::size_t i = 1; i < parts.size(); ++i) {
		const std::size_t end = parts[i].find("?>");
		const Words words = engine::split(parts[i].substr(0, end), " ");
		// The words include the instruction's name: map needs at least one more, the others two.
		if (end == std::string::npos || words.size() < (words[0] == "map" ? 2u : 3u))
			throw Failure(source.path + ":1: <?" + words[0] + " is not whole");
		if (words[0] == "scatter")
			map.svg += scatter(words, amounts);
		else if (words[0] == "object")
			addObjects(map, words);
		else if (words[0] == "map")
			change(map.records.front(), words, 1, source.path);
		else if (words[0] == "also") {
			// Copies the record as it is by now, so only settings from a map instruction further
			// up are taken over. The copy keeps gra_id and use_objectlist_id, and so shares
			// picture and objects unless its words change them.
			Json other = map.records.front();
			other["ID"] = engine::parseInt(words[1]);
			change(other, words, 2, source.path);
			map.records.push_back(std::move(other));
		} else
			throw Failure(source.path + ":1: unknown <?" + words[0]);
		map.svg += parts[i].substr(end + 2);
	}
	return map;
}

/// Quests say where they are fought.
void checkQuests(const Json& maps, const fs::path& sources)
{
	// Finds "map": 12 and "map_id": 12 in the plain text, with exactly one blank after the colon;
	// numbers written otherwise aren't checked.
	static const std::regex place(R"("map(?:_id)?": (\d+))");
	for (const std::string file : {"tables/scenario_data.json", "server/battle.json"}) {
		const std::string text = read(sources / file);
		for (std::sregex_iterator named(text.begin(), text.end(), place), end; named != end; ++named)
			if (!maps.contains(named->str(1)))
				failAt(file, text, named->str(), "no map " + named->str(1));
	}
}

} // namespace

void addMaps(Plan& plan, const Look& look)
{
	// Sorted, because a directory is listed in no fixed order and the table keeps the order in
	// which records are added.
	std::set<fs::path> files;
	for (const auto& entry : fs::directory_iterator(plan.getSources() / "battle/maps"))
		files.insert(entry.path());

	Json table = Json::object();
	for (const fs::path& file : files) {
		const std::string source = file.lexically_relative(plan.getSources());
		std::vector<std::string> inputs = getShowInputs(source);
		inputs.insert(inputs.end(), {props, objects});
		for (const Variant& variant : getVariants(source, read(file))) {
			const Map map = readMap(variant);
			for (const Json& record : map.records) {
				const std::string id = record["ID"].dump();
				// Also catches an id given by "also" that belongs to another map.
				if (table.contains(id))
					throw Failure(source + ":1: another map has the id " + id);
				table[id] = record;
			}
			// map and source are copied into the job, since they are gone when the loop goes on;
			// plan and look are only referred to and must live until it has run.
			plan.add({variant.path, inputs, "", [&, map, source](Output& output) {
				          std::string svg = map.svg;
				          // Put before the last closing tag, so the props are in the same document
				          // as the elements that scatter() made to refer to them.
				          svg.insert(svg.rfind("</svg>"), read(plan.getSources() / props));
				          output.write(
				              engine::format("%s/map_obj_%d/bg_%d.jpg", mapFolder.c_str(), map.picture, map.picture),
				              look.draw(svg, source).toJpeg());
				          output.write(engine::format("served/jsondata/MapObjectListData_%d.json", map.picture),
				                       map.objects.dump());
				          // The shared patterns come first, followed by the map's own lines that
				          // use them.
				          makeShow(output, look, plan.getSources(), mapFolder,
				                   read(plan.getSources() / objects) + map.show, objects);
			          }});
		}
	}
	// Only now does the table hold the maps of all files.
	checkQuests(table, plan.getSources());
	plan.add({"MapData", {}, table.dump(), [table](Output& output) {
		          output.write("served/jsondata/MapData.json", table.dump());
	          }});
}

} // namespace content
