// A skill orb or a chest on its way: it falls to the edge of the screen, waits there for a touch or for two seconds,
// and flies to the HUD, where it gives its reward. The HUD keeps a pool of them.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class BattleShow;

class battleUI_DropSPHealItemMotion final : public Node {
public:
	battleUI_DropSPHealItemMotion();
	~battleUI_DropSPHealItemMotion() override;

	/// What is still under way gives its reward first. Kind 0 starts nothing. The delay is in logic frames.
	void start(int kind, int value, Point from, Point landing, Point target, int delay);
	/// One logic frame.
	void update(float seconds) override;

	bool isActive() const { return isActive_; }
	Rect getTouchRect() const;
	/// A touch sends it on its flight at once.
	void setTouchFlag(bool isTouched) { isCollected_ = isTouched; }

private:
	bool isOrb() const;
	void placeOnArc(Point from, Point to, int step);
	void fly();
	void finish();

	Ref<BattleShow> look_;
	int kind_ = 0, value_ = 0;
	Point start_, landing_, target_;
	int delay_ = 0, dropStep_ = 0, flightStep_ = 0;
	float waitSeconds_ = 0;
	bool isActive_ = false, isCollected_ = false;
};
