// A reward for logging in, on the widgets of the layout "1_4_1_login_bonus".
#pragma once

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/kamostudioUtil/WidgetTree.h"
#include "engine/scene/Sprite.h"
#include "engine/ui/Widget.h"
#include "model/LoginBonusData.h"

struct LoginReward : Goods {
	using Goods::Goods;
	/// From "id", "type" and "num".
	explicit LoginReward(const Dictionary* record);
	/// Of a day of a bonus, from 0 on.
	LoginReward(const LoginBonusData& bonus, int day);

	/// "img_item", with the marks of a card.
	void showPicture(WidgetTree tree) const;
	/// The same, with "txt_item" and "txt_item_num".
	void show(WidgetTree tree) const;
	/// On a day's field of a sheet; days count from 0.
	void showDay(WidgetTree field, int day) const;

	/// The layout's part for that bonus; null when there is none.
	static const Widget* findSample(WidgetTree layout, const LoginBonusData& bonus);
	/// A hidden copy beside it.
	static Ref<Widget> copySample(const Widget& sample, const std::string& name);
	/// The seal on what has been received.
	static Ref<Sprite> addStamp(Widget* picture);
	/// When an event runs; "" for all other bonuses.
	static std::string getPeriod(const LoginBonusData& bonus);
};
