/*
 * Shows a mood and two times of war, and lets the player change them in habits_, which the derived
 * page fills through showHabits. Each change goes through reloadHabits. Leaving takes two steps:
 * onLeave lets the derived page ask or save, and leave then goes to nextPage_.
 */
#include "Classes/WithFooterScene/Guild/GuildHabitsPage.h"

#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Guild/GuildSelectTimeDialogLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/GuildData.h"

static constexpr const char* moodButtons[] = {"btn_mood_0", "btn_mood_1", "btn_mood_2", "btn_mood_3"};
static constexpr const char* timeButtons[] = {"btn_time_0", "btn_time_1"};

void GuildHabitsPage::showHabits(const Habits& habits)
{
	habits_ = habits;
	ui::bindChoices(group_, moodButtons, {this, &GuildHabitsPage::onMood});
	ui::bindChoices(group_, timeButtons, {this, &GuildHabitsPage::onTime});
	getHeader().backButtonCallback = {this, &GuildHabitsPage::onBack};
	reloadHabits();
}

void GuildHabitsPage::reloadHabits()
{
	// Moods count from 1 and buttons from 0: mood 2 lights button 1. An unset mood of -1 becomes 0
	// and then -1, which is no button.
	ui::showChoice(group_, moodButtons, std::max(habits_.mood, 0) - 1);
	for (std::size_t i = 0; i < std::size(timeButtons); ++i)
		UIWidgetUtil::setLabel(group_->getByName(timeButtons[i]), "txt_btn_time",
		                       GuildData::battleJoinString(habits_.times[i]));
}

void GuildHabitsPage::onMood(Widget* button)
{
	ui::playTap();
	habits_.mood = button->getTag() + 1;
	reloadHabits();
}

void GuildHabitsPage::onTime(Widget* button)
{
	ui::playTap();
	pickedTime_ = std::size_t(button->getTag());
	const auto picker = GuildSelectTimeDialogLayer::create({this, &GuildHabitsPage::onSelectJoinTime});
	picker->setSelectedTime(getTakenTime(pickedTime_));
	picker->show();
}

void GuildHabitsPage::onSelectJoinTime(int slot)
{
	ui::playTap();
	habits_.times[pickedTime_] = slot;
	// Keeps the earlier time first: {0, 4} with the first changed to 5 becomes {4, 5}. pickedTime_
	// may then point at the other time, but onTime sets it before each pick.
	std::ranges::sort(habits_.times);
	reloadHabits();
}

void GuildHabitsPage::onBack()
{
	nextPage_ = theWayBack;
	onLeave();
}

void GuildHabitsPage::leave()
{
	if (nextPage_ == theWayBack)
		goBack();
	else
		setFooterPage(nextPage_);
}
