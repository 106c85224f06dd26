/*
 * Shows a picture through two nested widgets: the container sits at the focus and carries the
 * scale, and the map is shifted inside it so that the chosen point lies at the container's origin.
 * Changes of scale therefore leave that point under the focus.
 */
#include "Classes/Tutorial/Steps/AreaMap.h"

#include "engine/scene/Action.h"

static constexpr int moveTag = 100, scaleTag = 101;
static constexpr float moveSeconds = 0.3f;

// Stops the earlier movement of the same kind first, so two don't pull at one node. Separate tags
// let slide and zoom run together.
static void restart(Node& node, const Ref<Action>& action, int tag)
{
	node.stopActionByTag(tag);
	action->setTag(tag);
	node.runAction(action);
}

bool AreaMap::init()
{
	addChild(container_ = Widget::create());
	container_->addChild(map_ = ImageView::create());
	map_->setAnchorPoint(0, 0);
	return true;
}

void AreaMap::setContainsPos(float x, float y, float width, float height)
{
	setAnchorPoint(0, 0);
	setPosition(x, y);
	setSize(width, height);
}

void AreaMap::loadTextureMap(const std::string& file)
{
	LOG_INFO("AreaMap::loadTextureMap() filename:%s", file.c_str());
	map_->setPicture(file);
	// Places the map again, as its offset depends on the new picture's size.
	setScaleMap(scale_);
}

void AreaMap::setScaleMap(float scale)
{
	scale_ = scale;
	setMapPos(0.5f, 0.5f);
}

void AreaMap::setMapPos(float x, float y)
{
	shown_ = {x, y};
	setInnerPos(scale_, x, 1 - y, center_.x, center_.y);
}

void AreaMap::setInnerPos(float scale, float x, float y, float centerX, float centerY)
{
	container_->setAnchorPoint(centerX, centerY);
	container_->setPosition(centerX * getSize().width, centerY * getSize().height);
	container_->setScale(scale);
	// For a map of 1000 by 800 and the point (0.25, 0.25) from the top, y arrives as 0.75 and the
	// map goes to (-250, -600).
	map_->setPosition(-x * getTextureMapSize().width, -y * getTextureMapSize().height);
}

void AreaMap::moveScaleMap(float scale)
{
	// Unlike setScaleMap, this keeps the point that is shown.
	scale_ = scale;
	restart(*container_, scaleTo(moveSeconds, scale), scaleTag);
}

void AreaMap::moveMapPos(float x, float y)
{
	// shown_ holds the goal, not the present position, so asking for the same point again doesn't
	// restart a running slide.
	if (std::exchange(shown_, {x, y}) == Point{x, y})
		return;
	const Size size = getTextureMapSize();
	restart(*map_, engine::moveTo(moveSeconds, {-x * size.width, -(1 - y) * size.height}), moveTag);
}
