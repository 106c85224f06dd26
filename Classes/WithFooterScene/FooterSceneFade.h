// The curtain between two pages of the hub. It covers the page, not the header and the footer.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class FooterSceneFade : public Sprite {
public:
	/// `curtain` darkens and clears in 0.2 s each; `none`, behind the loading door, passes through both at once.
	enum FadeMode { curtain = 1, none = 2 };

	static Ref<FooterSceneFade> create() { return make<FooterSceneFade>(); }

	/// Any other number counts as `curtain`.
	void setFadeMode(int mode) { fademode_ = mode; }

	/// Ends with the notice "FOOTERSCENEFADE_EVENT_OUTEND": the page can be changed unseen.
	void startFadeOut();
	/// Ends with the notice "FOOTERSCENEFADE_EVENT_INEND".
	void startFadeIn();

	/// Whoever holds the fade calls this before dropping it.
	void release();

private:
	static constexpr int curtainTag = 100;

	void prevFadeEnd();
	void nextFadeEnd();

	int fademode_ = curtain;
};
