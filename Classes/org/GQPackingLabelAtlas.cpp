/*
 * Lays a text out from right to left: slot 0 takes the last character, and each further slot
 * stands to the left of the one before. setData builds a fixed row of slots and setString fills or
 * hides them, asking getWidth for each step. Before setData there are no slots, so setString shows
 * nothing.
 */
#include "Classes/org/GQPackingLabelAtlas.h"

#include "model/Records.h"
#include "util/comController.h"

Ref<Dictionary> GQPackingLabelAtlas::getSetPropertyDict(const std::string& sheet, int cellWidth, int cellHeight,
                                                        const std::string& firstCharacter)
{
	Ref<Dictionary> properties = Dictionary::create();
	properties->set("charMapFileName", sheet);
	properties->set("itemWidth", std::to_string(cellWidth));
	properties->set("itemHeight", std::to_string(cellHeight));
	properties->set("startCharMap", firstCharacter);
	return properties;
}

void GQPackingLabelAtlas::setData(std::string_view text, const Dictionary* sheet, const Dictionary* widths, int slots)
{
	// A second call replaces the whole row; without this the old digits would stay on screen
	// beneath the new ones.
	if (container_)
		container_->removeFromParent();
	container_ = Sprite::create();
	addChild(container_);
	widths_ = widths ? widths->copy() : nullptr;

	const std::string file = Records::getText(sheet, "charMapFileName");
	const std::string first = Records::getText(sheet, "startCharMap");
	const int width = comController::getDictParamInt(sheet, "itemWidth");
	const int height = comController::getDictParamInt(sheet, "itemHeight");
	slots_.clear();
	for (int i = 0; i < slots; ++i) {
		const Ref<DigitLabel> slot = DigitLabel::create("0", file, width, height, first.empty() ? '0' : first[0]);
		container_->addChild(slot);
		slots_.push_back(slot);
	}
	setString(text);
}

void GQPackingLabelAtlas::setString(std::string_view text)
{
	float x = 0, firstStep = 0;
	for (std::size_t i = 0; i < slots_.size(); ++i) {
		DigitLabel& slot = *slots_[i];
		slot.setVisible(i < text.size());
		if (i >= text.size())
			continue;
		// With "123", slot 0 gets the 3 and slot 2 the 1.
		const char character = text[text.size() - 1 - i];
		const float step = -getWidth(character);
		if (i == 0)
			firstStep = step;
		slot.setText({&character, 1});
		slot.setAnchorPoint(getAnchorPoint());
		slot.setPosition(x, 0);
		x += step;
	}
	// The first step is left out, so a single character isn't shifted. For "10" with widths 8 and
	// 12, x ends at -20: anchor 0 shifts by (-20 + 12) * -1 = 8, anchor 1 by 0.
	if (container_)
		container_->setPositionX((x - firstStep) * (getAnchorPoint().x - 1));
}

float GQPackingLabelAtlas::getWidth(char character) const
{
	if (!widths_)
		return 0;
	// A character's own entry wins over "default".
	const Object* const own = widths_->get(std::string_view(&character, 1));
	return float(doubleOf(own ? own : widths_->get("default")));
}
