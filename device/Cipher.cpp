/*
 * Seals a text under a short key with libsodium's secretbox and opens it again. Both ways stretch
 * the key by the same hash and rely on the same order inside the box, so a change to one needs the
 * same change in the other. Refusals come back as empty text, and so does a sealed empty text.
 */
#include "device/Cipher.h"

#include <sodium.h>

#include <array>

namespace device::cipher {

namespace {

// A sealed text is Base64 of: a random number used once, a checksum, the bytes under the stream.
constexpr std::size_t onceLength = crypto_secretbox_NONCEBYTES, headLength = onceLength + crypto_secretbox_MACBYTES;
constexpr int base64 = sodium_base64_VARIANT_ORIGINAL;

using WholeKey = std::array<unsigned char, crypto_secretbox_KEYBYTES>;

bool isReady()
{
	static const bool ready = sodium_init() >= 0;
	return ready;
}

const unsigned char* toBytes(std::string_view text)
{
	return reinterpret_cast<const unsigned char*>(text.data());
}

WholeKey lengthen(std::string_view key)
{
	constexpr std::string_view purpose = "body";
	WholeKey whole;
	crypto_generichash(whole.data(), whole.size(), toBytes(key), key.size(), toBytes(purpose), purpose.size());
	return whole;
}

} // namespace

std::string seal(std::string_view bytes, std::string_view key)
{
	if (!isReady() || key.size() != keyLength)
		return {};

	std::string box(headLength + bytes.size(), '\0');
	auto* const to = reinterpret_cast<unsigned char*>(box.data());
	// A new number for each text, since reuse under the same key would give the stream away. It
	// travels in front, where `open` finds it.
	randombytes_buf(to, onceLength);
	crypto_secretbox_easy(to + onceLength, toBytes(bytes), bytes.size(), to, lengthen(key).data());

	// Five bytes make a box of 45 and so 60 characters; the length asked for here is 61, with a
	// final zero.
	std::string sealed(sodium_base64_ENCODED_LEN(box.size(), base64), '\0');
	sodium_bin2base64(sealed.data(), sealed.size(), to, box.size(), base64);
	sealed.pop_back(); // the final zero
	return sealed;
}

std::string open(std::string_view sealed, std::string_view key)
{
	if (!isReady() || key.size() != keyLength)
		return {};

	std::string box(sealed.size() / 4 * 3 + 3, '\0');
	auto* const from = reinterpret_cast<unsigned char*>(box.data());
	std::size_t length = 0;
	// A box shorter than its head has to go here: the subtraction below would wrap around.
	if (sodium_base642bin(from, box.size(), sealed.data(), sealed.size(), nullptr, &length, nullptr, base64) != 0 ||
	    length < headLength)
		return {};

	std::string bytes(length - headLength, '\0');
	if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(bytes.data()), from + onceLength,
	                               length - onceLength, from, lengthen(key).data()) != 0)
		return {};
	return bytes;
}

} // namespace device::cipher
