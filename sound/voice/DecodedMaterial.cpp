/*
 * Decodes an Ogg Vorbis material into 16-bit samples in memory, a first piece at construction and
 * another with each call of decode, so that the work is spread out. frames_ marks how far the
 * samples are valid. For other formats, or when the file can't be opened or is too long, no buffer
 * is made.
 */
#include "sound/voice/DecodedMaterial.h"

#include "sound/bank/Akb.h"

#include <algorithm>

namespace ZORV {

namespace {
constexpr std::int64_t framesAtStart = 16 * 1024;
constexpr std::int64_t framesAnUpdate = 8 * 1024;
} // namespace

DecodedMaterial::DecodedMaterial(const std::uint8_t* material) : material_(material)
{
	const std::int64_t channels = akbMaterialGetChannel(material);
	if (akbMaterialGetAudioFormat(material) != AkbFormat::oggVorbis || channels == 0)
		return;
	if (file_.emplace().open(material)) {
		length_ = std::max<std::int64_t>(akbMaterialGetNumSamples(material), file_->getLength());
		// Dividing the limit avoids an overflow that multiplying a huge length could cause.
		if (length_ > 0 && length_ <= mostBytes / std::int64_t(sizeof(std::int16_t)) / channels)
			samples_ = makeBuffer<std::int16_t>(std::size_t(length_ * channels));
	}
	if (samples_)
		decode(framesAtStart);
	else
		file_.reset();
}

bool DecodedMaterial::reaches(int startMilliseconds) const
{
	// At 48000 Hz, 500 ms is frame 24000: the first 16384 frames don't reach it, one more step to
	// 24576 does.
	return state_ == whole || std::int64_t(akbMaterialGetSampleRate(material_)) * startMilliseconds / 1000 < frames_;
}

void DecodedMaterial::decode()
{
	decode(framesAnUpdate);
}

void DecodedMaterial::decode(std::int64_t frames)
{
	const int channels = akbMaterialGetChannel(material_);
	const std::int64_t frameSize = channels * std::int64_t(sizeof(std::int16_t));
	const std::int64_t end = std::min(frames_ + frames, length_);
	while (state_ == decoding && frames_ < end) {
		const int bytes = file_->read(samples_.get() + frames_ * channels, int((end - frames_) * frameSize));
		if (bytes <= 0)
			state_ = bytes < 0 ? broken : whole;
		else
			frames_ += bytes / frameSize;
	}
	// A full buffer ends the decoding too, without waiting for a read that returns 0.
	if (state_ == decoding && frames_ == length_)
		state_ = whole;
	if (state_ != decoding)
		file_.reset();
}

} // namespace ZORV
