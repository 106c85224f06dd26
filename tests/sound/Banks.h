// Small banks and files for the tests.
#pragma once

#include "sound/SdSoundSystem.h"
#include "sound/SteppedSound.h"
#include "sound/bank/AkbCheck.h"
#include "sound/tools/BankWriter.h"

#include <cstring>
#include <fstream>
#include <functional>
#include <iterator>
#include <string>
#include <vector>

// The path is relative to the directory the tests run in. A file that can't be opened gives an
// empty string and no error.
inline std::string readData(const std::string& name)
{
	std::ifstream file("tests/sound/data/" + name, std::ios::binary);
	return {std::istreambuf_iterator<char>(file), {}};
}

inline std::vector<std::int16_t> toSamples(const std::string& bytes)
{
	// An odd last byte is dropped: five bytes give two samples.
	std::vector<std::int16_t> samples(bytes.size() / 2);
	std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
	return samples;
}

/// Plain samples at 32000 Hz, one channel.
inline bankWriter::Material makePcm(std::uint32_t frames, const std::function<int(std::uint32_t)>& sample)
{
	std::vector<std::int16_t> samples(frames);
	for (std::uint32_t i = 0; i < frames; ++i)
		samples[i] = std::int16_t(sample(i));
	bankWriter::Material material;
	material.frames = frames;
	material.audio.assign(reinterpret_cast<const char*>(samples.data()), samples.size() * 2);
	return material;
}

inline bankWriter::Material makeTone(std::uint32_t frames, int level = 16384)
{
	return makePcm(frames, [=](std::uint32_t) { return level; });
}

// The loop spans all 2000 frames, so the sound goes on until something stops it.
inline std::string makeLoop(int level = 16384)
{
	bankWriter::Material material = makeTone(2000, level);
	bankWriter::setLoop(material, 0, material.frames);
	return bankWriter::writeBank({.materials = {material}});
}

/// What one side has played so far, without the silent start.
inline std::vector<int> getPlayed(const SteppedSound& library, int side = 0)
{
	// The two sides alternate, so 512 silent frames are 1024 entries, and side 1 starts at index
	// 1025. If no more than the silence was played, the result is empty.
	constexpr std::size_t silence = 512;
	std::vector<int> played;
	for (std::size_t i = silence * 2 + std::size_t(side); i < library.getSamples().size(); i += 2)
		played.push_back(library.getSamples()[i]);
	return played;
}

/// How many frames are heard until nothing follows.
inline std::size_t countHeard(const std::vector<int>& played)
{
	// Only zeros at the end are cut off, those in between count: 5, 0, 7, 0, 0 gives 3, and pure
	// silence gives 0.
	std::size_t count = played.size();
	while (count > 0 && played[count - 1] == 0)
		--count;
	return count;
}
