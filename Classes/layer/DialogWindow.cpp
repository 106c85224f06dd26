/*
 * Tidies a message dialog: spaces and centres wrapped lines, centres item rows that aren't full,
 * and fits the window's height to what it shows. closeGap() works on the text before the popup is
 * made, while setLines() and centerItems() move the nodes of a finished one. fit() measures their
 * result and so has to come after them. Nodes are moved from where they stand, so a second
 * centerItems() would shift the items again.
 */
#include "Classes/layer/DialogWindow.h"

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/scene/Label.h"
#include "engine/ui/ScrollView.h"

#include <cmath>
#include <map>
#include <optional>

// --- lines -----------------------------------------------------------------------------------------------------------

static bool isSentences(std::string_view text)
{
	static constexpr std::size_t mostLines = 7;
	const std::vector<std::string> lines = split(std::string(text), "\n");
	// An entry has a bullet, a colon or a wide space inside. The search from byte 1 passes over a
	// single wide space that indents the line.
	const auto isEntry = [](const std::string& line) {
		return line.starts_with("■") || line.starts_with("・") || line.find("：") != line.npos ||
		       line.find("　", 1) != line.npos;
	};
	// One entry still counts as sentences; two, such as "A：1" and "B：2", make a list, which keeps
	// its left edge.
	return lines.size() <= mostLines && std::ranges::count_if(lines, isEntry) < 2;
}

void dialogWindow::setLines(const Node& wrapped, std::string_view text)
{
	static constexpr float spread = 1.25f; // the lines of a wrapped text stand close
	static constexpr float highest = 530;  // a text that would become higher stays as it is, to fit the window
	static constexpr float larger = 1.1f, widestLine = 500;

	std::map<float, std::vector<Ref<Label>>> lines;
	float widest = 0, lowest = 0;
	const auto getEnd = [](const Ref<Label>& character) {
		return character->getPositionX() + character->getContentSize().width;
	};
	// Characters belong to one line when their y is exactly equal. line.back() below relies on
	// getAllBelow() giving a line's last character last.
	for (const Ref<Node>& node : wrapped.getAllBelow())
		if (const Ref<Label> character = as<Label>(node)) {
			lines[node->getPositionY()].push_back(character);
			widest = std::max(widest, getEnd(character));
			lowest = std::min(lowest, node->getPositionY());
		}
	const bool isSet = isSentences(text);
	// With widest 400 and lowest -100, sentences get scale 1.1, as 440 fits into 500, and stretch
	// 1.25 * 1.1 = 1.375, which puts the lowest line at -138. A line that ends at 300 is first
	// shifted by 50.
	const float scale = isSet && widest * larger <= widestLine ? larger : 1;
	const float stretch = -lowest * spread <= highest ? spread * scale : scale;
	for (const auto& [y, line] : lines) {
		const float shift = isSet ? std::floor((widest - getEnd(line.back())) / 2) : 0;
		for (const Ref<Label>& character : line) {
			character->setPosition(std::round((character->getPositionX() + shift) * scale), std::floor(y * stretch));
			character->setFontSize(std::round(character->getStyle().size * scale));
		}
	}
}

// --- items -----------------------------------------------------------------------------------------------------------

static constexpr int itemsARow = 3;

std::string dialogWindow::closeGap(std::string text, int items)
{
	static const std::string gap(10, '\n'); // no text has as many but for the items
	static constexpr std::size_t linesARow = 7;
	// Of ten line breaks three remain. More than three items need the second row, so the gap
	// stays.
	if (const std::size_t at = text.find(gap); at != text.npos && items <= itemsARow)
		text.erase(at, linesARow);
	return text;
}

void dialogWindow::centerItems(const kamostudioBasePopup& popup, int items)
{
	const Widget* const first = popup.getDialogPartsWidget("img_base1");
	if (!first)
		return;
	// If slot 1 stands at 120, the shift is (320 - 120) / 2 = 100: a lone item moves by 200 to
	// 320, and each of two moves by 100.
	const float shift = (320 - first->getPositionX()) / (itemsARow - 1); // for each slot that its row lacks
	for (int item = 0; item < items; ++item) {
		// Whole-number division finds the row's start: with five items, item 3 gives 5 - 3 = 2 in
		// its row, so that row lacks one.
		const int inRow = std::min(items - item / itemsARow * itemsARow, itemsARow);
		const std::string number = std::to_string(item + 1), text = "txt_item" + number;
		for (const std::string& name : {"img_base" + number, text, text + "1", text + "2"})
			if (Widget* const part = popup.getDialogPartsWidget(name))
				part->setPositionX(part->getPositionX() + shift * float(itemsARow - inRow));
	}
}

// --- the window ------------------------------------------------------------------------------------------------------

static Rect include(const std::optional<Rect>& box, const Rect& more)
{
	// Starting from an empty Rect instead would pull the point 0, 0 into the box.
	if (!box)
		return more;
	const float x = std::min(box->x, more.x), y = std::min(box->y, more.y);
	return {x, y, std::max(box->getMaxX(), more.getMaxX()) - x, std::max(box->getMaxY(), more.getMaxY()) - y};
}

static bool isShown(const Node* node, const Node* layout)
{
	// Ends at the layout or at the first hidden node, so the node must lie below the layout.
	while (node != layout && node->isVisible())
		node = node->getParent();
	return node == layout;
}

/// In the layout's points.
static Rect getRect(const Widget& layout, const Node& node)
{
	const Rect own = node.getOwnRect();
	// Going through world points takes in the scale and place of all parents between the node and
	// the layout.
	const Point low = layout.toNode(node.toWorld(own.getOrigin())),
	            high = layout.toNode(node.toWorld({own.getMaxX(), own.getMaxY()}));
	return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// The box around all that a part of the layout shows, in the layout's points.
static std::optional<Rect> getShown(const Widget& layout, const Ref<Node>& part)
{
	std::optional<Rect> box;
	std::vector<Ref<Node>> nodes = part->getAllBelow();
	nodes.push_back(part);
	for (const Ref<Node>& node : nodes) {
		const auto* const label = as<Label>(node);
		const auto* const text = as<TextWidget>(node);
		// Other nodes, such as plain containers, add no box of their own; only what lies in them
		// counts.
		const bool shows = label ? !label->getText().empty() : text ? !text->getText().empty() : is<ImageView>(node);
		if (!shows || !isShown(node, &layout))
			continue;
		box = include(box, getRect(layout, *node));
	}
	if (box && is<ScrollView>(part)) // what is scrolled out of it doesn't show
		return box->getIntersection(getRect(layout, *part));
	return box;
}

void dialogWindow::fit(const kamostudioBasePopup& popup)
{
	// Contents up to 800 - 48 - 146 - 2 * 34 = 538 high keep both margins.
	static constexpr float headHeight = 48, footHeight = 146, margin = 34, leastRoom = 136, greatestHeight = 800;
	static constexpr std::string_view head[] = {"img_title", "txt_title"};
	static constexpr std::string_view foot[] = {"img_view",  "txt_attention", "btn_type1",
	                                            "btn_type2", "btn_type3",     "btn_type4"};
	static constexpr std::string_view panels[] = {"img_dialog", "img_item"}; // these keep their place between the sides
	const auto isOneOf = [](const Ref<Node>& part, const auto& names) {
		return is<Widget>(part) && std::ranges::count(names, as<Widget>(part)->getName()) > 0;
	};

	Widget* const window = popup.getDialogPartsWidget("img_window");
	const auto* const layout = window ? as<Widget>(window->getParent()) : nullptr;
	if (!layout)
		return;
	std::vector<Ref<Node>> parts = layout->getAllBelow();
	// Keeps the layout's direct children only, since deeper nodes move along with their parents.
	std::erase_if(parts, [&](const Ref<Node>& part) { return part->getParent() != layout || part == window; });

	const Point middle = window->getPosition();
	std::optional<Rect> contents;
	for (const Ref<Node>& part : parts)
		if (!isOneOf(part, head) && !isOneOf(part, foot))
			if (const std::optional<Rect> shown = getShown(*layout, part)) {
				// The box is taken before the part moves sideways; only its height and vertical
				// centre are used later.
				contents = include(contents, *shown);
				if (!isOneOf(part, panels))
					part->setPositionX(part->getPositionX() + std::floor(middle.x - shown->getCenter().x));
			}

	const Size size = window->getSize();
	// Contents of 200 need a room of 268 and a height of 462; a window of 600 gives step 69, so
	// head and foot each move 69 inwards. A window that is too low gives a negative step and
	// grows. The room's middle lies (146 - 48) / 2 = 49 above the window's, and lift brings the
	// contents there.
	const float room = std::max(contents ? contents->height + 2 * margin : 0, leastRoom),
	            height = std::min(headHeight + room + footHeight, greatestHeight),
	            step = std::floor((size.height - height) / 2),
	            lift = contents ? std::floor(middle.y + (footHeight - headHeight) / 2 - contents->getCenter().y) : 0;
	window->setSize(size.width, size.height - 2 * step);
	for (const Ref<Node>& part : parts)
		part->setPositionY(part->getPositionY() + (isOneOf(part, head) ? -step : isOneOf(part, foot) ? step : lift));
	// With step 69 the buttons' panel has carried it up by 69; taking off 138 leaves it 69 lower,
	// like the title.
	if (Widget* const cross = popup.getDialogPartsWidget("btn_x")) // it hangs with the buttons, and stands by the title
		cross->setPositionY(cross->getPositionY() - 2 * step);
}
