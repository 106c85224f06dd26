/*
 * Decodes a Vorbis material piece by piece while it plays. Initialize opens the file and seeks to
 * the start. Execute reads up to the loop end at most, hands the buffer out and seeks back once
 * the loop end has been passed.
 */
#include "sound/voice/TransferOggVorbis.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Log.h"

#include <algorithm>

namespace ZORV {

namespace {
constexpr int bytesAtOnce = 4096; // a channel
}

Transfer::Result TransferOggVorbis::Initialize(int startMilliseconds)
{
	frameSize_ = akbMaterialGetChannel(material_) * std::int64_t(sizeof(std::int16_t));
	loops_ = akbMaterialIsLoopAudio(material_);
	loopStart_ = akbMaterialGetLoopStart(material_);
	loopEnd_ = akbMaterialGetLoopEnd(material_);
	if (!buffers_.create(std::size_t(akbMaterialGetChannel(material_) * bytesAtOnce))) {
		SD_WARNING("create transfer vorbis buffer failed! heap memory insufficient");
		return broken;
	}
	if (!file_.open(material_))
		return broken;
	// Without a loop, equal loop points are passed, which findStartFrame takes as none.
	const auto start =
	    findStartFrame(akbMaterialGetSampleRate(material_), startMilliseconds, akbMaterialGetNumSamples(material_),
	                   std::uint64_t(loopStart_), std::uint64_t(loops_ ? loopEnd_ : loopStart_));
	if (!start)
		return startsTooLate;
	// A file just opened is at frame 0 already and needs no seek.
	return *start == 0 || file_.seek(std::int64_t(*start)) ? ready : broken;
}

int TransferOggVorbis::readUpToLoopEnd()
{
	// For one channel at frame 900 with loop end 999, 100 frames or 200 bytes are left. The clamp
	// keeps a longer rest within the buffer.
	const std::int64_t left = loops_ ? (loopEnd_ + 1 - file_.getPosition()) * frameSize_ : buffers_.getSize();
	return file_.read(buffers_.get(), int(std::clamp<std::int64_t>(left, 0, buffers_.getSize())));
}

Transfer::Result TransferOggVorbis::Execute(const void*& address, int& length)
{
	int bytes = readUpToLoopEnd();
	if (bytes == 0 && loops_ && file_.seek(loopStart_)) // the data ends before the loop does
		bytes = readUpToLoopEnd();
	if (bytes < 0)
		return finish(broken);
	if (bytes == 0)
		return finish(ended);
	buffers_.handOut(address, length, bytes);
	// Seeking now lets the next call begin at the loop start. The samples handed out lie in the
	// buffer and aren't affected.
	if (loops_ && file_.getPosition() > loopEnd_ && !file_.seek(loopStart_))
		return finish(broken);
	return ready;
}

} // namespace ZORV
