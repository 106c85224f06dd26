/*
 * Seals texts with a key and opens them again, then damages the sealed text or the key in many
 * ways and expects an empty answer each time.
 */
#include "device/Cipher.h"

#include <gtest/gtest.h>

namespace device {

TEST(Cipher, OpensWhatItSealed)
{
	std::string all;
	// Runs through all 256 byte values almost four times, zero included.
	for (int i = 0; i < 1000; ++i)
		all += char(i);
	for (const std::string& bytes : {std::string(), std::string("a=1&b=x&c[]=1"), std::string(3, '\0'), all}) {
		const std::string sealed = cipher::seal(bytes, "hinoki57");
		EXPECT_EQ(cipher::open(sealed, "hinoki57"), bytes);
		EXPECT_EQ(sealed.find('\0'), sealed.npos);
		// Up to three bytes could turn up in the sealed text by chance, and an empty text is found
		// in any.
		EXPECT_TRUE(bytes.size() <= 3 || sealed.find(bytes) == sealed.npos);
	}
	EXPECT_NE(cipher::seal("same", "hinoki57"), cipher::seal("same", "hinoki57"));
}

TEST(Cipher, AnswersEmptyForAnythingElse)
{
	const std::string sealed = cipher::seal("the body", "hinoki57");
	EXPECT_EQ(cipher::open(sealed, "hinoki58"), "");
	EXPECT_EQ(cipher::open("{\"error_code\":0}", "hinoki57"), "");
	EXPECT_EQ(cipher::open("", "hinoki57"), "");
	for (std::size_t length = 0; length < sealed.size(); ++length)
		EXPECT_EQ(cipher::open(sealed.substr(0, length), "hinoki57"), "") << length;
	for (std::size_t i = 0; i < sealed.size() - 4; ++i) {
		std::string changed = sealed;
		// Picks a letter that differs from the one there, so each round is a real change.
		changed[i] = changed[i] == 'A' ? 'B' : 'A';
		EXPECT_EQ(cipher::open(changed, "hinoki57"), "") << i;
	}
	EXPECT_EQ(cipher::seal("the body", "short"), "");
	EXPECT_EQ(cipher::open(sealed, ""), "");
}

} // namespace device
