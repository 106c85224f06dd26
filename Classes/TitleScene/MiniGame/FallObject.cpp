/*
 * Builds a flying target from four quarter sprites, starts its jump at once and leaves the rest to
 * its owner, who calls frameUpdate regularly, calls cut when a stroke hits, and drops the object
 * once it is invisible. Both ends, a fall past the bottom and a finished cut, are told by that
 * visibility alone. The damage number hangs in the parent beside the object, so it is not removed
 * together with it.
 */
#include "Classes/TitleScene/MiniGame/FallObject.h"

#include "Classes/TitleScene/MiniGame/GameFolder.h"
#include "Classes/org/GQPackingLabelAtlas.h"
#include "engine/scene/Action.h"
#include "sound/SoundManager.h"

using slicing::CutVec;

namespace {

constexpr int hitTag = 4826, numberTag = 5481;

/// How a cut looks. In the sheets of digits "/" is drawn as plus and "." as minus.
struct HitLook {
	const char *armature, *movement, *digits, *sign;
};

const HitLook& getLook(int points)
{
	static constexpr HitLook gain{"mini_game", "arm_103_1_2_1", "num_damage_blue.png", "/"};
	static constexpr HitLook loss{"mini_game_hazure", "arm_112_2_2_1", "num_damage_red.png", "."};
	return points < 0 ? loss : gain;
}

/// From the middle towards each quarter.
constexpr Point corners[] = {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}};

} // namespace

bool FallObject::initWithParam(std::string_view picture, int points, const slicing::Flight& flight)
{
	const GameFolder folder = GameFolder::slicing();
	const Ref<Texture> texture = picture.empty() ? nullptr : textures::load(folder.getPath(picture));
	// Nothing has been added yet at this point, so after a failure the caller only has to take the
	// object out of its parent.
	if (!texture)
		return false;
	points_ = points;
	size_ = texture->getSize();

	const auto [width, height] = size_ * 0.5f;
	// A picture of 100 by 80 gives quarters of 50 by 40, their middles 25 and 20 away from the
	// origin. The node's position is thus the middle of the picture, which getRect relies on.
	for (std::size_t i = 0; i < quarters_.size(); ++i) {
		quarters_[i] = Sprite::create(texture, {width * float(i % 2), height * float(i / 2), width, height});
		quarters_[i]->setPosition(corners[i].x * width / 2, corners[i].y * height / 2);
		addChild(quarters_[i]);
	}
	setCascadeColor(true);
	setCascadeOpacity(true);
	setAnchorPoint(0, 0);
	setPosition(flight.from);
	runAction(jumpBy(flight.seconds, flight.by, flight.height, 1));

	hit_ = folder.createArmature(getLook(points).armature, "hitanime/");
	hit_->setVisible(false);
	hit_->setMovementEvent({this, &FallObject::onHitEvent});
	addChild(hit_, 1, hitTag);
	addDamageNumber();
	return true;
}

void FallObject::addDamageNumber()
{
	// Without a parent no number is made, and setDamageViewStart then shows nothing.
	if (!getParent())
		return;
	const HitLook& look = getLook(points_);
	// -500 becomes ".500" and 300 becomes "/300". The sheet starts at ".", which ASCII places
	// right before "/" and the digits.
	const std::string text = look.sign + std::to_string(std::abs(points_));
	const Ref<Dictionary> widths = Dictionary::create();
	widths->set("default", "35");
	const Ref<GQPackingLabelAtlas> number = GQPackingLabelAtlas::create();
	number->setData(text,
	                GQPackingLabelAtlas::getSetPropertyDict(GameFolder::slicing().getPath(look.digits), 40, 54, "."),
	                widths, int(text.size()));
	number->setVisible(false);
	getParent()->addChild(number, getZOrder() + 1, numberTag);
	number_ = number.get();
}

Rect FallObject::getRect() const
{
	return {getPositionX() - size_.width / 2, getPositionY() - size_.height / 2, size_.width, size_.height};
}

void FallObject::cut(CutVec direction)
{
	static constexpr float seconds = 1, distance = 50;

	if (std::exchange(isCut_, true))
		return;
	// Ends the flight, so that the quarters part where the stroke met them. It has to come before
	// the sequence below, which it would stop as well.
	stopAllActions();
	for (std::size_t i = 0; i < quarters_.size(); ++i) {
		// For leftAndRight the top left quarter moves by (-50, 0); for apart it moves by (-50, 50)
		// and makes half a turn.
		const Point way{direction == CutVec::upAndDown ? 0 : corners[i].x,
		                direction == CutVec::leftAndRight ? 0 : corners[i].y};
		quarters_[i]->runAction(together(moveBy(seconds, way * distance), fadeOut(seconds),
		                                 rotateBy(seconds, direction == CutVec::apart ? 180 : 0)));
	}
	// Hiding lets the scene remove the object and its hit armature, so this waits three seconds
	// longer than the quarters take to fade.
	runAction(sequence(wait(seconds + 3), call({this, &FallObject::cutEnd})));

	setDamageViewStart();
	SoundManager::sharedInstance()->playJINGLEforSE(jingle::cleanCut);
	hit_->play(getLook(points_).movement); // its start hides it, like every event
	hit_->setVisible(true);
}

void FallObject::setDamageViewStart()
{
	if (!number_ || !number_->getParent())
		return;
	number_->setPosition(getPosition());
	number_->setVisible(true);
	number_->setScale(0.01f);
	number_->setCascadeOpacity(true);
	for (const Ref<Node>& part : number_->getChildren())
		part->setCascadeOpacity(true);
	number_->runAction(sequence(scaleTo(0.15f, 1.2f), scaleTo(0.03f, 0.8f), wait(0.66f),
	                            together(moveBy(0.33f, {0, 30}), fadeTo(0.33f, 128)), hide()));
}

void FallObject::frameUpdate()
{
	// A cut object is left to cutEnd, however low it hangs.
	if (!isCut_ && getPositionY() <= 0) {
		stopAllActions();
		setVisible(false);
	}
}
