#include "net/QVJsonParser.h"

#include "engine/storage/JsonReader.h"
#include "net/GQNull.h"

#include <limits>

namespace {

/// Deeper texts are refused: reading, merging and dropping a tree go down level by level.
constexpr int deepest = 512;

/// Builds the tree bottom-up: what belongs to an open container waits on a stack, so that each is made in its final
/// size. A dropped value waits there as null.
class Builder {
public:
	/// A text ends at an escaped zero; it is looked for only when there may be one.
	explicit Builder(bool mayHaveZeros) : mayHaveZeros_(mayHaveZeros) {}

	/// What is left when all has been read.
	Ref<Object> takeRoot() { return values_.empty() ? nullptr : std::move(values_.front()); }

	bool Null() { return add(GQNull::create()); }
	bool Bool(bool) { return add(nullptr); }
	bool Int(int number) { return Double(number); }
	bool Uint(unsigned number) { return Double(number); }
	bool Int64(std::int64_t number) { return Double(double(number)); }
	/// All large numbers that aren't negative come here; those beyond the signed range are dropped.
	bool Uint64(std::uint64_t number)
	{
		return number <= std::numeric_limits<std::int64_t>::max() ? Double(double(number)) : add(nullptr);
	}
	bool Double(double number) { return add(engine::Double::create(number)); }
	bool String(const char* text, rapidjson::SizeType length, bool)
	{
		return add(Text::create(std::string(cut(text, length))));
	}
	bool Key(const char* text, rapidjson::SizeType length, bool)
	{
		keys_.emplace_back(cut(text, length));
		return true;
	}
	bool StartObject() { return ++depth_ <= deepest; }
	bool StartArray() { return ++depth_ <= deepest; }
	bool EndObject(rapidjson::SizeType count)
	{
		Ref<Dictionary> dictionary = Dictionary::create();
		dictionary->reserve(int(count));
		for (std::size_t i = count; i > 0; --i)
			if (Ref<Object>& value = values_[values_.size() - i])
				dictionary->set(std::move(keys_[keys_.size() - i]), std::move(value));
		keys_.resize(keys_.size() - count);
		return close(std::move(dictionary), count);
	}
	bool EndArray(rapidjson::SizeType count)
	{
		Ref<Array> array = Array::create();
		array->reserve(int(count));
		for (std::size_t i = count; i > 0; --i)
			array->append(std::move(values_[values_.size() - i]));
		return close(std::move(array), count);
	}

private:
	std::string_view cut(const char* text, std::size_t length) const
	{
		return {text, mayHaveZeros_ ? ::strnlen(text, length) : length};
	}
	bool add(Ref<Object> value)
	{
		values_.push_back(std::move(value));
		return true;
	}
	bool close(Ref<Object> container, std::size_t count)
	{
		--depth_;
		values_.resize(values_.size() - count);
		return add(std::move(container));
	}

	std::vector<engine::Key> keys_;
	std::vector<Ref<Object>> values_;
	int depth_ = 0;
	const bool mayHaveZeros_;
};

} // namespace

Ref<Dictionary> QVJsonParser::parse(std::string json)
{
	Builder builder(json.find("\\u0000") != std::string::npos);
	rapidjson::InsituStringStream stream(json.data());
	if (!json::read<rapidjson::kParseInsituFlag>(stream, builder)) {
		LOG_WARNING("RAPID PARSE EROR");
		return nullptr;
	}
	return as<Dictionary>(builder.takeRoot());
}

Ref<Object> QVJsonParser::parseValue(const rapidjson::Value& value)
{
	Builder builder(true);
	return value.Accept(builder) ? builder.takeRoot() : nullptr;
}

Ref<Dictionary> QVJsonParser::parseObject(const rapidjson::Value& value)
{
	return as<Dictionary>(parseValue(value));
}

Ref<Array> QVJsonParser::parseArray(const rapidjson::Value& value)
{
	return as<Array>(parseValue(value));
}

void QVJsonParser::testis(const rapidjson::Value& value)
{
	LOG_DEBUG("O=%d,A=%d,N=%d,D=%d,B=%d,S=%d", value.IsObject(), value.IsArray(), value.IsInt(), value.IsDouble(),
	          value.IsBool(), value.IsString());
}
