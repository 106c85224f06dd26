/*
 * Plays an Akb file through a buffer that may be smaller than the file. Update hands the sound to
 * the delegate worker, whose Invoke loads the head, moves it to the end of the buffer and from
 * then on refills the ring before it. The player takes bytes with GetReadAddr and GetReadableSize,
 * reports them with SetReadBytes and crosses a loop with StepOverLoopEnd. Both sides meet in
 * written_, read_ and ends_, under mutex_; until isReady_ is set, the player's calls only warn.
 */
#include "sound/system/StreamingSound.h"

#include "sound/bank/Akb.h"
#include "sound/bank/AkbCheck.h"
#include "sound/bank/StreamReader.h"
#include "sound/runtime/Log.h"

#include <algorithm>
#include <cstring>

namespace ZORV {

namespace {
// Short loops can put many passes into the ring at once; fill pauses while this many ends are
// still unplayed.
constexpr int mostEnds = 16;
constexpr std::int64_t vorbisBlock = 1024;
constexpr std::int64_t headAlignment = 16;
} // namespace

int StreamingSound::Initialize(SoundHandle handle, const Options& options)
{
	if (!reader_ || !buffer_ || !ends_.initialize(mostEnds))
		return -1;
	return SoundImpl::Initialize(handle, options);
}

void StreamingSound::Update(int milliseconds)
{
	SoundImpl::Update(milliseconds);
	// Invoke returns once the ring is full or no data came, so every update offers the sound
	// again. The busy check keeps it from being queued twice.
	if (GetLocalState() != finished && !isBusy())
		DelegateManager::AddDelegate(this);
}

const std::uint8_t* StreamingSound::GetMaterialData() const
{
	const std::uint8_t* sound = GetData();
	return sound ? akbSoundGetMaterialData(sound, 0) : nullptr;
}

bool StreamingSound::IsLoop() const
{
	const std::uint8_t* material = GetMaterialData();
	return material && akbMaterialIsLoopAudio(material);
}

std::int64_t StreamingSound::GetPlayTime() const
{
	const std::uint8_t* material = GetMaterialData();
	return material ? akbMaterialGetPlayTime(material) : 0;
}

// ---- The worker's side

void StreamingSound::Invoke()
{
	switch (fillState_) {
	case starting:
		fillState_ = loading;
		[[fallthrough]];
	case loading:
		loadHead();
		break;
	case filling:
		while (fill()) {
		}
		break;
	case failed:
		break;
	}
}

void StreamingSound::loadHead()
{
	const int count = reader_->ReadRequest({buffer_ + loaded_, size_ - loaded_, loaded_, 0, size_});
	loaded_ += count;
	const char* fault = akbFindStreamFault(buffer_, std::size_t(loaded_), std::uint64_t(reader_->getLength()));
	// A head that is merely incomplete leaves the state at loading, and the next Invoke reads on
	// from loaded_. When no bytes came either, the sound fails.
	if (fault == akbMoreNeeded && count > 0)
		return;
	if (fault) {
		SD_WARNING("no akb file: %s", fault);
		fillState_ = failed; // it waits until it is stopped
		return;
	}
	const std::uint8_t* sound = akbGetSoundData(static_cast<const void*>(buffer_), 0);
	const std::uint8_t* material = akbSoundGetMaterialData(sound, 0);
	makeRing(material - buffer_ + std::int64_t(akbMaterialGetAudioDataOffset(material)));
}

void StreamingSound::makeRing(std::int64_t headSize)
{
	// Rounded down so that the head starts at a multiple of 16 in the buffer: of 65536 bytes with
	// a head of 200, 65328 remain for the ring.
	const std::int64_t room = (size_ - headSize) / headAlignment * headAlignment;
	std::uint8_t* head = buffer_ + room;
	// The old and new place overlap when the head is longer than the room. Audio bytes that were
	// read along with the head are dropped here and read again from headSize.
	std::memmove(head, buffer_, std::size_t(headSize));
	std::uint8_t* sound = akbGetSoundData(static_cast<void*>(head), 0);
	const std::uint8_t* material = akbSoundGetMaterialData(sound, 0);

	std::int64_t audioSize = akbMaterialGetAudioDataSize(material);
	switch (akbMaterialGetAudioFormat(material)) {
	case AkbFormat::pcm:
		blockSize_ = akbMaterialGetChannel(material) * std::int64_t(sizeof(std::int16_t));
		audioSize -= audioSize % blockSize_;
		break;
	case AkbFormat::msAdpcm:
		blockSize_ = akbMaterialExtraGetMSAdpcmBlockAlign(material);
		break;
	case AkbFormat::atrac9:
		blockSize_ = akbMaterialExtraGetAtrac9BlockAlign(material);
		break;
	default:
		blockSize_ = vorbisBlock;
	}
	// Whole blocks only, so that no block wraps round the end of the ring. Vorbis audio of 5000
	// bytes needs no more than 5120.
	ringSize_ = blockSize_ > 0 ? std::min(room / blockSize_ * blockSize_, toWholeBlock(audioSize)) : 0;
	if (ringSize_ == 0) {
		SD_WARNING("no akb file: there is nothing to stream, or no room for it");
		fillState_ = failed;
		return;
	}
	audioStart_ = filePosition_ = headSize;
	audioEnd_ = audioStart_ + audioSize;
	loops_ = akbMaterialIsLoopAudio(material);
	// GetMaterialLoopStartReadPos finds the material through sound_ and counts in blockSize_, so
	// both must be set before it is called.
	sound_ = sound;
	const std::int64_t loopStart = GetMaterialLoopStartReadPos();
	loopStart_ = loopStart > 0 && loopStart < audioSize ? loopStart : 0;
	fillState_ = filling;
	while (fill()) {
	}
}

std::int64_t StreamingSound::GetMaterialLoopStartReadPos() const
{
	const std::uint8_t* material = GetMaterialData();
	const std::int64_t loopStart = akbMaterialGetLoopStart(material);
	switch (akbMaterialGetAudioFormat(material)) {
	case AkbFormat::pcm:
		return loopStart * blockSize_;
	case AkbFormat::oggVorbis:
		return akbMaterialExtraOggVorbisGetLoopStartOffsetBytes(material);
	case AkbFormat::atrac9:
		// Rounds down to the block that holds the loop start: frame 1000 at 256 samples a block
		// lies in block 3.
		return loopStart / std::max(akbMaterialExtraGetAtrac9SamplesPerBlock(material), 1) * blockSize_;
	default:
		return 0;
	}
}

/// Reads the next piece of audio data into the ring; false when there is no room, or no data.
bool StreamingSound::fill()
{
	std::int64_t waiting;
	{
		const Lock lock(mutex_);
		waiting = written_ - read_;
		if (ends_.isFull())
			return false;
	}
	const std::int64_t place = written_ % ringSize_; // only this side moves it
	// The smaller of the free bytes and the stretch up to the ring's end. With a ring of 4096,
	// place 1024 and 3000 bytes waiting, 1096 can be read.
	const std::int64_t room = ringSize_ - std::max(place, waiting);
	const std::int64_t size = std::min(room, audioEnd_ - filePosition_);
	if (size <= 0)
		return false;
	const int count =
	    reader_->ReadRequest({buffer_ + place, int(size), filePosition_, isReady_ ? waiting : 0, ringSize_});
	if (count <= 0)
		return false;

	const Lock lock(mutex_);
	filePosition_ += count;
	written_ += count;
	const bool isAtEnd = filePosition_ == audioEnd_;
	if (isAtEnd) {
		// Noted before the rounding, so the player stops at the last real byte. With blocks of
		// 1024, a pass that ends at 5000 is followed by one at 5120; StepOverLoopEnd must round
		// read_ in the same way.
		ends_.push(written_);
		if (loops_) {
			written_ = toWholeBlock(written_);
			filePosition_ = audioStart_ + loopStart_;
		}
	}
	if (isAtEnd || written_ - read_ >= ringSize_)
		isReady_ = true;
	return true;
}

// ---- The player's side

bool StreamingSound::isUsable(const char* function) const
{
	if (!isReady_)
		SD_WARNING("StreamingSound::%s invalid access!!!", function);
	return isReady_;
}

const std::uint8_t* StreamingSound::GetReadAddr(std::uint64_t* total)
{
	if (!isUsable("GetReadAddr"))
		return nullptr;
	const Lock lock(mutex_);
	if (total)
		*total = totalRead_;
	return buffer_ + read_ % ringSize_;
}

int StreamingSound::GetReadableSize()
{
	if (!isUsable("GetReadableSize"))
		return 0;
	const Lock lock(mutex_);
	// Stops at the first unplayed end and at the ring's edge: with a ring of 4096, read_ at 4000
	// and written_ at 5000, 96 bytes lie in one piece.
	const std::int64_t end = ends_.getFirst() ? *ends_.getFirst() : written_;
	return int(std::min(end - read_, ringSize_ - read_ % ringSize_));
}

void StreamingSound::SetReadBytes(int count)
{
	if (!isUsable("SetReadBytes"))
		return;
	const Lock lock(mutex_);
	read_ += count;
	totalRead_ += std::uint64_t(count);
}

bool StreamingSound::IsDataEnd(int ahead)
{
	if (!isUsable("IsDataEnd"))
		return false;
	const Lock lock(mutex_);
	// Without a queued end the answer is false even when the ring has run dry, which tells late
	// data from finished data.
	return ends_.getFirst() && read_ + ahead >= *ends_.getFirst();
}

bool StreamingSound::StepOverLoopEnd()
{
	if (!isUsable("StepOverLoopEnd"))
		return false;
	const Lock lock(mutex_);
	if (!loops_ || !IsDataEnd())
		return false;
	read_ = toWholeBlock(read_);
	// This is a place in the audio data, so it jumps back, while read_ only grows.
	totalRead_ = std::uint64_t(loopStart_);
	ends_.pop();
	return true;
}

} // namespace ZORV
