// The recent rare draws ("pc.gacha_report") in a frame of a layout. While it is on stage it answers its rows: it sends
// blessings and opens profiles.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class GachaReportList : public Widget {
public:
	/// Adds the list to `frame`, whose height then fits the rows. "img_other_dummy1" to "4" mark their places.
	static Ref<GachaReportList> addTo(Widget& frame, std::string_view rowLayout);

	/// Before the thanks for a blessing are shown.
	Callback<> onBlessed;

	void onEnter() override;
	void onExit() override;

private:
	void callBless(Object* payload);
	void callBlessSuccess();
	void pushPlayerName(Object* payload);
	void callfriendProfileSuccess();

	std::string blessedName_;
};
