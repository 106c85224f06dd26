// The fusion page's course: base, materials, plan, fusion, show.
#include "Classes/WithFooterScene/Busyou/Gousei/BusyouGouseiLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Busyou/Gousei/GouseiHidenReleaseLayer.h"
#include "Classes/WithFooterScene/Busyou/Gousei/MixHidenLayer.h"
#include "Classes/WithFooterScene/Busyou/Gousei/MixKyokaLayer.h"
#include "Classes/WithFooterScene/Busyou/Gousei/MixResult.h"
#include "Classes/WithFooterScene/Busyou/Gousei/MixSinkaLayer.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectCardsUIWidget.h"
#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/scene/Stage.h"
#include "net/QVAPIHelper.h"
#include "sound/SoundManager.h"
#include "util/AppUtil.h"

using namespace busyou;
using Self = BusyouGouseiLayer;

namespace {

// Each panel has its own hundred of tags for the pictures of its base card: mode 0 starts at 0,
// mode 1 at 100, mode 2 at 200.
constexpr int detailTag = 30041, tagsOfPanel = 100;

/// What a mode asks of its cards, and of the server.
struct Rules {
	CardList::FILTER_TYPE2 bases, materials;
	int mostMaterials;
	// The plan requests share one signature, so callPlan() can go through this pointer without
	// asking for the mode.
	decltype(&QVAPIHelper::callMixCardNormalPlan) plan;
};

const Rules& getRules(Self::MODE mode)
{
	// Indexed by the value of MODE, so the rows must keep the order of that enum.
	static constexpr Rules rules[] = {
	    {CardList::kyoukaBase, CardList::kyoukaMaterial, 12, &QVAPIHelper::callMixCardNormalPlan},
	    {CardList::shinkaBase, CardList::shinkaMaterial, 1, &QVAPIHelper::callMixCardEvolutionPlan},
	    {CardList::hidenBase, CardList::hidenMaterial, 1, &QVAPIHelper::callMixCardPassivePlan}};
	return rules[int(mode)];
}

} // namespace

// --- the page --------------------------------------------------------------------------------------------------------

BusyouGouseiLayer::BusyouGouseiLayer() = default;
BusyouGouseiLayer::~BusyouGouseiLayer() = default;

bool BusyouGouseiLayer::init()
{
	if (!FooterSceneMainLayerBase::init())
		return false;
	showHeader(HeaderPanel::fusion, FooterPageID::warlordTop);
	// Takes over the header's back button, so that it first steps through the pickers of this
	// page. onExit() undoes this, as the callback points at this layer.
	getWithFooterScene()->getHeader()->backButtonCallback = {this, &Self::onHeaderBack};
	initLayer();
	showTabs();
	updateLayer();
	return true;
}

void BusyouGouseiLayer::initLayer()
{
	group_ = ui::addLayout(*this, "6_5_1_reinforcement_mixed");
	const Ref<Widget> tile = ui::loadPart("6_5_1_reinforcement_mixed/6_5_1_sozai_panel", "img_sozai");
	// The tag of a tab is also its mode: onTab() casts it back to MODE. The names below must
	// therefore stand in the order of the enum.
	int tag = 0;
	for (const char* tab : {"btn_tab_kyouka", "btn_tab_sinka", "btn_tab_skill"}) {
		UIWidgetUtil::setButtonSelector(group_, tab, {this, &Self::onTab}, tag);
		initPanel(MODE(tag++), tile);
	}
	UIWidgetUtil::setButtonSelector(group_, "btn_kyouka_start", {this, &Self::onKyoukaStart});
	UIWidgetUtil::setButtonSelector(group_, "btn_sinka_start", {this, &Self::onSinkaStart});
	UIWidgetUtil::setButtonSelector(group_, "btn_keishou_start", {this, &Self::onHidenStart});
	UIWidgetUtil::setButtonSelector(group_, "btn_release", {this, &Self::onHidenRelease});
	UIWidgetUtil::setVisible(getPanel(MODE::sinka), "btn_sort1", false);
	// This panel has a single place for a material, a picture without a numbered button. It is
	// wired here as slot 0, and the loop in initPanel() leaves it out.
	ui::setTap(getPanel(MODE::keishou), "img_sozai_base", {this, &Self::onAddMateBusyou}, 0);
	for (Widget* const hint : group_->getRoot()->getAllByName("img_tutorial"))
		hint->setVisible(false);
}

void BusyouGouseiLayer::initPanel(MODE mode, const Widget* tileTemplate)
{
	const WidgetTree panel = getPanel(mode);
	UIWidgetUtil::setButtonSelector(panel, "btn_change", {this, &Self::popup_busyou_base});
	UIWidgetUtil::setButtonSelector(panel, "btn_cancel", {this, &Self::onCancel});
	UIWidgetUtil::setButtonSelector(panel, "btn_sort1", {this, &Self::onToggleDisplay});
	// During the tutorial the pictures of the base card get no listener, so they do not open its
	// details.
	if (!SceneController::sharedController().isTutorial())
		for (const char* picture : {"img_card_thumb", "img_portrait"})
			setTouchEventListenerLP(panel, picture, {this, &Self::onBaseTouch}, tagsOfPanel * int(mode), true);

	// Slots count from 0, the widgets from 1: slot 0 belongs to btn_sozai1 and img_sozai1, and its
	// tile is named parts1.
	for (int slot = 0; mode != MODE::keishou && slot < getRules(mode).mostMaterials; ++slot) {
		UIWidgetUtil::setButtonSelector(panel, format("btn_sozai%d", slot + 1), {this, &Self::onAddMateBusyou}, slot);
		const Widget* const place = panel.find(format("img_sozai%d", slot + 1));
		if (!place)
			continue;
		const Ref<Widget> tile = tileTemplate->clone();
		tile->setName(format("parts%d", slot + 1));
		// A position is relative to the parent, so the tile has to go under the same parent as the
		// place it covers.
		tile->setPosition(place->getPosition());
		place->getParent()->addChild(tile);
	}
}

void BusyouGouseiLayer::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	SoundManager::sharedInstance()->playBGM(bgm::title);
	scheduleUpdate();
	// A card handed over at the start is used only if the player has it; otherwise the page begins
	// with the choice of a base.
	if (!isStartBaseCardID() || !CardRules::getPcCard(startBaseCard_))
		return popup_busyou_base();
	setBaseCardData(startBaseCard_);
	updateLayer();
}

void BusyouGouseiLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	addChild(BackKeyBlock::create());
}

void BusyouGouseiLayer::onExit()
{
	resetBackButtonCallback();
	FooterSceneMainLayerBase::onExit();
}

void BusyouGouseiLayer::onHeaderBack()
{
	// What "back" means depends on how deep the player is. In the material picker it accepts the
	// selection as OK does, in the base picker it leaves the page, and on the page itself it opens
	// the base picker.
	if (materialPicker_)
		selectCardsOKCallback();
	else if (basePicker_)
		getWithFooterScene()->getHeader()->runBackButton();
	else
		popup_busyou_base();
}

void BusyouGouseiLayer::onTab(Widget* tab)
{
	ui::playTap();
	setMode(MODE(tab->getTag()));
}

void BusyouGouseiLayer::setMode(MODE mode)
{
	// Stores the new mode and compares the old one in one step. A tap on the tab that is already
	// open thus keeps the chosen materials.
	if (std::exchange(mode_, mode) == mode)
		return;
	showsGrowth_ = false;
	// Materials chosen for one mode need not fit the next: strengthening takes up to 12, the other
	// two take one, and the filters differ as well.
	clearSelectCards();
	showTabs();
	updateLayer();
}

void BusyouGouseiLayer::onCancel()
{
	ui::playTap();
	clearSelectCards();
	updateLayer();
}

void BusyouGouseiLayer::onToggleDisplay()
{
	ui::playTap();
	showsGrowth_ = !showsGrowth_;
	updateLayer();
}

// --- the base --------------------------------------------------------------------------------------------------------

void BusyouGouseiLayer::openPicker(BusyouSelectUIWidget* picker)
{
	picker->setBusyouInfoButtonType(BusyouInfoLayer::backAndSelect);
	const Ref<LayoutGroup> group = ui::createGroup(picker);
	group_->getRoot()->setVisible(false);
	// Kept so that closePicker() can remove the whole group, whichever picker is inside.
	pickerGroup_ = group;
	addChild(group);
}

void BusyouGouseiLayer::closePicker()
{
	if (pickerGroup_)
		pickerGroup_->removeFromParent();
	// Set pointers mean "a picker is open" to onHeaderBack() and to the methods that open one, so
	// both must be cleared here.
	basePicker_ = nullptr;
	materialPicker_ = nullptr;
	group_->getRoot()->setVisible(true);
	updateLayer();
}

Ref<BusyouSelectUIWidget> BusyouGouseiLayer::createInstanceBusyouSelectUIWidget()
{
	return new BusyouSelectUIWidget;
}

void BusyouGouseiLayer::popup_busyou_base()
{
	// The materials and the plan belonged to the old base, so they go as soon as another one is to
	// be chosen.
	clearSelectCards();
	if (basePicker_)
		return;
	const Ref<BusyouSelectUIWidget> picker = createInstanceBusyouSelectUIWidget();
	picker->setSaveType(SaveType::fusionBase);
	if (!picker->init())
		return;
	picker->setFilterType2(getRules(mode_).bases);
	picker->setShortPressedCallbackFunc({this, &Self::shortPressedCallback});
	picker->setPopupOkCallbackFunc({this, &Self::shortPressedCallback});
	// Set only after init() has succeeded; otherwise a failed picker would keep the next one from
	// opening.
	basePicker_ = picker;
	openPicker(picker);
}

void BusyouGouseiLayer::shortPressedCallback()
{
	if (!basePicker_)
		return;
	ui::playTap();
	// The index must be read before closePicker(), which lets go of the picker, and the base must
	// be set before it too, since it redraws the page.
	setBaseCardData(basePicker_->getSelectedCardIndex());
	closePicker();
}

void BusyouGouseiLayer::setBaseCardData(int cardIndex)
{
	base_ = CardData::create(cardIndex);
	// A plan holds only for the base it was requested for.
	hasPlan_ = false;
}

void BusyouGouseiLayer::longPressedLP(Object*)
{
	if (!base_)
		return;
	ui::playTap();
	popup_busyou_info();
}

void BusyouGouseiLayer::popup_busyou_info()
{
	Scene* const scene = Stage::get().getRunningScene();
	// The tag keeps the details from opening twice. They hang on the running scene and not on this
	// page, which is why onDetailClose() looks for them there.
	if (!base_ || scene->getChildByTag(detailTag))
		return;
	const Ref<BusyouInfoLayer> detail = BusyouInfoLayer::create_back(base_->getID(), {this, &Self::onDetailClose});
	detail->setButtonType(BusyouInfoLayer::backOnly);
	scene->addChild(detail, 0, detailTag);
}

void BusyouGouseiLayer::onDetailClose()
{
	SoundManager::sharedInstance()->playSE(se::cancel);
	Stage::get().getRunningScene()->removeChildByTag(detailTag);
}

// --- the materials ---------------------------------------------------------------------------------------------------

void BusyouGouseiLayer::clearSelectCards()
{
	materials_.clear();
	// Falls together with the materials, since a plan without them means nothing.
	hasPlan_ = false;
}

Ref<Array> BusyouGouseiLayer::createSelectCards() const
{
	return toArray(materials_);
}

void BusyouGouseiLayer::onAddMateBusyou(Widget* slot)
{
	CardList cards;
	cards.setBaseCard(base_ ? base_->getID() : 0);
	// Built only to learn whether there is anything to choose. The picker receives the same filter
	// and makes its own list, so an empty one is reported before it opens.
	const Ref<Array> materials = cards.createCardList(CardList::allAttributes, getRules(mode_).materials,
	                                                  CardList::allRarities, CardList::zukanNoUp, CardList::ownCards);
	if (!base_ || materials->isEmpty())
		DialogLayer::createOKMiddle("武将がいません", "選択可能な武将がいません")->show();
	else
		popup_busyou_material(slot->getTag());
}

Ref<BusyouSelectCardsUIWidget> BusyouGouseiLayer::createInstanceBusyouSelectCardsUIWidget()
{
	return new BusyouSelectCardsUIWidget;
}

void BusyouGouseiLayer::popup_busyou_material(int slot)
{
	using InfoType = BusyouSelectUIWidget::InfoType;
	if (materialPicker_)
		return;
	const Ref<BusyouSelectCardsUIWidget> picker = createInstanceBusyouSelectCardsUIWidget();
	picker->setSaveType(SaveType::fusionMaterial);
	if (!picker->init())
		return;
	// The base is passed along so that the filter can take it into account.
	picker->setFilterType2(getRules(mode_).materials, base_->getID());
	picker->setInfoType(mode_ == MODE::kyouka ? InfoType::materials : InfoType::none);
	picker->setSelectMax(getRules(mode_).mostMaterials);
	picker->setSelectCards(materials_);
	// A tap on a filled slot also offers to remove its card. With two materials chosen, slots 0
	// and 1 do so, while slot 2 only adds.
	if (slot < int(materials_.size())) {
		picker->setHasRemoveCard(true);
		picker->setRemoveCardID(materials_[std::size_t(slot)]);
	}
	picker->setSubTitleText("素材選択");
	picker->setOkPressedCallbackFunc({this, &Self::selectCardsOKCallback});
	picker->setCardSelectPressedCallbackFunc({this, &Self::selectCardsCallback});
	materialPicker_ = picker;
	// Called once by hand, so that the experience label fits the cards already selected on
	// opening. It needs materialPicker_, set just above.
	selectCardsCallback();
	openPicker(picker);
}

void BusyouGouseiLayer::selectCardsCallback()
{
	// Only strengthening shows the experience gained; the other modes have nothing to update here.
	if (materialPicker_ && mode_ == MODE::kyouka)
		UIWidgetUtil::setLabelWithComma(materialPicker_->getByName("img_subtitle_6_5_6"), "txt_exp",
		                                calcGetExp(materialPicker_->getselectCards()), true);
}

void BusyouGouseiLayer::selectCardsOKCallback()
{
	if (!materialPicker_)
		return;
	ui::playTap();
	// Also drops the old plan, so that the page drawn by closePicker() does not pair it with the
	// new materials.
	clearSelectCards();
	// Copied before closePicker() lets go of the picker that holds the selection.
	materials_ = materialPicker_->getselectCards();
	closePicker();
	callPlan();
}

void BusyouGouseiLayer::callPlan()
{
	// An empty selection is allowed and simply leaves the page without a plan.
	if (materials_.empty())
		return;
	// The result of an earlier request must not be taken for the answer to this one.
	MixResult::forget();
	(*getRules(mode_).plan)(base_->getID(), createSelectCards(), {this, &Self::onCallPlanHttpSuccess}, {}, -1);
}

void BusyouGouseiLayer::onCallPlanHttpSuccess()
{
	// The materials may have been cleared while the request was under way; its answer then does
	// not count as a plan.
	hasPlan_ = !materials_.empty();
	updateLayer();
}

// --- fusing ----------------------------------------------------------------------------------------------------------

void BusyouGouseiLayer::start()
{
	ui::playTap();
	checkAndExec();
}

void BusyouGouseiLayer::checkAndExec()
{
	if (materials_.empty())
		return DialogLayer::createOKMiddle("合成エラー", "素材武将を選択してください。")->show();
	const Warnings warnings = getWarnings(materials_, true);
	// Gathers the warnings into one dialog, a line for each that applies: a rare and evolved
	// selection gives two lines above the question. The question comes even without a warning, and
	// only "yes" has an effect.
	std::string text;
	if (warnings.isRare)
		text += "素材武将にSR以上の武将が含まれています。\n";
	if (warnings.isEvolved)
		text += "進化済みの武将が含まれています。\n";
	if (warnings.isRearGuard)
		text += "後備えに編成されている武将が含まれています。\n";
	DialogLayer::createYesNoMiddle("合成確認", text + "このまま合成を実行してよろしいですか？\n", {this, &Self::exec},
	                               {})
	    ->show();
}

void BusyouGouseiLayer::exec()
{
	switch (mode_) {
	case MODE::kyouka:
		return callKyouka();
	case MODE::sinka:
		return callSinka();
	case MODE::keishou:
		return callHiden();
	}
}

void BusyouGouseiLayer::moveDataPoolCardTemp()
{
	MixResult::forgetOutcome();
	// Deep copies, taken before the request: the fusion changes the base and uses up the
	// materials, but the show still needs them as they were.
	baseBefore_ = AppUtil::deepCopy(CardRules::getPcCard(base_->getID()));
	materialsBefore_ = Array::create();
	for (const int material : materials_)
		materialsBefore_->append(AppUtil::deepCopy(CardRules::getPcCard(material)));
}

void BusyouGouseiLayer::callKyouka()
{
	moveDataPoolCardTemp();
	QVAPIHelper::callMixCardNormal(base_->getID(), createSelectCards(), {this, &Self::beginKyouka}, {}, -1);
}

void BusyouGouseiLayer::callSinka()
{
	moveDataPoolCardTemp();
	QVAPIHelper::callMixCardEvolution(base_->getID(), createSelectCards(), {this, &Self::beginSinka}, {}, -1);
}

void BusyouGouseiLayer::callHiden()
{
	moveDataPoolCardTemp();
	QVAPIHelper::callMixCardPassive(base_->getID(), createSelectCards(), {this, &Self::beginHiden}, {}, -1);
}

void BusyouGouseiLayer::beginKyouka()
{
	beginShow(MixKyokaLayer::create(baseBefore_, materialsBefore_), {this, &Self::endKyouka});
}

void BusyouGouseiLayer::beginSinka()
{
	// Evolution takes a single material, and checkAndExec() has turned away an empty selection, so
	// entry 0 is the whole list.
	beginShow(MixSinkaLayer::create(baseBefore_, materialsBefore_->get<Dictionary>(0)), {this, &Self::endSinka});
}

void BusyouGouseiLayer::beginHiden()
{
	beginShow(MixHidenLayer::create(baseBefore_, materialsBefore_->get<Dictionary>(0)), {this, &Self::endHiden});
}

void BusyouGouseiLayer::beginShow(const Ref<MixLayerBase>& show, Callback<Node*> end)
{
	SoundManager::sharedInstance()->playBGM(bgm::none);
	show->setEndCallbackFunc(end);
	// The show hangs on a layer of its own choosing and not on this one, so hiding the page does
	// not hide it. endFusion() brings the page back.
	MixLayerBase::getParentLayer()->addChild(show);
	group_->getRoot()->setVisible(false);
}

void BusyouGouseiLayer::endFusion()
{
	SoundManager::sharedInstance()->playBGM(bgm::title);
	clearSelectCards();
	// The ID stays, but the card behind it has changed, so it is created anew for the page to show
	// the outcome.
	setBaseCardData(base_->getID());
	group_->getRoot()->setVisible(true);
	updateLayer();
}

// --- forgetting an inherited skill -----------------------------------------------------------------------------------

void BusyouGouseiLayer::onHidenRelease()
{
	// A negative index means that the base has no skill to release.
	if (!base_ || GouseiHidenReleaseLayer::getCanReleaseHidenIndex(*base_) < 0)
		DialogLayer::createOKMiddle("該当スキル無し", "解除できるスキルはありません")->show();
	else
		popup_release();
}

void BusyouGouseiLayer::popup_release()
{
	static constexpr int popupTag = 601;
	// One popup at a time; button_release_no() clears the pointer and so allows the next.
	if (releasePopup_)
		return;
	ui::playTap();
	const Ref<GouseiHidenReleaseLayer> popup = GouseiHidenReleaseLayer::create(
	    base_->getID(), {this, &Self::button_release_yes}, {this, &Self::button_release_no});
	getPopupLayer()->addChild(popup, 1, popupTag);
	releasePopup_ = popup;
}

void BusyouGouseiLayer::button_release_yes()
{
	// The base has lost a skill, so it is read again. This also drops the plan.
	setBaseCardData(base_->getID());
	updateLayer();
	// Used here only to close the popup.
	button_release_no();
	// Requests a new plan for the materials still chosen; without any, it returns at once.
	callPlan();
}

void BusyouGouseiLayer::button_release_no()
{
	if (releasePopup_)
		releasePopup_->closePopup(-1);
	releasePopup_ = nullptr;
}
