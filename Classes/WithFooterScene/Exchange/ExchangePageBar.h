// The numbered buttons below an exchange's list. More than five scroll, and arrows say where there are more.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"
#include "util/Game.h"

class ExchangePageBar : public LayoutGroup {
public:
	/// `onPage` hears the page that the player wants, from 1 on.
	static Ref<ExchangePageBar> create(std::string_view layout, Callback<int> onPage);

	void setPageButton(int current, int count);

private:
	void pushPageButton(Widget* button);
	void scrollEvent(ScrollView* view, ScrollView::Event event);
	void showArrows(bool left, bool right);

	Callback<int> onPage_;
	Weak<Button> current_;
};
