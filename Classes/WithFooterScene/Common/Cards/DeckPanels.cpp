/*
 * Gathers the cards of the deck in use, has the first one's large picture fetched, and draws cards
 * and power totals into a layout. The array from getOwnCards, with null for unused slots, is what
 * the picture and power functions take. addCard makes a panel at a mark and leaves most of the
 * filling to fillCard, which also serves rows that bring their own widgets.
 */
#include "Classes/WithFooterScene/Common/Cards/DeckPanels.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/DeckData.h"
#include "net/ImageDownloadManager.h"
#include "util/FileResource.h"

namespace deckPanels {

std::array<Ref<CardData>, slots> getOwnCards()
{
	const DeckData deck(DeckData::getUseDeckIndex());
	std::array<Ref<CardData>, slots> cards;
	// A slot stays null unless its card is valid and getPcCard yields something. Gaps are not
	// closed up, so the index remains the slot's.
	for (int slot = 0; slot < slots; ++slot)
		if (const Ref<CardData> card = CardData::create(deck.getCardID(slot)); card->isValid() && card->getPcCard())
			cards[std::size_t(slot)] = card;
	return cards;
}

int fetchLeaderPicture(const std::array<Ref<CardData>, slots>& cards)
{
	// The first filled slot decides: with slots 0 and 1 empty it is slot 2. The search ends there
	// even if its picture id is 0, and then nothing is fetched.
	for (const Ref<CardData>& card : cards)
		if (card) {
			LOG_INFO("cardid:%d", card->getCardID());
			if (card->getEventGraID() != 0)
				ImageDownloadManager::getInstance().addBusyouImageWin(card->getEventGraID());
			return card->getEventGraID();
		}
	return 0;
}

PowerTotals getPower(const std::array<Ref<CardData>, slots>& cards)
{
	const Ref<Array> list = Array::create();
	for (const Ref<CardData>& card : cards)
		list->append(card);
	return CardRules::calculateTotalPower(list);
}

Widget* addCard(WidgetTree deck, int slot, std::string_view layout, const CardData& card, int level, int sparkle)
{
	// The number is used as it is given and starts at 1, whereas the arrays here start at 0.
	Widget* const mark = deck.find(format("img_card_dummy%d", slot));
	if (!mark)
		return nullptr;
	const Ref<Widget> panel = ui::loadPanel(layout, "card_pnl1");
	ui::add(as<Widget>(mark->getParent()), panel, ui::hideMark(mark));
	fillCard(panel, card, card.getRank(), sparkle);
	UIWidgetUtil::setLabel(panel, "txt_name", card.getNameClose());
	UIWidgetUtil::setLabel(panel, "txt_busho_lv", level);
	return panel;
}

// The rank is passed apart from the card, so a caller can show another than the card's own;
// addCard passes the card's.
void fillCard(WidgetTree panel, const CardData& card, int rank, int sparkle)
{
	UIWidgetUtil::setImage(panel, "img_card_thumb", FileResource::getFace(card.getFaceGraID()));
	KiraIcon::addKiraIcon(card.getKiraCard(), sparkle, panel.getStart(), "img_card_thumb");
	UIWidgetUtil::setImage(panel, "img_heika", FileResource::getAttributeIcon(card.getAttribute()));
	UIWidgetUtil::setImage(panel, "img_rarity", FileResource::getRarity(card.getRarity()));
	CardWidgets::setRank(panel, rank);
	UIWidgetUtil::setImage(panel, "img_unit", FileResource::getUnitIcon(card.getUnitID()));
	if (Widget* const unit = panel.find("img_unit"))
		unit->setScale(0.5f);
}

void showPower(WidgetTree deck, const PowerTotals& power)
{
	int label = 0;
	// The order of this list sets the labels: txt_power0 is the total, txt_power1 infantry, and so
	// on to txt_power4 for special.
	for (const int value : {power.total, power.infantry, power.cavalry, power.archers, power.special})
		UIWidgetUtil::setLabelWithComma(deck, format("txt_power%d", label++), value, true);
}

} // namespace deckPanels
