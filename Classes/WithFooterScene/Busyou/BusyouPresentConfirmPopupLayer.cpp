/*
 * Asks whether a card shall be given to a guild member, and shows the card, the member and what is
 * left afterwards. create loads the dialog, binds its buttons and fills all blocks, and show puts
 * it on the screen. The answer goes to the caller's callback as a bool, and the popup then removes
 * itself. The card index is kept for as long as the popup lives, since the details can be opened
 * from it again and again.
 */
#include "Classes/WithFooterScene/Busyou/BusyouPresentConfirmPopupLayer.h"

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/CardDataZukan.h"
#include "model/ElapsedTime.h"
#include "model/GuildData.h"
#include "model/ItemData.h"
#include "model/MyUserData.h"
#include "net/ZKNetConnection.h"

using Self = BusyouPresentConfirmPopupLayer;

Ref<Self> BusyouPresentConfirmPopupLayer::create(int cardIndex, const std::string& recipientID,
                                                 const std::string& recipientName, Callback<bool> close)
{
	Ref<Self> popup = make<Self>();
	// Needed before setCardInfo, which reads the card through this field.
	popup->cardIndex_ = cardIndex;
	popup->close_ = close;
	// The dialog has to be loaded before the tree is taken, as all the texts and taps below go to
	// its widgets.
	popup->setDialogWithViewName(getLayoutFile("12_3_1_8_present_confirmation"));
	const WidgetTree tree = popup->getLayoutGroup();
	ui::setTap(tree, "btn_yes", {popup, &Self::onYes});
	ui::setTap(tree, "btn_no", {popup, &Self::onNo});
	ui::setTap(tree, "btn_detai", {popup, &Self::onDetail});
	if (auto* const question = tree.find<TextWidget>("txt_dialog"))
		question->setText(CardData(cardIndex).getName() + "を" + recipientName +
		                  "さんにプレゼントします。よろしいですか？");

	popup->setCardInfo();
	popup->setCounts();
	// Without a guild, or when the recipient isn't in it, the member's block stays as the layout
	// has it. The question is complete even then, because the name comes as a parameter.
	if (const Ref<GuildData> guild = GuildData::getCurrent())
		if (const Ref<GuildUserData> member = guild->getUser(recipientID))
			popup->setUserInfo(*member);
	return popup;
}

void BusyouPresentConfirmPopupLayer::show()
{
	ui::addToScene(this);
}

void BusyouPresentConfirmPopupLayer::setCardInfo()
{
	const CardData card(cardIndex_);
	const WidgetTree block = getDialogPartsWidget("img_present_busho");
	CardWidgets::setAll(block, card, 0);
	// The picture opens the same details as the button "btn_detai".
	ui::setTap(block, "img_card", {this, &Self::onDetail});
	UIWidgetUtil::setLabel(block, "txt_name", card.getName());
	UIWidgetUtil::setLabel(block, "txt_level", format("Lv.%d", card.getLvl()));
}

void BusyouPresentConfirmPopupLayer::setUserInfo(const GuildUserData& member)
{
	const WidgetTree block = getDialogPartsWidget("img_friend");
	// The member's record names only the kind of card, hence the picture book's data here instead
	// of CardData, which takes the index of an own card. Its name and level come from the record.
	const CardDataZukan leader(member.cardID());
	CardWidgets::setFace(block, "img_card", leader);
	CardWidgets::setMarks(block, leader);
	UIWidgetUtil::setLabel(block, "txt_busho_name", member.currentCardName());
	UIWidgetUtil::setLabel(block, "txt_busho_lv", member.currentCardLevel());

	UIWidgetUtil::setLabel(block, "txt_name", member.playerName());
	UIWidgetUtil::setLabel(block, "txt_level", format("Lv.%d", member.playerLevel()));
	UIWidgetUtil::setLabelWithComma(block, "txt_parameter_1", member.mainTotalPower(), true);
	UIWidgetUtil::setLabelWithComma(block, "txt_parameter_0", member.seasonUnionPoint(), true);
	UIWidgetUtil::setVisible(block, "img_relation_0", member.isLeader());
	UIWidgetUtil::setVisible(block, "img_relation_1", member.isSubLeader());
	const std::int64_t seen = member.lastUpdateTime();
	const std::int64_t since = ZKNetConnection::getCurrentTime() - seen; // below 0 when he was seen a moment ago
	// A time below 1 counts as unknown and leaves the label empty. Otherwise a span of, say, -3 is
	// passed on as 0.
	UIWidgetUtil::setLabel(block, "txt_last_playtime",
	                       seen < 1 ? "" : getDurationAgoText(std::max<std::int64_t>(0, since)));
}

void BusyouPresentConfirmPopupLayer::setCounts()
{
	const WidgetTree tree = getLayoutGroup();
	// Each number is shown as it is now and as it will be after the gift: 3 tickets become 2, and
	// 5 presents left become 4. Nothing stops at 0 here, so the popup counts on at least one of
	// each.
	const int tickets = ItemData::getPresentTicketCount(), presents = MyUserData::getMyData()->tradeLeftNum();
	UIWidgetUtil::setLabel(tree, "txt_present_ticket", "所持" + ItemData::getPresentTicketName());
	UIWidgetUtil::setLabelWithComma(tree, "txt_present_ticket_current_num", tickets, true);
	UIWidgetUtil::setLabelWithComma(tree, "txt_present_ticket_result_num", tickets - 1, true);
	UIWidgetUtil::setLabel(tree, "txt_present_sent_num1", format("%d回", presents));
	UIWidgetUtil::setLabel(tree, "txt_present_sent_num2", format("%d回", presents - 1));
}

void BusyouPresentConfirmPopupLayer::answer(bool isYes)
{
	// Called while the popup is still in the scene. Removing it may drop the last reference, so no
	// member may be used after that.
	close_(isYes);
	removeFromParent();
}

void BusyouPresentConfirmPopupLayer::onDetail()
{
	// Details opened from the question offer only the way back and no favourite button.
	const Ref<BusyouInfoLayer> details = BusyouInfoLayer::create_back(cardIndex_);
	details->setButtonType(BusyouInfoLayer::backOnly);
	details->setFavoriteButton(false);
	details->show();
}
