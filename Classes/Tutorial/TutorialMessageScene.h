// A step of the tutorial that is nothing but a talk. When it is over, the next scene follows.
#pragma once

#include "Classes/TargetScenes.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

class TutorialMessageScene : public Layer {
public:
	/// Background and kind as TutorialMessage takes them. A progress of 1 or more is told to the server first.
	static Ref<Scene> scene(int talk, int background, int kind, TargetScenes next, int progress = -1);
	/// The same, and the download starts unless it runs.
	static Ref<Scene> sceneWithStartDownLoad(int talk, int background, int kind, TargetScenes next, int progress);

	void setID(int talk) { talk_ = talk; }
	void setBG(int background) { background_ = background; }
	void setKind(int kind) { kind_ = kind; }
	void setNextScene(TargetScenes next) { next_ = next; }
	void setProgressID(int progress) { progress_ = progress; }

	void onEnter() override;

private:
	void onFinishMessage();

	int talk_ = 0, background_ = 0, kind_ = 0, progress_ = -1;
	TargetScenes next_ = TargetScenes::none;
};
