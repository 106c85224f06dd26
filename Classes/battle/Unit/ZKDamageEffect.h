// The spark where a blow lands.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class BattleEffect;

class ZKDamageEffect final : public Sprite {
public:
	static Ref<ZKDamageEffect> create();
	ZKDamageEffect();
	~ZKDamageEffect() override;
	bool init() override;

	/// Plays "arm_<id>_<a>_<b>" up to that frame, in the attribute's colour where there is one. Nothing for id 0.
	void setHitName(int id, int a, int b, int lastFrame, int attribute);

	/// After its last frame it leaves its parent.
	void updateFrame();
	/// A logic and a view step.
	void update(float) override;
	bool isFinished() const;

private:
	Ref<BattleEffect> effect_;
};
