// An Ogg Vorbis material in memory, read with the decoder's own way of opening files.
#pragma once

#include <cstddef>
#include <cstdint>

#include <tremor/ivorbisfile.h>

namespace ZORV {

class VorbisFile {
public:
	VorbisFile() = default;
	VorbisFile(const VorbisFile&) = delete;
	VorbisFile& operator=(const VorbisFile&) = delete;
	~VorbisFile();

	/// False, and a log line, when the audio data can't be opened or has other channels than the material says.
	bool open(const std::uint8_t* material);

	/// 16-bit samples; the bytes written, 0 at the end, negative for broken data.
	int read(void* to, int bytes);
	/// Reads on until `bytes` are there or the data ends. The bytes written, negative for broken data.
	std::int64_t readAll(void* to, std::int64_t bytes);
	/// In frames.
	std::int64_t getPosition() { return ov_pcm_tell(&file_); }
	/// As the data say, whatever the material's header does; negative when they don't.
	std::int64_t getLength() { return ov_pcm_total(&file_, -1); }
	bool seek(std::int64_t frame) { return ov_pcm_seek(&file_, frame) == 0; }

private:
	static std::size_t readData(void* to, std::size_t size, std::size_t count, void* self);
	static int seekData(void* self, ogg_int64_t offset, int origin);
	static long tellData(void* self);

	OggVorbis_File file_{};
	bool isOpen_ = false, hasMemory_ = false;
	const std::uint8_t* data_ = nullptr;
	std::int64_t size_ = 0, position_ = 0;
	bool enciphered_ = false;
};

} // namespace ZORV
