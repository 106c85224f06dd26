/*
 * Exercises the allocator for large blocks on its own, then the general heap functions. Large
 * blocks must be prepared before any can be taken, and a failed request returns null. The
 * addresses returned show which gap was chosen, so the order of take and give matters in the first
 * test.
 */
#include "engine/base/Heap.h"

#include "engine/base/LargeBlocks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>

#include <sys/resource.h>

namespace engine {
namespace {

constexpr std::size_t megabyte = 1 << 20;

TEST(LargeBlocks, ComeFromTheLowestGapThatIsWideEnough)
{
	const auto blocks = std::make_unique<LargeBlocks>();
	EXPECT_EQ(blocks->take(megabyte), nullptr) << "nothing is prepared";
	blocks->prepare();

	void* const first = blocks->take(megabyte);
	void* const second = blocks->take(megabyte);
	void* const third = blocks->take(megabyte);
	EXPECT_TRUE(blocks->has(first) && !blocks->has(blocks.get()) && !blocks->has(nullptr));
	EXPECT_GE(blocks->getSize(first), megabyte);
	EXPECT_EQ(blocks->getSizeInUse(), 3 * megabyte);

	blocks->give(second);
	// The gap left by the second block is one byte too small, so this goes behind the third.
	EXPECT_GT(blocks->take(megabyte + 1), third);
	EXPECT_EQ(blocks->take(megabyte / 2), second);
	blocks->give(first);
	blocks->give(second);
	// The half block given back joins the free half after it and the first block before it: 1 + ½
	// + ½ megabytes.
	EXPECT_EQ(blocks->take(2 * megabyte), first) << "their gaps are one";

	EXPECT_EQ(blocks->take(SIZE_MAX), nullptr);
	EXPECT_EQ(blocks->take(1024 * megabyte), nullptr);
}

TEST(LargeBlocks, LeaveAddressesToOthersWhereTheyAreLimited)
{
	rlimit before{};
	ASSERT_EQ(getrlimit(RLIMIT_AS, &before), 0);
	// Any finite limit counts, so the largest one is used and the test itself can still allocate.
	// The soft limit may not exceed the hard one.
	const rlimit limited{std::min(before.rlim_max, RLIM_INFINITY - 1), before.rlim_max};
	ASSERT_EQ(setrlimit(RLIMIT_AS, &limited), 0);
	const auto blocks = std::make_unique<LargeBlocks>();
	blocks->prepare();
	setrlimit(RLIMIT_AS, &before);
	EXPECT_EQ(blocks->take(megabyte), nullptr);
}

TEST(Heap, ResizedBlocksKeepTheirContentAndZerosAreZeros)
{
	heap::useLargePages();
	const auto isAll = [](const char* bytes, std::size_t count, char value) {
		return std::all_of(bytes, bytes + count, [value](char byte) { return byte == value; });
	};
	std::size_t had = 100;
	char* bytes = static_cast<char*>(heap::take(had));
	std::fill_n(bytes, had, 'x');
	for (const std::size_t size : {megabyte, 3 * megabyte, 2 * megabyte, std::size_t(50)}) {
		bytes = static_cast<char*>(heap::resize(bytes, size));
		// Only the smaller of the two sizes survives a resize: 100 bytes, then 1 MB, 2 MB and 50
		// bytes.
		EXPECT_TRUE(isAll(bytes, std::min(had, size), 'x')) << size;
		std::fill_n(bytes, size, 'x');
		had = size;
	}
	heap::give(bytes);
	char* const zeros = static_cast<char*>(heap::takeZeros(2, megabyte)); // where an 'x' was
	EXPECT_TRUE(isAll(zeros, 2 * megabyte, 0));
	heap::give(zeros);
	// The product overflows size_t, so the request must fail rather than use the wrapped size.
	EXPECT_EQ(heap::takeZeros(SIZE_MAX, 2), nullptr);
}

} // namespace
} // namespace engine
