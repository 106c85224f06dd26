// The three transfers that read the ring of a streaming sound instead of a bank in memory. When the ring has run dry
// they hand out nothing and are asked again.
#pragma once

#include "sound/voice/Transfer.h"
#include "sound/voice/VorbisStream.h"

namespace ZORV {

class StreamingSound;

class TransferPcmStreaming final : public Transfer {
public:
	TransferPcmStreaming(StreamingSound& sound, const std::uint8_t* material) : sound_(sound), material_(material) {}

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	StreamingSound& sound_;
	const std::uint8_t* material_;
	int frameSize_ = 0;
	TwoBuffers buffers_;
};

class TransferMSAdpcmStreaming final : public Transfer {
public:
	TransferMSAdpcmStreaming(StreamingSound& sound, const std::uint8_t* material) : sound_(sound), material_(material)
	{}

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	StreamingSound& sound_;
	const std::uint8_t* material_;
	Buffer<std::uint8_t> plain_; // deciphered blocks; none for plain data
	int blockAlign_ = 0;
	TwoBuffers buffers_;
};

class TransferVorbisStreaming final : public Transfer, VorbisStream::Source {
public:
	TransferVorbisStreaming(StreamingSound& sound, const std::uint8_t* material) : sound_(sound), material_(material) {}

	Result Initialize(int startMilliseconds) override;
	Result Execute(const void*& address, int& length) override;

private:
	std::size_t readData(void* to, std::size_t size) override;
	bool goToLoopStart();
	int readFrames();

	StreamingSound& sound_;
	const std::uint8_t* material_;
	VorbisStream stream_{*this};
	std::int64_t loopStart_ = 0, loopEnd_ = 0; // the loop end is the last frame that is played
	bool loops_ = false;
	bool isLeaving_ = false;   // for the loop start, which may still be on its way
	bool hasReturned_ = false; // at least once
	bool wasHeard_ = false;    // since the start or the last return
	TwoBuffers buffers_;
};

} // namespace ZORV
