// The show of a guild that has risen by a class: the old class gathers light, which can be skipped, and bursts into the
// new one.
#pragma once

#include "Classes/WithFooterScene/Kassen/Shows/SokkoAnimeLayerBase.h"

class SokkoRankUpAnimeLayer : public SokkoAnimeLayerBase {
public:
	bool init() override;

	/// "B", "A", "S", "SS" from level 1 on; the nearest of them outside.
	static const char* getRankName(int level);

private:
	void finishAnim(const std::string& movement) override;
	void onSkip();
};
