/*
 * Takes audio data from the ring of a streaming sound and turns it into sample buffers. Each
 * Execute looks at what is readable, copies or decodes it into one of two buffers, tells the ring
 * how much was used and hands the buffer out. PCM and ADPCM leave the loop to the sound's
 * StepOverLoopEnd. Vorbis has to find the loop points itself by frame position, since its decoder
 * pulls bytes through readData. With nothing to hand out, address and length stay untouched, so
 * the caller must set the length to 0 beforehand.
 */
#include "sound/voice/StreamingTransfers.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Log.h"
#include "sound/system/StreamingSound.h"
#include "sound/voice/MsAdpcm.h"

#include <algorithm>
#include <cstring>

namespace ZORV {

namespace {

constexpr int bytesAtOnce = 4096; // a channel
// Both the deciphered copy and the sample buffers are sized by this, so Execute must not take more
// blocks at a time.
constexpr int blocksAtOnce = 8;

/// Copies what lies next in the ring, deciphered if need be.
void copyFromRing(StreamingSound& sound, const std::uint8_t* material, void* to, std::size_t size)
{
	// Deciphering needs the offset that belongs to the read address. The ring isn't moved on here:
	// callers do that with SetReadBytes, for as many bytes as they really used.
	std::uint64_t offset;
	const std::uint8_t* from = sound.GetReadAddr(&offset);
	if (akbMaterialGetEnableEncryption(material))
		akbMaterialDecode(offset, to, from, size);
	else
		std::memcpy(to, from, size);
}

} // namespace

// ---- PCM

Transfer::Result TransferPcmStreaming::Initialize(int)
{
	frameSize_ = akbMaterialGetChannel(material_) * int(sizeof(std::int16_t));
	if (buffers_.create(std::size_t(akbMaterialGetChannel(material_) * bytesAtOnce)))
		return ready;
	SD_WARNING("create pcm stream transfer buffer failed! heap memory insufficient");
	return broken;
}

Transfer::Result TransferPcmStreaming::Execute(const void*& address, int& length)
{
	int bytes = std::min(buffers_.getSize(), sound_.GetReadableSize());
	// Only whole frames are taken. Of 1030 readable bytes with two channels, 1028 are used and 2
	// wait in the ring for the rest of their frame.
	bytes -= bytes % frameSize_;
	if (bytes > 0) {
		copyFromRing(sound_, material_, buffers_.get(), std::size_t(bytes));
		// Must follow the copy, which starts from the current read address.
		sound_.SetReadBytes(bytes);
		buffers_.handOut(address, length, bytes);
	}
	if (!sound_.IsDataEnd())
		return ready;
	return sound_.StepOverLoopEnd() ? ready : finish(ended);
}

// ---- MS-ADPCM

Transfer::Result TransferMSAdpcmStreaming::Initialize(int)
{
	const int channels = akbMaterialGetChannel(material_);
	blockAlign_ = akbMaterialExtraGetMSAdpcmBlockAlign(material_);
	const int blockBytes = channels * msadpcm_get_samplesPerBlock(blockAlign_, channels) * int(sizeof(std::int16_t));
	const bool enciphered = akbMaterialGetEnableEncryption(material_);
	if (enciphered)
		plain_ = makeBuffer<std::uint8_t>(std::size_t(blockAlign_ * blocksAtOnce));
	if (buffers_.create(std::size_t(blockBytes * blocksAtOnce)) && (plain_ || !enciphered))
		return ready;
	SD_WARNING("create adpcm stream transfer buffer failed! heap memory insufficient");
	return broken;
}

Transfer::Result TransferMSAdpcmStreaming::Execute(const void*& address, int& length)
{
	const int readable = std::min(sound_.GetReadableSize(), blockAlign_ * blocksAtOnce);
	if (readable > 0) {
		MSADPCM_JOB job;
		job.source = sound_.GetReadAddr();
		// Plain data is decoded straight from the ring; only enciphered data needs a copy first.
		if (plain_) {
			copyFromRing(sound_, material_, plain_.get(), std::size_t(readable));
			job.source = plain_.get();
		}
		job.sourceSize = std::size_t(readable);
		job.destination = buffers_.get();
		job.destinationSize = std::size_t(buffers_.getSize());
		job.channels = akbMaterialGetChannel(material_);
		job.blockAlign = blockAlign_;
		// Lets the decoder take a last block that is cut short. Before the end, such a piece is
		// just a block still arriving.
		job.isEnd = sound_.IsDataEnd(readable);
		if (msadpcm_decode(job) != 0)
			return finish(broken);
		// Only what was decoded is given back. With blocks of 70 bytes and 200 readable, 140 are
		// consumed; the other 60 are read, and deciphered, again next time.
		sound_.SetReadBytes(int(job.consumed));
		if (job.produced > 0)
			buffers_.handOut(address, length, int(job.produced));
	}
	if (!sound_.IsDataEnd())
		return ready;
	return sound_.StepOverLoopEnd() ? ready : finish(ended);
}

// ---- Ogg Vorbis

Transfer::Result TransferVorbisStreaming::Initialize(int)
{
	const int channels = akbMaterialGetChannel(material_);
	loops_ = akbMaterialIsLoopAudio(material_);
	loopStart_ = akbMaterialGetLoopStart(material_);
	loopEnd_ = akbMaterialGetLoopEnd(material_);
	if (!buffers_.create(std::size_t(channels * bytesAtOnce))) {
		SD_WARNING("create vorbis stream transfer buffer failed! heap memory insufficient");
		return broken;
	}
	// The buffers are sized for the material's channels, so a stream with another number can't be
	// decoded into them.
	if (!stream_.open() || stream_.getChannels() != channels) {
		SD_WARNING("ov_open_callbacks failed!!");
		return broken;
	}
	return ready;
}

std::size_t TransferVorbisStreaming::readData(void* to, std::size_t size)
{
	// May give fewer bytes than asked for, even none when the ring is dry.
	const std::size_t bytes = std::min(size, std::size_t(sound_.GetReadableSize()));
	copyFromRing(sound_, material_, to, bytes);
	sound_.SetReadBytes(int(bytes));
	return bytes;
}

/// False while what lies behind the loop end is still on its way.
bool TransferVorbisStreaming::goToLoopStart()
{
	// Drops what lies behind the loop end. If the ring runs dry before the data ends, isLeaving_
	// stays set and the next Execute carries on here.
	while (!sound_.IsDataEnd()) {
		const int rest = sound_.GetReadableSize();
		if (rest == 0)
			return false;
		sound_.SetReadBytes(rest);
	}
	sound_.StepOverLoopEnd();
	// Only after the old data is gone and the sound has stepped over, so that the restarted stream
	// reads from the new place.
	stream_.restart();
	isLeaving_ = wasHeard_ = false;
	hasReturned_ = true;
	return true;
}

/// Reads no further than the loop end, and after a return drops what the page holds before the loop start.
int TransferVorbisStreaming::readFrames()
{
	constexpr std::int64_t most = bytesAtOnce / std::int64_t(sizeof(std::int16_t));
	while (stream_.findPosition()) {
		const std::int64_t position = stream_.getPosition();
		const bool isBefore = hasReturned_ && position < loopStart_;
		// The loop end is still played, hence + 1. If the loop starts at 1000 and the position
		// after a return is 900, the first round reads up to 100 frames and drops them; reading
		// goes on until 1000 is reached. A position beyond the loop end gives a negative rest,
		// which the clamp turns into 0.
		const std::int64_t left = isBefore ? loopStart_ - position : loops_ ? loopEnd_ + 1 - position : most;
		const int frames = stream_.read(buffers_.get(), int(std::clamp<std::int64_t>(left, 0, most)));
		if (frames == 0 || !isBefore)
			return frames;
	}
	return 0;
}

Transfer::Result TransferVorbisStreaming::Execute(const void*& address, int& length)
{
	// Goes round again only when the loop end was reached without frames to hand out.
	for (;;) {
		if (isLeaving_ && !goToLoopStart())
			return ready;
		const int frames = readFrames();
		const bool isOver = loops_ && stream_.getPosition() > loopEnd_;
		if (frames > 0) {
			buffers_.handOut(address, length, frames * stream_.getChannels() * int(sizeof(std::int16_t)));
			wasHeard_ = true;
			// The return waits for the next call, since this buffer has to be handed out first.
			isLeaving_ = isOver;
			return ready;
		}
		// The ring is dry for now, but more data is to come.
		if (!isOver && !sound_.IsDataEnd())
			return ready;
		if (!loops_)
			return finish(ended);
		// A whole round without a frame would repeat forever, so it counts as broken.
		if (!wasHeard_) {
			SD_WARNING("ov_read error!!!");
			return finish(broken);
		}
		isLeaving_ = true;
	}
}

} // namespace ZORV
