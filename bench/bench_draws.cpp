// A list of 500 cards, a box of 500 presents and the richest show, every frame drawn by the software renderer: the main
// thread's time.
#include "Classes/WithFooterScene/Gatya/Draw/GatyaPlayLayer.h"
#include "engine/scene/Stage.h"
#include "model/Records.h"
#include "tour/DrawSteps.h"
#include "tour/Walk.h"

#include <algorithm>
#include <thread>
#include <vector>

static constexpr int rows = 500;

// Filled by the callback that main installs, once for each measured frame. Each measurement clears
// it first and reads it before the next one starts.
static std::vector<double> frameSeconds;

static void measure(Walk& walk, const char* what, const char* button)
{
	static constexpr int drags = 6;

	walk.drawsEvery = 1;
	// Waiting for the button comes before the clearing, so the frames until it shows are not
	// counted as opening.
	walk.see(button);
	frameSeconds.clear();
	walk.tap(button);
	const double opening = std::ranges::max(frameSeconds);

	frameSeconds.clear();
	for (int i = 0; i < drags; ++i)
		walk.drag({8, 200}, {8, 760}, 14);
	std::ranges::sort(frameSeconds);
	// Seconds times frames a second give the share of a frame: at 30 a second, 0.01 s is 0.3. The
	// middle of the sorted list is the median.
	std::printf("%-14s opens in %.1f ms; scrolls in %.2f of a frame, at worst %.2f\n", what, opening * 1000,
	            frameSeconds[frameSeconds.size() / 2] * Stage::framesASecond,
	            frameSeconds.back() * Stage::framesASecond);
	walk.drawsEvery = 30;
}

int main()
{
	Walk::onMeasured = [](Walk&, double seconds) { frameSeconds.push_back(seconds); };
	Walk walk;
	walk.beginAtHome();

	const std::vector<Ref<Dictionary>> kinds = Records::at("st.card_data");
	std::string cards, presents;
	// With fewer kinds than rows the cards repeat from the first; there must be at least one kind.
	// Presents are members of an object with the row as key, cards are elements of a list.
	for (int i = 0; i < rows; ++i) {
		const int card = intOf(kinds[std::size_t(i) % kinds.size()]->get("ID"));
		const char* const comma = i > 0 ? "," : "";
		cards += format(R"(%s{"card_id": %d, "rate": 0.2, "rate_str": "0.200"})", comma, card);
		presents += format(
		    R"(%s"%d": {"presentrec_id": "%d", "type": 21, "card_id": %d, "present_text": "武将 %d", "cause_text": "褒美"})",
		    comma, i, i, card, i);
	}

	// The answer has to be ready before measure taps the button.
	walk.answerNext("getPresentList", R"({"error_code": 0, "present": {"#present_list": {)" + presents + "}}}");
	measure(walk, "500 presents", "btn_present_box");

	draws::openMenu(walk);
	walk.answerNext(
	    "catalogList",
	    R"({"error_code": 0, "pc": {"help_text": ["上", "下"], "gacha_stats_rarity": {"1": {"rarity_str": []}}, "gacha_catalog_list": [)" +
	        cards + "]}}");
	measure(walk, "500 cards", "btn_busholist");

	walk.back();
	walk.changePlayer("notes.draws.asked for review", "1");
	walk.changeWorld("draws.offers.1.num", "11");
	walk.changeWorld("draws.offers.1.odds", "[10, 10, 20, 20, 40]");
	walk.drawsEvery = 1;
	walk.tap("btn_gacha1");
	std::this_thread::sleep_for(std::chrono::seconds(1)); // the player reads the question
	walk.frames();
	frameSeconds.clear();
	walk.tap("btn_yes");
	walk.see<GatyaPlayLayer>();
	// The opening is the slowest frame from the tap to the end of this second.
	walk.seconds(1);
	const double opening = std::ranges::max(frameSeconds);
	frameSeconds.clear();
	// The mode is checked before going back, so that the summary ends the loop and is not itself
	// left.
	walk.until(
	    [&] {
		    walk.seconds(1);
		    if (walk.see<GatyaPlayLayer>().getMode() == GatyaPlayLayer::MODE_SUMMARY)
			    return true;
		    walk.back();
		    return false;
	    },
	    "the summary", 300);
	std::ranges::sort(frameSeconds);
	// The slowest tenth starts at nine tenths of the sorted list: of 200 frames, at index 180.
	std::printf("A show of eleven opens in %.1f ms; takes %.2f of a frame, the slowest tenth %.2f, at worst %.2f\n",
	            opening * 1000, frameSeconds[frameSeconds.size() / 2] * Stage::framesASecond,
	            frameSeconds[frameSeconds.size() * 9 / 10] * Stage::framesASecond,
	            frameSeconds.back() * Stage::framesASecond);
}
