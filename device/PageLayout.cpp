/*
 * Sets an HTML page with litehtml at a given width and keeps the outcome as a flat list of items,
 * so that a frame walks this list without asking the library again. Setter stands between the two:
 * it answers questions about fonts, pictures and sheets, and turns draw calls into items. The
 * constructor parses, renders and writes down in this order, and falls back to an empty page when
 * time is up. The document is kept, since links, places and text are read from it later. The
 * library counts y downward, the items' shapes upward.
 */
#include "device/PageLayout.h"

#include "device/PageElements.h"
#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"

namespace device {

using engine::Canvas;
using engine::Point;
using engine::Rect;

namespace {

// A page may ask for letters of any size; create_font() brings them into this range.
constexpr int leastFont = 8, mostFont = 200;
/// Where letters stand in their line, as the typesetter has it.
constexpr float baseLine = 0.22f;
// In CSS 400 is normal and 700 bold. From here on draw() makes letters bold by drawing them twice.
constexpr int boldFrom = 600;

/// Words without blanks, such as addresses, may be broken after so many letters.
constexpr int longestWord = 24;

/// What a page may draw; a long one takes a tenth of it.
constexpr std::size_t mostItems = 300000, mostCorners = 1000000;

// What the library's font handle points to. create_font() makes it, and delete_font() frees it
// when the library gives it back.
struct Font {
	engine::TextStyle style;
	bool isBold, isSlanted;
	unsigned lines; // litehtml::font_decoration_…
};

const Font& toFont(litehtml::uint_ptr font)
{
	// The handle must come from create_font() and not have been given back yet.
	return *reinterpret_cast<const Font*>(font);
}

engine::ColorF toColor(const litehtml::web_color& color)
{
	return {float(color.red) / 255, float(color.green) / 255, float(color.blue) / 255, float(color.alpha) / 255};
}

Rect toRect(const litehtml::position& at)
{
	return {float(at.x), float(at.y), float(at.width), float(at.height)};
}

/// From y down, counted from the page's top, to y up.
Rect flip(const Rect& rect)
{
	// A place from 10 to 30 below the top becomes one from -30 to -10: its lower edge is the new
	// origin.
	return {rect.x, -rect.getMaxY(), rect.width, rect.height};
}

PageShapes::Radii toRadii(const litehtml::border_radiuses& r)
{
	// Clockwise from the top left. The horizontal radius stands for both, so corners come out
	// round and not elliptic.
	return {float(r.top_left_x), float(r.top_right_x), float(r.bottom_right_x), float(r.bottom_left_x)};
}

/// Calls `use` for each element below, until it answers true.
bool forEach(const litehtml::element::ptr& element, const std::function<bool(const litehtml::element::ptr&)>& use)
{
	// The element itself comes before its children, in the order of the page. A true answer goes
	// up through all levels and ends the whole walk.
	if (use(element))
		return true;
	return std::ranges::any_of(getChildren(element), [&](const auto& child) { return forEach(child, use); });
}

void addText(const litehtml::element::ptr& element, std::string& text)
{
	std::string own;
	const auto& children = getChildren(element);
	// Only elements without children are asked, since a parent would answer with the text of its
	// children once more.
	if (children.empty())
		element->get_text(own);
	// A block puts a blank before its words: "<p>a</p><p>b</p>" gives "a b". Without it the words
	// would run together.
	if (getDisplay(element) != litehtml::display_inline && getDisplay(element) != litehtml::display_inline_text)
		own += ' ';
	// Looks at the end of `text` and not of `own`, so blanks that meet across two elements also
	// become one.
	for (const char c : own)
		if (!std::strchr(" \t\r\n\f", c))
			text += c;
		else if (!text.empty() && text.back() != ' ')
			text += ' ';
	for (const auto& child : children)
		addText(child, text);
}

/// All words, what stands in blocks of its own parted by blanks.
std::string getTextOf(const litehtml::element::ptr& element)
{
	std::string text;
	addText(element, text);
	return std::string(engine::trim(text));
}

/// Where an element is seen. What stands within a line has no place of its own, but its words have.
void addPlaces(const litehtml::element::ptr& element, std::vector<Rect>& places)
{
	const auto& children = getChildren(element);
	if (getDisplay(element) == litehtml::display_inline && !children.empty()) {
		for (const auto& child : children)
			addPlaces(child, places);
		return;
	}
	// An element without width or height can't be hit, so it adds nothing.
	if (const Rect place = toRect(getPlace(element)); place.width > 0 && place.height > 0)
		places.push_back(place);
}

const char* getAddress(const litehtml::element::ptr& element)
{
	// Null for other elements and for an "a" without "href". The text belongs to the element, so
	// callers copy it.
	return std::strcmp(element->get_tagName(), "a") == 0 ? element->get_attr("href") : nullptr;
}

} // namespace

/// Answers the library's questions, and writes down what it wants drawn.
class PageLayout::Setter final : public PageContainer {
public:
	Setter(int width, int height, Sources sources) : width(width), height(height), sources(std::move(sources)) {}

	// Its end calls delete_font() on this object, so PageLayout's destructor lets go of it while
	// the rest is still there.
	litehtml::document::ptr document;
	const int width, height;
	const Sources sources;
	// What the page's own pictures and sheets are counted from; empty until the library reports an
	// address.
	std::string base;
	// The elements hold a reference to it, so it has to stay at its place while they are in use.
	PageClock clock;

	std::vector<Item> items;
	std::size_t corners = 0; // of their shapes
	// Stays empty when the page gives its root no color; draw() then fills with white.
	std::optional<engine::ColorF> background;

private:
	// --- fonts and text ----------------------------------------------------------------------------------------------

	litehtml::uint_ptr create_font(const char*, int size, int weight, litehtml::font_style slant, unsigned lines,
	                               litehtml::font_metrics* metrics) override
	{
		size = std::clamp(size, leastFont, mostFont);
		auto* font = new Font{{}, weight >= boldFrom, slant != litehtml::font_style() /* normal */, lines};
		font->style.size = float(size);
		metrics->height = int(engine::getLineHeight({}, float(size)));
		// For size 16 the descent is 3.52, rounded to 4, and the ascent is what remains of the
		// line. The two have to add up to the height.
		metrics->descent = int(std::lround(float(size) * baseLine));
		metrics->ascent = metrics->height - metrics->descent;
		metrics->x_height = size / 2;
		// Blanks need drawing only where a line runs along them, as under an underlined sentence.
		metrics->draw_spaces = lines != litehtml::font_decoration_none;
		return litehtml::uint_ptr(font);
	}
	void delete_font(litehtml::uint_ptr font) override { delete &toFont(font); }

	int text_width(const char* text, litehtml::uint_ptr font) override
	{
		// Text is measured word by word, so a long text within few elements comes past the clock
		// here.
		clock.check();
		// The library counts in whole numbers. Rounding up, 10.2 to 11, keeps a word from reaching
		// into the next one.
		return int(std::ceil(engine::Typeset::create(text, toFont(font).style)->getSize().width));
	}

	void draw_text(litehtml::uint_ptr, const char* text, litehtml::uint_ptr handle, litehtml::web_color color,
	               const litehtml::position& pos) override
	{
		const Font& font = toFont(handle);
		Rect place = toRect(pos);
		const float height = engine::getLineHeight({}, font.style.size);
		// A line of 20 in a place 30 high moves down by 5, to its middle.
		place.y += std::floor((place.height - height) / 2); // the number of a list's item comes with the whole line
		place.height = height;
		const auto set = engine::Typeset::create(text, font.style);
		add(place, Words{set,
		                 flip(place).getOrigin(),
		                 {color.red, color.green, color.blue},
		                 color.alpha,
		                 font.isBold,
		                 font.isSlanted});

		// For size 32 the line is 2 thick, and the letters stand 7.04 above the lower edge of
		// their place.
		const float size = font.style.size, thick = std::max(1.f, std::round(size / 16));
		const float base = place.getMaxY() - size * baseLine;
		// Each number is the upper edge of a line, counted downward, so adding to `base` goes
		// below the letters. The decorations are bits, and a font may have several at once.
		const std::pair<unsigned, float> lines[] = {{litehtml::font_decoration_underline, base + thick},
		                                            {litehtml::font_decoration_linethrough, base - size * 0.35f},
		                                            {litehtml::font_decoration_overline, place.y}};
		for (const auto& [line, y] : lines)
			if (font.lines & line)
				fill({place.x, y, place.width, thick}, toColor(color));
	}

	// Multiplies first: in whole numbers 10 / 12 would be 0.
	int pt_to_px(int pt) const override { return pt * pageFontSize / 12; }
	int get_default_font_size() const override { return pageFontSize; }
	const char* get_default_font_name() const override { return ""; }

	void transform_text(std::string& text, litehtml::text_transform change) override
	{
		// Only ASCII letters change, which leaves the bytes of other UTF-8 letters whole. Any
		// other kind of change, such as capitalizing, leaves the text as it is.
		for (char& c : text)
			if (change == litehtml::text_transform_uppercase && c >= 'a' && c <= 'z')
				c = char(c - 'a' + 'A');
			else if (change == litehtml::text_transform_lowercase && c >= 'A' && c <= 'Z')
				c = char(c - 'A' + 'a');
	}

	/// Japanese may be broken between any two letters, but not before a closing sign or behind an opening one.
	void split_text(const char* text, const std::function<void(const char*)>& onWord,
	                const std::function<void(const char*)>& onBlank) override
	{
		const std::u32string_view closing =
		    U"、。，．・：；？！」』】）〕］｝〉》”’…‥ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ､｡｣";
		const std::u32string_view opening = U"「『【（〔［｛〈《“‘｢";
		constexpr char32_t firstJapanese = 0x2E80;
		std::string word;
		int letters = 0;
		char32_t last = 0;
		// Hands over the word gathered so far and begins a new one. Nothing is reported when two
		// breaks follow each other.
		const auto end = [&] {
			if (!word.empty())
				onWord(word.c_str());
			word.clear();
			letters = 0;
		};
		const std::string_view all = text;
		for (std::size_t at = 0; at < all.size();) {
			// The loop moves on by the length of this letter, so it counts on getCharacterLength()
			// answering at least 1.
			const std::string_view letter = all.substr(at, engine::utf8::getCharacterLength(all, at));
			at += letter.size();
			const char32_t code = engine::utf8::decodeFull(letter);
			// Blanks and control characters go out one by one, each after the word before it, so
			// that the order of the text is kept.
			if (code <= ' ') {
				end();
				if (code == '\n' && last == '\n')
					onBlank(" "); // an empty line that holds nothing is lost in litehtml 0.9
				onBlank(std::string(letter).c_str());
				last = code;
				continue;
			}
			// "日本。" becomes "日" and "本。": a break is allowed between the first two, but the
			// closing sign holds on to its letter. After 24 letters a break comes even where signs
			// are joined.
			const bool isJoined = closing.find(code) != closing.npos || opening.find(last) != opening.npos;
			if (letters > 0 &&
			    ((!isJoined && (code >= firstJapanese || last >= firstJapanese)) || letters >= longestWord))
				end();
			word += letter;
			++letters;
			last = code;
		}
		end();
	}

	void draw_list_marker(litehtml::uint_ptr, const litehtml::list_marker& marker) override
	{
		if (marker.marker_type == litehtml::list_style_type_none)
			return;
		const Rect place = toRect(marker.pos);
		const bool isRound = marker.marker_type != litehtml::list_style_type_square;
		// Half the height as radius makes a disc of a square place, and 0 leaves its corners
		// sharp. The circle is the same shape as a frame, 2 thick.
		const float radius = isRound ? place.height / 2 : 0;
		Fill shape;
		if (marker.marker_type == litehtml::list_style_type_circle)
			PageShapes::addRoundFrame(shape.corners, place, {radius, radius, radius, radius}, 2, toColor(marker.color));
		else
			PageShapes::addRoundFill(shape.corners, place, {radius, radius, radius, radius}, toColor(marker.color));
		add(place, std::move(shape));
	}

	// --- pictures ----------------------------------------------------------------------------------------------------

	engine::Ref<engine::Texture> find(const char* address, const char* sheet) const
	{
		// An address within a style sheet counts from that sheet, others from the page's base. No
		// address gives no picture, and the source isn't asked.
		return address && *address ? sources.findPicture(address, sheet && *sheet ? sheet : base) : nullptr;
	}
	// The picture isn't kept here; later questions about it go to the source again.
	void load_image(const char* address, const char* sheet, bool) override { find(address, sheet); }
	void get_image_size(const char* address, const char* sheet, litehtml::size& size) override
	{
		const auto texture = find(address, sheet);
		size.width = texture ? texture->getWidth() : 0;
		size.height = texture ? texture->getHeight() : 0;
	}

	void draw_background(litehtml::uint_ptr, const std::vector<litehtml::background_paint>& layers) override
	{
		// CSS names the topmost layer first. Adding from the end puts it last in the list, where
		// it covers the others.
		std::for_each(layers.rbegin(), layers.rend(), [this](const auto& layer) { addBackground(layer); });
	}
	void addBackground(const litehtml::background_paint& paint)
	{
		if (paint.color.alpha) {
			if (paint.is_root)
				background = toColor(paint.color); // fills the view, however short the page
			else
				fill(toRect(paint.clip_box), toColor(paint.color), toRadii(paint.border_radius));
		}
		// A full list would refuse the tiles anyway, so this saves looking for the picture. A size
		// of 0 must not get further, as the steps below divide by it.
		if (isFull() || paint.image.empty() || paint.image_size.width <= 0 || paint.image_size.height <= 0)
			return;
		const auto texture = find(paint.image.c_str(), paint.baseurl.c_str());
		if (!texture)
			return;

		const Rect clip = toRect(paint.clip_box);
		const Rect first{float(paint.position_x), float(paint.position_y), float(paint.image_size.width),
		                 float(paint.image_size.height)};
		const bool alongX =
		    paint.repeat == litehtml::background_repeat_repeat || paint.repeat == litehtml::background_repeat_repeat_x;
		const bool alongY =
		    paint.repeat == litehtml::background_repeat_repeat || paint.repeat == litehtml::background_repeat_repeat_y;
		// A single picture that lies within its box needs no cutting, which saves two items.
		const bool isWhole = clip.getIntersection(first) == first && !alongX && !alongY;
		if (!isWhole)
			add(clip, Clip{flip(clip)});
		constexpr int mostTiles = 2000;
		// Goes back, or forward, by whole tiles to the last one that begins at or before the edge:
		// with the box at 0, tiles 10 wide and the first at 25, it is 25 - 3 * 10 = -5.
		const float startX = alongX ? first.x - std::ceil((first.x - clip.x) / first.width) * first.width : first.x;
		const float startY = alongY ? first.y - std::ceil((first.y - clip.y) / first.height) * first.height : first.y;
		int tiles = 0;
		// The comparison with the start lets the first row and column through even when nothing is
		// repeated. The count runs through both loops, so tiny tiles in a large box end at
		// mostTiles.
		for (float y = startY; (y == startY || (alongY && y < clip.getMaxY())) && tiles < mostTiles; y += first.height)
			for (float x = startX; (x == startX || (alongX && x < clip.getMaxX())) && tiles < mostTiles;
			     x += first.width, ++tiles) {
				const Rect to{x, y, first.width, first.height};
				add(to, Picture{texture, flip(to)});
			}
		// The same condition as for the Clip above, so that the two come in pairs.
		if (!isWhole)
			add(clip, Unclip());
	}

	// --- borders and clips -------------------------------------------------------------------------------------------

	void draw_borders(litehtml::uint_ptr, const litehtml::borders& borders, const litehtml::position& pos,
	                  bool) override
	{
		// Relies on the order of the library's styles, in which none and hidden come before those
		// that are drawn.
		const auto isSeen = [](const litehtml::border& line) {
			return line.width > 0 && line.style > litehtml::border_style_hidden && line.color.alpha;
		};
		const Rect box = toRect(pos);
		// Binds by position, so the names have to follow the order of the members in
		// litehtml::borders.
		const auto& [left, top, right, bottom, radius] = borders;
		const PageShapes::Radii radii = toRadii(radius);
		// With a round corner the frame is one shape, and the width and color of the top line
		// serve for all four sides.
		if (isSeen(top) && std::any_of(radii.begin(), radii.end(), [](float r) { return r > 0; })) {
			Fill shape;
			PageShapes::addRoundFrame(shape.corners, box, radii, float(top.width), toColor(top.color));
			add(box, std::move(shape));
			return;
		}
		const auto addLine = [&](const litehtml::border& line, const Rect& place) {
			if (!isSeen(line) || isFull())
				return;
			const bool isDotted = line.style == litehtml::border_style_dotted;
			if (!isDotted && line.style != litehtml::border_style_dashed)
				return fill(place, toColor(line.color));
			// A dot is as long as the line is wide, a dash three times that, and the gap equals
			// the mark. A dashed line of width 2 has 6 drawn and 6 left out.
			const float length = float(line.width) * (isDotted ? 1 : 3);
			const bool isAcross = place.width >= place.height;
			const float whole = isAcross ? place.width : place.height;
			Fill shape;
			// Ends after 10000, so that one very long border can't use up the corners of the whole
			// page. The last mark is cut: with 15 in all, the dash at 12 is 3 long.
			for (float at = 0; at < std::min(whole, 10000.f); at += 2 * length) {
				const float part = std::min(length, whole - at);
				PageShapes::addFill(shape.corners,
				                    isAcross ? Rect{place.x + at, place.y, part, place.height}
				                             : Rect{place.x, place.y + at, place.width, part},
				                    toColor(line.color));
			}
			add(place, std::move(shape));
		};
		// Each side runs along the full box, so they overlap at the corners, where left and right
		// lie on top.
		addLine(top, {box.x, box.y, box.width, float(top.width)});
		addLine(bottom, {box.x, box.getMaxY() - float(bottom.width), box.width, float(bottom.width)});
		addLine(left, {box.x, box.y, float(left.width), box.height});
		addLine(right, {box.getMaxX() - float(right.width), box.y, float(right.width), box.height});
	}

	void set_clip(const litehtml::position& pos, const litehtml::border_radiuses&) override
	{
		const Rect clip = toRect(pos);
		// Cuts by the straight box; the radii aren't used.
		add(clip, Clip{flip(clip)});
	}
	// Needs no place, since draw() handles clips before it looks at where an item stands.
	void del_clip() override { add({}, Unclip()); }

	// --- the rest ----------------------------------------------------------------------------------------------------

	void set_base_url(const char* address) override { base = address ? address : ""; }
	void import_css(std::string& text, const std::string& address, std::string& sheetBase) override
	{
		// No base means that the page itself names the sheet. It is filled in for the library too,
		// as the string is passed by reference.
		if (sheetBase.empty())
			sheetBase = base;
		text = sources.findStyle(address, sheetBase);
	}
	void get_client_rect(litehtml::position& client) const override { client = {0, 0, width, height}; }
	void get_media_features(litehtml::media_features& media) const override
	{
		media.type = litehtml::media_type_screen;
		media.width = media.device_width = width;
		media.height = media.device_height = height;
		// Bits for each part of a color; the resolution below is in dots per inch. Media queries
		// in the sheets are answered from these.
		media.color = 8;
		media.resolution = 96;
	}
	void get_language(std::string& language, std::string& culture) const override { language = "ja", culture = ""; }
	void set_caption(const char*) override {}
	void link(const litehtml::document::ptr&, const litehtml::element::ptr&) override {}
	void on_anchor_click(const char*, const litehtml::element::ptr&) override {}
	void set_cursor(const char*) override {}
	litehtml::element::ptr create_element(const char* tag, const litehtml::string_map&,
	                                      const litehtml::document::ptr& of) override
	{
		// The way by which the clock gets into the page: elements that the library made by itself
		// wouldn't look at it.
		return clock.createElement(tag, of);
	}

	template <class T>
	void add(const Rect& place, T what)
	{
		// The one way into `items`, so the limits and the clock hold for each kind. Once the list
		// is full, clips are refused as well, and one may stay open; draw() evens that out.
		if (isFull())
			return;
		if constexpr (std::is_same_v<T, Fill>)
			corners += what.corners.size();
		clock.check();
		// y counts down here, so the lower edge is the larger number: a place at 100, 20 high, has
		// 120 as `low` and 100 as `high`.
		items.push_back({place.getMaxY(), place.y, place.width, std::move(what)});
	}
	bool isFull() const { return items.size() >= mostItems || corners >= mostCorners; }
	void fill(const Rect& rect, const engine::ColorF& color, const PageShapes::Radii& radii = {})
	{
		Fill shape;
		if (std::any_of(radii.begin(), radii.end(), [](float r) { return r > 0; }))
			PageShapes::addRoundFill(shape.corners, rect, radii, color);
		else
			PageShapes::addFill(shape.corners, rect, color);
		add(rect, std::move(shape));
	}
};

PageLayout::PageLayout(const std::string& html, int width, int height, Sources sources)
    : setter_(std::make_unique<Setter>(width, height, std::move(sources)))
{
	PageClock& clock = setter_->clock;
	clock.start();
	try {
		setter_->document = parsePage(html, *setter_);
		// Needs the finished document; writeDown() in turn needs the places that are worked out
		// here.
		setter_->document->render(width);
		writeDown();
	} catch (const PageClock::TimeIsUp&) {
		isGivenUp_ = true;
		// The empty page's elements look at the clock too and would throw at once if it went on.
		// The seconds answered below are then those of the empty page.
		clock.start();
		// Leaves a document in place, since the finding methods follow this pointer without a
		// test.
		setter_->document = parsePage("", *setter_);
		items_.clear();
	}
	seconds_ = clock.stop();
}

PageLayout::~PageLayout()
{
	setter_->document.reset(); // gives its fonts back
}

void PageLayout::writeDown()
{
	litehtml::document& document = *setter_->document;
	height_ = float(std::clamp(document.height(), 0, 1000000));
	// The whole page is the clip, so the library writes down also what lies outside the view.
	// draw() picks out what is seen at each scroll.
	const litehtml::position all(0, 0, setter_->width, int(height_));
	document.draw(0, 0, 0, &all);
	// Moves the list out of the setter, so this can be done only once for each page.
	items_ = std::move(setter_->items);
	background_ = setter_->background;
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void PageLayout::draw(Canvas& canvas, const Rect& view, float scroll) const
{
	canvas.pushClip(view);
	canvas.setTransform({});
	canvas.fillRect(view, background_.value_or(engine::ColorF{1, 1, 1, 1}));

	// Where the page's top lies on the canvas. With the view's upper edge at 600 and a scroll of
	// 100 it is 700, so what stands at -100 in the page appears at 600.
	const Point top{view.x, view.getMaxY() + scroll};
	const engine::Transform page{1, 0, 0, 1, top.x, top.y};
	constexpr float slant = 0.2f;
	constexpr float mostLayers = 50; // above each other: drawing more would take longer than a frame, and shows nothing
	// An area that each drawn item uses up: a view of 400 by 600 has room for 12000000. When it is
	// gone, later items are left out, but clips are still followed.
	float room = view.width * view.height * mostLayers;
	int clips = 0; // a page that was cut short leaves some open
	for (const Item& item : items_) {
		// Clips come before the test for what is seen: leaving out one of a pair would cut the
		// items behind it wrongly.
		if (std::holds_alternative<Clip>(item.what)) {
			const Rect& rect = std::get<Clip>(item.what).rect;
			++clips;
			canvas.pushClip({rect.x + top.x, rect.y + top.y, rect.width, rect.height});
			continue;
		}
		if (std::holds_alternative<Unclip>(item.what)) {
			--clips;
			canvas.popClip();
			continue;
		}
		// An item that ends above the view or begins below it is passed over; with a scroll of
		// 150, one whose `low` is 120 is gone.
		if (item.low < scroll || item.high > scroll + view.height || room < 0)
			continue;
		// Counts only what is seen: in a view 600 high without scroll, an item from 500 to 700
		// counts with a height of 100.
		room -=
		    std::min(item.width, view.width) * (std::min(item.low, scroll + view.height) - std::max(item.high, scroll));
		if (const auto* words = std::get_if<Words>(&item.what)) {
			// The third number moves points sideways by their height, so what is 10 above the
			// origin goes 2 to the right.
			engine::Transform place{1, 0, words->isSlanted ? slant : 0, 1, top.x + words->at.x, top.y + words->at.y};
			canvas.setTransform(place);
			words->set->draw(canvas, words->color, words->opacity);
			if (words->isBold) {
				place.tx += 1; // there is one weight of the font: the letters are drawn twice
				canvas.setTransform(place);
				words->set->draw(canvas, words->color, words->opacity);
			}
			continue;
		}
		// Fills and pictures hold places within the page, so one transform serves them both. Words
		// come with an origin of their own.
		canvas.setTransform(page);
		if (const auto* fill = std::get_if<Fill>(&item.what))
			canvas.drawTriangles(nullptr, fill->corners);
		else if (const auto* picture = std::get_if<Picture>(&item.what))
			canvas.drawFrame(engine::Frame::of(picture->texture), picture->to, {});
	}
	canvas.setTransform({});
	// Runs one time more than there are open clips, for the view's own from the beginning: with 2
	// left open, 3 are taken off.
	for (; clips >= 0; --clips)
		canvas.popClip();
}

// --- finding ---------------------------------------------------------------------------------------------------------

std::vector<PageLayout::Link> PageLayout::getLinks() const
{
	std::vector<Link> links;
	if (const auto root = setter_->document->root())
		forEach(root, [&](const litehtml::element::ptr& element) {
			// Answering false lets the walk go on, so the links come in the order of the page, and
			// those without words or places are listed too.
			const char* const address = getAddress(element);
			if (!address)
				return false;
			Link link{address, getTextOf(element), {}};
			addPlaces(element, link.places);
			links.push_back(std::move(link));
			return false;
		});
	return links;
}

std::optional<PageLayout::Link> PageLayout::findLink(Point at) const
{
	// `at` counts y down from the page's top, as the places do. The first link that contains it
	// wins. The list belongs to this call, so the link can be moved out of it.
	for (Link& link : getLinks())
		for (const Rect& place : link.places)
			if (place.contains(at))
				return std::move(link);
	return std::nullopt;
}

std::optional<float> PageLayout::findPlace(std::string_view id) const
{
	std::optional<float> found;
	const auto root = setter_->document->root();
	if (!root || id.empty())
		return found;
	// Takes the pointer by value, because the loop below climbs with it.
	forEach(root, [&](litehtml::element::ptr element) {
		// Either attribute will do, and the first element in the page's order that has the id is
		// taken.
		if (element->get_attr("id", "") != id && element->get_attr("name", "") != id)
			return false;
		// An element within a line goes by the nearest block around it: for an empty "a" in a
		// paragraph, the answer is the top of the paragraph.
		while (getDisplay(element) == litehtml::display_inline && element->parent())
			element = element->parent();
		found = float(getPlace(element).y);
		return true;
	});
	return found;
}

std::string PageLayout::getText() const
{
	const auto root = setter_->document->root();
	return root ? getTextOf(root) : "";
}

} // namespace device
