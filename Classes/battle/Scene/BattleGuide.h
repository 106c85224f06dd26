// Words that hold a battle: the story's talks before and after it, and in the tutorial the guide's lessons, the finger
// that points the way, and the question after the first battle.
#pragma once

#include "Classes/battle/Scene/BattlePart.h"
#include "engine/scene/Node.h"

class TutorialChoice;
class battleEffect_TutorialTalk;

class BattleGuide final : public BattlePart {
public:
	/// The tutorial id of the very first battle, which is guided step by step.
	static constexpr int firstBattle = 304;

	explicit BattleGuide(screenBattle& battle);
	~BattleGuide() override;

	void readTutorial();
	bool isTutorial() const { return isTutorial_; }
	/// 0 outside tutorials.
	int getTutorialId() const { return tutorialId_; }

	// --- talks -------------------------------------------------------------------------------------------------------

	/// 0 is the field's current event.
	void createTutorialAdventure(int event);
	void createTutorialAdventureForStart(int event, int background);
	/// The talk after a won battle, if it has one, then `onEnd`.
	void createEndTalk(Callback<> onEnd);
	void removeStoryTalk();
	/// The battle waits for a talk, or for what the guide has asked for.
	bool isHolding() const { return isHolding_; }
	void setHolding(bool holds) { isHolding_ = holds; }

	// --- pointing the way --------------------------------------------------------------------------------------------

	/// In each frame in which a talk holds the battle.
	void guideDuringTalk();
	/// Until the lesson on skills the player only watches, and keeps the points that it needs.
	bool maySelect() const;
	void guideToButton();
	void guideBackToPanel();
	/// The player presses the button of a skill, as he has been asked to.
	void pressSkillButton();
	/// His skill fires: the lesson goes on.
	void startSkill();

	/// One at a time; it shows from the next logic frame on.
	void createFinger(Point point);
	void showFinger();
	void releaseFinger();
	void createMarkerArrow(Point point);
	void releaseMarkerArrow();

private:
	/// The events of the first battle in which the player is to select a unit, and to fire its skill.
	static constexpr int selectUnitEvent = 330, fireSkillEvent = 331;

	void playStoryTalk(int id, int background, int z, Callback<Object*> onEnd);
	void endTutorialAdventure();
	void endTutorialAdventureForStart();
	void endTalkFinish();
	void endStory() { onEnd_(); }
	void setMessage1();
	void setMessage2(int choice);
	void onChoiceButton(TutorialChoice* choice);

	bool isTutorial_ = false;
	int tutorialId_ = 0;

	bool isHolding_ = false;
	Callback<> onEnd_;
	Ref<battleEffect_TutorialTalk> tutorialTalk_;
	Weak<Node> storyTalk_, choice_, choiceMessage_, finger_, arrow_;
};
