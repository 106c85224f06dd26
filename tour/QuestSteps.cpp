/*
 * Opens the quest page and presses its rows, and lets the list come to rest after each step.
 */
#include "tour/QuestSteps.h"

#include "Classes/WithFooterScene/Quest/QuestLayer.h"
#include "tour/Walk.h"

void waitForRows(Walk& walk)
{
	walk.until(
	    [&] {
		    const QuestLayer* const page = walk.find<QuestLayer>();
		    // A row may lead off the page, and then there is nothing to wait for.
		    return !page || page->isAtRest();
	    },
	    "the rows at rest");
}

void openQuests(Walk& walk)
{
	walk.tap("btn_quest");
	walk.seePage(FooterPageID::questTop);
	waitForRows(walk);
}

void chooseRow(Walk& walk, std::string_view title)
{
	walk.tapText(title);
	waitForRows(walk);
}
