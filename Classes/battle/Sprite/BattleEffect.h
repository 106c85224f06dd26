// An effect of the fight that knows its armature, and with it the sounds and quakes of its frames.
#pragma once

#include "Classes/battle/Sprite/BattleArmature.h"
#include "Classes/kamostudioUtil/EffectImage.h"

class BattleEffect : public EffectImage {
public:
	/// Plays these frames once. Without a movement, the one that is named like the armature.
	static Ref<BattleEffect> create(BattleArmature* armature, int first, int last, const std::string& movement = {});
	using EffectImage::init;
	bool init(BattleArmature* armature, int first, int last, const std::string& movement);
	BattleArmature* getBattleArmature() const { return armature_; }

	// What tables say is cut to a length that ends.
	void setFrames(int first, int last);
	void setBoundedWait(int frames);
	/// The frames of one of the eight directions, which follow each other in strips of that length.
	void setStrip(int direction, int stripLength, int frames);

	/// Those of the frame that is reached, once however long it stands there; none while it waits.
	void playFrameEvents(bool isCover = false);

private:
	Ref<BattleArmature> armature_;
	int heardFrame_ = -1;
};
