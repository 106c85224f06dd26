/*
 * Checks how a ranking page reacts to choices from its dialogs, and how its rows put scores,
 * classes and areas into words. A choice changes the page's settings, and the returned bool tells
 * whether a new request is due.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerSokko.h"
#include "Classes/WithFooterScene/Ranking/RankingPartsBase.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialog.h"
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogRegionLite.h"

#include <gtest/gtest.h>

using Ranking = RankingLayerBase;
using Picker = RankingSelectDialog;
using Regions = RankingSelectDialogRegionLite;

TEST(Ranking, OnlyAChangeOrAnUnknownChoiceIsAskedFor)
{
	const Ref<RankingLayerSokko> page = new RankingLayerSokko;
	RankingLayerSokko& ranking = *page;
	// A new page already stands at the first type and the first range, so choosing them changes
	// nothing.
	EXPECT_FALSE(ranking.choose(Picker::firstType));
	EXPECT_FALSE(ranking.choose(Picker::firstRange));
	EXPECT_FALSE(ranking.chooseArea(Regions::own));
	EXPECT_FALSE(ranking.chooseArea(7));
	EXPECT_TRUE(ranking.choose(Picker::firstType + 1));
	// Numbers that belong to no choice count as a reason to ask, not as "unchanged".
	EXPECT_TRUE(ranking.choose(0));
	EXPECT_TRUE(ranking.choose(99));
}

TEST(Ranking, FiltersResetEachOther)
{
	const Ref<RankingLayerSokko> page = new RankingLayerSokko;
	RankingLayerSokko& ranking = *page;
	// Refers to the page's own settings, so the choices below show through it without another
	// call.
	const Ranking::Settings& settings = ranking.getSettings();
	ranking.choose(Picker::firstClass);
	EXPECT_EQ(settings.area, Ranking::allAreas);

	ranking.choose(Picker::firstRange + 1);
	// The own area undoes the range chosen just before and puts it back to the top.
	ranking.chooseArea(Regions::own);
	EXPECT_EQ(settings.range, Ranking::OUTPUT_RANGE::top);
	EXPECT_EQ(settings.filterClass, Ranking::FILTER_CLASS::B);

	ranking.chooseArea(Regions::all);
	EXPECT_EQ(settings.filterClass, Ranking::FILTER_CLASS::all);
}

TEST(Ranking, RowsSayWhatTheyKnow)
{
	// Too large for 32 bits, so the score has to stay 64 bits wide all the way.
	EXPECT_EQ(RankingPartsBase::getScoreText(5000000000, "P"), "5,000,000,000P");
	EXPECT_EQ(RankingPartsBase::getScoreText(-1, "P"), "- P");

	const Ref<Array> row = Array::create({Text::create("A"), Double::create(12), Double::create(0)});
	// Index 2 holds the number 0, which gives neither a class nor an area; index 9 lies beyond the
	// row and drops its part in the same way.
	const std::tuple<int, int, const char*> cases[] = {{0, 1, "階級:A 第12地域"}, {0, 2, "階級:A "}, {0, 9, "階級:A "},
	                                                   {2, 1, "第12地域"},        {2, 2, ""},        {9, 9, ""}};
	for (const auto& [classIndex, areaIndex, text] : cases)
		EXPECT_EQ(RankingPartsBase::getClassAndAreaString(row, classIndex, areaIndex), text);
}
