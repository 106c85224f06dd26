/*
 * Plays PCM data from memory, 1024 frames at a time. Plain data is handed out where it lies,
 * without a copy, so it must stay in memory while it plays; enciphered data goes through two
 * buffers in turn.
 */
#include "sound/voice/TransferPcm.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Log.h"

#include <algorithm>

namespace ZORV {

namespace {
constexpr std::uint64_t framesAtOnce = 1024;
}

Transfer::Result TransferPcm::Initialize(int startMilliseconds)
{
	frameSize_ = std::uint64_t(akbMaterialGetChannel(material_)) * sizeof(std::int16_t);
	data_ = akbMaterialGetAudioData(material_);
	// The division drops an incomplete frame at the end of the data.
	end_ = akbMaterialGetAudioDataSize(material_) / frameSize_;
	if (akbMaterialIsLoopAudio(material_) && akbMaterialGetLoopStart(material_) < end_) {
		loops_ = true;
		loopStart_ = akbMaterialGetLoopStart(material_);
		// Here the loop end is the first frame not played. It is limited to the data, so reading
		// can't run past it.
		end_ = std::min<std::uint64_t>(end_, akbMaterialGetLoopEnd(material_));
	}
	if (akbMaterialGetEnableEncryption(material_) && !plain_.create(framesAtOnce * frameSize_)) {
		SD_WARNING("create pcm transfer buffer failed! heap memory insufficient");
		return broken;
	}
	const auto start = findStartFrame(akbMaterialGetSampleRate(material_), startMilliseconds, end_, loopStart_,
	                                  loops_ ? end_ : loopStart_);
	position_ = start.value_or(0);
	return start ? ready : startsTooLate;
}

Transfer::Result TransferPcm::Execute(const void*& address, int& length)
{
	const std::uint64_t frames = std::min(framesAtOnce, end_ - position_);
	const std::uint64_t offset = position_ * frameSize_;
	address = data_ + offset;
	length = int(frames * frameSize_);
	// The buffers have a size only when Initialize found the data enciphered. Then handOut
	// replaces the address set above.
	if (plain_.getSize() > 0) {
		akbMaterialDecode(offset, plain_.get(), data_ + offset, std::size_t(length));
		plain_.handOut(address, length, length);
	}
	position_ += frames;
	if (position_ < end_)
		return ready;
	// With a loop, the piece before the loop end may be short; the next call starts at the loop
	// start.
	if (!loops_)
		return finish(ended);
	position_ = loopStart_;
	return ready;
}

} // namespace ZORV
