/*
 * Builds and runs the scripted shows of the map page: the one after an occupation by the player,
 * and the replay of what happened since the last watch. A script is first built as a flat list of
 * steps, then stepped by updateActionSeq until it is done. While building, mapNumber_, selected_,
 * usedPointNow_ and table_ serve as working state that the pieces read and change, so the order of
 * the building calls matters as much as the order of the steps. When a step runs, it reads these
 * members anew, with the values they have by then. Steps that wait for a dialog, the ranking or
 * the server are ended through waitingStep_.
 */
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"

#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapRankingLayer.h"
#include "Classes/WithFooterScene/RegionMap/Script/MapSteps.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Sprite.h"
#include "model/CardDataZukan.h"
#include "model/MapData.h"
#include "model/PcMapData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "util/FileResource.h"
#include "util/comController.h"

/// Before the input block, which a script keeps up from its first step to its last.
static constexpr int tapPriority = touchOrder::beforePopup;
// These names are also the keys of eventArmatures_: getEventArmature stores a show under its name
// and onActionCallbackSetCard looks it up again by the same name.
static constexpr char clearShow[] = "9_tenka_end", openingShow[] = "9_tenka_op2";

// Appends a step that calls a member once. Args are deduced from the member pointer alone;
// type_identity_t keeps the arguments out of the deduction, so they convert to the parameter
// types. The arguments are worked out while the list is built, not when the step runs.
template <class... Args>
void RegionMapLayer::addCall(ActionList& actions, void (Self::*member)(Args...), std::type_identity_t<Args>... args)
{
	actions.emplace_back(ActionCallback<Args...>::createOnce({this, member}, args...));
}

// --- the two scripts -------------------------------------------------------------------------------------------------

void RegionMapLayer::createActionOccupy()
{
	using enum PlayOccupyData::Type;
	// makeActionNew moves mapNumber_ on while the list is built, so the number on screen is kept
	// here and put back below.
	const int shownMap = mapNumber_;
	// Has to be set before the pieces are built, as isComplete() and makeActionOccupy choose their
	// source by it.
	isOccupyMode_ = true;
	ActionList actions;
	addAction(actions, {begin});
	addAction(actions, {occupy, mapNumber_, selected_});
	// A completed map gets the closing show, the next map if there is one, and the way back to the
	// world view. The news of points or rewards is told just when the map is not complete.
	if (isComplete()) {
		makeActionComlete(actions);
		makeActionBackToWorld(actions);
	} else {
		addAction(actions, {tellGains});
	}
	addAction(actions, {end});
	// The running script must start from the map on screen; its own steps change the number when
	// their turn comes.
	mapNumber_ = shownMap;
	createActionSeq(std::move(actions));
}

// Replays the completion of each map between the one last watched and the current one, then the
// last occupation on the current map. It works on a table set back to the time before that
// occupation.
void RegionMapLayer::createActionLast()
{
	using enum PlayOccupyData::Type;
	// Limits the replay to ten completions. With a last map of 25 and a watched map of 3, the loop
	// starts at 15 and shows 15 to 24; with a watched map of 22 it shows 22 to 24.
	static constexpr int mostMapsBehind = 10;
	const Ref<MapData> state = getState();
	// A negative number counts as map 0. This also keeps the lower bound of the clamp below from
	// passing its upper bound.
	const int shownMap = mapNumber_, lastMap = std::max(state->getLastOccupyMapNumber(), 0);
	const int watchedMap =
	    std::clamp(PcMapData::create()->getLastOccupyMapNumber(), std::max(lastMap - mostMapsBehind, 0), lastMap);
	const Place last{state->getLastOccupyAreaID(), state->getLastOccupyCastleID()};
	// Must come before isComplete() is asked, which then answers from replayCompletesMap_ instead
	// of the server's flag.
	isOccupyMode_ = false;
	// Done at once and not as a step: makeActionOccupy takes the area's points from table_ while
	// building, and isComplete() needs the replayCompletesMap_ that this call sets. The same call
	// is also added as a step below, because the completions replayed in between change the table.
	setMapStatus(beforeLastOccupation, last);

	ActionList actions;
	addAction(actions, {begin});
	addStep<ActionDelay>(actions, 2.f);
	for (int map = watchedMap; map < lastMap; ++map) {
		// makeActionComlete looks up the ranking and the next map by mapNumber_, so it must name
		// the map of this round while its steps are built.
		mapNumber_ = map;
		// The number goes before the status: this step rebuilds the map without loading the table,
		// and the next one fills the table and redraws.
		addCall(actions, &Self::onActionCallbackSetMapNumber, map);
		addCall(actions, &Self::setMapStatus, allOccupied, Place{});
		makeActionComlete(actions);
	}
	// The loop may have left another number here through makeActionNew.
	mapNumber_ = lastMap;
	addCall(actions, &Self::onActionCallbackSetMapNumber, lastMap);
	addCall(actions, &Self::setMapStatus, beforeLastOccupation, last);
	addStep<ActionSetBGM>(actions, bgm::title);
	addAction(actions, {goToCastle, lastMap, last});

	// The replay treats the castle as taken from nothing to full in one go. setMapStatus has
	// emptied it, so adding its maximum gives the area's points after the occupation.
	usedPointNow_ = int(table_.getCastle(last.area, last.castle).max);
	addAction(actions, {occupy, lastMap, last});
	if (isComplete()) {
		makeActionComlete(actions);
		makeActionBackToWorld(actions);
	}
	addAction(actions, {tellWatched});
	addAction(actions, {end});
	mapNumber_ = shownMap;
	createActionSeq(std::move(actions));
}

void RegionMapLayer::createActionSeq(ActionList actions)
{
	script_ = ActionSeq::create(std::move(actions));
	updateBackKey();
	updateInformation();
}

// May be reached while the script is being updated; updateActionSeq holds a reference of its own
// for that case.
void RegionMapLayer::releaseActionSeq()
{
	script_ = nullptr;
	updateBackKey();
}

void RegionMapLayer::updateActionSeq(float seconds)
{
	// The local reference keeps the script alive until this method returns, even if one of its
	// steps clears script_.
	const Ref<ActionSeq> script = script_;
	if (!script)
		return;
	script->update(seconds);
	if (!script->isDone())
		return;
	// The script is dropped before the page is refreshed, so the refresh already finds the page
	// without one. In the near view the current area is then entered again.
	releaseActionSeq();
	updateInformation();
	if (!isWorldView_)
		changeArea(currentArea_);
}

// --- their pieces ----------------------------------------------------------------------------------------------------

void RegionMapLayer::addAction(ActionList& actions, const PlayOccupyData& data)
{
	using enum PlayOccupyData::Type;
	// Turns one entry into steps. Entries with a place or a map number may also change selected_
	// or mapNumber_ right away, which affects the entries added after them.
	switch (data.type) {
	case begin:
		return addCall(actions, &Self::onActionPlayStart);
	case end:
		return addCall(actions, &Self::onActionPlayEnd);
	case occupyAgain:
		// Empties the castle again before the show, then goes on like a plain occupation.
		addCall(actions, &Self::setMapStatus, beforeLastOccupation, data.place);
		[[fallthrough]];
	case occupy:
		// makeActionOccupy works on selected_, so the place is stored first. The replay thereby
		// leaves the last occupied castle selected.
		selected_ = data.place;
		return makeActionOccupy(actions);
	case tellGains:
		addStep<ActionDelay>(actions, 0.5f);
		return addStep<ActionCallback2>(actions, Callback<ActionBase*>{this, &Self::actionObtainFinish});
	case goToCastle:
		// Zooms to the area first, and then moves to the castle within it; the pauses let each
		// stage be seen.
		addStep<ActionDelay>(actions, 2.f);
		addStep<ActionScaleMap>(actions, this, data.place.area);
		addStep<ActionDelay>(actions, 1.f);
		addStep<ActionMapMoveToUseCastleWatch>(actions, this, data.place.area, data.place.castle, 0.7f);
		return addStep<ActionDelay>(actions, 0.3f);
	case goToWorld:
		return addStep<ActionScaleMap>(actions, this, 0);
	case tellWatched:
		return addStep<ActionCallback2>(actions, Callback<ActionBase*>{this, &Self::actionObtainCastleWatchFinish});
	case clearMap:
		return makeActionClear(actions);
	case openMap:
		return makeActionNew(actions, data.mapNumber);
	}
}

// Builds the show of points going into the selected castle. It reads table_ at once, so the table
// must still hold the points from before this occupation.
void RegionMapLayer::makeActionOccupy(ActionList& actions)
{
	using Announcement = ActionAnimeEndWithInfoArea;
	const int area = selected_.area;
	// Without a valid area no step is added, and the script goes on with what follows.
	if (area < 1 || area > CastleTable::areaCount)
		return;
	// With 700 of 1000 points in the area and 300 spent now, before.used is 700 and after is 1000:
	// the figure goes from 70 to 100 percent and the area is shown as complete.
	const CastleTable::Points before = table_.getArea(area), castle = getSelectedPoints();
	const std::int64_t after = before.used + usedPointNow_;

	// In the player's own show the castle gains the points just spent; in the replay it is simply
	// filled.
	addCall(actions, &Self::onActionCallbackSetCastlePoint, selected_,
	        isOccupyMode_ ? castle.used + usedPointNow_ : castle.max);
	// The old percentage stays up until the first half of the progress show has played; the new
	// one is set between the two halves.
	addCall(actions, &Self::actionUpdateUI, AreaPercent::of(before.used, before.max));
	addCall(actions, &Self::actionUpdateMap, area, RegionMapObjectBase::inProgress);
	if (isOccupied_)
		addStep<ActionAnimeEndWithCastle>(actions, this, "castle_anim2", area, selected_.castle);
	addStep<ActionDelay>(actions, 0.2f);

	// The first points in an area also announce that the fight for it has begun.
	if (before.used <= 0) {
		addStep<Announcement>(actions, info_, "info_start_1", area, Announcement::begun);
		addStep<ActionTouch>(actions, tapPriority, true);
		addStep<Announcement>(actions, info_, "info_start_2", area, Announcement::begun);
	}

	addStep<ActionAnimeEndWithMapComlete>(actions, info_, "info_progress_1", "info_progress_21", this, area);
	addCall(actions, &Self::actionUpdateUI, AreaPercent::of(after, before.max));
	addStep<ActionTouch>(actions, tapPriority, true);
	addStep<ActionAnimeEndWithMapComlete>(actions, info_, "info_progress_2", "info_progress_22", this, area);

	// A complete map counts its area as complete too, even if the sum falls short of the maximum.
	if (after >= before.max || isComplete()) {
		addStep<ActionAnimeEnd>(actions, info_, "info_complete_1");
		addCall(actions, &Self::actionUpdateMap, area, RegionMapObjectBase::complete);
		addStep<Announcement>(actions, info_, "info_complete_2", area, Announcement::complete);
		addStep<ActionTouch>(actions, tapPriority, true);
		addStep<Announcement>(actions, info_, "info_complete_3", area, Announcement::complete);
		addStep<ActionAnimePlay>(actions, info_, "ready");
	}
	addCall(actions, &Self::updateLayer, area);
}

// Builds the end of a map and, if there is one, the opening of the next. The latter moves
// mapNumber_ on, so callers that need the old number must save it.
void RegionMapLayer::makeActionComlete(ActionList& actions)
{
	static constexpr float breath = 0.3f;
	addStep<ActionDelay>(actions, breath);
	addStep<ActionTouch>(actions, tapPriority, true);
	addStep<ActionDelay>(actions, breath);
	makeActionClear(actions);
	addStep<ActionDelay>(actions, breath);
	// With a limit of 5, map 4 leads on to map 5, while map 5 ends without an opening.
	if (hasNextMap(mapNumber_))
		addAction(actions, {PlayOccupyData::openMap, getNextMap(mapNumber_)});
}

void RegionMapLayer::makeActionClear(ActionList& actions)
{
	// Fetched while building, so that the armature is already in eventArmatures_ when the step
	// that sets its card looks for it.
	Armature* const clear = getEventArmature(clearShow, 1);
	// Lies above everything else in this show: its order is 10, against 1 for the clear show and 2
	// for the ranking.
	Armature* const front = getEventArmature("9_tenka_end_fo", 10);
	// The map stays hidden for the whole show; the last step of this piece brings it back.
	addStep<ActionVisible<MapLayer>>(actions, &mapView_, false);
	addCall(actions, &Self::onActionCallbackSetCard, ofClearedMap);
	addStep<ActionAnimeEnd>(actions, clear, "anim1");
	addStep<ActionAnimePlay>(actions, clear, "anim2");
	addStep<ActionSetBGM>(actions, bgm::warResult);
	addStep<ActionTouch>(actions, tapPriority);
	addStep<ActionAnimeEnd>(actions, clear, "anim3");
	addStep<ActionAnimePlay>(actions, clear, "anim4");
	addStep<ActionDelay>(actions, 0.5f);
	addStep<ActionTouch>(actions, tapPriority);

	// Decided from the pool while building. onActionCallbackRanking looks again when its turn
	// comes, by the mapNumber_ of that moment.
	if (isRankingFromDataPool(mapNumber_)) {
		addStep<ActionAnimeEnd>(actions, clear, "anim5");
		addStep<ActionCallback2>(actions, Callback<ActionBase*>{this, &Self::onActionCallbackRanking});
	}

	addStep<ActionAnimeEnd>(actions, front, "anim1");
	addStep<ActionAnimePlay>(actions, clear, "ready");
	addStep<ActionAnimePlay>(actions, front, "ready");
	// Comes after the front's first movement has ended, so the ranking stays up while that plays
	// over it. Without a ranking the call does nothing.
	addCall(actions, &Self::removeRanking);
	addStep<ActionVisible<MapLayer>>(actions, &mapView_, true);
}

void RegionMapLayer::makeActionNew(ActionList& actions, int mapNumber)
{
	Armature* const opening = getEventArmature(openingShow, 1);
	// Must run before the card is set: the card of a new map is looked up under mapNumber_ - 1,
	// which is right only once the number has moved on.
	addCall(actions, &Self::onActionCallbackSetMapNumber, mapNumber);
	addCall(actions, &Self::onActionCallbackSetCard, ofNextMap);
	addStep<ActionSetBGM>(actions, bgm::none);
	addStep<ActionAnimeEnd>(actions, opening, "anim1");
	addStep<ActionAnimePlay>(actions, opening, "anim2");
	addStep<ActionTouch>(actions, tapPriority);
	addStep<ActionAnimePlay>(actions, opening, "ready");
	// Takes effect at once, for the pieces that are built after this one. The step above makes the
	// same change when the script gets there.
	mapNumber_ = mapNumber;
}

void RegionMapLayer::makeActionBackToWorld(ActionList& actions)
{
	addStep<ActionSetBGM>(actions, bgm::title);
	actions.emplace_back(ActionScaleMap::createWorldMapWithoutAnim(this));
	// fromPool matches none of the special cases in setMapStatus, so the table shows the points
	// just as MapData has them.
	addCall(actions, &Self::setMapStatus, fromPool, Place{});
}

// Returns the show of that name, creating it on first use and keeping it for later maps. The order
// z counts only at creation; a later call with another z doesn't move it.
Armature* RegionMapLayer::getEventArmature(const char* name, int z)
{
	Ref<Armature>& armature = eventArmatures_[name];
	if (!armature) {
		armature = shows::create(shows::systemScenes, name);
		armature->play("ready");
		armature->setPosition(comController::getUsableScreenCenter());
		getWithFooterScene()->getPopupContainer()->addChild(armature, z);
	}
	return armature;
}

// In the player's own show the server's flag decides. In the replay it is what the last
// setMapStatus(beforeLastOccupation) found, so that call must come first.
bool RegionMapLayer::isComplete() const
{
	return isOccupyMode_ ? dataPool().getInt("is_map_complete") != 0 : replayCompletesMap_;
}

bool RegionMapLayer::hasNextMap(int mapNumber) const
{
	return mapNumber < getState()->getLimitMapNumber();
}

bool RegionMapLayer::isRankingFromDataPool(int mapNumber) const
{
	const Array* const members =
	    comController::getDictParamArray(getDataPoolMapCompleteInfo(mapNumber), "complete_members");
	return members && !members->isEmpty();
}

// The array is indexed by the map number itself, so map 0 has the first entry.
const Dictionary* RegionMapLayer::getDataPoolMapCompleteInfo(int mapNumber) const
{
	return comController::getArrayParamDict(dataPool().getArray("map_complete_info"), mapNumber);
}

// --- what the steps call ---------------------------------------------------------------------------------------------

void RegionMapLayer::setMapStatus(MapStatus status, Place last)
{
	// Loads afresh each time, so one status never builds on the changes of the one before. The
	// place matters for beforeLastOccupation alone.
	const Ref<MapData> state = getState();
	table_.load(*state);
	if (status == noneOccupied) {
		table_.setAllEmpty();
	} else if (status == allOccupied) {
		table_.setAllFull();
	} else if (status == beforeLastOccupation) {
		// A map without any point is a new one: then the last occupation has completed the one before.
		if (!table_.isStartBattle())
			table_.setAllFull();
		// Asked before the castle is emptied, since afterwards the map could no longer count as
		// occupied. If all castles are full here, the replayed occupation is the one that
		// completes the map.
		replayCompletesMap_ = table_.isAllOccupy();
		table_.setUsed(last.area, last.castle, 0);
	}
	updateMap();
}

// Rebuilds the map under another number and returns to the world view. It leaves table_ alone, so
// the replay has setMapStatus follow it.
void RegionMapLayer::onActionCallbackSetMapNumber(int mapNumber)
{
	mapNumber_ = mapNumber;
	initMapLayer();
	showWorldAtOnce();
	updateMap();
}

void RegionMapLayer::onActionCallbackSetCastlePoint(Place place, std::int64_t used)
{
	table_.setUsed(place.area, place.castle, used);
	// Read back from the table, because the castle's bar needs the maximum along with the new
	// points.
	if (RegionMapObjectCastle* const castle = getCastle(place.area, place.castle))
		castle->setPoint(table_.getCastle(place.area, place.castle));
}

// The percentage shares its place with the costs, the points and the completion mark, so these are
// hidden whenever it is shown.
void RegionMapLayer::actionUpdateUI(AreaPercent percent)
{
	UIWidgetUtil::setLabel(group_, "txt_area_rate", percent.getText());
	for (const char* label : {"txt_area_rate", "txt_area_rate_percent"})
		UIWidgetUtil::setVisible(group_, label, true);
	for (const char* part : {"txt_point_costs", "txt_point", "img_complete"})
		UIWidgetUtil::setVisible(group_, part, false);
}

/// The whole card, or its figure alone; none for a card that the table lacks.
static std::optional<std::string> getCardFileName(int cardID, int type, bool prefersWholeCard)
{
	static constexpr int wholeCard = 1, figureAlone = 2;
	const int picture = CardDataZukan(cardID).getGraID();
	if (picture <= 0)
		return std::nullopt;
	// Types 1 and 2 force a choice; any other, such as the 0 passed for a new map, leaves it to
	// prefersWholeCard.
	return type == wholeCard || (type != figureAlone && prefersWholeCard) ? FileResource::getCardM(picture)
	                                                                      : FileResource::getCardLWithoutBG(picture);
}

static void setSpeech(const Armature* show, const std::string& text)
{
	static constexpr std::size_t mostLines = 3;
	static constexpr float fontSize = 60;
	std::vector<std::string> lines = split(comController::replaceKaiGyouString(text), "\n");
	// Gives exactly three lines: a fourth is dropped, and missing ones become empty, which clears
	// text left from an earlier map. "a\nb" fills the first two labels and empties the third.
	lines.resize(mostLines);
	for (std::size_t i = 0; i < mostLines; ++i) {
		LOG_INFO("%s", lines[i].c_str());
		shows::setText(show, format("txt_dummy%d", int(i) + 1), lines[i], fontSize, shows::fromLeft);
	}
}

void RegionMapLayer::onActionCallbackSetCard(CardKind kind)
{
	// Indexed by CardKind, so the rows must keep the order of that enum.
	static constexpr struct {
		const char *show, *bone, *card, *text;
		float usualScale;
	} kinds[] = {{clearShow, "card1", "complete_reward_card_id", "complete_dialog_text", 0.8f},
	             {openingShow, "card_op2", "new_reward_card_id", "new_reward_dialog_text", 1}};
	const auto& names = kinds[kind];
	// Both are told in the record of the map that is complete.
	const Dictionary* const info = getDataPoolMapCompleteInfo(kind == ofNextMap ? mapNumber_ - 1 : mapNumber_);
	const int type = kind == ofNextMap ? 0 : comController::getDictParamInt(info, "new_reward_card_type"),
	          percent = comController::getDictParamInt(info, "new_reward_card_scale");

	// Exists by now, since the piece that added this step fetched the show while building.
	const Armature* const show = eventArmatures_[names.show];
	// The show is reused for several maps. Without this, a record that names no card would leave
	// the previous map's card in place.
	shows::setNode(show, names.bone, nullptr);
	// A positive scale is in percent, so 80 gives 0.8; with 0 or less the usual scale of the kind
	// applies.
	if (const auto file = getCardFileName(comController::getDictParamInt(info, names.card), type, true))
		if (Sprite* const card = shows::setPicture(show, names.bone, *file))
			card->setScale(percent > 0 ? float(percent) / 100 : names.usualScale);
	setSpeech(show, Records::getText(info, names.text));
}

// --- steps that wait for a dialog or the server ----------------------------------------------------------------------

void RegionMapLayer::endWaitingStep()
{
	if (waitingStep_)
		waitingStep_->done();
}

/// Null for an empty text.
static Ref<DialogLayer> createNews(const char* title, const std::string& text, DialogLayer::Answer onClose)
{
	return text.empty()
	           ? nullptr
	           : DialogLayer::createCloseMiddle(title, comController::replaceKaiGyouString(text), std::move(onClose));
}

void RegionMapLayer::actionObtainFinish(ActionBase* step)
{
	static constexpr int pointsMessage = 47;
	// Stored before a dialog opens, because the dialogs end the step through endWaitingStep and
	// not through the argument.
	waitingStep_ = step;
	if (isOccupied_) {
		showAreaReward();
		return;
	}
	const Ref<Dictionary> replacements = Dictionary::create();
	// getOwnPoint() is already the amount after spending, so the old amount is found by adding.
	// With 1,400 left and 100 spent the text reads "1,500→1,400". The cast makes the sum 64 bits
	// wide.
	replacements->set("<OWNPOINT>", comController::addComma(std::int64_t(getOwnPoint()) + usedPointNow_) + "→" +
	                                    comController::addComma(getOwnPoint()));
	show(DialogLayer::createByDataID_Large(pointsMessage, {this, &Self::endWaitingStep}, replacements),
	     {this, &Self::endWaitingStep});
}

// First link of a chain: area reward, then count reward, then the end of the step. Each link names
// the next both as the dialog's answer and in show(), as createNews gives no dialog for an empty
// text.
void RegionMapLayer::showAreaReward()
{
	show(createNews("報酬を獲得しました", textOf(dataPool().get("map_area_reward_dialog_text")),
	                {this, &Self::showCountReward}),
	     {this, &Self::showCountReward});
}

void RegionMapLayer::showCountReward()
{
	show(createNews("報酬を獲得しました", textOf(dataPool().get("map_count_reward_dialog_text")),
	                {this, &Self::endWaitingStep}),
	     {this, &Self::endWaitingStep});
}

void RegionMapLayer::actionObtainCastleWatchFinish(ActionBase* step)
{
	waitingStep_ = step;
	// The first callback goes on to the news of the occupation; the second ends the step at once,
	// so that the script isn't left waiting.
	QVAPIHelper::callMapFinishWatching({this, &Self::onWatchFinished}, {this, &Self::endWaitingStep}, -1);
}

void RegionMapLayer::onWatchFinished()
{
	show(createNews("統治が進行しました", getState()->getLastOccupyDialogText(), {this, &Self::endWaitingStep}),
	     {this, &Self::endWaitingStep});
}

void RegionMapLayer::onActionCallbackRanking(ActionBase* step)
{
	static constexpr int rankingTag = 150120;
	waitingStep_ = step;
	const Array* const members =
	    comController::getDictParamArray(getDataPoolMapCompleteInfo(mapNumber_), "complete_members");
	if (!members || members->isEmpty()) {
		LOG_WARNING("プレイヤー情報見つからず??? mapNumber=%d", mapNumber_);
		// Ends the step by hand, as no ranking will be there to do it; otherwise the script would
		// wait forever.
		step->done();
		return;
	}
	const Ref<RegionMapRankingLayer> ranking = RegionMapRankingLayer::create({this, &Self::endWaitingStep});
	const Ref<LayoutGroup> group = LayoutGroup::create();
	// The same priority as the script's own taps, ahead of the input block that stays up during
	// the script.
	group->setTouchPriority(tapPriority);
	group->addWidget(ranking);
	getWithFooterScene()->getPopupContainer()->addChild(group, 2, rankingTag);
	ranking_ = group.get();
	ranking->setCompleteMembers(members);
	ranking->start();
}

void RegionMapLayer::removeRanking()
{
	if (ranking_)
		ranking_->removeFromParent();
}
