/*
 * Shows the picture book's list under its own header, with a card's details on a tap, and submits
 * the collection's count to a Google Play leaderboard each time the page is entered.
 */
#include "Classes/WithFooterScene/Busyou/BusyouSelectPictureBookLayer.h"

#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectPictureBookUIWidget.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "device/Options.h"
#include "model/CardDataZukan.h"
#include "net/DeviceAccess.h"

bool BusyouSelectPictureBookLayer::init()
{
	LOG_INFO("BusyouSelectPictureBookLayer::init() ");
	const Ref<BusyouSelectUIWidget> list = BusyouSelectPictureBookUIWidget::create();
	if (!initWithList(list, HeaderPanel::pictureBook, "")) {
		LOG_ERROR("BusyouSelectPictureBookLayer::init() 2");
		return false;
	}
	openDetailsOnTap(*list);
	return true;
}

void BusyouSelectPictureBookLayer::onEnter()
{
	BusyouListPage::onEnter();
	// The call needs this variable as its argument, but only the returned number is submitted.
	int kinds = 0;
	KamoronExt::DeviceAccess::submitGooglePlayLeaderboards(device::options::pictureBookLeaderboard.get(),
	                                                       CardDataZukan::getZukanNum(kinds));
}
