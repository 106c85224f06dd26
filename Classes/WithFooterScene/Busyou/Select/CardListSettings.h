// The filter and the order that the player has chosen in each kind of card list. They last for the whole run, and from
// one start to the next in "busyoulist_setting.conf". The tutorial begins with none and leaves the file alone.
#pragma once

#include <array>
#include <span>

/// Which list it is. Before a battle, the order by the boon that counts there is on offer too.
enum class SaveType {
	none = -1,
	possession,
	fusionBase,
	fusionMaterial,
	sale,
	formation,
	battle,
	battleBuun,
	battleChiun,
	battleSaiun
};

class CardListSettings {
public:
	struct Choice {
		int filter = 0;
		int sort = 0; // a CardSortCode
	};

	static CardListSettings& get();

	/// The codes of a list's sort buttons, in their order.
	static std::span<const int> getSortCodes(SaveType type);

	/// A list comes, and one goes.
	void open(bool isTutorial);
	void close(bool isTutorial) const;

	/// Always a filter and an order that the list offers.
	Choice getChoice(SaveType type) const;
	void setFilter(SaveType type, int filter);
	void setSort(SaveType type, int sort);

private:
	static constexpr int typeCount = int(SaveType::battleSaiun) + 1;
	static bool isSaved(SaveType type) { return int(type) >= 0 && int(type) < typeCount; }
	void load();

	std::array<Choice, typeCount> choices_;
	bool isLoaded_ = false;
};
