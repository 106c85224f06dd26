// MS-ADPCM in memory.
#pragma once

#include "sound/voice/MsAdpcm.h"
#include "sound/voice/Transfer.h"

namespace ZORV {

// Owns the decoder of one material, from Initialize to the destructor. Execute may only be called
// after Initialize has returned ready.
class TransferMSAdpcm final : public Transfer {
public:
	explicit TransferMSAdpcm(const std::uint8_t* material) : material_(material) {}
	~TransferMSAdpcm() override { msadpcm_decoder_release(decoder_); }

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	const std::uint8_t* material_;
	// Stays null if Initialize fails early; releasing null does nothing.
	MSADPCM_DECODER* decoder_ = nullptr;
	TwoBuffers buffers_;
};

} // namespace ZORV
