/*
 * Lets a figure rest and stroll in one of five areas, and moves its name plate and balloon along
 * with it. playStopAction() and playMoveAction() each end by calling the other, so the round goes
 * on until the actions are stopped. Apart from that, update() sorts the figure by depth and counts
 * the balloon's frames. setPosType() picks the area from which targets are drawn, so it belongs
 * before playAction().
 */
#include "Classes/WithFooterScene/Busyou/Castle/CastleUnitSprite.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"

namespace {

constexpr float framesASecond = 30;

struct Area {
	float left, right, y;
};
// Each area has a single height, so within it a man walks only to the left and right.
constexpr Area areas[] = {{185, 450, 560}, {220, 470, 610}, {240, 530, 670}, {250, 400, 710}, {80, 115, 690}};

// Gives 150 to 449 frames, which is 5 to just under 15 seconds at 30 frames a second.
int drawSilentFrames()
{
	static constexpr int fewest = 150, spread = 300;
	return fewest + Random::get().nextBelow(spread);
}

} // namespace

CastleUnitSprite::CastleUnitSprite() : balloonFrames_(drawSilentFrames()) {}

CastleUnitSprite::~CastleUnitSprite()
{
	LOG_INFO("CastleUnitSprite::~CastleUnitSprite()");
}

// --- his place -------------------------------------------------------------------------------------------------------

float CastleUnitSprite::getRandom(float from, float to)
{
	static constexpr int steps = 18;
	// From 185 to 450, step 0 gives 185 and the last step, 17, gives about 435.
	return from + (to - from) * float(Random::get().nextBelow(steps)) / steps;
}

Point CastleUnitSprite::getNextTarget() const
{
	const Area& area = areas[area_];
	return {getRandom(area.left, area.right), area.y};
}

void CastleUnitSprite::setPosType(int area)
{
	// Keeps the index inside the table: 7 becomes 4, and -1 becomes 0.
	area_ = std::clamp(area, 0, int(std::size(areas)) - 1);
	setPosition(getNextTarget());
	replacePart(namePlate_, "name");
	replacePart(balloon_, "fukidashi_parts");
	if (balloon_)
		balloon_->setVisible(false);
	// The parts are new, so the offset kept in nameOffset_ has to be applied to them again.
	setNameOffset(nameOffset_);
}

void CastleUnitSprite::replacePart(Ref<Widget>& part, const char* layout)
{
	if (part)
		part->removeFromParent();
	// The layouts count from 1, so area 2 loads name_3. The part stays null if there is no such
	// layout, which is why its users check it.
	part = ui::tryLoad(format("10_1_1_castle_siege/%s_%d", layout, area_ + 1));
	if (part)
		addChild(part, 1);
}

void CastleUnitSprite::setNameOffset(float y)
{
	static constexpr float balloonAbove = 10;
	nameOffset_ = y;
	if (namePlate_)
		namePlate_->setPosition(0, y);
	if (balloon_)
		balloon_->setPosition(0, y + balloonAbove);
}

// --- resting and walking ---------------------------------------------------------------------------------------------

void CastleUnitSprite::play(BattleUnitImage::Action action)
{
	static constexpr int right = 1, left = 5;
	// Ends a pending rest or walk, so that a new start doesn't leave two rounds running side by
	// side.
	stopAllActions();
	if (BattleUnitImage* const image = getImage()) {
		image->setVector(facesRight_ ? right : left);
		image->setAction(action);
	}
}

void CastleUnitSprite::playAction()
{
	facesRight_ = Random::get().nextBelow(2) != 0;
	playStopAction();
}

void CastleUnitSprite::playStopAction()
{
	static constexpr int fewestFrames = 90, spread = 180;
	play(BattleUnitImage::wait);
	// A rest takes 90 to 269 frames, 3 to just under 9 seconds.
	const float seconds = float(fewestFrames + Random::get().nextBelow(spread)) / framesASecond;
	runAction(sequence(engine::wait(seconds), call({this, &CastleUnitSprite::playMoveAction})));
}

void CastleUnitSprite::playMoveAction()
{
	const Point target = getNextTarget();
	// Set before play(), which turns the figure by it.
	facesRight_ = target.x >= getPosition().x;
	play(BattleUnitImage::walk);
	// The speed is in points a frame: at speed 2, a way of 120 points takes 60 frames, or 2
	// seconds.
	const float seconds = target.getDistance(getPosition()) / float(speed_) / framesASecond;
	runAction(sequence(engine::moveTo(seconds, target), call({this, &CastleUnitSprite::playStopAction})));
}

void CastleUnitSprite::update(float seconds)
{
	static constexpr int nearestZ = 2000;
	CastleUnitSpriteBase::update(seconds);
	// A smaller y brings him further to the front: y 560 gives 1440, y 710 gives 1290.
	setZOrder(nearestZ - int(getPosition().y));
	updateBalloon();
}

void CastleUnitSprite::updateBalloon()
{
	static constexpr int spokenFrames = 150;
	balloonFrames_ = std::max(0, balloonFrames_ - 1);
	if (balloonFrames_ > 0 || !balloon_)
		return;
	// Each time the count reaches 0 the balloon changes over: it shows for 150 frames, then hides
	// for a newly drawn time.
	balloon_->setVisible(!balloon_->isVisible());
	balloonFrames_ = balloon_->isVisible() ? spokenFrames : drawSilentFrames();
}
