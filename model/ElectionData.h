// The current popularity vote.
#pragma once

#include <cstdint>
#include <string>

class ElectionData {
public:
	/// −1 when there is none.
	static int getCurrentElectionID();
	static int getCurrentTicketCount();
	static int getExchangeTicketCount();
	/// The interim results are out; the final ones are.
	static bool isMiddlePeriod();
	static bool isLastPeriod();
	/// A value of the election's record.
	static std::int64_t getElectionValue(const std::string& key);
};
