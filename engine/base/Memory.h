// Memory for what comes and goes by the ten thousand with every reply of the server: small objects, and the rows of
// arrays and dictionaries. Pieces that are given back are kept, each thread its own, and handed out again.
#pragma once

#include <cstddef>
#include <new>

// The checkers must see each piece come and go.
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
#define ENGINE_KEEPS_MEMORY 0
#elif defined(__has_feature)
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer) || __has_feature(memory_sanitizer)
#define ENGINE_KEEPS_MEMORY 0
#endif
#endif
#ifndef ENGINE_KEEPS_MEMORY
#define ENGINE_KEEPS_MEMORY 1
#endif

namespace engine {

class Memory {
public:
	static void* take(std::size_t size)
	{
		if (!ENGINE_KEEPS_MEMORY || size > largest)
			return ::operator new(size);
		Piece*& chain = unused_[getPlace(size)];
		Piece* const piece = chain;
		if (!piece)
			return cutBlock(size);
		chain = piece->next;
		return piece;
	}

	/// The size is the one that was asked for.
	static void give(void* memory, std::size_t size)
	{
		if (!ENGINE_KEEPS_MEMORY || size > largest)
			return ::operator delete(memory);
		Piece*& chain = unused_[getPlace(size)];
		chain = new (memory) Piece{chain};
	}

	/// For the library's containers.
	template <class T>
	struct Allocator {
		using value_type = T;
		Allocator() = default;
		template <class U>
		Allocator(const Allocator<U>&)
		{}
		T* allocate(std::size_t count) { return static_cast<T*>(take(count * sizeof(T))); }
		void deallocate(T* memory, std::size_t count) { give(memory, count * sizeof(T)); }
		bool operator==(const Allocator&) const { return true; }
	};

private:
	struct Piece {
		Piece* next;
	};
	static constexpr std::size_t step = 16, largest = 1024;
	static constexpr std::size_t getPlace(std::size_t size) { return (size + step - 1) / step; }
	static void* cutBlock(std::size_t size);

	static constinit thread_local Piece* unused_[largest / step + 1]; // a chain for each size
};

} // namespace engine
