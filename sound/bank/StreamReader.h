// Where a streaming sound gets its bytes from.
#pragma once

#include "sound/runtime/Memory.h"

#include <cstdint>

struct tagSTREAMING_READ_REQUEST_PARAM {
	void* destination = nullptr;
	int size = 0;
	std::int64_t offset = 0;  // in the file
	std::int64_t waiting = 0; // bytes in the ring that nobody has played yet
	std::int64_t ringSize = 1;
};

namespace ZORV {

class File;

class IStreamReader {
public:
	/// The bytes read; 0 at the end, and while more than half of the ring is waiting: a reader doesn't run far ahead.
	virtual int ReadRequest(const tagSTREAMING_READ_REQUEST_PARAM& request) = 0;
	/// Of the whole file.
	virtual std::int64_t getLength() = 0;

protected:
	~IStreamReader() = default;
};

/// Reads a bank's file for one sound, and keeps the buffer into which it reads. Only the delegate worker uses it.
class StreamReader final : public Object, public IStreamReader {
public:
	static constexpr int bufferSize = 32768;

	explicit StreamReader(File& file) : file_(file), buffer_(makeBuffer<std::uint8_t>(bufferSize)) {}

	int ReadRequest(const tagSTREAMING_READ_REQUEST_PARAM& request) override;
	std::int64_t getLength() override;
	/// Null when there was no memory.
	std::uint8_t* getBuffer() const { return buffer_.get(); }

private:
	File& file_;
	Buffer<std::uint8_t> buffer_;
};

} // namespace ZORV
