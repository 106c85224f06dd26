// A downloaded file on its way to the disk. It grows apart from its place and takes it only when it is whole, so that
// no half of one is ever found there, whenever the program ends.
//
//     ArrivingFile file(path);
//     if (!file.write(bytes) || !file.takePlace()) …        // the disk is full
//
// A small file, the *mark*, names the last resource that is stored. It is written just before that resource's last file
// takes its place, so a run that ended suddenly goes on exactly where it was. It counts until the machine starts anew:
// after a power cut the files that it speaks for may be empty.
//
// Any thread.
#pragma once

#include <string>
#include <string_view>

class ArrivingFile {
public:
	/// `place` is a full path in an existing folder.
	explicit ArrivingFile(std::string place);
	/// Deletes what hasn't taken its place.
	~ArrivingFile();
	ArrivingFile(const ArrivingFile&) = delete;
	ArrivingFile& operator=(const ArrivingFile&) = delete;

	/// May be called several times. After a failure the file can't take its place any more.
	bool write(std::string_view bytes);
	bool takePlace();
	/// With it the resource of this number is stored, and so are all before it.
	bool takePlace(int resource);

	/// What the mark says: the number of the last resource stored, or -1. Tidies up after a sudden end.
	static int readMark();
	static void removeMark();

private:
	bool close();

	const std::string place_, path_;
	int file_;
	bool isWhole_;
};
