// What the panels of the draw menu and the result page's "once more" both show of an offer.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

#include <optional>
#include <vector>

class GachaData;
struct GachaPrice;

namespace GachaOfferView {

struct BalloonLine {
	std::string text;
	std::optional<Color> color;

	bool operator==(const BalloonLine&) const = default;
};

/// Lines end at ";", and may begin with a colour such as "<red>".
std::vector<BalloonLine> splitBalloon(std::string_view message);
std::string getEndText(std::int64_t end, std::int64_t now);

/// The price in the label `cost`, the number of draws in `draws`; what the player has in "txt_info1" and "txt_info3".
void showPrice(WidgetTree panel, const GachaPrice& price, std::string_view cost, std::string_view draws);
/// The button glows with that movement, and the amount blinks, if the player can pay.
void invite(WidgetTree panel, const GachaPrice& price, std::string_view button, std::string_view movement);
/// Between bright and faint, so that a number can be read at any moment.
void blink(WidgetTree panel, std::string_view label);
/// One copy of the label `line` for each line of the offer's message.
void showBalloon(WidgetTree panel, const GachaData& offer, std::string_view balloon, std::string_view line);
void showEnd(WidgetTree panel, const GachaData& offer);

} // namespace GachaOfferView
