/*
 * Runs the talks and lessons that hold a battle, and the markers that show the player where to
 * tap. The field's adventure start id says which event the lesson has reached; the guide moves it
 * on as the player selects a unit and fires a skill. isHolding_ tells the battle to wait: talks
 * set it, and their end or the awaited tap clears it. Talks report their end through notices, so
 * each end handler first stops listening. After the first battle a question follows the end talk
 * and comes back until the player agrees.
 */
#include "Classes/battle/Scene/BattleGuide.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "Classes/Tutorial/Guide/TutorialMessage.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Scene/BattleStart.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Talk/battleEffect_EndTalk.h"
#include "Classes/battle/Talk/battleEffect_TutorialTalk.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/Armature.h"
#include "engine/base/Notices.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

namespace {

/// The talk that explains the troops, and its step that speaks of their chart.
constexpr int troopsEvent = 310, chartStep = 3;
constexpr Point besideChart{496, 753}, firstPanel{70, 60}, fireButton{570, 80};
constexpr int agreedMessage = 342, hesitatedMessage = 343;

/// For battles of the tutorial whose scenario names no end talk: the tutorial id, and the talk.
constexpr std::pair<int, int> tutorialEndTalks[] = {{304, 340}, {402, 380}, {405, 440}, {407, 510}, {504, 620}};

Node* addMarker(Node& parent, const std::string& name, const char* movement, Point place)
{
	// The parent keeps the marker alive; the callers hold the returned pointer in a Weak.
	const Ref<Armature> marker = shows::createPlain(name);
	marker->play(movement);
	marker->setPosition(place);
	parent.addChild(marker, depth::marker);
	return marker;
}

void remove(Weak<Node>& node)
{
	// The field is emptied before the node leaves its parent, so whatever runs during the removal
	// finds it null. An empty field is left alone, which lets callers remove without asking first.
	if (node)
		std::exchange(node, nullptr)->removeFromParent();
}

} // namespace

// Both are defined here, where battleEffect_TutorialTalk is a complete type: the header just
// declares it, yet tutorialTalk_ holds a Ref to it.
BattleGuide::BattleGuide(screenBattle& battle) : BattlePart(battle) {}
BattleGuide::~BattleGuide() = default;

void BattleGuide::readTutorial()
{
	const Dictionary* const player = dataPool().getPoolDictionary()->get<Dictionary>("pc");
	// Both conditions must hold, otherwise the id stays 0 and the battle is an ordinary one.
	if (comController::getDictParamInt(player, "is_tutorial") == 1 && player->has("tutorial_id")) {
		isTutorial_ = true;
		tutorialId_ = comController::getDictParamInt(player, "tutorial_id");
	}

	const SceneController& scenes = SceneController::sharedController();
	const battleStart::Call call = battleStart::getCall();
	// A lesson on guild wars or castles that is started from the hub brings its id in the start
	// parameters, which replaces the one from the player's record.
	if ((call == battleStart::Call::guildWar && scenes.isTutorialStatusDorvelWithFooterScene()) ||
	    (call == battleStart::Call::castle && scenes.isTutorialStatusCastleWithFooterScene())) {
		isTutorial_ = true;
		tutorialId_ = comController::getDictParamInt(scenes.getBattleStartParamDic(), "tutorial_after_id");
	}
}

// --- lessons ---------------------------------------------------------------------------------------------------------

void BattleGuide::createTutorialAdventure(int event)
{
	// A talk still running gives way to the new one, so that one lesson at most is on the screen.
	if (tutorialTalk_)
		tutorialTalk_->removeFromParent();
	tutorialTalk_ = make<battleEffect_TutorialTalk>();
	tutorialTalk_->setAdventureId(event != 0 ? event : getField().getAdventureStartId());
	notices::observe(battleEffect_TutorialTalk::finishEvent, {this, &BattleGuide::endTutorialAdventure});
	tutorialTalk_->start();
	battle_.addChild(tutorialTalk_, depth::tutorialTalk);
	isHolding_ = true;
}

void BattleGuide::endTutorialAdventure()
{
	notices::ignore(this, battleEffect_TutorialTalk::finishEvent);
	// guideDuringTalk, guideToButton and guideBackToPanel take a null tutorialTalk_ as the sign
	// that the talk is over.
	std::exchange(tutorialTalk_, nullptr)->removeFromParent();
	releaseMarkerArrow();
	// After this talk the battle waits until the player has fired a skill.
	isHolding_ = getField().getAdventureStartId() == selectUnitEvent;
}

// --- the story -------------------------------------------------------------------------------------------------------

void BattleGuide::playStoryTalk(int id, int background, int z, Callback<Object*> onEnd)
{
	const Ref<battleEffect_EndTalk> talk = make<battleEffect_EndTalk>();
	talk->setAdventureId(id);
	talk->setAdventureBGId(background);
	notices::observe(battleEffect_EndTalk::finishEvent, std::move(onEnd));
	talk->start();
	// The last step stays up behind the question until onChoiceButton removes the talk.
	if (tutorialId_ == firstBattle) // which ends with a question
		talk->keepLastStep();
	battle_.addChild(talk, z);
	// The battle owns the talk as its child; this is a weak reference for removing it later.
	storyTalk_ = talk.get();
}

void BattleGuide::removeStoryTalk()
{
	remove(storyTalk_);
}

void BattleGuide::createTutorialAdventureForStart(int event, int background)
{
	removeStoryTalk();
	playStoryTalk(event != 0 ? event : getField().getAdventureStartId(), background, depth::startTalk,
	              {this, &BattleGuide::endTutorialAdventureForStart});
	isHolding_ = true;
}

void BattleGuide::endTutorialAdventureForStart()
{
	notices::ignore(this, battleEffect_EndTalk::finishEvent);
	removeStoryTalk();
	isHolding_ = false;
}

void BattleGuide::createEndTalk(Callback<> onEnd)
{
	// Kept in a field because the question after the first battle may take several rounds before
	// endStory calls it.
	onEnd_ = onEnd;
	const Dictionary* const battle = battleDataController::sharedInstance()->getBattleData();
	int talk = comController::getDictParamInt(battle, "scenario", "end_adventure_id");
	int background = comController::getDictParamInt(battle, "scenario", "end_adventure_bg_id");
	// The scenario's own talk comes first. If it names none, tutorial 402 gets talk 380; an id
	// that the table lacks leaves 0, and the story ends at once.
	if (isTutorial_ && talk == 0) {
		for (const auto& [tutorial, itsTalk] : tutorialEndTalks)
			if (tutorial == tutorialId_)
				talk = itsTalk;
		background = 0;
	}
	LOG_INFO("screenBattle::createEndTalk adv_id=%d, adv_bg_id=%d", talk, background);
	if (talk == 0)
		endStory();
	else
		playStoryTalk(talk, background, depth::endTalk, {this, &BattleGuide::endTalkFinish});
}

void BattleGuide::endTalkFinish()
{
	notices::ignore(this, battleEffect_EndTalk::finishEvent);
	if (tutorialId_ == firstBattle)
		setMessage1();
	else
		endStory();
}

// --- the question after the first battle -----------------------------------------------------------------------------

void BattleGuide::setMessage1()
{
	// Also the callback of the message for a hesitating player, so the question can open more than
	// once.
	remove(choice_);
	const Ref<TutorialChoice> choice =
	    TutorialChoice::create({this, &BattleGuide::onChoiceButton}, {"その願い、かなえてみせる！", "ちょっと待って"});
	battle_.addChild(choice, depth::choice);
	choice->start();
	choice_ = choice.get();
}

void BattleGuide::onChoiceButton(TutorialChoice* choice)
{
	removeStoryTalk();
	ui::playTap();
	// The number is read before setMessage2 takes the choice off the screen.
	setMessage2(choice->getChoiceNum());
}

void BattleGuide::setMessage2(int choice)
{
	remove(choice_);
	remove(choiceMessage_);
	// The first answer, 0, shows message 342 and then ends the story. The other shows 343, whose
	// end calls setMessage1 and so asks again.
	const bool agrees = choice == 0;
	const Ref<TutorialMessage> message = TutorialMessage::createWithID(agrees ? agreedMessage : hesitatedMessage);
	message->setViewKind(TutorialMessage::storyWindow);
	message->setRemainViewFlag(true);
	message->setEndCallback({this, agrees ? &BattleGuide::endStory : &BattleGuide::setMessage1});
	battle_.addChild(message, depth::choiceMessage);
	message->start();
	choiceMessage_ = message.get();
}

// --- pointing the way ------------------------------------------------------------------------------------------------

void BattleGuide::guideDuringTalk()
{
	const int event = getField().getAdventureStartId();
	// Runs frame after frame: the arrow appears when talk 310 reaches step 3 and goes as soon as
	// the step or the talk changes. createMarkerArrow does nothing while an arrow stands, so
	// repeated calls are harmless.
	if (event == troopsEvent && tutorialTalk_ && tutorialTalk_->getCurrentStep() == chartStep)
		createMarkerArrow(besideChart);
	else
		releaseMarkerArrow();
	// Once the talk of event 330 is over, the finger points to the first panel.
	if (event == selectUnitEvent && !tutorialTalk_)
		createFinger(firstPanel);
}

bool BattleGuide::maySelect() const
{
	// The first battle is guided throughout, other tutorials just while they hold. Event ids are
	// compared by size: at 310 a guided player may not select yet, from 330 on he may.
	const bool isGuided = tutorialId_ == firstBattle || (isTutorial_ && isHolding_);
	return !isGuided || getField().getAdventureStartId() >= selectUnitEvent;
}

void BattleGuide::guideToButton()
{
	const int event = getField().getAdventureStartId();
	// Does nothing outside the two events of the skill lesson, or while its talk is still open.
	if (!isHolding_ || tutorialTalk_ || (event != selectUnitEvent && event != fireSkillEvent))
		return;
	// Goes from 330 to 331. A later call finds 331 and moves the finger without advancing the
	// lesson again.
	if (event == selectUnitEvent)
		getField().addAdventureStartId();
	// createFinger keeps a finger that is already there, so the old one has to go first.
	releaseFinger();
	createFinger(fireButton);
}

void BattleGuide::guideBackToPanel()
{
	// The event stays at 331 here, so guideToButton can send the finger to the button once more.
	if (getField().getAdventureStartId() != fireSkillEvent || tutorialTalk_)
		return;
	releaseFinger();
	createFinger(firstPanel);
}

void BattleGuide::pressSkillButton()
{
	LOG_INFO("fieldImageObj->getAdventureStartId()=%d", getField().getAdventureStartId());
	// Ends the wait that endTutorialAdventure began; the event itself moves on in startSkill.
	if (isTutorial_ && getField().getAdventureStartId() == fireSkillEvent)
		isHolding_ = false;
}

void BattleGuide::startSkill()
{
	// Moves on by one event, as from 331 to 332. Later skills find another event and change
	// nothing.
	if (const int event = getField().getAdventureStartId();
	    isTutorial_ && (event == selectUnitEvent || event == fireSkillEvent))
		getField().addAdventureStartId();
}

void BattleGuide::createFinger(Point point)
{
	if (finger_)
		return;
	finger_ = addMarker(battle_, "marker_finger", "loop", point);
	// From the side on which there is nothing to read.
	const float side = point == firstPanel ? 1.f : -1.f;
	// At the first panel the scale is 1 and the rotation -58; elsewhere, as at the fire button,
	// they are -1 and 58, the mirror image.
	finger_->setScaleX(side);
	finger_->setRotation(-58 * side);
	// Hidden until showFinger is called.
	finger_->setVisible(false);
}

void BattleGuide::showFinger()
{
	if (finger_)
		finger_->setVisible(true);
}

void BattleGuide::releaseFinger()
{
	remove(finger_);
}

void BattleGuide::createMarkerArrow(Point point)
{
	// While an arrow stands, a new point is ignored; release the arrow first to move it.
	if (!arrow_)
		arrow_ = addMarker(battle_, "marker_arrow", "loop__righit", point);
}

void BattleGuide::releaseMarkerArrow()
{
	remove(arrow_);
}
