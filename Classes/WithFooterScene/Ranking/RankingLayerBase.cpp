/*
 * Holds the settings of a ranking's request and changes them by the tags of the pickers' buttons.
 * The choosing methods alter settings_ at once, and callRanking then sends them. Success redraws
 * the page, which records them as shown; failure puts the shown ones back.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

#include "Classes/WithFooterScene/Ranking/RankingSelectDialog.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogRegionLite.h"

using Base = RankingLayerBase;

// --- the request -----------------------------------------------------------------------------------------------------

bool Base::callRanking()
{
	return callRanking({this, &Base::callRankingSuccess}, {this, &Base::restoreShownSettings}, -1);
}

void Base::callRankingSuccess()
{
	keepLastRequestParam();
	updateLayer();
}

void Base::restoreShownSettings()
{
	// The kind of row goes back along with the settings, since the two are recorded together and
	// must describe the same list.
	settings_ = shownSettings_;
	partsType_ = shownParts_;
}

// --- what the player chooses -----------------------------------------------------------------------------------------

bool Base::choose(int tag)
{
	using enum RANKING_TYPE;
	using Picker = RankingSelectDialog;
	// In the order of the event picker's buttons, which is not that of the enum.
	static constexpr RANKING_TYPE eventTypes[] = {guild, personal, previousGuild, previousPersonal};
	// A tag outside the picker's ranges changes nothing but still answers true, so the page asks
	// again with the settings it has.
	if (tag < Picker::firstRange || tag >= Picker::endOfTags)
		return true;

	const Settings before = settings_;
	// The ranges are tried from the highest start downwards, so their starts must ascend: range,
	// type, class, event type. A tag of firstClass + 2 gives the third class.
	if (tag >= Picker::firstEventType)
		setRankingTypeEventQuest(eventTypes[tag - Picker::firstEventType]);
	else if (tag >= Picker::firstClass)
		settings_.filterClass = FILTER_CLASS(tag - Picker::firstClass);
	else if (tag >= Picker::firstType)
		setRankingType(RANKING_TYPE(tag - Picker::firstType));
	else
		settings_.range = OUTPUT_RANGE(tag - Picker::firstRange);
	// An area belongs to the class it was chosen under, so another class goes back to all areas.
	if (settings_.filterClass != before.filterClass)
		settings_.area = allAreas;
	return settings_ != before;
}

bool Base::chooseArea(int tag)
{
	using Picker = RankingSelectDialogRegionLite;
	// A tag that is neither all nor own keeps the present area, and so ends in false below.
	const int area = tag == Picker::all ? allAreas : tag == Picker::own ? ownArea : settings_.area;
	if (area == std::exchange(settings_.area, area))
		return false;
	// All areas go with all classes, while a narrower area starts from the top of its list.
	if (area == allAreas)
		settings_.filterClass = FILTER_CLASS::all;
	else
		settings_.range = OUTPUT_RANGE::top;
	return true;
}

// --- their names -----------------------------------------------------------------------------------------------------

const char* Base::getTextRankingType(RANKING_TYPE type, RANKING_LAYER_TYPE kind)
{
	const bool isWar = kind == RANKING_LAYER_TYPE::sokko || kind == RANKING_LAYER_TYPE::tenka;
	const char* const texts[] = {"ギルドランキング",
	                             "個人ランキング",
	                             isWar ? "1戦個人貢献Pランキング" : "1戦個人獲得Pランキング",
	                             "前回ギルドランキング",
	                             "前回個人ランキング",
	                             isWar ? "前回1戦個人貢献Pランキング" : "前回1戦個人獲得Pランキング"};
	// The cast turns a negative value into a huge one, so the one comparison catches both ends.
	return std::size_t(type) < std::size(texts) ? texts[std::size_t(type)] : "";
}

const char* Base::getNameFilterClass(FILTER_CLASS filter)
{
	static constexpr const char* names[] = {"B", "A", "S", "SS", "自ギルド", "全体"};
	return std::size_t(filter) < std::size(names) ? names[std::size_t(filter)] : "";
}
