// Telling the server how the battle has ended, and the ways out of it: to the result screen, or back to the hub.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/CastleResult.h"
#include "Classes/battle/Result/EndlessQuestResult.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Result/QuestResult.h"
#include "Classes/battle/Scene/BattleReport.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Talk/battleEffect_EndTalk.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

constexpr int locationType = 2, noTag = -1;
/// The "win_fg" of a guild war that was given up.
constexpr int retreated = 2;

/// For battles of the tutorial whose scenario names no end talk: the tutorial id, and the talk.
constexpr std::pair<int, int> tutorialEndTalks[] = {{304, 340}, {402, 380}, {405, 440}, {407, 510}, {504, 620}};

const Dictionary* getBattleData()
{
	return battleDataController::sharedInstance()->getBattleData();
}

int getResultId()
{
	return comController::getDictParamInt(getBattleData(), "battle_result_id");
}

} // namespace

// --- the result ------------------------------------------------------------------------------------------------------

void screenBattle::changeResult()
{
	// A retreat already reports the battle, and requestStarted marks a report on its way. Either
	// one makes a further call do nothing.
	if (isRetreating_ || (resultMask_ & requestStarted) != 0)
		return;
	// resultMask_ gathers what has happened: the report sent, the report accepted, the talk over.
	// createPlayerResultEx() opens the screen only when the mask equals resultReady, so the answer
	// and the talk may finish in either order.
	resultMask_ |= requestStarted;
	if (type_ != BattleType::quest && !hasPoints(type_)) {
		LOG_WARNING("screenBattle: battle type %d has no result", int(type_));
		// The home page shows the notices of the last login.
		const Callback<> leave(this, &screenBattle::onHttpHome);
		return QVAPIHelper::callLogin(leave, leave, noTag);
	}

	// A tutorial battle sends no report. Its mask is set as complete at once, and the result then
	// waits only for the end talk.
	if (isTutorial_)
		resultMask_ = resultReady;
	else
		sendResult();
	// Only a won battle has an end talk. A lost one goes straight on and waits for nothing but the
	// server's answer.
	if (isWin())
		createEndTalk();
	else
		createPlayerResult();
}

void screenBattle::sendResult()
{
	if (type_ == BattleType::quest) {
		// Stars count only for a win, and the waves, defeated enemies and frames only for an
		// endless quest; otherwise zero is sent. An error leaves for the quest page without a
		// result screen.
		QVAPIHelper::callEndQuest(getResultId(), isWin(), isWin() ? getStars() : 0, isEndless_ ? getReachWaveNum() : 0,
		                          isEndless_ ? getDefeatEnemy() : 0, isEndless_ ? frameCount_ : 0, locationType,
		                          {this, &screenBattle::onQuestEnded}, {this, &screenBattle::onHttpQuest}, noTag);
	} else if (type_ == BattleType::castle) {
		// Without a castle on the field the damage is reported as 0.
		const castleUnit* const castle = field_->getCastleUnit();
		QVAPIHelper::callEndRaidBoss(getResultId(), castle ? castle->getCastleDamageNowBattle() : 0,
		                             {this, &screenBattle::onResultAccepted}, {this, &screenBattle::onHttpRaid}, noTag);
	} else {
		sendGuildWarResult(KassenResult::getPoint_Get_Private(), KassenResult::getPoint_Get_Guild(), isWin(),
		                   {this, &screenBattle::onResultAccepted}, {this, &screenBattle::onGuildWarRefused});
	}
}

// Serves both a finished guild war and a retreat. The outcome is 0 or 1 when it comes from
// isWin(), and retreated (2) when the player gave up; the callbacks decide where the answer leads.
void screenBattle::sendGuildWarResult(int points, int guildPoints, int outcome, Callback<> success, Callback<> error)
{
	LOG_DEBUG("count = %d", int(field_->getUnits().size()));
	std::vector<battleReport::CardState> cards;
	for (int index = 0; const ZKUnit* const unit : field_->getUnits()) {
		LOG_DEBUG("i=%d cardid=%d hp/hpmax = %d/%d", index, unit->getHaveCardID(), unit->getHP(), unit->getMaxHP());
		// Helpers are logged but left out of the report, so the cards written may be fewer than
		// the units on the field. The index counts helpers too and serves only the log.
		if (!unit->getIsHelper())
			cards.push_back({unit->getHaveCardID(), unit->getHP(), unit->getMaxHP()});
		++index;
	}
	// Carries each card's remaining and full HP together with the skill points left at the end.
	const std::string inherit = battleReport::writeInherit(cards, skillPoints_);
	LOG_DEBUG("response=%s", inherit.c_str());
	QVAPIHelper::callUnionBattleResult(points, guildPoints, getResultId(), outcome, 1, maxDamage_,
	                                   battleReport::writeSkillLog(*skillLog_), inherit, success, error, noTag);
}

/// The result screen also shows whether the quest has brought a castle into sight.
void screenBattle::onQuestEnded()
{
	// This id is read from the data pool, not from the battle data that getResultId() uses.
	const Dictionary* const pool = QVDataPool::getInstance().getPoolDictionary();
	QVAPIHelper::callOccerCheckRaidBoss(comController::getDictParamInt(pool, "pc", "battle_result_id"),
	                                    {this, &screenBattle::onRaidCheckSuccess},
	                                    {this, &screenBattle::onRaidCheckError}, noTag);
}

// If the end talk is still running, the mask is not complete yet and the call below does nothing;
// createPlayerResult() tries again when the talk is over.
void screenBattle::onResultAccepted()
{
	resultMask_ |= requestSucceeded;
	createPlayerResultEx();
}

// Both callbacks are the success one, so the guild war page opens even when this request fails
// too. onKassenHttpFailed() would not help here: it leads back to changeResult(), which returns
// because the report was already started.
void screenBattle::onGuildWarRefused()
{
	// The battle is over either way.
	QVAPIHelper::callUnionBattle({this, &screenBattle::onKassenHttpSuccess},
	                             {this, &screenBattle::onKassenHttpSuccess});
}

void screenBattle::createEndTalk()
{
	int talk = comController::getDictParamInt(getBattleData(), "scenario", "end_adventure_id");
	int background = comController::getDictParamInt(getBattleData(), "scenario", "end_adventure_bg_id");
	LOG_INFO("screenBattle::createEndTalk adv_id=%d, adv_bg_id=%d", talk, background);
	// A tutorial scenario without a talk falls back to the table: tutorial 402 plays talk 380 with
	// background 0. A tutorial that is not in the table keeps talk 0 and goes on to the result at
	// once.
	if (isTutorial_ && talk == 0) {
		for (const auto& [tutorial, itsTalk] : tutorialEndTalks)
			if (tutorial == tutorialId_)
				talk = itsTalk;
		background = 0;
	}
	LOG_INFO("screenBattle::createEndTalk adv_id=%d, adv_bg_id=%d", talk, background);
	if (talk == 0)
		createPlayerResult();
	else
		storyTalk_ = playTalk(talk, background, depth::endTalk, {this, &screenBattle::endTalkFinish});
}

Node* screenBattle::playTalk(int id, int background, int z, Callback<Object*> onEnd)
{
	const Ref<battleEffect_EndTalk> talk = make<battleEffect_EndTalk>();
	talk->setAdventureId(id);
	talk->setAdventureBGId(background);
	// Observed before start(), so that a finish told early is not missed. Start talks and end
	// talks share this event, so each end handler has to ignore it again before the next talk is
	// played.
	notices::observe(battleEffect_EndTalk::finishEvent, std::move(onEnd));
	talk->start();
	addChild(talk, z);
	return talk;
}

// After the first battle the question takes the place of the result. The talk itself is not
// removed here: onChoiceButton() or createPlayerResultEx() does that later.
void screenBattle::endTalkFinish()
{
	notices::ignore(this, battleEffect_EndTalk::finishEvent);
	if (tutorialId_ == firstBattle)
		setMessage1();
	else
		createPlayerResult();
}

void screenBattle::createPlayerResult()
{
	// The first battle has no result screen; it leads on to the tutorial title.
	if (tutorialId_ == firstBattle)
		return SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialTitle, 0);
	// Also set when no talk was played. The bit means that nothing has to be waited for on that
	// side any more.
	resultMask_ |= talkOver;
	createPlayerResultEx();
}

void screenBattle::createPlayerResultEx()
{
	// Opens the result once: the mask must be complete, and a child with resultTag shows that the
	// screen is already there.
	if (resultMask_ != resultReady || getChildByTag(resultTag))
		return;
	LOG_INFO("screenBattle::createPlayerResultEx()%d", int(type_));
	removeOutcomeShows();
	// A finished talk stays on the screen until this point, so a late answer from the server does
	// not uncover the battle behind it.
	if (storyTalk_)
		storyTalk_->removeFromParent();
	hideHud();

	Ref<Node> result;
	// The order matters for endless battles: an endless guild war is caught by the guild war test,
	// so only endless quests reach EndlessQuestResult.
	if (type_ == BattleType::castle)
		result = CastleResult::create();
	else if (isGuildWar(type_))
		result = KassenResult::create();
	else if (isEndless_)
		result = EndlessQuestResult::create();
	else
		result = QuestResult::create();
	addChild(result, depth::result, resultTag);
}

// --- a retreat, and the ways back to the hub -------------------------------------------------------------------------

void screenBattle::retreat()
{
	// The battle goes on until the answer has come; it must not be reported a second time meanwhile.
	if (std::exchange(isRetreating_, true))
		return;
	// Given up, a quest is reported as lost, with no stars and no counts. Success and error share
	// one callback, so the player leaves whatever the answer is.
	if (type_ == BattleType::quest) {
		const Callback<> leave(this, &screenBattle::onHttpQuest);
		QVAPIHelper::callEndQuest(getResultId(), 0, 0, 0, 0, 0, locationType, leave, leave, noTag);
	} else if (type_ == BattleType::castle) {
		const Callback<> leave(this, &screenBattle::onHttpRaid);
		QVAPIHelper::callRetireRaid(getResultId(), leave, leave, noTag);
	} else {
		// An endless guild war goes through one more request, the reset, before the guild war data
		// is loaded; the others load it directly.
		const Callback<> leave(this,
		                       isEndlessGuildWar() ? &screenBattle::onHttpUnionReset : &screenBattle::onHttpUnion);
		sendGuildWarResult(0, 0, retreated, leave, leave);
	}
}

void screenBattle::onHttpHome()
{
	SceneController::sharedController().openHubAt(FooterPageID::home);
}

void screenBattle::onHttpQuest()
{
	SceneController::sharedController().openHubAt(FooterPageID::questTop);
}

void screenBattle::onHttpRaid()
{
	// Sent with empty callbacks: the hub opens at once and does not wait for the answer.
	QVAPIHelper::callCreateRaidIndex({}, {}, noTag);
	SceneController::sharedController().openHubAt(FooterPageID::castleTop);
}

// Both answers go on to onHttpUnion(), so a failed reset does not stop the way out.
void screenBattle::onHttpUnionReset()
{
	QVAPIHelper::callUnionBattleConfirm(false, 0, true, {this, &screenBattle::onHttpUnion},
	                                    {this, &screenBattle::onHttpUnion}, noTag);
}

void screenBattle::onHttpUnion()
{
	QVAPIHelper::callUnionBattle({this, &screenBattle::onKassenHttpSuccess}, {this, &screenBattle::onKassenHttpFailed});
}

void screenBattle::onKassenHttpSuccess()
{
	SceneController::sharedController().openHubAt(FooterPageID::guildWarTop);
}

/// The player stays in the battle, and may retreat again.
void screenBattle::onKassenHttpFailed()
{
	// While this is set, both retreat() and changeResult() return at once, so it has to be cleared
	// before either can work again.
	isRetreating_ = false;
	// Unless it has ended meanwhile: then nothing else would lead out of it.
	if (isResultTouched_)
		changeResult();
}
