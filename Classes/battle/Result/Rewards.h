// What a battle has brought: the rules that turn its rewards and drops into money, experience, cards and items.
#pragma once

#include "util/Game.h"

#include <vector>

namespace Rewards {

/// Every other type is an item.
enum Type { money = 1, experience = 5, card = 21 };

/// The sum of "vol" over the rewards of one type.
int sum(const Array* rewards, Type type);
Ref<Array> getRewardCards(const Array* rewards);
Ref<Array> getRewardItems(const Array* rewards);

/// What one panel shows.
struct Entry {
	int id = 0, count = 0;
	int extra = 0; ///< the part of the count that a boon has added
	bool isNew = false;

	bool operator==(const Entry&) const = default;
};

/// One entry for each card, where it came first. The lists hold drops ("get_item_id" …) or rewards ("id" …).
std::vector<Entry> mergeCards(const Array* dropped, const Array* rewarded);
/// One entry for each item of each list, where it came last.
std::vector<Entry> mergeItems(const Array* dropped, const Array* rewarded);

} // namespace Rewards
