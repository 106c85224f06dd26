// A view of 640 × 640 onto a large map, which a finger drags and flicks and which zooms from one rectangle to another.
// The map stands in the view's middle and scrolls by its anchor: the anchor is the point of the map that shows there.
//
// Places on the map count from its lower left corner.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

#include <deque>

class MapLayer : public Widget {
public:
	/// Posted with the zoom's tag, an Integer, when it has ended.
	static constexpr char zoomNotice[] = "EVENT_MAP_LAYER";
	static constexpr float side = 640;

	static Ref<MapLayer> create(Size mapSize) { return make<MapLayer>(mapSize); }
	bool init(Size mapSize);
	using Widget::init;

	// --- what is on it -----------------------------------------------------------------------------------------------

	Widget* getMapLayer() const { return map_; }
	/// Above all else on the map.
	Widget* getObjectLayer() const { return objects_; }
	void addMapChild(Ref<Node> child) { map_->addChild(std::move(child)); }
	/// Two pictures of the same ground, of which the scale decides which one shows: fine lines flicker when they are
	/// made small, and cost time.
	void setGrounds(Widget* fromAfar, Widget* fromNear);

	// --- what shows --------------------------------------------------------------------------------------------------
	// The map's edges never come into view, but for a moment in a drag or a zoom.

	void setScale(float scale) override;
	float getScale() const override { return map_->getScale(); }
	void setMapAnchorPoint(Point anchor);
	void addMapAnchorPoint(Point by) { setMapAnchorPoint(map_->getAnchorPoint() + by); }
	void setMapAnchorPointWithPos(Point place) { setMapAnchorPoint(getPositionToAnchorPoint(place)); }
	/// At once.
	void showRect(const Rect& rect);
	/// The place in the view's middle, and all that shows.
	Point getMapKamorPoint() const;
	Rect getMapKamorRect() const;

	void setActionZoom(const Rect& from, const Rect& to, float seconds, int tag);
	bool isActionZoom() const { return zoom_.has_value(); }
	/// Ends the zoom at the place that it has reached; its notice comes all the same.
	void endActionZoom();
	void stopVelocity() { velocity_ = {}; }

	// --- places ------------------------------------------------------------------------------------------------------

	Rect getWholeMap() const { return {0, 0, map_->getSize().width, map_->getSize().height}; }
	static Rect makeRectCenter(Point centre, Size size);
	Point getPositionToAnchorPoint(Point place) const;
	Point getCoordinateFromTouchPoint(const Touch& touch) const { return touch.getLocationIn(map_); }
	Point getCoordinate(const Node* node) const { return map_->toNode(node->toWorld({})); }

	// Whoever takes a touch away from the view may hand it on.
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch&) override {}

	void onEnter() override;
	void update(float seconds) override;

private:
	struct Zoom {
		Rect from, to;
		float seconds, elapsed;
		int tag;
	};

	/// A finger's way as a change of the anchor.
	Point toAnchorWay(Point way) const { return getPositionToAnchorPoint(way * (-1 / getScale())); }
	void adjustMapAnchorPoint() { addMapAnchorPoint({}); }
	void updateZoom(float seconds);

	Ref<Widget> map_, objects_;
	Weak<Widget> farGround_, nearGround_;
	std::optional<Zoom> zoom_;
	Point anchorAtPress_;
	std::deque<Point> recentTouches_; // the newest first
	Point velocity_;                  // of the anchor, a frame
};
