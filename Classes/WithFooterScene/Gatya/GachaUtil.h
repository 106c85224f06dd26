// The rules of card draws that several pages share.
#pragma once

#include "util/Game.h"

#include <algorithm>
#include <vector>

class GachaInfoPartsBase;

class GachaUtil {
public:
	/// The "type" of an offer that friendship points pay, and of the one that is free once a day.
	static constexpr int friendshipDraw = 5, dailyDraw = 7;
	/// The "cost_type" of an offer that takes bought stones only.
	static constexpr int paidStones = 1;
	/// Draws that one request may ask for.
	static constexpr int mostDraws = 10;

	static bool checkGachaFriendShip(int type) { return type == friendshipDraw || type == dailyDraw; }
	static bool checkGachaFriendShipFree(int type) { return type == dailyDraw; }
	/// How many draws are offered at once for points: as many as the player can pay, 1 to 10.
	static int getPlayFreeGachaPlayNum(int cost, int owned)
	{
		return cost <= 0 ? 1 : std::clamp(owned / cost, 1, mostDraws);
	}
	/// Does the first panel stand above the second?
	static bool compareDispPos(const GachaInfoPartsBase* first, const GachaInfoPartsBase* second);
	/// An end after the year 2029 is none.
	static bool isInfinity(std::int64_t unixSeconds);

	/// An entry of "pc.gacha_list", or null.
	static Dictionary* getOffer(int gachaID);
	/// The offer that was drawn last.
	static int getDrawnID();
	/// The records of the cards of that draw, in the order in which they are shown.
	static std::vector<Ref<Dictionary>> getDrawnCards();

	/// Lists the bonus items of which each draw brings one.
	static void omakeItemDialog(const Array* itemInfo);
};
