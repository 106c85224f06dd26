// Writes sound banks from WAV and Ogg Vorbis files, for the game's own content and for tests.
//
//     auto material = readAudioFile(bytes);
//     setLoop(*material, 0, material->frames);
//     const std::string bank = writeBank({.materials = {*material}});
#pragma once

#include "sound/bank/Akb.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace bankWriter {

/// One piece of audio, as it will lie in the bank.
struct Material {
	AkbFormat format = AkbFormat::pcm;
	int channels = 1, rate = 32000;
	std::uint32_t frames = 0;
	std::uint32_t loopStart = 0, loopEnd = 0; // as the format counts them; see setLoop
	std::string audio;
	std::string extra;

	/// In a sound that chooses at random: it is taken for draws up to this one, from 0 to 100.
	int randomValue = 100;
	std::optional<AkbRange> randomVolume, randomPitch;
	/// With the key that has been set (akbSetEncKey).
	bool isEnciphered = false;
};

struct Sound {
	AkbSoundType type = AkbSoundType::single;
	float volume = 1;
	std::uint32_t id = 0;
	int priority = 0;
	std::uint32_t category = 0;
	float innerRange = 0, outerRange = 0;
	std::string attributes{}; // the rules of AttributeSystem
	std::vector<Material> materials{};
};

/// WAV files of 16-bit samples or MS-ADPCM, and Ogg Vorbis, with one or two channels. None for all others.
std::optional<Material> readAudioFile(std::string_view bytes);

/// Repeats the frames from `start` up to, not including, `end`.
void setLoop(Material& material, std::uint32_t start, std::uint32_t end);

/// An "AKB " bank of one sound with one material.
std::string writeBank(const Sound& sound);
/// An "AKB2" bank.
std::string writeBank(const std::vector<Sound>& sounds);

} // namespace bankWriter
