/*
 * Turns the player list of a raid, sent as JSON inside a string, into a dictionary.
 */
#include "model/RaidInfoData.h"

#include "net/ZKNetConnection.h"

Ref<Dictionary> RaidInfoData::pc_list() const
{
	// The text is URL-decoded first, since its escapes are not JSON.
	return ZKNetConnection::parseJson(ZKNetConnection::urlDecode(getString("pc_list_json")));
}
