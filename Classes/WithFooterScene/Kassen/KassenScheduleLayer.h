// All battles of the league, of the player's guild or of another one. For each of his own that is still to come the
// player says whether he joins the vanguard. Whoever opens the page has fetched the schedule.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Kassen/KassenPage.h"
#include "Classes/WithFooterScene/Kassen/ScheduleEntry.h"

class KassenScheduleLayer : public KassenPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	bool isOtherGuild() const { return getWithFooterSceneNowPageID() == FooterPageID::otherGuildWarSchedule; }
	void setSchedule();
	Ref<Widget> createRow(const ScheduleEntry& entry, int index);
	void showNoSchedule();

	// The tag of each sender is the place of its entry.
	void button_push_JoinVanguard(Widget* button) { chooseVanguard(button->getTag(), true); }
	void button_push_NoJoinVanguard(Widget* button) { chooseVanguard(button->getTag(), false); }
	void pushLinkGuildName(Widget* link) { showGuild(entries_[std::size_t(link->getTag())].rivalID); }
	void chooseVanguard(int index, bool joins);
	void onPushButtonBack();

	std::vector<ScheduleEntry> entries_;
	std::vector<Ref<Node>> rows_;
};
