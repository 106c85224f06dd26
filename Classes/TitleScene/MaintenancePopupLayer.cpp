/*
 * Shows the maintenance popup with a message from the data pool and, if an address is given, a
 * picture. `init` puts up the popup, its buttons and the text at once; the picture is fetched
 * alongside and added when the reply comes, so the popup doesn't depend on it. The buttons start
 * over with the logo scene or open the support page.
 */
#include "Classes/TitleScene/MaintenancePopupLayer.h"

#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "device/Options.h"
#include "engine/net/Http.h"
#include "engine/scene/Label.h"
#include "engine/scene/Stage.h"
#include "engine/ui/ScrollView.h"
#include "net/DeviceAccess.h"
#include "net/QVDataPool.h"

static constexpr int popupZ = 10000, popupTag = 1234;

void MaintenancePopupLayer::show()
{
	ui::addToScene(this);
}

bool MaintenancePopupLayer::init()
{
	popup_ = kamostudioBasePopup::create();
	popup_->setDialogWithViewName(getLayoutFile("1_2_2_maintenance"), Dictionary::create());
	addChild(popup_, popupZ, popupTag);
	LayoutGroup* const group = popup_->getLayoutGroup();
	UIWidgetUtil::setButtonSelector(group, "btn_ok", {this, &MaintenancePopupLayer::onOK});
	UIWidgetUtil::setButtonSelector(group, "btn_support", {this, &MaintenancePopupLayer::onSupport});
	showMessage(group);

	const std::string picture = dataPool().getString("maintenance_img_url").value_or("");
	if (!picture.empty()) {
		const Ref<HttpRequest> request = HttpRequest::create();
		request->setUrl(picture);
		request->setTimeLimits(5, 50);
		request->setReply({this, &MaintenancePopupLayer::callbacHttpRequest});
		http::send(request);
	}
	return true;
}

void MaintenancePopupLayer::showMessage(LayoutGroup* group)
{
	static constexpr float width = 530;
	// The layout's text widget only lends its font size and colour, then gives way to a wrapped
	// label.
	const Ref<TextWidget> model(WidgetTree(group).find<TextWidget>("txt_dialog"));
	auto* const view = WidgetTree(group).find<ScrollView>("scroll_contents");
	if (!model || !view)
		return;
	const Ref<Label> text = UIWidgetUtil::createMultilineLabelTTF(dataPool().getString("maintenance_text").value_or(""),
	                                                              width, model->getFontSize(), 0);
	text->setFillColor(model->getColor());
	model->removeFromParent();

	const float height = text->getContentSize().height, viewHeight = view->getSize().height;
	// A text taller than the view enlarges the inner area, so that it can be scrolled. A shorter
	// one hangs at the top: height 100 in a view of 400 puts its centre at 350.
	if (height > viewHeight) {
		view->setInnerSize({width, height});
		text->setPosition(width / 2, height / 2);
	} else {
		text->setAlign(Align::center);
		text->setPosition(width / 2, viewHeight - height / 2);
	}
	view->addNode(text);
}

void MaintenancePopupLayer::callbacHttpRequest(HttpRequest*, HttpReply* reply)
{
	LOG_INFO("callbacHttpRequest success=%d,response=%zu", reply->success, reply->body.size());
	const Widget* const place = popup_->getDialogPartsWidget("img_img");
	// The reply may come after the layer has left the stage; the popup then stays as it is.
	if (!reply->success || !isOnStage() || !place)
		return;
	const Ref<Sprite> picture = Sprite::createFromBytes(reply->body);
	if (!picture)
		return;
	picture->setPosition(place->getPosition());
	place->getParent()->addChild(picture, 1);
}

void MaintenancePopupLayer::onOK()
{
	popup_->removeFromParent();
	// Starting from `launchInit` means that the version file is fetched again.
	Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::launchInit));
}

void MaintenancePopupLayer::onSupport()
{
	KamoronExt::DeviceAccess::launchUrl(device::options::supportPage.get());
}
