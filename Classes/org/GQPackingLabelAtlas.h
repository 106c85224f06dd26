// A number of digit pictures, each character as wide as it needs: a 1 takes less room than a 0.
//
// Anchor x 0 begins the text at the label's place, 1 ends it there; it counts when a text is set.
#pragma once

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "util/Game.h"

class GQPackingLabelAtlas : public Sprite {
public:
	static Ref<GQPackingLabelAtlas> create() { return make<GQPackingLabelAtlas>(); }

	/// What `setData` needs to know of a sheet of digits.
	static Ref<Dictionary> getSetPropertyDict(const std::string& sheet, int cellWidth, int cellHeight,
	                                          const std::string& firstCharacter);

	/// @param widths points by character ("1": "8"); "default" for all others. It is copied. None puts all characters
	/// in one place.
	/// @param slots how many characters there can be; the last ones of a longer text show
	void setData(std::string_view text, const Dictionary* sheet, const Dictionary* widths, int slots = 10);
	void setString(std::string_view text);

private:
	float getWidth(char character) const;

	Ref<Sprite> container_;
	std::vector<Ref<DigitLabel>> slots_; // from the last character on
	Ref<Dictionary> widths_;
};
