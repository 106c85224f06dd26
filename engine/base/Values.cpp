/*
 * Reads values of different types as an int, a 64-bit int, a double or text. The number readers
 * try the leaf types first, through withNumber, and fall back to the leading number of a Text;
 * whatever is neither keeps the 0 that they start with. Both whole-number readers pass leaf
 * numbers through saturate, so none wraps around.
 */
#include "engine/base/Values.h"

#include "engine/base/Strings.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace engine {

namespace {

template <class T>
T saturate(double number)
{
	using Limits = std::numeric_limits<T>;
	// Not-a-number compares false with both limits and would reach the cast, which is undefined
	// for it.
	if (std::isnan(number))
		return 0;
	if (number <= double(Limits::min()))
		return Limits::min();
	// The largest 64-bit value has no double of its own; its neighbour above is the first that doesn't fit.
	if (number >= double(Limits::max()))
		return Limits::max();
	// Strictly between the limits, so the cast is defined and cuts toward zero: -2.7 gives -2.
	return T(number);
}

/// Calls `use` with the number in a leaf, whatever its type; answers false for anything else.
template <class Use>
bool withNumber(const Object* value, Use use)
{
	if (auto* real = as<const Double>(value))
		return use(real->get()), true;
	if (auto* whole = as<const Integer>(value))
		return use(whole->get()), true;
	if (auto* single = as<const Float>(value))
		return use(single->get()), true;
	if (auto* truth = as<const Boolean>(value))
		return use(int(truth->get())), true;
	return false;
}

// Without a format or precision, to_chars gives the shortest digits that read back as the same
// number.
std::string print(double number)
{
	char digits[32];
	return {digits, std::to_chars(digits, digits + sizeof digits, number).ptr};
}

// Kept apart from the double version, which would print 0.1f as "0.10000000149011612".
std::string print(float number)
{
	char digits[32];
	return {digits, std::to_chars(digits, digits + sizeof digits, number).ptr};
}

} // namespace

Ref<Text> Text::create(std::string text)
{
	return new Text(std::move(text));
}

int Text::toInt() const
{
	return parseInt(text_);
}

std::int64_t Text::toInt64() const
{
	return parseInt64(text_);
}

double Text::toDouble() const
{
	return parseDouble(text_);
}

Ref<Null> Null::create()
{
	return new Null;
}

std::int32_t toInt(double number)
{
	return saturate<std::int32_t>(number);
}

std::int64_t toInt64(double number)
{
	return saturate<std::int64_t>(number);
}

int intOf(const Object* value)
{
	int result = 0;
	if (!withNumber(value, [&](auto number) { result = toInt(double(number)); }))
		if (auto* text = as<const Text>(value))
			result = text->toInt();
	return result;
}

std::int64_t int64Of(const Object* value)
{
	std::int64_t result = 0;
	// A text is parsed as a whole number directly, not through double, so digits beyond 2^53 are
	// kept.
	if (!withNumber(value, [&](auto number) { result = toInt64(double(number)); }))
		if (auto* text = as<const Text>(value))
			result = text->toInt64();
	return result;
}

double doubleOf(const Object* value)
{
	double result = 0;
	if (!withNumber(value, [&](auto number) { result = double(number); }))
		if (auto* text = as<const Text>(value))
			result = text->toDouble();
	return result;
}

std::string textOf(const Object* value)
{
	if (auto* text = as<const Text>(value))
		return text->get();
	if (auto* real = as<const Double>(value)) {
		const double number = real->get();
		// Whole numbers as digits, also where the shortest form would be "1e+06".
		if (number == std::trunc(number) && std::abs(number) < 0x1p63)
			return std::to_string(toInt64(number));
		// Fractions, infinities, not-a-number and numbers of 2^63 or more in size end here.
		return print(number);
	}
	if (auto* whole = as<const Integer>(value))
		return std::to_string(whole->get());
	if (auto* single = as<const Float>(value)) {
		const float number = single->get();
		return number == std::trunc(number) && std::abs(number) < 0x1p63f ? std::to_string(toInt64(number))
		                                                                  : print(number);
	}
	if (auto* truth = as<const Boolean>(value))
		return truth->get() ? "true" : "false";
	return {};
}

} // namespace engine
