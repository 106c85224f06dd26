/*
 * Decodes by pulling: read asks decodePacket when no samples are left, that asks readPage for a
 * page, and that asks the source for bytes. When the source has none, false or 0 goes back up and
 * what was gathered stays, so read or findPosition can be called again later. open comes first.
 * After restart, findPosition has to succeed before the next read, or the count of frames is
 * wrong.
 */
#include "sound/voice/VorbisStream.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace ZORV {

namespace {
constexpr std::size_t bytesAtOnce = 1024;
constexpr int headers = 3;
constexpr long longestPage = 65307;

bool isHeader(const ogg_packet& packet)
{
	// Vorbis sets the lowest bit of the first byte in headers and clears it in audio. Empty
	// packets have no such byte and are passed over with them.
	return packet.bytes == 0 || (packet.packet[0] & 1);
}
/// The decoder uses the system's allocator too.
template <class Memory>
void grow(Memory*& memory, long& size, long wanted)
{
	// When realloc fails the old memory stays valid and in use, and the decoder can still grow it
	// later.
	void* grown = size < wanted ? std::realloc(memory, std::size_t(wanted)) : nullptr;
	if (!grown)
		return;
	memory = static_cast<Memory*>(grown);
	size = wanted;
}
} // namespace

void reserveDecoderMemory(const vorbis_info& info, ogg_stream_state& stream, vorbis_block& block)
{
	constexpr long tables = 32 * 1024; // whatever a block needs beside its samples
	// Size 1 is the longer of the two blocks. For 2048 samples and 2 channels this is 4096, and
	// the block gets 2 * 4096 * 4 + 32768 = 65536 bytes.
	const long samples = vorbis_info_blocksize(const_cast<vorbis_info*>(&info), 1) * info.channels;
	grow(block.localstore, block.localalloc, 2 * samples * long(sizeof(ogg_int32_t)) + tables);
	grow(stream.body_data, stream.body_storage, 2 * longestPage);
}

VorbisStream::~VorbisStream()
{
	// These two are set up at the end of open. The others start zeroed and can be cleared even if
	// open never ran.
	if (isOpen_) {
		vorbis_block_clear(&block_);
		vorbis_dsp_clear(&synthesis_);
	}
	vorbis_comment_clear(&comment_);
	vorbis_info_clear(&info_);
	ogg_stream_clear(&stream_);
	ogg_sync_clear(&sync_);
}

bool VorbisStream::open()
{
	ogg_sync_init(&sync_);
	vorbis_info_init(&info_);
	vorbis_comment_init(&comment_);
	for (int read = 0; read < headers;) {
		ogg_packet packet;
		const int result = ogg_stream_packetout(&stream_, &packet);
		if (result < 0 || (result == 0 && !readPage()))
			return false;
		if (result > 0 && vorbis_synthesis_headerin(&info_, &comment_, &packet) != 0)
			return false;
		// Adds 1 for a packet and 0 when a page had to be read first.
		read += result;
	}
	isOpen_ = vorbis_synthesis_init(&synthesis_, &info_) == 0;
	if (!isOpen_)
		return false;
	vorbis_block_init(&synthesis_, &block_);
	reserveDecoderMemory(info_, stream_, block_);
	// Nothing is written here; the request makes the buffer grow now instead of during playback.
	ogg_sync_buffer(&sync_, longestPage);
	return true;
}

/// The next page of the stream; false when the source has to deliver first.
bool VorbisStream::readPage()
{
	for (;;) {
		ogg_page page;
		const int found = ogg_sync_pageout(&sync_, &page);
		if (found > 0) {
			if (!stream_.body_data) // the first page says which stream it is
				ogg_stream_init(&stream_, ogg_page_serialno(&page));
			// A page of another stream is refused, and the search goes on.
			if (ogg_stream_pagein(&stream_, &page) == 0)
				return true;
		} else if (found == 0) {
			char* buffer = ogg_sync_buffer(&sync_, long(bytesAtOnce));
			const std::size_t bytes = buffer ? source_.readData(buffer, bytesAtOnce) : 0;
			if (bytes == 0)
				return false;
			ogg_sync_wrote(&sync_, long(bytes));
		}
	}
}

/// False when the source has to deliver first.
bool VorbisStream::decodePacket()
{
	for (;;) {
		ogg_packet packet;
		const int result = ogg_stream_packetout(&stream_, &packet);
		if (result == 0 && !readPage())
			return false;
		if (result > 0 && !isHeader(packet) && vorbis_synthesis(&block_, &packet) == 0) {
			vorbis_synthesis_blockin(&synthesis_, &block_);
			return true;
		}
	}
}

/// A page says at which frame its last packet ends. Taking off what its packets hold gives the frame at which it
/// begins.
bool VorbisStream::findPosition()
{
	while (position_ < 0) {
		const ogg_stream_state before = stream_; // taking packets out only moves its indices
		std::int64_t frames = 0, end = -1;
		long blockSize = 0;
		ogg_packet packet;
		for (int result; (result = ogg_stream_packetout(&stream_, &packet)) != 0;) {
			if (result < 0 || isHeader(packet))
				continue;
			// Two neighbouring blocks overlap and give a quarter of their sizes together: 256 and
			// 2048 make 576 frames. The first packet alone gives none.
			const long previous = std::exchange(blockSize, vorbis_packet_blocksize(&info_, &packet));
			if (previous > 0 && blockSize > 0)
				frames += (previous + blockSize) / 4;
			end = std::max<std::int64_t>(end, packet.granulepos);
		}
		if (end >= 0) {
			// Puts the packets back for decodePacket. If they end at frame 10000 and hold 1152,
			// the next frame is 8848.
			stream_ = before;
			position_ = std::max<std::int64_t>(end - frames, 0);
		} else if (!readPage()) {
			return false;
		}
	}
	return true;
}

int VorbisStream::read(std::int16_t* to, int frames)
{
	for (;;) {
		ogg_int32_t** samples;
		const int count = std::min(vorbis_synthesis_pcmout(&synthesis_, &samples), frames);
		if (count > 0) {
			// The shift brings the decoder's fixed-point samples to 16 bits. Loud ones can go past
			// that: 16777216 >> 9 is 32768 and is cut to 32767.
			for (int c = 0; c < info_.channels; ++c)
				for (int i = 0; i < count; ++i)
					to[i * info_.channels + c] = std::int16_t(std::clamp(samples[c][i] >> 9, -32768, 32767));
			vorbis_synthesis_read(&synthesis_, count);
			position_ += count;
			return count;
		}
		if (frames <= 0 || !decodePacket())
			return 0;
	}
}

void VorbisStream::restart()
{
	// Bytes, packets and samples from the old place are dropped. The headers and the stream's
	// number stay, so the source needn't send the headers again.
	ogg_sync_reset(&sync_);
	ogg_stream_reset(&stream_);
	vorbis_synthesis_restart(&synthesis_);
	position_ = -1;
}

} // namespace ZORV
