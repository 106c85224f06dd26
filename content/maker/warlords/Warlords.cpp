/*
 * Draws one wide figure per warlord and derives the other pictures from it. The middle of that
 * figure goes onto a plain card for each rank; small pictures are cut from the card while it is
 * still bare, and only then do name and frame go onto the same pixels for the large and half-size
 * cards. That order matters, because a later cut would carry the card's lettering and frame.
 * Results leave through a write callback, which the planned job points at the output folder.
 */
#include "content/maker/warlords/Warlords.h"

#include "content/maker/Picture.h"
#include "content/maker/warlords/Blocks.h"
#include "content/maker/warlords/Card.h"
#include "content/maker/warlords/Roster.h"
#include "content/maker/warlords/Scene.h"

#include "engine/base/Strings.h"

namespace content {

namespace {

/// A small picture of a part of the card, with a frame of its own.
struct Cut {
	const char* path;
	int width, height;
	// The height comes from the picture's own proportions: 96 / 500 gives a scale of 0.192, so 144
	// pixels need 144 / 0.192 = 750 of the card.
	double left, top, wide; ///< on the card; the height follows
	double frame;
	bool ofEachRank = false; ///< else the first rank's serves for all
};

const Cut cuts[] = {
    {"s/s_%d.png", 96, 144, 70, 40, 500, 4},
    {"s/%04d.png", 96, 144, 70, 40, 500, 4}, // another name for the same
    {"vartical/t_%d.png", 120, 168, 70, 44, 500, 5, true},
    {"faceiconrect/f_%d.png", 86, 86, 126, 200, 388, 4},
};

const int roundFace = 52;
const auto few = Picture::Colors::few;

using Write = std::function<void(const std::string& path, const std::string& bytes)>;

std::string getPath(const char* pattern, const Person& person)
{
	// Ranks after the first add a multiple of rankStep, so rank 3 gets the id plus 2 * rankStep.
	const int id = person.id + (person.rank - 1) * rankStep;
	return engine::replaceAll(engine::replaceAll(pattern, "%04d", engine::format("%04d", id)), "%d",
	                          std::to_string(id));
}

void makeRoundFace(const Person& person, const Picture& plain, const Write& write)
{
	Picture face(roundFace, roundFace);
	Brush round(face.getPen());
	const double middle = roundFace / 2.0;
	round.inside([&] {
		round.clip(Shape::circle({middle, middle}, middle - 1.5));
		const Picture part = plain.cut(126, 200, 388, 388, roundFace, roundFace);
		cairo_set_source_surface(face.getPen(), part.getSurface(), 0, 0);
		cairo_paint(face.getPen());
	});
	// With a middle of 26, the dark ring covers radii 22 to 26 and hides the clip's edge at 24.5;
	// the coloured ring covers 23 to 25, which leaves a dark line on both sides.
	round.ink(Shape::circle({middle, middle}, middle - 2), 4, Press::even, colors::ink);
	round.ink(Shape::circle({middle, middle}, middle - 2), 2, Press::even, getGround(person.attribute).middle.lit(0.2));
	write(getPath("faceicon/fi_%d.png", person), face.toPng(few));
}

/// What shows one rank of a warlord.
void makeRank(const Person& person, const Picture& figure, const Write& write)
{
	Picture plain(cardWidth, cardHeight);
	Brush brush(plain.getPen());
	drawPicture(brush, person, figure.getSurface());
	const bool hasCard = person.rarity > 0;
	for (const Cut& cut : cuts) {
		if (!hasCard && cut.width != cut.height) // guides show their faces only
			continue;
		if (person.rank > 1 && !cut.ofEachRank)
			continue;
		const double scale = cut.width / cut.wide;
		Picture part = plain.cut(cut.left, cut.top, cut.wide, cut.height / scale, cut.width, cut.height);
		// Back to plain pixels, since the frame is measured in the small picture's width and
		// height, not the card's.
		cairo_identity_matrix(part.getPen());
		Brush frame(part.getPen());
		drawFrame(frame, cut.width, cut.height, cut.frame, person);
		write(getPath(cut.path, person), part.toPng(few));
	}
	if (person.rank == 1)
		makeRoundFace(person, plain, write);

	if (!hasCard)
		return;
	drawName(brush, person);
	drawFrame(brush, cardWidth, cardHeight, 14, person);
	// Taken after name and frame, so it shows both, but before printFlat works on the large card.
	Picture half = plain.cut(0, 0, cardWidth, cardHeight, cardWidth / 2, cardHeight / 2);
	for (const auto& [path, card] : {std::pair("l/l_%d.png", &plain), std::pair("m/m_%d.png", &half)}) {
		printFlat(*card);
		write(getPath(path, person), card->toPng(few));
	}
}

} // namespace

void makeWarlord(const Person& person, const Write& write)
{
	const Picture wide = drawWideFigure(person);
	write(getPath("win/cu_%d.png", person), wide.toPng(few));
	const Picture figure = wide.cut(figureSide, 0, cardWidth, cardHeight, cardWidth, cardHeight);
	// Works on a copy, so the caller's person keeps its rank; the ranks share one figure.
	for (Person ranked = person; ranked.rank <= ranked.ranks; ++ranked.rank)
		makeRank(ranked, figure, write);
}

void addWarlords(Plan& plan)
{
	const std::string table = "warlords.json";
	for (const Person& person : readRoster(read(plan.getSources() / table), table))
		plan.add({"warlord " + std::to_string(person.id),
		          {"maker/warlords", "maker/drawing", "maker/Picture.cpp", "maker/Palette.cpp"},
		          person.rows,
		          [person](Output& output) {
			          // The job holds its own copy of the person, because the loop's reference is
			          // gone by the time a later run needs it.
			          makeWarlord(person, [&](const std::string& path, const std::string& bytes) {
				          output.write("served/publicimg/c/" + path, bytes);
			          });
		          }});
}

} // namespace content
