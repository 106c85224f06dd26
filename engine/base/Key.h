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
	Key(const Key& other) : bits_(other.bits_) { own(); }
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
	/// Valid as long as the key.
	const std::string& getText() const;
	std::size_t getHash() const { return std::size_t((bits_ >> 3 | bits_ << 61) * 0x9E3779B97F4A7C15 >> 20); }

private:
	struct Shared {
		std::string text;
		std::size_t hash;
		int owners;
	};
	struct Table;

	Shared* getShared() const { return reinterpret_cast<Shared*>(std::uintptr_t(bits_)); }
	void own() const
	{
		if (isText())
			++getShared()->owners;
	}

	std::uint64_t bits_ = 0; // 0 none, odd an int, else the address of a Shared
};

} // namespace engine
