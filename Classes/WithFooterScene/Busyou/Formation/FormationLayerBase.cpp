// The editor's screen: how it is built and redrawn, and the buttons below the grid.
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Busyou/UnitIcon.h"
#include "Classes/WithFooterScene/Common/Camp/GuildTickerLayer.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "model/DeckData.h"
#include "net/KamoronExt.h"

using namespace busyou;

FormationLayerBase::FormationLayerBase() = default;
FormationLayerBase::~FormationLayerBase() = default;

// --- building --------------------------------------------------------------------------------------------------------

bool FormationLayerBase::init()
{
	// Only the layout is loaded here. Panels, cells and units depend on the scene and wait for
	// build().
	group_ = ui::loadGroup("6_2_1_busho_formation");
	addChild(group_);
	return Layer::init();
}

// The order matters: the deck index is needed to load the formation, the cells and their template
// must exist before icons are placed in them, and drawing needs all of these.
void FormationLayerBase::build(SCENE scene)
{
	scene_ = scene;
	initCurrentDeck();
	initLayer();
	initBusyouAll();
	updateLayer();
}

void FormationLayerBase::initCurrentDeck()
{
	deckIndex_ = deckAtEntry_ = DeckData::getUseDeckIndex();
}

void FormationLayerBase::initLayer()
{
	initPanels();
	initCells();
	initButtons();
	UIWidgetUtil::setImage(group_, "img_bg",
	                       downloadWritablePath() + "/systemscenes/6_2_1_busho_formation/621_img_bg.jpg");
	initLayerDeckName();
	if (scene_ != SCENE::beforeBattle && !SceneController::sharedController().isTutorial())
		initTicker();
}

void FormationLayerBase::initPanels()
{
	// Ties each panel to the one scene that uses it. Before a battle the two 7_1_2 panels are
	// shown and the other three go to ui::take.
	static constexpr std::pair<const char*, SCENE> panels[] = {{"img_bottom_6_2_1", SCENE::deckEditor},
	                                                           {"img_bottom_7_1_2", SCENE::beforeBattle},
	                                                           {"img_header_7_1_2", SCENE::beforeBattle},
	                                                           {"img_bottom_10_3_2", SCENE::deckChoice},
	                                                           {"img_header_10_3_2", SCENE::deckChoice}};
	for (const auto& [panel, scene] : panels)
		if (scene == scene_)
			UIWidgetUtil::setVisible(group_, panel, true);
		else
			ui::take(group_, panel);

	// The pulses start once and keep running; updateLayerHitArea later only switches which mark is
	// visible.
	if (const Widget* const marks = getWidget("img_unit_hitarea"))
		for (const Ref<Widget>& mark : marks->getWidgets())
			startPulse(mark);
}

void FormationLayerBase::initCells()
{
	const Ref<Widget> parts = ui::tryLoad("6_2_1_busho_formation/6_2_1_busho_formation_parts");
	cellTemplate_ = WidgetTree(parts).find("unit_0");
	// An empty widget stands in when the layout has no template, so that cloning and the lookups
	// in setupUnits still have an object to work on.
	if (!cellTemplate_)
		cellTemplate_ = Widget::create();

	// Ten cells before a battle, where cell 9 is the helper's, and nine elsewhere.
	touchableCells_ = FormationAreaIndex::gridCells + (scene_ == SCENE::beforeBattle ? 1 : 0);
	// Runs to the helper's cell in every scene, so that its holder is hidden where it is not used.
	for (int area = 0; area <= FormationAreaIndex::helperCell; ++area) {
		Widget* const holder = WidgetTree(getWidget("img_unit")).find(format("unit_%d", area));
		if (holder)
			holder->setVisible(area < touchableCells_);
		if (area >= touchableCells_)
			continue;
		const Ref<FormationAreaLayer> cell = FormationAreaLayer::create(this, *cellTemplate_, area);
		cell->setLayer(getWidget(format("img_unitbase_bg_%d", area)));
		if (holder)
			holder->addChild(cell);
		// Added even without a holder: the index in cells_ has to equal the area number, which the
		// other methods rely on.
		cells_.push_back(cell);
	}
}

void FormationLayerBase::initButtons()
{
	static constexpr int guildWar = 2;
	UIWidgetUtil::setButtonSelector(group_, "btn_parameter_change", {this, &FormationLayerBase::onParameterChange});
	UIWidgetUtil::setButtonSelector(group_, "btn_range", {this, &FormationLayerBase::popup_range});
	UIWidgetUtil::setButtonSelector(group_, "btn_skill", {this, &FormationLayerBase::onSkill});
	UIWidgetUtil::setButtonSelector(group_, "btn_skill_close", {this, &FormationLayerBase::onSkillClose});
	if (auto* const faces = group_->getByName<CheckBox>("cbx_heika_change")) {
		faces->setSelected(true);
		faces->setEvent({this, &FormationLayerBase::onHeikaChange});
	}
	if (auto* const leader = group_->getByName<CheckBox>("cbx_leaderchange"))
		leader->setEvent({this, &FormationLayerBase::onLeaderChange});

	// Before a battle the rear guard is offered only in battle mode 2; in the other scenes
	// canEngoDeck() alone decides.
	if (EngoDeck::canEngoDeck() && (scene_ != SCENE::beforeBattle || BusyouUtil::getBattleMode() == guildWar)) {
		UIWidgetUtil::setButtonSelector(group_, "btn_atozonae", {this, &FormationLayerBase::popup_engodeck_layer});
	} else {
		ui::take(group_, "btn_atozonae");
		ui::take(group_, "img_ticker_cover");
	}
}

void FormationLayerBase::initLayerDeckName()
{
	ui::setTap(getWidget("img_header"), "txt_deck_name", {this, &FormationLayerBase::popup_deck_list});
}

void FormationLayerBase::initTicker()
{
	Widget* const place = WidgetTree(getWidget("img_bottom_6_2_1")).find("txt_information");
	// Without a place for it ticker_ stays unset, which is why the leader mode tests it before
	// writing a message.
	if (!place)
		return;
	const Ref<Array> tips = Array::create();
	for (const char* tip : {"武将をドラッグすることで武将の配置変更が行えます", "武将は最大5武将まで配置できます",
	                        "兵科ボタンタップで兵士を確認できます", "索敵ボタンタップで兵士の索敵範囲を確認できます",
	                        "部隊長ボタンタップで部隊長を変更できます", "天運倍率は総武運に加算されます"})
		tips->append(Text::create(tip));
	const Ref<GuildTickerLayer> ticker = GuildTickerLayer::createRandomModeWithStringList(tips);
	ticker->setPosition(-80, -4);
	place->addNode(ticker);
	ticker_ = ticker;
}

void FormationLayerBase::onEnter()
{
	Layer::onEnter();
	scheduleUpdate();
	setTouchDragMode(true);
	// build() has drawn once already; this picks up what has changed since, such as the status
	// mode kept by the SceneController.
	updateLayer();
	setVisibleHeader(true);
	// The handler can outlive the editor, so it holds only a weak reference. Once the editor is
	// gone it answers true, else saveBeforeClosing() decides.
	Stage::get().onClose = [editor = Weak<FormationLayerBase>(this)] { return !editor || editor->saveBeforeClosing(); };
}

// Takes back the drag mode and the updates that onEnter switched on. The status mode is saved here
// once, not at each press of the parameter button.
void FormationLayerBase::onExit()
{
	setTouchDragMode(false);
	unscheduleUpdate();
	Layer::onExit();
	exitLayer();
	SceneController::sharedController().saveBusyouStatusMode();
}

Node* FormationLayerBase::getPopupLayer()
{
	// Popups go on the layer set for them, or on the editor itself if there is none.
	return popupLayer_ ? popupLayer_.get() : this;
}

// --- the units -------------------------------------------------------------------------------------------------------

void FormationLayerBase::initBusyouAll()
{
	// Comes before the load, because a press under way belongs to the units that are about to be
	// replaced.
	abandonPress();
	formation_ = Formation::load(deckIndex_);
	// Taken from the loaded formation, not from the raw deck, so entries that load() passed over
	// do not count as a change.
	saved_ = formation_.getStored();
	setupUnits();
}

// Rebuilds the icons from the formation. Needed whenever slots are added, removed or given another
// card, as icons_ must have one icon for each slot, in the same order.
void FormationLayerBase::setupUnits()
{
	const auto placeOf = [&](const char* mark) {
		const Widget* const widget = cellTemplate_->getByName(mark);
		return widget ? widget->getPosition() : Point{};
	};
	const Rect area = cellTemplate_->getOwnRect();
	// The old icons hang in the cells and would stay beside the new ones. exchange empties icons_
	// first, so the loop below starts from nothing.
	for (const Ref<UnitIcon>& icon : std::exchange(icons_, {}))
		icon->removeFromParent();
	for (const UnitData& unit : formation_.getUnits()) {
		const Ref<UnitIcon> icon = UnitIcon::create(unit);
		icon->setAreaRect(area);
		icon->setAdjustUnitIconPos(placeOf("img_heika"), area.getCenter());
		icon->setAdjustUnitFacePos(placeOf("img_face"), area.getCenter());
		icons_.push_back(icon);
	}
	makeEngoDeck();
	setupAreaBusyou();
}

// Brings cells and icons in line with the formation after a move. It sets data and places only;
// the texts follow with the next updateLayer().
void FormationLayerBase::setupAreaBusyou()
{
	static constexpr int behindLabels = -1;
	// Goes through the empty cells as well, so that a unit that has left is cleared from its old
	// cell. An empty cell has slot −1 and so is not marked as leader.
	for (int area = 0; area < int(cells_.size()); ++area) {
		FormationAreaLayer& cell = *cells_[std::size_t(area)];
		cell.setUnitData(formation_.getUnitIn(area));
		cell.setLeader(formation_.getUnitIndex(area) == 0);
		cell.setExtraEffectType(getExtraEffectType());
	}
	for (int slot = 0; slot < formation_.getCount(); ++slot) {
		const Ref<UnitIcon>& icon = icons_[std::size_t(slot)];
		// A movement still running would carry the icon away from its new place, so it is stopped
		// before the position is reset.
		icon->stopAllActions();
		icon->setPosition(0, 0);
		// at() throws for a cell that was not built, for example the helper's cell 9 outside the
		// battle scene.
		cells_.at(std::size_t(formation_.getArea(slot)))->addChild(icon, behindLabels);
	}
}

void FormationLayerBase::delCard(int slot)
{
	formation_.delCard(slot);
	// Deleting shifts the later slots, so the icons are made anew instead of taking out one.
	setupUnits();
}

void FormationLayerBase::setLeaderCard(int slot)
{
	formation_.setLeaderCard(slot);
	// The icons change places along with the units, so the existing ones can be kept and only need
	// to be placed again.
	std::swap(icons_.front(), icons_.at(std::size_t(slot)));
	setupAreaBusyou();
}

void FormationLayerBase::makeEngoDeck()
{
	rearGuard_.makeEngoDeck(formation_.getUnits());
	UIWidgetUtil::setLabelWithComma(group_, "txt_atozonae", rearGuard_.getEngoPoint(), true);
}

// --- redrawing -------------------------------------------------------------------------------------------------------

void FormationLayerBase::updateLayer()
{
	updateLayerCells();
	updateLayerInfo();
	updateLayerHitArea();
	updateLayerUnitIcon();
	updateLayerDeckName(true);
	updateLayerBusyouFormation(Formation::mostOwnUnits - formation_.getCount());
}

void FormationLayerBase::updateLayerCells()
{
	for (int area = 0; area < int(cells_.size()); ++area) {
		FormationAreaLayer& cell = *cells_[std::size_t(area)];
		const int slot = formation_.getUnitIndex(area);
		// Read anew at each redraw, so onParameterChange only has to advance the mode and redraw.
		cell.setStatusMode(SceneController::sharedController().getBusyouStatusMode());
		cell.updateLayer(dispType_, slot);
		// The holder of an empty cell turns transparent but stays visible, because a hidden one
		// would also hide the cell's drag preview.
		if (Node* const plate = cell.getParent())
			plate->setOpacity(slot >= 0 ? 255 : 0);
	}
}

void FormationLayerBase::updateLayerInfo()
{
	showDeckTotals(getWidget("img_header"), getTotalAtk(), getTotalCost(), DeckData::getDeckCostMax());
}

void FormationLayerBase::updateLayerHitArea()
{
	Widget* const marks = getWidget("img_unit_hitarea");
	if (!marks)
		return;
	marks->setVisible(dragState_ == DragState::dragging);
	// At most one mark shows, the one under the dragged unit. A target outside the grid, such as
	// −1 or the helper's cell, shows none.
	for (int area = 0; area < FormationAreaIndex::gridCells; ++area)
		UIWidgetUtil::setVisible(marks, format("img_hitarea_%d", area), area == targetCell_);
}

void FormationLayerBase::updateLayerUnitIcon()
{
	using MODE = UnitIcon::MODE;
	const auto* const faces = group_->getByName<CheckBox>("cbx_heika_change");
	// Without the check box in the layout, faces are shown.
	const bool showsFaces = !faces || faces->isSelected();
	for (const Ref<UnitIcon>& icon : icons_)
		if (dispType_ == DISPTYPE::dragPreview)
			icon->updateLayer(showsFaces ? MODE::faceInDrag : MODE::soldierInDrag);
		else
			icon->updateLayer(showsFaces ? MODE::face : MODE::soldier);
}

void FormationLayerBase::updateLayerDeckName(bool isUnderlined)
{
	const WidgetTree header = getWidget("img_header");
	// Decks are numbered from 0 but shown from 1: index 2 reads "3".
	UIWidgetUtil::setAtlasLabel(header, "dgtxt_number_deck_name", std::to_string(deckIndex_ + 1));
	UIWidgetUtil::setLabel(header, "txt_deck_name", DeckData(deckIndex_).getName());
	if (isUnderlined)
		UIWidgetUtil::setLabelLinkUnderBar(header, "txt_deck_name");
}

void FormationLayerBase::updateLayerBusyouFormation(int freePlaces)
{
	Widget* const counter = WidgetTree(getWidget("img_bottom_6_2_1")).find("bushow_count_0002");
	// Stores the new number while comparing it with the old one. An unchanged number returns here,
	// as every redraw would otherwise start the blinking over.
	if (!counter || std::exchange(shownFreePlaces_, freePlaces) == freePlaces)
		return;
	UIWidgetUtil::setLabel(counter, "txt_number_2", freePlaces);
	counter->setCascadeOpacity(true);
	counter->stopAllActions();
	// The blinking may have been stopped halfway through a fade, so full opacity is restored
	// before it begins again.
	counter->setOpacity(255);
	// One round takes 1.5 seconds: half a second of rest, a third to fade out, two thirds to come
	// back. With no free place left the counter stays lit.
	if (freePlaces != 0)
		counter->runAction(repeatForever(sequence(engine::wait(0.5f), fadeTo(1.f / 3, 0), fadeTo(2.f / 3, 255))));
}

// --- the buttons below the grid --------------------------------------------------------------------------------------

void FormationLayerBase::onParameterChange()
{
	ui::playTap();
	SceneController::sharedController().addBusyouStatusMode();
	updateLayer();
}

void FormationLayerBase::onHeikaChange()
{
	ui::playTap();
	// Only the icons depend on this box, so the cells and totals are not redrawn.
	updateLayerUnitIcon();
}

void FormationLayerBase::onLeaderChange(CheckBox* box)
{
	// The box has already changed when this is called. While a press or drag is under way the tick
	// is put back to match the mode, which stays as it is.
	if (dragState_ != DragState::idle)
		return box->setSelected(isLeaderMode_);
	ui::playTap();
	if (box->isSelected())
		enterLeaderChange();
	else
		leaveLeaderChange();
}

void FormationLayerBase::enterLeaderChange()
{
	isLeaderMode_ = true;
	// Sets the tick too, so that box and mode agree even when the mode is entered without a tap on
	// the box.
	if (auto* const box = group_->getByName<CheckBox>("cbx_leaderchange"))
		box->setSelected(true);
	if (ticker_)
		ticker_->setFixMessage(true, "部隊長を選択してください", true);
}

void FormationLayerBase::leaveLeaderChange()
{
	isLeaderMode_ = false;
	if (auto* const box = group_->getByName<CheckBox>("cbx_leaderchange"))
		box->setSelected(false);
	if (ticker_)
		ticker_->setFixMessage(false, "", true);
}

void FormationLayerBase::onSkill()
{
	ui::playTap();
	setSkillView(true);
}

void FormationLayerBase::onSkillClose()
{
	ui::playTap();
	setSkillView(false);
}

// Switches between values and skills. The passive check is fed from the formation as it stands
// now, since units may have moved since the last time.
void FormationLayerBase::setSkillView(bool isShown)
{
	std::vector<Ref<CardData>> cards;
	// Cards go in by slot, with the areas in the same order below, so a unit's slot can be used as
	// its index in getSkillActive.
	for (const UnitData& unit : formation_.getUnits())
		cards.emplace_back(unit.getCardData());
	passives_.setCard(std::move(cards));
	passives_.setPos(formation_.getAreas());
	passives_.check();

	UIWidgetUtil::setVisible(group_, "img_6_2_1_3", isShown);
	// Must be set after the check and before updateLayer(), which draws the cells by this type and
	// reads the check's results.
	dispType_ = isShown ? DISPTYPE::skills : DISPTYPE::parameters;
	updateLayer();
	if (!SceneController::sharedController().isTutorial())
		setHeaderDeckChangeButtonEnable(!isShown);
	// Units cannot be dragged while the skills are shown; closing the view allows it again.
	setTouchDragMode(!isShown);
}
