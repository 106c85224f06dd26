// The rules of card draws that several pages share.
#pragma once

#include <algorithm>

class GachaUtil {
public:
	/// How many draws are offered at once for points: as many as the player can pay, 1 to 10.
	static int getPlayFreeGachaPlayNum(int cost, int owned)
	{
		static constexpr int most = 10;
		return cost == 0 ? 1 : std::clamp(owned / cost, 1, most);
	}
};
