// Hands out the samples of a Vorbis material that its bank decodes. A loop end is the last frame that is played.
#pragma once

#include "sound/voice/DecodedMaterial.h"
#include "sound/voice/Transfer.h"

namespace ZORV {

class TransferDecoded final : public Transfer {
public:
	TransferDecoded(const std::uint8_t* material, const DecodedMaterial& decoded)
	    : material_(material), decoded_(decoded)
	{}

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	const std::uint8_t* material_;
	const DecodedMaterial& decoded_;
	std::int64_t position_ = 0, end_ = 0, loopStart_ = 0; // frames
	bool loops_ = false;
};

} // namespace ZORV
