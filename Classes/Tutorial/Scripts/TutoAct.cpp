/*
 * Carries out the steps of a script, driven by ticks. The first update after initialize calls
 * start; a step is then done within start, by a callback from the stage or the answer window, or
 * in an update that finds its condition met. A sequence runs its steps in order and gives the tick
 * back at the first one that isn't done or that has asked for a jump.
 */
#include "Classes/Tutorial/Scripts/TutoAct.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "sound/SoundManager.h"

void TutoActBase::update(float)
{
	if (!isStarted_)
		start();
}

// The steps are reset along with the index, because a slot can be played again: steps still marked
// as done would be passed over at once.
void TutoActSeq::initialize()
{
	TutoActBase::initialize();
	index_ = 0;
	for (const Ref<TutoActBase>& step : steps_)
		step->initialize();
}

void TutoActSeq::update(float seconds)
{
	TutoActBase::update(seconds);
	for (; index_ < steps_.size(); ++index_) {
		steps_[index_]->update(seconds);
		// A jump leaves the sequence before the next step, even if this one is done. Otherwise the
		// steps behind the jump would still run in this tick, before the stage changes slots.
		if (!steps_[index_]->isDone() || owner_->isJumping())
			return;
	}
	done();
}

void TutoActNextScene::start()
{
	TutoActBase::start();
	// Marked here because the cases below return directly.
	done();
	SceneController& scenes = SceneController::sharedController();
	switch (mode_) {
	case MODE::scene:
		return scenes.setNextTutorialScene(target_, progress_);
	case MODE::battle:
		return scenes.setNextTutorialSceneBattle(progress_);
	case MODE::end:
		return scenes.setNextTutorialEndScene();
	case MODE::sceneAfter:
		return scenes.setNextTutorialSceneAfter(target_, progress_);
	case MODE::siegeBattle:
		return prepareBattle(BattleModeCode::castle, "2");
	case MODE::warBattle:
		return prepareBattle(BattleModeCode::guildWar, "1");
	case MODE::siegeEnd:
		return scenes.setNextTutorialEndCastle(target_);
	case MODE::warEnd:
		return scenes.setNextTutorialEndDorvel(target_);
	}
}

// The two keys go into a copy of the stored parameters, or into an empty dictionary if there are
// none. For a siege with extra 802 they are calltype "2" and tutorial_after_id "802".
void TutoActNextScene::prepareBattle(BattleModeCode mode, const char* callType) const
{
	SceneController& scenes = SceneController::sharedController();
	const Dictionary* const stored = scenes.getBattleStartParamDic();
	const Ref<Dictionary> start = stored ? stored->copy() : Dictionary::create();
	start->set("calltype", callType);
	start->set("tutorial_after_id", std::to_string(extra_));
	scenes.setBattleMode(mode);
	scenes.setBattleStartParamDic(start);
	scenes.setNextTutorialSceneAfter(target_, progress_);
}

void TutoActBG::start()
{
	TutoActBase::start();
	// With a fade of 0 seconds the stage calls done before this returns, so the next step follows
	// in the same tick.
	owner_->setBGWithFade(file_, fadeSeconds_, {this, &TutoActBase::done});
}

void TutoActBGM::start()
{
	TutoActBase::start();
	SoundManager::sharedInstance()->playBGM(music_);
	done();
}

void TutoActMessage::start()
{
	TutoActBase::start();
	owner_->setMessage(talk_, backView_, kind_, remains_, {this, &TutoActBase::done});
}

void TutoActDelay::start()
{
	TutoActBase::start();
	// Refilled with each start, so a repeated slot waits the full time again.
	left_ = seconds_;
}

void TutoActDelay::update(float seconds)
{
	TutoActBase::update(seconds);
	// The tick that starts the delay counts too: 1 second with ticks of 0.4 leaves 0.6, 0.2 and
	// -0.2, and is done in the third.
	left_ -= seconds;
	if (left_ <= 0)
		done();
}

void TutoActTouch::start()
{
	TutoActBase::start();
	owner_->resetTouch();
}

void TutoActTouch::update(float seconds)
{
	// On the first tick this clears earlier touches through start, so only a tap made after that
	// ends the wait.
	TutoActBase::update(seconds);
	if (owner_->isTouch())
		done();
}

void TutoActAction::start()
{
	TutoActBase::start();
	owner_->nextAction(slot_);
	done();
}

TutoActChoice::TutoActChoice(TutorialSequence* owner, std::vector<Answer> answers)
    : TutoAct(owner), answers_(std::move(answers)), window_(TutorialChoice::create())
{
	TutorialChoice::Texts texts;
	std::vector<int> colors;
	// Texts and colors keep the order of the answers, since the chosen number is later used as an
	// index into them.
	for (const Answer& answer : answers_) {
		texts.push_back(answer.text);
		colors.push_back(answer.color);
	}
	window_->setChoiceText(std::move(texts));
	window_->setChoiceColor(std::move(colors));
}

TutoActChoice::~TutoActChoice() = default;

void TutoActChoice::start()
{
	TutoActBase::start();
	window_->setChoiceCallback({this, &TutoActChoice::onAnswer});
	owner_->addChild(window_, TutorialSequence::choiceZ);
	window_->start();
}

void TutoActChoice::onAnswer()
{
	done();
	// A slot of 0 or more asks for a jump; below 0 the finished step just lets the sequence go on.
	// The at() throws if the number matches no answer.
	if (const int slot = answers_.at(std::size_t(window_->getChoiceNum())).slot; slot >= 0)
		owner_->nextAction(slot);
	window_->removeFromParent();
}

void TutoActCallback::update(float seconds)
{
	TutoActBase::update(seconds);
	if (!isDone())
		tick_(this);
}

void TutoActArrow::start()
{
	TutoActBase::start();
	if (type_ == TutorialSequence::ARROW_TYPE::none)
		LOG_ERROR("TutoActArrow: no type");
	owner_->setArrow(type_, node_, tip_);
	// Done at once, so the finger stays in place while later steps run, until another arrow step
	// changes it.
	done();
}
