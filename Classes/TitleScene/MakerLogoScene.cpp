/*
 * Shows the maker's logo and meanwhile gets the program ready step by step: copied files, sound,
 * the version file, the title's pictures, then the next scene. `update` counts `timer_` down and
 * lets `execute` run the current step once; the step names its successor through `setStep`, or
 * leaves that to a callback. Long file work runs on another thread and is polled. A scene that
 * begins with `dataReset` first removes the downloaded files and then goes the same way.
 */
#include "Classes/TitleScene/MakerLogoScene.h"

#include "Classes/TitleScene/LoadingScene.h"
#include "Classes/TitleScene/MoviePlayScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "Classes/layer/TouchOrder.h"
#include "device/Options.h"
#include "engine/base/Notices.h"
#include "engine/base/Random.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "net/DeviceAccess.h"
#include "net/ImageDownloadManager.h"
#include "net/JWMainVisualDownLoader.h"
#include "net/KamoronExt.h"
#include "net/QVDownloadManager.h"
#include "net/Screens.h"
#include "net/SmartBeatManager.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundManager.h"
#include "sound/Volumes.h"
#include "util/AppUtil.h"
#include "util/comController.h"

namespace {

constexpr float logoSeconds = 3;
constexpr int indicatorTag = 29482;

/// What came with the program is copied once for each generation of it.
constexpr char copyKey[] = "RES_COPY_KEY";
// Raising this makes each installation copy once more: a stored 26 is below 27.
constexpr int copyGeneration = 27;

/// With the title and a dialog the player can have all else repaired.
bool canAskForRepair()
{
	// Both layouts are loaded as a trial. If one fails, `onResourceCopy` copies again even though
	// the stored generation is current.
	return ui::tryLoad("1_2_1_loading") && ui::tryLoad("12_1_1_dialog/middle");
}

} // namespace

Ref<Scene> MakerLogoScene::scene(int step)
{
	const Ref<MakerLogoScene> layer = make<MakerLogoScene>();
	layer->step_ = step;
	const Ref<Scene> scene = Scene::create();
	scene->addChild(layer);
	return scene;
}

void MakerLogoScene::onEnter()
{
	// A file run of the scene before would keep the version file from being fetched.
	QVDownloadManager::getInstance().stop();
	ZKNetConnection::getInstance().forgetCalls(); // old replies would open dialogs here, or lead away
	listenToTouches(touchOrder::onPage, false);
	Layer::onEnter();
}

void MakerLogoScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	addChild(Label::create("a", "", 10)); // brings the font in while the logo stands before it
	if (const Ref<Sprite> splash = Sprite::create("copy/title/splash.png")) {
		const Size size = splash->getContentSize();
		splash->setPosition(size.width / 2, size.height / 2);
		addChild(splash);
	}
	timer_ = 0.1f;
	scheduleUpdate();
}

void MakerLogoScene::onExit()
{
	notices::ignore(this, JWMainVisualDownLoader::infoFinished);
	notices::ignore(this, JWMainVisualDownLoader::imagesFinished);
	stopIndicator();
	if (fileWork_.valid()) { // its step won't come to its end
		// The worker may still be changing files, so it has to finish before the remembered ones
		// are dropped.
		fileWork_.wait();
		ImageDownloadManager::getInstance().forgetFiles();
	}
	Layer::onExit();
}

bool MakerLogoScene::touchBegan(Touch&)
{
	// A touch cuts the logo's three seconds short; `update` sees the flag and goes on.
	if (step_ == delayLoading)
		isWaitOver_ = true;
	return false;
}

// --- the steps -------------------------------------------------------------------------------------------------------

void MakerLogoScene::setStep(int step, float delay)
{
	step_ = step;
	timer_ = delay;
}

void MakerLogoScene::update(float seconds)
{
	// Only the crossing of zero runs a step, so one `setStep` gives at most one run, and a delay
	// of 0 means the next update. Below zero the timer does nothing more until `setStep` is called
	// again.
	const bool wasWaiting = timer_ >= 0;
	timer_ -= seconds;
	if (wasWaiting && timer_ < 0) {
		execute();
	} else if (step_ == delayLoading && isWaitOver_) {
		startIndicator();
		setStep(folderMove, 0.2f);
	}
}

void MakerLogoScene::execute()
{
	// A disk that is slow may still be at work for the scene before.
	if ((step_ == dataReset || step_ == folderMove) && QVDownloadManager::getInstance().isRunning())
		return setStep(step_, 0);
	LOG_INFO("exe %d", step_);
	switch (step_) {
	case dataReset:
		return onDataReset();
	case launchInit:
		return onLaunchInit();
	case delayLoading:
		return onDelayLoading();
	case folderMove:
		return onFolderMove();
	case resourceCopy:
		return onResourceCopy();
	case soundInit:
		return onSoundInit();
	case loadDatapool:
		return onLoadDatapool();
	case downloadInit:
		return onDownloadInit();
	case loadMainVisual:
		return onLoadMainVisual();
	default:
		return onNextScene();
	}
}

std::optional<bool> MakerLogoScene::workOnFiles(bool (*work)(const std::string& downloadFolder))
{
	// The first call starts the work. Each call waits at most 20 ms, so the scene keeps moving,
	// and sets the same step again if the work isn't done. `get` leaves the future invalid, which
	// makes room for the next work. On `nullopt` the caller must return without choosing another
	// step.
	if (!fileWork_.valid())
		fileWork_ = std::async(std::launch::async, work, downloadWritablePath());
	if (fileWork_.wait_for(std::chrono::milliseconds(20)) == std::future_status::ready)
		return fileWork_.get();
	setStep(step_, 0);
	return std::nullopt;
}

void MakerLogoScene::onDataReset()
{
	LOG_INFO("resetstep %d", resetStep_);
	switch (resetStep_) {
	case 0:
		// The key is cleared first and flushed, so a reset that is broken off still leads to a
		// fresh copy at the next start.
		settings::setInt(copyKey, 0);
		settings::flush();
		QVDownloadManager::getInstance().resetDownloadProgress();
		setStep(dataReset, 1);
		break;
	case 1:
		// Returning here skips the `++resetStep_` below, so this part comes round again until the
		// removal has finished.
		if (!workOnFiles([](const std::string& folder) {
			    AppUtil::removeDir(folder);
			    return true;
		    }))
			return;
		ImageDownloadManager::getInstance().forgetFiles();
		deleteDownloadWritablePath();
		downloadWritablePath();
		setStep(dataReset, 2);
		break;
	default:
		setStep(launchInit, 1);
	}
	++resetStep_;
}

void MakerLogoScene::onLaunchInit()
{
	isWaitOver_ = false;
	setStep(delayLoading, 0.1f);
}

void MakerLogoScene::onDelayLoading()
{
	isWaitOver_ = false;
	scheduleOnce({this, &MakerLogoScene::onDelayWait}, logoSeconds);
}

void MakerLogoScene::onDelayWait()
{
	// The timer may fire after a touch has already led on to a later step.
	if (step_ == delayLoading)
		isWaitOver_ = true;
}

void MakerLogoScene::onFolderMove()
{
	LOG_INFO("フォルダチェック");
	checkFolderMove();
	setStep(resourceCopy, 0.2f);
}

void MakerLogoScene::onResourceCopy()
{
	// A copy under way has to be collected first, hence the look at `fileWork_`: the layouts may
	// become loadable while it is still at work.
	if (!fileWork_.valid() && settings::getInt(copyKey) >= copyGeneration && canAskForRepair()) {
		LOG_INFO("最新");
		return setStep(soundInit, 0.1f);
	}
	const std::optional<bool> isCopied =
	    workOnFiles([](const std::string& folder) { return copyAllFile("copy", folder) > 0 && files::flush(folder); });
	if (!isCopied)
		return;
	// The generation is stored only after at least one file was copied and the flush succeeded.
	// Without a "copy" folder the steps go on, and the key stays as it was.
	if (*isCopied) {
		settings::setInt(copyKey, copyGeneration);
		settings::flush();
	} else if (files::isFolder(files::getFullPath("copy"))) { // the disk is full, and nothing that follows would show
		stopIndicator();
		return Screens::get().showNoRoom([] { Screens::get().restart(); });
	}
	setStep(soundInit, 0.1f);
}

void MakerLogoScene::onSoundInit()
{
	SoundManager::sharedInstance()->initialize();
	volumes::load();
	setStep(loadDatapool, 0.1f);
}

void MakerLogoScene::onLoadDatapool()
{
	setStep(downloadInit, 0.1f);
}

void MakerLogoScene::onNextScene()
{
	stopIndicator();
	// The movie is for a player with an account, nothing left to download and the movie file in
	// place; otherwise the title comes at once.
	const bool hasMovie =
	    AppUtil::hasUserID() && !isDownloadPending_ && QVDownloadManager::getInstance().hasMovieFile();
	Stage::get().replaceScene(hasMovie ? MoviePlayScene::scene(TargetScenes::title, true) : LoadingScene::scene());
}

// --- the version file ------------------------------------------------------------------------------------------------

void MakerLogoScene::onDownloadInit()
{
	LOG_INFO("init");
	// No step is set here: the scene rests until one of the two callbacks comes.
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	downloads.versionTarget = {{this, &MakerLogoScene::onDownloadJsonSuccess},
	                           {this, &MakerLogoScene::onDownloadJsonError}};
	downloads.startDownloadJson();
}

void MakerLogoScene::onDownloadJsonSuccess()
{
	const QVDownloadManager& downloads = QVDownloadManager::getInstance();
	const Dictionary* const version = downloads.getVersionData();
	ZKNetConnection& connection = ZKNetConnection::getInstance();
	connection.protocolBaseUrl = downloads.getProtocolBaseUrl();
	if (const auto data = comController::getDictParamString(version, "version"))
		connection.dataVersion = *data;
	if (const auto sampling = comController::getDictParamString(version, "smartbeat")) {
		LOG_INFO("SMARTBEAT %s", sampling->c_str());
		startCrashReports(parseInt(*sampling));
	}

	const int count = downloads.getDownloadCount();
	LOG_INFO("%d個ダウンロードする", count);
	isDownloadPending_ = count != 0;
	setStep(loadMainVisual, 0.1f);
}

void MakerLogoScene::startCrashReports(int oneIn)
{
	static constexpr char randomKey[] = "SMARTBEAT_RANDOM"; // drawn once, so that an installation keeps its choice
	// Reports go on for about one installation in `oneIn`: with 10, a kept number of 1230 is
	// chosen and 1231 isn't; 1 takes all, 0 or less none. A stored 0 means that no number has been
	// drawn yet.
	if (oneIn <= 0)
		return;
	int random = settings::getInt(randomKey);
	if (random == 0) {
		random = int(Random::get().nextUnsigned());
		settings::setInt(randomKey, random);
		settings::flush();
	}
	if (random % oneIn != 0)
		return;
	LOG_INFO("SMARTBEAT ON");
	KamoronExt::DeviceAccess::startSmartBeat(device::options::crashServiceKey.get());
	SmartBeatManager::setUserInfo();
}

void MakerLogoScene::onDownloadJsonError()
{
	stopIndicator();
	DialogLayer::createYesNoMiddle("通信エラー", RefusedRequest::retryText,
	                               {this, &MakerLogoScene::onDownloadJsonRetry},
	                               {this, &MakerLogoScene::onDownloadJsonRetryNo})
	    ->show();
}

void MakerLogoScene::onDownloadJsonRetry()
{
	// Goes back further than `downloadInit`, so the logo's wait and the folder check run again,
	// while files that are current aren't copied a second time.
	setStep(launchInit, 1);
}

void MakerLogoScene::onDownloadJsonRetryNo()
{
	stopIndicator();
	Stage::get().replaceScene(scene(launchInit));
}

// --- the title's pictures --------------------------------------------------------------------------------------------

void MakerLogoScene::onLoadMainVisual()
{
	visuals_ = JWMainVisualDownLoader::create();
	// The observers are in place before the download begins, so that an early notice isn't missed.
	// Only the end of the images leads on to the next step.
	notices::observe(JWMainVisualDownLoader::infoFinished, {this, &MakerLogoScene::mainVisualDownloadInfoFinished});
	notices::observe(JWMainVisualDownLoader::imagesFinished, {this, &MakerLogoScene::mainVisualDownloadImagesFinished});
	visuals_->downloadInfo();
}

void MakerLogoScene::mainVisualDownloadInfoFinished()
{
	LOG_INFO("mainVisualDownloadInfoFinished");
	notices::ignore(this, JWMainVisualDownLoader::infoFinished);
}

void MakerLogoScene::mainVisualDownloadImagesFinished()
{
	LOG_INFO("mainVisualDownloadImagesFinished");
	notices::ignore(this, JWMainVisualDownLoader::imagesFinished);
	visuals_->saveVersionFile();
	visuals_ = nullptr;
	setStep(nextScene, 0.1f);
}

// --- the busy sign ---------------------------------------------------------------------------------------------------

void MakerLogoScene::startIndicator()
{
	// The overlay's tag doubles as the sign that the indicator is running, so a repeated start or
	// stop has no effect.
	if (getChildByTag(indicatorTag))
		return;
	addChild(ColorLayer::create({0, 0, 0}, 160), 0, indicatorTag);
	startIndicatorJni();
}

void MakerLogoScene::stopIndicator()
{
	if (!getChildByTag(indicatorTag))
		return;
	removeChildByTag(indicatorTag);
	stopIndicatorJni();
}
