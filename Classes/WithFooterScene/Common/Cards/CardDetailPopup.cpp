/*
 * Opens a card's details through one weak reference, so that a further request is dropped while
 * the popup from before still has a parent.
 */
#include "Classes/WithFooterScene/Common/Cards/CardDetailPopup.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "model/CardDataZukan.h"

void CardDetailPopup::openZukan(int cardID)
{
	if (!isPopup())
		show(BusyouInfoLayer::createZukan(cardID), true);
}

void CardDetailPopup::openZukanSpPage(int cardID)
{
	if (!isPopup())
		show(BusyouInfoLayer::createZukanSpPage(cardID), true);
}

void CardDetailPopup::openMaster(int cardID)
{
	if (isPopup())
		return;
	const Ref<BusyouInfoLayer> popup = BusyouInfoLayer::create_back(CardDataZukan::create(cardID).get());
	popup->setFavoriteButton(false);
	show(popup, false);
}

void CardDetailPopup::show(BusyouInfoLayer* popup, bool isInHub)
{
	const WithFooterScene* const hub = WithFooterScene::getInstance();
	popup_ = popup;
	// With no hub instance the container is null even for the picture book, the same argument that
	// openMaster gets by passing false.
	popup->show(isInHub && hub ? hub->getPopupContainer() : nullptr);
}
