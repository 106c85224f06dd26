// The published Microsoft ADPCM format: blocks of 4-bit steps, each of which can be decoded by itself.
//
// The decoder turns audio data in memory into 16-bit samples, channels interleaved, and plays loops. `msadpcm_decode`
// does single blocks, for streams.
#pragma once

#include <cstddef>
#include <cstdint>

struct MSADPCM_DECODER;

int msadpcm_get_samplesPerBlock(int blockAlign, int channels);

/// Loop points and start are in frames; there is a loop when its start lies before its end, which may lie beyond the
/// data. The start is rounded down to its block. Null when there is no memory.
MSADPCM_DECODER* msadpcm_decoder_initialize(const void* data, std::size_t size, int channels, int blockAlign,
                                            std::uint32_t loopStart, std::uint32_t loopEnd, std::uint64_t startFrame,
                                            bool enciphered);
void msadpcm_decoder_release(MSADPCM_DECODER* decoder);

/// The bytes written: fewer than asked for at the end, then 0. -1 when a block is broken.
int msadpcm_decoder_decode(MSADPCM_DECODER* decoder, void* destination, int bytes);
/// Has the last block been read?
bool msadpcm_decoder_dataend(const MSADPCM_DECODER* decoder);

/// Decodes as many whole blocks as there are and as fit.
struct MSADPCM_JOB {
	const std::uint8_t* source = nullptr;
	std::size_t sourceSize = 0;
	std::int16_t* destination = nullptr;
	std::size_t destinationSize = 0; // bytes
	int channels = 1;
	int blockAlign = 0;
	bool isEnd = false; // the last block may be cut short: the frames that are there come out

	std::size_t consumed = 0, produced = 0; // bytes
};
/// 0, or -1 when a block is broken.
int msadpcm_decode(MSADPCM_JOB& job);
