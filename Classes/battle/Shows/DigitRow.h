// A number in glyphs from a strip of the battle's pictures. Its places stand where they are told to, the units first,
// and those that the number doesn't need stay empty.
#pragma once

#include "engine/graphics/Texture.h"
#include "engine/scene/Node.h"
#include "util/Game.h"

#include <array>
#include <span>

class DigitRow final : public Node {
public:
	struct Strip {
		std::string file;
		Size cell;
		int zeroCell = 0;
		/// With one, every fourth place is a comma.
		int commaCell = -1;

		Rect getCell(int index) const { return {float(index) * cell.width, 0, cell.width, cell.height}; }
	};

	static constexpr float commaWidth = 24;
	static constexpr std::size_t mostPlaces = 14;

	/// `places` are the x of the glyphs' middles; they stand on y = 0. It starts empty.
	static Ref<DigitRow> create(const Strip& strip, std::span<const float> places);
	static Ref<DigitRow> create(const Strip& strip, std::initializer_list<float> places);
	bool init(const Strip& strip, std::span<const float> places);

	/// Stops at the largest number that fits; a negative one shows 0. Answers how many places it takes.
	std::size_t setNumber(std::int64_t number, int leastDigits = 1);
	/// The number that shows.
	std::int64_t getNumber() const { return number_; }
	/// One more glyph of the strip, which stays when the number changes.
	void setSign(Rect cell, float x) { sign_ = {cell, x}; }

	void draw(Canvas& canvas) override;

private:
	struct Glyph {
		Rect cell;
		float x = 0;
	};

	bool isCommaPlace(std::size_t place) const { return commaCell_ >= 0 && place % 4 == 3; }
	Rect getCell(int index, float width) const { return {float(index) * cell_.width, 0, width, cell_.height}; }

	Ref<Texture> texture_;
	Size cell_;
	int zeroCell_ = 0, commaCell_ = -1;
	std::array<Glyph, mostPlaces> glyphs_;
	Glyph sign_;
	std::size_t placeCount_ = 0, shownCount_ = 0;
	std::int64_t number_ = 0;
};
