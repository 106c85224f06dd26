/*
 * Lets the player mark cards, shows their price as he goes, and sells them after a confirmation.
 * Every change of the choice runs updateLayer(), and OK opens the popup, or a mere notice if
 * nothing is marked. The popup's buttons report through notices, which this page observes from the
 * opening of the popup until closeConfirmation(). A yes sends the cards marked in the list, and
 * success clears the choice and refreshes list, header and price.
 */
#include "Classes/WithFooterScene/Busyou/BusyouSellLayer.h"

#include "Classes/WithFooterScene/Busyou/BusyouSellConfirmationLayer.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectCardsUIWidget.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

using Self = BusyouSellLayer;

bool BusyouSellLayer::init()
{
	LOG_INFO("BusyouSellLayer::init() ");
	const Ref<BusyouSelectCardsUIWidget> list(new BusyouSelectCardsUIWidget);
	list->setSaveType(SaveType::sale);
	// The widget is made with new, so its init() has to be called here, after the save type is
	// set.
	if (!list->init() || !initWithList(list, HeaderPanel::warlordSale, "売却武将  選択")) {
		LOG_ERROR("BusyouSellLayer::init() 2");
		return false;
	}
	list->setSelectMax(BusyouSellConfirmationLayer::mostCards);
	list->setInfoType(BusyouSelectUIWidget::InfoType::sale);
	list->setFilterType2(CardList::sale);
	list->setOkPressedCallbackFunc({this, &Self::selectOkCallback});
	list->setCardSelectPressedCallbackFunc({this, &Self::updateLayer});
	// This must come before updateLayer(), which reads the choice through list_.
	list_ = list;
	updateLayer();
	return true;
}

void BusyouSellLayer::updateLayer()
{
	UIWidgetUtil::setLabelWithComma(list_, "txt_money", BusyouSellConfirmationLayer::getAmount(list_->getselectCards()),
	                                true);
}

void BusyouSellLayer::selectOkCallback()
{
	if (list_->getselectCards().empty())
		DialogLayer::createOKMiddle("売却確認", "得られる銅銭　0\n\n武将が選択されていません。")->show();
	else
		popupConfirmation();
}

void BusyouSellLayer::popupConfirmation()
{
	static constexpr int popupTag = 10021;
	Node* const layer = busyou::getPopupLayer();
	// While a popup is up, another OK ends here, so there is neither a second popup nor a second
	// set of observers.
	if (layer->getChildByTag(popupTag))
		return;
	const Ref<BusyouSellConfirmationLayer> popup = BusyouSellConfirmationLayer::create(list_->getselectCards());
	layer->addChild(popup, 1, popupTag);
	confirmation_ = popup;
	notices::observe(getButtonNotice(1), {this, &Self::button_yes_sell});
	notices::observe(getButtonNotice(2), {this, &Self::button_no_sell});
	notices::observe(getButtonNotice(3), {this, &Self::button_close_sell});
}

bool BusyouSellLayer::closeConfirmation(const Object* sender, int sound)
{
	// The pointer is weak and null once the popup is gone.
	if (!confirmation_ || !confirmation_->isOwnButton(sender))
		return false;
	SoundManager::sharedInstance()->playSE(sound);
	confirmation_->closePopup(-1);
	// Drops the three observers together. If they stayed, the next popup would add them again and
	// one tap would be handled twice.
	notices::ignoreAll(this);
	return true;
}

void BusyouSellLayer::button_yes_sell(Object* sender)
{
	if (closeConfirmation(sender, se::button))
		QVAPIHelper::callDelCard(busyou::toArray(list_->getselectCards()), {this, &Self::onSellHttpSuccess}, {}, -1);
}

void BusyouSellLayer::button_no_sell(Object* sender)
{
	closeConfirmation(sender, se::button);
}

void BusyouSellLayer::button_close_sell(Object* sender)
{
	closeConfirmation(sender, se::cancel);
}

void BusyouSellLayer::onSellHttpSuccess()
{
	// The choice still holds the indices of sold cards, so it is cleared before anything is
	// redrawn. The last updateLayer() then shows a price of 0.
	list_->clearSelectCards();
	list_->reload();
	getWithFooterScene()->getHeader()->updateLayer();
	updateLayer();

	// The gains are read from the pool rather than from getAmount(), as the choice is empty by
	// now.
	const auto gained = [](const char* path) {
		return comController::addComma(dataPool().getInt(path)) + " を獲得しました。\n";
	};
	DialogLayer::createOKMiddle("売却完了", "銅銭 " + gained("pc.sell_card_add_coin") + "颯鼓大判 " +
	                                            gained("pc.sell_card_add_shop_point") + "\n")
	    ->show();
}
