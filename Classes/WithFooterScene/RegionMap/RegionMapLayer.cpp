/*
 * Shows the conquest map either whole or zoomed into one area, and keeps its objects, header and
 * texts in step with the point table. `init` loads the table before it builds the map, whose
 * layout depends on the map's number; `onEnter` then reads the areas' positions and lets the
 * objects follow the table. A tap on the whole map goes through `hitArea` to `runActionZoomMap`,
 * and the view changes over for good when the zoom's notice reaches `onZoomEnd`. In an area,
 * `update` follows the scrolled view and a tap on a castle starts the occupation dialogs. Zooms,
 * dialogs and scripts share one counter of input blocks, so each step that blocks needs its
 * release.
 */
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/RegionMap/Script/ActionSteps.h"
#include "Classes/kamostudioUtil/AnimeLoader.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/InputBlockLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/base/Notices.h"
#include "engine/ui/ScrollView.h"
#include "model/MapDataOther.h"
#include "model/PcMapData.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

/// Where the back button of the whole map leads. It outlasts the visits to the map's other pages.
static int returnPage = FooterPageID::guildTop;

RegionMapLayer::RegionMapLayer() = default;
RegionMapLayer::~RegionMapLayer() = default;

bool RegionMapLayer::init()
{
	static constexpr int aboveTheBars = 100;
	if (!ContestPage::init())
		return false;
	const Ref<MapData> state = getState();
	// Must be known before `initMapLayer`, which picks the layout and the object animations by
	// this number's parity.
	mapNumber_ = state->getCurrentMapNumberWithLimit();
	table_.load(*state);

	loadLayout("5_6_1_conquer_map");
	UIWidgetUtil::setButtonSelector(group_, "btn_help", {this, &Self::showHelp});
	UIWidgetUtil::setVisible(group_, "btn_conquer", false);
	UIWidgetUtil::setVisible(group_, "img_current_point", isMyGuild());
	info_ = shows::create(shows::systemScenes, "8_20_mapinfo_anim");
	info_->setPosition(comController::getUsableScreenCenter());
	group_->addChild(info_, aboveTheBars);
	initMapLayer();
	return true;
}

void RegionMapLayer::onEnter()
{
	guildID_ = Records::getText(getParam(), "guild_id");
	LOG_INFO("RegionMapLayer::guild_id : %s", guildID_.c_str());
	ContestPage::onEnter();
	scheduleUpdate();
	listenToTouches(touchOrder::behindPopup + 1);
	notices::observe(MapLayer::zoomNotice, {this, &Self::onZoomEnd});
	readAreas();
	updateMap();

	const int before = getWithFooterSceneBeforePageID();
	// Coming back from one of the map's own pages keeps the older target, or the back button would
	// lead in a circle. A negative page means that there is none to remember. This comes before
	// `showMapHeader`, which hands `returnPage` to the header.
	if (before >= 0 && before != FooterPageID::conquestMap && before != FooterPageID::otherConquestMap &&
	    before != FooterPageID::conquestRewards)
		returnPage = before;
	LOG_INFO("戻り先：%d", returnPage);
	showMapHeader(true);

	const Ref<MapData> state = getState();
	const Ref<PcMapData> watched = PcMapData::create();
	// One differing number out of map, area and castle is enough to play the guild's last
	// occupation. Maps of other guilds are not replayed.
	if (isMyGuild() && (state->getLastOccupyMapNumber() != watched->getLastOccupyMapNumber() ||
	                    state->getLastOccupyAreaID() != watched->getLastOccupyAreaID() ||
	                    state->getLastOccupyCastleID() != watched->getLastOccupyCastleID())) {
		createActionLast();
		enableTouch(false);
	}
}

void RegionMapLayer::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	SoundManager::sharedInstance()->playBGM(bgm::title);
}

void RegionMapLayer::onExit()
{
	releaseActionSeq();
	releaseInput();
	removeRanking();
	if (pointDialog_)
		pointDialog_->removeFromParent();
	// The field is emptied before the first removal, and the loop walks the old contents, which
	// live until it ends.
	for (const auto& [name, armature] : std::exchange(eventArmatures_, {}))
		armature->removeFromParent();
	ContestPage::onExit();
}

void RegionMapLayer::update(float seconds)
{
	// Scrolling can carry the view into another area, or into none (−1), and the objects and texts
	// have to follow. During a zoom the point passes over areas that nobody chose, so it is
	// ignored until `onZoomEnd` sets the area. Scripts advance in both views.
	if (!isWorldView_ && !mapView_->isActionZoom())
		if (const int area = hitArea(mapView_->getMapKamorPoint()); area != currentArea_)
			changeArea(area);
	updateActionSeq(seconds);
}

Ref<MapData> RegionMapLayer::getState() const
{
	return isMyGuild() ? MapData::create() : Ref<MapData>(MapDataOther::create());
}

int RegionMapLayer::getOwnPoint()
{
	return dataPool().getInt("pc.map_point");
}

void RegionMapLayer::enableTouch(bool enable, bool force)
{
	// Two blocks and one plain release leave the count at 1 and the input blocked; a forced
	// release goes straight to 0. A surplus release stays at 0, so it can't cancel a block that
	// comes later.
	blockCount_ = !enable ? blockCount_ + 1 : force ? 0 : std::max(blockCount_ - 1, 0);
	if (blockCount_ > 0 && !inputBlock_) {
		// `inputBlock_` is weak, so this local reference keeps the node alive until it has a
		// parent.
		const Ref<Node> block = InputBlockLayer::create();
		addChild(block);
		inputBlock_ = block;
	} else if (blockCount_ == 0 && inputBlock_) {
		std::exchange(inputBlock_, nullptr)->removeFromParent();
	}
	updateBackKey();
}

// --- the map ---------------------------------------------------------------------------------------------------------

/// Hides a group of placeholders, and answers them.
static std::vector<Ref<Widget>> takePlaceholders(const Widget* map, std::string_view name)
{
	Widget* const group = map->getByName(name);
	if (!group)
		return {};
	group->setVisible(false);
	return group->getWidgets();
}

void RegionMapLayer::initMapLayer()
{
	// Maps 0, 2, 4 take the folder 8_20_conquest_map, and maps 1, 3, 5 take 8_21_conquest_map; the
	// file in it has the same name for both.
	const Ref<Widget> layout = ui::load(format("8_2%d_conquest_map/8_20_conquest_map", mapNumber_ & 1));
	const auto* const source = layout->getByName<ScrollView>("scroll_layer");
	if (mapView_)
		mapView_->removeFromParent();
	// Without a scroll layer in the layout the map is an empty square, and the lookups by name
	// that follow find nothing to build.
	mapView_ = MapLayer::create(source ? source->getInnerSize() : Size{MapLayer::side, MapLayer::side});
	if (source)
		for (const Ref<Node>& child : source->getChildren())
			mapView_->addMapChild(child);
	// The grounds are found by name among the children moved just above, so this can't come
	// earlier.
	mapView_->setGrounds(mapView_->getByName("ground_far"), mapView_->getByName("ground_near"));
	mapView_->showRect(mapView_->getWholeMap());
	if (Widget* const holder = find("img_bg"))
		holder->addChild(mapView_);
	else
		addChild(mapView_);
	initObjects();
}

void RegionMapLayer::initObjects()
{
	// These pointers borrow from `objects_`, so they go before their owners do.
	castles_.clear();
	objects_.clear();
	objectLoader_ = AnimeLoader::create(getLayoutFile(format("8_2%d_mapobj_anim", mapNumber_ & 1)));

	const Widget* const map = mapView_->getMapLayer();
	UIWidgetUtil::setVisible(map, "area", true);
	UIWidgetUtil::setVisible(map, "object_small", true);
	UIWidgetUtil::setVisible(map, "area_rect", false);
	UIWidgetUtil::setVisible(map, "pos", false);
	for (int area = 1; area <= CastleTable::areaCount; ++area) {
		objects_.push_back(std::make_unique<RegionMapObjectArea>(map, area));
		if (Widget* const name = map->getByName(format("img_area_name_%d", area)))
			objects_.push_back(std::make_unique<RegionMapObjectAreaName>(name));
	}

	const RegionMapObjectLargeBase::Setting setting{mapView_->getObjectLayer(), objectLoader_};
	for (const Ref<Widget>& placeholder : takePlaceholders(map, "object_1"))
		objects_.push_back(std::make_unique<RegionMapObjectBattle>(*placeholder, setting));
	for (const Ref<Widget>& placeholder : takePlaceholders(map, "object_2"))
		objects_.push_back(std::make_unique<RegionMapObjectPeace>(*placeholder, setting));
	for (const Ref<Widget>& placeholder : takePlaceholders(map, "castle")) {
		auto castle = std::make_unique<RegionMapObjectCastle>(*placeholder, setting, *this);
		// Taken before the castle moves into `objects_`. The pointer stays valid when that vector
		// grows, because only the owning pointers are moved, not the castle.
		castles_.push_back(castle.get());
		objects_.push_back(std::move(castle));
	}
}

void RegionMapLayer::readAreas()
{
	const Widget* const map = mapView_->getMapLayer();
	// The centres come first, since a rectangle is kept only when its area has one. That is what
	// lets `hitArea` use `at` without a check.
	for (int area = 1; area <= CastleTable::areaCount; ++area)
		if (const Widget* const centre = map->getByName(format("img_pos_%d", area)))
			centres_[area] = mapView_->getCoordinate(centre);
		else
			LOG_WARNING("地域座標データがない");

	for (const Ref<Widget>& mark : takePlaceholders(map, "area_rect")) {
		const std::vector<std::string> words = split(mark->getName(), "_");
		// The area is the third part of the mark's name: a name of the form a_b_7 gives 7. Shorter
		// names give 0, which has no centre, so the mark is dropped.
		const int area = words.size() > 2 ? parseInt(words[2]) : 0;
		const Point place = mapView_->getCoordinate(mark), anchor = mark->getAnchorPoint();
		const float width = mark->getSize().width * mark->getScaleX(),
		            height = mark->getSize().height * mark->getScaleY();
		// A mark at (300, 200) that measures 100 by 60 after scaling, with its anchor at (0.5,
		// 0.5), gives a rectangle with its origin at (350, 170). An area may have several
		// rectangles.
		if (centres_.contains(area)) // the signs are what the maps' layouts are made for
			hitRects_.emplace_back(area, Rect{place.x + width * anchor.x, place.y - height * anchor.y, width, height});
	}
}

int RegionMapLayer::hitArea(Point onMap) const
{
	// Rectangles may overlap, and then the area with the nearest centre wins: squared distances of
	// 900 and 400 choose the second. On a tie the earlier rectangle stays. Squares are enough for
	// a comparison and save the root.
	const auto getDistance = [&](int area) { return centres_.at(area).getDistanceSquared(onMap); };
	int nearest = -1;
	for (const auto& [area, rect] : hitRects_)
		if (rect.contains(onMap) && (nearest == -1 || getDistance(area) < getDistance(nearest)))
			nearest = area;
	return nearest;
}

RegionMapObjectCastle* RegionMapLayer::getCastle(int area, int castle) const
{
	const auto found = std::ranges::find_if(castles_, [&](const RegionMapObjectCastle* each) {
		return each->getAreaID() == area && each->getCastleID() == castle;
	});
	return found != castles_.end() ? *found : nullptr;
}

void RegionMapLayer::actionUpdateMap(int area, RegionMapObjectBase::AreaStatus status)
{
	for (const auto& object : objects_)
		if (object->getAreaID() == area)
			object->setAreaStatus(status);
}

RegionMapObjectBase::AreaStatus RegionMapLayer::getAreaStatus(int area) const
{
	using enum RegionMapObjectBase::AreaStatus;
	const CastleTable::Points points = table_.getArea(area);
	// Full is tested first, because a full area has used points too and would otherwise count as
	// in progress.
	return points.isFull() ? complete : points.used > 0 ? inProgress : untouched;
}

void RegionMapLayer::updateMap()
{
	// The castles get their points before the areas get their status. At the end no area is
	// entered and its texts are hidden, which is how the whole map looks.
	for (RegionMapObjectCastle* const castle : castles_) {
		LOG_INFO("%d,%d", castle->getAreaID(), castle->getCastleID());
		castle->setPoint(table_.getCastle(castle->getAreaID(), castle->getCastleID()));
	}
	for (int area = 1; area <= CastleTable::areaCount; ++area)
		actionUpdateMap(area, getAreaStatus(area));
	tellObjects(&RegionMapObjectBase::leaveArea);
	updateLayer(-1);
}

// --- touches ---------------------------------------------------------------------------------------------------------

bool RegionMapLayer::touchBegan(Touch& touch)
{
	static constexpr float castleRadius = 70;
	if (mapView_->isActionZoom() || !mapView_->isHit(touch.getStart())) // the map goes on below the bars
		return false;
	const Point onMap = mapView_->getCoordinateFromTouchPoint(touch);
	// On the whole map only the area counts, and the castle stays −1. A touch outside all areas is
	// refused.
	if (isWorldView_) {
		touched_ = {hitArea(onMap)};
		return touched_.area > 0;
	}
	touched_ = {};
	// Castles of neighbouring areas may be on the screen as well, but only those of the current
	// area answer. Where two are within reach, the later one in the list wins.
	for (const RegionMapObjectCastle* const castle : castles_)
		if (castle->getAreaID() == currentArea_ && castle->getMapPosition().getDistance(onMap) <= castleRadius)
			touched_ = {currentArea_, castle->getCastleID()};
	return touched_.area > 0 && mapView_->touchBegan(touch);
}

void RegionMapLayer::touchMoved(Touch& touch)
{
	// The whole map doesn't scroll, and a running zoom moves the view by itself.
	if (!isWorldView_ && !mapView_->isActionZoom())
		mapView_->touchMoved(touch);
}

void RegionMapLayer::touchEnded(Touch& touch)
{
	static constexpr float longestTap = 32;
	if (mapView_->isActionZoom())
		return;
	// Comes before the test for a tap, so that the map also learns of the end of a drag.
	if (!isWorldView_)
		mapView_->touchEnded(touch);
	// Only start and end are compared: a finger lifted 32 units away still taps, one at 33 has
	// dragged, and one that wanders off and returns counts as a tap.
	if (touch.getLocation().getDistance(touch.getStart()) > longestTap)
		return;
	ui::playTap();
	if (isWorldView_)
		runActionZoomMap(touched_.area);
	else
		askContributions(touched_);
}

// --- the two views ---------------------------------------------------------------------------------------------------

void RegionMapLayer::runActionZoomMap(int area)
{
	static constexpr float seconds = 0.5f;
	// Leaving has to happen before the input is blocked, since without a zoom no `onZoomEnd` would
	// come to lift the block.
	if (mapView_->isActionZoom() || (area != 0 && !centres_.contains(area)))
		return;
	enableTouch(false);
	// On the way out the header changes at once, while `isWorldView_` waits for `onZoomEnd`. On
	// the way in it is the other way round: the flag drops now and the header follows at the end.
	if (area == 0) {
		mapView_->setActionZoom(mapView_->getMapKamorRect(), mapView_->getWholeMap(), seconds, area);
		tellObjects(&RegionMapObjectBase::startSmall);
		showMapHeader(true);
	} else {
		mapView_->setActionZoom(mapView_->getWholeMap(), MapLayer::makeRectCenter(centres_[area], mapView_->getSize()),
		                        seconds, area);
		isWorldView_ = false;
		tellObjects(&RegionMapObjectBase::startLarge);
	}
	updateLayer(-1);
}

void RegionMapLayer::onZoomEnd(Object* tag)
{
	// The tag is the area that was given to the zoom. With 5 the view is in area 5; with 0 it is
	// the whole map and the current area becomes −1. Both fields are set before `updateLayer`,
	// whose information text depends on them.
	const int area = intOf(tag);
	isWorldView_ = area == 0;
	currentArea_ = isWorldView_ ? -1 : area;
	if (isWorldView_)
		tellObjects(&RegionMapObjectBase::endSmall);
	else
		tellObjects(&RegionMapObjectBase::endLarge, area);
	updateLayer(currentArea_);
	showMapHeader(isWorldView_);
	enableTouch(true);
}

void RegionMapLayer::showWorldAtOnce()
{
	// Pairs with the release in `onZoomEnd`. Without it, that release would use up a block held by
	// somebody else: a script's single block goes from 1 to 2 and back to 1.
	enableTouch(false);
	mapView_->showRect(mapView_->getWholeMap());
	tellObjects(&RegionMapObjectBase::startSmall);
	onZoomEnd(Integer::create(0));
}

void RegionMapLayer::changeArea(int area)
{
	currentArea_ = area;
	// All objects leave before one area is entered. With −1 the texts of the area just disappear.
	tellObjects(&RegionMapObjectBase::leaveArea);
	tellObjects(&RegionMapObjectBase::enterArea, area);
	updateLayer(area);
}

// --- header and texts ------------------------------------------------------------------------------------------------

void RegionMapLayer::showMapHeader(bool ofWorld)
{
	const char* const name = ofWorld ? HeaderPanel::conquestMap : HeaderPanel::conquestArea;
	// In an area the back button gets a callback that zooms out; on the whole map there is none,
	// and `returnPage` applies.
	setHeader(name, returnPage, ofWorld ? nullptr : Callback<FooterSceneHeader*>{this, &Self::zoomOut});
	Widget* const panel = getHeader()->getHeaderPanel(name);
	UIWidgetUtil::setVisible(panel, "btn_rewardlist", isMyGuild());
	for (const char* title : {"img_header_title_2", "img_header_title_3"})
		UIWidgetUtil::setVisible(panel, title, false);
}

void RegionMapLayer::updateLayer(int area)
{
	// −1 and other numbers outside the areas hide the rate and the completion mark. The remaining
	// area labels are left as they are.
	const bool isArea = area >= 1 && area <= CastleTable::areaCount;
	const CastleTable::Points points = table_.getArea(area);
	UIWidgetUtil::setVisible(group_, "img_area_rate", isArea);
	UIWidgetUtil::setVisible(group_, "img_complete", isArea && points.isFull());
	if (isArea) {
		UIWidgetUtil::setLabel(group_, "txt_area", MapData::getAreaName(area) + "地域");
		UIWidgetUtil::setLabel(group_, "txt_area_rate", table_.getAreaPercent(area).getText());
		UIWidgetUtil::setLabel(group_, "txt_point", points.makeNeedPointText());
		// A full area shows its completion mark in place of percentage and cost. The cost is also
		// hidden on another guild's map, where the player can't spend points.
		for (const char* label : {"txt_area_rate", "txt_area_rate_percent"})
			UIWidgetUtil::setVisible(group_, label, !points.isFull());
		for (const char* label : {"txt_point_costs", "txt_point"})
			UIWidgetUtil::setVisible(group_, label, isMyGuild() && !points.isFull());
	}
	UIWidgetUtil::setLabelWithComma(group_, "txt_current_point", getOwnPoint(), true);
	// Maps count from 0 and rounds from 1, so map 0 is round 1. The sum is widened so that the
	// largest int can't overflow.
	UIWidgetUtil::setLabel(group_, "txt_round", std::to_string(std::int64_t(mapNumber_) + 1) + "周目");
	updateInformation();
}

void RegionMapLayer::updateInformation()
{
	const Ref<MapData> state = getState();
	const bool isShown = isWorldView_ && !isPlayEvent() && !mapView_->isActionZoom();
	UIWidgetUtil::setVisible(group_, "txt_information", isShown);
	UIWidgetUtil::setLabel(group_, "txt_information",
	                       isMyGuild() && state->getCanOccupy() >= 1 ? "地域を選択してください"
	                                                                 : "拡大したい地域を選択してください");
	// Having filled the table is not enough: the guild's current map must also lie beyond the
	// limit, such as map 10 with a limit of 9.
	UIWidgetUtil::setVisible(group_, "img_all_complete",
	                         isShown && isMyGuild() && state->getLimitMapNumber() < state->getCurrentMapNumber() &&
	                             table_.isAllOccupy());
}

void RegionMapLayer::showHelp()
{
	static constexpr int helpMessage = 62;
	show(DialogLayer::createByDataID_Large(helpMessage), {});
}
