// The tutorial inside a battle: talks that hold it, the finger that points the way, and the question after the first
// one.
#include "Classes/Tutorial/Guide/TutorialChoice.h"
#include "Classes/Tutorial/Guide/TutorialMessage.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Talk/battleEffect_EndTalk.h"
#include "Classes/battle/Talk/battleEffect_TutorialTalk.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/Armature.h"
#include "engine/base/Notices.h"

namespace {

/// The talk that explains the troops, and its step that speaks of their chart.
constexpr int troopsEvent = 310, chartStep = 3;
// firstPanel lies within the rectangle of panel 1, which spans x from 5 to 109 and y from 0 to
// 130, so the finger points at a place that reacts to the touch.
constexpr Point besideChart{496, 753}, firstPanel{70, 60}, fireButton{570, 80};
constexpr int agreedMessage = 342, hesitatedMessage = 343;

// The marker lives as long as its parent keeps it. Callers hold the result weakly and take it down
// with remove().
Node* addMarker(Node& parent, const std::string& name, const char* movement, Point place)
{
	const Ref<Armature> marker = shows::createPlain(name);
	marker->play(movement);
	marker->setPosition(place);
	parent.addChild(marker, depth::marker);
	return marker;
}

// Does nothing for a node that is already gone. The pointer is emptied before the removal, so the
// field never names a node being taken down.
void remove(Weak<Node>& node)
{
	if (node)
		std::exchange(node, nullptr)->removeFromParent();
}

} // namespace

// --- talks -----------------------------------------------------------------------------------------------------------

void screenBattle::createTutorialAdventure(int event)
{
	// A talk still on the screen is replaced, so there is never more than one.
	if (tutorialTalk_)
		tutorialTalk_->removeFromParent();
	tutorialTalk_ = make<battleEffect_TutorialTalk>();
	// An event of 0 stands for the one the field has reached.
	tutorialTalk_->setAdventureId(event != 0 ? event : field_->getAdventureStartId());
	notices::observe(battleEffect_TutorialTalk::finishEvent, {this, &screenBattle::endTutorialAdventure});
	tutorialTalk_->start();
	addChild(tutorialTalk_, depth::tutorialTalk);
	isTalkPlaying_ = true;
}

// Emptying tutorialTalk_ matters beyond the clean-up: the guide methods take a null talk with
// isTalkPlaying_ still set to mean that the player now has to act.
void screenBattle::endTutorialAdventure()
{
	notices::ignore(this, battleEffect_TutorialTalk::finishEvent);
	std::exchange(tutorialTalk_, nullptr)->removeFromParent();
	releaseMarkerArrow();
	// After this talk the battle waits until the player has fired a skill.
	isTalkPlaying_ = field_->getAdventureStartId() == selectUnitEvent;
}

void screenBattle::createTutorialAdventureForStart(int event, int background)
{
	remove(storyTalk_);
	storyTalk_ = playTalk(event != 0 ? event : field_->getAdventureStartId(), background, depth::startTalk,
	                      {this, &screenBattle::endTutorialAdventureForStart});
	isTalkPlaying_ = true;
}

// Unlike the end of a tutorial talk, this one always lets the battle go on.
void screenBattle::endTutorialAdventureForStart()
{
	notices::ignore(this, battleEffect_EndTalk::finishEvent);
	remove(storyTalk_);
	isTalkPlaying_ = false;
}

// --- pointing the way ------------------------------------------------------------------------------------------------

void screenBattle::guideDuringTalk()
{
	const int event = field_->getAdventureStartId();
	// The arrow exists only during this one step of the talk; at any other step or event it is
	// taken away. Repeated calls are harmless, as an arrow or finger already there is kept.
	if (event == troopsEvent && tutorialTalk_ && tutorialTalk_->getCurrentStep() == chartStep)
		createMarkerArrow(besideChart);
	else
		releaseMarkerArrow();
	// The finger waits until the talk is gone, so it appears only when the player can follow it.
	if (event == selectUnitEvent && !tutorialTalk_)
		createFinger(firstPanel);
}

/// Until the lesson on skills the player only watches, and keeps the points that it needs.
bool screenBattle::maySelect() const
{
	// The first battle is guided throughout; other tutorial battles only while a talk holds them.
	// Events are compared by size, so selecting is allowed from selectUnitEvent onward.
	const bool isGuided = tutorialId_ == firstBattle || (isTutorial_ && isTalkPlaying_);
	return !isGuided || field_->getAdventureStartId() >= selectUnitEvent;
}

void screenBattle::guideToButton()
{
	const int event = field_->getAdventureStartId();
	if (!isTalkPlaying_ || tutorialTalk_ || (event != selectUnitEvent && event != fireSkillEvent))
		return;
	// Choosing a unit is what this event waited for, so the count moves on. Only once it has
	// reached fireSkillEvent does guideBackToPanel() react to a dropped selection.
	if (event == selectUnitEvent)
		field_->addAdventureStartId();
	// The old finger has to go first, because createFinger() keeps one that exists and would
	// ignore the new place.
	releaseFinger();
	createFinger(fireButton);
}

void screenBattle::guideBackToPanel()
{
	if (field_->getAdventureStartId() != fireSkillEvent || tutorialTalk_)
		return;
	releaseFinger();
	createFinger(firstPanel);
}

void screenBattle::createFinger(Point point)
{
	if (finger_)
		return;
	finger_ = addMarker(*this, "marker_finger", "loop", point);
	// Added hidden, so creating the finger does not yet make it visible.
	finger_->setVisible(false);
}

void screenBattle::releaseFinger()
{
	remove(finger_);
}

void screenBattle::createMarkerArrow(Point point)
{
	if (!arrow_)
		arrow_ = addMarker(*this, "marker_arrow", "loop__righit", point);
}

void screenBattle::releaseMarkerArrow()
{
	remove(arrow_);
}

// --- the question after the first battle -----------------------------------------------------------------------------

void screenBattle::setMessage1()
{
	// This can run more than once, since a hesitant answer leads back here.
	remove(choice_);
	const Ref<TutorialChoice> choice =
	    TutorialChoice::create({this, &screenBattle::onChoiceButton}, {"その願い、かなえてみせる！", "ちょっと待って"});
	addChild(choice, depth::choice);
	choice->start();
	choice_ = choice.get();
}

void screenBattle::onChoiceButton(TutorialChoice* choice)
{
	// The end talk has stayed behind the question until now.
	remove(storyTalk_);
	ui::playTap();
	setMessage2(choice->getChoiceNum());
}

void screenBattle::setMessage2(int choice)
{
	remove(choice_);
	remove(choiceMessage_);
	// Choice 0 is the first button, the one that agrees.
	const bool agrees = choice == 0;
	const Ref<TutorialMessage> message = TutorialMessage::createWithID(agrees ? agreedMessage : hesitatedMessage);
	message->setViewKind(TutorialMessage::storyWindow);
	message->setRemainViewFlag(true);
	// Agreeing leads through createPlayerResult() to the tutorial title. Hesitating asks the
	// question again, so the battle is left only by agreeing.
	message->setEndCallback({this, agrees ? &screenBattle::createPlayerResult : &screenBattle::setMessage1});
	addChild(message, depth::choiceMessage);
	message->start();
	choiceMessage_ = message.get();
}
