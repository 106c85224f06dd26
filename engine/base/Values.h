// The leaves of server data. Trees of them, with Array and Dictionary between, are shared, not copied.
#pragma once

#include "engine/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class Text : public Object {
public:
	static Ref<Text> create(std::string text = {});
	explicit Text(std::string text = {}) : text_(std::move(text)) {}

	const std::string& get() const { return text_; }
	void set(std::string text) { text_ = std::move(text); }

	/// The leading number, the rest ignored; 0 for none.
	int toInt() const;
	std::int64_t toInt64() const;
	double toDouble() const;

private:
	std::string text_;
};

/// JSON's null: a text that reads "null". Only isExactly<Text> and is<Null> tell it apart.
class Null final : public Text {
public:
	static Ref<Null> create();
	Null() : Text("null") {}
};

/// A number or truth value of one C++ type.
template <class T>
class Leaf final : public Object {
public:
	static Ref<Leaf> create(T value) { return Ref<Leaf>(new Leaf(value)); }
	explicit Leaf(T value) : value_(value) {}

	T get() const { return value_; }

private:
	T value_;
};

using Integer = Leaf<std::int32_t>;
using Float = Leaf<float>;
using Double = Leaf<double>;
using Boolean = Leaf<bool>;

/// Truncates toward zero; what doesn't fit saturates, not-a-number gives 0.
std::int32_t toInt(double number);
std::int64_t toInt64(double number);

/// The number in a value of any kind: numbers as they are, truth as 1 or 0, a text's leading number, else 0.
/// Server numbers are doubles, numbers set by the client mostly ints, so whoever reads asks through these.
int intOf(const Object* value);
std::int64_t int64Of(const Object* value);
double doubleOf(const Object* value);

/// A value as text: texts as they are, whole numbers without a point, null and containers "".
std::string textOf(const Object* value);

} // namespace engine
