// How many times faster than it is heard the sound library plays 20 voices, on one core. Everything is counted that is
// done for them on whatever thread: reading, decoding, updates and the mix.
#include "engine/base/Log.h"
#include "sound/SdSoundSystem.h"
#include "sound/SteppedSound.h"
#include "sound/bank/Akb.h"
#include "sound/tools/BankWriter.h"
#include "sound/voice/VorbisFile.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>
#include <vector>

namespace {

constexpr int voices = 20;
constexpr double secondsAStep = 0.016;

std::string makeBank(const char* name)
{
	std::ifstream file(std::string("tests/sound/data/") + name, std::ios::binary);
	const std::string bytes(std::istreambuf_iterator<char>(file), {});
	bankWriter::Material material = bankWriter::readAudioFile(bytes).value();
	bankWriter::setLoop(material, 0, material.frames);
	return bankWriter::writeBank({.materials = {material}});
}

void count(benchmark::State& state, double seconds)
{
	state.counters["times_real_time"] =
	    benchmark::Counter(seconds * double(state.iterations()), benchmark::Counter::kIsRate);
}

void start(BankID bank)
{
	const SoundHandle sound = SdSoundSystem_CreateSound(bank, 0);
	SdSoundSystem_SoundCtrl_SetVolume(sound, 1.0f / voices, 0);
	SdSoundSystem_SoundCtrl_Start(sound, 0);
}

/// All voices play one material that is decoded already, as effects do.
void effects(benchmark::State& state, const char* name)
{
	engine::log::level = engine::LogLevel::error;
	std::string bytes = makeBank(name);
	SteppedSound library;
	const BankID bank = SdSoundSystem_AddData(bytes.data());
	for (int i = 0; i < voices; ++i) {
		start(bank);
		library.step(7);
	}
	for (auto _ : state) {
		library.step();
		library.forget();
	}
	count(state, secondsAStep);
}

/// Each voice has a bank of its own, as music does: they play for a minute, from opening them on.
void pieces(benchmark::State& state, const char* name)
{
	engine::log::level = engine::LogLevel::error;
	constexpr int steps = int(60 / secondsAStep);
	std::vector<std::string> banks(voices, makeBank(name));
	for (auto _ : state) {
		SteppedSound library;
		for (std::string& bytes : banks)
			start(SdSoundSystem_AddData(bytes.data()));
		for (int i = 0; i < steps; ++i) {
			library.step();
			library.forget();
		}
	}
	count(state, steps * secondsAStep);
}

/// What the rest is measured against: the decoder alone goes once through 20 materials.
void decoderAlone(benchmark::State& state, const char* name)
{
	const std::string bytes = makeBank(name);
	const std::uint8_t* material = akbSoundGetMaterialData(akbGetSoundData(bytes.data(), 0), 0);
	std::int16_t samples[4096];
	for (auto _ : state)
		for (int i = 0; i < voices; ++i) {
			ZORV::VorbisFile file;
			file.open(material);
			while (file.read(samples, sizeof samples) > 0)
				;
		}
	count(state, double(akbMaterialGetNumSamples(material)) / akbMaterialGetSampleRate(material));
}

} // namespace

BENCHMARK_CAPTURE(effects, vorbis, "melody.ogg");
BENCHMARK_CAPTURE(effects, msAdpcm, "mono.adpcm.wav");
BENCHMARK_CAPTURE(pieces, vorbis, "melody.ogg")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(decoderAlone, vorbis, "melody.ogg")->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
