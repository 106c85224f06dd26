// One unit in the pause menu: face, name, level and how its passive skills stand. A tap on the name opens its details.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class ZKUnit;

class battleUI_ScoreDialogParts final : public Widget {
public:
	/// Takes the row's view in, and fills it.
	void setParam(Ref<Widget> view, const ZKUnit& unit);

	bool touchBegan(Touch&) override { return false; }

private:
	void setView(const ZKUnit& unit);
	void createBusyouDetail();
	void closeBusyouDetail();

	Ref<Dictionary> card_;
};
