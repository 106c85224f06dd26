// Cards are printed from 256 blocks: each point takes the nearest of their colours, with nothing mixed in between.
#pragma once

#include "content/maker/Picture.h"

namespace content {

/// The picture has no transparent part. Its PNG with few colours becomes half as large.
void printFlat(Picture& picture);

} // namespace content
