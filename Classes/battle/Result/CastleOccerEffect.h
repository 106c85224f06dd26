// A quest has turned up a castle or a raid boss: the screen whirls away, and there it stands with its name, its
// strength and the time that is left. The player joins the siege or closes; either way it is the owner who removes it.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class CastleOccerEffect : public Sprite {
public:
	/// 0 is a castle, 1 a rare one, any other a raid boss.
	static Ref<CastleOccerEffect> create(int rarity) { return make<CastleOccerEffect>(rarity); }
	bool init(int rarity);

	/// Once it is on stage. What it shows is the pool's "raidbattle.raidboss_data".
	void start(Callback<Widget*> join, Callback<Widget*> close);

	/// "01:59:30"; never below zero.
	static std::string getTimeText(int seconds);

private:
	void showBoss(const Dictionary* boss);
	static Ref<Sprite> CaptureView();
	void startWhirl();
	void AddAnimeEditerAnimeFinish(Armature*, MovementEvent event);
	void flashoutfinish();
	void remainTimeCountDownFunc();
	void FrameEvent(Bone*, const std::string& event);

	Ref<LayoutGroup> layout_;
	Ref<Armature> show_, omen_; // no omen comes before a plain castle
	Ref<Node> curtain_, whirl_, flash_;
	Callback<Widget*> close_;
	int remainingAtStart_ = 0;
	std::int64_t startTime_ = 0;
};
