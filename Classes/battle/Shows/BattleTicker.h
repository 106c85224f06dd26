// The belt above the unit panels, on which the battle's news pass one after the other, for ever.
#pragma once

#include "Classes/battle/BattleType.h"
#include "engine/scene/Node.h"
#include "util/Game.h"

#include <vector>

class clippingLabel;

class BattleTicker final : public Node {
public:
	/// What the client can tell by itself when the server sends no news.
	struct Situation {
		BattleType type{};
		const Dictionary* battle = nullptr;
		int winStreak = 0, guildCombo = 0;
		std::int64_t secondsLeft = 0;
	};
	static std::vector<std::string> composeTexts(const Situation& situation);

	/// For the running battle.
	static Ref<BattleTicker> createKassenTelop();

private:
	void changeKassenTelop(std::size_t index);
	void showNext() { changeKassenTelop((index_ + 1) % texts_.size()); }

	Weak<clippingLabel> label_;
	std::vector<std::string> texts_; // at least one
	std::size_t index_ = 0;
};
