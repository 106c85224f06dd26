// The one way to RapidJSON's reader. Its own conversion of numbers reads beyond its tables for exponents such as
// "1.00000000001e-2147483639", so numbers are taken as text and converted here.
#pragma once

#include "engine/base/Strings.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include <charconv>

namespace engine::json {

/// A tree of values takes dozens of times the room of its text. No honest one comes near this.
constexpr std::size_t mostValues = 2'000'000;

/// Stands between the reader and a handler: converts numbers, and ends the reading when there are too many values.
template <class Handler>
struct NumberConverter {
	using Size = rapidjson::SizeType;
	Handler& to;
	std::size_t count = 0;

	bool RawNumber(const char* digits, Size length, bool)
	{
		if (!isRoom())
			return false;
		if (std::int64_t whole; isAll(digits, length, whole))
			return to.Int64(whole);
		if (std::uint64_t large; isAll(digits, length, large))
			return to.Uint64(large);
		return to.Double(parseDouble({digits, length}));
	}
	bool Null() { return isRoom() && to.Null(); }
	bool Bool(bool truth) { return isRoom() && to.Bool(truth); }
	bool String(const char* text, Size length, bool copies) { return isRoom() && to.String(text, length, copies); }
	bool Key(const char* text, Size length, bool copies) { return to.Key(text, length, copies); }
	bool StartObject() { return isRoom() && to.StartObject(); }
	bool EndObject(Size count) { return to.EndObject(count); }
	bool StartArray() { return isRoom() && to.StartArray(); }
	bool EndArray(Size count) { return to.EndArray(count); }

	// Never called.
	bool Int(int) { return false; }
	bool Uint(unsigned) { return false; }
	bool Int64(std::int64_t) { return false; }
	bool Uint64(std::uint64_t) { return false; }
	bool Double(double) { return false; }

private:
	bool isRoom() { return ++count <= mostValues; }
	static bool isAll(const char* digits, Size length, auto& number)
	{
		const auto [end, error] = std::from_chars(digits, digits + length, number);
		return error == std::errc() && end == digits + length;
	}
};

/// Numbers reach the handler as `Int64`, `Uint64` or `Double`. More than `mostValues` are an error.
template <unsigned flags, class Stream, class Handler>
rapidjson::ParseResult read(Stream& stream, Handler& handler)
{
	NumberConverter<Handler> converter{handler};
	return rapidjson::Reader().Parse<flags | rapidjson::kParseNumbersAsStringsFlag>(stream, converter);
}

/// Without recursion, so that deep nesting is no danger. The text must be UTF-8.
inline rapidjson::ParseResult parse(std::string_view text, rapidjson::Document& document)
{
	if (constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF"; text.starts_with(byteOrderMark))
		text.remove_prefix(byteOrderMark.size());
	rapidjson::ParseResult result;
	auto fill = [&](rapidjson::Document& handler) {
		rapidjson::MemoryStream stream(text.data(), text.size());
		result = read<rapidjson::kParseIterativeFlag | rapidjson::kParseValidateEncodingFlag>(stream, handler);
		return !result.IsError();
	};
	document.Populate(fill);
	return result;
}

} // namespace engine::json
