// Plain samples in memory are handed out where they lie; enciphered ones are deciphered into buffers.
#pragma once

#include "sound/voice/Transfer.h"

namespace ZORV {

class TransferPcm final : public Transfer {
public:
	explicit TransferPcm(const std::uint8_t* material) : material_(material) {}

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	const std::uint8_t* material_;
	const std::uint8_t* data_ = nullptr;
	std::uint64_t frameSize_ = 0;                          // bytes
	std::uint64_t position_ = 0, end_ = 0, loopStart_ = 0; // frames
	bool loops_ = false;
	TwoBuffers plain_;
};

} // namespace ZORV
