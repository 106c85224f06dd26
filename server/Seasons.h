// What ends with a day, a week or a month (server/Calendar.h), seen from one player: his rank is settled, what was
// promised for it goes into his present box, and he begins anew from 0.
//
// The notes keep the number of the day, week and month in which he was here last. What a longer absence has passed over
// brings nothing: he gets what he had earned, once. A battle that has begun before a midnight counts as if it had ended
// before it.
#pragma once

#include "server/Visit.h"

namespace server::seasons {

/// Ends what is over. Comes before each request is answered; the end of such a battle is answered at its begin.
void turn(Visit& visit);

} // namespace server::seasons
