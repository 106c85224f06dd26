// The title: turning pictures, the downloads with their bar, the start buttons, and the road into the game.
//
// A player who has an account waits here for the opening movie and for all changed files, then logs in behind the
// loading door. When he has given a download up, the buttons come first: start goes on with it, and beside it he can
// have all files fetched anew. A new player goes to the tutorial, which does the downloading.
#pragma once

#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class MiniGameScene;
namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

class LoadingScene : public Layer {
public:
	enum Step { resourceDownload = 1, startPanel = 2, movieDownload = 3 };

	static Ref<Scene> scene();
	/// The player has signed in to the game service.
	static void stOnGooglePlaySignIn();

	bool init() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override;
	void keyBackClicked() override;

	void setStep(int step);
	int getStep() const { return step_; }

private:
	static LoadingScene* getSceneInstance();
	Widget* find(std::string_view name) const { return group_ ? group_->getByName(name) : nullptr; }
	void bindButtons();
	void showStartPanel();
	void showProgress(float percent);

	// --- downloads
	void startDownloads();
	void downloadSuccess();
	void downloadError();
	void onRetry();
	void startMovieDownload(bool isRetry);
	void callbackMovieHttpRequest(HttpRequest* request, HttpReply* reply);
	void onMovieErrorOK();
	void onMovieErrorNO();
	void askForRetry(DialogLayer::Answer onYes);

	// --- the turning pictures
	void readTitleImages();
	void showTitleImages();
	void showArrows(bool show);
	void updateMainVisual(float seconds);
	void nextVisual();
	Ref<Node> createVisual();
	void onMainVisualNext();
	void onMainVisualPrev();

	// --- the game in their place
	MiniGameScene* getMiniGame() const;
	void onMiniGameStart();
	void onMiniGameEnd();

	// --- buttons
	void onStart();
	void onStartConfirmed();
	void onRecoveryResource();
	void onRecoveryYes();
	void onTransferGame();
	void onGooglePlus();
	void onGooglePlaySignIn();
	void onGooglePlaySignOutPush();
	void showSignIn(bool isSignedIn);

	// --- agreement, then the login
	void popupAgreementDialog();
	void closeAgreementDialog();
	void onAgreementDialogYesButton();
	void onAgreementDialogTextButton();
	void startProcess();
	void saveSettingDictionary();
	void startTipsLoading();
	void onDoorLoadingEvent(ProgressLoadingLayer* door, ProgressLoadingEvent event);
	void onHttpSuccess();
	void onHttpError();
	void closeDoorLoading();
	void changePage();
	void changePageSakiyomiOFF();
	void changePageTutorial();

	int step_ = 0;
	Ref<LayoutGroup> group_;
	Ref<Armature> buttonLight_;
	Ref<HttpRequest> movieRequest_;
	bool isDownloadDue_ = false; // begins with the start button
	int movieRetries_ = 0;
	int agreementRead_ = 0;
	Rect signInRect_; // of the button that shows; the game leaves its touches alone

	std::vector<std::string> visuals_; // paths
	int visual_ = -1, visualTicks_ = 0;
	bool isNextVisual_ = false, isPreviousVisual_ = false, isFirstVisual_ = true;

	bool isLoginDone_ = false, isPreReadDone_ = false, isTutorialRestart_ = false;
	bool isProcessStarted_ = false;
};
