// A registered bank: it makes sounds and remembers them until they have gone, so that it can stop them and knows when
// it may go itself. All under the banks' mutex.
#pragma once

#include "sound/runtime/Ids.h"
#include "sound/runtime/Memory.h"
#include "sound/system/SoundImpl.h"

#include <cstdint>
#include <string>
#include <vector>

class Sound;

namespace ZORV {

/// Where a bank is: in memory, or in a file.
struct INIT_PARAM {
	enum Mode { asset = 1, file = 0 };

	void* bytes = nullptr;
	std::string path;
	Mode mode = file;
};

class BankImpl : public Object {
public:
	/// Always 0: a file that can't be opened is logged, and its sounds never start.
	virtual int Initialize(const INIT_PARAM& param) = 0;
	virtual bool IsLoop(int index) const = 0;
	/// Milliseconds.
	virtual std::int64_t GetPlayTime(int index) const = 0;
	/// Forgets sounds that have gone.
	virtual void Update();

	/// 0 when there is no such sound.
	SoundHandle CreateSound(int index, const SoundImpl::Options& options);
	void StopBelongSounds(int fadeOut) const;
	bool GetIsBelongSound(SoundHandle handle) const;
	/// True when no sound of it is left.
	bool CanRelease() const { return sounds_.empty(); }
	void PrintDebugInfo() const;

	BankID id = 0;
	bool isBeingRemoved = false; // makes no more sounds

protected:
	virtual int CreateSoundCore(Sound& sound, int index, const SoundImpl::Options& options) = 0;

private:
	std::vector<SoundHandle> sounds_;
};

} // namespace ZORV
