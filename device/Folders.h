// Where the player's files lie.
//
// A desktop keeps everything in one data folder: $VELMORA_DATA, else velmora/ in the user's XDG data folder. Each kind
// has a folder of its own there, so that wiping the downloads touches nothing else:
//
//     download/   what came from the server      settings/   the engine's writable folder
//     external/   the second data folder         private/    keys that only the user can read
//     temporary/  files in passing
//
// All functions are safe from any thread.
#pragma once

#include <string>

namespace device::folders {

/// The download folder without a final "/", as the phone's side says. The first answer is kept until `forgetDownload`,
/// so asking costs nothing.
std::string getDownload();
void forgetDownload();

/// Makes the desktop's folders and tells the engine where it may write and delete. To be called once at the start. ""
/// when all of them can be written, else why not, as `files::prepareFolder` says it.
std::string open();

/// The desktop's data folder. Setting it (tests do) moves all of the above and forgets the download folder; "" goes
/// back to the user's own.
std::string getData();
void setData(std::string folder);

std::string getSettings();
std::string getExternal();
std::string getPrivate();
std::string getTemporary();

} // namespace device::folders
