// The slicing game, a layer inside the title's picture: things are thrown up for 40 seconds, and strokes cut them for
// points. Taps lead from the start panel over the help to the game, and from its result back.
#pragma once

#include "Classes/TitleScene/MiniGame/HighScoreFile.h"
#include "Classes/TitleScene/MiniGame/SlicingRules.h"
#include "engine/ui/LayoutGroup.h"

class FallObject;
class GQPackingLabelAtlas;
namespace engine {
class Armature;
class Label;
} // namespace engine

class MiniGameScene : public Layer {
public:
	/// Posted when the player leaves; whoever holds the game removes it.
	static constexpr char exitNotice[] = "MINIGAME_EVENT_EXIT";

	enum class Mode { none = 0, start = 1, play = 2, result = 5, help = 6 };

	MiniGameScene();
	~MiniGameScene() override;

	/// The start panel tells of the download; without one the game begins with its help.
	void setStartLayerSkip(bool skip) { skipsStart_ = skip; }
	/// Touches that begin here are left to the title. An empty rectangle leaves none.
	void setTouchIgnoreRect(const Rect& rect);

	Mode getMode() const { return mode_; }
	int getScore() const { return score_; }
	const std::vector<Ref<FallObject>>& getObjects() const { return objects_; }

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;

private:
	void loadPanels();
	void loadResult();
	Ref<GQPackingLabelAtlas> replaceDigits(std::string_view name, int advance);

	// --- modes
	void showMode(Mode mode);
	void initStart();
	void initHelp();
	void initPlay();
	void initResult();
	void isModeChangeOn() { mayChangeMode_ = true; }
	void onExitMinigame();

	// --- playing
	void createObjects();
	void cutAlong(Point from, Point to);
	void showTime();
	bool isIgnored(Point place) const;
	void resetMotionStreak();
	void addMotionStreakPoint(Point place);
	void createTouchEffect(Point world);
	void releaseTouchEffect();

	Mode mode_ = Mode::none;
	bool mayChangeMode_ = false, skipsStart_ = false;
	bool mayCloseResult_ = false; ///< by the touch that is under way
	Rect ignored_;

	Random random_{Random::get().nextUnsigned()};
	std::vector<Ref<FallObject>> objects_;
	float timeLeft_ = 0;
	int score_ = 0, best_ = 0, streakPoints_ = 0;
	HighScoreFile scores_{"minigame.dat"};

	Ref<LayoutGroup> base_, field_, playUI_, start_, result_, help_;
	Ref<GQPackingLabelAtlas> scoreLabel_, recordLabel_;
	Ref<Armature> resultShow_;
	Ref<Label> resultScore_, resultBest_;
};
