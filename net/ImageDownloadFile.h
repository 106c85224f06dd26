// A picture in the queue of the ImageDownloadManager. Any thread.
#pragma once

#include "engine/base/Log.h"

#include <string>

class ImageDownloadFile {
public:
	/// `path` is relative to the server's address and to the download folder alike, `place` the full path there.
	ImageDownloadFile(std::string baseUrl, std::string path, std::string place)
	    : baseUrl_(std::move(baseUrl)), path_(std::move(path)), place_(std::move(place))
	{
		LOG_DEBUG("ImageDownloadFile()");
	}
	~ImageDownloadFile() { LOG_DEBUG("~ImageDownloadFile() %s", getUrl().c_str()); }
	ImageDownloadFile(const ImageDownloadFile&) = delete;
	ImageDownloadFile& operator=(const ImageDownloadFile&) = delete;

	std::string getUrl() const { return baseUrl_ + path_; }
	const std::string& getWritePath() const { return path_; }
	const std::string& getPlace() const { return place_; }
	/// The folder in which the picture belongs.
	std::string getDirPath() const { return place_.substr(0, place_.rfind('/')); }

	enum class State { waiting, done, failed };
	State state = State::waiting;

private:
	const std::string baseUrl_, path_, place_;
};
