/*
 * Plays the game through a robot that finds and taps widgets by name. run walks a fixed table of
 * stops from the logo to the home page; visitPages then opens the hub's pages one after the other.
 * Both wait with until, which runs frames until a test holds, and both keep place_ up to date, so
 * that it names the screen where they got stuck.
 */
#include "Classes/Tour.h"

#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "Classes/WithFooterScene/PageFactory.h"
#include "Classes/WithFooterScene/SpPage/SpPageLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/ui/EditBox.h"
#include "net/QVAPIHelper.h"

#include <unistd.h>

/// A screen: it is there when this widget shows. Then the player presses a button.
struct Tour::Stop {
	const char *name, *shows, *press;
	void (Tour::*before)() = nullptr;
};

bool Tour::run()
{
	// An empty button name means that nothing is tapped at the end of the stop. The login bonus is
	// left by its own method, and home is the last stop.
	static constexpr Stop stops[] = {
	    {"title of a new player", "btn_transfer", "btn_start"},
	    {"agreement", "btn_article", "btn_ok"},
	    {"name", "txt_cord_1", "btn_ok", &Tour::typeName},
	    {"confirmation", "btn_yes", "btn_yes"},
	    {"title", "txt_transfer_code", "btn_start"},
	    {"login bonus", "1_4_1_login_bonus", "", &Tour::takeLoginBonus},
	    {"home", "btn_mypage", "", &Tour::closeDialogs},
	};

	place_ = "logo";
	robot_.frames(10);
	save();
	for (const Stop& stop : stops) {
		place_ = stop.name;
		if (!until([&] { return robot_.find(stop.shows) != nullptr; })) {
			save(); // what stands in its place
			return false;
		}
		robot_.seconds(1.5); // what fades or grows stands then
		// Runs before the picture, so that it shows the typed name, or the home page without its
		// dialogs. After the login bonus the picture is that of the notice, as takeLoginBonus has
		// changed place_.
		if (stop.before)
			(this->*stop.before)();
		save();
		if (*stop.press && !robot_.tap(stop.press))
			return false;
	}
	return true;
}

bool Tour::visitPages()
{
	static constexpr int firstTutorialPage = 1000000; // those belong to the tutorial's scenes
	static constexpr int anySpecialPage = 1;
	QVAPIHelper::callGetSpPage(anySpecialPage, {}, {}, -1);
	for (const int id : PageFactory::getPageIDs()) {
		// Leaves the loop instead of skipping, so it counts on the IDs coming in ascending order.
		if (id >= firstTutorialPage)
			break;
		place_ = format("page %d", id);
		WithFooterScene& hub = *WithFooterScene::getInstance();
		// The page is changed only when no request runs and no fade is under way, so the answer to
		// the request above is waited for too.
		if (!until([&] { return http::getRunningCount() == 0 && !hub.isFading(); }))
			return false;
		hub.setPage(id);
		if (!until(
		        [&] { return !hub.isFading() && hub.getPage() && hub.getPage()->getWithFooterSceneNowPageID() == id; }))
			return false;
		// Until here the place was the number, for instance "page 12", which is what a failure
		// reports; the picture gets the name of the class.
		place_ = hub.getPage()->getClassName();
		robot_.seconds(1.5);
		closeDialogs();
		save();
	}
	return true;
}

bool Tour::until(const std::function<bool()>& test)
{
	static constexpr double mostSeconds = 60;
	// The test comes before the frame, so one that holds already costs no frame.
	for (const double end = clock::getSteadySeconds() + mostSeconds; !test(); robot_.frames()) {
		if (clock::getSteadySeconds() >= end)
			return false;
		if (onFrame)
			onFrame();
		// While requests run, a millisecond of sleep per frame keeps the loop from taking up the
		// processor.
		if (http::getRunningCount() > 0)
			usleep(1000);
	}
	return true;
}

void Tour::takeLoginBonus()
{
	static constexpr double stampSeconds = 2, tapSeconds = 0.5;
	static constexpr Point middle{320, 480};
	robot_.seconds(stampSeconds);
	save();
	// The result isn't looked at: after a minute without the home page the tour goes on to the
	// next wait.
	until([&] {
		if (!robot_.tap("btn_next"))
			robot_.tap(middle); // later the whole screen is the button
		robot_.seconds(tapSeconds);
		return robot_.find("btn_mypage") != nullptr;
	});
	place_ = "notice";
	until([&] { return robot_.find("btn_ok") != nullptr; });
	robot_.seconds(tapSeconds);
}

void Tour::closeDialogs()
{
	static constexpr int most = 30;
	static constexpr double seconds = 1.5; // to the next one, if there is one
	// The limit ends the loop even if dialogs keep coming: 30 rounds of 1.5 seconds make 45
	// seconds.
	for (int i = 0; i < most; ++i) {
		if (UIWidgetUtil::isExistNode<InfomationLayer>(robot_.stage().getRunningScene()))
			robot_.back();
		else if (!robot_.tap("btn_ok") && !robot_.tap("btn_close") && !robot_.tap("btn_no"))
			return;
		robot_.seconds(seconds);
	}
}

void Tour::save()
{
	if (folder_.empty())
		return;
	files::makeFolder(folder_);
	// The count rises first and is never set back, so the first file is "01 logo.png" and the
	// pages follow on from the stops.
	robot_.save(folder_ + "/" + format("%02d ", ++pictures_) + place_ + ".png");
}

void Tour::typeName()
{
	if (auto* const box = UIWidgetUtil::searchNodeType<EditBox>(robot_.stage().getRunningScene())) {
		// The tap into the middle of the box opens it for input, and the return at the end closes
		// it.
		robot_.tap(box->toWorld(box->getOwnRect().getCenter()));
		robot_.type("織田信長");
		robot_.pressReturn();
	}
}
