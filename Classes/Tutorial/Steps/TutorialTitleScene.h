// After the first battle the game's name appears, as in a play whose prologue is over.
#pragma once

#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"

class TutorialTitleScene : public LayoutGroup {
public:
	/// Each leads to the next when its movement ends; a tap ends `standing` early.
	enum class MODE { ready = 1, appearing, standing, leaving };

	static Ref<Scene> scene();
	bool init() override;
	void onEnter() override;
	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;

private:
	void setMode(MODE mode);
	void onAnimFinish(Armature* logo, MovementEvent event);
	void FrameEvent(Bone* bone, const std::string& event);

	Ref<AnimeLoader> file_;
	Ref<Armature> logo_;
	MODE mode_ = MODE::ready;
};
