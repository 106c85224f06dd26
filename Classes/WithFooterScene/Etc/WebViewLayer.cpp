/*
 * Shows a web page between header and footer for as long as the layer is on stage: onEnter sets
 * the header, then makes, places and loads the view, and onExit drops it.
 */
#include "Classes/WithFooterScene/Etc/WebViewLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "device/Options.h"
#include "engine/scene/Stage.h"

void WebViewLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->backPageID = FooterPageID::menu;
	header->setHeaderLayer(HeaderPanel::menu);
	header->updateLayer();

	// In points; below is room for the footer.
	static constexpr float top = 180, bottom = 180;
	const Screen& screen = Stage::get().getScreen();
	const Size size = screen.getDesignSize();
	// Points count upwards from the bottom, so at a design height of 960 the upper edge is at 780.
	// The lower edge is at 180 plus the header's height.
	const Point upperLeft = screen.toPixel({0, size.height - top});
	const Point lowerRight = screen.toPixel({size.width, bottom + header->getHeaderSize().height});
	view_ = device::WebPage::create();
	// Set before load, so that the page's first message already finds its receiver.
	view_->setDelegate({this, &WebViewLayer::callbackFromJS});
	view_->setRect(upperLeft.x, upperLeft.y, lowerRight.x, lowerRight.y);
	view_->setVisible(true);
	view_->load(device::options::testPage.get());
}

void WebViewLayer::onExit()
{
	FooterSceneMainLayerBase::onExit();
	view_ = nullptr;
}

void WebViewLayer::callbackFromJS(device::WebPage*, const std::string& message)
{
	LOG_INFO("WebViewLayer::callbackFromJS %s", message.c_str());
}
