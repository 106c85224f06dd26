// A dictionary's key: a text or an int, in one machine word. Equal texts share one copy, so that comparing, copying and
// keeping keys costs next to nothing. Main thread only, like all objects.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

class Key {
public:
	Key() = default;
	explicit Key(int number) : bits_(std::uint64_t(std::uint32_t(number)) << 1 | 1) {}
	explicit Key(std::string_view text);
	Key(const Key& other) : bits_(other.bits_)
	{
		if (isText())
			++getShared()->owners;
	}
	Key(Key&& other) noexcept : bits_(std::exchange(other.bits_, 0)) {}
	~Key()
	{
		if (isText())
			--getShared()->owners;
	}
	Key& operator=(Key other) noexcept
	{
		std::swap(bits_, other.bits_);
		return *this;
	}

	/// The key of this text if any dictionary has it, else an empty one. Makes nothing.
	static Key find(std::string_view text);

	bool operator==(const Key&) const = default;
	explicit operator bool() const { return bits_ != 0; }
	bool isInt() const { return bits_ & 1; }
	bool isText() const { return bits_ != 0 && !isInt(); }

	int getNumber() const { return isInt() ? int(std::uint32_t(bits_ >> 1)) : 0; }
	/// Valid as long as any key of this text; "" for a number.
	const std::string& getText() const { return isText() ? getShared()->text : noText; }
	/// Is it a number, or a text without any ASCII sign but "_"? Known without looking at the text.
	bool isWord() const { return isInt() || (isText() && getShared()->isWord); }
	/// Its upper bits are the best mixed.
	std::uint64_t getHash() const { return bits_ * 0x9E3779B97F4A7C15; }

private:
	/// Keys that dropped to no owners stay for a while, see Table::tidy.
	struct Shared {
		std::string text;
		std::uint64_t hash;
		int owners;
		bool isWord;
		Shared* next; // the text that was asked for after this one the last time: records repeat their keys in order
	};
	struct Table;
	static const std::string noText;

	Shared* getShared() const { return reinterpret_cast<Shared*>(std::uintptr_t(bits_)); }

	std::uint64_t bits_ = 0; // 0 none, odd an int, else the address of a Shared
};

} // namespace engine
