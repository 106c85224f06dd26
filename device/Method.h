// What the bridge's tables (Bridge.h) are made of: methods of the phone's side, functions of the client, and the values
// that cross between them.
#pragma once

#include "engine/base/MainThread.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <variant>

namespace device {

/// An object of the phone's side, handed on but never looked into; null when there is none.
using Foreign = std::shared_ptr<const void>;

/// What crosses the bridge. Text and bytes are both strings; the first kind is a text that is none, or no answer.
using Value = std::variant<std::monostate, bool, int, std::int64_t, float, std::string, Foreign>;

/// The bridge by name, for a phone's side that brings many functions at once. Any thread.
namespace bridge {

using Function = std::function<Value(std::span<const Value> arguments)>;

/// The first kind of Value when the method is missing.
Value call(std::string_view owner, std::string_view name, std::string_view signature, std::span<const Value> arguments);
bool has(std::string_view owner, std::string_view name, std::string_view signature);

/// Replaces what answered before; an empty function makes the method missing.
void set(std::string_view owner, std::string_view name, std::string_view signature, Function function);

/// Makes all methods missing.
void clear();
/// As at the start of the program: a desktop answers.
void restoreDesktop();

} // namespace bridge

namespace detail {

/// Does a C++ type say the same as the code of a signature?
template <class T>
constexpr bool isCodeOf(std::string_view code)
{
	constexpr std::string_view text = "Ljava/lang/String;", bytes = "[B";
	if constexpr (std::is_void_v<T>)
		return code == "V";
	else if constexpr (std::is_same_v<T, bool>)
		return code == "Z";
	else if constexpr (std::is_same_v<T, int>)
		return code == "I";
	else if constexpr (std::is_same_v<T, std::int64_t>)
		return code == "J";
	else if constexpr (std::is_same_v<T, float>)
		return code == "F";
	else if constexpr (std::is_same_v<T, std::string>)
		return code == text || code == bytes;
	else if constexpr (std::is_same_v<T, std::optional<std::string>>)
		return code == text;
	else
		return std::is_same_v<T, Foreign> && code.starts_with('L') && code != text;
}

/// Takes a type's code off the front of a signature. The object of a method doesn't stand there, and may only come
/// first.
template <class T>
constexpr bool takeCode(std::string_view& signature, bool first)
{
	const std::size_t kind = signature.find_first_not_of('[');
	const std::size_t length = signature[kind] == 'L' ? signature.find(';') + 1 : kind + 1;
	if (!isCodeOf<T>(signature.substr(0, length)))
		return first && std::is_same_v<T, Foreign>;
	signature.remove_prefix(length);
	return true;
}

template <class Answer, class... Taken>
constexpr bool fits(std::string_view signature)
{
	signature.remove_prefix(1); // "("
	[[maybe_unused]] bool first = true;
	return (takeCode<Taken>(signature, std::exchange(first, false)) && ...) && signature.starts_with(')') &&
	       isCodeOf<Answer>(signature.substr(1));
}

template <class T>
T fromValue(const Value& value)
{
	if constexpr (std::is_same_v<T, std::optional<std::string>>) {
		const auto* found = std::get_if<std::string>(&value);
		return found ? T(*found) : std::nullopt;
	} else {
		const T* found = std::get_if<T>(&value);
		return found ? *found : T();
	}
}

template <class T>
Value toValue(T answer)
{
	if constexpr (std::is_same_v<T, std::optional<std::string>>)
		return answer ? Value(std::move(*answer)) : Value();
	else
		return Value(std::move(answer));
}

} // namespace detail

/// One method of the phone's side. The methods of an object take that object first.
template <class Shape>
class Method;

template <class Answer, class... Taken>
class Method<Answer(Taken...)> {
public:
	/// Doesn't compile when the signature and the types differ.
	consteval Method(const char* owner, const char* name, const char* signature)
	    : owner(owner), name(name), signature(signature)
	{
		if (!detail::fits<Answer, Taken...>(signature))
			throw signature;
	}

	Answer operator()(const Taken&... arguments) const
	{
		const Value values[sizeof...(Taken) + 1] = {Value(arguments)...};
		[[maybe_unused]] const Value answer = bridge::call(owner, name, signature, std::span(values, sizeof...(Taken)));
		if constexpr (!std::is_void_v<Answer>)
			return detail::fromValue<Answer>(answer);
	}

	bool exists() const { return bridge::has(owner, name, signature); }

	/// Lets this function answer from now on.
	void set(std::function<Answer(const Taken&...)> function) const
	{
		bridge::set(owner, name, signature, [function = std::move(function)](std::span<const Value> values) {
			return answerWith(function, values, std::index_sequence_for<Taken...>());
		});
	}
	void remove() const { bridge::set(owner, name, signature, nullptr); }

	const char* const owner;
	const char* const name;
	const char* const signature;

private:
	template <std::size_t... I>
	static Value answerWith(const std::function<Answer(const Taken&...)>& function,
	                        [[maybe_unused]] std::span<const Value> values, std::index_sequence<I...>)
	{
		if (values.size() != sizeof...(Taken))
			return {};
		if constexpr (std::is_void_v<Answer>) {
			function(detail::fromValue<Taken>(values[I])...);
			return {};
		} else
			return detail::toValue(function(detail::fromValue<Taken>(values[I])...));
	}
};

/// A function of the client that the phone's side calls.
template <class... Told>
class Entry {
public:
	/// By the game; an empty function hears nothing.
	void set(std::function<void(Told...)> function) { function_ = std::move(function); }

	/// By the phone's side, on any thread. The game's function runs on the main thread in a coming frame, never inside
	/// this call.
	void operator()(Told... told) const
	{
		engine::mainThread::post([this, told = std::make_tuple(std::move(told)...)] {
			if (const auto function = function_)
				std::apply(function, told);
		});
	}

private:
	std::function<void(Told...)> function_;
};

} // namespace device
