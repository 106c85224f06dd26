/*
 * Plays an ADPCM material from memory through a decoder. Initialize finds the start and creates
 * the decoder, which then does the deciphering and the loops; Execute only fills one of two
 * buffers from it and hands that out.
 */
#include "sound/voice/TransferMSAdpcm.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Log.h"

namespace ZORV {

namespace {
constexpr int bytesAtOnce = 2048; // a channel
}

Transfer::Result TransferMSAdpcm::Initialize(int startMilliseconds)
{
	const int channels = akbMaterialGetChannel(material_);
	if (!buffers_.create(std::size_t(channels * bytesAtOnce))) {
		SD_WARNING("create adpcm transfer buffer failed! heap memory insufficient");
		return broken;
	}
	// The loop and the length that count here are those of the extra data.
	const bool loops = akbMaterialIsLoopAudio(material_);
	// Equal loop points mean no loop, both to findStartFrame and to the decoder.
	const std::uint32_t loopStart = loops ? akbMaterialExtraGetMSAdpcmLoopStart(material_) : 0;
	const std::uint32_t loopEnd = loops ? akbMaterialExtraGetMSAdpcmLoopEnd(material_) : 0;
	const auto start = findStartFrame(akbMaterialGetSampleRate(material_), startMilliseconds,
	                                  akbMaterialExtraGetMSAdpcmNumSamples(material_), loopStart, loopEnd);
	if (!start)
		return startsTooLate;
	// The decoder begins at the start of the block that holds this frame, so a little more may be
	// heard.
	decoder_ = msadpcm_decoder_initialize(akbMaterialGetAudioData(material_), akbMaterialGetAudioDataSize(material_),
	                                      channels, akbMaterialExtraGetMSAdpcmBlockAlign(material_), loopStart, loopEnd,
	                                      *start, akbMaterialGetEnableEncryption(material_));
	return decoder_ ? ready : broken;
}

Transfer::Result TransferMSAdpcm::Execute(const void*& address, int& length)
{
	const int bytes = msadpcm_decoder_decode(decoder_, buffers_.get(), buffers_.getSize());
	if (bytes < 0)
		return finish(broken);
	// The last samples were handed out with ready, perhaps in a buffer not quite full. The end is
	// told one call later, without samples.
	if (bytes == 0)
		return finish(ended);
	buffers_.handOut(address, length, bytes);
	return ready;
}

} // namespace ZORV
