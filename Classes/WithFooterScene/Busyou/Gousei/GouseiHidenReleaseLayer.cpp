/*
 * Shows one card's passive skills with only the inheritable slot unmasked, and on yes asks the
 * server to use an item that removes the skill there. A successful reply opens a confirmation and
 * redraws the rows; the owner hears `ok_` only once that is confirmed. A no goes straight to
 * `back_`.
 */
#include "Classes/WithFooterScene/Busyou/Gousei/GouseiHidenReleaseLayer.h"

#include "Classes/WithFooterScene/Busyou/Gousei/GouseiParts.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "net/QVAPIHelper.h"

using Self = GouseiHidenReleaseLayer;

Ref<Self> GouseiHidenReleaseLayer::create(int cardIndex, Answer ok, Answer back)
{
	Ref<Self> popup = make<Self>();
	popup->cardIndex_ = cardIndex;
	popup->ok_ = ok;
	popup->back_ = back;
	popup->setDialogWithViewName(getLayoutFile("6_5_1_reinforcement_mixed/6_7_9_skill_release"));
	UIWidgetUtil::setButtonSelector(popup->getLayoutGroup(), "btn_yes", {popup, &Self::onReleaseYes});
	UIWidgetUtil::setButtonSelector(popup->getLayoutGroup(), "btn_no", {popup, &Self::onReleaseNo});
	// Must come last: it needs both the card index and the loaded layout.
	popup->updateLayer();
	return popup;
}

int GouseiHidenReleaseLayer::getCanReleaseHidenIndex(const CardData& card)
{
	const int slot = card.getPassiveEmptySlotIndex();
	// ID 1 marks a free slot with nothing to release: slot 2 with ID 35 gives 2, with ID 1 gives
	// −1.
	return slot >= 0 && card.getPassiveID(slot) != 1 ? slot : -1;
}

void GouseiHidenReleaseLayer::updateLayer()
{
	// Built anew from the index, so the redraw after a release does not show an old copy.
	const CardData card(cardIndex_);
	const WidgetTree block = getDialogPartsWidget("img_pnl_status");
	gousei::showCardBlock(block, &card);
	for (int slot = 0; slot < CardData::passiveSlots; ++slot) {
		// An index of −1 matches no slot, so every row is masked.
		const bool canInherit = slot == card.getPassiveEmptySlotIndex();
		gousei::showSkillRow(block, card, slot, nullptr);
		UIWidgetUtil::setVisible(block, format("img_mask%d", slot + 1), !canInherit);
		UIWidgetUtil::setVisible(block, format("img_icon_r%d", slot + 1), canInherit);
	}
}

void GouseiHidenReleaseLayer::onReleaseYes()
{
	static constexpr int releaseItem = 201;
	QVAPIHelper::callShopUseItemPassiveIdCancel(releaseItem, cardIndex_, {this, &Self::onReleaseHttpSuccess}, {}, -1);
}

void GouseiHidenReleaseLayer::onReleaseHttpSuccess()
{
	DialogLayer::createOKMiddle("スキル解除", "継承していたスキルを解除しました",
	                            {this, &Self::onReleaseSuccessDialogOk})
	    ->show();
	updateLayer();
}
