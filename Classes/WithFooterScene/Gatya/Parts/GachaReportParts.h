// One rare draw of some player: the card, who drew it, and a button to bless him.
#pragma once

#include "engine/ui/Widget.h"
#include "model/GachaReportData.h"

class GachaReportParts : public Widget {
public:
	/// Takes the row as its child, and fills it.
	void setParam(Widget* row, Dictionary* report);

private:
	void showBlessed();
	void onName();
	void onBless();

	Ref<Widget> row_;
	Ref<GachaReportData> report_;
	std::string cardName_;
};
