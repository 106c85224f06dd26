// JSON's null in server data: a text that reads "null". In a reply it removes a key from the data pool.
#pragma once

#include "util/Game.h"

using GQNull = engine::Null;
