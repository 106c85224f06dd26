/*
 * Adds up what a set of cards brings and shows it in a popup, together with the faces and a text
 * of warnings. create() builds the popup and fills it once. The buttons get no callback here:
 * BusyouSellLayer hears them through notices.
 */
#include "Classes/WithFooterScene/Busyou/BusyouSellConfirmationLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/LayoutFile.h"

using namespace busyou;

// The getter comes in as a member pointer, so coins and medals share one loop. The sum runs in a
// double, so that adding can't overflow an int on the way. No cards give 0.
static int sumUp(const std::vector<int>& cardIndices, int (CardData::*worth)() const)
{
	double sum = 0;
	for (const int index : cardIndices)
		sum += (CardData(index).*worth)();
	return toInt(sum);
}

int BusyouSellConfirmationLayer::getAmount(const Cards& cardIndices)
{
	return sumUp(cardIndices, &CardData::calcSellPrice);
}

int BusyouSellConfirmationLayer::getAmountOoban(const Cards& cardIndices)
{
	return sumUp(cardIndices, &CardData::getOobanSell);
}

Ref<BusyouSellConfirmationLayer> BusyouSellConfirmationLayer::create(const Cards& cardIndices)
{
	const Ref<PopupViewSpec> buttons = PopupViewSpec::create();
	setButton("button1", "btn_yes", {}, buttons);
	setButton("button2", "btn_no", {}, buttons);
	setButton("button3", "btn_close", {}, buttons);
	Ref<BusyouSellConfirmationLayer> popup = make<BusyouSellConfirmationLayer>();
	popup->setDialogWithViewName(getLayoutFile("6_3_5_sale_confirmation"), buttons);
	popup->updateLayer(cardIndices);
	return popup;
}

void BusyouSellConfirmationLayer::updateLayer(const Cards& cardIndices)
{
	const WidgetTree tree = getLayoutGroup();
	// The loop runs over all the places, not just the cards: with 3 cards, img_card_1 to
	// img_card_3 get faces and the other nine are hidden.
	for (std::size_t i = 0; i < mostCards; ++i) {
		const std::string face = format("img_card_%zu", i + 1);
		UIWidgetUtil::setVisible(tree, face, i < cardIndices.size());
		if (i < cardIndices.size())
			CardWidgets::setFace(tree, face, CardData(cardIndices[i]));
	}
	UIWidgetUtil::setLabelWithComma(tree, "txt_coin_number", getAmount(cardIndices), true);
	UIWidgetUtil::setLabelWithComma(tree, "txt_ooban_number", getAmountOoban(cardIndices), true);

	// Each warning adds its own lines, so several can stand together, and without any the label is
	// emptied.
	const Warnings warnings = getWarnings(cardIndices, false);
	std::string text;
	if (warnings.isRare)
		text += "SR以上の武将が含まれています。\n";
	if (warnings.isEvolved)
		text += "進化済みの武将が含まれています。\n";
	if (warnings.isRearGuard)
		text += "後備えに編成されている武将が含まれ\nています。\n";
	UIWidgetUtil::setLabel(tree, "txt_warning", text);
}
