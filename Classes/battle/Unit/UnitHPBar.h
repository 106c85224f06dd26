// The upright bar beside a unit, with the icons below it. The gauge shows the HP; behind it a red bar trails after a
// hit, and a blue one runs ahead after healing.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class UnitHPBar final : public Sprite {
public:
	enum class Style { cardUnit, boss, soldier };
	static Ref<UnitHPBar> create(Style style, int attribute, int face);
	using Sprite::init;
	bool init(Style style, int attribute, int face);

	/// Frame, gauge and trail; the icons stay.
	void showBars(bool shown);
	/// Only plain soldiers can do without theirs.
	void showAttributeIcon(bool shown);
	/// The ring of a card unit whose special skill can be fired.
	void showRing(bool shown);

	// With the share of HP that is left.
	void showHit(float ratio);
	void showHealing(float ratio);
	/// One frame of trailing or catching up.
	void follow(float ratio);

private:
	Ref<Sprite> frame_, gauge_, trail_;
	Ref<Texture> lossTexture_, gainTexture_;
};
