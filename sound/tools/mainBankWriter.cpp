// Writes a sound bank from WAV and Ogg Vorbis files:
//
//     bankWriter [OPTION...] BANK.akb FILE...
//
//     --loop             plays each file again and again
//     --loop=START-END   repeats these frames, the last one not included
//     --random           the files are one sound, which takes any of them each time
//     --sequence         the files are one sound, which takes them in turn
//
// One file gives the small layout, several the large one with a sound for each.
#include "engine/storage/Files.h"
#include "sound/bank/AkbCheck.h"
#include "sound/tools/BankWriter.h"

#include <cstdio>
#include <string>
#include <vector>

namespace {

struct Wishes {
	bool loops = false;
	unsigned loopStart = 0, loopEnd = 0; // both 0 for the whole piece
	AkbSoundType type = AkbSoundType::single;
	std::vector<std::string> names; // the bank, then the files
};

bool readArguments(int count, char** arguments, Wishes& wishes)
{
	for (int i = 1; i < count; ++i) {
		const std::string argument = arguments[i];
		if (argument == "--random")
			wishes.type = AkbSoundType::random;
		else if (argument == "--sequence")
			wishes.type = AkbSoundType::sequential;
		else if (argument == "--loop")
			wishes.loops = true;
		else if (std::sscanf(argument.c_str(), "--loop=%u-%u", &wishes.loopStart, &wishes.loopEnd) == 2)
			wishes.loops = true;
		else if (argument.starts_with("-"))
			return false;
		else
			wishes.names.push_back(argument);
	}
	return wishes.names.size() >= 2;
}

int fail(const std::string& name, const char* why)
{
	std::fprintf(stderr, "%s: %s\n", name.c_str(), why);
	return 1;
}

} // namespace

int main(int count, char** arguments)
{
	Wishes wishes;
	if (!readArguments(count, arguments, wishes)) {
		std::fprintf(stderr, "bankWriter [--loop[=START-END]] [--random | --sequence] BANK.akb FILE...\n");
		return 2;
	}

	std::vector<bankWriter::Sound> sounds;
	for (std::size_t i = 1; i < wishes.names.size(); ++i) {
		const std::string& name = wishes.names[i];
		const auto bytes = engine::files::read(name);
		if (!bytes)
			return fail(name, "can't be read");
		auto material = bankWriter::readAudioFile(*bytes);
		if (!material)
			return fail(name,
			            "is neither a WAV file of 16-bit samples or MS-ADPCM nor Ogg Vorbis, of one or two channels");
		if (wishes.loops) {
			const unsigned end = wishes.loopEnd > 0 ? wishes.loopEnd : material->frames;
			if (wishes.loopStart >= end || end > material->frames)
				return fail(name, "is shorter than its loop");
			bankWriter::setLoop(*material, wishes.loopStart, end);
		}
		if (sounds.empty() || wishes.type == AkbSoundType::single)
			sounds.push_back({.type = wishes.type});
		sounds.back().materials.push_back(std::move(*material));
	}
	// Every material is as likely as the others.
	for (bankWriter::Sound& each : sounds)
		for (std::size_t i = 0; i < each.materials.size(); ++i)
			each.materials[i].randomValue = int(100 * (i + 1) / each.materials.size());

	const bool isSmall = sounds.size() == 1 && sounds[0].materials.size() == 1;
	const std::string bank = isSmall ? bankWriter::writeBank(sounds[0]) : bankWriter::writeBank(sounds);
	if (const char* fault = akbFindFault(bank.data(), bank.size()))
		return fail(wishes.names[0], fault);
	if (!engine::files::write(wishes.names[0], bank))
		return fail(wishes.names[0], "can't be written");
	return 0;
}
