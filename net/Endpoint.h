// One call to the game server, as a row of a table (QVAPIHelper.h) that is called like a function:
//
//     constexpr Endpoint<int, OptionalText> callBlessing{
//         "Gacha/blessing", {{"gacha_report_id", ifPositive}, "message"}};
//
//     callBlessing(report, "おめでとう！", {this, &GachaLayer::onSent}, {this, &GachaLayer::onFailed}, tag);
//
// The keys stand in the order in which they are sent. Each takes the argument at its own place, unless it names another
// by its number (1 is the first). What an argument's type says about sending it:
//
//     int             always, or by the key's condition      Array*    unless it is null; one pair an element
//     std::string     always, empty ones too                 bool      1, or nothing for false
//     OptionalText    unless it is std::nullopt              Object*   unless it is null
#pragma once

#include "util/Game.h"

#include <initializer_list>
#include <span>

using OptionalText = std::optional<std::string>;

/// When a number is sent.
enum class SendNumber { always, ifPositive, ifNotNegative, ifNotZero, ifNegative };

/// No busy overlay; no dialog for the server's own errors; neither.
enum class EndpointOptions { none, hideProgress, noErrorDialog, hideBoth };

struct EndpointKey {
	constexpr EndpointKey() = default;
	constexpr EndpointKey(const char* name, SendNumber when = SendNumber::always) : name(name), when(when) {}
	constexpr EndpointKey(const char* name, int argument) : name(name), argument(argument) {}
	constexpr EndpointKey(const char* name, SendNumber when, int argument) : name(name), when(when), argument(argument)
	{}

	const char* name = nullptr;
	SendNumber when = SendNumber::always;
	int argument = 0; // 0 = the one at the key's own place
};

/// What a row says, apart from the types of its arguments.
class EndpointRow {
public:
	/// What the server calls it; "protocol/" stands before it.
	const char* getPath() const { return path_; }

	/// Posts to any path in the way of all endpoints. The dictionaries may be null.
	static void post(const std::string& path, Dictionary* parameters, const Callback<>& onSuccess,
	                 const Callback<>& onError, const Dictionary* options, int tag);

protected:
	static constexpr std::size_t mostKeys = 8;

	consteval EndpointRow(const char* path, std::initializer_list<EndpointKey> keys, EndpointOptions options,
	                      std::size_t argumentCount)
	    : path_(path), options_(options)
	{
		bool isByPlace = true;
		for (EndpointKey key : keys) {
			if (key.argument == 0)
				key.argument = int(count_) + 1;
			else
				isByPlace = false;
			if (std::size_t(key.argument) > argumentCount)
				throw "a key without an argument";
			keys_[count_++] = key;
		}
		if (isByPlace && count_ != argumentCount)
			throw "an argument without a key";
	}

	void call(std::span<const Ref<Object>> arguments, const Callback<>& onSuccess, const Callback<>& onError,
	          int tag) const;

	static Ref<Object> toValue(int number) { return Integer::create(number); }
	static Ref<Object> toValue(bool isSet) { return isSet ? Integer::create(1) : nullptr; }
	static Ref<Object> toValue(const std::string& text) { return engine::Text::create(text); }
	static Ref<Object> toValue(Object* value) { return value; }
	template <class T>
	static Ref<Object> toValue(const std::optional<T>& value)
	{
		return value ? toValue(*value) : nullptr;
	}

private:
	const char* path_;
	EndpointKey keys_[mostKeys];
	std::size_t count_ = 0;
	EndpointOptions options_;
};

template <class... Arguments>
class Endpoint : public EndpointRow {
public:
	consteval Endpoint(const char* path, std::initializer_list<EndpointKey> keys = {},
	                   EndpointOptions options = EndpointOptions::none)
	    : EndpointRow(path, keys, options, sizeof...(Arguments))
	{}
	consteval Endpoint(const char* path, EndpointOptions options) : Endpoint(path, {}, options) {}

	/// Sends the request. `{}` stands for a callback that nobody needs.
	void operator()(const Arguments&... arguments, const Callback<>& onSuccess, const Callback<>& onError,
	                int tag) const
	{
		const Ref<Object> values[sizeof...(Arguments) + 1] = {toValue(arguments)...};
		call(std::span(values, sizeof...(Arguments)), onSuccess, onError, tag);
	}
};
