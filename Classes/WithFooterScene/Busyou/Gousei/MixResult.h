// What the server has said of the last fusion, or of its plan. Each record is null when there is none.
#pragma once

#include "net/QVDataPool.h"

class MixResult {
public:
	static Dictionary* getMixResult() { return dataPool().getDictionary("pc.mix_result"); }
	/// The base as it would be after the fusion, with its chances of growth: an owned-card record, like the next two.
	static Dictionary* getMixResultPlan() { return dataPool().getDictionary("pc.mix_result.plan"); }
	/// The base before and after the last fusion.
	static Dictionary* getMixResultBefore() { return dataPool().getDictionary("pc.mix_result.before"); }
	static Dictionary* getMixResultAfter() { return dataPool().getDictionary("pc.mix_result.after"); }

	static int getCoin() { return dataPool().getInt("pc.mix_result.coin"); }
	static int getOoban() { return dataPool().getInt("pc.mix_result.add_shop_point"); }
	static bool isGreatSuccess() { return dataPool().getInt("pc.mix_result.atari") != 0; }
	/// The evolved card is new to the picture book.
	static bool isNew() { return dataPool().getInt("pc.mix_result.is_new") != 0; }

	/// Before asking for a plan: a reply that brings no result must not pass the last one off as its own.
	static void forget()
	{
		if (Dictionary* const player = dataPool().getDictionary("pc"))
			player->remove("mix_result");
	}
	/// The same before the fusion itself. Its plan stays, which the page goes on showing after a refusal.
	static void forgetOutcome()
	{
		if (Dictionary* const result = getMixResult())
			result->remove("after");
	}

	/// A level with its fraction.
	static float getExp(int level, int exp, int nextLevelExp)
	{
		const float value = float(level) + (nextLevelExp > 0 ? float(exp) / float(nextLevelExp) : 0);
		LOG_DEBUG("Level:%d exp/max:%d/%d → %f", level, exp, nextLevelExp, double(value));
		return value;
	}
};
