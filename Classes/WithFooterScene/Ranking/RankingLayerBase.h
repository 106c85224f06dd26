// One of the server's rankings. The object is the page that shows it, and it knows how to ask for it. Whoever wants to
// open a ranking makes one without `init`, only to send the request with the settings that the player chose last, and
// opens the page when the reply has come:
//
//     RankingLayerSokko().callRanking({this, &KassenLayer::openRanking}, {}, 0);
//
// The request keeps nothing of the object.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class RankingList;
class RankingPicker;

class RankingLayerBase : public ContestPage {
public:
	enum class RANKING_LAYER_TYPE { sokko, castle, exp, zukan, endless, tenka, totalPower, eventQuest };
	/// "Best" counts the points of one battle.
	enum class RANKING_TYPE { guild, personal, best, previousGuild, previousPersonal, previousBest };
	enum class OUTPUT_RANGE { top, aroundPlayer };
	enum class FILTER_CLASS { B, A, S, SS, own, all };
	/// Of a filter's button.
	enum class DISP_TYPE { hidden, enabled, disabled };
	/// The kind of the rows.
	enum class PARTS_TYPE { personal, guild, level, zukan, endless, castle, totalPower, eventPersonal, eventGuild };
	/// Any other number is that of a region.
	static constexpr int allAreas = -2, ownArea = -1;

	/// What the player can choose.
	struct Settings {
		RANKING_TYPE type = RANKING_TYPE::personal;
		OUTPUT_RANGE range = OUTPUT_RANGE::top;
		FILTER_CLASS filterClass = FILTER_CLASS::all;
		int area = allAreas;

		bool operator==(const Settings&) const = default;
	};

	// --- the request -------------------------------------------------------------------------------------------------

	/// Asks for the ranking; false, and nothing is sent, when the settings make no sense. Without `onSuccess` the
	/// request is the page's own and ends in `callRankingSuccess`.
	virtual bool callRanking(Callback<> onSuccess = {}, Callback<> onError = {}, int tag = -1);
	/// Only the endless quests' ranking sends with it.
	virtual bool callRanking(int questID, Callback<> onSuccess, Callback<> onError, int tag);
	virtual void callRankingSuccess();

	// --- the settings ------------------------------------------------------------------------------------------------

	const Settings& getSettings() const { return settings_; }
	/// The rows follow the type.
	void setRankingType(RANKING_TYPE type);
	void setRankingTypeEventQuest(RANKING_TYPE type);
	/// Into the data pool, for the next object of this kind.
	void keepLastRequestParam() const;
	/// The range around the player is offered only where the player is among those shown; else it becomes the top.
	void checkRangeButtonState();
	/// By the tag of a button of RankingSelectDialog, and of RankingSelectDialogRegionLite. False when that is chosen
	/// already, so that there is nothing to ask for.
	bool choose(int tag);
	bool chooseArea(int tag);

	static const char* getTextRankingType(RANKING_TYPE type, RANKING_LAYER_TYPE kind);
	static const char* getNameFilterClass(FILTER_CLASS filter);

	// --- the page (RankingLayerPage.cpp) -----------------------------------------------------------------------------

	bool init() override;
	/// Shows the reply that the opener has fetched.
	void onEnter() override;
	void onEnterTransitionDidFinish() override;

protected:
	/// Where the pool has the kind's rows, its panel of the header, and what follows its scores.
	struct Look {
		const char *list, *headerPanel, *suffix = "";
	};
	virtual Look getLook() const = 0;
	virtual std::string getTitleName() const = 0;
	virtual void initLayer();

	explicit RankingLayerBase(PARTS_TYPE rows) : partsType_(rows) {}

	/// Ends each kind's constructor: the last request's settings take the place of the kind's own.
	void initLastRequestParam(RANKING_LAYER_TYPE kind);
	/// The kind's request, with settings that are valid.
	virtual void send(Callback<> onSuccess, Callback<> onError, int tag) = 0;

	// The settings as the server spells them.
	/// 1 to 4, −1 for the own class, −2 for all.
	int getRankingRequestParamClass() const;
	const char* getRankingRequestParamType() const;
	const char* getParamPeriod() const;
	const char* getParamOutputRange() const;

	RANKING_LAYER_TYPE layerType_ = RANKING_LAYER_TYPE::sokko;
	PARTS_TYPE partsType_;
	Settings settings_;
	int ownClass_ = 0; // as the server counts them; 0 when it isn't known
	DISP_TYPE classButton_ = DISP_TYPE::hidden, areaButton_ = DISP_TYPE::hidden, rangeButton_ = DISP_TYPE::enabled;

private:
	bool varidateOutputRange() const;
	bool varidateRankingType() const;
	bool varidateFilterClass() const;
	/// From the row of the player, or of his guild, that the last reply has brought; 0 without one.
	int readOwnClass() const;
	/// After a request of the page's own has failed, so that the same can be chosen again.
	void restoreShownSettings();

	void updateLayer();
	void updateLayerResult(const Look& look);
	/// Null hides the window.
	void updateLayerOwnerWindow(Array* row);
	void showFilter(int number, DISP_TYPE state, const std::string& text);

	void onRangeButton();
	void onClassButton();
	void onAreaButton();
	void onOpenSelectDialog();
	void openSelectDialog(int type);
	void openPicker(RankingPicker* picker);
	void onPickerClosed() { setBackKeyEnableRanking(true); }
	void setBackKeyEnableRanking(bool enable);
	void dialogselected(Object* notice);
	void dialogselectedArea(Object* notice);

	void pushColumnPlayer(Object* notice);
	void pushColumnGuild(Object* notice);
	void callfriendProfileSuccess();
	void resetDetailFlag() { isDetailBusy_ = false; }

	RankingList* list_ = nullptr; // a child
	Weak<Widget> ownRow_;
	Settings shownSettings_;
	PARTS_TYPE shownParts_{};
	bool isDetailBusy_ = false;
};
