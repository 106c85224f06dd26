/*
 * Carries out the map's script steps: castle movements, announcements, moves, zooms and music. The
 * animation steps fill in what they look up at their start (armature, pictures, movement) and
 * leave playing and waiting to `ActionAnimeEnd`. A move ends through a callback at the end of its
 * engine action, a zoom by asking the map view in every frame.
 */
#include "Classes/WithFooterScene/RegionMap/Script/MapSteps.h"

#include "Classes/WithFooterScene/RegionMap/GQAnchorPointMove.h"
#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapObjects.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "sound/SoundManager.h"

void ActionAnimeEndWithCastle::start()
{
	// Without the castle `armature_` stays null, and the base's start ends the step at once.
	if (const RegionMapObjectCastle* const castle = page_->getCastle(area_, castle_))
		armature_ = castle->getArmature();
	ActionAnimeEnd::start();
}

void ActionAnimeEndWithInfoArea::start()
{
	const std::string bone = type_ == begun ? "start_area" : "complete_area",
	                  picture = format("820_%s_%d.png", bone.c_str(), area_);
	AnimeUtil::replaceTexture(armature_, bone, 0, picture);
	AnimeUtil::replaceTexture(armature_, bone + "_eff", 0, picture);
	ActionAnimeEnd::start();
}

void ActionAnimeEndWithMapComlete::start()
{
	const AreaPercent percent = page_->getTable().getAreaPercent(area_);
	const std::string digits = percent.getDigits();
	if (percent.hasDecimal())
		movement_ = withDecimal_;
	ActionAnimeEnd::start();

	// From the last digit that shows; display 0 is blank.
	std::size_t place = percent.hasDecimal() ? 3 : 2;
	// With a decimal and the digits " 456", the bones get 6, 5 and 4, and so displays 7, 6 and 5.
	// A whole number uses characters 2 down to 0 instead.
	for (const char* name : {"progress_dummy_1", "progress_dummy_2", "progress_dummy_3"}) {
		const char digit = digits[place--];
		if (Bone* const bone = armature_ ? armature_->getBone(name) : nullptr)
			bone->showDisplay(digit == ' ' ? 0 : digit - '0' + 1);
	}
}

void ActionMapMoveTo::start()
{
	static constexpr int moveTag = 15090301;
	const MapLayer* const view = page_->getMapView();
	Widget* const map = view->getMapLayer();
	// One move at a time: two would both pull at the map's anchor point.
	map->stopActionByTag(moveTag);
	map->runAction(sequence(GQAnchorPointMoveTo::create(seconds_, view->getPositionToAnchorPoint(goal_)),
	                        call({this, &ActionBase::done})))
	    ->setTag(moveTag);
}

void ActionMapMoveToUseCastleWatch::start()
{
	static constexpr float nearEnough = 160, longestWay = 160;
	const RegionMapObjectCastle* const castle = page_->getCastle(area_, castle_);
	const Point centre = page_->getMapView()->getMapKamorPoint(), place = castle ? castle->getMapPosition() : centre;
	const float distance = centre.getDistance(place);
	// Also catches a missing castle, whose distance is 0, before the division below.
	if (distance <= nearEnough)
		return done();
	// At a distance of 250 the map moves 90 and leaves 160; at 500 it moves the full 160 and
	// leaves 340.
	goal_ = centre + (place - centre) * (std::min(distance - nearEnough, longestWay) / distance);
	ActionMapMoveTo::start();
}

void ActionScaleMap::start()
{
	// Tests whether there is a value, not what it is: area 0 still takes the zoom.
	if (area_)
		page_->runActionZoomMap(*area_);
	else
		page_->showWorldAtOnce();
}

void ActionScaleMap::update(float seconds)
{
	ActionBase::update(seconds);
	if (!page_->getMapView()->isActionZoom())
		done();
}

void ActionSetBGM::start()
{
	SoundManager::sharedInstance()->playBGM(music_);
	done();
}
