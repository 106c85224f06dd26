/*
 * Tests the life of counted objects: strong and weak references, objects on the stack, casts,
 * callbacks and objects kept until the end of a frame. Most tests hang a function on an object's
 * destructor and look from there at what references and callbacks still do. Setting the last Ref
 * to null runs that destructor at once, so the checks can follow directly.
 */
#include "engine/base/Array.h"
#include "engine/base/Callback.h"
#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/base/Values.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <sys/wait.h>

using namespace engine;

namespace {

/// Calls back from its destructor.
class Dying : public Object {
public:
	// Runs in the destructor's body, when the count has already dropped but the members are still
	// usable.
	std::function<void(Dying*)> last;
	~Dying() override
	{
		if (last)
			last(this);
	}
	void tap() { ++taps; }
	int double_(int number) { return 2 * number; }
	int taps = 0;
};

class Named final : public Dying {
public:
	bool init(bool works) { return works; }
};

} // namespace

TEST(Object, WeaksAreNullBeforeTheDestructorRuns)
{
	Ref<Dying> object(new Dying);
	const Weak<Dying> early(object);
	Weak<Dying> late;
	bool wasNull = false;
	object->last = [&](Dying* self) {
		wasNull = !early && early.get() == nullptr;
		// A weak reference made this late must be null as well, or it would point to freed memory
		// after the destructor.
		late = self;
		wasNull = wasNull && !late;
	};
	EXPECT_EQ(early.get(), object.get());
	object = nullptr;
	EXPECT_TRUE(wasNull);
	EXPECT_FALSE(late);
}

TEST(Object, RefsMadeInADestructorDontDeleteTwice)
{
	int destroyed = 0;
	Ref<Dying> object(new Dying);
	object->last = [&](Dying* self) {
		++destroyed;
		// Its end brings the owner count back to zero inside the destructor, which must not start
		// a second deletion.
		const Ref<Dying> again(self);
		Callback<>(self, &Dying::tap)(); // its target has gone: nobody is called
		EXPECT_EQ(self->taps, 0);
	};
	object = nullptr;
	EXPECT_EQ(destroyed, 1);
}

TEST(Object, OnTheStackItOutlivesItsRefsAndTellsOfThoseThatOutliveIt)
{
	int destroyed = 0;
	{
		Dying object;
		object.last = [&](Dying*) { ++destroyed; };
		Callback<>(&object, &Dying::tap)();
		{
			// The count returns to zero here, yet an object on the stack is destroyed only by its
			// scope.
			const Ref<Object> brief(&object);
		}
		EXPECT_EQ(object.taps, 1);
		EXPECT_EQ(destroyed, 0);
	}
	EXPECT_EQ(destroyed, 1);

	const LogCatcher log;
	alignas(Ref<Object>) std::byte late[sizeof(Ref<Object>)]; // never destroyed, as it would touch what has gone
	{
		Dying object;
		// Built in raw bytes, this Ref never gives up its ownership, so the object goes while it
		// still has an owner, which is logged as one warning.
		new (late) Ref<Object>(&object);
	}
	EXPECT_EQ(log.getWarnings().size(), 1u);
}

TEST(Object, HeapAndStackAreToldApartWhereTheStackHasNoLimit)
{
	// The limit counts from a program's start.
	setenv("SELF", std::filesystem::read_symlink("/proc/self/exe").c_str(), 1);
	// Runs this same program in a shell without a stack limit. The filter leaves out this test,
	// which would otherwise start itself for ever. Exit code 2 means that the limit could not be
	// lifted.
	const int status = std::system("ulimit -s unlimited 2>/dev/null || exit 2; "
	                               "\"$SELF\" --gtest_filter=-*NoLimit >/dev/null 2>&1");
	if (WIFEXITED(status) && WEXITSTATUS(status) == 2)
		GTEST_SKIP() << "This user may not lift the limit.";
	EXPECT_EQ(status, 0);
}

TEST(Object, FactoriesTypesAndNames)
{
	// When init returns false, make gives a null reference instead of a half-made object.
	EXPECT_FALSE(make<Named>(false));
	const Ref<Object> object = make<Named>(true);
	EXPECT_TRUE(is<Dying>(object));
	EXPECT_TRUE(is<Named>(object));
	EXPECT_TRUE(isExactly<Named>(object));
	EXPECT_FALSE(isExactly<Dying>(object));
	EXPECT_FALSE(is<Text>(object));
	EXPECT_EQ(as<Named>(object), object.get());
	EXPECT_EQ(as<Text>(object), nullptr);
	EXPECT_EQ(as<Named>(static_cast<Object*>(nullptr)), nullptr);
	EXPECT_EQ(object->getClassName(), "Named");
	EXPECT_EQ(Array::create()->getClassName(), "Array");
	// None of the checks and casts above has left an owner behind.
	EXPECT_EQ(object->getOwnerCount(), 1);
}

TEST(Object, CallbacksFollowTheirTargetAndKeepItDuringTheCall)
{
	const Callback<int, int> nothing;
	nothing(1, 2);
	EXPECT_FALSE(nothing);

	Ref<Dying> target(new Dying);
	const Callback<int, int> tap(target, &Dying::tap); // takes fewer arguments than it is given
	const Question<int, int> twice(target, &Dying::double_);
	tap(1, 2);
	EXPECT_EQ(target->taps, 1);
	EXPECT_EQ(twice(21), 42);
	EXPECT_EQ(tap, (Callback<int, int>(target, &Dying::tap)));
	EXPECT_FALSE(tap == nothing);
	const Ref<Named> derived(new Named);
	// tap is inherited, so both name the same method of the same object.
	EXPECT_EQ((Callback<>(derived, &Named::tap)), (Callback<>(Ref<Dying>(derived), &Dying::tap)));
	target = nullptr;
	tap(1, 2);
	// A question whose target has gone answers with 0; the plain callback above does nothing.
	EXPECT_EQ(twice(21), 0);
}

TEST(FrameEnd, KeepsObjectsUntilTheFrameHasEnded)
{
	std::string order;
	const auto makeDying = [&](std::function<void(Dying*)> last) {
		Ref<Dying> object(new Dying);
		object->last = std::move(last);
		return object;
	};
	Ref<Dying> inner = makeDying([&](Dying*) { order += "inner "; });
	Ref<Dying> outer = makeDying([&](Dying*) {
		order += "outer ";
		frameEnd::keep(std::exchange(inner, nullptr));
	});
	frameEnd::keep(std::exchange(outer, nullptr));
	EXPECT_EQ(order, "");
	// The outer object hands over the inner one while letGo is working, and the same call releases
	// that too.
	frameEnd::letGo();
	EXPECT_EQ(order, "outer inner ");
}
