// Holds the one web view that the news and the help share, and knows where it belongs.
#pragma once

#include "device/WebPage.h"
#include "util/Game.h"

class WebViewManager : public Object {
public:
	static WebViewManager& getInstance();

	/// Made when there is none.
	device::WebPage* getWebView();
	/// Hides it and lets it go; the next page gets a new one.
	void resetWebView();

	/// In pixels of the window, y down, as WebPage takes them.
	struct Edges {
		float left, top, right, bottom;
	};
	/// Measures the window; to be called before a page is placed.
	void calcRectSize();
	/// The whole screen.
	const Edges& getFullRect() const { return full_; }
	/// Between the two bars of the news.
	const Edges& getInfoRect() const { return info_; }

private:
	WebViewManager() = default;

	Ref<device::WebPage> view_;
	Edges full_{}, info_{};
};
