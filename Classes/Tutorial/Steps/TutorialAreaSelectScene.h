// A new player chooses his home region on the map. Talks call it by its name; nothing else depends on it.
#pragma once

#include "Classes/TargetScenes.h"
#include "Classes/Tutorial/Steps/TutorialAreaMap.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"

class TutorialAreaSelectScene : public Layer {
public:
	static Ref<Scene> scene(TargetScenes next, int progress);

	void setNextScene(TargetScenes next) { next_ = next; }
	void setProgressID(int progress) { progress_ = progress; }
	/// From 1.
	void setAreaIndex(int area);
	int getSelectAreaInfoIndex() const { return area_ - 1; }

	bool init() override;
	void onEnter() override;

private:
	void updateLayer();
	void onSelectArea(Widget* button);
	void onDecideArea();
	void onDecideAreaYes();

	Ref<LayoutGroup> group_;
	Ref<TutorialAreaMap> map_;
	TargetScenes next_ = TargetScenes::none;
	int progress_ = 0, area_ = 1;
};
