// What the panels and the small buttons that draw from the box have in common. The tag says how the draw is paid; for
// tickets the parameter "item_index" says with which.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaDrawCellDialog.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"

class BoxGachaDrawCellBase : public GachaCellBase {
public:
	using enum BoxGachaDraw::Kind;

	/// Calls `add(kind, parameters)` for each way in which the box can be opened.
	template <class Add>
	static void forEachDraw(Add add)
	{
		if (GachaCellUtil::has("point_11"))
			add(BoxGachaDraw::elevenDraw, nullptr);
		if (GachaCellUtil::has("point_1"))
			add(BoxGachaDraw::singleDraw, nullptr);
		for (int i = 0; i < GachaCellUtil::getLength("item_id"); ++i)
			add(BoxGachaDraw::itemDraw, GachaCellUtil::forItemDraw(i));
	}

protected:
	/// Layouts and their widgets are numbered by the kind: "btn_gacha_11" to "13" in the panels, "21" to "23" in the
	/// buttons.
	void initDraw(const std::string& layout, int series);
	std::string getNumbered(const char* name) const { return name + std::to_string(series_ + draw_.kind + 1); }
	void showPrice();

	BoxGachaDraw draw_;

private:
	void onDrawBoxGacha();

	int series_ = 0;
	const Ref<BoxGachaDrawCellDialog> dialog_ = new BoxGachaDrawCellDialog;
};
