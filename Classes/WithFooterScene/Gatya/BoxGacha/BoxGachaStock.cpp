/*
 * Works out the remaining cards and draws afresh from "box_gacha_info" at each call; nothing is
 * cached, so the numbers follow the data pool.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"

#include "net/QVDataPool.h"

#include <algorithm>

static constexpr int lowestRarity = 2, highestRarity = 5;

static int getInfo(const std::string& path)
{
	return dataPool().getInt("box_gacha_info." + path);
}

std::optional<int> BoxGachaStock::getCardsLeft(int rarity)
{
	// The order must follow the rarities from 2 up: rarity 3 reads entry 1, "count.sr".
	static constexpr const char* counts[] = {"count.r", "count.sr", "count.ssr", "count.le"};
	if (rarity < lowestRarity || rarity > highestRarity)
		return {};
	const std::string drawn = counts[rarity - lowestRarity];
	return getInfo(drawn + "_max") - getInfo(drawn);
}

int BoxGachaStock::getLeftGachaBox()
{
	int left = 0;
	for (int rarity = lowestRarity; rarity <= highestRarity; ++rarity)
		left += *getCardsLeft(rarity);
	return left;
}

int BoxGachaStock::getTicketLeftTimes(int index)
{
	const int each = getInfo(format("item_use_num[%d]", index));
	// Seven tickets at three a draw pay for 2 draws. A price of 0 gives 0 and is never divided by.
	return each > 0 ? getInfo(format("item_num[%d]", index)) / each : 0;
}

int BoxGachaStock::getStockNum(int index)
{
	return getInfo(format("item_stock_num[%d]", index));
}

int BoxGachaStock::getLeftTimes(int index)
{
	// With 4 draws paid for and 2 in stock, 2 are left; a negative stock counts as 0.
	const int paid = getTicketLeftTimes(index), stock = getStockNum(index), left = std::max(std::min(paid, stock), 0);
	LOG_DEBUG("BOX_GACHA_ITEM[%d] : leftTimes=%d, ticketLeftTimes=%d, stockNum=%d", index, left, paid, stock);
	return left;
}
