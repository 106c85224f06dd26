// The credits and the terms of use: long texts, read window by window.
#include "Classes/WithFooterScene/Etc/CreditLayer.h"
#include "Classes/WithFooterScene/Etc/CreditTextViewWindow.h"
#include "Classes/WithFooterScene/Etc/UserAgreementLayer.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "tests/Classes/layer/PopupTest.h"

#include <set>

namespace {

class TextFileLayerTest : public PopupTest {
protected:
	// Each round adds two line breaks, so 50 rounds give 100 of them and, with the empty line
	// after the last, 101 lines.
	static std::string makeLines(int count)
	{
		std::string text;
		for (int i = 0; i < count; ++i)
			text += "line " + std::to_string(i) + "\n\n"; // every second one is empty
		return text;
	}
	CreditTextViewWindow* getView() const { return UIWidgetUtil::searchNodeType<CreditTextViewWindow>(scene); }
	/// One drag, with what glides on after it.
	void drag(float up)
	{
		// A positive way moves the finger up and the text on towards its end. The wait is needed
		// because the position is final only once the gliding has stopped.
		robot.drag({320, 400}, {320, 400 + up}, 10);
		robot.seconds(0.5);
	}
};

TEST_F(TextFileLayerTest, ShowsLongTextsInWindows)
{
	write("publicimg/ui/etc/VELMORA_Rights.txt", makeLines(50));
	CreditLayer::create()->show();
	open();
	EXPECT_EQ(as<TextWidget>(robot.find("txt_title"))->getText(), "権利表記");
	CreditTextViewWindow& view = *getView();
	drag(-200);
	EXPECT_EQ(view.getTextPosition(), 0) << "above the first line there is nothing";

	std::vector<int> starts{view.getStartLine()};
	std::set<float> stops;
	// More drags than needed: further ones at the end must not move the text. Only changes of the
	// start line are noted, so each window appears once.
	for (int i = 0; i < 16; ++i) {
		drag(300);
		stops.insert(view.getTextPosition());
		if (view.getStartLine() != starts.back())
			starts.push_back(view.getStartLine());
	}
	EXPECT_THAT(starts, testing::ElementsAre(0, 40, 80));
	// Only whole lines count as room: at a line height of 26, for example, 11 lines fit into 300
	// and the room is 286. The set is sorted, so its last value is the farthest stop.
	const float line = getLineHeight("", 22), room = std::floor(300 / line) * line;
	EXPECT_EQ(*stops.rbegin(), 101 * line - room) << "the last line stands at the bottom";

	for (int i = 0; i < 16; ++i)
		drag(-300);
	// Going back has to pass the same windows in reverse and end exactly at 0, without an offset
	// left from the joins.
	EXPECT_EQ(view.getStartLine(), 0);
	EXPECT_EQ(view.getTextPosition(), 0) << "and the windows still join";
}

TEST_F(TextFileLayerTest, LeavesShortTextsWhereTheyAre)
{
	// An empty file and one that fits the view have nothing to scroll, whichever way they are
	// dragged.
	for (const char* const text : {"", "one\n\ntwo\n"}) {
		write("publicimg/ui/etc/VELMORA_Rights.txt", text);
		const Ref<CreditLayer> credits = CreditLayer::create();
		credits->show();
		open();
		for (const float way : {200.f, -200.f}) {
			drag(way);
			EXPECT_EQ(getView()->getTextPosition(), 0);
			EXPECT_EQ(getView()->getStartLine(), 0);
		}
		// Takes this layer off the scene, or getView() could find its window in the next round.
		credits->removeFromParent();
	}
}

TEST_F(TextFileLayerTest, ClosesByItsButtonAndTheTermsByTheBackKey)
{
	const Ref<TextFileLayer> credits = CreditLayer::create(), terms = UserAgreementLayer::create(); // without files
	credits->show();
	open();
	// The credits ignore the back key, unlike the terms below.
	robot.back();
	EXPECT_TRUE(credits->isOnStage());

	terms->show();
	open();
	// Both popups have a button of this name, and only the upper one may take the tap.
	robot.tap("btn_ok");
	EXPECT_FALSE(terms->isOnStage());
	EXPECT_TRUE(credits->isOnStage()) << "another popup's button";
	terms->show();
	open();
	robot.back();
	EXPECT_FALSE(terms->isOnStage());
	robot.tap("btn_ok");
	EXPECT_FALSE(credits->isOnStage());
}

} // namespace
