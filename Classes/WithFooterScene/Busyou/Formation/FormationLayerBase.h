// The screen on which a deck is arranged on the grid. A drag moves a warlord, a tap picks another one for a cell, a
// hold shows the details. Whichever way the player leaves, the deck is saved first if it has changed, and becomes the
// deck in use.
//
// Its forms (the hub's page, the one before a battle, the deck choice) are made with `createEditor`; the host then
// gives it a place for popups and, on the hub, the header.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/CheckPassiveArea.h"
#include "Classes/WithFooterScene/Busyou/Formation/Formation.h"
#include "Classes/WithFooterScene/Busyou/Formation/FormationAreaLayer.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/kamostudioUtil/LongPressHelper.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/Widgets.h"
#include "model/EngoDeck.h"

class BusyouSelectLayer;
class DeckListLayer;
class FooterSceneHeader;
class GuildTickerLayer;
class UnitIcon;
class WithFooterScene;

class FormationLayerBase : public Layer, public LongPressHelper {
public:
	/// Before a battle there is a tenth cell for the helper. The deck choice saves nothing, and nothing can be moved.
	enum class SCENE { deckEditor, beforeBattle, deckChoice };
	static constexpr int rangeTag = 30011, detailTag = 30012;

	template <class Editor>
	static Ref<Editor> createEditor(SCENE scene)
	{
		Ref<Editor> editor = make<Editor>();
		if (editor)
			static_cast<FormationLayerBase&>(*editor).build(scene);
		return editor;
	}
	FormationLayerBase();
	~FormationLayerBase() override;
	bool init() override;

	// --- for the host ------------------------------------------------------------------------------------------------

	void setPopupLayer(Node* layer) { popupLayer_ = layer; }
	/// Takes over the header's back and deck buttons.
	void setHeaderFooter(WithFooterScene* hub, FooterSceneHeader* header);
	/// Saves, then goes to that page. Always false: the hub must wait.
	virtual bool touchesFooterButton(int pageID, Dictionary* param);

	/// 0 for the plain editor, 1 before a battle, 2 in the endless league.
	virtual int getClassID() const { return 0; }

	// --- for its cells and popups ------------------------------------------------------------------------------------

	const CheckPassiveArea& getCheckPassiveArea() const { return passives_; }
	const Formation& getFormation() const { return formation_; }
	virtual void popup_busyou_info_withAreaIndex(int cell);
	/// The player leaves a card's details for a fusion: the deck is saved on the way.
	int onBusyouEvent(BusyouInfoLayer* popup, BusyouDetailLayerEvent event);

	void onEnter() override;
	void onExit() override;
	void update(float seconds) override { updateLP(seconds); }
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;
	void touchCancelled(Touch& touch) override;

protected:
	using DISPTYPE = FormationAreaLayer::DISPTYPE;
	enum class DragState { idle, pressed, dragging, settling };

	// --- building and redrawing (FormationLayerBase.cpp) ---

	virtual void initCurrentDeck();
	virtual void initLayer();
	/// Makes the deck's name a link to the deck list.
	virtual void initLayerDeckName();
	/// Loads the deck.
	virtual void initBusyouAll();
	virtual void updateLayer();
	virtual void updateLayerDeckName(bool isUnderlined);
	virtual PowerTotals getTotalAtk() const { return formation_.getPower(); }
	/// Which boons the cells show: −1 for all.
	virtual int getExtraEffectType() const { return -1; }
	/// In the endless league the fallen stay where they are.
	virtual bool isMugen() const { return false; }
	virtual void setEnableBackKey(bool enable) { isBackKeyAllowed_ = enable; }
	virtual void makeEngoDeck();

	/// After units have come or gone.
	void setupUnits();
	/// After they have changed cells or slots.
	void setupAreaBusyou();
	void delCard(int slot);
	int getTotalCost() const { return UnitData::getCost(formation_.getUnits()); }
	std::set<int> getUseCard() const { return UnitData::getUseCards(formation_.getUnits()); }
	Widget* getWidget(std::string_view name) const { return group_->getByName(name); }
	Node* getPopupLayer();

	void enterLeaderChange();
	void leaveLeaderChange();
	void onSkill();
	void onSkillClose();

	// --- touches (FormationLayerBaseDrag.cpp) ---

	/// The editor hears touches on the grid, or leaves them to what lies over it.
	void setTouchDragMode(bool on);
	/// Takes a touch in a cell; a drag may follow if it is allowed.
	void beginPress(int cell, Point point, bool mayDrag);
	/// The cell on which an icon would be dropped, or none.
	virtual int isHitWithArea(const Rect& icon, Point center, int fromCell) const;
	bool isLocked(int cell) const;
	bool isSettling() const { return dragState_ == DragState::settling; }
	/// The pressed unit goes back to its cell, wherever the finger has taken it.
	void cancelDrag(bool withSound);
	/// The same when another deck arrives under the finger; the press is then neither tap nor hold.
	void abandonPress();

	void shortPressedLP(Object*) override;
	void longPressedLP(Object*) override;
	/// An icon is lifted; moved; dropped on another cell; sent back; it has landed.
	virtual void touchBeganBusyou() {}
	virtual void touchMovedBusyou() {}
	virtual void touchEndedBusyou() {}
	virtual void touchCancelledBusyou() {}
	virtual void touchMoveEndBusyou() {}

	// --- what opens over it, and the way out (FormationLayerBasePopups.cpp) ---

	void popup_busyou_info(int slot);
	virtual void popup_busyou_info_param(BusyouInfoLayer&) {}
	/// For details with a select button: takes their unit out of the deck.
	void busyou_info_select_button_push();
	int getLongSelectUnitIndex() const { return longSelectUnit_; }
	void setLongSelectUnitIndex(int slot) { longSelectUnit_ = slot; }
	/// For the unit in a cell, or for a new one.
	void popup_busyou_select(int cell);
	/// Not yet initialised.
	virtual Ref<BusyouSelectLayer> createInstance_busyou_select();
	virtual void onBusyouSelectDecide(BusyouSelectLayer* picker);
	void popup_deck_list();

	/// Saves the deck if it has changed, then makes it the one in use if it isn't; then `finishSend`.
	void sendDataPool(bool isDeckSwitch);
	virtual void finishSend();

	SCENE scene_ = SCENE::deckEditor;
	Ref<LayoutGroup> group_;
	Formation formation_;
	EngoDeck rearGuard_;
	int deckIndex_ = 0, deckAtEntry_ = 0;
	std::vector<Ref<FormationAreaLayer>> cells_;
	int touchableCells_ = 0, touchPriority_ = touchOrder::talk;
	Weak<FooterSceneHeader> header_;

	DragState dragState_ = DragState::idle;
	int touchedCell_ = FormationAreaIndex::none, targetCell_ = FormationAreaIndex::none, touchedUnit_ = -1;
	bool isLeaderMode_ = false, isBackKeyAllowed_ = true;
	/// The fusion for which the player leaves.
	std::optional<BusyouDetailLayerEvent> detailEvent_;

private:
	void build(SCENE scene);
	void initPanels();
	void initCells();
	void initButtons();
	void initTicker();
	void updateLayerCells();
	void updateLayerInfo();
	void updateLayerHitArea();
	void updateLayerUnitIcon();
	void updateLayerBusyouFormation(int freePlaces);
	void onParameterChange();
	void onHeikaChange();
	void onLeaderChange(CheckBox* box);
	void setLeaderCard(int slot);
	void setSkillView(bool isShown);

	void liftIcon();
	void updateLayerTouchMove();
	void touchedBusyouMoveDecide();
	void touchedBusyouMove(int slot);
	void settle(bool withSound);
	void touchedBusyouMoveEnd();
	void setAreaTouchEnabled(bool enable);
	void showFullDialog();

	/// False when there is one already.
	bool beginPopup();
	void endPopup();
	void onDetailClose();
	void popup_range();
	void onRangeClose(Object* sender);
	void setSubScreenOpen(bool isOpen);
	void onBusyouSelectRemove(BusyouSelectLayer* picker);
	void onBusyouSelectCancel() { popup_busyou_select_close(); }
	void popup_busyou_select_close();
	void popup_engodeck_layer();
	void popup_engodeck_layer_close();
	void onDeckListOk();
	void onDeckChange(DeckListLayer* list);
	void onChangeDeck();

	void onBack();
	/// For a window that is being closed: false to wait until the deck is saved. A second try doesn't wait, unless the
	/// deck has changed since.
	bool saveBeforeClosing();
	void callSetDeck(void (FormationLayerBase::*next)());
	/// Does the deck differ from the saved one? Is it another than the one in use?
	bool checkDeck() const { return formation_.getStored() != saved_; }
	bool checkCurrentDeck() const { return deckIndex_ != deckAtEntry_; }
	void onSetDeckHttpSuccess();
	void sendSetCurrentDeck();
	void onSetCurrentDeckSaved();
	void onSetCurrentDeckHttpSuccess();
	void onSetDeckHttpError();
	void leaveForFusion();
	WidgetTree getHeaderPanel() const;
	void setHeaderButton(bool isShown);
	void setHeaderDeckChangeButtonEnable(bool enable);
	void setVisibleHeader(bool isShown);
	void exitLayer();

	Formation::Stored saved_;
	std::optional<Formation::Stored> closedWith_; // the deck when the player last tried to close the window
	CheckPassiveArea passives_;
	DISPTYPE dispType_ = DISPTYPE::parameters;
	int chosenDeck_ = -1, longSelectUnit_ = -1, shownFreePlaces_ = -1, pageAfterSave_ = -1;

	std::vector<Ref<UnitIcon>> icons_; // by slot
	Ref<Widget> cellTemplate_;
	Point dragOffset_;
	bool landsWithSound_ = false, isPopupOpen_ = false, isClosing_ = false;

	Weak<WithFooterScene> hub_;
	Weak<Node> popupLayer_;
	Weak<GuildTickerLayer> ticker_;
	Weak<BusyouSelectLayer> picker_;
	Weak<LayoutGroup> rearGuardList_;
	Weak<DeckListLayer> deckList_;
};
