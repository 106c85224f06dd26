/*
 * Keeps one filter and one sort code for each of nine card lists in a single shared object. open()
 * reads them from the settings file when they aren't loaded yet, setFilter and setSort change them
 * in memory, and close() writes them back. Numbers are stored just as they come; getChoice puts
 * unfit ones right, against the codes of getSortCodes. A tutorial clears the same memory, so the
 * next ordinary open() reads the file again.
 */
#include "Classes/WithFooterScene/Busyou/Select/CardListSettings.h"

#include "model/CardSortCode.h"
#include "util/SettingsFile.h"

static constexpr int version = 3, lastAttribute = 4;

static constexpr char settingsName[] = "busyoulist_setting.conf";

CardListSettings& CardListSettings::get()
{
	static CardListSettings settings;
	return settings;
}

std::span<const int> CardListSettings::getSortCodes(SaveType type)
{
	using C = CardSortCode;
	// Formation gets the eight common codes and three boons, eleven in all; a plain battle gets
	// the eight alone.
	const auto beforeBattle = [](std::initializer_list<int> boons) {
		std::vector<int> codes{C::attackDown, C::defenseDown, C::levelDown,     C::costDown,
		                       C::hpDown,     C::powerDown,   C::seekRangeDown, C::attackSpeedDown};
		codes.insert(codes.end(), boons);
		return codes;
	};
	// By save type; the first of each is its default.
	static const std::vector<int> offers[typeCount] = {
	    {C::newest, C::oldest, C::rarityDown, C::rarityUp, C::attackDown, C::attackUp, C::defenseDown, C::defenseUp,
	     C::hpDown, C::hpUp, C::powerDown, C::powerUp, C::buunDown, C::chiunDown},
	    {C::rarityDown, C::newest, C::attackDown, C::attackUp, C::defenseDown, C::defenseUp, C::hpDown, C::hpUp,
	     C::powerDown, C::powerUp, C::levelDown, C::levelUp, C::buunDown, C::chiunDown},
	    {C::rarityUp, C::rarityDown, C::newest, C::attackUp, C::defenseUp, C::hpUp, C::powerUp, C::levelUp,
	     C::materialsFirst},
	    {C::rarityUp, C::newest, C::attackUp, C::defenseUp, C::levelUp, C::hpUp, C::powerUp},
	    beforeBattle({C::buunDown, C::chiunDown, C::saiunDown}),
	    beforeBattle({}),
	    beforeBattle({C::buunDown}),
	    beforeBattle({C::chiunDown}),
	    beforeBattle({C::saiunDown}),
	};
	// The vectors are static, so the span stays valid after the return. A type outside the saved
	// ones, such as none, gets the first row.
	return offers[isSaved(type) ? int(type) : 0];
}

void CardListSettings::open(bool isTutorial)
{
	if (isTutorial || !isLoaded_)
		choices_ = {};
	if (!isTutorial && !isLoaded_)
		load();
	isLoaded_ = !isTutorial;
}

void CardListSettings::load()
{
	const Ref<Dictionary> file = SettingsFile(settingsName).read();
	if (file->size() == 0)
		return;
	if (intOf(file->get("VER")) < version) {
		choices_.fill({.filter = 0, .sort = -1}); // its numbers meant other orders
		return;
	}
	// A file with 7 lists fills the first 7 and leaves the rest at their defaults; one with 12 is
	// read only up to the 9 known here.
	for (int i = 0; i < std::min(intOf(file->get("SAVETYPE_MAX")), typeCount); ++i)
		choices_[std::size_t(i)] = {intOf(file->get(format("filter_%d", i))), intOf(file->get(format("sort_%d", i)))};
}

void CardListSettings::close(bool isTutorial) const
{
	if (isTutorial || !isLoaded_)
		return;
	const SettingsFile store(settingsName);
	// Read first, so that other entries of the file are still in the dictionary when it is
	// written.
	const Ref<Dictionary> file = store.read();
	file->set("VER", std::to_string(version));
	file->set("SAVETYPE_MAX", std::to_string(typeCount));
	for (int i = 0; i < typeCount; ++i) {
		file->set(format("filter_%d", i), std::to_string(choices_[std::size_t(i)].filter));
		file->set(format("sort_%d", i), std::to_string(choices_[std::size_t(i)].sort));
	}
	store.write(*file);
}

CardListSettings::Choice CardListSettings::getChoice(SaveType type) const
{
	if (!isSaved(type))
		return {};
	Choice choice = choices_[std::size_t(type)];
	if (const auto codes = getSortCodes(type); std::ranges::find(codes, choice.sort) == codes.end())
		choice.sort = codes.front();
	// Filters run from 0 to 4, so a stored 5 or -1 comes out as 0; choices_ itself keeps the
	// number.
	if (choice.filter < 0 || choice.filter > lastAttribute)
		choice.filter = 0;
	return choice;
}

void CardListSettings::setFilter(SaveType type, int filter)
{
	if (isSaved(type))
		choices_[std::size_t(type)].filter = filter;
}

void CardListSettings::setSort(SaveType type, int sort)
{
	if (isSaved(type))
		choices_[std::size_t(type)].sort = sort;
}
