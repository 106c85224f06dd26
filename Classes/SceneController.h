// Every change of scene goes through here, and the player's choices between screens are kept here.
//
//     SceneController::sharedController().setNextScene(TargetScenes::home);
//     SceneController::sharedController().openHubAt(FooterPageID::gachaTop);
//
// The first change takes effect at once, and so does one away from the opening movie. All others pass a black moment in
// which the engine's stores of pictures, layouts and armatures are emptied (JXPurgeScene).
#pragma once

#include "Classes/BattleModeCode.h"
#include "Classes/TargetScenes.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

class SceneController : public Object {
public:
	static SceneController& sharedController();

	// --- changing scenes ---------------------------------------------------------------------------------------------

	/// An id without a scene is refused with a log line, and nothing changes.
	void setNextScene(TargetScenes target);
	/// `throughBattleLoading`: by way of the loading scene of battles, which calls `nextScene` when it is done.
	void setNextScene(TargetScenes target, bool throughBattleLoading);
	/// Builds the scene that was asked for last and fades to it; false when it can't be built. For the scenes in
	/// between only.
	bool nextScene();
	/// Puts it on stage with a short fade through black.
	void changeScene(Ref<Scene> scene);

	/// What was asked for last; it stays after the change.
	TargetScenes getTargetScene() const;

	/// The page with which the next hub opens.
	void setWithFooterSceneFirstPage(int page) { firstPage_ = page; }
	/// The same, and the hub is the next scene.
	void openHubAt(int page);
	int getWithFooterSceneFirstPage() const { return firstPage_; }

	/// The road into the game after the login: the home page, or the tutorial's step at which the player stands.
	void setNextGameStartScene();

	// --- the player's choices; none until somebody chooses -----------------------------------------------------------

	using Choice = std::optional<std::string>;

	void setSelectChapterID(const Choice& id) { chapter_ = id; }
	void setSelectSectionID(const Choice& id) { section_ = id; }
	/// Quest and helper are also told to DataPoolTest, which battles start from.
	void setSelectQuestID(const Choice& id);
	void setSelectSukettoID(const Choice& id);
	/// The number of a BattleModeCode.
	void setSelectBattleMode(const Choice& mode) { battleMode_ = mode; }
	void setBattleMode(BattleModeCode mode) { battleMode_ = std::to_string(int(mode)); }
	Choice getSelectChapterID() const;
	Choice getSelectSectionID() const;
	Choice getSelectQuestID() const;
	Choice getSelectSukettoID() const;
	Choice getSelectBattleMode() const;
	BattleModeCode getBattleMode() const;

	/// What the next battle starts with; a copy is kept.
	void setBattleStartParamDic(const Dictionary* parameters);
	Dictionary* getBattleStartParamDic() const;
	/// Forgets the battle in the data pool.
	void deleteBattleData();

	/// The quest page opens on its ring of chapters.
	void setIsQuestTopCircle(bool on) { isQuestTopCircle_ = on; }
	bool getIsQuestTopCircle() const { return isQuestTopCircle_; }
	void setGachaTabIndex(int index) { gachaTab_ = index; }
	int getGachaTabIndex() const { return gachaTab_; }

	/// The number of the owned card that was chosen as the base of a fusion.
	int baseCardID = 0;

	/// How lists of warlords show their figures, 0 to 3; always 0 in the tutorial. Kept over runs once it is saved.
	int getBusyouStatusMode() const { return isTutorial() ? 0 : statusMode_; }
	void addBusyouStatusMode();
	bool isSaveBusyouStatusMode() const { return statusMode_ != savedStatusMode_; }
	void saveBusyouStatusMode();

	// --- the tutorial ------------------------------------------------------------------------------------------------

	struct TutorialProgress {
		int progress;
		TargetScenes target;
	};

	bool isTutorial() const;
	/// How far the player has come; 0 outside the tutorial.
	int getProgressID() const;
	/// The row of the tutorial's table, or null; always null outside the tutorial.
	const TutorialProgress* getTutorialProgressByProgressID(int progress) const;
	/// The short lessons before the first castle siege and the first guild war.
	bool isTutorialStatusCastleWithFooterScene() const;
	bool isTutorialStatusDorvelWithFooterScene() const;

	/// Each tells the server first and changes the scene when it has answered. A progress below 1 isn't told.
	void setNextTutorialScene(TargetScenes target, int progress);
	void setNextTutorialSceneWithAreaID(TargetScenes target, int progress, int area);
	void setNextTutorialSceneBattle(int progress);
	void setNextTutorialSceneAfter(TargetScenes target, int tutorial);
	void setNextTutorialEndCastle(TargetScenes target);
	void setNextTutorialEndDorvel(TargetScenes target);

	/// The tutorial is over: the home page follows, or after a skip the boot scene.
	void setNextTutorialEndScene();
	void setNextTutorialSkipEndScene();

private:
	SceneController();
	void initBusyouStatusMode();
	void endTutorial(bool restarts);
	void onTutorialHttpSuccess();
	void onSetNextTutorialEndSceneHttpSuccess();

	TargetScenes current_ = TargetScenes::none, target_ = TargetScenes::none;
	int firstPage_ = 0;
	bool restartsAfterTutorial_ = false;

	Choice chapter_, section_, quest_, helper_, battleMode_;
	Ref<Dictionary> battleStart_;
	bool isQuestTopCircle_ = false;
	int gachaTab_ = 0;
	int statusMode_ = 0, savedStatusMode_ = 0;
};
