/*
 * Replaces the global new and delete with the engine's heap and counts each call of new, even one
 * that fails.
 */
#include "bench/Allocations.h"

#include "engine/base/Heap.h"

#include <new>

std::atomic<long> allocations = 0;

void* operator new(std::size_t size)
{
	++allocations;
	if (void* memory = engine::heap::take(size))
		return memory;
	throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
	engine::heap::give(memory);
}
void operator delete(void* memory, std::size_t) noexcept
{
	engine::heap::give(memory);
}
