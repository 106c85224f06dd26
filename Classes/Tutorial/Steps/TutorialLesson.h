// The three pages that explain the castle siege, or the guild war, when the player first goes there. The last button
// tells the server so and opens that page of the hub, whatever the server says.
#pragma once

#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class TutorialLesson : public Layer {
protected:
	/// `pages` begins the names of the three pages.
	void build(const char* folder, const char* guide, const char* pages, int pageID, Callback<Widget*> lastButton);
	/// From 1; 0 shows none.
	void showPage(int page);
	void onNotFinished();
	void goToNextPage();

private:
	void goto2();
	void goto3();

	Ref<LayoutGroup> group_;
	std::string pages_;
	int pageID_ = 0;
};

class TutorialLightCastleScene : public TutorialLesson {
public:
	static Ref<Scene> scene();
	bool init() override;

private:
	void gotocastle();
	void fetchSieges();
};

class TutorialLightKassenScene : public TutorialLesson {
public:
	static Ref<Scene> scene();
	bool init() override;

private:
	void gotosokko();
	void fetchWar();
};
