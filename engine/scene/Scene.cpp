/*
 * Sizes the scene to the screen's design size, or to that of the default options without a screen.
 */
#include "engine/scene/Scene.h"

#include "engine/graphics/Screen.h"

namespace engine {

Ref<Scene> Scene::create()
{
	return make<Scene>();
}

Scene::Scene()
{
	setAnchorIgnoredWhenPlaced(true);
	setAnchorPoint(0.5f, 0.5f);
	setContentSize(Screen::get() ? Screen::get()->getDesignSize() : Screen::Options().designSize);
}

} // namespace engine
