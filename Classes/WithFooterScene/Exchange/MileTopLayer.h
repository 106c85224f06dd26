// The miles of this period: the rank that they bring, the way to the next one, and the latest lines of their log.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"

class MileTopLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

	static Ref<Widget> createLogPanel();
	/// False, and nothing else, for a line without its text or its time.
	static bool setLogPanel(const Widget* panel, const Dictionary* line);

private:
	static int getCurrentRank();
	static std::string getCurrentRankText();
	/// The rank that this period's miles reach, the one above it, and the miles at which the first begins.
	static std::string getForecastRankText();
	static std::string getNextRankText();
	static int getCurrentPeriodPoint();
	/// Collected in this period, and left to spend.
	static int getNowMile();
	static int getTotalMile();

	void showBonusText();
	void showGauge(bool isAtLimit);
	void showLog();
	void showPictures();

	void onItemList();
	void onItemListHttpSuccess() { setFooterPage(FooterPageID::mileExchange); }
	void onMoreLog() { setFooterPage(FooterPageID::mileLog); }

	Ref<LayoutGroup> group_;
};
