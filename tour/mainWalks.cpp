// Plays walks: ./play --pictures FOLDER [NAME…]
#include "tour/Runner.h"
#include "tour/Walk.h"

#include <iostream>
#include <thread>

namespace {

constexpr char help[] = R"(walks [options] [NAME…]

Plays the walks whose names begin with one of these, such as Quests or Quests.MainRoad; without a name, all.

  --pictures FOLDER    saves their pictures
  --jobs 4             so many side by side
  --log                prints the game's log
  --list               tells their names
  --help
)";

/// The game has one of everything, and a second walk would find what the first one left.
class OneWalk : public testing::EmptyTestEventListener {
	void OnTestIterationStart(const testing::UnitTest& all, int) override
	{
		if (all.test_to_run_count() < 2)
			return;
		std::cerr << "Each walk needs a process of its own. Name them without --gtest_filter: walks Quests Shops\n";
		std::exit(EXIT_FAILURE);
	}
};

} // namespace

// The checkers' settings, however a walk is started.
extern "C" const char* __lsan_default_options()
{
	return "use_tls=0:print_suppressions=0";
}
extern "C" const char* __lsan_default_suppressions()
{
	return "leak:libglib\nleak:libSDL\nleak:libsrt\nleak:libcrypto\nleak:ld-linux\n"; // kept until the end
}
extern "C" const char* __ubsan_default_options()
{
	return "print_stacktrace=1";
}

int main(int count, char** words)
{
	const bool isTestRunners = count > 1 && std::string_view(words[1]).starts_with("--gtest_");
	if (isTestRunners) { // which asks for one walk at a time
		testing::InitGoogleTest(&count, words);
		testing::UnitTest::GetInstance()->listeners().Append(new OneWalk);
		return RUN_ALL_TESTS();
	}
	testing::InitGoogleTest(); // its words are not the walks'

	std::vector<std::string> beginnings;
	int jobs = int(std::thread::hardware_concurrency());
	bool lists = false;
	for (int i = 1; i < count; ++i) {
		const std::string_view word = words[i];
		if (word == "--pictures" && i + 1 < count)
			WalkTest::pictures = words[++i];
		else if (word == "--jobs" && i + 1 < count)
			jobs = parseInt(words[++i]);
		else if (word == "--log")
			WalkTest::printsLog = true;
		else if (word == "--list")
			lists = true;
		else if (!word.starts_with("-"))
			beginnings.emplace_back(word);
		else if (word == "--help")
			return std::cout << help, 0;
		else
			return std::cerr << "walks: " << word << " can't be understood. This is what can:\n\n" << help, 2;
	}
	const std::vector<std::string> names = runner::find(beginnings);
	if (names.empty())
		return std::cerr << "No walk has such a name; walks --list tells them all.\n", 1;
	if (!lists)
		return runner::run(names, jobs) ? 0 : 1;
	for (const std::string& name : names)
		std::cout << name << "\n";
}
