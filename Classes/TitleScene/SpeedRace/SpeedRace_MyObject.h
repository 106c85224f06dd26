// The player's car. A crash stops it for two seconds; the next press of the pedal starts it again, blinking and safe.
#pragma once

#include "Classes/TitleScene/SpeedRace/SpeedRaceCar.h"

class SpeedRace_MyObject : public SpeedRaceCar {
public:
	enum class State { notStarted = 0, driving = 1, crashed = 2, waiting = 3 };

	static Ref<SpeedRace_MyObject> createMyObject() { return make<SpeedRace_MyObject>(); }
	bool init() override;
	/// On the starting line; nothing of the last race goes on.
	void setInitialize();

	// --- each step: one of the first two, then the third
	void accele(int amount);
	void brake(int amount);
	void frameUpdate();

	void handle(int dx);
	void changeMapMode(int mode);
	State getState() const { return state_; }
	int getScrollSpeed() const { return speed_; }

	/// Rivals hit it at its very middle only.
	Rect getHitRect() const { return getRectAround({2, 2}); }
	void checkHitEnemy(const Rect& rival);
	/// A crash. Nothing happens while it stands still, or blinks after the last one.
	void setClash();

	/// After a crash it asks for pedal and wheel to be let go, and doesn't start before `setGameOver` has answered.
	bool isGameOver() const { return asksForReset_; }
	void setGameOver() { asksForReset_ = false; }

private:
	void startAppear();
	void restart();
	void clashend();
	void mutekiend() { isInvincible_ = false; }

	State state_ = State::notStarted;
	int speed_ = 0, acceleration_ = 0;
	bool isInvincible_ = false, asksForReset_ = false, isDrivingSoundOn_ = false;
	Ref<Armature> effect_;
};
