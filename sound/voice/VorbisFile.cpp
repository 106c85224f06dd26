/*
 * Lets the Ogg Vorbis decoder read a material in memory as if it were a file. The decoder pulls
 * bytes through readData, seekData and tellData, which share position_, a byte offset in the audio
 * data. Everything else needs open to have succeeded.
 */
#include "sound/voice/VorbisFile.h"

#include "sound/bank/Akb.h"
#include "sound/runtime/Log.h"
#include "sound/voice/VorbisStream.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace ZORV {

VorbisFile::~VorbisFile()
{
	if (isOpen_)
		ov_clear(&file_);
}

bool VorbisFile::open(const std::uint8_t* material)
{
	data_ = akbMaterialGetAudioData(material);
	size_ = akbMaterialGetAudioDataSize(material);
	enciphered_ = akbMaterialGetEnableEncryption(material);
	// The decoder keeps `this` for its callbacks, so the object has to stay where it is. There is
	// no close callback, because the memory isn't owned here.
	isOpen_ = ov_open_callbacks(this, &file_, nullptr, 0, {readData, seekData, nullptr, tellData}) == 0;
	// With the wrong channels isOpen_ stays true, and the destructor still clears the decoder.
	if (!isOpen_ || ov_info(&file_, -1)->channels != akbMaterialGetChannel(material)) {
		SD_WARNING("ov_open_callbacks failed!!");
		return false;
	}
	return true;
}

int VorbisFile::read(void* to, int bytes)
{
	int stream;
	const long count = ov_read(&file_, static_cast<char*>(to), bytes, &stream);
	if (count > 0 && !hasMemory_) {
		hasMemory_ = true; // the first buffer is decoded before the voice starts
		reserveDecoderMemory(*ov_info(&file_, -1), file_.os, file_.vb);
	}
	return int(count);
}

std::int64_t VorbisFile::readAll(void* to, std::int64_t bytes)
{
	// read takes an int, so large amounts are split. A call may also give less than it was asked
	// for, hence the loop.
	constexpr std::int64_t atOnce = 1 << 20;
	std::int64_t written = 0;
	while (written < bytes) {
		const int count = read(static_cast<std::uint8_t*>(to) + written, int(std::min(bytes - written, atOnce)));
		if (count < 0)
			return count;
		if (count == 0)
			break;
		written += count;
	}
	return written;
}

std::size_t VorbisFile::readData(void* to, std::size_t size, std::size_t count, void* self)
{
	auto& file = *static_cast<VorbisFile*>(self);
	// Cut to what is left: at 900 of 1000 bytes a request for 4096 gets 100, and the next gets 0,
	// which the decoder takes as the end.
	const std::size_t bytes = std::min(size * count, std::size_t(file.size_ - file.position_));
	if (file.enciphered_)
		akbMaterialDecode(std::uint64_t(file.position_), to, file.data_ + file.position_, bytes);
	else
		std::memcpy(to, file.data_ + file.position_, bytes);
	file.position_ += std::int64_t(bytes);
	return bytes / size;
}

int VorbisFile::seekData(void* self, ogg_int64_t offset, int origin)
{
	auto& file = *static_cast<VorbisFile*>(self);
	const std::int64_t from = origin == SEEK_SET ? 0 : origin == SEEK_CUR ? file.position_ : file.size_;
	// A target outside the data lands on its nearer edge and counts as success.
	file.position_ = std::clamp<std::int64_t>(from + offset, 0, file.size_);
	return 0;
}

long VorbisFile::tellData(void* self)
{
	return long(static_cast<VorbisFile*>(self)->position_);
}

} // namespace ZORV
