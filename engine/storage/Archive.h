// Reading zip archives, and packed buffers. Works on any thread.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Archive {
public:
	/// Names come as they stand in the archive: join them to a folder with files::join only.
	struct Member {
		std::string name;
		std::uint64_t packedSize, size;
		bool isFolder;
	};

	/// Null, with a log line, when it is missing or no zip archive.
	static std::unique_ptr<Archive> open(std::string_view path);
	~Archive();

	/// In archive order.
	const std::vector<Member>& getMembers() const { return members_; }

	/// Starts reading a member; false when that fails. One member is read at a time.
	bool start(std::size_t member);
	/// The next bytes; 0 at the end, -1 when the member is broken or longer than it says.
	std::int64_t read(void* to, std::size_t count);

private:
	Archive();
	struct Handle;
	std::unique_ptr<Handle> handle_;
	std::vector<Member> members_;
};

/// Inflates a zlib buffer; none when it isn't one, is cut, or would be longer than `most`.
std::optional<std::string> inflate(std::string_view packed, std::size_t most = std::size_t(64) << 20);

} // namespace engine
