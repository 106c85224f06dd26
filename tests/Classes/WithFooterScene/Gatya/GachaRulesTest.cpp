/*
 * Checks the arithmetic and wording rules of the gacha pages as plain functions, without a stage
 * or a server. Most tests run a table of cases through one static function and print the input or
 * the row when a case fails. Offers are built from JSON text, as a reply would bring them. Only
 * the box test uses shared state, the data pool, and empties it again at its end.
 */
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "Classes/WithFooterScene/Gatya/Draw/GachaDoor.h"
#include "Classes/WithFooterScene/Gatya/GachaCardListLayer.h"
#include "Classes/WithFooterScene/Gatya/GachaOfferView.h"
#include "Classes/WithFooterScene/Gatya/GachaPrice.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "model/GachaData.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

#include <gtest/gtest.h>
#include <optional>
#include <vector>

namespace {

// Takes the members without their braces, so that a case can put a common part such as `ticket` in
// front of its own.
Ref<GachaData> offer(const std::string& members)
{
	return GachaData::create(ZKNetConnection::parseJson("{" + members + "}"));
}

TEST(GachaRules, AsManyDrawsAsThePointsPayFor)
{
	// At least one draw is offered even when the points don't pay for it (150 of 200), and at most
	// ten: 2500 / 200 is 12, which becomes 10. A cost of 0 gives one draw and must not be divided
	// by.
	const struct {
		int cost, owned, draws;
	} cases[] = {{200, 150, 1}, {10, 105, 10}, {200, 2500, 10}, {200, 799, 3}, {0, 500, 1}};
	for (const auto& [cost, owned, draws] : cases)
		EXPECT_EQ(GachaUtil::getPlayFreeGachaPlayNum(cost, owned), draws) << cost << " " << owned;
}

TEST(GachaRules, AnOfferAsksForTicketsOrForStones)
{
	const std::string ticket =
	    R"("ticket_item_id": 4, "ticket_use_num": 3, "ticket_item_count_name": "枚", "money": 1200, )";
	// `cost` and `owned` are what the offer shows, `taken` is what a draw uses up. They differ
	// with 1 ticket of 3: the price still reads 3枚 and can't be paid, yet 30 stones are taken.
	// With no ticket at all the price itself turns to stones, unless `point` is 0. For type 5 the
	// price covers all draws, 200 * 6 = 1,200P.
	const struct {
		std::string members, cost, owned;
		bool isAffordable;
		std::string taken;
	} cases[] = {
	    {R"("point": 3000, "money": 1200)", "3,000輝石", "1,200輝石", false, "3,000輝石"},
	    {ticket + R"("point": 0, "have_item_num": 0)", "3枚", "0枚", false, "3枚"},
	    {ticket + R"("point": 30, "have_item_num": 1)", "3枚", "1枚", false, "30輝石"},
	    {ticket + R"("point": 30, "have_item_num": 3)", "3枚", "3枚", true, "3枚"},
	    {ticket + R"("point": 30, "have_item_num": 0)", "30輝石", "1,200輝石", true, "30輝石"},
	    {R"("type": 5, "point": 200, "gacha_play_num": 6, "friendship_point": 1300)", "1,200P", "1,300P", true,
	     "1,200P"},
	    {R"("type": 7, "point": 200)", "0P", "0P", true, "0P"},
	};
	for (const auto& [members, cost, owned, isAffordable, taken] : cases) {
		const GachaPrice price = GachaPrice::of(*offer(members).get());
		EXPECT_EQ(price.write(price.cost), cost) << members;
		EXPECT_EQ(price.write(price.owned), owned) << members;
		EXPECT_EQ(price.isAffordable(), isAffordable) << members;
		const GachaPrice paid = GachaPrice::taken(*offer(members).get());
		EXPECT_EQ(paid.write(paid.cost), taken) << members;
	}
}

TEST(GachaRules, BalloonLinesLoseTheirColourTags)
{
	// Only a known tag at the start of a line becomes its colour. The unknown `<pink>` stays in
	// the text, and so does a tag at the end. The last semicolon adds no empty line.
	const std::vector<GachaOfferView::BalloonLine> expected = {
	    {"一", Color{255, 0, 0}}, {"<pink>二<red>", {}}, {"三", Color{166, 166, 166}}};
	EXPECT_EQ(GachaOfferView::splitBalloon("<red>一;<pink>二<red>;<gray>三;"), expected);
}

TEST(GachaRules, TheEndIsNearFarOrNone)
{
	// The two times lie about 370 days apart, which is too far off to be written as a date. An
	// hour is the other border: 3599 seconds left count as near, 3600 don't.
	constexpr std::int64_t summer2029 = 1877000000, summer2030 = 1909000000;
	EXPECT_TRUE(GachaOfferView::getEndText(summer2029, summer2029 - 3599).starts_with("まもなく終了! 6月"));
	EXPECT_TRUE(GachaOfferView::getEndText(summer2029, summer2029 - 3600).starts_with("6月"));
	EXPECT_EQ(GachaOfferView::getEndText(summer2030, summer2029), "---");
}

TEST(GachaRules, TheDoorTellsTheOfferAndTheBlossomsTheBestCard)
{
	using enum GachaDoor::Metal;
	const struct {
		std::optional<int> type;
		int cards, best, tutorial;
		GachaDoor door;
	} cases[] = {
	    {1, 1, 3, 0, {silver, 0}},
	    {1, 11, 5, 0, {gold, 5}},
	    {{}, 1, 4, 0, {gold, 4}},
	    {5, 10, 3, 0, {bronze, 2}},
	    {7, 1, 4, 0, {bronze, 0}},
	    {1, 1, 3, FooterPageID::tutorialFirstDraw, {bronze, 2}},
	    {5, 3, 4, FooterPageID::tutorialThirdDraw, {silver, 4}},
	};
	for (const auto& each : cases)
		EXPECT_EQ(GachaDoor::choose(each.type, each.cards, each.best, each.tutorial), each.door) << &each - cases;
}

TEST(GachaRules, RatesAreWrittenFromTextsAndNumbers)
{
	// A text is kept as it is written, while a number gets five decimals. -1 stands for a written
	// zero in both forms; a plain zero, null or an object gives a dash.
	const Ref<Array> rates = ZKNetConnection::parseJsonArray(R"(["1.50", "-1", -1, "0.000", 0, 2.5, null, {}])");
	std::string all;
	for (const Ref<Object> rate : *rates)
		all += GachaCardListLayer::getRateText(rate) + "|";
	EXPECT_EQ(all, "1.50 %|0.00000 %|0.00000 %|-|-|2.50000 %|-|-|");
}

TEST(GachaRules, ABoxAllowsWhatTicketsAndStockBothDo)
{
	// By index: 7 / 3 tickets allow 2; a stock of -1 allows 0; a use of 0 allows 0 instead of
	// dividing; 70 / 3 is 23, but the stock holds 5; index 4 lies past the lists and gives 0.
	dataPool().assign(ZKNetConnection::parseJson(
	    R"({"#box_gacha_info": {"item_num": [7, 7, 7, 70], "item_use_num": [3, 3, 0, 3], "item_stock_num": [5, -1, 5, 5]}})"));
	std::vector<int> left;
	for (int index = 0; index < 5; ++index)
		left.push_back(BoxGachaStock::getLeftTimes(index));
	EXPECT_EQ(left, (std::vector{2, 0, 0, 5, 0}));
	dataPool().clear();
}

} // namespace
