/*
 * Encodes pictures as H.264 and sound as AAC and joins them into an MP4 in memory. The constructor
 * sets up the container and both encoders and writes the header. Each add() converts and encodes
 * one picture, then sends the sound up to the end of that picture, so both tracks grow side by
 * side. finish() empties the encoders, closes the file and returns its bytes; after it nothing
 * more can be added. Both tracks go through write() and share one packet.
 */
#include "content/maker/film/FilmWriter.h"

#include "content/maker/Plan.h"
#include "content/maker/sounds/Instrument.h"

#include <algorithm>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace content {

namespace {

int check(int result, const char* what)
{
	if (result < 0)
		throw Failure(std::string("film: ") + what + " failed");
	return result;
}

} // namespace

FilmWriter::FilmWriter(int width, int height, Wave sound) : wave_(std::move(sound))
{
	av_log_set_level(AV_LOG_ERROR);
	check(avformat_alloc_output_context2(&file_, nullptr, "mp4", nullptr), "opening the file");
	// The file grows in a buffer in memory, which either finish() or the destructor closes.
	check(avio_open_dyn_buf(&file_->pb), "opening the file");
	file_->flags |= AVFMT_FLAG_BITEXACT; // the same film from the same sources
	packet_ = av_packet_alloc();

	open(pictures_, "libx264");
	AVCodecContext& eye = *pictures_.coder;
	eye.width = width;
	eye.height = height;
	eye.pix_fmt = AV_PIX_FMT_YUV420P;
	eye.time_base = {1, picturesASecond};
	eye.framerate = {picturesASecond, 1};
	// At most 60 pictures, or two seconds, lie between key frames, which are the places a player
	// can jump to.
	eye.gop_size = picturesASecond * 2;
	eye.thread_count = 4;
	av_opt_set(eye.priv_data, "preset", "fast", 0);
	av_opt_set(eye.priv_data, "tune", "animation", 0);
	av_opt_set(eye.priv_data, "crf", "27", 0);

	open(sound_, "aac");
	AVCodecContext& ear = *sound_.coder;
	ear.sample_fmt = AV_SAMPLE_FMT_FLTP;
	ear.sample_rate = soundRate;
	av_channel_layout_default(&ear.ch_layout, wave_.getChannels());
	ear.bit_rate = 128000;
	ear.time_base = {1, soundRate};

	for (Track* track : {&pictures_, &sound_}) {
		// Size, format, rate and options have to be set before this call. Only after it are
		// frame_size and the parameters for the stream known, so the frames get their buffers
		// further down and not in open().
		check(avcodec_open2(track->coder, nullptr, nullptr), "starting to encode");
		check(avcodec_parameters_from_context(track->stream->codecpar, track->coder), "starting to encode");
		// This is only a wish: writing the header may give the stream another time base, so
		// write() converts the times of each packet.
		track->stream->time_base = track->coder->time_base;
	}
	pictures_.frame->format = eye.pix_fmt;
	pictures_.frame->width = width;
	pictures_.frame->height = height;
	sound_.frame->format = ear.sample_fmt;
	sound_.frame->nb_samples = ear.frame_size;
	check(av_channel_layout_copy(&sound_.frame->ch_layout, &ear.ch_layout), "starting to encode");
	for (Track* track : {&pictures_, &sound_})
		check(av_frame_get_buffer(track->frame, 0), "starting to encode");
	// Cairo keeps a pixel as one 32-bit number, which lies in memory as blue, green, red, alpha on
	// a little-endian machine.
	colors_ = sws_getContext(width, height, AV_PIX_FMT_BGRA, width, height, eye.pix_fmt, SWS_BICUBIC, nullptr, nullptr,
	                         nullptr);
	check(avformat_write_header(file_, nullptr), "writing");
}

FilmWriter::~FilmWriter()
{
	for (Track* track : {&pictures_, &sound_}) {
		avcodec_free_context(&track->coder);
		av_frame_free(&track->frame);
	}
	sws_freeContext(colors_);
	av_packet_free(&packet_);
	// After finish() pb is null, so the buffer isn't closed twice. The streams belong to file_ and
	// go with it.
	if (file_ && file_->pb) {
		std::uint8_t* bytes = nullptr;
		avio_close_dyn_buf(file_->pb, &bytes);
		av_free(bytes);
	}
	avformat_free_context(file_);
}

void FilmWriter::open(Track& track, const char* name)
{
	const AVCodec* codec = avcodec_find_encoder_by_name(name);
	if (!codec)
		throw Failure("film: there is no encoder " + std::string(name));
	track.coder = avcodec_alloc_context3(codec);
	track.stream = avformat_new_stream(file_, nullptr);
	track.frame = av_frame_alloc();
	track.coder->flags |= AV_CODEC_FLAG_BITEXACT;
	// Such a container keeps the encoder's setup data in its header and not among the pictures.
	// The encoder has to know before it is opened.
	if (file_->oformat->flags & AVFMT_GLOBALHEADER)
		track.coder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
}

void FilmWriter::write(Track& track, const AVFrame* frame)
{
	// A null frame says that no more will come, and the encoder then gives out what it held back.
	// One frame can yield no packet or several, hence the loop.
	check(avcodec_send_frame(track.coder, frame), "encoding");
	while (avcodec_receive_packet(track.coder, packet_) == 0) {
		packet_->stream_index = track.stream->index;
		// With a stream counting in 1/15360 second, picture 30 of the encoder's 1/30 second
		// becomes 15360.
		av_packet_rescale_ts(packet_, track.coder->time_base, track.stream->time_base);
		// Takes over the packet's data and leaves packet_ empty for the next round.
		check(av_interleaved_write_frame(file_, packet_), "writing");
	}
}

void FilmWriter::add(const Picture& picture)
{
	cairo_surface_t* surface = picture.getSurface();
	cairo_surface_flush(surface);
	const std::uint8_t* rows[] = {cairo_image_surface_get_data(surface)};
	const int widths[] = {cairo_image_surface_get_stride(surface)};
	// The encoder may still hold the data of the picture before; then the frame gets a new buffer
	// instead of being overwritten.
	check(av_frame_make_writable(pictures_.frame), "encoding");
	sws_scale(colors_, rows, widths, 0, picture.getHeight(), pictures_.frame->data, pictures_.frame->linesize);
	pictures_.frame->pts = pictures_.next++;
	write(pictures_, pictures_.frame);
	// next already counts this picture, so the sound reaches to its end. With 48000 samples a
	// second and portions of 1024, the limit after the first picture is 1600: one portion goes
	// out, and the other 576 samples wait for the next call.
	addSound(std::size_t(pictures_.next * soundRate / picturesASecond));
}

void FilmWriter::addSound(std::size_t until)
{
	const std::size_t portion = std::size_t(sound_.frame->nb_samples);
	for (std::size_t at = std::size_t(sound_.next); at + portion <= until; at += portion) {
		check(av_frame_make_writable(sound_.frame), "encoding");
		for (int side = 0; side < wave_.getChannels(); ++side) {
			float* to = reinterpret_cast<float*>(sound_.frame->data[side]);
			const std::vector<float>& from = side ? wave_.right : wave_.left;
			// Where the music has ended, silence fills the portion, so the sound goes on as long
			// as the pictures.
			for (std::size_t i = 0; i < portion; ++i)
				to[i] = at + i < from.size() ? from[at + i] : 0;
		}
		sound_.frame->pts = sound_.next;
		sound_.next += std::int64_t(portion);
		write(sound_, sound_.frame);
	}
}

std::string FilmWriter::finish()
{
	// Both encoders must be emptied before the trailer, which completes the file's index.
	write(pictures_, nullptr);
	write(sound_, nullptr);
	check(av_write_trailer(file_), "writing");
	std::uint8_t* bytes = nullptr;
	const int size = avio_close_dyn_buf(file_->pb, &bytes);
	file_->pb = nullptr;
	// Copied, because the buffer came from FFmpeg and has to go back through av_free().
	std::string whole(reinterpret_cast<const char*>(bytes), std::size_t(std::max(size, 0)));
	av_free(bytes);
	return whole;
}

} // namespace content
