/*
 * Splits UTF-8 text into letters, picks a font for each, and keeps them with their metrics and
 * pictures in one table by text and size. `find` gives a letter its advance at once, which is
 * enough to measure a text; `draw` adds the picture when it is wanted. Both go through `findFont`,
 * so that width and picture come from the same font. Letters are shared by reference: `purge`
 * drops those that only the table still holds, and a running count of pixels limits how much is
 * drawn.
 */
#include "engine/graphics/Letters.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Utf8.h"
#include "engine/graphics/Typeset.h"
#include "engine/storage/Files.h"

#include <SDL_ttf.h>

#include <array>

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace engine {

// --- characters ------------------------------------------------------------------------------------------------------

namespace {

constexpr char32_t joiner = 0x200D, keycap = 0x20E3, asText = 0xFE0E, asEmoji = 0xFE0F;

bool isWithin(char32_t character, char32_t first, char32_t last)
{
	return character >= first && character <= last;
}

/// Half a flag; two of them name a country.
bool isFlagLetter(char32_t character)
{
	return isWithin(character, 0x1F1E6, 0x1F1FF);
}

/// Belongs to the character before it.
bool isMark(char32_t character)
{
	return character == joiner || character == keycap || isWithin(character, 0xFE00, 0xFE0F) || // variants
	       isWithin(character, 0x0300, 0x036F) || isWithin(character, 0x3099, 0x309A) ||        // accents, voicing
	       isWithin(character, 0x1F3FB, 0x1F3FF) || isWithin(character, 0xE0020, 0xE007F);      // skin, regions
}

/// Families and flags have up to six.
constexpr int mostMarks = 16;

// The whole letter decides, not just its first character. U+2764, a heart, is text by itself and
// an emoji with U+FE0F behind it, while U+FE0E makes text even of a character from the emoji
// range.
bool isEmoji(std::string_view letter)
{
	bool isOne = isWithin(utf8::decodeFull(letter), 0x1F000, 0x1FFFF);
	for (std::size_t at = 0; at < letter.size(); at += utf8::getCharacterLength(letter, at)) {
		const char32_t character = utf8::decodeFull(letter.substr(at));
		if (character == asText)
			return false;
		isOne |= character == asEmoji || character == keycap;
	}
	return isOne;
}

} // namespace

// Takes the first character, then the marks that follow it. A thumb with a skin colour is 4 + 4 =
// 8 bytes long. `at` must lie within the text.
std::size_t Letters::getLength(std::string_view text, std::size_t at)
{
	const char32_t first = utf8::decodeFull(text.substr(at));
	std::size_t end = at + utf8::getCharacterLength(text, at);
	// A control character takes no marks, so a line break stays a letter of its own even before a
	// stray accent.
	if (first < 0x20)
		return end - at;
	// Flag letters pair up from the left: four in a row are two flags. A single one goes on below
	// like any other character.
	if (isFlagLetter(first) && end < text.size() && isFlagLetter(utf8::decodeFull(text.substr(end))))
		return end + utf8::getCharacterLength(text, end) - at;
	for (int marks = 0; end < text.size() && marks < mostMarks; ++marks) {
		const char32_t next = utf8::decodeFull(text.substr(end));
		if (!isMark(next))
			break;
		end += utf8::getCharacterLength(text, end);
		// A joiner brings the next character along, whatever it is, and both count as one mark.
		// Three people of 4 bytes with two joiners of 3 between them make one letter of 18 bytes.
		if (next == joiner && end < text.size())
			end += utf8::getCharacterLength(text, end);
	}
	return end - at;
}

// --- fonts -----------------------------------------------------------------------------------------------------------

namespace {

/// What comes with the program goes before what the system has.
constexpr const char* packedFonts = "copy/fonts";

/// The first that is there.
constexpr std::array textFonts = {
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",   // Debian
    "/usr/share/fonts/google-noto-cjk/NotoSansCJK-Regular.ttc", // Fedora
    "/usr/share/fonts/noto-cjk/NotoSansCJK-Regular.ttc",        // Arch
    "/usr/share/fonts/truetype/fonts-japanese-gothic.ttf",      // whatever else Debian has
};
constexpr std::array emojiFonts = {
    "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf",
    "/usr/share/fonts/google-noto-emoji/NotoColorEmoji.ttf",
    "/usr/share/fonts/noto/NotoColorEmoji.ttf",
};

struct SurfaceEnd {
	void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceEnd>;

/// The part of a picture that isn't clear, and where it begins.
Image trim(const Image& image, int& left, int& top)
{
	// The edges start out crossed. If no pixel is visible, right - left stays negative or zero and
	// `cut` returns an empty picture.
	int right = 0, bottom = 0;
	left = image.getWidth();
	top = image.getHeight();
	for (int y = 0; y < image.getHeight(); ++y)
		for (int x = 0; x < image.getWidth(); ++x)
			if (image.at(x, y).a) {
				left = std::min(left, x);
				right = std::max(right, x + 1);
				top = std::min(top, y);
				bottom = y + 1;
			}
	return image.cut(left, top, right - left, bottom - top);
}

/// Each new pixel is the mean of what it covers.
Image shrink(const Image& image, int width, int height)
{
	Image small(width, height);
	const float stepX = float(image.getWidth()) / float(width), stepY = float(image.getHeight()) / float(height);
	for (int y = 0; y < height; ++y)
		for (int x = 0; x < width; ++x) {
			const float left = float(x) * stepX, right = left + stepX, top = float(y) * stepY, bottom = top + stepY;
			float r = 0, g = 0, b = 0, a = 0, area = 0;
			for (int row = int(top); row < std::min(int(std::ceil(bottom)), image.getHeight()); ++row)
				for (int column = int(left); column < std::min(int(std::ceil(right)), image.getWidth()); ++column) {
					// The part of this old pixel that the new one covers. From 136 to 20 pixels a
					// step is 6.8, so new column 1 spans 6.8 to 13.6 and takes 0.2 of old column 6
					// and 0.6 of column 13.
					const float share = (std::min(right, float(column + 1)) - std::max(left, float(column))) *
					                    (std::min(bottom, float(row + 1)) - std::max(top, float(row)));
					const Image::Pixel pixel = image.at(column, row);
					// Colours count by their alpha, else the hidden colour of clear pixels would
					// show as a fringe around the shape.
					const float weight = share * float(pixel.a);
					r += weight * float(pixel.r), g += weight * float(pixel.g), b += weight * float(pixel.b);
					a += weight;
					area += share;
				}
			// Colours are divided by the summed alpha, alpha by the area. Where all is clear the
			// pixel stays zero, which also avoids dividing by zero.
			if (a > 0)
				small.getRow(y)[x] = {std::uint8_t(r / a + 0.5f), std::uint8_t(g / a + 0.5f),
				                      std::uint8_t(b / a + 0.5f), std::uint8_t(a / area + 0.5f)};
		}
	return small;
}

/// Null when it is missing or broken. The file is mapped for good: each new letter reads many small pieces of it.
TTF_Font* openFont(const char* path)
{
	// An empty file can't be mapped, and SDL takes the length as an int.
	const std::int64_t size = files::getSize(path);
	const int file = size > 0 && size <= INT32_MAX ? ::open(path, O_RDONLY | O_CLOEXEC) : -1;
	if (file < 0)
		return nullptr;
	void* bytes = ::mmap(nullptr, std::size_t(size), PROT_READ, MAP_PRIVATE, file, 0);
	::close(file);
	// The mapping outlives its closed descriptor. The 20 is only a start: `setSize` comes before
	// anything is measured or drawn.
	return bytes == MAP_FAILED ? nullptr : TTF_OpenFontRW(SDL_RWFromConstMem(bytes, int(size)), 1, 20);
}

} // namespace

struct Letters::Font {
	TTF_Font* font;
	bool hasColors;
	// The size last set. Letters of many sizes share one font, so `setSize` must come before each
	// reading of metrics and each drawing.
	float size = 0;

	bool has(char32_t character) const { return TTF_GlyphIsProvided32(font, character) != 0; }

	/// Sizes may be fractions, which SDL_ttf takes only as dots an inch: a point is 1/72 of that.
	void setSize(float wanted)
	{
		if (size == wanted)
			return;
		size = wanted;
		// At one point, the dots an inch alone make the size: 20.5 pixels become 1476 dots, and
		// 1476 / 72 is 20.5 again.
		const unsigned dots = unsigned(std::lround(wanted * 72));
		TTF_SetFontSizeDPI(font, 1, dots, dots);
	}
};

// Fills `fonts_` in the order of search: packed fonts, one system font, one emoji font. If SDL_ttf
// doesn't start, the list stays empty; letters then get estimated widths and no pictures.
Letters::Letters() : table_(std::make_unique<Table>())
{
	if (TTF_Init() != 0)
		return;
	const auto open = [this](const char* path, bool hasColors) {
		TTF_Font* font = openFont(path);
		if (!font)
			return false;
		TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
		fonts_.push_back({font, hasColors});
		return true;
	};
	const auto isFont = [](std::string_view path) {
		return path.ends_with(".ttf") || path.ends_with(".otf") || path.ends_with(".ttc");
	};
	for (const std::string& path : files::list(files::getFullPath(packedFonts)))
		if (isFont(path))
			open(path.c_str(), false);
	// A system's Japanese font has signs that the program's own may lack.
	for (const char* const path : textFonts)
		if (open(path, false))
			break;
	// Asked before the emoji font is added, which would hide that there is none for text.
	if (fonts_.empty())
		LOG_ERROR("no Japanese font, texts can't be shown: install fonts-noto-cjk");
	if (!std::any_of(emojiFonts.begin(), emojiFonts.end(), [&](const char* path) { return open(path, true); }))
		LOG_WARNING("no emoji font: install fonts-noto-color-emoji");
}

// Looks up the first character only. A font of the wanted kind wins at once; otherwise the first
// of the other kind that has the character steps in. The pointer stays good because `fonts_`
// changes only in the constructor.
Letters::Font* Letters::findFont(std::string_view letter)
{
	const char32_t first = utf8::decodeFull(letter);
	const bool wantsColors = isEmoji(letter);
	Font* second = nullptr;
	for (Font& font : fonts_)
		if (font.has(first)) {
			if (font.hasColors == wantsColors)
				return &font;
			if (!second)
				second = &font;
		}
	return second ? second : fonts_.empty() ? nullptr : &fonts_.front(); // which draws its sign for what it lacks
}

// --- letters ---------------------------------------------------------------------------------------------------------

struct Letters::Table {
	struct Key {
		std::string_view text; // of the letter itself
		float size;
		bool operator==(const Key&) const = default;
	};
	struct Hash {
		std::size_t operator()(const Key& key) const
		{
			return std::hash<std::string_view>()(key.text) ^ std::hash<float>()(key.size) * 31;
		}
	};
	std::unordered_map<Key, Ref<Letter>, Hash> letters;

	static constexpr std::size_t fewest = 8192;
	std::size_t most = fewest; // before the next purge

	static constexpr std::int64_t mostPixels = 16 << 20;
	// `draw` adds to it and `purge` takes away, so both must count a letter alike.
	std::int64_t pixels = 0; // of all letters' pictures
	bool hasPurged = false;  // in this frame

	static std::int64_t countPixels(const Letter& letter)
	{
		const Texture* const picture = letter.getPicture();
		return picture ? std::int64_t(picture->getWidth()) * picture->getHeight() : 0;
	}
	// Many letters may ask in one frame, so the typesets are purged once and then not again until
	// the posted task has run. The count is read anew afterwards. As it is tested before drawing,
	// the last picture may go beyond the limit.
	bool hasRoom()
	{
		if (pixels >= mostPixels && !std::exchange(hasPurged, true)) {
			purgeTypesets();
			mainThread::post([this] { hasPurged = false; });
		}
		return pixels < mostPixels;
	}
};

Letters& Letters::get()
{
	static auto* letters = new Letters; // never destroyed: texts may be dropped until the very end
	return *letters;
}

Ref<Letter> Letters::find(std::string_view text, float size)
{
	if (const auto found = table_->letters.find({text, size}); found != table_->letters.end())
		return found->second;

	if (table_->letters.size() >= table_->most)
		purge();
	Ref<Letter> letter(new Letter);
	letter->text_ = text;
	// The key must view the letter's own string, since the caller's text may be gone later. The
	// reference in the same entry keeps that string alive, and it must not change while it is a
	// key.
	table_->letters.emplace(Table::Key{letter->text_, size}, letter);

	const char32_t first = utf8::decodeFull(text);
	// A tab is as wide as two full-width letters and needs no picture.
	if (first == '\t') {
		letter->advance_ = std::round(2 * size);
		letter->isDrawn_ = true;
		return letter;
	}
	// The advance stays 0. A mark gets here only when it begins a letter, as at the start of a
	// text.
	if (first < 0x20 || first == 0x7F || first == 0xFFFD || isMark(first)) { // nothing that could be shown
		letter->isDrawn_ = true;
		return letter;
	}

	Font* font = findFont(text);
	if (!font) {
		// An estimate that keeps texts in shape without any font: half the size below U+2E80,
		// where the East Asian blocks begin, and the full size from there on.
		letter->advance_ = std::round(first < 0x2E80 ? size / 2 : size);
	} else if (font->hasColors) {
		letter->hasColors_ = true;
		letter->advance_ = std::round(size);
	} else {
		// Only the first character counts; marks add no width.
		int advance = 0;
		font->setSize(size);
		TTF_GlyphMetrics32(font->font, first, nullptr, nullptr, nullptr, nullptr, &advance);
		letter->advance_ = float(advance);
	}
	return letter;
}

// The caller must hold `given`: at another scale `find` may purge the table while it still reads
// that letter's text. Size 20 at scale 2 gives the table's letter of size 40, with its metrics in
// those larger pixels.
Ref<Letter> Letters::draw(Letter& given, float size, float scale)
{
	size = std::max(size * scale, 1.f);
	Ref<Letter> letter = scale == 1 ? Ref<Letter>(&given) : find(given.text_, size);
	if (letter->isDrawn_)
		return letter;
	// `isDrawn_` stays false here, so a later call tries again.
	if (!table_->hasRoom()) {
		log::writeOnce(LogLevel::warning, "texts with very many large letters aren't shown whole");
		return letter;
	}
	// Set before the work, so that a blank letter or one that fails isn't rendered again at each
	// call. Only a refused texture takes it back, below.
	letter->isDrawn_ = true;
	Font* font = findFont(letter->text_);
	if (!font)
		return letter;
	font->setSize(size);
	const Surface drawn(TTF_RenderUTF8_Blended(font->font, letter->text_.c_str(), {255, 255, 255, 255}));
	const Surface surface(drawn ? SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr);
	if (!surface)
		return letter;
	Image image(surface->w, surface->h);
	for (int y = 0; y < surface->h; ++y)
		std::memcpy(image.getRow(y), static_cast<const char*>(surface->pixels) + std::ptrdiff_t(y) * surface->pitch,
		            std::size_t(surface->w) * sizeof(Image::Pixel));
	int left = 0, top = 0;
	image = trim(image, left, top);
	if (image.isEmpty())
		return letter;

	if (letter->hasColors_) {
		// Emoji come in one size. They fill the square of a full-width letter.
		const float fit = size / float(std::max(image.getWidth(), image.getHeight()));
		// At size 20, a picture of 136 x 128 becomes 20 x 19.
		const int width = std::max(1, int(std::lround(float(image.getWidth()) * fit)));
		const int height = std::max(1, int(std::lround(float(image.getHeight()) * fit)));
		image = shrink(image, width, height);
		// The square reaches 0.88 of the size above the base line. At size 20 its top is at 18,
		// and a picture 19 high is centred with its top at 18 - 1 = 17.
		const float squareTop = std::round(size * 0.88f);
		letter->bearing_ = {std::round((size - float(width)) / 2), squareTop - std::round((size - float(height)) / 2)};
	} else {
		// The surface begins at the pen, and at the font's ascent, unless the letter sticks out there.
		int lowX = 0, highY = 0;
		TTF_GlyphMetrics32(font->font, utf8::decodeFull(letter->text_), &lowX, nullptr, nullptr, &highY, nullptr);
		// With an ascent of 18 and 4 clear rows trimmed off, the top lies 14 above the base line.
		letter->bearing_ = {float(left + std::min(lowX, 0)), float(std::max(TTF_FontAscent(font->font), highY) - top)};
	}
	letter->picture_ = Texture::create(std::move(image));
	letter->isDrawn_ = bool(letter->picture_); // else there was no room for it among the textures
	table_->pixels += Table::countPixels(*letter);
	return letter;
}

void Letters::purge()
{
	std::erase_if(table_->letters, [this](const auto& entry) {
		// One owner is the table itself; any more are texts or callers.
		const bool isHeld = entry.second->getOwnerCount() > 1;
		table_->pixels -= isHeld ? 0 : Table::countPixels(*entry.second);
		return !isHeld;
	});
	// Grows with what is held, so that a table full of letters in use isn't searched for each new
	// one: 10000 left means the next purge at 20000, 100 left means 8192.
	table_->most = std::max(Table::fewest, table_->letters.size() * 2);
}

} // namespace engine
