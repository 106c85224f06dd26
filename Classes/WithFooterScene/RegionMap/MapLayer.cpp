/*
 * Shows a part of a large map by moving the map's anchor and scale, driven by a finger, by the
 * rest of a flick or by a timed zoom. Touches set the anchor directly and leave a velocity behind;
 * `update` then applies that velocity each frame, slows it down and advances the zoom. Positions
 * pass through `setMapAnchorPoint`, which keeps the edges out of view, except that a drag goes
 * round it and a zoom switches its limits off.
 */
#include "Classes/WithFooterScene/RegionMap/MapLayer.h"

#include "engine/base/Notices.h"
#include "engine/graphics/Atlas.h"
#include "engine/ui/Widgets.h"

bool MapLayer::init(Size mapSize)
{
	static constexpr int objectsZ = 10;
	setSize(side, side);
	setAnchorPoint(0.5f, 0.5f);
	setTouchable(true);
	map_ = Panel::create();
	// At least 1 each way, since places are divided by this size to get an anchor.
	map_->setSize(std::max(mapSize.width, 1.f), std::max(mapSize.height, 1.f));
	map_->setAnchorPoint(0.5f, 0.5f);
	addChild(map_);
	objects_ = Widget::create();
	map_->addChild(objects_, objectsZ);
	return true;
}

void MapLayer::onEnter()
{
	Widget::onEnter();
	stopVelocity();
	scheduleUpdate();
}

// --- what shows ------------------------------------------------------------------------------------------------------

void MapLayer::setGrounds(Widget* fromAfar, Widget* fromNear)
{
	farGround_ = fromAfar;
	nearGround_ = fromNear;
	// The scale stays the same; the call only picks which of the new grounds shows.
	setScale(getScale());

	// Now, and not all at once in the frame of the first zoom in which they show.
	if (Atlas* const atlas = Atlas::get(); atlas && fromNear)
		for (const Ref<Widget>& child : fromNear->getWidgets())
			if (const auto* const tile = as<ImageView>(child); tile && tile->getFrame())
				tile->getFrame().texture->getPlace(*atlas);
}

void MapLayer::setScale(float scale)
{
	static constexpr float nearFrom = 0.4f;
	map_->setScale(scale);
	// A smaller scale shows more of the map, so an anchor that was allowed before may now lie too
	// near an edge.
	adjustMapAnchorPoint();
	if (farGround_ && nearGround_) {
		farGround_->setVisible(scale < nearFrom);
		nearGround_->setVisible(scale >= nearFrom);
	}
}

void MapLayer::setMapAnchorPoint(Point anchor)
{
	if (!zoom_) {
		// Half of what shows, as a share of the map. On a map 2000 wide at scale 0.8 the view
		// shows 800, so `half.x` is 0.2 and the anchor stays between 0.2 and 0.8.
		const Point half = getPositionToAnchorPoint(Point{side, side} * (0.5f / getScale()));
		anchor = {std::min(std::max(anchor.x, half.x), 1 - half.x), std::min(std::max(anchor.y, half.y), 1 - half.y)};
	}
	if (anchor != map_->getAnchorPoint())
		map_->setAnchorPoint(anchor);
}

void MapLayer::showRect(const Rect& rect)
{
	// The height alone decides the scale, as the view is square: a height of 1280 gives 0.5. It
	// comes before the anchor, whose limits depend on it.
	setScale(side / rect.height);
	setMapAnchorPointWithPos(rect.getCenter());
}

Point MapLayer::getMapKamorPoint() const
{
	return {map_->getAnchorPoint().x * map_->getSize().width, map_->getAnchorPoint().y * map_->getSize().height};
}

Rect MapLayer::getMapKamorRect() const
{
	return makeRectCenter(getMapKamorPoint(), getSize() * (1 / getScale()));
}

Rect MapLayer::makeRectCenter(Point centre, Size size)
{
	return {centre.x - size.width / 2, centre.y - size.height / 2, size.width, size.height};
}

Point MapLayer::getPositionToAnchorPoint(Point place) const
{
	return {place.x / map_->getSize().width, place.y / map_->getSize().height};
}

// --- dragging --------------------------------------------------------------------------------------------------------

bool MapLayer::touchBegan(Touch&)
{
	anchorAtPress_ = map_->getAnchorPoint();
	recentTouches_.clear();
	stopVelocity();
	return true;
}

void MapLayer::touchMoved(Touch& touch)
{
	static constexpr std::size_t remembered = 3;
	// Measured from the press and not from the last move, so that what the limits take back in
	// `update` doesn't shift the map under the finger.
	map_->setAnchorPoint(anchorAtPress_ + toAnchorWay(touch.getLocation() - touch.getStart()));
	recentTouches_.push_front(touch.getLocation());
	if (recentTouches_.size() > remembered)
		recentTouches_.pop_back();
}

void MapLayer::touchEnded(Touch&)
{
	// The mean way between the remembered touches: 100, 110 and 130 give 30 / 2 = 15. A single
	// move gives no direction, so the map stays where it is.
	if (recentTouches_.size() >= 2)
		velocity_ =
		    toAnchorWay(recentTouches_.front() - recentTouches_.back()) * (1 / float(recentTouches_.size() - 1));
}

// --- time ------------------------------------------------------------------------------------------------------------

void MapLayer::setActionZoom(const Rect& from, const Rect& to, float seconds, int tag)
{
	stopVelocity(); // or what is left of a flick would move the map off the zoom's goal
	// Replaces a zoom that is still running, whose notice is then never posted.
	zoom_ = {from, to, seconds, 0, tag};
}

void MapLayer::update(float seconds)
{
	static constexpr float friction = 0.9f;
	// One point of the view as a way of the anchor; a slower flick can't be seen and ends.
	const float onePoint = 1 / map_->getSize().height / getScale();
	if (velocity_.getDistance({}) < onePoint)
		stopVelocity();
	// Called even at rest, since this brings a map that was dragged past its edge back within the
	// limits.
	addMapAnchorPoint(velocity_);
	velocity_ = velocity_ * friction;
	if (zoom_)
		updateZoom(seconds);
}

void MapLayer::updateZoom(float seconds)
{
	const Zoom zoom = *zoom_;
	// A zoom of 0 seconds goes straight to its goal, without a division by 0.
	const float part = zoom.elapsed < zoom.seconds ? zoom.elapsed / zoom.seconds : 1;
	const auto between = [&](float Rect::*value) { return std::lerp(zoom.from.*value, zoom.to.*value, part); };
	showRect({between(&Rect::x), between(&Rect::y), between(&Rect::width), between(&Rect::height)});
	// Added after showing, so that the first frame shows `from` itself.
	zoom_->elapsed += seconds;
	if (part == 1)
		endActionZoom();
}

void MapLayer::endActionZoom()
{
	// Cleared before the notice goes out, so that a listener can start the next zoom from it.
	// Without a zoom nothing is posted.
	if (const std::optional<Zoom> zoom = std::exchange(zoom_, std::nullopt))
		notices::post(zoomNotice, Integer::create(zoom->tag));
}
