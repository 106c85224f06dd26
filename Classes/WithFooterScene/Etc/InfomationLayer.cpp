/*
 * Shows a web page in the view that WebViewManager keeps, and turns the page's text messages into
 * actions. Opening builds a hidden backdrop and a loading layer, then loads the address from the
 * virtual createURL. The message of the finished page lifts the loading layer; messages that
 * leave, the close button and the back key all end in close(), after which one notice is posted.
 * Leaving the scene cancels the timers and gives the view back.
 */
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Etc/InfoProgressLayer.h"
#include "Classes/WithFooterScene/Etc/WebViewManager.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/ProgressLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "device/Options.h"
#include "device/PageAddress.h"
#include "engine/base/Notices.h"
#include "engine/scene/Label.h"
#include "engine/scene/Stage.h"
#include "net/DeviceAccess.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "net/SmartBeatManager.h"

namespace {

constexpr int backdropTag = 94837, frameTag = 94838;

constexpr std::string_view pageLink = "showPage/", browserLink = "browser/";

/// Where the keyword after "showPage/" leads: the notice that is posted.
struct InfoLinkKeyword {
	// The whole keyword or, with a number, what stands before it, slash included.
	std::string_view word;
	const char* notice;
	bool hasNumber = false; // which follows the word, and goes with the notice
};
// Plain words must match in full, so "quest" does not swallow "quest_gaiden" and the order of the
// rows is free.
constexpr InfoLinkKeyword keywords[] = {
    {"gacha", "EVENT_INFO_SHOWPAGE_GACHA"},
    {"union", "EVENT_INFO_SHOWPAGE_UNION"},
    {"castle", "EVENT_INFO_SHOWPAGE_CASTLE"},
    {"dataTransfer", "EVENT_INFO_SHOWPAGE_DATATRANS"},
    {"pushOption", "EVENT_INFO_SHOWPAGE_PUSHOPTION"},
    {"lobi", "EVENT_INFO_SHOWPAGE_LOBI"},
    {"quest", "EVENT_INFO_SHOWPAGE_QUEST"},
    {"quest_gaiden", "EVENT_INFO_SHOWPAGE_QUEST_GAIDEN"},
    {"exchange", "EVENT_INFO_SHOWPAGE_EXCHANGE"},
    {"union_reward", "EVENT_INFO_SHOWPAGE_SOKKO_REWARD"},
    {"castle_reward", "EVENT_INFO_SHOWPAGE_CASTLE_REWARD"},
    {"tokusetu/", "EVENT_INFO_SHOWPAGE_TOKUSETU", true},
    {"horomik_reward/", "EVENT_INFO_SHOWPAGE_HOROMIK_REWARD", true},
    {"MILE_TOP", "EVENT_INFO_SHOWPAGE_MILE_TOP"},
    {"EVENT_RANKING_REWARD", "EVENT_INFO_SHOWPAGE_EVENT_RANKING_REWARD"},
    {"MISSION_TOP", "EVENT_INFO_SHOWPAGE_EVENT_MISSION_TOP"},
};

void postClosed()
{
	notices::post("EVENT_CLOSE_INFOMATION");
}

} // namespace

// --- opening ---------------------------------------------------------------------------------------------------------

void InfomationLayer::show()
{
	LOG_INFO("InfomationLayer::show");
	const Ref<ColorLayer> backdrop = ColorLayer::create({0, 0, 0});
	// Stays hidden until progressEnd, which finds it by its tag.
	backdrop->setVisible(false);
	addChild(backdrop, 0, backdropTag);
	addChild(BackKeyBlock::create());
	progressStart();
	if (mode_ == Mode::news) {
		const Ref<LayoutGroup> frame = ui::addLayout(*this, "11_4_1_info", 1, frameTag);

		const Ref<Label> label = Label::create("最新のお知らせを取得しています。\n少々お待ち下さい。", "", 24);
		label->setAlign(Align::center);
		label->setPosition(320, 680);
		addChild(label, 2);
	}
	ui::addToScene(this);
	createWebView();
}

std::string InfomationLayer::createURL() const
{
	const std::string page = QVDownloadManager::getInstance().getAndroidInfoUrl();
	LOG_INFO("info_url:%s", page.c_str());
	if (!device::pageAddress::isWeb(page)) // a server names no file of this machine
		return "";
	const QVDataPool& pool = dataPool();
	// A value missing from the pool is sent as an empty parameter; the address keeps its form.
	return page + "?_user_id=" + pool.getString("cookie.user_id").value_or("") +
	       "&_token=" + pool.getString("cookie.token").value_or("") +
	       "&_appver=" + KamoronExt::DeviceAccess::getGameVersion();
}

void InfomationLayer::createWebView()
{
	WebViewManager& manager = WebViewManager::getInstance();
	manager.calcRectSize();
	const auto& [left, top, right, bottom] = mode_ == Mode::news ? manager.getInfoRect() : manager.getFullRect();
	const Ref<device::WebPage> view = manager.getWebView();
	// The listener is set before load, so that the messages about the start of loading already
	// find it.
	view->setDelegate({this, &InfomationLayer::callbackFromJS});
	view->setRect(left, top, right, bottom);
	// A virtual call: HelpLayer gives its own address here, and the rest of the way is shared.
	const std::string address = createURL();
	LOG_INFO("loadurl:%s", address.substr(0, address.find('?')).c_str()); // the rest may hold the login's token
	view->load(address);
}

void InfomationLayer::progressStart()
{
	InfoProgressLayer::create("通信中", InfoProgressLayer::animation)->show();
}

// Runs shortly after the page has finished, and once more from close(). The second run finds no
// loading layer and changes nothing; when the player leaves early, the run from close() is the one
// that counts.
void InfomationLayer::progressEnd()
{
	InfoProgressLayer::removeCurrentProgress();
	WebViewManager::getInstance().getWebView()->setVisible(true); // until now it would be a white sheet
	if (Node* const backdrop = getChildByTag(backdropTag))
		backdrop->setVisible(true);
}

// --- what the page tells ---------------------------------------------------------------------------------------------

void InfomationLayer::callbackFromJS(device::WebPage*, const std::string& message)
{
	static constexpr float finishedSeconds = 0.1f, closeSeconds = 0.05f;

	LOG_INFO("callbackFromJS message:%s", message.c_str());
	SmartBeatManager::addBreadCrumb("infobak:" + message);
	if (message == "onPageLoadStart") {
		LOG_INFO("page start");
	} else if (message == "onPageFinished") {
		LOG_INFO("page finished");
		// Should the layer leave the scene within this time, onExit drops the call.
		scheduleOnce({this, &InfomationLayer::progressEnd}, finishedSeconds);
	} else if (message == "openContactUs") {
		KamoronExt::DeviceAccess::launchUrl(device::options::supportPage.get());
		layerclose();
	} else if (message == "closeWebView") {
		scheduleOnce({this, &InfomationLayer::layerclose}, closeSeconds);
	} else if (message.starts_with(pageLink) && message.size() > pageLink.size()) {
		// "showPage/quest" leaves "quest". The bare "showPage/" fails the length test above and,
		// like an unknown message, does nothing.
		const std::string keyword = message.substr(pageLink.size());
		LOG_INFO("str2:%s", keyword.c_str());
		LOG_INFO("page:%s", keyword.c_str());
		layercloseAndChangePage(keyword);
	} else if (message.starts_with(browserLink) && message.size() > browserLink.size()) {
		const std::string address = message.substr(browserLink.size());
		LOG_INFO("url:%s", address.c_str());
		KamoronExt::DeviceAccess::launchUrl(address);
		layerclose();
	}
}

// --- closing ---------------------------------------------------------------------------------------------------------

void InfomationLayer::close()
{
	// The loading layer is a child of the scene and not of this layer. Closed before the page has
	// come, it would stay behind over the game.
	progressEnd();
	// This may release the layer, so what runs after close() touches no member: just the table,
	// the keyword and the notices.
	removeFromParent(); // and with it the view
}

void InfomationLayer::layerclose()
{
	close();
	postClosed();
}

void InfomationLayer::layercloseAndChangePage(const std::string& keyword)
{
	// Closes first, so whoever hears the notice finds this layer already out of the scene.
	close();
	for (const InfoLinkKeyword& known : keywords) {
		// "tokusetu/12" passes as it starts with "tokusetu/", and "12" is left for parseInt below.
		// "union_reward" skips the row "union", since that one wants the whole word.
		if (known.hasNumber ? !keyword.starts_with(known.word) : keyword != known.word)
			continue;
		// Returns at once: a link that leads on does not post "EVENT_CLOSE_INFOMATION" as well.
		if (!known.hasNumber)
			return notices::post(known.notice);
		const int number = parseInt(keyword.substr(known.word.size()));
		LOG_INFO("%s:%d", known.word == "tokusetu/" ? "tokusetuid" : "questid", number);
		return notices::post(known.notice, Integer::create(number));
	}
	// A keyword that is not in the table ends like a plain close, so that listeners still learn
	// that the page is gone.
	postClosed();
}

void InfomationLayer::touchEnded(Touch& touch)
{
	// The close button of the frame, which the page leaves free.
	static constexpr float left = 430, right = 630, top = 96;
	const Point at = touch.getLocation();
	LOG_DEBUG("x:%f,y:%F", double(at.x), double(at.y));
	// The edges themselves do not count: x 500 with y 50 closes, x 430 does not. The help ignores
	// touches here.
	if (mode_ == Mode::news && at.x > left && at.x < right && at.y > 0 && at.y < top)
		layerclose();
}

void InfomationLayer::keyBackClicked()
{
	LOG_INFO("InfomationLayer::keyBackClicked");
	// A running ProgressLayer holds the key back. InfoProgressLayer is another type and does not
	// count.
	if (!UIWidgetUtil::isExistNode<ProgressLayer>(Stage::get().getRunningScene()))
		layerclose();
}

void InfomationLayer::onEnter()
{
	listenToTouches(touchOrder::behindPopup);
	setBackKeyEnabled(true);
	Layer::onEnter();
}

void InfomationLayer::onExit()
{
	Layer::onExit();
	// Otherwise a delayed progressEnd or layerclose could still run on a layer that has left.
	unscheduleAll();
	// The view belongs to the manager and may outlive this layer, so the listener is taken off
	// before the view is reset.
	WebViewManager::getInstance().getWebView()->setDelegate(nullptr);
	WebViewManager::getInstance().resetWebView();
}
