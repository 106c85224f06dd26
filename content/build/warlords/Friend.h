// An animal on the shoulder.
#pragma once

#include "content/build/drawing/Brush.h"
#include "content/build/warlords/Person.h"

namespace content {

void drawFriend(Brush& brush, const Person& person);

} // namespace content
