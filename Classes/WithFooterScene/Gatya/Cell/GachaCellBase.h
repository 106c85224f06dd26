// The base of the cells of the box pages. GachaCellUtil makes them.
#pragma once

#include "Classes/WithFooterScene/Common/PageCell.h"

class GachaCellBase : public PageCell {
public:
	/// Above and below every cell.
	static constexpr float margin = 5;

	bool init() override
	{
		initLayer();
		return getChildrenCount() > 0;
	}

	/// A layout of the box pages, as getLayoutFile takes it.
	static std::string getLayout(std::string_view name) { return "4_8_3_boxgacha_top/" + std::string(name); }

protected:
	/// Gives the cell its content and binds its buttons.
	virtual void initLayer() = 0;

	void load(std::string_view layout) { loadContent(getLayout(layout)); }
	/// A picture that the server names.
	void showPicture(std::string_view widget, std::string_view name);
	static void openPage(int pageID, Dictionary* param = nullptr);
	/// The list of the cards in a box of that type.
	static void openCardList(int boxType);
};
