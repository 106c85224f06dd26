/*
 * Prepares a battle: puts the chosen helper into a cell beside the grid, waits until the player
 * has dragged him out of it, and then offers the start. Going back and starting both send the
 * formation with sendDataPool(), and finishSend() picks the way onward by isStartRequested_. A
 * start keeps a fixed order: cost check, send, loading door, request for the battle mode, battle
 * scene. After a failed request the door opens again, or the hub opens at the page of the war or
 * the siege.
 */
#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerHelper.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Busyou/Formation/BusyouSelectLayer.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouParts.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Random.h"
#include "model/DeckData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

using namespace busyou;
using Self = FormationLayerHelper;

static constexpr int doorTag = 2000, touchEffectTag = 2222;

static SceneController& controller()
{
	return SceneController::sharedController();
}

static std::string getHelperID()
{
	// Empty when no helper is chosen, so the start parameters still get a string.
	return controller().getSelectSukettoID().value_or("");
}

// --- the screen ------------------------------------------------------------------------------------------------------

bool FormationLayerHelper::init()
{
	touchPriority_ = touchOrder::behindPopup; // before the buttons: every touch gets its ring
	setBackKeyEnabled(true);
	return FormationLayerBase::init();
}

void FormationLayerHelper::initLayer()
{
	FormationLayerBase::initLayer();
	UIWidgetUtil::setButtonSelector(group_, "btn_battlestart", {this, &Self::onBattleStart});
	UIWidgetUtil::setButtonSelector(group_, "btn_re", {this, &Self::onHelperSelect});
	const WidgetTree header = getWidget("img_header_7_1_2");
	UIWidgetUtil::setButtonSelector(header, "btn_back", {this, &Self::onHelperSelect});
	UIWidgetUtil::setButtonSelector(header, "btn_deckchange", {this, &Self::popup_deck_list});
}

void FormationLayerHelper::onExit()
{
	TouchEffect::remove(touchEffectTag);
	FormationLayerBase::onExit();
}

bool FormationLayerHelper::touchBegan(Touch& touch)
{
	// Comes before the waiting check, so a touch shows its ring even when it is then refused.
	TouchEffect::show(touch.getLocation(), touchEffectTag);
	return !WithFooterScene::isWaiting() && FormationLayerBase::touchBegan(touch);
}

int FormationLayerHelper::getExtraEffectType() const
{
	return BusyouUtil::getExtraType();
}

void FormationLayerHelper::updateLayer()
{
	struct Look {
		const char* picture;
		Color color;
	};
	FormationLayerBase::updateLayer();
	const int type = BusyouUtil::getExtraType();
	const int percent = formation_.getExtraEffectPercent(type, dataPool().isTenka());
	// A type without a picture of its own falls through to the last Look, with an empty picture
	// name.
	const Look look = type == CardData::chiun ? Look{"621_img_chiun_box.png", {255, 242, 156}}
	                  : type == CardData::saiun
	                      ? Look{"621_img_saiun_box.png", {16, 255, 77}}
	                      : Look{type == CardData::buun ? "621_img_boon_box.png" : "", {0, 255, 255}};

	const WidgetTree header = getWidget("img_header_7_1_2");
	UIWidgetUtil::setVisible(header, "img_boon", type >= 1 && percent >= 1);
	UIWidgetUtil::setImage(header, "img_boon_icon", look.picture, PictureFrom::frame);
	// The label gives the whole and not the gain: a bonus of 15 is shown as 115.
	UIWidgetUtil::setLabelWithComma(header, "txt_boon", percent + 100, true);
	for (const char* label : {"txt_boon", "txt_boon_percent"})
		UIWidgetUtil::setLabelColor(header, label, look.color);
}

Ref<BusyouSelectLayer> FormationLayerHelper::createInstance_busyou_select()
{
	// Indexed by the extra type, so the order of the entries matters; types 1 and 3 share
	// battleBuun. A type outside 0 to 4 falls back to SaveType::formation below.
	static constexpr SaveType byBoon[] = {SaveType::battle, SaveType::battleBuun, SaveType::battleChiun,
	                                      SaveType::battleBuun, SaveType::battleSaiun};
	const int boon = BusyouUtil::getExtraType();
	Ref<BusyouSelectLayer> picker = FormationLayerBase::createInstance_busyou_select();
	picker->setSaveType(boon >= 0 && boon < int(std::size(byBoon)) ? byBoon[boon] : SaveType::formation);
	picker->bringsHeader = true;
	return picker;
}

// --- the helper ------------------------------------------------------------------------------------------------------

std::optional<UnitData> FormationLayerHelper::getHelperCard()
{
	const Ref<Dictionary> profile = BusyouUtil::searchHelper(getHelperID()).first;
	UnitData helper;
	// A profile whose card cannot be set yields no unit, and initBusyouAll() then adds nothing to
	// the helper's cell.
	if (!helper.setCard(profile->get<Dictionary>("card"), true))
		return std::nullopt;
	helper.setHelperDictionary(profile);
	return helper;
}

void FormationLayerHelper::initBusyouAll()
{
	FormationLayerBase::initBusyouAll();
	// The base class has to fill the formation first; the helper is then added to his own cell,
	// and setupUnits() runs so that he appears with the others.
	if (std::optional<UnitData> helper = getHelperCard()) {
		formation_.addCard(std::move(*helper), FormationAreaIndex::helperCell);
		setupUnits();
	}
	// Runs with or without a helper, so the page opens in the waiting state either way.
	helperInit();
}

void FormationLayerHelper::helperInit()
{
	// One more than the grid has, so that the helper's cell takes touches while he waits there.
	// helperOK() sets the count back.
	touchableCells_ = FormationAreaIndex::gridCells + 1;
	for (const char* shown : {"img_bottom_sket_1", "img_sket_base", "img_sket_base_hi"})
		UIWidgetUtil::setVisible(group_, shown, true);
	// Keeps the battle out of reach until helperOK() shows the button.
	for (const char* hidden : {"img_bottom_sket_2", "btn_battlestart", "btn_re"})
		UIWidgetUtil::setVisible(group_, hidden, false);
	UIWidgetUtil::disable(group_->getByName<Button>("btn_range"));
	startPulse(getWidget("img_sket_base_hi"));
}

void FormationLayerHelper::helperOK()
{
	// With the helper on the grid, his former cell no longer takes part in touches.
	touchableCells_ = FormationAreaIndex::gridCells;
	helperOKButton();
	UIWidgetUtil::setVisible(group_, "img_bottom_sket_1", false);
	UIWidgetUtil::setVisible(group_, "img_bottom_sket_2", true);
	UIWidgetUtil::setVisible(group_, "btn_battlestart", true);
}

void FormationLayerHelper::helperOKButton()
{
	UIWidgetUtil::enable(group_->getByName<Button>("btn_range"));
	UIWidgetUtil::setVisible(group_, "btn_re", true);
}

void FormationLayerHelper::touchBeganBusyou()
{
	// Noted when the drag begins, because touchMoveEndBusyou() has to know where it started and
	// not where it ended.
	isHelperDragged_ = touchedCell_ == FormationAreaIndex::helperCell;
	if (isHelperDragged_)
		UIWidgetUtil::setVisible(group_, "img_sket_base_hi", false);
}

void FormationLayerHelper::touchMoveEndBusyou()
{
	// Reading the flag also clears it, so a drag is judged once, and drags of other units leave
	// the helper's state alone.
	if (!std::exchange(isHelperDragged_, false))
		return;
	// A cell that is still filled means that the drop has not freed it, so the page returns to
	// waiting and the highlight, hidden during the drag, pulses again.
	if (formation_.getUnitIn(FormationAreaIndex::helperCell))
		helperInit();
	else
		helperOK();
}

void FormationLayerHelper::shortPressedLP(Object* object)
{
	const UnitData* const unit = formation_.getUnitIn(touchedCell_);
	// The player's own cards and the empty grid cells keep the base behaviour. The helper, or his
	// empty cell, cannot take part in the choice of a leader: in leader mode the press only makes
	// a sound, otherwise it acts like a long press.
	if (unit ? !unit->isHelper() : touchedCell_ != FormationAreaIndex::helperCell)
		FormationLayerBase::shortPressedLP(object);
	else if (isLeaderMode_)
		ui::playTap();
	else
		longPressedLP(object);
}

// --- back, or into battle --------------------------------------------------------------------------------------------

void FormationLayerHelper::keyBackClicked()
{
	LOG_INFO("FormationLayerHelper::keyBackClicked()");
	// The key does the same as the back button, but not while a start is under way, a popup is
	// open or the scene is waiting.
	if (isBackKeyAllowed_ && !DialogLayer::isShowedPopup() && !WithFooterScene::isWaiting())
		onHelperSelect();
}

void FormationLayerHelper::onHelperSelect()
{
	ui::playTap();
	// Drops the wish of an earlier start; otherwise finishSend() would lead into battle instead of
	// to the list of helpers.
	isStartRequested_ = false;
	sendDataPool(false);
}

bool FormationLayerHelper::checkDeckCost() const
{
	// The limit may be used in full: with a maximum of 100, a cost of 100 passes and 101 does not.
	return getTotalCost() <= DeckData::getDeckCostMax();
}

void FormationLayerHelper::popupDeckCostOver()
{
	DialogLayer::createOKMiddle("編成コストオーバー", "編成コストがオーバーしているため、\n出撃できません。")->show();
}

void FormationLayerHelper::onBattleStart()
{
	// Checked before the flag is set and before anything is sent, so a refused start leaves both
	// as they were.
	if (!checkDeckCost())
		return popupDeckCostOver();
	isStartRequested_ = true;
	sendDataPool(false);
}

void FormationLayerHelper::finishSend()
{
	// A set detailEvent_ goes first and leaves the ending to the base class. Only without one does
	// isStartRequested_ choose between the battle and the list of helpers.
	if (detailEvent_)
		FormationLayerBase::finishSend();
	else if (isStartRequested_)
		onBattleStartOK();
	else
		controller().openHubAt(FooterPageID::questHelpers);
}

void FormationLayerHelper::pushstartsoundplay()
{
	static constexpr SoundID cries[] = {2, 5, 6, 80, 81, 84, 85};
	// The bound comes from the array, so a further cry needs only a further entry.
	SoundManager::sharedInstance()->playVOICE(cries[Random::get().nextBelow(int(std::size(cries)))]);
}

void FormationLayerHelper::onBattleStartOK()
{
	// The back key's flag doubles as the guard against a second start: it goes down here and comes
	// up again in closeDoorLoading().
	if (!isBackKeyAllowed_)
		return;
	setEnableBackKey(false);
	pushstartsoundplay();
	startTipsLoading();
}

void FormationLayerHelper::startTipsLoading()
{
	static constexpr int aboveAll = 10;
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::create();
	door->setOwner({this, &Self::onDoorLoadingEvent});
	// No member holds the door; closeDoorLoading() finds it again by this tag.
	addChild(door, aboveAll, doorTag);
}

void FormationLayerHelper::onDoorLoadingEvent(ProgressLoadingLayer*, ProgressLoadingEvent event)
{
	// The request waits until the door has closed, so the page is already covered while the battle
	// data is dropped and the server is asked.
	if (event != ProgressLoadingEvent::closed)
		return;
	controller().deleteBattleData();
	switch (controller().getBattleMode()) {
	case BattleModeCode::quest:
		return callQuest();
	case BattleModeCode::guildWar:
		// The argument ends up as attack_type in the request: 0 for guildWar, 1 for
		// guildWarFullAttack.
		return callKassen(0);
	case BattleModeCode::guildWarFullAttack:
		return callKassen(1);
	case BattleModeCode::castle:
		return callCastle();
	default:
		// No request suits any other mode, so the door opens and the player stays here with the
		// back key working.
		return closeDoorLoading();
	}
}

// --- the start requests; battle and result read their parameters back from scene control -----------------------------

void FormationLayerHelper::callQuest()
{
	const int questID = parseInt(controller().getSelectQuestID().value_or(""));
	LOG_INFO("quest_id%d", questID);
	LOG_INFO("helper_id%s", getHelperID().c_str());
	// One array serves both the stored parameters and the request, so the battle reads back the
	// same positions that the server received.
	const Ref<Array> cells = formation_.createDeckPos();
	const Ref<Dictionary> start = Dictionary::create();
	// Tells the kinds of start apart: "0" for a quest, "1" for a guild war, "2" for a castle.
	start->set("calltype", "0");
	start->set("quest_id", std::to_string(questID));
	start->set("helper_id", getHelperID());
	start->set("deck_pos", cells);
	start->set("deck_index", std::to_string(deckIndex_));
	// Stored before the request goes out, since its success handler moves straight on to the
	// battle scene, which reads them.
	controller().setBattleStartParamDic(start);
	QVAPIHelper::callStartQuest(questID, controller().getSelectSukettoID(), cells, deckIndex_,
	                            rearGuard_.createArrayEngoCards(), {this, &Self::callStartQuestSuccess},
	                            {this, &Self::callStartQuestFailed}, -1);
}

void FormationLayerHelper::callKassen(int attackType)
{
	LOG_INFO("FormationLayerHelper::callKassen");
	const Ref<Array> cells = formation_.createDeckPos();
	const Ref<Dictionary> start = Dictionary::create();
	start->set("calltype", "1");
	start->set("helper_id", getHelperID());
	start->set("deck_index", std::to_string(deckIndex_));
	start->set("deck_pos", cells);
	start->set("attack_type", std::to_string(attackType));
	controller().setBattleStartParamDic(start);
	// In the endless league a failed start takes a detour through callStartKassenFailedReset(); in
	// other wars it goes straight to callStartKassenFailed().
	QVAPIHelper::callUnionBattleExec(
	    controller().getSelectSukettoID(), cells, deckIndex_, rearGuard_.createArrayEngoCards(), attackType,
	    {this, &Self::callStartKassenSuccess},
	    {this, isMugen() ? &Self::callStartKassenFailedReset : &Self::callStartKassenFailed}, -1);
}

void FormationLayerHelper::callCastle()
{
	LOG_INFO("FormationLayerHelper::callCastle");
	const QVDataPool& pool = dataPool();
	Object* const raid = pool.get("raid.raid_detail.id");
	// Without a raid in the pool there is nothing to attack. This takes the path of a failed
	// request, which fetches the raid index and leads to the castle page.
	if (!raid)
		return callStartCastleFailed();
	const int isFirstAttack = pool.getInt("raid.raid_detail.first_attack_flag");
	const Ref<Array> cells = formation_.createDeckPos();
	const Ref<Dictionary> start = Dictionary::create();
	start->set("calltype", "2");
	start->set("raid_battle_id", Ref<Object>(raid));
	start->set("helper_id", getHelperID());
	start->set("first_attack_flag", std::to_string(isFirstAttack));
	start->set("guild_id", textOf(pool.get("pc.guild_id")));
	start->set("deck_pos", cells);
	start->set("tag", "-1");
	start->set("deck_index", std::to_string(deckIndex_));
	controller().setBattleStartParamDic(start);
	QVAPIHelper::callStartRaidBoss(textOf(raid), controller().getSelectSukettoID(), isFirstAttack, cells, deckIndex_,
	                               rearGuard_.createArrayEngoCards(), {this, &Self::callStartCastleSuccess},
	                               {this, &Self::callStartCastleFailed}, -1);
}

void FormationLayerHelper::enterBattle(const char* logLine)
{
	LOG_INFO("%s", logLine);
	controller().setNextScene(TargetScenes::battle, true);
}

// --- when they fail --------------------------------------------------------------------------------------------------

void FormationLayerHelper::closeDoorLoading()
{
	if (auto* const door = getChildByTag<ProgressLoadingLayer>(doorTag))
		door->finishLoading();
	// Done even when no door is found. Without it onBattleStartOK() would turn down the next
	// attempt as well.
	setEnableBackKey(true);
}

void FormationLayerHelper::callStartQuestFailed()
{
	LOG_INFO("クエストデータ取得失敗");
	// Unlike a war or a siege, a failed quest leads to no other page, so the player can try again
	// from here.
	closeDoorLoading();
}

void FormationLayerHelper::callStartKassenFailedReset()
{
	// Only a successful confirmation goes on to the usual handling of the failure; if it fails
	// too, the door opens and the player stays.
	QVAPIHelper::callUnionBattleConfirm(false, 0, true, {this, &Self::callStartKassenFailed},
	                                    {this, &Self::closeDoorLoading}, -1);
}

void FormationLayerHelper::callStartKassenFailed()
{
	LOG_INFO("合戦データ取得失敗");
	// The war page is opened only once its state has been fetched. Until then the door stays shut,
	// and it opens on this page only if this request fails as well.
	QVAPIHelper::callUnionBattle({this, &Self::onKassenIndexHttpSuccess}, {this, &Self::onKassenIndexHttpError});
}

void FormationLayerHelper::onKassenIndexHttpSuccess()
{
	LOG_INFO("onKassenIndexHttpSuccess");
	controller().openHubAt(FooterPageID::guildWarTop);
}

void FormationLayerHelper::onKassenIndexHttpError()
{
	LOG_INFO("onKassenIndexHttpError");
	closeDoorLoading();
}

void FormationLayerHelper::callStartCastleFailed()
{
	LOG_INFO("攻城戦データ取得失敗");
	// The same course as for a war: fetch the index, then open the castle page, or stay here if
	// that fails.
	QVAPIHelper::callCreateRaidIndex({this, &Self::onRaidIndexHttpSuccess}, {this, &Self::onRaidIndexHttpError}, -1);
}

void FormationLayerHelper::onRaidIndexHttpSuccess()
{
	LOG_INFO("onRaidIndexHttpSuccess");
	controller().openHubAt(FooterPageID::castleTop);
}

void FormationLayerHelper::onRaidIndexHttpError()
{
	LOG_INFO("onRaidIndexHttpError");
	closeDoorLoading();
}
