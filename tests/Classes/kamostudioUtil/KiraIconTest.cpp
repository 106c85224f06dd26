/*
 * Checks the sparkle laid over card pictures, either as a layer on a widget or node, or as a bone
 * inside an armature. The first argument of the add functions is the switch: with 0 nothing is
 * added, and addKiraIcon also takes away a sparkle that is there; with 1 the kind given second is
 * added. They answer null where nothing new was added. A layer sits in the middle of its target,
 * and a picture keeps only one.
 */
#include "Classes/kamostudioUtil/KiraIcon.h"

#include "Classes/kamostudioUtil/KiraIconAnim.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/ToolkitTest.h"

namespace {

class KiraIconTest : public ToolkitTest {
protected:
	KiraIconTest()
	{
		// Only kinds 1 and 4 get a file; the armature test relies on kind 2 having none.
		for (const char* name : {"card_kira_anim1", "card_kira_anim4"})
			writeArmature("anime/", name);
	}
};

TEST_F(KiraIconTest, KeepsOneSparkleOnAPicture)
{
	const Ref<ImageView> picture = ImageView::create();
	picture->setName("img_card");
	picture->setSize(100, 140);
	picture->setAnchorPoint(0, 0);
	const Ref<Panel> panel = Panel::create();
	panel->addChild(picture);

	KiraIcon::addKiraIcon(0, 4, panel, "img_card");
	EXPECT_EQ(KiraIcon::addKiraIcon(1, 4, panel, "img_other"), nullptr);
	const KiraIcon* const icon = KiraIcon::addKiraIcon(1, 4, panel, "img_card");
	ASSERT_TRUE(icon);
	EXPECT_EQ(icon->getPosition(), Point(50, 70));
	EXPECT_EQ(KiraIcon::addKiraIcon(1, 4, picture), nullptr) << "it is there already";
	EXPECT_TRUE(KiraIcon::addKiraIcon(1, 1, picture));
	EXPECT_EQ(picture->getNodes().size(), 1u) << "another kind takes its place";
	EXPECT_TRUE(KiraIcon::checkIcon(1, panel, "img_card"));
	EXPECT_TRUE(KiraIcon::addKiraIcon(1, 6, picture)) << "an unknown kind is an empty layer";
	EXPECT_EQ(KiraIcon::getAnimFilename(5), KiraIcon::getAnimFilename(4));
	KiraIcon::addKiraIcon(0, 1, panel, "img_card");
	EXPECT_EQ(picture->getNodes().size(), 0u);

	const Ref<Node> plain = Node::create();
	plain->setContentSize(60, 80);
	// The anchor at the far corner must not shift the sparkle: half of 60 by 80 is 30, 40.
	plain->setAnchorPoint(1, 1);
	EXPECT_EQ(KiraIcon::addKiraIconLayer(1, 1, plain)->getPosition(), Point(30, 40)) << "the middle of any node";
	const LogCatcher log;
	// A name can be looked up in a layout group, but not in a plain node.
	EXPECT_EQ(KiraIcon::addKiraIconLayer(1, 1, plain, "img_card"), nullptr);
	EXPECT_TRUE(log.has("addKiraIconLayer"));
	const Ref<LayoutGroup> group = LayoutGroup::create();
	group->addWidget(panel);
	EXPECT_TRUE(KiraIcon::addKiraIconLayer(1, 1, group, "img_card"));
}

TEST_F(KiraIconTest, RunsByItselfOnStageAndByHandElsewhere)
{
	const Ref<KiraIcon> icon = KiraIcon::create(1);
	const auto* const armature = icon->getChildByTag<Armature>(KiraIcon::armatureTag);
	// Off stage the caller drives the sparkle: 0.1 s moves it 3 frames. On stage it runs with the
	// clock, and the same call is ignored.
	icon->updateArmature(0.1f);
	EXPECT_EQ(armature->getFrame(), 3);
	scene->addChild(icon);
	stage->runFrames(3);
	const int frame = armature->getFrame();
	EXPECT_GT(frame, 3);
	icon->updateArmature(1);
	EXPECT_EQ(armature->getFrame(), frame) << "never at double speed";
}

TEST_F(KiraIconTest, FollowsACardInAnArmature)
{
	armatures::load(writeArmature("anime/", "draw"));
	const Ref<Armature> draw = Armature::create("draw");
	EXPECT_EQ(KiraIconAnim::addKiraIconAnim(0, 1, draw, "body", "kira_1"), nullptr);
	EXPECT_EQ(KiraIconAnim::addKiraIconAnim(1, 1, draw, "arm", "kira_1"), nullptr);
	EXPECT_EQ(KiraIconAnim::addKiraIconAnim(1, 2, draw, "body", "kira_1"), nullptr) << "its file is missing";
	// The failed attempts must not leave an empty bone behind.
	EXPECT_EQ(draw->getBone("kira_1"), nullptr);
	ASSERT_TRUE(KiraIconAnim::addKiraIconAnim(1, 1, draw, "body", "kira_1", 100));
	const auto* const sparkle = as<Armature>(draw->getBone("kira_1")->getDisplay(0));
	EXPECT_TRUE(sparkle->isComplete()) << "it waits for the start";
	// There is no bone kira_2, so this start has to pass without effect.
	KiraIconAnim::startKiraIconAnim(draw, "kira_2");
	KiraIconAnim::startKiraIconAnim(draw, "kira_1");
	EXPECT_EQ(sparkle->getMovement(), "anim1");
}

} // namespace
