/*
 * Reads for one sound from a File that the bank's other readers share, so each request seeks to
 * its own offset first.
 */
#include "sound/bank/StreamReader.h"

#include "sound/bank/File.h"

#include <cstdio>

namespace ZORV {

int StreamReader::ReadRequest(const tagSTREAMING_READ_REQUEST_PARAM& request)
{
	// With a ring of 65536 bytes, 32768 waiting still allow a read, 32769 don't.
	if (request.waiting * 2 > request.ringSize || !file_.Seek(request.offset, SEEK_SET))
		return 0;
	return file_.Read(request.destination, request.size);
}

std::int64_t StreamReader::getLength()
{
	return file_.Size();
}

} // namespace ZORV
