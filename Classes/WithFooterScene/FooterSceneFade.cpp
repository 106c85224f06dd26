/*
 * Covers the page with a black sprite and clears it again, posting a notice at the end of each
 * half. The page is to be changed between the two: after the first notice and before startFadeIn.
 * The sprite is found again by its tag.
 */
#include "Classes/WithFooterScene/FooterSceneFade.h"

#include "Classes/org/GQSpriteRect.h"
#include "engine/base/Notices.h"
#include "engine/scene/Action.h"

static constexpr float fadeSeconds = 0.2f;

void FooterSceneFade::startFadeOut()
{
	static constexpr Size screen{640, 960};
	static constexpr int modeCount = 3;

	// A number outside the two modes, such as 0 or 7, is replaced for good, so startFadeIn sees
	// the same mode.
	if (fademode_ < curtain || fademode_ > none)
		fademode_ = curtain;
	LOG_INFO("FooterSceneFade::startFadeOut()fademode=%d,start=%d,max=%d", fademode_, curtain, modeCount);
	if (fademode_ == none) {
		prevFadeEnd();
	} else {
		// Clears a curtain whose fade in never came, so that the tag stands for one sprite.
		removeChildByTag(curtainTag);
		const Ref<GQSpriteRect> black = GQSpriteRect::spriteWithSize(screen);
		black->setColor4f(0, 0, 0, 0);
		addChild(black, 0, curtainTag);
		black->runAction(sequence(fadeIn(fadeSeconds), call({this, &FooterSceneFade::prevFadeEnd})));
	}
	LOG_INFO("FooterSceneFade::startFadeOut()End");
}

void FooterSceneFade::startFadeIn()
{
	LOG_INFO("FooterSceneFade::startFadeIn()");
	// Without a curtain the end is reported at once, so whoever waits for the notice isn't left
	// waiting.
	if (Node* const black = fademode_ == curtain ? getChildByTag(curtainTag) : nullptr)
		black->runAction(sequence(fadeOut(fadeSeconds), call({this, &FooterSceneFade::nextFadeEnd})));
	else
		nextFadeEnd();
	LOG_INFO("FooterSceneFade::startFadeIn()End");
}

void FooterSceneFade::prevFadeEnd()
{
	notices::post("FOOTERSCENEFADE_EVENT_OUTEND", this);
}

void FooterSceneFade::nextFadeEnd()
{
	removeChildByTag(curtainTag);
	notices::post("FOOTERSCENEFADE_EVENT_INEND", this);
}

void FooterSceneFade::release()
{
	LOG_INFO("FooterSceneFade::release()");
	removeAllChildren();
}
