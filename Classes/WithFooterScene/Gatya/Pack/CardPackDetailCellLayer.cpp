#include "Classes/WithFooterScene/Gatya/Pack/CardPackDetailCellLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/Widgets.h"
#include "model/CardData.h"
#include "model/CardDataZukan.h"
#include "model/CardDataZukanSp.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"
#include "util/FileResource.h"

bool CardPackDetailCellLayer::init(int cardID, const Evolutions& evolutions)
{
	static constexpr int legend = 5;

	cardID_ = cardID;
	const CardDataZukanSp card(cardID);
	const bool isLegend = card.getRarity() == legend;
	const std::string rarity = isLegend ? "le" : "ssr";
	const Ref<Widget> panel = ui::load("4_2_1_newcard_info_auto/4_2_1_newcard_auto_" + rarity);
	panel->setTouchable(false);
	addChild(panel);

	UIWidgetUtil::setImage(this, "img_unit", FileResource::getUnitIcon(card.getUnitID()));
	UIWidgetUtil::setLabel(
	    this, "txt_unit",
	    Records::getText(BusyouUtil::getJsonDataByID("UnitTextData.json", card.getUnitID()), "attribute_name"));
	UIWidgetUtil::setLabelWithComma(this, "txt_power1", card.getMaxAttack(), true);
	UIWidgetUtil::setLabelWithComma(this, "txt_power2", card.getMaxDefense(), true);
	UIWidgetUtil::setLabelWithComma(this, "txt_power3", card.getMaxHp(), true);
	UIWidgetUtil::setLabelWithComma(this, "txt_cost", card.getCost(), true);
	UIWidgetUtil::setImage(this, "img_card", FileResource::getCardM(card.getGraID()));
	showSkills(card);
	for (std::size_t i = 0; i < evolutions.size(); ++i)
		if (evolutions[i] > 0)
			UIWidgetUtil::setImage(this, "img_card_" + rarity + std::to_string(i + 1),
			                       FileResource::getCardM(CardDataZukan(evolutions[i]).getGraID()));
	showBoon(card, isLegend);
	UIWidgetUtil::setButtonSelector(this, "btn_OK_04", {this, &CardPackDetailCellLayer::onDetail});
	UIWidgetUtil::setButtonSelector(this, "btn_OK_05", {this, &CardPackDetailCellLayer::onGacha});
	return true;
}

void CardPackDetailCellLayer::showSkills(const CardDataZukanSp& card)
{
	for (int slot = 0; slot < CardData::passiveSlots; ++slot) {
		const std::string icon = card.isPassiveKiwami(slot)                ? "1221_icon_kiwami.png"
		                         : slot == card.getPassiveEmptySlotIndex() ? "icon_KEISHO_WAKU.png"
		                         : card.getPassiveMixFlag(slot) >= 1       ? "1221_icon_skill.png"
		                                                                   : "";
		const std::string name = card.getPassiveSkillName(slot);
		UIWidgetUtil::setImage(this, format("img_icon%d", slot + 1), icon, PictureFrom::frame);
		UIWidgetUtil::setVisible(this, format("img_icon%d", slot + 1), !icon.empty());
		UIWidgetUtil::setLabel(this, format("txt_skill%d", slot + 1), name.empty() ? "所持スキルなし" : name);
	}
	const std::string special = card.getActiveSkillName();
	UIWidgetUtil::setLabel(this, "txt_ougi1", special.empty() ? "所持奥義なし" : special);
}

void CardPackDetailCellLayer::showBoon(const CardDataZukanSp& card, bool isLegend)
{
	static constexpr const char* marks[] = {"img_icon_chiun", "img_icon_tenun", "img_icon_saiun"};

	const auto boon = card.getExtraEffect(ZKNetConnection::getCurrentTime());
	if (!boon)
		return;
	if (boon->type == CardData::buun)
		UIWidgetUtil::setVisible(this, format("img_icon_buun%d", 100 + boon->value), true);
	else if (boon->type >= CardData::chiun && boon->type <= CardData::saiun)
		UIWidgetUtil::setVisible(this, format("%s%d", marks[boon->type - CardData::chiun], isLegend ? 1 : 2), true);
}

void CardPackDetailCellLayer::onGacha()
{
	QVAPIHelper::callGachaInfo({this, &CardPackDetailCellLayer::onGachaSuccess}, {}, -1);
}

void CardPackDetailCellLayer::onGachaSuccess()
{
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(FooterPageID::gachaTop);
}
