// A sound whose file is read while it plays.
//
// The delegate worker reads, the output thread plays. Between them lies one buffer: at its end the file's head with the
// records of the first sound, before it a ring of audio data. The sound is ready once the ring has been filled.
//
//     [ ring of audio data ............................ | header, records ]
//
// In a looping material the audio data of one pass ends in the ring where the next pass begins; both sides go on from
// there at a whole block, so that no block is torn.
#pragma once

#include "sound/runtime/DelegateManager.h"
#include "sound/runtime/FixedQueue.h"
#include "sound/runtime/Mutex.h"
#include "sound/system/SoundImpl.h"

namespace ZORV {

class IStreamReader;

class StreamingSound final : public SoundImpl, IDelegate {
public:
	/// Both stay until the sound has gone.
	StreamingSound(IStreamReader* reader, void* buffer, int size)
	    : reader_(reader), buffer_(static_cast<std::uint8_t*>(buffer)), size_(size)
	{}

	Type GetType() const override { return streaming; }
	std::uint8_t* GetData() const override { return sound_; }
	bool IsReadyForPlay() const override { return isReady_; }
	// Of its first material, the only one that is loaded; false and 0 before that.
	bool IsLoop() const override;
	std::int64_t GetPlayTime() const override;
	int Initialize(SoundHandle handle, const Options& options) override;
	void Update(int milliseconds) override;
	/// The worker has it.
	bool isBusy() const override { return DelegateManager::IsExist(this); }

	// For the transfers, once it is ready.

	/// The next bytes, and how many there have been of the audio data before them.
	const std::uint8_t* GetReadAddr(std::uint64_t* total = nullptr);
	/// How many lie there in one piece, up to the end of the audio data.
	int GetReadableSize();
	void SetReadBytes(int count);
	/// Does the audio data end here, or `ahead` bytes from here?
	bool IsDataEnd(int ahead = 0);
	/// From the end of the audio data on to the loop start; false where there is no loop.
	bool StepOverLoopEnd();

private:
	enum FillState { starting, loading, filling, failed };

	void Invoke() override;
	void loadHead();
	void makeRing(std::int64_t headSize);
	bool fill();
	const std::uint8_t* GetMaterialData() const;
	std::int64_t GetMaterialLoopStartReadPos() const;
	std::int64_t toWholeBlock(std::int64_t count) const { return (count + blockSize_ - 1) / blockSize_ * blockSize_; }
	bool isUsable(const char* function) const;

	IStreamReader* const reader_;
	std::uint8_t* const buffer_;
	const int size_;
	std::atomic<std::uint8_t*> sound_ = nullptr; // its record in the head
	std::atomic<bool> isReady_ = false;

	// The worker's own.
	FillState fillState_ = starting;
	int loaded_ = 0;
	std::int64_t filePosition_ = 0;

	// Fixed before the sound is ready.
	std::int64_t ringSize_ = 0, blockSize_ = 1;
	std::int64_t audioStart_ = 0, audioEnd_ = 0; // in the file
	std::int64_t loopStart_ = 0;                 // in the audio data
	bool loops_ = false;

	Mutex mutex_;                         // guards all below
	std::int64_t written_ = 0, read_ = 0; // bytes since the beginning; the ring is their remainder
	FixedQueue<std::int64_t> ends_;       // the counts at which passes end that haven't been played yet
	std::uint64_t totalRead_ = 0;
};

} // namespace ZORV
