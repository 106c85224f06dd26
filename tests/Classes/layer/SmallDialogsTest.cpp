/*
 * Opens small dialogs on layouts that the tests write themselves, taps their buttons by name, and
 * checks what reaches a listener and whether the dialog has left the scene. Listener turns a
 * notice or a tapped button into one number, so a test can compare it with a table of cases. The
 * deck strip is read from its nodes instead, as it shows cards and reports nothing here.
 */
#include "Classes/WithFooterScene/Common/Profile/DeckInfoLayer.h"
#include "Classes/layer/CastleRangeDialogLayer.h"
#include "Classes/layer/GooglePlayDialogLayer.h"
#include "Classes/layer/SortSelectPopupLayer.h"

#include "PopupTest.h"

namespace {

class SmallDialogsTest : public PopupTest {
protected:
	// No range or tag in these tests is -100, so it stands for silence.
	struct Listener : Object {
		int last = -100;
		void hearRange(Object* choice) { last = intOf(as<Dictionary>(choice)->get("range")); }
		void hearButton(Node* button) { last = button->getTag(); }
	};
	const Ref<Listener> listener{new Listener};
};

TEST_F(SmallDialogsTest, CastleRangeOffersWhatCanBeChosen)
{
	// The first panel and the attention text start out visible, so the dialog has to hide them
	// itself. Buttons of different panels share places such as 50,150, so a wrong panel left
	// visible could take the tap.
	writeLayout("10_3_1_dialog/10_3_1_dialog", R"(
panel root 0,0 640x960 touchable
	text txt_title 320,800
	text txt_dialog 320,700
	text txt_attention 320,600 text=x
	panel btn_type1 0,0 640x0
		button btn_ok 50,150 40x40
	panel btn_type2 0,0 640x0
	panel btn_type3 0,0 640x0 !visible
		button btn_yes 50,150 40x40
		button btn_no 150,150 40x40
	panel btn_type4 0,0 640x0 !visible
		button btn_close 50,150 40x40
	panel btn_type5 0,0 640x0 !visible
		button btn_close_2 50,150 40x40
		button btn_guild 150,150 40x40
		button btn_open 250,150 40x40
	panel btn_type6 0,0 640x0 !visible
		button btn_guild_2 50,150 40x40
		button btn_open_2 150,150 40x40
		button btn_close_3 250,150 40x40
)");
	// Each title is its message's own number, so the title on the screen tells which message was
	// chosen. JSON reads the two backslashes as one, so the message holds a backslash and an n,
	// not a line break.
	write("jsondata/DialogMessageData.json", R"({"56": {"title": "56", "message": "a\\nb"}, "57": {"title": "57"},
		"54": {"title": "54"}, "51": {"title": "51"}})");
	notices::observe("EVENT_CASTLE_DISCLOSURE_RANGE", {listener, &Listener::hearRange});

	constexpr int nothing = -100;
	// The range in force isn't offered again: 0 offers 1 and 2, 1 offers 2, and 2 offers nothing,
	// while -1 offers all three. A button marked "nothing" closes the dialog without a notice.
	struct Case {
		int current;
		const char* title;
		std::vector<std::pair<const char*, int>> choices;
	} const cases[]{{0, "56", {{"btn_guild_2", 1}, {"btn_open_2", 2}, {"btn_close_3", nothing}}},
	                {1, "57", {{"btn_yes", 2}, {"btn_no", nothing}}},
	                {2, "54", {{"btn_close", nothing}}},
	                {-1, "51", {{"btn_close_2", 0}, {"btn_guild", 1}, {"btn_open", 2}}}};
	for (const Case& test : cases)
		for (const auto& [button, range] : test.choices) {
			// Without this, a button that sends nothing would seem to send the range of the tap
			// before. A tap closes the dialog, so each button gets a new one.
			listener->last = nothing;
			const Ref<CastleRangeDialogLayer> dialog = CastleRangeDialogLayer::create(test.current);
			dialog->show();
			open();
			EXPECT_EQ(as<TextWidget>(robot.find("txt_title"))->getText(), test.title);
			EXPECT_FALSE(robot.find("txt_attention"));
			EXPECT_FALSE(robot.find("btn_ok"));
			ASSERT_TRUE(robot.tap(button)) << button;
			EXPECT_EQ(listener->last, range) << button;
			EXPECT_FALSE(dialog->getParent());
		}
}

TEST_F(SmallDialogsTest, SortChooserHandsOnTheButton)
{
	writeLayout("11_5_2_sort_dialog_1/11_5_2_sort_dialog_1_1",
	            "panel root 0,0 640x960\n\tbutton btn_x_closed 50,50 40x40 tag=3\n\tbutton btn_sort_a5 150,50 40x40\n");
	writeLayout("11_5_3_sort_dialog_2/11_5_3_sort_dialog_2",
	            "panel root 0,0 640x960\n\tbutton btn_x_closed 50,50 40x40\n\tbutton btn_sort_b6 150,50 40x40\n");
	// The layouts give the sort buttons no tag. The chooser numbers them by type, from 100 or 200:
	// a5 becomes 104 and b6 becomes 205. The close button keeps the 3 from its layout.
	struct {
		int type;
		const char* button;
		int tag;
	} const cases[]{{0, "btn_sort_a5", 104}, {1, "btn_sort_b6", 205}, {0, "btn_x_closed", 3}};
	for (const auto& [type, button, tag] : cases) {
		const Ref<SortSelectPopupLayer> chooser =
		    SortSelectPopupLayer::create(type, {listener, &Listener::hearButton}, {listener, &Listener::hearButton});
		chooser->show();
		open();
		robot.tap(button);
		EXPECT_EQ(listener->last, tag);
		EXPECT_FALSE(chooser->getParent());
	}
	EXPECT_TRUE(SortSelectPopupLayer::isHeikaSort(104));
	EXPECT_FALSE(SortSelectPopupLayer::isHeikaSort(205));
	EXPECT_TRUE(SortSelectPopupLayer::isParameterSort(205));
	EXPECT_FALSE(SortSelectPopupLayer::isParameterSort(206));
}

TEST_F(SmallDialogsTest, DeckStripShowsCardsAndTheirDetails)
{
	std::string layout = "panel root 0,0 640x960\n";
	for (int i = 1; i <= 5; ++i) {
		layout += format("\timage img_card%d %d,500 90x200\n\t\ttext txt_busho_name 0,0\n\t\ttext txt_busho_lebel 0,0\n"
		                 "\t\ttext txt_parameter_1 0,0\n",
		                 i, i * 100);
		for (int view = 1; view <= 3; ++view)
			layout += format("\t\timage img_parameter_%d 0,0\n", view);
	}
	writeLayout("5_4_2_user_info/deck_base_parts", layout);
	// Only the second card names this picture, and its width of 7 tells it from the slot's 90.
	writePicture("publicimg/c/vartical/t_7.png", 7, 9);
	const Ref<Array> cards = Array::create();
	for (int i = 1; i <= 3; ++i) {
		const Ref<Dictionary> record = Dictionary::create();
		record->set("name", "武将" + std::to_string(i));
		record->set("lvl", i * 10.0);
		record->set("atk", i * 100.0);
		record->set("gra_id", i == 2 ? 7.0 : 0.0);
		cards->append(CardData::create(record.get()));
	}
	const Ref<DeckInfoLayer> deck = DeckInfoLayer::createWithCardDataArray(cards);
	scene->addChild(deck);
	// Joins the numbers of the visible views as digits: 2 is the second alone, 12 would be two at
	// once, and 0 none.
	const auto getShownView = [&] {
		int shown = 0;
		for (int view = 1; view <= 3; ++view)
			if (robot.find("img_card2")->getByName(format("img_parameter_%d", view))->isVisible())
				shown = shown * 10 + view;
		return shown;
	};
	EXPECT_EQ(robot.find("img_card3")->getByName<TextWidget>("txt_busho_name")->getText(), "武将3");
	EXPECT_EQ(robot.find("img_card3")->getByName<TextWidget>("txt_busho_lebel")->getText(), "Lv. 30");
	EXPECT_EQ(robot.find("img_card2")->getByName<TextWidget>("txt_parameter_1")->getText(), "200");
	EXPECT_EQ(as<ImageView>(robot.find("img_card2"))->getFrame().rect.width, 7);
	EXPECT_FALSE(robot.find("img_card4"));
	std::vector<int> views;
	// Step 0 shows the first view. One step past 3 goes round to 1, and one back from 1 goes round
	// to 3.
	for (const int step : {0, 1, 1, 1, -1}) {
		deck->changeValue(step);
		views.push_back(getShownView());
	}
	EXPECT_THAT(views, testing::ElementsAre(1, 2, 3, 1, 3));

	// The middle of the fourth slot, at 4 * 100, while there are only three cards.
	robot.tap({400, 500});
	EXPECT_FALSE(deck->getChildByTag(DeckInfoLayer::detailsTag)) << "a slot without a card";
}

TEST_F(SmallDialogsTest, GameServiceStaysOpenUntilItIsClosed)
{
	writeLayout("11_1_3_google_play/11_1_3_google_play",
	            "panel root 0,0 640x960\n\tbutton btn_close 50,50 40x40\n\tbutton btn_achievement 150,50 40x40\n"
	            "\tbutton btn_leaderboard 250,50 40x40\n");
	const Ref<GooglePlayDialogLayer> dialog = GooglePlayDialogLayer::create();
	scene->addChild(dialog);
	open();
	robot.tap("btn_achievement");
	robot.tap("btn_leaderboard");
	EXPECT_TRUE(dialog->getParent());
	robot.tap("btn_close");
	EXPECT_FALSE(dialog->getParent());
}

} // namespace
