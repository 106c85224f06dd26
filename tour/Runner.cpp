/*
 * Lists the registered tests by name and runs each in a forked child, several at a time. The
 * parent only starts children, collects their exit states and counts; the child sets up the test
 * framework for its single test and exits with the result.
 */
#include "tour/Runner.h"

#include "util/Game.h"

#include <gtest/gtest.h>

#include <iostream>
#include <map>
#include <sys/wait.h>
#include <unistd.h>

namespace {

/// Says nothing but what goes wrong.
class Failures : public testing::EmptyTestEventListener {
	void OnTestPartResult(const testing::TestPartResult& result) override
	{
		if (result.failed())
			std::cout << format("%s:%d: %s\n", result.file_name() ? result.file_name() : GTEST_FLAG_GET(filter).c_str(),
			                    result.line_number(), result.message())
			          << std::flush;
	}
};

int runOne(const std::string& name, const std::function<void(const std::string&)>& after)
{
	static constexpr unsigned mostSeconds = 900;
	// If the alarm goes off, its signal ends the child, and the parent reports it as crashed. Zero
	// sets no alarm.
	alarm(after ? 0 : mostSeconds); // a measurement draws every frame, and takes its time
	testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
	// `Release` hands the printer over to the caller, who must delete it. `Append` takes ownership
	// of the new one.
	delete listeners.Release(listeners.default_result_printer());
	listeners.Append(new Failures);
	GTEST_FLAG_SET(filter, name);
	const int result = RUN_ALL_TESTS();
	if (after)
		after(name);
	return result;
}

} // namespace

std::vector<std::string> runner::find(const std::vector<std::string>& beginnings)
{
	std::vector<std::string> names;
	const testing::UnitTest& all = *testing::UnitTest::GetInstance();
	for (int i = 0; i < all.total_test_suite_count(); ++i) {
		const testing::TestSuite& feature = *all.GetTestSuite(i);
		for (int j = 0; j < feature.total_test_count(); ++j) {
			const std::string name = format("%s.%s", feature.name(), feature.GetTestInfo(j)->name());
			if (beginnings.empty() ||
			    std::ranges::any_of(beginnings, [&](auto& each) { return name.starts_with(each); }))
				names.push_back(name);
		}
	}
	return names;
}

bool runner::run(const std::vector<std::string>& names, int jobs, const std::function<void(const std::string&)>& after)
{
	std::map<pid_t, std::string> running;
	int failed = 0;
	for (auto next = names.begin(); next != names.end() || !running.empty();) {
		// With 4 jobs and 10 names, four start at once, and each one that ends makes room for the
		// next. Fewer than one job counts as one.
		if (next != names.end() && std::ssize(running) < std::max(jobs, 1)) {
			const pid_t child = fork();
			// The child must exit here, or it would go on with the parent's loop and fork walks
			// itself.
			if (child == 0)
				std::exit(runOne(*next, after));
			running[child] = *next++;
			continue;
		}
		int status = 0;
		const auto ended = running.extract(wait(&status));
		if (!ended)
			return false;
		failed += status != 0;
		// The line is flushed, so the next fork doesn't copy unprinted text into the child.
		std::cout << (status == 0           ? "ok       "
		              : WIFSIGNALED(status) ? "CRASHED  "
		                                    : "FAILED   ")
		          << ended.mapped() << std::endl;
	}
	std::cout << std::ssize(names) - failed << " passed, " << failed << " failed\n";
	return failed == 0 && !names.empty();
}
