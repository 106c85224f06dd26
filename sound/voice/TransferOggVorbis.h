// Ogg Vorbis in memory. A loop end is the last frame that is played.
#pragma once

#include "sound/voice/Transfer.h"
#include "sound/voice/VorbisFile.h"

namespace ZORV {

class TransferOggVorbis final : public Transfer {
public:
	explicit TransferOggVorbis(const std::uint8_t* material) : material_(material) {}

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	int readUpToLoopEnd();

	const std::uint8_t* material_;
	VorbisFile file_;
	std::int64_t frameSize_ = 0, loopStart_ = 0, loopEnd_ = 0;
	bool loops_ = false;
	TwoBuffers buffers_;
};

} // namespace ZORV
