#include "Classes/WithFooterScene/Gatya/GachaPrice.h"

#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "model/GachaData.h"
#include "model/ItemData.h"
#include "model/MyUserData.h"
#include "util/comController.h"

Ref<GachaData> GachaPrice::noteHoldings(Dictionary* entry)
{
	const Ref<GachaData> offer = GachaData::create(entry);
	if (!entry)
		return offer;
	const Ref<MyUserData> player = MyUserData::getMyData();
	if (offer->ticket_item_id() >= 1) {
		const Ref<ItemData> ticket = ItemData::createHaveItemData(offer->ticket_item_id());
		entry->set("ticket_item_name", ticket->name());
		entry->set("ticket_item_count_name", ticket->count_name());
		entry->set("have_item_num", player->haveItemNum(offer->item_id(), ticket->type()));
	}
	if (GachaUtil::checkGachaFriendShip(offer->type())) {
		entry->set("friendship_point", player->friendship_point());
		entry->set("gacha_play_num", GachaUtil::getPlayFreeGachaPlayNum(offer->point(), player->friendship_point()));
	} else {
		entry->set("money", player->money());
	}
	return offer;
}

static GachaPrice::Currency getCurrencyBesideTickets(const GachaData& offer)
{
	using enum GachaPrice::Currency;
	return offer.type() == GachaUtil::dailyDraw        ? daily
	       : offer.type() == GachaUtil::friendshipDraw ? friendship
	                                                   : stones;
}

GachaPrice GachaPrice::of(const GachaData& offer)
{
	const Currency other = getCurrencyBesideTickets(offer);
	const bool asksForTickets = offer.ticket_item_id() >= 1 && (offer.point() == 0 || offer.have_item_num() != 0);
	return in(asksForTickets && other != Currency::daily ? Currency::tickets : other, offer);
}

GachaPrice GachaPrice::taken(const GachaData& offer)
{
	const GachaPrice inTickets = in(Currency::tickets, offer);
	const bool takesTickets = offer.ticket_item_id() >= 1 && (offer.point() == 0 || inTickets.isAffordable());
	return takesTickets ? inTickets : in(getCurrencyBesideTickets(offer), offer);
}

GachaPrice GachaPrice::in(Currency currency, const GachaData& offer)
{
	switch (currency) {
	case Currency::tickets:
		return {currency, offer.ticket_item_name(), offer.ticket_item_count_name(), offer.have_item_num(),
		        offer.ticket_use_num()};
	case Currency::friendship:
		return {currency,
		        "友情P",
		        "P",
		        offer.friendship_point(),
		        toInt(double(offer.point()) * offer.gacha_play_num()),
		        offer.gacha_play_num()};
	case Currency::daily:
		return {currency, "友情P", "P", offer.friendship_point(), 0};
	case Currency::stones:
		break;
	}
	return {currency, "輝石", "輝石", offer.money(), offer.point()};
}

std::string GachaPrice::write(int amount) const
{
	return comController::addComma(amount) + unit;
}

std::string GachaPrice::getTitle(const std::string& offerName) const
{
	return draws > 1 ? format("%s を%d回実行します", offerName.c_str(), draws) : offerName + " を回します";
}

std::string GachaPrice::getQuestion() const
{
	if (currency == Currency::daily)
		return "1日1回無料の友情ガチャを回します\n\n消費　友情P --pt";
	return format("所持数　%s %s\n消費数　%s %s\n", comController::addComma(owned).c_str(), unit.c_str(),
	              comController::addComma(cost).c_str(), unit.c_str());
}
