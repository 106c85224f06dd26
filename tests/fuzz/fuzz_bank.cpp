// A sound bank from outside: checked, played from memory and as a stream, and converted.
#include "engine/base/Log.h"
#include "sound/SdSoundSystem.h"
#include "sound/SteppedSound.h"
#include "sound/bank/Akb.h"
#include "sound/bank/AkbCheck.h"
#include "sound/bank/AkbConvert.h"
#include "sound/bank/StreamReader.h"
#include "sound/system/SoundSystem.h"

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

// At most four sounds of a bank are started, however many it declares.
constexpr int steps = 12, mostSounds = 4;
// Largest converted size that still gets a buffer, 1 MiB. The size comes from the bank's own
// bytes, so a tiny input may claim far more than its length.
constexpr std::int64_t mostConverted = 1 << 20;

class MemoryReader final : public ZORV::IStreamReader {
public:
	explicit MemoryReader(const std::vector<std::uint8_t>& bytes) : bytes_(bytes) {}

	int ReadRequest(const tagSTREAMING_READ_REQUEST_PARAM& request) override
	{
		// What is left after the offset, at most the size asked for: of 100 bytes, offset 90 and
		// size 32 give 10, while offset 120 gives -20, which is cut to 0.
		const std::int64_t count = std::clamp<std::int64_t>(getLength() - request.offset, 0, request.size);
		if (request.waiting * 2 > request.ringSize || count == 0)
			return 0;
		std::memcpy(request.destination, bytes_.data() + request.offset, std::size_t(count));
		return int(count);
	}
	std::int64_t getLength() override { return std::int64_t(bytes_.size()); }

private:
	// Held by reference, so the vector has to outlive the reader.
	const std::vector<std::uint8_t>& bytes_;
};

void playFromMemory(SteppedSound& library, std::vector<std::uint8_t>& bytes)
{
	const BankID bank = SdSoundSystem_AddData(bytes.data());
	for (int i = 0; i < std::min(akbGetNumSounds(bytes.data()), mostSounds); ++i) {
		SdSoundSystem_BankCtrl_GetPlayTime(bank, i);
		SdSoundSystem_SoundCtrl_Start(SdSoundSystem_CreateLayoutSound(bank, i), i * 50);
		SdSoundSystem_SoundCtrl_Start(SdSoundSystem_CreateSound(bank, i), 0);
	}
	// Without a registered bank Vorbis is decoded while it plays.
	Sound sound;
	SoundSystem::CreateSound(sound, bytes.data(), 0);
	sound.Play(0, 0);
	library.step(steps);
	sound.Stop(0);
	library.step();
	SdSoundSystem_RemoveData(bank);
}

void stream(SteppedSound& library, const std::vector<std::uint8_t>& bytes)
{
	// Locals die in reverse order, so the sound goes before the buffer and the reader it was
	// given.
	MemoryReader reader(bytes);
	std::vector<std::uint8_t> buffer(ZORV::StreamReader::bufferSize);
	Sound sound;
	SoundSystem::CreateStreamingSound(sound, &reader, buffer.data(), int(buffer.size()));
	sound.Play(0, 0);
	library.step(steps);
	sound.IsLoop();
	sound.GetPlayTime();
	// One stop and one step may not be enough. The function may return only when the sound is done
	// with the reader and the buffer.
	while (sound.GetStatus() != Sound::none) {
		sound.Stop(0);
		library.step();
	}
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	engine::log::level = engine::LogLevel::off;
	// Shared by all inputs of the process, hence forget() at the end of each.
	static SteppedSound library;
	std::vector<std::uint8_t> bytes(data, data + size);
	if (!akbFindFault(bytes.data(), bytes.size())) {
		playFromMemory(library, bytes);
		const std::int64_t converted = akbGetConvertedSize(bytes.data());
		// A negative size has to be sorted out before the cast, which would turn it into a huge
		// one.
		if (converted >= 0 && converted <= mostConverted) {
			std::vector<std::uint8_t> plain(static_cast<std::size_t>(converted));
			akbConvertToPcm(plain.data(), bytes.data());
		}
	}
	// Streaming gets any bytes, also those that akbFindFault refused.
	stream(library, bytes);
	library.forget();
	return 0;
}
