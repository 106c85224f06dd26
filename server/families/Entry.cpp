#include "server/Families.h"

namespace server::families {

namespace {

/// Everything that the client should know after a start.
void sendAll(Visit& visit)
{
	for (const auto& [branch, value] : visit.pool.items())
		visit.send("#" + branch);
}

void logIn(Visit& visit)
{
	sendAll(visit);
}

} // namespace

const Handlers entry = {
    {"datapool/all", sendAll},
    {"top/login", logIn},
};

} // namespace server::families
