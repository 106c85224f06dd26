// The page on which a league begins.
#pragma once

#include "Classes/WithFooterScene/Kassen/Shows/SokkoShowPage.h"
#include "Classes/WithFooterScene/Kassen/Shows/SokkoStartAnimeLayer.h"
#include "Classes/WithFooterScene/Kassen/Shows/TenkaStartAnimeLayer.h"
#include "net/QVDataPool.h"

// Chooses the opening show when the page has appeared: the top league has its own, while any other
// league's show gets "league_type" from the pool to pick its picture.
class SokkoStartLayer : public SokkoShowPage {
	void exec() override { dataPool().isTenka() ? beginTenkaPlay() : beginSokkoPlay(); }
	void beginTenkaPlay() { play(make<TenkaStartAnimeLayer>()); }
	void beginSokkoPlay() { play(make<SokkoStartAnimeLayer>(dataPool().getInt("league_type"))); }
};
