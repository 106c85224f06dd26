// The menu of everything that has no button at home: guild, news, profile, presents, exchanges, friends, rankings,
// options, help. Balloons show where there is something new.
#pragma once

#include "Classes/WithFooterScene/FooterSceneInfomationEventObserver.h"
#include "engine/ui/LayoutGroup.h"

class MenuLayer : public FooterSceneInfomationEventObserver {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	/// Looks again whether a skill can be raised.
	void updateMainLayerView() override;

private:
	using Self = MenuLayer;
	struct Entry;
	static const Entry entries[];

	void onPushEntry(Widget* button);

	// --- the balloons ---

	void showBalloons();
	void showNumber(const char* balloon, const char* label, const char* path);
	void blink(const char* balloon, bool isNew);

	// --- the tiles spring up; until they stand the page takes no touches ---

	void initAnime();
	void AnimeStart();
	void AnimeEnd();

	// --- what the buttons open, when its data is there ---

	template <int page>
	void open()
	{
		setFooterPage(page);
	}
	void openCandidates();
	void openPresentBox();
	void openNews();
	void checkInfoError();
	void askProfile();
	void openProfile();
	void askSkills();
	void openSkills();
	void askExchange();
	void exchangeHttpError();
	void openEventGame();
	void openHelp();
	void openCredits();

	Weak<LayoutGroup> group_;
};
