/*
 * Turns the lists of drops and rewards into totals and into one entry per panel. read brings both
 * record forms to the same Entry, and the two merge functions join repeated ids by different
 * rules: cards across both lists, items within each list.
 */
#include "Classes/battle/Result/Rewards.h"

#include "model/Records.h"
#include "util/comController.h"

namespace Rewards {

namespace {

int add(int a, int b)
{
	// The sum is formed in double, where two ints cannot overflow: 2,000,000,000 + 2,000,000,000
	// would exceed an int.
	return toInt(double(a) + b);
}

template <class Test>
Ref<Array> select(const Array* rewards, Test isWanted)
{
	Ref<Array> chosen = Array::create();
	for (const Ref<Dictionary>& reward : Records::of(rewards))
		if (isWanted(comController::getDictParamInt(reward, "type")))
			chosen->append(reward);
	return chosen;
}

std::vector<Entry> read(const Array* list)
{
	std::vector<Entry> entries;
	for (const Ref<Dictionary>& record : Records::of(list)) {
		const auto get = [&](const char* key) { return comController::getDictParamInt(record, key); };
		// A record with an "id" is read as a reward, which has no extra part; a record with
		// neither id is skipped.
		if (get("id") != 0)
			entries.push_back({get("id"), get("vol"), 0, get("new_fg") != 0});
		else if (get("get_item_id") != 0)
			entries.push_back(
			    {get("get_item_id"), get("get_item_vol"), get("get_item_extra_vol"), get("get_item_new_fg") != 0});
	}
	return entries;
}

} // namespace

int sum(const Array* rewards, Type type)
{
	int total = 0;
	for (const Ref<Dictionary>& reward : Records::of(rewards))
		if (comController::getDictParamInt(reward, "type") == type)
			total = add(total, comController::getDictParamInt(reward, "vol"));
	return total;
}

Ref<Array> getRewardCards(const Array* rewards)
{
	return select(rewards, [](int type) { return type == card; });
}

Ref<Array> getRewardItems(const Array* rewards)
{
	return select(rewards, [](int type) { return type != money && type != experience && type != card; });
}

std::vector<Entry> mergeCards(const Array* dropped, const Array* rewarded)
{
	std::vector<Entry> cards;
	for (const Array* list : {dropped, rewarded})
		for (const Entry& entry : read(list)) {
			// A repeat adds to the first entry, whose place and new mark stay. Drops of card 7 ×1
			// and card 9 ×1 with a reward of 7 ×2 give 7 ×3, then 9 ×1.
			const auto earlier = std::ranges::find(cards, entry.id, &Entry::id);
			if (earlier == cards.end())
				cards.push_back({entry.id, entry.count, 0, entry.isNew});
			else
				earlier->count = add(earlier->count, entry.count);
		}
	return cards;
}

std::vector<Entry> mergeItems(const Array* dropped, const Array* rewarded)
{
	std::vector<Entry> all;
	for (const Array* list : {dropped, rewarded}) {
		std::vector<Entry> items;
		for (const Entry& entry : read(list)) {
			// The count includes the extra. Drops of item 3 (2 and 1 extra), item 5 (1) and item 3
			// (4) give 5 ×1, then 3 ×7 with 1 extra.
			Entry item{entry.id, add(entry.count, entry.extra), entry.extra};
			if (const auto earlier = std::ranges::find(items, item.id, &Entry::id); earlier != items.end()) {
				item.count = add(item.count, earlier->count);
				item.extra = add(item.extra, earlier->extra);
				items.erase(earlier);
			}
			items.push_back(item);
		}
		all.insert(all.end(), items.begin(), items.end());
	}
	return all;
}

} // namespace Rewards
