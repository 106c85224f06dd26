/*
 * Reads the player's decks out of the data pool, where cards, cells and names lie in separate
 * arrays with one entry for each deck. An object picks a deck by its index and keeps weak
 * references to that deck's cards and cells, looked up on first use; the totals are summed from
 * them on each call. The static functions go back to the pool each time.
 */
#include "model/DeckData.h"

#include "model/CardData.h"
#include "net/QVDataPool.h"

#include <numeric>

namespace {

/// An array that the player's record holds for each deck.
Array* findForDeck(const char* path, int deck)
{
	const Array* all = dataPool().getArray(path);
	return all ? all->get<Array>(deck) : nullptr;
}

/// The numbers of all decks that the player has, or of the one in use.
std::vector<int> getDecks(bool all)
{
	if (!all)
		return {DeckData::getUseDeckIndex()};
	const Array* stored = dataPool().getArray("pc.deck");
	// The stated count is held between 0 and the number of decks stored: a count of 5 with 3
	// stored gives decks 0, 1 and 2, and with nothing stored the list is empty.
	std::vector<int> decks(std::size_t(std::clamp(DeckData::getDeckCount(), 0, stored ? stored->size() : 0)));
	std::iota(decks.begin(), decks.end(), 0);
	return decks;
}

} // namespace

// −1 is resolved once, here; if the player later switches decks, this object stays with the old
// one.
DeckData::DeckData(int deck) : deckIndex_(deck == -1 ? getUseDeckIndex() : deck) {}

void DeckData::setDeckIndex(int deck, bool clear)
{
	// Without `clear` the arrays already found stay in use, although getName follows the new index
	// at once.
	if (clear)
		clearCache();
	deckIndex_ = deck;
}

void DeckData::clearCache()
{
	cards_ = positions_ = nullptr;
}

std::string DeckData::getName() const
{
	return getString(dataPool().getArray("pc.deck_name"), deckIndex_);
}

Array* DeckData::getDeckData() const
{
	// A weak reference is null again once its array is gone, so the next call finds the
	// replacement. A deck that wasn't found is looked up again too.
	if (!cards_)
		cards_ = findForDeck("pc.deck", deckIndex_);
	return cards_;
}

Array* DeckData::getDeckPosData() const
{
	if (!positions_)
		positions_ = findForDeck("pc.deck_pos", deckIndex_);
	return positions_;
}

int DeckData::getCardMax() const
{
	const Array* cards = getDeckData();
	return cards ? cards->size() : 0;
}

int DeckData::getTotalCost() const
{
	// A double keeps the running sum from overflowing an int. Positions without a valid card add
	// nothing.
	double cost = 0;
	for (int position = 0; position < getCardMax(); ++position)
		if (const CardData card(getCardID(position)); card.isValid())
			cost += card.getCost();
	return toInt(cost);
}

int DeckData::getTotalPower() const
{
	double power = 0;
	for (int position = 0; position < getCardMax(); ++position)
		if (const CardData card(getCardID(position)); card.isValid())
			power += double(card.getAtk()) + card.getDef();
	return toInt(power);
}

int DeckData::getDeckCount()
{
	return dataPool().getInt("pc.deck_num_max");
}

int DeckData::getUseDeckIndex()
{
	return dataPool().getInt("pc.current_deck");
}

int DeckData::getDeckCostMax()
{
	return dataPool().getInt("pc.deck_cost_max");
}

bool DeckData::isUseCard(int cardIndex, bool inAllDecks)
{
	// Compares bare indices, so asking for 0 finds an empty position, whereas getUseCards leaves
	// invalid cards out.
	for (const int deck : getDecks(inAllDecks))
		if (const Array* cards = findForDeck("pc.deck", deck))
			for (int position = 0; position < cards->size(); ++position)
				if (getInt(cards, position) == cardIndex)
					return true;
	return false;
}

std::set<int> DeckData::getUseCards(bool inAllDecks)
{
	std::set<int> cards;
	// A card that stands in several decks ends up in the set once.
	for (const int deck : getDecks(inAllDecks))
		cards.merge(getUseCards(deck));
	return cards;
}

std::set<int> DeckData::getUseCards(int deck)
{
	std::set<int> cards;
	const DeckData data(deck);
	for (int position = 0; position < data.getCardMax(); ++position)
		if (const int cardIndex = data.getCardID(position); CardData(cardIndex).isValid())
			cards.insert(cardIndex);
	return cards;
}
