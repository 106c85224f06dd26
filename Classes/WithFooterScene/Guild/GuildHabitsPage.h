// The base of the two pages on which a mood and two times of war are set: a guild's own, and those that a player wishes
// for. Whoever leaves one with changes is held until it has asked about them or saved them (`onLeave`).
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"

#include <array>

class GuildHabitsPage : public SocialPage {
protected:
	struct Habits {
		int mood = -1;                  // 1 to 4
		std::array<int, 2> times{0, 4}; // the earlier first

		bool operator==(const Habits&) const = default;
	};
	static constexpr int theWayBack = -1;

	/// Binds and shows them, and takes the header's back button over.
	void showHabits(const Habits& habits);
	/// The slot that the picker bars when the first or the second time is changed.
	virtual int getTakenTime(std::size_t changed) const = 0;

	/// The player wants to leave for `nextPage_`.
	virtual void onLeave() = 0;
	void onBack();
	/// Goes there.
	void leave();

	Habits habits_;
	int nextPage_ = theWayBack;

private:
	void reloadHabits();
	void onMood(Widget* button);
	void onTime(Widget* button);
	void onSelectJoinTime(int slot);

	std::size_t pickedTime_ = 0;
};
