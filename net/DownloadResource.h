// One line of the list of downloadable files ("dllist.txt"):
//
//     12,/img/a.png,/publicimg/a.png,300      number, path at the server, path here, size in bytes
//     # anything                              a comment
//
// The number rises when the file changes.
#pragma once

#include "util/Game.h"

class DownloadResource : public Object {
public:
	/// Reads the whole list; empty fields don't count. Comments and lines with fewer than four fields stay, with size
	/// 0. Left out are lines without a size or a number, and paths that lead out of the download folder.
	static std::vector<Ref<DownloadResource>> parseList(std::string_view text);

	int id = -1;
	std::string remotePath, localPath;
	int size = 0;
	std::string comment;

	/// Archives are unpacked into their folder.
	bool isZip() const { return localPath.find(".zip") != std::string::npos; }
	/// The local path's folder, "" for the download folder itself.
	std::string getDirectory() const;
};
