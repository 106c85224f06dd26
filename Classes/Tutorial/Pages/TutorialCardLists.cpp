/*
 * Narrows a card list down to one tile: onEnter locks the list, finds the tile and hangs the
 * finger on it, and the press handlers ignore the other tiles. What a right press does depends on
 * the list: it reports the choice at once, opens the card's details first, or selects the card and
 * moves the finger to the confirming button.
 */
#include "Classes/Tutorial/Pages/TutorialCardLists.h"

#include "Classes/SceneController.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

static constexpr int aboveAll = 100;
static constexpr Point belowWords{0, -62};

template <class List>
void TutorialCardList<List>::onEnter()
{
	List::onEnter();
	locked_ = TutorialUtil::lockScreen(this);
	// Position 0 takes the tile at place 0 even if it is disabled; -1 takes the first that shows a
	// card and isn't disabled. Without a match tile_ stays empty, and isRightTile refuses every
	// press.
	const auto tile = std::ranges::find_if(this->tiles_, [this](const Ref<CardWidget>& each) {
		return position_ >= 0 ? each->getTilePosition() == position_
		                      : each->dispType == CardWidget::DispType::card && !each->isDisabled;
	});
	if (tile == this->tiles_.end())
		return;
	tile_ = *tile;
	// On the tiles' own holder, so that the next tile doesn't cover it.
	if (const Widget* const base = tile_->getByName("img_base_bushou_0"))
		UIWidgetUtil::addNodeAgency(finger_, as<Widget>(tile_->getParent()), base,
		                            base->getOwnRect().getCenter() + belowWords, aboveAll, -1);
}

// onEnter is defined here and not in the header, so other files can link it only for the lists
// named here. A further kind of list needs its own line.
template class TutorialCardList<BusyouSelectUIWidget>;
template class TutorialCardList<BusyouSelectCardsUIWidget>;

void TutorialBusyouSelectUIWidget::shortPressedLP(Object*)
{
	if (isRightTile())
		shortPressed_(this);
}

void TutorialBusyouSelectUIWidgetGousei::shortPressedLP(Object*)
{
	// detail_ is set while the details are open, so a second press doesn't open them again.
	if (!isRightTile() || detail_)
		return;
	popup_busyou_info();
	Widget* const footer = detail_->getDialogPartsWidget("img_footer2");
	UIWidgetUtil::setVisible(footer, "btn_favorite", false);
	UIWidgetUtil::setVisible(footer, "btn_back", false);
	detail_->setBackKeyEnabled(false);
	if (Widget* const button = WidgetTree(footer).find("btn_select")) {
		// This is an arrow of its own, as finger_ still hangs at the tile. The button keeps it
		// after this function ends.
		const Ref<TutorialArrowLayer> finger = TutorialArrowLayer::create({50, 20});
		finger->setTurned(true);
		button->addNode(finger);
	}
}

void TutorialBusyouSelectCardsUIWidget::shortPressedLP(Object*)
{
	// One card is enough: once it is selected, further presses do nothing, so it can't be
	// deselected either.
	if (!isRightTile() || !getselectCards().empty())
		return;
	shortPressed_(this);
	const WidgetTree panel = getByName("img_subtitle_6_5_6");
	const Widget* const button = panel.find("btn_ok");
	if (!button || SceneController::sharedController().getTargetScene() != TargetScenes::tutorialFusion)
		return;
	UIWidgetUtil::setVisible(panel, "btn_ok", true);
	UIWidgetUtil::addNodeAgency(finger_, this, button, {}, aboveAll, -1);
}

void TutorialBusyouSelectCardsUIWidget::onExit()
{
	// Gives back the buttons that onEnter has locked, before the base class leaves.
	TutorialUtil::setButtonEnable(locked_, true);
	TutorialCardList::onExit();
}
