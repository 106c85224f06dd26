/*
 * Keeps one web page for its users, made on demand, and works out where to place it; both
 * rectangles are all zero until calcRectSize has run.
 */
#include "Classes/WithFooterScene/Etc/WebViewManager.h"

#include "engine/scene/Stage.h"

WebViewManager& WebViewManager::getInstance()
{
	static const Ref<WebViewManager> instance(new WebViewManager);
	return *instance;
}

device::WebPage* WebViewManager::getWebView()
{
	if (!view_)
		view_ = device::WebPage::create();
	return view_;
}

void WebViewManager::resetWebView()
{
	if (view_)
		view_->setVisible(false);
	view_ = nullptr;
}

void WebViewManager::calcRectSize()
{
	static constexpr float barHeight = 96; // of the news' frame, above and below the page

	const Screen& screen = Stage::get().getScreen();
	const Size window = screen.getFrameSize();
	const float scale = screen.getScale(), frameHeight = screen.getDesignSize().height * scale;
	// Half of what the window has beyond the scaled design, plus a bar. A window 1136 high at
	// scale 1 with a design of 960 gives 88 + 96 = 184, so the news page runs from 184 to 952.
	const float margin = (window.height - frameHeight) * 0.5f + barHeight * scale;
	full_ = {0, 0, window.width, window.height};
	info_ = {0, margin, window.width, window.height - margin};

	LOG_DEBUG("eglSize:%f%f", double(window.width), double(frameHeight));
	LOG_DEBUG("disph:%d", int(window.height));
	LOG_DEBUG("scaley:%f", double(scale));
	LOG_DEBUG("mergin_y:%f", double(margin));
}
