// Replies of the server, read and merged into the data pool: what was accepted can be walked, read by path, merged
// again without a change, and counted.
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"
#include "util/AppUtil.h"
#include "util/PicoJson.h"

namespace {

std::string print(const Object* object)
{
	std::string text;
	AppUtil::getObjectText(object, text);
	return text;
}

void check(bool truth)
{
	if (!truth)
		std::abort();
}

} // namespace

/// Each line is a reply; the pool begins empty.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size)
{
	const LogCatcher log;
	QVDataPool& pool = dataPool();
	pool.clear();
	const std::string all(reinterpret_cast<const char*>(data), size);
	for (const std::string& line : split(all, "\n")) {
		const Ref<Dictionary> reply = QVJsonParser::parse(line);
		const std::string before = print(reply);
		check(pool.assign(reply) == bool(reply));
		const int leaves = QVDataPool::countObject(pool.getPoolDictionary());
		pool.assign(reply);
		check(QVDataPool::countObject(pool.getPoolDictionary()) == leaves);
		check(print(reply) == before);

		for (const char* path : {"pc.cards[1].id", "pc", "error_code"})
			pool.getInt(path), pool.getString(path), pool.getJsonDictionary(path);
		pool.getInt(line); // a text from outside as a path
		PicoJson::parseObject(line);
		AppUtil::decodeJson(line);
	}
	pool.clear();
	return 0;
}
