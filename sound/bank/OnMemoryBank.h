// A bank in memory. The bytes are the caller's, and stay until the bank has been removed.
#pragma once

#include "sound/bank/BankImpl.h"

namespace ZORV {

class OnMemoryBank final : public BankImpl {
public:
	int Initialize(const INIT_PARAM& param) override;
	bool IsLoop(int index) const override;
	std::int64_t GetPlayTime(int index) const override;

private:
	int CreateSoundCore(Sound& sound, int index, const SoundImpl::Options& options) override;

	void* bytes_ = nullptr;
	DecodedMaterials decoded_;
};

} // namespace ZORV
