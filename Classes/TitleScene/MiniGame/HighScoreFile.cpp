/*
 * Keeps the score as text under one key of a dictionary file.
 */
#include "Classes/TitleScene/MiniGame/HighScoreFile.h"

#include "util/comController.h"

static constexpr char key[] = "HI";

HighScoreFile::HighScoreFile(std::string_view name) : file_(name) {}

int HighScoreFile::getHighScore() const
{
	return std::max(0, comController::getDictParamInt(file_.read(), key));
}

void HighScoreFile::saveHighScore(int score) const
{
	if (score < 1)
		return;
	const Ref<Dictionary> values = file_.read();
	// With 700 stored, a score of 500 leaves the 700, which is then written again.
	if (comController::getDictParamInt(values, key) < score)
		values->set(key, std::to_string(score));
	file_.write(*values);
}
