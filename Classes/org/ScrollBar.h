// Shows how far a list is scrolled, while it moves and shortly after. The owner puts it beside the list.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class ScrollBar : public Layer {
public:
	static constexpr float width = 4;

	/// Hears the view's scroll events from now on.
	static Ref<ScrollBar> create(ScrollView* view, float height);
	/// For a table, whose owner hands on its `scrollViewDidScroll`.
	static Ref<ScrollBar> createWithSize(float height);
	bool init(float height);

	void scrollViewDidScroll(const TableView* table);

	void update(float seconds) override;

private:
	void scrolled(ScrollView* view);
	void show(float viewHeight, float contentHeight, float contentY);

	Ref<ColorLayer> thumb_;
	float height_ = 0;
	float idleSeconds_ = 0;
	bool isFaded_ = true;
};
