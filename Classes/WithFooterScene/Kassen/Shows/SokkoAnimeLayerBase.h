// The base of the league's shows: an armature over the whole screen, which takes every touch. A show plays its
// movements one after the other; then a tap ends it, and it tells its page and goes.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class SokkoAnimeLayerBase : public LayoutGroup {
public:
	void setEndCallbackFunc(Callback<SokkoAnimeLayerBase*> onEnd) { onEnd_ = std::move(onEnd); }

	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;

protected:
	/// Hangs the armature up and plays "anim1".
	bool begin(Ref<Armature> armature);
	/// A movement has ended.
	virtual void finishAnim(const std::string& movement) = 0;
	void waitForTap() { waitsForTap_ = true; }

	Ref<Armature> armature_;

private:
	void onMovement(Armature* armature, MovementEvent event, const std::string& movement);
	void onOk();

	Callback<SokkoAnimeLayerBase*> onEnd_;
	bool waitsForTap_ = false;
};
