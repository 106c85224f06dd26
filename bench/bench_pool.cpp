// A reply of 1 MB read and merged into the data pool, against RapidJSON's own parse of the same text into its own
// document.
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"

#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

namespace {

/// The player's cards, as the game gets them after every battle: records of some twenty members, by number as most of
/// the pool is, and a list of the same.
std::string makeReply(std::size_t size)
{
	Random random(1);
	const auto addCard = [&](std::string& text, int id) {
		text += '{';
		for (const char* name :
		     {"card_id", "master_id", "level", "exp", "attack", "defence", "cost", "rarity", "skill_level", "favorite",
		      "deck_no", "position", "sort_no", "combo_attack_rate", "status"})
			text += format("\"%s\":%d,", name, random.nextBelow(100'000));
		text += format(R"("unique_id":"%d","rate":%.3f,"name":"足軽%d番","created_at":"2014-05-14 01:53:20",)", id,
		               random.nextFraction(), id);
		text += format(R"("skills":[%d,%d,null]})", id % 7, id % 11);
	};
	std::string text = R"({"error_code":0,"current_time":1400000000,"pc":{"name":"赤嶺焔政","level":57,"cards":{)";
	for (int id = 1; text.size() < size / 2; ++id) {
		text += format("%s\"%d\":", id > 1 ? "," : "", id);
		addCard(text, id);
	}
	text += R"(}},"helpers":[)";
	for (int id = 1; text.size() < size; ++id) {
		text += id > 1 ? "," : "";
		addCard(text, id);
	}
	return text + "]}";
}

template <class Work>
double measure(Work work)
{
	const double start = clock::getSteadySeconds();
	work();
	return clock::getSteadySeconds() - start;
}

/// "ratio" is what counts, at most 2.5: reading, merging and letting go of the reply against the document, the best
/// round of each. They take turns, so that whatever slows the machine slows both.
void readAndMergeReply(benchmark::State& state)
{
	const std::string text = makeReply(1 << 20);
	QVDataPool& pool = dataPool();
	double document = 1, reading = 1, merging = 1, all = 1;
	for (auto _ : state) {
		document = std::min(document, measure([&] {
			                    rapidjson::Document parsed;
			                    parsed.Parse(text.c_str(), text.size());
		                    }));
		std::string body = text; // as the request road hands it over
		all = std::min(all, measure([&] {
			               Ref<Dictionary> reply;
			               reading = std::min(reading, measure([&] { reply = QVJsonParser::parse(std::move(body)); }));
			               merging = std::min(merging, measure([&] { pool.assign(std::move(reply)); }));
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
