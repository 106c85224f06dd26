// One reward of the last battle, as a row of the war's top page.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "engine/ui/Widget.h"

class SokkoResultRewardParts : public Widget {
public:
	/// `title` says what it was paid for.
	static Ref<SokkoResultRewardParts> create(const Goods& reward, std::string_view title);
	void setParam(Widget* panel, const Goods& reward, std::string_view title);
};
