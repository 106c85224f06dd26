/*
 * Plays from samples that another thread may still be decoding. Execute hands out pointers into
 * them without copying, so the decoded material must outlive the transfer and what it has handed
 * out.
 */
#include "sound/voice/TransferDecoded.h"

#include "sound/bank/Akb.h"

#include <algorithm>

namespace ZORV {

namespace {
constexpr std::int64_t framesAtOnce = 1024;
}

Transfer::Result TransferDecoded::Initialize(int startMilliseconds)
{
	// Until all is decoded, only the expected length is known.
	end_ = decoded_.getState() == DecodedMaterial::whole ? decoded_.getFrames() : decoded_.getLength();
	if (akbMaterialIsLoopAudio(material_) && akbMaterialGetLoopStart(material_) < end_) {
		loops_ = true;
		loopStart_ = akbMaterialGetLoopStart(material_);
		// From here on the end is the first frame not played.
		end_ = std::min<std::int64_t>(end_, akbMaterialGetLoopEnd(material_) + std::int64_t(1));
	}
	const auto start = findStartFrame(akbMaterialGetSampleRate(material_), startMilliseconds, std::uint64_t(end_),
	                                  std::uint64_t(loopStart_), std::uint64_t(loops_ ? end_ : loopStart_));
	position_ = std::int64_t(start.value_or(0));
	return start ? ready : startsTooLate;
}

Transfer::Result TransferDecoded::Execute(const void*& address, int& length)
{
	const int channels = akbMaterialGetChannel(material_);
	// Must be read before the frames. The other way round, the last frames could arrive between
	// the two reads, and the sound would end without them.
	const DecodedMaterial::State state = decoded_.getState();
	const std::int64_t there = std::min(decoded_.getFrames(), end_);
	const std::int64_t frames = std::min(framesAtOnce, there - position_);
	address = decoded_.getSamples() + position_ * channels;
	length = int(frames * channels * std::int64_t(sizeof(std::int16_t)));
	position_ += frames;
	// If decoding lags behind, the length may be 0 and the voice asks again.
	if (position_ < there || (there < end_ && state == DecodedMaterial::decoding))
		return ready;
	if (there < end_ && state == DecodedMaterial::broken)
		return finish(broken);
	// With no frames beyond the loop start, going back would give nothing to play.
	if (!loops_ || there <= loopStart_)
		return finish(ended);
	position_ = loopStart_;
	return ready;
}

} // namespace ZORV
