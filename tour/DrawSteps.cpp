/*
 * Both scrolling steps share one loop that looks before it drags, so a list that already stands
 * high enough stays put. The show is tapped through until its layer is gone.
 */
#include "tour/DrawSteps.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Draw/GatyaPlayLayer.h"
#include "engine/scene/Node.h"
#include "tour/Walk.h"

static constexpr Point middle{320, 480};

void draws::openMenu(Walk& walk)
{
	walk.changePlayer("notes.draws.announced", "1");
	walk.tap("btn_gacha");
	walk.seePage(FooterPageID::gachaTop);
}

static void scrollUntil(Walk& walk, const std::function<const Node*()>& find)
{
	static constexpr int mostDrags = 30;
	static constexpr float top = 760, bottom = 260;

	for (int i = 0; i < mostDrags; ++i) {
		// Thirty fruitless drags end quietly: the step that follows has to notice.
		if (const Node* const node = find(); node && node->toWorld({}).y > bottom)
			return;
		walk.drag({8, top - 300}, {8, top}, 30);
		walk.drag({8, top}, {8, top + 30}, 30); // slowly, so that the list stands
	}
}

void draws::scrollToText(Walk& walk, std::string_view text)
{
	scrollUntil(walk, [&] { return walk.findText(text); });
}

void draws::scrollTo(Walk& walk, std::string_view widget)
{
	scrollUntil(walk, [&] { return walk.shows(widget) ? walk.findAll(widget).front() : nullptr; });
}

void draws::watchShow(Walk& walk)
{
	// Seen first, because the loop below takes a missing layer for the end of the show.
	walk.see<GatyaPlayLayer>();
	walk.until(
	    [&] {
		    walk.tap(middle);
		    return !walk.find<GatyaPlayLayer>();
	    },
	    "the end of the show", 120);
}
