/*
 * Checks the tree of nodes in two parts. The first builds small trees without a stage and compares
 * places in the world, the order of siblings and the opacity and colour handed down. The second
 * hangs recorders into the scene of a hidden stage and compares the text they leave in heard,
 * which tells the order of entering, leaving and drawing. takeHeard() empties that text, so each
 * check covers only what came since the last one.
 */
#include "engine/scene/Node.h"

#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "tests/engine/scene/OnStage.h"

namespace engine {
namespace {

void expectNear(Point actual, Point expected)
{
	EXPECT_NEAR(actual.x, expected.x, 1e-3);
	EXPECT_NEAR(actual.y, expected.y, 1e-3);
}

std::string getTags(const std::vector<Ref<Node>>& nodes)
{
	// A space follows every tag, the last one too, so expected lists end in a space.
	std::string tags;
	for (const Ref<Node>& node : nodes)
		tags += std::to_string(node->getTag()) + " ";
	return tags;
}

Ref<Node> makeNode(int tag)
{
	Ref<Node> node = Node::create();
	node->setTag(tag);
	return node;
}

TEST(Node, ChildrenCountFromTheLowerLeftCorner)
{
	const Ref<Node> node = Node::create();
	node->setPosition(100, 200);
	node->setContentSize(40, 20);
	expectNear(node->toWorld({0, 0}), {100, 200});
	// The position is where the anchor lies, so the corner moves back by half the size: 100 - 20
	// and 200 - 10.
	node->setAnchorPoint(0.5f, 0.5f);
	expectNear(node->toWorld({0, 0}), {80, 190});
	node->setContentSize(0, 0); // as widgets have it: children count from the anchor
	expectNear(node->toWorld({0, 0}), {100, 200});
}

TEST(Node, TurnsClockwiseAroundItsAnchor)
{
	const Ref<Node> node = Node::create();
	node->setPosition(10, 10);
	node->setContentSize(4, 2);
	node->setAnchorPoint(0.5f, 0.5f);
	node->setRotation(90);
	expectNear(node->toWorld({2, 1}), {10, 10});
	expectNear(node->toWorld({2, 2}), {11, 10}); // what was above lies to the right
	node->setScale(2, 1);
	// The point lies 2 to the right of the anchor. Scaling comes before turning: 2 becomes 4, and
	// a clockwise quarter turn makes right into down, 10 - 4 = 6.
	expectNear(node->toWorld({4, 1}), {10, 6});

	const Ref<Node> child = Node::create();
	child->setPosition(1, 1);
	node->addChild(child);
	expectNear(child->toNode(child->toWorld({3, 7})), {3, 7});
}

TEST(Node, LayersLieByTheirCornerWhateverTheAnchor)
{
	const Ref<Layer> layer = Layer::create();
	EXPECT_EQ(layer->getContentSize(), Size(640, 960));
	expectNear(layer->toWorld({0, 0}), {0, 0});

	layer->setAnchorPoint(0.5f, 0);
	layer->setContentSize(640, 0);
	expectNear(layer->toWorld({0, 0}), {0, 0});
	// The anchor doesn't shift a layer but is still the fixed point of its scaling: the corner
	// lies 320 × 0.5 = 160 left of the middle at 320.
	layer->setScale(0.5f); // grows from its bottom middle
	expectNear(layer->toWorld({0, 0}), {160, 0});
	expectNear(layer->toWorld({320, 0}), {320, 0});
}

TEST(Node, KeepsSiblingsInDrawingOrder)
{
	const Ref<Node> parent = Node::create();
	const Ref<Node> back = makeNode(9);
	parent->addChild(makeNode(1), 0);
	parent->addChild(makeNode(2), 5);
	parent->addChild(makeNode(3), 0);
	parent->addChild(back, -1);
	// The third argument replaces the tag 4, so this child is listed as 7.
	parent->addChild(makeNode(4), 0, 7);
	EXPECT_EQ(getTags(parent->getChildren()), "9 1 3 7 2 ");

	// No Ref here holds this node, so the last check relies on removed children outliving the call
	// that removes them.
	Node* const first = parent->getChildByTag(1);
	first->setZOrder(9'999'999);
	EXPECT_EQ(getTags(parent->getChildren()), "9 3 7 2 1 ");
	// Level with 2 now, but added later, so it comes after it.
	back->setZOrder(5);
	EXPECT_EQ(getTags(parent->getChildren()), "3 7 2 9 1 ");
	first->setZOrder(0); // among equals it is the oldest
	EXPECT_EQ(getTags(parent->getChildren()), "1 3 7 2 9 ");
	EXPECT_EQ(parent->getChildByTag(8), nullptr);

	parent->removeChildByTag(7);
	parent->removeChildByTag(7);
	parent->removeChild(nullptr);
	parent->addChild(nullptr);
	EXPECT_EQ(parent->getChildrenCount(), 4);
	parent->removeAllChildren();
	EXPECT_EQ(parent->getChildrenCount(), 0);
	EXPECT_EQ(first->getParent(), nullptr);
}

TEST(Node, RefusesToHangBelowItself)
{
	const LogCatcher log;
	const Ref<Node> parent = Node::create(), child = Node::create();
	parent->addChild(child);
	// Either call would close a ring of parents. Both are refused with a line in the log, and the
	// tree stays as it was.
	child->addChild(parent);
	parent->addChild(parent);
	EXPECT_EQ(parent->getParent(), nullptr);
	EXPECT_EQ(log.count("below itself"), 2);
}

TEST(Node, KeepsItsPlaceInTheWorldWhenItMoves)
{
	const Ref<Node> root = Node::create(), from = Node::create(), to = Node::create(), node = Node::create();
	root->addChild(from);
	root->addChild(to);
	from->setPosition(30, 40);
	from->setRotation(30);
	from->setScale(2);
	to->setPosition(-5, 7);
	to->setRotation(-70);
	to->setScale(0.5f);
	node->setContentSize(10, 20);
	node->setAnchorPoint(0.5f, 0.25f);
	node->setScale(-1, 1);
	node->setPosition(3, 4);
	from->addChild(node);

	// Two points pin down place, turn and size but not mirroring, hence the extra check that the
	// scale in x stays negative. The parents scale evenly: an uneven scale under a turn would skew
	// the node, which turn and scale alone can't express.
	const Point corner = node->toWorld({0, 0}), other = node->toWorld({10, 20});
	node->moveTo(to, 3);
	EXPECT_EQ(node->getParent(), to);
	EXPECT_EQ(node->getZOrder(), 3);
	EXPECT_LT(node->getScaleX(), 0);
	expectNear(node->toWorld({0, 0}), corner);
	expectNear(node->toWorld({10, 20}), other);
}

TEST(Node, HandsDownOpacityAndColourOnlyWhileCascading)
{
	const Ref<Node> top = Node::create(), middle = Node::create(), low = Node::create();
	top->addChild(middle);
	middle->addChild(low);
	top->setOpacity(0);
	EXPECT_EQ(middle->getShownOpacity(), 255) << "a transparent holder shows its children";

	top->setOpacity(128);
	top->setCascadeOpacity(true);
	middle->setOpacity(100);
	// 100 × 128 / 255, rounded down to 50. The node's own value stays 100, and what is handed down
	// is worked out apart from it.
	EXPECT_EQ(middle->getShownOpacity(), 50);
	EXPECT_EQ(middle->getOpacity(), 100);
	EXPECT_EQ(low->getShownOpacity(), 255) << "a node without the switch ends the chain";
	middle->setCascadeOpacity(true);
	EXPECT_EQ(low->getShownOpacity(), 50);
	top->setCascadeOpacity(false);
	EXPECT_EQ(low->getShownOpacity(), 100);

	top->setColor({255, 0, 128});
	top->setCascadeColor(true);
	EXPECT_EQ(middle->getShownColor(), Color(255, 0, 128));
	middle->removeFromParent();
	EXPECT_EQ(middle->getShownColor(), Color());
	frameEnd::letGo();
}

TEST(Node, HangsWithoutBeingAChild)
{
	class Holder : public Node {
	public:
		using Node::hang;
	};
	const Ref<Node> display = Node::create();
	Transform place{1, 0, 0, 1, 10, 20};
	{
		const Ref<Holder> holder(new Holder);
		holder->setPosition(100, 100);
		holder->setCascadeOpacity(true);
		// The place goes in by pointer, so it is declared outside the block and outlives the
		// holder. It adds to both positions: 100 + 10 + 1 and 100 + 20 + 2.
		holder->hang(display, &place);
		display->setPosition(1, 2);
		expectNear(display->toWorld({0, 0}), {111, 122});
		holder->setOpacity(51);
		EXPECT_EQ(display->getShownOpacity(), 51);
		EXPECT_EQ(holder->getChildrenCount(), 0);

		display->removeFromParent();
		EXPECT_EQ(display->getParent(), nullptr);
		// Hung up again so that the holder ends while the node still hangs from it; the node must
		// not be left with a parent that is gone.
		holder->hang(display, &place);
	}
	EXPECT_EQ(display->getParent(), nullptr);
	EXPECT_EQ(display->getShownOpacity(), 255);
}

// --- entering and leaving --------------------------------------------------------------------------------------------

using Entering = OnStage;

TEST_F(Entering, BothHooksComeInsideTheAddCall)
{
	const auto parent = record("a"), child = record("b"), late = record("c");
	parent->addChild(child);
	EXPECT_EQ(takeHeard(), "");
	// The whole branch enters, parents first, before the first finish comes.
	scene->addChild(parent);
	EXPECT_EQ(takeHeard(), "a:enter b:enter a:finish b:finish");
	child->addChild(late);
	EXPECT_EQ(takeHeard(), "c:enter c:finish");
	scene->removeChild(parent);
	EXPECT_EQ(takeHeard(), "a:exit b:exit c:exit");
	scene->addChild(parent);
	EXPECT_EQ(takeHeard(), "a:enter b:enter c:enter a:finish b:finish c:finish");
}

TEST_F(Entering, EachHookComesOnceWhereverAParentAddsItsChildren)
{
	const auto parent = record("a");
	// The three moments differ in who brings the child in: "1" is there before the parent passes
	// entering on, "2" joins a parent that has just entered, and "3" comes between entering and
	// finishing. At each of them a hook could be missed or come twice.
	const auto add = [&](const char* name) { return [&parent, name] { parent->addChild(record(name)); }; };
	parent->beforeEnter = add("1");
	parent->afterEnter = add("2");
	parent->beforeFinish = add("3");
	scene->addChild(parent);
	for (const char* name : {"1", "2", "3"})
		for (const char* event : {":enter", ":finish"}) {
			const std::size_t first = heard.find(name + std::string(event));
			ASSERT_NE(first, std::string::npos) << name << event;
			EXPECT_EQ(heard.find(name + std::string(event), first + 1), std::string::npos) << name << event;
		}
	takeHeard();
}

TEST_F(Entering, ANodeMayRemoveItselfOrItsParentInAnyHook)
{
	const auto parent = record("a"), child = record("b"), sibling = record("c");
	parent->addChild(child);
	parent->addChild(sibling);
	// This happens while the parent is still bringing in its children. Those that had entered get
	// their exit, the sibling never enters, and no finish follows.
	child->afterEnter = [&] { parent->removeFromParent(); };
	scene->addChild(parent);
	EXPECT_EQ(takeHeard(), "a:enter b:enter a:exit b:exit");
	EXPECT_FALSE(sibling->isOnStage());

	child->afterEnter = [&] { child->removeFromParent(); };
	// Removing a node that is already leaving does nothing more: one exit for b, and the sibling
	// still enters.
	child->afterExit = [&] { child->removeFromParent(); };
	scene->addChild(parent);
	EXPECT_EQ(takeHeard(), "a:enter b:enter b:exit c:enter a:finish c:finish");
}

TEST_F(Entering, WhatLeavesLivesUntilTheFrameEnds)
{
	auto node = record("a");
	node->tellsEnd = true;
	// Captures a plain pointer, since a Ref inside the node's own function would keep the node
	// alive for good. With the test's Ref dropped below, the scene holds the node, and the removal
	// happens while the node's own code runs.
	node->onUpdate = [self = node.get()] {
		self->removeFromParent();
		EXPECT_EQ(takeHeard(), "a:exit");
		self->setTag(5); // its code goes on
	};
	node->scheduleUpdate();
	scene->addChild(node);
	node = nullptr;
	takeHeard();
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "a:gone");
}

TEST_F(Entering, DrawsChildrenBehindAndInFront)
{
	const auto parent = record("a");
	const auto add = [&](const char* name, int z) {
		const auto child = record(name);
		child->tellsDrawing = true;
		parent->addChild(child, z);
		return child;
	};
	parent->tellsDrawing = true;
	add("front", 0);
	add("behind", -1);
	const auto hidden = add("hidden", 1);
	hidden->setVisible(false);
	// Only setVisible(false) keeps a node from being drawn; with opacity 0 the parent still gets
	// its call, and so do its children.
	parent->setOpacity(0);
	scene->addChild(parent);
	takeHeard();
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "behind:draw a:draw front:draw");
}

} // namespace
} // namespace engine
