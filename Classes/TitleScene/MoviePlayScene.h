// Plays the opening movie, then goes on to another scene.
#pragma once

#include "Classes/TargetScenes.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

class MoviePlayScene : public Layer {
public:
	/// `isSkippable`: a touch ends the movie.
	static Ref<Scene> scene(TargetScenes target, bool isSkippable);
	/// The one on stage, or null.
	static MoviePlayScene* getInstance();

	/// The movie has ended; 0 when it could not be played.
	void onFinishMovie(int result);

	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	bool touchBegan(Touch&) override { return true; }
	void touchEnded(Touch& touch) override;

private:
	void onErrorOK();

	TargetScenes target_ = TargetScenes::none;
	bool isSkippable_ = false, isPlaying_ = false;
};
