// Where the library's memory comes from. Nothing here throws: whoever can't get memory gets null, logs what it could
// not make and answers a failure.
#pragma once

#include <cstddef>
#include <memory>

namespace ZORV {

class Memory {
public:
	/// Counts the services that use it.
	static void Initialize();
	static void Release();

	// Every block is aligned for any type, whatever alignment is asked for.
	static void* Malloc(std::size_t size, std::size_t alignment = 0);
	static void* Calloc(std::size_t count, std::size_t size, std::size_t alignment = 0);
	static void* Realloc(void* block, std::size_t size, std::size_t alignment = 0);
	static void Free(void* block);

	/// For tests: the request after the next `count` ones fails. Below 0 none does.
	static void failAfter(int count);
};

/// An array of plain values, all 0 at first.
template <class T>
struct FreeBuffer {
	void operator()(T* block) const { Memory::Free(block); }
};
template <class T>
using Buffer = std::unique_ptr<T[], FreeBuffer<T>>;

template <class T>
Buffer<T> makeBuffer(std::size_t count)
{
	return Buffer<T>(static_cast<T*>(Memory::Calloc(count, sizeof(T))));
}

/// Makes `new T` answer null where there is no memory.
struct Allocated {
	static void* operator new(std::size_t size) noexcept { return Memory::Malloc(size); }
	static void* operator new[](std::size_t size) noexcept { return Memory::Malloc(size); }
	static void operator delete(void* block) { Memory::Free(block); }
	static void operator delete[](void* block) { Memory::Free(block); }
};

/// The base of the library's own objects. It has nothing to do with the engine's.
class Object : public Allocated {
public:
	virtual ~Object() = default;
};

} // namespace ZORV
