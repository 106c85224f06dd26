// The introduction of a boss, which holds the battle: his picture, his name and a few words.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"

class BattleShow;

class BossIntro final : public BattlePart {
public:
	using BattlePart::BattlePart;

	/// Without a picture only the show itself comes.
	void start(int picture, int attribute, const std::string& name, const std::string& catchPhrase);
	/// The battle goes on, with the boss's music.
	void end();
	bool isPlaying() const { return static_cast<bool>(show_); }
	/// The first touch leads to the standing boss, the next one ends it.
	void touch();

	void step();
	void updateView();

private:
	Ref<BattleShow> show_, tapShow_;
};
