// What the three talks around a battle share: each holds a talk player, and turns its end into a notice of the battle's
// own, with itself as the object. A talk stays where it was put until its owner removes it.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class AdventureController;

class BattleTalk : public Node {
public:
	void setAdventureId(int talk) { talk_ = talk; }
	/// 0 for no background.
	void setAdventureBGId(int background) { backgroundId_ = background; }
	int getAdventureBGID() const { return backgroundId_; }

	/// Once it has started: its last step stays in sight when it has ended, for a question about it.
	void keepLastStep();

	/// The picture that a talk plays before, in the middle of the screen; null for none.
	static Ref<Node> createBackground(int id);

	void onExit() override;

protected:
	/// Builds background and player; `playerEvent` tells the player's end, and `endEvent` is posted for it.
	void setUp(Ref<AdventureController> player, const char* playerEvent, const char* endEvent);
	AdventureController* getPlayer() const;
	/// A talk may be skipped once this count of the battle's quest, "play_cnt" or "win_cnt", is above 0.
	void skipButtonSet(const char* count);

private:
	void adventureEnd();
	void bgon() { setVisibleBG(true); }
	void bgoff() { setVisibleBG(false); }
	void setVisibleBG(bool visible);

	int talk_ = 0, backgroundId_ = 0;
	const char* endEvent_ = "";
};
