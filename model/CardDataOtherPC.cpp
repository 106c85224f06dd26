/*
 * Finds another player's card by deck and position and keeps its record. The constructor goes from
 * `other.deck` to a card index, then to the record in `other.card`. Name, cost, rarity and the
 * like are read from the master table, by the card id in the kept record.
 */
#include "model/CardDataOtherPC.h"

#include "net/QVDataPool.h"

CardDataOtherPC::CardDataOtherPC(int deck, int position) : deck_(deck), position_(position)
{
	if (const Array* decks = dataPool().getArray("other.deck"))
		cardIndex_ = getInt(decks->get<Array>(deck), position);
	// Now, since the next profile replaces them.
	pcCard_ = getCardsData(cardIndex_);
	// Called just so that the base looks up and keeps the master record.
	getStCardData();
}

CardDataOtherPC::~CardDataOtherPC()
{
	LOG_DEBUG("~CardDataOtherPC");
}

Dictionary* CardDataOtherPC::getPcCard() const
{
	return pcCard_;
}

std::string CardDataOtherPC::getName() const
{
	return getString(getStCardData(getCardID()), "name");
}

int CardDataOtherPC::getCost() const
{
	return fresh("cost");
}

int CardDataOtherPC::getRarity() const
{
	return fresh("rarity");
}

int CardDataOtherPC::getRank() const
{
	return fresh("rank");
}

int CardDataOtherPC::getGraID() const
{
	return fresh("gra_id");
}

int CardDataOtherPC::getAttribute() const
{
	return fresh("attribute");
}

int CardDataOtherPC::fresh(const char* key) const
{
	// Card 1042 and "cost" give the path "st.card_data.1042.cost", read anew at each call.
	return dataPool().getInt(format("st.card_data.%d.%s", getCardID(), key));
}

Dictionary* CardDataOtherPC::getStCardData(int card)
{
	return findRecord("st.card_data", card);
}

Dictionary* CardDataOtherPC::getCardsData(int cardIndex)
{
	return findRecord("other.card", cardIndex);
}

Dictionary* CardDataOtherPC::getCardDataAllOther()
{
	return dataPool().getDictionary("other.card");
}
