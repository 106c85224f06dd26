// Draws sources at once, to look at them without a build:
//
//     preview svg FILE.svg OUT.png                     one picture in the shared look
//     preview warlords OUT.png [SCALE [FROM [TO [RANK]]]]   cards of the table, by id
//     preview faces OUT.png [SCALE [FROM [TO]]]        their faces
//     preview troop OUT.png ID                         all motions of a unit, seen from two sides
//     preview film OUT.png [FROM TO]                   the opening movie, in 24 pictures between two seconds
//
// It is started in the project's folder.
#include "content/maker/Look.h"
#include "content/maker/film/Film.h"
#include "content/maker/troops/Soldier.h"
#include "content/maker/warlords/Card.h"
#include "content/maker/warlords/Roster.h"

#include <cstdio>
#include <fstream>

namespace content {

namespace {

const char* const table = "content/warlords.json";

// The words still begin with the command and OUT, so SCALE is word 2, FROM 3, TO 4 and RANK 5.
Picture drawWarlords(const std::vector<std::string>& words, bool faces)
{
	auto number = [&](std::size_t i, double usual) { return words.size() > i ? std::atof(words[i].c_str()) : usual; };
	// With FROM but no TO, TO is the same as FROM and a single card is drawn; with neither, the
	// range is 0 to 99999.
	const double scale = number(2, 0.25), from = number(3, 0), to = number(4, words.size() > 3 ? from : 99999);
	std::vector<Person> people = readRoster(read(table), table);
	std::erase_if(people, [&](const Person& person) { return person.id < from || person.id > to; });
	// The rank is capped for each person: asked for 5, someone with 3 ranks is shown at 3.
	for (Person& person : people)
		person.rank = std::min(int(number(5, 1)), person.ranks);
	if (people.empty())
		throw Failure("no such warlord");

	// For a face, only the part of the card that is 340 wide and 400 high from (140, 220) on is
	// shown.
	const double width = faces ? 340 : 640, height = faces ? 400 : 960;
	// Keeps the sheet within 1290 pixels: at a scale of 0.25 a card is 160 wide, so 8 fit side by
	// side, and 20 cards need (20 + 7) / 8 = 3 rows.
	const int many = int(people.size()), columns = std::min(many, int(1290 / (width * scale))),
	          rows = (many + columns - 1) / columns;
	Picture sheet(int(width * scale * columns), int(height * scale * rows));
	Brush brush(sheet.getPen());
	for (int i = 0; i < many; ++i)
		brush.inside([&] {
			const Person& person = people[std::size_t(i)];
			brush.scale(scale, scale);
			// Comes after the scale, so the distances are those of cards in full size.
			brush.move(width * (i % columns), height * (i / columns));
			brush.clip(Shape::of({{0, 0}, {width, 0}, {width, height}, {0, height}}, true));
			// The clip is already set in its place, so this shifts the card beneath it and the
			// face comes into the window.
			if (faces)
				brush.move(-140, -220);
			// The figure gets a picture of its own, because drawPicture() takes it as a finished
			// surface.
			Picture figure(cardWidth, cardHeight);
			Brush pen(figure.getPen());
			drawFigure(pen, person);
			drawPicture(brush, person, figure.getSurface());
			drawName(brush, person);
			drawFrame(brush, cardWidth, cardHeight, 14, person);
		});
	return sheet;
}

Picture drawTroop(int id)
{
	for (const ClanRow& row : readClans(read(table), table)) {
		// A unit's id is ten times its clan's id plus an attribute from 1 to 4. For 23, clan 2
		// gives 3 and takes arms[2], while clan 1 gives 13 and clan 3 gives -7, which are passed
		// over.
		const int attribute = id - row.id * 10;
		if (attribute < 1 || attribute > 4)
			continue;
		const Troop troop{row.clan, attribute, row.arms[std::size_t(attribute - 1)]};
		Picture sheet(1280, 1000);
		Brush brush(sheet.getPen());
		brush.fill(Shape::of({{0, 0}, {1280, 0}, {1280, 1000}, {0, 1000}}, true), Color(0x9aa86c));
		// One row for each action, with ten soldiers: the moments 0, 0.2, 0.4, 0.6 and 0.8 at 45,
		// then the same five at 135. A moment of 1 is left out.
		for (int action = 0; action < actionCount; ++action)
			for (int i = 0; i < 10; ++i)
				brush.inside([&] {
					brush.move(70 + i * 127, 140 + action * 162);
					brush.scale(1.3, 1.3);
					drawSoldier(brush, troop, Action(action), i % 5 / 5.0, i < 5 ? 45 : 135);
				});
		return sheet;
	}
	throw Failure("no such unit");
}

Picture drawFilm(const std::vector<std::string>& words)
{
	// The Look may be a temporary, since Film draws with it only in its constructor and keeps no
	// reference.
	const Film film("content", Look("content/look", readRoster(read(table), table)));
	const double from = words.size() > 2 ? std::atof(words[2].c_str()) : 0,
	             to = words.size() > 3 ? std::atof(words[3].c_str()) : film.getLength();
	constexpr int columns = 8, rows = 3;
	constexpr double scale = 0.3;
	Picture sheet(int(cardWidth * scale * columns), int(cardHeight * scale * rows));
	Picture picture(cardWidth, cardHeight);
	// The scale stays on the sheet's pen for the whole loop, so the places below are given in
	// pixels of the full-size film.
	cairo_scale(sheet.getPen(), scale, scale);
	for (int i = 0; i < columns * rows; ++i) {
		// The span is divided by 24 and not by 23, so the first picture shows FROM and TO itself
		// isn't reached: 0 to 24 shows the seconds 0 to 23.
		film.draw(picture, from + (to - from) * i / (columns * rows));
		cairo_set_source_surface(sheet.getPen(), picture.getSurface(), cardWidth * (i % columns),
		                         cardHeight * (i / columns));
		cairo_paint(sheet.getPen());
	}
	return sheet;
}

} // namespace

} // namespace content

int main(int count, char** words)
{
	using namespace content;
	// Without the program's name, so given[0] is the command.
	const std::vector<std::string> given(words + 1, words + count);
	// A call that fits no command throws as well, so its help text comes out through the same
	// catch and the program returns 1.
	try {
		openFonts("content/packed/copy/fonts");
		if (given.size() == 3 && given[0] == "svg")
			std::ofstream(given[2], std::ios::binary)
			    << Look("content/look", readRoster(read(table), table)).draw(read(given[1]), given[1]).toPng();
		else if (given.size() >= 2 && (given[0] == "warlords" || given[0] == "faces"))
			std::ofstream(given[1], std::ios::binary)
			    << drawWarlords(given, given[0] == "faces").toPng(Picture::Colors::few);
		else if (given.size() == 3 && given[0] == "troop")
			std::ofstream(given[1], std::ios::binary) << drawTroop(std::atoi(given[2].c_str())).toPng();
		else if (given.size() >= 2 && given[0] == "film")
			std::ofstream(given[1], std::ios::binary) << drawFilm(given).toPng();
		else
			throw Failure("preview svg FILE OUT | warlords OUT SCALE FROM TO | faces OUT SCALE FROM TO | troop OUT ID "
			              "| film OUT FROM TO");
		return 0;
	} catch (const std::exception& error) {
		std::fprintf(stderr, "%s\n", error.what());
		return 1;
	}
}
