/*
 * Offers a full refill of action points for gems, followed by three items. An item is used as soon
 * as it is chosen, while gems are spent only after a question. Both ways end in onRecovered, which
 * reports the result.
 */
#include "Classes/WithFooterScene/Common/Recovery/APRecoveryLayer.h"

#include "Classes/layer/DialogLayer.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

Ref<APRecoveryLayer> APRecoveryLayer::create(Done done)
{
	Ref<APRecoveryLayer> popup = make<APRecoveryLayer>();
	popup->initLayer("3_2_7_point_recovery",
	                 {ShopItem::ofGems(MyUserData::getMyData()->recover_real_money_price(), "行動Pを完全回復"),
	                  ShopItem::ofItem(9), ShopItem::ofItem(10), ShopItem::ofItem(11)},
	                 done);
	return popup;
}

void APRecoveryLayer::choose(const ShopItem& item)
{
	const Callback<> ready(this, &APRecoveryLayer::becomeReady);
	// An item request that fails calls becomeReady, as does a no to the question about gems.
	if (!item.isPaid())
		return QVAPIHelper::callUseItemRepair(item.itemID, {this, &APRecoveryLayer::onRecovered}, ready, -1);

	const std::string question =
	    format("現在輝石を%s輝石\n所有しています。\n輝石を%d輝石消費して行動Pを\n全回復しますか？\n",
	           comController::addComma(item.owned).c_str(), item.spend);
	DialogLayer::createYesNoMiddle("行動P回復", question, {this, &APRecoveryLayer::onBuy},
	                               {this, &APRecoveryLayer::becomeReady})
	    ->show();
}

void APRecoveryLayer::onBuy()
{
	becomeReady();
	const Ref<MyUserData> player = MyUserData::getMyData();
	// The balance and the price are read again here rather than taken from the offer. A balance
	// equal to the price is enough.
	if (player->money() < player->recover_real_money_price())
		DialogLayer::createOKMiddle("輝石が足りません", "輝石が不足しています。")->show();
	else
		QVAPIHelper::callBuyApRepair({this, &APRecoveryLayer::onRecovered}, {}, -1);
}

void APRecoveryLayer::onRecovered()
{
	// An item may fill the points only in part, so the message depends on whether the new value
	// equals the maximum.
	const bool isFull = dataPool().getInt("after_ap") == MyUserData::getMyData()->apMax();
	showResult("行動Pが回復しました", isFull ? "行動Pが全回復しました。\n\n" : "行動Pが回復しました。\n\n");
}
