// An animal on the shoulder.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

void drawFriend(Brush& brush, const Person& person);

} // namespace content
