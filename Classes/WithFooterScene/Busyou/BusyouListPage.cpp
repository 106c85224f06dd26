/*
 * Makes one card list a page of the hub: initWithList takes the list and notes its header panel,
 * onEnter shows that panel, and the back key is blocked once the transition is over.
 */
#include "Classes/WithFooterScene/Busyou/BusyouListPage.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"

bool BusyouListPage::initWithList(BusyouSelectUIWidget* list, const char* headerPanel, std::string_view title)
{
	if (!list || !FooterSceneMainLayerBase::init())
		return false;
	// Only the pointer is kept, so the text must outlive the page, as a literal does.
	headerPanel_ = headerPanel;
	list->setSubTitleText(title);
	addChild(ui::createGroup(list));
	return true;
}

void BusyouListPage::openDetailsOnTap(BusyouSelectUIWidget& list)
{
	list.setCallbackResponseParam({.pressMode = BusyouSelectUIWidget::CallbackResponseParam::onAnyPress});
}

void BusyouListPage::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	showHeader(headerPanel_, FooterPageID::warlordTop);
}

void BusyouListPage::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	addChild(BackKeyBlock::create());
}
