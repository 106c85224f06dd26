// A sound of a bank in memory.
#pragma once

#include "sound/system/SoundImpl.h"

namespace ZORV {

class OnMemorySound final : public SoundImpl {
public:
	/// Null for a sound that isn't in the bank: then the initialisation fails.
	explicit OnMemorySound(std::uint8_t* sound) : sound_(sound) {}

	Type GetType() const override { return onMemory; }
	std::uint8_t* GetData() const override { return sound_; }
	/// Not while the system is suspended.
	bool IsReadyForPlay() const override;
	int Initialize(SoundHandle handle, const Options& options) override;

private:
	std::uint8_t* sound_;
};

} // namespace ZORV
