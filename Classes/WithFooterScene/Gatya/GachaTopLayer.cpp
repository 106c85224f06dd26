#include "Classes/WithFooterScene/Gatya/GachaTopLayer.h"

#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "model/GachaData.h"
#include "model/ItemData.h"
#include "model/MyUserData.h"
#include "util/comController.h"

Ref<DialogLayer> GachaTopLayer::createConfirmDialogLayer(Dictionary* record, DialogLayer::Answer onYes,
                                                         DialogLayer::Answer onNo, bool blank)
{
	static constexpr int paidGems = 1, friendshipDraw = 5, dailyDraw = 7;
	const Ref<GachaData> gacha = GachaData::create(record);
	const Ref<MyUserData> player = MyUserData::getMyData();
	const auto getPrice = [](int owned, int cost, const std::string& unit) {
		return "所持数　" + comController::addComma(owned) + unit + "\n消費数　" + comController::addComma(cost) +
		       unit + "\n";
	};

	std::string title = gacha->name() + " を回します";
	std::string message = getPrice(player->money(), gacha->point(), " 輝石");
	if (gacha->cost_type() == paidGems) {
		message = "所持有償輝石数　" + comController::addComma(player->realMoneyPointCost()) +
		          " 輝石\n消費有償輝石数　" + comController::addComma(gacha->point()) + " 輝石\n";
	} else if (gacha->ticket_item_id() >= 1) {
		const Ref<ItemData> ticket = ItemData::createHaveItemData(gacha->ticket_item_id());
		const int owned = player->haveItemNum(gacha->item_id(), ticket->type());
		if (owned != 0 || gacha->point() == 0)
			message = getPrice(owned, gacha->ticket_use_num(), " " + ticket->count_name());
	} else if (gacha->type() == dailyDraw) {
		message = "1日1回無料の友情ガチャを回します\n\n消費　友情P --pt";
	} else if (gacha->type() == friendshipDraw) {
		const int points = player->friendship_point();
		const int draws = GachaUtil::getPlayFreeGachaPlayNum(gacha->point(), points);
		message = getPrice(points, gacha->point() * draws, " P");
		if (draws > 1)
			title = format("%s を%d回実行します", gacha->name().c_str(), draws);
	}
	if (blank)
		message += " ";
	return DialogLayer::createYesNoMiddle(title, message, std::move(onYes), std::move(onNo));
}
