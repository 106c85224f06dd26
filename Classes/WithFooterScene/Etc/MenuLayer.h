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
	struct Entry;
	static const Entry entries[];

	void onPushEntry(Widget* button);
	void onEntryHttpSuccess();

	void showBalloons();
	void setBalloon(const char* balloon, bool shown);
	void setCountBalloon(const char* balloon, const char* label, const char* path);
	void initAnime();
	void AnimeStart();
	void AnimeEnd();

	void onPushNews();
	void checkInfoSuccess();
	void checkInfoError();
	void onPushStatus();
	void statusHttpSuccess();
	void onPushSkillUp();
	void skillUpHttpSuccess();
	void onPushExchange();
	void shopListHttpSuccess();
	void exchangeHttpError();
	void onPushEventGame();
	void onPushHelp();
	void onPushCredit();

	Weak<LayoutGroup> group_;
	const Entry* waiting_ = nullptr; // whose data was asked for last
};
