/*
 * Moves the raid boss onto the field and, after a win, off it again. Each way is a chain of
 * scheduled steps that ends by calling onEnd_. Both ways share that one callback, so an entrance
 * must be over before leave() is called.
 */
#include "Classes/battle/Scene/RaidEntrance.h"

#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"

void RaidEntrance::enter(Callback<> onEnd)
{
	onEnd_ = onEnd;
	shade_ = battle_.addFieldShade(depth::raidShade);
	getField().getCastleUnit()->viewSerif(true, true);
	battle_.schedule({this, &RaidEntrance::updateFrameMoveForRaid}, screenBattle::frameSeconds);
}

void RaidEntrance::updateFrameMoveForRaid()
{
	castleUnit* const boss = getField().getCastleUnit();
	boss->updateRaidBoss();
	// False as long as the boss is still on his way; his update runs before each step, including
	// the last.
	if (!boss->moveRaidBoss(true))
		return;
	battle_.unschedule({this, &RaidEntrance::updateFrameMoveForRaid});
	// His words stay for two more seconds, while the shade goes at once.
	battle_.scheduleOnce({this, &RaidEntrance::viewRaidSerifFinishStart}, 2);
	battle_.setBackKeyEnabled(true);
	shade_->removeFromParent();
}

void RaidEntrance::viewRaidSerifFinishStart()
{
	getField().getCastleUnit()->viewSerif(false, true);
	getField().createCastleHpBarRaid();
	battle_.schedule({this, &RaidEntrance::viewRaidHPBar});
}

void RaidEntrance::viewRaidHPBar()
{
	if (!getField().updateCastleHpBarRaidStart())
		return;
	// Has to stop before onEnd_, or the next frame would call it again and start what follows
	// twice.
	battle_.unschedule({this, &RaidEntrance::viewRaidHPBar});
	onEnd_();
}

void RaidEntrance::leave(Callback<> onEnd)
{
	onEnd_ = onEnd;
	// His last words come half a second after he has begun to leave, not before.
	battle_.scheduleOnce({this, &RaidEntrance::viewRaidSerifEnd}, 0.5f);
	battle_.schedule({this, &RaidEntrance::updateRaidReturnForWin}, screenBattle::frameSeconds);
}

void RaidEntrance::viewRaidSerifEnd()
{
	getField().getCastleUnit()->viewSerif(true, false);
}

void RaidEntrance::updateRaidReturnForWin()
{
	castleUnit* const boss = getField().getCastleUnit();
	boss->changeRaidBossMotion(castleUnit::Motion::wait);
	boss->updateRaidBoss();
	boss->opacityRaidUnit();
	if (!boss->moveRaidBoss(false))
		return;
	battle_.unschedule({this, &RaidEntrance::updateRaidReturnForWin});
	// If he is gone within that half second, his words must not appear afterwards.
	battle_.unschedule({this, &RaidEntrance::viewRaidSerifEnd});
	boss->viewSerif(false, true);
	onEnd_();
}
