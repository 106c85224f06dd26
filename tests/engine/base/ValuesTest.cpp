/*
 * Checks how loosely typed values turn into numbers and text, and how the array and the ordered
 * dictionary take places out of range, unknown keys and changes made in the middle of a walk. Most
 * container tests make a few changes and then compare one printed line, which holds both content
 * and order. These lines are built with textOf, so a change to it shows in the container tests
 * too.
 */
#include "engine/base/Values.h"
#include "engine/base/Array.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

using namespace engine;

namespace {

/// The keys and values of a dictionary as one text, in order.
std::string print(const Dictionary& dictionary)
{
	std::string text;
	// The dictionary's kind decides whether number or key is shown. The space after each entry is
	// part of the expected texts.
	for (const auto entry : dictionary)
		text += (dictionary.hasIntKeys() ? std::to_string(entry.number) : entry.key) + '=' + textOf(entry.value) + ' ';
	return text;
}

std::string print(const Array* array)
{
	std::string text;
	for (const auto element : *array)
		text += textOf(element) + ' ';
	return text;
}

Ref<Array> makeArray(std::initializer_list<const char*> texts)
{
	Ref<Array> array = Array::create();
	for (const char* text : texts)
		array->append(Text::create(text));
	return array;
}

} // namespace

// Fractions are cut towards zero, and what is too large stops at the limit: 1e15 gives INT32_MAX
// as an int but is exact in 64 bits. A text counts as far as it starts with a number, so " 12abc"
// is 12. An empty reference gives 0 and an empty text.
TEST(Values, NumbersOfAllKinds)
{
	const double infinite = std::numeric_limits<double>::infinity();
	const struct {
		Ref<Object> value;
		int whole;
		std::int64_t wide;
		double real;
		const char* text;
	} cases[] = {
	    {Double::create(2.9), 2, 2, 2.9, "2.9"},
	    {Double::create(-2.9), -2, -2, -2.9, "-2.9"},
	    {Double::create(1e15), INT32_MAX, 1'000'000'000'000'000, 1e15, "1000000000000000"},
	    {Double::create(-1e300), INT32_MIN, INT64_MIN, -1e300, "-1e+300"},
	    {Double::create(infinite), INT32_MAX, INT64_MAX, infinite, "inf"},
	    {Integer::create(-7), -7, -7, -7, "-7"},
	    {Float::create(0.1f), 0, 0, double(0.1f), "0.1"},
	    {Boolean::create(true), 1, 1, 1, "true"},
	    {Text::create(" 12abc"), 12, 12, 12, " 12abc"},
	    {Text::create("3000000000"), INT32_MAX, 3'000'000'000, 3e9, "3000000000"},
	    {Text::create("-0.5x"), 0, 0, -0.5, "-0.5x"},
	    {Null::create(), 0, 0, 0, "null"},
	    {Array::create(), 0, 0, 0, ""},
	    {nullptr, 0, 0, 0, ""},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(each.text);
		EXPECT_EQ(intOf(each.value), each.whole);
		EXPECT_EQ(int64Of(each.value), each.wide);
		EXPECT_EQ(doubleOf(each.value), each.real);
		EXPECT_EQ(textOf(each.value), each.text);
	}
	EXPECT_EQ(toInt(std::numeric_limits<double>::quiet_NaN()), 0);
	// 2^63 is one more than INT64_MAX, which a double can't hold exactly: converted, the limit
	// itself becomes 2^63, so a plain "greater than" test would let this value through to an
	// undefined cast.
	EXPECT_EQ(toInt64(0x1p63), INT64_MAX);
}

TEST(Values, NullIsATextThatOnlyTheExactTestTellsApart)
{
	const Ref<Object> null = Null::create();
	EXPECT_TRUE(is<Text>(null));
	EXPECT_FALSE(isExactly<Text>(null));
	EXPECT_TRUE(is<Null>(null));
}

TEST(Array, ElementsAndPlaces)
{
	const Ref<Array> array = makeArray({"a", "b", "c"});
	EXPECT_EQ(array->get(-1), nullptr);
	EXPECT_EQ(array->get(3), nullptr);
	EXPECT_EQ(array->get<Array>(0), nullptr);
	array->append(nullptr);
	array->insert(-5, Text::create("first"));
	array->insert(99, Text::create("last"));
	array->insert(2, Text::create("x"));
	// The null left no element behind, -5 meant the front and 99 the end, and place 2 was counted
	// after "first" had gone in.
	EXPECT_EQ(print(array), "first a x b c last ");
	array->remove(array->get(2));
	array->remove(array); // isn't there
	array->removeAt(17);
	array->removeLast();
	array->swap(0, 3);
	array->swap(0, 4);
	// With x and last gone, first a b c remained. Place 17 and the swap with place 4, one past the
	// end, changed nothing.
	EXPECT_EQ(print(array), "c a b first ");
	EXPECT_EQ(print(array->reversed()), "first b a c ");
	array->append(*array);
	EXPECT_EQ(array->size(), 8);
	EXPECT_EQ(array->indexOf(array->get(7)), 3);

	const Ref<Array> copy = array->copy();
	array->clear();
	array->removeLast();
	EXPECT_TRUE(array->isEmpty());
	copy->sort([](Object* a, Object* b) { return textOf(a) < textOf(b); });
	EXPECT_EQ(print(copy), "a a b b c c first first ");
}

// The first step appends and the second clears, so the walk can't rely on the length it started
// with: it has to end after "b".
TEST(Array, MayChangeWhileItIsWalked)
{
	const Ref<Array> array = makeArray({"a", "b", "c"});
	std::string seen;
	for (const auto element : *array) {
		seen += textOf(element);
		if (seen.size() == 1)
			array->append(Text::create("d"));
		if (seen.size() == 2)
			array->clear();
	}
	EXPECT_EQ(seen, "ab");
}

TEST(Dictionary, WalksInOrderAndAKeySetAgainComesLast)
{
	const Ref<Dictionary> dictionary = Dictionary::create();
	for (const char* key : {"b", "a", "c"})
		dictionary->set(key, key);
	EXPECT_EQ(print(*dictionary), "b=b a=a c=c ");
	// Setting a key again moves it to the end, even with another type of value: b a c becomes a c
	// b, then c b a.
	dictionary->set("b", 1);
	dictionary->set("a", true);
	dictionary->set("a", 0.5);
	dictionary->set("", Text::create("empty"));
	EXPECT_EQ(print(*dictionary), "c=c b=1 a=0.5 =empty ");
	EXPECT_EQ(print(dictionary->getKeys()), "c b a  ");
	EXPECT_EQ(print(dictionary->getValues()), "c 1 0.5 empty ");

	const Ref<Dictionary> copy = dictionary->copy();
	dictionary->remove("b");
	dictionary->remove("unknown");
	// Setting an empty reference removes the key.
	dictionary->set("a", Ref<Object>());
	EXPECT_EQ(print(*dictionary), "c=c =empty ");
	EXPECT_EQ(copy->size(), 4);
	EXPECT_EQ(copy->get("c"), dictionary->get("c")); // shared, not copied
	EXPECT_FALSE(dictionary->has("b"));
	EXPECT_EQ(dictionary->get<Array>("c"), nullptr);
	dictionary->clear();
	EXPECT_EQ(print(*dictionary), "");
}

// The first key decides between ints and texts, and a key of the other kind is refused with one
// line in the log. Clearing lifts that choice.
TEST(Dictionary, KeysAreTextsOrInts)
{
	const Ref<Dictionary> dictionary = Dictionary::create();
	EXPECT_FALSE(dictionary->hasIntKeys());
	dictionary->set(-1, Text::create("x"));
	dictionary->set(0, Text::create("y"));
	const LogCatcher log;
	dictionary->set("text", "refused");
	EXPECT_EQ(log.getLines().size(), 1u);
	EXPECT_TRUE(dictionary->hasIntKeys());
	EXPECT_EQ(print(*dictionary), "-1=x 0=y ");
	EXPECT_EQ(dictionary->get("-1"), nullptr);
	dictionary->clear();
	dictionary->set("text", "taken");
	EXPECT_FALSE(dictionary->hasIntKeys());
	EXPECT_TRUE(Key("card_id2").isWord() && Key("赤嶺").isWord() && Key(-5).isWord());
	EXPECT_FALSE(Key("a.b").isWord() || Key("#pc").isWord() || Key().isWord());
}

// A walk keeps to the keys and order it began with: moved ones are seen once in their old turn,
// removed ones are skipped and new ones not seen. Clearing ends it, even when the same keys are
// filled in again at once.
TEST(Dictionary, MayChangeWhileItIsWalked)
{
	const Ref<Dictionary> dictionary = Dictionary::create();
	const auto fill = [&] {
		dictionary->clear();
		for (const char* key : {"a", "b", "c", "d"})
			dictionary->set(key, 0);
	};
	const struct {
		const char* what;
		std::function<void(const std::string&)> change;
		const char* seen;
		const char* left;
	} cases[] = {
	    {"remove itself", [&](const std::string& key) { dictionary->remove(key); }, "abcd", ""},
	    {"set itself", [&](const std::string& key) { dictionary->set(key, 1); }, "abcd", "a=1 b=1 c=1 d=1 "},
	    {"remove the next", [&](const std::string&) { dictionary->remove("b"); }, "acd", "a=0 c=0 d=0 "},
	    {"set a later one", [&](const std::string&) { dictionary->set("b", 1); }, "abcd", "a=0 c=0 d=0 b=1 "},
	    {"set a new one", [&](const std::string& key) { dictionary->set(key + key, 1); }, "abcd",
	     "a=0 b=0 c=0 d=0 aa=1 bb=1 cc=1 dd=1 "},
	    {"clear", [&](const std::string&) { dictionary->clear(); }, "a", ""},
	    {"fill anew", [&](const std::string&) { fill(); }, "a", "a=0 b=0 c=0 d=0 "},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(each.what);
		fill();
		std::string seen;
		for (const auto entry : *dictionary) {
			seen += entry.key;
			each.change(entry.key);
		}
		EXPECT_EQ(seen, each.seen);
		EXPECT_EQ(print(*dictionary), each.left);
	}
}

/// Thousands of random changes, beside a plain list that does the same.
TEST(Dictionary, KeepsItsOrderAtAnySize)
{
	Random random(5);
	const Ref<Dictionary> dictionary = Dictionary::create();
	std::vector<std::pair<std::string, int>> model;
	for (int step = 0; step < 20'000; ++step) {
		// Steps 0 to 1999 spread over 300 keys, the next 2000 work on just 8 of them, and so on in
		// turn.
		const int range = step / 2000 % 2 ? 8 : 300;
		const std::string key = "key" + std::to_string(random.nextBelow(range));
		// Done for removal and setting alike, because a key set again goes to the end.
		std::erase_if(model, [&](const auto& entry) { return entry.first == key; });
		if (random.nextBelow(3) == 0) {
			dictionary->remove(key);
		} else {
			dictionary->set(key, step);
			model.emplace_back(key, step);
		}
		ASSERT_EQ(dictionary->size(), int(model.size()));
		if (step % 500 == 0) {
			std::string expected;
			for (const auto& [name, value] : model) {
				expected += name + '=' + std::to_string(value) + ' ';
				ASSERT_EQ(intOf(dictionary->get(name)), value);
			}
			ASSERT_EQ(print(*dictionary), expected);
		}
	}
}

/// A value may look at the dictionary that drops it.
TEST(Dictionary, IsWholeWhileAValueGoes)
{
	class Looker : public Object {
	public:
		Dictionary* dictionary = nullptr;
		std::string* seen = nullptr;
		// Runs while the dictionary is dropping the value, so the dictionary must already be in
		// its new state and fit to be walked.
		~Looker() override { *seen += print(*dictionary) + "| "; }
	};
	std::string seen;
	const Ref<Dictionary> dictionary = Dictionary::create();
	const auto put = [&] {
		Ref<Looker> looker(new Looker);
		looker->dictionary = dictionary;
		looker->seen = &seen;
		dictionary->set("x", std::move(looker));
	};
	put();
	dictionary->set("y", 1);
	dictionary->set("x", 2);
	put();
	dictionary->remove("x");
	put();
	dictionary->clear();
	// Replacing shows x already as 2, removal shows y alone, and clearing shows nothing before the
	// last bar.
	EXPECT_EQ(seen, "y=1 x=2 | y=1 | | ");
}

// Key 0 stays while 1 to 99 go, so the ten new keys enter a dictionary that was large and now has
// one entry.
TEST(Dictionary, FindsNewKeysAfterItHasShrunk)
{
	const Ref<Dictionary> dictionary = Dictionary::create();
	for (int key = 0; key < 100; ++key)
		dictionary->set(key, Dictionary::create());
	for (int key = 1; key < 100; ++key)
		dictionary->remove(key);
	for (int key = 100; key < 110; ++key)
		dictionary->set(key, Dictionary::create());
	for (int key = 109; key >= 100; --key)
		EXPECT_TRUE(dictionary->get(key)) << key;
}
