// Reads the pictures and the sound of a film file.
#pragma once

#include "engine/graphics/Image.h"

#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct SwsContext;

namespace device {

class FilmReader {
public:
	/// Null, with a log line, when the file is missing, broken or holds no pictures.
	static std::unique_ptr<FilmReader> open(const std::string& path);
	~FilmReader();

	/// As it is to be shown, in pixels.
	engine::Size getSize() const;

	/// Goes on to the picture that stands at that second; it never goes back. False behind the last one.
	bool goTo(double seconds);
	/// Has `goTo` brought another picture since the last `getPicture`?
	bool hasNewPicture() const { return isNew_; }
	/// The picture in that size; empty before the first.
	engine::Image getPicture(int width, int height);

	/// The sound that was read on the way, a little ahead of the pictures: numbers from -1 to 1, channels interleaved.
	/// Without a sound track there are 0 channels.
	int getSoundChannels() const { return channels_; }
	int getSoundRate() const { return rate_; }
	std::vector<float> takeSound() { return std::exchange(samples_, {}); }

private:
	struct Free {
		void operator()(AVCodecContext* codec) const;
		void operator()(AVFormatContext* file) const;
		void operator()(AVFrame* frame) const;
		void operator()(AVPacket* packet) const;
		void operator()(SwsContext* scaler) const;
	};
	template <class T>
	using Owned = std::unique_ptr<T, Free>;

	struct Track {
		int index = -1;
		double secondsATick = 0;
		Owned<AVCodecContext> codec;
	};

	FilmReader();
	bool load(const std::string& path);
	Track openTrack(int kind) const;
	void read(double until);
	void addSound(const AVPacket* packet);
	bool decodePicture(double until);

	Owned<AVFormatContext> file_;
	Track pictures_, sounds_;
	Owned<AVFrame> shown_, next_, sound_;
	Owned<SwsContext> scaler_;
	std::vector<engine::Image::Pixel> rows_; // what it writes into
	std::deque<Owned<AVPacket>> packets_;    // of pictures, read but not decoded
	std::vector<float> samples_;
	double begin_ = 0, soundUntil_ = 0, nextTime_ = 0;
	double pixels_ = 0; // decoded so far
	double stays_ = 0;  // how long the last picture is shown
	int channels_ = 0, rate_ = 0;
	bool isRead_ = false, hasNext_ = false, isNew_ = false;
};

} // namespace device
