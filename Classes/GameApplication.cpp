/*
 * Ties the program's services to the life of its window. The constructor hooks into the stage and
 * the phone's side and installs the screens; applicationDidFinishLaunching then loads the test
 * player and starts the first scene and the services. From there on the stage's onShown leads to
 * the background and foreground methods, which halt and resume the stage, the sound and the
 * downloads. The destructor takes the stage's hooks away again.
 */
#include "Classes/GameApplication.h"

#include "Classes/Debug/Data/DataPoolTest.h"
#include "Classes/GameScreens.h"
#include "Classes/TitleScene/LoadingScene.h"
#include "Classes/TitleScene/MoviePlayScene.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/LocalNotificationManager.h"
#include "device/AdTracking.h"
#include "device/Options.h"
#include "engine/base/Notices.h"
#include "engine/scene/Stage.h"
#include "net/DeviceAccess.h"
#include "net/ImageDownloadManager.h"
#include "net/KamoronExt.h"
#include "sound/SoundManager.h"

void GameApplication::setServer(const std::string& address)
{
	namespace options = device::options;
	static constexpr std::string_view usual = "http://127.0.0.1:8157";
	// Swaps the beginning of each default for the given server and keeps the path behind it. The
	// cut goes by length alone, 21 characters, so each default has to begin with the usual
	// address; a shorter one would make substr throw. The last argument 0 leaves a variable that
	// is already set as it is.
	for (const device::Option& option : {options::loginHost, options::developmentAddress, options::dataPoolAddress,
	                                     options::defaultAddress, options::titlePicturesAddress, options::supportPage,
	                                     options::testPage, options::storePage, options::gamePage})
		setenv(option.variable, (address + std::string(option.otherwise).substr(usual.size())).c_str(), 0);
}

/// The simulated player of the developers' pages.
static void loadTestPlayer()
{
	DataPoolTest& test = DataPoolTest::sharedInstance();
	// The player is made and written on the first run only. Reading follows in either case, so a
	// new player takes the same road as a stored one.
	if (!DataPoolTest::isExistSaveData()) {
		test.initAlphaSaveData();
		test.writeAlphaSaveData();
	}
	test.readAlphaSaveData();
}

GameApplication::GameApplication()
{
	Stage& stage = Stage::get();
	// The function holds a bare pointer to this object, which is why the destructor has to clear
	// it.
	stage.onShown = [this](bool isShown) {
		if (isShown)
			applicationWillEnterForeground();
		else
			applicationDidEnterBackground();
	};
	stage.onContextLost = onContextLost;

	// Must come before applicationDidFinishLaunching, which starts the first scene through
	// Screens::get.
	GameScreens::install();

	KamoronExt::listen(
	    [](int result) {
		    // A result that arrives when no movie scene exists is dropped.
		    if (MoviePlayScene* const movie = MoviePlayScene::getInstance())
			    movie->onFinishMovie(result);
	    },
	    LoadingScene::stOnGooglePlaySignIn);
}

GameApplication::~GameApplication()
{
	// The stage may have been closed before this object goes; then there is nothing to unhook.
	if (Stage::isOpen()) {
		Stage::get().onShown = nullptr;
		Stage::get().onContextLost = nullptr;
	}
}

bool GameApplication::applicationDidFinishLaunching()
{
	LOG_DEBUG("ad tracking starts");
	device::adTracking::sendConversion("default");
	device::adTracking::startSession();
	LOG_DEBUG("ad tracking has started");

	loadTestPlayer();
	Screens::get().restart();
	Stage::get().setMostTouches(1);
	Stage::get().guardDoubleTaps(true);
	ImageDownloadManager::getInstance(); // begins its work
	KamoronExt::DeviceAccess::registerGCM(device::options::pushSenderId.get());
	LocalNotificationManager::applicationDidFinishLaunching();
	LOG_INFO("applicationDidFinishLaunching showBackgroundViewJni");
	showBackgroundViewJni();
	return true;
}

void GameApplication::applicationDidEnterBackground()
{
	Stage::get().stop();
	SoundManager::sharedInstance()->soundSystemSuspend();
	LocalNotificationManager::applicationDidEnterBackground();
	ImageDownloadManager::getInstance().applicationDidEnterBackground();
	if (screenBattle* const battle = screenBattle::sharedInstance())
		battle->resume();
	notices::post("event_come_to_background");
}

void GameApplication::applicationWillEnterForeground()
{
	LocalNotificationManager::applicationWillEnterForeground();
	Stage::get().start();
	SoundManager::sharedInstance()->soundSystemResume();
	ImageDownloadManager::getInstance().applicationWillEnterForeground();
	notices::post("render_texture_doublechk");
}

void GameApplication::applicationWillResignActive()
{
	// Only the sound rests here; the stage, the downloads and the notifications go on.
	SoundManager::sharedInstance()->soundSystemSuspend();
}

void GameApplication::applicationDidBecomeActive()
{
	SoundManager::sharedInstance()->soundSystemResume();
}

void GameApplication::onContextLost()
{
	// Sent after a lost context and not on each return to the window, for which
	// applicationWillEnterForeground posts a notice of its own.
	notices::post("event_come_to_foreground");
}
