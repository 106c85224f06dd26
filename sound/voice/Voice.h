// One material that is being played: a transfer that decodes it and a source of the mixer that two buffers at a time go
// to.
#pragma once

#include "sound/mixer/CoreSource.h"
#include "sound/voice/DecodedMaterial.h"
#include "sound/voice/Transfer.h"

#include <atomic>
#include <memory>

namespace ZORV {

class SoundImpl;

class Voice final : public Object, ICoreSourceCallback {
public:
	/// The material is one of the sound's; both outlive the voice.
	Voice(SoundImpl& sound, const std::uint8_t* material) : sound_(sound), material_(material) {}
	/// Returns when the output thread is done with it.
	~Voice() override;

	/// `streaming`: the sound is a StreamingSound. -1 when the material can't be played from there.
	int Create(bool streaming, int startMilliseconds);
	void Play();
	/// For good.
	void Stop();
	/// Decodes ahead where that is the update thread's work.
	void Update();
	/// Keeps its place and its buffers.
	void Suspend() { source_->Stop(); }
	void Resume() { source_->Start(); }

	void SetVolume(float volume) { source_->SetVolume(volume); }
	void SetPitch(float pitch) { source_->SetPitch(pitch); }
	void SetPan(float pan) { source_->SetPan(pan); }

	/// Has it ended or been stopped?
	bool IsFinished() const { return finished_; }

private:
	void OnBufferEnd() override;
	void ExecuteTransfer();
	Transfer* makeTransfer(bool streaming, int startMilliseconds);

	SoundImpl& sound_;
	const std::uint8_t* material_;
	CoreSource* source_ = nullptr;       // the mixer's
	DecodedMaterial* decoded_ = nullptr; // the bank's
	std::unique_ptr<Transfer> transfer_;
	std::atomic<bool> finished_ = false;
};

} // namespace ZORV
