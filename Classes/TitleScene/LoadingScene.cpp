/*
 * Shows the title screen, fetches movie and game files, and logs the player in. The screen moves
 * through steps: the movie if it is missing, then the files, then the panel with the start button;
 * a new player gets the files later, in the tutorial. Pressing start leads through the agreement
 * to a chain of requests whose replies all arrive in one handler, which picks the next request by
 * its tag. Three flags for login, pre-reading and tutorial restart decide when the scene may be
 * left. Meanwhile a timer turns the main pictures, and a small game can take their place.
 */
#include "Classes/TitleScene/LoadingScene.h"

#include "Classes/JXPurgeScene.h"
#include "Classes/SceneController.h"
#include "Classes/TitleScene/AgreementDialog.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/TitleScene/MiniGame/MiniGameScene.h"
#include "Classes/TitleScene/MoviePlayScene.h"
#include "Classes/TitleScene/TakeOverCodeScene.h"
#include "Classes/WithFooterScene/Etc/UserAgreementLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Shows.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/RefusedRequest.h"
#include "engine/base/Notices.h"
#include "engine/net/Http.h"
#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "engine/storage/Settings.h"
#include "net/DeviceAccess.h"
#include "net/JWMainVisualDownLoader.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "net/SmartBeatManager.h"
#include "net/ZKNetConnection.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"
#include "util/SettingsFile.h"
#include "util/comController.h"

namespace {

constexpr int groupTag = 1234, doorTag = 301, cursorTag = 2001, miniGameTag = 5678;
/// In the host of the turning pictures: the one that goes and the one that comes.
constexpr int oldVisualTag = 1001, visualTag = 1002;
constexpr int visualTicks = 300; // ten seconds
constexpr float visualFade = 1;
// Counts the silent repeats after the first try: four requests fail before the player is asked.
constexpr int movieRetries = 3;
// 256 << 20 is 268,435,456 bytes, or 256 MiB.
constexpr std::size_t largestMovie = 256 << 20;

constexpr char agreementKey[] = "READ_USER_AGREEMENT";

/// Which request has been answered.
enum Tag { sessionMade = 200, poolRead = 201, loggedIn = 202, tutorialRead = 203, tutorialStarted = 204 };

constexpr char settingsName[] = "LoadingSceneSetting.conf";

} // namespace

Ref<Scene> LoadingScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<LoadingScene>());
	return scene;
}

bool LoadingScene::init()
{
	SoundManager::sharedInstance()->playBGM(bgm::title);
	agreementRead_ = comController::getDictParamInt(SettingsFile(settingsName).read(), agreementKey);
	// Must be in place before a download starts, because one with nothing left to do may report
	// its end at once.
	QVDownloadManager::getInstance().fileTarget = {{this, &LoadingScene::downloadSuccess},
	                                               {this, &LoadingScene::downloadError}};
	setBackKeyEnabled(true);
	return true;
}

void LoadingScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();

	// The layout comes first, since everything below looks up its widgets in it.
	group_ = ui::addLayout(*this, "1_2_1_loading", 0, groupTag);
	bindButtons();

	readTitleImages();
	showTitleImages();
	schedule({this, &LoadingScene::updateMainVisual}, 1.f / 30);

	// Made before the first `setStep`, which can run straight through to `showStartPanel`, where
	// this light is played.
	buttonLight_ = shows::createPlain("1_2_1_btn_anim");
	buttonLight_->setPosition(320, 110);
	addChild(buttonLight_);
	buttonLight_->play("ready");

	// `takeGivenUp` stands first so that it is called with or without a player. If a download was
	// given up, a known player sees the start panel immediately, and the download waits until
	// start is pressed.
	isDownloadDue_ = QVDownloadManager::getInstance().takeGivenUp() && AppUtil::hasUserID();
	if (isDownloadDue_)
		setStep(startPanel);
	else
		startDownloads();
	scheduleUpdate();
}

void LoadingScene::onExit()
{
	QVDownloadManager& downloads = QVDownloadManager::getInstance();
	// Another scene may have put in its own callbacks by now, as a new LoadingScene does in
	// `init`; those must stay.
	if (downloads.fileTarget.onSuccess.getTarget() == this)
		downloads.fileTarget = {};
	// A request still under way means that its reply, which would have reset this, hasn't come
	// yet.
	if (movieRequest_)
		KamoronExt::DeviceAccess::setSleep(0);
	// The small game may still be running when the scene is left, and then `onMiniGameEnd` has not
	// taken the observer away.
	notices::ignore(this, MiniGameScene::exitNotice);
	Layer::onExit();
}

void LoadingScene::keyBackClicked()
{
	// The question about quitting is held back once the login has begun or while another popup is
	// open.
	if (isProcessStarted_ || DialogLayer::isShowedPopup() || UIWidgetUtil::isShowedKamoStudioBasePopup() ||
	    !WithFooterScene::getBackKeyEnable())
		return;
	DialogLayer::createEndDialog()->show();
}

void LoadingScene::bindButtons()
{
	UIWidgetUtil::setButtonSelector(group_, "btn_googleplus", {this, &LoadingScene::onGooglePlus});
	UIWidgetUtil::setButtonSelector(group_, "btn_googleplus_logout", {this, &LoadingScene::onGooglePlaySignOutPush});
	UIWidgetUtil::setButtonSelector(group_, "btn_next", {this, &LoadingScene::onMainVisualNext});
	UIWidgetUtil::setButtonSelector(group_, "btn_prev", {this, &LoadingScene::onMainVisualPrev});
	// Both start panels hold buttons of the same names, so the search begins at each panel; from
	// the whole group it couldn't tell them apart.
	for (const char* const panel : {"img_start_firsttime", "img_start_usual"}) {
		UIWidgetUtil::setButtonSelector(find(panel), "btn_start", {this, &LoadingScene::onStart});
		UIWidgetUtil::setButtonSelector(find(panel), "btn_recovery_resource",
		                                {this, &LoadingScene::onRecoveryResource});
	}
	UIWidgetUtil::setButtonSelector(find("img_start_firsttime"), "btn_transfer", {this, &LoadingScene::onTransferGame});
	UIWidgetUtil::setButtonSelector(group_, "btn_minigame", {this, &LoadingScene::onMiniGameStart});
}

// --- the steps -------------------------------------------------------------------------------------------------------

void LoadingScene::setStep(int step)
{
	LOG_INFO("LoadingScene::setStep %d->%d", step_, step);
	// Set before the switch, because the cases below may call `setStep` again before they return,
	// and the inner call's step has to be the one that stays.
	step_ = step;
	// Everything that belongs to a step is hidden first; the new step then uncovers what it needs.
	for (const char* const name : {"img_contents_check", "img_start_firsttime", "img_start_usual", "img_loading",
	                               "btn_googleplus", "btn_googleplus_logout"})
		UIWidgetUtil::setVisible(group_, name, false);
	UIWidgetUtil::setVisible(group_, "img_bg", true);

	switch (step) {
	case resourceDownload:
		if (AppUtil::hasUserID()) {
			// Has to come before the download starts. If that ends at once, the start panel is
			// already up on return, and showing the bar then would lay it over the panel.
			showProgress(0);
			QVDownloadManager::getInstance().startDownloadFile(); // may end, and go on to the next step, at once
		} else {
			LOG_INFO("リソースダウンロード");
			LOG_INFO("リソースダウンロードはチュートリアル中にやる");
			setStep(startPanel);
		}
		break;
	case startPanel:
		showStartPanel();
		break;
	case movieDownload:
		LOG_INFO("ムービーダウンロード");
		startMovieDownload(false);
		break;
	}
}

void LoadingScene::startDownloads()
{
	// Cleared so that the next press on start goes on to agreement and login instead of
	// downloading again.
	isDownloadDue_ = false;
	// Without a name in the version file there is no movie to fetch.
	const QVDownloadManager& downloads = QVDownloadManager::getInstance();
	// With a known name and no file the movie comes first, and its reply leads on to the files. If
	// the movie is there, the files start directly.
	setStep(downloads.hasMovieFile() || downloads.getMovieFileName().empty() ? resourceDownload : movieDownload);
}

void LoadingScene::showStartPanel()
{
	// A game begun during the downloads learns here that they are over; one begun later is told in
	// `onMiniGameStart`.
	if (MiniGameScene* const game = getMiniGame())
		game->setStartLayerSkip(true);
	UIWidgetUtil::setVisible(group_, AppUtil::hasUserID() ? "img_start_usual" : "img_start_firsttime", true);
	buttonLight_->play("anim1");
	const std::string code = settings::getText("transfer_code");
	UIWidgetUtil::setLabel(group_, "txt_transfer_code", code.empty() ? "パスワード未設定" : code);
	showSignIn(KamoronExt::DeviceAccess::isGooglePlaySignIn());
}

void LoadingScene::update(float)
{
	const QVDownloadManager& downloads = QVDownloadManager::getInstance();
	if (step_ == resourceDownload && downloads.isRunning()) {
		showProgress(downloads.getTotalProgress());
	} else if (step_ == movieDownload && movieRequest_) {
		const int size = downloads.getMovieSize();
		// The size is 0 or less while unknown, which would spoil the division. With 30 of 120
		// million bytes received this gives 25, shown as "25.0" with the bar at 0.25.
		showProgress(size > 0 ? float(movieRequest_->getReceived()) / float(size) * 100 : 0);
	}
}

void LoadingScene::showProgress(float percent)
{
	// More bytes may arrive than the stated size, so the value is held to 0 to 100 before the bar
	// gets it as 0 to 1.
	percent = std::clamp(percent, 0.f, 100.f);
	UIWidgetUtil::setVisible(group_, "img_loading", true);
	UIWidgetUtil::setBar(group_, "img_bar_loading", percent / 100);
	UIWidgetUtil::setLabel(group_, "txt_percent_num", format("%.1f", percent));
}

// --- downloads -------------------------------------------------------------------------------------------------------

void LoadingScene::downloadSuccess()
{
	JXPurgeScene::purge(); // what was read before the new files came
	setStep(startPanel);
}

void LoadingScene::downloadError()
{
	askForRetry({this, &LoadingScene::onRetry});
}

void LoadingScene::onRetry()
{
	// The step is still `resourceDownload`, so `update` carries on with the bar by itself.
	showProgress(0);
	QVDownloadManager::getInstance().startDownloadFile(true);
}

void LoadingScene::askForRetry(DialogLayer::Answer onYes)
{
	// Both kinds of download share the answer no, in spite of its handler's name; only yes
	// differs.
	DialogLayer::createYesNoMiddle("通信エラー", RefusedRequest::retryText, onYes,
	                               {this, &LoadingScene::onMovieErrorNO})
	    ->show();
}

void LoadingScene::startMovieDownload(bool isRetry)
{
	// A first try, or one the player asked for, starts the count afresh; automatic repeats add to
	// it.
	movieRetries_ = isRetry ? movieRetries_ + 1 : 0;
	// Paired with setSleep(0), which follows in the reply, or in `onExit` if the scene is left
	// before that.
	KamoronExt::DeviceAccess::setSleep(1);
	showProgress(0);
	movieRequest_ = HttpRequest::create();
	movieRequest_->setUrl(QVDownloadManager::getInstance().getMovieURL());
	movieRequest_->setMostBytes(largestMovie);
	movieRequest_->setReply({this, &LoadingScene::callbackMovieHttpRequest});
	http::send(movieRequest_);
	LOG_INFO("DL %s", movieRequest_->getUrl().c_str());
}

void LoadingScene::callbackMovieHttpRequest(HttpRequest*, HttpReply* reply)
{
	KamoronExt::DeviceAccess::setSleep(0);
	// Released before anything else starts: `update` stops reading its progress, `onExit` no
	// longer counts it as running, and a repeat can put its own request here.
	movieRequest_ = nullptr;
	// An empty body or a failed write counts as a failure just like a lost connection, and falls
	// through to the retries below.
	if (reply->success && !reply->body.empty()) {
		LOG_INFO("MOVIE DL END");
		if (files::write(QVDownloadManager::getInstance().getMovieSavedPath(), reply->body)) {
			LOG_INFO("fwrite %zu", reply->body.size());
			setStep(AppUtil::hasUserID() ? resourceDownload : startPanel);
			return;
		}
	}
	if (movieRetries_ < movieRetries)
		startMovieDownload(true);
	else
		askForRetry({this, &LoadingScene::onMovieErrorOK});
}

void LoadingScene::onMovieErrorOK()
{
	startMovieDownload(false);
}

void LoadingScene::onMovieErrorNO()
{
	QVDownloadManager::getInstance().giveUp();
}

// --- the turning pictures --------------------------------------------------------------------------------------------

void LoadingScene::readTitleImages()
{
	const std::string path = JWMainVisualDownLoader::getMainVisualVersionFilePath();
	// The list is keyed "0", "1", "2" and so on. Entries whose picture isn't in the cache yet are
	// skipped: with three entries and the second file missing, two pictures turn. Without a list
	// there are none.
	if (const Ref<Dictionary> list = files::exists(path) ? propertyList::read(path) : nullptr)
		for (int i = 0; i < list->size(); ++i)
			if (const auto address = comController::getDictParamString(list, std::to_string(i)))
				if (const auto picture = JWMainVisualDownLoader::convertUrlToCacheDir(*address);
				    picture && files::exists(*picture))
					visuals_.push_back(*picture);
}

void LoadingScene::showTitleImages()
{
	// With no downloaded picture the host keeps showing its own; otherwise it is made transparent
	// behind the ones added to it.
	if (Widget* const host = find("img_main_visual"))
		host->setOpacity(visuals_.empty() ? 255 : 0);
	nextVisual();

	showArrows(true);
	Widget* const root = find("1_2_1_loading");
	if (visuals_.size() < 2 || !root)
		return;
	const auto getZ = [&](const char* name) { return find(name) ? find(name)->getZOrder() : 0; };
	const Ref<Armature> cursor = shows::createPlain("1_2_1_cursor_anim");
	cursor->play("anim1");
	// One above the higher of the two buttons: with orders 3 and 5 the cursor gets 6. A missing
	// button counts as 0.
	root->addNode(cursor, std::max(getZ("btn_next"), getZ("btn_prev")) + 1, cursorTag);
}

void LoadingScene::showArrows(bool show)
{
	// The number of pictures is checked here, so callers can simply ask for the arrows again, as
	// the end of the small game does, without showing them for a single picture.
	show = show && visuals_.size() > 1;
	UIWidgetUtil::setVisible(group_, "btn_next", show);
	UIWidgetUtil::setVisible(group_, "btn_prev", show);
	if (const Widget* const root = find("1_2_1_loading"))
		if (Node* const cursor = root->getNodeByTag(cursorTag))
			cursor->setVisible(show);
}

void LoadingScene::updateMainVisual(float)
{
	// The counter stands still during the small game, so the pictures don't turn behind it.
	if (getMiniGame())
		return;
	if (++visualTicks_ > visualTicks) {
		visualTicks_ = 0;
		isNextVisual_ = true;
	}
	// A lone picture is put up once and then stays, as there is nothing to fade to.
	if (isNextVisual_ && (isFirstVisual_ || visuals_.size() > 1))
		nextVisual();
}

void LoadingScene::onMainVisualNext()
{
	// Starts the ten seconds again, so that the timer doesn't turn the picture right after the
	// player did. The change itself happens at the next tick.
	visualTicks_ = 0;
	isNextVisual_ = true;
}

void LoadingScene::onMainVisualPrev()
{
	// The same request as for next; the direction is noted separately and used up in
	// `createVisual`.
	onMainVisualNext();
	isPreviousVisual_ = true;
}

void LoadingScene::nextVisual()
{
	isNextVisual_ = false;
	Widget* const host = find("img_main_visual");
	if (visuals_.empty() || !host)
		return;
	// A press during a fade would otherwise leave a third picture in the host. The one already
	// going is dropped, and the current one takes over its tag.
	host->removeNodeByTag(oldVisualTag);
	if (Node* const old = host->getNodeByTag(visualTag)) {
		old->setTag(oldVisualTag);
		// Ends a fade-in that may still be running and would work against the fade-out.
		old->stopAllActions();
		old->runAction(fadeOut(visualFade));
	}
	const Ref<Node> visual = createVisual();
	visual->setPosition(host->getOwnRect().getOrigin());
	// Order -1 keeps the pictures below the small game, which is added at 0.
	host->addNode(visual, -1, visualTag);
	if (!isFirstVisual_) {
		visual->setOpacity(0);
		visual->runAction(fadeIn(visualFade));
	}
	isFirstVisual_ = false;
}

Ref<Node> LoadingScene::createVisual()
{
	const int count = int(visuals_.size());
	// Going back adds count - 1, because a negative left side of % would give a negative index.
	// With three pictures, back from 0 is (0 + 2) % 3 = 2, and on from 2 is (2 + 1) % 3 = 0. The
	// count can't be 0, since `nextVisual` returns before that.
	visual_ = (visual_ + (isPreviousVisual_ ? count - 1 : 1)) % count;
	isPreviousVisual_ = false;
	const std::string& path = visuals_[std::size_t(visual_)];
	LOG_INFO("createVisual (%s)", path.c_str());
	Ref<Sprite> sprite = Sprite::create(path);
	// A file that can't be read as a picture gives an empty sprite, so the turning goes on and the
	// caller needs no null check.
	if (!sprite)
		sprite = Sprite::create();
	sprite->setAnchorPoint(0, 0);
	return sprite;
}

// --- the game in their place -----------------------------------------------------------------------------------------

MiniGameScene* LoadingScene::getMiniGame() const
{
	// The node in the host is itself the record of whether the game runs; no separate flag has to
	// be kept in step.
	const Widget* const host = find("img_main_visual");
	return host ? as<MiniGameScene>(host->getNodeByTag(miniGameTag)) : nullptr;
}

void LoadingScene::onMiniGameStart()
{
	Widget* const host = find("img_main_visual");
	if (!host || getMiniGame())
		return;
	const Ref<MiniGameScene> game = make<MiniGameScene>();
	game->setStartLayerSkip(step_ == startPanel);
	// Cancels the host's own position: for a host at (40, 300) the game is placed at (-40, -300).
	game->setPosition(-host->getPosition());
	// The sign-in button stays usable during the game, so its area is left out of the game's
	// touches; `showSignIn` passes on any change.
	game->setTouchIgnoreRect(signInRect_);
	host->addNode(game, 0, miniGameTag);
	UIWidgetUtil::setVisible(group_, "btn_minigame", false);
	showArrows(false);
	notices::observe(MiniGameScene::exitNotice, {this, &LoadingScene::onMiniGameEnd});
}

void LoadingScene::onMiniGameEnd()
{
	notices::ignore(this, MiniGameScene::exitNotice);
	if (MiniGameScene* const game = getMiniGame())
		game->removeFromParent();
	UIWidgetUtil::setVisible(group_, "btn_minigame", true);
	showArrows(true);
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void LoadingScene::onRecoveryResource()
{
	DialogLayer::createYesNoMiddle("リソース修復", "データをダウンロードし直しますか？",
	                               {this, &LoadingScene::onRecoveryYes}, {})
	    ->show();
}

void LoadingScene::onRecoveryYes()
{
	Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::dataReset));
}

void LoadingScene::onTransferGame()
{
	Stage::get().replaceScene(TakeOverCodeScene::scene());
}

LoadingScene* LoadingScene::getSceneInstance()
{
	// Null when the stage isn't open or another scene runs, so a sign-in that is answered after
	// the title was left has no effect.
	return UIWidgetUtil::searchNodeType<LoadingScene>(Stage::isOpen() ? Stage::get().getRunningScene() : nullptr);
}

void LoadingScene::stOnGooglePlaySignIn()
{
	if (LoadingScene* const title = getSceneInstance())
		title->onGooglePlaySignIn();
}

void LoadingScene::onGooglePlus()
{
	KamoronExt::DeviceAccess::onGooglePlayLogin();
}

void LoadingScene::onGooglePlaySignIn()
{
	showSignIn(true);
}

void LoadingScene::onGooglePlaySignOutPush()
{
	// Signing out switches the buttons at once, while signing in waits for `stOnGooglePlaySignIn`.
	KamoronExt::DeviceAccess::onGooglePlayLogout();
	showSignIn(false);
}

void LoadingScene::showSignIn(bool isSignedIn)
{
	UIWidgetUtil::setVisible(group_, "btn_googleplus", !isSignedIn);
	UIWidgetUtil::setVisible(group_, "btn_googleplus_logout", isSignedIn);
	// Measured for the button that has just become visible. If the layout lacks it, the last area
	// is kept.
	if (const Widget* const button = find(isSignedIn ? "btn_googleplus_logout" : "btn_googleplus"))
		signInRect_ = UIWidgetUtil::getBoundingBox(button, true);
	if (MiniGameScene* const game = getMiniGame())
		game->setTouchIgnoreRect(signInRect_);
}

// --- agreement -------------------------------------------------------------------------------------------------------

void LoadingScene::onStart()
{
	if (AppUtil::getUserID() != "")
		return onStartConfirmed();
	// There is a player here, but who he is can't be read any more.
	DialogLayer::createYesNoMiddle("データ読み込みエラー",
	                               "プレイヤーデータを読み込めませんでした。\n新しいデータではじめますか？\n\n"
	                               "※引き継ぎコードをお持ちの方は、\n「引き継ぎ」からデータを戻せます。",
	                               {this, &LoadingScene::onStartConfirmed}, {})
	    ->show();
}

void LoadingScene::onStartConfirmed()
{
	buttonLight_->play("ready");
	// A postponed download goes before the agreement and the login. It ends at the start panel,
	// where the player presses start once more.
	if (isDownloadDue_)
		startDownloads();
	else if (agreementRead_ < 1)
		popupAgreementDialog();
	else
		startProcess();
}

void LoadingScene::popupAgreementDialog()
{
	Scene* const scene = Stage::get().getRunningScene();
	// The dialog hangs on the running scene under its tag, which also serves to stop a second
	// press from opening another.
	if (scene->getChildByTag(AgreementDialog::dialogTag))
		return;
	SoundManager::sharedInstance()->playSE(se::window);
	const Ref<AgreementDialog> dialog = AgreementDialog::create();
	dialog->setDialogWithViewName(getLayoutFile("1_3_9_dialog"));
	scene->addChild(dialog, 0, AgreementDialog::dialogTag);
	UIWidgetUtil::setButtonSelector(dialog->getLayoutGroup(), "btn_ok",
	                                {this, &LoadingScene::onAgreementDialogYesButton});
	UIWidgetUtil::setButtonSelector(dialog->getLayoutGroup(), "btn_article",
	                                {this, &LoadingScene::onAgreementDialogTextButton});
}

void LoadingScene::closeAgreementDialog()
{
	Stage::get().getRunningScene()->removeChildByTag(AgreementDialog::dialogTag);
}

void LoadingScene::onAgreementDialogYesButton()
{
	// The answer isn't stored here; `startProcess` does that once the login is under way.
	closeAgreementDialog();
	startProcess();
}

void LoadingScene::onAgreementDialogTextButton()
{
	UserAgreementLayer::create()->show();
}

void LoadingScene::saveSettingDictionary()
{
	if (agreementRead_ > 0)
		return;
	const SettingsFile store(settingsName);
	// Read again before writing, so that other values in the same file survive.
	const Ref<Dictionary> values = store.read();
	values->set(agreementKey, "1");
	agreementRead_ = 1;
	store.write(*values);
}

// --- the login -------------------------------------------------------------------------------------------------------

void LoadingScene::startProcess()
{
	// Guards against a second chain of requests. It is released in `onHttpError`; after success
	// the scene is left.
	if (isProcessStarted_)
		return;
	isProcessStarted_ = true;
	isLoginDone_ = isPreReadDone_ = isTutorialRestart_ = false;
	// A known player sees the door close first, and its event sends the first request. A new
	// player has no door and the request goes out directly.
	if (AppUtil::hasUserID())
		startTipsLoading();
	else
		QVAPIHelper::callStartTutorial({this, &LoadingScene::onHttpSuccess}, {this, &LoadingScene::onHttpError},
		                               tutorialStarted);
	saveSettingDictionary();
}

void LoadingScene::startTipsLoading()
{
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::create();
	door->setTipsEnabled(true);
	door->setOwner({this, &LoadingScene::onDoorLoadingEvent});
	addChild(door, 1, doorTag);
}

void LoadingScene::onDoorLoadingEvent(ProgressLoadingLayer*, ProgressLoadingEvent event)
{
	// The first request waits until the door covers the screen. Any other event leads to
	// `changePageTutorial`, which does nothing unless all three flags are set, so after an error
	// the title simply appears again.
	if (event == ProgressLoadingEvent::closed)
		QVAPIHelper::callCreateSession(readUUID(), {this, &LoadingScene::onHttpSuccess},
		                               {this, &LoadingScene::onHttpError}, sessionMade);
	else
		changePageTutorial();
}

void LoadingScene::onHttpSuccess()
{
	const Callback<> onSuccess(this, &LoadingScene::onHttpSuccess), onError(this, &LoadingScene::onHttpError);
	// The usual chain is session, data pool, login. For a player still in the tutorial the last is
	// replaced by reading the progress. A new player has a single request, after which the opening
	// movie plays.
	switch (ZKNetConnection::getInstance().requestTag) {
	case sessionMade:
		QVAPIHelper::callDatapool(onSuccess, onError, poolRead);
		break;
	case poolRead:
		SmartBeatManager::setUserInfo();
		if (dataPool().getInt("pc.is_tutorial") == 1)
			QVAPIHelper::callTutorialProgressCurrent(onSuccess, onError, tutorialRead);
		else
			QVAPIHelper::callLogin(onSuccess, onError, loggedIn);
		break;
	case loggedIn:
		isLoginDone_ = true;
		// The login leaves straight from here, without the door being asked to finish; only the
		// tutorial's way goes through `changePage`.
		SceneController::sharedController().setNextGameStartScene();
		break;
	case tutorialRead:
		isLoginDone_ = true;
		changePageSakiyomiOFF();
		break;
	case tutorialStarted:
		SoundManager::sharedInstance()->playBGM(bgm::none);
		Stage::get().replaceScene(MoviePlayScene::scene(TargetScenes::tutorial, false));
		break;
	}
}

void LoadingScene::onHttpError()
{
	// Must be cleared before the door is dealt with: without one, `closeDoorLoading` goes directly
	// to `changePageTutorial`, which would change the scene if the flags were still set.
	isLoginDone_ = isPreReadDone_ = isTutorialRestart_ = false;
	isProcessStarted_ = false;
	buttonLight_->play("anim1");
	closeDoorLoading();
}

void LoadingScene::changePageSakiyomiOFF()
{
	LOG_INFO("changePageSakiyomiOFF");
	// Nothing is read ahead on this way, so that part counts as done and `changePage` can go on at
	// once.
	isTutorialRestart_ = isPreReadDone_ = true;
	changePage();
}

void LoadingScene::changePage()
{
	if (!isLoginDone_ || !isPreReadDone_)
		return;
	if (isTutorialRestart_)
		closeDoorLoading();
	else
		SceneController::sharedController().setNextGameStartScene();
}

void LoadingScene::closeDoorLoading()
{
	// With a door the change of scene waits for its event; without one nobody would send it, so
	// the next step is called here.
	if (auto* const door = getChildByTag<ProgressLoadingLayer>(doorTag))
		door->finishLoading();
	else
		changePageTutorial();
}

void LoadingScene::changePageTutorial()
{
	LOG_INFO("changePageTutorial %d %d %d", isLoginDone_, isPreReadDone_, isTutorialRestart_);
	// Reached after failures too, where the cleared flags keep the player on the title.
	if (isLoginDone_ && isPreReadDone_ && isTutorialRestart_)
		SceneController::sharedController().setNextGameStartScene();
}
