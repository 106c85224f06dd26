/*
 * Wires the three buttons of a popup to this layer: one removes the layer and the popup with it,
 * the other two pass the press on to the device.
 */
#include "Classes/layer/GooglePlayDialogLayer.h"

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "device/Options.h"
#include "net/DeviceAccess.h"

bool GooglePlayDialogLayer::init()
{
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("11_1_3_google_play"));
	addChild(popup);
	const LayoutGroup* const group = popup->getLayoutGroup();
	UIWidgetUtil::setButtonSelector(group, "btn_close", {this, &GooglePlayDialogLayer::close});
	UIWidgetUtil::setButtonSelector(group, "btn_achievement", {this, &GooglePlayDialogLayer::showAchievements});
	UIWidgetUtil::setButtonSelector(group, "btn_leaderboard", {this, &GooglePlayDialogLayer::showLeaderboard});
	return true;
}

void GooglePlayDialogLayer::showAchievements()
{
	KamoronExt::DeviceAccess::showGooglePlayAchievement();
}

void GooglePlayDialogLayer::showLeaderboard()
{
	// The board is read from the options at the press, not in init, so a change made in between
	// counts.
	KamoronExt::DeviceAccess::showGooglePlayLeaderboards(device::options::leaderboard.get());
}
