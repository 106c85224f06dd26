#include "Classes/WithFooterScene/Gatya/GachaUtil.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Clock.h"
#include "model/Records.h"
#include "net/QVDataPool.h"

bool GachaUtil::compareDispPos(const GachaInfoPartsBase* first, const GachaInfoPartsBase* second)
{
	return first->getDispPos() < second->getDispPos();
}

bool GachaUtil::isInfinity(std::int64_t unixSeconds)
{
	static constexpr int lastYear = 2029;
	return clock::toDate(unixSeconds).year > lastYear;
}

Dictionary* GachaUtil::getOffer(int gachaID)
{
	return dataPool().getDictionary(format("pc.gacha_list.%d", gachaID));
}

int GachaUtil::getDrawnID()
{
	return dataPool().getInt("pc.gacha_result.gacha_id");
}

std::vector<Ref<Dictionary>> GachaUtil::getDrawnCards()
{
	return Records::at("pc.gacha_result.nosort_cards");
}

void GachaUtil::omakeItemDialog(const Array* itemInfo)
{
	const Ref<Array> rows = Array::create();
	for (const Ref<Dictionary>& bonus : Records::of(itemInfo)) {
		const int type = intOf(bonus->get("item_type"));
		const Goods goods(type, intOf(bonus->get("item_id")), intOf(bonus->get("item_num")));
		const Ref<Dictionary> row = Dictionary::create();
		row->set("text", goods.getNameAndRarity());
		row->set("text2", goods.getAmount());
		row->set("text3", "取得確率 " + Records::getText(bonus, "rate") + "％");
		row->set("icontype", type);
		row->set("filename", goods.getPicture());
		if (goods.card)
			row->set("kiracard", std::to_string(goods.card->getKiraCard()));
		rows->append(row);
	}
	DialogLayer::createCloseItems("おまけアイテム一覧",
	                              "ガチャ１回につき、下記のうちいずれか\n１つの特典が、報酬一覧に送られます。", rows)
	    ->show();
}
