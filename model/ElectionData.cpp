/*
 * Reads the current vote from the data pool and counts tickets by asking ItemData for the item
 * whose ID the election's record names.
 */
#include "model/ElectionData.h"

#include "model/ItemData.h"
#include "net/QVDataPool.h"

std::int64_t ElectionData::getElectionValue(const std::string& key)
{
	return dataPool().getLongLong("st.event_election_data." + key);
}

int ElectionData::getCurrentElectionID()
{
	const int id = int(getElectionValue("ID"));
	// An ID of 0 or less becomes −1, so callers have one value to test for.
	return id > 0 ? id : -1;
}

int ElectionData::getCurrentTicketCount()
{
	return ItemData::getHaveItemCount(int(getElectionValue("vote_ticket_id")));
}

int ElectionData::getExchangeTicketCount()
{
	return ItemData::getHaveItemCount(int(getElectionValue("exchange_ticket_id")));
}

bool ElectionData::isMiddlePeriod()
{
	return dataPool().getInt("event_period.is_middle_period") == 1;
}

bool ElectionData::isLastPeriod()
{
	return dataPool().getInt("event_period.is_last_period") == 1;
}
