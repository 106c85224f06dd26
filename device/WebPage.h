// A web page above the game: text, pictures, tables and links, without scripts (docs/device.md).
//
//     page_ = WebPage::create();
//     page_->setDelegate({this, &InfomationLayer::callbackFromJS});
//     page_->setRect(0, 0, frameWidth, frameHeight);
//     page_->setVisible(true);
//     page_->load("file:///…/help.html?show_detail=CARD_SKILL");
//
// It ends with its last Ref. Presses inside its rectangle belong to it, all others to the game.
#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

namespace device {

class WebPage : public engine::Object {
public:
	static engine::Ref<WebPage> create();
	~WebPage() override;

	/// Hears, on the main thread and never inside `load`: "onPageLoadStart", then "onPageFinished" (always, also when
	/// the page can't be shown), and what a link of the page sends: "closeWebView", "openContactUs", "showPage/…",
	/// "browser/…". Null clears it at once.
	void setDelegate(engine::Callback<WebPage*, const std::string&> delegate);

	/// Hidden at the start.
	void setVisible(bool visible);
	bool isVisible() const;

	/// In pixels of the window, y down. What lies outside the design area is left out.
	void setRect(float left, float top, float right, float bottom);

	/// "http://…", "https://…" or "file://…". "?show_detail=KEY" or "#KEY" shows the place with that id.
	void load(const std::string& address);
	const std::string& getAddress() const;
	bool isLoading() const;

	// --- for tests, and for looking at pages -------------------------------------------------------------------------

	/// The page's text, white space joined.
	std::string getText() const;
	/// Follows the first link with this address, as it stands in the page, or with this text; false when there is none.
	bool follow(std::string_view link);
	/// How far it is scrolled down, in points; setting clamps.
	float getScroll() const;
	void setScroll(float scroll);

private:
	WebPage();
	void begin();
	void finish();
	void hear(engine::HttpRequest* request, engine::HttpReply* reply);

	class View; // what is seen, and the fingers on it
	std::unique_ptr<View> view_;
};

} // namespace device
