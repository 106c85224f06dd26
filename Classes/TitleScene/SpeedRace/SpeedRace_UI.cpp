/*
 * Shows the race's numbers and turns touches into a pedal state and a wheel angle that the race
 * can read. The pedal reports through its own touch callback, while the steering finger's place is
 * handed in from outside; the two meet when a touch on the pedal is cancelled. Both return buttons
 * post the same notice, so leaving is up to its listener.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRace_UI.h"

#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "engine/scene/Stage.h"

bool SpeedRace_UI::init()
{
	const GameFolder folder = GameFolder::racing();
	controls_ = addLayoutGroup(*this, 0);
	score_ = addLayoutGroup(*this, 1);
	return_ = addLayoutGroup(*this, 2);
	folder.addPanel(*controls_, "SpeedRaceParts/SpeedRaceUI", "Panel_3");
	folder.addPanel(*score_, "SpeedRaceParts/SpeedRacescore", "Panel_2");
	folder.addPanel(*return_, "SpeedRaceParts/back", "Panel_8");

	if (Widget* const pedal = controls_->getByName("img_accelater")) {
		pedal->setTouchable(true);
		pedal->setTouchCallback({this, &SpeedRace_UI::onPedal});
	}
	UIWidgetUtil::setButtonSelector(controls_, "btn_back", {this, &SpeedRace_UI::onExitMinigame});
	UIWidgetUtil::setButtonSelector(return_, "Button_1", {this, &SpeedRace_UI::onExitMinigame});
	// The button starts out visible but disabled; setReturnBtnView does both.
	setReturnBtnView(true);
	setInitialize();
	return true;
}

void SpeedRace_UI::onEnter()
{
	Sprite::onEnter();
	Stage::get().setSecondFinger(controls_->getByName("img_accelater"));
}

void SpeedRace_UI::setInitialize()
{
	setGameOver();
	setScore(0);
	setRemain(0);
	setSpeed(0);
	// setTimeUp disables this button, so a new race has to enable it again.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(controls_, "btn_back"));
	steeringFinger_.reset();
}

void SpeedRace_UI::setGameOver()
{
	isPedalDown_ = false;
	setHandleAngle(0);
}

void SpeedRace_UI::setHandleAngle(float way)
{
	wheelWay_ = way;
	// The wheel turns half a degree for each unit of way: a way of 60 shows as 30 degrees. The
	// full way is kept in wheelWay_, so further moves add up without loss.
	if (Widget* const wheel = controls_->getByName("img_handle"))
		wheel->setRotation(way * 0.5f);
}

void SpeedRace_UI::onPedal(Widget* pedal, TouchPhase phase)
{
	if (phase == TouchPhase::began)
		skip_button_pushdown();
	else if (phase == TouchPhase::ended)
		skip_button_pushup();
	else if (phase == TouchPhase::cancelled)
		skip_button_pushmove(*pedal);
}

void SpeedRace_UI::skip_button_pushmove(const Widget& pedal)
{
	// With no steering finger on the screen, or with one elsewhere, nothing holds the pedal and it
	// comes up.
	if (!steeringFinger_ || !pedal.isHit(*steeringFinger_))
		setAcceleStatus(false);
}

void SpeedRace_UI::setScore(int score)
{
	UIWidgetUtil::setAtlasLabel(score_, "txt_score", std::to_string(score));
}

void SpeedRace_UI::setSpeed(int speed)
{
	UIWidgetUtil::setAtlasLabel(controls_, "dgtxt_speed", std::to_string(speed));
}

void SpeedRace_UI::setRemain(float seconds)
{
	// Fractions are cut off, so 9.8 shows as 9, and a time below zero shows as 0.
	UIWidgetUtil::setAtlasLabel(score_, "txt_time", std::to_string(int(std::max(seconds, 0.f))));
}

void SpeedRace_UI::setReturnBtn(bool show)
{
	UIWidgetUtil::setVisible(return_, "Button_1", show);
}

void SpeedRace_UI::setReturnBtnView(bool show)
{
	// Despite the argument, the button is disabled either way; show only decides whether it is
	// seen.
	setReturnBtn(show);
	UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(return_, "Button_1"));
}

void SpeedRace_UI::setTimeUp()
{
	setReturnBtnView(true);
	UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(controls_, "btn_back"));
}

void SpeedRace_UI::onExitMinigame()
{
	notices::post(returnNotice);
}
