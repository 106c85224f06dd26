// The conquest map: twelve areas with their castles, which a guild's members fill with governing points. It shows the
// whole map or one area, of the player's guild or of another one (parameter "guild_id"). What an occupation has brought
// about is played as a script, and so is the guild's last one if the player hasn't seen it yet.
//
// The hub has fetched the map's state.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapObjects.h"
#include "Classes/WithFooterScene/RegionMap/Script/ActionBase.h"
#include "Classes/layer/DialogLayer.h"

#include <memory>

class ActionSeq;
class MapLayer;

class RegionMapLayer : public ContestPage, public RegionMapObjectBaseInterface {
public:
	RegionMapLayer();
	~RegionMapLayer() override;
	/// Before `init`.
	void setIsMyGuild(bool isMine) { isMyGuild_ = isMine; }
	bool isMyGuild() const { return isMyGuild_; }
	bool init() override;

	// --- for its objects and its scripts' steps ----------------------------------------------------------------------

	bool isPlayEvent() const override { return bool(script_); }
	/// From 0 on. Even and odd maps look different.
	int getCurrentMapNumber() const override { return mapNumber_; }
	const CastleTable& getTable() const { return table_; }
	MapLayer* getMapView() const { return mapView_; }
	/// Null when the map lacks it.
	RegionMapObjectCastle* getCastle(int area, int castle) const;
	/// To an area, or to the whole map for 0. Nothing happens for an area that the map lacks.
	void runActionZoomMap(int area);
	void showWorldAtOnce();

	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override;
	void touchEnded(Touch& touch) override;

private:
	using Self = RegionMapLayer;
	struct Place {
		int area = -1, castle = -1;
	};

	Ref<MapData> getState() const;
	static int getOwnPoint();
	/// Blocks nest; `force` ends them all.
	void enableTouch(bool enable, bool force = false);
	void releaseInput() { enableTouch(true, true); }
	void updateBackKey() { allowBackKey(blockCount_ == 0 && !isPlayEvent()); }

	// --- the map and its two views (RegionMapLayer.cpp) ---

	void initMapLayer();
	void initObjects();
	void readAreas();
	/// −1 for none.
	int hitArea(Point onMap) const;
	template <class... Args>
	void tellObjects(void (RegionMapObjectBase::*event)(Args...), Args... args)
	{
		for (const auto& object : objects_)
			(*object.*event)(args...);
	}
	/// By the table.
	RegionMapObjectBase::AreaStatus getAreaStatus(int area) const;
	/// That area's objects show this status, whatever the table says.
	void actionUpdateMap(int area, RegionMapObjectBase::AreaStatus status);
	/// All objects follow the table.
	void updateMap();

	void zoomOut() { runActionZoomMap(0); }
	void onZoomEnd(Object* tag);
	void changeArea(int area);

	void showMapHeader(bool ofWorld);
	/// The texts of an area, or of none (−1).
	void updateLayer(int area);
	void updateInformation();
	void showHelp();

	// --- from a tap on a castle to the server's reply (RegionMapLayerOccupation.cpp) ---

	void askContributions(Place place);
	void onContributions();
	std::string makeContributionText() const;
	std::string getCastleName() const;
	CastleTable::Points getSelectedPoints() const { return table_.getCastle(selected_.area, selected_.castle); }
	void confirmOccupy();
	void openPointDialog();
	/// False for a button of another popup.
	bool closePointDialog(const Object* button);
	void onPointButton(Object* button);
	void onPointDialogBack(Object* button);
	void onInvadeDialogYes();
	void onInvadeDialogYesSuccess();
	void onAlreadyOccupied();
	/// True when the server wants the map fetched anew; then a dialog says so.
	bool offerReload();
	void reload();
	void onReloaded();
	/// Without the dialog, `otherwise` goes on.
	static void show(const Ref<DialogLayer>& dialog, const Callback<>& otherwise);

	// --- scripts (RegionMapLayerScripts.cpp) ---
	// A script is built in one go. While it is, the table and the map's number run ahead to where its steps will find
	// them.

	enum MapStatus { noneOccupied, allOccupied, fromPool, beforeLastOccupation };
	/// One scene of a script; each type reads the fields that it needs.
	struct PlayOccupyData {
		enum Type { begin, end, occupy, tellGains, goToCastle, goToWorld, occupyAgain, tellWatched, clearMap, openMap };
		Type type;
		int mapNumber = -1;
		Place place{};
	};

	void createActionOccupy();
	void createActionLast();
	void createActionSeq(ActionList actions);
	void releaseActionSeq();
	void updateActionSeq(float seconds);
	void addAction(ActionList& actions, const PlayOccupyData& data);
	void makeActionOccupy(ActionList& actions);
	void makeActionComlete(ActionList& actions);
	void makeActionClear(ActionList& actions);
	void makeActionNew(ActionList& actions, int mapNumber);
	void makeActionBackToWorld(ActionList& actions);
	template <class... Args>
	void addCall(ActionList& actions, void (Self::*member)(Args...), std::type_identity_t<Args>... args);
	/// In the hub's popup container, made when it is first needed.
	Armature* getEventArmature(const char* name, int z);
	/// Has the occupation that is played completed its map?
	bool isComplete() const;
	bool hasNextMap(int mapNumber) const;
	int getNextMap(int mapNumber) const { return hasNextMap(mapNumber) ? mapNumber + 1 : mapNumber; }
	bool isRankingFromDataPool(int mapNumber) const;
	const Dictionary* getDataPoolMapCompleteInfo(int mapNumber) const;

	// What the steps call.
	void onActionPlayStart() { enableTouch(false); }
	void onActionPlayEnd() { releaseInput(); }
	void setMapStatus(MapStatus status, Place last);
	void onActionCallbackSetMapNumber(int mapNumber);
	void onActionCallbackSetCastlePoint(Place place, std::int64_t used);
	/// The bar above the map shows nothing but this percentage.
	void actionUpdateUI(AreaPercent percent);
	enum CardKind { ofClearedMap, ofNextMap };
	void onActionCallbackSetCard(CardKind kind);
	void actionObtainFinish(ActionBase* step);
	void showAreaReward();
	void showCountReward();
	void actionObtainCastleWatchFinish(ActionBase* step);
	void onWatchFinished();
	void onActionCallbackRanking(ActionBase* step);
	void removeRanking();
	void endWaitingStep();

	bool isMyGuild_ = true;
	std::string guildID_;
	int mapNumber_ = 0;
	CastleTable table_;

	Ref<MapLayer> mapView_;
	Ref<AnimeLoader> objectLoader_;
	std::vector<std::unique_ptr<RegionMapObjectBase>> objects_;
	std::vector<RegionMapObjectCastle*> castles_; // among the objects
	std::map<int, Point> centres_;                // by area
	std::vector<std::pair<int, Rect>> hitRects_;
	bool isWorldView_ = true;
	int currentArea_ = -1;

	Place touched_, selected_;
	Weak<kamostudioBasePopup> pointDialog_;
	std::map<int, int> buttonValues_; // by tag
	int pointsToUse_ = 0, usedPointNow_ = 0;
	bool isOccupied_ = false; // the last occupation has filled its castle

	Ref<ActionSeq> script_;
	bool isOccupyMode_ = false; // the script is of the player's own occupation, and no replay
	bool replayCompletesMap_ = false;
	Weak<ActionBase> waitingStep_;
	Ref<Armature> info_;
	std::map<std::string, Ref<Armature>> eventArmatures_;
	Weak<Node> ranking_;

	Weak<Node> inputBlock_;
	int blockCount_ = 0;
};
