/*
 * Reads zip archives through libzip and inflates zlib buffers held in memory. open() lists the
 * members once and keeps the archive open in a Handle; start() then opens one member, and read()
 * hands out its bytes, counting them against the size that the archive gives. inflate() stands
 * apart and shares no state with the class.
 */
#include "engine/storage/Archive.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <limits>
#include <utility>

#include <zip.h>
#include <zlib.h>

namespace engine {

struct Archive::Handle {
	zip_t* archive;
	zip_file_t* file = nullptr;
	std::uint64_t left = 0; // of the member that is being read

	// The member is closed before the archive it was opened from. zip_discard closes without
	// writing anything.
	~Handle()
	{
		closeMember();
		zip_discard(archive);
	}
	void closeMember()
	{
		if (file)
			zip_fclose(std::exchange(file, nullptr));
	}
};

Archive::Archive() = default;
Archive::~Archive() = default;

std::unique_ptr<Archive> Archive::open(std::string_view path)
{
	const std::string name(path);
	int reason = 0;
	zip_t* opened = zip_open(name.c_str(), ZIP_RDONLY, &reason);
	if (!opened) {
		zip_error_t error;
		zip_error_init_with_code(&error, reason);
		LOG_WARNING("%s can't be opened as an archive: %s", name.c_str(), zip_error_strerror(&error));
		zip_error_fini(&error);
		return nullptr;
	}
	std::unique_ptr<Archive> archive(new Archive);
	archive->handle_.reset(new Handle{opened});

	const zip_int64_t count = zip_get_num_entries(opened, 0);
	for (zip_int64_t i = 0; i < count; ++i) {
		zip_stat_t facts;
		const char* member = zip_get_name(opened, zip_uint64_t(i), ZIP_FL_ENC_RAW);
		// One unreadable entry fails the whole archive. Skipping it would shift members_ against
		// libzip's indexes, which start() takes to be the same.
		if (!member || zip_stat_index(opened, zip_uint64_t(i), 0, &facts) != 0) {
			LOG_WARNING("%s is a broken archive", name.c_str());
			return nullptr;
		}
		archive->members_.push_back({member, facts.comp_size, facts.size, std::string_view(member).ends_with('/')});
	}
	return archive;
}

bool Archive::start(std::size_t member)
{
	handle_->closeMember();
	if (member >= members_.size())
		return false;
	handle_->file = zip_fopen_index(handle_->archive, member, 0);
	handle_->left = members_[member].size;
	return handle_->file != nullptr;
}

std::int64_t Archive::read(void* to, std::size_t count)
{
	if (!handle_->file)
		return -1;
	const std::int64_t got = zip_fread(handle_->file, to, count);
	// An end that comes while bytes are still due means a cut member. A count of 0 also yields 0
	// bytes and mustn't be taken for that.
	const bool isCut = got == 0 && count > 0 && handle_->left > 0;
	if (got < 0 || std::uint64_t(got) > handle_->left || isCut) {
		handle_->closeMember();
		return -1;
	}
	handle_->left -= std::uint64_t(got);
	return got;
}

std::optional<std::string> inflate(std::string_view packed, std::size_t most)
{
	z_stream stream{};
	if (packed.size() > std::numeric_limits<uInt>::max() || inflateInit(&stream) != Z_OK)
		return std::nullopt;
	stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
	stream.avail_in = uInt(packed.size());

	std::string bytes;
	int state = Z_OK;
	// For 100 packed bytes the first room is 364, and full rooms then double the length to 728.
	// With `most` at 1000 the next room is only 273, so the length stops at 1001 and the result is
	// refused. Cut input ends the loop too, since zlib reports an error once it can't go on.
	while (state == Z_OK && bytes.size() <= most) {
		// One byte more than allowed shows that it is too long.
		const std::size_t room =
		    std::min({std::max(bytes.size(), packed.size() * 3 + 64), most + 1 - bytes.size(), std::size_t(1) << 30});
		const std::size_t before = bytes.size();
		bytes.resize(before + room);
		// resize() may have moved the bytes, so the pointer is taken anew each time.
		stream.next_out = reinterpret_cast<Bytef*>(bytes.data() + before);
		stream.avail_out = uInt(room);
		state = ::inflate(&stream, Z_NO_FLUSH);
		bytes.resize(before + room - stream.avail_out);
	}
	inflateEnd(&stream);
	if (state != Z_STREAM_END || bytes.size() > most)
		return std::nullopt;
	return bytes;
}

} // namespace engine
