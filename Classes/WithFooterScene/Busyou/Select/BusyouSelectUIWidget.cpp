/*
 * Builds and runs a paged grid of card tiles cloned from a layout. init loads the layouts and
 * measures the sample places, onEnter connects the buttons and asks for the first page, and
 * showPage goes through setupPageCard to buildPage, which replaces all tiles. Touches are blocked
 * from the request until shortly after the build. A press is kept in pressedTile_, reported to the
 * owner's callback and may then open the details popup. Subclasses change the cards, their look
 * and the reaction through the virtual hooks.
 */
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/Common/SortDialog2.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/InputBlockLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "Classes/org/ScrollBar.h"
#include "model/CardSortCode.h"
#include "model/EngoDeck.h"
#include "model/Records.h"
#include "sound/SoundManager.h"

using namespace busyou;

/// Takes all touches while a page is being built.
class BusyouSelectUIWidgetTouchLayer final : public InputBlockLayer {
public:
	bool isBlocking = false;
	bool touchBegan(Touch&) override { return isBlocking; }
};

namespace {

constexpr int tilesOnPage = 40, tilesInRow = 4;
/// What covers the view's upper and lower end: the panel of an InfoType; page bar and footer.
constexpr float subtitleHeight = 64, footHeight = 166;

struct FilterButton {
	const char* name;
	int attribute;
	const char *on, *off;
};
// The attribute becomes the button's tag and then choice_.filter. It doesn't follow the order of
// the buttons: the third has 3 and the fourth 2.
constexpr FilterButton filterButtons[] = {
    {"btn_sort_a1", 0, "btn_sort_all_on.png", "btn_sort_all_def.png"},
    {"btn_sort_a2", 1, "btn_sort_hohei_on.png", "btn_sort_hohei_def.png"},
    {"btn_sort_a3", 3, "btn_sort_yumi_on.png", "btn_sort_yumi_def.png"},
    {"btn_sort_a4", 2, "btn_sort_kihei_on.png", "btn_sort_kihei_def.png"},
    {"btn_sort_a5", 4, "btn_sort_toku_on.png", "btn_sort_toku_def.png"},
};

} // namespace

// --- coming and going ------------------------------------------------------------------------------------------------

Ref<BusyouSelectUIWidget> BusyouSelectUIWidget::create(SaveType type)
{
	const Ref<BusyouSelectUIWidget> list(new BusyouSelectUIWidget);
	// init reads the sort orders and the saved choice by save type, so the type has to be set
	// before it.
	list->setSaveType(type);
	return list->init() ? list : nullptr;
}

BusyouSelectUIWidget::BusyouSelectUIWidget()
{
	// Opened before init reads a saved choice from it; onExit closes it.
	CardListSettings::get().open(SceneController::sharedController().isTutorial());
}

BusyouSelectUIWidget::~BusyouSelectUIWidget() = default;

bool BusyouSelectUIWidget::init()
{
	static constexpr int blockZ = 100;
	faceLoader_ = TextureLoadAsync::create();
	if (const Ref<Widget> layout = ui::tryLoad(layoutName))
		addChild(layout);
	tileTemplate_ = ui::tryLoad(tileLayoutName);
	initPageBar();
	cardView_ = getByName<ScrollView>("Scroll_layer");
	if (cardView_) {
		// The layout holds two sample places: their distance is the step from tile to tile, with a
		// negative y because rows run downwards. Taking off the view's height makes firstTile_
		// count from the upper edge: in a view 800 high, a place at y 700 gives −100.
		const Point first = ui::getPlace(this, "img_base_bushou");
		tileStep_ = ui::getPlace(this, "img_base_bushou_2") - first;
		firstTile_ = first + Point{ui::getPlace(this, "img_base_bushou_pos").x, -cardView_->getSize().height};
	}
	ui::take(this, "img_base_bushou_pos");
	setSubTitleText("ベース武将選択");

	sortItems_ = setSortNames();
	initSaveSetting();
	touchBlock_ = make<BusyouSelectUIWidgetTouchLayer>(touchOrder::popup);
	addNode(touchBlock_, blockZ);
	return true;
}

void BusyouSelectUIWidget::initSaveSetting()
{
	if (isSaveSetting())
		choice_ = CardListSettings::get().getChoice(saveType_);
}

void BusyouSelectUIWidget::initPageBar()
{
	const WidgetTree bar = getByName("img_page");
	// The tile view has the same name, so this one is looked up inside the page bar.
	pageView_ = bar.find<ScrollView>("Scroll_layer");
	const Widget* const first = bar.find("btn_page_0");
	if (!pageView_ || !first)
		return;
	// The template and the step have to be taken before the sample buttons are removed below;
	// setPageLayer makes the real ones.
	pageButtonTemplate_ = first->clone();
	pageButtonStep_ = ui::getPlace(bar, "btn_page_1") - first->getPosition();
	pageView_->removeAllChildren();
}

void BusyouSelectUIWidget::initSubtitle()
{
	static constexpr std::pair<InfoType, const char*> panels[] = {{InfoType::deck, "img_subtitle_6_2_4"},
	                                                              {InfoType::materials, "img_subtitle_6_5_6"},
	                                                              {InfoType::sale, "img_subtitle_6_3_1"}};
	for (const auto& [type, panel] : panels)
		if (type == infoType_)
			UIWidgetUtil::setVisible(this, panel, true);
		else
			ui::take(this, panel);

	Widget* const slider = getByName("slider_1");
	// On a second entry the slider is already gone and its scroll bar stands, so nothing is added
	// twice.
	if (!slider || !cardView_)
		return;
	// The panel covers the upper end of the view, so the bar is shorter by that much when there is
	// one.
	const float length = slider->getSize().height - (infoType_ == InfoType::none ? 0 : subtitleHeight);
	const Ref<ScrollBar> bar = ScrollBar::create(cardView_, length);
	bar->setPosition(slider->getPosition());
	addNode(bar, 1);
	slider->removeFromParent();
}

void BusyouSelectUIWidget::initLayer()
{
	UIWidgetUtil::setButtonSelector(this, "btn_status_change", {this, &BusyouSelectUIWidget::button_push_status});
	UIWidgetUtil::setButtonSelector(this, "btn_ranking", {this, &BusyouSelectUIWidget::button_push_ranking});
	for (const FilterButton& button : filterButtons)
		UIWidgetUtil::setButtonSelector(this, button.name, {this, &BusyouSelectUIWidget::button_push_filter},
		                                button.attribute);
	UIWidgetUtil::setButtonSelector(this, "btn_sort_b1", {this, &BusyouSelectUIWidget::button_push_sort});
	UIWidgetUtil::setLabel(this, "txt_sort", SortDialog2::getButtonNameByTag(sortItems_, choice_.sort));
}

void BusyouSelectUIWidget::onEnter()
{
	Widget::onEnter();
	// Connected here and not in init, so that what the owner sets in between, such as the info
	// type, takes effect.
	initLayer();
	initSubtitle();
	// Outside the hub there is no footer to leave room for, so the page bar goes down to the edge.
	if (Widget* const bar = getByName("img_page"); bar && !WithFooterScene::getInstance())
		bar->setPositionY(0);
	scheduleUpdate();
	showPage(0);
}

void BusyouSelectUIWidget::onExit()
{
	faceLoader_->remove();
	unscheduleUpdate();
	Widget::onExit();

	SceneController& controller = SceneController::sharedController();
	CardListSettings::get().close(controller.isTutorial());
	if (!controller.isTutorial())
		controller.saveBusyouStatusMode();
}

void BusyouSelectUIWidget::setSubTitleText(std::string_view text)
{
	UIWidgetUtil::setLabel(this, "txt_title", text);
}

// --- which cards -----------------------------------------------------------------------------------------------------

Ref<Array> BusyouSelectUIWidget::setSortNames() const
{
	Ref<Array> items = Array::create();
	for (const int code : CardListSettings::getSortCodes(saveType_))
		items->append(SortDialog2::createItem(CardSortCode::getName(code), code));
	return items;
}

Ref<Array> BusyouSelectUIWidget::createCardList() const
{
	CardList list;
	list.setBaseCard(baseCard_);
	return list.createCardList(choice_.filter, purpose_, CardList::allRarities, CardSortCode::getSortType(choice_.sort),
	                           CardList::ownCards);
}

std::vector<int> BusyouSelectUIWidget::getPageCardList()
{
	const Ref<Array> all = createCardList();
	std::vector<int> cards;
	if (hasRemoveCard_)
		cards.push_back(0);
	// The remove entry takes one of the forty places on every page. With it, 85 cards make (85 +
	// 38) / 39 = 3 pages, and the last shows cards 78 to 84 behind the entry.
	const int room = tilesOnPage - int(cards.size());
	// An empty list still has one page, which also keeps turnPage from dividing by zero.
	pageCount_ = std::max(1, (all->size() + room - 1) / room);
	// Cards may have gone, or the filter changed, since the page was asked for.
	page_ = std::clamp(page_, 0, pageCount_ - 1);
	for (int i = page_ * room; i < std::min((page_ + 1) * room, all->size()); ++i)
		cards.push_back(intOf(all->get(i)));
	return cards;
}

CardWidget::DispType BusyouSelectUIWidget::getCardDispType(const CardData& card) const
{
	return card.getID() == 0 ? CardWidget::DispType::remove : CardWidget::DispType::card;
}

std::set<int> BusyouSelectUIWidget::getUseCards() const
{
	return useCardType_ == UseCardType::given ? usedCards_ : CardRules::getUseCards();
}

void BusyouSelectUIWidget::getEngoDeck(EngoDeck& deck) const
{
	// Follows the same setting as getUseCards, so the rear guard marks and the in-use marks rest
	// on the same decks.
	if (useCardType_ == UseCardType::given)
		deck.makeEngoDeck(usedCards_);
	else
		deck.makeEngoDeck(-1);
}

// --- building a page -------------------------------------------------------------------------------------------------

void BusyouSelectUIWidget::showPage(int page)
{
	// Kept as a flag because buildPage may run later. updateAll leaves it alone, so rebuilding the
	// shown page doesn't jump to the top.
	jumpsToTop_ = true;
	setupPageCard(page);
}

void BusyouSelectUIWidget::setupPageCard(int page)
{
	page_ = page;
	touchBlock_->isBlocking = true;
	// An unblock left over from the previous build would otherwise let touches through while this
	// page is still waiting.
	unschedule({this, &BusyouSelectUIWidget::unblockTouches});
	// buildPage is the loader's answer: it runs at once, or after the face that is just being
	// read.
	faceLoader_->remove({this, &BusyouSelectUIWidget::buildPage});
}

void BusyouSelectUIWidget::buildPage()
{
	static constexpr float blockSeconds = 0.2f;
	// Scheduled ahead of the return below, so touches come back even when the layout has no tile
	// view or no template.
	scheduleOnce({this, &BusyouSelectUIWidget::unblockTouches}, blockSeconds);
	if (!cardView_ || !tileTemplate_)
		return;
	// pressedTile_ holds its own reference, so getSelectedCardIndex still answers for a tile that
	// is removed here.
	for (const Ref<CardWidget>& tile : std::exchange(tiles_, {}))
		tile->removeFromParent();

	const std::vector<int> cards = getPageCardList();
	const int rows = (int(cards.size()) + tilesInRow - 1) / tilesInRow;
	const float covered = infoType_ == InfoType::none ? 0 : subtitleHeight;
	// The y step is negative, hence the minus. Forty tiles with a step of −150 under a panel,
	// without banners, need 64 + 10 × 150 + 166 = 1730.
	const float height = covered + getBannerHeight() + float(rows) * -tileStep_.y + footHeight;
	cardView_->setInnerSize({cardView_->getSize().width, height});
	// Read back from the view instead of reusing the height, so the tiles hang from the size that
	// the view really took.
	const float top = cardView_->getInnerSize().height - covered;
	setPositionBanner(top);
	addTiles(cards, top - getBannerHeight());
	UIWidgetUtil::setVisible(this, "txt_empty", cards.empty());

	// Has to follow addTiles, where the tiles hand their faces to the loader.
	faceLoader_->loadStart();
	setPageLayer();
	updateLayer();
	if (std::exchange(jumpsToTop_, false))
		setScrollTop();
}

void BusyouSelectUIWidget::addTiles(const std::vector<int>& cards, float top)
{
	const std::set<int> used = getUseCards();
	EngoDeck rearGuard;
	// The picture book shows kinds and not owned cards, so its rear guard stays empty.
	if (!isZukan_)
		getEngoDeck(rearGuard);
	const bool fillsDeck = infoType_ == InfoType::deck;

	for (int i = 0; i < int(cards.size()); ++i) {
		const int id = cards[std::size_t(i)];
		const Ref<CardWidget> tile = CardWidget::create();
		tile->initParam(i);
		tile->setCardID(id, !isZukan_);
		tile->addChild(tileTemplate_->clone());
		tile->dispType = getCardDispType(*tile->getCardData());
		tile->showsBoon = showsBoons_;
		if (tile->dispType == CardWidget::DispType::card) {
			tile->isInUse = used.contains(id);
			// The replaced card's cost is given back first. With a total of 95, 20 of it replaced,
			// and a maximum of 100, a card of 25 just fits and one of 30 is marked.
			tile->isOverCost =
			    fillsDeck && tile->getCardData()->getCost() + deck_.totalCost - deck_.replacedCost > deck_.costMax;
			// A disabled tile ignores taps, but a hold still opens its details, with the select
			// button off.
			tile->isDisabled = fillsDeck && tile->isInUse;
			tile->isInRearGuard = rearGuard.isEngoCard(id);
			tile->setLoadTexture(*faceLoader_);
		} else {
			tile->isDisabled = tile->dispType == CardWidget::DispType::unknown || !canSelectRemoveCard_;
		}

		// The index i becomes the touch area's tag, by which button_push_card_touch finds the
		// tile; tiles_ must therefore keep this order.
		setTouchEventListenerLP(tile,
		                        tile->dispType == CardWidget::DispType::remove ? "btn_release" : "img_base_bushou_0",
		                        {this, &BusyouSelectUIWidget::button_push_card_touch}, i, true);
		// Tile 6 stands in column 2 of row 1, both counted from zero.
		tile->setPosition(firstTile_ +
		                  Point{float(i % tilesInRow) * tileStep_.x, top + float(i / tilesInRow) * tileStep_.y});
		cardView_->addChild(tile);
		tiles_.push_back(tile);
	}
}

void BusyouSelectUIWidget::setPageLayer()
{
	static constexpr int mostWithoutArrows = 6;
	static constexpr float margin = 25;
	if (!pageButtonTemplate_)
		return;
	// Buttons of earlier builds are reused and only missing ones are added. The tag is the page
	// number from zero, which button_push_page reads; the label counts from one.
	for (int i = pageView_->getChildrenCount(); i < pageCount_; ++i) {
		const Ref<Widget> button = pageButtonTemplate_->clone();
		button->setName(format("btn_page_%d", i));
		// The clone starts at the place of page 0, so it moves by i whole steps.
		button->setPosition(button->getPosition() + pageButtonStep_ * float(i));
		button->setTap({this, &BusyouSelectUIWidget::button_push_page});
		UIWidgetUtil::setLabel(button, "txt_btn_page", i + 1);
		pageView_->addChild(button, 0, i);
	}
	for (const Ref<Node>& button : pageView_->getChildren())
		if (button->getTag() >= pageCount_)
			button->removeFromParent();
		else
			UIWidgetUtil::enable(as<Button>(button), button->getTag() != page_);

	// The shown page's button was disabled above, so it can't ask for the same page again.
	pageView_->setInnerSize({float(pageCount_) * pageButtonStep_.x + margin, pageView_->getSize().height});
	for (const char* arrow : {"img_arrow_L", "img_arrow_R"})
		UIWidgetUtil::setVisible(this, arrow, pageCount_ > mostWithoutArrows);
}

bool BusyouSelectUIWidget::isReady() const
{
	return !touchBlock_->isBlocking;
}

void BusyouSelectUIWidget::unblockTouches()
{
	touchBlock_->isBlocking = false;
}

void BusyouSelectUIWidget::setScrollTop()
{
	if (cardView_)
		cardView_->jumpToTop();
}

// --- redrawing -------------------------------------------------------------------------------------------------------

void BusyouSelectUIWidget::updateLayer()
{
	for (const FilterButton& filter : filterButtons)
		if (auto* const button = getByName<Button>(filter.name))
			button->setNormalPicture(filter.attribute == choice_.filter ? filter.on : filter.off, PictureFrom::frame);
	updateInfo();
	updateCardLayers();
}

void BusyouSelectUIWidget::updateInfo()
{
	if (infoType_ == InfoType::deck)
		showDeckTotals(getByName("img_subtitle_6_2_4"), deck_.power, deck_.totalCost, deck_.costMax);
}

void BusyouSelectUIWidget::updateCardLayers()
{
	// The mode belongs to the SceneController, so a switch made in one list also holds for the
	// next.
	for (const Ref<CardWidget>& tile : tiles_)
		tile->updateTile(SceneController::sharedController().getBusyouStatusMode());
}

void BusyouSelectUIWidget::clearCacheCards()
{
	for (const Ref<CardWidget>& tile : tiles_)
		tile->clearCacheCard();
}

// --- buttons ---------------------------------------------------------------------------------------------------------

void BusyouSelectUIWidget::button_push_page(Widget* button)
{
	ui::playTap();
	showPage(button->getTag());
}

void BusyouSelectUIWidget::turnPage(int step)
{
	ui::playTap();
	// Adding the page count keeps the sum from going negative: of three pages, a step back from
	// page 0 gives (0 − 1 + 3) % 3 = 2.
	showPage((page_ + step + pageCount_) % pageCount_);
}

void BusyouSelectUIWidget::button_push_filter(Widget* button)
{
	ui::playTap();
	choice_.filter = button->getTag();
	if (isSaveSetting())
		CardListSettings::get().setFilter(saveType_, choice_.filter);
	showPage(0);
}

void BusyouSelectUIWidget::button_push_status()
{
	ui::playTap();
	SceneController::sharedController().addBusyouStatusMode();
	// A new status mode changes only what the tiles show, so they are redrawn and not rebuilt.
	updateLayer();
}

void BusyouSelectUIWidget::button_push_sort()
{
	ui::playTap();
	popup_sort();
}

void BusyouSelectUIWidget::popup_sort()
{
	// sortDialog_ is set while a dialog is up, so a second press doesn't stack another on it.
	if (sortDialog_)
		return;
	const Ref<SortDialog2> dialog = SortDialog2::create(sortItems_, {this, &BusyouSelectUIWidget::popup_sort_ok});
	if (isZukan_) // it offers rarities, not orders
		UIWidgetUtil::setLabel(dialog->getLayoutGroup(), "txt_title", "絞り込み");
	ui::addToScene(dialog);
	sortDialog_ = dialog;
}

void BusyouSelectUIWidget::popup_sort_ok(Dictionary* choice)
{
	if (!sortDialog_)
		return;
	// Without a choice the dialog just closes and the order stays as it was.
	if (choice) {
		UIWidgetUtil::setLabel(this, "txt_sort", Records::getText(choice, "name"));
		choice_.sort = intOf(choice->get("index"));
		if (isSaveSetting())
			CardListSettings::get().setSort(saveType_, choice_.sort);
		// The page number stays, though after reordering it holds other cards.
		showPage(page_);
	}
	sortDialog_->closePopup(-1);
	sortDialog_ = nullptr;
}

void BusyouSelectUIWidget::button_push_ranking()
{
	// The flag holds back further presses while a request is under way; an error clears it so that
	// the player can try again.
	if (!isRankingRequested_)
		isRankingRequested_ = RankingRequest(RankingRequest::zukan)
		                          .callRanking({this, &BusyouSelectUIWidget::onRankingSuccess},
		                                       {this, &BusyouSelectUIWidget::onRankingError}, -1);
}

void BusyouSelectUIWidget::onRankingSuccess()
{
	// With the hub the flag stays set, because the page changes; without it nothing opens, so the
	// button is freed.
	if (WithFooterScene* const hub = WithFooterScene::getInstance())
		hub->setPage(FooterPageID::pictureBookRanking);
	else
		isRankingRequested_ = false;
}

// --- presses on tiles ------------------------------------------------------------------------------------------------

void BusyouSelectUIWidget::button_push_card_touch(Widget* area, TouchPhase phase, Touch* touch)
{
	// Has to come before followTouchLP, since the press handlers that it leads to work on
	// pressedTile_.
	if (phase == TouchPhase::began)
		pressedTile_ = tiles_.at(std::size_t(area->getTag()));
	followTouchLP(area, phase, touch);
}

void BusyouSelectUIWidget::shortPressedLP(Object*)
{
	if (!pressedTile_ || pressedTile_->isDisabled)
		return;
	// Called before response_ is read, so the owner can decide inside the callback what this very
	// press does next.
	shortPressed_(this);
	if (response_.opensDetail)
		pressedLPAction(false);
}

void BusyouSelectUIWidget::longPressedLP(Object*)
{
	LOG_INFO("BusyouSelectUIWidget::longPressedLP()");
	// The remove entry has index 0 and no tile gives −1; neither has details to open.
	if (getSelectedCardIndex() < 1)
		return;
	ui::playTap();
	longPressed_(this);
	if (response_.opensDetail)
		pressedLPAction(true);
}

void BusyouSelectUIWidget::pressedLPAction(bool isLong)
{
	// By default a tap only reports and a hold opens the details; onAnyPress opens them for both,
	// never for neither.
	if (response_.pressMode == CallbackResponseParam::onAnyPress ||
	    (response_.pressMode == CallbackResponseParam::onLongPress && isLong))
		popup_busyou_info();
}

// --- the details -----------------------------------------------------------------------------------------------------

void BusyouSelectUIWidget::popup_busyou_info()
{
	if (detail_ || !pressedTile_)
		return;
	SoundManager::sharedInstance()->playSE(se::window);
	const BusyouInfoLayer::Answer back{this, &BusyouSelectUIWidget::busyou_info_cancel_button_push};
	Ref<BusyouInfoLayer> detail;
	if (isZukan_) {
		detail = BusyouInfoLayer::createZukan(getSelectedCardIndex(), back);
	} else {
		detail = BusyouInfoLayer::create_OKAndBack(getSelectedCardIndex(), detailButtons_,
		                                           {this, &BusyouSelectUIWidget::busyou_info_select_button_push}, back);
		// Both must agree: the tile has to be selectable and the owner must not have switched the
		// button off.
		detail->setEnableSelectButton(!pressedTile_->isDisabled && isDetailSelectEnabled_);
		detail->setFavoriteButton(isFavoriteAllowed_);
		detail->setIsMugenSokko(isMugenSokko_);
	}
	detail->eventListener = detailEventListener;
	// detail_ is only a weak reference; the local one keeps the popup alive until it is added as a
	// child. The hub isn't used as its parent directly: for it, as without a scene layer, the
	// popup layer takes it.
	detail_ = detail;
	(sceneLayer_ && !is<WithFooterScene>(sceneLayer_) ? sceneLayer_.get() : getPopupLayer())
	    ->addChild(detail, 0, detailTag);
}

void BusyouSelectUIWidget::busyou_info_select_button_push(BusyouInfoLayer* popup)
{
	ui::playTap();
	LOG_INFO("BusyouSelectUIWidget::busyou_info_select_button_push()");
	// The owner is told while the popup still stands. It may close it itself, since closePopup
	// does nothing the second time.
	detailSelect_(popup);
	if (response_.closesDetailOnSelect)
		closePopup();
}

void BusyouSelectUIWidget::busyou_info_cancel_button_push(BusyouInfoLayer* popup)
{
	LOG_INFO("BusyouSelectUIWidget::busyou_info_cancel_button_push()");
	ui::playTap();
	detailBack_(popup);
	closePopup();
}

void BusyouSelectUIWidget::closePopup()
{
	if (!detail_)
		return;
	detail_->removeFromParent();
	detail_ = nullptr;
	// Cards may have changed while the details were open, so the tiles' cached cards are dropped
	// before the redraw; afterwards would be too late for it.
	clearCacheCards();
	updateCards();
}
