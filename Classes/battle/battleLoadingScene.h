// Between the formation and the battle. Behind a door with tips it waits for the pictures that are being downloaded and
// builds the whole battle; before the map it plays the story's talk, if there is one. The battle's start has been
// requested already: it sends nothing.
#pragma once

#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/scene/Scene.h"

class BattleMap;
class battleEffect_Start;

class battleLoadingScene final : public Layer {
public:
	static Ref<Scene> scene();
	static Ref<battleLoadingScene> create();
	battleLoadingScene();
	~battleLoadingScene() override;
	bool init() override;

	/// Ends the talk, but not in the tutorial.
	void keyBackClicked() override;
	void onExit() override;

private:
	/// The battle begins once all four are there, in whatever order.
	enum LoadingReadyMask { talkOver = 1, startConfirmed = 2, picturesThere = 4, battleBuilt = 8, ready = 15 };
	void goNextSceneEx(LoadingReadyMask bit);

	void startTipsLoading();
	void onDoorLoadingEvent(ProgressLoadingLayer* door, ProgressLoadingEvent event);
	void onOpenDelay();

	void startLoading_ForTalk();
	void checkImageDownloadFinish_ForTalk();
	void talkLoad();
	void callBattleStartRequest();
	void callStartQuestSuccess() { confirmStart(); }
	void callStartKassenSuccess() { confirmStart(); }
	void callStartCastleSuccess() { confirmStart(); }
	void confirmStart();
	void startLoading_ForBattle();
	void checkImageDownloadFinish_ForBattle();
	void battleLoadingStart();
	void onBackground() { startsPaused_ = true; }

	/// For battle data with which no battle can be fought.
	void refuse();
	void leaveForHome();
	void openHome();

	int getMapID() const;
	int getAdventureID() const;
	int getAdventureBGID() const;
	const Dictionary* getMapData() const;
	void createMap();
	void updateFrame();

	void createAdventure();
	void sceneStartFinish();
	void releaseSceneStart();
	void goAdventureAfterScene() { goNextSceneEx(talkOver); }
	void bgon() { setVisibleBG(true); }
	void bgoff() { setVisibleBG(false); }
	void setVisibleBG(bool visible);

	Ref<Dictionary> scenario_;
	Ref<BattleMap> map_;
	Ref<battleEffect_Start> talk_;
	Weak<Node> background_;
	int readiness_ = 0;
	bool isRefused_ = false;
	bool startsPaused_ = false; // the player went away before the battle was built
};
