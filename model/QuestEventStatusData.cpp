/*
 * Reads two event statuses from the data pool and picks one balloon text from them.
 */
#include "model/QuestEventStatusData.h"

#include "net/QVDataPool.h"

int QuestEventStatusData::getCollaboStatus()
{
	return dataPool().getInt("quest_event_status.collabo_status");
}

int QuestEventStatusData::getEndlessStatus()
{
	return dataPool().getInt("quest_event_status.endless_status");
}

std::optional<std::string> QuestEventStatusData::getBalloonText()
{
	// The collaboration is asked first, so its text wins when both statuses are nonzero.
	if (getCollaboStatus() != 0)
		return "コラボ中！";
	if (getEndlessStatus() != 0)
		return "ほろ記中！";
	return std::nullopt;
}
