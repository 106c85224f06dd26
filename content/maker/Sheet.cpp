/*
 * Packs named pictures into one and writes it with a JSON file that gives the place and size of
 * each. Pieces are sorted by height and set in rows from left to right, then drawn in the same
 * order, so that an index means the same piece in `order` and `places`.
 */
#include "content/maker/Sheet.h"

#include "engine/base/Strings.h"

#include <cmath>

namespace content {

namespace {

const int gap = 2; // so that smooth scaling never takes in a neighbour
const int widest = 2048;

} // namespace

void Sheet::write(Output& output, const std::string& path, Picture::Colors colors) const
{
	// Rows of falling height: simple, and little is wasted.
	std::vector<const std::pair<const std::string, Picture>*> order;
	double area = 0;
	int width = 0;
	for (const auto& piece : pieces_) {
		order.push_back(&piece);
		area += (piece.second.getWidth() + gap) * (piece.second.getHeight() + gap);
		width = std::max(width, piece.second.getWidth() + gap);
	}
	// Equal heights keep the order of names from the map, so the same pieces give the same sheet.
	std::stable_sort(order.begin(), order.end(),
	                 [](auto* a, auto* b) { return a->second.getHeight() > b->second.getHeight(); });
	// A little wider than a square. A hundred pieces of 30 x 30 take 102400 with their gaps: root
	// 320, width 352, eleven in a row.
	width = std::min(widest, std::max(width, int(std::sqrt(area) * 1.1)));

	struct Place {
		int x, y;
	};
	std::vector<Place> places;
	int x = 0, y = 0, row = 0, used = 1;
	for (const auto* piece : order) {
		if (x + piece->second.getWidth() > width) {
			x = 0;
			y += row + gap;
			row = 0;
		}
		places.push_back({x, y});
		// Follows the pieces themselves, so the picture has no empty strip at the right, and a
		// piece wider than `width` still fits.
		used = std::max(used, x + piece->second.getWidth());
		x += piece->second.getWidth() + gap;
		row = std::max(row, piece->second.getHeight());
	}

	// A sheet without pieces still gets one pixel.
	Picture whole(used, std::max(1, y + row));
	std::string frames;
	for (std::size_t i = 0; i < order.size(); ++i) {
		const Picture& picture = order[i]->second;
		cairo_set_source_surface(whole.getPen(), picture.getSurface(), places[i].x, places[i].y);
		cairo_paint(whole.getPen());
		frames += engine::format("%s\n\t\t\"%s\": [%d, %d, %d, %d]", i ? "," : "", order[i]->first.c_str(), places[i].x,
		                         places[i].y, picture.getWidth(), picture.getHeight());
	}
	output.write(path + ".png", whole.toPng(colors));
	output.write(path + ".json", "{\n\t\"picture\": \"" + fs::path(path).filename().string() +
	                                 ".png\",\n\t\"frames\": {" + frames + "\n\t}\n}\n");
}

} // namespace content
