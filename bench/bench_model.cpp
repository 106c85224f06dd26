// A list of 2,000 owned cards, filtered and sorted, and the rear guard chosen from them: each against one frame of the
// game, 1/30 s.
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "model/CardList.h"
#include "model/EngoDeck.h"
#include "net/QVDataPool.h"

#include <benchmark/benchmark.h>

namespace {

// Fills the data pool once with generated kinds, skills, cards and decks, then times the two model
// classes that work on it. Both benchmarks go through measure(), which makes sure of the pool
// before its first round and reports the slowest round as a share of a frame. The cards refer to
// kinds and skills by number, so the ranges drawn for them have to follow `kindCount`.
constexpr int cardCount = 2000, kindCount = 500;
constexpr double frame = 1.0 / 30;

/// Numbers up to `most`, under each of the keys.
Ref<Dictionary> makeRecord(Random& random, int most, std::initializer_list<const char*> keys)
{
	Ref<Dictionary> record = Dictionary::create();
	for (const char* key : keys)
		record->set(key, double(random.nextBelow(most)));
	// Stored as doubles, like the other numbers of these records.
	return record;
}

Ref<Array> makeNumbers(Random& random, int most, int count)
{
	Ref<Array> numbers = Array::create();
	for (int i = 0; i < count; ++i)
		numbers->append(Double::create(random.nextBelow(most)));
	return numbers;
}

/// A player with full decks. All cards are of a high rank, and so need a sparkling partner to evolve.
void fillPool()
{
	// The benchmarks share one pool. exchange() sets the flag and returns the old value, so every
	// call after the first leaves at once.
	static bool isFilled = false;
	if (std::exchange(isFilled, true))
		return;
	// A fixed seed gives every run the same cards, so that times can be compared.
	Random random(1);
	const Ref<Dictionary> kinds = Dictionary::create(), skills = Dictionary::create(), cards = Dictionary::create();
	for (int id = 1; id <= kindCount; ++id) {
		const Ref<Dictionary> kind = makeRecord(
		    random, 3000, {"zukan_no", "move_speed", "unit_id", "face_gra_id", "after_id", "extra_effect_value"});
		for (const char* key :
		     {"speed_type", "seek_range_type", "attack_area", "attack_speed_type", "extra_effect_type"})
			kind->set(key, double(random.nextBelow(4)));
		// Numbered from 1, and filed under the same number as text.
		kind->set("ID", double(id));
		kind->set("attack_speed", 60.);
		// Kinds 50, 100 and so on up to 500: ten sparkling ones.
		kind->set("kira_card", double(id % 50 == 0));
		kind->set("extra_effect_begin", 1.);
		kind->set("extra_effect_end", 2e9);
		kinds->set(std::to_string(id), kind);
		skills->set(std::to_string(id), makeRecord(random, 900, {"assessment", "power", "use_gauge"}));
	}
	for (int id = 1; id <= cardCount; ++id) {
		const Ref<Dictionary> card = makeRecord(random, 5000,
		                                        {"atk", "def", "hp", "exp", "total_exp", "next_level_exp", "sell_price",
		                                         "date", "evolution_id", "gra_id", "card_exp"});
		card->set("id", double(id));
		// The 1 added gives 1 to 500, so every card finds its kind.
		card->set("card_id", double(1 + random.nextBelow(kindCount)));
		card->set("cost", double(1 + random.nextBelow(30)));
		card->set("rarity", double(1 + random.nextBelow(5)));
		card->set("attribute", double(1 + random.nextBelow(4)));
		card->set("rank", 3.);
		card->set("active_id", double(1 + random.nextBelow(kindCount)));
		card->set("active_id_lvl", 5.);
		card->set("passive_id", makeNumbers(random, kindCount, 3));
		card->set("passive_id_lvl", makeNumbers(random, 20, 3));
		cards->set(std::to_string(id), card);
	}
	const Ref<Dictionary> player = Dictionary::create(), tables = Dictionary::create(), reply = Dictionary::create();
	const Ref<Array> decks = Array::create();
	for (int i = 0; i < 5; ++i)
		decks->append(makeNumbers(random, cardCount, 5));
	player->set("cards", cards);
	player->set("deck", decks);
	player->set("deck_num_max", 5.);
	player->set("deck_cost_max", 1000.);
	player->set("level", 90.);
	tables->set("card_data", kinds);
	// Active and passive skills share one dictionary, so the same number gives the same values in
	// both.
	tables->set("active_skill_data", skills);
	tables->set("passive_skill_data", skills);
	reply->set("pc", player);
	reply->set("st", tables);
	// Everything goes in at once, in the form of a reply: the player under "pc", the tables under
	// "st".
	dataPool().assign(reply);
}

/// "frames" is what counts, below 1: the slowest of all rounds.
template <class Work>
void measure(benchmark::State& state, Work work)
{
	// Before the loop, so filling isn't timed.
	fillPool();
	// A median would hide the one round that makes the game stutter.
	double slowest = 0;
	for (auto _ : state) {
		const double start = clock::getSteadySeconds();
		work();
		slowest = std::max(slowest, clock::getSteadySeconds() - start);
	}
	// A round of 10 ms gives 0.3.
	state.counters["frames"] = slowest / frame;
}

void listCards(benchmark::State& state)
{
	// One list serves all rounds, so making it isn't timed. Its base card is the first of those
	// fillPool() numbers from 1.
	CardList list;
	list.setBaseCard(1);
	measure(state, [&] {
		benchmark::DoNotOptimize(
		    list.createCardList(0, int(state.range(0)), 0, int(state.range(1)), CardList::ownCards));
	});
}
BENCHMARK(listCards)
    ->ArgNames({"purpose", "sort"})
    ->Args({CardList::allPurposes, CardList::powerDown})
    ->Args({CardList::allPurposes, CardList::boon1Down})
    ->Args({CardList::shinkaBase, CardList::rarityDown})
    ->Args({CardList::kyoukaMaterial, CardList::attackUp})
    ->Args({CardList::shinkaMaterial, CardList::costDown})
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond);

void makeRearGuard(benchmark::State& state)
{
	// Made once as well; each round chooses the guard anew.
	EngoDeck rearGuard;
	measure(state, [&] { rearGuard.makeEngoDeck(-1); });
}
BENCHMARK(makeRearGuard)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace

BENCHMARK_MAIN();
