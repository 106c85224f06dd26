// The racing game: one finger steers, another holds the pedal, and the distance driven until the clock runs out is the
// score. Title, help, race and result are screens of this one scene.
#pragma once

#include "Classes/TitleScene/MiniGame/HighScoreFile.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceRules.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"

class SpeedRace_EnemyObject;
class SpeedRace_Map;
class SpeedRace_MyObject;
class SpeedRace_UI;
class SpeedRaceResult;
namespace engine {
class Armature;
}

class SpeedRaceScene : public Layer {
public:
	enum class State { none = 0, title = 1, racing = 2, ready = 3, timeUp = 4, result = 5, help = 6 };

	static Ref<Scene> scene();
	SpeedRaceScene();
	~SpeedRaceScene() override;

	State getState() const { return state_; }
	int getMileage() const { return mileage_; }

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	/// One step of the race.
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override { touchEnded(touch); }

private:
	void loadScreens();
	void loadField();

	// --- screens
	void showScreen(State state);
	void initStart();
	void initHelp();
	void initPlay();
	void changePlaying();
	void timeUp();
	void changeTimeupTouch();
	void initResult();
	void isModeChangeOn() { takesTouches_ = true; }
	void returnStartScene();
	void leaveRace();
	void showSign(std::string_view picture);
	void tweet();
	void onExitMinigame();

	// --- a step
	void spawnEnemy();
	void addRival(bool isFromBehind);
	void moveRivals();
	void gameoverchk();

	State state_ = State::none;
	bool takesTouches_ = false;
	HighScoreFile scores_{"speedrace.dat"};
	int highScore_ = 0;

	int mileage_ = 0;
	float elapsed_ = 0;
	speedRace::Clock clock_;
	speedRace::Traffic traffic_;

	Ref<LayoutGroup> background_, title_, field_, help_;
	Ref<SpeedRaceResult> result_;
	Ref<SpeedRace_Map> map_;
	Ref<SpeedRace_MyObject> car_;
	Ref<SpeedRace_UI> hud_;
	std::vector<Ref<SpeedRace_EnemyObject>> rivals_;
	Weak<Armature> timeUpSign_, tapPrompt_;
};
