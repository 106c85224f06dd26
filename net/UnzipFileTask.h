// Unpacks a downloaded archive into its folder, on a thread of its own.
#pragma once

#include "net/DownloadResource.h"

#include <thread>

namespace engine {
class HttpReply;
}

class UnzipFileTask : public Object {
public:
	static UnzipFileTask& getInstance();
	~UnzipFileTask() override;

	/// Takes the reply's body. One of the two is called on the main thread, in a later frame. Ignored while another
	/// archive is in work.
	void startUnzip(HttpReply* reply, const DownloadResource* resource, Callback<UnzipFileTask*> onSuccess,
	                Callback<UnzipFileTask*> onError);
	bool isRunning() const { return isRunning_; }

	/// Waits for the archive in work and calls nobody back. Was there one, and was it unpacked?
	bool finish();

	/// The work itself, on the calling thread, which may be any. `place` is the archive's own path at the client. Each
	/// file is whole or not there. False when anything can't be read or written: the archive is broken, or the disk is
	/// full.
	///
	/// Members that lead out of the download folder are left out, and so are empty files. A folder needs a member of
	/// its own, before those of its files.
	static bool unpack(const std::string& archive, int resource, const std::string& directory);

private:
	UnzipFileTask() = default;
	void update(float seconds);

	bool isRunning_ = false;
	int run_ = 0;             // the archive's number; a result that comes late is an older one's
	bool isUnpacked_ = false; // written by the thread, read after its end
	std::thread thread_;
	Callback<UnzipFileTask*> onSuccess_, onError_;
};
