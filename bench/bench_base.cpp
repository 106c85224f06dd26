// Server data: a reply of 1 MB read into a tree of objects and merged into the pool, against RapidJSON's own parse of
// the same text into its own document.
#include "engine/base/Clock.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Random.h"
#include "engine/base/Strings.h"
#include "engine/base/Values.h"

#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/reader.h>

#include <algorithm>

using namespace engine;

namespace {

/// A reply as the game gets them: lists of records of some twenty members, numbers, short texts, a few names and dates.
std::string makeReply(std::size_t size)
{
	Random random(1);
	const auto append = [](std::string& text, const char* name, int number) {
		text += format("\"%s\":%d,", name, number);
	};
	std::string text = R"({"error_code":0,"current_time":1400000000,"pc":{"name":"赤嶺焔政","level":57},"cards":[)";
	for (int id = 1; text.size() < size; ++id) {
		text += id > 1 ? ",{" : "{";
		for (const char* name :
		     {"card_id", "master_id", "level", "exp", "attack", "defence", "cost", "rarity", "skill_level", "favorite",
		      "deck_no", "position", "sort_no", "combo_attack_rate", "status"})
			append(text, name, random.nextBelow(100'000));
		text += format(
		    R"("unique_id":"%d","rate":%.3f,"name":"足軽%d番","created_at":"2014-05-14 01:53:20","skills":[%d,%d,null]})",
		    id + 1'000'000, random.nextFraction(), id, id % 7, id % 11);
	}
	return text + "]}";
}

/// Builds the tree bottom-up: what belongs to an open container waits on a stack, so that each is made in its final
/// size.
class Builder {
public:
	Ref<Dictionary> root;

	bool Null() { return add(Null::create()); }
	bool Bool(bool truth) { return add(Boolean::create(truth)); }
	bool Int(int number) { return Double(number); }
	bool Uint(unsigned number) { return Double(number); }
	bool Int64(std::int64_t number) { return Double(double(number)); }
	bool Uint64(std::uint64_t number) { return Double(double(number)); }
	bool Double(double number) { return add(engine::Double::create(number)); }
	bool RawNumber(const char*, rapidjson::SizeType, bool) { return false; }
	bool String(const char* text, rapidjson::SizeType length, bool)
	{
		return add(Text::create(std::string(text, length)));
	}
	bool Key(const char* text, rapidjson::SizeType length, bool)
	{
		keys_.emplace_back(std::string_view(text, length));
		return true;
	}
	bool StartObject() { return true; }
	bool StartArray() { return true; }
	bool EndObject(rapidjson::SizeType count)
	{
		const Ref<Dictionary> dictionary = Dictionary::create();
		dictionary->reserve(int(count));
		for (std::size_t i = count; i > 0; --i)
			dictionary->set(std::move(keys_[keys_.size() - i]), std::move(values_[values_.size() - i]));
		keys_.resize(keys_.size() - count);
		values_.resize(values_.size() - count);
		if (values_.empty())
			root = dictionary;
		return add(dictionary);
	}
	bool EndArray(rapidjson::SizeType count)
	{
		const Ref<Array> array = Array::create();
		array->reserve(int(count));
		for (std::size_t i = count; i > 0; --i)
			array->append(std::move(values_[values_.size() - i]));
		values_.resize(values_.size() - count);
		return add(array);
	}

private:
	bool add(Ref<Object> value)
	{
		values_.push_back(std::move(value));
		return true;
	}

	std::vector<engine::Key> keys_;
	std::vector<Ref<Object>> values_;
};

/// Changes the text, as the receiver of a reply may.
Ref<Dictionary> read(std::string text)
{
	Builder builder;
	rapidjson::InsituStringStream stream(text.data());
	rapidjson::Reader().Parse<rapidjson::kParseInsituFlag>(stream, builder);
	return builder.root;
}

/// The pool's rules: dictionaries grow together, arrays are filled anew, all containers of the pool stay the same
/// objects.
void merge(Dictionary& into, const Dictionary& from);

void merge(Array& into, const Array& from)
{
	for (const auto element : from)
		if (auto* dictionary = as<Dictionary>(element)) {
			const Ref<Dictionary> copy = Dictionary::create();
			copy->reserve(dictionary->size());
			merge(*copy, *dictionary);
			into.append(copy);
		} else if (auto* array = as<Array>(element)) {
			const Ref<Array> copy = Array::create();
			merge(*copy, *array);
			into.append(copy);
		} else {
			into.append(element);
		}
}

void merge(Dictionary& into, const Dictionary& from)
{
	for (const auto entry : from)
		if (auto* dictionary = as<Dictionary>(entry.value)) {
			Ref<Dictionary> mine = into.get<Dictionary>(entry.id);
			if (!mine)
				into.set(entry.id, mine = Dictionary::create());
			merge(*mine, *dictionary);
		} else if (auto* array = as<Array>(entry.value)) {
			Ref<Array> mine = into.get<Array>(entry.id);
			if (!mine)
				into.set(entry.id, mine = Array::create());
			mine->clear();
			merge(*mine, *array);
		} else {
			into.set(entry.id, entry.value);
		}
}

template <class Work>
double measure(Work work)
{
	const double start = clock::getSteadySeconds();
	work();
	return clock::getSteadySeconds() - start;
}

/// "ratio" is what counts: reading, merging and cleaning up against the document, the best round of each. They take
/// turns, so that whatever slows the machine slows both.
void readAndMergeReply(benchmark::State& state)
{
	const std::string text = makeReply(1 << 20);
	const Ref<Dictionary> pool = Dictionary::create();
	double document = 1, reading = 1, merging = 1, all = 1;
	for (auto _ : state) {
		document = std::min(document, measure([&] {
			                    rapidjson::Document parsed;
			                    parsed.Parse(text.c_str(), text.size());
		                    }));
		all = std::min(all, measure([&] {
			               Ref<Dictionary> reply;
			               reading = std::min(reading, measure([&] { reply = read(text); }));
			               merging = std::min(merging, measure([&] { merge(*pool, *reply); }));
		               }));
	}
	state.counters["document_ms"] = document * 1000;
	state.counters["reading_ms"] = reading * 1000;
	state.counters["merging_ms"] = merging * 1000;
	state.counters["ratio"] = all / document;
}
BENCHMARK(readAndMergeReply)->Iterations(200)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
