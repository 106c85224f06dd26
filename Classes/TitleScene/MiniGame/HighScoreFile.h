// A game's best score, kept in a file of the writable folder.
#pragma once

#include "util/SettingsFile.h"

#include <string>
#include <string_view>

class HighScoreFile {
public:
	explicit HighScoreFile(std::string_view name);

	/// 0 when the file is missing or broken.
	int getHighScore() const;
	/// Keeps the better of the two; a score below 1 writes nothing. A failure is only logged.
	void saveHighScore(int score) const;

private:
	SettingsFile file_;
};
