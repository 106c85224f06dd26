/*
 * Fills the popup with one candidate's details and connects its buttons. The caller's two answers
 * travel differently: the one for going back is handed to the base class, the one for voting stays
 * in vote_ and is called with the popup itself.
 */
#include "Classes/WithFooterScene/Vote/VoteBusyouDetailLayer.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "util/FileResource.h"
#include "util/comController.h"

using Self = VoteBusyouDetailLayer;

Ref<Self> Self::create(int cardID, Answer back, Answer vote)
{
	const Ref<Self> popup = make<Self>();
	// Card and answers are set before the layout is named, so they are in place for whatever the
	// base class does with it.
	popup->setCardZukan(cardID);
	popup->setBackCallbackFunc(back);
	popup->vote_ = vote;
	popup->setDialogWithViewName(getLayoutFile("13_13_2_busho_detail"));
	return popup;
}

void Self::initLayer()
{
	UIWidgetUtil::setButtonSelector(getLayoutGroup(), "btn_loupe", {this, &Self::button_push_zoom});
	UIWidgetUtil::setButtonSelector(getLayoutGroup(), "btn_back", {this, &Self::onBack});
	UIWidgetUtil::setButtonSelector(getLayoutGroup(), "btn_vote", {this, &Self::onVote});
}

void Self::updateStatusDetail()
{
	// Relies on the card that create() has set.
	const CardData& card = *getCardData();
	const WidgetTree panel = getDialogPartsWidget("img_pnl_info1");
	ui::setLine(panel, "txt_busho1", card.getCardCatchPhrase() + " " + card.getCardTrueName());
	CardWidgets::setFace(panel, "img_card_thumb", card);
	// The marks are looked for in the whole layout, the other parts only inside the info panel.
	CardWidgets::setMarks(getLayoutGroup(), card);
	UIWidgetUtil::setImage(panel, "img_heika1", FileResource::getAttributeIcon(card.getAttribute()));
	UIWidgetUtil::setFont(panel, "txt_busho2", 1);
	ui::setParagraph(panel, "txt_busho2", comController::replaceKaiGyouString(card.getCardDescription()));
	ui::setParagraph(panel, "txt_busho3", comController::replaceKaiGyouString(card.getCardSerif()));
}
