// The one card list of the game: tiles in rows of four, forty to a page, with filters, orders and pages. A tap chooses
// a card, a hold opens its details.
//
//     const auto list = BusyouSelectUIWidget::create(SaveType::fusionBase);
//     list->setFilterType2(CardList::kyoukaBase);
//     list->setShortPressedCallbackFunc({this, &Fusion::onPicked});      // asks getSelectedCardIndex
//     addChild(ui::createGroup(list));
//
// Everything is set before it enters the stage; then it builds its first page.
#pragma once

#include "Classes/WithFooterScene/Busyou/Select/CardListSettings.h"
#include "Classes/WithFooterScene/Busyou/Select/CardWidget.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/kamostudioUtil/LongPressHelper.h"
#include "engine/ui/ScrollView.h"
#include "model/CardList.h"
#include "model/CardRules.h"

class BusyouSelectUIWidgetTouchLayer;
class EngoDeck;
class SortDialog2;

class BusyouSelectUIWidget : public Widget, public LongPressHelper {
public:
	using SaveType = ::SaveType;
	using Pressed = Callback<BusyouSelectUIWidget*>;

	/// The panel above the tiles. With `deck`, cards in use can't be chosen and those that cost too much are marked.
	enum class InfoType { none, deck, materials, sale };
	/// Which cards count as in use: those of the saved decks, or those that the owner names.
	enum class UseCardType { savedDecks, given };
	struct InfoTypeDeckParam {
		int totalCost = 0, costMax = 0;
		PowerTotals power;
		int replacedCost = 0; // of the card whose place is to be filled
	};
	/// What the list does after it has reported a press.
	struct CallbackResponseParam {
		enum PressMode { onLongPress, onAnyPress, never };
		bool opensDetail = true, closesDetailOnSelect = true;
		PressMode pressMode = onLongPress;
	};

	/// Whoever needs another class or layout makes the list with `new`, sets those and the save type, and calls `init`.
	static Ref<BusyouSelectUIWidget> create(SaveType type);
	BusyouSelectUIWidget();
	~BusyouSelectUIWidget() override;
	bool init() override;

	/// By their names below the screens' folder.
	std::string layoutName = "6_2_4_busho_select/6_2_4_busho_select";
	std::string tileLayoutName = "6_2_4_busho_select/busho_select_parts";
	void setSaveType(SaveType type) { saveType_ = type; }

	// --- what it shows -----------------------------------------------------------------------------------------------

	/// Materials are judged against the base card.
	void setFilterType2(CardList::FILTER_TYPE2 purpose, int baseCard = 0) { purpose_ = purpose, baseCard_ = baseCard; }
	void setInfoType(InfoType type) { infoType_ = type; }
	void setInfoTypeDeckParam(const InfoTypeDeckParam& deck) { deck_ = deck; }
	void setUseCardType(UseCardType type) { useCardType_ = type; }
	void setUseCard(std::set<int> cardIndices) { usedCards_ = std::move(cardIndices); }
	/// The entry that takes a card out of its place heads every page; its card index is 0.
	void setHasRemoveCard(bool has) { hasRemoveCard_ = has; }
	void setHasRemoveCardCanSelect(bool can) { canSelectRemoveCard_ = can; }
	virtual void setSubTitleText(std::string_view text);

	// --- presses -----------------------------------------------------------------------------------------------------

	void setShortPressedCallbackFunc(Pressed pressed) { shortPressed_ = pressed; }
	void setLongPressedCallbackFunc(Pressed pressed) { longPressed_ = pressed; }
	/// May be called from inside those two.
	void setCallbackResponseParam(const CallbackResponseParam& response) { response_ = response; }
	/// Of the tile that was pressed last; −1 for none.
	int getSelectedCardIndex() const { return pressedTile_ ? pressedTile_->getCardID() : -1; }

	// --- the details of a card ---------------------------------------------------------------------------------------

	static constexpr int detailTag = 10021;
	/// Where they open: in this node's popup container, or in itself. Without one, over the hub or the running scene.
	void setSceneLayer(Node* layer) { sceneLayer_ = layer; }
	void setBusyouInfoButtonType(BusyouInfoLayer::BUTTON_TYPE type) { detailButtons_ = type; }
	void setEnableSelectButton(bool enable) { isDetailSelectEnabled_ = enable; }
	void setFavoriteButton(bool allowed) { isFavoriteAllowed_ = allowed; }
	void setPopupOkCallbackFunc(BusyouInfoLayer::Answer select) { detailSelect_ = select; }
	void setPopupBackCallbackFunc(BusyouInfoLayer::Answer back) { detailBack_ = back; }
	BusyouInfoLayer::EventListener detailEventListener;
	void closePopup();

	// --- after a change ----------------------------------------------------------------------------------------------

	/// Builds the shown page anew; only redraws its tiles.
	void updateAll() { setupPageCard(page_); }
	void updateCards() { updateCardLayers(); }
	void clearCacheCards();
	void setScrollTop();
	/// False while a page is being built, and for a moment after: then it takes no touches.
	bool isReady() const;

	void onEnter() override;
	void onExit() override;
	void update(float seconds) override { updateLP(seconds); }

protected:
	using Tiles = std::vector<Ref<CardWidget>>;

	virtual void initLayer();
	virtual bool isSaveSetting() const { return true; }
	/// Takes up the filter and the order that were chosen last in such a list.
	virtual void initSaveSetting();
	/// The items of the sort popup.
	virtual Ref<Array> setSortNames() const;
	virtual void popup_sort();
	virtual void popup_sort_ok(Dictionary* choice);

	/// The whole list, as card indices or the ids of kinds.
	virtual Ref<Array> createCardList() const;
	virtual CardWidget::DispType getCardDispType(const CardData& card) const;
	virtual std::set<int> getUseCards() const;
	virtual void getEngoDeck(EngoDeck& deck) const;
	/// Puts up what scrolls with the tiles above them, hanging from `top`.
	virtual void setPositionBanner(float /*top*/) {}
	virtual float getBannerHeight() const { return 0; }

	void updateLayer();
	virtual void updateInfo();
	virtual void updateCardLayers();
	/// From its top. The page stands at once, unless a face is just being read.
	void showPage(int page);
	/// For layouts with arrows; after the last page comes the first.
	void button_push_prev_page() { turnPage(-1); }
	void button_push_next_page() { turnPage(1); }

	void shortPressedLP(Object*) override;
	void longPressedLP(Object*) override;
	virtual void pressedLPAction(bool isLong);
	virtual void popup_busyou_info();
	virtual void busyou_info_select_button_push(BusyouInfoLayer* popup);
	virtual void busyou_info_cancel_button_push(BusyouInfoLayer* popup);

	Tiles tiles_;
	Ref<CardWidget> pressedTile_;
	Weak<BusyouInfoLayer> detail_;
	Weak<SortDialog2> sortDialog_;
	Pressed shortPressed_, longPressed_;
	CallbackResponseParam response_;
	InfoType infoType_ = InfoType::none;
	CardListSettings::Choice choice_;
	int page_ = 0;
	bool isZukan_ = false, showsBoons_ = true, isMugenSokko_ = false;

private:
	void initPageBar();
	void initSubtitle();
	void setupPageCard(int page);
	void buildPage();
	/// Sets the page count, and the page if there is no such one.
	std::vector<int> getPageCardList();
	void addTiles(const std::vector<int>& cards, float top);
	void setPageLayer();
	void unblockTouches();
	void turnPage(int step);

	void button_push_card_touch(Widget* area, TouchPhase phase, Touch* touch);
	void button_push_page(Widget* button);
	void button_push_filter(Widget* button);
	void button_push_status();
	void button_push_sort();
	void button_push_ranking();
	void onRankingSuccess();
	void onRankingError() { isRankingRequested_ = false; }

	SaveType saveType_ = SaveType::none;
	CardList::FILTER_TYPE2 purpose_ = CardList::allPurposes;
	int baseCard_ = 0, pageCount_ = 1;
	bool hasRemoveCard_ = false, canSelectRemoveCard_ = true, jumpsToTop_ = false, isRankingRequested_ = false;
	UseCardType useCardType_ = UseCardType::savedDecks;
	std::set<int> usedCards_;
	InfoTypeDeckParam deck_;

	Weak<Node> sceneLayer_;
	BusyouInfoLayer::BUTTON_TYPE detailButtons_ = BusyouInfoLayer::ownCard;
	BusyouInfoLayer::Answer detailSelect_, detailBack_;
	bool isDetailSelectEnabled_ = true, isFavoriteAllowed_ = true;

	Ref<Array> sortItems_;
	Ref<TextureLoadAsync> faceLoader_;
	Ref<BusyouSelectUIWidgetTouchLayer> touchBlock_;
	Ref<Widget> tileTemplate_, pageButtonTemplate_;
	Weak<ScrollView> cardView_, pageView_;
	Point firstTile_, tileStep_; // the first one counts from the view's upper left corner
	Point pageButtonStep_;
};
