// The player's items ("item_list"), twelve a page, on four tabs. A long press on one tells more.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/kamostudioUtil/LongPressHelper.h"
#include "engine/scene/Label.h"
#include "engine/scene/Touch.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"

#include <vector>

// The touch handlers and `update` feed the long-press helper, and `touchBegan` decides which cell
// is pressed. `tab_` chooses the list that the pages, the cells and the long press all read.
class ItemInventoryLayer : public FooterSceneMainLayerBase, public LongPressHelper {
public:
	void onEnterTransitionDidFinish() override;
	void update(float seconds) override { updateLP(seconds); }

	bool touchBegan(Touch& touch) override;
	void touchMoved(Touch& touch) override { touchMovedLP(touch.getLocation()); }
	void touchEnded(Touch& touch) override { touchEndedLP(touch.getLocation()); }
	void touchCancelled(Touch&) override { touchCancelledLP(); }
	void longPressedLP(Object* cell) override;

private:
	// Indexes `lists_` and the table of tabs in the source file, so a new value needs a row at the
	// same place there.
	enum Tab { all, tickets, recovery, others, tabCount };
	struct Item {
		int id;
		std::string topLimit, bottomLimit; // two lines about when it expires

		bool hasTwoLimits() const { return !topLimit.empty() && !bottomLimit.empty(); }
	};

	void initItemList();
	const std::vector<Item>& getCurrentList() const { return lists_[tab_]; }
	void onTab(Widget* button);
	void showTab(int tag);
	void initPageUI();
	void onPageButton(Widget* button) { changePage(button->getTag()); }
	void changePage(int page);
	Ref<Widget> createItemParts(const Item& item) const;

	Ref<LayoutGroup> group_;
	// Not shown itself: `createItemParts` clones it for each cell.
	Ref<Widget> cellSample_;
	Ref<Label> emptyLabel_;
	// An item is in `all` and in at most one other list.
	std::vector<Item> lists_[tabCount];
	int tab_ = all;
	// One clone for each page of the current tab, and none when it has no items.
	std::vector<Ref<Widget>> pageButtons_;
};
