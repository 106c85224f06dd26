/*
 * Fills an offer's panel with its price, balloon and end date, and makes its button glow when the
 * player can pay. Widgets are looked up by name in the panel that is passed in, and splitBalloon()
 * and getEndText() prepare the texts for showBalloon() and showEnd(). showPrice() belongs before
 * invite(), because blink() copies the label of the owned amount together with the text it has at
 * that moment.
 */
#include "Classes/WithFooterScene/Gatya/GachaOfferView.h"

#include "Classes/WithFooterScene/Gatya/GachaPrice.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/Armature.h"
#include "engine/ui/Widgets.h"
#include "model/GachaData.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"

#include <utility>

// Pieces are parted by ";", and a tag counts only at the start of its piece: "<red>Now;Later"
// gives "Now" in red and "Later" without a colour. The tags are compared with the original piece,
// so one at most is cut off.
std::vector<GachaOfferView::BalloonLine> GachaOfferView::splitBalloon(std::string_view message)
{
	static constexpr std::pair<std::string_view, Color> tags[] = {
	    {"<red>", {255, 0, 0}},  {"<white>", {255, 255, 255}}, {"<yellow>", {255, 255, 0}},
	    {"<blue>", {0, 0, 255}}, {"<green>", {0, 255, 0}},     {"<magenta>", {255, 0, 255}},
	    {"<black>", {0, 0, 0}},  {"<orange>", {255, 127, 0}},  {"<gray>", {166, 166, 166}}};

	std::vector<BalloonLine> lines;
	for (const std::string& text : AppUtil::stringSplit(message, ";")) {
		BalloonLine& line = lines.emplace_back(BalloonLine{text, {}});
		for (const auto& [tag, color] : tags)
			if (text.starts_with(tag))
				line = {text.substr(tag.size()), color};
	}
	return lines;
}

std::string GachaOfferView::getEndText(std::int64_t end, std::int64_t now)
{
	static constexpr int hour = 3600;
	const std::string date = UIWidgetUtil::convEpochToYmd(end, epochMonthDayWeekTime);
	// The last hour has its own text: with 3599 seconds left it is the urgent one, with 3600 the
	// plain date, or "---" for an offer without end.
	if (end - now < hour)
		return "まもなく終了! " + date + "まで!";
	return GachaUtil::isInfinity(end) ? "---" : date + "まで";
}

void GachaOfferView::showPrice(WidgetTree panel, const GachaPrice& price, std::string_view cost, std::string_view draws)
{
	const bool isFree = price.currency == GachaPrice::Currency::daily;
	UIWidgetUtil::setLabel(panel, cost, isFree ? "1日1回無料" : price.write(price.cost));
	UIWidgetUtil::setVisible(panel, draws, !isFree);
	// For other currencies the label keeps the text it has in the layout.
	if (price.currency == GachaPrice::Currency::friendship)
		UIWidgetUtil::setLabel(panel, draws, format("%d回につき", price.draws));
	UIWidgetUtil::setLabel(panel, "txt_title1", "所持数");
	UIWidgetUtil::setLabel(panel, "txt_info1", price.name);
	UIWidgetUtil::setLabel(panel, "txt_info3", price.write(price.owned));
}

void GachaOfferView::invite(WidgetTree panel, const GachaPrice& price, std::string_view button,
                            std::string_view movement)
{
	Widget* const holder = panel.find(button);
	if (!holder || !price.isAffordable())
		return;
	const Ref<AnimeLoader> loader = GachaShow::load("6_2_1_button_anim");
	const Ref<Armature> glow = loader->createArmature();
	glow->setUserObject(loader); // the next panel finds the file read
	glow->play(movement);
	holder->addNode(glow);
	blink(panel, "txt_info3");
}

// A faint copy stays in the label's place, so that the number can still be read while the original
// blinks. The copy has no name, so later searches by name find the original and not the copy.
void GachaOfferView::blink(WidgetTree panel, std::string_view label)
{
	static constexpr int faint = 130;
	const Widget* const bright = panel.find(label);
	if (!bright)
		return;
	const Ref<Widget> rest = bright->clone();
	rest->setName("");
	rest->setOpacity(faint);
	bright->getParent()->addChild(rest, bright->getZOrder());
	UIWidgetUtil::setBlinkAction(panel, label);
}

void GachaOfferView::showBalloon(WidgetTree panel, const GachaData& offer, std::string_view balloon,
                                 std::string_view line)
{
	Widget* const holder = panel.find(balloon);
	if (!holder)
		return;
	holder->setVisible(!offer.balloon_message().empty());
	// The sample leaves the panel here, so a panel can be filled once; a further call finds no
	// sample and adds no lines.
	const Ref<Widget> sample = ui::take(holder, line);
	if (!is<TextWidget>(sample))
		return;
	Point place = sample->getPosition();
	int number = 0;
	for (const BalloonLine& shown : splitBalloon(offer.balloon_message())) {
		LOG_DEBUG("msgline%d:%s", number++, shown.text.c_str());
		const Ref<TextWidget> label = as<TextWidget>(sample->clone());
		label->setFont("");
		label->setText(shown.text);
		// A line without a tag keeps the sample's colour.
		label->setColor(shown.color.value_or(sample->getColor()));
		label->setPosition(place);
		holder->addChild(label);
		// Lines go down by the sample's height: from 100 with a height of 24 they stand at 100, 76
		// and 52.
		place.y -= sample->getSize().height;
	}
}

void GachaOfferView::showEnd(WidgetTree panel, const GachaData& offer)
{
	// An offer with neither begin nor end has no period to tell, so the whole block is hidden; one
	// of the two is enough to show it.
	for (const char* const name : {"img_base2", "txt_title2", "txt_info2"})
		UIWidgetUtil::setVisible(panel, name, offer.begin() != 0 || offer.end() != 0);
	UIWidgetUtil::setLabel(panel, "txt_info2", getEndText(offer.end(), dataPool().getGameTime()));
}
