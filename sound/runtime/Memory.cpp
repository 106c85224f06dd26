/*
 * Hands out blocks from the C heap, with a countdown that tests can set to make one request fail.
 */
#include "sound/runtime/Memory.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>

namespace ZORV {

namespace {
std::atomic<int> users = 0;
std::atomic<int> untilFailure = -1;

bool isFailing()
{
	// The countdown ends at -1, so just one request fails: after `failAfter(2)` two succeed, the
	// third gets null and later ones succeed again.
	return untilFailure >= 0 && untilFailure-- == 0;
}
} // namespace

void Memory::Initialize()
{
	++users;
}

void Memory::Release()
{
	users = std::max(users - 1, 0);
}

void* Memory::Malloc(std::size_t size, std::size_t)
{
	return isFailing() ? nullptr : std::malloc(size);
}

void* Memory::Calloc(std::size_t count, std::size_t size, std::size_t)
{
	return isFailing() ? nullptr : std::calloc(count, size);
}

void* Memory::Realloc(void* block, std::size_t size, std::size_t)
{
	return isFailing() ? nullptr : std::realloc(block, size);
}

void Memory::Free(void* block)
{
	std::free(block);
}

void Memory::failAfter(int count)
{
	untilFailure = count;
}

} // namespace ZORV
