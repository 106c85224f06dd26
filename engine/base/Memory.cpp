#include "engine/base/Memory.h"

namespace engine {

constinit thread_local Memory::Piece* Memory::unused_[] = {};

/// Cuts a block into pieces of one size, chains all but the first, and answers that one.
void* Memory::cutBlock(std::size_t size)
{
	constexpr std::size_t blockSize = 32 << 10;
	const std::size_t place = getPlace(size), pieceSize = place * step;
	char* const block = static_cast<char*>(::operator new(blockSize));
	Piece*& chain = unused_[place];
	for (std::size_t at = (blockSize / pieceSize - 1) * pieceSize; at > 0; at -= pieceSize)
		chain = new (block + at) Piece{chain};
	return block;
}

} // namespace engine
