/*
 * Puts a short touch animation into a parent or the running scene; each frame moves it on until it
 * takes itself off.
 */
#include "Classes/kamostudioUtil/TouchEffect.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "engine/scene/Stage.h"

static Node* findParent(Node* parent)
{
	// May be null without a parent, and both callers then do nothing.
	return parent || !Stage::isOpen() ? parent : Stage::get().getRunningScene();
}

void TouchEffect::show(Point world, int tag, Node* parent)
{
	static constexpr int lastFrame = 10;

	parent = findParent(parent);
	if (!parent)
		return;
	remove(tag, parent);
	const Ref<TouchEffect> effect = make<TouchEffect>();
	effect->setAnimeEditerData(getAnimeFile("touch_effect"), "touch_effect", "anim1");
	effect->setAnimEnd(lastFrame);
	effect->setFinishEventName("TOUCH_EFFECT_END");
	effect->setPosition(parent->toNode(world));
	effect->scheduleUpdate();
	parent->addChild(effect, zOrder, tag);
}

void TouchEffect::remove(int tag, Node* parent)
{
	parent = findParent(parent);
	if (auto* const effect = parent ? parent->getChildByTag<TouchEffect>(tag) : nullptr)
		effect->removeFromParent();
}

void TouchEffect::update(float)
{
	frameUpdate();
	viewUpdate();
	// Comes last, because the parent may hold the only reference and the effect be gone
	// afterwards.
	if (isChangedAnimation())
		removeFromParent();
}
