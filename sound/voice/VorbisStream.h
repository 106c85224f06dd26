// Decodes an Ogg Vorbis stream that comes in pieces and can't be wound back. To play a loop it goes on at a page from
// further ahead or behind, and knows from that page's own count at which frame it is then.
#pragma once

#include <cstddef>
#include <cstdint>

#include <tremor/ivorbiscodec.h>

namespace ZORV {

/// The decoder's working memory grows with what it meets in the stream. Giving it enough at the start keeps it from
/// doing so on the output thread. `block` has been initialised, and isn't being decoded.
void reserveDecoderMemory(const vorbis_info& info, ogg_stream_state& stream, vorbis_block& block);

class VorbisStream {
public:
	class Source {
	public:
		/// The bytes written; 0 when there are none for the moment.
		virtual std::size_t readData(void* to, std::size_t size) = 0;

	protected:
		~Source() = default;
	};

	explicit VorbisStream(Source& source) : source_(source) {}
	VorbisStream(const VorbisStream&) = delete;
	VorbisStream& operator=(const VorbisStream&) = delete;
	~VorbisStream();

	/// Reads the headers. False when they aren't there as a whole or aren't Vorbis.
	bool open();
	int getChannels() const { return info_.channels; }

	/// 16-bit samples, at most `frames`; the frames written, 0 when the source has to deliver first.
	int read(std::int16_t* to, int frames);
	/// The frame that comes next; -1 while it isn't known.
	std::int64_t getPosition() const { return position_; }

	/// The source goes on with the start of another page of the same stream. The first frames from there are lost: a
	/// page can't be decoded without the end of the one before it.
	void restart();
	/// To be asked after a restart, before reading. False when the source has to deliver first.
	bool findPosition();

private:
	bool readPage();
	bool decodePacket();

	Source& source_;
	ogg_sync_state sync_{};
	ogg_stream_state stream_{};
	vorbis_info info_{};
	vorbis_comment comment_{};
	vorbis_dsp_state synthesis_{};
	vorbis_block block_{};
	bool isOpen_ = false;
	std::int64_t position_ = 0;
};

} // namespace ZORV
