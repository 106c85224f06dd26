// What opens over the editor, and how the player leaves it.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouRangeLayer.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouSelectLayer.h"
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectEngoUIWidget.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/DeckListLayer.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/PopupNotices.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "engine/scene/Stage.h"
#include "model/DeckData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

using namespace busyou;

// Opens the details, the range view, the card lists and the deck list over the editor, and saves
// the deck on the way out. Details and range view share one flag through beginPopup and endPopup;
// the two card lists hide the grid through setSubScreenOpen instead. Leaving goes through
// sendDataPool, which stores the deck, then the choice of deck, and ends in finishSend or in
// closing the window. Where to go is noted beforehand in detailEvent_, pageAfterSave_ or
// isClosing_, and a failed request clears all three, so the player stays.
static constexpr int aboveEditor = 1;
static const std::string rangeClosedNotice = getButtonNotice(1);

// --- popups ----------------------------------------------------------------------------------------------------------

bool FormationLayerBase::beginPopup()
{
	// The flag is set even when this returns false, but then it belongs to the popup already open:
	// a caller that gets false must not call endPopup. One that gets true must see to it that
	// endPopup follows, or touchBegan goes on refusing touches.
	if (std::exchange(isPopupOpen_, true))
		return false;
	setEnableBackKey(false);
	return true;
}

void FormationLayerBase::endPopup()
{
	isPopupOpen_ = false;
	setEnableBackKey(true);
}

void FormationLayerBase::popup_busyou_info_withAreaIndex(int cell)
{
	if (const int slot = formation_.getUnitIndex(cell); slot >= 0)
		popup_busyou_info(slot);
}

void FormationLayerBase::popup_busyou_info(int slot)
{
	if (!beginPopup())
		return;
	// Remembered for busyou_info_select_button_push, which is told no slot.
	setLongSelectUnitIndex(slot);
	const UnitData& unit = formation_.getUnit(slot);
	const BusyouInfoLayer::Answer back{this, &FormationLayerBase::onDetailClose};
	const Ref<BusyouInfoLayer> detail = unit.isHelper() ? BusyouInfoLayer::create_back(unit.getSetDictionary(), back)
	                                                    : BusyouInfoLayer::create_back(unit.getCardIndex(), back);
	detail->setFavoriteButton(!unit.isHelper());
	popup_busyou_info_param(*detail);
	detail->eventListener = {this, &FormationLayerBase::onBusyouEvent};
	getPopupLayer()->addChild(detail, aboveEditor, detailTag);
}

void FormationLayerBase::onDetailClose()
{
	SoundManager::sharedInstance()->playSE(se::cancel);
	getPopupLayer()->removeChildByTag(detailTag);
	endPopup();
}

void FormationLayerBase::busyou_info_select_button_push()
{
	// Taking the slot out resets it to -1, so a second push removes nothing more. The upper bound
	// guards against a deck that has become shorter since the details opened.
	if (const int slot = std::exchange(longSelectUnit_, -1); slot >= 0 && slot < formation_.getCount())
		delCard(slot);
	updateLayer();
	onDetailClose();
}

void FormationLayerBase::popup_range()
{
	ui::playTap();
	if (!beginPopup())
		return;
	getPopupLayer()->addChild(BusyouRangeLayer::create(formation_, this), aboveEditor, rangeTag);
	notices::observe(rangeClosedNotice, {this, &FormationLayerBase::onRangeClose});
}

void FormationLayerBase::onRangeClose(Object* sender)
{
	auto* const range = getPopupLayer()->getChildByTag<BusyouRangeLayer>(rangeTag);
	// A notice from a button that isn't the range view's own leaves it open. If the view has
	// already gone, the code below still stops listening and frees the popup flag.
	if (range && !range->isOwnButton(sender))
		return;
	SoundManager::sharedInstance()->playSE(se::cancel);
	if (range) {
		// The cells chosen in the view reach the formation only here, so they must be taken over
		// before the icons are set up and the editor is redrawn.
		formation_.setAreas(range->getBusyouArea());
		setupAreaBusyou();
		updateLayer();
		range->setFadeOut();
	}
	notices::ignore(this, rangeClosedNotice);
	endPopup();
}

// --- the two card lists, which take the editor's place ---------------------------------------------------------------

void FormationLayerBase::setSubScreenOpen(bool isOpen)
{
	// Each call switches the back key, the grid, its touches and the header's deck button
	// together; whoever passes true must pass false on closing.
	setEnableBackKey(!isOpen);
	UIWidgetUtil::setVisible(group_, "scroll_layer", !isOpen);
	setTouchDragMode(!isOpen);
	setHeaderButton(!isOpen);
}

Ref<BusyouSelectLayer> FormationLayerBase::createInstance_busyou_select()
{
	return new BusyouSelectLayer;
}

void FormationLayerBase::popup_busyou_select(int cell)
{
	if (picker_)
		return;
	const UnitData* const replaced = formation_.getUnitIn(cell);
	// The picker offers removal only above this number. With two units left, the plain editor
	// allows it (2 > 1), but before a battle it doesn't (2 > 2 fails).
	const int fewestUnits = scene_ == SCENE::beforeBattle ? 2 : 1;

	const Ref<BusyouSelectLayer> picker = createInstance_busyou_select();
	// For an empty cell the index is the one after the last slot: with three units in slots 0 to
	// 2, the new one is given 3.
	picker->setUnitIndex(replaced ? formation_.getUnitIndex(cell) : formation_.getCount());
	picker->setAreaIndex(cell);
	picker->setIsRemove(replaced != nullptr);
	picker->setIsRemoveCanSelect(replaced && formation_.getCount() > fewestUnits);
	picker->setCallbackFunc({this, &FormationLayerBase::onBusyouSelectDecide},
	                        {this, &FormationLayerBase::onBusyouSelectCancel},
	                        {this, &FormationLayerBase::onBusyouSelectRemove});
	// Nothing in the editor has been switched off yet, so a picker that fails to start can simply
	// be dropped.
	if (!picker->init())
		return;

	BusyouSelectUIWidget& list = *picker->getBusyouSelectUIWidget();
	list.detailEventListener = {this, &FormationLayerBase::onBusyouEvent};
	list.setUseCardType(BusyouSelectUIWidget::UseCardType::given);
	list.setUseCard(getUseCard());
	list.setInfoTypeDeckParam(
	    {getTotalCost(), DeckData::getDeckCostMax(), getTotalAtk(), replaced ? replaced->getCardData()->getCost() : 0});
	setSubScreenOpen(true);
	picker_ = picker;
	addChild(picker, aboveEditor);
}

void FormationLayerBase::onBusyouSelectDecide(BusyouSelectLayer* picker)
{
	// While an icon is still in flight the answer is ignored and the picker stays open, so the
	// player can choose again once it has landed.
	if (isSettling())
		return;
	// A card that can't be set leaves the deck as it is, but the picker closes all the same.
	if (UnitData unit; unit.setCard(picker->getCardID())) {
		if (picker->getIsRemove())
			formation_.changeCard(picker->getUnitIndex(), std::move(unit));
		else
			formation_.addCard(std::move(unit), picker->getAreaIndex());
		setupUnits();
	}
	popup_busyou_select_close();
}

void FormationLayerBase::onBusyouSelectRemove(BusyouSelectLayer* picker)
{
	if (isSettling())
		return;
	delCard(picker->getUnitIndex());
	popup_busyou_select_close();
}

void FormationLayerBase::popup_busyou_select_close()
{
	if (!picker_ || isSettling())
		return;
	picker_->removeFromParent();
	picker_ = nullptr;
	setSubScreenOpen(false);
	updateLayer();
}

void FormationLayerBase::popup_engodeck_layer()
{
	ui::playTap();
	if (rearGuardList_)
		return;
	const Ref<BusyouSelectEngoUIWidget> list = BusyouSelectEngoUIWidget::create(rearGuard_);
	list->setUseCardType(BusyouSelectUIWidget::UseCardType::given);
	list->setUseCard(getUseCard());
	list->backCallback = {this, &FormationLayerBase::popup_engodeck_layer_close};
	list->detailEventListener = {this, &FormationLayerBase::onBusyouEvent};
	const Ref<LayoutGroup> group = ui::createGroup(list);
	rearGuardList_ = group;
	addChild(group, aboveEditor);
	setSubScreenOpen(true);
	// This list hides the whole header, unlike the picker, so closing it or leaving the editor has
	// to bring the header back.
	setVisibleHeader(false);
}

void FormationLayerBase::popup_engodeck_layer_close()
{
	if (!rearGuardList_)
		return;
	rearGuardList_->removeFromParent();
	rearGuardList_ = nullptr;
	setVisibleHeader(true);
	setSubScreenOpen(false);
}

// --- another deck ----------------------------------------------------------------------------------------------------

void FormationLayerBase::popup_deck_list()
{
	// A second list is refused, and so is one during a drag, when dispType_ is the preview. The
	// popup flag isn't used here: touchBegan checks deckList_ itself.
	if (deckList_ || dispType_ != DISPTYPE::parameters)
		return;
	setEnableBackKey(false);
	const Ref<DeckListLayer> list = DeckListLayer::create(scene_ != SCENE::deckChoice);
	list->setCallbackFunc({this, &FormationLayerBase::onDeckListOk}, {this, &FormationLayerBase::onDeckChange});
	deckList_ = list;
	getPopupLayer()->addChild(list, aboveEditor);
}

void FormationLayerBase::onDeckListOk()
{
	if (deckList_)
		deckList_->removeFromParent();
	deckList_ = nullptr;
	updateLayer();
	setEnableBackKey(true);
}

void FormationLayerBase::onDeckChange(DeckListLayer* list)
{
	// The choice is only noted, because the unsaved changes still belong to deckIndex_. Going from
	// deck 0 to deck 2, the changes are stored under 0 first; then onChangeDeck sets the index to
	// 2 and loads that deck. If saving fails, deck 0 stays on the screen.
	chosenDeck_ = list->getChangedDeckIndex();
	sendDataPool(true);
	onDeckListOk();
}

void FormationLayerBase::onChangeDeck()
{
	deckIndex_ = chosenDeck_;
	initBusyouAll();
	updateLayer();
}

// --- saving and leaving ----------------------------------------------------------------------------------------------

void FormationLayerBase::onBack()
{
	// Back closes an open card list first; only with none open does it save and leave.
	if (picker_) {
		popup_busyou_select_close();
	} else if (rearGuardList_) {
		popup_engodeck_layer_close();
	} else {
		pageAfterSave_ = -1;
		sendDataPool(false);
	}
}

bool FormationLayerBase::touchesFooterButton(int pageID, Dictionary*)
{
	pageAfterSave_ = pageID;
	sendDataPool(false);
	return false;
}

int FormationLayerBase::onBusyouEvent(BusyouInfoLayer*, BusyouDetailLayerEvent event)
{
	// finishSend looks at this before the page, so a fusion wins over a footer button.
	detailEvent_ = event;
	sendDataPool(false);
	return BusyouInfoLayer::handled;
}

void FormationLayerBase::sendDataPool(bool isDeckSwitch)
{
	const auto next = isDeckSwitch ? &FormationLayerBase::onChangeDeck : &FormationLayerBase::onSetDeckHttpSuccess;
	// With nothing to send, the next step is still scheduled and not called directly. It then runs
	// after the caller has finished, as a reply would: onDeckChange, for one, closes its list
	// before the new deck is loaded.
	if (!checkDeck() || scene_ == SCENE::deckChoice)
		scheduleOnce({this, next}, 0);
	else
		callSetDeck(next);
}

void FormationLayerBase::callSetDeck(void (FormationLayerBase::*next)())
{
	static constexpr int deckType = 1;
	const Formation::Stored deck = formation_.getStored();
	QVAPIHelper::callSetDeck(deckIndex_, toArray(deck.cards), toArray(deck.cells), deckType, {this, next},
	                         {this, &FormationLayerBase::onSetDeckHttpError}, -1);
}

bool FormationLayerBase::saveBeforeClosing()
{
	if (!isOnStage() || scene_ == SCENE::deckChoice || dataPool().getInt("pc.is_tutorial") != 0)
		return true;
	if (const auto* const range = getPopupLayer()->getChildByTag<BusyouRangeLayer>(rangeTag))
		formation_.setAreas(range->getBusyouArea()); // it hands them over only when it is closed
	const Formation::Stored deck = formation_.getStored();
	// The first try finds closedWith_ empty, which differs from any deck, so it saves and waits.
	// If that fails and the deck is unchanged, the second try finds the same deck and lets the
	// window close; after a further move it waits again.
	if ((!checkDeck() && !checkCurrentDeck()) || std::exchange(closedWith_, deck) == deck)
		return true;
	// Must be set before sending, as it makes the last step end the program instead of calling
	// finishSend.
	isClosing_ = true;
	Stage::get().start(); // a minimised window hears no reply
	sendDataPool(false);
	return false;
}

void FormationLayerBase::onSetDeckHttpSuccess()
{
	saved_ = formation_.getStored();
	sendSetCurrentDeck();
}

void FormationLayerBase::sendSetCurrentDeck()
{
	// Switching decks in the editor doesn't by itself change the one in use; that is sent here, on
	// the way out. Entering with deck 0 and leaving with 2 sends 2, while coming back to 0 sends
	// nothing.
	if (!checkCurrentDeck() || scene_ == SCENE::deckChoice)
		scheduleOnce({this, &FormationLayerBase::onSetCurrentDeckHttpSuccess}, 0);
	else
		QVAPIHelper::callSetCurrentDeck(deckIndex_, {this, &FormationLayerBase::onSetCurrentDeckSaved},
		                                {this, &FormationLayerBase::onSetDeckHttpError}, -1);
}

void FormationLayerBase::onSetCurrentDeckSaved()
{
	// Moved on only once the request has succeeded. After a failure the two indices still differ,
	// so the next way out sends the choice again.
	deckAtEntry_ = deckIndex_;
	onSetCurrentDeckHttpSuccess();
}

void FormationLayerBase::onSetCurrentDeckHttpSuccess()
{
	if (isClosing_)
		Stage::get().end();
	else
		finishSend();
}

void FormationLayerBase::onSetDeckHttpError()
{
	// Forgets where the player was going, so that a later save can't carry out an old request.
	// saved_ is left alone, so the deck still counts as changed.
	isClosing_ = false;
	pageAfterSave_ = -1;
	detailEvent_.reset();
}

void FormationLayerBase::finishSend()
{
	if (detailEvent_) {
		leaveForFusion();
	} else if (pageAfterSave_ == -1) {
		if (header_)
			header_->runBackButton();
	} else if (hub_) {
		// The buttons stay this editor's until it has gone: a page that can't be fetched leaves the player here.
		hub_->setPage(pageAfterSave_);
	}
}

void FormationLayerBase::leaveForFusion()
{
	// The popup is looked for under the editor's own tag first, then under the card lists' tag in
	// the popup layer and in the running scene. The strong reference keeps it alive through the
	// page change, as it is used again at the end.
	Ref<BusyouInfoLayer> detail = getPopupLayer()->getChildByTag<BusyouInfoLayer>(detailTag);
	for (const Node* parent : {getPopupLayer(), static_cast<Node*>(Stage::get().getRunningScene())})
		if (!detail)
			detail = parent->getChildByTag<BusyouInfoLayer>(BusyouSelectUIWidget::detailTag);

	// Taking the event out empties detailEvent_. There must be one, which finishSend has checked
	// before calling.
	const int page = BusyouInfoLayer::getFusionPage(*std::exchange(detailEvent_, std::nullopt));
	// The header's callbacks are released before the page changes, so they don't go on pointing at
	// this editor.
	exitLayer();
	if (WithFooterScene* const hub = WithFooterScene::getInstance()) {
		hub->setPage(page);
	} else {
		SceneController::sharedController().openHubAt(page);
	}
	if (detail)
		detail->onBackWithFormation();
	else
		LOG_INFO("FormationLayerBase::finishSend: no detail popup");
}

// --- the hub's header ------------------------------------------------------------------------------------------------

WidgetTree FormationLayerBase::getHeaderPanel() const
{
	return header_ ? header_->getHeaderPanel(HeaderPanel::formation) : nullptr;
}

void FormationLayerBase::setHeaderFooter(WithFooterScene* hub, FooterSceneHeader* header)
{
	// The deck button is linked and the buttons are shown only when there was no header before. A
	// later call just renews the hub, the header and the back callback; a null header stops after
	// clearing the old one.
	const bool isFirstTime = !header_;
	hub_ = hub;
	header_ = header;
	if (!header)
		return;
	header->backButtonCallback = {this, &FormationLayerBase::onBack};
	if (!isFirstTime)
		return;
	UIWidgetUtil::setButtonSelector(getHeaderPanel(), "btn_deckchange", {this, &FormationLayerBase::popup_deck_list});
	if (!SceneController::sharedController().isTutorial())
		for (const char* button : {"btn_back", "btn_deckchange"})
			UIWidgetUtil::setVisible(getHeaderPanel(), button, true);
	updateLayer();
}

void FormationLayerBase::setHeaderButton(bool isShown)
{
	UIWidgetUtil::setVisible(getHeaderPanel(), "btn_deckchange", isShown);
	// While the progress is anything but 0 the deck button may be shown, but it can't be pressed.
	if (SceneController::sharedController().getProgressID() != 0)
		setHeaderDeckChangeButtonEnable(false);
}

void FormationLayerBase::setHeaderDeckChangeButtonEnable(bool enable)
{
	UIWidgetUtil::enable(getHeaderPanel().find<Button>("btn_deckchange"), enable);
}

void FormationLayerBase::setVisibleHeader(bool isShown)
{
	if (header_)
		header_->setVisibleHeader(isShown);
}

void FormationLayerBase::exitLayer()
{
	// Callbacks are cleared only if they still point here; a screen that has put in its own keeps
	// them.
	if (Widget* const button = getHeaderPanel().find("btn_deckchange"); button && button->getTap().getTarget() == this)
		button->setTap({});
	if (header_ && header_->backButtonCallback.getTarget() == this)
		header_->backButtonCallback = {};
	if (rearGuardList_)
		setVisibleHeader(true);
}
