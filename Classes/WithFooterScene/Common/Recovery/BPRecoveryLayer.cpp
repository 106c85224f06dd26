/*
 * Offers battle points for gems, at the prices in the shop's data, and for three items. Whatever
 * is chosen is confirmed first: choose keeps it in chosen_, and onConfirmed uses the item or buys
 * the offer. onRecovered then reports the points before and after.
 */
#include "Classes/WithFooterScene/Common/Recovery/BPRecoveryLayer.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "model/MyUserData.h"
#include "model/ShopItemData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

Ref<BPRecoveryLayer> BPRecoveryLayer::create(Done done)
{
	static constexpr int battlePointOffer = 2;

	// The gem offers come first and the items after them. If the pool holds no shop data, the
	// items alone are offered.
	std::vector<ShopItem> items;
	if (const Dictionary* const shop = ShopItemData::getDataPool())
		for (const auto entry : *shop)
			if (const auto offer = ShopItemData::create(as<Dictionary>(entry.value));
			    offer->getType() == battlePointOffer) {
				ShopItem& gems = items.emplace_back(ShopItem::ofGems(offer->getPrice(), offer->getDescription()));
				// The purchase is made by this ID, and the question names the effect, so both are
				// copied from the offer.
				gems.shopItemID = offer->getID();
				gems.effect = offer->getEffect();
			}
	items.insert(items.end(), {ShopItem::ofItem(101, 5), ShopItem::ofItem(102, 30), ShopItem::ofItem(103, 50)});

	Ref<BPRecoveryLayer> popup = make<BPRecoveryLayer>();
	popup->initLayer("8_7_1_point_recovery", std::move(items), done);
	popup->updateLayer();
	return popup;
}

void BPRecoveryLayer::updateLayer()
{
	// The base class does its own update first; this adds how many points can still be recovered.
	PointRecoveryLayer::updateLayer();
	UIWidgetUtil::setLabel(layout_, "txt_dialog_2",
	                       format("回復可能P  %d", dataPool().getInt("pc.remaining_bp_recovery")));
}

void BPRecoveryLayer::choose(const ShopItem& item)
{
	// The dialog's answer brings no item along, so the choice is kept until then.
	chosen_ = item;
	const std::string question =
	    format("%sを%d消費して、\n戦Pを%d回復します。\nよろしいですか？\n\n%s 所有数 %s\n", item.name.c_str(),
	           item.spend, item.effect, item.name.c_str(), comController::addComma(item.owned).c_str());
	DialogLayer::createYesNoMiddle("戦P回復確認", question, {this, &BPRecoveryLayer::onConfirmed},
	                               {this, &BPRecoveryLayer::becomeReady})
	    ->show();
}

void BPRecoveryLayer::onConfirmed()
{
	const Callback<> recovered(this, &BPRecoveryLayer::onRecovered);
	// The item is tested first, as the balance matters only for gems. Too few gems lead to a
	// dialog and no request.
	if (!chosen_.isPaid())
		QVAPIHelper::callUseItemRepair(chosen_.itemID, recovered, {}, -1);
	else if (MyUserData::getMyData()->money() < chosen_.spend)
		DialogLayer::createOKMiddle("必要輝石不足", "戦P回復に必要な輝石が足りません。")->show();
	else
		QVAPIHelper::callBuyBpRepair(chosen_.shopItemID, recovered, {}, -1);
	becomeReady();
}

void BPRecoveryLayer::onRecovered()
{
	const QVDataPool& pool = dataPool();
	// The gain is the difference of the two values in the pool, not the promised effect: from 12
	// to 42 it reports 30.
	const int before = pool.getInt("before_bp"), after = pool.getInt("after_bp");
	showResult("戦Pが回復しました", format("戦Pが%d回復しました。\n戦P %d → %d\n", after - before, before, after));
}
