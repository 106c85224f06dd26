// Searches for guilds by their mood and their times of war. The conditions are kept while the game runs.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "Classes/WithFooterScene/Guild/GuildSearchConditions.h"

class GuildDetailSearchLayer : public SocialPage {
public:
	GuildDetailSearchLayer();
	void onEnterTransitionDidFinish() override;

protected:
	GuildDetailSearchLayer(GuildSearchConditions& kept, bool hasOneMorning);
	/// Builds the page, and binds what both searches have. Answers the header's panel, with its buttons hidden.
	Widget* build(std::string_view layout);

private:
	void showConditions();
	void onStyle(Widget* button);
	void onTime(Widget* button);
	void onSearch();

	GuildSearchConditions& conditions_;
	const bool hasOneMorning_;
};
