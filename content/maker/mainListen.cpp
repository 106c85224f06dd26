// Plays a piece of the scores into a WAV file, without a build, and says how long and how loud it is:
//
//     listen music 3 OUT.wav
//
// It is started in the project's folder.
#include "content/maker/sounds/Instrument.h"
#include "content/maker/sounds/Sounds.h"

#include <cstdio>
#include <fstream>

int main(int count, char** words)
{
	if (count != 4) {
		std::fprintf(stderr, "listen music|effects|jingles|voices NUMBER OUT.wav\n");
		return 2;
	}
	try {
		const content::Wave wave = content::renderPiece("content", words[1], std::atoi(words[2]));
		const double seconds = double(wave.getLength()) / content::soundRate;
		std::printf("%.2f seconds, %.1f LUFS\n", seconds, content::getLoudness(wave, seconds < 8));
		std::ofstream(words[3], std::ios::binary) << content::toWav(wave);
		return 0;
	} catch (const std::exception& error) {
		std::fprintf(stderr, "%s\n", error.what());
		return 1;
	}
}
