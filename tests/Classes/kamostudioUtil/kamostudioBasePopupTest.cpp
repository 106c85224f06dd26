/*
 * Checks the popup from three sides: what a dictionary makes of a layout, which presses get
 * through to a listener, and how many frames closing takes. The static setters write into spec;
 * show() hands it to the popup together with the layout, so entries are set before that call.
 * Presses arrive as notices, which the fixture's listener counts.
 */
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "tests/Classes/layer/PopupTest.h"

namespace {

class kamostudioBasePopupTest : public PopupTest {
protected:
	struct Listener : Object {
		int pressed = 0, lastTag = 0;
		void listen(Object* sender)
		{
			++pressed;
			lastTag = as<Widget>(sender)->getTag();
		}
	};

	kamostudioBasePopupTest()
	{
		notices::observe("EVENT_KAMOSTUDIOBASEPOPUP_PUSHBTN2", {listener, &Listener::listen});
		kamostudioBasePopup::setView({}, {"btn_type1"}, spec);
		kamostudioBasePopup::setButton("button2", "btn_ok", 77, spec);
	}
	void show() const
	{
		popup->setDialogWithViewName(getLayoutFile("12_1_1_dialog"), spec);
		scene->addChild(popup);
	}

	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	const Ref<Dictionary> spec = Dictionary::create();
	const Ref<Listener> listener{new Listener};
};

TEST_F(kamostudioBasePopupTest, FillsTheLayoutAsTheDictionarySays)
{
	const std::string picture = writePicture("face.png", 33, 44);
	// Drops the button the constructor set, so the layout is filled from this test's entries
	// alone.
	spec->clear();
	// The first list removes and the second shows. btn_type2 is in both and ends up removed;
	// btn_type4 is in neither and stays in the tree, but hidden.
	kamostudioBasePopup::setView({"btn_type3", "btn_x", "btn_type2", "btn_nowhere"}, {"btn_type1", "btn_type2"}, spec);
	kamostudioBasePopup::setButton("button1", "btn_nowhere", {}, spec);
	kamostudioBasePopup::setButton("button3", "btn_nowhere2", {}, spec);
	kamostudioBasePopup::setText("txt_title", "100%d", spec);
	kamostudioBasePopup::setImage("img_item1", picture, "0", spec);
	// setText() returns the entry it made, so the box can be added afterwards. At 24 a character,
	// 80 holds three (72) but not four (96), so the seven characters need three lines.
	const Ref<Dictionary> wrapped = kamostudioBasePopup::setText("txt_dialog", "戦国の世の物語", spec);
	wrapped->set("width", 80);
	wrapped->set("height", 1.5);
	wrapped->set("ofsx", 5);
	wrapped->set("ofsy", -7.9);
	spec->set("txt_attention", Dictionary::create()); // no type
	show();

	EXPECT_EQ(popup->getDialogPartsWidget("btn_type3"), nullptr);
	EXPECT_EQ(popup->getDialogPartsWidget("btn_type2"), nullptr) << "removed before it could be shown";
	EXPECT_EQ(popup->getDialogPartsWidget("btn_x"), nullptr);
	EXPECT_TRUE(popup->getDialogPartsWidget("btn_type1")->isVisible());
	EXPECT_FALSE(popup->getDialogPartsWidget("btn_type4")->isVisible());
	EXPECT_EQ(as<TextWidget>(popup->getDialogPartsWidget("txt_title"))->getText(), "100%d");
	EXPECT_EQ(as<ImageView>(popup->getDialogPartsWidget("img_item1"))->getFrame().rect.width, 33);
	EXPECT_TRUE(robot.log().has("ボタンが拾えなかった"));
	EXPECT_TRUE(robot.log().has("ボタンが拾えなかった3"));

	// Wrapped text isn't drawn by the layout's label, which is hidden, but by a node attached to
	// the label's parent.
	const Widget* const label = popup->getDialogPartsWidget("txt_dialog");
	EXPECT_FALSE(label->isVisible());
	const std::vector<Ref<Node>> nodes = as<Widget>(label->getParent())->getNodes();
	ASSERT_EQ(nodes.size(), 1u);
	EXPECT_EQ(nodes[0]->getPosition(), Point(65, 633));
	EXPECT_EQ(nodes[0]->getAnchorPoint(), Point(0, 1));
	EXPECT_GT(nodes[0]->getContentSize().height, 2 * 24) << "three characters a line";
	EXPECT_LE(nodes[0]->getContentSize().width, 80);
}

TEST_F(kamostudioBasePopupTest, TakesOnePressInHalfASecondAndNoneWhileItMoves)
{
	EXPECT_EQ(popup->getDialogPartsWidget("btn_ok"), nullptr);
	show();
	EXPECT_TRUE(UIWidgetUtil::isShowedKamoStudioBasePopup());
	stage->runFrames(2);
	const Point button = popup->toWorld({320, 150});
	robot.tap(button);
	EXPECT_EQ(listener->pressed, 0) << "it still grows";

	open();
	robot.tap("btn_ok");
	EXPECT_EQ(listener->pressed, 1);
	EXPECT_EQ(listener->lastTag, 77);
	robot.tap("btn_ok");
	EXPECT_EQ(listener->pressed, 1);
	EXPECT_TRUE(robot.log().has("kamostudioBasePopup::button2_push pushbtnwait"));
	robot.seconds(0.5);
	robot.tap("btn_ok");
	EXPECT_EQ(listener->pressed, 2);

	// The half second must run out first, or the next press would be refused for coming too soon
	// and not for the fading.
	robot.seconds(0.5);
	popup->setFadeOut();
	stage->press(0, button);
	stage->release(0, button);
	EXPECT_EQ(listener->pressed, 2);
	EXPECT_TRUE(robot.log().has("kamostudioBasePopup::button2_push fadeouted"));
	robot.seconds(0.1);
	EXPECT_FALSE(popup->isVisible());
	EXPECT_EQ(popup->getParent(), scene.get()) << "hidden, not removed";
	popup->removeFromParent();
	EXPECT_FALSE(UIWidgetUtil::isShowedKamoStudioBasePopup());
}

TEST_F(kamostudioBasePopupTest, ClosesInTheGivenTime)
{
	// At thirty frames a second 0.2 s is six frames. A negative time stands for a default of 0.1
	// s, three frames, and zero closes in the next frame.
	struct {
		float seconds;
		int frames;
	} const cases[]{{-1, 3}, {0, 1}, {0.2f, 6}};
	for (const auto& [seconds, frames] : cases) {
		const Ref<kamostudioBasePopup> closing = kamostudioBasePopup::create();
		closing->setDialogWithViewName(getLayoutFile("missing"));
		scene->addChild(closing);
		open();
		closing->closePopup(seconds);
		EXPECT_TRUE(closing->getParent());
		// Stopping one frame short catches a popup that goes too early as well as one that goes
		// too late.
		stage->runFrames(frames - 1);
		EXPECT_TRUE(closing->getParent()) << seconds;
		stage->runFrames(1);
		EXPECT_FALSE(closing->getParent()) << seconds;
	}
}

} // namespace
