// Music and effects that were switched off are off at the next start too. The file "sound.conf" keeps 0 or 1 for each.
#pragma once

namespace volumes {

/// What the file doesn't have stays as it is.
void load();
void save();

} // namespace volumes
