// What lies over the road: wheel, pedal, speed, score, time and the way back. The space key is a finger on the pedal.
#pragma once

#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class SpeedRace_UI : public Sprite {
public:
	/// Posted by the return buttons.
	static constexpr char returnNotice[] = "EVENTGAME_RETURN_TOP";

	bool init() override;
	void onEnter() override;
	void setInitialize();
	/// Lets go of pedal and wheel, after a crash.
	void setGameOver();

	void setAcceleStatus(bool isDown) { isPedalDown_ = isDown; }
	bool getAcceleStatus() const { return isPedalDown_; }
	/// Where the steering finger is, in the world; none when it is lifted.
	void setLastTouchPoint(std::optional<Point> place) { steeringFinger_ = place; }
	/// For a finger's way sideways: the wheel's turn, and the car's way.
	void addHandleAngle(float dx) { setHandleAngle(wheelWay_ + dx); }
	static float calcHandleAngle(float dx) { return dx * 1.5f; }

	void setScore(int score);
	void setSpeed(int speed);
	void setRemain(float seconds);

	/// The return button, usable or greyed.
	void setReturnBtn(bool show);
	void setReturnBtnView(bool show);
	/// No way back any more: it would throw the result away.
	void setTimeUp();

private:
	void setHandleAngle(float way);
	void onPedal(Widget* pedal, TouchPhase phase);
	void skip_button_pushdown() { setAcceleStatus(true); }
	void skip_button_pushup() { setAcceleStatus(false); }
	/// The finger has slid off; the pedal stays down while the other one rests on it.
	void skip_button_pushmove(const Widget& pedal);
	void onExitMinigame();

	Ref<LayoutGroup> controls_, score_, return_;
	bool isPedalDown_ = false;
	float wheelWay_ = 0;
	std::optional<Point> steeringFinger_;
};
