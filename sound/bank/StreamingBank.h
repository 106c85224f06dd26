// A bank that stays in its file. It always plays its first sound, whatever index is asked for.
#pragma once

#include "sound/bank/BankImpl.h"
#include "sound/bank/File.h"
#include "sound/bank/StreamReader.h"

#include <memory>

namespace ZORV {

class StreamingBank final : public BankImpl {
public:
	int Initialize(const INIT_PARAM& param) override;
	bool IsLoop(int) const override { return false; } // nothing is known of it before it plays
	std::int64_t GetPlayTime(int) const override { return 0; }
	void Update() override;

private:
	struct STREAMREADERLISTITEM {
		std::unique_ptr<StreamReader> reader;
		SoundHandle user;
	};

	int CreateSoundCore(Sound& sound, int index, const SoundImpl::Options& options) override;

	File file_;
	std::vector<STREAMREADERLISTITEM> readers_;
};

} // namespace ZORV
