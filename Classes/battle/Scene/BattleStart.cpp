/*
 * Answers from the start parameters, the data pool and the tuning data, so no controller is
 * needed.
 */
#include "Classes/battle/Scene/BattleStart.h"

#include "Classes/SceneController.h"
#include "Classes/battle/Field/Team.h"
#include "Classes/battle/Field/WaveSchedule.h"
#include "Classes/battle/Models/TuningParameter.h"
#include "Classes/battle/Models/battleDataController.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace battleStart {

Call getCall()
{
	return Call(
	    comController::getDictParamInt(SceneController::sharedController().getBattleStartParamDic(), "calltype"));
}

bool isAllOut()
{
	// The limit itself still counts: with a limit of 10, a player with 10 points is all out and
	// one with 11 isn't.
	return comController::getDictParamInt(dataPool().getPoolDictionary(), "pc", "bp") <=
	       battleDataController::sharedInstance()->getTuningParamaterData(TuningParameter::allOutBattlePoints);
}

bool isPlayable()
{
	const Dictionary* const pool = dataPool().getPoolDictionary();
	const Dictionary* const battle = pool->get<Dictionary>("battle");
	if (team::read(pool->get<Array>("formation"), battle, nullptr).empty())
		return false;
	// With a team, any other battle passes without a look at its waves.
	if (comController::getDictParamInt(battle, "scenario", "is_endless") == 0)
		return true;

	// Only its enemies end an endless battle, so they have to keep coming.
	const WaveSchedule schedule(battle->get<Array>("wave"));
	// Enemies in total aren't enough: the time-up frame must lie after 0, and the schedule must
	// have something due for it.
	return schedule.getEnemyTotal() > 0 && schedule.getTimeUpFrame() > 0 &&
	       !schedule.getDue(schedule.getTimeUpFrame()).empty();
}

} // namespace battleStart
