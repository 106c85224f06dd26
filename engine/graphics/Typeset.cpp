/*
 * Turns a text into placed letters and draws them. A store keyed by text and style answers
 * repeated requests; for a new one, Typesetter cuts the text into letters, breaks these into lines
 * and places them, each step building on the members that the one before has filled. Places are
 * kept in points, and the pictures for the canvas's scale are made when drawing finds that the
 * scale has changed.
 */
#include "engine/graphics/Typeset.h"

#include "engine/base/Utf8.h"
#include "engine/graphics/Canvas.h"

#include <unordered_map>

namespace engine {

namespace {

constexpr float leastSize = 1, mostSize = 400;
/// In heights of a full-width letter. The same for every font, so that screens measure alike on every machine.
constexpr float lineHeight = 1.2f, baseLine = 0.22f;

// A size that is no number fails the comparison and becomes the least one; otherwise its key would
// never equal itself in the store.
float clampSize(float size)
{
	return size >= leastSize ? std::min(size, mostSize) : leastSize;
}

/// May not begin a line.
bool isClosing(char32_t character)
{
	return std::u32string_view(U"、。，．・：；？！」』】）〕］｝〉》”’…‥､｡｣,.:;?!)]}").find(character) !=
	       std::u32string_view::npos;
}

/// May not end a line.
bool isOpening(char32_t character)
{
	return std::u32string_view(U"「『【（〔［｛〈《“‘｢([{").find(character) != std::u32string_view::npos;
}

/// Letters that are written in words between blanks, unlike Japanese.
bool isInWords(char32_t character)
{
	return character < 0x2E80;
}

bool isBlank(char32_t character)
{
	return character == ' ' || character == '\t';
}

// In "ab cd" the only break is between the blank and "c", so blanks stay with the line before.
// Between two Japanese letters a break is allowed unless one of the signs above forbids it.
bool canBreakBetween(char32_t before, char32_t after)
{
	if (isBlank(after) || isClosing(after) || isOpening(before))
		return false;
	return isBlank(before) || !isInWords(before) || !isInWords(after);
}

} // namespace

/// Breaks a text into lines and gives its letters their places.
struct Typesetter {
	explicit Typesetter(Typeset& to) : to(to), size(clampSize(to.style_.size)) {}

	void set()
	{
		cut();
		breakLines();
		place();
	}

private:
	struct Part {
		Ref<Letter> letter;
		char32_t character;
	};
	struct Line {
		std::size_t start, end;
		float width;
	};

	void cut()
	{
		const std::string_view text = to.text_;
		Letters& letters = Letters::get();
		parts.reserve(text.size() / 2);
		for (std::size_t at = 0; at < text.size();) {
			const std::size_t length = Letters::getLength(text, at);
			const std::string_view letter = text.substr(at, length);
			parts.push_back({letters.find(letter, size), utf8::decodeFull(letter)});
			at += length;
		}
	}

	// Fills each line as far as it goes. With a box 50 wide and three Japanese letters of 20 each,
	// the third makes 60: the line {0, 2} of width 40 is stored, and the next starts at 2 with
	// width 20.
	void breakLines()
	{
		const float most = to.style_.box.width > 0 ? to.style_.box.width : HUGE_VALF;
		std::size_t start = 0, canBreak = 0;
		float width = 0;
		for (std::size_t i = 0; i < parts.size(); ++i) {
			const char32_t character = parts[i].character;
			if (character == '\n') {
				// The line break itself belongs to no line. "a\n" gives two lines, the second
				// empty, and an empty text gives one.
				lines.push_back({start, i, width});
				start = canBreak = i + 1;
				width = 0;
				continue;
			}
			if (i > start && canBreakBetween(parts[i - 1].character, character))
				canBreak = i;
			width += parts[i].letter->getAdvance();
			// A letter wider than the box stays on its line; breaking before it would only add an
			// empty one.
			if (width <= most || i == start || isBlank(character))
				continue;
			// Without an allowed break in this line, the word is cut before the letter that is too
			// much.
			const std::size_t end = canBreak > start ? canBreak : i;
			lines.push_back(measure(start, end));
			start = canBreak = end;
			width = measure(start, i + 1).width;
		}
		lines.push_back({start, parts.size(), width});
	}

	/// Blanks at a break hang over the edge.
	Line measure(std::size_t start, std::size_t end) const
	{
		std::size_t last = end;
		while (last > start && isBlank(parts[last - 1].character))
			--last;
		float width = 0;
		for (std::size_t i = start; i < last; ++i)
			width += parts[i].letter->getAdvance();
		// The range keeps the blanks and only the width leaves them out, so alignment goes by the
		// last visible letter.
		return {start, end, width};
	}

	void place()
	{
		const float height = getLineHeight(to.style_.font, size), all = height * float(lines.size());
		const Size box = to.style_.box;
		float widest = 0;
		for (const Line& line : lines)
			widest = std::max(widest, line.width);
		to.size_ = {box.width > 0 ? box.width : widest, box.height > 0 ? box.height : all};
		to.lines_ = int(lines.size());

		// Of the first line's top, counted from below.
		const float room = to.size_.height - all;
		// Indexed by the values of both enums, so their numbers must stay as they are.
		const float shares[] = {0, 0.5f, 1};
		// At size 20 in a box 100 high, two lines of 24 leave a room of 52. In the middle, the
		// first top is 100 - 26 = 74, its low 50, and its pen stands at 54.
		float top = to.size_.height - std::round(room * shares[int(to.style_.verticalAlign)]);
		const float base = std::round(size * baseLine);
		for (const Line& line : lines) {
			const float low = top - height, center = top - height / 2;
			// Moved on before a line may be skipped, or the lines after it would stand too high.
			top = low;
			// A box of fixed height shows the lines that lie in it.
			if (lines.size() > 1 && (center < 0 || center > to.size_.height))
				continue;
			Point pen{std::round((to.size_.width - line.width) * shares[int(to.style_.align)]), low + base};
			for (std::size_t i = line.start; i < line.end; ++i) {
				to.letters_.push_back({parts[i].letter, pen});
				pen.x += parts[i].letter->getAdvance();
			}
		}
	}

	Typeset& to;
	const float size;
	std::vector<Part> parts;
	std::vector<Line> lines;

	// --- the store of all settings -----------------------------------------------------------------------------------

public:
	// The font is left out because neither letters nor line height depend on it.
	struct Key {
		std::string_view text; // of the setting itself
		float size;
		Size box;
		Align align;
		VerticalAlign verticalAlign;
		bool operator==(const Key&) const = default;

		Key(std::string_view text, const TextStyle& style)
		    : text(text), size(clampSize(style.size)), box(style.box), align(style.align),
		      verticalAlign(style.verticalAlign)
		{}
	};
	struct Hash {
		std::size_t operator()(const Key& key) const
		{
			std::size_t hash = std::hash<std::string_view>()(key.text);
			for (const float number :
			     {key.size, key.box.width, key.box.height, float(key.align), float(key.verticalAlign)})
				hash = hash * 31 + std::hash<float>()(number);
			return hash;
		}
	};
	struct Store {
		std::unordered_map<Key, Ref<Typeset>, Hash> all;

		static constexpr std::size_t fewest = 4096;
		std::size_t most = fewest; // before those go that nothing shows

		void purge()
		{
			std::erase_if(all, [](const auto& entry) { return entry.second->getOwnerCount() == 1; });
			// If 3000 settings survive, the next purge comes at 6000. A fixed limit would purge at
			// every new text once that many are in use.
			most = std::max(fewest, all.size() * 2);
		}
	};
	static Store& getStore()
	{
		static auto* store = new Store; // never destroyed, like the letters that it holds
		return *store;
	}

	static Ref<Typeset> find(std::string_view text, const TextStyle& style)
	{
		Store& store = getStore();
		if (const auto found = store.all.find(Key(text, style)); found != store.all.end())
			return found->second;
		if (store.all.size() >= store.most)
			store.purge();
		Ref<Typeset> typeset(new Typeset);
		typeset->text_ = text;
		typeset->style_ = style;
		Typesetter(*typeset).set();
		// The key views the setting's own text, since the caller's may be gone after this call. So
		// `text_` must not change while the entry lives.
		store.all.emplace(Key(typeset->text_, style), typeset);
		return typeset;
	}
};

Ref<Typeset> Typeset::create(std::string_view text, const TextStyle& style)
{
	return Typesetter::find(text, style);
}

void Typeset::prepare(float scale) const
{
	scale_ = scale;
	drawn_.clear();
	for (const Placed& placed : letters_) {
		const Ref<Letter> letter = Letters::get().draw(*placed.letter, clampSize(style_.size), scale);
		// No canvas scale equals 0, so `draw` comes here again; until then the letters that have a
		// picture are shown.
		if (!letter->isDrawn())
			scale_ = 0; // the next frame tries again
		if (!letter->getPicture())
			continue;
		const Size size = letter->getPicture()->getSize();
		// Rounded in pixels and then led back to points: at scale 1.5 a pen at 21 gives 31.5, so
		// 32, and with a bearing of 2 the picture starts at pixel 34.
		const Point pen{std::round(placed.pen.x * scale), std::round(placed.pen.y * scale)};
		const Point corner = pen + letter->getBearing();
		drawn_.push_back(
		    {letter, {corner.x / scale, (corner.y - size.height) / scale, size.width / scale, size.height / scale}});
	}
}

void Typeset::draw(Canvas& canvas, Color color, std::uint8_t opacity) const
{
	const float margin = style_.size; // letters may stick out a little
	if (letters_.empty() || opacity == 0 ||
	    !canvas.isSeen(Rect{-margin, -margin, size_.width + 2 * margin, size_.height + 2 * margin}))
		return;
	if (scale_ != canvas.getPixelsAPoint())
		prepare(canvas.getPixelsAPoint());

	const Transform before = canvas.getTransform();
	canvas.snapToPixels();
	for (const Drawn& each : drawn_) {
		const Texture& picture = *each.letter->getPicture();
		canvas.drawPart(picture, {0, 0, float(picture.getWidth()), float(picture.getHeight())}, each.to,
		                {each.letter->hasColors() ? Color() : color, opacity});
	}
	canvas.setTransform(before);
}

float getLineHeight(std::string_view, float size)
{
	return std::round(clampSize(size) * lineHeight);
}

void purgeTypesets()
{
	// Settings go first, since they hold references to their letters.
	Typesetter::getStore().purge();
	Letters::get().purge();
}

} // namespace engine
