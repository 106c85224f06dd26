// The server is resting: its message, a picture of its choice, and two ways on, a new start or the support page.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

namespace engine {
class HttpReply;
class HttpRequest;
} // namespace engine

class MaintenancePopupLayer : public Layer {
public:
	static Ref<MaintenancePopupLayer> create() { return make<MaintenancePopupLayer>(); }
	void show();

	bool init() override;

private:
	void showMessage(LayoutGroup* group);
	void callbacHttpRequest(HttpRequest* request, HttpReply* reply);
	void onOK();
	void onSupport();

	Ref<kamostudioBasePopup> popup_;
};
