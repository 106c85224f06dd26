/*
 * Decodes blocks of 4-bit steps into 16-bit samples. Both ways in, the decoder and the job
 * function, end in decodeBlock, which takes what it needs from the block's own header, so decoding
 * can begin at any block. The decoder keeps a byte position in the data and one decoded block,
 * from which it serves requests of any size; loops are made by setting the position back. The job
 * function keeps nothing between calls and reports what it used and wrote.
 */
#include "sound/voice/MsAdpcm.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Bytes.h"
#include "sound/runtime/Log.h"
#include "sound/runtime/Memory.h"

#include <algorithm>
#include <array>
#include <climits>
#include <cstring>
#include <memory>
#include <utility>

namespace {

// Factors in 256ths for the next delta, by nibble. Small steps shrink it (230 / 256 is about 0.9),
// large ones let it grow, up to 3 times for nibble 8, which is step -8.
constexpr int adaptation[16] = {230, 230, 230, 230, 307, 409, 512, 614, 768, 614, 512, 409, 307, 230, 230, 230};
// Weights in 256ths of the last sample and the one before. {512, -256} carries on a straight line:
// 100, then 110, predicts 120.
constexpr int coefficients[7][2] = {{256, 0}, {512, -256}, {0, 0}, {192, 64}, {240, 0}, {460, -208}, {392, -232}};
// With this upper limit, the largest factor times delta still fits an int. The lower one keeps
// delta from shrinking to 0, where steps would have no effect.
constexpr int least = 16, most = INT_MAX / 768; // of the step; broken data would make it grow without end
// One byte for the predictor and two each for delta, sample1 and sample2.
constexpr int headerSize = 7;                   // bytes a channel

// The running state of one channel within a block. sample1 is the latest sample, sample2 the one
// before it.
struct Channel {
	int coefficient1, coefficient2, delta, sample1, sample2;

	// The nibble is a signed step from -8 to 7. With coefficients 256 and 0, sample1 100 and delta
	// 16, nibble 7 gives 100 + 7 * 16 = 212, and delta becomes 614 * 16 / 256 = 38. The old delta
	// has to be used before it is adapted, and sample1 moved to sample2 before it is replaced.
	std::int16_t decode(int nibble)
	{
		const int step = nibble < 8 ? nibble : nibble - 16;
		const std::int64_t predicted = (sample1 * coefficient1 + sample2 * coefficient2) >> 8;
		sample2 = sample1;
		sample1 = int(std::clamp<std::int64_t>(predicted + std::int64_t(step) * delta, INT16_MIN, INT16_MAX));
		delta = std::clamp((adaptation[nibble] * delta) >> 8, least, most);
		return std::int16_t(sample1);
	}
};

// The header itself holds two frames a channel, hence the 2 at the end. One channel and 70 bytes
// give 63 * 2 + 2 = 128 frames. A block too short for its header has none.
int getFrames(std::size_t blockSize, int channels)
{
	const auto header = std::size_t(headerSize * channels);
	return blockSize < header ? 0 : int((blockSize - header) * 2 / std::size_t(channels)) + 2;
}

/// The frames written, or -1 for a broken block.
template <int Channels>
int decodeBlock(const std::uint8_t* block, std::size_t size, std::int16_t* to)
{
	const int frames = getFrames(size, Channels);
	if (frames == 0)
		return 0;
	// The header is ordered by field, not by channel: one value for each channel, then the next
	// field. Each call moves the block pointer past one field.
	const auto readAll = [&block](auto set) {
		for (int c = 0; c < Channels; ++c, block += 2)
			set(c, ZORV::readBytes<std::int16_t>(block, 0));
	};
	std::array<Channel, Channels> channels;
	for (Channel& channel : channels) {
		const int predictor = *block++;
		// The table has seven rows. The check comes before anything is written, so a refused block
		// leaves the destination as it was.
		if (predictor > 6)
			return -1;
		channel.coefficient1 = coefficients[predictor][0];
		channel.coefficient2 = coefficients[predictor][1];
	}
	readAll([&](int c, int value) { channels[std::size_t(c)].delta = value; });
	readAll([&](int c, int value) { channels[std::size_t(c)].sample1 = value; });
	readAll([&](int c, int value) { channels[std::size_t(c)].sample2 = value; });
	// sample2 is the older one and must come out first.
	for (const Channel& channel : channels)
		*to++ = std::int16_t(channel.sample2);
	for (const Channel& channel : channels)
		*to++ = std::int16_t(channel.sample1);

	// Two steps a byte: two frames of one channel, or one frame of two.
	for (int bytes = (frames - 2) * Channels / 2; bytes > 0; --bytes, ++block) {
		*to++ = channels[0].decode(*block >> 4);
		*to++ = channels[Channels - 1].decode(*block & 15);
	}
	return frames;
}

// A count other than 1 is decoded as two channels, so callers may pass only 1 or 2.
int decodeBlock(const std::uint8_t* block, std::size_t size, int channels, std::int16_t* to)
{
	return channels == 1 ? decodeBlock<1>(block, size, to) : decodeBlock<2>(block, size, to);
}

} // namespace

// The position is the start of a block and moves on by whole blocks. The samples at ready lie in
// the block buffer, so decodeNext may only run once they are used up.
struct MSADPCM_DECODER : ZORV::Allocated {
	const std::uint8_t* data;
	std::size_t size, position; // bytes
	int channels, blockAlign, samplesPerBlock;
	std::uint64_t loopStart, loopEnd; // frames; equal without a loop
	std::uint64_t skip;               // frames at the start of the next block

	ZORV::Buffer<std::int16_t> block;
	const std::int16_t* ready = nullptr; // decoded and not yet handed out
	std::size_t readyBytes = 0;
	ZORV::Buffer<std::uint8_t> plain; // the deciphered block; none for plain data

	/// False for a broken block.
	bool decodeNext()
	{
		// The last block may be shorter. The position must lie before the end of the data here, or
		// the subtraction would wrap around; msadpcm_decoder_decode checks that first.
		const std::size_t blockSize = std::min(std::size_t(blockAlign), size - position);
		const std::uint8_t* source = data + position;
		if (plain) {
			akbMaterialDecode(position, plain.get(), source, blockSize);
			source = plain.get();
		}
		const int frames = decodeBlock(source, blockSize, channels, block.get());
		// The position hasn't moved yet, so the next call meets the same broken block again.
		if (frames < 0)
			return false;

		const std::uint64_t first = position / std::size_t(blockAlign) * std::uint64_t(samplesPerBlock);
		// The skip holds for one block only, the first after a return to the loop start.
		const std::uint64_t begin = std::exchange(skip, 0);
		std::uint64_t end = std::uint64_t(frames);
		position += std::size_t(blockAlign);
		// The loop end is the first frame not played. With 128 frames a block and a loop from 130
		// to 300, the third block begins at 256 and gives 44 frames; then the position goes to the
		// second block, of which 130 % 128 = 2 frames are skipped.
		if (loopStart < loopEnd && first + end >= loopEnd) {
			end = loopEnd - first;
			skip = loopStart % std::uint64_t(samplesPerBlock);
			position = std::size_t(loopStart / std::uint64_t(samplesPerBlock)) * std::size_t(blockAlign);
		}
		ready = block.get() + begin * std::uint64_t(channels);
		// A tail shorter than a header gives no frames, and so nothing is ready.
		readyBytes = end > begin ? std::size_t(end - begin) * std::size_t(channels) * sizeof(std::int16_t) : 0;
		return true;
	}
};

// The same as getFrames for a full block, shortened: 2 * blockAlign / channels - 14 + 2.
int msadpcm_get_samplesPerBlock(int blockAlign, int channels)
{
	return blockAlign * 2 / channels - 12;
}

MSADPCM_DECODER* msadpcm_decoder_initialize(const void* data, std::size_t size, int channels, int blockAlign,
                                            std::uint32_t loopStart, std::uint32_t loopEnd, std::uint64_t startFrame,
                                            bool enciphered)
{
	// Owned here until the end, so a return for want of a buffer frees it. The members without an
	// initializer have no value yet and must all be set below.
	std::unique_ptr<MSADPCM_DECODER> decoder(new MSADPCM_DECODER);
	if (!decoder) {
		SD_WARNING("create ADPCM decode handle failed!! heap memory insufficient");
		return nullptr;
	}
	const int samplesPerBlock = msadpcm_get_samplesPerBlock(blockAlign, channels);
	const std::size_t blocks = size / std::size_t(blockAlign);
	const std::uint64_t frames = blocks * std::uint64_t(samplesPerBlock) +
	                             std::uint64_t(getFrames(size - blocks * std::size_t(blockAlign), channels));
	decoder->data = static_cast<const std::uint8_t*>(data);
	decoder->size = size;
	// The skip stays 0, so a start at frame 300 with 128 frames a block is heard from frame 256.
	decoder->position = std::size_t(startFrame / std::uint64_t(samplesPerBlock)) * std::size_t(blockAlign);
	decoder->channels = channels;
	decoder->blockAlign = blockAlign;
	decoder->samplesPerBlock = samplesPerBlock;
	// A loop end beyond the data would never be reached, and the sound would stop instead of going
	// round. A start behind the end becomes equal to it, which means no loop.
	decoder->loopEnd = std::min<std::uint64_t>(loopEnd, frames);
	decoder->loopStart = std::min<std::uint64_t>(loopStart, decoder->loopEnd);
	decoder->skip = 0;
	decoder->block = ZORV::makeBuffer<std::int16_t>(std::size_t(samplesPerBlock) * std::size_t(channels));
	if (enciphered)
		decoder->plain = ZORV::makeBuffer<std::uint8_t>(std::size_t(blockAlign));
	if (!decoder->block || (enciphered && !decoder->plain)) {
		SD_WARNING("create ADPCM decode buffer failed!! heap memory insufficient");
		return nullptr;
	}
	return decoder.release();
}

void msadpcm_decoder_release(MSADPCM_DECODER* decoder)
{
	delete decoder;
}

// Hands out what is left of the last block, then decodes further ones until the request is filled.
// The end is tested only after copying, so the rest of the last block still comes out.
int msadpcm_decoder_decode(MSADPCM_DECODER* decoder, void* destination, int bytes)
{
	auto* to = static_cast<std::uint8_t*>(destination);
	std::size_t wanted = std::size_t(bytes);
	for (;;) {
		const std::size_t count = std::min(wanted, decoder->readyBytes);
		if (count > 0)
			std::memcpy(to, decoder->ready, count);
		to += count;
		wanted -= count;
		decoder->ready += count / sizeof(std::int16_t);
		decoder->readyBytes -= count;
		if (wanted == 0 || msadpcm_decoder_dataend(decoder))
			break;
		if (!decoder->decodeNext()) {
			// Nothing was written in this call, so the error can be told now. Otherwise the next
			// call tells it.
			if (wanted == std::size_t(bytes))
				return -1;
			break; // first hand out what was good
		}
	}
	return bytes - int(wanted);
}

bool msadpcm_decoder_dataend(const MSADPCM_DECODER* decoder)
{
	// The position can pass the size, since a short last block counts as a whole one. Samples of
	// that block may still be waiting.
	return decoder->position >= decoder->size;
}

int msadpcm_decode(MSADPCM_JOB& job)
{
	const auto blockAlign = std::size_t(job.blockAlign);
	const std::size_t frameSize = std::size_t(job.channels) * sizeof(std::int16_t);
	const std::size_t blockBytes = std::size_t(msadpcm_get_samplesPerBlock(job.blockAlign, job.channels)) * frameSize;
	job.consumed = job.produced = 0;
	// Room for a full block is asked for even if the last one is short.
	while (job.consumed < job.sourceSize && job.produced + blockBytes <= job.destinationSize) {
		const std::size_t size = std::min(blockAlign, job.sourceSize - job.consumed);
		// An incomplete block stays unconsumed until the caller has the rest of it.
		if (size < blockAlign && !job.isEnd)
			break;
		const int frames = decodeBlock(job.source + job.consumed, size, job.channels,
		                               job.destination + job.produced / sizeof(std::int16_t));
		// After good blocks this counts as success. The consumed bytes end before the broken
		// block, so a call that begins there returns -1.
		if (frames < 0)
			return job.produced > 0 ? 0 : -1;
		job.consumed += size;
		job.produced += std::size_t(frames) * frameSize;
	}
	return 0;
}
