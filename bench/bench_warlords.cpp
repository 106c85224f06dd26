// The card list and the formation with 2,000 owned cards, every frame drawn by the software renderer: the main thread's
// time.
#include "engine/scene/Stage.h"
#include "model/CardData.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"
#include "util/AppUtil.h"

#include <algorithm>
#include <ctime>

static double getThreadSeconds()
{
	timespec now;
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
	return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

/// A finger goes from one point to another in so many frames. What it causes counts to the frame that follows.
static void measure(Walk& walk, const char* what, Point from, Point to, int moves)
{
	// Leaves time for what the release sets off. A tap has moves = 1: pressed in frame 0, released
	// in frame 1, then 30 more, 32 measured frames in all.
	static constexpr int framesAfter = 30;
	Stage& stage = walk.getStage();
	walk.seconds(1);
	std::vector<double> seconds;
	for (int frame = 0; frame <= moves + framesAfter; ++frame) {
		const double start = getThreadSeconds();
		// On the way the finger's place follows from the frame's number: from y = 250 to 760 in 60
		// moves, frame 30 has it at 505. The last step is the release, exactly at the end point.
		if (frame == 0)
			stage.press(0, from);
		else if (frame < moves)
			stage.move(0, from + (to - from) * (float(frame) / float(moves)));
		else if (frame == moves)
			stage.release(0, to);
		walk.frames();
		seconds.push_back(getThreadSeconds() - start);
	}
	// Once sorted, the middle value is the usual frame and the last one the longest.
	std::ranges::sort(seconds);
	std::printf("%-16s usual frame %5.1f ms, longest %5.1f ms, of 33.3\n", what, seconds[seconds.size() / 2] * 1000,
	            seconds.back() * 1000);
}

static void measureTap(Walk& walk, const char* what, const char* button)
{
	const Point place = walk.placeOf(button);
	measure(walk, what, place, place, 1);
}

static void fillTheBox()
{
	static constexpr int cardCount = 2000;
	Dictionary* const cards = CardData::getCardDataAll();
	const Ref<Array> samples = cards->getValues();
	for (int index = samples->size() + 1; index <= cardCount; ++index) {
		// Goes through the samples in turn: with 10 of them, card 11 copies sample 1 and card 20
		// sample 0. The copy is deep because its id and date are changed next, which must leave
		// the sample alone.
		const Ref<Dictionary> card = AppUtil::deepCopy(samples->get<Dictionary>(index % samples->size()));
		card->set("id", double(index));
		card->set("date", double(index));
		cards->set(std::to_string(index), card);
	}
}

int main()
{
	Walk walk;
	walk.beginAtHome();
	// Comes before the list is opened for the first time, so that this opening already meets all
	// the cards.
	fillTheBox();
	walk.drawsEvery = 1;
	walk.tap("btn_busho");

	measureTap(walk, "first opening", "btn_possess");
	measureTap(walk, "turning a page", "btn_page_1");
	walk.tap("btn_sort_b1");
	measureTap(walk, "sorting", "btn_sort_1");
	measureTap(walk, "filtering", "btn_sort_a2");
	measure(walk, "scrolling", {320, 250}, {320, 760}, 60);
	walk.tap("btn_sort_a1");
	walk.seconds(1);
	walk.tap("btn_back");
	measureTap(walk, "opening again", "btn_possess");

	walk.tap("btn_back");
	measureTap(walk, "the formation", "btn_formation");
	measure(walk, "dragging", warlords::getCell(walk, 3), warlords::getCell(walk, 2), 60);
}
