/*
 * Lets the player choose a card and, after two questions, sends it to the player whose record lay
 * in the data pool when the page was built. A press in the list stores the card in card_, the
 * list's OK opens the popup about it, and a yes there opens a second yes/no dialog. Only the yes
 * to that one makes the request, and its success brings a notice whose OK leads to the guild's top
 * page. Each step runs as a callback of the one before, so card and recipient travel in the
 * members.
 */
#include "Classes/WithFooterScene/Busyou/BusyouPresentSelectLayer.h"

#include "Classes/WithFooterScene/Busyou/BusyouPresentConfirmPopupLayer.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "model/GuildOtherUserData.h"
#include "net/QVAPIHelper.h"

#include <algorithm>

using Self = BusyouPresentSelectLayer;

bool BusyouPresentSelectLayer::init()
{
	const Ref<BusyouSelectUIWidget> list = BusyouSelectUIWidget::create(SaveType::none);
	if (!list || !FooterSceneMainLayerBase::init())
		return false;
	// The pool's record changes with every profile that is fetched.
	const Ref<GuildOtherUserData> recipient = GuildOtherUserData::create(dataPool().getDictionary("other"));
	recipientID_ = recipient->playerID();
	recipientName_ = recipient->playerName();

	list->setFilterType2(CardList::present);
	list->setSubTitleText("武将一覧");
	list->setCallbackResponseParam({.pressMode = BusyouSelectUIWidget::CallbackResponseParam::onAnyPress});
	list->setBusyouInfoButtonType(BusyouInfoLayer::backAndSelect);
	list->setFavoriteButton(false);
	list->setLongPressedCallbackFunc({this, &Self::onLongTouch});
	list->setShortPressedCallbackFunc({this, &Self::onShortTouch});
	list->setPopupOkCallbackFunc({this, &Self::onBusyouOK});
	addChild(ui::createGroup(list));
	// The header gets a page to return to only if getListBefore() finds one.
	showHeader(HeaderPanel::warlordPresent, getListBefore());
	return true;
}

/// The list in which the player has found the recipient. From other pages the header's way back holds.
std::optional<int> BusyouPresentSelectLayer::getListBefore() const
{
	static constexpr int lists[] = {
	    FooterPageID::friendList,      FooterPageID::friendRecommended, FooterPageID::friendsByName,
	    FooterPageID::friendByCode,    FooterPageID::guildMembers,      FooterPageID::guildLog,
	    FooterPageID::guildWarRanking, FooterPageID::castleRanking,     FooterPageID::experienceRanking,
	    FooterPageID::endlessRanking,  FooterPageID::tenkaRanking,      FooterPageID::pictureBookRanking,
	    FooterPageID::powerRanking,    FooterPageID::eventRanking};
	const int before = getWithFooterSceneBeforePageID();
	return std::ranges::find(lists, before) != std::end(lists) ? std::optional(before) : std::nullopt;
}

void BusyouPresentSelectLayer::onLongTouch(BusyouSelectUIWidget* list)
{
	// The index is stored at the press, since onBusyouOK() gets no argument and reads card_.
	card_ = list->getSelectedCardIndex();
	LOG_INFO("long select=%d", card_);
}

void BusyouPresentSelectLayer::onShortTouch(BusyouSelectUIWidget* list)
{
	card_ = list->getSelectedCardIndex();
	LOG_INFO("short select=%d", card_);
}

void BusyouPresentSelectLayer::onBusyouOK()
{
	BusyouPresentConfirmPopupLayer::create(card_, recipientID_, recipientName_, {this, &Self::onPopupClose})->show();
}

void BusyouPresentSelectLayer::onPopupClose(bool isYes)
{
	// A no ends the chain with nothing sent, and the list stays open for another choice.
	if (isYes)
		DialogLayer::createYesNoMiddle("プレゼント送信確認",
		                               "ギルドメンバーに武将をプレゼントとして贈ります。\n本当によろしいですか？",
		                               {this, &Self::onConfirmYes}, {})
		    ->show();
}

void BusyouPresentSelectLayer::onConfirmYes()
{
	QVAPIHelper::callPlayerPresent(recipientID_, card_, {this, &Self::onHttpSuccess}, {}, 0);
}

void BusyouPresentSelectLayer::onHttpSuccess()
{
	// The name is the copy made in init(), so the notice names the same player that the request
	// used, even if another profile has been fetched since.
	DialogLayer::createOKMiddle("プレゼント完了", recipientName_ + "さんに\nプレゼントを贈りました。",
	                            {this, &Self::onFinishOK})
	    ->show();
}

void BusyouPresentSelectLayer::onFinishOK()
{
	setFooterPage(FooterPageID::guildTop);
}
