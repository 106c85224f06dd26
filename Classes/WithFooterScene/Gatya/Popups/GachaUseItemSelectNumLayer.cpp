/*
 * Asks the player to confirm a draw in one of two forms, chosen from the offer's price: a selector
 * of draws for tickets, or a yes/no dialog with a fixed number. The form is built in create and
 * comes up in show. count_ holds the number of draws in both cases, and onOK hands it to the
 * caller as the tag of a node. Either answer calls its callback and then takes the layer out of
 * the scene.
 */
#include "Classes/WithFooterScene/Gatya/Popups/GachaUseItemSelectNumLayer.h"

#include "Classes/WithFooterScene/Gatya/GachaPrice.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Node.h"
#include "model/GachaData.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

#include <algorithm>

using Self = GachaUseItemSelectNumLayer;

GachaUseItemSelectNumLayer::GachaUseItemSelectNumLayer(Answer onOK, Answer onCancel)
    : onOK_(std::move(onOK)), onCancel_(std::move(onCancel))
{}

GachaUseItemSelectNumLayer::~GachaUseItemSelectNumLayer() = default;

Ref<GachaUseItemSelectNumLayer> GachaUseItemSelectNumLayer::create(int gachaID, Answer onOK, Answer onCancel)
{
	const Ref<Self> layer(new Self(std::move(onOK), std::move(onCancel)));
	// Without an offer the layer is still returned, but with neither dialog nor selector, and show
	// then cancels.
	if (Dictionary* const entry = GachaUtil::getOffer(gachaID))
		layer->initOffer(entry);
	return layer;
}

void GachaUseItemSelectNumLayer::initOffer(Dictionary* entry)
{
	const Ref<GachaData> offer = GachaPrice::noteHoldings(entry);
	const GachaPrice price = GachaPrice::taken(*offer);
	if (price.currency == GachaPrice::Currency::tickets && offer->num() == 1) {
		const bool hasPrice = price.cost >= 1;
		// Only whole draws count: 25 tickets at 10 each give 25 / 10 = 2, and the selector opens
		// at that number. A cost below 1 must not be divided by, so the general limit holds and
		// the count opens at 1.
		const int most = hasPrice ? price.owned / price.cost : GachaUtil::mostDraws;
		return initSelector({price.owned, price.cost, most, price.getTitle(offer->name()), price.name, price.unit},
		                    hasPrice ? most : 1);
	}
	count_ = price.draws;
	dialog_ = DialogLayer::createYesNo(price.getTitle(offer->name()), price.getQuestion(), {this, &Self::onOK},
	                                   {this, &Self::onCancel});
}

void GachaUseItemSelectNumLayer::initSelector(const Tickets& tickets, int count)
{
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("4_1_7_ticket_auto/middle"));
	if (!popup->getDialogPartsWidget("btn_back"))
		return;
	addChild(popup);
	selector_ = popup->getLayoutGroup();
	// Bound directly: the popup's numbered buttons rest too long after a press for counting.
	UIWidgetUtil::setButtonSelector(selector_, "btn_back", {this, &Self::onCancel});
	UIWidgetUtil::setButtonSelector(selector_, "btn_ok", {this, &Self::onOK});
	UIWidgetUtil::setButtonSelector(selector_, "btn_left", {this, &Self::onLeft});
	UIWidgetUtil::setButtonSelector(selector_, "btn_right", {this, &Self::onRight});
	UIWidgetUtil::setLabel(selector_, "txt_title", tickets.title);
	UIWidgetUtil::setLabel(selector_, "txt_info1", tickets.name);
	UIWidgetUtil::setLabel(selector_, "txt_info2", comController::addComma(tickets.owned) + tickets.unit);
	UIWidgetUtil::setLabel(selector_, "txt_consume_info1", tickets.name + "を");
	UIWidgetUtil::setLabel(selector_, "txt_consume_info2",
	                       comController::addComma(tickets.each) + tickets.unit + "消費します。");
	// Set before setCount, which clamps to it. It is at least 1 because std::clamp needs a lower
	// bound that is not above the upper one.
	mostDraws_ = std::clamp(tickets.mostDraws, 1, GachaUtil::mostDraws);
	setCount(count);
}

void GachaUseItemSelectNumLayer::setCount(int count)
{
	// onLeft and onRight pass their number unchecked, so the range is kept here: at 1, a step to
	// the left asks for 0 and stays at 1.
	count_ = std::clamp(count, 1, mostDraws_);
	UIWidgetUtil::setAtlasLabel(selector_, "dgtxt_tickets", std::to_string(count_));
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(selector_, "btn_left"), count_ > 1);
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(selector_, "btn_right"), count_ < mostDraws_);
}

void GachaUseItemSelectNumLayer::show()
{
	if (!dialog_ && !selector_)
		return onCancel_(this);
	ui::addToScene(this);
	if (dialog_)
		dialog_->show();
}

void GachaUseItemSelectNumLayer::onEnter()
{
	listenToTouches(touchOrder::behindPopup);
	Layer::onEnter();
}

void GachaUseItemSelectNumLayer::onOK()
{
	ui::playTap();
	// The answer takes a node, so the number travels as its tag. This reference keeps the node
	// alive during the call; a receiver that needs it longer must hold it.
	const Ref<Node> choice = Node::create();
	choice->setTag(count_);
	onOK_(choice);
	// Comes last, since the removal may let go of the last reference to this layer.
	removeFromParent();
}

void GachaUseItemSelectNumLayer::onCancel(Node* sender)
{
	SoundManager::sharedInstance()->playSE(se::cancel);
	onCancel_(sender);
	removeFromParent();
}
