/*
 * Makes a plain-sample copy of a bank in two calls: the caller gets the size from
 * akbGetConvertedSize, provides that many bytes and passes them to akbConvertToPcm, which works
 * the size out again to bound its decoders. A bank of plain samples is copied whole. For the other
 * formats the header is copied, the matching decoder writes right behind it, and last the header
 * is patched to fit what was really written.
 */
#include "sound/bank/AkbConvert.h"

#include "sound/bank/Akb.h"
#include "sound/voice/MsAdpcm.h"
#include "sound/voice/VorbisFile.h"

#include <algorithm>
#include <cstring>
#include <memory>

namespace {

// Places in the header.
constexpr int fileSizeField = 8, formatField = 12, extraSizeField = 28, attributeSizeField = 40, flagsField = 43;
constexpr int encipheredFlag = 8;

// Copies the bytes, so the place needs no alignment. The width is that of T: callers cast to the
// exact type of the field, or its neighbours would be overwritten.
template <class T>
void write(void* bank, int offset, T value)
{
	std::memcpy(static_cast<std::uint8_t*>(bank) + offset, &value, sizeof value);
}

/// The bytes written, -1 for broken data.
std::int64_t decodeMsAdpcm(std::uint8_t* to, std::int64_t size, const void* bank)
{
	const bool loops = akbMaterialIsLoopAudio(bank);
	const std::unique_ptr<MSADPCM_DECODER, void (*)(MSADPCM_DECODER*)> decoder(
	    msadpcm_decoder_initialize(
	        akbMaterialGetAudioData(bank), akbMaterialGetAudioDataSize(bank), akbMaterialGetChannel(bank),
	        akbMaterialExtraGetMSAdpcmBlockAlign(bank), loops ? akbMaterialExtraGetMSAdpcmLoopStart(bank) : 0,
	        loops ? akbMaterialExtraGetMSAdpcmLoopEnd(bank) : 0, 0, akbMaterialGetEnableEncryption(bank)),
	    msadpcm_decoder_release);
	if (!decoder)
		return -1;
	std::int64_t written = 0;
	// The decoder takes an int, so a call asks for at most 1 MiB. An answer of 0 ends the loop
	// early, and the result is then less than `size`.
	while (written < size) {
		const int bytes =
		    msadpcm_decoder_decode(decoder.get(), to + written, int(std::min<std::int64_t>(size - written, 1 << 20)));
		if (bytes < 0)
			return -1;
		if (bytes == 0)
			break;
		written += bytes;
	}
	return written;
}

std::int64_t decodeVorbis(std::uint8_t* to, std::int64_t size, const void* bank)
{
	ZORV::VorbisFile file;
	if (!file.open(static_cast<const std::uint8_t*>(bank)))
		return -1;
	return file.readAll(to, size);
}

} // namespace

std::int64_t akbGetConvertedSize(const void* bank)
{
	if (!akbIsAkb1File(bank))
		return -1;
	const std::int64_t header = akbGetHeaderSize(bank);
	// Bytes for one sample of every channel: 4 in stereo, so 1000 samples take 4000 bytes behind
	// the header.
	const std::int64_t frameSize = akbMaterialGetChannel(bank) * std::int64_t(sizeof(std::int16_t));
	std::int64_t size = -1;
	switch (akbMaterialGetAudioFormat(bank)) {
	case AkbFormat::empty:
		size = header;
		break;
	case AkbFormat::pcm:
		size = akbGetFileSize(bank);
		break;
	case AkbFormat::msAdpcm:
		size = header + frameSize * akbMaterialExtraGetMSAdpcmNumSamples(bank);
		break;
	case AkbFormat::oggVorbis:
		size = header + frameSize * akbMaterialGetNumSamples(bank);
		break;
	default:
		break;
	}
	// The comparison is done in 64 bits, so the -1 of an unknown format passes through unchanged.
	return size <= UINT32_MAX ? size : -1; // a bank states its size in 32 bits
}

int akbConvertToPcm(void* destination, const void* bank)
{
	const std::int64_t size = akbGetConvertedSize(bank);
	if (size < 0)
		return -1;
	const AkbFormat format = akbMaterialGetAudioFormat(bank);
	if (format == AkbFormat::pcm) {
		std::memcpy(destination, bank, std::size_t(size));
		return 0;
	}

	const std::int64_t header = akbGetHeaderSize(bank);
	std::memcpy(destination, bank, std::size_t(header));
	auto* samples = static_cast<std::uint8_t*>(destination) + header;
	std::int64_t written = 0;
	if (format == AkbFormat::msAdpcm)
		written = decodeMsAdpcm(samples, size - header, bank);
	else if (format == AkbFormat::oggVorbis)
		written = decodeVorbis(samples, size - header, bank);
	// The header has been copied by now, so after a failure the destination holds a partial bank.
	if (written < 0)
		return -1;
	// Neither attribute nor extra data come along: the samples follow the header.
	write(destination, formatField, std::uint8_t(format == AkbFormat::empty ? 0 : 1));
	// Counts what was decoded, which may be less than akbGetConvertedSize promised.
	write(destination, fileSizeField, std::uint32_t(header + written));
	write(destination, extraSizeField, std::uint32_t(0));
	if (akbGetVersion(bank) >= 1)
		write(destination, attributeSizeField, std::uint16_t(0));
	// `samples` starts `header` bytes into the destination, so this is its byte 43; with a header
	// of 64 the index is -21.
	if (akbMaterialGetEnableEncryption(bank))
		samples[flagsField - header] &= std::uint8_t(~encipheredFlag);
	return 0;
}
