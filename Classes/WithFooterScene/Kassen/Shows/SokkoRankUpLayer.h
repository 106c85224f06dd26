// The page on which the guild rises by a class.
#pragma once

#include "Classes/WithFooterScene/Kassen/Shows/SokkoRankUpAnimeLayer.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoShowPage.h"

class SokkoRankUpLayer : public SokkoShowPage {
	void exec() override { play(make<SokkoRankUpAnimeLayer>()); }
};
