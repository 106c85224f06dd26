// The content build as its users see it: sources go in, files and messages come out.
#include "content/maker/Layouts.h"
#include "content/maker/Sheet.h"
#include "content/maker/Sources.h"
#include "content/maker/drawing/Brush.h"
#include "content/maker/tables/Tables.h"
#include "content/maker/warlords/Roster.h"

#include "engine/base/Strings.h"

#include <fstream>
#include <gmock/gmock.h>
#include <picojson.h>
#include <unistd.h>

using namespace content;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Gives each test a fresh folder in the system's temporary place, with sources under "served" and
// "packed", results in "out" and a store beside them. A test writes sources with put(), runs
// build(), and looks at the messages it returns and at the results through get() and has(). The
// process number in the folder's name keeps test runs that overlap apart.
class BuildTest : public testing::Test {
protected:
	BuildTest() : root_(fs::temp_directory_path() / ("content_test_" + std::to_string(getpid())))
	{
		fs::remove_all(root_);
		put("look/colors.txt", "- colours\nred #ff0000\n");
		put("look/parts.svg",
		    "<svg><defs><linearGradient id='shared'><stop stop-color='$red'/></linearGradient></defs></svg>");
		put("packed/first_start.txt", "");
	}
	~BuildTest() override { fs::remove_all(root_); }

	// A file that exists is replaced. The stream closes at the end of the statement, so the text
	// is written before build() reads it.
	void put(const std::string& path, const std::string& text)
	{
		fs::create_directories((root_ / path).parent_path());
		std::ofstream(root_ / path, std::ios::binary) << text;
	}
	bool has(const std::string& path) const { return fs::exists(root_ / "out" / path); }
	std::string get(const std::string& path) const { return read(root_ / "out" / path); }

	// Copies the real tables, so that tests can spoil them. The paths are relative: the tests must
	// run from the folder that holds "content".
	void copyTables()
	{
		fs::copy("content/tables", root_ / "tables");
		put("warlords.json", read("content/warlords.json"));
	}

	// Makes a new Plan on the same folders each time, as if the program were started again. Tables
	// join in only after copyTables(). The checks follow run(), as they look at what it made, and
	// are skipped when nothing changed. The outcome of finish() stays in isWhole_.
	std::string build()
	{
		Plan plan(root_, root_ / "out", root_ / "store");
		const Look look(root_ / "look");
		addSources(plan, look, "served");
		addSources(plan, look, "packed");
		if (fs::exists(root_ / "tables"))
			addTables(plan);
		addFirstStart(plan);
		testing::internal::CaptureStderr();
		plan.run();
		if (plan.hasChanged()) {
			checkLayouts(plan);
			checkPictures(plan);
		}
		isWhole_ = plan.finish();
		return testing::internal::GetCapturedStderr();
	}

	fs::path root_;
	bool isWhole_ = false;
};

const char* const square =
    "<svg xmlns='http://www.w3.org/2000/svg' width='6' height='4'><rect width='6' height='4' fill='{f}'/></svg>";

std::string drawSquare(const std::string& fill)
{
	std::string svg = square;
	return svg.replace(svg.find("{f}"), 3, fill);
}

TEST_F(BuildTest, APieceOfAShowRunsOverTheEndOfItsLoop)
{
	put("shows/dot.show", "picture dot 4x4 <circle r='2' fill='$red'/>");
	// With turn=90 the 80 in y goes along x, from 5 to 85 in 8 frames. The delay puts the end at
	// frame 14, past the loop's 10, so the way is cut there: 4 of 8 frames give x = 45 at frame
	// 10, the same 45 opens frame 0, and 85 comes at 14 - 10 = 4.
	put("served/a.show", "include shows/dot.show\narmature rain 10 loop\n\tdot at=5,0 turn=90 delay=6 | 0 | 8 y=80\n");
	build();
	EXPECT_THAT(get("served/rain/rain.json"), HasSubstr("rain_dot.png"));
	picojson::value file;
	picojson::parse(file, get("served/rain/rain.ExportJson"));
	std::vector<std::pair<int, int>> places; // frame and x
	for (const auto& [bone, keys] :
	     file.get("armatures").get(0).get("movements").get(0).get("keys").get<picojson::object>())
		for (const picojson::value& key : keys.get<picojson::array>())
			if (key.contains("x"))
				places.emplace_back(key.get("frame").get<double>(), key.get("x").get<double>());
	EXPECT_THAT(places, ElementsAre(std::pair(6, 5), std::pair(10, 45), std::pair(0, 45), std::pair(4, 85)));

	put("served/a.show", "armature rain 10\n\tdrop | 0 | 8\n");
	EXPECT_THAT(build(), HasSubstr("served/a.show:2: no picture 'drop'"));
}

TEST_F(BuildTest, MakesOnlyWhatChangedAndRemovesWhatHasNoSource)
{
	put("served/a/one.svg", drawSquare("$red"));
	put("served/a/two.jpg.svg", drawSquare("url(#shared)"));
	put("served/a/three.txt", "as it is");
	EXPECT_THAT(build(), HasSubstr("3 made, 3 files"));
	EXPECT_TRUE(has("served/a/one.png") && has("served/a/two.jpg"));
	EXPECT_EQ(get("served/a/three.txt"), "as it is");
	EXPECT_EQ(build(), "");

	put("served/a/three.txt", "changed");
	EXPECT_THAT(build(), HasSubstr("1 made"));
	// Both pictures use red, one by name and one through the shared gradient, so both are made
	// again; the text isn't.
	put("look/colors.txt", "red #00ff00\n");
	EXPECT_THAT(build(), HasSubstr("2 made"));

	fs::remove_all(root_ / "served/a/one.svg");
	EXPECT_THAT(build(), HasSubstr("0 made, 2 files, 1 removed"));
	EXPECT_FALSE(has("served/a/one.png"));
	fs::remove(root_ / "out/served/a/two.jpg"); // somebody's slip
	EXPECT_THAT(build(), HasSubstr("1 made"));

	const std::string bytes = get("served/a/two.jpg");
	fs::remove_all(root_ / "out"); // another build folder is filled from the store
	// The text is new and the picture is only fetched, yet both count as made.
	put("served/a/three.txt", "other");
	EXPECT_THAT(build(), HasSubstr("2 made, 2 files"));
	EXPECT_EQ(get("served/a/two.jpg"), bytes);
	// One link is in the output folder and one in the store. They are the same file on the disk,
	// so it is read-only: a change in one place would change the other too.
	EXPECT_EQ(fs::hard_link_count(root_ / "out/served/a/two.jpg"), 2u);
	EXPECT_EQ(fs::status(root_ / "out/served/a/two.jpg").permissions() & fs::perms(0222), fs::perms::none);
}

TEST_F(BuildTest, SharedLookReachesEveryPicture)
{
	put("served/one.svg", drawSquare("url(#shared)"));
	build();
	const Picture picture = Picture::fromPng(get("served/one.png"), "one.png");
	EXPECT_EQ(picture.getWidth(), 6);
	// Cairo keeps a pixel as a 32-bit number, alpha in the top byte, then red, green and blue:
	// opaque red is 0xffff0000.
	EXPECT_EQ(*reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(picture.getSurface())), 0xffff0000u);

	put("served/one.svg", "<svg>\n" + drawSquare("url(#shraed)"));
	EXPECT_THAT(build(), HasSubstr("served/one.svg:2: no part '#shraed'"));
}

TEST_F(BuildTest, FirstStartGetsItsOwnCopies)
{
	put("served/anime/door/door.txt", "door");
	// The list names folders as they stand under "served", and a line that begins with a dash is
	// skipped. The files land below packed/copy with the same path.
	put("packed/first_start.txt", "- a comment\nanime/door\n");
	build();
	EXPECT_TRUE(isWhole_);
	EXPECT_EQ(get("packed/copy/anime/door/door.txt"), "door");
	put("served/anime/door/door.txt", "new door");
	build();
	EXPECT_EQ(get("packed/copy/anime/door/door.txt"), "new door");
	put("packed/first_start.txt", "anime/dor\n");
	EXPECT_THAT(build(), HasSubstr("packed/first_start.txt:1: nothing is made there"));
}

TEST_F(BuildTest, LayoutMistakesAreNamedWithFileAndLineUntilTheyAreMended)
{
	// Each part has a good first line and its mistake in the second. The message must name the
	// part, not the layout that uses it.
	struct {
		std::string part, message;
	} const mistakes[] = {
	    {"text a 1,2 text=a\ntext b 1,2 text=b color=$rad\n", "served/s/x.part:2: no colour '$rad'"},
	    {"text a 1,2 text=a\nbuton b 1,2\n", "served/s/x.part:2: "},
	    {"text a 1,2 text=a\ntext b 1,2 text=b font=Comic\n", "served/s/x.part:2: no font 'Comic'"},
	    {"text a 1,2 text=a\nimage b 1,2 picture=gone.png\n", "served/s/x.part:2: no picture 'gone.png'"},
	};
	put("served/s/x.layout", "panel root 0,0 640x960\n\tuse x.part\n");
	for (const auto& mistake : mistakes) {
		put("served/s/x.part", mistake.part);
		// The second build finds the same sources and must tell the mistake again.
		for (int time : {1, 2}) {
			EXPECT_THAT(build(), HasSubstr(mistake.message)) << time;
			EXPECT_FALSE(isWhole_);
		}
	}
	// The last part still asks for gone.png. Only the picture's source is added, so the build must
	// take up the failed layout again although its own text is the same.
	put("served/s/gone.svg", drawSquare("$red"));
	EXPECT_THAT(build(), HasSubstr("0 failures"));
	EXPECT_THAT(get("served/s/x.ExportJson"), HasSubstr("gone.png"));
}

TEST_F(BuildTest, SheetHoldsItsPiecesApart)
{
	// The {c} in the name makes three pieces of one file; with wide.svg the sheet has four.
	put("served/s/icons.sheet/{c}_icon.svg", "<?each c=red,#00ff00,#0000ff?>" + drawSquare("{c}"));
	put("served/s/icons.sheet/wide.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='40' height='9'><rect "
	                                     "width='40' height='9' fill='#fff'/></svg>");
	build();
	ASSERT_TRUE(isWhole_);
	const Picture picture = Picture::fromPng(get("served/s/icons.png"), "icons.png");
	picojson::value json;
	ASSERT_EQ(picojson::parse(json, get("served/s/icons.json")), "");
	const auto& frames = json.get("frames").get<picojson::object>();
	EXPECT_EQ(frames.size(), 4u);
	struct Place {
		int x, y, width, height;
	};
	std::vector<Place> places;
	for (const auto& [name, frame] : frames) {
		auto number = [&](std::size_t i) { return int(frame.get(i).get<double>()); };
		const Place place{number(0), number(1), number(2), number(3)};
		EXPECT_EQ(place.width, name == "wide.png" ? 40 : 6);
		EXPECT_LE(place.x + place.width, picture.getWidth());
		EXPECT_LE(place.y + place.height, picture.getHeight());
		// Two pieces need 2 free pixels between them in at least one direction: beside a piece 6
		// wide at x = 0, the next may begin at x = 8.
		for (const Place& other : places)
			EXPECT_TRUE(place.x >= other.x + other.width + 2 || other.x >= place.x + place.width + 2 ||
			            place.y >= other.y + other.height + 2 || other.y >= place.y + place.height + 2);
		places.push_back(place);
	}
}

TEST(Templates, AreFilledForEveryCombination)
{
	std::vector<std::string> paths;
	// The first name changes slowest: red on, red off, then blue. {s} stands only in the path,
	// which is enough, and the list of values is cut from the text.
	for (const Variant& variant : getVariants("btn_{c}_{s}.svg", "<?each c=red,blue s=on,off?><svg class='{c}'/>")) {
		paths.push_back(variant.path);
		EXPECT_THAT(variant.text, testing::AnyOf("<svg class='red'/>", "<svg class='blue'/>"));
	}
	EXPECT_THAT(paths, ElementsAre("btn_red_on.svg", "btn_red_off.svg", "btn_blue_on.svg", "btn_blue_off.svg"));
}

TEST(Png, FewColorsKeepFlatPicturesExactlyAndSoftOnesNearly)
{
	Picture flat(8, 2), soft(256, 8);
	for (int i = 0; i < 8; ++i) {
		cairo_set_source_rgba(flat.getPen(), i / 7.0, 0.2, 0.8, i == 3 ? 0 : 1);
		cairo_rectangle(flat.getPen(), i, 0, 1, 2);
		cairo_fill(flat.getPen());
	}
	cairo_pattern_t* gradient = cairo_pattern_create_linear(0, 0, 256, 0);
	cairo_pattern_add_color_stop_rgb(gradient, 0, 0.9, 0.1, 0.1);
	cairo_pattern_add_color_stop_rgb(gradient, 1, 0.1, 0.2, 0.9);
	cairo_set_source(soft.getPen(), gradient);
	cairo_paint(soft.getPen());
	cairo_pattern_destroy(gradient);
	// The second number is how far a byte may be off: 1 for a few flat colours, 8 for the gradient
	// with its many shades.
	for (const auto& [picture, slack] : {std::pair<const Picture*, int>{&flat, 1}, {&soft, 8}}) {
		const Picture back = Picture::fromPng(picture->toPng(Picture::Colors::few), "");
		cairo_surface_flush(back.getSurface());
		// Each row is found by its own surface's stride, since rows can be padded. Width times 4
		// takes in all four bytes of a pixel, so alpha is compared too.
		for (int y = 0; y < back.getHeight(); ++y)
			for (int i = 0; i < back.getWidth() * 4; ++i)
				EXPECT_NEAR(cairo_image_surface_get_data(
				                back.getSurface())[y * cairo_image_surface_get_stride(back.getSurface()) + i],
				            cairo_image_surface_get_data(
				                picture->getSurface())[y * cairo_image_surface_get_stride(picture->getSurface()) + i],
				            slack);
	}
}

TEST(Letters, ThatTheFontLacksFailInPlaceOfForeignOnes)
{
	openFonts("content/packed/copy/fonts");
	Picture picture(80, 80);
	Brush brush(picture.getPen());
	EXPECT_NO_THROW(brush.write("狼", {40, 40}, {}));
	// These fonts lack the Korean syllable, and the brush must refuse it rather than borrow it
	// from another font.
	EXPECT_THROW(brush.write("가", {40, 40}, {}), Failure);
}

TEST(Roster, HoldsTogether)
{
	const std::string table = "content/warlords.json";
	const std::vector<Person> people = readRoster(read(table), table);
	std::set<int> ids;
	std::set<std::string> looks;
	int cards = 0;
	for (const Person& person : people) {
		// Warlords and guides come back in one list, so an id must be unique across both.
		EXPECT_TRUE(ids.insert(person.id).second) << person.id;
		cards += person.rarity > 0;
	}
	EXPECT_GE(cards, 80);
	for (int id : {201, 213, 833, 443, 6033, 6013, 463, 333, 841}) // introduced to new players by name
		EXPECT_TRUE(ids.count(id)) << id;
	EXPECT_THROW(readRoster(R"({"clans": [], "warlords": [{"id": 1, "clan": 7}], "guides": []})", table), Failure);
}

TEST(Roster, MistakesAreNamedWithLineAndWarlord)
{
	const std::string table = R"({"clans": [
{"id": 1, "name": "A", "sign": "moon", "main": "#112233", "second": "#112233", "lacing": "#445566", "arms": "axe"}],
"warlords": [{"id": 1, "number": 1, "name": "B", "clan": 1, "attribute": 1, "rarity": 1, "look": "woman eyes:calm"},
{"id": 2, "number": 2, "name": "C", "clan": 1, "attribute": 1, "rarity": 1, "look": "man sign:龍 weapon:spear"}],
"guides": [{"id": 3, "name": "D", "clan": 1, "look": "man beads"}]})";
	// Unspoiled, the table gives two warlords and a guide, so each failure below comes from its
	// one change.
	EXPECT_EQ(readRoster(table, "t.json").size(), 3u);

	// Only the first match is replaced, so the change of clan hits B and not C. The number offered
	// is one above the highest in use: 2 while both have 1, and 3 when only C's 2 is left.
	struct {
		std::string right, wrong, message;
	} const mistakes[] = {
	    {"eyes:calm", "eyes:clam", "t.json:3: B: unknown 'eyes:clam'"},
	    {"weapon:spear", "weapon:spaer", "t.json:4: C: unknown 'weapon:spaer'"},
	    {"beads", "baeds", "t.json:5: D: unknown 'baeds'"},
	    {"\"number\": 2", "\"number\": 1", "t.json:4: C: needs a number that nobody has, such as 2"},
	    {"\"number\": 1, ", "", "t.json:3: B: needs a number that nobody has, such as 3"},
	    {"\"id\": 2", "\"id\": 1", "t.json:4: C: somebody else has the id 1"},
	    {"\"clan\": 1", "\"clan\": 7", "t.json:3: B: no clan 7"},
	    {"moon", "mooon", "t.json:2: A: no sign 'mooon'"},
	    {"#445566", "#44556", "t.json:2: A: no lacing '#44556'"},
	};
	for (const auto& [right, wrong, message] : mistakes) {
		std::string text = table;
		text.replace(text.find(right), right.size(), wrong);
		try {
			readRoster(text, "t.json");
			ADD_FAILURE() << message;
		} catch (const Failure& failure) {
			EXPECT_EQ(failure.what(), message);
		}
	}
}

TEST(Roster, KnowsThePartsThatTheReadmeLists)
{
	// "| face | eyes: sharp fierce; knit, lined |" allows "eyes:sharp" and "knit".
	const std::string readme = read("content/README.md");
	const std::size_t from = readme.find("| who |"), to = readme.find("\n\n", from);
	std::string listed;
	for (const std::string& line : engine::split(readme.substr(from, to - from), "\n"))
		for (const std::string& part : engine::split(engine::split(line, "|").at(2), ";")) {
			// Without a colon this is npos, and npos + 1 is 0, so the kind is empty and the whole
			// part is words. "eyes: sharp fierce" becomes " eyes:sharp eyes:fierce", and "knit,
			// lined" becomes " knit lined".
			const std::size_t colon = part.find(':');
			const std::string kind(engine::trim(part.substr(0, colon + 1)));
			std::istringstream words(engine::replaceAll(part.substr(colon + 1), ",", " "));
			for (std::string word; words >> word;)
				listed += " " + kind + word;
		}
	EXPECT_EQ(findUnknownPart(listed), "");
	// Each word brings one blank, so this counts words. A table cut short would pass the check
	// above, but not this one.
	EXPECT_GT(std::ranges::count(listed, ' '), 150);
}

TEST_F(BuildTest, MistakesInTablesAreNamedWithFileAndLine)
{
	// The 9 goes before the digits of a key, so "no warlord 9" is only the start of its message.
	// The \n stays an escape in the file, so the talk gets more lines but the file doesn't.
	// Fourteen characters are too many in talk 1091, although talk 1011 has a place with room for
	// 20.
	struct {
		std::string path, right, wrong, message;
	} const mistakes[] = {
	    {"tables/scenario_data.json", "request_ap", "reqeust_ap", "no other row has 'reqeust_ap'"},
	    {"tables/scenario_data.json", R"("power": 2, )", "", "'power' is missing"},
	    {"tables/scenario_data.json", R"("power": 2, )", R"("power": 2 )", "parse error"},
	    {"tables/scenario_data.json", R"("boss_card_id": 107)", R"("boss_card_id": 9107)",
	     "boss_card_id: no warlord 9107"},
	    {"tables/scenario_data.json", R"("adventure_id": 1041)", R"("adventure_id": 1042)",
	     "adventure_id: no talk 1042"},
	    {"tables/scenario_data.json", R"("ID": 102)", R"("ID": 101)", "another row has the id 101"},
	    {"tables/item_data.json", R"(, "枚", 1, 1,)", R"(, 1, 1,)", "a row of another length"},
	    {"tables/adventure_data.json", R"("1041")", R"("1011")", R"("1011" stands here a second time)"},
	    {"tables/adventure_data.json", "[911, ", "[9111, ", "talk 1011: nobody has the id 9111"},
	    {"tables/adventure_data.json", "押し寄せています！\", 6", "押し寄せています！\", 7", "talk 1011: no balloon 7"},
	    {"tables/adventure_data.json", "追手を退け、旗はふたたび揚がった。",
	     "追手を退けて、われらの旗はふたたび揚がった。", "talk 1011: 22 characters, and there is room for 20"},
	    {"tables/adventure_data.json", "様、大変です！", "様、たいへん大変なことです！", "talk 1011: 21 characters"},
	    {"tables/adventure_data.json", "だが、国々は", "だが、\\n国々は\\n",
	     "talk 1011: 4 lines, and there is room for 3"},
	    {"tables/adventure_data.json", "いざ、勝負！", "さあ、いざ尋常に勝負、勝負！", "talk 1091: 14 characters"},
	    {"tables/card_data.json", R"("gun")", R"("gnu")", "no weapon 'gnu'"},
	    {"tables/card_data.json", R"("own_active": {")", R"("own_active": {"9)", "no warlord 9"},
	    {"warlords.json", R"("cost")", R"("csot")", "赤嶺焔政: key 'cost' not found"},
	};
	copyTables();
	// The untouched copies must pass, or the failures below would prove nothing.
	EXPECT_NO_THROW(makeTables(root_));
	for (const auto& [path, right, wrong, message] : mistakes) {
		const std::string text = read(root_ / path);
		const std::size_t at = text.find(right);
		// If a table was edited and the text to spoil is gone, the test stops here and names it.
		ASSERT_NE(at, text.npos) << right;
		// Counts the line breaks before the place, so the tables may grow without a change to this
		// test.
		const auto line = 1 + std::count(text.begin(), text.begin() + long(at), '\n');
		put(path, text.substr(0, at) + wrong + text.substr(at + right.size()));
		try {
			makeTables(root_);
			ADD_FAILURE() << message;
		} catch (const Failure& failure) {
			EXPECT_THAT(failure.what(), StartsWith(path + ":" + std::to_string(line) + ": " + message));
		}
		// Restores the file, so that each round has a single mistake.
		put(path, text);
	}
}

TEST_F(BuildTest, QuestsNeedThePicturesBehindTheirTalks)
{
	copyTables();
	EXPECT_THAT(build(), HasSubstr(": adventure_bg_id: no picture 11"));
	// Empty files are enough here, as long as the names are right.
	for (int number = 1; number <= 16; ++number)
		put("served/publicimg/tutorial/bg/bg_" + std::to_string(number) + ".jpg", "");
	// The blank before the 0 keeps "10 failures" from matching.
	EXPECT_THAT(build(), HasSubstr(" 0 failures"));
}

TEST_F(BuildTest, JsonThatIsCopiedMustBeWhole)
{
	put("served/a.json", "{\"a\": [1, 2],\n\"b\": 3\n\"c\": 4}");
	EXPECT_THAT(build(), HasSubstr("served/a.json:3: parse error"));
}

} // namespace
