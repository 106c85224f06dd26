#include "device/FilmReader.h"

#include "engine/base/Log.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace device {

namespace {

constexpr int mostPixelsASide = 4096;
constexpr int mostThreads = 4;

/// Of all pictures that belong to one second: 3840 × 2160 thirty times. A film that holds more ends, or it would hold
/// the game up.
constexpr double mostPixelsASecond = 256 << 20;
/// Small pictures take their time too.
constexpr double leastPixels = 1 << 16;

/// Sound is read this far ahead of the pictures, so that the device never runs dry.
constexpr double soundAhead = 0.5;
/// Packets of pictures that may wait while the sound is read ahead.
constexpr std::size_t mostWaiting = 1000;
/// Sound without pictures for so many seconds ends the film, and so does its last picture.
constexpr double longestGap = 10;

/// One sample of any form that sound is decoded to.
float getSample(const AVFrame& frame, int channel, int channels, int at)
{
	const auto form = AVSampleFormat(frame.format);
	const bool isPlanar = av_sample_fmt_is_planar(form);
	const std::uint8_t* const data = frame.extended_data[isPlanar ? channel : 0];
	const int index = isPlanar ? at : at * channels + channel;
	switch (av_get_packed_sample_fmt(form)) {
	case AV_SAMPLE_FMT_FLT:
		return reinterpret_cast<const float*>(data)[index];
	case AV_SAMPLE_FMT_DBL:
		return float(reinterpret_cast<const double*>(data)[index]);
	case AV_SAMPLE_FMT_S16:
		return float(reinterpret_cast<const std::int16_t*>(data)[index]) / 32768.f;
	case AV_SAMPLE_FMT_S32:
		return float(reinterpret_cast<const std::int32_t*>(data)[index]) / 2147483648.f;
	default:
		return 0;
	}
}

} // namespace

void FilmReader::Free::operator()(AVCodecContext* codec) const
{
	avcodec_free_context(&codec);
}
void FilmReader::Free::operator()(AVFormatContext* file) const
{
	avformat_close_input(&file);
}
void FilmReader::Free::operator()(AVFrame* frame) const
{
	av_frame_free(&frame);
}
void FilmReader::Free::operator()(AVPacket* packet) const
{
	av_packet_free(&packet);
}
void FilmReader::Free::operator()(SwsContext* scaler) const
{
	sws_freeContext(scaler);
}

FilmReader::FilmReader() : shown_(av_frame_alloc()), next_(av_frame_alloc()), sound_(av_frame_alloc()) {}
FilmReader::~FilmReader() = default;

std::unique_ptr<FilmReader> FilmReader::open(const std::string& path)
{
	std::unique_ptr<FilmReader> reader(new FilmReader);
	if (!reader->load(path)) {
		LOG_WARNING("%s is no film that can be played", path.c_str());
		return nullptr;
	}
	return reader;
}

bool FilmReader::load(const std::string& path)
{
	av_log_set_level(AV_LOG_QUIET);

	// A film is one file in a plain form. Lists of other files and addresses are not followed.
	AVDictionary* limits = nullptr;
	av_dict_set(&limits, "protocol_whitelist", "file", 0);
	av_dict_set(&limits, "format_whitelist", "mov,matroska,ogg,avi,mpegts,mpeg", 0);
	AVFormatContext* file = nullptr;
	const bool opened = avformat_open_input(&file, ("file:" + path).c_str(), nullptr, &limits) == 0;
	av_dict_free(&limits);
	if (!opened)
		return false;
	file_.reset(file);
	if (avformat_find_stream_info(file, nullptr) < 0)
		return false;
	begin_ = file->start_time == AV_NOPTS_VALUE ? 0 : double(file->start_time) / AV_TIME_BASE;

	pictures_ = openTrack(AVMEDIA_TYPE_VIDEO);
	if (!pictures_.codec || pictures_.codec->width <= 0 || pictures_.codec->height <= 0)
		return false;
	sounds_ = openTrack(AVMEDIA_TYPE_AUDIO);
	if (sounds_.codec && sounds_.codec->sample_rate > 0 && sounds_.codec->ch_layout.nb_channels > 0) {
		rate_ = sounds_.codec->sample_rate;
		channels_ = std::min(sounds_.codec->ch_layout.nb_channels, 2); // the first two are left and right
	}
	hasNext_ = decodePicture(0);
	return hasNext_;
}

FilmReader::Track FilmReader::openTrack(int kind) const
{
	const AVCodec* decoder = nullptr;
	Track track;
	track.index = av_find_best_stream(file_.get(), AVMediaType(kind), -1, -1, &decoder, 0);
	if (track.index < 0)
		return {};
	const AVStream& stream = *file_->streams[track.index];
	track.secondsATick = av_q2d(stream.time_base);
	track.codec.reset(avcodec_alloc_context3(decoder));
	track.codec->thread_count = mostThreads;
	track.codec->max_pixels = std::int64_t(mostPixelsASide) * mostPixelsASide;
	if (avcodec_parameters_to_context(track.codec.get(), stream.codecpar) < 0 ||
	    avcodec_open2(track.codec.get(), decoder, nullptr) < 0)
		return {};
	return track;
}

engine::Size FilmReader::getSize() const
{
	const AVRational shape = pictures_.codec->sample_aspect_ratio; // pixels need not be square
	const float stretch = shape.num > 0 && shape.den > 0 ? std::clamp(float(av_q2d(shape)), 0.1f, 10.f) : 1.f;
	return {float(pictures_.codec->width) * stretch, float(pictures_.codec->height)};
}

// --- reading ---------------------------------------------------------------------------------------------------------

/// Reads until there is a packet of pictures, and sound up to that second.
void FilmReader::read(double until)
{
	const double end = std::max(until, soundUntil_) + longestGap;
	while (!isRead_ && packets_.size() < mostWaiting && (packets_.empty() || (channels_ && soundUntil_ < until))) {
		Owned<AVPacket> packet(av_packet_alloc());
		if (av_read_frame(file_.get(), packet.get()) < 0 || soundUntil_ > end)
			isRead_ = true;
		else if (packet->stream_index == pictures_.index)
			packets_.push_back(std::move(packet));
		else if (channels_ && packet->stream_index == sounds_.index)
			addSound(packet.get());
	}
}

void FilmReader::addSound(const AVPacket* packet)
{
	if (avcodec_send_packet(sounds_.codec.get(), packet) < 0)
		return;
	while (avcodec_receive_frame(sounds_.codec.get(), sound_.get()) == 0) {
		const int all = sound_->ch_layout.nb_channels;
		if (all < channels_ || sound_->sample_rate != rate_)
			continue;
		for (int at = 0; at < sound_->nb_samples; ++at)
			for (int channel = 0; channel < channels_; ++channel)
				samples_.push_back(getSample(*sound_, channel, all, at));
		soundUntil_ += double(sound_->nb_samples) / rate_;
	}
}

/// Decodes into `next_`; false at the end, and when the pictures up to that second are too many.
bool FilmReader::decodePicture(double until)
{
	AVCodecContext* const codec = pictures_.codec.get();
	for (;;) {
		const int result = avcodec_receive_frame(codec, next_.get());
		if (result == 0) {
			const std::int64_t time = next_->best_effort_timestamp;
			// A picture without a time follows the one before.
			nextTime_ = time == AV_NOPTS_VALUE ? nextTime_ : double(time) * pictures_.secondsATick - begin_;
			return true;
		}
		if (result != AVERROR(EAGAIN))
			return false;
		read(0);
		if (packets_.empty()) {
			avcodec_send_packet(codec, nullptr); // asks for what it still holds
		} else if ((pixels_ += std::max(double(codec->width) * codec->height, leastPixels)) >
		           mostPixelsASecond * (until + 1)) {
			LOG_WARNING("a film with too many pictures ends at second %.1f", until);
			return false;
		} else {
			stays_ = double(packets_.front()->duration) * pictures_.secondsATick;
			avcodec_send_packet(codec, packets_.front().get());
			packets_.pop_front();
		}
	}
}

bool FilmReader::goTo(double seconds)
{
	read(seconds + soundAhead);
	while (hasNext_ && (nextTime_ <= seconds || !shown_->data[0])) {
		std::swap(shown_, next_);
		isNew_ = true;
		hasNext_ = decodePicture(seconds);
	}
	constexpr double shortest = 1 / 30.;
	return hasNext_ || seconds < nextTime_ + std::clamp(stays_, shortest, longestGap);
}

engine::Image FilmReader::getPicture(int width, int height)
{
	const AVFrame& from = *shown_;
	if (!from.data[0] || width <= 0 || height <= 0)
		return {};
	scaler_.reset(sws_getCachedContext(scaler_.release(), from.width, from.height, AVPixelFormat(from.format), width,
	                                   height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
	if (!scaler_)
		return {};
	// The scaler writes whole blocks of pixels, beyond the end of a row too.
	constexpr int spare = 64;
	const int rowPixels = (width + 2 * spare - 1) / spare * spare;
	rows_.resize(std::size_t(rowPixels) * std::size_t(height + 1));
	std::uint8_t* const to[] = {reinterpret_cast<std::uint8_t*>(rows_.data()), nullptr, nullptr, nullptr};
	const int rowBytes[] = {rowPixels * int(sizeof(engine::Image::Pixel)), 0, 0, 0};
	sws_scale(scaler_.get(), from.data, from.linesize, 0, from.height, to, rowBytes);
	engine::Image image(width, height);
	for (int y = 0; y < height; ++y)
		std::copy_n(rows_.data() + std::ptrdiff_t(y) * rowPixels, width, image.getRow(y));
	isNew_ = false;
	return image;
}

} // namespace device
