// A page of the hub that shows the developers' test page (device::options::testPage). What its links tell is only
// logged.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "device/WebPage.h"

class WebViewLayer : public FooterSceneMainLayerBase {
public:
	void onEnter() override;
	void onExit() override;

	void callbackFromJS(device::WebPage* page, const std::string& message);

private:
	Ref<device::WebPage> view_;
};
