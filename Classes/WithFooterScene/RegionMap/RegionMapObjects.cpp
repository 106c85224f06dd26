/*
 * Implements the objects of the conquest map: the colours of an area, and the armatures that
 * replace placeholders in the near view. Each object keeps its own status and redraws from it in
 * onEnterMap, which setAreaStatus calls after a change. Entering and leaving an area toggles what
 * belongs to the area in view. Castles also take their points from the page and ask it for the map
 * number and whether an event is playing.
 */
#include "Classes/WithFooterScene/RegionMap/RegionMapObjects.h"

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/AnimeUtil.h"
#include "engine/scene/Action.h"

// --- areas -----------------------------------------------------------------------------------------------------------

RegionMapObjectArea::RegionMapObjectArea(const Widget* map, int area)
{
	// A part that the layout lacks is replaced by an empty widget, so the three members are never
	// null and need no checks later. For area 3 the first name is "img_area_3_1".
	const auto find = [&](const char* end) {
		Widget* const found = map->getByName(format("img_area_%d%s", area, end));
		return found ? Ref<Widget>(found) : Widget::create();
	};
	area_ = area;
	contested_ = find("_1");
	governed_ = find("_2");
	highlight_ = find("_1_anm");
}

void RegionMapObjectArea::onEnterMap()
{
	static constexpr float halfPulse = 0.75f, rate = 1.2f;
	// A governed area doesn't light up even in view. An untouched one shows its contested colour
	// only while entered.
	const bool isLit = isEntered_ && status_ != complete;
	contested_->setVisible(isLit || status_ == inProgress);
	governed_->setVisible(status_ == complete);
	highlight_->setVisible(isLit);
	// onEnterMap runs again on each change of status or area; without this the pulses would pile
	// up on the widget. One pulse takes 1.5 seconds, between opacity 0 and 128.
	highlight_->stopAllActions();
	if (isLit)
		highlight_->runAction(
		    repeatForever(sequence(easeIn(fadeTo(halfPulse, 0), rate), easeOut(fadeTo(halfPulse, 128), rate))));
}

void RegionMapObjectArea::enterArea(int area)
{
	isEntered_ = area == area_;
	onEnterMap();
}

void RegionMapObjectArea::setAreaStatus(AreaStatus status)
{
	status_ = status;
	onEnterMap();
}

// --- what is seen from near ------------------------------------------------------------------------------------------

RegionMapObjectLargeBase::RegionMapObjectLargeBase(const Widget& placeholder, const Setting& setting)
{
	const std::vector<std::string> words = split(placeholder.getName(), "_");
	// "castle_3_12" gives area 3 and the rest "12": 6 and 1 letters plus two underscores make 9 to
	// skip. A name with fewer than three words leaves area -1 and an empty rest.
	if (words.size() > 2) {
		area_ = parseInt(words[1]);
		restOfName_ = placeholder.getName().substr(words[0].size() + words[1].size() + 2);
	}
	armature_ = setting.loader->createArmatureWithDefaultFrameEvent();
	// Goes through world coordinates, because the placeholder needn't have the same parent as the
	// armature.
	armature_->setPosition(setting.layer->toNode(placeholder.toWorld({})));
	armature_->setVisible(false);
	setting.layer->addNode(armature_, placeholder.getZOrder());
}

void RegionMapObjectLargeBase::play(const std::string& movement)
{
	LOG_INFO("play animation:%s", movement.c_str());
	armature_->play(movement);
}

void RegionMapObjectLargeBase::setAreaStatus(AreaStatus status)
{
	// onEnterMap ends with everything of the area hidden, so the object then enters its own area
	// to bring back what the new status allows.
	status_ = status;
	onEnterMap();
	enterArea(area_);
}

RegionMapObjectScenery::RegionMapObjectScenery(const Widget& placeholder, const Setting& setting, AreaStatus shownWhile)
    : RegionMapObjectLargeBase(placeholder, setting), shownWhile_(shownWhile)
{
	// Cuts the number at the end, so "smoke12" plays "smoke". If nothing but digits is left, npos
	// + 1 wraps to 0 and the movement is empty.
	play(restOfName_.substr(0, restOfName_.find_last_not_of("0123456789") + 1));
}

// --- castles ---------------------------------------------------------------------------------------------------------

RegionMapObjectCastle::RegionMapObjectCastle(const Widget& placeholder, const Setting& setting,
                                             const RegionMapObjectBaseInterface& page)
    : RegionMapObjectLargeBase(placeholder, setting), page_(page), castle_(parseInt(restOfName_))
{
	setCastleName();
}

void RegionMapObjectCastle::setCastleName()
{
	// Odd map numbers use the "_r" picture: castle 12 of area 3 has "820_cname_3_12_r.png" on map
	// 5 and "820_cname_3_12.png" on map 4.
	AnimeUtil::replaceTexture(
	    armature_, "castle_name", 0,
	    format("820_cname_%d_%d%s.png", area_, castle_, page_.getCurrentMapNumber() & 1 ? "_r" : ""));
}

// Changes the bar alone. The movement that shows a full castle is chosen in onEnterMap.
void RegionMapObjectCastle::setPoint(CastleTable::Points points)
{
	points_ = points;
	updateBar();
}

void RegionMapObjectCastle::updateBar()
{
	// A maximum below 1 gives an empty bar instead of a division by zero, and points beyond the
	// maximum stop at a full one: 150 of 200 gives 0.75, 250 of 200 gives 1.
	const double part = points_.max < 1 ? 0 : std::clamp(double(points_.used) / double(points_.max), 0.0, 1.0);
	if (Bone* const bar = armature_->getBone("castle_bar"))
		bar->setDisplayScale(0, float(part), 1);
}

void RegionMapObjectCastle::onEnterMap()
{
	// A governed area takes precedence over the castle's own points.
	play(status_ == complete ? "castle_anim4" : points_.isFull() ? "castle_anim3" : "castle_anim1");
	leaveArea();
}

void RegionMapObjectCastle::endLarge(int area)
{
	enterArea(area);
	// The castle itself is seen only from the end of the zoom until the way back starts; the
	// constructor leaves it hidden.
	armature_->setVisible(true);
}

void RegionMapObjectCastle::startSmall()
{
	leaveArea();
	armature_->setVisible(false);
}

void RegionMapObjectCastle::enterArea(int area)
{
	// Other areas are ignored here: their plates go away through leaveArea. During an event the
	// name is shown without the bar.
	if (area == area_)
		showPlates(true, !page_.isPlayEvent());
}

void RegionMapObjectCastle::showPlates(bool name, bool bar)
{
	for (const char* bone : {"castle_name", "castle_base"})
		AnimeUtil::setVisibleTexture(armature_, bone, 0, name);
	for (const char* bone : {"castle_bar", "castle_bar_base"})
		AnimeUtil::setVisibleTexture(armature_, bone, 0, bar);
}
