// One sound, from its making until it has ended: its state, its volumes, pitch and pan as products and sums of values
// that move smoothly, and the voice that plays the material chosen for it.
//
//     ready -> playing -> finished              by itself, or by a stop
//     ready -> playWaiting -> playing           while its data isn't there, or the system is suspended
//     playing -> finishWaiting -> finished      fading out
//
// It is changed by the update thread only. The getters may be called by any thread that has the list locked.
#pragma once

#include "sound/runtime/DynamicValue.h"
#include "sound/runtime/Ids.h"
#include "sound/runtime/Memory.h"
#include "sound/voice/DecodedMaterials.h"
#include "sound/voice/Voice.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>

namespace ZORV {

class SoundImpl : public Object {
public:
	enum State { notReady = 0, ready, playWaiting, playing, finishWaiting, finished, paused };
	enum Type { onMemory = 0, streaming = 1 };

	struct Options {
		std::optional<std::uint16_t> externalId{}; // for the rules of AttributeSystem
		bool isPlaced = false;                     // in space: distance and direction count
		DecodedMaterials* decoded = nullptr;       // the bank's, which outlives its sounds
	};

	virtual Type GetType() const = 0;
	/// Its record in the bank; null while that isn't loaded.
	virtual std::uint8_t* GetData() const = 0;
	virtual bool IsReadyForPlay() const = 0;
	virtual void Update(int milliseconds);
	/// Does another thread work for it? It can't be deleted then.
	virtual bool isBusy() const { return false; }

	virtual int Initialize(SoundHandle handle, const Options& options);
	/// Ends the voice. -1 for a sound that is at work.
	int Destroy();

	int Play(int fadeIn, int start);
	void Stop(int fadeOut);
	/// Pauses nest.
	void PauseOn(int fadeOut);
	void PauseOff(int fadeIn);

	void SetVolume(float volume, int time);
	void SetPitch(float pitch, int time);
	void SetPan(float pan, int time);
	void SetAttrVolume(float volume, int time);
	void SetRandomVolume(float a, float b, int time);
	void SetRandomPitch(float a, float b, int time);
	void SetCategoryVolume(float volume);
	void SetPosition(float x, float y, float z);

	SoundHandle getHandle() const { return handle_; }
	/// `paused` for a sound that is, whatever else it does.
	State GetState() const;
	State GetLocalState() const { return state_; }
	/// The product of all volumes.
	float getVolume() const { return volume_; }
	/// Milliseconds, from the start of the material on.
	int getElapsedTime() const { return elapsed_; }
	virtual bool IsLoop() const;
	virtual std::int64_t GetPlayTime() const;
	int GetPriority() const;
	/// The material's samples, if its bank keeps them.
	DecodedMaterial* findDecoded(const std::uint8_t* material) const
	{
		return options_.decoded ? options_.decoded->get(material) : nullptr;
	}
	const std::optional<std::uint16_t>& getExternalId() const { return options_.externalId; }
	void PrintDebugInfo() const;

	/// For the rules of AttributeSystem: how many of them the sound has met.
	int matches = 0;

private:
	enum PauseState { none = 0, pausing = 1, isPaused = 2 };

	int CorePlay();
	std::optional<int> chooseMaterial();
	void UpdateVolume();
	void UpdatePitch();
	void UpdatePan();
	void UpdateLayoutPanning();

	SoundHandle handle_ = 0;
	Options options_;
	std::unique_ptr<Voice> voice_; // changed with the list locked
	std::atomic<State> state_ = notReady;
	std::atomic<PauseState> pauseState_ = none;
	int pauseCount_ = 0;
	std::atomic<int> elapsed_ = 0;
	std::atomic<float> volume_ = 0;
	int start_ = 0;

	DynamicValue attributeVolume_{1}, fadeVolume_{0}, pauseVolume_{1}, mainVolume_{1}, randomVolume_{1};
	DynamicValue pitch_{1}, randomPitch_{1}, pan_{0};
	float materialVolume_ = 1, materialPitch_ = 1; // the material's own chance
	float categoryVolume_ = 1;

	bool isNeverPlaced_ = false;
	float position_[3] = {};
	float innerRange_ = 0, outerRange_ = 0;
	float attenuation_ = 1, layoutPan_ = 0;
};

} // namespace ZORV
