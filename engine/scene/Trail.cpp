/*
 * Keeps the recent positions of a node in a queue, oldest at the front, and draws a fading band
 * through them. Moves append to the queue, update() ages the places and drops the faded ones, and
 * draw() turns the rest into triangles. All of them rely on places_ staying in order of age.
 */
#include "engine/scene/Trail.h"

#include "engine/graphics/Canvas.h"

namespace engine {

Ref<Trail> Trail::create(float fadeSeconds, float leastStep, float width, Color color, Ref<Texture> texture)
{
	return make<Trail>(fadeSeconds, leastStep, width, color, std::move(texture));
}

bool Trail::init(float fadeSeconds, float leastStep, float width, Color color, Ref<Texture> texture)
{
	fadeSeconds_ = std::max(fadeSeconds, 0.f);
	leastStep_ = std::max(leastStep, 0.f);
	width_ = width;
	texture_ = std::move(texture);
	setColor(color);
	scheduleUpdate();
	return true;
}

void Trail::setPosition(Point position)
{
	Node::setPosition(position);
	// Squares are compared: with a least step of 5, a move by (3, 4) gives 25 and counts. The
	// floor keeps a node that stands still from adding places when the step is 0.
	if (places_.empty() || position.getDistanceSquared(places_.back().at) >= std::max(leastStep_ * leastStep_, 1e-6f))
		places_.push_back({position, 0});
}

void Trail::reset()
{
	places_.clear();
}

void Trail::update(float seconds)
{
	for (Place& place : places_)
		place.age += seconds;
	// Places start at age 0 and age alike, so the first one young enough ends the search.
	while (!places_.empty() && places_.front().age >= fadeSeconds_)
		places_.pop_front();
}

void Trail::draw(Canvas& canvas)
{
	if (places_.size() < 2)
		return;

	// The places are the parent's; the band stays where it was drawn while the node moves on.
	const Point here = getPosition();
	const Color color = getShownColor();
	const float opacity = float(getShownOpacity()) / 255;
	const std::size_t last = places_.size() - 1;

	const auto getEdges = [&](std::size_t i, Canvas::Corner& left, Canvas::Corner& right) {
		// The direction runs from the place before to the one after; an end uses itself for the
		// missing one. For way (10, 0) and width 4, side is (0, 2).
		const Point way = places_[std::min(i + 1, last)].at - places_[i > 0 ? i - 1 : 0].at;
		const float length = std::max(way.getDistance({}), 1e-3f);
		const Point side = Point{-way.y, way.x} * (width_ / 2 / length);
		const float left01 = 1 - places_[i].age / fadeSeconds_;
		const ColorF shown{float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, opacity * left01};
		left = {places_[i].at - here + side, left01, 0, shown};
		right = {places_[i].at - here - side, left01, 1, shown};
	};

	Canvas::Corner left, right, nextLeft, nextRight;
	getEdges(0, left, right);
	for (std::size_t i = 1; i <= last; ++i) {
		getEdges(i, nextLeft, nextRight);
		const Canvas::Corner piece[] = {left, right, nextLeft, right, nextRight, nextLeft};
		canvas.drawTriangles(texture_, piece);
		left = nextLeft;
		right = nextRight;
	}
}

} // namespace engine
