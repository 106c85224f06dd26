// The first scene of every start: shows the logo while it copies what came with the program, starts the sound, asks the
// server where everything lies, and fetches the title's pictures. The opening movie or the title follows.
//
//     Stage::get().replaceScene(MakerLogoScene::scene(0));       // starts the game anew, from anywhere
//     Stage::get().replaceScene(MakerLogoScene::scene(-1));      // the same, and fetches all downloads again
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

#include <future>

class JWMainVisualDownLoader;

class MakerLogoScene : public Layer {
public:
	/// The steps, in the order in which they run, with the numbers that callers use.
	enum BootStep {
		dataReset = -1, // wipes the downloads; the usual steps follow
		launchInit = 0,
		delayLoading = 1, // the logo stands for three seconds, or until a touch
		folderMove = 7,
		resourceCopy = 2,
		soundInit = 3,
		loadDatapool = 4,
		downloadInit = 5,
		loadMainVisual = 6,
		nextScene = 8
	};

	static Ref<Scene> scene(int step);

	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;

	/// The step runs when the delay has passed.
	void setStep(int step, float delay);

private:
	void execute();
	/// Thousands of files are handled on another thread. None until that has ended; the step is repeated till then.
	std::optional<bool> workOnFiles(bool (*work)(const std::string& downloadFolder));
	void onDataReset();
	void onLaunchInit();
	void onDelayLoading();
	void onDelayWait();
	void onFolderMove();
	void onResourceCopy();
	void onSoundInit();
	void onLoadDatapool();
	void onDownloadInit();
	void onLoadMainVisual();
	void onNextScene();

	void onDownloadJsonSuccess();
	void onDownloadJsonError();
	void onDownloadJsonRetry();
	void onDownloadJsonRetryNo();
	static void startCrashReports(int oneIn);
	void mainVisualDownloadInfoFinished();
	void mainVisualDownloadImagesFinished();

	void startIndicator();
	void stopIndicator();

	float timer_ = -1; // to the current step; below 0 nothing is due
	int step_ = launchInit, resetStep_ = 0;
	bool isDownloadPending_ = false, isWaitOver_ = false;
	std::future<bool> fileWork_;
	Ref<JWMainVisualDownLoader> visuals_;
};
