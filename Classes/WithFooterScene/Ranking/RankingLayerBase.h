// One of the server's rankings: the page that shows it, with the settings of its request.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"

class RankingList;
class RankingPicker;

class RankingLayerBase : public ContestPage, public RankingRequest {
public:
	/// Of a filter's button.
	enum class DISP_TYPE { hidden, enabled, disabled };

	/// Asks anew, with the settings that the player has chosen on the page.
	bool callRanking();
	using RankingRequest::callRanking;
	virtual void callRankingSuccess();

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

	explicit RankingLayerBase(RANKING_LAYER_TYPE kind) : RankingRequest(kind) {}

	DISP_TYPE classButton_ = DISP_TYPE::hidden, areaButton_ = DISP_TYPE::hidden;

private:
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
