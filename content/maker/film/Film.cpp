/*
 * Turns the script into moving pictures. The constructor draws each picture that a layer names
 * once and keeps it under that name; draw() then only places, turns, scales and blends them for
 * one moment. The script counts in beats, while getLength(), getFadeStart() and draw() deal in
 * seconds and convert with the tempo. The job added by addFilm() fades the music over the film's
 * last layer, hands it to the FilmWriter, and then feeds that writer picture after picture before
 * it takes the finished bytes.
 */
#include "content/maker/film/Film.h"

#include "content/maker/Sources.h"
#include "content/maker/film/FilmWriter.h"
#include "content/maker/sounds/Instrument.h"
#include "content/maker/sounds/Sounds.h"
#include "content/maker/warlords/Card.h"
#include "content/maker/warlords/Mon.h"
#include "content/maker/warlords/Roster.h"

#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"

#include <cmath>
#include <numbers>

namespace content {

namespace {

const char* const folder = "film";
const std::string signWord = "sign:", nameWord = "name:", textWord = "text:";

// The film has the size of a card. draw() counts from the middle of this size, so a Picture given
// to it has to have the same.
constexpr int width = cardWidth, height = cardHeight;
const Brush::Type letters{.size = 96, .color = 0xfff8e6, .edge = 20, .edgeColor = 0x1a0f0c};

Picture drawSign(const fs::path& sources, int clan)
{
	const std::string table = "warlords.json";
	for (const ClanRow& row : readClans(read(sources / table), table))
		if (row.id == clan) {
			constexpr int size = 800;
			Picture picture(size, size);
			Brush brush(picture.getPen());
			drawMon(brush, row.clan.mon, {size / 2.0, size / 2.0}, size / 2.0 - 4, row.clan.second, row.clan.main);
			return picture;
		}
	throw Failure("film: no clan " + std::to_string(clan));
}

/// From the top to the bottom, as names stand on banners.
Picture drawName(const fs::path& sources, int id)
{
	const std::string table = "warlords.json";
	for (const Person& person : readRoster(read(sources / table), table))
		if (person.id == id) {
			// Each character gets a line of 96 * 1.08 = 103.68 pixels, so a name of three makes a
			// picture 144 wide and int(311.04 + 40) = 351 high. y is the middle of a line and
			// starts at 20 + 51.84.
			const double line = letters.size * 1.08;
			Picture picture(int(letters.size * 1.5), int(line * engine::utf8::count(person.name) + 40));
			Brush brush(picture.getPen());
			double y = 20 + line / 2;
			// Steps by bytes, since a character in UTF-8 can take several; the body sets length
			// before the loop's step adds it.
			for (std::size_t at = 0, length; at < person.name.size(); at += length, y += line) {
				length = engine::utf8::getCharacterLength(person.name, at);
				brush.write(person.name.substr(at, length), {picture.getWidth() / 2.0, y}, letters);
			}
			return picture;
		}
	throw Failure("film: no warlord " + std::to_string(id));
}

Picture drawText(const std::string& text)
{
	Picture picture(int(letters.size * engine::utf8::count(text) + 60), int(letters.size * 1.5));
	Brush(picture.getPen()).write(text, {picture.getWidth() / 2.0, picture.getHeight() / 2.0}, letters);
	return picture;
}

} // namespace

Film::Film(const fs::path& sources, const Look& look)
{
	const std::string path = std::string(folder) + "/film.txt";
	script_ = readScript(read(sources / path), path);

	// The key is a variant's file name without folder and extension. If two have the same, the one
	// read last stays.
	std::map<std::string, std::string> drawings; // by name
	for (const auto& entry : fs::directory_iterator(sources / folder))
		if (entry.path().extension() == ".svg")
			for (const Variant& variant : getVariants(entry.path().filename().string(), read(entry.path())))
				drawings[fs::path(variant.path).stem().string()] = variant.text;
	for (const Shot& shot : script_.shots)
		for (const Layer& layer : shot.layers) {
			const std::string& name = layer.picture;
			// Layers that share a picture differ only in how draw() places it, so one drawing is
			// enough.
			if (pictures_.contains(name))
				continue;
			// What follows the prefix is an id for signs and names, but the words themselves for a
			// text. The script is split at blanks, so such a text can't contain one.
			if (name.starts_with(signWord))
				pictures_.emplace(name, drawSign(sources, engine::parseInt(name.substr(signWord.size()))));
			else if (name.starts_with(nameWord))
				pictures_.emplace(name, drawName(sources, engine::parseInt(name.substr(nameWord.size()))));
			else if (name.starts_with(textWord))
				pictures_.emplace(name, drawText(name.substr(textWord.size())));
			else if (name.starts_with(figureSign))
				pictures_.emplace(name,
				                  look.draw("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"896\" height=\"960\">"
				                            "<image href=\"" +
				                                name + "\" width=\"896\" height=\"960\"/></svg>",
				                            path));
			else if (const auto drawing = drawings.find(name); drawing != drawings.end())
				pictures_.emplace(name, look.draw(drawing->second, std::string(folder) + "/" + name + ".svg"));
			else
				throw Failure(path + ": no picture '" + name + "'");
		}
}

double Film::getLength() const
{
	// Shots follow each other without gaps, so the end of the last is the end of the film. 40
	// beats at a tempo of 100 last 40 * 60 / 100 = 24 seconds.
	return (script_.shots.back().start + script_.shots.back().length) * 60 / script_.tempo;
}

double Film::getFadeStart() const
{
	// The layer written last in the last shot marks the start of the fade, so that shot needs at
	// least one layer, and moving its lines changes the sound.
	const Shot& last = script_.shots.back();
	return (last.start + last.layers.back().start) * 60 / script_.tempo;
}

void Film::draw(Picture& picture, double seconds) const
{
	const double beat = seconds * script_.tempo / 60;
	// Looks from the end for the latest shot that has begun; past the film's end the last one
	// stays. The tolerance keeps a beat that was rounded to just below a shot's start from showing
	// the shot before. The first shot starts at 0, so one is found for any time from 0 on.
	auto shot = std::find_if(script_.shots.rbegin(), script_.shots.rend(),
	                         [&](const Shot& one) { return one.start <= beat + 1e-6; });
	cairo_t* pen = picture.getPen();
	// The caller may reuse one Picture for many moments, so black first covers what was drawn
	// before.
	cairo_set_source_rgb(pen, 0, 0, 0);
	cairo_paint(pen);
	for (const Layer& layer : shot->layers) {
		// Without a length of its own a layer runs to the end of the shot: in a shot of 4 beats,
		// one that starts at 1 takes 3.
		const double length = layer.length > 0 ? layer.length : shot->length - layer.start;
		const double passed = beat - shot->start - layer.start;
		if (passed < -1e-6)
			continue;
		// Once its length is over, a layer stays at its end values until the shot ends; it doesn't
		// vanish.
		double part = std::min(passed / length, 1.0);
		// 94 percent of a dash depend on the beats passed and not on the layer's length. Half a
		// beat into a layer of 4, 1 - exp(-3.5) is about 0.97, so part is 0.94 * 0.97 + 0.06 *
		// 0.125, about 0.92 instead of 0.125.
		if (layer.dashes)
			part = 0.94 * (1 - std::exp(-7 * passed)) + 0.06 * part;
		const double alpha = layer.alpha.at(part), zoom = layer.zoom.at(part);
		if (alpha <= 0)
			continue;
		const Picture& source = pictures_.at(layer.picture);
		cairo_save(pen);
		// Cairo applies the last of these transformations first: the picture, with its middle at
		// the origin, is scaled, then turned, then moved. So it turns around its own middle, and x
		// and y are pixels of the film whatever the zoom.
		cairo_translate(pen, width / 2.0 + layer.x.at(part), height / 2.0 + layer.y.at(part));
		cairo_rotate(pen, layer.turn.at(part) * std::numbers::pi / 180);
		cairo_scale(pen, zoom, zoom);
		cairo_set_source_surface(pen, source.getSurface(), -source.getWidth() / 2.0, -source.getHeight() / 2.0);
		cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_BILINEAR);
		cairo_paint_with_alpha(pen, std::min(alpha, 1.0));
		cairo_restore(pen);
	}
}

/// The music goes with the picture, and ends with it.
static Wave fadeOut(Wave music, double from, double to)
{
	// The factor falls evenly from 1 at start towards 0 at end: for a fade from 20 to 24 seconds
	// it is 0.5 at 22. Longer music is cut at end, shorter music isn't stretched. No side is
	// longer than end, so with start equal to end the loop doesn't run and nothing is divided by
	// zero.
	const std::size_t start = std::size_t(from * soundRate), end = std::size_t(to * soundRate);
	for (std::vector<float>* const side : {&music.left, &music.right}) {
		side->resize(std::min(side->size(), end));
		for (std::size_t i = start; i < side->size(); ++i)
			(*side)[i] *= float(end - i) / float(end - start);
	}
	return music;
}

void addFilm(Plan& plan, const Look& look)
{
	// The job keeps references to plan and look, so both must live until it has run.
	plan.add({"film",
	          {folder, "look", "sounds/phrases.txt", "warlords.json", "maker/film", "maker/sounds", "maker/warlords",
	           "maker/drawing", "maker/Look.cpp", "maker/Picture.cpp"},
	          "",
	          [&plan, &look](Output& output) {
		          const Film film(plan.getSources(), look);
		          const Wave music = renderPiece(plan.getSources(), "film", 1);
		          FilmWriter writer(width, height, fadeOut(music, film.getFadeStart(), film.getLength()));
		          Picture picture(width, height);
		          // A picture that was only begun is dropped: 24.05 seconds * 30 = 721.5 gives
		          // 721.
		          const int count = int(film.getLength() * FilmWriter::picturesASecond);
		          for (int i = 0; i < count; ++i) {
			          film.draw(picture, double(i) / FilmWriter::picturesASecond);
			          writer.add(picture);
		          }
		          output.write("server/opening.mp4", writer.finish());
	          }});
}

} // namespace content
