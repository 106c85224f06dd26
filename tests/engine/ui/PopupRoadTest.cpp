// A dialog from its layout to its end, the way all dialogs of the game go: its button's release opens the next dialog
// and destroys everything around that button.
#include "tests/engine/ui/LayoutFolder.h"

#include "engine/base/Notices.h"
#include "engine/scene/Action.h"

namespace engine {
namespace {

// This name is the link between the two classes: Popup posts it and Dialog observes it, without
// either calling the other.
constexpr const char* pushed = "PUSHBTN1";

/// What happened, in order.
std::vector<std::string> road;

void note(std::string what)
{
	road.push_back(std::move(what));
}

std::vector<std::string> takeRoad()
{
	return std::exchange(road, {});
}

/// A layout that grows out of the screen's middle and posts its button's notice.
class Popup : public Layer {
public:
	static Ref<Popup> create(const std::string& layout) { return make<Popup>(layout); }

	bool init(const std::string& layout)
	{
		// The node sits in the middle of the screen and the widgets are moved back by the same
		// amount, so scaling starts from the middle while layout coordinates still match the
		// screen at scale 1. The button at 320,240 appears at 320,456 while the scale is 0.1.
		root_ = Node::create();
		root_->setPosition(320, 480);
		addChild(root_);
		const Ref<LayoutGroup> widgets = LayoutGroup::create();
		widgets->addWidget(layouts::load(layout));
		widgets->setPosition(-320, -480);
		widgets->setTouchPriority(-128);
		root_->addChild(widgets);

		widgets->getByName("img_item")->removeFromParent();
		widgets->getByName("btn_type1")->setVisible(true);
		widgets->getByName<TextWidget>("txt_title")->setText("確認");
		widgets->getByName("btn_ok")->setTap({this, &Popup::push});

		// -130 comes before the -128 of the widgets, and touchBegan takes whatever arrives, so the
		// button gets nothing until onOpened stops the listening.
		listenToTouches(-130);
		root_->setScale(0.1f);
		root_->runAction(sequence(scaleTo(0.15f, 1), call({this, &Popup::onOpened})));
		return true;
	}

	bool touchBegan(Touch&) override { return true; }

	void onExit() override
	{
		Layer::onExit();
		root_->stopAllActions();
		stopListeningToTouches();
		// This also cancels the timer that push has just started, so "waited" must not turn up
		// once the popup has left.
		unscheduleAll();
		note("popup left");
	}
	~Popup() override { note("popup gone"); }

private:
	void onOpened()
	{
		stopListeningToTouches();
		note("open");
	}
	void push(Widget* button)
	{
		// Started before the post, since by the time the post returns the popup is off the stage.
		scheduleOnce({this, &Popup::allowPush}, 0.5f);
		notices::post(pushed, button);
		EXPECT_EQ(button->getName(), "btn_ok") << "button and popup outlive their own release";
		EXPECT_FALSE(isOnStage());
		note("posted");
	}
	void allowPush() { note("waited"); }

	Ref<Node> root_;
};

class Dialog : public Layer {
public:
	static Ref<Dialog> create(std::string name, const std::string& layout, Callback<Dialog*> answer)
	{
		return make<Dialog>(std::move(name), layout, std::move(answer));
	}
	bool init(std::string name, const std::string& layout, Callback<Dialog*> answer)
	{
		name_ = std::move(name);
		answer_ = std::move(answer);
		addChild(Popup::create(layout), 10000, 1234);
		// The second dialog gets here while the first one's notice is still being delivered. It
		// mustn't hear that notice, or "second answered" would show in the road.
		notices::observe(pushed, {this, &Dialog::hear});
		return true;
	}

	void onEnter() override
	{
		Layer::onEnter();
		note(name_ + " entered");
	}
	void onEnterTransitionDidFinish() override
	{
		Layer::onEnterTransitionDidFinish();
		note(name_ + " stands");
	}
	~Dialog() override { note(name_ + " gone"); }

private:
	void hear()
	{
		note(name_ + " answered");
		// The answer comes first, so the next dialog stands before this one leaves. Then this one
		// stops observing, or it would hear the next dialog's button too. Removal is last because
		// it takes away the popup whose push is still running. The second dialog has an empty
		// answer, and calling that must do nothing.
		answer_(this);
		notices::ignoreAll(this);
		removeFromParent();
	}

	std::string name_;
	Callback<Dialog*> answer_;
};

struct Owner : Object {
	void answer() { Stage::get().getRunningScene()->addChild(Dialog::create("second", layout, {})); }
	std::string layout;
};

TEST(PopupRoad, fromStartToEnd)
{
	using testing::ElementsAre;

	Robot robot;
	LayoutFolder folder;
	const Ref<Owner> owner(new Owner);
	owner->layout = folder.add("dialog.ExportJson", R"(
panel root 0,0 640x960 touchable
	text txt_title 320,700 align=center
	image img_item
	panel btn_type1 220,200 200x80 !visible
		button btn_ok 100,40 200x80 text=OK
)");
	const Ref<Scene> scene = Scene::create();
	robot.show(scene);

	scene->addChild(Dialog::create("first", owner->layout, {owner, &Owner::answer}));
	EXPECT_THAT(takeRoad(), ElementsAre("first entered", "first stands")) << "both inside the call";

	robot.frames();
	// The panel's 220,200 plus the button's 100,40.
	const Point ok{320, 240};
	robot.tap(ok);
	EXPECT_THAT(takeRoad(), testing::IsEmpty()) << "nothing can be touched while it opens";
	robot.seconds(0.15);
	EXPECT_THAT(takeRoad(), ElementsAre("open"));

	robot.stage().press(0, ok);
	robot.frames();
	robot.stage().release(0, ok);
	// Everything up to "posted" happens inside the release. "popup left" stands before "posted"
	// because the removal runs within the post.
	EXPECT_THAT(takeRoad(), ElementsAre("first answered", "second entered", "second stands", "popup left", "posted"));
	robot.frames();
	// The objects live until the frame ends. Which of the two goes first is left open.
	EXPECT_THAT(takeRoad(), testing::UnorderedElementsAre("first gone", "popup gone"));

	// Longer than the half second of the first popup's timer, so a surviving one would have left
	// "waited".
	robot.seconds(1);
	EXPECT_THAT(takeRoad(), ElementsAre("open")) << "the second one's; the first one waits for nothing any more";
	EXPECT_TRUE(robot.find("btn_ok"));
	EXPECT_EQ(scene->getChildrenCount(), 1);

	EXPECT_TRUE(robot.tap("btn_ok"));
	EXPECT_EQ(scene->getChildrenCount(), 0);
	takeRoad();
}

} // namespace
} // namespace engine
