/*
 * Shows a title with buttons for start, new game and transfer, adds a set of test buttons, and
 * runs the chain of requests that leads into the game. Answers on the way in come back to
 * onHttpSuccess, which reads the tag of the answered request and sends the next one: session, data
 * pool, then login or tutorial progress. The yes/no dialogs of the tests likewise share onYes,
 * which tells them apart by the tag that open has given them. Starting a new game has a handler of
 * its own and goes through a movie.
 */
#include "Classes/TitleScene/TitleScene.h"

#include "Classes/Debug/DebugTestLayer.h"
#include "Classes/SceneController.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/TitleScene/MoviePlayScene.h"
#include "Classes/TitleScene/TakeOverCodeScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Label.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Widgets.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "net/Screens.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"

namespace {

constexpr int groupTag = 300;
constexpr char buildLabel[] = "1.5.7/26408/b7ec869d9a3f/app15";

/// Which request has been answered.
enum Tag { sessionMade = 200, poolRead = 201, loggedIn = 202, tutorialRead = 203, developerSessionMade = 400 };
/// What a dialog has asked.
enum Asked { deletesIdentity = 100, makesDeveloperSession = 400, deletesDownloads = 500 };

// The tag is all that tells onYes which question was answered, so it is set before the dialog
// shows. Dialogs with only an OK keep the usual tag, as nobody asks for it.
void open(Ref<DialogLayer> dialog, int tag = DialogLayer::usualTag)
{
	dialog->setTag(tag);
	dialog->show();
}

} // namespace

Ref<Scene> TitleScene::scene()
{
	LOG_INFO("TitleScene::scene");
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<TitleScene>(), 0, 1);
	return scene;
}

bool TitleScene::init()
{
	addChild(Label::create("a", "", 10));
	// Must come first: the selectors, showStartButton and addTestButton all work on this group.
	group_ = ui::addLayout(*this, "1_3_1_game_start", 0, groupTag);
	UIWidgetUtil::setButtonSelector(group_, "btn_start", {this, &TitleScene::onStart});
	UIWidgetUtil::setButtonSelector(group_, "btn_new_deta", {this, &TitleScene::onNewGame});
	UIWidgetUtil::setButtonSelector(group_, "btn_transfer_data", {this, &TitleScene::onTransferGame});
	showStartButton();

	addTestButton({160, 80}, {this, &TitleScene::onDelete});
	addTestButton({480, 80}, {this, &TitleScene::onDebugLogin});
	addTestButton({320, 80}, {this, &TitleScene::onTestDownload});
	addTestButton({520, 160}, {this, &TitleScene::onTestMovie});

	const Ref<Label> build = Label::create(buildLabel, "", 30);
	build->setFillColor({0, 0, 0});
	build->setAnchorPoint(0, 1);
	build->setPosition(10, 920);
	addChild(build);
	return true;
}

// Shows exactly one of the two buttons, depending on whether this device has a user ID. It runs
// again after the identity was deleted, since the answer changes then.
void TitleScene::showStartButton()
{
	const bool hasPlayer = AppUtil::hasUserID();
	UIWidgetUtil::setVisible(group_, "btn_start", hasPlayer);
	UIWidgetUtil::setVisible(group_, "btn_new_deta", !hasPlayer);
}

void TitleScene::addTestButton(Point place, Callback<Widget*> tap)
{
	const Ref<Button> button = Button::create("btn_start_on.png", {}, {}, PictureFrom::frame);
	button->setPosition(place);
	// A picture 300 wide gets the scale 0.5. In the lower row the places lie 160 apart, which
	// leaves 10 between the buttons.
	button->setScale(150 / button->getSize().width); // so that they stand side by side
	button->setTouchable(true);
	button->setTap(tap);
	group_->addWidget(button);
}

// --- into the game ---------------------------------------------------------------------------------------------------

void TitleScene::onStart()
{
	QVAPIHelper::callCreateSession(readUUID(), {this, &TitleScene::onHttpSuccess}, {}, sessionMade);
}

void TitleScene::onHttpSuccess()
{
	const Callback<> next(this, &TitleScene::onHttpSuccess);
	const QVDataPool& pool = dataPool();
	// The callback has no argument, so the connection's tag has to say which answer this is.
	switch (ZKNetConnection::getInstance().requestTag) {
	case developerSessionMade:
		// The new key has to be stored before the chain goes on. If it can't be written, the
		// player is told and nothing more is requested.
		if (!writeUUID(pool.getString("uuid").value_or("")))
			return Screens::get().showNoRoom({});
		// With its key stored, a developer's session goes on like any other.
		[[fallthrough]];
	case sessionMade:
		QVAPIHelper::callDatapool(next, {}, poolRead);
		break;
	case poolRead:
		// The pool that has just arrived decides: 1 asks for the progress of the tutorial, any
		// other value logs in.
		if (pool.getInt("pc.is_tutorial") == 1)
			QVAPIHelper::callTutorialProgressCurrent(next, {}, tutorialRead);
		else
			QVAPIHelper::callLogin(next, {}, loggedIn);
		break;
	// Both paths end here; the controller chooses the scene to go on with.
	case loggedIn:
	case tutorialRead:
		SceneController::sharedController().setNextGameStartScene();
		break;
	}
}

void TitleScene::onNewGame()
{
	// The answer has a handler to itself, so the request needs none of the tags above.
	QVAPIHelper::callStartTutorial({this, &TitleScene::onHttpSuccessNewGame}, {}, -1);
}

void TitleScene::onHttpSuccessNewGame()
{
	Stage::get().replaceScene(MoviePlayScene::scene(TargetScenes::tutorial, true));
}

void TitleScene::onTransferGame()
{
	Stage::get().replaceScene(TakeOverCodeScene::scene());
}

// --- tests -----------------------------------------------------------------------------------------------------------

void TitleScene::onDelete()
{
	const std::string identity = readUUID().value_or("");
	if (identity.empty())
		return open(DialogLayer::createOK("テスト", "UUIDがありません"));
	// The whole key would let whoever sees the screen take the account over.
	static constexpr std::size_t shown = 4;
	// A key of 36 characters is cut at 32. The minimum keeps a key shorter than four from wrapping
	// the unsigned difference below zero, which would make substr throw; such a key is shown as it
	// is.
	const std::string end = identity.substr(identity.size() - std::min(identity.size(), shown));
	open(DialogLayer::createYesNo("テスト", "UUIDを削除します\n…" + end, {this, &TitleScene::onYes}, {}),
	     deletesIdentity);
}

void TitleScene::onTestDownload()
{
	open(DialogLayer::createYesNo("テスト", "リソース全削除テスト", {this, &TitleScene::onYes}, {}), deletesDownloads);
}

void TitleScene::onDebugLogin()
{
	open(DialogLayer::createOK("テスト", "テストIDが指定されていません。\nAppDefineのTEST_USER_IDに\n"
	                                     "ユーザー名かUUIDを指定してください。"));
}

void TitleScene::onTestMovie()
{
	ui::addToScene(DebugTestLayer::create());
}

void TitleScene::onYes(DialogLayer* dialog)
{
	LOG_INFO("TitleScene::onYes tag=%d", dialog->getTag());
	switch (dialog->getTag()) {
	case deletesIdentity:
		clearUUID();
		open(DialogLayer::createOK("テスト", "削除しました"));
		// The scene stays open, so the buttons must be chosen anew: without an identity the new
		// game takes the place of the start.
		showStartButton();
		break;
	case makesDeveloperSession:
		QVAPIHelper::callCreateSessionForDebug("", {this, &TitleScene::onHttpSuccess}, {}, developerSessionMade);
		break;
	case deletesDownloads:
		// The progress is reset before the logo scene opens, because that scene begins the launch
		// again.
		QVDownloadManager::getInstance().resetDownloadProgress();
		Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::launchInit));
		break;
	}
}
