/*
 * Lets the player choose a mood and times of war, and sends them as a guild search. Each tap
 * changes conditions_ and then showConditions lights all buttons anew, so the display follows from
 * the conditions alone. A derived page can use the same logic with its own layout and conditions
 * through the protected constructor and build.
 */
#include "Classes/WithFooterScene/Guild/GuildDetailSearchLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"

using Self = GuildDetailSearchLayer;

/// By mood, and by slot; the last time is "any".
static constexpr const char* styleButtons[] = {"btn_style5", "btn_style1", "btn_style2", "btn_style4", "btn_style3"};
static constexpr const char* timeButtons[] = {"btn_time1", "btn_time2", "btn_time3",
                                              "btn_time4", "btn_time5", "btn_time6"};
// One past the last slot, so timeButtons needs one entry more than there are slots.
static constexpr std::size_t anyTime = GuildSearchConditions::slotCount;

static GuildSearchConditions keptConditions;

GuildDetailSearchLayer::GuildDetailSearchLayer() : GuildDetailSearchLayer(keptConditions, false) {}

// Keeps a reference, not a copy: the conditions must outlive the page, and changes reach them at
// once.
GuildDetailSearchLayer::GuildDetailSearchLayer(GuildSearchConditions& kept, bool hasOneMorning)
    : conditions_(kept), hasOneMorning_(hasOneMorning)
{}

void GuildDetailSearchLayer::onEnterTransitionDidFinish()
{
	Widget* const header = build("11_14_1_guild_search/11_14_1_2_guild_search2");
	// Only after build, which hides both change buttons.
	UIWidgetUtil::setVisible(header, "btn_change2", true);
	ui::setTap(header, "btn_change2", {this, &Self::onPageButton}, FooterPageID::guildSearch);
}

Widget* GuildDetailSearchLayer::build(std::string_view layout)
{
	// Calls the base's step itself, so a derived page that uses build must not call it again.
	SocialPage::onEnterTransitionDidFinish();
	addLayout(layout);
	ui::bindChoices(group_, styleButtons, {this, &Self::onStyle});
	ui::bindChoices(group_, timeButtons, {this, &Self::onTime});
	ui::setTap(group_, "btn_search2", {this, &Self::onSearch});
	showConditions();

	Widget* const header = showHeader(HeaderPanel::guildSearch, FooterPageID::menu);
	ui::setVisible(header, {"btn_change1", "btn_change2"}, false);
	return header;
}

void GuildDetailSearchLayer::showConditions()
{
	const auto light = [this](const char* name, bool on) {
		if (Widget* const button = group_->getByName(name))
			button->setBright(on);
	};
	// The position in the array is the mood, and it must match the tag that onStyle reads.
	for (int mood = 0; const char* const name : styleButtons)
		light(name, mood++ == conditions_.mood);
	for (std::size_t slot = 0; slot < anyTime; ++slot)
		light(timeButtons[slot], conditions_.slots[slot]);
	// "Any" is not stored: it is lit when no slot is set, and a tap on it clears them all.
	light(timeButtons[anyTime], conditions_.slots.none());
}

void GuildDetailSearchLayer::onStyle(Widget* button)
{
	conditions_.mood = button->getTag();
	showConditions();
}

void GuildDetailSearchLayer::onTime(Widget* button)
{
	if (const auto slot = std::size_t(button->getTag()); slot == anyTime)
		conditions_.slots.reset();
	else
		conditions_.toggle(slot, hasOneMorning_);
	showConditions();
}

void GuildDetailSearchLayer::onSearch()
{
	const auto& slots = conditions_.slots;
	QVAPIHelper::callGuildSearch(conditions_.mood, slots[0], slots[1], slots[2], slots[3], slots[4], thenOpenPage(), {},
	                             FooterPageID::guildList);
}
