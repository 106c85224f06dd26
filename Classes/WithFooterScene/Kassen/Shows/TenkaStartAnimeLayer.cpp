/*
 * Writes the league's name and period into the armature before begin starts it; as there is only
 * one movement, its end already allows the closing tap.
 */
#include "Classes/WithFooterScene/Kassen/Shows/TenkaStartAnimeLayer.h"

#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "net/QVDataPool.h"

bool TenkaStartAnimeLayer::init()
{
	const Ref<Armature> armature = shows::create(shows::anime, "9_tenka_start");
	shows::setText(armature, "txt_dummy1", dataPool().getString("current_league_name").value_or(""), 60);
	shows::setText(armature, "txt_dummy2", KassenUtil::getPeriodText("current_period"), 38);
	return begin(armature);
}
