/*
 * Turns the row's last update time into words; 0 gives an empty text.
 */
#include "model/FriendData.h"

#include "model/ElapsedTime.h"

std::string FriendData::getlastPlayTime() const
{
	return getElapsedTimeText(last_update_time());
}
