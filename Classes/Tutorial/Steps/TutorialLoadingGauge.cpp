/*
 * Polls the download manager on every update and writes its percentage to a bar and two labels.
 */
#include "Classes/Tutorial/Steps/TutorialLoadingGauge.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVDownloadManager.h"

#include <cmath>

bool TutorialLoadingGauge::init()
{
	addChild(group_ = ui::loadGroup("13_6_choice_busho/361_DL_gauge"));
	// Fills the bar and labels at once, so the layout's own contents do not show until the first
	// scheduled update.
	update(0);
	scheduleUpdate();
	return true;
}

void TutorialLoadingGauge::update(float seconds)
{
	static constexpr const char* dots[] = {"", "･", "･･", "･･･"};
	const float percent = QVDownloadManager::getInstance().getTotalProgress();
	// Wraps at 4, the number of entries: 3.9 plus 0.2 seconds becomes 0.1, which shows no dots
	// again. The whole part is thus a valid index.
	dotSeconds_ = std::fmod(dotSeconds_ + seconds, float(std::size(dots)));
	UIWidgetUtil::setBar(group_, "361_ProgressBar", percent / 100);
	UIWidgetUtil::setLabel(group_, "txt_361_2", format("%.02f%%", percent));
	UIWidgetUtil::setLabel(group_, "txt_361_1",
	                       percent < 100 ? format("現在、ゲームデータをダウンロード中です%s", dots[int(dotSeconds_)])
	                                     : "ゲームデータのダウンロードが完了しました");
}
