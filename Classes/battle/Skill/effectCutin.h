// The warlord's portrait and name that sweep over the battle when a skill fires. The field waits for as long as it
// runs; passive skills use it unseen, for that wait alone. One runs at a time.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Sprite.h"
#include "util/Game.h"

#include <map>

class EffectImage;

class effectCutin final : public Layer {
public:
	enum class Mode { special = 0, passive = 1 };

	static effectCutin* sharedInstance();
	static void releaseInstance();
	effectCutin();
	~effectCutin() override;

	/// Reads its files and cuts the unit's portrait ahead of time.
	void preload(const Dictionary* unit);

	/// Starts it for a unit's "name_battle" and "event_gra_id". True when it is REFUSED, because one runs.
	bool playCutinStopped(const Dictionary* unit, Mode mode) { return playCutinEx(unit, mode); }
	bool playCutinEx(const Dictionary* unit, Mode mode);
	/// One step, if it runs. The battle calls it at the end of each tick, so that it lasts the same number of logic
	/// frames at any frame rate: 39 ticks for a special skill, 23 for a passive one.
	void update(float) override;

	Mode getMode() const { return mode_; }
	/// Whether its pictures are on the screen.
	bool getPlayCutin() const { return isPlaying_; }
	/// Whether another one would be refused now.
	bool getPlayCutinEx() const { return isPlayingEx_; }
	/// Whether the field still waits for it.
	bool getStopForCutin() const { return stopsBattle_; }

	/// The special skill has nothing more to show, and ends with the cut-in.
	void setEndPriority(bool endsSkill) { endsSkill_ = endsSkill; }
	/// The passive skill has no cover, and its window closes with the cut-in.
	void setCloseWindow() { closesWindow_ = true; }

	/// Hides it and does what its end does to the skill; it still refuses and holds.
	void stopCutin();
	void resetIsPlayCutinEx() { isPlaying_ = isPlayingEx_ = false; }
	void resetIsStopped() { stopsBattle_ = false; }
	/// Ends it altogether.
	void finishFadeOut();

	/// The portrait in the mask's shape, shifted as the master table says; an empty sprite when either is missing.
	static Ref<Sprite> maskedSpriteWithSprite(const Sprite* portrait, const Sprite* mask, int graphicID);

private:
	void playCutinEffect(const Dictionary* unit);
	Ref<Sprite> getPortrait(int graphicID);
	void finishSkill();
	void finishFlag();

	Mode mode_ = Mode::special;
	bool isPlaying_ = false, isPlayingEx_ = false, stopsBattle_ = false;
	bool endsSkill_ = false, closesWindow_ = false, isRunning_ = false;
	Ref<EffectImage> title_, banner_;
	std::map<int, Frame> portraits_;
};
