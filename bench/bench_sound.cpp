// How many times faster than it is heard the sound library plays 20 voices, on one core.
#include "engine/base/Log.h"
#include "sound/SdSoundSystem.h"
#include "sound/SteppedSound.h"
#include "sound/system/SoundSystem.h"
#include "sound/tools/BankWriter.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>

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

void play(benchmark::State& state, const char* name, bool isRegistered)
{
	engine::log::level = engine::LogLevel::error;
	std::string bytes = makeBank(name);
	SteppedSound library;
	const BankID bank = SdSoundSystem_AddData(bytes.data());
	for (int i = 0; i < voices; ++i) {
		Sound sound(isRegistered ? SdSoundSystem_CreateSound(bank, 0) : 0);
		if (!isRegistered)
			SoundSystem::CreateSound(sound, bytes.data(), 0);
		sound.SetVolume(1.0f / voices, 0);
		sound.Play(0, i * 100);
	}
	library.step(4);
	for (auto _ : state) {
		library.step();
		library.forget();
	}
	state.counters["times_real_time"] =
	    benchmark::Counter(secondsAStep * double(state.iterations()), benchmark::Counter::kIsRate);
}

/// Short ones are decoded once for all their voices.
void vorbisEffects(benchmark::State& state)
{
	play(state, "melody.ogg", true);
}

/// Each voice decodes while it plays, as long pieces do.
void vorbisPieces(benchmark::State& state)
{
	play(state, "melody.ogg", false);
}

void msAdpcm(benchmark::State& state)
{
	play(state, "mono.adpcm.wav", true);
}

} // namespace

BENCHMARK(vorbisEffects);
BENCHMARK(vorbisPieces);
BENCHMARK(msAdpcm);

BENCHMARK_MAIN();
