/*
 * Tests how notices travel from a post to the registered listeners, and the list that can change
 * while it is walked. Listeners append what they hear to one shared string, so each expectation
 * checks both who was reached and in which order. Their react function runs inside the post, which
 * lets a test register, remove or destroy listeners halfway through.
 */
#include "engine/base/Notices.h"
#include "engine/base/Values.h"
#include "engine/base/WalkList.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string heard; // what all listeners heard, in order

class Listener : public Object {
public:
	explicit Listener(std::string name) : name_(std::move(name)) {}

	void hear(Object* object)
	{
		heard += name_ + (object ? ':' + textOf(object) : "") + ' ';
		if (react)
			react();
	}
	void hearOther(Object*) { heard += name_ + "-other "; }
	std::function<void()> react;

private:
	std::string name_;
};

class NoticesTest : public testing::Test {
protected:
	// The string outlives each test, so it is emptied before the next one starts.
	NoticesTest() { heard.clear(); }

	Ref<Listener> a{new Listener("a")}, b{new Listener("b")}, c{new Listener("c")};
};

} // namespace

TEST_F(NoticesTest, ReachObserversWithTheSameObjectOrNone)
{
	const Ref<Text> own = Text::create("own"), other = Text::create("other");
	notices::observe("x", {a, &Listener::hear});
	notices::observe("x", {b, &Listener::hear}, own);
	notices::post("x");
	// A post without an object reaches b too, and b is handed the object it registered with.
	EXPECT_EQ(heard, "a b:own ");
	heard.clear();
	notices::post("x", other);
	notices::post("x", own);
	notices::post("y", own);
	EXPECT_EQ(heard, "a:other a:own b:own ");
}

TEST_F(NoticesTest, OneRegistrationForEachTargetAndName)
{
	notices::observe("x", {a, &Listener::hear});
	notices::observe("y", {a, &Listener::hear});
	notices::observe("x", {b, &Listener::hear});
	// Observing the same name again replaces a's method but keeps its place before b.
	notices::observe("x", {a, &Listener::hearOther});
	notices::post("x");
	EXPECT_EQ(heard, "a-other b ");
	notices::ignore(c, "x");
	notices::ignore(a, "z");
	notices::ignore(a, "x");
	notices::post("x");
	notices::post("y");
	EXPECT_EQ(heard, "a-other b b a ");
	notices::ignoreAll(a);
	notices::post("y");
	EXPECT_EQ(heard, "a-other b b a ");
}

TEST_F(NoticesTest, APostReachesOnlyThoseWhoObservedBeforeAndStillDo)
{
	// The first answers by opening a second dialog, which observes the same name, and by closing itself.
	a->react = [&] {
		notices::observe("yes", {c, &Listener::hear});
		notices::ignore(b, "yes");
		// Registering again counts as new: b misses the post under way, and from then on comes
		// after c.
		notices::observe("yes", {b, &Listener::hear});
		notices::ignoreAll(a);
		// This drops the fixture's reference to the listener whose react is still running.
		a = nullptr;
	};
	notices::observe("yes", {a, &Listener::hear});
	notices::observe("yes", {b, &Listener::hear});
	notices::post("yes");
	EXPECT_EQ(heard, "a ");
	EXPECT_FALSE(a);
	notices::post("yes");
	EXPECT_EQ(heard, "a c b ");

	heard.clear();
	// b is still registered when its last owner lets go; the post then skips it.
	c->react = [&] { b = nullptr; };
	notices::post("yes");
	EXPECT_EQ(heard, "c ");
}

TEST_F(NoticesTest, PostsMayBeNested)
{
	int depth = 0;
	a->react = [&] {
		if (++depth < 3)
			notices::post("x");
		notices::ignore(a, "x");
	};
	notices::observe("x", {a, &Listener::hear});
	notices::observe("x", {b, &Listener::hear});
	notices::post("x");
	// Each post reaches a first, and a posts again before b has its turn. At depth 3 the posts
	// unwind, and each of the three still goes on to b.
	EXPECT_EQ(heard, "a a a b b b ");
}

/// What a registration held may itself observe and ignore when it goes; targets that never said good-bye are forgotten.
TEST_F(NoticesTest, GoneTargetsAndTheirObjectsAreForgotten)
{
	class Restless : public Object {
	public:
		explicit Restless(int& count) : count_(++count) {}
		~Restless() override
		{
			--count_;
			const Ref<Listener> last(new Listener("last"));
			for (int i = 0; i < 100; ++i)
				notices::observe("restless" + std::to_string(i), {last, &Listener::hear});
			notices::ignoreAll(last);
		}

	private:
		int& count_;
	};
	int alive = 0, most = 0;
	for (int i = 0; i < 1000; ++i) {
		const Ref<Listener> brief(new Listener("brief"));
		// The target dies at the end of each round, but its registration holds the Restless until
		// it is cleared out. The peak below 200 shows that this happens along the way, not after
		// all 1000.
		notices::observe("effect" + std::to_string(i), {brief, &Listener::hear}, Ref<Object>(new Restless(alive)));
		most = std::max(most, alive);
	}
	EXPECT_LT(most, 200);
	notices::post("effect999");
	EXPECT_EQ(heard, "");
}

TEST(WalkList, StaysWholeWhileRemovedValuesGo)
{
	struct Value {
		int number;
		std::shared_ptr<void> last;
	};
	WalkList<Value> list;
	std::string seen;
	const auto print = [&] {
		list.walk([&](const Value& value) { seen += std::to_string(value.number); });
		seen += ' ';
	};
	for (int i = 0; i < 6; ++i)
		list.add({i, std::shared_ptr<void>(nullptr, [&](void*) { print(); })});
	list.walk([&](Value& value) {
		if (value.number == 1)
			list.removeIf([](const Value& each) { return each.number % 2 == 1; });
		seen += std::to_string(value.number);
	});
	// The walk gives "0124": 1 is still readable after its removal, while 3 and 5 are skipped.
	// Only then do the three removed values go, each printing "024 ".
	EXPECT_EQ(seen, "0124024 024 024 ");
	list.removeIf([](const Value& each) { return each.number != 4; });
	EXPECT_EQ(seen, "0124024 024 024 4 4 ");
	EXPECT_EQ(list.find([](const Value& value) { return value.number == 0; }), nullptr);
	EXPECT_FALSE(list.isEmpty());
	// Empties the list while the string and the lambda that the deleters use still exist; both are
	// destroyed before the list is.
	list.removeIf([](const Value&) { return true; });
	EXPECT_TRUE(list.isEmpty());
}
