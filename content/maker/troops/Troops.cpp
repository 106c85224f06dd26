/*
 * Turns the clan table and the weapon table into jobs on a plan; the drawing and writing happen
 * inside those jobs. For each clan and attribute addTroops builds a Unit, adds its entry to three
 * growing JSON texts and adds a job that draws a full strip, a short strip and an icon. Strip
 * spaces its pictures by the same timings that the tables quote, which keeps the two in step. The
 * three texts become jobs of their own after the loop.
 */
#include "content/maker/troops/Troops.h"

#include "content/maker/Sheet.h"
#include "content/maker/troops/Soldier.h"
#include "content/maker/warlords/Card.h"
#include "content/maker/warlords/Mon.h"
#include "content/maker/warlords/Roster.h"

#include "engine/base/Strings.h"

#include <picojson.h>

namespace content {

namespace {

/// How long an action takes: so many pictures, each shown for so many frames of the game.
struct Timing {
	int pictures, frames;
	int getLength() const { return pictures * frames; }
};
// Indexed by the value of an Action, so the entries must keep the order of that enum. The lengths
// come to 24, 16, 16, 16, 18 and 24 frames, 114 for one facing.
const Timing timings[actionCount] = {{4, 6}, {8, 2}, {8, 2}, {8, 2}, {6, 3}, {8, 3}};
const int strikeFrame = 10; // of both attacks, when the weapon lands or the arrow leaves

const double facings[] = {180, 135, 90, 45, 0}; // one block each, as the game counts them
const int leftBlock = 2;

const double size = 1.3;
const double ground = 18; // the place of a unit lies this far above its feet

struct Unit {
	int id;
	Troop troop;
	std::string rows;
};

// Describes the first facing block alone, counted from 1: the starts are 1, 25, 41, 57, 73 and 91.
// Each is the start before it plus that action's length, so the block ends at frame 114 and the
// next facing begins at 115.
std::string getFrames()
{
	std::string starts, counts;
	int start = 1;
	for (const Timing& timing : timings) {
		starts += (starts.empty() ? "" : ", ") + std::to_string(start);
		counts += (counts.empty() ? "" : ", ") + std::to_string(timing.getLength());
		start += timing.getLength();
	}
	return "\"animation_frame_start\": [" + starts + "], \"animation_frame_count\": [" + counts + "]";
}

/// The figure's pictures in a row, with the keys that show them one after another.
class Strip {
public:
	// Keeps a reference to the unit, which therefore has to outlive the strip.
	explicit Strip(const Unit& unit, std::string name) : unit_(unit), name_(std::move(name)) {}

	// Appends one action. Pictures and frames go on counting from the call before, so the order of
	// calls fixes where an action lies in the movement.
	void add(Action action, double facing)
	{
		const Timing& timing = timings[int(action)];
		for (int i = 0; i < timing.pictures; ++i) {
			const int half = 110;
			Picture whole(2 * half, 2 * half);
			Brush brush(whole.getPen());
			brush.move(half, half + 50);
			brush.scale(size, size);
			// A death has to end in its final pose, so its six pictures run from 0 by fifths to 1.
			// Other actions stop short, at 7/8 with eight pictures, and leave the last step to the
			// start of the next round.
			drawSoldier(brush, unit_.troop, action,
			            double(i) / (action == Action::die ? timing.pictures - 1 : timing.pictures), facing);
			const Picture::Box box = whole.getInside();
			const std::string frame = engine::format("%s_%03d.png", name_.c_str(), count_);
			sheet_.add(frame, whole.cut(box.x, box.y, box.width, box.height, box.width, box.height));
			pictures_ += (count_ ? ", \"" : "\"") + frame + "\"";
			// The offsets put the trimmed picture back where it stood: x is its left edge seen
			// from the middle, y the height of its lower edge above the ground point at 110 + 50 -
			// 18 = 142. A box that ends at 160 gets y = -18. Without them the figure would jump as
			// the boxes change size.
			keys_ += engine::format(
			    "%s\n\t\t\t\t{\"frame\": %d, \"display\": %d, \"x\": %d, \"y\": %d, \"ease\": \"step\"}",
			    count_ ? "," : "", frame_, count_, box.x - half, int(half + 50 - ground) - (box.y + box.height));
			// A key stands at the first frame of its picture, so waiting gives 0, 6, 12, 18 and
			// the next action begins at 24. The final sum is the movement's length in write().
			frame_ += timing.frames;
			++count_;
		}
	}

	void write(Output& output, const std::string& folder) const
	{
		const std::string path = folder + "/" + name_ + "/" + name_;
		sheet_.write(output, path, Picture::Colors::few);
		output.write(path + ".ExportJson",
		             "{\n\t\"sheets\": [\"" + name_ + ".json\"],\n\t\"armatures\": [{\n\t\t\"name\": \"" + name_ +
		                 "\",\n\t\t\"bones\": [{\"name\": \"figure\", \"anchor\": [0, 0], \"pictures\": [" + pictures_ +
		                 "]}],\n\t\t\"movements\": [{\"name\": \"" + name_ +
		                 "\", \"length\": " + std::to_string(frame_) + ", \"loop\": true, \"keys\": {\"figure\": [" +
		                 keys_ + "\n\t\t\t]}}]\n\t}]\n}\n");
	}

private:
	const Unit& unit_;
	std::string name_, pictures_, keys_;
	Sheet sheet_;
	int count_ = 0, frame_ = 0;
};

void drawIcon(Output& output, const Unit& unit)
{
	const int side = 60;
	Picture icon(side, side);
	Brush brush(icon.getPen());
	const Shape plate = Shape::circle({side / 2.0, side / 2.0}, side / 2.0 - 3);
	const Color main = unit.troop.clan.main;
	brush.ink(plate, 5, Press::even);
	brush.fill(plate, main.lit(0.55), main.lit(0.1));
	brush.inside([&] {
		// Joins the upper half of the square to the plate, so a head or weapon may stick out above
		// the rim while the circle cuts the figure off below.
		brush.clip(
		    Shape::of({{0, 0}, {double(side), 0}, {double(side), side / 2.0}, {0, side / 2.0}}, true).with(plate));
		const bool rides = unit.troop.attribute == 2;
		brush.move(side / 2.0 + (rides ? 3 : 1), rides ? 62 : 68);
		brush.scale(rides ? 0.78 : 1.0, rides ? 0.78 : 1.0);
		drawSoldier(brush, unit.troop, Action::wait, 0, 14);
	});
	brush.ink(plate, 2.4, Press::even, unit.troop.clan.second);
	output.write("served/publicimg/c/unit/" + std::to_string(unit.id) + ".png", icon.toPng());
}

} // namespace

void addTroops(Plan& plan)
{
	const std::string table = "warlords.json", arms = "troops.json";
	picojson::value weapons;
	if (const std::string error = picojson::parse(weapons, read(plan.getSources() / arms)); !error.empty())
		throw Failure(arms + ":1: " + error);

	std::string graphics, texts, lobby;
	for (const ClanRow& row : readClans(read(plan.getSources() / table), table)) {
		for (int attribute = 1; attribute <= 4; ++attribute) {
			// Attributes count from 1, arms from 0: clan 12 with attribute 3 makes unit 123 and
			// takes arms[2].
			Unit unit{row.id * 10 + attribute, {row.clan, attribute, row.arms[std::size_t(attribute - 1)]}, row.text};
			const std::string id = std::to_string(unit.id); // a troop with a line of its own goes by that
			const picojson::value& weapon = weapons.get(weapons.contains(id) ? id : unit.troop.weapon);
			// A key that picojson does not find comes back as null, fails this test and stops the
			// run.
			if (!weapon.is<picojson::object>())
				throw Failure(arms + ":1: no weapon '" + unit.troop.weapon + "'");
			auto number = [&](const char* key) { return int(weapon.get(key).get<double>()); };
			// Must be taken before graphics grows below. It serves all three texts, since each
			// gains one entry per turn.
			const char* const comma = graphics.empty() ? "" : ",";
			const bool flies = weapon.contains("speed");
			std::string more;
			if (weapon.contains("graphic"))
				for (const auto& [key, value] : weapon.get("graphic").get<picojson::object>())
					more += ", \"" + key + "\": " + value.serialize();
			// A weapon with a speed gets that speed and no slash wait; the others get speed 0 and
			// a wait of 10 - 3 = 7 frames.
			graphics += engine::format("%s\n\t\"%d\": {\"ID\": %d, %s, \"attackeffect_id\": %d, "
			                           "\"attackhiteffect_id\": %d, \"attackeffect_movespeed\": %d, "
			                           "\"attackeffect_attackmovewait\": %d, \"attackeffect_hit_frame\": %d, "
			                           "\"attackeffect_frame_count\": 15, \"attackeffect_vector_count\": 15, "
			                           "\"attackeffect_object_allframe\": 30, \"attackeffect_object_frame\": 1, "
			                           "\"attackeffect_object_scalerate\": 10000, \"hitteffect_frame\": 15, "
			                           "\"attackeffect_slashwait\": %d, \"damage_type\": %d, "
			                           "\"attack_area_s\": 90, \"attack_area_f\": 60, \"name_plate_Y\": 110%s}",
			                           comma, unit.id, unit.id, getFrames().c_str(), number("effect"), number("effect"),
			                           flies ? number("speed") : 0, strikeFrame, strikeFrame + 1,
			                           flies ? 0 : strikeFrame - 3, number("damage"), more.c_str());
			texts += engine::format("%s\n\t\"%d\": {\"ID\": %d, \"attribute_name\": %s, \"description\": %s}", comma,
			                        unit.id, unit.id, weapon.get("kind").serialize().c_str(),
			                        weapon.get("text").serialize().c_str());
			lobby +=
			    engine::format("%s\n\t\"%d\": {\"ID\": %d, \"animation_frame_wait\": %d, \"animation_frame_walk\": %d}",
			                   comma, unit.id, unit.id, timings[0].getLength(), timings[1].getLength());

			// The job holds its own copy of the unit, because the loop's variable is gone by the
			// next turn and Strip refers to it.
			plan.add({"unit " + std::to_string(unit.id),
			          {"maker/troops", "maker/drawing", "maker/warlords/Mon.cpp", "maker/Picture.cpp",
			           "maker/Palette.cpp", "maker/Sheet.cpp"},
			          unit.rows,
			          [unit](Output& output) {
				          Strip battle(unit, "unit_" + std::to_string(unit.id));
				          // Facing outside and action inside gives the block order that getFrames
				          // counts on: five blocks of 42 pictures, 570 frames in all.
				          for (double facing : facings)
					          for (int action = 0; action < actionCount; ++action)
						          battle.add(Action(action), facing);
				          battle.write(output, "served/ViewerData/unit");
				          Strip walk(unit, "lobby_unit_" + std::to_string(unit.id));
				          walk.add(Action::wait, facings[leftBlock]);
				          walk.add(Action::walk, facings[leftBlock]);
				          walk.write(output, "served/lobby_unit");
				          drawIcon(output, unit);
			          }});
		}
	}
	// Raid bosses are drawn by hand; they share the table.
	const std::string bosses = read(plan.getSources() / "battle/bosses.json");
	// Strips the outer braces so the entries can join the table: "{A}" gives "A". The file has to
	// begin with its brace and hold an entry, as a comma goes in front.
	graphics += "," + bosses.substr(1, bosses.rfind('}') - 1);
	for (const auto& [name, rows] :
	     {std::pair{"GraphicData_battleUnit", graphics}, {"UnitTextData", texts}, {"GraphicData_lobbyUnit", lobby}})
		plan.add({name, {}, rows, [name = std::string(name), rows = rows](Output& output) {
			          output.write("served/jsondata/" + name + ".json", "{" + rows + "\n}\n");
		          }});
}

} // namespace content
