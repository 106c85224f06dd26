/*
 * Lays a popup over the running scene that sends the player to the store. init builds it from a
 * layout file, takes out the buttons that don't belong here and hangs a banner in; show then adds
 * the finished layer to the scene.
 */
#include "Classes/TitleScene/VersionCheckPopupLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Sprite.h"
#include "net/DeviceAccess.h"
#include "net/KamoronExt.h"
#include "util/AppUtil.h"

static constexpr int popupZ = 10000, popupTag = 1234;

void VersionCheckPopupLayer::show()
{
	ui::addToScene(this);
}

bool VersionCheckPopupLayer::init()
{
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("1_1_2_version_check"), Dictionary::create());
	addChild(popup, popupZ, popupTag);

	// Of the two stores only the one of this device stays.
	for (const char* const name : {"btn_close", "btn_app_store"})
		if (Widget* const button = popup->getDialogPartsWidget(name))
			button->removeFromParent();
	UIWidgetUtil::setButtonSelector(popup->getLayoutGroup(), "btn_play_store",
	                                {this, &VersionCheckPopupLayer::onAppStore});
	UIWidgetUtil::setVisible(popup->getLayoutGroup(), "btn_play_store", true);

	const Ref<Sprite> banner =
	    Sprite::create(downloadWritablePath() + "/systemscenes/1_1_2_version_check/112_img_banner.png");
	// The banner comes from the downloaded files. If it or its place in the layout is missing, the
	// popup simply opens without a picture.
	if (Widget* const place = popup->getDialogPartsWidget("img_dialog"); place && banner) {
		banner->setAnchorPoint(0.5f, 1);
		place->addNode(banner);
	}
	return true;
}

void VersionCheckPopupLayer::onAppStore()
{
	// Nothing closes the popup here, so it still stands when the player comes back from the store.
	KamoronExt::DeviceAccess::launchUrl(AppUtil::createStoreUrl());
}
