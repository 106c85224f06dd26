// The player's key-value settings. Each is read with the caller's own default. Main thread only.
#pragma once

#include <string>
#include <string_view>

namespace engine::settings {

bool has(std::string_view key);
int getInt(std::string_view key, int otherwise = 0);
bool getBool(std::string_view key, bool otherwise = false);
std::string getText(std::string_view key, std::string_view otherwise = {});

void setInt(std::string_view key, int value);
void setBool(std::string_view key, bool value);
void setText(std::string_view key, std::string_view value);
void remove(std::string_view key);

/// After it the settings are on the disk; false when that failed. The loop also flushes when the game goes to the
/// background or ends.
bool flush();

/// Forgets what is in memory and reads again from the writable folder; for a changed folder.
void reload();

} // namespace engine::settings
