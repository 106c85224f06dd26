/*
 * Moves one dropped orb or chest frame by frame and pays out its value when the movement ends.
 * start() fills the counters, update() reads from them which phase is due, and fall and flight
 * share placeOnArc(). finish() is the one place that ends a drop and rewards it, reached from the
 * end of the flight or from a restart.
 */
#include "Classes/battle/Hud/battleUI_DropSPHealItemMotion.h"

#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/screenBattle.h"

#include <numbers>

/// Of the fall, and of the flight.
static constexpr int steps = 20;
static constexpr float degreesAStep = 20;

battleUI_DropSPHealItemMotion::battleUI_DropSPHealItemMotion()
{
	Node::setVisible(false);
}

battleUI_DropSPHealItemMotion::~battleUI_DropSPHealItemMotion() = default;

bool battleUI_DropSPHealItemMotion::isOrb() const
{
	return kind_ == battleUI_Image::skillOrb;
}

Rect battleUI_DropSPHealItemMotion::getTouchRect() const
{
	constexpr float side = 176;
	return {getPositionX() - side / 2, getPositionY() - side / 2, side, side};
}

void battleUI_DropSPHealItemMotion::start(int kind, int value, Point from, Point landing, Point target, int delay)
{
	// Settles the earlier drop while kind_ and value_ are still its own; the assignments below
	// would lose its reward. As this comes before the kind check, kind 0 pays it out as well.
	if (isActive_)
		finish();
	if (kind == 0)
		return;

	kind_ = kind;
	value_ = value;
	start_ = from;
	landing_ = landing;
	target_ = target;
	delay_ = delay;
	dropStep_ = flightStep_ = 0;
	waitSeconds_ = 2;
	isActive_ = true;
	isCollected_ = false;
	setPosition(from);
	setVisible(delay < 1);

	removeShow(look_);
	look_ = isOrb() ? BattleShow::create("ougidama", "ougidama", BattleShow::wholeMovement)
	                : BattleShow::create("takarabako_anim", "Animation1", BattleShow::wholeMovement);
	look_->setPosition({});
	look_->setLoopFlag(true);
	look_->play();
	addChild(look_);
}

void battleUI_DropSPHealItemMotion::update(float seconds)
{
	if (!isActive_)
		return;
	// With a delay of 3, two updates return here, and the third shows the drop and goes on.
	if (delay_ > 0) {
		if (--delay_ > 0)
			return;
		setVisible(true);
	}
	if (isCollected_)
		fly();
	if (dropStep_ >= steps) {
		waitSeconds_ -= seconds;
		isCollected_ |= waitSeconds_ < 0;
		return;
	}
	placeOnArc(start_, landing_, dropStep_);
	setScale(1);
	setRotation(degreesAStep * float(dropStep_++ - 1));
}

// Bows the straight line to the left by a half sine: nothing at step 0, the full 80 at step 10 of
// 20.
void battleUI_DropSPHealItemMotion::placeOnArc(Point from, Point to, int step)
{
	constexpr float bow = 80;
	const float share = float(step) / steps;
	setPosition(from + (to - from) * share - Point{bow * std::sin(std::numbers::pi_v<float> * share), 0});
}

void battleUI_DropSPHealItemMotion::fly()
{
	if (flightStep_ >= steps)
		return finish();
	placeOnArc(landing_, target_, flightStep_);
	// Each call takes 3 % off a chest's present scale (0.6 / 20), so twenty in a row bring it from
	// 1 to about 0.54.
	if (!isOrb())
		setScale(getScale() - getScale() * 0.6f / steps);
	setRotation(degreesAStep * float(flightStep_++));
}

void battleUI_DropSPHealItemMotion::finish()
{
	isActive_ = false;
	setVisible(false);
	removeShow(look_);

	screenBattle* const battle = screenBattle::sharedInstance();
	const Ref<Dictionary> drop = Dictionary::create();
	drop->set("get_item_vol", std::to_string(value_));
	if (isOrb()) {
		battle->SPItemFinish(drop);
		battle->getUIImage()->startSkillResorb();
	} else {
		drop->set("dropID", std::to_string(kind_));
		battle->dropItemFinish(drop);
		battle->getUIImage()->startChestResorb();
	}
}
