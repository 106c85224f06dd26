/*
 * Turns a number into cells of a strip and draws them at fixed places. init stores the strip and
 * the places; setNumber limits the number, picks a cell for each place it needs and counts them;
 * draw paints that many and the sign, if one is set.
 */
#include "Classes/battle/Shows/DigitRow.h"

#include "Classes/battle/BattleFiles.h"
#include "engine/ui/Widgets.h"

Ref<DigitRow> DigitRow::create(const Strip& strip, std::span<const float> places)
{
	return make<DigitRow>(strip, places);
}

Ref<DigitRow> DigitRow::create(const Strip& strip, std::initializer_list<float> places)
{
	return create(strip, std::span(places.begin(), places.size()));
}

bool DigitRow::init(const Strip& strip, std::span<const float> places)
{
	texture_ = textures::load(getBattlePicture(strip.file));
	cell_ = strip.cell;
	zeroCell_ = strip.zeroCell;
	commaCell_ = strip.commaCell;
	// Places beyond the array's size are dropped.
	placeCount_ = std::min(places.size(), mostPlaces);
	for (std::size_t place = 0; place < placeCount_; ++place)
		glyphs_[place].x = places[place];
	return true;
}

std::size_t DigitRow::setNumber(std::int64_t number, int leastDigits)
{
	// Commas take places from the digits: five places with a comma at index 3 hold four digits, so
	// the limit is 9999.
	std::int64_t largest = 0;
	for (std::size_t place = 0; place < placeCount_; ++place)
		if (!isCommaPlace(place))
			largest = largest * 10 + 9;
	number_ = std::clamp<std::int64_t>(number, 0, largest);

	shownCount_ = 0;
	// A comma is set just when a digit follows it: 999 takes three places, 1000 takes five.
	// leastDigits lets 0 show as one digit.
	for (std::int64_t rest = number_; shownCount_ < placeCount_ && (rest > 0 || leastDigits > 0); ++shownCount_) {
		if (isCommaPlace(shownCount_)) {
			glyphs_[shownCount_].cell = getCell(commaCell_, commaWidth);
			continue;
		}
		glyphs_[shownCount_].cell = getCell(zeroCell_ + int(rest % 10), cell_.width);
		rest /= 10;
		--leastDigits;
	}
	return shownCount_;
}

void DigitRow::draw(Canvas& canvas)
{
	if (!texture_)
		return;
	Picture picture;
	picture.frame.texture = texture_;
	const auto drawGlyph = [&](const Glyph& glyph) {
		const auto [width, height] = glyph.cell.getSize();
		picture.frame.rect = glyph.cell;
		picture.draw(canvas, {glyph.x - width / 2, -height / 2, width, height}, getShownColor(), getShownOpacity());
	};
	if (sign_.cell.width > 0)
		drawGlyph(sign_);
	// Runs from the highest place down, so where glyphs overlap the lower place lies on top.
	for (std::size_t place = shownCount_; place-- > 0;)
		drawGlyph(glyphs_[place]);
}
