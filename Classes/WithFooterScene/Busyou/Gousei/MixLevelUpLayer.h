// What the shows of strengthening and evolution share. The cards enter and wait for the player's word; then come the
// fusion's own steps, the level bar, and the pages with values and skills.
#pragma once

#include "Classes/WithFooterScene/Busyou/Gousei/LevelCountUp.h"
#include "Classes/WithFooterScene/Busyou/Gousei/MixLayerBase.h"

class MixLevelUpLayer : public MixLayerBase {
protected:
	/// After the armatures are made. `results` begins the names of the result armature's successes: "659".
	void startShow(const char* startButton, const char* results);

	/// The steps after the player's word, from 0 on; false when there is no such step.
	virtual bool playFusionStep(int step) = 0;
	/// The last of these steps: the success, great or plain.
	void playSuccess();
	virtual const char* getHeaderMovement() const = 0;

	Ref<Armature> cherry_;
	LevelCountUp countUp_;
	bool isGreatSuccess_ = false, canSkipEntrance_ = true;

private:
	enum class Phase { ready, entering, waiting, fusing, counting, done };

	void onStepEnd() override;
	void onShowTouch(TouchPhase phase) override;
	void skipLevelUp() override;
	void anime_update(float seconds) override;
	void onStart();
	void initLevelUp();
	void startLevelUp();
	void updateLevelUpAnim(int level);
	void setBar(float fraction);
	void endLevelUp();
	std::string getSuccessMovement() const;

	Lines makeFirstPage() override;
	void makeTextStatus(Lines& lines);
	Lines makeTextSkill() override;
	/// A line with a value before and after, on the bones of that number and the next.
	Ref<Armature> createChange(const char* movement, int firstBone, const std::string& before, int after);

	Phase phase_ = Phase::ready;
	int step_ = 0;
	std::string startButton_, results_;
	Ref<Armature> number_; // once a level is reached
};
