/*
 * Reports the end of a battle to the server and leads the player out of it. changeResult handles a
 * battle that has run its course, retreat one that is given up, and report_ keeps the two from
 * both sending. After a normal end two things run side by side, the server's answer and the end
 * talk; each finishes in createPlayerResultEx, which opens the result screen once both are done. A
 * retreat skips that screen and returns to the hub when its answers have come.
 */
#include "Classes/battle/Scene/BattleExit.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/CastleResult.h"
#include "Classes/battle/Result/EndlessQuestResult.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Result/QuestResult.h"
#include "Classes/battle/Scene/BattleReport.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

constexpr int locationType = 2, noTag = -1;
/// The "win_fg" of a guild war that was given up.
constexpr int retreated = 2;

int getResultId()
{
	return comController::getDictParamInt(battleDataController::sharedInstance()->getBattleData(), "battle_result_id");
}

} // namespace

// --- the result ------------------------------------------------------------------------------------------------------

void BattleExit::changeResult()
{
	// This also holds back an end that comes while a retreat is being answered; onKassenHttpFailed
	// calls again if that retreat falls through.
	if (report_ != Report::none)
		return;
	report_ = Report::sent;
	const BattleType type = battle_.getBattleType();
	// Such a battle sends no result; the login call leads to the home page whether it succeeds or
	// fails.
	if (type != BattleType::quest && !hasPoints(type)) {
		LOG_WARNING("screenBattle: battle type %d has no result", int(type));
		// The home page shows the notices of the last login.
		const Callback<> leave(this, &BattleExit::onHttpHome);
		return QVAPIHelper::callLogin(leave, leave, noTag);
	}

	// A tutorial battle is not reported. Marking it accepted at once leaves the talk as the one
	// thing to wait for.
	if (battle_.isTutorial())
		report_ = Report::accepted;
	else
		sendResult();
	// The report is already on its way while the talk plays, so its answer may come before or
	// after the talk's end. A lost battle has no talk.
	if (battle_.isWin())
		battle_.getGuide().createEndTalk({this, &BattleExit::createPlayerResult});
	else
		createPlayerResult();
}

void BattleExit::sendResult()
{
	// Each kind of battle has its own request. Success leads to onResultAccepted, for a quest by
	// way of the raid check; an error leads back to the hub without a result screen.
	const BattleType type = battle_.getBattleType();
	const bool isEndless = battle_.isEndless();
	if (type == BattleType::quest) {
		// A lost quest reports 0 stars, and a quest that is not endless reports 0 for waves,
		// defeated enemies and frames.
		QVAPIHelper::callEndQuest(getResultId(), battle_.isWin(), battle_.isWin() ? battle_.getStars() : 0,
		                          isEndless ? battle_.getReachWaveNum() : 0, isEndless ? battle_.getDefeatEnemy() : 0,
		                          isEndless ? battle_.getFrameCount() : 0, locationType,
		                          {this, &BattleExit::onQuestEnded}, {this, &BattleExit::onHttpQuest}, noTag);
	} else if (type == BattleType::castle) {
		// Without a castle on the field the damage is reported as 0.
		const castleUnit* const castle = getField().getCastleUnit();
		QVAPIHelper::callEndRaidBoss(getResultId(), castle ? castle->getCastleDamageNowBattle() : 0,
		                             {this, &BattleExit::onResultAccepted}, {this, &BattleExit::onHttpRaid}, noTag);
	} else {
		sendGuildWarResult(KassenResult::getPoint_Get_Private(), KassenResult::getPoint_Get_Guild(), battle_.isWin(),
		                   {this, &BattleExit::onResultAccepted}, {this, &BattleExit::onGuildWarRefused});
	}
}

void BattleExit::sendGuildWarResult(int points, int guildPoints, int outcome, Callback<> success, Callback<> error)
{
	// The outcome is 0 for a loss, 1 for a win and 2 for a retreat. Even a retreat, which brings
	// no points, sends the state of the cards and the skill log.
	LOG_DEBUG("count = %d", int(getField().getUnits().size()));
	std::vector<battleReport::CardState> cards;
	for (int index = 0; const ZKUnit* const unit : getField().getUnits()) {
		LOG_DEBUG("i=%d cardid=%d hp/hpmax = %d/%d", index, unit->getHaveCardID(), unit->getHP(), unit->getMaxHP());
		// Helpers are left out of the report, though the index in the log counts them.
		if (!unit->getIsHelper())
			cards.push_back({unit->getHaveCardID(), unit->getHP(), unit->getMaxHP()});
		++index;
	}
	const std::string inherit = battleReport::writeInherit(cards, battle_.getSkillNum());
	LOG_DEBUG("response=%s", inherit.c_str());
	QVAPIHelper::callUnionBattleResult(points, guildPoints, getResultId(), outcome, 1, battle_.getMaxDamage(),
	                                   battleReport::writeSkillLog(battle_.getSkills().getSkillLog()), inherit, success,
	                                   error, noTag);
}

/// The result screen also shows whether the quest has brought a castle into sight.
void BattleExit::onQuestEnded()
{
	// The id for this check comes from the player's record in the pool, not from the battle data
	// that getResultId reads.
	const Dictionary* const pool = dataPool().getPoolDictionary();
	QVAPIHelper::callOccerCheckRaidBoss(comController::getDictParamInt(pool, "pc", "battle_result_id"),
	                                    {this, &BattleExit::onRaidCheckSuccess}, {this, &BattleExit::onRaidCheckError},
	                                    noTag);
}

void BattleExit::onResultAccepted()
{
	report_ = Report::accepted;
	createPlayerResultEx();
}

void BattleExit::onGuildWarRefused()
{
	// The battle is over either way.
	QVAPIHelper::callUnionBattle({this, &BattleExit::onKassenHttpSuccess}, {this, &BattleExit::onKassenHttpSuccess});
}

void BattleExit::createPlayerResult()
{
	// The very first battle has no result screen and goes on to the tutorial's title instead.
	if (battle_.getTutorialId() == BattleGuide::firstBattle)
		return SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialTitle, 0);
	isTalkOver_ = true;
	createPlayerResultEx();
}

void BattleExit::createPlayerResultEx()
{
	// Called from both sides, when the talk is over and when the report is accepted; the earlier
	// call returns here and the later one passes. The tag test prevents a second result screen.
	if (!isTalkOver_ || report_ != Report::accepted || battle_.getChildByTag(screenBattle::resultTag))
		return;
	const BattleType type = battle_.getBattleType();
	LOG_INFO("screenBattle::createPlayerResultEx()%d", int(type));
	battle_.getOutcome().removeOutcomeShows();
	battle_.getGuide().removeStoryTalk();
	battle_.hideHud();

	Ref<Node> result;
	// The type is tested before isEndless, so a castle battle or guild war gets the screen of its
	// type in any case.
	if (type == BattleType::castle)
		result = CastleResult::create();
	else if (isGuildWar(type))
		result = KassenResult::create();
	else if (battle_.isEndless())
		result = EndlessQuestResult::create();
	else
		result = QuestResult::create();
	battle_.addChild(result, depth::result, screenBattle::resultTag);
}

// --- a retreat, and the ways back to the hub -------------------------------------------------------------------------

void BattleExit::retreat()
{
	// The battle goes on until the answer has come; it must not be reported a second time meanwhile. And arrows fly on
	// below the pause menu: what the last of them has won or lost shows once the menu has closed.
	const bool isLastEnemyFalling = battle_.checkWin() && battle_.getDeadEnemyNum() > 0;
	if (report_ != Report::none || battle_.isEndRequested() || isLastEnemyFalling)
		return;
	// Set before the request goes out, so that neither a second retreat nor the battle's own end
	// can send another report.
	report_ = Report::retreat;
	const BattleType type = battle_.getBattleType();
	if (type == BattleType::quest) {
		// Success and error share one callback, so the player gets out even if the server does not
		// answer as hoped. The castle's retreat below does the same.
		const Callback<> leave(this, &BattleExit::onHttpQuest);
		QVAPIHelper::callEndQuest(getResultId(), 0, 0, 0, 0, 0, locationType, leave, leave, noTag);
	} else if (type == BattleType::castle) {
		const Callback<> leave(this, &BattleExit::onHttpRaid);
		QVAPIHelper::callRetireRaid(getResultId(), leave, leave, noTag);
	} else {
		// An endless guild war makes one more call, in onHttpUnionReset, before it joins the
		// common way through onHttpUnion.
		const Callback<> leave(this,
		                       battle_.isEndlessGuildWar() ? &BattleExit::onHttpUnionReset : &BattleExit::onHttpUnion);
		sendGuildWarResult(0, 0, retreated, leave, leave);
	}
}

void BattleExit::onHttpHome()
{
	SceneController::sharedController().openHubAt(FooterPageID::home);
}

void BattleExit::onHttpQuest()
{
	SceneController::sharedController().openHubAt(FooterPageID::questTop);
}

void BattleExit::onHttpRaid()
{
	// Both callbacks are empty: the hub opens without waiting for this answer.
	QVAPIHelper::callCreateRaidIndex({}, {}, noTag);
	SceneController::sharedController().openHubAt(FooterPageID::castleTop);
}

void BattleExit::onHttpUnionReset()
{
	QVAPIHelper::callUnionBattleConfirm(false, 0, true, {this, &BattleExit::onHttpUnion},
	                                    {this, &BattleExit::onHttpUnion}, noTag);
}

void BattleExit::onHttpUnion()
{
	// Here the error matters: the player leaves on success, while onKassenHttpFailed keeps him in
	// the battle. After a refused result, onGuildWarRefused leaves in both cases.
	QVAPIHelper::callUnionBattle({this, &BattleExit::onKassenHttpSuccess}, {this, &BattleExit::onKassenHttpFailed});
}

void BattleExit::onKassenHttpSuccess()
{
	SceneController::sharedController().openHubAt(FooterPageID::guildWarTop);
}

/// The player stays in the battle, and may retreat again.
void BattleExit::onKassenHttpFailed()
{
	// Back to none, or the guards in retreat and changeResult would turn away every later attempt.
	report_ = Report::none;
	// Unless it has ended meanwhile: then nothing else would lead out of it.
	if (battle_.getOutcome().hasBeenSeen())
		changeResult();
}
