/*
 * Turns a folder into a list of downloads and hands them out by numbered name. open keeps a fixed
 * order: readFiles checks and sorts the files, pack or add groups them into entries, and number
 * gives each entry a number that it keeps while the memory file knows it unchanged. The list
 * states sizes before an archive exists, so getSize and makeArchive have to agree to the byte. get
 * looks up path and number together and builds an archive anew at each request.
 */
#include "server/Resources.h"

#include "server/Json.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/storage/Files.h"

#include <zlib.h>

namespace server {

namespace {

/// A tree of files up to this size travels as one archive, and so do the files of a folder that are small on average.
constexpr std::size_t archiveSize = std::size_t(4) << 20, smallFile = std::size_t(96) << 10;

// readFiles turns away names with ".zip" in them, so no file of the folder can clash with this
// one.
const char* const archiveName = "files.zip";
const char* const latePictures = "publicimg/c/l/";

// Passing the result of one call as `before` of the next gives the check of both pieces joined.
std::uint32_t checkOf(std::string_view bytes, std::uint32_t before = 0)
{
	return std::uint32_t(crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

// "a/b.png" gives "a/". Without a slash rfind returns npos, which wraps to 0 when 1 is added, and
// the folder is empty.
std::string_view folderOf(std::string_view path)
{
	return path.substr(0, path.rfind('/') + 1);
}

// --- an archive of files as they are, whose size is known beforehand -----------------------------------------------

constexpr std::size_t localHeader = 30, listHeader = 46, endHeader = 22;

// Appends numbers with the lowest byte first, as the zip format wants them: small(0x21) adds the
// bytes 21 and 00. Calls can be chained.
class Fields {
public:
	explicit Fields(std::string& to) : to_(to) {}
	Fields& small(std::size_t value) { return put(value, 2); }
	Fields& large(std::size_t value) { return put(value, 4); }

private:
	Fields& put(std::size_t value, int bytes)
	{
		for (int i = 0; i < bytes; ++i)
			to_ += char(value >> 8 * i);
		return *this;
	}
	std::string& to_;
};

/// What both headers of a member say alike. No time: the same files make the same archive.
void putMember(std::string& to, std::string_view name, std::uint32_t check, std::size_t size)
{
	constexpr std::size_t firstDay = 0x21; // of 1980, the earliest there is
	// The third value is the method, 0 for stored without compression. That is why the same size
	// is written twice below, and why it can be known beforehand.
	Fields(to).small(10).small(0).small(0).small(0).small(firstDay);
	Fields(to).large(check).large(size).large(size).small(name.size()).small(0);
}

/// The folders above the files, each once and before what it holds.
std::vector<std::string> getFolders(const std::vector<std::string>& names)
{
	// "a/b/c.png" yields "a/" and then "a/b/". getSize and makeArchive both use this list, so they
	// count the same folders.
	std::vector<std::string> folders;
	for (const std::string& name : names)
		for (std::size_t end = name.find('/'); end != std::string::npos; end = name.find('/', end + 1))
			if (std::string folder = name.substr(0, end + 1);
			    std::find(folders.begin(), folders.end(), folder) == folders.end())
				folders.push_back(std::move(folder));
	return folders;
}

/// Only numbers that a client can read count, with room above them: it drops negative ones and has no larger ones.
bool isNumber(std::int64_t number)
{
	return number > 0 && number < 2'000'000'000;
}

/// As the memory has a file: its number and its check.
bool isNumbered(const Json& line)
{
	// The order of the tests matters: line[0] is converted to a number only once it is known to be
	// an integer.
	return line.is_array() && line.size() == 2 && line[0].is_number_integer() && isNumber(line[0]) &&
	       line[1].is_number_integer();
}

} // namespace

std::size_t Resources::Entry::getSize() const
{
	if (!isArchive)
		return files[0].size;
	std::size_t size = endHeader;
	std::vector<std::string> names;
	for (const File& file : files) {
		names.push_back(file.path.substr(base));
		// A name stands in both headers, hence twice. Two files of 100 bytes named "a.png" and
		// "b.png" make 22 + 2 * (30 + 46 + 10 + 100) = 394 bytes.
		size += localHeader + listHeader + 2 * names.back().size() + file.size;
	}
	for (const std::string& name : getFolders(names))
		size += localHeader + listHeader + 2 * name.size();
	return size;
}

std::uint32_t Resources::Entry::getCheck() const
{
	// Chained over path, check and size of each file, so that a renamed, added or removed file
	// shows as well as a changed one. It needs no archive and reads no file again.
	std::uint32_t check = 0;
	for (const File& file : files)
		check = checkOf(engine::format("%s %u %zu\n", file.path.c_str(), file.check, file.size), check);
	return check;
}

std::string Resources::makeArchive(const Entry& entry) const
{
	std::string archive, list;
	archive.reserve(entry.getSize());
	std::size_t count = 0;
	auto add = [&](const std::string& name, std::string_view bytes) {
		const std::uint32_t check = checkOf(bytes);
		// Taken before the header is appended, because the list at the end refers to each member
		// by the place where its header starts.
		const std::size_t at = archive.size();
		archive += "PK\3\4";
		putMember(archive, name, check, bytes.size());
		archive.append(name).append(bytes);
		list += "PK\1\2";
		Fields(list).small(10);
		putMember(list, name, check, bytes.size());
		Fields(list).small(0).small(0).small(0).large(0).large(at);
		list += name;
		++count;
	};
	std::vector<std::string> names;
	for (const File& file : entry.files)
		names.push_back(file.path.substr(entry.base));
	for (const std::string& name : getFolders(names))
		add(name, "");
	for (std::size_t i = 0; i < names.size(); ++i)
		add(names[i], engine::files::read(folder_ + "/" + entry.files[i].path).value_or(""));
	const std::size_t at = archive.size();
	archive += list;
	archive += "PK\5\6";
	Fields(archive).small(0).small(0).small(count).small(count).large(list.size()).large(at).small(0);
	return archive;
}

void Resources::open(const std::string& folder, const std::string& memory, bool hasArchives, int newest)
{
	*this = Resources();
	folder_ = folder;
	readFiles();
	if (hasArchives)
		pack(0, files_.size(), "");
	else
		for (const File& file : files_)
			add(file.path, {file}, 0, false);
	// Needs the finished entries, since it compares their checks with those in memory.
	number(memory, newest);
}

void Resources::readFiles()
{
	std::uint32_t lateCheck = 0;
	for (const std::string& path : engine::files::listBelow(folder_)) {
		const std::string name = path.substr(folder_.size() + 1);
		const std::string bytes = engine::files::read(path).value_or("");
		// A line of the list is split at commas, and the client knows an archive by its name.
		if (bytes.empty() || name.find(',') != std::string::npos || name.find(".zip") != std::string::npos) {
			LOG_WARNING("server: '%s' can't be downloaded: empty, or named with ',' or '.zip'", name.c_str());
		} else if (name.starts_with(latePictures)) {
			// These stay out of files_ and so out of the numbered list; one common check over
			// their names and contents becomes lateVersion_.
			latePictures_.push_back("/" + name);
			lateCheck = checkOf(bytes, checkOf(name, lateCheck));
		} else {
			files_.push_back({name, checkOf(bytes), bytes.size()});
		}
	}
	// Sorting brings the files of a folder together, and pack relies on that: it treats each
	// folder as one unbroken range.
	std::sort(files_.begin(), files_.end(), [](const File& a, const File& b) { return a.path < b.path; });
	lateVersion_ = engine::format("%08x", lateCheck);
}

// Expects that all files in the range from `from` up to but without `to` lie below `folder`, which
// ends with a slash or is empty at the top. A tree that can't go as one archive is split by its
// subfolders, and each is tried again.
void Resources::pack(std::size_t from, std::size_t to, const std::string& folder)
{
	if (from == to)
		return;
	std::size_t size = 0;
	bool hasPlainNames = true; // the client takes a folder with a "." for a file
	for (std::size_t i = from; i < to; ++i) {
		size += files_[i].size;
		hasPlainNames = hasPlainNames && folderOf(files_[i].path).find('.', folder.size()) == std::string_view::npos;
	}
	// The top is never packed as a whole, however small it is.
	if (to - from > 1 && size <= archiveSize && hasPlainNames && !folder.empty())
		return add(folder + archiveName, {files_.begin() + long(from), files_.begin() + long(to)}, folder.size(), true);

	std::vector<File> here;
	std::size_t hereSize = 0;
	for (std::size_t i = from, end; i < to; i = end) {
		const std::size_t slash = files_[i].path.find('/', folder.size());
		end = i + 1;
		if (slash == std::string::npos) {
			// Files directly in the folder can lie between subfolders in the sorted order, so they
			// are collected here and dealt with after the loop.
			here.push_back(files_[i]);
			hereSize += files_[i].size;
			continue;
		}
		const std::string below = files_[i].path.substr(0, slash + 1);
		while (end < to && files_[end].path.starts_with(below))
			++end;
		pack(i, end, below);
	}
	// The first test also keeps the division from meeting 0. Only the average counts: files of 60,
	// 90 and 120 KiB average 90 and go together, and their sum has no limit here.
	if (here.size() > 1 && hereSize / here.size() <= smallFile)
		return add(folder + archiveName, std::move(here), folder.size(), true);
	for (const File& file : here)
		add(file.path, {file}, 0, false);
}

void Resources::add(std::string path, std::vector<File> files, std::size_t base, bool isArchive)
{
	entries_.push_back({std::move(path), std::move(files), base, isArchive});
}

void Resources::number(const std::string& memory, int newest)
{
	const auto text = memory.empty() ? std::nullopt : engine::files::read(memory);
	const Json before = text ? parse(*text) : Json::object();

	// New numbers start above both the caller's newest and the highest in memory, so that none is
	// given twice.
	std::int64_t next = isNumber(newest) ? std::int64_t(newest) + 1 : 1;
	for (const Json& old : before)
		if (isNumbered(old))
			next = std::max(next, old[0].get<std::int64_t>() + 1);

	Json now = Json::object();
	std::vector<std::pair<std::int64_t, std::size_t>> order;
	for (std::size_t i = 0; i < entries_.size(); ++i) {
		const std::uint32_t check = entries_[i].getCheck();
		const auto old = before.find(entries_[i].path);
		const bool isSame = old != before.end() && isNumbered(*old) && (*old)[1] == check;
		// If the highest so far is 7, an unchanged entry with number 3 keeps it, and a changed one
		// gets 8.
		order.emplace_back(isSame ? (*old)[0].get<std::int64_t>() : next++, i);
		now[entries_[i].path] = {order.back().first, check};
	}
	now[""] = {next - 1, 0}; // the highest of all: none gets the number of a file that has gone
	std::sort(order.begin(), order.end());

	list_ = "# number, name here, name at the client, size\n";
	for (const auto& [id, i] : order) {
		const Entry& entry = entries_[i];
		const std::string number = std::to_string(id), path = "/" + entry.path;
		list_ += number + "," + path + "," + path + "," + std::to_string(entry.getSize()) + "\n";
		// The number is part of the key, so a request with an outdated one finds nothing.
		byName_[entry.path + "." + number] = i;
	}
	// The order is sorted by number, so its last is the highest in the list.
	version_ = order.empty() ? "0" : std::to_string(order.back().first);
	if (!memory.empty() && now != before && !engine::files::write(memory, now.dump(0)))
		LOG_ERROR("server: '%s' can't be written", memory.c_str());
}

std::optional<std::string> Resources::get(const std::string& numberedName) const
{
	const auto found = byName_.find(numberedName);
	if (found == byName_.end())
		return std::nullopt;
	const Entry& entry = entries_[found->second];
	return entry.isArchive ? makeArchive(entry) : engine::files::read(folder_ + "/" + entry.path);
}

} // namespace server
