/*
 * Runs the deck editor as a popup and reports the choice to its opener through callbacks. While
 * the player looks through the decks, decidedDeck_ keeps its value from the opening; decide()
 * alone replaces it, writes the index into the data pool and then calls decided_.
 */
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerDeckChange.h"

#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "net/QVDataPool.h"

using Self = FormationLayerDeckChange;

Ref<Self> FormationLayerDeckChange::create(WithFooterScene& hub, Answer decided, Answer edit)
{
	Ref<Self> popup = createEditor<Self>(SCENE::deckChoice);
	popup->decided_ = decided;
	popup->edit_ = edit;
	popup->setPopupLayer(hub.getPopupContainer());
	return popup;
}

void FormationLayerDeckChange::initCurrentDeck()
{
	FormationLayerBase::initCurrentDeck();
	decidedDeck_ = deckIndex_;
}

void FormationLayerDeckChange::initLayer()
{
	FormationLayerBase::initLayer();
	group_->setTouchPriority(touchOrder::beforeHeader);
	touchPriority_ = touchOrder::beforeHeader - 1;
	UIWidgetUtil::setButtonSelector(group_, "10_btn_ok_deck_off", {this, &Self::onOK});
	UIWidgetUtil::setButtonSelector(group_, "btn_back", {this, &Self::onBack});
	UIWidgetUtil::setButtonSelector(group_, "btn_deckchange", {this, &Self::onFormationEdit});
	if (Widget* const leader = getWidget("cbx_leaderchange")) {
		leader->setBright(false);
		leader->setTouchable(false);
	}
}

void FormationLayerDeckChange::onBack()
{
	// An unchanged deck needs no question. Otherwise "yes" takes the deck on show and "no" goes
	// back to the one from entry, so both answers end in decide().
	if (deckIndex_ == deckAtEntry_)
		return decide(deckAtEntry_);
	ui::playTap();
	DialogLayer::createYesNoMiddle("部隊切替確認", "部隊を変更しますか？", {this, &Self::onOK},
	                               {this, &Self::onConfirmNo})
	    ->show();
}

void FormationLayerDeckChange::onFormationEdit()
{
	ui::playTap();
	edit_(this);
}

void FormationLayerDeckChange::decide(int deck)
{
	ui::playTap();
	// Must be set before decided_ runs, since the opener may ask getDesideDeck() or
	// isChangedDeck() from there.
	decidedDeck_ = deck;
	setDataPool(deck);
	decided_(this);
}

void FormationLayerDeckChange::setDataPool(int deck)
{
	if (Dictionary* const player = dataPool().getDictionary("pc"))
		player->set("current_deck", double(deck));
}
