// A ranking of a hundred rows, every frame drawn by the software renderer: the main thread's time against a frame's.
#include "engine/ui/ScrollView.h"
#include "tour/SocialSteps.h"

#include <algorithm>

// Opens the ranking with a prepared reply and then scrolls it to the end, collecting each measured
// frame's share through the walk's hook. The shares are emptied before each part, so that neither
// counts the frames of the one before.
static std::string makeReply(int rows)
{
	std::string list;
	for (int rank = 1; rank <= rows; ++rank)
		list += format(R"(%s["武将%d", "%d", 50, 0, {"card_id": %d, "lvl": 40}, %d, %d, "", "鷹の巣"])",
		               rank > 1 ? "," : "", rank, rank, 101 + rank % 8 * 100 + rank % 3, rank, 9000000 / rank);
	return R"({"error_code": 0, "my_ranking": ["私", "0", 28, 0, {"card_id": 101}, 1234, 7], "player_raid_rankings": [)" +
	       list + "]}";
}

int main()
{
	static constexpr int rows = 100, scrolledFrames = 400;
	static std::vector<double> shares;

	Walk walk;
	walk.beginAtHome();
	openFromMenu(walk, "btn_ranking", FooterPageID::rankingTop);
	// Has to be in place before the tap that opens the ranking.
	walk.answerNext("getPlayerRaidRanking", makeReply(rows));
	// The hook captures nothing, so `shares` has to be static.
	Walk::onMeasured = [](Walk&, double seconds) { shares.push_back(seconds * Stage::framesASecond); };
	walk.frames(); // the menu has not been drawn yet
	shares.clear();
	walk.tapText("攻城戦ランキング");
	walk.seePage(FooterPageID::castleRanking);
	std::printf("opening, its slowest frame  %.2f of a frame\n", std::ranges::max(shares));

	auto* const list = as<ScrollView>(&walk.see("scroll_ranking"));
	shares.clear();
	for (int frame = 1; frame <= scrolledFrames; ++frame) {
		// A quarter of a percent a frame; the 400th reaches 100.
		list->jumpToPercent(100.f * float(frame) / scrolledFrames);
		walk.frames();
	}
	// Sorted for the median and the slow end: of 400 shares, index 396 is the fourth slowest.
	std::ranges::sort(shares);
	std::printf("scrolling to its end        %.2f of a frame; the slowest hundredth %.2f\n", shares[shares.size() / 2],
	            shares[shares.size() * 99 / 100]);
}
