// The news, as a web page over the whole screen. Its links lead on into the game, to the browser, or back.
//
//     InfomationLayer::create()->show();
//     HelpLayer::create()->show();        // the same for the help
//
// A page that leads on posts the notice of its link ("EVENT_INFO_SHOWPAGE_QUEST", heard by
// FooterSceneInfomationEventObserver); every other end posts "EVENT_CLOSE_INFOMATION".
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

namespace device {
class WebPage;
}

class InfomationLayer : public Layer {
public:
	static Ref<InfomationLayer> create() { return make<InfomationLayer>(); }
	InfomationLayer() : InfomationLayer(Mode::news) {}

	/// Puts it into the running scene. A black screen with a loading sign stands until the page has come.
	void show();

	/// What the page and the view tell: "onPageLoadStart", "onPageFinished", "openContactUs", "closeWebView",
	/// "showPage/" with a keyword, "browser/" with an address. Anything else does nothing.
	void callbackFromJS(device::WebPage* page, const std::string& message);

	void layerclose();
	/// Closes, and goes where the keyword of a link says.
	void layercloseAndChangePage(const std::string& keyword);

	void onEnter() override;
	void onExit() override;
	bool touchBegan(Touch&) override { return true; }
	void touchEnded(Touch& touch) override;
	void keyBackClicked() override;

protected:
	/// The news lie between two bars, the help has the whole screen.
	enum class Mode { help = 1, news = 2 };
	explicit InfomationLayer(Mode mode) : mode_(mode) {}

	/// The page's address.
	virtual std::string createURL() const;

private:
	void progressStart();
	void progressEnd();
	void createWebView();
	void close();

	Mode mode_;
};
