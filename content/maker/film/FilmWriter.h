// Writes pictures and sound into an MP4 file, as H.264 and AAC.
#pragma once

#include "content/maker/Picture.h"
#include "content/maker/sounds/Wave.h"

#include <memory>
#include <string>

struct AVCodecContext;
struct AVFormatContext;
struct AVFrame;
struct AVPacket;
struct AVStream;
struct SwsContext;

namespace content {

class FilmWriter {
public:
	static constexpr int picturesASecond = 30;

	/// The sound is written along with the pictures, as far as they go.
	FilmWriter(int width, int height, Wave sound);
	~FilmWriter();
	FilmWriter(const FilmWriter&) = delete;
	FilmWriter& operator=(const FilmWriter&) = delete;

	void add(const Picture& picture);
	/// The whole file.
	std::string finish();

private:
	struct Track {
		AVCodecContext* coder = nullptr;
		AVStream* stream = nullptr;
		AVFrame* frame = nullptr;
		std::int64_t next = 0; ///< picture or sample
	};
	void open(Track& track, const char* coder);
	void write(Track& track, const AVFrame* frame);
	void addSound(std::size_t until);

	Wave wave_;
	AVFormatContext* file_ = nullptr;
	AVPacket* packet_ = nullptr;
	SwsContext* colors_ = nullptr;
	Track pictures_, sound_;
};

} // namespace content
