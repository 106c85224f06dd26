// The result of a race: heading, board, the two scores and the mark of a record come one after another, then the
// buttons.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class SpeedRaceResult : public LayoutGroup {
public:
	bool init() override;

	void reveal(int score, int highScore, bool isRecord);
	/// Takes back all that was revealed.
	void releaseResultScore();

private:
	void viewResultScore1();
	void viewResultScore2();
	void viewResultScore3();
	void viewResultScore4();
	void viewResultScore5();
	void viewResultScore6();
	void play(std::string_view holderName, std::string_view movement);
	void show(std::initializer_list<const char*> names, bool visible);

	bool isRecord_ = false;
};
